// The catalogue's ships, weapons and machines: their rows, ranks, prices and combat power.
#include <cmath>
#include <stdexcept>

#include "data/GameData.h"
#include "data/Lookup.h"
#include "data/Row.h"
#include "game/Shortcuts.h"
#include "profile/MachinePart.h"
#include "profile/PlayerDevices.h"

namespace {

// The last threshold that the value exceeds; 0 when there is none.
template <class List>
int LastExceeded(const List& thresholds, const BigNumber& value) {
  int last = 0;
  for (const int threshold : thresholds) {
    // The thresholds have to rise, since the first one not exceeded ends the search. The
    // comparison is strict: 10000 gold against the gold ranges gives 0, and 60000 gives 50000.
    if (!(value > threshold)) break;
    last = threshold;
  }
  return last;
}

// The level cap is stored as the caller gives it and is not looked up in the rank table. Fields
// not set here keep the defaults of MachinePart.
std::shared_ptr<MachinePart> MakePart(int id, int level, int maxLevel, int rank, PartType type) {
  auto part = std::make_shared<MachinePart>();
  part->id = id;
  part->level = level;
  part->maxLevel = maxLevel;
  part->rank = rank;
  part->partType = type;
  return part;
}

// Adds up, in percent, the player's ability powers of the listed types. The result follows the
// profile at the time of the call, so the combat power built on it changes with the player and
// must not be taken as a property of the machine.
float PowerSum(std::initializer_list<AbilityType> types) {
  float sum = 0;
  for (const AbilityPower* power : MyDevices().GetAbilityPowers())
    if (std::ranges::find(types, power->abilityType) != types.end()) sum += power->GetValue();
  return sum;
}

// The combos stack: a player with all three gets 20 + 50 + 100 = 170 percent.
float ComboSum() {
  const PlayerDevices& profile = MyDevices();
  return (profile.IsGoodToUnlockRareCombo() ? 20.0f : 0) + (profile.IsGoodToUnlockEpicCombo() ? 50.0f : 0) +
         (profile.IsGoodToUnlockLegendaryCombo() ? 100.0f : 0);
}

// In percent, like the other sums; callers divide by 100. It adds in double and narrows to float
// once at the end.
float CardSum(std::initializer_list<int> cards) {
  double sum = 0;
  for (const int card : cards) sum += MyDevices().GetTotalValueByCardID(card);
  return float(sum);
}

// The attack speed is the time between two shots, which each level shortens. With 0.5 and an
// increase of 0.01, level 10 waits 0.4 and fires 2.5 times a second. The interval has to stay
// above 0 up to the highest level, or the rate becomes infinite or negative.
float ShotsPerSecond(const PartInfo& weapon, int level) {
  return 1 / (weapon.attackSpeed - weapon.increaseAttackSpeed * float(level));
}

// Damage in a second of the first weapon, as a share of the level's power.
float DamageRate(const PartInfo& weapon, int level) {
  // With damage 100, an increase of 2 and 2.5 shots a second, level 10 gives (20 + 100) * 2.5 /
  // 100 = 3. Sub ships and drones use this; the main ship does its own sum because it adds further
  // damage above level 80.
  return (weapon.increaseDamage * float(level) + float(weapon.damage)) * ShotsPerSecond(weapon, level) / 100;
}

}

void GameData::ReadSkills(const Row& row, const char* key, std::vector<int>& ids,
                          std::vector<const SkillInfo*>& infos) const {
  // The two lists stay parallel: infos[i] belongs to ids[i]. The lookup happens now, while the row
  // loads, and is not repeated later.
  ids = row.IDs(key, true);
  infos.clear();
  for (const int id : ids) infos.push_back(GetSkillInfo(id));
}

