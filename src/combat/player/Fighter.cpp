// What the ship is made of, and what that is worth.

#include "combat/player/Fighter.h"

#include "combat/player/CorePart.h"
#include "combat/player/ElectricCore.h"
#include "combat/player/Hud.h"
#include "combat/player/Pet.h"
#include "combat/player/SatellitePart.h"
#include "combat/player/ShipImages.h"
#include "combat/player/SubPart.h"
#include "combat/player/WeaponMainShip.h"
#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "core/ToInt.h"
#include "data/BuffInfo.h"
#include "data/GameData.h"
#include "data/LevelRecords.h"
#include "engine/Animator.h"
#include "engine/Register.h"
#include "engine/Visuals.h"
#include "game/EditorManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"
#include "profile/PlayerWallet.h"
#include "ui/play/PanelIngame.h"

// Turns the machines, cards and device powers a ship is built from into its guns, hit points,
// damage, armour and looks. InitData stores the owned machines in m_Machines, where the lookups by
// id find them, and the ids and levels in use in two arrays with the same slot order.
// InitFighterPower works the totals out from these. InitAbilityPowers has to come after it,
// because InitFighterPower resets m_HpFactor and m_BaseIncreaseDamage, and ShareDamageWithWingmen
// comes after both. RecountBaseFighterPower later derives hit points and damage afresh from the
// same sources and the current booster.
REGISTER(Fighter)

namespace {

// The guns of each ship, by their place among all guns of the template. The first is the ship's main gun.
struct GunRow {
  // The numbers in guns are places in m_MainShipWeapons, so changing the order of that list on the
  // template means changing this table too. -1 stands for no second gun.
  int ship;
  std::array<int, 2> guns;
};
constexpr GunRow kGuns[] = {{1, {0, -1}}, {2, {1, -1}}, {3, {2, 8}},   {4, {3, -1}},    {5, {4, -1}},
                            {6, {5, -1}}, {7, {6, 7}},  {8, {10, 11}}, {101, {12, 13}}, {352, {14, 15}}};

// GetMainRankBonus knows only the ranks listed here; a ship of another rank gets no bonus at all.
constexpr int kRanks[] = {level_rank_A, level_rank_S, level_rank_SS, level_rank_SSS, level_rank_L};

// Main ship, sub ship and power core stand side by side in every list of the ship.
std::optional<size_t> SlotOf(PartType type) {
  // The value of the enumerator is the index, so MAIN, SUB and COREPOWER must stay the first three
  // of PartType. Other types have no slot, and callers have to handle the empty result.
  return type <= PartType::COREPOWER ? std::optional(size_t(type)) : std::nullopt;
}

}

// Both are defined here because the header only declares AbilityPower, and a vector of it can't be
// destroyed while the type is incomplete.
Fighter::Fighter() = default;
Fighter::~Fighter() = default;

void Fighter::Created() {
  Character::Created();
  // Set after Character::Created, so that the base set-up can't overwrite them.
  m_TargetType = ::IngameType::ENEMY;
  IsAI = false;
  EventManager::StartListening("ActivePet4Guard", this, &Fighter::ActivePet4Guard);
  EventManager::StartListening("DeactivePet4Guard", this, &Fighter::DeactivePet4Guard);
  EventManager::StartListening("UpdateArmorBar", this, &Fighter::UpdateArmorStatus);
  EventManager::StartListening("UpdateEditor", this, &Fighter::UpdateSubShipEditor);
}

void Fighter::UpdateSubShipEditor() {
  if (m_SubPart) m_SubPart->ActiveFighter(EditorManager::Instance()->IsActiveSubship());
}

// Built anew on each call and without the empty places, so callers needn't check for null. Don't
// keep the pointers: the sub machine can be changed in flight.
std::vector<Character*> Fighter::Wingmen() const {
  std::vector<Character*> wingmen;
  if (m_SubPart)
    for (const Ref<Character>& wingman : m_SubPart->GetSubFighter())
      if (wingman) wingmen.push_back(wingman.Get());
  return wingmen;
}

