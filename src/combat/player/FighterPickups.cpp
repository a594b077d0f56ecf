// What collected pickups do to the ship, to its machines and to the player's record.

#include "combat/player/CorePart.h"
#include "combat/player/ElectricCore.h"
#include "combat/player/Fighter.h"
#include "combat/player/Hud.h"
#include "combat/player/Pet.h"
#include "combat/player/Pickups.h"
#include "combat/player/SubPart.h"
#include "combat/player/WeaponMainShip.h"
#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "core/SpriteManager.h"
#include "core/ToInt.h"
#include "data/GameData.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "profile/PlayerMachines.h"
#include "profile/PlayerWallet.h"
#include "profile/ProfileManager.h"
#include "ui/play/PanelIngame.h"

namespace {

void Grant(const ItemPackage& package) {
  ProfileManager::Instance()->ProcessItemPack(package, PACK_SOURCE::EVENT, true, 0);
}

// The Christmas bosses stay when the season is over. While it lasts, its tally is the one that counts everything.
void TallyForChristmas(const ItemPackage& package) {
  if (!GameEventManager::Instance()->IsInChristmasEvent()) Hub().AddInstageNoelItem(package);
}

// One lower value is enough, so two machines can each be weaker than the other: level 10 with rank
// 2 and level 5 with rank 4, for example.
bool IsWeaker(const MachinePart& one, const MachinePart& other) {
  return one.level < other.level || one.rank < other.rank;
}

// AddPet uses the number of the PetType as the index, so the order here must match that enum.
constexpr const char* kDrones[] = {"Pet_Protector", "Pet_LightningBall",      "Pet_RotatingGun",
                                   "Pet_Laser",     "Pet_StraightTerminator", "Pet_Timbershaw"};

}

// The type that an item reports must match its class: these casts to references throw
// std::bad_cast if it doesn't.
void Fighter::OnGetItem(IngameItem& item) {
  switch (item.GetItemType()) {
    case ItemType::POWER_BOOSTER:
      SoundManager::PlayGetPowerUpFx(Position());
      // Power 2 leads straight to super mode, any other number one level up.
      item.GetPowerID() == 2 ? TransformToSuper() : TransformToNextBooster();
      return RecountBaseFighterPower();
    case ItemType::FIGHER_PART: {
      const auto& part = dynamic_cast<PartItem&>(item);
      SoundManager::PlayGetItemFx(Position());
      return OnChangeFighterPart(part.GetMachineID(), part.GetPartType());
    }
    case ItemType::RECOVERY: return AddPerHp(dynamic_cast<RecoveryItem&>(item).RecoveryPercentage());
    case ItemType::MISC:
      SoundManager::PlayGetGoldFx(Position());
      return OnProcessMiscItem(dynamic_cast<MiscItem&>(item));
    case ItemType::REWARD_BOSS_MODE_2: SoundManager::PlayGetItemFx(Position()); return MyWallet().AddStorageEpicBox(1);
    case ItemType::PET_BOOSTER: return AddPet(dynamic_cast<ItemPet&>(item).GetPetType());
    case ItemType::SUPER_BOOSTER:
    case ItemType::REWARD_BOSS_MODE_1: return;
  }
}

// A demo records nothing. The mode hears of the pickup before the check for the main player, so it
// also counts what other ships collect; the player's own record is kept for the main ship alone.
void Fighter::OnProcessMiscItem(const MiscItem& item) {
  const Item kind = item.GetMiscType();
  const ItemPackage package(kind, item.GetAmount());
  if (Mode().isDemo) return;
  Mode().pickUp(package);
  if (kind == Item::GOLD) return GetGold(package);
  if (!IsMainPlayer) return;
  switch (kind) {
    case Item::GEM:
    case Item::NORMAL_BOX:
    case Item::EPIC_BOX:
    case Item::LEGEND_BOX:
    // These five kinds get the extra tally and then go on to be granted like the ones below.
    case Item::LEGEND_BOX_KEY: TallyForChristmas(package); [[fallthrough]];
    case Item::SPIN_TICKET:
    case Item::GOLDEN_TICKET:
    case Item::DEVICE_BOX:
    case Item::ENERGY_STONE:
    case Item::ION_ONE: Grant(package); return Hub().AddInstageEventItem(package);
    case Item::BOSS_DUEL_TICKET: return MyWallet().AddDuelTicket(package.amount);
    // Any other kind is taken for the item of a season, and GetEventItem drops it if no season
    // knows it.
    default: return GetEventItem(package);
  }
}

