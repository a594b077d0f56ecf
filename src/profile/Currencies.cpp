// Currencies and consumables: the record's own operations, and the service's that also tell screens and analytics.

#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "events/GameEventManager.h"
#include "events/WeeklyEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/MissionEvents.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "profile/Raise.h"

namespace {

std::string EventKey(GAME_EVENT_TYPE event) { return "_" + std::to_string(int(event)); }

std::string Progress(int count, int target) { return std::to_string(count) + "/" + std::to_string(target); }

constexpr const char* kFreeBossDuel = "key_boss_duel";

// Tells analytics in which range a currency lies: when that has changed, and at most every ten seconds for all three.
void Report(double& cooldown, int& last, int range, void (*send)(int)) {
  if (cooldown > 0) return;
  cooldown = 10;
  if (std::exchange(last, range) != range) send(range);
}

}

// Gold, gems and golden tickets.

BigNumber PlayerProfile::AddGold(const BigNumber& amount) {
  return amount > 0 ? SetGold(totalGold + amount) : totalGold;
}
BigNumber PlayerProfile::ConsumeGold(const BigNumber& amount) { return SetGold(totalGold - amount); }

// Whole coins: 1.2K less 100 would leave 1099.9999999999998.
BigNumber PlayerProfile::SetGold(const BigNumber& gold) {
  totalGold = gold < 0 ? 0 : gold.RoundToInt();
  sGold = totalGold.ToString();
  SetGoldUserProperty();
  return totalGold;
}

// Not ">=": 5K and 5000 are neither equal nor ordered, and 5K pays for 5000. Nor does a rounding error count.
bool PlayerProfile::IsEnoughGold(const BigNumber& amount) const { return !(totalGold < amount * (1 - 1e-12)); }

void PlayerProfile::UpdateGold() {
  if (sGold == "-1") sGold = m_Gold < 0 ? "2000000000" : std::to_string(m_Gold);
  totalGold = BigNumber::ParseFromCharacterFormat(sGold).value_or(0).max(0);
}

int PlayerProfile::AddGem(int amount) {
  if (amount <= 0) return m_Diamond;
  Raise(m_Diamond, amount);
  SetGemUserProperty();
  return m_Diamond;
}

int PlayerProfile::ConsumeDiamond(int amount) {
  if (m_Diamond < amount) return m_Diamond;
  Raise(m_Diamond, -amount);
  SetGemUserProperty();
  return m_Diamond;
}

int PlayerProfile::AddGoldenTicket(int amount) {
  if (amount <= 0) return m_GoldenTicket;
  Raise(m_GoldenTicket, amount);
  SetGoldenTicketUserProperty();
  return m_GoldenTicket;
}

int PlayerProfile::ConsumeGoldenTicket(int amount) {
  Raise(m_GoldenTicket, -amount);
  m_GoldenTicket = std::max(m_GoldenTicket, 0);
  SetGoldenTicketUserProperty();
  return m_GoldenTicket;
}

void PlayerProfile::AddGoldenTicketFromMainQuest(int amount) {
  if (!IsGoodToCollectTicketFromQuest()) return;
  Raise(m_TotalMQCollectedTicket, amount);
  AddGoldenTicket(amount);
  EventManager::TriggerEvent("UpdateGoldenTicketStatus");
}

std::string PlayerProfile::GetDailyGoldenTicketProgressString() const { return Progress(m_TotalMQCollectedTicket, 10); }

void PlayerProfile::SetGoldUserProperty() {
  Report(cooldownUserProperty, goldUserProperty, GameData::GetGoldProperty(totalGold),
         AnalyticsManager::SetGoldUserProperty);
}
void PlayerProfile::SetGemUserProperty() {
  Report(cooldownUserProperty, gemUserProperty, GameData::GetGemProperty(m_Diamond),
         AnalyticsManager::SetGemUserProperty);
}
void PlayerProfile::SetGoldenTicketUserProperty() {
  Report(cooldownUserProperty, goldenTicketUserProperty, GameData::GetGoldenTicketProperty(m_GoldenTicket),
         AnalyticsManager::SetGoldenTicketUserProperty);
}

