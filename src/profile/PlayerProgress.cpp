// How far the player has come: levels, stars, challenge bosses and counters.

#include "core/EventManager.h"
#include "data/CharacterInfo.h"
#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "data/LevelRecords.h"
#include "engine/Files.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/MissionEvents.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "profile/Raise.h"

namespace {

// World 3 gives "key_selected_boss_mode_3".
std::string ChallengeKey(int world) { return "key_selected_boss_mode_" + std::to_string(world); }

// These counts live in the settings under the key followed by the level, not in the player's
// record, so a copy of the record does not carry them.
int Counter(const char* key, int level) { return Settings::GetInt(key + std::to_string(level)); }
void Count(const char* key, int level) { Settings::SetInt(key + std::to_string(level), Counter(key, level) + 1); }

}

// Brings a record that was just read into the ranges and list lengths that the methods below index
// by. Lists that are too short are filled up and longer ones are cut.
void SavedProgress::Repair() {
  FloorAtZero({&m_TotalDestroyedEnemy, &m_TotalKilledBoss, &m_TotalPlayedGame, &m_TotalWonPvPGame, &wonArenaGame,
               &m_TotalDestroyedEnemyEndlessMode, &m_EndlessHighestScores, &m_DarkRiseLevelPassed});
  m_IndexLevelPass = std::clamp(m_IndexLevelPass, 0, LevelMax);
  m_SelectedLevel = std::clamp(m_SelectedLevel, 1, LevelMax);
  // Alien levels run from 0 to 14, so the passed one needs -1 for "none", while the selected one
  // must name a real level.
  m_IndexLevelAlienPass = std::clamp(m_IndexLevelAlienPass, -1, 14);
  m_SelectedLevelAlien = std::clamp(m_SelectedLevelAlien, 0, 14);
  m_EndlessLevel = std::clamp(m_EndlessLevel, 1, 1000);
  m_StarByLevelStrings.resize(LevelMax, LevelStars().ToString());
  m_Achievements.resize(m_TotalAchievement, 1); // those that came later begin one level higher
  m_CompletedAchievements.resize(m_TotalAchievement, 0);
  // One boss for each five levels, matching the steps in UpdateChallengeBosses.
  m_ChallengedBosses.resize(LevelMax / 5);
  noelBossKilledTimes.resize(8);
  xRDB.resize(5);
  for (std::vector<int>* counts : {&noelBossKilledTimes, &xRDB, &m_Achievements})
    for (int& count : *counts) FloorAtZero({&count});
}

// Levels and their difficulties.

void PlayerProgress::LoadSelectedModes() {
  m_SelectedGameModeList.clear();
  for (int level = 1; level <= LevelMax; ++level)
    m_SelectedGameModeList.push_back(static_cast<GameMode>(GetHighestModeByLevel(level)));
}

void PlayerProgress::SetSelectedGameModeByLevel(int level, GameMode mode) {
  if (int(m_SelectedGameModeList.size()) < level)
    m_SelectedGameModeList.resize(size_t(level), static_cast<GameMode>(GetHighestModeByLevel(level)));
  At(m_SelectedGameModeList, size_t(level - 1)) = mode;
}

// Not const, because asking for a level beyond the list lengthens it with NORMAL.
GameMode PlayerProgress::GetSelectedGameModeByLevel(int level) {
  if (int(m_SelectedGameModeList.size()) < level) m_SelectedGameModeList.resize(size_t(level), GameMode::NORMAL);
  return At(m_SelectedGameModeList, size_t(level - 1));
}

// Counts a level only the first time. With 7 passed, level 7 gives 6 < 7 and is refused, while
// level 8 raises the count to 8. The count grows by one a call, whatever the level.
bool PlayerProgress::PassedLevel(int level) {
  if (level - 1 < m_IndexLevelPass) return false;
  ++m_IndexLevelPass;
  Whole(this).m_MainQuestLevel = std::max(Whole(this).m_MainQuestLevel, m_IndexLevelPass);
  // Comes after the count is raised, since the offer depends on the level reached, and before the
  // save, so that the save holds it.
  Whole(this).OfferInvestPack();
  Whole(this).SaveDataToLocal(true);
  return true;
}

// The same test as PassedLevel, but the value is the highest passed level, counted from 0, and not
// a count. From -1, level 0 makes it 0, and a second win there gives -1 < 0 and is refused.
bool PlayerProgress::PassedAlienLevel(int level) {
  if (level - 1 < m_IndexLevelAlienPass) return false;
  ++m_IndexLevelAlienPass;
  Whole(this).SaveDataToLocal(true);
  return true;
}

