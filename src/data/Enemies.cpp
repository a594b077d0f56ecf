// The catalogue's enemies, the experience of machines, and the tuning of worlds.
#include "core/Utilss.h"
#include "data/GameData.h"
#include "data/Lookup.h"
#include "data/Row.h"
#include "engine/Random.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProgress.h"

namespace {

// Both pointers lead into the vector given to Walk, so they hold only while that vector stays
// unchanged. With an empty table both are null and rest is 0.
struct ExpWalk {
  const ExpInfo* completed; // the last level that is full
  const ExpInfo* next;      // the one being filled
  int64_t rest;
};

// Pays the levels one after another out of the total, so m_LevelExp is the cost of one level and
// not a running sum. With costs 100, 200 and 300, a total of 250 fills the first level and leaves
// 150 towards the second.
ExpWalk Walk(const std::vector<ExpInfo>& levels, const BigNumber& total) {
  if (levels.empty()) return {};
  // The start values cover both ends: with too little for the first level, completed and next are
  // both that level; when all are full, next stays on the last and rest is the surplus.
  ExpWalk walk{&levels.front(), &levels.back(), total.ToLong()};
  for (const ExpInfo& level : levels) {
    // An exactly paid level counts as full: costs 100 and 200 with a total of 100 give the first
    // as completed, the second as next and a rest of 0.
    if (walk.rest < level.m_LevelExp) {
      walk.next = &level;
      break;
    }
    walk.rest -= level.m_LevelExp;
    walk.completed = &level;
  }
  return walk;
}

// The enemies that a seasonal event adds, for the worlds 5 to 18.
struct EventEnemy {
  int hp, damage, most, chance, items;
};
constexpr EventEnemy kEventEnemies[] = {{5000, 50, 2, 10, 2},      {10000, 150, 2, 10, 2},   {15000, 200, 2, 12, 3},
                                        {18000, 250, 3, 12, 4},    {50000, 400, 3, 15, 4},   {80000, 650, 3, 15, 4},
                                        {160000, 1000, 3, 17, 5},  {300000, 1200, 4, 18, 5}, {420000, 1800, 4, 20, 5},
                                        {600000, 2500, 4, 22, 6},  {750000, 3000, 5, 22, 6}, {850000, 3500, 5, 25, 6},
                                        {1000000, 5000, 5, 27, 7}, {1000000, 5200, 7, 30, 7}};

// Below world 5 the damage is that of world 5. Past world 18 it grows by 200 a world, so world 20
// has 5200 + 200 * 2 = 5600.
EventEnemy EventEnemyOf(int world) {
  constexpr int kFirst = 5, kLast = 18, kDamageOfWorld = 200; // ships gain as much
  if (world < kFirst) return {10000, kEventEnemies[0].damage, 3, 3, 3};
  if (world <= kLast) return kEventEnemies[world - kFirst];
  return {10000, kEventEnemies[kLast - kFirst].damage + kDamageOfWorld * (world - kLast), 3, 3, 18};
}

}

void GameData::LoadEnemy() {
  ForEachRow(
      "Enemy",
      [this](const Row& row) {
        CharacterInfo info;
        info.init(row.Int("ID"), row.Text("Name"), row.Double("HP", 0), row.Int("IncreaseHP", 0), row.Text("AssetName"),
                  GetSizeType(row.Text("Size")), row.Flag("IsShowHP"));
        info.initMovement(row.Decimal("Speed"), row.Decimal("Acceleration"), row.Decimal("MaxSpeed"));
        info.initRate(row.Decimal("DeadDropRate"), row.Decimal("DamagedDropRate"), row.Int("GoldEarn", 0));
        info.initWeapon(row.IDs("Weapons"));
        info.powerRate = float(row.Double("Power", 1));
        info.characterType = row.Int("EnemyType", 0);
        info.isChangeImage = row.Flag("IsChangeImage");
        info.world = row.Int("World", 0);
        // Comes last, so a row that throws while being read leaves no half-filled enemy in the
        // list.
        m_EnemyInfoList.push_back(std::move(info));
      },
      [](const Row& row, const std::string& failure) { return "Erro  " + failure + " iNode " + row.Whole().Write(); });
}

void GameData::LoadEnemyConfigByWorld() {
  ForEachRow(
      "EnemyConfigByWorld",
      [this](const Row& row) {
        listEnemyConfigByWorlds.push_back(
            {row.Int("World"), row.Int("Type0"), row.Int("Type1"), row.Int("Type2"), row.Int("Type3")});
      },
      [](const Row&, const std::string& failure) { return "Erro  " + failure + "_"; });
}

const CharacterInfo* GameData::GetEnemyInfo(int id) const { return Find(m_EnemyInfoList, id); }

// An unknown id passes as SMALL, so the caller can't tell it from a small enemy.
EnemyType GameData::GetEnemyType(int id) const {
  const CharacterInfo* info = GetEnemyInfo(id);
  return info ? info->GetEnemyType() : EnemyType::SMALL;
}

// Level 1 has the plain HP. With 100 HP and an increase of 20, level 3 has 100 + 20 * 2 = 140.
BigNumber GameData::GetEnemyHP(const CharacterInfo& info, int level) { return info.hp + info.increaseHP * (level - 1); }

