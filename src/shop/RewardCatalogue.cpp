// What is given for progress, and what the game's own currencies buy: tables of the catalogue that are written here.

#include "core/Format.h"
#include "data/GameData.h"
#include "data/LevelRecords.h"
#include "data/Row.h"
#include "game/Shortcuts.h"
#include "profile/AdsPackage.h"
#include "profile/PlayMode.h"
#include "profile/PlayerVip.h"
#include "shop/PackRecords.h"

namespace {

using enum Item;

// Each call makes a new package, so a reward in one list can be changed without touching another
// list.
std::shared_ptr<ItemPackage> Reward(Item item, int amount, int id2 = 0) {
  auto package = std::make_shared<ItemPackage>(item, amount);
  package->id2 = id2;
  return package;
}

// The device is named by id4, while id2 stays at 0; the amount is 1.
std::shared_ptr<ItemPackage> Device(int id) {
  auto package = Reward(DEVICE_ITEM, 1);
  package->id4 = id;
  return package;
}

// One VIP level. Its rank isn't written here but follows from the row's place in the table.
struct VipRow {
  int points;
  ItemPackageList rewards;
  int card; // 0 for none; it comes last
  std::vector<BenefitDes> benefits;
};

// The array holds exactly three rewards. A row written with fewer would still compile, and the
// rest would be added as rewards with amount 0.
struct MilestoneRow {
  int points;
  std::array<std::pair<Item, int>, 3> rewards;
};

constexpr MilestoneRow kHalloweenMilestones[]{
    {10, {{{GEM, 200}, {GOLDEN_TICKET, 10}, {SPIN_TICKET, 10}}}},
    {20, {{{GEM, 500}, {GOLDEN_TICKET, 300}, {NORMAL_BOX, 30}}}},
    {50, {{{GEM, 1000}, {GOLDEN_TICKET, 600}, {EPIC_BOX, 30}}}},
    {100, {{{GEM, 2000}, {GOLDEN_TICKET, 1000}, {DEVICE_BOX, 25}}}},
    {200, {{{GEM, 3000}, {GOLDEN_TICKET, 1500}, {LEGEND_BOX, 1}}}},
    {300, {{{GEM, 5000}, {GOLDEN_TICKET, 3000}, {LEGEND_BOX, 2}}}},
    {500, {{{GEM, 10000}, {GOLDEN_TICKET, 5000}, {LEGEND_BOX, 5}}}},
};

// Goals in rising order, from 600 seconds, which is ten minutes, to 3600, which is an hour.
constexpr struct {
  double seconds;
  Item item;
  int amount;
} kOnlineGoals[]{
    {600, SPIN_TICKET, 1}, {1200, NORMAL_BOX, 1}, {1800, NORMAL_BOX, 3}, {2700, EPIC_BOX, 1}, {3600, GOLDEN_TICKET, 20},
};

// A row's place is its slot number, so moving a row renumbers the wheel. The weights add up to
// 1000, which makes the 150 of BOOSTER_B 15 percent of the sum; changing one weight shifts the
// share of all the others.
constexpr struct {
  Item item;
  int amount;
  float increase, weight;
} kWheel[]{
    {BOOSTER_B, 1, 0.5f, 150},    {NORMAL_BOX, 1, 0.2f, 90}, {GEM, 25, 1, 40},
    {SUPER_SHIELD, 1, 0.5f, 120}, {NORMAL_BOX, 1, 0.2f, 90}, {EPIC_BOX, 1, 0.25f, 10},
    {GOLDEN_TICKET, 5, 0.5f, 80}, {GEM, 200, 2, 10},         {SUPER_BOOM, 1, 0.5f, 150},
    {RANDOM_PIECE, 2, 0.2f, 125}, {GOLD, 25000, 2000, 10},   {RANDOM_PIECE, 2, 0.2f, 125},
};

constexpr struct {
  int level, gems;
} kInvestRewards[]{
    {30, 500},  {40, 750},  {45, 1000}, {50, 1250}, {55, 1500}, {60, 2000}, {65, 2000},
    {70, 2500}, {75, 3000}, {80, 3500}, {85, 3500}, {90, 4000}, {95, 4500}, {100, 5000},
};

const TradingGoldPack kGoldTrades[]{
    {1, 5000, 100, 116, "ico-chest-25"},      {2, 100000, 1000, 117, "ico-chest-21"},
    {3, 300000, 2000, 118, "ico-chest-20"},   {4, 1000000, 5000, 118, "ico-chest-20"},
    {5, 3000000, 10000, 118, "ico-chest-20"}, {6, 10000000, 30000, 118, "ico-chest-20"},
};

// Kind must derive from PreBoosterPackageInfo, because the result is returned as a pointer to that
// base. The arguments for MAGNET, for example, mean ID 2, amount 3, price 3000, value 1, and texts
// 65 and 43.
template <class Kind>
std::shared_ptr<PreBoosterPackageInfo> Booster(int id, int amount, int price, float value, int title, int description) {
  auto booster = std::make_shared<Kind>();
  booster->init(id, amount, price, value);
  booster->TextID(title, description);
  return booster;
}

// Gives one entry per amount, in the same order, each to be paid for with ads. The amounts must
// fit an int, since ItemPackage takes one.
GameData::Shared<AdsSalePackage> ForAds(Item item, const std::vector<BigNumber>& amounts) {
  GameData::Shared<AdsSalePackage> entries;
  for (const BigNumber& amount : amounts)
    entries.push_back(std::make_shared<AdsSalePackage>(AdsSalePackage{Reward(item, amount.ToInt()), 0, Currency::ADS}));
  return entries;
}

// Searches from the front, so the first of two equal IDs wins; an unknown ID gives nullptr. The
// record still belongs to the list: don't keep the pointer across a reload, which clears the list.
template <class Record>
const Record* FindID(const GameData::Shared<Record>& records, int id) {
  for (const auto& record : records)
    if (record->id == id) return record.get();
  return nullptr;
}

}

