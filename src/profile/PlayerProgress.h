/*
 * Keeps a player's progress in two layers. SavedProgress holds the fields named in RECORD, with
 * defaults that describe a new player, and PlayerProgress builds on it with questions, changes and
 * state that lasts as long as the object. Most questions on levels start from the pass mark
 * m_IndexLevelPass: which level may be played, which world has been reached and when the upgrade
 * reminder may show. Stars exist twice, as text in the record and as LevelStars outside it, so the
 * two have to be kept in step.
 */
#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/Fields.h"
#include "profile/PlayMode.h"
#include "profile/SavedRecords.h"

// A declaration is enough here, since the type appears only inside a shared_ptr return type. Code
// that uses the package needs the full definition.
struct ItemPackage;
// With no type named, a scoped enum rests on int, so it can be passed by value from this
// declaration alone. The full definition must keep int, or the two will not agree.
enum class BossNoelEventType;

// How far the player has come: levels, stars, challenge bosses, achievements and counters.
struct SavedProgress {
  // LevelMax also fixes the number of challenge bosses through GetMaxChallengeBoss, so raising it
  // by 5 adds one boss.
  static constexpr int LevelMax = 200, m_TotalAchievement = 15;

  int m_SelectedLevel = 1, m_SelectedLevelAlien = 0, m_SelectedControlMode = 1;
  // The campaign mark counts from 1, so 0 means that nothing is passed and level 1 is open. The
  // alien mark starts one lower, at -1, so the two can't be read by the same rule.
  int m_IndexLevelPass = 0, m_IndexLevelAlienPass = -1;
  // This is the form of the stars that goes into the record. m_LevelStars is not named in RECORD,
  // so a change made there alone is not kept.
  std::vector<std::string> m_StarByLevelStrings;
  std::vector<ChallengedBoss> m_ChallengedBosses;
  int m_EndlessLevel = 1, m_TotalDestroyedEnemy = 0, m_TotalKilledBoss = 0, m_TotalPlayedGame = 0;
  int m_TotalWonPvPGame = 0, wonArenaGame = 0, m_TotalDestroyedEnemyEndlessMode = 0, m_EndlessHighestScores = 0;
  std::vector<int> m_Achievements, m_CompletedAchievements, noelBossKilledTimes;
  std::vector<KilledEventBoss> kEB; // only kept
  std::map<std::string, int> levelAliens;
  // At 0 passed levels of Dark Rise, level 1 is already open, because IsUnlockLevel_WeekyEvent
  // adds one to the mark.
  int levelAlienMax = 14, Stage1_coop_pass = 0, Stage2_coop_pass = 0, Stage3_coop_pass = 0, m_DarkRiseLevelPassed = 0;
  std::vector<int> xRDB; // Lost Ring bosses: 1 is defeated, 2 is paid
  // A new field that should be kept has to be named here as well as declared above. The static
  // constants stay out because they belong to the program and not to a player.
  RECORD(m_SelectedLevel, m_SelectedLevelAlien, m_SelectedControlMode, m_IndexLevelPass, m_IndexLevelAlienPass,
         m_StarByLevelStrings, m_ChallengedBosses, m_EndlessLevel, m_TotalDestroyedEnemy, m_TotalKilledBoss,
         m_TotalPlayedGame, m_TotalWonPvPGame, wonArenaGame, m_TotalDestroyedEnemyEndlessMode, m_EndlessHighestScores,
         m_Achievements, m_CompletedAchievements, noelBossKilledTimes, kEB, levelAliens, levelAlienMax,
         Stage1_coop_pass, Stage2_coop_pass, Stage3_coop_pass, m_DarkRiseLevelPassed, xRDB)

  void Repair(); // brings what was read within its limits
};