// The cast drops empty references as well as parts that are not a WeaponMainShip, so the result
// can be shorter than m_MainParts.
std::vector<WeaponMainShip*> Fighter::MainGuns() const {
  std::vector<WeaponMainShip*> guns;
  for (const Ref<MainPart>& part : m_MainParts)
    if (auto* gun = dynamic_cast<WeaponMainShip*>(part.Get())) guns.push_back(gun);
  return guns;
}

void Fighter::InitCharacterInfo(const CharacterInfo* info) {
  Character::InitCharacterInfo(info);
  SetCollider(0.4);
  // Without info the id is 0, which has no row in kGuns, so the ship ends up with all its guns
  // switched off.
  UpdateWeapon(info ? info->id : 0);
}

// Switches every gun off before it looks up the row, so nothing of the previous ship keeps firing.
// Ship 3, for example, gets guns 2 and 8, with gun 2 as the current weapon. An id without a row
// leaves m_MainParts empty and the current weapon null, which the other methods have to expect.
void Fighter::UpdateWeapon(int characterID) {
  for (const Ref<WeaponMainShip>& gun : m_MainShipWeapons)
    if (gun) gun->SetActive(false);
  m_MainParts.clear();
  m_CurrentMainShipWeapon = nullptr;
  const auto row = std::ranges::find(kGuns, characterID, &GunRow::ship);
  if (row == std::end(kGuns)) return;
  for (const int gun : row->guns) {
    // Skips the -1 of ships with one gun, and places that the template doesn't fill.
    if (gun < 0 || gun >= int(m_MainShipWeapons.size()) || !m_MainShipWeapons[size_t(gun)]) continue;
    m_MainParts.emplace_back(m_MainShipWeapons[size_t(gun)].Get());
    m_MainParts.back()->SetActive(true);
  }
  if (!m_MainParts.empty()) m_CurrentMainShipWeapon = dynamic_cast<WeaponMainShip*>(m_MainParts.front().Get());
}

// One entry for each weapon id of the ship, in the order of the ids. Without character info the
// list is empty.
Character::PartInfos Fighter::GetWeaponRows() const {
  PartInfos rows;
  if (m_CharacterInfo)
    for (const int id : m_CharacterInfo->weapons) rows.push_back(Catalogue().GetPartInfo(id, PartType::MAIN));
  return rows;
}

// Replaces m_Machines, so pointers that GetMachineByID gave before are no longer valid.
void Fighter::InitData(FighterParts parts) {
  m_CharacterInfo = parts.info;
  m_UsingPartIDs = parts.ids;
  m_CurrentPartLevels = parts.levels;
  m_Machines = {Fit(parts.mains, PartType::MAIN, parts.skills), Fit(parts.subs, PartType::SUB, parts.skills),
                Fit(parts.cores, PartType::COREPOWER, parts.skills)};
  m_AbilityPowers = std::move(parts.abilityPowers);
  m_Cards = std::move(parts.cards);
  // Comes last because it looks for the electric core in m_Machines and calls GetHPs, which also
  // reads the levels and the cards.
  InitSpecialAbility();
}

// The machines that the catalogue knows, each with those of its first three skills that the player owns.
std::vector<MachinePartData> Fighter::Fit(const PartList& parts, PartType type,
                                          const std::vector<std::shared_ptr<Skill>>& skills) const {
  const GameData& data = Catalogue();
  std::vector<MachinePartData> machines;
  for (const std::shared_ptr<MachinePart>& part : parts) {
    if (!part) continue;
    const std::vector<int>* skillIDs = nullptr;
    // Power cores keep their skill ids in the part table, ships and sub ships in their character
    // rows. A machine without a row leaves skillIDs null and is dropped.
    if (type == PartType::COREPOWER) {
      if (const PartInfo* row = data.GetPartInfo(part->id, type)) skillIDs = &row->skillIDs;
    } else if (const CharacterInfo* row =
                   type == PartType::MAIN ? data.GetFighterInfo(part->id) : data.GetSubFighter(part->id)) {
      skillIDs = &row->skillIDs;
    }
    if (!skillIDs) continue;
    // A skill keeps its place in the row: if the player owns only the second one, owned[0] stays
    // null and owned[1] holds it. skill_1 can therefore be null on a machine that is on board.
    std::array<std::shared_ptr<Skill>, 3> owned;
    for (size_t i = 0; i < std::min(owned.size(), skillIDs->size()); ++i) {
      const auto skill = std::ranges::find_if(
          skills, [id = (*skillIDs)[i]](const std::shared_ptr<Skill>& one) { return one && one->id == id; });
      if (skill != skills.end()) owned[i] = *skill;
    }
    machines.emplace_back().Init(part->id, part, owned[0], owned[1], owned[2]);
  }
  return machines;
}