// Stars.

int PlayerProfile::UpdateTotalStar() {
  m_TotalStar = 0;
  for (const LevelStars& level : m_LevelStars) m_TotalStar += level.GetTotalStar();
  if (ProfileManager* service = ProfileManager::Instance())
    service->NotifiAchievement(MissionTargetID::COLLECTED_STAR, "");
  return m_TotalStar;
}

void PlayerProfile::SetStar(int index, bool isCompleted, int level, GameMode gm) {
  At(m_LevelStars, size_t(level - 1)).SetStarByMode(index, isCompleted, gm);
  UpdateTotalStar();
  SaveStar();
  SaveDataToLocal(true);
}

void PlayerProfile::SaveStar() {
  m_StarByLevelStrings.clear();
  for (const LevelStars& level : m_LevelStars) m_StarByLevelStrings.push_back(level.ToString());
}

int PlayerProfile::GetTotalStarByLevel(int level) const { return At(m_LevelStars, size_t(level - 1)).GetTotalStar(); }

int PlayerProfile::AddOffsetStar(int star) {
  Raise(m_OffsetStar, star);
  EventManager::TriggerEvent("UpdateStar");
  SaveDataToLocal(true);
  return m_TotalStar;
}

int PlayerProfile::AddStarAllLevel(int star) {
  Raise(m_TotalStar, star);
  SaveDataToLocal(true);
  return m_TotalStar;
}

int PlayerProfile::GetHighestModeByLevel(int level) const {
  const std::array<int, 3> stars = GetStarProgressByLevel(level);
  return stars[1] > 0 || stars[2] > 0 ? 2 : stars[0] > 0 ? 1 : 0;
}

// Boosters.

void PlayerProfile::AddPreBooster(int index, int amount) {
  AnalyticsManager::LogBuyBooster(index + 1);
  Raise(At(m_PreBoosters, size_t(index)), amount);
}

void PlayerProfile::ConsumePreBooster(int index) {
  if (m_SelectedPlayMode == PlayMode::PM_DEMO_TUTORIAL) return;
  ProfileManager::Instance()->NotifOutsideQuest(MissionTargetID::USE_BOOSTER, std::to_string(index));
  --At(m_PreBoosters, size_t(index));
}

int PlayerProfile::GetTotalPreBooster(int index) const { return At(m_PreBoosters, size_t(index)); }

void PlayerProfile::UsePreBooster(int index, bool isUsing) {
  if (index >= 0 && index < int(m_UsingPreBoost.size())) m_UsingPreBoost[size_t(index)] = isUsing;
}
void PlayerProfile::ClearUsingPreBooster() { m_UsingPreBoost.assign(4, false); }
bool PlayerProfile::IsUsingPreBooster(int index) const {
  return index >= 0 && index < int(m_UsingPreBoost.size()) && m_UsingPreBoost[size_t(index)];
}

void PlayerProfile::AddSuperPrebooster(SuperPreBoosterType type, int amount) {
  Raise(At(m_SuperPreBooster, size_t(type)), amount);
  Raise(At(m_TempSuperPreBooster, size_t(type)), amount);
}

void PlayerProfile::ActiveSuperBooster(SuperPreBoosterType type, int amount) {
  int& unassigned = At(m_TempSuperPreBooster, size_t(type));
  if (unassigned < amount) return;
  m_UsingSuperPreBooster[type] = amount;
  unassigned -= amount;
}

void PlayerProfile::AddActiveSuperBooster(SuperPreBoosterType type, int amount) {
  int& unassigned = At(m_TempSuperPreBooster, size_t(type));
  if (unassigned < amount) return;
  m_UsingSuperPreBooster[type] += amount;
  unassigned -= amount;
}

void PlayerProfile::ClearActiveSuperBooster() {
  for (auto& [type, taken] : m_UsingSuperPreBooster) taken = 0;
  ClearTempSuperBooster();
}