// This table serves more than the main ships: the power points of sub ships and drones look up
// their first weapon in it too, through PartType::MAIN.
void GameData::LoadMainWeapons() {
  ForEachRow("Main", [this](const Row& row) {
    // Designated initializers must follow the order in which PartInfo declares its fields, so a
    // new column goes where its field stands there.
    PartInfo info{.id = row.Int("ID"),
                  .name = row.Text("Name"),
                  .damage = row.Int("Damage", 0),
                  .increaseDamage = row.Decimal("IncreaseDamage"),
                  .bulletAmount = row.Int("BulletAmount", 0),
                  .bulletIncreaseAmount = row.Decimal("BulletIncreaseAmount"),
                  .shootType = row.Int("ShootType", 0),
                  .value1 = row.Decimal("Value1"),
                  .increaseValue1 = row.Decimal("IncreaseValue1"),
                  .value2 = row.Decimal("Value2"),
                  .increaseValue2 = row.Decimal("IncreaseValue2"),
                  .SSS_IncreaseDamage = row.Decimal("SSS_Increase"),
                  .L_IncreaseDamge = row.Decimal("L_Increase"),
                  .bulletSpeed = row.Decimal("BulletSpeed"),
                  .bulletIncreaseSpeed = row.Decimal("BulletIncreaseSpeed"),
                  .bulletMaxSpeed = row.Decimal("BulletMaxSpeed"),
                  .bulletMinSpeed = row.Decimal("BulletMinSpeed"),
                  .bulletAccelSpeed = row.Decimal("BulletAccelSpeed"),
                  .attackSpeed = row.Decimal("AttackSpeed"),
                  .increaseAttackSpeed = row.Decimal("IncreaseAS"),
                  .bulletAccelTurn = row.Decimal("BulletAccelTurn"),
                  .isRotateBullet = row.Flag("IsRotateBullet"),
                  .isShakeCamBullet = row.Flag("IsShakeCamBullet"),
                  .assetName = row.Text("AssetName"),
                  .bulletName = row.Text("BulletPrefabName"),
                  .bulletAssetName = row.Text("BulletAssetName"),
                  .endEffectName = row.Text("EndEffectName")};
    ReadSkills(row, "SkillID", info.skillIDs, info.skillInfos);
    m_MainPartInfoList.push_back(std::move(info));
  });
}

// These rows carry no damage or attack speed. A sub ship's combat power comes from the weapon that
// its character row names in the main weapon table.
void GameData::LoadSubPart() {
  ForEachRow("Sub", [this](const Row& row) {
    PartInfo info{.id = row.Int("ID"),
                  .name = row.Text("Name"),
                  .subFighterID = row.Int("SubFighterID", 0),
                  .value1 = row.Decimal("Value1"),
                  .increaseValue1 = float(row.Int("IncreaseValue1", 0)),
                  .value2 = row.Decimal("Value2"),
                  .increaseValue2 = row.Decimal("IncreaseValue2")};
    ReadSkills(row, "SkillID", info.skillIDs, info.skillInfos);
    m_SubPartInfoList.push_back(std::move(info));
  });
}

// The Shield table fills the power core list. Its Power column becomes powerRate, the factor that
// GetPowerCorePoint applies to the hit points.
void GameData::LoadPowerCore() {
  ForEachRow("Shield", [this](const Row& row) {
    PartInfo info{.id = row.Int("ID"),
                  .name = row.Text("Name"),
                  .descriptionID = row.Int("DescriptionID", 0),
                  .nameID = row.Int("NameID", 0),
                  .powerRate = row.Decimal("Power"),
                  .value1 = float(row.Int("Value1", 0)),
                  .increaseValue1 = row.Decimal("IncreaseValue1"),
                  .value2 = row.Decimal("Value2"),
                  .increaseValue2 = row.Decimal("IncreaseValue2"),
                  .value3 = row.Decimal("Value3"),
                  .increaseValue3 = row.Decimal("IncreaseValue3")};
    ReadSkills(row, "SkillID", info.skillIDs, info.skillInfos);
    m_PowerCorePartInfoList.push_back(std::move(info));
  });
}

// Main ships, sub ships, satellites and drones differ in few columns.
void GameData::LoadShips(const std::string& table, std::vector<CharacterInfo>& list) {
  // The table name also decides which columns are read, so these texts must match the names that
  // the loaders below pass in.
  const bool isMain = table == "Fighter", isDrone = table == "Pet";
  ForEachRow(table, [&](const Row& row) {
    CharacterInfo info;
    info.init(row.Int("ID"), row.Text("Name"), 100, 0, row.Text("AssetName"), GetSizeType(row.Text("Size")),
              row.Flag("IsShowHP"));
    info.initMovement(row.Decimal("Speed"), row.Decimal("Acceleration"), row.Decimal("MaxSpeed"));
    info.initRate(row.Decimal("DeadDropRate"), row.Decimal("DamagedDropRate"), row.Int("GoldEarn", 0));
    // Only the main ship table calls its name column NameTextID; the others use NameID.
    info.initText(row.Int(isMain ? "NameTextID" : "NameID", 0), row.Int("DescriptionID", 0));
    info.initWeapon(row.IDs("Weapons", isMain));
    info.powerRate = row.Decimal("Power");
    info.isChangeImage = row.Flag("IsChangeImage");
    // Drones have a bonus value that grows by level where the other ships have skills, so their
    // skill lists stay empty.
    if (isDrone) {
      info.value2 = row.Int("BonusValue", 0);
      info.increaseValue2 = row.Int("IncreaseBonusValue", 0);
    } else {
      ReadSkills(row, "Skills", info.skillIDs, info.skillInfos);
    }
    list.push_back(std::move(info));
  });
}