// The texts are looked up here and stored as finished strings, so the game texts must be loaded
// first, and a later change to them shows only after this runs again.
void GameData::LoadVipPackage() {
  // The second argument is put behind the looked-up text: text(172, " 2") is text 172 followed by
  // a 2.
  const auto text = [this](int id, std::string_view more = "", int type = 1) {
    return BenefitDes{type, GetGameTextByID(id) + std::string(more)};
  };
  const BenefitDes tenPercent{2, Format(GetGameTextByID(275), 10)}, daily = text(408);
  // Points must rise from row to row, because GetVipRank takes the last level that is within
  // reach.
  const VipRow rows[]{
      {100, {Reward(MAIN_PIECE, 20, 1), Device(40)}, 0, {tenPercent, text(608, "", 2), text(170), text(171)}},
      {200, {Reward(GOLDEN_TICKET, 50), Reward(EPIC_BOX, 2)}, 1, {text(170), text(172, " 2"), daily}},
      {500, {Device(18), Reward(EPIC_BOX, 2)}, 3, {tenPercent, text(173, " 2"), daily}},
      {1000, {Reward(DEVICE_BOX, 3), Reward(GOLDEN_TICKET, 100)}, 4, {text(174), text(175, " 25"), daily}},
      {2000, {Device(66), Reward(GOLDEN_TICKET, 100)}, 2, {text(180, " 20%"), text(179, " 2"), daily}},
      {5000, {Device(138), Reward(EPIC_BOX, 5)}, 6, {text(181), text(175, " 30"), daily}},
      {10000, {Device(91), Reward(GOLDEN_TICKET, 200)}, 7, {text(172, " 3"), text(176), daily}},
      {20000, {Device(115), Reward(GEM, 5000)}, 5, {text(173, " 3"), text(177), daily}},
      {50000, {Device(22)}, 0, {text(178), text(179, " 3"), daily}},
      {100000, {Device(46)}, 0, {text(182), text(183), daily}},
  };
  m_VipPackages.clear();
  for (const VipRow& row : rows) {
    auto level = std::make_shared<VipPackage>();
    // Read before the push, so ranks count from 1: the row with 100 points becomes rank 1, the one
    // with 100000 rank 10.
    level->id = int(m_VipPackages.size()) + 1;
    level->requiredVipPoint = row.points;
    level->items = row.rewards;
    // Follows the assignment of items, which replaces the whole list.
    if (row.card) level->AddCard(row.card);
    level->permanentBenefitDescriptions = row.benefits;
    m_VipPackages.push_back(std::move(level));
  }
}

// Runs through all levels and keeps the last one reached. With 700 points, the levels at 100, 200
// and 500 match and the result is 3; below 100 points it is 0.
int GameData::GetVipRank(int vipPoint) const {
  int rank = 0;
  for (const auto& level : m_VipPackages)
    if (level->requiredVipPoint <= vipPoint) rank = level->id;
  return rank;
}

// Rank 0 has no package, since IDs begin at 1, so callers get nullptr for a player without a rank.
const VipPackage* GameData::GetVipPackageByRank(int vipRank) const { return FindID(m_VipPackages, vipRank); }

