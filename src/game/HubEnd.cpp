// How a level ends: the check that nothing hostile is left, victory, revival, defeat, and the way to the result.

#include "combat/entities/CameraController.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/entities/MessageDispatcher.h"
#include "combat/player/Fighter.h"
#include "combat/player/Player.h"
#include "core/EventManager.h"
#include "core/ToInt.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "events/GameEventManager.h"
#include "game/Detectors.h"
#include "game/GameManager.h"
#include "game/MapGroup.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "multiplayer/MatchRecords.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "online/AnalyticsManager.h"
#include "online/AppsFlyerManager.h"
#include "online/PushNotificationManager.h"
#include "online/QuillorDataController.h"
#include "profile/MissionEvents.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "quests/QuestManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/TutorialManager.h"
#include "ui/menus/PopupTutorial.h"
#include "ui/play/PanelIngame.h"
#include "ui/play/PopupAskRevive.h"
#include "ui/play/ResultPopup.h"

namespace {

PanelIngame* Display() { return GUIManager::Instance()->GetPanelIngame(); }

void StopFlight() {
  if (Player* player = Hub().GetPlayer()) player->Explode();
  if (CameraController* camera = Hub().GetCameraController()) camera->Stop();
}

void HideButtons() {
  PanelIngame* display = Display();
  if (!display) return;
  display->ShowSkillButton(false);
  display->ShowPauseButton(false);
  display->ShowSuperPreBooster(false);
  display->ShowPvPQuitButton(false);
  display->ShowBlackPanel(false);
}

constexpr std::pair<PlayMode, UIID> kResultScreens[] = {
    {PlayMode::PM_CAMPAIGN, UIID::RESULT},
    {PlayMode::PM_ENDLESS, UIID::RESULT_ENDLESS},
    {PlayMode::PM_PVP, UIID::PVP_RESULT},
    {PlayMode::PM_BOSS_EVENT, UIID::BOSS_MODE_RESULT},
    {PlayMode::PM_BOSS_MODE, UIID::BOSS_MODE_RESULT},
    {PlayMode::PM_PVP_ARENA, UIID::PVP_ARENA_RESULT},
    {PlayMode::PM_BOSS_EVENT_CHRISTMAS, UIID::BOSS_MODE_RESULT},
    {PlayMode::PM_ALIEN, UIID::POPUP_RESULT_ALIEN},
    {PlayMode::PM_COOP, UIID::POPUP_RESULT_COOP},
    {PlayMode::PM_EVENT_LOST_RING, UIID::POPUP_LOST_RING_RESULT},
    {PlayMode::PM_EVENT_HALLOWEEN, UIID::HALLOWEEN_MODE_RESULT},
    {PlayMode::PM_EVENT_DARK_RISE, UIID::POPUP_WEEKLY_EVENT_RESULT},
};

// The machines that flew, for the reports of a level's end.
struct Fleet {
  int main = 1, sub = 1, core = 1, mainLevel = 0, subLevel = 0, coreLevel = 0;
};

Fleet FlownFleet() {
  const Fighter* ship = Ship();
  if (!ship) return {};
  return {ship->GetCurrentUsingID(PartType::MAIN),      ship->GetCurrentUsingID(PartType::SUB),
          ship->GetCurrentUsingID(PartType::COREPOWER), ship->GetCurrentPartLevel(PartType::MAIN),
          ship->GetCurrentPartLevel(PartType::SUB),     ship->GetCurrentPartLevel(PartType::COREPOWER)};
}

// True when the level was won for the first time.
bool PassLevel(const Fleet& flown) {
  PlayerProfile& profile = Profile();
  ProfileManager& service = *ProfileManager::Instance();
  const int level = profile.GetSelectedLevel();
  const std::string number = std::to_string(level);
  profile.AddLife(1);
  const bool isFirst = profile.PassedLevel(level);
  if (isFirst) {
    QuillorDataController::Instance()->SaveGameRankingData();
    Settings::SetInt("super_sale_id", level);
    if (profile.GetLevelPass() == 10) {
      AnalyticsManager::LogEventConversionWinLevel10();
      AppsFlyerManager::SendEvent("Win_Level_10_NORMAL");
    }
  }
  service.NotifIngameQuest(MissionTargetID::PASSED_LEVEL, "true");
  service.NotifOutsideQuest(MissionTargetID::PASSED_LEVEL, number);
  service.NotifOutsideQuest(MissionTargetID::PASSED_ONE_LEVEL, number);
  if (level < profile.GetLevelPass()) profile.IncreaseTryReplayCount(level);
  AnalyticsManager::LogEventWinLevel(level, profile.GetCurrentGameMode(), flown.main, flown.sub, flown.core,
                                     flown.mainLevel, flown.subLevel, flown.coreLevel,
                                     profile.GetFirstWinCountByLevel(level), profile.GetReplayCountByLevel(level));
  AnalyticsManager::SetLevelToUserProperty(profile.GetLevelPass());
  Hub().UpdateQuestProgress(true);
  AnalyticsManager::LogGoldChannel(CURRENCY_CHANNEL::LEVEL, profile.GetInStageGoldEarn());
  return isFirst;
}

void PassAlienLevel(const Fleet& flown, AlienDifficultLevel difficulty) {
  PlayerProfile& profile = Profile();
  const int level = profile.GetSelectedLevelAlien();
  AnalyticsManager::LogAlienEventWinLevel(level, PlayMode::PM_ALIEN, difficulty, flown.main, flown.sub, flown.core,
                                          flown.mainLevel, flown.subLevel, flown.coreLevel,
                                          profile.GetFirstWinCountByLevel(level), profile.GetReplayCountByLevel(level));
  profile.PassedAlienLevel(level);
}

// The stake comes back with 90 percent of it, or 270 from three opponents. The result is what was won on top.
int PayDuel() {
  ProfileManager& service = *ProfileManager::Instance();
  const PhotonPlayerData& record = *service.playerData;
  QuillorDataController::Instance()->SaveGameRankingData();
  const auto lobby = static_cast<PhotonGameMode>(record.pvp_mode);
  if (lobby != PhotonGameMode::PVP_Friend)
    Profile().SavePvPInformation(record.estimated_point_win + std::abs(record.estimated_point_lose), true);
  Profile().IncreaseWonPvPGame();
  service.NotifiAchievement(MissionTargetID::TOTAL_WON_PVP, "1");
  AnalyticsManager::LogWinPvP();
  const int stake = record.betting_amount;
  const int percent = lobby == PhotonGameMode::PVP_1V3 ? 270 : 90;
  const int payout = lobby == PhotonGameMode::PVP_Arena_1V1 ? 0 : stake + int(int64_t{stake} * percent / 100);
  if (lobby == PhotonGameMode::PVP_1V1 || lobby == PhotonGameMode::PVP_1V3)
    service.NotifOutsideQuest(MissionTargetID::WIN_PVP, "1");
  if (static_cast<BettingMode>(record.betting_mode) == BettingMode::DIAMOND) {
    service.AddGem(payout, CURRENCY_CHANNEL::PVP, true);
  } else {
    service.AddGold(payout, CURRENCY_CHANNEL::PVP, true);
  }
  QuillorDataController::Instance()->SavePVPRankingData();
  return payout - stake;
}

}