void GameData::LoadFighter() { LoadShips("Fighter", m_FighterInfoList); }
void GameData::LoadPet() { LoadShips("Pet", m_DroneInfoList); }
void GameData::LoadSubFighter() { LoadShips("SubFighter", m_SubFighterInfoList); }
void GameData::LoadSatellite() { LoadShips("Satellite", m_SatelliteInfoList); }

void GameData::LoadPower() {
  ForEachRow(
      "Power",
      [this](const Row& row) {
        // The values are matched to the fields of PowerInfo by position. The ID column is the
        // machine level, which is why GetPowerInfo can search by level.
        m_PowerInfoList.push_back(
            {row.Int("ID"), row.Int("MainDamage", 0), row.Int("SubDamage", 0), row.Int("HP", 0), row.Int("Pet", 0)});
      },
      [](const Row& row, const std::string& failure) {
        return "Errr " + std::to_string(row.Index()) + " e " + failure;
      });
}

// These lookups lead into the loaded lists, so a pointer stays good only while its list does not
// grow. Callers check for null, which stands for an unknown id.
const CharacterInfo* GameData::GetFighterInfo(int id) const { return Find(m_FighterInfoList, id); }
const CharacterInfo* GameData::GetSubFighter(int id) const { return Find(m_SubFighterInfoList, id); }
const CharacterInfo* GameData::GetSatellite(int id) const { return Find(m_SatelliteInfoList, id); }
const CharacterInfo* GameData::GetPetInfoByID(int id) const { return Find(m_DroneInfoList, id); }
const PowerInfo* GameData::GetPowerInfo(int level) const { return Find(m_PowerInfoList, level); }

// Drones have no part list of their own and get null here, as does any other type not named. Their
// weapons are fetched with PartType::MAIN instead.
const PartInfo* GameData::GetPartInfo(int id, PartType type) const {
  switch (type) {
    case PartType::MAIN: return Find(m_MainPartInfoList, id);
    case PartType::SUB: return Find(m_SubPartInfoList, id);
    case PartType::COREPOWER: return Find(m_PowerCorePartInfoList, id);
    default: return nullptr;
  }
}

const std::string& GameData::GetUpgradeInfomation(PartType type, int id) const {
  // The method returns a reference, so the fallback texts have to outlive the call and are static.
  static const std::string other = "Upgrade Infomation", none;
  if (type == PartType::COREPOWER) {
    const PartInfo* core = GetPartInfo(id, type);
    return core ? core->GetDescription() : none;
  }
  if (type != PartType::MAIN && type != PartType::SUB) return other;
  // Ships take their description from the character row, not from the part with the same id; only
  // cores describe themselves through their part.
  const CharacterInfo* ship = type == PartType::MAIN ? GetFighterInfo(id) : GetSubFighter(id);
  return ship ? ship->GetDescription() : none;
}

// Any letter other than M and L, an empty text included, counts as small.
CharacterSize GameData::GetSizeType(std::string_view letter) {
  return letter == "M" ? CharacterSize::MEDIUM : letter == "L" ? CharacterSize::LARGE : CharacterSize::SMALL;
}

void GameData::LoadMachineRankConfig() {
  m_MachineRankConfigs.clear();
  // The fields go in the order of MachineRankConfig. The bonus is the step that a rank adds, not
  // its total: SS holds 50, and together with the 100 of S a machine of rank SS gets 150 percent.
  // Only the first entry names its type, from which the type of the list is deduced.
  for (const MachineRankConfig& rank : {MachineRankConfig{level_rank_A, "A", 0, 0, 40, 3},
                                        {level_rank_S, "S", 100, 40, 60, 5},
                                        {level_rank_SS, "SS", 50, 120, 80, 7},
                                        {level_rank_SSS, "SSS", 50, 240, 100, 9},
                                        {level_rank_L, "L", 100, 300, 140, 12},
                                        {level_rank_LL, "LL", 100, 500, 160, 12}})
    m_MachineRankConfigs[rank.id] = rank;
}

const MachineRankConfig* GameData::GetMachineRankConfig(int rank) const { return Entry(m_MachineRankConfigs, rank); }

