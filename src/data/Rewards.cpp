// What the game pays out: missions, gifts, arena runs, event bosses.
#include <charconv>
#include <stdexcept>

#include "data/GameData.h"
#include "data/Lookup.h"
#include "data/Row.h"
#include "engine/Random.h"
#include "profile/MissionEvents.h"
#include "profile/PlayMode.h"
#include "quests/AchievementInfo.h"
#include "shop/PackRecords.h"

namespace {

// The amount is drawn from low up to, but not including, high; equal ends give that amount.
struct Drop {
  // For the co-op table this is the stage. It becomes both the key in the map and the bossID of
  // the entry.
  int boss;
  Item item;
  int low, high, weight;
};

// Adds to bosses that already exist instead of replacing them, so a catalogue can be filled by
// several calls on one map. Loaders clear the map first; otherwise a second load would append each
// drop again.
void AddDrops(std::map<int, EventBossReward>& bosses, std::span<const Drop> drops) {
  for (const Drop& drop : drops) {
    const auto boss = bosses.try_emplace(drop.boss, drop.boss).first;
    boss->second.AddDroppedReward(drop.item, drop.low, drop.high, drop.weight);
  }
  // The chance tables are built once all drops are in. Bosses from an earlier call are rebuilt
  // too, which changes nothing for them because the rebuild starts from an empty table.
  for (auto& [id, boss] : bosses) boss.UpdateChanceTable();
}

// The extra ids depend on the item: the device items below set only id4, the pieces only id2, and
// the cards id2 and id3.
std::shared_ptr<ItemPackage> MakeReward(Item item, int amount, int id2 = 0, int id3 = 0, int id4 = 0) {
  auto package = std::make_shared<ItemPackage>(item, amount);
  package->id2 = id2;
  package->id3 = id3;
  package->id4 = id4;
  return package;
}

}

void EventBossDroppedReward::init(Item item, int amount1, int amount2, int newChance) {
  // The package starts at amount 0, and its range is set right after; the chance stays outside the
  // package, for the boss's chance table.
  itemPackage = std::make_shared<ItemPackage>(item, 0);
  itemPackage->initRandomAmount(amount1, amount2);
  chance = newChance;
}

void EventBossReward::AddDroppedReward(Item item, int amount1, int amount2, int chance) {
  droppedRewards.emplace_back().init(item, amount1, amount2, chance);
}

// Must run after the last AddDroppedReward: a drop added later is in the list but cannot be drawn
// until the table is rebuilt.
void EventBossReward::UpdateChanceTable() {
  droppedChanceTable.ClearTable();
  // The table holds places in droppedRewards, not packages, so removing or reordering drops also
  // calls for a rebuild.
  for (size_t i = 0; i < droppedRewards.size(); ++i) droppedChanceTable.AddItem(int(i), droppedRewards[i].chance);
}

// Null when the boss has no drops, so callers must check before they pay. The empty list is tested
// first because there would be no place to index with.
std::shared_ptr<ItemPackage> EventBossReward::GetRandomReward() const {
  return droppedRewards.empty() ? nullptr : droppedRewards[droppedChanceTable.GetRandomItem()].itemPackage;
}

// Splits the text at its dashes: "3" is stored as {3} and "2-5" as {2, 5}. Negative amounts cannot
// be written, as a leading dash leaves an empty first part, which ParseInt refuses.
void NoelBossReward::AddAmountRange(Item item, const std::string& text) {
  std::vector<int> amounts;
  for (std::string_view rest = text;;) {
    const size_t dash = rest.find('-');
    int64_t amount = 0;
    // Without a dash, find gives npos and substr takes the whole rest, so the last part needs no
    // special case.
    if (!ParseInt(rest.substr(0, dash), amount)) throw std::runtime_error("\"" + text + "\" is no amount");
    amounts.push_back(int(amount));
    if (dash == rest.npos) break;
    rest.remove_prefix(dash + 1);
  }
  // Stored only after every part has parsed; a refused text leaves an earlier range of this item
  // as it was.
  amountRangeDics[item] = std::move(amounts);
}

// An item without a range pays 0. A stored list is never empty when it comes from AddAmountRange,
// which is what makes front() valid here.
int NoelBossReward::GetRandomAmount(Item item) const {
  const std::vector<int>* amounts = Entry(amountRangeDics, item);
  if (!amounts) return 0;
  // The + 1 lets the highest amount come up as well: {2, 5} is drawn with the bounds 2 and 6. A
  // third number in the text would be ignored.
  return amounts->size() < 2 ? amounts->front() : RandomInt((*amounts)[0], (*amounts)[1] + 1);
}

