/*
 * Keeps an endless flight going, map after map. StartMap clears the last map's waves and resets
 * the spawn height, so it has to run before SpawnNextWave or SpawnBossWave fill the new map. Both
 * go through Add, which places a wave under the level's MapGroup and adjusts its spawners. A wave
 * removes itself once its spawners are gone, and IsMapDone combines that with the enemies still
 * alive. A coroutine changes pools and sky seconds after the start.
 */
#include "game/LevelDriver.h"

#include "combat/entities/IngameEntityManager.h"
#include "core/SpineTextureManager.h"
#include "core/SpriteManager.h"
#include "engine/Camera.h"
#include "engine/Object.h"
#include "engine/Register.h"
#include "game/EnviromentController.h"
#include "game/GameManager.h"
#include "game/MapGroup.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/Spawner.h"

REGISTER(LevelDriver)
REGISTER(EndlessWave)
REGISTER(WaveDriver)

namespace {

constexpr int kMostMore = 5;

// These two pools grow with the busiest moment of a flight.
void CheckAndRemoveUnusedObject() {
  for (const char* name : {"Bullet_1", "EffectSpark"}) SimplePool::ClampPools(name, 50);
}

}

Object* LevelDriver::Place(const Template& content, Object* parent, double y) {
  Object* made = content.Make(parent);
  if (made) made->SetPosition({0, y});
  return made;
}

Wait LevelDriver::SkyIsReady() const { return SpineTextureManager::Instance()->WaitForBackground(m_CurrentWorld); }

void LevelDriver::ShowSky() {
  // Unloading is skipped when the world stays the same, or the sky about to be shown would lose
  // its material.
  if (m_PreviousWorld != -1 && m_PreviousWorld != m_CurrentWorld)
    SpineTextureManager::Instance()->UnloadBackgroundMaterialByName(m_PreviousWorld);
  if (EnviromentController* scenery = Hub().GetEnviromentController()) scenery->SetupWorldMap(m_CurrentWorld);
}

void LevelDriver::Destroyed() {
  if (SpineTextureManager* skies = SpineTextureManager::Instance())
    skies->UnloadBackgroundMaterialByName(m_CurrentWorld);
}

void EndlessWave::Created() {
  for (Object* child : GetObject()->Children())
    if (Spawner* spawner = child->Get<Spawner>()) m_Spawner.emplace_back(spawner);
}

void EndlessWave::EachFrame() {
  // A Ref turns false when its spawner is gone. A wave that never had one is passed in its first
  // frame.
  std::erase_if(m_Spawner, [](const Ref<Spawner>& spawner) { return !spawner; });
  if (!m_Spawner.empty()) return;
  Hub().IncreasePassedWave(1);
  GetObject()->Destroy();
}

bool WaveDriver::IsMapDone() const {
  return !Hub().IsChangingScene() && std::ranges::all_of(m_EndlessWaves, [](const Ref<EndlessWave>& wave) {
    return !wave || wave->IsSpawnDone();
  }) && !IngameEntityManager::Instance()->HasAnyEnemyLive();
}

void WaveDriver::StartMap() {
  IsBossFighting = false;
  // The first map adds 0, the second 1, and from the sixth on it stays at 5.
  m_OffsetAmount = std::min(m_TotalGenerateMap++, kMostMore);
  ClearPreviousWaves();
  m_NextSpawnPointY = Camera::Position().y + 10;
  Hub().CloudOut();
  Start(OnWaitingChangeMap());
}

void WaveDriver::ClearPreviousWaves() {
  m_PreviousInwaveEnemyNames = std::exchange(m_CurrentInwaveEnemyNames, {});
  for (const Ref<EndlessWave>& wave : std::exchange(m_EndlessWaves, {}))
    if (wave) wave->GetObject()->Destroy();
}

// Only the sky changes; the enemies are there at once.
Routine WaveDriver::OnWaitingChangeMap() {
  co_await SkyIsReady();
  co_await Seconds(2);
  // By now the new waves must have entered their names, since an old name that isn't among them
  // loses its pool.
  RemoveUnusedPool();
  co_await Seconds(1);
  CheckAndRemoveUnusedObject();
  ShowSky();
}

void WaveDriver::RemoveUnusedPool() {
  for (const std::string& name : m_PreviousInwaveEnemyNames)
    if (std::ranges::find(m_CurrentInwaveEnemyNames, name) == m_CurrentInwaveEnemyNames.end())
      SpriteManager::ReleasePools(name);
}

void WaveDriver::SpawnBossWave(int id, int level) {
  // Set before Add, which then leaves the planned amounts as they are.
  IsBossFighting = true;
  Add(Template("levels/EndlessWaves/Boss/Boss_Wave_" + std::to_string(id + 1)), Camera::Position().y + 5, level);
}

void WaveDriver::SpawnNextWave(const Template& wave, int level, double gap) {
  Add(wave, m_NextSpawnPointY, level);
  // A wave that couldn't be placed leaves the height alone, so the next one takes its spot.
  // Otherwise a topmost spawner at 30 and a gap of 5 put the next wave at 35.
  if (!m_EndlessWaves.back()) return;
  double highest = 0;
  for (const Ref<Spawner>& spawner : m_EndlessWaves.back()->Spawners())
    highest = std::max(highest, spawner->Position().y);
  m_NextSpawnPointY = highest + gap;
}

void WaveDriver::Add(const Template& wave, double y, int level) {
  MapGroup* map = Hub().Level().m_MapGroup.Get();
  Object* made = map ? Place(wave, map->GetObject(), y) : nullptr;
  EndlessWave* placed = made ? made->Get<EndlessWave>() : nullptr;
  m_EndlessWaves.emplace_back(placed); // also a missing one, which counts as done
  if (!placed) return;
  for (const Ref<Spawner>& spawner : placed->Spawners()) {
    const std::string name = spawner->EnemyName();
    if (std::ranges::find(m_CurrentInwaveEnemyNames, name) == m_CurrentInwaveEnemyNames.end())
      m_CurrentInwaveEnemyNames.push_back(name);
    spawner->m_Level = level;
    // A stream of 7 has 12 ships from the sixth map on; other kinds of spawner keep their amount.
    if (!IsBossFighting &&
        (spawner->m_SpawnerType == SpawnerType::STRAIGHT || spawner->m_SpawnerType == SpawnerType::ORBIT))
      spawner->m_Amount += m_OffsetAmount;
    Hub().InitBulletByEnemyID(spawner->m_ID, 10);
  }
}
