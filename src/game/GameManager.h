#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/BigNumber.h"
#include "core/ChanceTable.h"
#include "core/OrderedMap.h"
#include "data/ItemPackage.h"
#include "data/LevelRecords.h"
#include "data/ModeConfigs.h"
#include "engine/Component.h"
#include "engine/Picture.h"
#include "engine/Template.h"

class ArenaManager;
class AssistiveTouch;
class BaseEvent;
class BossNoel;
class CameraController;
class Character;
class Effect;
class EnviromentController;
class GameData;
class Image;
class MapGroup;
class MapGroupAlienMode;
class Player;
class WinDetectingCollider;
struct DeviceItemData;
struct COOPData;
struct IAPPackage;
struct MultiPlayerMatchInfo;
struct PlayerFriend;
struct PvPNextMatch;
struct PlayerMessageData;
enum class EnemyType;
enum class GAME_EVENT_TYPE;
enum class GameMode;
enum class LANGUAGE_ID;
enum class PlayMode;

// The hub: it lives from start to quit, owns the catalogue, changes scenes, starts a level in any play mode,
// hands out pickups, decides on victory and defeat, and keeps what a level has earned until its result is shown.
// Its operations stand in one source per concern: scenes, start, end, experience, drops, records and services.
class GameManager : public Component {
 public:
  FIELDS(Component)
  HANDLERS(Component, SlowDown, NormalUp, TestBox, TestSpin)

  GameManager();
  ~GameManager() override;
  static GameManager* Instance(); // null before the start
  static ::GameData& GameData();
  ::GameData& GetGameData() { return GameData(); }
  static const std::string& GetGameTextByID(int id);

  void Created() override;
  void FirstFrame() override;
  void EachFrame() override;
  void AppPaused(bool isPaused) override;
  void AppQuit() override;

  // Scenes. One change at a time; the callback runs when the new scene has arrived.
  void ChangeScene(std::string_view name, std::function<void()> callback = {});
  void ChangeToStartMenu();
  void OnHome(std::function<void()> callback = {}, bool quitAlien = true);
  void OnAlienHome();
  void GotoMultiplayerMatch();
  void GotoCoopMatch();
  void OnHomeNextMatch();
  void SetSceneName(std::string_view name) { m_CurrentSceneName = name; }
  const std::string& GetScenename() const { return m_CurrentSceneName; }
  bool IsChangingScene() const { return IsChanging; }

  // The level's start.
  void StartGame();
  void RegisterPlayer(Player* player);
  void SetupMapGroup();
  void SetupCampaignMode();
  void SetupAlienMode();
  void SetupEndlessMode();
  void UpdateEnemyHpConfig();
  void UpdateDroneDropRate();
  void UpdateMediumDropRate() {}
  Template GetLevelPrefabByName(std::string_view name) const { return GetLevelPrefabFromResource(name); }
  Template GetLevelPrefabFromResource(std::string_view name) const;
  Template GetAlienLevelPrefabByName(std::string_view name) const { return GetAlienLevelPrefabFromResource(name); }
  Template GetAlienLevelPrefabFromResource(std::string_view name) const;
  Template GetAlienLevelPrefabFromEditor(std::string_view name) const;
  Template GetAlienLevelEditorPrefabByName(std::string_view name) const { return GetAlienLevelPrefabFromEditor(name); }
  double GetMagnetPowerSpeed() const;
  bool IsUsingPreBooster(PreBoosterType type) const { return IsUsingPreBooster(int(type)); }
  bool IsUsingPreBooster(int index) const;
  BigNumber GetUpgradePrice(int id, int level, PartType partType) const;
  BossNoelEventType GetBossNoelEventType() const;

  // Pools that a level fills before it starts.
  void InitObjectByPlayMode(PlayMode mode);
  void InitObjectForCampaignMode();
  void InitObjectForEndlessMode();
  void InitObjectForAlienMode();
  void InitSatellite();
  EnemyType GetEnemyType(int id) const;
  void InitBulletByEnemyID(int id, int amount);

