#include "game/MapGroup.h"

#include "core/IngameEntityManager.h"
#include "data/CharacterInfo.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Spawner.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

REGISTER(MapGroup)

namespace {

// What the harder difficulties add: levels to all enemies, and small ones to each orbit.
struct Bonus {
  int level, orbit;
};
constexpr Bonus kBonuses[] = {{0, 0}, {12, 2}, {20, 4}};

// Parts of others and harmless things, which no mission counts.
bool IsCounted(int id) { return id != 119 && (id < 162 || id > 164); }

}

void MapGroup::Init() {
  GameManager& hub = *GameManager::Instance();
  hub.m_MapGroup = this;
  m_TotalEnemy = 0;
  m_Spawners.clear();
  const Bonus bonus = kBonuses[static_cast<int>(ProfileManager::MyProfile().GetCurrentGameMode())];
  std::vector<Object*> unused;
  Spawner* lastMedium = nullptr;
  double highest = 0;
  for (Object* child : GetObject()->Children()) {
    Spawner* spawner = child->Get<Spawner>();
    if (!child->IsSelfActive()) unused.push_back(child);
    if (!child->IsSelfActive() || !spawner) continue;
    const EnemyType type = hub.GetEnemyType(spawner->m_ID);
    if (IsCounted(spawner->m_ID)) m_TotalEnemy += spawner->GetTotalAmount();
    spawner->m_Level += bonus.level;
    if (type == EnemyType::SMALL && spawner->m_SpawnerType == SpawnerType::ORBIT) spawner->m_Amount += bonus.orbit;
    if (type == EnemyType::BOSS) IsHasBoss = true;
    if (type == EnemyType::MEDIUM && spawner->Position().y > highest) {
      highest = spawner->Position().y;
      lastMedium = spawner;
    }
    m_Spawners.emplace_back(spawner);
    spawner->spawnerID = static_cast<int>(m_Spawners.size());
    IngameEntityManager::Instance()->RegisterDrop(spawner->spawnerID, spawner->HasSuper     ? 2
                                                                      : spawner->HasBooster ? 1
                                                                                            : 0);
  }
  CountintEnemy();
  for (Object* child : unused) child->Destroy();
  if (lastMedium) lastMedium->IsLastEnemySpawner = true;
  if (IsHasBoss) hub.SetActiveWinDetectingCollider(false);
}

// Also those that this difficulty leaves out, whose bullets are prepared all the same.
void MapGroup::CountintEnemy() {
  m_TotalEnemyDic.clear();
  for (const Object* child : GetObject()->Children()) {
    const Spawner* spawner = child->Get<Spawner>();
    if (!spawner) continue;
    m_TotalEnemyDic[spawner->m_ID] += spawner->GetTotalAmount();
    m_PrefabNameDic.try_emplace(spawner->m_ID, spawner->m_SpawnerObject.Name());
  }
}

bool MapGroup::IsHasAnySpawner() const {
  return std::ranges::any_of(m_Spawners, [](const Ref<Spawner>& spawner) { return bool(spawner); });
}

void MapGroup::RemoveSpawner(const Spawner* spawner) { std::erase(m_Spawners, spawner); }
