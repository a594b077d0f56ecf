// What falls from the defeated.

#include "combat/bosses/BossNoel.h"
#include "combat/entities/CameraController.h"
#include "combat/entities/ItemManager.h"
#include "combat/player/Fighter.h"
#include "combat/player/Pickups.h"
#include "core/SpriteManager.h"
#include "core/Utilss.h"
#include "data/CharacterInfo.h"
#include "data/GameData.h"
#include "engine/Random.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "game/EditorManager.h"
#include "game/GameManager.h"
#include "game/HubState.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayMode.h"
#include "profile/PlayerDevices.h"
#include "profile/PlayerMachines.h"
#include "profile/PlayerProgress.h"
#include "ui/base/TutorialManager.h"

namespace {

// An active pickup at the place, registered; null when its pool has none.
template <class T>
T* Spawn(const char* name, Vec2 position, bool isScattered) {
  // One null check covers both an empty pool and a template without a T component, so callers test
  // only the returned pointer.
  Object* object = SpriteManager::SpawnPool(name);
  T* item = object ? object->Get<T>() : nullptr;
  if (!item) return nullptr;
  // Shifts the pickup by up to 0.3 on both axes, so that several pieces dropped at one point do
  // not lie exactly on each other.
  if (isScattered) position += {RandomFloat(0, 0.3), RandomFloat(0, 0.3)};
  object->SetLocalScale(1);
  object->SetPosition(position);
  item->RegisterInScene();
  ItemManager::Instance()->AddActiveItem(item);
  return item;
}

// An empty pool ends the drop quietly: the amount is not carried over to another pickup, and the
// caller is not told.
void SpawnMisc(const char* name, Item item, int amount, Vec2 position, Vec2 direction, bool isAutoAbsorb) {
  MiscItem* pickup = Spawn<MiscItem>(name, position, true);
  if (!pickup) return;
  pickup->Setup(item, amount);
  pickup->StartCharge(direction);
  pickup->SetAutoAbsorb(isAutoAbsorb);
}

// Calls place(value, direction) for each of the pieces that a total is split into, spread evenly around.
template <class Place>
void Scatter(int total, int pieces, Place place) {
  // Guards the divisions below against a count of zero or less.
  pieces = std::max(pieces, 1);
  // Whole numbers only, and at least 1 for each piece, so the sum can differ from the total: 25 in
  // 10 pieces gives 2 each, 3 in 10 gives 1 each, and a total of 0 still hands out ones.
  const int value = std::max(total / pieces, 1);
  Vec2 direction = Vec2::Up().Rotated(RandomFloat(0, 360));
  for (int i = 0; i < pieces; ++i) {
    place(value, direction);
    // Each turn starts from the previous direction and strays by up to 5 degrees. With 4 pieces a
    // step is 85 to 95 degrees.
    direction = direction.Rotated(-(360.0 / pieces + RandomFloat(-5, 5)));
  }
}

// Positive when the level lies in an earlier world than the player's progress, 0 in the same
// world, negative in a later one.
int WorldsBehind(int level) {
  return Utilss::GetWorldByLevel(MyProgress().GetLevelPass()) - Utilss::GetWorldByLevel(level);
}

}

void GameManager::DropPowerBoosterItem(Vec2 position, int isSuper, bool isAutoAbsorb) {
  Fighter* ship = Ship();
  if (!EditorManager::Instance()->IsActiveDropItem() || !ship) return;
  // A normal booster (1) is withheld while the ship stands exactly at its normal maximum, a super
  // one (2) while another super booster item is out. Other values pass both checks.
  if (isSuper == 1 && ship->GetCurrentBooster() == ship->GetMaxNormalBooster()) return;
  if (isSuper == 2 && ItemManager::Instance()->IsHasSuperBoosterItem()) return;
  PowerBoosterItem* item = Spawn<PowerBoosterItem>("PowerBoosterItem", position, false);
  if (!item) return;
  item->Setup(isSuper);
  item->StartCharge({});
  item->SetAutoAbsorb(isAutoAbsorb);
  // Spawn has already put the item among the active ones. Boosters are listed a second time by
  // their kind, as part items are in DropPartItem.
  ItemManager::Instance()->AddActiveBooster(item);
}

