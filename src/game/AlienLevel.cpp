/*
 * Runs the alien mode: the map group announces and switches on one wave at a time, and each wave
 * spawns, moves and watches its own aliens. A wave flies in along its splines, and after showTime
 * its routines make it sway or chase, jump and shoot. When all its aliens are gone it triggers
 * "HandleWaveComplete" and destroys itself, and the group answers with the next wave. Ordinary
 * waves are drawn at random, and bosses only once none of those are left.
 */
#include "game/AlienLevel.h"

#include "combat/enemies/EnemyAlien.h"
#include "combat/entities/CameraController.h"
#include "combat/entities/Spline.h"
#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/SceneParts.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"

REGISTER(AlienSkin)
REGISTER(AlienSpawner)
REGISTER(MapGroupAlienMode)

namespace {

constexpr double kBossBelowSpawner = 8;
constexpr double kBannerHeight = 317.4, kBannerAside = 2000;

}

// An alien whose ID has changed counts as gone too, since it is no longer the one this wave
// placed.
bool AlienSpawner::Placed::IsGone() const { return alien && (alien->IsDeactive() || alien->ID() != id); }

void AlienSpawner::StartSpawn() {
  // Chasers leave the formation, so a chasing wave neither sways nor shoots nor jumps, whatever
  // its data says.
  if (isChase) isAttack = isJump = false;
  Begin();
  Start(WaitDestroyPath());
  // A boss wave has no formation to move.
  if (isBossWave) return;
  Start(isChase ? OnChassing() : OnDrifting());
  if (isJump) Start(Act(&EnemyAlien::Jump));
  if (isAttack) Start(Act(&EnemyAlien::Attack));
}

// The level's number and the chosen difficulty make the aliens quicker.
void AlienSpawner::Spawn() {
  const int difficulty = int(Hub().GetDifficultLevel());
  // Difficulties 1 to 3 read entries 0 to 2 of the table. Others leave the level as it is.
  const int level =
      m_Level * (difficulty >= 1 && difficulty <= 3 ? Catalogue().GetAlienLevelDifficult()[size_t(difficulty - 1)] : 1);
  // One enemy comes for each way. A boss wave needs a way in its list as well, though the boss
  // does not fly it, and two ways would bring two bosses.
  for (const Ref<Spline>& way : m_Spline)
    if (way) Hub().IsBossEnemy(m_ID) ? PlaceBoss(level) : PlaceAlien(*way, level);
}

// The boss is not entered in m_Spawned, so this wave counts as complete as soon as OnAllSpawned
// has run. A spawner at height 23 places it at 15.
void AlienSpawner::PlaceBoss(int level) {
  EnemyOrder order = Order({0, Position().y - kBossBelowSpawner});
  order.level = level;
  order.isLastEnemy = IsLastEnemySpawner;
  if (SpawnEnemy(order)) EventManager::TriggerEvent("BossWarning");
}

void AlienSpawner::PlaceAlien(Spline& way, int level) {
  EnemyOrder order = Order(way.GetPoint(0));
  order.level = level;
  Enemy* enemy = PrepareEnemy(order);
  EnemyAlien* alien = enemy ? enemy->As<EnemyAlien>() : nullptr;
  if (!alien) return;
  // The formation's parent is what OnDrifting moves, and it carries the aliens along.
  alien->GetObject()->SetParent(Parent.Get());
  const AlienSkin* skin = way.Get<AlienSkin>();
  alien->SetSke(skin ? skin->skinID : 0);
  const int selected = MyProgress().GetSelectedLevelAlien(), difficulty = int(Hub().GetDifficultLevel()) - 1;
  // A level outside the table uses the first row.
  const size_t row = selected >= 0 && selected < int(GameData::m_ALIEN_JUMP_DURATION.size()) ? size_t(selected) : 0;
  // The mode tables hold percents, so 100 changes nothing. A difficulty without an entry counts as
  // a factor of 1.
  const auto percent = [difficulty](const auto& table) {
    return difficulty >= 0 && difficulty < int(table.size()) ? table[size_t(difficulty)] / 100 : 1;
  };
  alien->Setup(GameData::m_ALIEN_JUMP_DURATION[row] * percent(GameData::m_ALIEN_JUMP_DURATION_MODE),
               GameData::m_ALIEN_CHASING_STOP_TIME[row] * percent(GameData::m_ALIEN_CHASING_STOP_TIME_MODE),
               GameData::m_ALIEN_CHASING_SPEED[row] * percent(GameData::m_ALIEN_CHASING_SPEED_MODE));
  m_Spawned.push_back({alien, alien->ID()});
  alien->IsMovingRotate = false;
  alien->SetEaseType(easeType);
  if (m_Speed > 0) alien->SetConstantSpeed(m_Speed);
  // Nothing is done at the end of the way: the routines go by showTime, not by arrival, so
  // showTime must cover the flight.
  alien->MoveBySplineOrbit(&way, [] {});
}

