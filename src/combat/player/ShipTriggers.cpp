/*
 * Decides what happens when something touches the ship or the things around it, going by the other
 * object's tag and, for pickups, by item type. Item types are kept as bit sets, so ItemBody and
 * MagnetAura share one filter and differ only in the set they pass. The bomb and the guard remove
 * bullets by calling DestroyByClearBullet by name, and return to their pool through Deactive.
 */
#include "combat/player/ShipTriggers.h"

#include "combat/player/Fighter.h"
#include "combat/player/IngameItem.h"
#include "combat/player/Player.h"
#include "combat/weapons/Bullet.h"
#include "core/SoundManager.h"
#include "core/SpriteManager.h"
#include "data/LevelRecords.h"
#include "engine/Animator.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"

REGISTER(ItemBody)
REGISTER(MagnetAura)
REGISTER(FighterBody)
REGISTER(SuperBoom)
REGISTER(Pet4Guard)

namespace {

constexpr unsigned Bits(std::initializer_list<ItemType> types) {
  unsigned bits = 0;
  // Types with the values 2 and 5 would give 4 + 32 = 36. A value must stay below the number of
  // bits in an unsigned.
  for (const ItemType type : types) bits |= 1u << unsigned(type);
  return bits;
}
constexpr unsigned kForDrones = Bits({ItemType::POWER_BOOSTER, ItemType::MISC, ItemType::PET_BOOSTER});
constexpr unsigned kForShips = kForDrones | Bits({ItemType::FIGHER_PART, ItemType::REWARD_BOSS_MODE_2});
constexpr unsigned kMagnetic = Bits({ItemType::POWER_BOOSTER, ItemType::MISC});

IngameItem* ItemOf(const Trigger& other, unsigned types) {
  if (other.GetObject()->Tag() != "IngameItem") return nullptr;
  IngameItem* item = other.Get<IngameItem>();
  return item && types >> unsigned(item->GetItemType()) & 1 ? item : nullptr;
}

}

void ItemBody::TriggerEntered(Trigger& other) {
  IngameItem* item = ItemOf(other, isDrone ? kForDrones : kForShips);
  if (!item) return;
  if (Fighter* ship = Ship()) ship->OnGetItem(*item);
  // The item goes only after the ship has read it, and it goes even when there is no ship.
  item->Destroy();
}

void MagnetAura::TriggerEntered(Trigger& other) {
  if (IngameItem* item = ItemOf(other, kMagnetic)) item->Absorb(GetObject());
}

void MagnetAura::TriggerExited(Trigger& other) {
  // All types pass here, since letting go needs no choice.
  if (IngameItem* item = ItemOf(other, ~0u)) item->UnAbsorb();
}

void FighterBody::OnHit(const BigNumber& damage, Vec2 position) {
  if (fighter) fighter->OnHit(damage, position, "");
}

void SuperBoom::Trigger() {
  if (m_Animator) m_Animator->SetTrigger("Explode");
  ShakeCamera(0.35);
  SoundManager::SuperBoom();
}

void SuperBoom::Deactive() { SpriteManager::DespawnPool(GetObject()); }

void SuperBoom::TriggerEntered(::Trigger& other) {
  const std::string& tag = other.GetObject()->Tag();
  if (tag == "Bullet") {
    other.GetObject()->Call("DestroyByClearBullet");
  } else if (tag == "Enemy") {
    ITakenDamage* enemy = other.Get<ITakenDamage>();
    // The blast takes its damage from the ship, so without one it still clears bullets but hurts
    // no enemy.
    if (Fighter* ship = Ship(); enemy && ship) enemy->OnHit(ship->GetSuperBoomDamage());
  }
}

void Pet4Guard::Deactive() { SpriteManager::DespawnPool(GetObject()); }

void Pet4Guard::TriggerEntered(Trigger& other) {
  if (other.GetObject()->Tag() != "Bullet") return;
  const Bullet* bullet = other.Get<Bullet>();
  if (bullet && bullet->GetTargetType() == ::IngameType::MAIN_FIGHTER && bullet->IsDestroyedByPlayer())
    other.GetObject()->Call("DestroyByClearBullet");
}