ItemPackageList NoelBossReward::GetRandomRewards() const {
  // The event item is already the first reward, so it is drawn again until the second is something
  // else. The table must therefore hold at least one other item; the one LoadNoelBossRewards fills
  // never contains the event item.
  Item second = chanceTable.GetRandomItem();
  while (second == Item::EVENT_XMAS) second = chanceTable.GetRandomItem();
  return {MakeReward(Item::EVENT_XMAS, GetRandomAmount(Item::EVENT_XMAS)), MakeReward(second, GetRandomAmount(second))};
}

int MissionReward::GetReward(MissionTargetID mission, GameMode mode) const {
  // A negative mode turns into a huge unsigned number, so the one comparison below rejects values
  // on both sides of the range 0 to 2.
  const size_t i = size_t(mode);
  if (i > 2) return 0;
  switch (mission) {
    case MissionTargetID::PASSED_LEVEL: return passedLevelReward[i];
    case MissionTargetID::DESTROY_ALL: return clearEnemyReward[i];
    case MissionTargetID::UNDAMAGED: return undamagedReward[i];
    default: return 0;
  }
}

void GameData::LoadRookieMissionRewards() {
  m_RookieMissionRewards = {MakeReward(Item::DEVICE_ITEM, 1, 0, 0, 16), MakeReward(Item::DEVICE_ITEM, 1, 0, 0, 40),
                            MakeReward(Item::CORE_PIECE, 20, 1), MakeReward(Item::SUB_PIECE, 20, 1),
                            MakeReward(Item::MAIN_PIECE, 20, 1)};
}

void GameData::LoadMissionReward() {
  m_MissionRewards.clear();
  // The braces fill MissionReward in the order of its fields: id, then the amounts for passing,
  // clearing and staying undamaged. Reordering those fields would swap the payouts without an
  // error from the compiler.
  ForEachRow("MissionReward", [this](const Row& row) {
    m_MissionRewards.push_back(
        {row.Int("ID"), row.Ints<3>("PassLevel_"), row.Ints<3>("ClearEnemy_"), row.Ints<3>("Undamaged_")});
  });
}

// The id of a mission row is the campaign level. A level without a row pays 0, as does a mode or
// mission that the row does not know.
int GameData::GetMissionReward(int level, GameMode mode, MissionTargetID mission) const {
  const MissionReward* reward = Find(m_MissionRewards, level);
  return reward ? reward->GetReward(mission, mode) : 0;
}

void GameData::LoadDailyGift() {
  using enum DailyGiftType;
  struct Day {
    DailyGiftType type;
    Item item;
    int amount; // of a device item, its id
  };
  // The packs are added in the order of this table, so moving an entry moves the gift to another
  // day.
  static constexpr Day kDays[] = {
      {GEM, Item::GEM, 150},        {OTHER2, Item::GOLD, 35000},      {OTHER, Item::GOLD, 50000},
      {GOLD, Item::NORMAL_BOX, 5},  {GOLD, Item::GOLD, 75000},        {GOLD, Item::EPIC_BOX, 2},
      {OTHER2, Item::GOLD, 100000}, {GOLD, Item::GEM, 250},           {OTHER, Item::NORMAL_BOX, 10},
      {GOLD, Item::GEM, 200},       {GOLD, Item::SPIN_TICKET, 10},    {OTHER, Item::GEM, 250},
      {OTHER2, Item::EPIC_BOX, 1},  {GOLD, Item::GEM, 250},           {OTHER2, Item::DEVICE_ITEM, 63},
      {GOLD, Item::EPIC_BOX, 1},    {OTHER2, Item::DEVICE_ITEM, 87},  {GOLD, Item::DEVICE_BOX, 1},
      {OTHER2, Item::GEM, 250},     {OTHER2, Item::DEVICE_ITEM, 111}, {OTHER2, Item::GEM, 250},
      {OTHER, Item::DEVICE_BOX, 1}, {OTHER2, Item::DEVICE_ITEM, 135}, {OTHER2, Item::SPIN_TICKET, 10},
      {GOLD, Item::GEM, 250},       {OTHER2, Item::DEVICE_BOX, 1},    {OTHER, Item::GEM, 250},
      {GOLD, Item::DEVICE_BOX, 1}};
  m_DailyGiftPacks.clear();
  for (const Day& day : kDays) {
    // A device item carries its id in the amount field and needs the call that takes an id; the
    // general one would read 63 as an amount.
    if (day.item == Item::DEVICE_ITEM)
      AddDailtGiftPackDeviceItem(day.type, day.amount);
    else
      AddDailyGiftPack(day.type, day.item, day.amount);
  }
}