void GameManager::StartWin() {
  const PlayMode mode = GetCurrentPlayMode();
  if (mode == PlayMode::PM_ENDLESS || mode == PlayMode::PM_ENDLESS_EDITOR || IsDuel(mode)) return;
  Level().IsCheckingWin = true;
  Level().m_CheckingTime = 1;
}

void GameManager::OnCheckingWin() {
  RunningLevel& level = Level();
  if (!level.IsCheckingWin || level.IsPreLose) return;
  level.m_CheckingTime -= Time::Delta;
  if (level.m_CheckingTime > 0) return;
  level.m_CheckingTime = 1;
  if (!IsGoodToWin()) return;
  level.IsCheckingWin = false;
  if (!level.IsLoss) SetupWin2();
}

bool GameManager::IsGoodToWin() const {
  const MapGroup* map = Level().m_MapGroup.Get();
  return !IngameEntityManager::Instance()->HasAnyEnemyLive() && !(map && map->IsHasAnySpawner());
}

void GameManager::SetupWin2() { ActiveWinDetectingCollider2(Camera::Position() - Vec2::Up()); }

void GameManager::ActiveWinDetectingCollider2(Vec2 position) {
  WinDetectingCollider* detector = Level().m_WinDetectCollider2.Get();
  if (!detector) return;
  detector->SetActive(false); // so that the detector enters it anew
  detector->SetPosition(position);
  detector->SetActive(true);
}

