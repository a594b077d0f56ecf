#pragma once

#include <array>
#include <string>
#include <string_view>

#include "core/BigNumber.h"
#include "data/LevelRecords.h"
#include "engine/Template.h"
#include "engine/Vec2.h"

class MapGroup;
struct ItemPackage;
enum class PlayMode;
enum class UIID;

// Gold where the player may pay with it, else gems.
struct RevivePrice {
  BigNumber gold = 0;
  int gems = 0;
};

// How many visitors of an event a level may see, and how likely one comes with others, in percent.
struct Visits {
  int most = 0, chance = 0;
};

// The way from a level's end: to the mode's result, or home where it has none.
void ShowResult(const LevelResult& result);

// A way to play. All that sets it apart from the others stands in its own file in this folder. Everybody else asks
// Mode() for the rule in question, never which mode it is.
struct ModeInfo {
  // The way in, and what the screens before a level show.
  int title = 0;                            // a game text in capitals, or 0 for `name`
  int name = 0;                             // a game text as it stands
  int (*number)() = nullptr;                // follows the title: of the level or the boss
  std::array<std::string_view, 3> panels{}; // those that the details and the pause show, by their names
  std::string (*portrait)() = nullptr;      // the picture of the boss that waits there
  bool hasBoosters = true;                  // the details offer gold and the magnet
  bool isResumedAtOnce = false;             // when the pause begins to close, not when it is gone
  int opensAfter = 0;                       // so many campaign levels
  const char* scene = "";
  bool isLaunched = true;       // by the details' Play button; the others by a room, the hangar or the first start
  bool hasOwnMenu = false;      // the aliens', to which it leads back
  int lifeCost = 0;             // lives that must be there
  int livesAtPlay = 0;          // lives that the Play button takes
  bool isPaidAtStart = false;   // the level takes the life cost when it starts
  bool isLifeSeen = false;      // one flies up before the scene changes
  bool needsStrongShip = false; // a player whose ship is too weak is told so first
  bool (*pay)() = [] { return true; }; // the rest of the price; false, and nothing is taken, when the player lacks it

  // The level's start. Where there is no template, the scene brings its own enemies.
  Template (*level)() = [] { return Template(); };
  int (*sky)() = [] { return 0; }; // the number of its map: 0 is the bosses', below it there is none
  bool isEasiest = false;          // whatever difficulty is chosen
  bool hasFewPools = false;        // those of endless waves instead of a level's
  void (*start)() = nullptr;       // one of the hub's set-ups, and what else the mode does then
  void (*hazards)(MapGroup& map) = [](MapGroup&) {};

  // The fight.
  bool isDuel = false;
  bool isOnline = false;        // with others, who count on the result
  bool isLedByRoom = false;     // which calls the boss, and stays joined on the way home
  bool isEndless = false;       // it goes on until the ship is lost
  bool isTrial = false;         // with one machine on loan
  bool isDemo = false;          // guided, with all machines on loan; nothing is kept or used up
  bool hasMissions = false;     // three, each for a star
  bool hasDifficulties = false; // the player has chosen one, and enemies keep to it
  bool hasBoss = false;         // who alone ends the level, also while he is still to come
  bool isKillRecorded = false;  // towards the best flight
  bool isShotSpent = false;     // by half with each hit
  bool isHitAtBorder = true;    // enemies can be hit from the view's border on, else when their spawner says so
  int gunDropChance = -1;       // percent, for each hit on a boss's gun
  void (*hitGun)(const BigNumber& damage) = nullptr; // takes those hits in the guns' place
  void (*bossFalls)() = [] {};
  void (*bossDrops)(Vec2 place) = [](Vec2) {};
  bool isMiniBossPaid = true; // else it only opens the way to the great one
  // For enemies as strong as the world that the player has reached: another one.
  int (*enemyWorld)(int reached) = [](int reached) { return reached; };
  Visits (*visits)() = [] { return Visits{}; };

  // What falls.
  bool hasPlacedDrops = true; // the level says what some enemies drop
  bool hasSeason = false;     // the running season's items
  bool hasDrones = true;
  int goldFactor = 1;                           // 0 for none
  bool hasGoldBonus = true;                     // the ship raises what a coin is worth
  void (*enemyDrops)(Vec2 place) = [](Vec2) {}; // of the bigger ones
  void (*pickUp)(const ItemPackage& package) = [](const ItemPackage&) {};

  // Its end. What it pays is granted before the result is shown.
  int revives = 1000; // at most; the player's rank allows less
  std::array<int, 3> reviveGems{0, 70, 200};
  int (*reviveFee)() = [] { return 0; };                       // gems on top of each price
  RevivePrice (*firstRevive)() = [] { return RevivePrice{}; }; // instead of a first price of 0
  void (*reviveIsWatched)() = [] {};                           // paid with a video
  void (*giveUp)() = nullptr;                                  // in place of the defeat, when others fly on
  LevelResult (*win)() = [] { return LevelResult{.isWin = true}; };
  LevelResult (*lose)() = [] { return LevelResult{}; };
  bool isWonAtOnce = false; // without a pause before the banner
  UIID result{};            // its screen
  void (*end)(const LevelResult& result) = ShowResult;

  std::string Title() const; // as screens show it
  bool IsOpen() const;
  bool IsOnLoan() const { return isTrial || isDemo; } // such a flight brings no experience and counts as no game
};

const ModeInfo& Mode(); // the one that is played, or chosen
const ModeInfo& ModeOf(PlayMode mode);