int GameData::GetNextRankMachinePart(int rank) {
  switch (rank) {
    case level_rank_A: return level_rank_S;
    case level_rank_S: return level_rank_SS;
    case level_rank_SS: return level_rank_SSS;
    case level_rank_SSS: return level_rank_L;
    default: return level_rank_A;
  }
}

// Takes the rank to be reached, not the present one: for SS it gives 120. This getter and the
// three number getters like it turn an unknown rank into 0, so callers need no null check.
int GameData::GetTargetPieceToRank(int nextRank) const {
  const MachineRankConfig* config = GetMachineRankConfig(nextRank);
  return config ? config->targetPiece : 0;
}
int GameData::GetMachineMaxLevelByRank(int rank) const {
  const MachineRankConfig* config = GetMachineRankConfig(rank);
  return config ? config->maxLevel : 0;
}
int GameData::GetMachineMaxStarByRank(int rank) const {
  const MachineRankConfig* config = GetMachineRankConfig(rank);
  return config ? config->maxStar : 0;
}
int GameData::GetRankChangedValue(int rank) const {
  const MachineRankConfig* config = GetMachineRankConfig(rank);
  return config ? config->changedValue : 0;
}
const std::string& GameData::GetRankTiltle(int rank) const {
  // Static because a reference to it is returned for an unknown rank.
  static const std::string none;
  const MachineRankConfig* config = GetMachineRankConfig(rank);
  return config ? config->name : none;
}

const char* GameData::GetSpineNameByRank(int rank) {
  return rank == level_rank_S || rank == level_rank_SS || rank == level_rank_SSS || rank == level_rank_L ? "b" : "a";
}

void GameData::LoadActiveMachine() {
  // This has to run before LoadShopPrice, which walks these lists without a null check and builds
  // its column names from the ids. An id missing here gets no shop price even if the table has a
  // column for it.
  m_ActiveMachines = {{PartType::MAIN, {1, 2, 3, 4, 5, 6, 7, 8, 101, 352}},
                      {PartType::SUB, {1, 2, 3, 4, 5, 6, 7, 8, 299}},
                      {PartType::COREPOWER, {1, 2, 3, 4}},
                      {PartType::DRONE, {1, 2, 3, 4, 5}}};
}

const GameData::IDs* GameData::GetActiveMachine(PartType type) const { return Entry(m_ActiveMachines, type); }

void GameData::LoadShopPrice() {
  m_ShopPrices.clear();
  for (const auto& [type, table] : {std::pair{PartType::MAIN, "ShopPriceMainShip"},
                                    {PartType::SUB, "ShopPriceMiniShip"},
                                    {PartType::COREPOWER, "ShopPriceCorePower"},
                                    {PartType::DRONE, "ShopPricePet"}}) {
    // The column names, such as ID101 for machine 101, are built once for each table and reused
    // for every row.
    std::vector<std::pair<int, std::string>> columns;
    // The dereference relies on LoadActiveMachine having filled a list for each of the four types.
    for (const int id : *GetActiveMachine(type)) columns.emplace_back(id, "ID" + std::to_string(id));
    // The entry for the type is created once, before the first row, and the rows then fill it by
    // reference.
    ForEachRow(table, [&, &prices = m_ShopPrices[type]](const Row& row) {
      MachineShopPrice price{.level = row.Int("Level")};
      for (const auto& [id, column] : columns)
        if (row.Has(column)) price.prices[id] = row.Big(column);
      // A second row for a level is an error; emplace leaves the first one in place.
      if (!prices.emplace(price.level, price).second) throw std::runtime_error("the level is there twice");
    });
  }
}

// Searches by type, then level, then machine id. A miss at any step gives a default BigNumber
// instead of a failure, for instance when the row had no column for that machine.
BigNumber GameData::GetShopPrice(int id, int level, PartType type) const {
  const auto* levels = Entry(m_ShopPrices, type);
  const MachineShopPrice* prices = levels ? Entry(*levels, level) : nullptr;
  const BigNumber* price = prices ? Entry(prices->prices, id) : nullptr;
  return price ? *price : BigNumber();
}