// Starts from an empty list, as the other loaders here do, so loading twice doesn't double the
// goals.
void GameData::LoadOnlinePackage() {
  m_OnlinePackages.clear();
  for (const auto& [seconds, item, amount] : kOnlineGoals)
    m_OnlinePackages.push_back(std::make_shared<OnlinePackage>(OnlinePackage{0, seconds, Reward(item, amount)}));
}

void GameData::LoadSpinPackage() {
  m_SpinPackages.clear();
  for (const auto& [item, amount, increase, weight] : kWheel) {
    // Taken before the push, while the size is still the number of earlier slots; the first slot
    // is therefore 1.
    const int slot = int(m_SpinPackages.size()) + 1;
    m_SpinPackages.push_back(std::make_shared<SpinPackage>());
    m_SpinPackages.back()->Setup(slot, item, amount, increase, weight);
  }
}

void GameData::LoadInvestPack() {
  m_InvestPackages.clear();
  for (const auto& [level, gems] : kInvestRewards) {
    auto reward = std::make_shared<LevelReachPackReward>();
    // The index counts from 0 here, unlike VIP ranks and wheel slots: level 30 gets 0, level 100
    // gets 13.
    reward->Init(int(m_InvestPackages.size()), level);
    reward->AddReward(Reward(GEM, gems));
    m_InvestPackages.push_back(std::move(reward));
  }
}

void GameData::LoadHalloweenRewardPackages() {
  m_HalloweenRewardPackages.clear();
  for (const MilestoneRow& row : kHalloweenMilestones) {
    auto pack = std::make_shared<HalloweenRewardPack>();
    // The number comes from the row's place: the milestone at 10 points is pack1, the one at 500
    // is pack7. A row put in between gives all later packs another ID, so new milestones are best
    // added at the end.
    pack->packID = "com.halloween.reward.pack" + std::to_string(m_HalloweenRewardPackages.size() + 1);
    pack->require = row.points;
    for (const auto& [item, amount] : row.rewards) {
      pack->AddReward(Reward(item, amount));
      // Applies to the reward added just before, so it has to stay behind AddReward.
      pack->rewards.back()->isEffectByK = true;
    }
    m_HalloweenRewardPackages.push_back(std::move(pack));
  }
}

void GameData::LoadBoxRewardPackages() { LoadBox("NMBR", m_NormalBoxRewardPackages); }
void GameData::LoadEpicBoxRewards() { LoadBox("EPBR", m_EpicBoxRewardPackages); }
void GameData::LoadLegendBoxRewards() { LoadBox("LGBR", m_LegendBoxRewardPackages); }

// The three box tables share one layout, and each is read into its own list, which is emptied
// first.
void GameData::LoadBox(const std::string& table, Shared<BoxRewardPackage>& rewards) {
  // Serves Amount and Chance, which may fall back to 0; ID and ITEM_ID are read directly, as a
  // reward makes no sense without them.
  const auto number = [](const Row& row, const char* key) {
    return row.Whole()[key] == Data("") ? 0 : row.Int(key, 0);
  };
  rewards.clear();
  ForEachRow(table, [&](const Row& row) {
    auto reward = std::make_shared<BoxRewardPackage>();
    // The cast doesn't check the number, so ITEM_ID must be a value of Item.
    reward->Setup(row.Int("ID"), static_cast<Item>(row.Int("ITEM_ID")), number(row, "Amount"), number(row, "Chance"));
    rewards.push_back(std::move(reward));
  });
}

const BoxRewardPackage* GameData::GetNormalRewardByID(int id) const { return FindID(m_NormalBoxRewardPackages, id); }
const BoxRewardPackage* GameData::GetEpicRewardByID(int id) const { return FindID(m_EpicBoxRewardPackages, id); }
const BoxRewardPackage* GameData::GetLegendRewardByID(int id) const { return FindID(m_LegendBoxRewardPackages, id); }

// A pack's day is its place in the list, so the order of these calls sets the calendar.
void GameData::AddDailyGiftPack(DailyGiftType type, Item item, int amount) {
  m_DailyGiftPacks.push_back(std::make_shared<DailyGiftPack>());
  m_DailyGiftPacks.back()->SetDailyGiftType(type);
  m_DailyGiftPacks.back()->AddDailyGift(item, amount);
}

// The first gift opens the new day, and the second joins it through back(); together they take up
// one day, not two.
void GameData::AddDailyGiftPack(DailyGiftType type, Item item1, int amount1, Item item2, int amount2) {
  AddDailyGiftPack(type, item1, amount1);
  m_DailyGiftPacks.back()->AddDailyGift(item2, amount2);
}

