// Gold, gems, tickets, boosters and boxes.

#include "core/EventManager.h"
#include "data/GameData.h"
#include "data/RewardRecords.h"
#include "engine/Files.h"
#include "events/GameEventManager.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "profile/MissionEvents.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "profile/Raise.h"

namespace {

// The number of the event is part of the save, as in "_2" for value 2, so renumbering the enum
// would give old counts to other events.
std::string EventKey(GAME_EVENT_TYPE event) { return "_" + std::to_string(int(event)); }

std::string Progress(int count, int target) { return std::to_string(count) + "/" + std::to_string(target); }

// Tells analytics in which range a currency lies: when that has changed, and at most every ten seconds for all three.
void ReportRange(double& cooldown, int& last, int range, void (*send)(int)) {
  // While the shared cooldown runs, `last` is left alone too, so a change of range is not lost but
  // goes out with a later call.
  if (cooldown > 0) return;
  // Starts even when the range turns out to be unchanged.
  cooldown = 10;
  if (std::exchange(last, range) != range) send(range);
}

}

// Runs over numbers as they were read and brings them within what the operations expect. Only
// unreadable gold is refused outright, by an exception.
void SavedWallet::Repair() {
  FloorAtZero({&m_Diamond, &m_GoldenTicket, &m_OffsetStar, &m_TotalStorageNormalBox, &m_TotalStorageEpicBox,
               &legendBoxKey, &legendBox, &duelTicket, &btk, &m_RemainingSpinTime, &totalSpinedTime, &m_DailyBoughtBox,
               &m_DailyBoughtSpin, &m_ReviveFreeTime, &m_FreeArenaTime, &freeReselect});
  // A stored number below its offset would read as a negative amount: 2700 energy stones in ncs
  // would mean -41, and become 2741, which reads as 0.
  ncs = std::max(ncs, kEnergyStoneOffset);
  brc = std::max(brc, kIonOneOffset);
  jdi = std::max(jdi, kDeviceBoxOffset);
  ecm = std::max(ecm, kCoopTicketOffset);
  // Missing places are filled with 1, so a new player starts with one of each booster; counts
  // already there are kept, and places beyond the fourth are dropped. The operations rely on these
  // sizes.
  m_PreBoosters.resize(4, 1);
  m_SuperPreBooster.resize(2, 1);
  for (std::vector<int>* counts : {&m_PreBoosters, &m_SuperPreBooster})
    for (int& count : *counts) FloorAtZero({&count});
  // "-1" marks a save whose gold is still in m_Gold. Any other text has to be a number, since
  // UpdateGold would quietly turn an unreadable one into 0.
  if (sGold != "-1" && !BigNumber::ParseFromCharacterFormat(sGold)) throw std::runtime_error("no gold: " + sGold);
}

// Gold, gems and golden tickets.

BigNumber PlayerWallet::AddGold(const BigNumber& amount) {
  // An amount of zero or less changes nothing, so spending must go through ConsumeGold.
  return amount > 0 ? SetGold(totalGold + amount) : totalGold;
}
BigNumber PlayerWallet::ConsumeGold(const BigNumber& amount) { return SetGold(totalGold - amount); }

// Whole coins: 1.2K less 100 would leave 1099.9999999999998.
BigNumber PlayerWallet::SetGold(const BigNumber& gold) {
  // The number and its saved text change together here; setting one alone would make the balance
  // differ after the next load.
  totalGold = gold < 0 ? 0 : gold.RoundToInt();
  sGold = totalGold.ToString();
  SetGoldUserProperty();
  return totalGold;
}

// Not ">=": 5K and 5000 are neither equal nor ordered, and 5K pays for 5000. Nor does a rounding error count.
bool PlayerWallet::IsEnoughGold(const BigNumber& amount) const { return !(totalGold < amount * (1 - 1e-12)); }