// Drones have no table here, so the lookups below find nothing for them and the callers' fallback
// values apply.
void GameData::LoadUnlockCondition() {
  m_UnlockConditions.clear();
  for (const auto& [type, table] : {std::pair{PartType::MAIN, "UnlockMainShipPrice"},
                                    {PartType::SUB, "UnlockSubShipPrice"},
                                    {PartType::COREPOWER, "UnlockCorePowerPrice"}})
    ForEachRow(table, [&list = m_UnlockConditions[type]](const Row& row) {
      // CurrencyType is cast as it stands, so the column must hold the numeric values of
      // CURRENCY_UNIT. The Level_ columns supply the fourteen star demands of the milestones.
      list.push_back({.id = row.Int("ID"),
                      .goldValue = row.Int("GoldPrice"),
                      .gemValue = row.Int("DiamondPrice"),
                      .unlockPiece = row.Int("UnlockPiece"),
                      .starValue = row.Int("Star"),
                      .starUpgrade = row.Ints<14>("Level_"),
                      .piecePrice = row.Int("PiecePrice"),
                      .currencyType = static_cast<CURRENCY_UNIT>(row.Int("CurrencyType")),
                      .requiredType = row.Int("RequireType"),
                      .requiredEnergyStone = row.Int("ES")});
    });
}

const UnlockCondition* GameData::GetUnlockCondition(int id, PartType type) const {
  const auto* list = Entry(m_UnlockConditions, type);
  return list ? Find(*list, id) : nullptr;
}

// Takes the id as a position counted from 1 and does not look at the ID column, unlike
// GetUnlockCondition. Both agree only where the rows are numbered 1, 2, 3 without gaps; an id such
// as 101 is out of range in a shorter list. The bounds check has to come before the subtraction.
const UnlockCondition* GameData::UnlockAt(int id, PartType type) const {
  const auto* list = Entry(m_UnlockConditions, type);
  return list && id >= 1 && size_t(id) <= list->size() ? &(*list)[id - 1] : nullptr;
}

int GameData::GetPiecePrice(int id, PartType type) const {
  const UnlockCondition* condition = GetUnlockCondition(id, type);
  // Without a condition row, as for drones, a piece costs 5000.
  return condition ? condition->piecePrice : 5000;
}

// The type is not asked for, so a main ship and a sub ship with the same id share a range. Ids not
// listed give 0 and 0.
std::array<int, 2> GameData::GetMinMaxPieceByID(int id) {
  if (id == 1 || id == 2) return {4, 6};
  if (id >= 3 && id <= 6) return {3, 6};
  if (id == 7) return {2, 5};
  if (id == 8 || id == 101) return {1, 4};
  return {0, 0};
}

int GameData::GetPernamentSelectPrice(int id, PartType type) const {
  const UnlockCondition* condition = GetUnlockCondition(id, type);
  // Two thirds of the gem price, rounded down. Multiplying first keeps the precision: 50 gives 100
  // / 3 = 33, while dividing first would give 32.
  return condition ? 2 * condition->gemValue / 3 : 0;
}

void GameData::LoadLevelConditions() {
  m_LevelConditions.clear();
  ForEachRow("RequireDevicePower", [this](const Row& row) {
    const LevelCondition condition{row.Int("Level"), row.Int("Main"), row.Int("Sub")};
    // Levels are unique keys; a repeated one throws and the first row stays in the map.
    if (!m_LevelConditions.emplace(condition.level, condition).second)
      throw std::runtime_error("the level is there twice");
  });
}

const LevelCondition* GameData::GetLevelCondition(int level) const { return Entry(m_LevelConditions, level); }

// Chooses its source as GetUpgradeInfomation does: cores from their part, ships from their
// character row, a fixed text for other types, and an empty text for an unknown id.
const std::string& GameData::GetMachineTitle(PartType type, int id) const {
  static const std::string other = "Main Ship", none;
  if (type == PartType::COREPOWER) {
    const PartInfo* core = GetPartInfo(id, type);
    return core ? core->GetName() : none;
  }
  if (type != PartType::MAIN && type != PartType::SUB) return other;
  const CharacterInfo* ship = type == PartType::MAIN ? GetFighterInfo(id) : GetSubFighter(id);
  return ship ? ship->GetName() : none;
}

std::shared_ptr<MachinePart> GameData::GetFreshMachinePart(int id, int level, PartType type) const {
  // The cap of 40 repeats the maxLevel of rank A in LoadMachineRankConfig, so the two have to be
  // changed together.
  return MakePart(id, level, 40, level_rank_A, type);
}
std::shared_ptr<MachinePart> GameData::GetSuperMachinePart(int id, PartType type) const {
  return MakePart(id, 40, 40, level_rank_S, type);
}
std::shared_ptr<MachinePart> GameData::CreateNewDrone(int id) const {
  // A drone's cap of 5 is its own and does not come from the rank table.
  return MakePart(id, 1, 5, level_rank_A, PartType::DRONE);
}

