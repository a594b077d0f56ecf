// What the clock changes: the new day, the daily gift, the time online, and what VIP ranks and videos give.

#include "core/EventManager.h"
#include "core/Utilss.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "online/AnalyticsManager.h"
#include "online/AppsFlyerManager.h"
#include "online/DateTimeManager.h"
#include "profile/AdsPackage.h"
#include "profile/AdsQuest.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "profile/Raise.h"
#include "profile/SavedDate.h"
#include "quests/DailyQuestManager.h"
#include "shop/PackRecords.h"
#include "ui/base/TutorialManager.h"

namespace {

// Keeps the parts of the record that depend on time. Midnight, the first moment of the day after a
// given one, is the shared yardstick: a new day, a new gift, new quests and a new online count all
// begin once the clock reaches it. Many dates are held twice, as a DateTime and as text, and the
// two are set together. VIP points lead to a rank, and the rank to benefits, discount and user
// tier, in that order. Video quests are driven by one table, which is used to build, load, update
// and reset them.
DateTime Midnight(DateTime after) { return after.Date().AddDays(1); }

// At 22:30 this gives 5400. It goes by the device's clock on both sides.
double SecondsToMidnight() { return Midnight(Clock::Local()) - Clock::Local(); }

struct AdsQuestRow {
  // Points to a member of the record, not to a quest, so one fixed table serves whichever record
  // is loaded.
  std::shared_ptr<AdsQuest> PlayerProfile::*quest;
  int id, cooldown, limit; // a cooldown of 0 is the remote one
  Item item;
  int amount;
};

// The id also forms the key of the quest's timer, 3 giving "a3", so ids must be unique, and a
// changed id means another key.
constexpr AdsQuestRow kAdsQuests[] = {{&PlayerProfile::aqe, 1, 0, 1, Item::EPIC_BOX, 1},
                                      {&PlayerProfile::aqn, 2, 600, 5, Item::NORMAL_BOX, 1},
                                      {&PlayerProfile::aqg, 3, 600, -1, Item::GEM, 50},
                                      {&PlayerProfile::aqs, 4, 600, 5, Item::SPIN_TICKET, 1},
                                      {&PlayerProfile::aqgt, 5, 600, 5, Item::GOLDEN_TICKET, 50}};

std::shared_ptr<AdsPackage> NewAdsPackage(const char* name, const char* key, AdsSaleList entries) {
  auto package = std::make_shared<AdsPackage>();
  package->SetPackageName(name);
  package->Init(300, key, std::move(entries));
  return package;
}

void LoadAdsPackage(AdsPackage& package, const AdsSaleList& entries) {
  package.Load();
  // Judged after loading: with two entries or fewer the package is filled from the current sale
  // list, while three or more are kept.
  if (package.sps.size() <= 2) package.SetPackage(entries);
}

}

// The new day. It begins when the record is loaded; a game that runs past midnight keeps the old day's counts.

void PlayerProfile::CheckDailyResetFeature() {
  // The text is what counts here: the date is rebuilt from it before the comparison, so ResetDay
  // has to write both.
  m_LastPlayedDay = SavedDate(m_sLastPlayedDay);
  if (DateTimeManager::Now() >= Midnight(m_LastPlayedDay)) ResetAllFeature();
}

void PlayerProfile::ResetAllFeature() {
  Log::Info("Reset Feature");
  ResetDay();
  // Runs after ResetDay, so the quest manager meets a record that already stands in the new day.
  // ForceResetAllFeature differs only in asking for a new quest list outright.
  ProfileManager::Instance()->DailyQuestManager()->JudgeDailyQuest();
}

void PlayerProfile::ForceResetAllFeature() {
  ResetDay();
  ProfileManager::Instance()->DailyQuestManager()->CreateNewQuestList();
}

void PlayerProfile::ResetDay() {
  UpdateRemainingSecondToReset();
  // Moves the mark to today, which keeps CheckDailyResetFeature from resetting again before the
  // next midnight.
  m_LastPlayedDay = DateTimeManager::Now();
  m_sLastPlayedDay = m_LastPlayedDay.Text();
  m_DailyBoughtBox = m_DailyBoughtSpin = m_TotalMQCollectedTicket = 0;
  RefreshLimitedAdsQuest();
}

