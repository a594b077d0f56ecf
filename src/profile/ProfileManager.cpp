/*
 * Keeps the player-record service running from start-up to quit and answers the simpler calls made
 * to it. Created publishes the instance, builds the quest managers and loads the record; from then
 * on nearly every method reaches that record through MyProfile. FirstFrame starts two routines
 * that wait for remote configuration, one to replace balance values and one to switch sales. Calls
 * about machines, levels and play modes go on to the record, while mission events go to the quest
 * managers. Pausing and quitting write the record straight away.
 */
#include "profile/ProfileManager.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "core/ToInt.h"
#include "core/Utilss.h"
#include "data/CharacterInfo.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonPlayerData.h"
#include "online/DateTimeManager.h"
#include "online/FirebaseManager.h"
#include "online/FlagManager.h"
#include "profile/PlayerProfile.h"
#include "quests/AchievementManager.h"
#include "quests/DailyQuestManager.h"
#include "quests/MainQuestManager.h"
#include "quests/QuestManager.h"
#include "quests/RookieQuestManager.h"
#include "shop/PackRecords.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"

REGISTER(ProfileManager)

namespace {

Ref<ProfileManager> g_Instance;

const DateTime& ChristmasEnd() {
  static const DateTime end(2019, 1, 5);
  return end;
}

// Returns the count after the raise, which is how IncreaseSkuBuyTime can report a number that
// includes the present purchase.
int RaiseSetting(const std::string& key) {
  const int count = Settings::GetInt(key) + 1;
  Settings::SetInt(key, count);
  return count;
}

}

ProfileManager* ProfileManager::Instance() { return g_Instance.Get(); }

// The reference points into the record held at this moment. Loading or adopting another record
// replaces m_LocalProfile, so ask again instead of keeping the reference across frames.
PlayerProfile& ProfileManager::MyProfile() {
  if (!g_Instance || !g_Instance->m_LocalProfile) throw std::logic_error("there is no player yet");
  return *g_Instance->m_LocalProfile;
}

ProfileManager::ProfileManager() : questManager(std::make_unique<QuestManager>()) {}
// Defined here because the header only declares the quest managers, and unique_ptr needs their
// full types to delete them.
ProfileManager::~ProfileManager() = default;

void ProfileManager::Created() {
  // Comes first because MyProfile finds the record through g_Instance, and GetLevelPass at the end
  // of this method depends on that.
  g_Instance = this;
  GetObject()->KeepAcrossScenes();
  Files::MakeFolder(GetCacheFolderPath());
  Files::MakeFolder(GetDataFolderPath());
  m_AchievementManager = std::make_unique<::AchievementManager>();
  m_DailyQuestManager = std::make_unique<::DailyQuestManager>();
  m_MainQuestManager = std::make_unique<::MainQuestManager>();
  m_RookieQuestManager = std::make_unique<::RookieQuestManager>();
  // The machine does nothing by itself: EachFrame drives it. The callback may hold `this` because
  // the machine is a member and goes away with the object.
  m_SavingMachine.Setup(5, [this] { SaveDataToFirebase(); });
  CreateOrLoadLocalProfile();
  // Must follow the load, since GetLevelPass throws while there is no record.
  Settings::SetInt("super_sale_id", GetLevelPass());
}

void ProfileManager::FirstFrame() {
  InitFacebook();
  FlagManager::Instance()->LoadData();
  // The same check that WaitForServerSale makes once is repeated whenever this event comes, so a
  // configuration that arrives late still switches the sales.
  EventManager::StartListening("UpdateRemoteConfigs", this, &ProfileManager::CheckingServerSale);
  EventManager::StartListening("ResetAlienShop", this, &ProfileManager::ResetAlienShop);
  Start(ReadRemoteValues());
  Start(WaitForServerSale());
}

void ProfileManager::EachFrame() {
  m_LocalProfile->Update();
  m_SavingMachine.Update();
}