void GameData::LoadArenaConfig() {
  // Both lists are indexed by the number of wins and need 13 entries, for 0 to 12. Six wins give
  // 150 points and 3 boxes.
  static constexpr int kPoints[] = {50, 60, 70, 80, 90, 110, 150, 180, 220, 260, 320, 390, 500};
  static constexpr int kBoxes[] = {2, 2, 3, 3, 3, 3, 3, 4, 4, 4, 5, 5, 5};
  m_ArenaRewardConfig.clear();
  for (int win = 0; win <= 12; ++win) m_ArenaRewardConfig[win] = {win, kPoints[win], kBoxes[win]};

  using enum Item;
  // This assignment replaces the whole map, so it has to come before the calls of add, which put
  // in the entries for 6 to 12 wins.
  m_ArenaRewardPackages = {
      {0, {{GEM, 10}, {GOLD, 70}, {SPIN_TICKET, 20, 1, 2}}},
      {1, {{GEM, 10}, {GOLD, 60}, {RANDOM_PIECE, 10, 1, 3}, {SPIN_TICKET, 10, 2, 4}}},
      {2, {{GEM, 5}, {GOLD, 30}, {RANDOM_PIECE, 10, 1, 3}, {SPIN_TICKET, 10, 2, 4}}},
      {3, {{GEM, 10}, {GOLD, 40}, {RANDOM_PIECE, 10, 2, 4}, {SPIN_TICKET, 15, 2, 5}, {NORMAL_BOX, 10, 1, 3}}},
      {4, {{GEM, 10}, {GOLD, 30}, {RANDOM_PIECE, 5, 3, 5}, {SPIN_TICKET, 10, 3, 6}, {NORMAL_BOX, 10, 2, 4}}},
      {5, {{GEM, 5}, {GOLD, 50}, {RANDOM_PIECE, 5, 4, 6}, {SPIN_TICKET, 10, 3, 6}, {NORMAL_BOX, 10, 2, 4}}}};
  // From 6 wins on a run may also drop epic boxes.
  const auto add = [this](int win, int gem, int gold, RewardChance piece, RewardChance spin, RewardChance box,
                          RewardChance epic) {
    // Gems and gold take a single number, while the other rewards arrive as complete entries with
    // a range of their own.
    m_ArenaRewardPackages[win] = {{GEM, gem}, {GOLD, gold}, piece, spin, box, epic};
  };
  add(6, 10, 50, {RANDOM_PIECE, 5, 5, 7}, {SPIN_TICKET, 20, 4, 7}, {NORMAL_BOX, 15, 2, 4}, {EPIC_BOX, 2, 1, 1});
  add(7, 10, 50, {RANDOM_PIECE, 5, 5, 7}, {SPIN_TICKET, 10, 5, 7}, {NORMAL_BOX, 15, 2, 5}, {EPIC_BOX, 5, 1, 1});
  add(8, 15, 40, {RANDOM_PIECE, 5, 5, 8}, {SPIN_TICKET, 20, 5, 8}, {NORMAL_BOX, 10, 3, 6}, {EPIC_BOX, 5, 1, 1});
  add(9, 15, 40, {RANDOM_PIECE, 5, 6, 9}, {SPIN_TICKET, 10, 6, 9}, {NORMAL_BOX, 10, 4, 6}, {EPIC_BOX, 10, 1, 1});
  add(10, 20, 40, {RANDOM_PIECE, 5, 7, 10}, {SPIN_TICKET, 20, 7, 10}, {NORMAL_BOX, 15, 4, 6}, {EPIC_BOX, 10, 1, 1});
  add(11, 25, 40, {RANDOM_PIECE, 5, 9, 12}, {SPIN_TICKET, 5, 8, 11}, {NORMAL_BOX, 15, 5, 7}, {EPIC_BOX, 10, 1, 2});
  add(12, 30, 40, {RANDOM_PIECE, 5, 10, 15}, {SPIN_TICKET, 5, 10, 15}, {NORMAL_BOX, 10, 5, 8}, {EPIC_BOX, 10, 1, 2});
}