// The electric core is on board whenever the player owns it, so that a swap during the level finds it.
void Fighter::InitSpecialAbility() {
  const MachinePartData* electric = GetMachineByID(kElectricCore, PartType::COREPOWER);
  // The check for an existing core lets InitData run again without putting a second one on the
  // ship.
  if (!electric || !m_CorePart || m_CorePart->m_ElectricCore) return;
  Object* object = m_ElectricCorePrefab.Make(GetObject());
  ElectricCore* core = object ? object->Get<ElectricCore>() : nullptr;
  if (!core) return;
  object->SetLocalPosition({});
  object->SetLocalScale(1);
  m_CorePart->m_ElectricCore = core;
  core->ActiveArmor(true);
  // These are first values, for a core that may not be in use. With 1000 hit points and a skill
  // value of 0.4 the ball comes back after 1000 damage and deals 200. SetupArmorInfo replaces both
  // numbers once the core is used.
  const int hp = GetHPs();
  if (electric->skill_1) core->SetupElectricBall(hp, ToInt(electric->skill_1->currentValue * hp * 0.5));
}

void Fighter::InitWeaponPart(const PartInfos& partInfos, int level) {
  Character::InitWeaponPart(partInfos, level);
  ColorShots();
  UpdateTail();
}

void Fighter::UpdateWeaponPart(const PartInfos& partInfos, int level) {
  Character::UpdateWeaponPart(partInfos, level);
  ColorShots();
  UpdateTail();
}

void Fighter::ColorShots() {
  if (m_MainParts.empty()) return;
  // Uses the level stored for the slot, not the one passed to InitWeaponPart, so the stored level
  // must be up to date first. Levels 1 to 9 give milestone 1, level 10 gives 2, level 25 gives 3.
  const int milestone = GetCurrentPartLevel(PartType::MAIN) / 10 + 1;
  m_MainParts.front()->SetBulletExplodeEffectColor(
      static_cast<BulletExplosionColor>(GameData::GetPlayerExplosionColorType(milestone)));
}

void Fighter::InitShieldPart(int id, int level, int rank, double value1, double value2) {
  Character::InitShieldPart(id, level, rank, value1, value2);
  // GetHPs reads this rank, so the hit points are right only after the core has been set.
  m_CurrentCoreRank = rank;
}

void Fighter::InitSubPart(int id, int level, int rank, double value1, double value2) {
  Character::InitSubPart(id, level, rank, value1, value2);
  m_CurrentSubRank = rank;
}

void Fighter::InitMagnetRange(double range) {
  // The 1.5 is added to whatever range is given, so a range of 0 still leaves a collider of radius
  // 1.5.
  if (m_MagnetCollider) m_MagnetCollider->Radius = range + 1.5;
}

int Fighter::GetUsingPartID(PartType type) const {
  const auto slot = SlotOf(type);
  return slot ? m_UsingPartIDs[*slot] : 1;
}

int Fighter::GetCurrentPartLevel(PartType type) const {
  const auto slot = SlotOf(type);
  return slot ? m_CurrentPartLevels[*slot] : 1;
}

// The type must be MAIN, SUB or COREPOWER; the slot is dereferenced without a check.
void Fighter::Use(PartType type, int id, int level) {
  const size_t slot = *SlotOf(type);
  m_UsingPartIDs[slot] = id;
  m_CurrentPartLevels[slot] = level;
}

const std::vector<MachinePartData>* Fighter::GetMachines(PartType type) const {
  const auto slot = SlotOf(type);
  return slot ? &m_Machines[*slot] : nullptr;
}