// The sums of stars in NORMAL, HARD and CRAZY, in that order, which IsPassedModeByLevel and
// GetHighestModeByLevel index by. A level outside the list has zeros.
std::array<int, 3> PlayerProgress::GetStarProgressByLevel(int level) const {
  if (level < 1 || level > int(m_LevelStars.size())) return {};
  const LevelStars& stars = m_LevelStars[size_t(level - 1)];
  return {stars.GetTotalStarByMode(GameMode::NORMAL), stars.GetTotalStarByMode(GameMode::HARD),
          stars.GetTotalStarByMode(GameMode::CRAZY)};
}

// Gives the three single stars of one mode, not sums. A level beyond the list is added to the
// stars and to their saved texts together, so that both keep the same length.
std::array<int, 3> PlayerProgress::GetStarProgressByLevelAndMode(int level, GameMode gm) {
  if (int(m_LevelStars.size()) < level) {
    m_LevelStars.resize(size_t(level));
    m_StarByLevelStrings.resize(size_t(level), LevelStars().ToString());
  }
  return At(m_LevelStars, size_t(level - 1)).GetStarByMode(gm);
}

// Asks for the first star of the mode, whereas IsPassedModeByLevel is content with any star.
bool PlayerProgress::IsPassedLevel(int level, GameMode gm) const {
  return level >= 1 && level <= int(m_LevelStars.size()) && m_LevelStars[size_t(level - 1)].GetStarByMode(gm)[0] == 1;
}

bool PlayerProgress::IsPassedModeByLevel(int level, GameMode gm) const {
  const std::array<int, 3> stars = GetStarProgressByLevel(level);
  return size_t(gm) < stars.size() && stars[size_t(gm)] > 0;
}

// The challenge boss of each world.

void PlayerProgress::UnlockChallengeBoss(int world) { At(m_ChallengedBosses, size_t(world - 1)).Unlock(); }

void PlayerProgress::DefeatChallengeBoss(int world, GameMode gm) {
  At(m_ChallengedBosses, size_t(world - 1)).Defeat(gm);
  UpdateChallengeBosses();
}

bool PlayerProgress::IsUnlockChallengeBoss(int world, GameMode gm) const {
  return At(m_ChallengedBosses, size_t(world - 1)).IsUnlocked(gm);
}
bool PlayerProgress::IsDefeatChallengeBoss(int world, GameMode gm) const {
  return At(m_ChallengedBosses, size_t(world - 1)).IsDefeated(gm);
}

// World 1 is open from the start and each further one needs five more passed levels: with 12
// passed, worlds 1, 2 and 3 open (0, 5 and 10), and world 4 waits for 15. Worlds that are already
// open are unlocked again on each call.
void PlayerProgress::UpdateChallengeBosses() {
  for (int world = 1; world <= GetMaxChallengeBoss() && m_IndexLevelPass >= 5 * (world - 1); ++world)
    UnlockChallengeBoss(world);
}

int PlayerProgress::GetTotalMedal() const {
  int total = 0;
  for (const ChallengedBoss& boss : m_ChallengedBosses) total += boss.GetMedal();
  return total;
}

void PlayerProgress::SetSelectedChallengeBossMode(int world, GameMode selectedMode) {
  Settings::SetInt(ChallengeKey(world), int(selectedMode));
}
GameMode PlayerProgress::GetSelectedChallengeBossMode(int world) const {
  return static_cast<GameMode>(Settings::GetInt(ChallengeKey(world)));
}

// The Christmas bosses.

void PlayerProgress::AddKilledBossEventNoelCount(BossNoelEventType type) {
  Raise(At(noelBossKilledTimes, size_t(type)), 1);
  Whole(this).CheckUnlockSnowPowerCard();
}
bool PlayerProgress::IsNoelBossKilled(BossNoelEventType type) const {
  return At(noelBossKilledTimes, size_t(type)) > 0;
}
// Falls below 0 when more were killed than the condition asks for.
int PlayerProgress::GetRemainningKills(BossNoelEventType type) const {
  return At(GameData::m_BossDuelUnlockConditionArray, size_t(type)) - At(noelBossKilledTimes, size_t(type));
}

// Achievements and counters.

int PlayerProgress::GetAchievementLevel(int id) const { return At(m_Achievements, size_t(id - 1)); }
void PlayerProgress::SetAchievementLevel(int id, int level) { At(m_Achievements, size_t(id - 1)) = level; }
void PlayerProgress::LevelUpAchievement(int id) { ++At(m_Achievements, size_t(id - 1)); }
void PlayerProgress::CompleteAchievement(int id) { At(m_CompletedAchievements, size_t(id - 1)) = 1; }
bool PlayerProgress::IsCompletedAchievement(int id) const { return At(m_CompletedAchievements, size_t(id - 1)) == 1; }

