/*
 * Sorts the entities of a battle into one map per kind, with ids in rising order and the entities
 * in a second list at the same positions. An entity that leaves empties its slot, and the slot
 * stays until room runs short, so loops over the entities have to skip empty ones. Lookups use the
 * id and kind an entity has at that moment, so it must be removed before either changes. Target
 * queries walk the slots of one kind and choose by distance, chance or share of HP. Telegrams go
 * out over a copy of the list, because a handler may change the original.
 */
#include "combat/entities/IngameEntityManager.h"

#include <ranges>

#include "combat/entities/AIController.h"
#include "combat/entities/ItemManager.h"
#include "combat/player/IngameItem.h"
#include "data/CharacterInfo.h"
#include "data/LevelRecords.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Object.h"
#include "engine/Random.h"
#include "game/GameManager.h"

namespace {

bool IsVisible(IngameObject& entity) { return !entity.IsHideOnRadar && !entity.IsDead(); }

// The nearest of those that fit; the first of several at the same distance.
template <class List, class Fits>
auto Nearest(const Object* finder, const List& candidates, Fits fits) {
  decltype(candidates.front().Get()) nearest = nullptr;
  const Vec2 from = finder->Position();
  // Distances are compared as squares, which spares the root, so the starting limit is a square
  // too.
  double best = 9999999.0 * 9999999.0;
  for (const auto& candidate : candidates) {
    auto* entity = candidate.Get();
    if (!entity) continue;
    const double distance = (entity->Position() - from).SqrLength();
    // The distance is tested first, so `fits` runs just for candidates nearer than the best so
    // far. With >= a later one at the same distance doesn't take over.
    if (distance >= best || !fits(*entity)) continue;
    best = distance;
    nearest = entity;
  }
  return nearest;
}

}

IngameEntityManager* IngameEntityManager::Instance() {
  static IngameEntityManager registry;
  return &registry;
}

Ref<IngameObject>* IngameEntityManager::EntityMap::Find(int id) {
  const auto at = std::ranges::lower_bound(ids, id);
  // With ids 3, 5, 9 a search for 5 gives the second slot; one for 4 also lands on 5, but the ids
  // differ and it gives null. The slot found may be empty, and the pointer holds only until the
  // map is next inserted into, compacted or cleared.
  return at != ids.end() && *at == id ? &entities[at - ids.begin()] : nullptr;
}

void IngameEntityManager::EntityMap::Set(int id, IngameObject* entity) {
  if (Ref<IngameObject>* found = Find(id)) {
    *found = entity;
    return;
  }
  // This has to come before the position is looked up, since closing gaps shifts the entries. It
  // also leaves spare room, so the inserts below don't reallocate. A new map has size and capacity
  // 0 and gets its first 64 places here.
  if (ids.size() == ids.capacity()) CloseGaps();
  const auto at = std::ranges::lower_bound(ids, id) - ids.begin();
  ids.insert(ids.begin() + at, id);
  entities.insert(entities.begin() + at, entity);
}

void IngameEntityManager::EntityMap::CloseGaps() {
  // `kept` never runs ahead of `i`, so entries move down in place without overwriting one still to
  // be read. Their order stays, which the binary search in Find relies on.
  size_t kept = 0;
  for (size_t i = 0; i < ids.size(); ++i) {
    if (!entities[i]) continue;
    ids[kept] = ids[i];
    entities[kept++] = entities[i];
  }
  ids.resize(kept);
  entities.resize(kept);
  const size_t room = std::max<size_t>(64, kept * 2);
  ids.reserve(room);
  entities.reserve(room);
}

void IngameEntityManager::RegisterEntity(IngameObject* entity) {
  // The id is emptied in all kinds first, because its former holder may be of another kind. That
  // way an id leads to one entity at most.
  for (EntityMap& map : m_IngameObjectMap)
    if (Ref<IngameObject>* replaced = map.Find(entity->m_ID)) *replaced = nullptr;
  Of(entity->IngameType()).Set(entity->m_ID, entity);
  if (entity->IngameType() == IngameType::DUMMY_TARGET) m_DummyTarget = entity;
}

void IngameEntityManager::RemoveEntity(IngameObject* entity) {
  if (!entity) return;
  Ref<IngameObject>* found = Of(entity->IngameType()).Find(entity->m_ID);
  // The slot may belong to another entity with the same id, as m_ID is 0 before registration. It
  // is emptied just when it holds this very entity.
  if (found && *found == entity) *found = nullptr;
}