  // The level's end. Win and Lose act once, and only for the level that is being played.
  void StartWin();
  void OnCheckingWin();
  bool IsGoodToWin() const;
  void SetupWin2();
  void ActiveWinDetectingCollider2(Vec2 position);
  void SetCheckingWin(bool isChecking) { IsCheckingWin = isChecking; }
  void ForceCheckWin();
  void OnBossDead();
  void OnWaitingBossDead();
  void AlienBossDead(Vec2 position);
  int GetAlienEventBossPoint() const;
  bool IsHasBoss() const;
  bool IsBossEnemy(int id) const;
  void Win();
  void ConfirmNoelBossDead();
  void UpdateQuestProgress(bool isWin);
  void ShowEndDemoTutorial();
  void Judge();
  void JudgeCOOP();
  void WaitForWinner();
  bool IsGoodToRevive() const;
  void AskingRevive();
  void Revive();
  void ReviveCoop();
  void Lose(double waitingTime);
  bool IsGoodToPause() const { return !IsWon && !IsLoss && !IsPreLose; }
  bool IsHighestMatchPoint() const;
  void SpectatorOpponentComplete();

  // Experience that a level earns for the machines in use.
  void SaveEnemyExp(int64_t exp);
  void SaveExpInStage(int64_t exp);
  void SaveExpInGame(int64_t exp);
  void AddEXPtoMainShipInStage(int id, int64_t exp);
  void AddEXPtoSubShipInStage(int id, int64_t exp);
  void AddEXPtoCoreShipInStage(int id, int64_t exp);
  void ResetExpInStage();
  void CalculateExpEarned();
  void GetHighestMachinExp(int index, const OrderedMap<int, int64_t>& earned);
  bool CheckHasMachinePartExpLevelUp() const;
  int64_t GetExpInStage() const { return m_ExpEarnInStage; }
  bool isGoodToShowDoubleExpReward();
  const MachineExp& GetMachineToDoubleExp();

  // Event items that a level collects, and alien-mode points.
  void InitEventItem();
  void AddInstageEventItem(const ItemPackage& package);
  void AddInstageEventItem(const ItemPackage& package, GAME_EVENT_TYPE event);
  void AddInstageNoelItem(const ItemPackage& package);
  void AddInstageLostRingItem(const ItemPackage& package);
  void AddInstageHalloweenItem(const ItemPackage& package);
  void AddInstageDarkRiseItem(const ItemPackage& package);
  int GetInstageEventItem(GAME_EVENT_TYPE event) const;
  int GetInstageNoelShocks() const;
  int GetInstageLostRings() const;
  int GetInstageHalloweenPumpkin() const;
  int GetInstageDarkMetals() const;
  const std::map<Item, ItemPackage>* GetInstageNoelSockDic() const;
  const std::map<Item, ItemPackage>* GetInstageLostRingDic() const;
  const std::map<Item, ItemPackage>* GetInstageHalloweenDic() const;
  const std::map<Item, ItemPackage>* GetInstageDarkRiseDic() const;
  void ResetInstageNoelItem();
  void ResetInstageLostRingItem();
  void ResetInstageHalloweenItem();
  void ResetInstageDarkMetalItem();
  void IncreaseDestroyedEnemy();
  void CalculateWeeklyEventItem();
  int GetAlienInStagePointReward() const { return m_AlienInStagePointReward; }
  int GetAlienInStagePointBossReward() const { return m_AlienInStagePointBossReward; }
  void ResetEventPoint() { m_AlienInStagePointReward = m_AlienInStagePointBossReward = 0; }

