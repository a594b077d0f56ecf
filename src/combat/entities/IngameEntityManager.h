#pragma once

#include <array>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "combat/entities/IngameObject.h"

class IngameItem;

// Knows everything that is alive in a battle, by entity id and by kind, and finds targets. It lives for the whole run
// and is emptied when a level is left. Queries allocate nothing and give null when nothing fits.
class IngameEntityManager {
 public:
  static IngameEntityManager* Instance();

  void RegisterEntity(IngameObject* entity);
  void RemoveEntity(IngameObject* entity);
  void UnregisterEntity(IngameObject* entity); // also takes its id away
  IngameObject* GetEntityFromID(int id);
  int TakeID(); // the next free entity id
  IngameObject* GetDummyTarget() const { return m_DummyTarget.Get(); }
  void ClearCharacterMap();

  // What the enemies of a spawner still owe: 0 nothing, 1 a power booster, 2 a super booster.
  void RegisterDrop(int id, int kind) { m_DropMatch.try_emplace(id, kind); }
  void UnregisterDrop(int id) { m_DropMatch.erase(id); }
  void EditDropMatch(int id, int kind) { Edit(m_DropMatch, id, kind); }
  int GetDropID(int id) const { return KindOf(m_DropMatch, id); }
  // And of ship parts.
  void RegisterDropPartItem(int id, int kind) { m_DropPartItemMatch.try_emplace(id, kind); }
  void UnregisterDropPartItem(int id) { m_DropPartItemMatch.erase(id); }
  void EditDropMatchPartItem(int id, int kind) { Edit(m_DropPartItemMatch, id, kind); }
  int GetDropPartItemID(int id) const { return KindOf(m_DropPartItemMatch, id); }

  IngameObject* GetNearestEnemy(const Object* finder) { return GetNearestObject(finder, IngameType::ENEMY); }
  IngameObject* GetNearestObject(const Object* finder, IngameType type);
  // Within a part of the view: 0 to 1 across it.
  IngameObject* GetNearestEnemyInside(const Object* finder, double minX, double maxX, double minY, double maxY);
  IngameItem* GetNearestItem(const Object* finder); // no ship parts
  IngameObject* GetRandomObject(const Object* finder, IngameType type);
  IngameObject* GetRandomEnemyInside(const Object* finder) { return GetRandomObject(finder, IngameType::ENEMY); }
  IngameObject* GetRandomObjectInRanger(const Object* finder, IngameType type, double range);
  // The one with the smallest share of its HP left; the latest of several.
  IngameObject* GetRandomWeakestEnemyInRanger(const Object* finder, double range,
                                              const std::vector<IngameObject*>* excepts = nullptr);

  // Receivers may come and go meanwhile.
  void SendMessageToAllEnemy(const Telegram& telegram);
  void SendMessageToAllTinyShip(const Telegram& telegram) { SendMessageToAll(IngameType::ALLIANCE, telegram); }
  void SendMessageToAll(IngameType type, const Telegram& telegram); // also to dead ones
  std::vector<IngameObject*> GetAllEnemyByType(IngameType type);    // of any kind, also dead ones, the latest first
  bool HasAnyEnemyLive();                                           // that still counts for the level
  bool IsSkyClear();                                                // but for stragglers, so that more may come
  void Test();                                                      // logs who is there

 private:
  // The entities of a kind by rising id, which is the order in which they came. One that leaves only leaves a gap, so
  // coming and going moves no memory.
  struct EntityMap {
    std::vector<int> ids;
    std::vector<Ref<IngameObject>> entities;

    Ref<IngameObject>* Find(int id);
    void Set(int id, IngameObject* entity);
    void CloseGaps();
  };
  using DropTable = std::map<int, int>; // by spawner
  static void Edit(DropTable& drops, int id, int kind);
  static int KindOf(const DropTable& drops, int id);
  EntityMap& Of(IngameType type) { return m_IngameObjectMap[size_t(type)]; }
  template <class Fits>
  IngameObject* PickRandom(IngameType type, Fits fits);

  std::array<EntityMap, 8> m_IngameObjectMap; // by kind
  DropTable m_DropMatch, m_DropPartItemMatch;
  Ref<IngameObject> m_DummyTarget;
  std::vector<IngameObject*> randomList; // the candidates of a query
  int m_NextID = 0;
};
