// The road of 200 levels, each with three missions and three difficulties.

#include "data/GameData.h"
#include "engine/Files.h"
#include "events/GameEventManager.h"
#include "game/GameManager.h"
#include "game/MapGroup.h"
#include "game/Shortcuts.h"
#include "game/modes/FlownFleet.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "online/AppsFlyerManager.h"
#include "online/PushNotificationManager.h"
#include "online/QuillorDataController.h"
#include "profile/MissionEvents.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/UIID.h"

namespace {

// The difficulty chosen for this level becomes the current one, which the revive prices and the
// logs read later. The answer is yes in each case.
bool PayForLevel() {
  PlayerProfile& profile = Profile();
  profile.SetCurrentGameMode(profile.GetSelectedGameModeByLevel(profile.GetSelectedLevel()));
  return true;
}

// Builds the prefab's name from the selected level.
Template Level() {
  int number = Profile().GetSelectedLevel();
  // With level configuration 1, levels 2 and 3 change places: 5 - 2 = 3 and 5 - 3 = 2. Only the
  // prefab is swapped; the profile, the logs and the rewards keep the selected number.
  if (ProfileManager::Instance()->m_LevelConfig == 1 && (number == 2 || number == 3)) number = 5 - number;
  return Hub().GetLevelPrefabByName("Level_" + std::to_string(number));
}

// The setup runs before the log line reads the current level from the hub.
void StartLevel() {
  Hub().SetupCampaignMode();
  AnalyticsManager::LogSelectContent(0, Hub().GetCurrentLevel());
}

// The most event enemies and their drop chance come from the world, not from the level.
Visits HowManyVisit() {
  // Up to and including level 20 the defaults of Visits are returned; the tables are first asked
  // at level 21.
  if (Hub().GetCurrentLevel() <= 20) return {};
  const int world = Hub().GetCurrentWorld();
  return {GameData::GetEventEnemySpawnMax(world), GameData::GetEventEnemyDropChance(world)};
}

// Two prices from two tables, both by level and difficulty; the gem table takes the difficulty as
// a plain int.
RevivePrice LevelRevive() {
  const int level = Hub().GetCurrentLevel();
  const GameMode difficulty = Hub().GetCurrentGameMode();
  return {GameData::GetCampaignRevivePrice(level, difficulty),
          GameData::GetFirstReviveCampaignPriceByGem(level, int(difficulty))};
}

// Called by WinLevel after PassedLevel has reported a first pass, so replays never get here.
void ReportFirstPass(int level) {
  const PlayerProfile& profile = Profile();
  QuillorDataController::Instance()->SaveGameRankingData();
  Settings::SetInt("super_sale_id", level);
  // The milestones at 10 and 5 test for equality, so a pass count that is already higher does not
  // set them off again.
  if (profile.GetLevelPass() == 10) {
    AnalyticsManager::LogEventConversionWinLevel10();
    AppsFlyerManager::SendEvent("Win_Level_10_NORMAL");
  }
  // The permission is asked for before the daily message is scheduled.
  if (profile.GetLevelPass() == 5) {
    PushNotificationManager::AskNotificationPermission();
    PushNotificationManager::ScheduleDailyPush();
  }
  AnalyticsManager::LogEventPassLevel(profile.GetLevelPass(), profile.m_LoyaltyPoint, profile.GetTotalPlayTime());
}

// PassedLevel comes early because its answer steers the rest: a first pass is reported and later
// uploaded, a replay is not. Quests hear of both.
LevelResult WinLevel() {
  PlayerProfile& profile = Profile();
  ProfileManager& service = *ProfileManager::Instance();
  const int level = profile.GetSelectedLevel();
  const std::string number = std::to_string(level);
  // A win gives one life, as many as the lifeCost of this mode.
  profile.AddLife(1);
  const bool isFirst = profile.PassedLevel(level);
  if (isFirst) ReportFirstPass(level);
  service.NotifIngameQuest(MissionTargetID::PASSED_LEVEL, "true");
  service.NotifOutsideQuest(MissionTargetID::PASSED_LEVEL, number);
  service.NotifOutsideQuest(MissionTargetID::PASSED_ONE_LEVEL, number);
  // Compared after PassedLevel has run. With a pass count of 12, a win in level 8 counts as a
  // replay and one in level 12 does not.
  if (level < profile.GetLevelPass()) profile.IncreaseTryReplayCount(level);
  const FlownFleet flown;
  AnalyticsManager::LogEventWinLevel(level, profile.GetCurrentGameMode(), flown.main, flown.sub, flown.core,
                                     flown.mainLevel, flown.subLevel, flown.coreLevel,
                                     profile.GetFirstWinCountByLevel(level), profile.GetReplayCountByLevel(level));
  AnalyticsManager::SetLevelToUserProperty(level);
  // Quest progress is brought up to date before the upload at the end.
  Hub().UpdateQuestProgress(true);
  AnalyticsManager::LogGoldChannel(CURRENCY_CHANNEL::LEVEL, profile.GetInStageGoldEarn());
  if (GameEventManager::Instance()->IsInChristmasEvent())
    AnalyticsManager::LogEarningSocks(Hub().GetInstageNoelShocks(), level);
  if (isFirst) service.SaveUserDataToCloud(); // with the stars and the gold
  return {.isWin = true, .isFirstPass = isFirst};
}

// CountTry is called once and its number goes into the log. The gold earned in the stage is logged
// after a defeat as well, as in WinLevel.
LevelResult LoseLevel() {
  const int level = Hub().GetCurrentLevel(), replays = CountTry(level);
  const FlownFleet flown;
  AnalyticsManager::LogGoldChannel(CURRENCY_CHANNEL::LEVEL, Profile().GetInStageGoldEarn());
  AnalyticsManager::LogEventLoseLevel(level, Hub().GetCurrentGameMode(), flown.main, flown.sub, flown.core,
                                      flown.mainLevel, flown.subLevel, flown.coreLevel, replays, flown.place);
  return {};
}

// The event items of the stage are logged, for a win or a defeat, before the result is handed on
// to ShowResult.
void EndLevel(const LevelResult& result) {
  AnalyticsManager::LogEarnEventItem(Profile().GetInStageEventItemEarn(), Hub().GetCurrentPlayMode(),
                                     Hub().GetCurrentLevel(), Hub().GetCurrentGameMode());
  ShowResult(result);
}

}

// The hazards come from the map's own SetupForLevel, unlike the modes that send a fixed set. The
// boss's death forces the check for a win, whatever the place.
extern constexpr ModeInfo kCampaignMode{
    .title = 86,
    .number = [] { return Profile().GetSelectedLevel(); },
    .panels = {"PanelButtonSelectMode", "PanelCampaignMission"},
    .scene = "Level_Scene",
    .lifeCost = 1,
    .livesAtPlay = 1,
    .isLifeSeen = true,
    .needsStrongShip = true,
    .pay = PayForLevel,
    .level = Level,
    .sky = [] { return GameData::GetBackgroundWorld(Profile().GetSelectedLevel()); },
    .start = StartLevel,
    .hazards = [](MapGroup& map) { map.SetupForLevel(); },
    .hasMissions = true,
    .hasDifficulties = true,
    .bossDrops = [](Vec2) { Hub().ForceCheckWin(); },
    .visits = HowManyVisit,
    .hasSeason = true,
    .firstRevive = LevelRevive,
    .win = WinLevel,
    .lose = LoseLevel,
    .result = UIID::RESULT,
    .end = EndLevel,
};