// The pointer leads into m_Machines and stays good only until InitData fills the lists again. Null
// means that the machine isn't on board or that the type has no slot.
const MachinePartData* Fighter::GetMachineByID(int id, PartType type) const {
  const std::vector<MachinePartData>* machines = GetMachines(type);
  if (!machines) return nullptr;
  const auto found = std::ranges::find(*machines, id, &MachinePartData::id);
  return found == machines->end() ? nullptr : &*found;
}

const MachinePart* Fighter::GetMachinePartByID(int id, PartType type) const {
  const MachinePartData* machine = GetMachineByID(id, type);
  return machine ? machine->machinePart.get() : nullptr;
}

int Fighter::GetPartLevelByID(int id, PartType type) const {
  const MachinePart* part = GetMachinePartByID(id, type);
  return part ? part->level : 1;
}

int Fighter::GetRankByID(int id, PartType type) const {
  const MachinePart* part = GetMachinePartByID(id, type);
  return part ? part->rank : 1;
}

// The place is the distance from the start of the list. 0 means either the first machine or one
// that isn't on board, so check with GetMachineByID where the difference matters.
int Fighter::GetIndexOfPart(int id, PartType type) const {
  const MachinePartData* machine = GetMachineByID(id, type);
  return machine ? int(machine - GetMachines(type)->data()) : 0;
}

int Fighter::GetCurrentPartMilestone(PartType type) const {
  // Reads the level from the machine itself, while ColorShots uses the one stored for the slot. A
  // machine that isn't on board counts as level 1.
  return GetPartLevelByID(GetUsingPartID(type), type) / 10 + 1;
}

double Fighter::GetPartValue1(int id, PartType type) const {
  const PartInfo* row = Catalogue().GetPartInfo(id, type);
  // The increase counts from level 1 on, not from level 2: with value1 10, an increase of 2 and
  // level 5 the result is 20. A part that isn't on board is valued at level 1.
  return row ? row->value1 + row->increaseValue1 * GetPartLevelByID(id, type) : 0;
}

double Fighter::GetPartValue2(int id, PartType type) const {
  const PartInfo* row = Catalogue().GetPartInfo(id, type);
  return row ? row->value2 + row->increaseValue2 * GetPartLevelByID(id, type) : 0;
}

// Several cards with the same id add up; 0 if there is none.
double Fighter::GetTotalCardValueByID(int id) const {
  double total = 0;
  for (const std::shared_ptr<Card>& card : m_Cards)
    if (card && card->id == id) total += card->currentValue;
  return total;
}

const Skill* Fighter::GetSkill_1(size_t machine) const {
  // The slot number is cast straight back to a PartType, which relies on the same enumerator order
  // as SlotOf.
  const MachinePartData* inUse = GetMachineByID(m_UsingPartIDs[machine], static_cast<PartType>(machine));
  return inUse ? inUse->skill_1.get() : nullptr;
}

WeaponMainShip* Fighter::GetCurrentMainShipWeapon() { return m_CurrentMainShipWeapon.Get(); }

// Takes the hit points from the level of the core in use and adds the percentages of its rank and
// of the cards with id 7. A core that isn't on board, or a level without a power row, gives 0.
int Fighter::GetHPs() const {
  const GameData& data = Catalogue();
  const int core = GetUsingPartID(PartType::COREPOWER);
  const MachinePart* part = GetMachinePartByID(core, PartType::COREPOWER);
  const PowerInfo* power = part ? data.GetPowerInfo(part->level) : nullptr;
  const int64_t hp = power ? power->hp : 0;
  const int64_t percent = data.GetRankChangedValue(m_CurrentCoreRank) + ToInt(GetTotalCardValueByID(7));
  // Multiplied before it is divided, in 64 bits, since percent times hp can exceed an int. The
  // division drops the fraction: 150 hit points and 15 percent give 2250 / 100 = 22, so 172 in
  // all.
  return ToInt(double(hp + percent * hp / 100));
}

// The small addend makes up for rounding in the product: 100 * 1.15 is 114.99999999999999 as a
// double and would be floored to 114 instead of 115.
BigNumber Fighter::GetFullHP() const { return std::floor(GetHPs() * m_HpFactor + 1e-6); }