void IngameEntityManager::UnregisterEntity(IngameObject* entity) {
  if (!entity) return;
  // Removal looks the entity up by its id, so the id can go only afterwards. TakeID counts up from
  // 0 and doesn't hand out -1.
  RemoveEntity(entity);
  entity->m_ID = -1;
}

IngameObject* IngameEntityManager::GetEntityFromID(int id) {
  // An empty slot doesn't end the search: an entity that changed its kind leaves a gap under the
  // same id in its old map.
  for (EntityMap& map : m_IngameObjectMap)
    if (const Ref<IngameObject>* found = map.Find(id); found && *found) return found->Get();
  return nullptr;
}

// Taking an id doesn't reserve it. Until an entity is registered under it, further calls give the
// same number, and they do so again if that entity has left before the next call.
int IngameEntityManager::TakeID() {
  while (GetEntityFromID(m_NextID)) ++m_NextID;
  return m_NextID;
}

void IngameEntityManager::ClearCharacterMap() {
  for (EntityMap& map : m_IngameObjectMap) {
    map.ids.clear();
    map.entities.clear();
  }
  // Spawner debts end with the level too, but m_NextID keeps its value, so the ids don't start
  // over at 0.
  m_DropMatch.clear();
  m_DropPartItemMatch.clear();
  m_DummyTarget = nullptr;
}

void IngameEntityManager::Edit(DropTable& drops, int id, int kind) {
  // Changes an existing entry and adds none, so a spawner that was unregistered stays out of the
  // table.
  if (const auto found = drops.find(id); found != drops.end()) found->second = kind;
}

int IngameEntityManager::KindOf(const DropTable& drops, int id) {
  const auto found = drops.find(id);
  return found == drops.end() ? 0 : found->second;
}

IngameObject* IngameEntityManager::GetNearestObject(const Object* finder, IngameType type) {
  return Nearest(finder, Of(type).entities, IsVisible);
}

IngameObject* IngameEntityManager::GetNearestEnemyInside(const Object* finder, double minX, double maxX, double minY,
                                                         double maxY) {
  return Nearest(finder, Of(IngameType::ENEMY).entities, [=](IngameObject& enemy) {
    if (!enemy.IsInSideCamera || enemy.IsDead()) return false;
    const Vec2 view = Camera::ToView(enemy.Position());
    return view.x >= minX && view.x <= maxX && view.y >= minY && view.y <= maxY;
  });
}

IngameItem* IngameEntityManager::GetNearestItem(const Object* finder) {
  return Nearest(finder, ItemManager::Instance()->GetActiveItems(),
                 [](const IngameItem& item) { return item.GetItemType() != ItemType::FIGHER_PART; });
}

template <class Fits>
IngameObject* IngameEntityManager::PickRandom(IngameType type, Fits fits) {
  // The list is a member so that its memory is reused. Each pick overwrites it, so `fits` must not
  // start another random query.
  randomList.clear();
  for (const Ref<IngameObject>& entity : Of(type).entities)
    if (entity && fits(*entity)) randomList.push_back(entity.Get());
  return randomList.empty() ? nullptr : randomList[RandomInt(0, int(randomList.size()))];
}

IngameObject* IngameEntityManager::GetRandomObject(const Object*, IngameType type) {
  return PickRandom(type, [](IngameObject& entity) { return !entity.IsDead(); });
}

IngameObject* IngameEntityManager::GetRandomObjectInRanger(const Object* finder, IngameType type, double range) {
  const Vec2 from = finder->Position();
  return PickRandom(type, [=](IngameObject& entity) {
    // The range is squared to match the squared distance, and its edge counts: with range 3, an
    // entity 3 away gives 9 <= 9 and is a candidate.
    return IsVisible(entity) && (entity.Position() - from).SqrLength() <= range * range;
  });
}