void GameManager::DropPartItem(Vec2 position) {
  const Fighter* ship = Ship();
  if (!EditorManager::Instance()->IsActiveDropItem() || !ship) return;
  // At most one part item of each kind is out at a time: the kinds already shown are struck off,
  // and with all three shown nothing falls.
  std::vector<PartType> kinds{PartType::MAIN, PartType::SUB, PartType::COREPOWER};
  for (const Ref<PartItem>& shown : ItemManager::Instance()->GetActivePartItems())
    if (shown) std::erase(kinds, shown->GetPartType());
  if (kinds.empty()) return;
  // The index stays inside the list only because RandomInt leaves out its upper bound.
  const PartType kind = kinds[size_t(RandomInt(0, int(kinds.size())))];
  const double cooldown = kind == PartType::MAIN  ? m_State->m_DropMainWeaponCooldown
                          : kind == PartType::SUB ? m_State->m_DropSubShipCooldown
                                                  : m_State->m_DropCorePowerCooldown;
  // The kind is drawn before its cooldown is looked at, so a kind that is still waiting ends the
  // drop; no other kind is tried in its place.
  if (cooldown > 0) return;
  const PlayerMachines& profile = MyMachines();
  std::vector<int> ids = kind == PartType::MAIN  ? profile.GetMainShipIDs()
                         : kind == PartType::SUB ? profile.GetSubShipIDs()
                                                 : profile.GetCorePowerIDs();
  const auto& active = *GameData().GetActiveMachine(kind);
  // Leaves the machines that the player owns, that are in the active list and that the ship is not
  // using now.
  std::erase_if(ids, [&](int id) {
    return id == ship->GetCurrentUsingID(kind) || std::ranges::find(active, id) == active.end();
  });
  // A single candidate is not enough. With machines 1, 2 and 3 owned and active and 1 in use, 2
  // and 3 remain and one may fall; with only 1 and 2 nothing does.
  if (ids.size() < 2) return;
  const int id = GetStrongerPart(ids, kind);
  TutorialManager& lessons = Tutorials();
  if (!lessons.IsShowPartItemHelper()) lessons.ShowPartItemTutorialHelper();
  PartItem* item = Spawn<PartItem>("PartItem", position, false);
  if (!item) return;
  item->SetPart(id, kind);
  item->StartCharge({});
  ItemManager::Instance()->AddActivePartItem(item);
}

// A weighted draw, not a pick of the best: the machine with the highest level only gets the
// largest weight. The list must not be empty, or the table has nothing to draw from; DropPartItem
// passes two or more.
int GameManager::GetStrongerPart(const std::vector<int>& ids, PartType partType) {
  std::vector<int> sorted = ids;
  std::ranges::stable_sort(sorted, std::greater{},
                           [partType](int id) { return MyMachines().GetPartLevelByID(id, partType); });
  // Half the card's value goes in full to the first machine, and divided by the count to each of
  // the others. With three machines and a bonus of 30 the weights are 63, 43 and 43.
  const double bonus = MyDevices().GetTotalValueByCardID(2) * 0.5;
  const int count = int(sorted.size());
  ChanceTable<int> table;
  for (int i = 0; i < count; ++i) table.AddItem(sorted[size_t(i)], 100 / count + int(i == 0 ? bonus : bonus / count));
  return table.GetRandomItem();
}

void GameManager::DropGold(const BigNumber& amount, Vec2 position, Vec2 direction, bool isAutoAbsorb) {
  // The test for a zero factor is needed here, because Scatter turns a total of 0 into pieces
  // worth 1.
  if (!EditorManager::Instance()->IsActiveDropItem() || Mode().goldFactor == 0) return;
  SpawnMisc("MiscItem", Item::GOLD, amount.ToInt(), position, direction, isAutoAbsorb);
}

// The named event drops below all pass through here, so the ban on items in duels holds for them
// too. A seasonal item uses its season's own pickup, anything else the common one.
void GameManager::DropItem(Item item, int amount, Vec2 position, Vec2 direction, bool isAutoAbsorb) {
  if (Mode().isDuel) return;
  const Season* season = SeasonOf(item);
  SpawnMisc(season ? season->pickup : "MiscItem", item, amount, position, direction, isAutoAbsorb);
}

