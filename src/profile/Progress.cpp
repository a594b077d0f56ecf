// How far the player has come: levels, stars, challenge bosses, duels, counters, friends and quest lists.

#include "core/Format.h"
#include "data/GameData.h"
#include "data/LevelRecords.h"
#include "engine/Files.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonPlayerData.h"
#include "online/DateTimeManager.h"
#include "profile/MissionEvents.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "profile/Quest.h"
#include "profile/Raise.h"

namespace {

// Each world has its own setting, so world 3 uses \"key_selected_boss_mode_3\".
std::string ChallengeKey(int world) { return "key_selected_boss_mode_" + std::to_string(world); }

// The level is appended to the key, which gives every level a counter of its own in the settings,
// outside the record.
int Counter(const char* key, int level) { return Settings::GetInt(key + std::to_string(level)); }
void Count(const char* key, int level) { Settings::SetInt(key + std::to_string(level), Counter(key, level) + 1); }

constexpr int kFriendRoom = 2; // pvp_mode of a duel between friends

}

// Levels and their difficulties.

void PlayerProfile::SetSelectedGameModeByLevel(int level, GameMode mode) {
  if (int(m_SelectedGameModeList.size()) < level)
    m_SelectedGameModeList.resize(size_t(level), static_cast<GameMode>(GetHighestModeByLevel(level)));
  // Levels count from 1 and the list from 0. With three entries and level 5, the list first grows
  // to five and then entry 4 is set.
  At(m_SelectedGameModeList, size_t(level - 1)) = mode;
}

GameMode PlayerProfile::GetSelectedGameModeByLevel(int level) {
  // Asking can change the record: a level beyond the end makes the list grow, with NORMAL for the
  // new entries. That is why this getter isn't const.
  if (int(m_SelectedGameModeList.size()) < level) m_SelectedGameModeList.resize(size_t(level), GameMode::NORMAL);
  return At(m_SelectedGameModeList, size_t(level - 1));
}

// m_IndexLevelPass is how many levels are passed. At 4, replaying level 4 gives 3 < 4 and returns
// false, while level 5 raises the count to 5 and returns true. The count goes up by one step
// however far ahead the level is.
bool PlayerProfile::PassedLevel(int level) {
  if (level - 1 < m_IndexLevelPass) return false;
  ++m_IndexLevelPass;
  // Keeps the main quest level from falling behind the levels passed. It may be ahead, because
  // OnClaimMainQuest raises it as well.
  m_MainQuestLevel = std::max(m_MainQuestLevel, m_IndexLevelPass);
  // Tried at each new level from 31 to 49 for as long as ivs is 0.
  if (m_IndexLevelPass >= 31 && m_IndexLevelPass <= 49 && ivs == 0) ActiveInvestPackToBuy();
  SaveDataToLocal(true);
  return true;
}

// The same rule as PassedLevel with a separate count, and without touching the main quests.
bool PlayerProfile::PassedAlienLevel(int level) {
  if (level - 1 < m_IndexLevelAlienPass) return false;
  ++m_IndexLevelAlienPass;
  SaveDataToLocal(true);
  return true;
}

// Star totals in the order normal, hard, crazy. IsPassedModeByLevel uses the mode's number as an
// index into this, so the order must match GameMode. A level outside the list gives three zeros
// and, unlike the next method, doesn't make the list grow.
std::array<int, 3> PlayerProfile::GetStarProgressByLevel(int level) const {
  if (level < 1 || level > int(m_LevelStars.size())) return {};
  const LevelStars& stars = m_LevelStars[size_t(level - 1)];
  return {stars.GetTotalStarByMode(GameMode::NORMAL), stars.GetTotalStarByMode(GameMode::HARD),
          stars.GetTotalStarByMode(GameMode::CRAZY)};
}

std::array<int, 3> PlayerProfile::GetStarProgressByLevelAndMode(int level, GameMode gm) {
  // The stars and their text form are parallel lists with one entry per level, so they grow
  // together. New texts come from a blank LevelStars to agree with the new entries.
  if (int(m_LevelStars.size()) < level) {
    m_LevelStars.resize(size_t(level));
    m_StarByLevelStrings.resize(size_t(level), LevelStars().ToString());
  }
  return At(m_LevelStars, size_t(level - 1)).GetStarByMode(gm);
}

bool PlayerProfile::IsPassedLevel(int level, GameMode gm) const {
  // Only the first star decides whether the level counts as passed in this mode;
  // IsPassedModeByLevel accepts any star.
  return level >= 1 && level <= int(m_LevelStars.size()) && m_LevelStars[size_t(level - 1)].GetStarByMode(gm)[0] == 1;
}

