// Pictures and draws of rewards, and their flights to the counters.

#include "combat/player/Fighter.h"
#include "combat/player/Player.h"
#include "combat/weapons/Effect.h"
#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "data/PartItems.h"
#include "engine/App.h"
#include "engine/Visuals.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/MachinePart.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/PackRecords.h"
#include "ui/base/Flyer.h"
#include "ui/base/GUIManager.h"

namespace {

// Each call fills a fresh table, so nothing carries over from one draw to the next. The rows are
// pairs of id and weight.
int Draw(std::initializer_list<std::pair<int, int>> rows) {
  ChanceTable<int> table;
  for (const auto& [id, weight] : rows) table.AddItem(id, weight);
  return table.GetRandomItem();
}

}

// Fly takes this by value, so the routine keeps its own copy after the caller has returned. The
// target is a Ref because it may be destroyed during the waits. The ping is a bare pointer that
// callbacks use later, so give it string literals only.
struct GameManager::Flight {
  Picture picture;
  Ref<Object> target;
  Vec2 start;
  int count = 0;
  double scale = 1;
  const char* ping = "PingGold";
};

// Size 1 plays sound 1 with Explosion_1, sizes 2 and 3 play sound 3 with Explosion_8. Any other
// size shows Explosion_1 without a sound.
void GameManager::PutEffect(Vec2 position, int size) {
  if (size >= 1 && size <= 3) SoundManager::PlayExplosionFx(size == 1 ? 1 : 3, position);
  PutEffect(size == 2 || size == 3 ? "Explosion_8" : "Explosion_1", position);
}

// Gives null when the pool hands out nothing, so callers must check before they use the object.
Object* GameManager::PutEffect(std::string_view name, Vec2 position) {
  Object* object = SpriteManager::SpawnPool(name);
  if (!object) return nullptr;
  // Pooled objects come back with what their last user left on them, so the scale is set anew.
  object->SetLocalScale(1);
  object->SetPosition(position);
  if (Effect* effect = object->Get<Effect>()) effect->Setup(1);
  return object;
}

// A scene without that counter still gives the icons somewhere to fly: the main camera.
Object* GameManager::FlyTarget(const char* name) const {
  Object* target = Scene::Find(name);
  return target ? target : GetMainCameraTransform();
}

// The flight only shows what has been granted already.
void GameManager::BlowRewardEffect(const ItemPackage& package, int amount, Vec2 start) {
  // NONE means that the item isn't a piece of a ship or core. Only for pieces does id2 name the
  // part whose picture is shown.
  const PartType part = PartOf(package.item);
  // Gold shows 15 icons whatever the amount. Other items show one icon per unit up to 20, so 3
  // gives 3 and 50 gives 20. With zero or less no icon flies, and only the burst and the counters
  // appear.
  Flight flight{
      .picture = part == PartType::NONE ? GetItemSpriteByID(package.item) : GetPieceSprite(package.id2, package.item),
      .target = FlyTarget("GoldPos"),
      .start = start,
      .count = package.item == Item::GOLD ? 15 : std::clamp(amount, 0, 20)};
  if (package.item == Item::GEM) flight.target = FlyTarget("GemPos"), flight.ping = "PingGem";
  if (package.item == Item::STAR) flight.target = FlyTarget("StarPos"), flight.ping = "PingStar";
  if (package.item == Item::SUB_PIECE) flight.scale = 1.5;
  if (package.item == Item::CORE_PIECE) flight.scale = 0.5;
  Start(Fly(flight));
}

// Unlike BlowRewardEffect, this grants the gems itself and saves them before the flight starts, so
// leaving the scene halfway loses nothing. The whole amount is granted, though at most 20 icons
// fly.
void GameManager::ShowGoldenTicketEffect(int amount, Object* target) {
  ProfileManager::Instance()->AddGem(amount, CURRENCY_CHANNEL::ACHIEVEMENT, true);
  Profile().SaveDataToLocal(false);
  Start(Fly({.picture = GetItemSpriteByID(Item::GOLDEN_TICKET),
             .target = target,
             .count = std::clamp(amount, 0, 20),
             .scale = 0.75,
             .ping = "PingGem"}));
}