void GameManager::DropHalloweenPumpkin(int amount, Vec2 position, Vec2 direction) {
  DropItem(Item::EVENT_HALLOWEEN, amount, position, direction, false);
}
void GameManager::DropNoelSocks(int amount, Vec2 position, Vec2 direction, bool isAuto) {
  DropItem(Item::EVENT_XMAS, amount, position, direction, isAuto);
}
void GameManager::DropLostRings(int amount, Vec2 position, Vec2 direction, bool isAuto) {
  DropItem(Item::EVENT_LOSTRING, amount, position, direction, isAuto);
}
void GameManager::DropDarkMetal(int amount, Vec2 position, Vec2 direction, bool isAuto) {
  DropItem(Item::EVENT_DARK_METAL, amount, position, direction, isAuto);
}
// Drops the item of whichever event is current; without a matching season nothing falls.
void GameManager::DropEventItem(int amount, Vec2 position, Vec2 direction) {
  if (const Season* season = SeasonOf(GameEventManager::Instance()->GetCurrentEventType()))
    DropItem(season->item, amount, position, direction, false);
}
void GameManager::DropDuelTicket(Vec2 position, Vec2 direction) {
  DropItem(Item::BOSS_DUEL_TICKET, 1, position, direction, false);
}

void GameManager::DeadDropEventItem(int amount, Vec2 position, int eventPiece) {
  Scatter(amount, eventPiece, [&](int value, Vec2 direction) { DropEventItem(value, position, direction); });
}

// Energy stones have a pool of their own and bypass DropItem, hence the separate check for duels.
void GameManager::DeadDropEnergyStoneItem(int amount, Vec2 position, int eventPiece) {
  if (Mode().isDuel) return;
  Scatter(amount, eventPiece, [&](int value, Vec2 direction) {
    SpawnMisc("EnergyStone", Item::ENERGY_STONE, value, position, direction, false);
  });
}

int GameManager::GetDropEventItemRange(GameMode gameMode, PlayMode playMode) const {
  if (!ModeOf(playMode).hasSeason) return 0;
  if (ModeOf(playMode).isEndless) return m_State->m_EndlessEventItemDropCbl.GetRandomItem();
  const int amount = gameMode == GameMode::NORMAL ? RandomInt(1, 3)
                     : gameMode == GameMode::HARD ? RandomInt(1, 4)
                                                  : RandomInt(2, 5);
  // Each world behind takes 5 percent off, rounded down, but at least 1 remains. A draw of 4 made
  // three worlds behind gives 85 * 4 / 100 = 3.
  return std::max((100 - 5 * WorldsBehind(GetCurrentLevel())) * amount / 100, 1);
}

void GameManager::DeadDropItem(Character* character, Vec2 position, int goldPiece, bool isDropItem, bool isAutoAbsorb) {
  TutorialManager& lessons = Tutorials();
  // The first kill of level 2 teaches the machine pickup. A player who has nothing to swap for gets the usual drop.
  if (GetCurrentLevel() == 2 && !lessons.IsShowPartItemHelper()) {
    // DropPartItem does not report whether anything fell, so a longer list is the sign of success.
    // Then the lesson is marked and this kill drops nothing else; otherwise later kills on the
    // level try again.
    const size_t before = ItemManager::Instance()->GetActivePartItems().size();
    DropPartItem(position);
    if (ItemManager::Instance()->GetActivePartItems().size() > before) return lessons.MarkShowPartItemHelper();
  }
  const int gold = character->GetEarningGold() * Mode().goldFactor;
  Scatter(gold, goldPiece, [&](int value, Vec2 direction) { DropGold(value, position, direction, isAutoAbsorb); });
  if (character->IsGoodToDeadDrop() && isDropItem)
    DropByTable(position, Level().m_ChanceDropTable.GetRandomItem(), isAutoAbsorb);

  const CharacterInfo* info = character->GetCharacterInfo();
  // DropSeasonal must run before the drone check: it decides whether the kill may drop more, and
  // leaves the roll that the check reads.
  if (!info || !DropSeasonal(info->GetEnemyType(), character->Position())) return;
  const Fighter* ship = Ship();
  const int drones = int(MyMachines().GetDrones().size());
  // No new roll is made: this reuses the last one from DropSeasonal, so the drone's chance is tied
  // to the seasonal one. A rate of 5 lets rolls from 0 to 5 through.
  if (Level().m_DroneDropRate >= Level().m_LastDropRoll && ship && !ship->HasDrone() &&
      !ItemManager::Instance()->HasDroneItem() && drones > 0)
    DropPet(position, RandomInt(0, drones));
}

