/*
 * Turns the player's lifetime counts into achievements with successive levels, driven by a table
 * with one row per id. A row names the event that concerns it, the function that reads its count
 * from the profile, and the targets and gems by level. Load builds an Achievement for each
 * catalogue entry that has a row and registers it as an observer. A notification then makes the
 * achievement read its count anew and report when the current target is crossed. Claim moves the
 * level on in the profile, from which target and reward are derived again.
 */
#include "quests/AchievementManager.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "core/ToInt.h"
#include "data/GameData.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "quests/AchievementInfo.h"

namespace {

using enum MissionTargetID;
using Numbers = std::vector<int>;

// Shared by the three upgrade rows, so a change in length has to be matched in the gems of all
// three.
const Numbers kMachineLevels = {5, 10, 25, 50, 75, 100, 125, 150, 175, 200, 250, 300, 350, 400, 450};
const Numbers kWins = {10,   20,    50,    100,   200,    500,    1000,   2000,
                       5000, 10000, 20000, 50000, 100000, 200000, 500000, 1000000};
const Numbers kExperience = {5, 8, 10, 13, 15, 18, 20, 23, 25, 28, 30};
const Numbers kExperienceGems = {25, 25, 40, 40, 50, 50, 100, 100, 150, 150, 300};

// Targets and gems are read with the same index, and the level is limited by the number of targets
// alone. Both lists of a row must therefore have the same length.
struct Feat {
  MissionTargetID event;
  int (*count)(const PlayerProfile& profile);
  Numbers targets, gems; // by level; the last one ends without
};

// By id, from 1.
const Feat kFeats[] = {
    {TOTAL_DESTROYED,
     [](const PlayerProfile& p) { return p.m_TotalDestroyedEnemy; },
     {1000, 2000, 5000, 10000, 20000, 50000, 100000, 200000, 500000, 1000000, 2000000, 5000000, 10000000, 20000000,
      50000000, 100000000},
     {5, 10, 15, 20, 25, 30, 30, 30, 35, 35, 40, 40, 45, 45, 50, 50}},
    {DESTROY_BOSS,
     [](const PlayerProfile& p) { return p.m_TotalKilledBoss; },
     {1, 10, 50, 100, 200, 500, 1000, 2000},
     {5, 10, 15, 20, 30, 40, 50, 60}},
    {COLLECTED_STAR,
     [](const PlayerProfile& p) { return p.GetTotalStar(); },
     {10,   30,   50,   100,  150,  200,  250,  300,  400,   500,  1000,
      1200, 1500, 1800, 2100, 3500, 4000, 4500, 5000, 10000, 20000},
     {25, 25, 50, 50, 50, 150, 50, 50, 50, 50, 300, 100, 100, 100, 100, 500, 100, 100, 100, 500, 1000}},
    {UNLOCKED_SKILL,
     [](const PlayerProfile& p) { return p.GetTotalUnlockedSkill(); },
     {1, 3, 5, 10, 15},
     {5, 10, 20, 30, 40}},
    {UPGRADE_MAINSHIP,
     [](const PlayerProfile& p) { return p.GetTotalUpgradedMainShipLevel(); },
     kMachineLevels,
     {5, 10, 10, 25, 25, 40, 40, 50, 50, 75, 75, 100, 100, 125, 125}},
    {UPGRADE_SUBSHIP,
     [](const PlayerProfile& p) { return p.GetTotalUpgradedSubShipLevel(); },
     kMachineLevels,
     {5, 10, 10, 15, 20, 25, 25, 30, 30, 35, 35, 40, 40, 45, 50}},
    {UPGRADE_COREPOWER,
     [](const PlayerProfile& p) { return p.GetTotalUpgradedPowerCoreLevel(); },
     kMachineLevels,
     {5, 10, 10, 15, 20, 25, 30, 35, 35, 40, 40, 45, 45, 50, 50}},
    {PLAY_TIME,
     [](const PlayerProfile& p) { return p.m_TotalPlayedGame; },
     {10, 20, 50, 100, 200, 500, 1000, 2000, 5000, 10000, 20000, 50000, 100000},
     {5, 10, 15, 20, 20, 25, 30, 35, 40, 45, 45, 50, 50}},
    {TOTAL_WON_PVP,
     [](const PlayerProfile& p) { return p.m_TotalWonPvPGame; },
     kWins,
     {10, 20, 20, 40, 50, 75, 75, 75, 100, 100, 100, 150, 150, 150, 200, 250}},
    {WON_ARENA,
     [](const PlayerProfile& p) { return p.wonArenaGame; },
     kWins,
     {10, 20, 50, 50, 50, 100, 100, 100, 150, 150, 200, 200, 200, 250, 250, 500}},
    {EXPERT_MAINSHIP, [](const PlayerProfile& p) { return p.GetHighestMainShipExpert(); }, kExperience,
     kExperienceGems},
    {EXPERT_SUBSHIP, [](const PlayerProfile& p) { return p.GetHighestSubShipExpert(); }, kExperience, kExperienceGems},
    {EXPERT_COREPOWER, [](const PlayerProfile& p) { return p.GetHighestCorePowerExpert(); }, kExperience,
     kExperienceGems},
    {TOTAL_MEDAL,
     [](const PlayerProfile& p) { return p.GetTotalMedal(); },
     {3, 10, 20, 30, 40, 50, 60, 70, 80, 90, 100},
     {10, 25, 50, 100, 150, 200, 300, 500, 750, 1000, 1250}},
    {MILESTONE_LEVEL, [](const PlayerProfile& p) { return p.m_IndexLevelPass; }, {}, {}}, // pays gold, without an end
};
// The id of the last row of kFeats, the one with empty lists. Code that reads the lists has to
// treat this id apart first, and the number must follow if the row moves.
constexpr int kMilestones = 15, kMilestoneLevels = 5;

// Doesn't check the id. Load keeps out those without a row.
const Feat& FeatOf(int id) { return kFeats[id - 1]; }

}