bool PlayerProfile::IsPassedModeByLevel(int level, GameMode gm) const {
  const std::array<int, 3> stars = GetStarProgressByLevel(level);
  return size_t(gm) < stars.size() && stars[size_t(gm)] > 0;
}

// The challenge boss of each world.

void PlayerProfile::UnlockChallengeBoss(int world) { At(m_ChallengedBosses, size_t(world - 1)).Unlock(); }

void PlayerProfile::DefeatChallengeBoss(int world, GameMode gm) {
  At(m_ChallengedBosses, size_t(world - 1)).Defeat(gm);
  // Runs after the defeat and calls Unlock again on worlds that are already open, so Unlock must
  // leave earlier defeats alone.
  UpdateChallengeBosses();
}

bool PlayerProfile::IsUnlockChallengeBoss(int world, GameMode gm) const {
  return At(m_ChallengedBosses, size_t(world - 1)).IsUnlocked(gm);
}
bool PlayerProfile::IsDefeatChallengeBoss(int world, GameMode gm) const {
  return At(m_ChallengedBosses, size_t(world - 1)).IsDefeated(gm);
}

void PlayerProfile::UpdateChallengeBosses() {
  // World n opens after 5 * (n - 1) passed levels. With 12 passed, worlds 1, 2 and 3 open (0, 5
  // and 10 needed) and the loop stops at world 4, which needs 15.
  for (int world = 1; world <= GetMaxChallengeBoss() && m_IndexLevelPass >= 5 * (world - 1); ++world)
    UnlockChallengeBoss(world);
}

int PlayerProfile::GetTotalMedal() const {
  int total = 0;
  for (const ChallengedBoss& boss : m_ChallengedBosses) total += boss.GetMedal();
  return total;
}

void PlayerProfile::SetSelectedChallengeBossMode(int world, GameMode selectedMode) {
  // Stored as the mode's number, so reordering GameMode would change the choices players have
  // already made.
  Settings::SetInt(ChallengeKey(world), int(selectedMode));
}
GameMode PlayerProfile::GetSelectedChallengeBossMode(int world) const {
  return static_cast<GameMode>(Settings::GetInt(ChallengeKey(world)));
}

// The Christmas bosses.

void PlayerProfile::AddKilledBossEventNoelCount(BossNoelEventType type) {
  Raise(At(noelBossKilledTimes, size_t(type)), 1);
  // Has to follow the raise, so that the check for the card includes this kill.
  CheckUnlockSnowPowerCard();
}
bool PlayerProfile::IsNoelBossKilled(BossNoelEventType type) const { return At(noelBossKilledTimes, size_t(type)) > 0; }
// Not held at zero: with 3 kills needed and 5 made the result is -2, so test for zero or less.
int PlayerProfile::GetRemainningKills(BossNoelEventType type) const {
  return At(GameData::m_BossDuelUnlockConditionArray, size_t(type)) - At(noelBossKilledTimes, size_t(type));
}

// Achievements and counters.

int PlayerProfile::GetAchievementLevel(int id) const { return At(m_Achievements, size_t(id - 1)); }
void PlayerProfile::SetAchievementLevel(int id, int level) { At(m_Achievements, size_t(id - 1)) = level; }
void PlayerProfile::LevelUpAchievement(int id) { ++At(m_Achievements, size_t(id - 1)); }
// Completion is a 0 or 1 in its own list, apart from the achievement's level, and setting one
// doesn't change the other. Ids count from 1 in both.
void PlayerProfile::CompleteAchievement(int id) { At(m_CompletedAchievements, size_t(id - 1)) = 1; }
bool PlayerProfile::IsCompletedAchievement(int id) const { return At(m_CompletedAchievements, size_t(id - 1)) == 1; }

void PlayerProfile::IncreaseDestroyedEnemy(int amount) {
  // Both totals are raised before any notice goes out, so a listener that reads the record finds
  // these kills counted.
  Raise(m_TotalDestroyedEnemy, amount);
  Raise(m_LastDestroyedEnemyAmount, amount);
  ProfileManager& service = *ProfileManager::Instance();
  if (m_SelectedPlayMode == PlayMode::PM_ENDLESS) {
    m_EndlessHighestScores = std::max(m_EndlessHighestScores, m_LastDestroyedEnemyAmount);
    // The text is the running count, not the increase: after 40 kills and 1 more it says \"41\".
    service.NotifOutsideQuest(MissionTargetID::DESTROY_ENDLESSMODE_ENEMY, std::to_string(m_LastDestroyedEnemyAmount));
  }
  Hub().IncreaseDestroyedEnemy();
  service.NotifiAchievement(MissionTargetID::TOTAL_DESTROYED, "");
  service.NotifOutsideQuest(MissionTargetID::DESTROY_ENEMY, "1");
}