// False when the kill drops nothing more.
bool GameManager::DropSeasonal(EnemyType type, Vec2 position) {
  const ModeInfo& mode = Mode();
  const Season* season = mode.hasSeason ? GameEventManager::Instance()->GetRunningSeason() : nullptr;
  // Outside endless mode seasonal items start at level 21, and in both cases the season must be
  // unlocked.
  const bool isOpen = season && season->IsUnlocked() && (mode.isEndless || GetCurrentLevel() > 20);
  Level().m_LastDropRoll = RandomInt(0, 100);
  // Small enemies and meteorites can give one seasonal item at most, and never reach the mode's
  // own drops or the drones.
  if (type == EnemyType::SMALL || type == EnemyType::METEORITE) {
    if (isOpen && Level().m_LastDropRoll <= season->smallChance) DeadDropEventItem(1, position, 1);
    return false;
  }
  if (!mode.hasDrones) return false;
  mode.enemyDrops(position);
  // Without a season the first roll stands, and the drone check uses it.
  if (!season) return true;
  // A second roll replaces the first for larger enemies, and it is also the one the drone check
  // will see.
  Level().m_LastDropRoll = RandomInt(0, 100);
  const int chance = mode.isEndless ? season->endlessChance
                                    : season->campaignChance(GetCurrentLevel(), WorldsBehind(GetCurrentLevel()));
  // A missed seasonal drop still leaves the drone its chance. On a hit, the drone is considered
  // only if the season is open.
  if (Level().m_LastDropRoll > chance) return true;
  if (isOpen)
    DeadDropEventItem(season->isSingle ? 1 : GetDropEventItemRange(GetCurrentGameMode(), GetCurrentPlayMode()),
                      position, 1);
  return isOpen;
}

// Types other than these three drop nothing here; the boss mode rewards have their own path in
// DropBossModeRewardCore.
void GameManager::DropByTable(Vec2 position, ItemType type, bool isAutoAbsorb) {
  switch (type) {
    case ItemType::POWER_BOOSTER: return DropPowerBoosterItem(position, 1, isAutoAbsorb);
    case ItemType::SUPER_BOOSTER: return DropPowerBoosterItem(position, 2, isAutoAbsorb);
    case ItemType::FIGHER_PART: return DropPartItem(position);
    default: return;
  }
}

void GameManager::DropRandom(Vec2 position) { DropByTable(position, Level().m_ChanceDropTable.GetRandomItem(), false); }
// Despite the name, the guards of the single drops still apply, so a forced drop can yield
// nothing.
void GameManager::ForceDrop(Vec2 position) { DropRandom(position); }
void GameManager::ForceDrop(Vec2 position, ItemType type) { DropByTable(position, type, false); }

void GameManager::ForceDropBossMode(Vec2 position) {
  if (m_State->m_CooldownDropItemBossMode > 0) return;
  // The wait starts before the draw, and so even when the draw yields nothing.
  m_State->m_CooldownDropItemBossMode = 3;
  ForceDrop(position);
}

void GameManager::DropPet(Vec2 position, int petType) {
  // petType is an index into this list, so the order matters. A number outside it drops nothing.
  constexpr std::array kTemplates{"PetItem_Protector", "PetItem_LightningBall", "PetItem_RotatingGun", "PetItem_Laser",
                                  "PetItem_StraightTerminator"};
  if (!EditorManager::Instance()->IsActiveDrone() || petType < 0 || petType >= int(kTemplates.size())) return;
  Object* object = SpriteManager::SpawnPool(kTemplates[size_t(petType)]);
  if (!object) return;
  object->SetPosition(position);
  // Used unchecked: each template in the list has to carry an ItemPet.
  ItemPet* item = object->Get<ItemPet>();
  item->StartCharge({});
  ItemManager::Instance()->AddActiveDroneItem(item);
}

