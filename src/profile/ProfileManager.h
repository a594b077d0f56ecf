#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/BigNumber.h"
#include "engine/Component.h"
#include "profile/PlayMode.h"
#include "profile/SavingMachine.h"

class AchievementManager;
class DailyQuestManager;
class MainQuestManager;
class PlayerProfile;
class QuestManager;
class RookieQuestManager;
class TutorialManager;
struct DevicePiecePackage;
struct ItemPackage;
struct PhotonPlayerData;
struct PlayerFriend;
struct UserDataObject;
enum class CONSUME_CHANNEL;
enum class CURRENCY_CHANNEL;
enum class EnemyType;
enum class Item;
enum class MissionTargetID;
enum class PACK_SOURCE;
enum class PartType;
enum class PreBoosterType;

// The service that owns the player's record: it finds or makes it at start-up, writes it to the device and to the
// cloud, grants every reward and purchase, and passes mission events on to the quests and achievements.
class ProfileManager : public Component {
 public:
  FIELDS(Component, m_TutorialManager)
  HANDLERS(Component, SetGodMode)

  static ProfileManager* Instance(); // null before the start
  static PlayerProfile& MyProfile(); // the current record; throws before there is one

  ProfileManager();
  ~ProfileManager() override;
  void Created() override;
  void FirstFrame() override;
  void EachFrame() override;
  void AppPaused(bool isPaused) override;
  void AppQuit() override;

  const std::shared_ptr<PlayerProfile>& GetMyProfile() const { return m_LocalProfile; }
  const std::shared_ptr<PlayerProfile>& GetCloudUser() const { return m_CloudProfile; }
  const std::string& GetFacebookID() const { return m_FacebookID; }
  std::string GetPlayerName() const;
  const std::string& GetPublishedName() const; // which the other players see

  // Currencies. `isUpdate` refreshes the counters on screen, a channel reports to analytics.
  BigNumber AddGold(int amount, CURRENCY_CHANNEL channel, bool isUpdate);
  int AddGem(int amount, CURRENCY_CHANNEL channel, bool isUpdate);
  int AddGoldenTicket(int amount, CURRENCY_CHANNEL channel, bool isUpdate);
  BigNumber ConsumeGold(const BigNumber& amount, CONSUME_CHANNEL channel, bool isUpdate);
  int ConsumeGem(int amount, CONSUME_CHANNEL channel, bool isUpdate);
  int ConsumeGoldenTicket(int amount, CONSUME_CHANNEL channel, bool isUpdate);
  bool IsEnoughGold(const BigNumber& amount) const;
  bool IsEnoughGem(int amount) const;
  bool IsEnoughGoldenTicket(int amount) const;
  bool IsEnoughLifeToPlay(int amount) const;
  bool IsEnoughLifeToPlayBossMode(int amount) const;
  bool IsEnoughStar(int amount) const;
  void AddPreBooster(PreBoosterType type, int amount);
  void AddSuperPreBooster(SuperPreBoosterType type, int amount);
  const std::vector<bool>& GetUsingPreBooster() const;
  const std::map<SuperPreBoosterType, int>& GetUsingSuperPreBooster() const;
  bool IsUsingPreBooster(PreBoosterType type) const;
  int GetFreeBossDuelTime() const;
  void ResetFreeBossDuelTime();
  void ConsumeFreeBossDuelTime();
  bool IsSaleEventItem() const;
  void ResetAlienShop();

  // Rewards and purchases. What is granted is on disk before the frame ends.
  void ProcessItemPack(const ItemPackage& package, PACK_SOURCE source, bool isUpdate, int bonusPercent = 0);
  void ProcessDeviceItemPack(int id, int amount, Item item);
  void BuyIAPItem(const std::string& productID);
  // False when no pack has the id or nothing can be saved: leave the purchase unconsumed. A transaction that comes
  // again because the store hadn't heard of its end pays nothing more.
  bool OnBuyIAPSuccess(const std::string& productID, const std::string& transaction = "");
  void OnBuyIAPFail(const std::string& productID);
  void MarkLimitedPackage(int time, const std::string& key);
  int GetBoughtLimitedPackageTime(const std::string& key) const;
  void ClearBoughtLimitedPackageTime(const std::string& key);
  int GetFreeReselect() const;
  void AddFreeReselect(int amount);
  bool ConsumeFreeReselect(); // false when there is none