void ProfileManager::AppPaused(bool isPaused) {
  if (!m_LocalProfile) return;
  // Coming back writes nothing; it only asks the cloud again, as another device may have played
  // meanwhile.
  if (!isPaused) return AskCloudAgain();
  m_LocalProfile->SaveDataToLocal(false);
  Flush(); // no frame may follow
}

void ProfileManager::AppQuit() {
  if (!m_LocalProfile) return;
  m_LocalProfile->SaveDataToLocal(false);
  ForceSaveData();
  // Comes last, so that a write still owed after the two calls above is made before the process
  // ends.
  Flush();
}

// Name, machines, levels.

std::string ProfileManager::GetPlayerName() const {
  // The Facebook name wins here even after a logout, then the duel name, then game text 362, so
  // the screen has something to show for a new player.
  const PlayerProfile& profile = MyProfile();
  if (!profile.m_FacebookName.empty()) return profile.m_FacebookName;
  return profile.m_pvp_name.empty() ? GameText(362) : profile.m_pvp_name;
}

// Differs from GetPlayerName in two ways: the Facebook name counts only while an account is tied
// (\"-1\" means none), and there is no placeholder, so the result can be empty.
const std::string& ProfileManager::GetPublishedName() const {
  const PlayerProfile& profile = MyProfile();
  const bool isLoggedIn = profile.m_FacebookID != "-1";
  return isLoggedIn && !profile.m_FacebookName.empty() ? profile.m_FacebookName : profile.m_pvp_name;
}

std::vector<int> ProfileManager::GetUsingPart() const {
  return {GetUsingPartByPartType(PartType::MAIN), GetUsingPartByPartType(PartType::COREPOWER),
          GetUsingPartByPartType(PartType::SUB)};
}
int ProfileManager::GetUsingPartByPartType(PartType type) const { return MyProfile().GetUsingPartID(type); }
bool ProfileManager::IsDefaultPart(int id, PartType type) const { return MyProfile().IsDefaultPart(id, type); }

void ProfileManager::SelectMainPart(int id) { MyProfile().SetMainPart(id, true); }
void ProfileManager::SelectSubPart(int id) { MyProfile().SetSubPart(id, true); }
void ProfileManager::SelectShieldPart(int id) { MyProfile().SetShieldPart(id, true); }
// COREPOWER and \"shield\" are the same slot under two names. A type outside these three selects
// nothing.
void ProfileManager::SelectPart(int id, PartType type) {
  if (type == PartType::MAIN) SelectMainPart(id);
  if (type == PartType::SUB) SelectSubPart(id);
  if (type == PartType::COREPOWER) SelectShieldPart(id);
}
void ProfileManager::ClearSelection() { MyProfile().ClearSelects(true); }

void ProfileManager::UpgradePart(int id, PartType type) {
  MyProfile().UpgradePart(id, type);
  MyProfile().SaveDataToLocal(true);
  SaveUserDataToCloud();
}

// With the lasting purchase 50 points become 100. AddEXPsBonus adds the amount as given, so use
// that one for points that must not be doubled.
void ProfileManager::AddEXPs(int64_t amount, int id, PartType type) {
  AddEXPsBonus(amount * (MyProfile().IsHasDoubleExpEver() ? 2 : 1), id, type);
}
void ProfileManager::AddEXPsBonus(int64_t amount, int id, PartType type) { MyProfile().AddEXPs(amount, id, type); }

// A multiplier for callers to apply, since AddEXPs doesn't look at it. It stays 1 until the remote
// values are loaded, so early callers get plain experience.
int ProfileManager::GetDoubleEXPRate() const {
  const FirebaseManager* online = FirebaseManager::Instance();
  return online && online->IsLoaded ? ToInt(online->GetConfigValue("double_exp_rate").Number(1)) : 1;
}

int ProfileManager::GetLevelPass() const { return MyProfile().GetLevelPass(); }
int ProfileManager::GetStarByLevel(int level) const { return MyProfile().GetTotalStarByLevel(level); }
PlayMode ProfileManager::GetCurrentPlayMode() const { return MyProfile().GetCurrentPlayMode(); }
void ProfileManager::SetCurrentPlayMode(PlayMode mode) { MyProfile().SetPlayMode(mode); }