void GameManager::DropBossModeRewardCore(Vec2 position, ItemType type) {
  if (!EditorManager::Instance()->IsActiveDropItem()) return;
  const char* name = type == ItemType::REWARD_BOSS_MODE_1   ? "REWARD_BOSS_MODE_1"
                     : type == ItemType::REWARD_BOSS_MODE_2 ? "REWARD_BOSS_MODE_2"
                                                            : nullptr;
  Object* object = name ? SpriteManager::SpawnPool(name) : nullptr;
  if (!object) return;
  object->SetLocalScale(1);
  object->SetPosition(position);
  // Both reward templates must carry an IngameItem, as the result is not tested.
  object->Get<IngameItem>()->StartCharge({});
}
void GameManager::DropBossModeReward(Vec2 position, ItemType type) { DropBossModeRewardCore(position, type); }

void GameManager::DeadDropBossNoelItem(Vec2 position) {
  const NoelBossReward* table = GameData().GetNoelBossRewards(GetBossNoelEventType());
  if (!table) return;
  Scatter(table->GetRandomGold(), 20, [&](int value, Vec2 direction) { DropGold(value, position, direction, true); });
  Vec2 direction = Vec2::Up();
  for (const auto& package : table->GetRandomRewards()) {
    // At most ten pickups for each package: 7 become seven of 1, 30 become ten of 3. An amount of
    // 0 gives a count of 0, the loop is skipped and nothing is divided by zero.
    const int amount = package->GetAmount(), count = std::min(amount, 10);
    for (int i = 0; i < count; ++i) {
      direction = direction.Rotated(-RandomFloat(0, 360));
      DropItem(package->item, amount / count, position, direction, true);
    }
  }
}
// The stage has no influence; the rewards come from the table of the current Noel boss event.
void GameManager::DeadDropBossCoopItem(Vec2 position, int) { DeadDropBossNoelItem(position); }

void GameManager::StartDropNoelRewards() {
  Level().Later(3, [this] {
    // The boss is looked up when the delay is over, not when it starts, since it may be gone by
    // then; in that case nothing drops.
    if (const BossNoel* boss = Level().bossEventCurrent.Get()) DeadDropBossNoelItem(boss->Position());
  });
}

void GameManager::DropItemFromHalloweenBoss(Vec2 position) {
  // The whole amount lies in one pickup. Up to three further rewards follow, and a draw that comes
  // back empty is skipped.
  DeadDropEventItem(RandomInt(10, 20), position, 1);
  const EventBossReward* table = GameData().GetEventHalloweenBossReward();
  for (int i = 0; table && i < 3; ++i) {
    const auto package = table->GetRandomReward();
    if (package) DropInUnits(*package, position);
  }
}

void GameManager::DropInUnits(const ItemPackage& package, Vec2 position) {
  // Up to 19 the unit is 1, so 19 gives nineteen pickups; 30 gives ten of 3. An amount of 0 drops
  // nothing.
  const int amount = package.GetAmount(), unit = amount > 10 ? amount / 10 : 1;
  Vec2 direction = Vec2::Up();
  for (int rest = amount; rest > 0; rest -= unit) {
    direction = direction.Rotated(-RandomFloat(0, 360));
    DropItem(package.item, unit, position, direction, true);
  }
}

// Draws from the table that UpdateMediumDropChance fills, so the odds are those of its last call.
bool GameManager::IsGoodToDropFromMediumEnemy() const { return Level().m_ChanceDropFromMediumTable.GetRandomItem(); }

void GameManager::UpdateMediumDropChance(int currentBooster) {
  // Each booster level costs 5 points: at level 4 the chance is 70, or 40 in a duel. It stays at 0
  // or above up to level 18, in a duel up to level 12.
  const int chance = (Mode().isDuel ? 60 : 90) - 5 * currentBooster;
  ChanceTable<bool>& table = Level().m_ChanceDropFromMediumTable;
  // Without clearing, the new odds would be added to the old ones.
  table.ClearTable();
  table.AddItem(true, chance);
  table.AddItem(false, 100 - chance);
}

// Only silences the ship's guns, if there is a ship; rewards are not dropped here.
void GameManager::DefeatBoss() {
  if (Fighter* ship = Ship()) ship->StopFire();
}
