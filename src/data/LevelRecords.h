#pragma once

#include <cstdint>
#include <string>

enum class GameMode;
enum class PartType;

// Small records and kinds that levels, the hub and the result screens share.

enum class GameState { MENU, INGAME };

enum class PreBoosterType { B_BOOSTER, DOUBLE_COIN, MAGNET, MAX_HP, SUPER_BOOM, SUPER_SHIELD };

// Pickups of a level.
enum class ItemType {
  POWER_BOOSTER,
  FIGHER_PART,
  RECOVERY,
  SUPER_BOOSTER,
  MISC,
  REWARD_BOSS_MODE_1,
  REWARD_BOSS_MODE_2,
  PET_BOOSTER
};

enum class AlienDifficultLevel { ONE_STAR = 1, TWO_STAR, THREE_STAR };

enum class BossNoelEventType {
  BOSS_1,
  BOSS_2,
  BOSS_3,
  BOSS_4,
  BOSS_1_HEROIC,
  BOSS_2_HEROIC,
  BOSS_3_HEROIC,
  BOSS_4_HEROIC
};

// What one machine has earned in a level.
struct MachineExp {
  PartType type{};
  int id = 0;
  int64_t exp = 0;
};

// One player's result of a duel.
struct PlayerPVPInfor {
  bool isWin = false;
  int rank = 0;
  int64_t point = 0;
  std::string pvp_name;
  bool connected = false;
};

struct BossMatchInfo {
  int world = 1;
  GameMode mode{};
  bool miniIsDead = false;

  std::string GetGameModeName() const;
};

// What the result screen of a play mode is told.
struct LevelResult {
  bool isWin = false;
  bool isFirstPass = false; // of a campaign level
  int amount = 0;           // gold, points or event items, by the mode
};