void ProfileManager::InitialPhotonData() {
  PlayerProfile& profile = MyProfile();
  // A new object at each call: whoever still holds the earlier pointer keeps the old values.
  playerData = std::make_shared<PhotonPlayerData>();
  playerData->pvp_name = GetPublishedName();
  playerData->pvp_point = profile.m_pvp_point;
  // Works out the level and rank icon from the points and writes pvp_level into playerData. It
  // therefore has to stand after the object is made and before the icon is copied below.
  profile.UpPvPLevelByPvPPoint(profile.m_pvp_point);
  playerData->rank_icon_id = profile.m_rank_icon_id;
  playerData->win_rate = int(profile.GetWinRate());
  playerData->pvp_life = playerData->shipType = 1;
}

// Mission events.

void ProfileManager::NotifiAchievement(MissionTargetID id, const std::string& info) {
  m_AchievementManager->Notify(id, info);
}

// Achievements and the star missions of a level aren't reached from here. An event that counts for
// them too needs its own call, as in PlayerProfile::IncreaseKilledBoss.
void ProfileManager::NotifOutsideQuest(MissionTargetID id, const std::string& info) {
  m_DailyQuestManager->Notify(id, info);
  m_MainQuestManager->Notify(id, info);
  m_RookieQuestManager->Notify(id, info);
}

// The amount travels as text, so three small enemies arrive as DESTROY_SMALL with \"3\". Types
// without a mission are dropped silently.
void ProfileManager::NotifOutsideQuestKillEnemy(EnemyType type, int amount) {
  const std::string info = std::to_string(amount);
  switch (type) {
    case EnemyType::SMALL: return NotifOutsideQuest(MissionTargetID::DESTROY_SMALL, info);
    case EnemyType::TOWER: return NotifOutsideQuest(MissionTargetID::DESTROY_TOWER, info);
    case EnemyType::MEDIUM: return NotifOutsideQuest(MissionTargetID::DESTROY_MEDIUM, info);
    case EnemyType::BOSS: return NotifOutsideQuest(MissionTargetID::DESTROY_BOSS, info);
    default: return;
  }
}

void ProfileManager::NotifIngameQuest(MissionTargetID id, const std::string& info) { questManager->Notify(id, info); }

// Remote values, and the sales that they switch.

Routine ProfileManager::ReadRemoteValues() {
  // There is one attempt and no retry: when the service isn't ready after two seconds, the
  // built-in factors 20, 10 and 25 stay in force.
  co_await Seconds(2);
  const FirebaseManager& online = *FirebaseManager::Instance();
  if (!online.IsFirebaseReady()) co_return;
  // The current value doubles as the fallback. With a factor of 20, a remote 30 gives 30, while a
  // remote 0 or -5 leaves 20.
  const auto factor = [&online](double& value, const char* key) {
    const double remote = online.GetConfigValue(key).Number(value);
    if (remote > 0) value = remote; // prices are divided by it
  };
  factor(m_NormalBoxGold_K, "normal_box_gold_k");
  factor(m_DailyQuestGold_K, "daily_quest_gold_k");
  factor(m_TradingGoldConfig, "trading_gold_config");
  // These two are taken as they come, zero and negatives included, because they aren't divisors.
  m_LevelConfig = online.GetConfigValue("level_config").Int(m_LevelConfig);
  m_NextOrHome = online.GetConfigValue("next_or_home").Int(m_NextOrHome);
  Log::Info(Format("NextOrHOme {0} trade {1} level {2} daily {3} Normal {4}", m_NextOrHome, m_TradingGoldConfig,
                   m_LevelConfig, m_DailyQuestGold_K, m_NormalBoxGold_K));
}