void Fighter::GetGold(const ItemPackage& package) {
  int amount = package.amount;
  // At a rate of 20, a pickup of 50 earns 60. The package keeps its 50, and that is what the tally
  // of the level receives below.
  if (Mode().hasGoldBonus) amount += ToInt(m_BaseAdditionEarningGoldRate * amount / 100);
  if (!IsMainPlayer) return;
  MyWallet().AddGoldEarn(amount);
  ProfileManager::Instance()->AddGold(amount, CURRENCY_CHANNEL::NONE, true);
  Hub().AddInstageEventItem(package);
  Hud<&PanelIngame::ShowGold>(Position());
}

// Takes the package by value, since doubling changes the amount: 5 become 10 in the wallet and in
// the tally alike.
void Fighter::GetEventItem(ItemPackage package) {
  const Season* season = SeasonOf(package.item);
  if (!season) return;
  if (season->IsDoubled()) package.amount *= 2;
  MyWallet().AddEventItemEarn(package.amount);
  MyWallet().AddEventItem(season->type, package.amount);
  Hub().AddInstageEventItem(package, season->type);
}

// A ship that has a drone ignores a second one. The type is checked against the table before it is
// used as an index. The duel partner gets the index plus one, so index 2 spawns "Pet_RotatingGun"
// and sends 3, while 0 stands for no drone, as in LoseDrone.
void Fighter::AddPet(PetType type) {
  if (m_Drone) return;
  const size_t number = size_t(type);
  const bool isKnown = number < std::size(kDrones);
  Object* drone = isKnown ? SpriteManager::SpawnPool(kDrones[number]) : nullptr;
  if (type == PetType::PET_1) SoundManager::OnFighterShieldOn();
  PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::droneType, isKnown ? int(number) + 1 : 0);
  if (drone) {
    drone->SetLocalScale(1);
    drone->SetPosition(Position());
    m_Drone = drone->Get<Pet>();
    if (m_Drone) m_Drone->ActivePower();
  }
  SoundManager::OnDroneApprear();
}

void Fighter::LoseDrone() {
  m_Drone = nullptr;
  PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::droneType, 0);
}

void Fighter::OnChangeFighterPart(int machineID, PartType type) {
  // Comes first, because it needs the old machine still in use, and because the functions below
  // read the level and rank that it may raise.
  Strengthen(machineID, type);
  switch (type) {
    case PartType::MAIN: OnChangeMainPart(machineID); break;
    case PartType::SUB: OnChangeSubPart(machineID); break;
    case PartType::COREPOWER: OnChangeCorePower(machineID); break;
    default: return;
  }
  TellGuns(); // the new ones too, and those that come back from an earlier rest
}

// A machine found in flight is for this flight at least as strong as the one that it replaces: no pickup is a loss.
void Fighter::Strengthen(int id, PartType type) {
  const MachinePart* old = GetMachinePartByID(GetUsingPartID(type), type);
  const MachinePart* found = GetMachinePartByID(id, type);
  // Nothing is lent if either machine is unknown or the found one is already as good in both
  // values.
  if (!old || !found || !IsWeaker(*found, *old)) return;
  // A copy is raised, so the found machine itself keeps its values. Found at level 4 and rank 3 in
  // place of level 7 and rank 2, it flies with level 7 and rank 3.
  const auto lent = std::make_shared<MachinePart>(*found);
  lent->level = std::max(found->level, old->level);
  lent->rank = std::max(found->rank, old->rank);
  m_Machines[size_t(type)][size_t(GetIndexOfPart(id, type))].machinePart = lent;
}

// It stays the player's choice after the flight, unless his own one is weaker than what he had chosen.
void Fighter::Choose(int id, PartType type) const {
  if (!IsMainPlayer) return;
  // Compares the machines of the profile, not those of this flight: a lent level or rank would
  // make a weak find look like an equal one.
  PlayerMachines& profile = MyMachines();
  const auto chosen = profile.GetMachinePartById(profile.GetUsingPartID(type), type);
  const auto found = profile.GetMachinePartById(id, type);
  if (!chosen || !found || !IsWeaker(*found, *chosen)) profile.SetUsingPart(id, type, true);
}