void PlayerProfile::ClearActiveSuperBooster(SuperPreBoosterType type) {
  m_UsingSuperPreBooster[type] = 0;
  At(m_TempSuperPreBooster, size_t(type)) = At(m_SuperPreBooster, size_t(type));
}

void PlayerProfile::ConsumeSuperBooster(SuperPreBoosterType type, int amount) {
  const int spent = std::min(amount, GetMaxCarriableSuperBooster(type));
  int& owned = At(m_SuperPreBooster, size_t(type));
  if (owned < spent) return;
  if (spent > 0)
    ProfileManager::Instance()->NotifOutsideQuest(MissionTargetID::USE_SUPERBOOSTER, std::to_string(int(type)));
  owned -= spent;
}

void PlayerProfile::UseSuperBooster(SuperPreBoosterType type, int amount) {
  int& taken = m_UsingSuperPreBooster[type];
  taken -= std::min(taken, amount);
}

int PlayerProfile::GetMaxCarriableSuperBooster(SuperPreBoosterType type) const {
  switch (type) {
    case SuperPreBoosterType::SUPER_SHIELD: return m_MaxCarriableSuperShield;
    case SuperPreBoosterType::SUPER_BOOM: return m_MaxCarriableSuperBoom;
    default: return 1;
  }
}

void PlayerProfile::UpdateMaxCarriableSuperBooster() {
  if (m_VipRank < 3) return;
  m_MaxCarriableSuperShield = m_VipRank >= 7 ? 3 : 2;
  m_MaxCarriableSuperBoom = m_VipRank >= 8 ? 3 : 2;
}

int PlayerProfile::GetTempSuperPreBooster(SuperPreBoosterType type) const {
  return At(m_TempSuperPreBooster, size_t(type));
}

// The lucky wheel, and what can be bought a few times a day.

void PlayerProfile::AddRemainingSpinTime(int amount) { Raise(m_RemainingSpinTime, amount); }
void PlayerProfile::ConsumeRemainingSpin(int amount) {
  if (m_RemainingSpinTime >= amount) m_RemainingSpinTime -= amount;
}

void PlayerProfile::IncreaseTotalSpined() {
  Raise(totalSpinedTime, 1);
  UpdateSpinLevel();
}

void PlayerProfile::UpdateSpinLevel() {
  const int before = std::exchange(spinLevel, GameData::GetSpinLevel(totalSpinedTime));
  if (spinLevel > before) EventManager::TriggerEvent("SpinLevelUp");
}

double PlayerProfile::GetSpinLevelProgress() const { return GameData::GetSpinProgress(totalSpinedTime); }
std::string PlayerProfile::GetSpinLevelProgressString() const {
  return GameData::GetSpinProgressString(totalSpinedTime);
}

BigNumber PlayerProfile::GetSpinCost() const {
  const BigNumber cost = GameData::GetSpinCost(spinLevel);
  return IsGoodToDiscountSpinRollPrice() ? cost - cost * 0.2 : cost;
}

std::string PlayerProfile::GetDailyBoughtBoxProgress() const { return Progress(m_DailyBoughtBox, m_MaxDailyBoughtBox); }
std::string PlayerProfile::GetDailyBoughtSpinProgress() const {
  return Progress(m_DailyBoughtSpin, m_MaxDailyBoughtSpin);
}

// Legendary boxes and tickets.

void PlayerProfile::AddLegendBoxKey(int amount) {
  Raise(legendBoxKey, amount);
  if (legendBoxKey < GameData::LEGEND_BOX_KEY_PRICE) return;
  AddLegendBox(legendBoxKey / GameData::LEGEND_BOX_KEY_PRICE);
  legendBoxKey %= GameData::LEGEND_BOX_KEY_PRICE;
}

void PlayerProfile::AddLegendBox(int amount) { Raise(legendBox, amount); }