void GameManager::ForceCheckWin() {
  if (GetCurrentPlayMode() != PlayMode::PM_CAMPAIGN) return;
  Level().Later(1, [this] { IsGoodToWin() ? Win() : StartWin(); });
}

void GameManager::OnBossDead() {
  if (GetCurrentPlayMode() != PlayMode::PM_ALIEN) Level().Later(2, [this] { Win(); });
}

void GameManager::OnWaitingBossDead() {
  if (GetCurrentPlayMode() != PlayMode::PM_ALIEN) Level().Later(8, [this] { Win(); });
}

int GameManager::GetAlienEventBossPoint() const {
  constexpr std::array kRanges{::GameData::boss1, ::GameData::boss2, ::GameData::boss3, ::GameData::boss4,
                               ::GameData::boss5};
  const int level = Profile().GetSelectedLevelAlien();
  if (level < 2 || level > 14 || level % 3 != 2) return 0;
  std::string_view range = kRanges[size_t(level / 3)];
  for (int star = 1; star < int(GetDifficultLevel()); ++star) range.remove_prefix(range.find(',') + 1);
  int low = 0, high = 0;
  std::sscanf(std::string(range).c_str(), "%d-%d", &low, &high);
  return RandomInt(low, high);
}

void GameManager::AlienBossDead(Vec2 position) {
  const int points = Level().m_AlienInStagePointBossReward = GetAlienEventBossPoint();
  if (PanelIngame* display = Display()) display->SetEventEarningPoint(points, position);
}

bool GameManager::IsHasBoss() const {
  switch (GetCurrentPlayMode()) {
    case PlayMode::PM_ENDLESS:
    case PlayMode::PM_PVP:
    case PlayMode::PM_ENDLESS_EDITOR:
    case PlayMode::PM_PVP_ARENA:
    case PlayMode::PM_EVENT_LOST_RING: return true;
    default: return Level().m_MapGroup && Level().m_MapGroup->IsHasBoss;
  }
}

bool GameManager::IsBossEnemy(int id) const { return GetEnemyType(id) == EnemyType::BOSS; }

void GameManager::Win() {
  RunningLevel& level = Level();
  if (level.IsWon || level.IsLoss) return;
  if (level.IsPreLose && !IsDuel(GetCurrentPlayMode())) {
    level.IsCheckingWin = true; // the player may still come back to it
    return;
  }
  CalculateExpEarned();
  Log::Info("WIn");
  level.IsWon = true;
  level.IsCheckingWin = false;
  Time::Scale = 1;
  PlayerProfile& profile = Profile();
  profile.ClearLoseStreak();
  const LevelResult result = GrantWin(profile.GetCurrentPlayMode());

  if (GameEventManager::Instance()->IsInChristmasEvent()) {
    const int socks = GetInstageNoelShocks();
    switch (profile.GetCurrentPlayMode()) {
      case PlayMode::PM_BOSS_EVENT_CHRISTMAS: AnalyticsManager::LogEarningSocksBoss(socks); break;
      case PlayMode::PM_ENDLESS: AnalyticsManager::LogEarningSocksEndless(socks); break;
      case PlayMode::PM_CAMPAIGN: AnalyticsManager::LogEarningSocks(socks, level.m_CurrentLevel); break;
      default: break;
    }
  }
  IngameEntityManager::Instance()->SendMessageToAllEnemy({.Msg = MessageTypes::Msg_MoveOut});
  if (Fighter* ship = Ship()) ship->Win();
  HideButtons();
  if (PanelIngame* display = Display()) display->TurnOffPvPWarning();
  if (level.m_CameraController) level.m_CameraController->Stop();
  if (result.isFirstPass) {
    ProfileManager::Instance()->SaveUserDataToCloud();
    if (profile.GetLevelPass() == 5) {
      PushNotificationManager::AskNotificationPermission();
      PushNotificationManager::ScheduleDailyPush();
    }
    AnalyticsManager::LogEventPassLevel(profile.GetLevelPass(), profile.m_LoyaltyPoint, profile.GetTotalPlayTime());
  }
  if (profile.GetCurrentPlayMode() == PlayMode::PM_BOSS_EVENT_CHRISTMAS) ConfirmNoelBossDead();
  profile.SaveDataToLocal(false); // the stars and the gold came after the pass was saved
  if (profile.GetCurrentPlayMode() == PlayMode::PM_PVP) return ShowWin(result);
  level.Later(3, [this, result] { ShowWin(result); });
}