// What rank and experience add to a machine, in percent.
static float RankAndExpBonus(const GameData& data, int rank, int64_t exp) {
  // The comparison below needs the rank constants to rise from A to L. For rank SSS the steps are
  // 0 + 100 + 50 + 50 = 200; an EXP level with a damage of 30 makes it 230. If no EXP level is
  // found, only the rank counts.
  int bonus = 0;
  for (const int step : {level_rank_A, level_rank_S, level_rank_SS, level_rank_SSS, level_rank_L})
    if (step <= rank) bonus += data.GetRankChangedValue(step);
  const ExpInfo* info = data.GetExpInfoByExp(exp);
  return float(bonus) + (info ? info->m_LevelDamage : 0);
}

BigNumber GameData::GetAttackMainShipPoint(int id, int level, int rank, int64_t exp) const {
  const CharacterInfo* ship = GetFighterInfo(id);
  // Only the first weapon counts towards combat power. The empty check has to come before the
  // index.
  const PartInfo* weapon = ship && !ship->weapons.empty() ? GetPartInfo(ship->weapons[0], PartType::MAIN) : nullptr;
  const PowerInfo* power = GetPowerInfo(level);
  // A weapon that was found proves that the ship exists, so ship is not checked again. Level 0 has
  // no power even if the table has a row for it.
  if (level == 0 || !weapon || !power) return 0;

  // The calculation stays in BigNumber up to the result, so it is not bound to the range of int as
  // the other machines' points are.
  const BigNumber damage = power->mainDamage;
  BigNumber base = weapon->increaseDamage * float(level) + float(weapon->damage);
  // On top of the normal growth, levels 81 to 100 add the SSS increase and levels 101 to 140 the L
  // increase. The caps of 20 and 40 stop each band at its end: level 110 gets 20 SSS steps and 10
  // L steps.
  if (level > 80) base += weapon->SSS_IncreaseDamage * float(std::min(level - 80, 20));
  if (level > 100) base += weapon->L_IncreaseDamge * float(std::min(level - 100, 40));
  // The weapon's damage is a percentage of the level's power, hence the division by 100.
  const BigNumber dps = BigNumber(ShotsPerSecond(*weapon, level)) * base / 100;
  const BigNumber cards = CardSum({5, 8, 9, 10});
  const float powers =
      PowerSum({AbilityType::ALL_DAMAGE, AbilityType::MAIN_SHIP_DAMAGE, AbilityType::ABILITY_DAMAGE}) + ComboSum();
  // Cards raise the damage first; rank, EXP, abilities and combos are then added together and
  // applied once, so they do not multiply each other. With damage 1000, cards 10, dps 3, power
  // rate 1 and bonuses of 150, it is 1100 * 3 * 250 / 100 = 8250.
  return (damage + damage * cards / 100) * dps * ship->powerRate * (RankAndExpBonus(*this, rank, exp) + powers + 100) /
         100;
}

// Follows the main ship's steps with the sub ship's own card and ability, but in float and without
// the extra growth above level 80. The result must fit an int.
int GameData::GetAttackSubShipPoint(int id, int level, int rank, int64_t exp) const {
  const CharacterInfo* ship = GetSubFighter(id);
  const PartInfo* weapon = ship && !ship->weapons.empty() ? GetPartInfo(ship->weapons[0], PartType::MAIN) : nullptr;
  const PowerInfo* power = GetPowerInfo(level);
  if (level == 0 || !weapon || !power) return 0;

  // The sub damage of the level counts twice, before any bonus.
  const float sub = 2 * float(power->subDamage);
  const float powers =
      PowerSum({AbilityType::ALL_DAMAGE, AbilityType::SUB_SHIP_DAMAGE, AbilityType::ABILITY_DAMAGE}) + ComboSum();
  // The card bonus is cut to a whole number first, then the product. With sub 110, cards 15 and a
  // rate of 1.5, it is 16.5 cut to 16, then 126 * 1.5 = 189. Moving a cut changes the points shown
  // for a machine.
  const float x = std::trunc(DamageRate(*weapon, level) * (sub + std::trunc(CardSum({6, 8, 9, 10}) * sub / 100)));
  return int(ship->powerRate * x * (RankAndExpBonus(*this, rank, exp) + powers + 100) / 100);
}

