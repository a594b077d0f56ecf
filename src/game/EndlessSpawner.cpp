/*
 * Drives the endless flight map by map: once IsMapDone() holds, PrepareNextWave() either starts a
 * boss or picks a world, raises the level of its enemies and starts a map. OnSpawningWave() then
 * adds waves until there are as many as entries in m_DifficultPointList. Worlds and bosses come
 * from orders of fifty drawn in advance; the first order of each follows a milder plan, and a new
 * one is drawn when the last is used up. The editor's driver does without all this and replays a
 * fixed list at level 1.
 */
#include "game/EndlessSpawner.h"

#include "core/Utilss.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/LevelPlans.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"

REGISTER(EndlessSpawner)
REGISTER(EndlessSpawnerEditor)

namespace {

constexpr int kEndlessWorlds = 20, kLevelsOnReturn = 7;
constexpr int kWaves = 6, kHardestWave = 3;
constexpr int kMapsWithHarderBosses = 32, kHardestBoss = 15;
constexpr size_t kOrderLength = 50;

// From where an entry of an order is drawn, both ends included.
struct Range {
  int low, high;
  int without = 0;
  bool mayRepeat = false;
};

// The last range serves all further entries. None is like the one before it.
std::vector<int> DrawOrder(std::initializer_list<Range> ranges) {
  std::vector<int> order;
  while (order.size() < kOrderLength) {
    // The index is the number of entries accepted so far, so a rejected draw is repeated from the
    // same range. A range must therefore always leave a number that differs from the entry before
    // it, or the loop would not end: {5, 7, 5} after a 6 still has 7.
    const Range& range = ranges.begin()[std::min(order.size(), ranges.size() - 1)];
    const int drawn = RandomInt(range.low, range.high + 1);
    const bool isRepeated = !order.empty() && !range.mayRepeat && drawn == order.back();
    if (!isRepeated && (!range.without || drawn != range.without)) order.push_back(drawn);
  }
  return order;
}

std::vector<int> GenerateWorld(bool isFirst) {
  if (!isFirst) return DrawOrder({{9, kEndlessWorlds}});
  return DrawOrder({{3, 3},
                    {.low = 1, .high = 3, .mayRepeat = true},
                    {3, 7, 5},
                    {4, 7, 5},
                    {5, 7, 5},
                    {6, 9},
                    {6, 9},
                    {7, 9},
                    {8, kEndlessWorlds}});
}

std::vector<int> GenerateBosses(bool isFirst) {
  if (!isFirst) return DrawOrder({{9, 19}, {5, 19}});
  // With 9 passed worlds this gives 9 / 2 - 1 = 3, so the first boss is one of 0 to 3. Up to three
  // passed worlds give 0.
  const int easiest = std::max(MyProgress().GetCurrentPassedWorld() / 2 - 1, 0);
  return DrawOrder({{0, easiest}, {4, 6}, {6, 9}, {6, 19}, {7, 19}, {8, 19}});
}

// The campaign's world whose ships are as strong. What visits the flight goes by it.
int WorldOfStrength(int enemyLevel) {
  constexpr int kLast = 40, kLevelsOfWorld = 5;
  int world = 1;
  while (world < kLast && EnemyLevelOf(world * kLevelsOfWorld) < enemyLevel) ++world;
  return world;
}

int TakeFirst(std::vector<int>& order) {
  // The order must not be empty; both callers refill it just before.
  const int first = order.front();
  order.erase(order.begin());
  return first;
}

}

Template GroupWave::GetRandomWave() const {
  return groupWave.empty() ? Template() : groupWave[size_t(RandomInt(0, int(Count())))];
}

void EndlessSpawner::FirstFrame() {
  m_WaveConfig = PvPAllWaveConfig::Read();
  m_CurrentWorldLevel.assign(kEndlessWorlds, MyProgress().GetMinLevelOfEndlessMode());
  m_CurrentWorld = GetNextWorld();
}

