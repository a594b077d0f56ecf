#pragma once

class PlayerProfile;
class TutorialManager;
enum class GAME_EVENT_TYPE;
enum class Item;

// A seasonal event: one row says all that the game asks of it.
struct Season {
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

  bool IsUnlocked() const;
  bool IsDoubled() const; // each pickup counts twice for this player
};

// Null for an event without a currency of its own, and for an item that is none.
const Season* SeasonOf(GAME_EVENT_TYPE type);
const Season* SeasonOf(Item currency);
