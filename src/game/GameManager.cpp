#include "game/GameManager.h"

#include "combat/bosses/BossNoel.h"
#include "combat/entities/CameraController.h"
#include "combat/player/Fighter.h"
#include "combat/player/Player.h"
#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "events/WeeklyEventManager.h"
#include "game/Detectors.h"
#include "game/EnviromentController.h"
#include "game/Shortcuts.h"
#include "multiplayer/ArenaManager.h"
#include "multiplayer/MatchRecords.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "online/AnalyticsManager.h"
#include "online/CrossAdsManager.h"
#include "online/DateTimeManager.h"
#include "online/EditorManager.h"
#include "online/FirebaseManager.h"
#include "online/PushNotificationManager.h"
#include "profile/MissionEvents.h"
#include "profile/PlayMode.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "social/AssistiveTouch.h"
#include "social/PlayerMessageData.h"
#include "ui/base/GUIManager.h"

REGISTER(GameManager)

namespace {

Ref<GameManager> g_Instance;
std::unique_ptr<::GameData> g_Catalogue;

void Tick(double& cooldown) {
  if (cooldown > 0) cooldown -= Time::Delta;
}

}

GameManager::GameManager() = default;
GameManager::~GameManager() = default;

GameManager* GameManager::Instance() { return g_Instance.Get(); }

::GameData& GameManager::GameData() {
  if (!g_Catalogue) g_Catalogue = std::make_unique<::GameData>();
  return *g_Catalogue;
}

const std::string& GameManager::GetGameTextByID(int id) { return GameData().GetGameTextByID(id); }

void GameManager::Created() {
  g_Instance = this;
  g_Catalogue = std::make_unique<::GameData>();
  g_Catalogue->Load();
  GetObject()->KeepAcrossScenes();
  m_DeviceID = App::DeviceId();
  m_IsTestingDevice = GameData().IsTestDevice(m_DeviceID);
  for (const GameMode mode : {GameMode::NORMAL, GameMode::HARD, GameMode::CRAZY}) m_EnemyHpConfig[mode] = {};
}

void GameManager::FirstFrame() {
  Scene::OnActive([hub = Ref<GameManager>(this)](const std::string& name) {
    if (hub) hub->OnSceneActive(name);
  });
  EventManager::StartListening("UpdateText", this, &GameManager::UpdateText);
  EventManager::StartListening("UpdateRemoteConfigs", this, &GameManager::OnUpdatePvPConfigs);
  EventManager::StartListening("ShowIAPLoading", this, &GameManager::ShowIAPLoading);
  EventManager::StartListening("HideIAPLoading", this, &GameManager::HideIAPLoading);
  const std::string host = Settings::GetText("cross_promotion_host");
  CrossAdsManager::Instance()->Preload(host + "CrossAdsConfigAndroid_quillor_v1.1.19.txt",
                                       host + "CrossAdsConfigIOS_quillor_v1.0.4.txt");
  PushNotificationManager::RegisterChannel();
  PushNotificationManager::ScheduleDailyPush();
  m_bossEventPoint = Settings::GetFloat("BossEventPoint");
  m_bossEventPointPerEvent = std::strtoll(Settings::GetText("m_bossEventPointPerEvent", "0").c_str(), nullptr, 10);
  UpdatePvPCombatK();
  m_arenaManager = std::make_shared<ArenaManager>();
  m_arenaManager->Load();
  InitEventItem();
}

void GameManager::EachFrame() {
  if (IsDeveloper()) OnCheatKeys();
  Tick(m_CurrentBoosterDropCooldown);
  UpdateDropCooldownTime();
  if (IsReadyToCountTime) m_InStageTime += Time::Delta;
  OnCheckingWin();
  Tick(m_CooldownDropItemBossMode);
}

void GameManager::UpdateDropCooldownTime() {
  Tick(m_DropMainWeaponCooldown);
  Tick(m_DropSubShipCooldown);
  Tick(m_DropCorePowerCooldown);
}

