#pragma once

#include <span>
#include <utility>

#include "engine/DateTime.h"

class PlayerProfile;
class TutorialManager;
enum class GAME_EVENT_TYPE;
enum class Item;
enum class PlayMode;
enum class UIID;

// A seasonal event: one row says all that the game asks of it.
struct Season {
  const char* word = ""; // by which makers call it
  GAME_EVENT_TYPE type;
  Item item;          // its currency, whose picture stands for the season
  const char* pickup; // the template of what falls
  bool (TutorialManager::*isUnlocked)() const;
  bool (PlayerProfile::*isDoubled)() const;

  // A kill leaves the item when a roll of 0 to 99 is no higher: small enemies, and others in endless mode or the
  // campaign.
  int smallChance = -1, endlessChance;
  int (*campaignChance)(int level, int worldsBehind);
  bool isSingle; // one at a time, whatever the difficulty

  int name = 0, description = 0; // game texts
  UIID hub{};                    // its screen
  PlayMode fights{};             // that start from there
  const char* decor = "";        // the picture that falls over the main menu
  const char* sky = "";          // behind it
  int from = 0, until = 0;       // its usual days in the year: month * 100 + day

  bool IsUnlocked() const;
  void OpenHub() const;
  bool IsDoubled() const; // each pickup counts twice for this player
};

std::span<const Season> Seasons();
// Null for an event without a currency of its own, and for an item that is none.
const Season* SeasonOf(GAME_EVENT_TYPE type);
const Season* SeasonOf(Item currency);
const Season* SeasonOf(PlayMode fights);
// The one whose usual days these are, and their end. None is null.
std::pair<const Season*, DateTime> SeasonAt(DateTime day);