// The first wait has no limit, since sales depend on the user tier; the second gives up after
// about ten seconds and leaves the rest to the UpdateRemoteConfigs listener.
Routine ProfileManager::WaitForServerSale() {
  while (!MyProfile().IsLoadedUserTier()) co_await Seconds(1);
  for (int i = 0; i < 10 && !FirebaseManager::Instance()->IsFirebaseReady(); ++i) co_await Seconds(1);
  if (FirebaseManager::Instance()->IsFirebaseReady()) CheckingServerSale();
}

void ProfileManager::CheckingServerSale() {
  // Captures nothing and looks up the manager when called, so the queued events read the values of
  // the frame they run in, not those of now.
  const auto remote = [](const char* key) { return FirebaseManager::Instance()->GetConfigValue(key); };
  EventManager::AddEventNextFrame([remote] {
    const std::string sale = remote("super_sale_id").Text();
    // An id containing \"supersale\" starts the sale and exactly \"off\" ends it. Other text
    // leaves the sale as it is.
    if (IsSalePack(sale)) MyProfile().ActiveSaleByServer();
    if (IsOffImmediate(sale)) MyProfile().DisActiveSaleByServerImmediate();
  });
  EventManager::AddEventNextFrame([remote] {
    const std::string state = remote("event_sale_switch").Text();
    if (state == "on") MyProfile().ActiveEventSaleByServer(state);
    if (state == "off") MyProfile().DisActiveEventSaleByServerImmediate();
  });
  EventManager::AddEventNextFrame([remote] {
    const int state = remote("black_friday").Int();
    Log::Info("black_friday: " + std::to_string(state));
    // Stricter than the two switches above: every number except 1 ends the event, so there is no
    // value that means \"leave it\".
    state == 1 ? MyProfile().ActiveBlackFriday() : MyProfile().DisActiveBlackFridayImmediate();
  });
}

bool ProfileManager::IsSalePack(const std::string& productID) { return productID.find("supersale") != productID.npos; }

bool ProfileManager::CheckingSubscriptionNewDay() {
  constexpr const char* kPaidDay = "premium_sub1_day";
  const std::string today = DateTimeManager::Now().Date().Text();
  // The day is compared as text, so a second call on the same date stops here and the gems are
  // given once a day.
  if (!MyProfile().IsGoodToGetDailyPremiumSub1() || Settings::GetText(kPaidDay) == today) return false;
  Settings::SetText(kPaidDay, today);
  const IAPPackage* pack = Catalogue().GetIAPPackageByProductID("com.quillor.iap.premium1");
  const auto reward = pack ? pack->GetDailySubRewards() : nullptr;
  if (reward) MyProfile().AddGem(reward->GetAmount());
  // The day's mark and the gems must reach the disk together: the mark alone would cost the player
  // a gift, the gems alone would allow a second one.
  SaveAsOne();
  return true;
}

// Small services.

bool ProfileManager::IsChristmasEventEnd() { return Clock::Local() > ChristmasEnd(); }
std::string ProfileManager::GetChristmasEventRemainingTime() {
  return Utilss::GetTimeStringFromSecond(Clock::Local() - ChristmasEnd());
}

bool ProfileManager::IsAppInstalled(const std::string&) {
  Log::Info(" ********LaunchOtherApp ");
  return false; // a computer has no package manager to ask
}

// The show and buy counts live in the settings under separate prefixes, not in the player's
// record, so replacing the record doesn't change them.
int ProfileManager::GetSkuShowTime(const std::string& sku) const { return Settings::GetInt("show_" + sku); }
void ProfileManager::IncreaseSkuShowTime(const std::string& sku) { RaiseSetting("show_" + sku); }
int ProfileManager::GetSkuBuyTime(const std::string& sku) const { return Settings::GetInt("buy_" + sku); }
int ProfileManager::IncreaseSkuBuyTime(const std::string& sku) { return RaiseSetting("buy_" + sku); }

void ProfileManager::SetGodMode() {
  Settings::SetInt("key_open_all_level", 1);
  Settings::SetInt("key_god_mode", 1);
}