void PlayerProfile::AddDuelTicket(int amount) {
  Raise(duelTicket, amount);
  EventManager::TriggerEvent("UpdateEventItem");
  AnalyticsManager::LogEarnBossTicket(amount);
}

void PlayerProfile::ConsumeDuelTicket(int amount) {
  if (duelTicket > 0) duelTicket -= amount;
}

bool PlayerProfile::IsEnoughtDuelTicket(BossNoelEventType type) const {
  constexpr int kBosses = int(GameData::m_BossDuelTicketArray.size());
  const int boss = int(type);
  if (boss < 0 || boss >= 2 * kBosses) return false;
  const int price = GameData::m_BossDuelTicketArray[size_t(boss % kBosses)];
  return duelTicket >= (boss < kBosses ? price : 2 * price); // the heroic forms follow
}

void PlayerProfile::AddLostRingDuelTicket(int amount) { Raise(btk, amount); }

// Event currencies.

int PlayerProfile::AddEventItem(GAME_EVENT_TYPE event, int amount) {
  int& count = eventItems[EventKey(event)];
  Raise(count, amount);
  EventManager::TriggerEvent("UpdateEventItem");
  EventManager::TriggerEvent("UpdateStatus");
  return count;
}

int PlayerProfile::GetEventItem(GAME_EVENT_TYPE event) const {
  const auto found = eventItems.find(EventKey(event));
  return found == eventItems.end() ? 0 : found->second;
}

void PlayerProfile::SetEventItemAmount(GAME_EVENT_TYPE event, int amount) { eventItems[EventKey(event)] = amount; }

void PlayerProfile::ConsumeEventItem(GAME_EVENT_TYPE event, int amount) {
  if (GetEventItem(event) < amount) return;
  eventItems[EventKey(event)] -= amount;
  EventManager::TriggerEvent("UpdateEventItem");
}

void PlayerProfile::AddLostRing(int amount) { AddEventItem(GAME_EVENT_TYPE::LOST_RING, amount); }
void PlayerProfile::ConsumeLostRing(int amount) { ConsumeEventItem(GAME_EVENT_TYPE::LOST_RING, amount); }
int PlayerProfile::GetTotalLostRing() const { return GetEventItem(GAME_EVENT_TYPE::LOST_RING); }

void PlayerProfile::AddBoughtOnetimeEventItem(GAME_EVENT_TYPE event, int id) {
  boughtEventPackages[EnumName(event)].push_back(id);
}
bool PlayerProfile::IsBoughtOnetimeEventItem(GAME_EVENT_TYPE event, int id) const {
  const auto found = boughtEventPackages.find(EnumName(event));
  return found != boughtEventPackages.end() && std::ranges::count(found->second, id) > 0;
}
void PlayerProfile::ClearBoughtOnetimeEventItem(GAME_EVENT_TYPE event) { boughtEventPackages[EnumName(event)].clear(); }

void PlayerProfile::AddEventItemEarn(int amount) { Raise(m_InStageEventItemEarn, amount); }
void PlayerProfile::AddGoldEarn(int amount) { Raise(m_InStageGoldEarn, amount); }

void PlayerProfile::SetAlienLevelWithStar(int level, int levelStar) {
  int& stars = levelAliens[std::to_string(level)];
  if (stars < levelStar) ++stars;
}

int PlayerProfile::GetTotalAlienStar() const {
  int total = 0;
  for (const auto& [level, stars] : levelAliens) total += stars;
  return total;
}

// The bosses of the Lost Ring: 0 open, 1 defeated, 2 rewarded.

void PlayerProfile::DefeatLostRingBoss(int id) {
  if (int& state = At(xRDB, size_t(id - 1)); state == 0) state = 1;
}
void PlayerProfile::ClaimLostRingRewards(int id) { At(xRDB, size_t(id - 1)) = 2; }
bool PlayerProfile::IsClaimLostRingReward(int id) const { return At(xRDB, size_t(id - 1)) == 2; }
void PlayerProfile::ClearLostRingBoss() { std::ranges::fill(xRDB, 0); }
int PlayerProfile::GetPassedLostRingBoss() const { return int(std::ranges::find(xRDB, 0) - xRDB.begin()); }