// Null for wins outside 0 to 12, which GetArenaBox turns into no boxes.
const ArenaWinRewardConfig* GameData::GetArenaWinRewardConfig(int win) const { return Entry(m_ArenaRewardConfig, win); }

const std::vector<RewardChance>& GameData::GetRewardChanceByWin(int win) const {
  // Static because the method returns a reference: an unknown number of wins needs an empty list
  // that outlives the call.
  static const std::vector<RewardChance> none;
  const auto* drops = Entry(m_ArenaRewardPackages, win);
  return drops ? *drops : none;
}

int GameData::GetArenaBox(int win) const {
  const ArenaWinRewardConfig* config = GetArenaWinRewardConfig(win);
  return config ? config->box : 0;
}

// Puts different items on one scale, with a gem worth one point. Items that are not listed count
// as nothing.
int GameData::CalculateItemPoint(Item item, int amount) const {
  const auto point = [item]() -> float {
    switch (item) {
      case Item::GEM: return 1;
      case Item::GOLD: return 0.01f;
      case Item::NORMAL_BOX: return 20;
      case Item::EPIC_BOX: return 150;
      case Item::LEGEND_BOX: return 200;
      case Item::SPIN_TICKET: return 10;
      default: return 0;
    }
  };
  // The product is cut only at the end, so small sums of gold still add up: 250 gold are 2 points,
  // while 50 gold are none.
  return int(point() * float(amount));
}

void GameData::LoadAlienLevelBonus() {
  m_AlienRewardPoint.clear();
  ForEachRow("AlienLevelRewardPoint", [this](const Row& row) {
    // The columns 1, 2 and 3 are the normal, hard and crazy points, the same numbers that
    // GetRewardPoint expects as its mode. All of them are required, so the defaults of the struct
    // are not used for a row.
    const AlienRewardPoint point{row.Int("Level"), row.Int("1"), row.Int("2"), row.Int("3")};
    if (!m_AlienRewardPoint.emplace(point.level, point).second) throw std::runtime_error("the level is there twice");
  });
}

// A level without a row is worth 10 at every difficulty, and a difficulty outside 1 to 3 gives 10
// as well.
int GameData::GetAlienRewardPointByLevel(int level, AlienDifficultLevel difficulty) const {
  const AlienRewardPoint* point = Entry(m_AlienRewardPoint, level);
  return point ? point->GetRewardPoint(int(difficulty)) : 10;
}

void GameData::LoadEventPricingPackages() {
  m_EventPricingPackages.clear();
  ForEachRow("AlienModeEvent", [this](const Row& row) {
    // The ID column is the number of the item itself, so renumbering the Item enum would attach
    // these prices to other items.
    const EventPricingPackge price{static_cast<Item>(row.Int("ID")), row.Int("Amount", 0), row.Int("Price", 0)};
    if (!m_EventPricingPackages.emplace(price.item, std::make_shared<EventPricingPackge>(price)).second)
      throw std::runtime_error("the item is there twice");
  });
}

// Null when the event has no price for the item. The map keeps ownership, so the pointer should
// not be held across another load, which clears it.
const EventPricingPackge* GameData::GetEventPricingPackage(Item item) const {
  const auto* price = Entry(m_EventPricingPackages, item);
  return price ? price->get() : nullptr;
}

void GameData::LoadAchievement() {
  m_AchievementInfos.clear();
  ForEachRow("Achievement", [this](const Row& row) {
    auto info = std::make_shared<AchievementInfo>();
    info->Init(row.Int("ID"), row.Int("TextID"));
    m_AchievementInfos.push_back(std::move(info));
  });
}

// Each level adds a growing amount to the one before: levels 1 to 4 ask for 20, 30, 50 and 80.
// Level 0 is handled apart, because the loop would leave it at the starting 20.
int GameData::GetNextTargetEndlessMission2(int level) {
  if (level == 0) return 0;
  int target = 20, step = 10;
  for (int i = 0; i < level; ++i) {
    target += step * i;
    // The step grows after every tenth pass. Level 10 asks for 470; the next pass has i = 10 and a
    // step of 20, so level 11 asks for 670.
    if ((i + 1) % 10 == 0) step += 10;
  }
  return target;
}