// Builds totalGold, which is not saved, from the text, and so has to run after a load before gold
// is read or changed.
void PlayerWallet::UpdateGold() {
  // Moves an old balance over once: m_Gold 350 gives "350", a negative one gives "2000000000".
  // After that the text is no longer "-1" and m_Gold is not consulted.
  if (sGold == "-1") sGold = m_Gold < 0 ? "2000000000" : std::to_string(m_Gold);
  totalGold = BigNumber::ParseFromCharacterFormat(sGold).value_or(0).max(0);
}

int PlayerWallet::AddGem(int amount) {
  if (amount <= 0) return m_Diamond;
  Raise(m_Diamond, amount);
  SetGemUserProperty();
  return m_Diamond;
}

int PlayerWallet::ConsumeDiamond(int amount) {
  // A refusal returns the unchanged count and no other sign, so ask IsEnoughDiamond where the
  // difference matters.
  if (m_Diamond < amount) return m_Diamond;
  Raise(m_Diamond, -amount);
  SetGemUserProperty();
  return m_Diamond;
}

int PlayerWallet::AddGoldenTicket(int amount) {
  if (amount <= 0) return m_GoldenTicket;
  Raise(m_GoldenTicket, amount);
  SetGoldenTicketUserProperty();
  return m_GoldenTicket;
}

int PlayerWallet::ConsumeGoldenTicket(int amount) {
  // Unlike gems, tickets are not refused when there are too few: 5 less 8 ends at 0.
  Raise(m_GoldenTicket, -amount);
  m_GoldenTicket = std::max(m_GoldenTicket, 0);
  SetGoldenTicketUserProperty();
  return m_GoldenTicket;
}

void PlayerWallet::SetGoldUserProperty() {
  ReportRange(cooldownUserProperty, goldUserProperty, GameData::GetGoldProperty(totalGold),
              AnalyticsManager::SetGoldUserProperty);
}
void PlayerWallet::SetGemUserProperty() {
  ReportRange(cooldownUserProperty, gemUserProperty, GameData::GetGemProperty(m_Diamond),
              AnalyticsManager::SetGemUserProperty);
}
void PlayerWallet::SetGoldenTicketUserProperty() {
  ReportRange(cooldownUserProperty, goldenTicketUserProperty, GameData::GetGoldenTicketProperty(m_GoldenTicket),
              AnalyticsManager::SetGoldenTicketUserProperty);
}

// Boosters.

void PlayerWallet::AddPreBooster(int index, int amount) {
  // Analytics counts boosters from 1, the list from 0: index 0 is logged as 1.
  AnalyticsManager::LogBuyBooster(index + 1);
  Raise(At(m_PreBoosters, size_t(index)), amount);
}

void PlayerWallet::ConsumePreBooster(int index) {
  // A demo level uses up no boosters and does not advance the quest.
  if (ModeOf(Whole(this).GetCurrentPlayMode()).isDemo) return;
  ProfileManager::Instance()->NotifOutsideQuest(MissionTargetID::USE_BOOSTER, std::to_string(index));
  // Goes down without a test; IsGoodToUsePrebooster tells beforehand whether one is left.
  --At(m_PreBoosters, size_t(index));
}

int PlayerWallet::GetTotalPreBooster(int index) const { return At(m_PreBoosters, size_t(index)); }

void PlayerWallet::UsePreBooster(int index, bool isUsing) {
  // The list is empty until ClearUsingPreBooster has given it its places, and until then a choice
  // is dropped without a word. The same goes for an index out of range.
  if (index >= 0 && index < int(m_UsingPreBoost.size())) m_UsingPreBoost[size_t(index)] = isUsing;
}
// Sizes the list as well as clearing it, so it comes before the first UsePreBooster.
void PlayerWallet::ClearUsingPreBooster() { m_UsingPreBoost.assign(4, false); }
bool PlayerWallet::IsUsingPreBooster(int index) const {
  return index >= 0 && index < int(m_UsingPreBoost.size()) && m_UsingPreBoost[size_t(index)];
}

void PlayerWallet::AddSuperPrebooster(SuperPreBoosterType type, int amount) {
  // Owned and unassigned counts grow together, so a booster gained while choosing can be taken at
  // once.
  Raise(At(m_SuperPreBooster, size_t(type)), amount);
  Raise(At(m_TempSuperPreBooster, size_t(type)), amount);
}

