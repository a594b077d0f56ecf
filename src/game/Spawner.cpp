/*
 * Takes a spawner from its trigger to its end. StartSpawn of the kind leads to Begin, whose
 * routine calls Spawn once for each round, then leaves the map's list and reports that it is done.
 */
#include "game/Spawner.h"

#include "combat/entities/CameraController.h"
#include "engine/Guard.h"
#include "engine/Object.h"
#include "engine/Register.h"
#include "engine/Trigger.h"
#include "game/GameManager.h"
#include "game/MapGroup.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"

REGISTER(Spawner)
REGISTER(GroupSpawner)

std::string Spawner::EnemyName() const {
  return m_SpawnerObject.Name().empty() ? "Enemy" + std::to_string(m_ID) : m_SpawnerObject.Name();
}

void Spawner::TriggerEntered(Trigger& other) {
  if (!IsSpawn && other.GetObject()->Tag() == m_FindingTag) StartSpawn();
}

void Spawner::EachFrame() {
  const CameraController* camera = BattleCamera();
  if (IsSpawn && camera && camera->IsMoving) GetObject()->Translate(camera->GetMovement());
}

void Spawner::Begin() {
  IsSpawn = true;
  Start(OnSpawning());
}

Routine Spawner::OnSpawning() {
  for (int i = 0; i < m_Amount; ++i) {
    // Guarded, so that a round that fails doesn't keep the later ones from coming. The pause
    // follows the last round too: 3 rounds at 0.5 seconds end after 1.5.
    Guarded(Name(), [this] { Spawn(); });
    co_await Seconds(m_SpawnRate);
  }
  // Comes first, because OnAllSpawned may destroy the object.
  Leave();
  OnAllSpawned();
}

void Spawner::Leave() {
  if (MapGroup* map = Hub().Level().m_MapGroup.Get()) map->RemoveSpawner(this);
}

void Spawner::OnAllSpawned() { OnSpawnDone(); }

void Spawner::OnSpawnDone() {
  if (m_SpawnDoneCallback) m_SpawnDoneCallback();
}

void GroupSpawner::StartSpawn() {
  IsSpawn = true;
  // Loops over a copy, which stays valid if a start changes the list.
  for (const Ref<Spawner>& spawner : std::vector(m_Spawners))
    if (spawner) spawner->StartSpawn();
  Leave();
  OnSpawnDone();
}