int GameData::GetPowerCorePoint(int id, int level, int rank, int64_t exp) const {
  const PartInfo* core = GetPartInfo(id, PartType::COREPOWER);
  const PowerInfo* power = GetPowerInfo(level);
  if (level == 0 || !core || !power) return 0;
  const float hp = float(power->hp);
  // A core is rated by hit points, not by damage, and combos do not count. With 250 HP, a card
  // value of 5, rank S, power rate 1 and no other bonus, it is (250 + 12) * 200 / 100 = 524.
  return int(core->powerRate * (hp + std::trunc(CardSum({7}) * hp / 100)) *
             (RankAndExpBonus(*this, rank, exp) + PowerSum({AbilityType::HP, AbilityType::ARMOR_UP}) + 100) / 100);
}

// A drone's points depend on its weapon and level alone: no rank, EXP, cards or abilities. It
// draws on the main damage of the level, not on the Pet column.
int GameData::GetAttackDronePoint(int id, int level) const {
  const CharacterInfo* drone = GetPetInfoByID(id);
  const PartInfo* weapon = drone && !drone->weapons.empty() ? GetPartInfo(drone->weapons[0], PartType::MAIN) : nullptr;
  const PowerInfo* power = GetPowerInfo(level);
  if (level == 0 || !weapon || !power) return 0;
  return int(drone->powerRate * std::trunc(DamageRate(*weapon, level) * float(power->mainDamage)));
}

// The parts' own formulas differ in scale and inputs, so points are comparable within one type.
// Drones ignore rank and exp, and a type without a formula gives 1, not 0.
BigNumber GameData::GetMachinePowerPoint(int id, int level, int rank, int64_t exp, PartType type) const {
  switch (type) {
    case PartType::MAIN: return GetAttackMainShipPoint(id, level, rank, exp);
    case PartType::SUB: return GetAttackSubShipPoint(id, level, rank, exp);
    case PartType::COREPOWER: return GetPowerCorePoint(id, level, rank, exp);
    case PartType::DRONE: return GetAttackDronePoint(id, level);
    default: return 1;
  }
}

// Packages are asked for only for ids 1 to 8 of ships and 1 to 4 of cores; special ids such as 101
// and all drones give null. Main ship 1 breaks the naming pattern with the ending 1_10.
IAPPackage* GameData::GetUpgradeRankIAPPackage(int id, PartType type) const {
  const std::string number = std::to_string(id), prefix = "com.quillor.iap.piece.";
  if (type == PartType::MAIN && id >= 1 && id <= 8)
    return GetIAPPackageByProductID(prefix + "mainship.pack" + (id == 1 ? "1_10" : number));
  if (type == PartType::SUB && id >= 1 && id <= 8) return GetIAPPackageByProductID(prefix + "subship.pack" + number);
  if (type == PartType::COREPOWER && id >= 1 && id <= 4) return GetIAPPackageByProductID(prefix + "core.pack" + number);
  return nullptr;
}

IAPPackage* GameData::GetMachineSalePackage(int id, PartType type) const {
  const auto* packs = Entry(m_MachineSalePackages, type);
  const auto* pack = packs ? Entry(*packs, id) : nullptr;
  // The catalogue keeps ownership; the caller gets a bare pointer and must not delete it.
  return pack ? pack->get() : nullptr;
}

const GameData::IDs* GameData::GetActiveSales(PartType type) const { return Entry(m_ActiveSales, type); }

int GameData::GetRandomSale(PartType type, const IDs& excepts) const {
  const IDs* onSale = GetActiveSales(type);
  if (!onSale) return 0;
  // Works on a copy, since the exceptions hold for this draw only and the shared list must stay
  // whole.
  IDs ids = *onSale;
  std::erase_if(ids, [&excepts](int id) { return std::ranges::find(excepts, id) != excepts.end(); });
  // 0 means that nothing is left to offer, so it cannot serve as a machine id. The empty check has
  // to precede the draw, which would have no valid index.
  return ids.empty() ? 0 : ids[RandomInt(0, int(ids.size()))];
}

// The spins needed to complete one level, not a running total: 25, 50, 150, 200 and so on, so
// level 3 is complete after 225 spins in all.
int GameData::GetNextTargetSpinByLevel(int level) { return level == 1 ? 25 : level == 2 ? 50 : 50 * level; }

// The wheel's completed levels, and the spins since the last of them.
static std::pair<int, int> SpinsDone(int total) {
  // Pays off one level after another. A total of 100 loses 25, then 50, and the 25 left do not
  // reach 150, which gives 2 levels and 25 spins. Counting from level 1 keeps every target above
  // 0, so the loop ends.
  int levels = 0;
  while (total >= GameData::GetNextTargetSpinByLevel(levels + 1)) total -= GameData::GetNextTargetSpinByLevel(++levels);
  return {levels, total};
}