void PlayerWallet::ActiveSuperBooster(SuperPreBoosterType type, int amount) {
  // Taking a booster moves it from the unassigned count to the taken one; the owned count falls
  // later, in ConsumeSuperBooster. With 3 unassigned and none taken, taking 2 leaves 1 and 2.
  int& unassigned = At(m_TempSuperPreBooster, size_t(type));
  if (unassigned < amount) return;
  // Replaces the number taken, where AddActiveSuperBooster adds to it.
  m_UsingSuperPreBooster[type] = amount;
  unassigned -= amount;
}

void PlayerWallet::AddActiveSuperBooster(SuperPreBoosterType type, int amount) {
  int& unassigned = At(m_TempSuperPreBooster, size_t(type));
  if (unassigned < amount) return;
  m_UsingSuperPreBooster[type] += amount;
  unassigned -= amount;
}

void PlayerWallet::ClearActiveSuperBooster() {
  // The entries stay in the map with 0, and the call below makes all that is owned available
  // again.
  for (auto& [type, taken] : m_UsingSuperPreBooster) taken = 0;
  ClearTempSuperBooster();
}

void PlayerWallet::ClearActiveSuperBooster(SuperPreBoosterType type) {
  m_UsingSuperPreBooster[type] = 0;
  At(m_TempSuperPreBooster, size_t(type)) = At(m_SuperPreBooster, size_t(type));
}

void PlayerWallet::ConsumeSuperBooster(SuperPreBoosterType type, int amount) {
  // No more than the carrying limit is spent at once: asked for 5 with a limit of 2, it takes 2.
  const int spent = std::min(amount, GetMaxCarriableSuperBooster(type));
  int& owned = At(m_SuperPreBooster, size_t(type));
  if (owned < spent) return;
  // An amount of 0 gets this far too and must not count as a use for the quest.
  if (spent > 0)
    ProfileManager::Instance()->NotifOutsideQuest(MissionTargetID::USE_SUPERBOOSTER, std::to_string(int(type)));
  owned -= spent;
}

void PlayerWallet::UseSuperBooster(SuperPreBoosterType type, int amount) {
  int& taken = m_UsingSuperPreBooster[type];
  // Stops at zero: 2 taken less 3 used leaves 0. The owned count is not touched here.
  taken -= std::min(taken, amount);
}

int PlayerWallet::GetMaxCarriableSuperBooster(SuperPreBoosterType type) const {
  switch (type) {
    case SuperPreBoosterType::SUPER_SHIELD: return m_MaxCarriableSuperShield;
    case SuperPreBoosterType::SUPER_BOOM: return m_MaxCarriableSuperBoom;
    // A type without a limit of its own may be carried once.
    default: return 1;
  }
}

void PlayerWallet::UpdateMaxCarriableSuperBooster() {
  // Lower ranks keep what they have, including the shield limit of 2 that rank 2 gets elsewhere.
  // Ranks 3 to 6 carry 2 of both, rank 7 carries 3 shields and 2 booms, and from rank 8 it is 3 of
  // both.
  if (Whole(this).GetVipRank() < 3) return;
  m_MaxCarriableSuperShield = Whole(this).GetVipRank() >= 7 ? 3 : 2;
  m_MaxCarriableSuperBoom = Whole(this).GetVipRank() >= 8 ? 3 : 2;
}

int PlayerWallet::GetTempSuperPreBooster(SuperPreBoosterType type) const {
  return At(m_TempSuperPreBooster, size_t(type));
}

// The lucky wheel, and what can be bought a few times a day.

void PlayerWallet::AddRemainingSpinTime(int amount) { Raise(m_RemainingSpinTime, amount); }
void PlayerWallet::ConsumeRemainingSpin(int amount) {
  // Refuses silently when too few spins are left; nothing is taken in part.
  if (m_RemainingSpinTime >= amount) m_RemainingSpinTime -= amount;
}

void PlayerWallet::IncreaseTotalSpined() {
  Raise(totalSpinedTime, 1);
  UpdateSpinLevel();
}