  // Machines.
  std::vector<int> GetUsingPart() const; // main ship, power core, sub ship
  int GetUsingPartByPartType(PartType type) const;
  bool IsDefaultPart(int id, PartType type) const;
  void SelectPart(int id, PartType type);
  void SelectMainPart(int id);
  void SelectSubPart(int id);
  void SelectShieldPart(int id);
  void ClearSelection();
  void UpgradePart(int id, PartType type);
  void AddEXPs(int64_t amount, int id, PartType type); // doubled by the lasting purchase
  void AddEXPsBonus(int64_t amount, int id, PartType type);
  int GetDoubleEXPRate() const;
  void LoadDeviePieceToSell();
  void GenerateDevicePieceToSell();
  void SaveDevicePiecePackage();
  const std::vector<std::shared_ptr<DevicePiecePackage>>& GetSellingDevicePiecePack() const {
    return m_CurrentSellingDevicePiecePackage;
  }
  void BuyDevicePiecePack(const std::shared_ptr<DevicePiecePackage>& package);

  // Levels and mission events.
  int GetLevelPass() const;
  int GetStarByLevel(int level) const;
  PlayMode GetCurrentPlayMode() const;
  void SetCurrentPlayMode(PlayMode mode);
  void NotifiAchievement(MissionTargetID id, const std::string& info);
  void NotifOutsideQuest(MissionTargetID id, const std::string& info);
  void NotifOutsideQuestKillEnemy(EnemyType type, int amount);
  void NotifIngameQuest(MissionTargetID id, const std::string& info);
  ::AchievementManager* AchievementManager() const { return m_AchievementManager.get(); }
  ::DailyQuestManager* DailyQuestManager() const { return m_DailyQuestManager.get(); }
  ::MainQuestManager* MainQuestManager() const { return m_MainQuestManager.get(); }
  ::RookieQuestManager* RookieQuestManager() const { return m_RookieQuestManager.get(); }
  ::TutorialManager* TutorialManager() const { return m_TutorialManager.Get(); }

  // The save on the device.
  void CreateNewPlayer();
  void InitialPhotonData();
  void CreateOrLoadLocalProfile();
  void InitProfile() { CreateOrLoadLocalProfile(); }
  std::string GetDataFromPath(const std::string& path);
  bool LoadDataToPlayerProfile(const std::string& data); // false, and the old record stays, when it can't be used
  void LoadDataFromPref();
  bool SaveDataText(const std::string& data);
  // Asks for a write within the given time: 0 means before this frame ends. Many calls make one write.
  void SaveWithin(double seconds);
  void Flush(); // makes the write that is still owed
  // For what was given, and a mark in the settings that it was: a crash leaves both or neither.
  void SaveAsOne();  // before this frame ends
  void FlushAsOne(); // at once
  void Mark(const std::string& key, int value = 1);
  static std::string GetCacheFolderPath();
  static std::string GetDataFolderPath();
  static std::string GetPlayerCacheFile();
  static std::string GetObfuscatePlayerFile();
  static std::string GetMyAvatarFilePath();
  static std::string GetAvatarFilePathFromFacebookID(const std::string& id);
  static std::string GetFriendListCacheFile();
  static std::string GetRequestListCacheFile();
  static std::string GetInviteAbleFriendListCacheFile();

  // The copy in the cloud, and the player's choice when two records meet.
  void SynchronizeUserData();
  void OnStartingSynchronizeCloudnLocal(const UserDataObject* data);
  void OnSynchronizeFailed(); // no answer: ties and uploads nothing
  void OnGetFromFirebaseFirst(std::shared_ptr<PlayerProfile> data);
  void OnSynchronizeCloudAndLocalDataComplete(std::shared_ptr<PlayerProfile> cloudUserData);
  bool HasToChooseAccount() const; // the question is still open
  void ConfirmCloudAccount();
  void ConfirmLocalProfile();
  void ConfirmNewAccount();
  void SaveUserDataToCloud();
  void ForceSaveData();
  bool IsReadyToCloudSave() const;
  void SaveDataToFirebase();
  void OnSaveSuccess(int status);

