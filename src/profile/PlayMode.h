#pragma once

// What is being played. The numbers stand in saves, tables and messages.
enum class PlayMode {
  PM_CAMPAIGN = 0,
  PM_ENDLESS = 1,
  PM_PVP = 2,
  PM_ENDLESS_EDITOR = 3,
  PM_TRIAL = 4,
  PM_BOSS_EVENT = 5,
  PM_PVP_ARENA = 6,
  PM_BOSS_EVENT_CHRISTMAS = 7,
  PM_BOSS_MODE = 8,
  PM_DEMO_TUTORIAL = 9,
  PM_ALIEN = 10,
  PM_COOP = 11,
  PM_EVENT_LOST_RING = 12,
  PM_EVENT_HALLOWEEN = 13,
  PM_EVENT_DARK_RISE = 14
};

// The difficulty.
enum class GameMode { NORMAL = 0, HARD = 1, CRAZY = 2 };

// The machine that a trial flight shows.
enum class TRIAL_TYPE { NONE = 0, MAIN_SHIP = 1, SUB_SHIP = 2, CORE_POWER = 3, PET = 4 };

enum class SuperPreBoosterType { SUPER_SHIELD = 0, SUPER_BOOM = 1, BOTH = 2 };
