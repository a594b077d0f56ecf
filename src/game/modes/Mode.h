#pragma once

#include <array>
#include <string>
#include <string_view>

#include "core/BigNumber.h"
#include "engine/Vec2.h"

struct ItemPackage;
enum class PlayMode;

// Gold where the player may pay with it, else gems.
struct RevivePrice {
  BigNumber gold = 0;
  int gems = 0;
};

// A way to play. All that sets it apart from the others stands in its own file in this folder. Everybody else asks
// Mode() for the rule in question, never which mode it is.
struct ModeInfo {
  // The way in, and what the screens before a level show.
  int title = 0; // a game text, or 0 for `name`
  const char* name = "";
  int (*number)() = nullptr;                // follows the title: of the level or the boss
  std::array<std::string_view, 3> panels{}; // those that the details and the pause show, by their names
  bool hasBoosters = true;                  // the details offer gold and the magnet
  bool isResumedAtOnce = false;             // when the pause begins to close, not when it is gone
  int opensAfter = 0;                       // so many campaign levels
  const char* scene = "";
  bool isLaunched = true;       // by the details' Play button; the others by a room, the hangar or the first start
  int lifeCost = 0;             // lives that must be there
  int livesAtPlay = 0;          // lives that the Play button takes
  bool isPaidAtStart = false;   // the level takes the life cost when it starts
  bool isLifeSeen = false;      // one flies up before the scene changes
  bool needsStrongShip = false; // a player whose ship is too weak is told so first
  bool (*pay)() = [] { return true; }; // the rest of the price; false, and nothing is taken, when the player lacks it

  // The fight.
  int (*sky)() = [] { return 0; }; // its map: 0 is that of the bosses, below it there is none
  bool isDuel = false;
  bool isOnline = false;        // with others, who count on the result
  bool isEndless = false;       // it goes on until the ship is lost
  bool isTrial = false;         // with one machine on loan
  bool isDemo = false;          // guided, with all machines on loan; nothing is kept or used up
  bool hasMissions = false;     // three, each for a star
  bool hasDifficulties = false; // the player has chosen one, and enemies keep to it
  bool hasPlacedDrops = true;   // the level says what some enemies drop
  bool isKillRecorded = false;  // towards the best flight
  bool isShotSpent = false;     // by half with each hit
  bool isHitAtBorder = true;    // enemies can be hit from the view's border on, else when their spawner says so
  bool hasGoldBonus = true;     // the ship raises what a coin is worth
  int gunDropChance = -1;       // percent, for each hit on a boss's gun
  void (*hitGun)(const BigNumber& damage) = nullptr; // takes those hits in the guns' place
  void (*pickUp)(const ItemPackage& package) = [](const ItemPackage&) {};
  void (*bossFalls)() = [] {};
  void (*bossDrops)(Vec2 place) = [](Vec2) {};
  // For enemies as strong as the world that the player has reached: another one.
  int (*visitorWorld)(int reached) = [](int reached) { return reached; };

  // Its end.
  std::array<int, 3> reviveGems{0, 70, 200};
  RevivePrice (*firstRevive)() = [] { return RevivePrice{}; }; // instead of a first price of 0
  void (*reviveIsWatched)() = [] {};                           // paid with a video

  std::string Title() const; // as screens show it
  bool IsOpen() const;
  bool IsOnLoan() const { return isTrial || isDemo; } // such a flight brings no experience and counts as no game
};

const ModeInfo& Mode(); // the one that is played, or chosen
const ModeInfo& ModeOf(PlayMode mode);