void PlayerWallet::UpdateSpinLevel() {
  // Stores the new level and hands back the old one in one step. The level is not saved and starts
  // at 1, so the first call after a load can also trigger the event.
  const int before = std::exchange(spinLevel, GameData::GetSpinLevel(totalSpinedTime));
  if (spinLevel > before) EventManager::TriggerEvent("SpinLevelUp");
}

double PlayerWallet::GetSpinLevelProgress() const { return GameData::GetSpinProgress(totalSpinedTime); }
std::string PlayerWallet::GetSpinLevelProgressString() const {
  return GameData::GetSpinProgressString(totalSpinedTime);
}

BigNumber PlayerWallet::GetSpinCost() const {
  const BigNumber cost = GameData::GetSpinCost(spinLevel);
  // The discount is a fifth: a cost of 1000 becomes 800.
  return Whole(this).IsGoodToDiscountSpinRollPrice() ? cost - cost * 0.2 : cost;
}

std::string PlayerWallet::GetDailyBoughtBoxProgress() const { return Progress(m_DailyBoughtBox, m_MaxDailyBoughtBox); }
std::string PlayerWallet::GetDailyBoughtSpinProgress() const {
  return Progress(m_DailyBoughtSpin, m_MaxDailyBoughtSpin);
}

// Legendary boxes and tickets.

void PlayerWallet::AddLegendBoxKey(int amount) {
  Raise(legendBoxKey, amount);
  if (legendBoxKey < GameData::LEGEND_BOX_KEY_PRICE) return;
  // Full sets of keys become boxes and the rest stays. At 20 keys a box, 47 keys give 2 boxes and
  // leave 7. The division must come first, as the next line cuts the count it needs.
  AddLegendBox(legendBoxKey / GameData::LEGEND_BOX_KEY_PRICE);
  legendBoxKey %= GameData::LEGEND_BOX_KEY_PRICE;
}

void PlayerWallet::AddLegendBox(int amount) { Raise(legendBox, amount); }

void PlayerWallet::AddDuelTicket(int amount) {
  Raise(duelTicket, amount);
  EventManager::TriggerEvent("UpdateEventItem");
  AnalyticsManager::LogEarnBossTicket(amount);
}

void PlayerWallet::ConsumeDuelTicket(int amount) {
  // Tests only that there is a ticket at all; IsEnoughtDuelTicket is the question about a boss's
  // price.
  if (duelTicket > 0) duelTicket -= amount;
}

bool PlayerWallet::IsEnoughtDuelTicket(BossNoelEventType type) const {
  constexpr int kBosses = int(GameData::m_BossDuelTicketArray.size());
  const int boss = int(type);
  if (boss < 0 || boss >= 2 * kBosses) return false;
  // The second half of the types repeats the bosses of the first in the same order, so the
  // remainder finds the price for both. With 4 bosses, type 5 would be the heroic form of boss 1
  // at twice its price.
  const int price = GameData::m_BossDuelTicketArray[size_t(boss % kBosses)];
  return duelTicket >= (boss < kBosses ? price : 2 * price); // the heroic forms follow
}

void PlayerWallet::AddLostRingDuelTicket(int amount) { Raise(btk, amount); }

// Event currencies.

int PlayerWallet::AddEventItem(GAME_EVENT_TYPE event, int amount) {
  // An event not seen before starts at 0. Being a reference into the map, the count returned at
  // the end includes whatever a listener changed meanwhile.
  int& count = eventItems[EventKey(event)];
  Raise(count, amount);
  if (event == GAME_EVENT_TYPE::HALLOWEEN) { // the shop rewards what was gathered, also when it is spent
    int gathered = Settings::GetInt(HalloweenRewardPack::kGathered);
    Raise(gathered, amount);
    Settings::SetInt(HalloweenRewardPack::kGathered, gathered);
  }
  EventManager::TriggerEvent("UpdateEventItem");
  EventManager::TriggerEvent("UpdateStatus");
  return count;
}