LevelResult GameManager::GrantWin(PlayMode mode) {
  ProfileManager& service = *ProfileManager::Instance();
  const int damagePoints = ToInt(Level().m_bossEventPointPerTurn);
  switch (mode) {
    case PlayMode::PM_CAMPAIGN: return {true, PassLevel(FlownFleet())};
    case PlayMode::PM_PVP: return {true, false, PayDuel()};
    case PlayMode::PM_BOSS_EVENT:
      service.AddGold(damagePoints / 200, CURRENCY_CHANNEL::ONLINE, true);
      return {true, false, damagePoints};
    case PlayMode::PM_PVP_ARENA:
      ArenaUpgradeWinStreak();
      ArenaRevertLose();
      service.NotifiAchievement(MissionTargetID::WON_ARENA, "1");
      QuillorDataController::Instance()->SaveArenaRankingData();
      return {true};
    case PlayMode::PM_BOSS_EVENT_CHRISTMAS: return {true, false, damagePoints};
    case PlayMode::PM_BOSS_MODE: QuillorDataController::Instance()->SaveGameRankingData(); return {true};
    case PlayMode::PM_ALIEN:
      PassAlienLevel(FlownFleet(), GetDifficultLevel());
      CalculateWeeklyEventItem();
      Profile().SetAlienWeekDataOld();
      return {true};
    case PlayMode::PM_EVENT_HALLOWEEN: return {true, false, GetInstageHalloweenPumpkin()};
    default: return {true};
  }
}

void GameManager::ConfirmNoelBossDead() { Profile().AddKilledBossEventNoelCount(GetBossNoelEventType()); }

void GameManager::UpdateQuestProgress(bool isWin) {
  if (GetCurrentPlayMode() == PlayMode::PM_CAMPAIGN)
    ProfileManager::Instance()->questManager->UpdateQuestProgress(isWin);
}

void GameManager::ShowWin(const LevelResult& result) {
  if (PanelIngame* display = Display()) display->ShowWin();
  Level().Later(3, [this, result] {
    Profile().ClearSelects(true);
    ShowResult(result);
    if (PanelIngame* display = Display()) display->HideWinEffect();
  });
}

// A mode without a result screen leads home, so that no level's end is a dead end.
void GameManager::ShowResult(const LevelResult& result) {
  const PlayMode mode = GetCurrentPlayMode();
  PlayerProfile& profile = Profile();
  if (mode == PlayMode::PM_DEMO_TUTORIAL) return result.isWin ? ShowEndDemoTutorial() : ChangeScene(GetScenename());
  if (mode == PlayMode::PM_CAMPAIGN)
    AnalyticsManager::LogEarnEventItem(profile.GetInStageEventItemEarn(), mode, GetCurrentLevel(),
                                       GetCurrentGameMode());
  if (mode == PlayMode::PM_ENDLESS || mode == PlayMode::PM_BOSS_EVENT_CHRISTMAS)
    AnalyticsManager::LogEarnEventItem(profile.GetInStageEventItemEarn(), mode, profile.GetLevelPass(),
                                       GameMode::NORMAL);
  if (mode == PlayMode::PM_ENDLESS) AnalyticsManager::LogEventLoseEndless(GetInStageTime());

  const auto row = std::ranges::find(kResultScreens, mode, &std::pair<PlayMode, UIID>::first);
  ResultPopup* screen =
      row == std::end(kResultScreens) ? nullptr : GUIManager::Instance()->Get<ResultPopup>(row->second);
  if (!screen) return OnHome({}, false);
  screen->SetupResult(result);
  GUIManager::Instance()->ShowUIPopup(screen, true);
  const bool isWithFriend = pvpNextMatch && pvpNextMatch->gameMode == PhotonGameMode::PVP_Friend;
  if (mode == PlayMode::PM_PVP && result.isWin && !isWithFriend) profile.AddOffsetStar(5);
}