void PlayerProgress::IncreaseDestroyedEnemy(int amount) {
  Raise(m_TotalDestroyedEnemy, amount);
  Raise(m_LastDestroyedEnemyAmount, amount);
  ProfileManager& service = *ProfileManager::Instance();
  // Only modes that record kills can raise the best score. With a best of 120, a running amount of
  // 121 makes it 121. The quest is told the running amount, not the increase, so it must be raised
  // before.
  if (ModeOf(m_SelectedPlayMode).isKillRecorded) {
    m_EndlessHighestScores = std::max(m_EndlessHighestScores, m_LastDestroyedEnemyAmount);
    service.NotifOutsideQuest(MissionTargetID::DESTROY_ENDLESSMODE_ENEMY, std::to_string(m_LastDestroyedEnemyAmount));
  }
  Hub().IncreaseDestroyedEnemy();
  service.NotifiAchievement(MissionTargetID::TOTAL_DESTROYED, "");
  service.NotifOutsideQuest(MissionTargetID::DESTROY_ENEMY, "1");
}

void PlayerProgress::AddEndlessEnemyDestroyed(int amount) { Raise(m_TotalDestroyedEnemyEndlessMode, amount); }

void PlayerProgress::IncreaseKilledBoss(int amount) {
  Raise(m_TotalKilledBoss, amount);
  ProfileManager::Instance()->NotifiAchievement(MissionTargetID::DESTROY_BOSS, "");
  ProfileManager::Instance()->NotifOutsideQuestKillEnemy(EnemyType::BOSS, 1);
}

void PlayerProgress::IncreaseTryReplayCount(int level) { Count(GameData::key_replay_count, level); }
int PlayerProgress::GetReplayCountByLevel(int level) const { return Counter(GameData::key_replay_count, level); }
void PlayerProgress::IncreaseTryFirstWinCount(int level) { Count(GameData::key_try_count_first_win, level); }
int PlayerProgress::GetFirstWinCountByLevel(int level) const {
  return Counter(GameData::key_try_count_first_win, level);
}

// Stops at 0: 3 less 5 leaves 0, and a value already below 0 is put to 0.
void PlayerProgress::ConsumeSuggestSkipTime(int amount) {
  m_SuggestSkipTime = m_SuggestSkipTime > 0 ? std::max(m_SuggestSkipTime - amount, 0) : 0;
}

// Endless missions.

int PlayerProgress::GetCurrentEndlessTarget() const { return GameData::GetNextTargetEndlessMission2(m_EndlessLevel); }

// Kills beyond the threshold of the current mission, so it is negative while the total lies under
// that threshold.
int PlayerProgress::GetCurrentEndlessProgress() const {
  return m_TotalDestroyedEnemyEndlessMode - GameData::GetNextTargetEndlessMission(m_EndlessLevel);
}

std::string PlayerProgress::GetCurrentEndlessMissionProgress(int test) const {
  const int target = GetCurrentEndlessTarget();
  // Shows the rest after whole targets: 130 with a target of 50 reads "30/50", and 50 reads
  // "0/50". The tests keep a target of 0 from dividing and leave a negative number as it is.
  return std::to_string(test >= 0 && target > 0 ? test % target : test) + "/" + std::to_string(target);
}

// Takes the targets of missions 0, 1, 2 and so on from the kills until nothing is left, counting
// the last one even when it is only begun. Five missions make a level: if each target were 10, 50
// kills give (5 - 1) / 5 = 0 and 60 give (6 - 1) / 5 = 1. No kills give -1 / 5, which is 0 in
// whole numbers. The loop ends only if the targets are above 0.
int PlayerProgress::GetMinLevelOfEndlessMode() const {
  int left = m_TotalDestroyedEnemyEndlessMode, missions = 0;
  for (; left > 0; ++missions) left -= GameData::GetNextTargetEndlessMission2(missions);
  return (missions - 1) / 5;
}

std::shared_ptr<ItemPackage> PlayerProgress::ClaimEndlessMissionReward() {
  // The reward is worked out before the level goes up, so it is that of the mission just finished.
  // Nothing is saved here.
  auto reward = std::make_shared<ItemPackage>(Item::GOLD, GameData::GetEndlessMissionReward(m_EndlessLevel));
  ++m_EndlessLevel;
  return reward;
}

// Stars.

bool PlayerProgress::LoadStars() {
  m_LevelStars.clear();
  for (const std::string& text : m_StarByLevelStrings)
    if (!m_LevelStars.emplace_back().Parse(text)) return false;
  return true;
}

