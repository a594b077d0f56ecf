#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Component.h"

class ArenaManager;
class AssistiveTouch;
class BigNumber;
class CameraController;
class Character;
class ChatGui;
class ChatManager;
class EnviromentController;
class GameData;
class Image;
class Picture;
class Player;
class RunningLevel;
class Template;
class WinDetectingCollider;
template <class Key, class Value>
class OrderedMap;
struct BossMatchInfo;
struct COOPData;
struct DeviceItemData;
struct HubState;
struct IAPPackage;
struct ItemPackage;
struct LevelResult;
struct MachineExp;
struct MultiPlayerMatchInfo;
struct PlayerFriend;
struct PlayerInviteCOOP;
struct PlayerInvitePVP;
struct PlayerMessageData;
struct PlayerPVPInfor;
struct PVPModeConfig;
struct PvPNextMatch;
struct RewardVideoPackage;
enum class AlienDifficultLevel;
enum class BossNoelEventType;
enum class EnemyType;
enum class GAME_EVENT_TYPE;
enum class GameMode;
enum class GameState;
enum class Item;
enum class ItemType;
enum class LANGUAGE_ID;
enum class PartType;
enum class PlayMode;
enum class PreBoosterType;
enum class Rarity;

// The hub: it lives from start to quit, owns the catalogue, changes scenes, starts a level in any play mode,
// hands out pickups, and decides on victory and defeat. What belongs to one level lies in its RunningLevel.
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
  RunningLevel& Level() const; // of this scene; whoever asks first makes it

  // Scenes. One change at a time; the callback runs when the new scene has arrived.
  void ChangeScene(std::string_view name, std::function<void()> callback = {});
  void ChangeToStartMenu();
  void OnHome(std::function<void()> callback = {}, bool quitAlien = true);
  void OnAlienHome();
  void GotoMultiplayerMatch();
  void GotoCoopMatch();
  void OnHomeNextMatch();
  void SetSceneName(std::string_view name);
  const std::string& GetScenename() const;
  bool IsChangingScene() const;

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
  Template GetLevelPrefabByName(std::string_view name) const;
  Template GetLevelPrefabFromResource(std::string_view name) const;
  Template GetAlienLevelPrefabByName(std::string_view name) const;
  Template GetAlienLevelPrefabFromResource(std::string_view name) const;
  Template GetAlienLevelPrefabFromEditor(std::string_view name) const;
  Template GetAlienLevelEditorPrefabByName(std::string_view name) const;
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
  void SetCheckingWin(bool isChecking);
  void ForceCheckWin();
  void WinAfter(double seconds); // the fight is over, and its end is being shown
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
  void JudgeCOOP() { Judge(); }
  void WaitForWinner();
  bool IsGoodToRevive() const;
  void AskingRevive();
  void Revive();
  void ReviveCoop();
  void Lose(double waitingTime);
  void GiveUp(double waitingTime); // no revival brings the ship back
  bool IsGoodToPause() const;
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
  int64_t GetExpInStage() const;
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
  int GetAlienInStagePointReward() const;
  int GetAlienInStagePointBossReward() const;
  void ResetEventPoint();

  // Duels, the arena run and boss mode.
  void UpdatePvPCombatK();
  const BigNumber& CombatKHP() const;
  void SetupMultiMatch(std::shared_ptr<MultiPlayerMatchInfo> info) { multiMatch = std::move(info); }
  const std::shared_ptr<MultiPlayerMatchInfo>& GetMultiPlayerInfo() const { return multiMatch; }
  void PVPReportResult(const PlayerPVPInfor& local, const PlayerPVPInfor& opponent);
  ArenaManager* GetArenaManager() const;
  int GetArenaWinStreak() const;
  int GetBestArenaWinStreak() const;
  int GetArenaTotalLose() const;
  void ArenaUpgradeWinStreak();
  void ArenaAddLose();
  void ArenaRevertLose();
  void ArenaReset();
  const std::optional<BossMatchInfo>& GetBossMatchInfo() const;
  void SetBossMatchInfo(const BossMatchInfo& info);
  void SetMiniDead();
  void SetCurrentFriendTab(std::string_view id);
  const std::string& GetCurrentFriendTab() const;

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
  double GetKIAPConfig() const;
  void SetKIAPConfig(double amount);
  double GetEnemyHPConfig(EnemyType type) const;
  double GetEnemyHPConfig(EnemyType type, GameMode mode) const;
  const std::array<double, 3>& GetEnemyHpConfigs(GameMode mode) const;
  void AddScores(double scores);
  void AddScoresByHP(int maxHp);
  void AddScoresByHP(const BigNumber& maxHp);
  void ClearScores();
  double GetCurrentScores() const;

  // State and settings.
  ::GameState GetGameState() const;
  void SetGameState(::GameState state);
  PlayMode GetCurrentPlayMode() const;
  GameMode GetCurrentGameMode() const;
  bool IsPauseGame() const;
  void SetPauseGame(bool isPause);
  bool IsQuitingGame() const;
  void SetQuitGame(bool isQuiting);
  bool IsPopupPauseShow() const;
  void SetPopupPauseShow(bool isShown);
  bool IsWon() const;
  bool IsLoss() const;
  bool IsPreLoseGame() const;
  bool IsImmortal() const;
  double GetInStageTime() const;
  int GetCurrentLevel() const;
  int GetCurrentWorld() const;
  void SetCurrentWorld(int world);
  void IncreasePassedWave(int amount);
  int GetTotalPassedWave() const;
  void SetDropMainWeaponCooldown(double time);
  void SetDropSubShipCooldown(double time);
  void SetDropCorePowerCooldown(double time);
  void OnReadyShowPackEndGame();
  bool IsReadyShowPackEndGame() const;
  void OnEndShowPackEndGame();
  bool IsReadyShowPackBeginGame() const;
  void OnEndShowPackBeginGame();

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
  bool IsTestDevice() const;
  bool IsDeveloper() const { return IsInGodMode() || IsTestDevice(); } // cheat keys and the like
  const std::string& GetDeviceID() const;
  void SetDifficultLevel(AlienDifficultLevel level);
  AlienDifficultLevel GetDifficultLevel() const;
  void ChangeControlMode(int mode);
  void SlowDown();
  void NormalUp();
  void UpdateText();
  int GetFreeSpin() const;

  // The level's things.
  Player* GetPlayer() const;
  CameraController* GetCameraController() const;
  void SetCameraController(CameraController* controller);
  Object* GetMainCameraTransform() const; // the camera's place
  EnviromentController* GetEnviromentController() const;
  void SetEnviromentController(EnviromentController* controller);
  void SetWinDetectCollider(WinDetectingCollider* detector);
  void SetWinDetectCollider2(WinDetectingCollider* detector);
  WinDetectingCollider* GetWinDetectCollider() const;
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
  bool isPlayingBossEvent = false, isGlobalTab = true, m_IsTurnOnTutorial = true;
  int SPECIAL_EVENT_SELECTED_BOSS_ID = -1, WEEKLY_EVENT_LEVEL_SELECTED = -1;
  std::string inviteCode = "-1";
  std::shared_ptr<PvPNextMatch> pvpNextMatch;
  std::shared_ptr<MultiPlayerMatchInfo> multiMatch;
  std::shared_ptr<COOPData> coopData; // the stage being played together
  std::vector<PlayerFriend> listCoop;
  std::vector<PlayerMessageData> listInviteBoss;
  const IAPPackage* currentIPAPackage = nullptr;      // the pack that a purchase has just granted
  std::shared_ptr<PlayerInvitePVP> currentRequestPVP; // the player's own invitations, to be sent from their rooms
  std::shared_ptr<PlayerInviteCOOP> currentRequestCoop;
  Ref<AssistiveTouch> assistiveTouch;
  Ref<ChatManager> chatManager;
  Ref<ChatGui> chatGui;

 private:
  Routine OnChangingScene();
  Routine LoadAlienLevels();
  Routine LoadBackground(int world);
  void OnSceneActive(const std::string& name);
  void TakeOverPreBoosters();
  int LevelToFly() const; // of the campaign
  void ShowWin(const LevelResult& result);
  void ShowLoss(const LevelResult& result);
  bool DropSeasonal(EnemyType type, Vec2 position);
  void DropByTable(Vec2 position, ItemType type, bool isAutoAbsorb);

  struct Flight; // icons on their way to a counter
  Routine Fly(Flight flight);
  Object* FlyTarget(const char* name) const;
  void OnCheatKeys();
  void UpdateDropCooldownTime();

  const std::unique_ptr<HubState> m_State;
  mutable Ref<RunningLevel> m_Level;
};