void GameManager::ShowEndDemoTutorial() {
  Tutorials().PassDemoTutorial();
  PopupTutorial* tutorial = GUIManager::Instance()->Get<PopupTutorial>(UIID::Tutorial);
  if (!tutorial) return OnHome({}, false);
  tutorial->SetTutorialWithButtonOK(GetGameTextByID(525), true,
                                    [] { GUIManager::Instance()->ShowUIPopup(UIID::POPUP_EARNING, true); });
  GUIManager::Instance()->ShowUIPopup(tutorial, true);
}

void GameManager::Judge() {
  if (IsWon()) return;
  HideButtons();
  StopFlight();
  if (!IsGoodToRevive()) return Lose(3);
  Level().IsPreLose = true;
  Level().Later(3, [this] { AskingRevive(); });
}

void GameManager::JudgeCOOP() {
  HideButtons();
  StopFlight();
  if (IsGoodToRevive()) {
    Level().IsPreLose = true;
    Level().Later(3, [this] { AskingRevive(); });
  } else {
    EventManager::TriggerEvent("ChangeToWait");
    EventManager::TriggerEvent("CallFailedStage");
  }
}

void GameManager::WaitForWinner() {
  if (PanelIngame* display = Display()) display->ShowBlackPanel(false);
  StopFlight();
  if (GetCurrentPlayMode() == PlayMode::PM_BOSS_EVENT || !IsHighestMatchPoint()) return Lose(3);
  Level().IsPreLose = true;
  PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::isWaittingForWin, true);
  Level().Later(3, [this] {
    SpectatorOpponentComplete();
    PhotonNetworkManager::Instance()->RaiseEvent(RoomEventCode::OPPONENT_FINISHED, "", false);
  });
}

bool GameManager::IsGoodToRevive() const {
  switch (GetCurrentPlayMode()) {
    case PlayMode::PM_BOSS_EVENT: return false;
    case PlayMode::PM_BOSS_EVENT_CHRISTMAS: return Level().m_TotalReviveThisGame < 1;
    default: return Level().m_TotalReviveThisGame < Profile().m_MaxReviveTime;
  }
}

void GameManager::AskingRevive() {
  if (!IsPreLoseGame()) return;
  PopupAskRevive* offer = GUIManager::Instance()->Get<PopupAskRevive>(UIID::ASK_REVIVE);
  if (!offer) return Lose(0);
  offer->Setup(Level().m_TotalReviveThisGame);
  GUIManager::Instance()->ShowUIPopup(offer, true);
}

void GameManager::Revive() {
  ++Level().m_TotalReviveThisGame;
  ReviveCoop();
}

void GameManager::ReviveCoop() {
  Log::Info("Revive");
  RunningLevel& level = Level();
  if (level.m_CameraController) level.m_CameraController->Go();
  level.IsLoss = level.IsPreLose = false;
  if (PanelIngame* display = Display()) {
    display->ShowSkillButton(true);
    display->ShowPauseButton(true);
    display->ShowSuperPreBooster(true);
  }
  if (!level.m_Player) return;
  if (Fighter* ship = Ship()) ship->ActiveBlueShield(5);
  level.m_Player->Revive();
}