void Fighter::InitFighterPower() {
  const GameData& data = Catalogue();
  m_CurrentBooster = m_PreviousBooster = 0;
  m_IsDangerousTime = false;
  m_CurrentMainShipID = m_CharacterInfo ? m_CharacterInfo->id : 0;
  // Must be reset before GetFullHP is called below. The factor is built up again by
  // InitAbilityPowers, so a call in the opposite order would lose it.
  m_HpFactor = 1;
  m_BaseIncreaseDamage = 0;
  const PowerInfo* power = data.GetPowerInfo(GetCurrentPartLevel(PartType::MAIN));
  InitSpecification(GetFullHP(), power ? power->mainDamage : 0, m_CharacterInfo ? m_CharacterInfo->speed : 0,
                    m_CharacterInfo ? m_CharacterInfo->maxSpeed : 0,
                    m_CharacterInfo ? m_CharacterInfo->acceleration : 0, m_Level);
  m_AttackDamageBooster = std::make_shared<BuffInfo>();
  m_AttackDamageBooster->Init(BuffTypeID::DAMAGE, 0, false);
  m_AddedBuffes.push_back(m_AttackDamageBooster);
  if (m_CorePart) m_CorePart->OnExecutePowerCore();
  UpdateShieldAuraColor();
  Hud<&PanelIngame::UpdateBoosterBar>(0);
  if (Hub().IsInDebugMode() && m_Collider) m_Collider->SetEnabled(false);
  UpdateWings();

  // Reset before AddCardBonuses, which counts up in it what the wingmen receive at once.
  m_SharedWingmanDamage = 0;
  AddCardBonuses();
  // GetMainRankBonus in the next step and InitSatellite further down both read this rank.
  m_CurrentMainRank = GetRankByID(m_CurrentMainShipID, PartType::MAIN);
  AddBaseIncreaseDamage(GetMainRankBonus());
  if (Hub().IsUsingPreBooster(PreBoosterType::MAGNET))
    if (Object* magnet = SpriteManager::m_MagnetSpinePrefab.Make(GetObject())) magnet->SetLocalPosition({-1, 0.7});
  // InitSpecialAbility shows the armour for an electric core that is merely owned, so it has to be
  // switched off again here when another core is in use.
  if (GetUsingPartID(PartType::COREPOWER) == kElectricCore) {
    SetupArmorInfo();
  } else {
    Hud<&PanelIngame::ShowArmorBar>(false);
    if (m_CorePart && m_CorePart->m_ElectricCore) m_CorePart->m_ElectricCore->Deactive();
  }
  AddSkillAndExperienceBonuses();
  AddDeviceCombos();
  if (Hub().IsUsingPreBooster(PreBoosterType::DOUBLE_COIN)) AddAdditionEarningGoldRate(100);
  if (MyWallet().IsHasDoubleGoldEver()) AddAdditionEarningGoldRate(100);
  AddAdditionEarningGoldRate(GetTotalCardValueByID(3));
  InitSatellite();
  if (IsMainPlayer) Hud<&PanelIngame::UpdateUltimate>(m_CurrentMainShipID, m_CurrentMainRank);
  EventManager::TriggerEvent("UpdateSkillButton");
}

// For wingmen this raises only the ship's own account of their bonus. Those already flying get
// their share through AddIncreaseDamageForSubShipDirect or ShareDamageWithWingmen.
void Fighter::AddDamage(int percent, bool isForWingmen) {
  AddBaseIncreaseDamage(percent);
  if (isForWingmen) AddIncreaseSubShipDamage(percent);
}

void Fighter::AddIncreaseDamageForSubShipDirect(int percent) {
  for (Character* wingman : Wingmen()) wingman->AddIncreaseDamage(percent);
}

void Fighter::AddCardBonuses() {
  AddBaseIncreaseDamage(ToInt(GetTotalCardValueByID(5)));
  AddIncreaseSubShipDamage(ToInt(GetTotalCardValueByID(6)));
  // These cards raise the ship, the account for wingmen and the wingmen now flying. The amount is
  // noted in m_SharedWingmanDamage so that ShareDamageWithWingmen doesn't hand it out twice. Card
  // 6 above goes to the account only and is left for that later call.
  for (const int card : {8, 9, 10}) {
    const int amount = ToInt(GetTotalCardValueByID(card));
    AddDamage(amount, true);
    AddIncreaseDamageForSubShipDirect(amount);
    m_SharedWingmanDamage += amount;
  }
}