void PlayerProfile::AddIonOne(int amount) { Raise(brc, amount); }
void PlayerProfile::AddEneryStone(int amount) { Raise(ncs, amount); }
void PlayerProfile::AddCoopTicket(int amount) { Raise(ecm, amount); }
void PlayerProfile::ConsumeCOOPPlayTime() {
  if (IsEnoughCoopTicket()) --ecm;
}

// Loyalty, gift codes, bought packs.

void PlayerProfile::IncreaseLoyaltyPoint() {
  Raise(m_LoyaltyPoint, 1);
  AnalyticsManager::SetLoyaltyToUserProperty(m_LoyaltyPoint);
}

void PlayerProfile::ConsumeSuggestSkipTime(int amount) {
  m_SuggestSkipTime = m_SuggestSkipTime > 0 ? std::max(m_SuggestSkipTime - amount, 0) : 0;
}

void PlayerProfile::SetGiftCode(const std::string& code) {
  if (!GiftCodeCheckExist(code)) m_GiftsClaimed.push_back(code);
}
bool PlayerProfile::GiftCodeCheckExist(const std::string& code) const {
  return std::ranges::count(m_GiftsClaimed, code) > 0;
}

void PlayerProfile::AddIAPBought(int packID) {
  m_ExecutedPack.push_back(int(m_BoughtPack.size())); // whoever calls credits its VIP points at once
  m_BoughtPack.push_back(packID);
}
bool PlayerProfile::IsBoughtPack(int packID) const { return std::ranges::count(m_BoughtPack, packID) > 0; }
int PlayerProfile::GetTotalBoughtDevicePack3() const { return int(std::ranges::count(m_BoughtPack, 51)); }

// The duel rank.

double PlayerProfile::GetProgressRank() const {
  const auto next = std::ranges::upper_bound(pvpLevelList, m_pvp_point);
  return next == pvpLevelList.end() ? 1 : double(m_pvp_point) / *next;
}

std::string PlayerProfile::GetProgressRankString() const {
  const auto next = std::ranges::upper_bound(pvpLevelList, m_pvp_point);
  return Progress(m_pvp_point, next == pvpLevelList.end() ? 0 : *next);
}

void PlayerProfile::UpPvPRankIDIconByPvPLevel(int level) {
  m_rank_icon_id = level - 1;
  SaveDataToLocal(false);
}

// The service's operations.

// What was earned or paid for something is on disk before the frame ends; gold that a battle strews can wait.
BigNumber ProfileManager::AddGold(int amount, CURRENCY_CHANNEL channel, bool isUpdate) {
  const BigNumber gold = MyProfile().AddGold(amount);
  if (isUpdate) EventManager::TriggerEvent("UpdateGold");
  if (channel != CURRENCY_CHANNEL::NONE) AnalyticsManager::LogGoldChannel(channel, amount);
  MyProfile().SaveDataToLocal(channel == CURRENCY_CHANNEL::NONE);
  return gold;
}

int ProfileManager::AddGem(int amount, CURRENCY_CHANNEL channel, bool isUpdate) {
  const int gems = MyProfile().AddGem(amount);
  if (isUpdate) EventManager::TriggerEvent("UpdateDiamond");
  MyProfile().SaveDataToLocal(false);
  if (channel == CURRENCY_CHANNEL::NONE) return gems;
  AnalyticsManager::LogGemChannel(channel, amount);
  SaveUserDataToCloud();
  return gems;
}

int ProfileManager::AddGoldenTicket(int amount, CURRENCY_CHANNEL channel, bool isUpdate) {
  const int tickets = MyProfile().AddGoldenTicket(amount);
  if (isUpdate) EventManager::TriggerEvent("UpdateGoldenTicket");
  MyProfile().SaveDataToLocal(false);
  if (channel == CURRENCY_CHANNEL::NONE) return tickets;
  AnalyticsManager::LogGoldenTicketChannel(channel, amount);
  SaveUserDataToCloud();
  return tickets;
}