void Fighter::OnChangeMainPart(int machineID) {
  const auto rankValue = [this](int id) {
    const MachinePart* part = GetMachinePartByID(id, PartType::MAIN);
    return part ? part->GetRankValue() : 0;
  };
  PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::shipType, machineID);
  // Kept before the field is overwritten, as the differences below need the old ship.
  const int old = m_CurrentMainShipID;
  const int level = GetPartLevelByID(machineID, PartType::MAIN);
  Use(PartType::MAIN, machineID, level);
  InitCharacterInfo(Catalogue().GetFighterInfo(machineID));
  m_CurrentMainShipID = machineID;

  // Bonuses are exchanged by adding the difference. From a rank value of 20 to one of 35 this adds
  // 15, and changing back takes the 15 away, so repeated pickups don't pile up.
  AddBaseIncreaseDamage(rankValue(machineID) - rankValue(old));
  AddIncreaseDamageForSubShipDirect(GetSSValue(machineID, PartType::MAIN) - GetSSValue(old, PartType::MAIN));
  AddBaseIncreaseDamage(GetExperienceDamage(machineID) - GetExperienceDamage(old));
  m_CurrentMainRank = GetRankByID(machineID, PartType::MAIN);

  if (WeaponMainShip* gun = GetCurrentMainShipWeapon()) {
    // A gun that has been used before in this flight is updated; one that is new to it needs its
    // full setup first.
    gun->IsSetUp() ? UpdateWeaponPart(GetWeaponRows(), level) : InitWeaponPart(GetWeaponRows(), level);
    m_SuperTime > 0 ? gun->OnStartSuper() : gun->OnExitSuper(); // it may have been away when that changed
  }
  Choose(machineID, PartType::MAIN);
  if (IsMainPlayer) Hud<&PanelIngame::UpdateUltimate>(machineID, m_CurrentMainRank);
  InitSatellite();
  UpdateWings();
  RecountBaseFighterPower();
  UpdateImage();
  // Last, so that the buffs act on the values that the exchange has just set.
  ReExecuteAllBuff();
}

void Fighter::OnChangeSubPart(int partID) {
  // Must come before the new part is entered as the one in use, otherwise the part would be
  // compared with itself and the difference would be 0.
  AddBaseIncreaseDamage(GetSSValue(partID, PartType::SUB) - GetSSValue(GetUsingPartID(PartType::SUB), PartType::SUB));
  m_CurrentSubShipID = partID;
  m_CurrentSubRank = GetRankByID(partID, PartType::SUB);
  const int level = GetPartLevelByID(partID, PartType::SUB);
  Use(PartType::SUB, partID, level);
  PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::tinyShipType, partID);
  if (m_SubPart)
    m_SubPart->ChangePart(partID, level, m_CurrentSubRank, GetPartValue1(partID, PartType::SUB),
                          GetPartValue2(partID, PartType::SUB));
  // Asked for after ChangePart, so that the answer comes from the new wingmen.
  AddIncreaseDamageForSubShipDirect(GetSkillDamageOfWingmen());
  Choose(partID, PartType::SUB);
  ReExecuteAllBuff();
  ActiveChangeSubShipEffect();
}

void Fighter::OnChangeCorePower(int partID) {
  // Read before Use, for the same reason as in OnChangeSubPart. Here the one difference goes to
  // the ship and to its wingmen.
  const int old = GetUsingPartID(PartType::COREPOWER);
  const int change = GetSSValue(partID, PartType::COREPOWER) - GetSSValue(old, PartType::COREPOWER);
  AddBaseIncreaseDamage(change);
  AddIncreaseDamageForSubShipDirect(change);
  m_CurrentPowerCoreID = partID;
  m_CurrentCoreRank = GetRankByID(partID, PartType::COREPOWER);
  const int level = GetPartLevelByID(partID, PartType::COREPOWER);
  Use(PartType::COREPOWER, partID, level);
  if (m_CorePart)
    m_CorePart->ChangePart(partID, level, m_CurrentCoreRank, GetPartValue1(partID, PartType::COREPOWER),
                           GetPartValue2(partID, PartType::COREPOWER));
  Choose(partID, PartType::COREPOWER);
  RecountBaseFighterPower();
  UpdateArmor();
  UpdateShieldAuraColor();
  EventManager::TriggerEvent("UpdateSkillButton");
  // The new core starts at once, without a cooldown, and a hold on the slow mode left from the old
  // one is dropped.
  ActiveCorePower(false, false);
}