// The endless missions below are measured by this total. IncreaseDestroyedEnemy doesn't raise it,
// so an endless kill needs both calls.
void PlayerProfile::AddEndlessEnemyDestroyed(int amount) { Raise(m_TotalDestroyedEnemyEndlessMode, amount); }

void PlayerProfile::IncreaseKilledBoss(int amount) {
  Raise(m_TotalKilledBoss, amount);
  ProfileManager::Instance()->NotifiAchievement(MissionTargetID::DESTROY_BOSS, "");
  ProfileManager::Instance()->NotifOutsideQuestKillEnemy(EnemyType::BOSS, 1);
}

bool PlayerProfile::IsOwnerPart(int id, PartType type) const {
  const auto part = GetMachinePartById(id, type);
  // A part can be listed at level 0 without being owned; an unknown id counts as not owned too.
  return part && part->level > 0;
}

void PlayerProfile::IncreaseTryReplayCount(int level) { Count(GameData::key_replay_count, level); }
int PlayerProfile::GetReplayCountByLevel(int level) const { return Counter(GameData::key_replay_count, level); }
void PlayerProfile::IncreaseTryFirstWinCount(int level) { Count(GameData::key_try_count_first_win, level); }
int PlayerProfile::GetFirstWinCountByLevel(int level) const {
  return Counter(GameData::key_try_count_first_win, level);
}

void PlayerProfile::ClearSelects(bool isSave) {
  // Clearing puts part 1 into each slot and doesn't leave the slots empty.
  SetMainPart(1, isSave);
  SetSubPart(1, isSave);
  SetShieldPart(1, isSave);
}

// Endless missions.

int PlayerProfile::GetCurrentEndlessTarget() const { return GameData::GetNextTargetEndlessMission2(m_EndlessLevel); }

int PlayerProfile::GetCurrentEndlessProgress() const {
  // The two target functions differ: the one here gives a base to take off the lifetime total,
  // while GetNextTargetEndlessMission2 gives the size of a single mission.
  return m_TotalDestroyedEnemyEndlessMode - GameData::GetNextTargetEndlessMission(m_EndlessLevel);
}

std::string PlayerProfile::GetCurrentEndlessMissionProgress(int test) const {
  const int target = GetCurrentEndlessTarget();
  // Shows progress within one mission: 130 kills with a target of 50 read \"30/50\", and exactly
  // 100 read \"0/50\". The check on the target avoids a division by zero, and a negative count is
  // printed unchanged.
  return std::to_string(test >= 0 && target > 0 ? test % target : test) + "/" + std::to_string(target);
}

int PlayerProfile::GetMinLevelOfEndlessMode() const {
  int left = m_TotalDestroyedEnemyEndlessMode, missions = 0;
  // Takes off one mission's target after another until the total is used up, so the last,
  // unfinished mission counts too. The loop ends only if the targets are above zero.
  for (; left > 0; ++missions) left -= GameData::GetNextTargetEndlessMission2(missions);
  // Five missions make a level. If each took 100 kills, 550 kills would be 6 missions and (6 - 1)
  // / 5 = 1. With no kills, -1 / 5 is cut to 0.
  return (missions - 1) / 5;
}

std::shared_ptr<ItemPackage> PlayerProfile::ClaimEndlessMissionReward() {
  // The reward is read before the level is raised, so it belongs to the mission just finished.
  // Adding the gold and saving are left to the caller.
  auto reward = std::make_shared<ItemPackage>(Item::GOLD, GameData::GetEndlessMissionReward(m_EndlessLevel));
  ++m_EndlessLevel;
  return reward;
}

// Duels.

void PlayerProfile::SavePvPInformation(int pvpPoint, bool isWin) {
  // Needs the object that InitialPhotonData makes, so that must have run before a duel ends.
  PhotonPlayerData& published = *ProfileManager::Instance()->playerData;
  // Duels between friends leave points, wins and losses untouched.
  if (published.pvp_mode == kFriendRoom) return;
  Raise(m_pvp_point, pvpPoint);
  published.pvp_point = m_pvp_point;
  m_pvp_point = std::max(m_pvp_point, 0);

  // Raised before the rate is worked out, so even the first duel has a divisor of 1 and not 0.
  ++(isWin ? m_pvp_win : m_pvp_lose);
  m_win_rate = m_pvp_win / (m_pvp_win + m_pvp_lose) * 100;
  m_pvp_win_string = TextOf(m_pvp_win);
  m_pvp_lose_string = TextOf(m_pvp_lose);
  m_win_rate_string = TextOf(m_win_rate);
  UpPvPLevelByPvPPoint(m_pvp_point);
  SaveDataToLocal(true);
}

