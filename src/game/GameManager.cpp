/*
 * Serves as the hub that outlives the scenes and answers for the state of the game. What lasts for
 * the whole run sits in HubState, what belongs to the flight at hand in RunningLevel, which
 * Level() makes on demand, and the player's switches go straight to Settings. Created() lays the
 * ground that later calls rely on, such as the catalogue and the table of enemy percentages;
 * FirstFrame() then adds listeners and services. Player, camera and scenery are registered from
 * outside, so calls that need them, such as ShakeCamera(), do nothing while they are missing.
 */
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
#include "engine/Freeze.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "events/WeeklyEventManager.h"
#include "game/Detectors.h"
#include "game/EditorManager.h"
#include "game/EnviromentController.h"
#include "game/HubState.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/ArenaManager.h"
#include "multiplayer/BossRoom.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "online/AnalyticsManager.h"
#include "online/CrossAdsManager.h"
#include "online/DateTimeManager.h"
#include "online/FirebaseManager.h"
#include "online/PushNotificationManager.h"
#include "profile/MissionEvents.h"
#include "profile/PlayMode.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerProfile.h"
#include "profile/PlayerSeasons.h"
#include "profile/ProfileManager.h"
#include "social/AssistiveTouch.h"
#include "social/PlayerMessageData.h"
#include "ui/base/GUIManager.h"

REGISTER(GameManager)

namespace {

Ref<GameManager> g_Instance;

// A cooldown may end slightly below zero and then stays there: 0.01 less a frame of 0.016 leaves
// -0.006. Whoever reads one should therefore test for "above zero" and not for "equal to zero".
void Tick(double& cooldown) {
  if (cooldown > 0) cooldown -= Time::Delta;
}

}

GameManager::GameManager() : m_State(std::make_unique<HubState>()) {}
// Defaulted here, where HubState.h is included, because a unique_ptr can only delete a complete
// type.
GameManager::~GameManager() = default;

GameManager* GameManager::Instance() { return g_Instance.Get(); }

::GameData& GameManager::GameData() { return Catalogue(); }

const std::string& GameManager::GetGameTextByID(int id) { return GameData().GetGameTextByID(id); }

void GameManager::Created() {
  g_Instance = this;
  // Has to come before the test device is looked up below, which asks the catalogue.
  ReadCatalogue();
  GetObject()->KeepAcrossScenes();
  // The first values come before the first frame.
  EventManager::StartListening("UpdateRemoteConfigs", this, &GameManager::OnUpdatePvPConfigs);
  m_State->m_DeviceID = App::DeviceId();
  m_State->m_IsTestingDevice = GameData().IsTestDevice(m_State->m_DeviceID);
  // The entries must exist from the start: UpdateEnemyHpConfig() only goes through those that are
  // there, and GetEnemyHpConfigs() throws for a mode without one. Until remote values arrive, each
  // percentage is 0.
  for (const GameMode mode : {GameMode::NORMAL, GameMode::HARD, GameMode::CRAZY}) m_State->m_EnemyHpConfig[mode] = {};
}

void GameManager::FirstFrame() {
  // The callback holds a Ref instead of a bare pointer and tests it, since a scene may still
  // become active after the hub is gone.
  Scene::OnActive([hub = Ref<GameManager>(this)](const std::string& name) {
    if (hub) hub->OnSceneActive(name);
  });
  EventManager::StartListening("UpdateText", this, &GameManager::UpdateText);
  EventManager::StartListening("ShowIAPLoading", this, &GameManager::ShowIAPLoading);
  EventManager::StartListening("HideIAPLoading", this, &GameManager::HideIAPLoading);
  const std::string host = Settings::GetText("cross_promotion_host");
  CrossAdsManager::Instance()->Preload(host + "CrossAdsConfigAndroid_quillor_v1.1.19.txt",
                                       host + "CrossAdsConfigIOS_quillor_v1.0.4.txt");
  PushNotificationManager::RegisterChannel();
  PushNotificationManager::ScheduleDailyPush();
  BossEvent::Get().Load();
  UpdatePvPCombatK();
  // Until this has run, GetArenaManager() gives null.
  m_State->m_arenaManager = std::make_shared<ArenaManager>();
  InitEventItem();
}