BigNumber ProfileManager::ConsumeGold(const BigNumber& amount, CONSUME_CHANNEL channel, bool isUpdate) {
  const BigNumber gold = MyProfile().ConsumeGold(amount);
  if (isUpdate) EventManager::TriggerEvent("UpdateGold");
  if (channel != CONSUME_CHANNEL::NONE) AnalyticsManager::LogGoldConsumeChannel(channel, amount.ToDouble());
  MyProfile().SaveDataToLocal(false);
  return gold;
}

int ProfileManager::ConsumeGem(int amount, CONSUME_CHANNEL channel, bool isUpdate) {
  const int gems = MyProfile().ConsumeDiamond(amount);
  if (isUpdate) EventManager::TriggerEvent("UpdateDiamond");
  if (channel != CONSUME_CHANNEL::NONE) AnalyticsManager::LogGemConsumeChannel(channel, amount);
  MyProfile().SaveDataToLocal(false);
  return gems;
}

int ProfileManager::ConsumeGoldenTicket(int amount, CONSUME_CHANNEL, bool isUpdate) {
  const int tickets = MyProfile().ConsumeGoldenTicket(amount);
  if (isUpdate) EventManager::TriggerEvent("UpdateGoldenTicket");
  MyProfile().SaveDataToLocal(false);
  return tickets;
}

bool ProfileManager::IsEnoughGold(const BigNumber& amount) const { return MyProfile().IsEnoughGold(amount); }
bool ProfileManager::IsEnoughGem(int amount) const { return MyProfile().IsEnoughDiamond(amount); }
bool ProfileManager::IsEnoughGoldenTicket(int amount) const { return MyProfile().IsEnoughGoldenTicket(amount); }
bool ProfileManager::IsEnoughLifeToPlay(int amount) const { return MyProfile().IsEnoughLifeToPlay(amount); }
bool ProfileManager::IsEnoughLifeToPlayBossMode(int amount) const {
  return MyProfile().IsEnoughLifeToPlayBossMode(amount);
}
bool ProfileManager::IsEnoughStar(int amount) const {
  return MyProfile().IsGoodToReleaseAllCondition() || Hub().IsInGodMode() || MyProfile().IsEnoughStar(amount);
}

void ProfileManager::AddPreBooster(PreBoosterType type, int amount) { MyProfile().AddPreBooster(int(type), amount); }
void ProfileManager::AddSuperPreBooster(SuperPreBoosterType type, int amount) {
  MyProfile().AddSuperPrebooster(type, amount);
}
const std::vector<bool>& ProfileManager::GetUsingPreBooster() const { return MyProfile().GetUsingPreBooster(); }
const std::map<SuperPreBoosterType, int>& ProfileManager::GetUsingSuperPreBooster() const {
  return MyProfile().GetUsingSuperPreBooster();
}
bool ProfileManager::IsUsingPreBooster(PreBoosterType type) const { return MyProfile().IsUsingPreBooster(int(type)); }

int ProfileManager::GetFreeBossDuelTime() const { return Settings::GetInt(kFreeBossDuel, 1); }
void ProfileManager::ResetFreeBossDuelTime() {
  Settings::SetInt(kFreeBossDuel, 1);
  AnalyticsManager::LogResetBossDuelTime();
}
void ProfileManager::ConsumeFreeBossDuelTime() { Settings::SetInt(kFreeBossDuel, 0); }

bool ProfileManager::IsSaleEventItem() const { return MyProfile().IsSaleEventItem(); }

void ProfileManager::ResetAlienShop() {
  WeeklyEventManager::Instance()->GetAlienModeShop()->ResetShopItem();
  MyProfile().ConsumeAutoResetAlienShop();
  EventManager::TriggerEvent("UpdateAlienShop");
}
