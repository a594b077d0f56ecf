/*
 * Runs a level's spawners from setup to victory and sends the hazards and visitors that come on
 * top of them. Init lists the spawners in use and raises them to the difficulty; RemoveSpawner
 * takes them off again, and the last one starts the win unless there is a boss. In between,
 * EachFrame watches for an empty sky and has BringNext pull the rest of the level closer. Rocket
 * volleys and event enemies share CountSpawnRocket, which makes both faster as the fight goes on.
 */
#include "game/MapGroup.h"

#include "combat/enemies/Hazards.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/weapons/LaserHazards.h"
#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "core/SpriteManager.h"
#include "data/CharacterInfo.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "events/GameEventManager.h"
#include "game/EditorManager.h"
#include "game/GameManager.h"
#include "game/LevelPlans.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/Spawner.h"
#include "game/modes/Mode.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProgress.h"

REGISTER(MapGroup)

namespace {

constexpr int kMoreInOrbit[] = {0, 2, 4}; // small enemies, by difficulty

constexpr double kDetector = 14;     // its upper edge, above the middle of the view
constexpr double kPatience = 0.05;   // seconds of a clear sky
constexpr double kTimeToEnter = 1.3; // that the next ones get before more are called
constexpr double kHidden = 0.8;      // so far above the view a tower can't be seen

}

// Ids 119 and 162 to 164 add nothing to m_TotalEnemy, though CountintEnemy still enters them in
// its table.
bool MapGroup::IsCounted(int id) { return id != 119 && (id < 162 || id > 164); }

void MapGroup::Init() {
  GameManager& hub = Hub();
  hub.Level().m_MapGroup = this;
  m_TotalEnemy = 0;
  m_Spawners.clear();
  // Serves as an index into kHarderBy and kMoreInOrbit, so it has to stay between 0 and 2.
  const int difficulty = int(MyProgress().GetCurrentGameMode());
  std::vector<Object*> unused;
  Spawner* lastMedium = nullptr;
  double highest = 0;
  for (Object* child : GetObject()->Children()) {
    Spawner* spawner = child->Get<Spawner>();
    const bool isUsed = child->IsSelfActive() || m_KeepsInactive;
    if (!isUsed) unused.push_back(child);
    if (!isUsed || !spawner) continue;
    const EnemyType type = hub.GetEnemyType(spawner->m_ID);
    if (IsCounted(spawner->m_ID)) m_TotalEnemy += spawner->GetTotalAmount();
    // A spawner of level 5 becomes 17 on the second difficulty and 25 on the third.
    spawner->m_Level += kHarderBy[difficulty];
    if (type == EnemyType::SMALL && spawner->m_SpawnerType == SpawnerType::ORBIT)
      spawner->m_Amount += kMoreInOrbit[difficulty];
    if (type == EnemyType::BOSS) IsHasBoss = true;
    // Finds the topmost medium spawner above height 0; of two at the same height the first one
    // stays.
    if (type == EnemyType::MEDIUM && spawner->Position().y > highest) {
      highest = spawner->Position().y;
      lastMedium = spawner;
    }
    m_Spawners.emplace_back(spawner);
    // Taken after the spawner is in the list, so ids begin at 1. The drop is registered under this
    // id and needs it set.
    spawner->spawnerID = int(m_Spawners.size());
    IngameEntityManager::Instance()->RegisterDrop(spawner->spawnerID, spawner->GetDropKind());
  }
  // Has to come before the unused children are destroyed, because it counts them, too.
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
    // Spawners with the same id add up their amounts, but the first one's template name is kept.
    m_PrefabNameDic.try_emplace(spawner->m_ID, spawner->EnemyName());
  }
}

bool MapGroup::IsHasAnySpawner(const Spawner* besides) const {
  return std::ranges::any_of(m_Spawners, [besides](const Ref<Spawner>& each) { return each && each != besides; });
}

// After the last one the level waits for its survivors alone. A boss ends it himself.
void MapGroup::RemoveSpawner(const Spawner* spawner) {
  std::erase(m_Spawners, spawner);
  // Refs to spawners that are already gone don't count, so they can't hold up the win.
  if (!IsHasAnySpawner() && !IsHasBoss) Hub().StartWin();
}

void MapGroup::FirstFrame() {
  EventManager::StartListening("SpawnEventEnemy", this, &MapGroup::SpawnEventEnemy);
  SetupRocketAndLaser();
}

void MapGroup::EachFrame() {
  // Stands before the return, so the wait for the next visitor also runs down while the rest of
  // this method is skipped.
  eventEnemySpawnTime -= Time::Delta;
  if (!IsFought() || Mode().isLedByRoom) return;
  m_EmptyTime = IngameEntityManager::Instance()->IsSkyClear() ? m_EmptyTime + Time::Delta : 0;
  if (m_EmptyTime < kPatience) return;
  // Starts at -1.25, so a sky that stays empty calls again after 1.3 seconds. As soon as something
  // shows up the time goes back to 0, and 0.05 seconds are enough once more.
  m_EmptyTime = kPatience - kTimeToEnter;
  BringNext();
}