double PlayerProfile::GetRemainingSecondsToReset() const { return Midnight(DateTimeManager::Now()) - Clock::Local(); }
std::string PlayerProfile::GetRemainingTimeToResetFeature() const {
  // Shows the stored number of seconds, which is only as fresh as its last update; GetDayResetTime
  // below works it out at each call.
  return Utilss::GetTimeStringFromSecond(m_RemainingSecondToReset);
}
std::string PlayerProfile::GetDayResetTime() const { return Utilss::GetTimeStringFromSecond(SecondsToMidnight()); }
std::string PlayerProfile::GetTimeToNextResetDailyQuest() const { return GetDayResetTime(); }

bool PlayerProfile::IsGoodToResetDailyQuest() const {
  // Counts from the day the quests were accepted, not from the last day played.
  return DateTimeManager::Now() >= Midnight(m_LastTimeAcceptDailyQuest);
}
std::string PlayerProfile::GetRemainingTimeToResetDailyQuest() const {
  // Above zero only while IsGoodToResetDailyQuest is still false.
  return Utilss::GetTimeStringFromSecond(Midnight(m_LastTimeAcceptDailyQuest) - DateTimeManager::Now());
}

// Weeks begin on Sunday, and the year's first day is in week 1, in every country.
std::string PlayerProfile::GetWeekOfYearString() {
  const DateTime now = DateTimeManager::Now();
  // The weekday of 1 January, with Sunday as 0, shifts the count so that weeks change on Sundays.
  // If the year begins on a Wednesday (3), Saturday the 4th gives (3 + 3) / 7 + 1 = 1 and Sunday
  // the 5th gives (4 + 3) / 7 + 1 = 2.
  return std::to_string((now.DayOfYear() - 1 + DateTime(now.Year(), 1, 1).DayOfWeek()) / 7 + 1);
}

bool PlayerProfile::IsNeedToResetCoopPlayTome(DateTime currentDateTime) const {
  return currentDateTime >= Midnight(m_CoopPlayTimeReset);
}

// The daily gift.

bool PlayerProfile::IsLoginInNewDay(DateTime currentDateTime) const {
  return currentDateTime >= Midnight(m_DailyGiftTime);
}

void PlayerProfile::OnClaimDailyGift(DateTime currentDateTime) {
  constexpr int kDays = 28;
  // Raised first, so the test below sees the number of the gift just claimed: the third and the
  // seventh of a round are reported.
  ++m_DailyGiftIndex;
  if (m_DailyGiftIndex == 3 || m_DailyGiftIndex == 7) {
    AnalyticsManager::LogEventDailyGift(m_DailyGiftIndex);
    AppsFlyerManager::SendEvent("DailyGift_" + std::to_string(m_DailyGiftIndex));
  }
  // After the 28th gift the index goes from 28 back to 0, so between claims it stays within 0 to
  // 27.
  m_DailyGiftIndex %= kDays;
  m_DailyGiftTime = currentDateTime;
  m_sDailyGiftTime = currentDateTime.Text();
}

// This counter runs from 1 to 28 instead: 27 becomes 28, and 28 becomes 28 % 28 + 1 = 1.
void PlayerProfile::IncreaseDailyGift() { m_CurrentDailyGift = m_CurrentDailyGift % 28 + 1; }

// The time online.

void PlayerProfile::LoadOnlineGoals() {
  // Emptied first, so that loading again doesn't double the goals. Their order is that of the
  // packages, and HasAnyOnlineTimeToClaim relies on it.
  m_OnlineTimeGoals.clear();
  for (const auto& package : GameManager::GameData().GetOnlinePackages())
    m_OnlineTimeGoals.push_back(package->requiredTime);
}

void PlayerProfile::UpdateOnlineTime() {
  // The time before this step is needed to see a goal being passed: going from 299.9 to 300.1
  // passes a goal of 300 once, and later steps start above it, so the event isn't repeated.
  const double before = m_CurrentOnlineTime;
  m_TotalPlayTime += Time::RealDelta;
  m_CurrentOnlineTime += Time::RealDelta;
  // Comes before the goals are compared, so a step that crosses midnight counts as 0 and sets off
  // no goal of the old day. The total play time isn't touched.
  if (Clock::Local() >= Midnight(m_CurrentCountingOnlineDate)) ResetOnlineTime();
  for (const double goal : m_OnlineTimeGoals)
    if (before < goal && m_CurrentOnlineTime >= goal) EventManager::TriggerEvent("OnlineTimeGoal");
}

// By the clock that ends the day: a device that runs a day ahead of the network would start over at every step.
void PlayerProfile::ResetOnlineTime() {
  m_CurrentOnlineTime = 0;
  m_sCurrentOnlineTime = "0";
  m_CurrentCountingOnlineDate = Clock::Local();
  m_sCurrentCountingOnlineDate = m_CurrentCountingOnlineDate.Text();
  // The rewards have the same ids every day, so yesterday's claims must go before they can be
  // claimed again.
  m_ClaimedOnlineReward.clear();
}