// The fields declared in this class are outside RECORD, so they return to their defaults with a
// new object, while the inherited ones come back from the save.
class PlayerProgress : public SavedProgress {
 public:
  // What is being played.
  int GetSelectedLevel() const { return m_SelectedLevel; }
  void SetSelectedLevel(int level) { m_SelectedLevel = level; }
  int GetSelectedLevelAlien() const { return m_SelectedLevelAlien; }
  void SetSelectedLevelAlien(int level) { m_SelectedLevelAlien = level; }
  int GetSelectedControlMode() const { return m_SelectedControlMode; }
  void SetControlMode(int mode) { m_SelectedControlMode = mode; }
  GameMode GetCurrentGameMode() const { return m_CurrentSelectedMode; }
  // Sets the difficulty for the moment and leaves the record alone. The mode remembered for a
  // single level goes through SetSelectedGameModeByLevel instead.
  void SetCurrentGameMode(GameMode mode) { m_CurrentSelectedMode = mode; }
  PlayMode GetCurrentPlayMode() const { return m_SelectedPlayMode; }
  void SetPlayMode(PlayMode mode) { m_SelectedPlayMode = mode; }
  int GetLoseStreak() const { return m_LoseStreak; }
  void AddLoseStreak(int amount) { m_LoseStreak += amount; }
  void SetLoseStreak(int amount) { m_LoseStreak = amount; }
  void ClearLoseStreak() { m_LoseStreak = 0; }
  void AddSuggestSkipTime(int amount) { m_SuggestSkipTime += amount; }
  void ConsumeSuggestSkipTime(int amount);
  void ClearSuggestSkipTime() { m_SuggestSkipTime = 0; }
  int GetSuggestSkiptTime() const { return m_SuggestSkipTime; }

  // Stars.
  int GetTotalStar() const;
  // Exactly the amount is enough: 30 stars pay for a demand of 30.
  bool IsEnoughStar(int amount) const { return GetTotalStar() >= amount; }
  int UpdateTotalStar();
  void SetStar(int index, bool isCompleted, int level, GameMode gm);
  void SaveStar();
  int GetTotalStarByLevel(int level) const;
  int AddOffsetStar(int star);
  int AddStarAllLevel(int star);
  int GetHighestModeByLevel(int level) const;

  // Levels, worlds, achievements and counters. Levels, worlds and achievements are counted from 1.
  static int GetMaxLevel() { return LevelMax; }
  int GetLevelPass() const { return m_IndexLevelPass; }
  int GetLevelAlienPass() const { return m_IndexLevelAlienPass; }
  const std::map<std::string, int>& GetAlienLevelDic() const { return levelAliens; }
  int GetEndlessLevel() const { return m_EndlessLevel; }
  // There is one boss for every five levels, so 200 levels give worlds 1 to 40.
  static int GetMaxChallengeBoss() { return LevelMax / 5; }
  void SetSelectedGameModeByLevel(int level, GameMode mode);
  GameMode GetSelectedGameModeByLevel(int level);
  // Passed levels stay open for replay, and one more is open beyond them: with 7 passed, level 8
  // gives true and level 9 gives false.
  bool IsGoodToPlayLevel(int level) const { return level <= m_IndexLevelPass + 1; }
  bool PassedLevel(int level); // false when it was passed before
  bool PassedAlienLevel(int level);
  // The division drops the remainder, so 4 passed levels are still world 1 and the fifth opens
  // world 2. With all 200 passed the result is 41, one above GetMaxChallengeBoss, so compare the
  // two before using it as a boss number.
  int GetCurrentPassedWorld() const { return m_IndexLevelPass / 5 + 1; }
  std::array<int, 3> GetStarProgressByLevel(int level) const; // stars in each difficulty
  std::array<int, 3> GetStarProgressByLevelAndMode(int level, GameMode gm);
  bool IsPassedLevel(int level, GameMode gm) const;
  bool IsPassedModeByLevel(int level, GameMode gm) const;
  void UnlockChallengeBoss(int world);
  void DefeatChallengeBoss(int world, GameMode gm);
  bool IsUnlockChallengeBoss(int world, GameMode gm) const;
  bool IsDefeatChallengeBoss(int world, GameMode gm) const;
  void UpdateChallengeBosses(); // opens the worlds that have been reached
  int GetTotalMedal() const;
  void SetSelectedChallengeBossMode(int world, GameMode selectedMode);
  GameMode GetSelectedChallengeBossMode(int world) const;
  void AddKilledBossEventNoelCount(BossNoelEventType type);
  bool IsNoelBossKilled(BossNoelEventType type) const;
  // Zero or less left counts as enough, so kills beyond the demand do no harm.
  bool IsBossKillEnough(BossNoelEventType type) const { return GetRemainningKills(type) <= 0; }
  int GetRemainningKills(BossNoelEventType type) const;
  int GetAchievementLevel(int id) const;
  void SetAchievementLevel(int id, int level);
  void LevelUpAchievement(int id);
  void CompleteAchievement(int id);
  bool IsCompletedAchievement(int id) const;
  void IncreaseDestroyedEnemy(int amount);
  void AddEndlessEnemyDestroyed(int amount);
  // Clears the count outside the record. The lifetime total in m_TotalDestroyedEnemyEndlessMode is
  // a separate field and stays as it is.
  void ResetLastDestroyedEnemyAmount() { m_LastDestroyedEnemyAmount = 0; }
  int GetLastDestroyedEnemyEndlessMode() const { return m_LastDestroyedEnemyAmount; }
  int GetTotalDestroyedEnemy() const { return m_TotalDestroyedEnemy; }
  void IncreaseKilledBoss(int amount);
  int GetTotalKilledBoss() const { return m_TotalKilledBoss; }
  void IncreasePlayedGame() { ++m_TotalPlayedGame; }
  int GetTotalPlayedGame() const { return m_TotalPlayedGame; }
  void IncreaseWonPvPGame() { ++m_TotalWonPvPGame; }
  int GetTotalWonPvPGame() const { return m_TotalWonPvPGame; }
  void IncreaseWonArena() { ++wonArenaGame; }
  int GetTotalWonArena() const { return wonArenaGame; }
  // Both conditions must hold: at least 4 campaign levels are passed, and no suggested skips are
  // pending.
  bool IsGoodToShowUpgradeRemind() const { return m_SuggestSkipTime < 1 && m_IndexLevelPass > 3; }
  void IncreaseTryReplayCount(int level);
  int GetReplayCountByLevel(int level) const;
  void IncreaseTryFirstWinCount(int level);
  int GetFirstWinCountByLevel(int level) const;
  int GetCurrentEndlessTarget() const;
  int GetCurrentEndlessProgress() const;
  std::string GetCurrentEndlessMissionProgress(int test) const;
  int GetMinLevelOfEndlessMode() const;
  std::shared_ptr<ItemPackage> ClaimEndlessMissionReward(); // the caller grants it

