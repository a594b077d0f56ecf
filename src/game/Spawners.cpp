// The kinds of spawners, and how strong their enemies are.

#include "combat/enemies/Enemy119.h"
#include "combat/enemies/Meteorite.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/entities/Spline.h"
#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/MapGroup.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/Spawner.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProgress.h"
#include "ui/base/GUIManager.h"

REGISTER(OnceSpawner)
REGISTER(MeteoriteSpawn)
REGISTER(RouteSpawner)
REGISTER(StraightSpawner)
REGISTER(OrbitSpawner)

namespace {

constexpr int kTwoHeadTower = 119;

// The enemy of the same type in the world that the player has reached.
const CharacterInfo* RowByWorld(int id) {
  const GameData& data = GameManager::GameData();
  const CharacterInfo* own = data.GetEnemyInfo(id);
  return own ? data.GetCharacterInfoByWorld(MyProgress().GetCurrentPassedWorld(), own->characterType) : nullptr;
}

// In view, or still on the way into it. Falling rockets aren't asked: no radar shows them.
bool IsAnyoneMet() {
  const auto enemies = IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY);
  return std::ranges::any_of(enemies, [](IngameObject* enemy) {
    return !enemy->IsDead() && !enemy->IsHideOnRadar && (!enemy->IsInSideCamera || Camera::Sees(enemy->Position()));
  });
}

}

BigNumber Spawner::GetHpByWorld(int id) {
  const CharacterInfo* row = RowByWorld(id);
  return row ? GameData::GetEnemyHP(*row, 1) : 0;
}

const PartInfo* Spawner::GetPartInfoByWorld(int id) {
  const CharacterInfo* row = RowByWorld(id);
  return row && !row->weapons.empty() ? Catalogue().GetPartInfo(row->weapons.front(), PartType::MAIN) : nullptr;
}

EnemyOrder Spawner::Order(Vec2 position) const {
  EnemyOrder order{.name = EnemyName(), .id = m_ID, .level = m_Level, .position = position, .dropMatchID = spawnerID};
  if (m_IsFixInfoByWorld) {
    order.hp = GetHpByWorld(m_ID);
    order.strength = GetPartInfoByWorld(m_ID);
  }
  return order;
}

// The boss of the world's event comes when its room is ready.
void OnceSpawner::TriggerEntered(Trigger& other) {
  if (!Mode().isLedByRoom) Spawner::TriggerEntered(other);
}

void OnceSpawner::StartSpawn() {
  m_Amount = 1;
  IsSpawn = true;
  if (Mode().hasMissions && Hub().IsBossEnemy(m_ID))
    Start(ComeLast());
  else
    Begin();
}

// A boss chases the others away, and one of the missions is to destroy them all. So he waits above the view until they
// have come and fallen, but not for ever, nor for those that have left the view for good.
Routine OnceSpawner::ComeLast() {
  constexpr double kLook = 0.25, kPatience = 20, kEmptySky = 1.5;
  const auto isAnyToCome = [this] {
    const MapGroup* map = Hub().Level().m_MapGroup.Get();
    return map && map->IsHasAnySpawner(this);
  };
  const auto isAnyLeft = [isAnyToCome] { return isAnyToCome() || IngameEntityManager::Instance()->HasAnyEnemyLive(); };
  for (double waited = 0, empty = 0; waited < kPatience && empty < kEmptySky && isAnyLeft(); waited += kLook) {
    co_await Seconds(kLook);
    empty = isAnyToCome() || IsAnyoneMet() ? 0 : empty + kLook;
  }
  Begin();
}

void OnceSpawner::Spawn() {
  if (m_ID == kTwoHeadTower) return SpawnTwoHeadTower();
  for (const Vec2 point : m_Points) {
    EnemyOrder order = Order(GetObject()->ToWorld(point));
    order.isLastEnemy = IsLastEnemySpawner;
    if (!SpawnEnemy(order)) {
      Log::Error("Spawner Name " + Name());
      continue;
    }
    if (Hub().IsBossEnemy(m_ID)) EventManager::TriggerEvent("BossWarning");
    EventManager::TriggerEvent("SpawnEventEnemy");
  }
}