void GameManager::EachFrame() {
  if (IsDeveloper()) OnCheatKeys();
  UpdateDropCooldownTime();
  Tick(m_State->m_CooldownDropItemBossMode);
}

RunningLevel& GameManager::Level() const {
  // Made at the first need, so the many accessors below can use the level without a test. Even a
  // mere question such as IsWon() may therefore create the object, which is why a const method
  // does it.
  if (!m_Level) m_Level = Object::Make("RunningLevel")->Add<RunningLevel>();
  return *m_Level;
}

void GameManager::UpdateDropCooldownTime() {
  Tick(m_State->m_DropMainWeaponCooldown);
  Tick(m_State->m_DropSubShipCooldown);
  Tick(m_State->m_DropCorePowerCooldown);
}

void GameManager::OnCheatKeys() {
  // The keys down to G work on any screen; the others need a running game, and those that touch
  // the ship also need one to be there.
  if (Input::HasKeyBegun("Backspace"))
    PhotonNetworkManager::Instance()->RaiseEvent(RoomEventCode::START_GAME, "start-game", true);
  if (Input::HasKeyBegun("End")) {
    MySeasons().AddCurrentWeeklyEventItem(4000);
    MySeasons().AddWeeklyEventItem(4000, int(WeeklyEvent::ALIEN_MODE));
  }
  if (Input::HasKeyBegun("G")) ProfileManager::Instance()->AddGold(1000, CURRENCY_CHANNEL::LEVEL, true);
  if (GetGameState() != ::GameState::INGAME) return;
  Fighter* ship = Ship();
  if (Input::HasKeyBegun("Space")) {
    Profile().IncreaseWonArena();
    ProfileManager::Instance()->NotifiAchievement(MissionTargetID::WON_ARENA, "1");
    // In a duel the key doesn't call Win() but kills the player's own ship, so it ends in a
    // defeat.
    if (!Mode().isDuel) {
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
  // The platform may report a pause before a profile is there, and then there is nothing to save
  // or to update.
  if (!ProfileManager::Instance() || !ProfileManager::Instance()->GetMyProfile()) return;
  // A paused app may be ended without further notice, so everything is saved on the way out. On
  // the way back the clock comes first, as the time has moved on meanwhile.
  if (isPaused) {
    Profile().SaveDataToLocal(false);
    ProfileManager::Instance()->ForceSaveData();
  } else {
    DateTimeManager::Instance()->LoadTimeCurrent();
    Profile().UpdateRemainingSecondToReset();
  }
}

// Only announces the end; saving or cleaning up is left to those who listen for it.
void GameManager::AppQuit() { EventManager::TriggerEvent("OnQuit"); }

PlayMode GameManager::GetCurrentPlayMode() const { return Profile().GetCurrentPlayMode(); }
GameMode GameManager::GetCurrentGameMode() const { return Profile().GetCurrentGameMode(); }

// These four switches are on until the player changes them, as 1 is the fallback for a missing
// entry.
int GameManager::GetSoundState() const { return Settings::GetInt("Sound", 1); }
int GameManager::GetMusicState() const { return Settings::GetInt("Music", 1); }
int GameManager::GetVibrateState() const { return Settings::GetInt("Vibrate", 1); }
int GameManager::GetBalloonState() const { return Settings::GetInt("Balloon", 1); }

void GameManager::SetSoundState(int value) {
  // Stored before the events go out, so that a listener who asks GetSoundState() gets the new
  // value. Music listeners are told of a sound change too, while SetMusicState() tells them alone.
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
  // The button may not exist yet; the setting is stored in either case. Any value but 1 hides it.
  if (assistiveTouch) assistiveTouch->SetActive(value == 1);
}

// The language is kept as its bare number, so changing the values in LANGUAGE_ID would switch the
// language of players who have already chosen one. The cast doesn't check the number that it
// reads.
LANGUAGE_ID GameManager::GetCurrentLanguage() { return static_cast<LANGUAGE_ID>(Settings::GetInt("key_language")); }
void GameManager::SetCurrentLanguage(LANGUAGE_ID id) { Settings::SetInt("key_language", int(id)); }
// Both modes are kept in the settings and so outlast a restart. Only exactly 1 turns them on.
bool GameManager::IsInDebugMode() const { return Settings::GetInt("key_debug_mode") == 1; }
bool GameManager::IsInGodMode() const { return Settings::GetInt("key_god_mode") == 1; }

void GameManager::SetGodMode(bool isGod) {
  Log::Info(std::string("Set God Mode ") + (isGod ? "True" : "False"));
  Settings::SetInt("key_god_mode", isGod);
}

void GameManager::SetDifficultLevel(AlienDifficultLevel level) {
  // Indexed by the level's number, which must lie between 0 and 3; 0 has an empty name. A further
  // level needs an entry here.
  constexpr const char* kNames[] = {"", "ONE_STAR", "TWO_STAR", "THREE_STAR"};
  Log::Info(std::string("Change difficult to ") + kNames[int(level)]);
  m_State->m_AlienLevel = level;
}

AlienDifficultLevel GameManager::GetDifficultLevel() const { return m_State->m_AlienLevel; }

void GameManager::ChangeControlMode(int mode) {
  if (Fighter* ship = Ship()) ship->SetControlMode(mode);
}

// Only while there is a fight to steer the ship through: nobody would speed the game up again after a win or a death.
void GameManager::SlowDown() {
  if (IsGoodToPause() && !Level().IsDecided && EditorManager::Instance()->IsActiveSlowMotion()) Time::Scale = 0.1;
}

// Sets the full speed without any condition, so it also works after a win or a death, when
// SlowDown() no longer does anything.
void GameManager::NormalUp() { Time::Scale = 1; }
void GameManager::UpdateText() { GameData().LoadVipPackage(); }
int GameManager::GetFreeSpin() const { return Profile().GetFreeSpin(); }

Object* GameManager::GetMainCameraTransform() const { return Camera::Main(); }

void GameManager::ActiveWinDetectingCollider(Vec2 position) {
  WinDetectingCollider* detector = GetWinDetectCollider();
  if (!detector) return;
  // Moved before it is switched on, so that it doesn't become active at its old place.
  detector->SetPosition(position);
  detector->SetActive(true);
}

void GameManager::SetActiveWinDetectingCollider(bool isActive) {
  if (WinDetectingCollider* detector = GetWinDetectCollider()) detector->SetActive(isActive);
}

void GameManager::SetActiveWinDetectingCollider2(bool isActive) {
  if (WinDetectingCollider* detector = Level().m_WinDetectCollider2.Get()) detector->SetActive(isActive);
}

void GameManager::ActiveSkill() {
  if (Player* player = GetPlayer()) player->ActiveSkill();
}

void GameManager::ShakeCamera(double force) {
  if (CameraController* camera = GetCameraController()) camera->Shake(force);
}

Object* GameManager::GetTopBorder() const {
  const CameraController* camera = GetCameraController();
  // Callers have to be ready for null, as there may be no camera yet.
  return camera ? camera->TopBorder() : nullptr;
}

bool GameManager::CheckInsideCamera(const Object* object) const {
  const CameraController* camera = GetCameraController();
  // Without a camera there are no borders to compare with, and everything counts as inside.
  // Otherwise only the object's position counts, not its size, and a position exactly on a border
  // is outside.
  if (!camera) return true;
  const Vec2 at = object->Position();
  return camera->LeftBorder()->Position().x < at.x && at.x < camera->RightBorder()->Position().x &&
         camera->BottomBorder()->Position().y < at.y && at.y < camera->TopBorder()->Position().y;
}

void GameManager::CloudOut() {
  if (EnviromentController* surroundings = GetEnviromentController()) surroundings->ChangeMap();
}

int GameManager::GetBossEventCurrentHpPercent() const {
  BossNoel* boss = Level().bossEventCurrent.Get();
  // Without a boss the answer is 100, as for one that is unhurt, so it doesn't tell whether a boss
  // is there.
  return boss ? boss->GetBossCurrentHpPercent() : 100;
}

void GameManager::LogKillChristmasBoss() {
  AnalyticsManager::LogKillChristmasBoss(GetBossNoelEventType(), Profile().GetVipRank());
}

// Malformed remote values leave what was there.
void GameManager::OnUpdatePvPConfigs() {
  FirebaseManager& services = *FirebaseManager::Instance();
  // The event may come before the values are loaded; the state then stays as it is.
  if (!services.IsLoaded) return;
  constexpr std::array kStakes{"pvp_betting_option_1", "pvp_betting_option_2", "pvp_betting_option_3",
                               "pvp_betting_option_4", "pvpOpponentRange"};
  HubState& state = *m_State;
  // Resizing keeps the entries of an earlier update, which is what lets a malformed text leave the
  // old stake in place. The index in this list follows the order of the keys above, so the
  // opponent range is the entry at 4.
  state.m_PvPModeConfigs.resize(kStakes.size());
  for (size_t i = 0; i < kStakes.size(); ++i)
    state.m_PvPModeConfigs[i].Read(services.GetConfigValue(kStakes[i]).Text());
  // The present value is passed as the fallback, so a missing key changes nothing.
  state.m_RewardVideoValue = services.GetConfigValue("reward_video_value").Int(state.m_RewardVideoValue);
  const double factor = services.GetConfigValue("k_number_iap_config").Number(state.m_KNumberIapConfig);
  // A factor that is zero, negative, infinite or not a number is dropped. SetKIAPConfig() stores
  // its amount without this test.
  if (std::isfinite(factor) && factor > 0) state.m_KNumberIapConfig = factor;
  Log::Info("Reward Value " + std::to_string(state.m_KNumberIapConfig));
}

void GameManager::UpdateEnemyHpConfig() {
  FirebaseManager& services = *FirebaseManager::Instance();
  if (!services.IsLoaded) return;
  // Indexed by the mode's number and by the place in the array, so NORMAL, HARD and CRAZY have to
  // be 0, 1 and 2. For HARD and the last place the key is "hard_hp_boss". The order of the sizes
  // is the one that GetEnemyHPConfig() reads by.
  constexpr const char* kPrefixes[] = {"normal_hp_", "hard_hp_", "crazy_hp_"};
  constexpr const char* kSizes[] = {"small", "medium", "boss"};
  for (auto& [mode, percents] : m_State->m_EnemyHpConfig)
    for (size_t i = 0; i < percents.size(); ++i)
      percents[i] = services.GetConfigValue(std::string(kPrefixes[int(mode)]) + kSizes[i]).Number(percents[i]);
}

// Takes the mode that the profile has at the moment of the call, so the answer can change between
// two calls.
double GameManager::GetEnemyHPConfig(EnemyType type) const { return GetEnemyHPConfig(type, GetCurrentGameMode()); }

double GameManager::GetEnemyHPConfig(EnemyType type, GameMode mode) const {
  switch (type) {
    // Three percentages serve five types: meteorites count as small and towers as medium. Any
    // other type gets 0, so a new one needs a case here before its percentage is of use.
    case EnemyType::SMALL:
    case EnemyType::METEORITE: return GetEnemyHpConfigs(mode)[0];
    case EnemyType::TOWER:
    case EnemyType::MEDIUM: return GetEnemyHpConfigs(mode)[1];
    case EnemyType::BOSS: return GetEnemyHpConfigs(mode)[2];
    default: return 0;
  }
}

const std::array<double, 3>& GameManager::GetEnemyHpConfigs(GameMode mode) const {
  // Throws std::out_of_range for a mode that Created() didn't enter.
  return m_State->m_EnemyHpConfig.at(mode);
}

void GameManager::AddScores(double scores) {
  // Nothing is added without a ship or once it is dead, so shots that still hit after the player's
  // death don't raise the result.
  if (Fighter* ship = Ship(); ship && !ship->IsDead()) Level().m_CurrentScores += scores;
}

// A tenth of the health in whole points, but at least 1: 259 gives 25, and 7 gives 1 instead of 0.
void GameManager::AddScoresByHP(int maxHp) { AddScores(maxHp < 10 ? 1 : maxHp / 10); }
void GameManager::AddScoresByHP(const BigNumber& maxHp) { AddScores((maxHp / 10).max(1).ToDouble()); }

// What the hub answers and notes by itself.
const std::string& GameManager::GetScenename() const { return m_State->m_CurrentSceneName; }
// The text is copied, so the caller's own may go away afterwards.
void GameManager::SetSceneName(std::string_view name) { m_State->m_CurrentSceneName = name; }
bool GameManager::IsChangingScene() const { return m_State->IsChanging; }
GameState GameManager::GetGameState() const { return m_State->m_GameState; }
void GameManager::SetGameState(::GameState state) { m_State->m_GameState = state; }
bool GameManager::IsTestDevice() const { return m_State->m_IsTestingDevice; }
const std::string& GameManager::GetDeviceID() const { return m_State->m_DeviceID; }
double GameManager::GetKIAPConfig() const { return m_State->m_KNumberIapConfig; }
void GameManager::SetKIAPConfig(double amount) { m_State->m_KNumberIapConfig = amount; }
const std::vector<PVPModeConfig>& GameManager::GetPvPModeConfigs() const { return m_State->m_PvPModeConfigs; }
const BigNumber& GameManager::CombatKHP() const { return m_State->m_CombatKHP; }
// The hub keeps the ownership; callers must not delete what they get.
ArenaManager* GameManager::GetArenaManager() const { return m_State->m_arenaManager.get(); }
// Empty until the first SetBossMatchInfo(), so test it before reading.
const std::optional<BossMatchInfo>& GameManager::GetBossMatchInfo() const { return m_State->m_BossMatchInfo; }
void GameManager::SetBossMatchInfo(const BossMatchInfo& info) { m_State->m_BossMatchInfo = info; }
const std::string& GameManager::GetCurrentFriendTab() const { return m_State->m_CurrentFriendMessageTab; }
void GameManager::SetCurrentFriendTab(std::string_view id) { m_State->m_CurrentFriendMessageTab = id; }
// The three drop cooldowns are in seconds of game time; EachFrame() counts them down once they are
// set.
void GameManager::SetDropMainWeaponCooldown(double time) { m_State->m_DropMainWeaponCooldown = time; }
void GameManager::SetDropSubShipCooldown(double time) { m_State->m_DropSubShipCooldown = time; }
void GameManager::SetDropCorePowerCooldown(double time) { m_State->m_DropCorePowerCooldown = time; }
bool GameManager::IsReadyShowPackBeginGame() const { return m_State->IsShowPackBeginGame; }
void GameManager::OnEndShowPackBeginGame() { m_State->IsShowPackBeginGame = false; }
bool GameManager::IsReadyShowPackEndGame() const { return m_State->IsShowPackEndGame; }
// The flag stays up until OnEndShowPackEndGame() takes it down, so asking for it doesn't use it
// up.
void GameManager::OnReadyShowPackEndGame() { m_State->IsShowPackEndGame = true; }
void GameManager::OnEndShowPackEndGame() { m_State->IsShowPackEndGame = false; }

// What it passes on to the level.
bool GameManager::IsPauseGame() const { return Freeze::IsOn(); }
void GameManager::SetPauseGame(bool isPause) { Freeze::Set(isPause); }
bool GameManager::IsPopupPauseShow() const { return Level().IsPopupPauseShowing; }
void GameManager::SetPopupPauseShow(bool isShown) { Level().IsPopupPauseShowing = isShown; }
bool GameManager::IsQuitingGame() const { return Level().IsQuiting; }
void GameManager::SetQuitGame(bool isQuiting) { Level().IsQuiting = isQuiting; }
bool GameManager::IsWon() const { return Level().IsWon; }
bool GameManager::IsLoss() const { return Level().IsLoss; }
bool GameManager::IsPreLoseGame() const { return Level().IsPreLose; }
// A flight can be paused only while it is undecided; the state just before a defeat already rules
// it out. SlowDown() relies on this as well.
bool GameManager::IsGoodToPause() const { return !IsWon() && !IsLoss() && !IsPreLoseGame(); }
bool GameManager::IsImmortal() const { return Level().isImmortal; }
void GameManager::SetCheckingWin(bool isChecking) { Level().IsCheckingWin = isChecking; }
double GameManager::GetInStageTime() const { return Level().m_InStageTime; }
int GameManager::GetCurrentLevel() const { return Level().m_CurrentLevel; }
int GameManager::GetCurrentWorld() const { return Level().currentWorld; }
// Not always the world that is being flown: the endless flight enters the campaign's world of
// equal strength.
void GameManager::SetCurrentWorld(int world) { Level().currentWorld = world; }
int GameManager::GetTotalPassedWave() const { return Level().m_TotalPassedWave; }
// Adds to the count, whereas SetCurrentWorld() above replaces its value.
void GameManager::IncreasePassedWave(int amount) { Level().m_TotalPassedWave += amount; }
double GameManager::GetCurrentScores() const { return Level().m_CurrentScores; }
void GameManager::ClearScores() { Level().m_CurrentScores = 0; }
int64_t GameManager::GetExpInStage() const { return Level().m_ExpEarnInStage; }
int GameManager::GetAlienInStagePointReward() const { return Level().m_AlienInStagePointReward; }
int GameManager::GetAlienInStagePointBossReward() const { return Level().m_AlienInStagePointBossReward; }
// Clears just the two event rewards; the scores have ClearScores(), and the experience stays.
void GameManager::ResetEventPoint() { Level().m_AlienInStagePointReward = Level().m_AlienInStagePointBossReward = 0; }
// Null until a player has registered, and callers such as ActiveSkill() test for it.
Player* GameManager::GetPlayer() const { return Level().m_Player.Get(); }
void GameManager::RegisterPlayer(Player* player) { Level().m_Player = player; }
CameraController* GameManager::GetCameraController() const { return Level().m_CameraController.Get(); }
void GameManager::SetCameraController(CameraController* controller) { Level().m_CameraController = controller; }
EnviromentController* GameManager::GetEnviromentController() const { return Level().m_EnviromentController.Get(); }
// The scenery calls this from its own Created(), so the latest one to be created is the one that
// CloudOut() reaches.
void GameManager::SetEnviromentController(EnviromentController* controller) {
  Level().m_EnviromentController = controller;
}
WinDetectingCollider* GameManager::GetWinDetectCollider() const { return Level().m_WinDetectCollider.Get(); }
void GameManager::SetWinDetectCollider(WinDetectingCollider* detector) { Level().m_WinDetectCollider = detector; }
// The second detector is kept apart from the first: ActiveWinDetectingCollider() doesn't move it,
// and only SetActiveWinDetectingCollider2() here switches it.
void GameManager::SetWinDetectCollider2(WinDetectingCollider* detector) { Level().m_WinDetectCollider2 = detector; }