void GameData::AddDailtGiftPackDeviceItem(DailyGiftType type, int id) {
  m_DailyGiftPacks.push_back(std::make_shared<DailyGiftPack>());
  m_DailyGiftPacks.back()->SetDailyGiftType(type);
  m_DailyGiftPacks.back()->AddDailyGiftDeviceItem(id);
}

// Days count from 1: day 1 is element 0. Day 0, a negative day and a day past the last pack give
// nullptr.
const DailyGiftPack* GameData::GetDailyGiftPackByDay(int day) const {
  return day >= 1 && day <= int(m_DailyGiftPacks.size()) ? m_DailyGiftPacks[day - 1].get() : nullptr;
}

// Sets the factor instead of multiplying by it, so repeated calls don't pile up and a lost VIP
// benefit brings it back to 1. It has to run again after the rank changes or packs are added.
void GameData::UpdateDailyGiftContent() {
  const int factor = MyVip().IsGoodToDoubleDailyGift() ? 2 : 1;
  for (const auto& day : m_DailyGiftPacks)
    for (const auto& item : day->items) item->kAmount = factor;
}

void GameData::LoadTradingGoldPackage() {
  m_TradingGoldPackages.clear();
  // Copies the row, so the constant table stays as written whatever happens to the record.
  for (const TradingGoldPack& trade : kGoldTrades)
    m_TradingGoldPackages.push_back(std::make_shared<TradingGoldPack>(trade));
}

const TradingGoldPack* GameData::GetTradingGoldPackage(int id) const { return FindID(m_TradingGoldPackages, id); }

void GameData::LoadPreBoosterPackage() {
  // The assignment replaces the whole map, so no clear is needed before a second load.
  m_PreBoosterPackageInfos = {
      {PreBoosterType::B_BOOSTER, Booster<TripleBoosterPackageInfo>(0, 3, 1000, 3, 68, 41)},
      {PreBoosterType::DOUBLE_COIN, Booster<DoubleGoldBoosterPackageInfo>(1, 1, 5000, 2, 66, 42)},
      {PreBoosterType::MAGNET, Booster<MagnetBoosterPackageInfo>(2, 3, 3000, 1, 65, 43)},
      {PreBoosterType::MAX_HP, Booster<DoubleHPBoosterPackageInfo>(3, 3, 4500, 100, 67, 44)},
  };
}

// IDs start at 0 again, so an ID alone doesn't tell a super booster from an ordinary one.
void GameData::LoadSuperPreBoosterPackage() {
  m_SuperPreBoosterPackageInfos = {
      {SuperPreBoosterType::SUPER_SHIELD, Booster<PreBoosterPackageInfo>(0, 3, 5000, 5, 165, 166)},
      {SuperPreBoosterType::SUPER_BOOM, Booster<PreBoosterPackageInfo>(1, 3, 7000, 1, 167, 168)},
  };
}

// Uses find because the map's operator[] would insert a missing type and can't be called in a
// const method.
const PreBoosterPackageInfo* GameData::GetPreBoosterPackagedInfo(PreBoosterType type) const {
  const auto found = m_PreBoosterPackageInfos.find(type);
  return found != m_PreBoosterPackageInfos.end() ? found->second.get() : nullptr;
}

const PreBoosterPackageInfo* GameData::GetSuperPreBoosterPackageInfo(SuperPreBoosterType type) const {
  const auto found = m_SuperPreBoosterPackageInfos.find(type);
  return found != m_SuperPreBoosterPackageInfos.end() ? found->second.get() : nullptr;
}

// The parentheses matter: they ask for three copies of one amount, which ForAds turns into three
// equal offers.
std::vector<BigNumber> GameData::GetAdsGoldList2(int level) { return std::vector(3, GetAdsGold(level)); }
// The amounts are the same at every level; the parameter goes unused.
std::vector<BigNumber> GameData::GetGoldenticketAdsList(int) { return {100, 100, 100}; }
std::vector<BigNumber> GameData::GetGadiumAdsList() { return {750, 750, 750}; }

// Builds new packages on each call, so the caller owns them and changes to them don't reach the
// catalogue.
GameData::Shared<AdsSalePackage> GameData::GetGoldAdsSalePackages(int passLevel) const {
  return ForAds(ALIEN_COIN, GetAdsGoldList2(passLevel));
}
GameData::Shared<AdsSalePackage> GameData::GetGoldenTicketAdsPackage(int passLevel) const {
  return ForAds(GOLDEN_TICKET, GetGoldenticketAdsList(passLevel));
}
GameData::Shared<AdsSalePackage> GameData::GetGadiumAdsSalePackages() const {
  return ForAds(ALIEN_COIN, GetGadiumAdsList());
}
