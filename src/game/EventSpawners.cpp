/*
 * Runs the season, coop and weekly modes as a chain: ChangeMap() clears the old content and calls
 * the clouds, a routine waits and shows the new sky, and SpawnWave() places a level. Once that is
 * cleared, EachFrame() brings the boss. Coop starts its stages from outside instead, by calls of
 * SpawnWave().
 */
#include "game/EventSpawners.h"

#include "engine/Camera.h"
#include "engine/Object.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "ui/base/GUIManager.h"
#include "ui/play/PanelIngame.h"

REGISTER(EventSpawner)
REGISTER(ChristmasSpawner)
REGISTER(HalloweenSpawner)
REGISTER(CoopSpawner)
REGISTER(WeeklyEventSpawner)

namespace {

constexpr int kSkies = 27;
constexpr double kBossAboveView = 15;
constexpr int kStagesWithLevel = 2, kStages = 3;

Ref<CoopSpawner> g_Coop;

}

Template LevelStock::Draw() {
  // A stock that isn't refilled passes here only once, as the exchange marks it as filled. With 9
  // entries its tenth draw thus gives an empty template, while a refilled one starts over.
  if (left.empty() && (isRefilled || !std::exchange(isFilled, true)))
    for (int number = 1; number <= count; ++number) left.push_back(number);
  if (left.empty()) return {};
  const auto drawn = left.begin() + RandomInt(0, int(left.size()));
  const Template level(path + std::to_string(*drawn));
  left.erase(drawn);
  return level;
}

void EventSpawner::ChangeMap() {
  // Otherwise the empty sky between two maps could count as a cleared level and bring the boss.
  isCheckWin = false;
  if (mapCacheObj) mapCacheObj->Destroy();
  m_CurrentWorld = RandomInt(1, kSkies + 1);
  Hub().CloudOut();
  Start(OnWaitingChangeMap());
}

Routine EventSpawner::OnWaitingChangeMap() {
  co_await SkyIsReady();
  co_await Seconds(2);
  ShowSky();
  SpawnWave();
}

void EventSpawner::SpawnLevel() {
  Put(m_Levels.Draw(), m_Offset);
  isCheckWin = true;
}

void EventSpawner::EachFrame() {
  if (!isCheckWin || !Hub().IsGoodToWin()) return;
  // Cleared at once, and SpawnBoss() doesn't set it again, so a level brings just one boss.
  isCheckWin = false;
  if (mapCacheObj) mapCacheObj->Destroy();
  SpawnBoss();
}

void EventSpawner::SpawnBoss() {
  if (PanelIngame* display = GUIManager::Instance()->GetPanelIngame()) display->ShowWarning();
  Put(GetBoss(), kBossAboveView);
}

void EventSpawner::Put(const Template& content, double height) {
  mapCacheObj = Place(content, GetObject(), Camera::Position().y + height);
}

Template ChristmasSpawner::GetBoss() {
  // The choice counts from 0 and the templates from 1; a negative choice gives Boss1.
  return Template("levels/Christmas/Boss/Boss" + std::to_string(std::max(Hub().SPECIAL_EVENT_SELECTED_BOSS_ID, 0) + 1));
}

CoopSpawner* CoopSpawner::Instance() { return g_Coop.Get(); }
void CoopSpawner::Created() { g_Coop = this; }

void CoopSpawner::SpawnWave() {
  // Calls one and two bring levels, the third a boss, and later ones nothing.
  if (++indexWave <= kStagesWithLevel)
    SpawnLevel();
  else if (indexWave <= kStages)
    SpawnBoss();
}

void WeeklyEventSpawner::SpawnWave() {
  Put(Template("levels/WeeklyEvent/LevelEvent" + std::to_string(std::max(Hub().WEEKLY_EVENT_LEVEL_SELECTED, 1))), 0);
}