// Sums the targets of the levels before this one, leaving out its own: level 4 gives 20 + 30 + 50
// = 100, and level 1 gives 0.
int GameData::GetNextTargetEndlessMission(int level) {
  int sum = 0;
  for (int i = 1; i < level; ++i) sum += GetNextTargetEndlessMission2(i);
  return sum;
}

// Ten for each unit of the level's own target, not of the running sum: level 3 pays 500.
int GameData::GetEndlessMissionReward(int level) { return 10 * GetNextTargetEndlessMission2(level); }

void GameData::LoadPassLevelRewards() {
  m_PassedLevelRewards.clear();
  for (int level = 1; level <= 3; ++level) {
    // One amount serves for the first pass, the dropped gold and the ads, so level 2 has 2000 for
    // each.
    const BigNumber gold = level * 1000;
    m_PassedLevelRewards[level] = {level, gold, gold, gold};
  }
}

// Reads two tables that belong together: the first creates the bosses with their rates, the second
// adds the amounts. The order matters, since a boss that has no rates yet is refused by the second
// pass.
void GameData::LoadNoelBossRewards() {
  noelBossRewardDics.clear();
  ForEachRow("NoelBossRate", [this](const Row& row) {
    NoelBossReward reward{.bossID = static_cast<BossNoelEventType>(row.Int("ID"))};
    row.Int("EI", 0); // read, but the event's own item is always paid
    reward.chanceTable.AddItem(Item::GEM, row.Int("GE", 0));
    // The only rate that defaults to 1, so a row without any rate columns still leaves something
    // to draw.
    reward.chanceTable.AddItem(Item::NORMAL_BOX, row.Int("NB", 1));
    reward.chanceTable.AddItem(Item::EPIC_BOX, row.Int("EB", 0));
    reward.chanceTable.AddItem(Item::LEGEND_BOX_KEY, row.Int("LK", 0));
    reward.chanceTable.AddItem(Item::LEGEND_BOX, row.Int("LB", 0));
    reward.chanceTable.AddItem(Item::SPIN_TICKET, row.Int("ST", 0));
    if (!noelBossRewardDics.emplace(reward.bossID, reward).second) throw std::runtime_error("the boss is there twice");
  });
  ForEachRow("NoelBossReward", [this](const Row& row) {
    const auto boss = noelBossRewardDics.find(static_cast<BossNoelEventType>(row.Int("ID")));
    if (boss == noelBossRewardDics.end()) throw std::runtime_error("the boss has no rates");
    // The event item and gold have amounts but no rate above: the first is paid with every draw,
    // and gold is read through GetRandomGold. A missing column counts as "0", which makes the item
    // pay nothing if drawn.
    for (const auto& [key, item] : {std::pair{"GE", Item::GEM},
                                    {"NB", Item::NORMAL_BOX},
                                    {"EB", Item::EPIC_BOX},
                                    {"LK", Item::LEGEND_BOX_KEY},
                                    {"LB", Item::LEGEND_BOX},
                                    {"ST", Item::SPIN_TICKET},
                                    {"EI", Item::EVENT_XMAS},
                                    {"G", Item::GOLD}})
      boss->second.AddAmountRange(item, row.Text(key, "0"));
  });
}

const NoelBossReward* GameData::GetNoelBossRewards(BossNoelEventType type) const {
  return Entry(noelBossRewardDics, type);
}