// One tower between the first two points.
void OnceSpawner::SpawnTwoHeadTower() {
  const Vec2 heads[] = {GetObject()->ToWorld(At(m_Points, 0)), GetObject()->ToWorld(At(m_Points, 1))};
  Vec2 place = heads[0];
  if (GUIManager::Instance()->IsLongDevice) place.x = std::clamp(place.x, -3.8, 3.8);
  Enemy* tower = SpawnEnemy(Order(place));
  if (Enemy119* gate = tower ? tower->As<Enemy119>() : nullptr) gate->SetHeadPoints(heads[0], heads[1]);
}

void OnceSpawner::OnAllSpawned() {
  GetObject()->Destroy();
  OnSpawnDone();
}

void MeteoriteSpawn::Spawn() {
  for (size_t i = 0; i < m_Points.size(); ++i) {
    EnemyOrder order = Order(GetObject()->ToWorld(m_Points[i]));
    order.isLastEnemy = IsLastEnemySpawner;
    order.hpFactor = std::max(At(m_ScaleSize, i), 0.4);
    order.speedFactor = At(SpeedRate, i);
    Enemy* rock = PrepareEnemy(order);
    if (!rock) continue;
    MarkInsideCamera(*rock);
    if (Meteorite* meteorite = rock->As<Meteorite>()) meteorite->Setup(m_Angle, order.hpFactor);
    rock->Battlecry();
  }
}

void MeteoriteSpawn::OnAllSpawned() {
  GetObject()->Destroy();
  OnSpawnDone();
}

void RouteSpawner::StartSpawn() {
  m_Gone = 0;
  Begin();
}

void RouteSpawner::CountGone() {
  if (++m_Gone == m_Amount) GetObject()->Destroy();
}

// On its way with the camera; the end of the route takes it out without a reward.
Enemy* RouteSpawner::SpawnOnRoute(Vec2 position, double hpFactor) {
  EnemyOrder order = Order(position);
  order.hpFactor = hpFactor;
  Enemy* enemy = PrepareEnemy(order);
  if (!enemy) {
    CountGone();
    return nullptr;
  }
  enemy->IsFollowCamera = true;
  enemy->SetDeadCallback([spawner = Ref<RouteSpawner>(this)] {
    if (spawner) spawner->CountGone();
  });
  if (m_Speed > 0) enemy->SetConstantSpeed(m_Speed);
  MarkInsideCamera(*enemy);
  return enemy;
}

void StraightSpawner::Spawn() {
  const std::vector<Object*> route{At(m_Points, 0).Get(), At(m_Points, 1).Get()};
  if (Enemy* enemy = SpawnOnRoute(route[0]->Position(), 1)) enemy->MoveByOrbits(route, [enemy] { enemy->Execute(); });
}

void OrbitSpawner::Spawn() {
  Enemy* enemy = SpawnOnRoute(m_Spline->GetPoint(0), Mode().isDemo ? 1.0 / 6 : 1);
  if (!enemy) return;
  m_SpawnedCharacters.push_back({enemy, enemy->ID()});
  enemy->MoveBySplineOrbit(m_Spline.Get(), [enemy] { enemy->Execute(); });
}

void OrbitSpawner::EachFrame() {
  RouteSpawner::EachFrame();
  if (IsSpawn && Mode().isEndless) CheckTimeOut();
}

// The endless modes don't wait for ever for an enemy that got lost.
void OrbitSpawner::CheckTimeOut() {
  m_LifeTime += Time::Delta;
  if (m_LifeTime <= 25) return;
  m_EndlessCheckTime += Time::Delta;
  if (m_EndlessCheckTime <= 1) return;
  m_EndlessCheckTime = 0;
  if (!IsAllCharDead()) return;
  Log::Info("Spawner Time out");
  Leave();
  OnSpawnDone();
  GetObject()->Destroy();
}

bool OrbitSpawner::IsAllCharDead() const {
  return std::ranges::all_of(m_SpawnedCharacters, [](const Spawned& spawned) {
    return !spawned.character || spawned.character->IsDeactive() || spawned.character->ID() != spawned.id;
  });
}