// Takes about 2.6 real seconds from the first wait to HideHUD. The scene may change during each
// wait, so everything held across one is a Ref and is tested again before use.
Routine GameManager::Fly(Flight flight) {
  co_await RealSeconds(0.1);
  EventManager::TriggerEvent("FloatHUD"); // the counters may lie below a popup
  Ref<Object> burst = SpriteManager::SpawnPool("FxReward");
  if (burst) burst->SetPosition(flight.start);
  // Shared by the callbacks of all icons, which may run long after the loop has ended. Each
  // arrival sends its ping, but only the first one sends UpdateGold.
  const auto hasArrived = std::make_shared<bool>(false);
  for (int i = 0; i < flight.count && flight.target; ++i) {
    Object* icon = SpriteManager::SpawnPool("Reward");
    if (!icon) break;
    icon->SetPosition(flight.start);
    icon->SetLocalScale(flight.scale);
    if (Sprite* sprite = icon->GetInChildren<Sprite>()) sprite->Image = flight.picture;
    // An icon without a Flyer stays where it was put and sends no ping.
    if (Flyer* flyer = icon->Get<Flyer>())
      flyer->FlyToTargetOneSide(flight.target->Position(), [hasArrived, ping = flight.ping] {
        EventManager::TriggerEvent(ping);
        if (!std::exchange(*hasArrived, true)) EventManager::TriggerEvent("UpdateGold");
      });
  }
  co_await RealSeconds(1);
  if (burst) SpriteManager::DespawnPool(burst.Get());
  co_await RealSeconds(1.5); // until the last has arrived
  EventManager::TriggerEvent("HideHUD");
}

Picture GameManager::GetItemSpriteByID(Item item) const { return SpriteManager::GetItemSprite(item); }

// A part that the player doesn't own is drawn as rank 1. The level is 1 in either case.
Picture GameManager::GetPieceSprite(int id, PartType partType) const {
  const auto part = Profile().GetMachinePartById(id, partType);
  return GetUIDeviceSprite(id, part ? part->rank : 1, 1, partType);
}
Picture GameManager::GetPieceSprite(int id, Item item) const { return GetPieceSprite(id, PartOf(item)); }

Picture GameManager::GetUIDeviceSprite(int id, int rank, int level, PartType partType) const {
  return SpriteManager::GetMachineSprite(id, rank, level, partType);
}
Picture GameManager::GetUIMainShipSprite(std::string_view name) const { return SpriteManager::GetSpriteByName(name); }
Picture GameManager::GetUISubShipSprite(std::string_view name) const { return SpriteManager::GetSpriteByName(name); }
Picture GameManager::GetUIPowerCoreSprite(std::string_view name) const { return SpriteManager::GetSpriteByName(name); }

Item GameManager::GetRandomDevicePieceItem() const {
  return static_cast<Item>(
      Draw({{int(Item::MAIN_PIECE), 30}, {int(Item::SUB_PIECE), 35}, {int(Item::CORE_PIECE), 35}}));
}

// Only main ships heed isAll. An item that is no piece gives id 1.
int GameManager::GetRandomPieceIDByPart(Item item, bool isAll) const {
  switch (item) {
    case Item::MAIN_PIECE: return GetRandomMainShipID(isAll);
    case Item::SUB_PIECE: return GetRandomSubShipID(false);
    case Item::CORE_PIECE: return GetRandomCorePowerID(false);
    default: return 1;
  }
}

// The weights of ships 1 to 8 add up to 1000. Ship 101 gets weight 1 when isAll is set or the
// player has unlocked it, and otherwise 0.
int GameManager::GetRandomMainShipID(bool isAll) const {
  const int rare = isAll || Profile().IsUnlockMachine(101, PartType::MAIN);
  return Draw({{1, 160}, {2, 160}, {3, 150}, {4, 150}, {5, 150}, {6, 100}, {7, 80}, {8, 50}, {101, rare}});
}

// The parameter is ignored: there is no rare sub ship to let in, and the weights add up to 1000.
int GameManager::GetRandomSubShipID(bool) const {
  return Draw({{1, 160}, {2, 160}, {3, 150}, {4, 150}, {5, 150}, {6, 100}, {7, 80}, {8, 50}});
}

int GameManager::GetRandomCorePowerID(bool) const { return Draw({{1, 35}, {2, 35}, {3, 20}, {4, 10}}); }

// The ids 1 to 4 are cast straight to Rarity, so they must stay in step with that enum. All four
// weigh the same.
const DeviceItemData* GameManager::GetRandomDeviceItem() const {
  return GetRandomDeviceItem(static_cast<Rarity>(Draw({{1, 1}, {2, 1}, {3, 1}, {4, 1}})));
}
const DeviceItemData* GameManager::GetRandomDeviceItem(Rarity rarity) const {
  return GameData().GetRandomDeviceItem(rarity);
}
const DeviceItemData* GameManager::GetRandomDeviceItem(Rarity rarity, int star) const {
  return GameData().GetRandomDeviceItem(rarity, star);
}
// NONE stands for no wish about the part, so the draw goes to the overload without one.
const DeviceItemData* GameManager::GetRandomDeviceItem(Rarity rarity, int star, PartType partType) const {
  return partType == PartType::NONE ? GetRandomDeviceItem(rarity, star)
                                    : GameData().GetRandomDeviceItem(rarity, star, partType);
}