// The level being worked on, counted from 1: 100 spins give 3, and 0 spins give 1. A negative
// total gives 0.
int GameData::GetSpinLevel(int totalSpined) { return totalSpined < 0 ? 0 : 1 + SpinsDone(totalSpined).first; }

float GameData::GetSpinProgress(int totalSpined) {
  const auto [levels, rest] = SpinsDone(totalSpined);
  // The rest is below the next target, so for totals from 0 on the result stays below 1: 100 spins
  // give 25 / 150, about 0.17.
  return float(rest) / float(GetNextTargetSpinByLevel(levels + 1));
}

std::string GameData::GetSpinProgressString(int totalSpined) {
  const auto [levels, rest] = SpinsDone(totalSpined);
  return std::to_string(rest) + "/" + std::to_string(GetNextTargetSpinByLevel(levels + 1));
}

// The total of the steps from 0 up to level - 1: level 12 costs 10 * 5000 + 2 * 10000 = 70000.
// Level 0 or less costs nothing.
BigNumber GameData::GetSpinCost(int level) {
  int cost = 0;
  for (int i = 0; i < level; ++i) cost += GetIncreaseSpinCost(i);
  return cost;
}

// The price of a single step, by its index from 0; a band's upper bound belongs to the next band,
// so step 10 already costs 10000.
int GameData::GetIncreaseSpinCost(int level) {
  return level < 10 ? 5000 : level < 20 ? 10000 : level < 30 ? 15000 : level < 50 ? 20000 : level < 75 ? 30000 : 50000;
}

// Rounds an amount down to a coarse step, so that many amounts share one value. Exactly 25000
// still gives 10000, and everything above 100000000 gives 100000000.
int GameData::GetGoldProperty(const BigNumber& gold) {
  static constexpr int kRanges[] = {10000,  25000,  50000,   75000,   100000,  150000,   200000,   300000,   400000,
                                    500000, 750000, 1000000, 2000000, 5000000, 10000000, 50000000, 100000000};
  return LastExceeded(kRanges, gold);
}

// 25 gems or fewer give 0, and 26 give 25. The list has to stay sorted for LastExceeded.
int GameData::GetGemProperty(int gem) {
  static constexpr int kRanges[] = {25,   50,   75,   100,  150,   200,   300,    400,    500,    750,    1000,
                                    1500, 2000, 3000, 5000, 10000, 50000, 100000, 200000, 500000, 1000000};
  return LastExceeded(kRanges, gem);
}

// Has the same steps as the gems up to 10000, where it ends; larger amounts share that value.
int GameData::GetGoldenTicketProperty(int tickets) {
  static constexpr int kRanges[] = {25, 50, 75, 100, 150, 200, 300, 400, 500, 750, 1000, 1500, 2000, 3000, 5000, 10000};
  return LastExceeded(kRanges, tickets);
}

// 75 gold make one diamond, and the result is never below 1: 7500 gold give 100, while 30 or even
// 0 give 1.
BigNumber GameData::ConvertGoldToDiamond(const BigNumber& gold) { return (gold / 75).max(1); }

CURRENCY_CHANNEL GameData::GetCurrencyChannelFromPackageSource(PACK_SOURCE source) {
  switch (source) {
    case PACK_SOURCE::VIP: return CURRENCY_CHANNEL::VIP;
    case PACK_SOURCE::SPIN: return CURRENCY_CHANNEL::SPIN;
    case PACK_SOURCE::BOX: return CURRENCY_CHANNEL::BOX;
    case PACK_SOURCE::DAILY_MISSION: return CURRENCY_CHANNEL::DAILY_MISSION;
    case PACK_SOURCE::IAP_PACKAGE: return CURRENCY_CHANNEL::IAP;
    // Sources without a channel of their own are reported as NONE, so a new PACK_SOURCE needs a
    // case here to be told apart.
    default: return CURRENCY_CHANNEL::NONE;
  }
}

CONSUME_CHANNEL GameData::GetConsumeChannelFromShopItem(PartType type) {
  switch (type) {
    case PartType::MAIN: return CONSUME_CHANNEL::UPGRADE_MAINSHIP;
    case PartType::SUB: return CONSUME_CHANNEL::UPGRADE_SUBSHIP;
    case PartType::COREPOWER: return CONSUME_CHANNEL::UPGRADE_COREPOWER;
    // Drones end up here as well, since they have no upgrade channel of their own.
    default: return CONSUME_CHANNEL::NONE;
  }
}