bool PlayerProfile::IsClaimedOnlineRewards(int id) const { return std::ranges::count(m_ClaimedOnlineReward, id) > 0; }

bool PlayerProfile::HasAnyOnlineTimeToClaim() const {
  // Goals are counted from 0 but rewards from 1: the first goal belongs to reward 1.
  for (size_t goal = 0; goal < m_OnlineTimeGoals.size(); ++goal)
    if (m_CurrentOnlineTime >= m_OnlineTimeGoals[goal] && !IsClaimedOnlineRewards(int(goal) + 1)) return true;
  return false;
}

// VIP ranks.

void PlayerProfile::AddVipPoint(int vipPoint) {
  const int before = m_VipRank;
  Raise(m_VipPoint, vipPoint);
  m_VipRank = GameManager::GameData().GetVipRank(m_VipPoint);
  // Only the rank that is reached is reported: a jump from 0 to 3 sends "Vip_3" and no "Vip_1".
  if (m_VipRank > before && (m_VipRank == 1 || m_VipRank == 3)) {
    AnalyticsManager::LogEventConversionVipRank(m_VipRank);
    AppsFlyerManager::SendEvent("Vip_" + std::to_string(m_VipRank));
  }
  // Must follow the new rank, which the choice of tier reads.
  if (m_VipRank > before) UpdateUserTier();
  AnalyticsManager::SetUserVipRankToUserProperty(m_VipRank);
  ExecuteVipPermanentBenefit();
  for (const char* event : {"UpdateQuest", "UpdateQuestReward", "UpdateVipRank"}) EventManager::TriggerEvent(event);
  GameManager::GameData().UpdateDailyGiftContent();
}

void PlayerProfile::UpdateVipPoint() {
  // Remembers places in the list of purchases, not pack ids, so a pack bought twice gives its
  // points twice. With purchases 7, 7 and place 0 done, place 1 still counts. This needs
  // m_BoughtPack to keep its order.
  for (int place = 0; place < int(m_BoughtPack.size()); ++place) {
    if (std::ranges::count(m_ExecutedPack, place) > 0) continue;
    // Noted before the pack is looked up, so one the game data doesn't know isn't tried again.
    m_ExecutedPack.push_back(place);
    if (const IAPPackage* pack = GameManager::GameData().GetIAPPackByID(m_BoughtPack[size_t(place)]))
      AddVipPoint(pack->vipPoint);
  }
}

// Runs after every gain of points, even without a new rank. The values written here are set, not
// added, so repeating it does no harm, and a rank below a threshold leaves the value as it was.
void PlayerProfile::ExecuteVipPermanentBenefit() {
  if (m_VipRank >= 2) {
    m_FreeSpinReloadTime = 15;
    m_FreeSpinRefill.SetupRefillTime(900);
  }
  UpdateMaxCarriableSuperBooster();
  // Ranks 4 and 5 get 25 lives, rank 6 and above 30.
  if (m_VipRank >= 4) SetMaxLife(m_VipRank >= 6 ? 30 : 25);
  UpdateMaxReviveTime();
  UpdateMaxDailyTask();
  if (IsGoodToGetPermanentReselect()) m_PermanentReselect = 1;
}

void PlayerProfile::UpdateMaxDailyTask() {
  if (IsGoodToUnlockLastDailyQuest()) m_MaxDailyQuestAmount = 5;
}
void PlayerProfile::UpdateMaxReviveTime() {
  // Ranks 5 to 8 get 2, rank 9 and above 3; lower ranks keep what they have.
  if (m_VipRank >= 5) m_MaxReviveTime = m_VipRank >= 9 ? 3 : 2;
}

void PlayerProfile::UpdateUpgradeDiscountPer() {
  // Worked out afresh from rank and subscription, so it can't add up over calls: rank 3 with a
  // subscription gives 10 + 15 + 10 = 35, rank 1 alone gives 10.
  m_UpgradeDiscountPer = (m_VipRank >= 1 ? 10 : 0) + (m_IsActivePremiumSub1 ? 15 : 0) + (m_VipRank >= 3 ? 10 : 0);
}