void GameData::LoadLostRingRewards() {
  using enum Item;
  // The weights of each boss add up to 100 here, so they can be read as percentages; keep the sum
  // when changing one. The first entry pays 1 or 2 tickets, since 3 is excluded.
  static constexpr Drop kDrops[] = {
      {1, SPIN_TICKET, 1, 3, 30},     {1, GOLDEN_TICKET, 10, 20, 25}, {1, NORMAL_BOX, 1, 2, 25},
      {1, EPIC_BOX, 1, 1, 15},        {1, DEVICE_BOX, 1, 1, 5},       {2, SPIN_TICKET, 2, 4, 25},
      {2, GOLDEN_TICKET, 15, 30, 25}, {2, NORMAL_BOX, 1, 3, 25},      {2, EPIC_BOX, 1, 2, 15},
      {2, DEVICE_BOX, 1, 1, 5},       {2, LEGEND_BOX_KEY, 1, 1, 5},   {3, SPIN_TICKET, 3, 5, 15},
      {3, GOLDEN_TICKET, 20, 40, 20}, {3, NORMAL_BOX, 1, 3, 25},      {3, EPIC_BOX, 1, 2, 25},
      {3, DEVICE_BOX, 1, 1, 10},      {3, LEGEND_BOX_KEY, 1, 1, 5},   {4, SPIN_TICKET, 3, 5, 20},
      {4, GOLDEN_TICKET, 30, 50, 20}, {4, NORMAL_BOX, 1, 3, 20},      {4, EPIC_BOX, 1, 2, 25},
      {4, DEVICE_BOX, 1, 1, 10},      {4, LEGEND_BOX_KEY, 1, 1, 5},   {5, SPIN_TICKET, 3, 5, 10},
      {5, GOLDEN_TICKET, 40, 50, 5},  {5, NORMAL_BOX, 2, 4, 15},      {5, EPIC_BOX, 1, 3, 30},
      {5, DEVICE_BOX, 1, 2, 25},      {5, LEGEND_BOX_KEY, 1, 1, 10},  {5, LEGEND_BOX, 1, 1, 5}};
  m_EventLostRingBossRewards.clear();
  // Comes before the certain rewards because it creates each entry with its bossID. Indexing a
  // boss that is not there yet would create one with bossID 0.
  AddDrops(m_EventLostRingBossRewards, kDrops);
  m_EventLostRingBossRewards[1].rewards = {MakeReward(EVENT_LOSTRING, 250), MakeReward(GOLD, 500000)};
  m_EventLostRingBossRewards[2].rewards = {MakeReward(EVENT_LOSTRING, 500), MakeReward(NORMAL_BOX, 10),
                                           MakeReward(GOLDEN_TICKET, 500)};
  // The card's amount is 1; its second id is 10 for the last three bosses, and the third id rises
  // from 1 to 3.
  m_EventLostRingBossRewards[3].rewards = {MakeReward(EVENT_LOSTRING, 750), MakeReward(EPIC_BOX, 10),
                                           MakeReward(CARD, 1, 10, 1)};
  m_EventLostRingBossRewards[4].rewards = {MakeReward(EVENT_LOSTRING, 1000), MakeReward(DEVICE_BOX, 10),
                                           MakeReward(CARD, 1, 10, 2)};
  m_EventLostRingBossRewards[5].rewards = {MakeReward(EVENT_LOSTRING, 2000), MakeReward(LEGEND_BOX, 2),
                                           MakeReward(CARD, 1, 10, 3)};
}

void GameData::LoadHalloweenBossRewards() {
  using enum Item;
  // There is one boss, under key 1, the key that GetEventHalloweenBossReward asks for. It gets no
  // certain rewards here, only drops.
  static constexpr Drop kDrops[] = {
      {1, SPIN_TICKET, 3, 5, 10}, {1, GOLDEN_TICKET, 40, 50, 5}, {1, NORMAL_BOX, 2, 4, 15}, {1, EPIC_BOX, 1, 3, 30},
      {1, DEVICE_BOX, 1, 2, 25},  {1, LEGEND_BOX_KEY, 1, 1, 10}, {1, LEGEND_BOX, 1, 1, 4},  {1, ION_ONE, 1, 1, 1}};
  m_HalloweenBossRewards.clear();
  AddDrops(m_HalloweenBossRewards, kDrops);
}