IngameObject* IngameEntityManager::GetRandomWeakestEnemyInRanger(const Object* finder, double range,
                                                                 const std::vector<IngameObject*>* excepts) {
  const Vec2 from = finder->Position();
  IngameObject* weakest = nullptr;
  // Starts at 100 and gives way on equal values, so an enemy with full HP can still be chosen.
  // Shares of 100, 40 and 40 lead to the third enemy.
  double lowest = 100;
  for (const Ref<IngameObject>& entity : Of(IngameType::ENEMY).entities) {
    if (!entity || !entity->IsInSideCamera || !IsVisible(*entity)) continue;
    // IsInSideCamera is a stored flag, whereas IsOutCamera measures the position now; an enemy has
    // to pass both.
    if ((entity->Position() - from).SqrLength() > range * range || entity->IsOutCamera()) continue;
    if (excepts && std::ranges::find(*excepts, entity.Get()) != excepts->end()) continue;
    const double percent = entity->GetCurrentHpPercentage();
    if (percent > lowest) continue;
    lowest = percent;
    weakest = entity.Get();
  }
  return weakest;
}

void IngameEntityManager::SendMessageToAllEnemy(const Telegram& telegram) {
  // A handler may register an enemy, and an insert into the live list would break the loop.
  // Enemies that arrive meanwhile don't get this telegram.
  const std::vector<Ref<IngameObject>> receivers = Of(IngameType::ENEMY).entities;
  for (const Ref<IngameObject>& receiver : receivers)
    if (receiver && !receiver->IsDead()) receiver->HandleMessage(telegram);
}

void IngameEntityManager::SendMessageToAll(IngameType type, const Telegram& telegram) {
  const std::vector<Ref<IngameObject>> receivers = Of(type).entities;
  for (const Ref<IngameObject>& receiver : receivers | std::views::reverse)
    if (receiver) receiver->HandleMessage(telegram);
}

std::vector<IngameObject*> IngameEntityManager::GetAllEnemyByType(IngameType type) {
  std::vector<IngameObject*> found;
  for (const Ref<IngameObject>& entity : Of(type).entities | std::views::reverse)
    if (entity) found.push_back(entity.Get());
  return found;
}

bool IngameEntityManager::HasAnyEnemyLive() {
  GameManager* hub = GameManager::Instance();
  // While the game is being quit the answer is true whatever the field holds, and the check for a
  // win is called off.
  if (hub && hub->IsQuitingGame()) {
    hub->SetCheckingWin(false);
    return true;
  }
  // A tower that the ship has left behind no longer holds up the level.
  const double behind = PlayerPosition().y - 3;
  // With the ship at y 10 the limit is 7: a living tower at 6.9 is ignored, one at 7 counts. Other
  // enemies count at any height, and an empty list gives false.
  return std::ranges::any_of(Of(IngameType::ENEMY).entities, [behind](const Ref<IngameObject>& enemy) {
    if (!enemy || enemy->IsDead()) return false;
    return enemy->GetSubType() != int(EnemyType::TOWER) || enemy->Position().y >= behind;
  });
}

// What the ship has passed is no longer there for it. A tower above the view is still to come, and needs its place.
bool IngameEntityManager::IsSkyClear() {
  constexpr int kStragglers = 2;
  int small = 0;
  return std::ranges::all_of(Of(IngameType::ENEMY).entities, [&small](const Ref<IngameObject>& enemy) {
    // Gaps, the dead, the hidden and whatever lies below the ship don't stand in the way.
    if (!enemy || !IsVisible(*enemy) || enemy->Position().y < PlayerPosition().y) return true;
    const EnemyType type = EnemyType(enemy->GetSubType());
    // Out of view, just a tower at or above the top edge, where view y is 1, blocks the sky.
    if (!Camera::Sees(enemy->Position())) return type != EnemyType::TOWER || Camera::ToView(enemy->Position()).y < 1;
    // In view, the first two small enemies pass and the third fails; one of any other type fails
    // at once, without being counted.
    return type == EnemyType::SMALL && ++small <= kStragglers;
  });
}

void IngameEntityManager::Test() {
  // Slots are counted one by one, since the size of a map includes its gaps.
  size_t count = 0;
  for (const EntityMap& map : m_IngameObjectMap)
    count += std::ranges::count_if(map.entities, [](const Ref<IngameObject>& entity) { return bool(entity); });
  std::string names;
  for (const Ref<IngameObject>& enemy : Of(IngameType::ENEMY).entities)
    if (enemy) names += enemy->Name();
  Log::Info("Count " + std::to_string(count));
  Log::Info("Ingame " + names);
}