  // Duels, the arena run and boss mode.
  void UpdatePvPCombatK();
  const BigNumber& CombatKHP() const { return m_CombatKHP; }
  void SetCombatKHP(const BigNumber& value) { m_CombatKHP = value; }
  void SetupMultiMatch(std::shared_ptr<MultiPlayerMatchInfo> info) { multiMatch = std::move(info); }
  const std::shared_ptr<MultiPlayerMatchInfo>& GetMultiPlayerInfo() const { return multiMatch; }
  void PVPReportResult(const PlayerPVPInfor& local, const PlayerPVPInfor& opponent);
  ArenaManager* GetArenaManager() const { return m_arenaManager.get(); }
  void LoadArenaData();
  int GetArenaWinStreak() const;
  int GetBestArenaWinStreak() const;
  int GetArenaTotalLose() const;
  void ArenaUpgradeWinStreak();
  void ArenaAddLose();
  void ArenaRevertLose();
  void ArenaReset();
  const std::optional<BossMatchInfo>& GetBossMatchInfo() const { return m_BossMatchInfo; }
  void SetBossMatchInfo(const BossMatchInfo& info) { m_BossMatchInfo = info; }
  void SetMiniDead();
  void SetCurrentFriendTab(std::string_view id) { m_CurrentFriendMessageTab = id; }
  const std::string& GetCurrentFriendTab() const { return m_CurrentFriendMessageTab; }

  // The social network. Answers come later; without an account there are no friends and no pictures.
  void GetFriends(bool isFriendAndPlayed, std::function<void(const std::vector<PlayerFriend>&)> onSuccess,
                  std::function<void(const std::string&)> onFail); // those who play, or those to invite
  // Shows a player's avatar once it is there. The callback gets an empty picture when nothing was shown.
  void GetProfilePictureById(const std::string& id, Ref<Image> avatar,
                             std::function<void(const Picture&)> callback = {});
  void Invitefriend();
  void SubmitScores(int score);
  void ShowLeaderboard();

  // Purchases in progress, and the offers at a level's end. An offer always runs its callback in the end.
  void ShowIAPLoading();
  void HideIAPLoading();  // and shows what was bought, or that nothing was
  bool CloseIAPLoading(); // without a word; false when there was none
  void ShowSalePack(std::function<void()> callback);
  void ShowRewardVideoOffer(std::function<void()> callback);
  RewardVideoPackage DrawRewardVideoOffer() const;
  void ActiveSuperShield(double time);
  void ActiveSuperBoom();
  // For designers: the log tells what three thousand draws give.
  void TestBox();
  void TestSpin();

  // Pickups.
  void DeadDropItem(Character* character, Vec2 position, int goldPiece, bool isDropItem, bool isAutoAbsorb);
  void DropPowerBoosterItem(Vec2 position, int isSuper, bool isAutoAbsorb);
  void DropPartItem(Vec2 position);
  void DropGold(const BigNumber& amount, Vec2 position, Vec2 direction, bool isAutoAbsorb);
  void DropItem(Item item, int amount, Vec2 position, Vec2 direction, bool isAutoAbsorb);
  void DropInUnits(const ItemPackage& package, Vec2 position); // more than ten: in tenths
  void DropEventItem(int amount, Vec2 position, Vec2 direction);
  void DropHalloweenPumpkin(int amount, Vec2 position, Vec2 direction);
  void DropNoelSocks(int amount, Vec2 position, Vec2 direction, bool isAuto);
  void DropLostRings(int amount, Vec2 position, Vec2 direction, bool isAuto);
  void DropDarkMetal(int amount, Vec2 position, Vec2 direction, bool isAuto);
  void DropDuelTicket(Vec2 position, Vec2 direction);
  void DeadDropEventItem(int amount, Vec2 position, int eventPiece);
  int GetDropEventItemRange(GameMode gameMode, PlayMode playMode) const;
  void DropRandom(Vec2 position);
  void ForceDrop(Vec2 position);
  void ForceDrop(Vec2 position, ItemType type);
  void ForceDropBossMode(Vec2 position);
  void DropPet(Vec2 position, int petType);
  void DeadDropEnergyStoneItem(int amount, Vec2 position, int eventPiece);
  void DropBossModeRewardCore(Vec2 position, ItemType type);
  void DropBossModeReward(Vec2 position, ItemType type);
  void DeadDropBossNoelItem(Vec2 position);
  void DeadDropBossCoopItem(Vec2 position, int stage);
  void StartDropNoelRewards();
  void DropItemFromHalloweenBoss(Vec2 position);
  bool IsGoodToDropFromMediumEnemy() const;
  void UpdateMediumDropChance(int currentBooster);
  int GetStrongerPart(const std::vector<int>& ids, PartType partType);
  void DefeatBoss();