  // The social network.
  void InitFacebook();
  void InitCallback();
  void OnHideUnity(bool isGameShown);
  void Authenticate(bool showLoading);
  void GetMyInfo();
  void GetInfoCallback(const std::string& result);
  void OnGetFriendSuccess(const std::vector<PlayerFriend>& friends);
  void OnGetFriendFailed();
  void LoginFacebook(std::function<void()> callback);
  void FBLogin();
  void FBLoginCallback();
  void FBLogout();
  bool IsLoggedInFB() const;
  void OnAuthenticated() { m_Authenticated = true; }
  void ShowFBLoading();
  void SetConnectedToData(bool isConnected);
  bool IsConnectedToData() const;
  Routine LoadMyAvatar();
  void LogFBPurchaseEvent(double amount, const std::string& currency, const std::string& packageName);

  // Sales that remote configuration switches, and small services.
  bool CheckingSubscriptionNewDay(); // gives today's gems of the subscription; false when there are none
  void CheckingServerSale();
  static bool IsSalePack(const std::string& productID);
  static bool IsOffImmediate(const std::string& productID) { return productID == "off"; }
  static bool IsChristmasEventEnd();
  static std::string GetChristmasEventRemainingTime();
  static bool IsAppInstalled(const std::string& bundleID);
  int GetSkuShowTime(const std::string& sku) const;
  void IncreaseSkuShowTime(const std::string& sku);
  int GetSkuBuyTime(const std::string& sku) const;
  int IncreaseSkuBuyTime(const std::string& sku);
  void SetGodMode();
  void UpdateAllLeaderboard() {}

  std::shared_ptr<PhotonPlayerData> playerData; // the player's record in multiplayer rooms
  std::unique_ptr<QuestManager> questManager;   // the star missions of the level being played
  std::string m_NewUserName;                    // as the social network gave it at the last login
  double m_NormalBoxGold_K = 20, m_DailyQuestGold_K = 10, m_TradingGoldConfig = 25;
  int m_LevelConfig = 0, m_NextOrHome = 0;
  bool IsFreeWatchDuelBoss = false;
  bool IsInstantUnlock = false; // the next purchase unlocks its machine at once, in place of paying pieces
  bool IsLoggedIn = false;

 private:
  static constexpr double kNever = 1e300;

  void LoadFile();
  bool LoadWhole(const std::string& data); // false also when its hash is wrong
  void FollowRecord();
  void LoadLegacyFile();
  void KeepFileAside(const std::string& path);
  bool Adopt(std::shared_ptr<PlayerProfile> profile); // false, and the old record stays, when its set-up fails
  Routine WriteInTime();
  Routine ReadRemoteValues();
  Routine WaitForServerSale();
  Routine SynchronizeInMenu(std::shared_ptr<PlayerProfile> cloudUserData);
  void AskCloudAgain();
  bool TakeCloudRecord();
  bool AdoptCloudRecord();
  void LetPlayerChoose(const char* question);
  void FinishSynchronization();
  void TieToAccount();
  void TakeOverName();
  void TakeOverFreeReselects();

  std::shared_ptr<PlayerProfile> m_LocalProfile, m_CloudProfile;
  double m_WriteAt = kNever; // when the save that is owed is due
  RoutineHandle m_Writing;
  SavingMachine m_SavingMachine;
  std::string m_FacebookID;
  bool m_IsCloudKnown = false; // since the last login; an upload before could replace the better record
  bool m_HasToChoose = false;  // between the two records
  std::function<void()> m_LoginCallback;
  bool m_Authenticated = false;
  std::unique_ptr<::AchievementManager> m_AchievementManager;
  std::unique_ptr<::DailyQuestManager> m_DailyQuestManager;
  std::unique_ptr<::MainQuestManager> m_MainQuestManager;
  std::unique_ptr<::RookieQuestManager> m_RookieQuestManager;
  Ref<::TutorialManager> m_TutorialManager;
  std::vector<std::shared_ptr<DevicePiecePackage>> m_CurrentSellingDevicePiecePackage;
  int m_SaveFailTime = 0;
  bool m_IsAsOne = false;     // the next write, with the settings
  bool m_HasToldLoss = false; // that nothing can be saved
};