void PlayerProfile::ClaimVip(int vipRank) {
  constexpr int kCardLevel = 3;
  const VipPackage* package = GameManager::GameData().GetVipPackageByRank(vipRank);
  // Thrown before anything is handed out, so an unknown rank leaves the record unchanged.
  if (!package) throw std::out_of_range("no VIP rank " + std::to_string(vipRank));
  for (const auto& item : package->GetPackage())
    if (item->item == Item::CARD || item->item == Item::RANDOM_CARD)
      UnlockCard(item->id2, kCardLevel, true);
    else
      ProfileManager::Instance()->ProcessItemPack(*item, PACK_SOURCE::VIP, true);
  // IsClaimedVip looks for the rank in this list, so a package's id has to equal its rank.
  m_ClaimedVip.push_back(package->id);
  UpdateUpgradeDiscountPer();
  EventManager::TriggerEvent("UpdatePreBooster");
  SaveDataToLocal(false);
}

bool PlayerProfile::IsClaimedVip(int rank) const { return std::ranges::count(m_ClaimedVip, rank) > 0; }
bool PlayerProfile::HasAnyVipToClaim() const {
  // Stops at 10 even for a higher rank; at rank 0 the loop doesn't run and nothing is to be
  // claimed.
  for (int rank = 1; rank <= std::min(m_VipRank, 10); ++rank)
    if (!IsClaimedVip(rank)) return true;
  return false;
}

void PlayerProfile::UpdateUserTier() {
  const auto& tiers = GameManager::GameData().GetUserTierConfig();
  // From the top down, so the highest tier that fits wins. If none fits, the former tier stays.
  for (int id = 6; id >= 1; --id) {
    const auto tier = tiers.find(id);
    if (tier == tiers.end() || !tier->second.IsGoodToGet(m_LoyaltyPoint, m_VipRank, m_IndexLevelPass)) continue;
    // Points into the game data's table, which must therefore stay in place as long as the record
    // uses it.
    currentUserTier = &tier->second;
    break;
  }
  Log::Info("User Tier " + std::to_string(GetUserTierId()));
  m_IsLoadedUserTier = true;
}
int PlayerProfile::GetUserTierId() const { return currentUserTier ? currentUserTier->id : 1; }

// Rewards for watched videos.

void PlayerProfile::InitAdsQuest() {
  for (const AdsQuestRow& row : kAdsQuests) {
    auto quest = std::make_shared<AdsQuest>();
    quest->Init(row.id, 1, row.cooldown ? row.cooldown : m_Remote_AdsQuest_EpicBox, row.limit);
    quest->SetRewards(std::make_shared<ItemPackage>(row.item, row.amount));
    quest->SetReadyTriggerName("UAds");
    this->*row.quest = std::move(quest);
  }
}

void PlayerProfile::LoadAdsQuest() {
  // A single missing quest is enough to have all five built anew, so the loop below can use each
  // without a check.
  if (std::ranges::any_of(kAdsQuests, [this](const AdsQuestRow& row) { return !(this->*row.quest); })) InitAdsQuest();
  for (const AdsQuestRow& row : kAdsQuests) {
    AdsQuest& quest = *(this->*row.quest);
    // Timer, limit and rewards are taken from the table again, so quests that are already there
    // follow a changed table too. Load comes last, when the timer has its key.
    quest.t.Setup(row.cooldown ? row.cooldown : m_Remote_AdsQuest_EpicBox, "a" + std::to_string(row.id));
    quest.SetLimit(row.limit);
    quest.SetReadyTriggerName("UAds");
    quest.SetRewards(std::make_shared<ItemPackage>(row.item, row.amount));
    quest.Load();
  }
}

void PlayerProfile::UpdateAdsQuest() {
  // The quests don't exist before InitAdsQuest has run, hence the check.
  for (const AdsQuestRow& row : kAdsQuests)
    if (const auto& quest = this->*row.quest) quest->Update();
}

void PlayerProfile::RefreshLimitedAdsQuest() {
  for (const AdsQuestRow& row : kAdsQuests)
    if (const auto& quest = this->*row.quest) quest->ResetLimit();
}

// InitAdsQuest and LoadAdsQuest hand over the remote value as it is then, so a later change has to
// be passed on here. The quest must exist by now.
void PlayerProfile::UpdateAdsQuestEpicBoxTime() { aqe->SetAdsCooldownTime(m_Remote_AdsQuest_EpicBox); }

bool PlayerProfile::IsReadyToWatchAdsQuest() const {
  return std::ranges::any_of(kAdsQuests, [this](const AdsQuestRow& row) {
    const auto& quest = this->*row.quest;
    return quest && quest->IsReadyToWatch();
  });
}