void EndlessSpawner::EachFrame() {
  if (IsMapDone()) PrepareNextWave();
  OnSpawningWave();
}

void EndlessSpawner::OnSpawningWave() {
  while (!IsBossFighting && m_EndlessWaves.size() < m_DifficultPointList.size())
    SpawnNextWave(GetRandomWavePrefabByType(m_CurrentWorld), GetWorldLevel(m_CurrentWorld), 0);
}

Template EndlessSpawner::GetRandomWavePrefabByType(int world) const {
  const PvPWaveConfig* wave = m_WaveConfig.GetRandomWaveByWorld(world);
  return Template(wave ? wave->GetPath() : "");
}

GroupWave EndlessSpawner::GetGroupWave(int world) const {
  GroupWave waves;
  for (const PvPWaveConfig* wave : m_WaveConfig.GetWavesByWorld(world)) waves.AddWave(Template(wave->GetPath()));
  return waves;
}

void EndlessSpawner::PrepareNextWave() {
  // With IsBossFighting set, the same even count leads on to a map instead of a second boss. The
  // boss's number grows from 1 after two maps to 15 after thirty and stays there.
  if (m_TotalGenerateMap > 0 && m_TotalGenerateMap % 2 == 0 && !IsBossFighting) {
    SpawnBossWave(GetNextBossID(), m_TotalGenerateMap < kMapsWithHarderBosses ? m_TotalGenerateMap / 2 : kHardestBoss);
  } else {
    m_PreviousWorld = m_CurrentWorld;
    m_CurrentWorld = GetNextWorld();
    // Comes before the level is read for the hub, so that the hub gets the new strength. Even the
    // first visit is thus 7 above the starting level.
    IncreaseWorldLevel(m_CurrentWorld);
    Hub().SetCurrentWorld(WorldOfStrength(GetWorldLevel(m_CurrentWorld)));
    m_DifficultPointList = CalculateDifficultPoints(m_DifficultPoint);
    m_DifficultPoint = std::min(m_DifficultPoint + 1, kWaves * kHardestWave);
    StartMap();
  }
}

int EndlessSpawner::GetWorldLevel(int world) const {
  return world > int(m_CurrentWorldLevel.size()) ? 1 : m_CurrentWorldLevel[size_t(world - 1)];
}

void EndlessSpawner::IncreaseWorldLevel(int world) { m_CurrentWorldLevel[size_t(world - 1)] += kLevelsOnReturn; }

int EndlessSpawner::GetNextWorld() {
  if (m_AvailableWorld.empty()) m_AvailableWorld = GenerateWorld(std::exchange(IsFirstGenerateWorld, false));
  return TakeFirst(m_AvailableWorld);
}

int EndlessSpawner::GetNextBossID() {
  if (m_AvailableBoss.empty()) m_AvailableBoss = GenerateBosses(std::exchange(IsFirstGenerateBoss, false));
  return TakeFirst(m_AvailableBoss);
}

std::vector<int> EndlessSpawner::CalculateDifficultPoints(int totalDifficultPoint) {
  std::vector<int> points(kWaves, 1);
  // Each wave has 1 already; the rest is dealt out in turns, so 8 points give 2, 2, 1, 1, 1, 1
  // before the shuffle. The cap of 18 ends the loop, as full waves take nothing more. Fewer than 6
  // points still give six ones.
  for (int left = std::min(totalDifficultPoint, kWaves * kHardestWave) - kWaves, i = 0; left > 0; ++i)
    if (int& wave = points[size_t(i % kWaves)]; wave < kHardestWave) {
      ++wave;
      --left;
    }
  Utilss::Shuffle(points);
  return points;
}

void EndlessSpawnerEditor::EachFrame() {
  if (!IsMapDone()) return;
  m_CurrentWorld = 1;
  StartMap();
  for (const Template& wave : m_SpawnerGroup) SpawnNextWave(wave, 1, -3);
}