  // Rewards that fly to their counters. What they stand for is granted before they start.
  void PutEffect(Vec2 position, int size);
  Object* PutEffect(std::string_view name, Vec2 position);
  void BlowRewardEffect(const ItemPackage& package, int amount, Vec2 start);
  void ShowGoldenTicketEffect(int amount, Object* target);

  // Pictures and random draws.
  Picture GetItemSpriteByID(Item item) const;
  Picture GetPieceSprite(int id, PartType partType) const;
  Picture GetPieceSprite(int id, Item item) const;
  Picture GetUIDeviceSprite(int id, int rank, int level, PartType partType) const;
  Picture GetUIMainShipSprite(std::string_view name) const;
  Picture GetUISubShipSprite(std::string_view name) const;
  Picture GetUIPowerCoreSprite(std::string_view name) const;
  Item GetRandomDevicePieceItem() const;
  int GetRandomPieceIDByPart(Item item, bool isAll) const;
  int GetRandomMainShipID(bool isAll) const;
  int GetRandomSubShipID(bool isAll) const;
  int GetRandomCorePowerID(bool isAll) const;
  const DeviceItemData* GetRandomDeviceItem() const;
  const DeviceItemData* GetRandomDeviceItem(Rarity rarity) const;
  const DeviceItemData* GetRandomDeviceItem(Rarity rarity, int star) const;
  const DeviceItemData* GetRandomDeviceItem(Rarity rarity, int star, PartType partType) const;

  // Values from remote configuration, and the score.
  void OnUpdatePvPConfigs();
  const std::vector<PVPModeConfig>& GetPvPModeConfigs() const;
  double GetKIAPConfig() const { return m_KNumberIapConfig; }
  void SetKIAPConfig(double amount) { m_KNumberIapConfig = amount; }
  double GetEnemyHPConfig(EnemyType type) const;
  double GetEnemyHPConfig(EnemyType type, GameMode mode) const;
  const std::array<double, 3>& GetEnemyHpConfigs(GameMode mode) const;
  void AddScores(double scores);
  void AddScoresByHP(int maxHp);
  void AddScoresByHP(const BigNumber& maxHp);
  void ClearScores() { m_CurrentScores = 0; }
  double GetCurrentScores() const { return m_CurrentScores; }

  // State and settings.
  ::GameState GetGameState() const { return m_GameState; }
  void SetGameState(::GameState state) { m_GameState = state; }
  PlayMode GetCurrentPlayMode() const;
  GameMode GetCurrentGameMode() const;
  bool IsPauseGame() const { return IsPause; }
  void SetPauseGame(bool isPause) { IsPause = isPause; }
  bool IsQuitingGame() const { return IsQuiting; }
  void SetQuitGame(bool isQuiting) { IsQuiting = isQuiting; }
  bool IsPopupPauseShow() const { return IsPopupPauseShowing; }
  void SetPopupPauseShow(bool isShown) { IsPopupPauseShowing = isShown; }
  bool IsPreLoseGame() const { return IsPreLose; }
  bool IsImmortal() const { return isImmortal; }
  double GetInStageTime() const { return m_InStageTime; }
  int GetCurrentLevel() const { return m_CurrentLevel; }
  int GetCurrentWorld() const { return currentWorld; }
  void SetCurrentWorld(int world) { currentWorld = world; }
  void IncreasePassedWave(int amount) { m_TotalPassedWave += amount; }
  int GetTotalPassedWave() const { return m_TotalPassedWave; }
  void SetDropMainWeaponCooldown(double time) { m_DropMainWeaponCooldown = time; }
  void SetDropSubShipCooldown(double time) { m_DropSubShipCooldown = time; }
  void SetDropCorePowerCooldown(double time) { m_DropCorePowerCooldown = time; }
  void OnReadyShowPackEndGame() { IsShowPackEndGame = true; }
  bool IsReadyShowPackEndGame() const { return IsShowPackEndGame; }
  void OnEndShowPackEndGame() { IsShowPackEndGame = false; }
  bool IsReadyShowPackBeginGame() const { return IsShowPackBeginGame; }
  void OnEndShowPackBeginGame() { IsShowPackBeginGame = false; }

