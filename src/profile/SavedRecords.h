#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/Fields.h"

enum class GameMode;
enum class Item;

// Small records that the save holds.

// The stars of one campaign level. Star 1: passed, 2: all enemies destroyed, 3: undamaged. Saved as nine digits.
struct LevelStars {
  std::array<std::array<int, 3>, 3> stars{}; // by difficulty

  bool Parse(const std::string& text); // false when it isn't a star text; a shorter one sets what its digits reach
  std::string ToString() const;
  void SetStarByMode(int index, bool isCompleted, GameMode mode);
  const std::array<int, 3>& GetStarByMode(GameMode mode) const;
  int GetTotalStarByMode(GameMode mode) const;
  int GetTotalStar() const;
};

// The challenge boss of a world in each difficulty: -1 locked, 0 open, 1 defeated.
struct ChallengedBoss {
  int n = -1, h = -1, c = -1;
  RECORD(n, h, c)

  void Unlock();
  void Defeat(GameMode mode);
  bool IsUnlocked(GameMode mode) const;
  bool IsDefeated(GameMode mode) const;
  int GetMedal() const;
};

struct KilledEventBoss {
  int eventID = 0;
  std::vector<int> killedBoss;
  RECORD(eventID, killedBoss)

  void Init(int id);
  void Kill(int boss);
};

// One offer in the stock of the alien-mode shop; `id2` is the machine of a piece offer.
struct EventShopConfig {
  Item item{};
  int id2 = 0;
  RECORD(item, id2)
};

struct QuillorEventData {
  int id = 0;
  std::string iName, iDescription;
  RECORD(id, iName, iDescription)
};