int PlayerWallet::GetEventItem(GAME_EVENT_TYPE event) const {
  const auto found = eventItems.find(EventKey(event));
  // Looks without creating an entry, so asking leaves the save unchanged.
  return found == eventItems.end() ? 0 : found->second;
}

// Replaces the count and triggers no event, so the screens are not told.
void PlayerWallet::SetEventItemAmount(GAME_EVENT_TYPE event, int amount) { eventItems[EventKey(event)] = amount; }

void PlayerWallet::ConsumeEventItem(GAME_EVENT_TYPE event, int amount) {
  // All or nothing: with too few items neither the count changes nor an event goes out.
  if (GetEventItem(event) < amount) return;
  eventItems[EventKey(event)] -= amount;
  EventManager::TriggerEvent("UpdateEventItem");
}

void PlayerWallet::AddLostRing(int amount) { AddEventItem(GAME_EVENT_TYPE::LOST_RING, amount); }
void PlayerWallet::ConsumeLostRing(int amount) { ConsumeEventItem(GAME_EVENT_TYPE::LOST_RING, amount); }
int PlayerWallet::GetTotalLostRing() const { return GetEventItem(GAME_EVENT_TYPE::LOST_RING); }

void PlayerWallet::AddEventItemEarn(int amount) { Raise(m_InStageEventItemEarn, amount); }
void PlayerWallet::AddGoldEarn(int amount) { Raise(m_InStageGoldEarn, amount); }

// The offset stays inside the sum: 1873 plus 5 is 1878, which GetIonOne reads as 5.
void PlayerWallet::AddIonOne(int amount) { Raise(brc, amount); }
void PlayerWallet::AddEneryStone(int amount) { Raise(ncs, amount); }
void PlayerWallet::AddCoopTicket(int amount) { Raise(ecm, amount); }
void PlayerWallet::ConsumeCOOPPlayTime() {
  if (IsEnoughCoopTicket()) --ecm;
}

void PlayerWallet::SetGiftCode(const std::string& code) {
  // A code goes into the list once, compared letter by letter, with case counting.
  if (!GiftCodeCheckExist(code)) m_GiftsClaimed.push_back(code);
}
bool PlayerWallet::GiftCodeCheckExist(const std::string& code) const {
  return std::ranges::count(m_GiftsClaimed, code) > 0;
}

// The position has to be taken before the purchase is appended. After one earlier purchase the
// size is 1, and 1 is where the new pack lands; the other way round, the next purchase would be
// marked instead.
void PlayerWallet::AddIAPBought(int packID) {
  m_ExecutedPack.push_back(int(m_BoughtPack.size())); // whoever calls credits its VIP points at once
  m_BoughtPack.push_back(packID);
}
bool PlayerWallet::IsBoughtPack(int packID) const { return std::ranges::count(m_BoughtPack, packID) > 0; }
// Counts repeated purchases of pack 51, where IsBoughtPack only tells whether there was one.
int PlayerWallet::GetTotalBoughtDevicePack3() const { return int(std::ranges::count(m_BoughtPack, 51)); }

void PlayerWallet::ConsumeFreeArenaTime() {
  if (m_FreeArenaTime > 0) --m_FreeArenaTime;
}

void PlayerWallet::AddStorageNormalBox(int amount) { Raise(m_TotalStorageNormalBox, amount); }
void PlayerWallet::AddStorageEpicBox(int amount) { Raise(m_TotalStorageEpicBox, amount); }
void PlayerWallet::AddStorageDeviceBox(int amount) { Raise(jdi, amount); }

// Early saves name the currencies by their events.
void PlayerWallet::ReconfigEventItem() {
  for (const auto& [oldKey, key] : {std::pair("CHRISMAS", "_2"), std::pair("HALLOWEEN", "_1")}) {
    const auto found = eventItems.find(oldKey);
    if (found == eventItems.end()) continue;
    // Does nothing if the new key already exists: that count wins and the old one is dropped, not
    // added. Without one, 12 under "CHRISMAS" become 12 under "_2".
    eventItems.try_emplace(key, found->second);
    // Comes last because erasing ends the life of `found`, whose value the line above still reads.
    eventItems.erase(found);
  }
}