void GameManager::Lose(double waitingTime) {
  RunningLevel& level = Level();
  if (level.IsWon || level.IsLoss) return;
  CalculateExpEarned();
  PlayerProfile& profile = Profile();
  ProfileManager& service = *ProfileManager::Instance();
  const PlayMode mode = profile.GetCurrentPlayMode();
  if (mode == PlayMode::PM_PVP) {
    QuillorDataController::Instance()->SavePVPRankingData();
    PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::isDead, true);
  } else if (mode == PlayMode::PM_BOSS_EVENT) {
    service.AddGold(ToInt(Level().m_bossEventPointPerTurn) / 200, CURRENCY_CHANNEL::ONLINE, true);
  }
  profile.AddLoseStreak(1);
  level.IsLoss = true;
  level.IsCheckingWin = false;
  UpdateQuestProgress(false);
  if (PanelIngame* display = Display()) {
    display->TurnOffPvPWarning();
    display->ShowPvPQuitButton(false);
  }
  if (IsDuel(mode)) {
    ShowLoss(mode);
  } else {
    level.Later(waitingTime, [this, mode] { ShowLoss(mode); });
  }
  profile.ClearSelects(true);
  switch (mode) {
    case PlayMode::PM_CAMPAIGN:
      AnalyticsManager::LogGoldChannel(CURRENCY_CHANNEL::LEVEL, profile.GetInStageGoldEarn());
      break;
    case PlayMode::PM_ENDLESS:
      AnalyticsManager::LogPlayEndlessTotalWave(level.m_TotalPassedWave);
      AnalyticsManager::LogGoldChannel(CURRENCY_CHANNEL::ENDLESS, profile.GetInStageGoldEarn());
      break;
    case PlayMode::PM_PVP: AnalyticsManager::LogLosePvP(); break;
    case PlayMode::PM_BOSS_MODE: QuillorDataController::Instance()->SaveGameRankingData(); break;
    case PlayMode::PM_ALIEN: profile.SetAlienWeekDataOld(); break;
    default: break;
  }
}

int GameManager::LossAmount(PlayMode mode) const {
  switch (mode) {
    case PlayMode::PM_PVP: return ProfileManager::Instance()->playerData->betting_amount;
    case PlayMode::PM_BOSS_EVENT:
    case PlayMode::PM_BOSS_MODE: return ToInt(Level().m_bossEventPointPerTurn) / 200;
    case PlayMode::PM_EVENT_HALLOWEEN: return GetInstageHalloweenPumpkin();
    default: return 0;
  }
}

void GameManager::ShowLoss(PlayMode mode) {
  if (PanelIngame* display = Display()) display->ShowLose();
  if (CameraController* camera = GetCameraController()) camera->Stop();
  Level().Later(3, [this, mode] {
    if (mode == PlayMode::PM_CAMPAIGN || mode == PlayMode::PM_ALIEN) CountTry(mode);
    ShowResult({.amount = LossAmount(mode)});
    if (PanelIngame* display = Display()) display->HideDefeatEffect();
  });
}

void GameManager::CountTry(PlayMode mode) {
  PlayerProfile& profile = Profile();
  const int level = GetCurrentLevel();
  if (profile.GetLevelPass() < level) {
    profile.IncreaseTryFirstWinCount(level);
  } else {
    profile.IncreaseTryReplayCount(level);
  }
  const Fleet flown = FlownFleet();
  const Vec2 where = Ship() ? Ship()->Position() : Vec2{};
  const int replays = profile.GetReplayCountByLevel(level);
  if (mode == PlayMode::PM_CAMPAIGN) {
    AnalyticsManager::LogEventLoseLevel(level, GetCurrentGameMode(), flown.main, flown.sub, flown.core, flown.mainLevel,
                                        flown.subLevel, flown.coreLevel, replays, where);
  } else {
    AnalyticsManager::LogAlienEventLoseLevel(level, mode, GetDifficultLevel(), flown.main, flown.sub, flown.core,
                                             flown.mainLevel, flown.subLevel, flown.coreLevel, replays, where);
  }
}

bool GameManager::IsHighestMatchPoint() const { return false; } // no duel runs without a room

void GameManager::SpectatorOpponentComplete() {
  if (PanelIngame* display = Display()) display->TurnOnPvPWarning(true);
}