// Adds the offset as a double, so the sum of two large numbers can't overflow before ToInt turns
// it back.
int PlayerProgress::GetTotalStar() const { return ToInt(double(m_TotalStar) + Whole(this).m_OffsetStar); }

// Counts anew from the levels, replacing what m_TotalStar held. The offset is not in the result;
// GetTotalStar adds it. Without a ProfileManager it still counts, but no achievement is told.
int PlayerProgress::UpdateTotalStar() {
  m_TotalStar = 0;
  for (const LevelStars& level : m_LevelStars) m_TotalStar += level.GetTotalStar();
  if (ProfileManager* service = ProfileManager::Instance())
    service->NotifiAchievement(MissionTargetID::COLLECTED_STAR, "");
  return m_TotalStar;
}

void PlayerProgress::SetStar(int index, bool isCompleted, int level, GameMode gm) {
  At(m_LevelStars, size_t(level - 1)).SetStarByMode(index, isCompleted, gm);
  UpdateTotalStar();
  // The record holds only the texts, so they must be rewritten before the save or the new star
  // would be missing from it.
  SaveStar();
  Whole(this).SaveDataToLocal(true);
}

void PlayerProgress::SaveStar() {
  m_StarByLevelStrings.clear();
  for (const LevelStars& level : m_LevelStars) m_StarByLevelStrings.push_back(level.ToString());
}

int PlayerProgress::GetTotalStarByLevel(int level) const { return At(m_LevelStars, size_t(level - 1)).GetTotalStar(); }

int PlayerProgress::AddOffsetStar(int star) {
  // Kept apart from the counted stars, so a recount in UpdateTotalStar leaves it untouched.
  Raise(Whole(this).m_OffsetStar, star);
  EventManager::TriggerEvent("UpdateStar");
  Whole(this).SaveDataToLocal(true);
  return m_TotalStar;
}

int PlayerProgress::AddStarAllLevel(int star) {
  Raise(m_TotalStar, star);
  Whole(this).SaveDataToLocal(true);
  return m_TotalStar;
}

int PlayerProgress::GetHighestModeByLevel(int level) const {
  const std::array<int, 3> stars = GetStarProgressByLevel(level);
  // Stars in one mode open the next: none give 0, stars in NORMAL alone give 1, and stars in HARD
  // or CRAZY give 2, the last.
  return stars[1] > 0 || stars[2] > 0 ? 2 : stars[0] > 0 ? 1 : 0;
}

// The alien levels.

void PlayerProgress::InitAlienLevel() {
  // Looking a key up creates it with 0 and leaves an existing count alone, so this can run on a
  // filled map.
  for (int level = 0; level <= 14; ++level) levelAliens[std::to_string(level)];
}

void PlayerProgress::SetAlienLevelWithStar(int level, int levelStar) {
  int& stars = levelAliens[std::to_string(level)];
  // Adds one star a call and never takes one away: 1 held with levelStar 3 becomes 2, and 3 held
  // with levelStar 2 stays 3.
  if (stars < levelStar) ++stars;
}

int PlayerProgress::GetTotalAlienStar() const {
  int total = 0;
  for (const auto& [level, stars] : levelAliens) total += stars;
  return total;
}

// The bosses of the Lost Ring: 0 open, 1 defeated, 2 rewarded.

void PlayerProgress::DefeatLostRingBoss(int id) {
  // Only an open boss changes, so beating a rewarded one again does not make its reward claimable
  // a second time.
  if (int& state = At(xRDB, size_t(id - 1)); state == 0) state = 1;
}
void PlayerProgress::ClaimLostRingRewards(int id) { At(xRDB, size_t(id - 1)) = 2; }
bool PlayerProgress::IsClaimLostRingReward(int id) const { return At(xRDB, size_t(id - 1)) == 2; }
void PlayerProgress::ClearLostRingBoss() { std::ranges::fill(xRDB, 0); }
// The place of the first open boss, so only those beaten without a gap count: 1, 2, 0, 1, 0 gives
// 2. With none open it is the length of the list.
int PlayerProgress::GetPassedLostRingBoss() const { return int(std::ranges::find(xRDB, 0) - xRDB.begin()); }

// Dark Rise.

void PlayerProgress::UnlockLevel_WeekyEvent(int level) {
  // An open level means that the one before it is passed. With 4 passed, opening level 6 gives 5,
  // while opening level 3 keeps 4.
  m_DarkRiseLevelPassed = std::max(m_DarkRiseLevelPassed, level - 1);
  Whole(this).SaveDataToLocal(true);
}