  int GetSoundState() const;
  void SetSoundState(int value);
  int GetMusicState() const;
  void SetMusicState(int value);
  int GetVibrateState() const;
  void SetVibrateState(int value);
  int GetBalloonState() const;
  void SetBalloonState(int value);
  static LANGUAGE_ID GetCurrentLanguage();
  void SetCurrentLanguage(LANGUAGE_ID id);
  bool IsInDebugMode() const;
  bool IsInGodMode() const;
  void SetGodMode(bool isGod);
  bool IsTestDevice() const { return m_IsTestingDevice; }
  bool IsDeveloper() const { return IsInGodMode() || IsTestDevice(); } // cheat keys and the like
  const std::string& GetDeviceID() const { return m_DeviceID; }
  void SetDifficultLevel(AlienDifficultLevel level);
  AlienDifficultLevel GetDifficultLevel() const { return m_AlienLevel; }
  void ChangeControlMode(int mode);
  void SlowDown();
  void NormalUp();
  void UpdateText();
  int GetFreeSpin() const;

  // The level's things.
  Player* GetPlayer() const { return m_Player.Get(); }
  CameraController* GetCameraController() const { return m_CameraController.Get(); }
  void SetCameraController(CameraController* controller);
  Object* GetMainCameraTransform() const; // the camera's place
  EnviromentController* GetEnviromentController() const { return m_EnviromentController.Get(); }
  void SetEnviromentController(EnviromentController* controller);
  void SetWinDetectCollider(WinDetectingCollider* detector);
  void SetWinDetectCollider2(WinDetectingCollider* detector);
  WinDetectingCollider* GetWinDetectCollider() const { return m_WinDetectCollider.Get(); }
  void ActiveWinDetectingCollider(Vec2 position);
  void SetActiveWinDetectingCollider(bool isActive);
  void SetActiveWinDetectingCollider2(bool isActive);
  void ActiveSkill();
  void ShakeCamera(double force);
  Object* GetTopBorder() const;
  bool CheckInsideCamera(const Object* object) const;
  void CloudOut();
  int GetBossEventCurrentHpPercent() const;
  void LogKillChristmasBoss();

  // Read and written by the screens, modes and managers that share the hub's state.
  bool IsPause = false, IsQuiting = false, IsPreLose = false, IsWon = false, IsLoss = false, isImmortal = false;
  bool IsReadyToCountTime = false, IsCheckingWin = false, IsPopupPauseShowing = false;
  bool IsShowPackBeginGame = true, IsShowPackEndGame = false, IsFirstUnlockHalloweenCard = false;
  bool isPlayingBossEvent = false, isGlobalTab = true, m_IsTurnOnTutorial = true;
  int m_CurrentLevel = 1, currentWorld = 1, m_TotalPassedWave = 0, m_TotalReviveThisGame = 0;
  int SPECIAL_EVENT_SELECTED_BOSS_ID = -1, WEEKLY_EVENT_LEVEL_SELECTED = -1;
  int m_DarkRiseEnemyKilled = 0, m_DroneDropRate = 7, m_MaxMediumDropRate = 90, m_RewardVideoValue = 0;
  double m_InStageTime = 0, m_MagnetPowerSpeed = 1.5, m_bossEventPointPerTurn = 0;
  std::string m_CurrentSceneName, inviteCode = "-1";
  std::vector<bool> m_CurrentUsingPreBooster; // by PreBoosterType
  ChanceTable<ItemType> m_ChanceDropTable;
  std::vector<ItemPackage> currentIngameItemList; // what a co-op stage has given
  BigNumber m_bossEventPoint;
  int64_t m_bossEventPointPerEvent = 0;
  PlayerPVPInfor PlayerPVPInfor_1, PlayerPVPInfor_2;
  std::shared_ptr<PvPNextMatch> pvpNextMatch;
  std::shared_ptr<MultiPlayerMatchInfo> multiMatch;
  std::shared_ptr<COOPData> coopData; // the stage being played together
  std::vector<PlayerFriend> listCoop;
  std::vector<PlayerMessageData> listInviteBoss;
  const IAPPackage* currentIPAPackage = nullptr; // the pack that a purchase has just granted
  Ref<MapGroup> m_MapGroup;
  Ref<MapGroupAlienMode> m_MapGroupAlien;
  Ref<BossNoel> bossEventCurrent;
  Ref<BaseEvent> currentEventData;
  Ref<AssistiveTouch> assistiveTouch;
  OrderedMap<int, int64_t> mainExpInStage, subExpInStage, coreExpInStage; // by machine