// The ranks up to the ship's own add up; the first one is where everybody starts.
int Fighter::GetMainRankBonus() const {
  // Without this check a rank that isn't in the list would still collect the bonuses of all listed
  // ranks below it.
  if (std::ranges::find(kRanks, m_CurrentMainRank) == std::end(kRanks)) return 0;
  int bonus = 0;
  for (const int rank : kRanks)
    if (rank != level_rank_A && rank <= m_CurrentMainRank) bonus += Catalogue().GetRankChangedValue(rank);
  return bonus;
}

int Fighter::GetSSValue(int id, PartType type) const {
  const MachinePart* part = GetMachinePartByID(id, type);
  return part ? part->GetSSSkillValue() : 0;
}

int Fighter::GetExperienceDamage(int id) const {
  // The experience comes from the player's profile, by id, whereas GetSSValue reads the machine on
  // board.
  const int64_t exp = MyMachines().GetPartEXPs(id, PartType::MAIN);
  const ExpInfo* info = GameManager::GameData().GetExpInfoByExp(exp);
  return info ? ToInt(info->m_LevelDamage) : 0;
}

int Fighter::GetSkillDamageOfWingmen() const {
  return GetSSValue(m_CurrentMainShipID, PartType::MAIN) +
         GetSSValue(GetUsingPartID(PartType::COREPOWER), PartType::COREPOWER);
}

// The main ship's skill value goes to the wingmen, the sub ship's to the ship itself, and the
// core's to both. With 10 for the main ship, 8 for the sub ship, 5 for the core and 3 from
// experience, the wingmen get 15 and the ship 16.
void Fighter::AddSkillAndExperienceBonuses() {
  AddIncreaseDamageForSubShipDirect(GetSkillDamageOfWingmen());
  AddBaseIncreaseDamage(GetSSValue(GetUsingPartID(PartType::SUB), PartType::SUB) +
                        GetSSValue(GetUsingPartID(PartType::COREPOWER), PartType::COREPOWER) +
                        GetExperienceDamage(m_CurrentMainShipID));
}

// A combo needs five devices of exactly its rarity: four epic and one legendary give nothing.
// Combos are checked separately, so five rare and five epic devices give 20 and then 50.
void Fighter::AddDeviceCombos() {
  constexpr std::pair<Rarity, int> kCombos[] = {{Rarity::Rare, 20}, {Rarity::Epic, 50}, {Rarity::Legendary, 100}};
  for (const auto& [rarity, bonus] : kCombos)
    if (std::ranges::count_if(m_DeviceItems,
                              [rarity](const auto& device) { return device && device->GetRarity() == rarity; }) >= 5)
      AddDamage(bonus, true);
}

void Fighter::InitAbilityPowers() {
  for (const AbilityPower& power : m_AbilityPowers) ExecuteAbilityPower(power);
}