void AlienSpawner::OnAllSpawned() {
  // An empty list passes IsAllCharDead, so without this flag an alien wave would be complete
  // before its first alien came.
  m_IsComplete = true;
  OnSpawnDone();
}

Routine AlienSpawner::WaitDestroyPath() {
  co_await Seconds(showTime);
  for (const Placed& placed : m_Spawned)
    if (placed.alien) placed.alien->IsInSideCamera = true;
  // The ways outlast showTime by a second, for aliens that are still on them. With the default of
  // 4 they go after 5 seconds.
  co_await Seconds(1);
  for (const Ref<Spline>& way : m_Spline)
    if (way) way->GetObject()->Destroy();
}

Routine AlienSpawner::OnDrifting() {
  co_await Seconds(showTime);
  // Each alien's place is noted before the parent starts to move. It is local to the parent, so
  // the sway does not alter it.
  for (const Placed& placed : m_Spawned)
    if (placed.alien) placed.alien->posEnemyFirstLocal = placed.alien->GetObject()->LocalPosition();
  const Vec2 middle = Parent->LocalPosition();
  // From a middle at 0 this covers 1 unit in 1 second, and the loop after it 2 units in 2 seconds,
  // so the pace stays even.
  MoveLocalTo(Parent.Get(), {-1, middle.y}, 1);
  co_await Seconds(1);
  MoveLocalTo(Parent.Get(), {1, middle.y}, 2).Loop(-1, true);
}

Routine AlienSpawner::OnChassing() {
  co_await Seconds(showTime);
  // Counts by index because the list may grow while the routine waits, which could break an
  // iterator. Act does the same.
  for (size_t i = 0; i < m_Spawned.size(); ++i) {
    if (EnemyAlien* alien = m_Spawned[i].alien.Get(); alien && alien->IsActive()) alien->Chase();
    co_await Seconds(RandomFloat(0.5, 1));
  }
}

Routine AlienSpawner::Act(void (EnemyAlien::*act)()) {
  co_await Seconds(showTime);
  while (true) {
    for (size_t i = 0; i < m_Spawned.size(); ++i) {
      // The upper bound is left out: of 0 to 9, the rolls 5 to 9 skip the alien.
      if (RandomInt(0, 10) > 4 || m_Spawned[i].IsGone() || !m_Spawned[i].alien) continue;
      (m_Spawned[i].alien.Get()->*act)();
      co_await Seconds(RandomFloat(0.5, 1));
    }
    // Also keeps the game running: when no alien has acted, this is the only wait in the loop, and
    // without it the loop would never give the frame back.
    co_await Seconds(5);
  }
}

void AlienSpawner::EachFrame() {
  const CameraController* camera = BattleCamera();
  // Alien waves travel with the camera, while a boss wave stays where it was put.
  if (!isBossWave && camera) GetObject()->Translate(camera->GetMovement());
  if (!m_IsComplete || Hub().IsQuitingGame() || !IsAllCharDead()) return;
  EventManager::TriggerEvent("HandleWaveComplete");
  if (IsLastEnemySpawner) Hub().SetCheckingWin(true);
  // Ends the wave for good, so that later frames do not report it again.
  GetObject()->Destroy();
}