 private:
  Routine OnChangingScene();
  Routine LoadAlienLevels();
  Routine LoadBackground(int world);
  void OnSceneActive(const std::string& name);
  void TakeOverPreBoosters();
  void StartMode(PlayMode mode);
  Routine OnWaitingStart();
  void EndLater(double seconds, std::function<void()> end); // unless the level is over by then
  LevelResult GrantWin(PlayMode mode);
  Routine OnWaitingWin(LevelResult result);
  Routine OnWaitingLose(double time);
  void ShowResult(const LevelResult& result);
  int LossAmount(PlayMode mode) const; // what the result of a lost level tells
  void CountTry(PlayMode mode);
  OrderedMap<int, int64_t>& EarnedExp(PartType type);
  const std::map<Item, ItemPackage>* CollectedIn(GAME_EVENT_TYPE event) const;
  bool DropSeasonal(EnemyType type, Vec2 position);
  void DropByTable(Vec2 position, ItemType type, bool isAutoAbsorb);

  // Icons on their way to a counter.
  struct Flight {
    Picture picture;
    Ref<Object> target;
    Vec2 start;
    int count = 0;
    double scale = 1;
    bool isGem = false;
  };
  Routine Fly(Flight flight);
  Object* FlyTarget(const char* name) const;
  void OnCheatKeys();
  void UpdateDropCooldownTime();

  ::GameState m_GameState = ::GameState::MENU;
  AlienDifficultLevel m_AlienLevel = AlienDifficultLevel::ONE_STAR;
  std::string m_DeviceID, _SceneNext, m_CurrentFriendMessageTab;
  bool m_IsTestingDevice = false, IsChanging = false;
  std::function<void()> m_ChangeSceneCallback;
  int m_LevelRun = 0;         // the number of the level being played; a delayed end of an earlier one does nothing
  int m_LastDropRoll = 0;     // 0 to 99; the drone pickup shares it with the event items
  int m_LoadedBackground = 0; // the world whose sky is bound
  double m_CheckingTime = 0, m_CurrentScores = 0, m_KNumberIapConfig = 1;
  double m_CurrentBoosterDropCooldown = 0, m_CooldownDropItemBossMode = 3;
  double m_DropMainWeaponCooldown = 10, m_DropSubShipCooldown = 10, m_DropCorePowerCooldown = 10;
  mutable ChanceTable<bool> m_ChanceDropFromMediumTable;
  ChanceTable<int> m_EndlessEventItemDropCbl, randomPartItemTable;
  std::vector<int> availablePartItems;
  std::map<GAME_EVENT_TYPE, std::map<Item, ItemPackage>> m_InStageEventItemDic;
  int m_AlienInStagePointReward = 0, m_AlienInStagePointBossReward = 0;
  int64_t m_ExpEarnInStage = 0;
  MachineExp mainExpInStageForAds, subExpInStageForAds, coreExpInStageForAds;
  std::optional<MachineExp> currentMachine;
  BigNumber m_CombatKHP = 1;
  std::optional<BossMatchInfo> m_BossMatchInfo;
  std::shared_ptr<ArenaManager> m_arenaManager;
  std::vector<PVPModeConfig> m_PvPModeConfigs;
  std::map<GameMode, std::array<double, 3>> m_EnemyHpConfig; // percentages for small, medium, boss
  Ref<Player> m_Player;
  Ref<CameraController> m_CameraController;
  Ref<EnviromentController> m_EnviromentController;
  Ref<WinDetectingCollider> m_WinDetectCollider, m_WinDetectCollider2;
  Ref<Object> PanelIAPLoading;
};