void GameManager::OnCheatKeys() {
  if (Input::HasKeyBegun("Backspace"))
    PhotonNetworkManager::Instance()->RaiseEvent(RoomEventCode::START_GAME, "start-game", true);
  if (Input::HasKeyBegun("End")) {
    Profile().AddCurrentWeeklyEventItem(4000, PlayerProfile::GetWeekOfYearString());
    Profile().AddWeeklyEventItem(4000, int(WeeklyEvent::ALIEN_MODE));
  }
  if (Input::HasKeyBegun("G")) ProfileManager::Instance()->AddGold(1000, CURRENCY_CHANNEL::LEVEL, true);
  if (m_GameState != ::GameState::INGAME) return;
  Fighter* ship = Ship();
  if (Input::HasKeyBegun("Space")) {
    Profile().IncreaseWonArena();
    ProfileManager::Instance()->NotifiAchievement(MissionTargetID::WON_ARENA, "1");
    const PlayMode mode = GetCurrentPlayMode();
    if (!IsDuel(mode)) {
      Win();
      Log::Info("Force win");
    } else if (ship) {
      ship->OnStartDead();
      Log::Info("Force lose");
    }
  }
  if (ship && Input::HasKeyBegun("Q")) ship->SetActive(false);
  if (ship && Input::HasKeyBegun("W")) ship->SetActive(true);
  if (ship && Input::HasKeyBegun("L")) ship->Dead();
}

void GameManager::AppPaused(bool isPaused) {
  if (!ProfileManager::Instance() || !ProfileManager::Instance()->GetMyProfile()) return;
  if (isPaused) {
    Profile().SaveDataToLocal(false);
    ProfileManager::Instance()->ForceSaveData();
  } else {
    DateTimeManager::Instance()->LoadTimeCurrent();
    Profile().UpdateRemainingSecondToReset();
  }
}

void GameManager::AppQuit() { EventManager::TriggerEvent("OnQuit"); }

PlayMode GameManager::GetCurrentPlayMode() const { return Profile().GetCurrentPlayMode(); }
GameMode GameManager::GetCurrentGameMode() const { return Profile().GetCurrentGameMode(); }

int GameManager::GetSoundState() const { return Settings::GetInt("Sound", 1); }
int GameManager::GetMusicState() const { return Settings::GetInt("Music", 1); }
int GameManager::GetVibrateState() const { return Settings::GetInt("Vibrate", 1); }
int GameManager::GetBalloonState() const { return Settings::GetInt("Balloon", 1); }

void GameManager::SetSoundState(int value) {
  Settings::SetInt("Sound", value);
  EventManager::TriggerEvent("MusicChange");
  EventManager::TriggerEvent("SoundChange");
}

void GameManager::SetMusicState(int value) {
  Settings::SetInt("Music", value);
  EventManager::TriggerEvent("MusicChange");
}

void GameManager::SetVibrateState(int value) { Settings::SetInt("Vibrate", value); }

void GameManager::SetBalloonState(int value) {
  Settings::SetInt("Balloon", value);
  if (assistiveTouch) assistiveTouch->SetActive(value == 1);
}

LANGUAGE_ID GameManager::GetCurrentLanguage() { return static_cast<LANGUAGE_ID>(Settings::GetInt("key_language")); }
void GameManager::SetCurrentLanguage(LANGUAGE_ID id) { Settings::SetInt("key_language", int(id)); }
bool GameManager::IsInDebugMode() const { return Settings::GetInt("key_debug_mode") == 1; }
bool GameManager::IsInGodMode() const { return Settings::GetInt("key_god_mode") == 1; }

void GameManager::SetGodMode(bool isGod) {
  Log::Info(std::string("Set God Mode ") + (isGod ? "True" : "False"));
  Settings::SetInt("key_god_mode", isGod);
}

void GameManager::SetDifficultLevel(AlienDifficultLevel level) {
  constexpr const char* kNames[] = {"", "ONE_STAR", "TWO_STAR", "THREE_STAR"};
  Log::Info(std::string("Change difficult to ") + kNames[int(level)]);
  m_AlienLevel = level;
}

void GameManager::ChangeControlMode(int mode) {
  if (Fighter* ship = Ship()) ship->SetControlMode(mode);
}

void GameManager::SlowDown() {
  if (EditorManager::Instance()->IsActiveSlowMotion()) Time::Scale = 0.1;
}

void GameManager::NormalUp() { Time::Scale = 1; }
void GameManager::UpdateText() { GameData().LoadVipPackage(); }
int GameManager::GetFreeSpin() const { return Profile().GetFreeSpin(); }

void GameManager::SetCameraController(CameraController* controller) { m_CameraController = controller; }
Object* GameManager::GetMainCameraTransform() const { return Camera::Main(); }
void GameManager::SetEnviromentController(EnviromentController* controller) { m_EnviromentController = controller; }
void GameManager::SetWinDetectCollider(WinDetectingCollider* detector) { m_WinDetectCollider = detector; }
void GameManager::SetWinDetectCollider2(WinDetectingCollider* detector) { m_WinDetectCollider2 = detector; }