void Fighter::ExecuteAbilityPower(const AbilityPower& power) {
  const double value = power.GetValue();
  const int whole = ToInt(value);
  // Percentages that are kept as whole numbers take the rounded value, the others the exact one. A
  // type without a case has no effect.
  switch (power.abilityType) {
    case AbilityType::ALL_DAMAGE: return AddDamage(whole, true);
    case AbilityType::MAIN_SHIP_DAMAGE: return AddDamage(whole, false);
    case AbilityType::SUB_SHIP_DAMAGE: return AddIncreaseSubShipDamage(whole);
    // Several of these multiply: 10 and 20 percent make a factor of 1.1 * 1.2 = 1.32, not 1.3.
    case AbilityType::HP:
      m_HpFactor *= 1 + whole / 100.0; // outlives every recount of the ship's power
      return AddPermanentPercentHp(whole);
    case AbilityType::REDUCE_INCOMING_DAMAGE: return AddBaseReduceTakenDamage(whole);
    case AbilityType::ABILITY_COOLDOWN: return AddReduceCooldownTimeRate(value);
    case AbilityType::SHIP_SPEED: return AddIncreaseSpeed(value);
    case AbilityType::ABILITY_DAMAGE: return AddAdditionAbilityPower(value);
    case AbilityType::SS_DURATION: return AddBaseIncreaseSuperTime(value);
    case AbilityType::DAMAGE_FROM_BOOSTER: return AddBaseDamageFromBoosterRate(value);
    case AbilityType::EARNING_GOLD: return AddAdditionEarningGoldRate(value);
    case AbilityType::BOSS_DAMAGE: return AddBaseBossDamage(value);
    case AbilityType::CREEP_DAMAGE: return AddBaseCreepDamage(value);
    case AbilityType::CRITICAL: return AddCritChance(whole);
    case AbilityType::CRITICAL_DAMAGE: return AddCritDamage(value);
    case AbilityType::INVULNERABLE_SS: IsInvulnerableSuper = true; return;
    case AbilityType::DODGE: return AddBaseBlockChance(whole);
    case AbilityType::PVP_DAMAGE: return;
    case AbilityType::MAX_BOOSTER:
      AddMaxNormalBooster(3);
      AddMaxSuperBooster(3);
      return;
    case AbilityType::AUTO_SHIELD: IsHasLastChanceShield = true; return;
    case AbilityType::ARMOR_UP: return AddPermanentPercentArmor(value);
  }
}

// Gives the wingmen now flying what they still lack: with a bonus of 37 of which 12 were given at
// once, they get 25. m_SharedWingmanDamage isn't moved on, so a second call would give the same 25
// again.
void Fighter::ShareDamageWithWingmen() {
  AddIncreaseDamageForSubShipDirect(ToInt(m_IncreaseSubShipDamage) - m_SharedWingmanDamage);
}

// Returns only the extra damage, 4 percent for each booster step, raised by the booster rate. For
// damage 100, booster 5 and a rate of 50 that is 20 + 10 = 30. A negative rate counts as 0.
BigNumber Fighter::GetDamageFromBooster(const BigNumber& damage) const {
  const BigNumber bonus = damage * (m_CurrentBooster * 4 / 100.0);
  return bonus + bonus * (std::max(m_BaseDamageFromBoosterRate, 0.0) / 100);
}

void Fighter::RecountBaseFighterPower() {
  const PowerInfo* power = Catalogue().GetPowerInfo(GetCurrentPartLevel(PartType::MAIN));
  const BigNumber damage = power ? power->mainDamage : 0;
  m_BaseMaxHp = GetFullHP();
  // Starts from the table value again instead of the present damage, so repeated recounts don't
  // pile the booster bonus up.
  m_BaseDamage = m_Damage = damage + GetDamageFromBooster(damage);
  // The size runs from 0.5 without boosters to, for example, 1.5 at booster 5.
  for (WeaponMainShip* gun : MainGuns()) gun->UpdateBulletSize(m_CurrentBooster * 0.2 + 0.5);
  // Has to come last: the lines above have overwritten m_Damage, and with it what running buffs
  // had added.
  ReExecuteAllBuff();
}

// Needs m_BaseMaxHp to be up to date. With 500 hit points the armour is 1000, and a skill value of
// 0.3 gives a ball that deals 300 and returns after 1000 damage. Each call also fills the armour
// up.
void Fighter::SetupArmorInfo() {
  const BigNumber armor = m_BaseMaxHp * 2;
  m_BaseArmor = m_Armor = m_MaxArmor = armor;
  m_BaseArmorRegeneration = m_ArmorRegeneration = 5;
  if (ElectricCore* core = m_CorePart ? m_CorePart->m_ElectricCore.Get() : nullptr) {
    if (const Skill* skill = GetSpecialPowerCoreSkill_1()) core->SetupElectricBall(armor, armor * skill->currentValue);
    core->ActiveArmor(true);
  }
  Hud<&PanelIngame::SetCurrentArmorBar>(1);
  if (IsMainPlayer) Hud<&PanelIngame::ShowArmorBar>(true);
}

void Fighter::UpdateArmor() {
  GetUsingPartID(PartType::COREPOWER) == kElectricCore ? SetupArmorInfo() : ClearArmorInfo();
}