  // The alien levels, the bosses of the Lost Ring and the levels of Dark Rise.
  void SetAlienLevelWithStar(int level, int levelStar); // one star more at a time
  int GetTotalAlienStar() const;
  void DefeatLostRingBoss(int id);
  void ClaimLostRingRewards(int id);
  bool IsClaimLostRingReward(int id) const;
  void ClearLostRingBoss();
  int GetPassedLostRingBoss() const;
  // Gives a view of the live list and not a copy, so a caller that needs the marks as they were
  // must copy them before bosses are defeated or cleared.
  const std::vector<int>& GetLostRingBossProcess() const { return xRDB; }
  void SetSelectedLostRing(int boss) { m_SelectedLostRingBoss = boss; }
  int GetSelectedLostRingBoss() const { return m_SelectedLostRingBoss; }
  // With 3 levels passed, levels up to 4 are open and level 5 is not.
  bool IsUnlockLevel_WeekyEvent(int level) const { return m_DarkRiseLevelPassed + 1 >= level; }
  void UnlockLevel_WeekyEvent(int level);

 protected:
  // These steps are protected, so outside code can't run them; a derived class has to call them
  // when it loads.
  bool LoadStars();
  void LoadSelectedModes();
  void InitAlienLevel();

  // Not saved.
  int m_TotalStar = 0;
  std::vector<LevelStars> m_LevelStars;
  std::vector<GameMode> m_SelectedGameModeList;
  GameMode m_CurrentSelectedMode = GameMode::NORMAL;
  PlayMode m_SelectedPlayMode = PlayMode::PM_CAMPAIGN;
  // The ring boss starts at 1 and the three counters at 0. A lose streak therefore does not
  // outlast the object.
  int m_LastDestroyedEnemyAmount = 0, m_SuggestSkipTime = 0, m_LoseStreak = 0, m_SelectedLostRingBoss = 1;
};