void GameManager::ActiveWinDetectingCollider(Vec2 position) {
  if (!m_WinDetectCollider) return;
  m_WinDetectCollider->SetPosition(position);
  m_WinDetectCollider->SetActive(true);
}

void GameManager::SetActiveWinDetectingCollider(bool isActive) {
  if (m_WinDetectCollider) m_WinDetectCollider->SetActive(isActive);
}

void GameManager::SetActiveWinDetectingCollider2(bool isActive) {
  if (m_WinDetectCollider2) m_WinDetectCollider2->SetActive(isActive);
}

void GameManager::ActiveSkill() {
  if (m_Player) m_Player->ActiveSkill();
}

void GameManager::ShakeCamera(double force) {
  if (m_CameraController) m_CameraController->Shake(force);
}

Object* GameManager::GetTopBorder() const { return m_CameraController ? m_CameraController->TopBorder() : nullptr; }

bool GameManager::CheckInsideCamera(const Object* object) const {
  if (!m_CameraController) return true;
  const CameraController& camera = *m_CameraController;
  const Vec2 at = object->Position();
  return camera.LeftBorder()->Position().x < at.x && at.x < camera.RightBorder()->Position().x &&
         camera.BottomBorder()->Position().y < at.y && at.y < camera.TopBorder()->Position().y;
}

void GameManager::CloudOut() {
  if (m_EnviromentController) m_EnviromentController->ChangeMap();
}

int GameManager::GetBossEventCurrentHpPercent() const {
  return bossEventCurrent ? bossEventCurrent->GetBossCurrentHpPercent() : 100;
}

void GameManager::LogKillChristmasBoss() {
  AnalyticsManager::LogKillChristmasBoss(GetBossNoelEventType(), Profile().GetVipRank());
}

// Malformed remote values leave what was there.
void GameManager::OnUpdatePvPConfigs() {
  FirebaseManager& services = *FirebaseManager::Instance();
  if (!services.IsLoaded) return;
  constexpr std::array kStakes{"pvp_betting_option_1", "pvp_betting_option_2", "pvp_betting_option_3",
                               "pvp_betting_option_4", "pvpOpponentRange"};
  m_PvPModeConfigs.resize(kStakes.size());
  for (size_t i = 0; i < kStakes.size(); ++i) m_PvPModeConfigs[i].Read(services.GetConfigValue(kStakes[i]).Text());
  m_RewardVideoValue = services.GetConfigValue("reward_video_value").Int(m_RewardVideoValue);
  const double factor = services.GetConfigValue("k_number_iap_config").Number(m_KNumberIapConfig);
  if (std::isfinite(factor) && factor > 0) m_KNumberIapConfig = factor;
  Log::Info("Reward Value " + std::to_string(m_KNumberIapConfig));
}

const std::vector<PVPModeConfig>& GameManager::GetPvPModeConfigs() const { return m_PvPModeConfigs; }

void GameManager::UpdateEnemyHpConfig() {
  FirebaseManager& services = *FirebaseManager::Instance();
  if (!services.IsLoaded) return;
  constexpr const char* kPrefixes[] = {"normal_hp_", "hard_hp_", "crazy_hp_"};
  constexpr const char* kSizes[] = {"small", "medium", "boss"};
  for (auto& [mode, percents] : m_EnemyHpConfig)
    for (size_t i = 0; i < percents.size(); ++i)
      percents[i] = services.GetConfigValue(std::string(kPrefixes[int(mode)]) + kSizes[i]).Number(percents[i]);
}

double GameManager::GetEnemyHPConfig(EnemyType type) const { return GetEnemyHPConfig(type, GetCurrentGameMode()); }

double GameManager::GetEnemyHPConfig(EnemyType type, GameMode mode) const {
  switch (type) {
    case EnemyType::SMALL:
    case EnemyType::METEORITE: return GetEnemyHpConfigs(mode)[0];
    case EnemyType::TOWER:
    case EnemyType::MEDIUM: return GetEnemyHpConfigs(mode)[1];
    case EnemyType::BOSS: return GetEnemyHpConfigs(mode)[2];
    default: return 0;
  }
}

const std::array<double, 3>& GameManager::GetEnemyHpConfigs(GameMode mode) const { return m_EnemyHpConfig.at(mode); }

void GameManager::AddScores(double scores) {
  if (Fighter* ship = Ship(); ship && !ship->IsDead()) m_CurrentScores += scores;
}

void GameManager::AddScoresByHP(int maxHp) { AddScores(maxHp < 10 ? 1 : maxHp / 10); }
void GameManager::AddScoresByHP(const BigNumber& maxHp) { AddScores((maxHp / 10).max(1).ToDouble()); }