void PlayerProfile::InitGoldAdsPackage() {
  // Without a package a new one is made; otherwise the existing one is loaded and refilled only if
  // it is too short. The food and gadium packages work the same way, though gadium's list doesn't
  // depend on the level.
  if (!ga) return ResetGoldAdsPackage();
  LoadAdsPackage(*ga, GameManager::GameData().GetGoldAdsSalePackages(m_IndexLevelPass));
}
void PlayerProfile::ResetGoldAdsPackage() {
  ga = NewAdsPackage("Gold", "GA", GameManager::GameData().GetGoldAdsSalePackages(m_IndexLevelPass));
}
void PlayerProfile::InitFoodAdsPackage() {
  if (!fa) return ResetFoodAdsPackage();
  LoadAdsPackage(*fa, GameManager::GameData().GetGoldenTicketAdsPackage(m_IndexLevelPass));
}
void PlayerProfile::ResetFoodAdsPackage() {
  fa = NewAdsPackage("Food", "FA", GameManager::GameData().GetGoldenTicketAdsPackage(m_IndexLevelPass));
}
void PlayerProfile::InitGadiumAdsPackage() {
  if (!sa) return ResetGadiumAdsPackage();
  LoadAdsPackage(*sa, GameManager::GameData().GetGadiumAdsSalePackages());
}
void PlayerProfile::ResetGadiumAdsPackage() {
  sa = NewAdsPackage("Gadium", "SA", GameManager::GameData().GetGadiumAdsSalePackages());
}

// The subscription, the tracking question, the alien week and the arena entry.

void PlayerProfile::ActivePremiumSub1(bool isActive) {
  // Being told the same state again changes nothing, so repeated reports of an active subscription
  // don't move its end.
  if (isActive == m_IsActivePremiumSub1) return;
  m_IsActivePremiumSub1 = isActive;
  if (isActive) m_PremiumSub1ExpiryDateTime = Clock::Local().AddDays(kSubscriptionDays);
  m_sPremiumSub1ExpiryDateTime = isActive ? m_PremiumSub1ExpiryDateTime.Text() : "";
  UpdateUpgradeDiscountPer();
}

bool PlayerProfile::IsGoodToGetDailyPremiumSub1() const {
  // The flag alone isn't enough, as it stays set after the end date until someone switches it off.
  return m_IsActivePremiumSub1 && Clock::Local() < m_PremiumSub1ExpiryDateTime;
}
std::string PlayerProfile::GetRemainingTimePremiumSub1() const {
  return Utilss::GetTextCoolDown(m_PremiumSub1ExpiryDateTime - Clock::Local());
}

bool PlayerProfile::IsGoodToShowAskingATT() const {
  // An answer other than 0, once stored by SetAskingATT, ends the asking on this device.
  return App::Platform() == "iOS" && m_IndexLevelPass >= 3 && m_ATTDelay <= 0 && Settings::GetInt("ask_att") == 0;
}
void PlayerProfile::SetAskingATT(int result) { Settings::SetInt("ask_att", result); }

void PlayerProfile::CheckAlienMode() {
  m_AlienWeekDataCurrent = GetWeekOfYearString();
  // Without an earlier week there is nothing to reset. Weeks are compared for being different, not
  // later, so the step from 53 to 1 at New Year counts as well.
  if (m_AlienWeekDataOld.value_or("").empty() || m_AlienWeekDataOld == m_AlienWeekDataCurrent) return;
  m_IndexLevelAlienPass = -1;
  m_AlienWeekDataOld = m_AlienWeekDataCurrent;
  levelAliens.clear();
  InitAlienLevel();
}

void PlayerProfile::ConsumeFreeArenaTime() {
  if (m_FreeArenaTime > 0) --m_FreeArenaTime;
}

void PlayerProfile::AddStorageNormalBox(int amount) { Raise(m_TotalStorageNormalBox, amount); }
void PlayerProfile::AddStorageEpicBox(int amount) { Raise(m_TotalStorageEpicBox, amount); }
void PlayerProfile::AddStorageDeviceBox(int amount) { Raise(jdi, amount); }

// The crafts that have earned a legendary item by now: the first at 201, then one for every hundred more.
bool PlayerProfile::IsGoodToForceLegend() const {
  if (gWW > 2 || GetTotalLegend() >= m_ThreshLGPoint) return false;
  // The case up to 200 needs its own answer because division rounds toward zero: for 150 the
  // formula would give -51 / 100 + 1 = 1. From there, 201 to 300 give 1 and 301 gives 2.
  const int earned = totalCT <= 200 ? 0 : (totalCT - 201) / 100 + 1;
  return gWW < earned;
}