// All that is still to come moves down together, so that the lowest of it touches the detector. What doesn't fly by a
// way begins right above the view.
void MapGroup::BringNext() {
  // The second value corrects the detector's height to the view's edge. With the camera at 100 and
  // a view 20 high, the detector is at 114 and the correction is -3.2.
  const double detector = Camera::Position().y + kDetector, above = Camera::Size().y / 2 + kHidden - kDetector;
  double lowest = 1e9;
  for (const Ref<Spawner>& spawner : m_Spawners)
    if (spawner && !spawner->IsSpawn) lowest = std::min(lowest, spawner->Position().y);
  // Nothing moves if the next spawner has already reached the detector, or if none is waiting and
  // the start value is left.
  if (lowest <= detector || lowest == 1e9) return;
  for (Object* child : GetObject()->Children()) {
    const Spawner* spawner = child->Get<Spawner>();
    const double height = child->Position().y;
    // Children without a spawner move along when they are above the detector, which keeps their
    // distance to the waves.
    if (height <= detector || (spawner && spawner->IsSpawn)) continue;
    const bool isFree = spawner && spawner->m_SpawnerType != SpawnerType::ORBIT && !Hub().IsBossEnemy(spawner->m_ID);
    // With the numbers above and the lowest at 130, everything moves down by 16. A free spawner at
    // exactly that height moves by 19.2 and ends at 110.8, just above the view.
    child->Translate({0, detector - lowest + (isFree && height == lowest ? above : 0)});
  }
}

void MapGroup::SetupRocketAndLaser() { Mode().hazards(*this); }

void MapGroup::SetupForLevel() {
  PlayerProgress& profile = MyProgress();
  const int level = Hub().GetCurrentLevel();
  const GameMode mode = profile.GetSelectedGameModeByLevel(profile.GetSelectedLevel());
  if (mode == GameMode::CRAZY && level > 50) SendLasers();
  if (mode == GameMode::CRAZY) SendRockets(8);
  if (mode == GameMode::HARD) SendRockets(9);
  if (mode == GameMode::NORMAL && level > 50) SendRockets(10);
  // Holds back only the two batteries below; the lasers and rockets above have been sent by then.
  if (!EditorManager::Instance()->IsActiveRocket()) return;
  // The campaign plan sets this flag from level 74 on and the next one from level 122, each in one
  // level of a world.
  if (IsSpawnRocket2 && level > 70) SpawnRocket2();
  if (IsSpawnRocket3) SpawnRocket3();
}

void MapGroup::SendLasers() {
  SpawnLaser(-1);
  SpawnLaser(1);
}

void MapGroup::SpawnLaser(int side) {
  Object* object = SpriteManager::SpawnPool("BulletLaserCrazy");
  BulletLaserCrazy* laser = object ? object->Get<BulletLaserCrazy>() : nullptr;
  if (!laser) return;
  object->SetParent(Hub().GetMainCameraTransform());
  laser->m_XSide = side;
  laser->SetupFire(8, 1, 1);
}

void MapGroup::ArmBattery(Ref<RocketBattery>& battery, const char* name) {
  // The battery is made once and kept in the caller's Ref; later calls only set its time again. If
  // making it fails, the next call tries anew.
  if (!battery) {
    Object* object = SpriteManager::SpawnEnemyPool(name);
    if (!object) return;
    object->SetParent(Hub().GetMainCameraTransform());
    object->SetLocalPosition({});
    battery = object->Get<RocketBattery>();
  }
  if (battery) battery->SetUpFireTime(TimeRocket2);
}

bool MapGroup::IsFought() {
  const GameManager& hub = Hub();
  return !hub.Level().IsDecided && !hub.IsPauseGame() && !hub.IsPreLoseGame() && !hub.IsWon() && !hub.IsLoss();
}

// None when nobody is left: it would hold up the victory, and might take it away.
void MapGroup::SpawnRocketPVP() {
  const bool isOver = !IsFought() || (!Mode().isEndless && Hub().IsGoodToWin());
  if (EditorManager::Instance()->IsActiveRocket() && !isOver) Start(SpawnVolley());
}

Routine MapGroup::SpawnVolley() {
  SoundManager::PlayMissileAlert();
  co_await Seconds(1);
  // The fight can end during a wait, so it is checked again before each rocket.
  for (int left = Hub().GetCurrentLevel() > 70 ? 4 : 3; left > 0 && IsFought(); --left) {
    // Read anew for each rocket, because the camera may have moved on during the wait.
    const double top = Camera::Position().y + Camera::Size().y / 2;
    const double faster = 1 + 0.12 * CountSpawnRocket;
    if (!SpawnEnemy(
            {.name = "EnemyRocket", .id = 242, .position = {RandomFloat(-5, 5), top + 7}, .speedFactor = faster})) {
      Log::Error("Spawner Name " + Name());
      co_return;
    }
    co_await Seconds(RandomFloat(0.2, 0.6));
  }
  // Caps the rockets' speed factor at 1.6 and that of the event enemies at 1.5. A volley that
  // broke off with the error doesn't count.
  CountSpawnRocket = std::min(CountSpawnRocket + 1, 5);
}

void MapGroup::SpawnEventEnemy() {
  if (!IsGoodToSpawnHalloweenEnemy()) return;
  // The visit is counted and the 40 seconds begin whether or not the enemy can be made.
  ++totalSpawnedEventEnemy;
  eventEnemySpawnTime = 40;
  SpawnHalloweenEnemy();
}

bool MapGroup::IsGoodToSpawnHalloweenEnemy() const {
  if (eventEnemySpawnTime > 0 || !GameEventManager::Instance()->IsInHalloweenEvent()) return false;
  if (MyProgress().GetLevelPass() <= 20) return false;
  const auto [most, chance] = Mode().visits();
  // The dice are rolled only while visits are left, and a chance of 0 never succeeds.
  return totalSpawnedEventEnemy < most && RandomInt(0, 100) < chance;
}

void MapGroup::SpawnHalloweenEnemy() {
  const int id = RandomInt(275, 277);
  SpawnEnemy({.name = "Halloween_Enemy" + std::to_string(id),
              .id = id,
              .position = {RandomFloat(-5, 5), Camera::Position().y + 16},
              .hp = Spawner::GetHpByWorld(id),
              .strength = Spawner::GetPartInfoByWorld(id),
              .speedFactor = 1 + 0.1 * CountSpawnRocket});
}