const std::string& AchievementInfo::GetDesFormat() const { return GameText(desFormatTextID); }

// The id is declared before achievementInfo and so is initialised first, while info still holds
// its pointer.
Achievement::Achievement(std::shared_ptr<const AchievementInfo> info) : id(info->id), achievementInfo(std::move(info)) {
  // The flag is tested and set in one go, and only by the milestone achievement, so the correction
  // happens once per record. It has to come before UpdateAchievementInfo, which reads the level.
  PlayerProfile& profile = Profile();
  // A record from before the milestones starts at the next one.
  if (id == kMilestones && !std::exchange(profile.IsCheckLevelAC, true))
    profile.SetAchievementLevel(id, profile.GetLevelPass() / kMilestoneLevels + 1);
  // The starting point for onNotify: a target that is already reached at loading isn't reported as
  // newly crossed.
  collected = GetCollected();
  UpdateAchievementInfo();
}

void Achievement::UpdateAchievementInfo() {
  level = std::max(Profile().GetAchievementLevel(id), 0);
  if (id == kMilestones) {
    rewardType = Item::GOLD;
    // Computed in floating point, so that a high level can't overflow before ToInt.
    targetNum = ToInt(kMilestoneLevels * (level + 1.0));
    // The gold per level number rises by 500 every five levels, through the integer division.
    // Level 5 has target 30 and pays 1000 * 30 = 30000; level 6 has target 35 and pays 1500 * 35 =
    // 52500. At level 0, -1 / 5 is 0, which gives 1000 * 5 = 5000.
    reward = ToInt((1000.0 + 500 * ((level - 1) / 5)) * targetNum);
    return;
  }
  const Feat& feat = FeatOf(id);
  // Stays on the last level when the record holds a higher one, so the indexes below are valid.
  level = std::min(level, int(feat.targets.size()) - 1);
  targetNum = feat.targets[size_t(level)];
  reward = feat.gems[size_t(level)];
}

// Reads the profile at each call. The field collected is only the memory of the last event.
int Achievement::GetCollected() const { return FeatOf(id).count(Profile()); }

void Achievement::onNotify(MissionTargetID event, const std::string&) {
  if (event != FeatOf(id).event) return;
  // Stores the new count and keeps the old one, so the event fires on the crossing alone. With a
  // target of 1000, going from 998 to 1003 fires, and from 1003 to 1010 doesn't.
  const int before = std::exchange(collected, GetCollected());
  if (before < targetNum && collected >= targetNum) EventManager::TriggerEvent("CheckQuestOrAchievementClaim");
}

std::string Achievement::GetTitle() const { return Format(achievementInfo->GetDesFormat(), targetNum); }

// Rounded down: a bar is full only when the goal is reached.
double Achievement::getProgress() const {
  // Widened to 64 bits because a count of 100000000 times 1000 doesn't fit an int. 2999 of 3000
  // gives 0.999, and anything beyond the target stays at 1.
  return double(std::min(int64_t{GetCollected()} * 1000 / targetNum, int64_t{1000})) / 1000;
}
std::string Achievement::getProgressString() const { return Format("{0}/{1}", GetCollected(), targetNum); }

bool Achievement::IsCompletedAll() const { return Profile().IsCompletedAchievement(id); }

// Doesn't test whether the goal is reached, which is up to the caller. The caller also has to read
// the reward beforehand, as the fields describe the next level afterwards.
void Achievement::Claim() {
  // With five targets, levels 0 to 3 move on and level 4 completes the achievement. Milestones
  // have no last level and so always move on.
  if (id == kMilestones || level + 1 < int(FeatOf(id).targets.size())) {
    Profile().LevelUpAchievement(id);
  } else {
    Profile().CompleteAchievement(id);
  }
  UpdateAchievementInfo();
}

void AchievementManager::Load() {
  clearObserver();
  m_AchievementList.clear();
  for (const auto& info : Catalogue().m_AchievementInfos) {
    // Skips catalogue entries without a row, which FeatOf would look up outside the table.
    if (info->id < 1 || info->id > int(std::size(kFeats))) continue;
    m_AchievementList.push_back(std::make_shared<Achievement>(info));
    addObserver(m_AchievementList.back());
  }
}

bool AchievementManager::AnyToClaim() const {
  return std::ranges::any_of(m_AchievementList, [](const auto& achievement) { return achievement->IsGoodToClaim(); });
}