int PlayerProfile::UpPvPLevelByPvPPoint(int pvpPoint) {
  // Counts the thresholds at or below the points, so the list must be in rising order. With
  // thresholds 0, 100 and 300, 100 points give level 2 and icon 1. Negative points keep the
  // present level.
  if (pvpPoint >= 0) m_pvp_level = int(std::ranges::upper_bound(pvpLevelList, pvpPoint) - pvpLevelList.begin());
  m_rank_icon_id = m_pvp_level - 1;
  // Before InitialPhotonData there is no published object, and then only the record changes.
  if (const auto& published = ProfileManager::Instance()->playerData) published->pvp_level = m_pvp_level;
  SaveDataToLocal(false);
  return m_pvp_level;
}

// Friends.

void PlayerProfile::AddFriend(const PlayerFriend& playerFriend) {
  // The list holds one entry per fbid. A known friend isn't updated, and a new one is copied, so
  // later changes to the argument don't reach the list.
  if (!CheckFriendExist(playerFriend.fbid)) m_PlayerFriends.push_back(std::make_shared<PlayerFriend>(playerFriend));
}

void PlayerProfile::DeleteFriend(const std::string& id) {
  std::erase_if(m_PlayerFriends, [&id](const auto& playerFriend) { return playerFriend->fbid == id; });
}

std::shared_ptr<PlayerFriend> PlayerProfile::GetFriendByID(const std::string& id) const {
  // The caller shares the entry with the list, which is how IncreaseMessageByID and
  // UpdateLastMessage change it in place. An unknown id gives null.
  const auto found = std::ranges::find_if(m_PlayerFriends, [&id](const auto& other) { return other->fbid == id; });
  return found == m_PlayerFriends.end() ? nullptr : *found;
}

std::vector<std::string> PlayerProfile::GetFriendIDs() const {
  std::vector<std::string> ids;
  for (const auto& playerFriend : m_PlayerFriends) ids.push_back(playerFriend->fbid);
  return ids;
}

std::string PlayerProfile::GetFriendNameByID(const std::string& id) const {
  const auto playerFriend = GetFriendByID(id);
  return playerFriend ? playerFriend->playerName : "";
}

void PlayerProfile::IncreaseMessageByID(const std::string& id) {
  // The player's own messages don't count as new ones.
  if (id == m_FacebookID) return;
  if (const auto playerFriend = GetFriendByID(id)) playerFriend->IncreaseMessageCount();
}

void PlayerProfile::UpdateLastMessage(const std::string& id, const std::string& message) {
  if (const auto playerFriend = GetFriendByID(id)) playerFriend->lastMessage = message;
}

void PlayerProfile::AddBlock(const std::string& id) {
  // Blocking is separate from friendship: a blocked friend stays in the friend list until
  // DeleteFriend.
  if (!CheckFriendBlocked(id)) m_PlayerBlocked.push_back(id);
}
bool PlayerProfile::CheckFriendBlocked(const std::string& id) const {
  return std::ranges::count(m_PlayerBlocked, id) > 0;
}

// Quests.

void PlayerProfile::ClaimAllRookieQuest() {
  gT = 0;
  SaveDataToLocal(true);
}

void PlayerProfile::OnClaimMainQuest(const std::shared_ptr<BaseQuest>&) {
  // It doesn't matter which quest was claimed. Nine claims only add up; the tenth raises the level
  // and starts again from 0. Saving is left to the caller.
  if (++m_MainQuestExperience < 10) return;
  m_MainQuestExperience = 0;
  ++m_MainQuestLevel;
}

void PlayerProfile::AcceptDailyQuest(const QuestList& quests) {
  m_LastTimeAcceptDailyQuest = DateTimeManager::Now(); // the clock that ends the day
  // The text form must be renewed together with the time, or the two would name different days.
  m_sLastTimeAcceptDailyQuest = m_LastTimeAcceptDailyQuest.Text();
  m_DailyQuests = quests;
}

void PlayerProfile::SetMainQuests(const QuestList& quests) {
  // The stored list keeps its length: with 3 stored and 5 given, the last two are ignored; with 2
  // given, the third stays as it was.
  for (size_t i = 0; i < m_MainQuests.size() && i < quests.size(); ++i) m_MainQuests[i] = quests[i];
}

// Who and what.

std::string PlayerProfile::GetUniqueID() const { return m_FacebookID == "-1" ? Hub().GetDeviceID() : m_FacebookID; }

QuillorEventData PlayerProfile::GetEventDataByID(int id) const {
  // Returns a copy, so changing it doesn't alter the record. An unknown id gives a default-built
  // entry in place of an error.
  const auto found = std::ranges::find(m_EventData, id, &QuillorEventData::id);
  return found == m_EventData.end() ? QuillorEventData() : *found;
}

DateTime PlayerProfile::GetTimeBeginSpecialOffer() const {
  DateTime begin;
  DateTime::Parse(_SpecialOfferTimeBegin, begin);
  return begin;
}