void GameData::LoadDarkRiseBossRewards() {
  using enum Item;
  // Unlike the Lost Ring table, the weights do not share one total: they add up to 95 for boss 2
  // and 90 for boss 3.
  static constexpr Drop kDrops[] = {
      {1, SPIN_TICKET, 1, 3, 30},     {1, GOLDEN_TICKET, 10, 20, 25}, {1, NORMAL_BOX, 1, 2, 25},
      {1, EPIC_BOX, 1, 1, 15},        {1, DEVICE_BOX, 1, 1, 5},       {2, SPIN_TICKET, 2, 4, 25},
      {2, GOLDEN_TICKET, 15, 30, 25}, {2, NORMAL_BOX, 1, 3, 25},      {2, EPIC_BOX, 1, 2, 15},
      {2, DEVICE_BOX, 1, 1, 5},       {3, SPIN_TICKET, 3, 5, 15},     {3, GOLDEN_TICKET, 20, 40, 20},
      {3, NORMAL_BOX, 1, 3, 25},      {3, EPIC_BOX, 1, 2, 25},        {3, DEVICE_BOX, 1, 1, 5},
      {4, SPIN_TICKET, 3, 5, 20},     {4, GOLDEN_TICKET, 30, 50, 20}, {4, NORMAL_BOX, 1, 3, 20},
      {4, EPIC_BOX, 1, 2, 25},        {4, DEVICE_BOX, 1, 1, 10},      {4, LEGEND_BOX_KEY, 1, 1, 5},
      {5, SPIN_TICKET, 3, 5, 10},     {5, GOLDEN_TICKET, 40, 50, 5},  {5, NORMAL_BOX, 2, 4, 15},
      {5, EPIC_BOX, 1, 3, 30},        {5, DEVICE_BOX, 1, 2, 25},      {5, LEGEND_BOX_KEY, 1, 1, 5},
      {6, SPIN_TICKET, 3, 5, 10},     {6, GOLDEN_TICKET, 40, 50, 5},  {6, NORMAL_BOX, 3, 5, 15},
      {6, EPIC_BOX, 1, 3, 30},        {6, DEVICE_BOX, 1, 2, 25},      {6, LEGEND_BOX_KEY, 1, 1, 10},
      {6, LEGEND_BOX, 1, 1, 5}};
  m_EventDarkRiseBossRewards.clear();
  AddDrops(m_EventDarkRiseBossRewards, kDrops);
  for (int boss = 7; boss <= 9; ++boss) {
    // Bosses 7 to 9 share one set of drops, written once with the boss filled in by the loop.
    const Drop last[] = {{boss, SPIN_TICKET, 3, 5, 10}, {boss, GOLDEN_TICKET, 40, 50, 5}, {boss, EPIC_BOX, 1, 3, 30},
                         {boss, DEVICE_BOX, 1, 2, 25},  {boss, LEGEND_BOX_KEY, 1, 1, 10}, {boss, LEGEND_BOX, 1, 1, 5},
                         {boss, ION_ONE, 1, 1, 5}};
    // Only boss 9 gets all seven drops; 7 and 8 take the first six. ION_ONE must therefore stay
    // last in the list.
    AddDrops(m_EventDarkRiseBossRewards, std::span(last).first(boss == 9 ? 7 : 6));
  }
}

void GameData::LoadCoopRewards() {
  using enum Item;
  static constexpr Drop kDrops[] = {
      {1, SPIN_TICKET, 1, 3, 30},     {1, GOLDEN_TICKET, 10, 20, 25}, {1, NORMAL_BOX, 1, 2, 25},
      {1, EPIC_BOX, 1, 1, 15},        {1, DEVICE_BOX, 1, 1, 5},       {2, SPIN_TICKET, 2, 4, 25},
      {2, GOLDEN_TICKET, 15, 30, 25}, {2, NORMAL_BOX, 1, 3, 25},      {2, EPIC_BOX, 1, 2, 15},
      {2, DEVICE_BOX, 1, 1, 5},       {2, LEGEND_BOX_KEY, 1, 1, 5},   {3, SPIN_TICKET, 3, 5, 15},
      {3, GOLDEN_TICKET, 20, 40, 20}, {3, NORMAL_BOX, 1, 3, 25},      {3, EPIC_BOX, 1, 2, 25},
      {3, DEVICE_BOX, 1, 1, 10},      {3, LEGEND_BOX_KEY, 1, 1, 5}};
  m_CoopBossRewards.clear();
  AddDrops(m_CoopBossRewards, kDrops);
  // Runs over the stages that AddDrops has just created, so a stage without drops would get no
  // stones either. Stage 3 pays 6.
  for (auto& [stage, reward] : m_CoopBossRewards) reward.AddReward(MakeReward(ENERGY_STONE, 2 * stage));
}

// Null for a boss that the table does not have; the same holds for the getters below.
const EventBossReward* GameData::GetEventLostRingBossReward(int boss) const {
  return Entry(m_EventLostRingBossRewards, boss);
}
const EventBossReward* GameData::GetEventHalloweenBossReward() const { return Entry(m_HalloweenBossRewards, 1); }
const EventBossReward* GameData::GetEventDarkRiseBossReward(int boss) const {
  return Entry(m_EventDarkRiseBossRewards, boss);
}
const CoopBossReward* GameData::GetCoopReward(int stage) const { return Entry(m_CoopBossRewards, stage); }