void MapGroupAlienMode::Created() {
  MapGroup::Created();
  totalWave = int(m_Spawners.size());
}

// As strong as the level's world, whoever the player may be.
void MapGroupAlienMode::SpawnHalloweenEnemy() {
  const int id = RandomInt(275, 277);
  SpawnEnemy({.name = "Halloween_Enemy" + std::to_string(id),
              .id = id,
              .position = {RandomFloat(-5, 5), Camera::Position().y + 16},
              .hp = GameData::GetEventEnemyHp(Hub().GetCurrentWorld(), Hub().GetCurrentGameMode())});
}

void MapGroupAlienMode::FirstFrame() {
  MapGroup::FirstFrame();
  EventManager::StartListening("HandleWaveComplete", this, &MapGroupAlienMode::HandleWaveComplete);
  Start(WaitForNextWave());
}

void MapGroupAlienMode::EachFrame() {
  MapGroup::EachFrame();
  // Waves that wait are still children of the group and keep up with the camera through it.
  if (const CameraController* camera = BattleCamera()) GetObject()->Translate(camera->GetMovement());
}

Routine MapGroupAlienMode::WaitForNextWave() {
  // Reached after the last wave, when HandleWaveComplete asks once more.
  if (currentWave == totalWave) co_return;
  co_await Seconds(0.25);
  // The wave is counted here, before it appears, so IsMoreToCome is already false while the last
  // banner shows.
  const std::string wave = GameText(539) + " " + std::to_string(++currentWave) + "/" + std::to_string(totalWave);
  if (InGameAlienMode* display = Scene::FindOne<InGameAlienMode>())
    display->ChangeText(GameText(338) + " " + std::to_string(MyProgress().GetSelectedLevelAlien() + 1), wave);
  if (NextWavePrefab* banner = Scene::FindOne<NextWavePrefab>()) {
    banner->currentWave->Set(wave);
    banner->GetObject()->SetLocalPosition({-kBannerAside, kBannerHeight});
    MoveLocalTo(banner->GetObject(), {0, kBannerHeight}, 0.5).With(Ease::OUT);
    // Both moves are ordered at once. The banner arrives after half a second, stands until the
    // third, and leaves just as the wave is switched on.
    MoveLocalTo(banner->GetObject(), {kBannerAside, kBannerHeight}, 0.5).Delay(3).With(Ease::OUT);
  }
  co_await Seconds(3);
  AlienSpawner* next = ChooseWave();
  if (!next) co_return;
  // Left under the group, it would get the camera's movement twice, from the group and from its
  // own EachFrame.
  next->GetObject()->SetParent(GetObject()->Parent()); // it moves by itself from now on
  next->SetActive(true);
  currentSpawner = next;
}

void MapGroupAlienMode::OnGameOver() {
  // Taken out of the field first, so a second call finds nothing and does not push the wave up
  // again.
  const Ref<AlienSpawner> wave = std::exchange(currentSpawner, {});
  if (!wave) return;
  wave->GetObject()->Translate(Vec2::Up() * 10);
  wave->GetObject()->DestroyAfter(0.5);
}

AlienSpawner* MapGroupAlienMode::ChooseWave() const {
  std::vector<AlienSpawner*> waiting, bosses;
  for (const Ref<Spawner>& spawner : m_Spawners)
    if (auto* wave = spawner ? spawner->As<AlienSpawner>() : nullptr)
      (wave->IsBossWave() ? bosses : waiting).push_back(wave);
  // Bosses join the draw only when no ordinary wave is left. Waves that have ended are passed over
  // by the null check above.
  if (waiting.empty()) waiting = bosses;
  return waiting.empty() ? nullptr : waiting[size_t(RandomInt(0, int(waiting.size())))];
}
