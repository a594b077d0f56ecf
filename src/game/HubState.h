#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/BigNumber.h"
#include "core/ChanceTable.h"
#include "data/LevelRecords.h"
#include "data/ModeConfigs.h"
#include "engine/Ref.h"

class ArenaManager;
class Object;
enum class GameMode;

// What the hub keeps for itself, from start to quit. It stands apart from the hub's header, which half of the game
// includes, so that a new field is built in no time.
struct HubState {
  GameState m_GameState = GameState::MENU;
  AlienDifficultLevel m_AlienLevel = AlienDifficultLevel::ONE_STAR;
  std::string m_DeviceID, m_CurrentFriendMessageTab;
  bool m_IsTestingDevice = false;
  bool IsShowPackBeginGame = true, IsShowPackEndGame = false;

  std::string m_CurrentSceneName, _SceneNext;
  bool IsChanging = false;
  std::function<void()> m_ChangeSceneCallback;
  int m_LoadedBackground = 0; // the world whose sky is bound

  // These run on from level to level.
  double m_DropMainWeaponCooldown = 10, m_DropSubShipCooldown = 10, m_DropCorePowerCooldown = 10;
  double m_CooldownDropItemBossMode = 3;
  ChanceTable<int> m_EndlessEventItemDropCbl; // how many event items an endless drop gives

  double m_KNumberIapConfig = 1;
  int m_RewardVideoValue = 0;
  std::vector<PVPModeConfig> m_PvPModeConfigs;
  std::map<GameMode, std::array<double, 3>> m_EnemyHpConfig; // percentages for small, medium, boss
  BigNumber m_CombatKHP = 1;
  std::optional<BossMatchInfo> m_BossMatchInfo;
  std::shared_ptr<ArenaManager> m_arenaManager;
  Ref<Object> PanelIAPLoading;
};
