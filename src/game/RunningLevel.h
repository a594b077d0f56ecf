#pragma once

#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "core/ChanceTable.h"
#include "core/OrderedMap.h"
#include "core/Signal.h"
#include "data/ItemPackage.h"
#include "data/LevelRecords.h"
#include "engine/Component.h"

class BossNoel;
class CameraController;
class Enemy;
class EnviromentController;
class MapGroup;
class Player;
class WinDetectingCollider;
enum class GAME_EVENT_TYPE;

// What belongs to the level that is being played: its time, how it stands, what it has earned, what its enemies drop,
// and its main parts. It comes and goes with the scene, so each level begins afresh. The hub plays it; who only wants
// to know something asks the hub.
class RunningLevel : public Component {
 public:
  FIELDS(Component)
  void Created() override;
  void EachFrame() override;
  void OnBossFalls(); // when it begins to die
  // The wait stands still while the game is paused, and is dropped when the player leaves the level.
  void Later(double seconds, std::function<void()> call) { Start(Wait(seconds, std::move(call))); }
  OrderedMap<int, int64_t>& Exp(PartType type); // earned, by machine
  MachineExp& ExpForAds(PartType type);

  Signal<Enemy&> Killed;     // not those that leave; it still stands where it died
  Signal<double> ShipHealth; // of the player's ship, in percent, after each change

  bool IsPopupPauseShowing = false, IsQuiting = false, IsReadyToCountTime = false;
  bool IsWon = false, IsLoss = false;
  bool IsPreLose = false; // the ship is down, and may come back
  bool IsCheckingWin = false;
  bool IsDecided = false;  // the last boss is falling: nothing can take the victory back
  bool isImmortal = false; // hits hardly hurt
  bool IsFirstUnlockHalloweenCard = false;
  int m_CurrentLevel = 1, currentWorld = 1, m_TotalPassedWave = 0, m_TotalReviveThisGame = 0;
  double m_InStageTime = 0, m_CheckingTime = 0, m_MagnetPowerSpeed = 8;
  std::vector<bool> m_CurrentUsingPreBooster; // by PreBoosterType

  double m_CurrentScores = 0, m_bossEventPointPerTurn = 0;
  int m_DarkRiseEnemyKilled = 0, m_AlienInStagePointReward = 0, m_AlienInStagePointBossReward = 0;
  int64_t m_ExpEarnInStage = 0;
  OrderedMap<int, int64_t> mainExpInStage, subExpInStage, coreExpInStage;
  MachineExp mainExpInStageForAds, subExpInStageForAds, coreExpInStageForAds;
  std::optional<MachineExp> currentMachine;                                     // whose EXP a video doubles
  std::vector<ItemPackage> currentIngameItemList;                               // what a co-op stage has given
  std::map<GAME_EVENT_TYPE, std::map<Item, ItemPackage>> m_InStageEventItemDic; // what was collected for each season
  std::optional<std::pair<PlayerPVPInfor, PlayerPVPInfor>> m_DuelReport;        // of this player and the opponent

  ChanceTable<ItemType> m_ChanceDropTable;
  ChanceTable<bool> m_ChanceDropFromMediumTable;
  int m_DroneDropRate = 7; // percent
  int m_LastDropRoll = 0;  // 0 to 99; the drone pickup shares it with the event items

  Ref<Player> m_Player;
  Ref<CameraController> m_CameraController;
  Ref<EnviromentController> m_EnviromentController;
  Ref<WinDetectingCollider> m_WinDetectCollider, m_WinDetectCollider2;
  Ref<MapGroup> m_MapGroup;
  Ref<BossNoel> bossEventCurrent;

 private:
  Routine Wait(double seconds, std::function<void()> call);
};