const CharacterInfo* GameData::GetCharacterInfoByWorld(int world, int typeSlot) const {
  // The clamp comes before the mode has its say, so world 3 is asked for as 10 and world 50 as 40.
  // A world without a row then gives null, as does a slot outside 0 to 3.
  const int w = Mode().enemyWorld(std::clamp(world, 10, 40));
  const auto config = std::ranges::find(listEnemyConfigByWorlds, w, &EnemyConfigByWorld::WorldID);
  if (config == listEnemyConfigByWorlds.end()) return nullptr;
  switch (typeSlot) {
    case 0: return GetEnemyInfo(config->EnemyType0);
    case 1: return GetEnemyInfo(config->EnemyType1);
    case 2: return GetEnemyInfo(config->EnemyType2);
    case 3: return GetEnemyInfo(config->EnemyType3);
    default: return nullptr;
  }
}

void GameData::LoadExp() {
  ForEachRow("EXPValue", [this](const Row& row) {
    // Kept in the order of the table, which has to go from the lowest level up, since Walk pays
    // them in that order.
    m_ExpInfos.push_back({row.Int("Level"), row.Long("EXP"), row.Decimal("BonusDamage"), row.Int("Title"),
                          row.Text("LevelTitle"), row.Int("adsHold")});
  });
}

const ExpInfo* GameData::GetExpInfoByExp(const BigNumber& total) const { return Walk(m_ExpInfos, total).completed; }
const ExpInfo* GameData::GetNextExpInfoByExp(const BigNumber& total) const { return Walk(m_ExpInfos, total).next; }
BigNumber GameData::GetOffsetEXP(const BigNumber& total) const { return Walk(m_ExpInfos, total).rest; }
BigNumber GameData::GetExpRangeUp(const BigNumber& total) const {
  const ExpInfo* next = GetNextExpInfoByExp(total);
  return next ? next->m_LevelExp : 0;
}

int GameData::GetEXPRequiredLevelByRank(int rank) {
  return rank == level_rank_SS ? 23 : rank == level_rank_SSS ? 28 : 0;
}

void GameData::LoadEnemyExp() {
  ForEachRow("EXPEnemy", [this](const Row& row) {
    m_ExpEnemyInfos.push_back(
        {row.Int("World"), row.Int("SMALL"), row.Int("MEDIUM"), row.Int("TOWER"), row.Int("BOSS")});
  });
}

// Rows are read by their position. An enemy of a world beyond the player's own pays half of what that one pays.
int64_t GameData::GetEnenyExp(int world, EnemyType type) const {
  if (world < 0 || size_t(world) >= m_ExpEnemyInfos.size()) return 0;
  const int passed = MyProgress().GetCurrentPassedWorld();
  // The check above keeps world at 0 or more and inside the table, which makes both the clamp and
  // the index valid. With 3 worlds passed, an enemy of world 5 is paid by row 3, and 25 EXP become
  // 12; with 7 passed it is paid in full by row 5.
  const ExpEnemyInfo& row = m_ExpEnemyInfos[std::clamp(passed, 0, world)];
  int exp = 0;
  switch (type) {
    case EnemyType::TOWER: exp = row.m_TowerEnemy; break;
    case EnemyType::MEDIUM: exp = row.m_MediumEnemy; break;
    case EnemyType::BOSS: exp = row.m_BossEnemy; break;
    case EnemyType::SMALL:
    case EnemyType::METEORITE:
    case EnemyType::ALIEN: exp = row.m_SmallEnemy; break;
  }
  return passed < world ? exp / 2 : exp;
}

float GameData::GetSize(CharacterSize size) {
  switch (size) {
    case CharacterSize::SMALL: return 0.3f;
    case CharacterSize::MEDIUM: return 0.5f;
    case CharacterSize::LARGE: return 0.7f;
  }
  return 0.6f;
}

int GameData::GetGoldPiece(int gold, CharacterSize size) {
  const int zeros = Utilss::GetTotalZero(gold);
  // Stands only for a size outside the three below. The number is drawn in any case and then
  // replaced.
  int pieces = RandomInt(2, 5);
  if (size == CharacterSize::SMALL) pieces = 1;
  if (size == CharacterSize::MEDIUM) pieces = RandomInt(3, 6);
  if (size == CharacterSize::LARGE) pieces = RandomInt(6, 11);
  // More than two zeros multiply the pieces: 3 pieces and 4 zeros give 3 * (4 - 1) = 9, while 2
  // zeros leave them at 3.
  return zeros > 2 ? pieces * (zeros - 1) : pieces;
}

int GameData::GetEventEnemyHp(int world, GameMode mode) { return EventEnemyOf(world).hp * (int(mode) + 1); }
int GameData::GetEventEnemyDamage(int world, GameMode mode) { return EventEnemyOf(world).damage * (int(mode) + 1); }
int GameData::GetEventEnemyDropItem(int world, GameMode mode) {
  // Adds a quarter for each step of the mode. Multiplying before dividing keeps the fraction until
  // the end: 5 items in mode 1 give 25 / 4 = 6, in mode 2 30 / 4 = 7.
  return EventEnemyOf(world).items * (4 + int(mode)) / 4;
}
int GameData::GetEventEnemySpawnMax(int world) { return EventEnemyOf(world).most; }
int GameData::GetEventEnemyDropChance(int world) { return EventEnemyOf(world).chance; }