void Fighter::ClearArmorInfo() {
  // Without an electric core on board the armour values are left as they are.
  if (!m_CorePart || !m_CorePart->m_ElectricCore) return;
  m_BaseArmor = m_Armor = m_MaxArmor = m_BaseArmorRegeneration = m_ArmorRegeneration = 0;
  m_CorePart->m_ElectricCore->Deactive();
  if (IsMainPlayer) Hud<&PanelIngame::ShowArmorBar>(false);
}

void Fighter::InitSatellite() {
  if (m_SatellitePart)
    m_SatellitePart->init(m_CurrentMainShipID, GetCurrentPartLevel(PartType::MAIN), m_CurrentMainRank, 0, 0, this,
                          false);
}

void Fighter::UpdateImage() {
  const int id = GetUsingPartID(PartType::MAIN);
  const MachinePart* part = GetMachinePartByID(id, PartType::MAIN);
  if (m_Image) {
    m_Image->SetPlayerMainSpine("MainSpine_" + std::to_string(id));
    m_Image->SetSpinePosition({0, id == 2 ? 0.5 : 0});
    m_Image->SetSpineSkin(part ? part->GetSkinNameByRank() : "a");
    const int level = m_MainParts.empty() || !m_MainParts.front() ? 1 : m_MainParts.front()->Level();
    // Levels 1 to 10 give layer 0, 11 to 20 layer 1, and from 41 on it stays at 4. The steps begin
    // one level later than the milestones, where level 10 already counts as the second.
    m_Image->SetAnimatorLayer(std::min((level - 1) / 10, 4), 1);
    m_AbilityPowerEffects = m_Image->GetInChildren<AbilityPowerStartEffect>();
  }
  const int rank = part ? part->rank : 1;
  const std::pair<Ref<Object>, int> effects[] = {
      {sSRankEffect, level_rank_SS}, {ssSRankEffect, level_rank_SSS}, {LRankEffect, level_rank_L}};
  // Compared for equality, so at most one of the effects is on, and lower ranks show none.
  for (const auto& [effect, shownAt] : effects)
    if (effect) effect->SetActive(rank == shownAt);
  // The ordinary image has just been set, so a ship at full booster needs its super look put back.
  if (m_CurrentBooster == m_MaxSuperBooster) UpdateSuperImage();
}

void Fighter::UpdateWings() {
  if (m_Wings) m_Wings->Destroy();
  // Uses m_CurrentMainShipID, which must be set before. The old wings are destroyed first, as they
  // would otherwise stay on the ship beside the new ones.
  m_Wings = SpriteManager::GetWingPrefabByName("Wing_" + std::to_string(m_CurrentMainShipID)).Make(GetObject());
  if (!m_Wings) return;
  m_Wings->SetLocalPosition({});
  m_Wings->SetLocalScale(1);
  const MachinePart* part = GetMachinePartByID(m_CurrentMainShipID, PartType::MAIN);
  if (WingController* wings = m_Wings->Get<WingController>()) wings->SetSkin(part ? part->GetSkinNameByRank() : "a");
  // Wings belong to super mode, so a change of ship during it shows the new ones at once.
  m_Wings->SetActive(m_SuperTime > 0);
}

void Fighter::UpdateTail() {
  const auto& ships = Catalogue().GetFighterInfos();
  // Trails are matched by the ship's place in the catalogue, not by its id. An unknown id gives
  // the place after the last ship, which lights no trail as long as there are no more trails than
  // ships.
  const auto shown = std::ranges::find(ships, GetUsingPartID(PartType::MAIN), &CharacterInfo::id) - ships.begin();
  for (size_t i = 0; i < m_TailParticles.size(); ++i)
    if (m_TailParticles[i]) m_TailParticles[i]->SetActive(static_cast<ptrdiff_t>(i) == shown);
}

void Fighter::UpdateShieldAuraColor() {
  if (m_CorePart) m_CorePart->SetShieldAuraColor(GameData::GetAuraItemColor(GetUsingPartID(PartType::COREPOWER)));
}

void Fighter::Show(bool isShown) {
  SetActive(isShown);
  for (Character* wingman : Wingmen()) wingman->SetActive(isShown);
}
