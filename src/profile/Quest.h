#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Fields.h"
#include "profile/MissionEvents.h"

struct ItemPackage;

// What a quest asks for. The numbers stand in saved games.
enum QuestKind {
  Quest_DestroyEnemy = 1,
  Quest_DestroyBoss,
  Quest_WinLevel,
  Quest_UseBooster,
  Quest_UseSuperBooster,
  Quest_PlayEndlessMode,
  Quest_ReachDestroyedEnemyEndlessMode,
  Quest_UpgradeMainShip,
  Quest_UpgradeTinyShip,
  Quest_UpgradePowerCore,
  Quest_DestroyMediumEnemy,
  Quest_DestroySmallEnemy,
  Quest_PassOneLevel,
  Quest_PvPPlayTime,
  Quest_DestroyTowerEnemy,
  Quest_WatchVideo,
  Quest_PvPWin,
  Quest_SpinTime,
  Quest_KillBossChallenge
};

// A counter of one kind of mission event, with a target and a reward.
class Quest : public Observer {
 public:
  MissionTargetID targetID{};
  int id = 0;   // its QuestKind; 0 for a level's star missions
  int rank = 0; // difficulty: 1 normal, 2 hard, 3 crazy
  int targetNumber = 0, collected = 0, descriptionID = 0;
  bool isSuccess = false;
  bool isSuccessLast = false; // the success is already known to the player
  bool isClaimed = false;
  std::shared_ptr<ItemPackage> rewards, bonusReward;
  int subID = 0;
  std::vector<int> subParameters; // the kind's own: a booster's type, or the lowest and highest level
  std::string title;
  int level = 0; // the main-quest level it was made for
  RECORD(targetID, id, rank, targetNumber, collected, descriptionID, isSuccess, isSuccessLast, isClaimed, rewards,
         bonusReward, subID, subParameters, title, level)

  virtual void OnCollect(int num);
  virtual void Accept(std::shared_ptr<ItemPackage> reward) { rewards = std::move(reward); }
  virtual void Claim() { isClaimed = true; }
  virtual std::string GetDescription() const { return "Default Description"; }
  virtual int GetRewardAmount() const;
  virtual std::string GetProgressString() const;
  virtual double GetProgress() const;
  virtual bool IsCompleted() const { return collected >= targetNumber; }
  virtual void Go() {} // leads the player to where it can be done
  bool IsJustFinished() const { return isSuccess && !isSuccessLast; }
};

enum class QuestType { MAIN_QUEST, DAILY_QUEST, ROOKIE_QUEST };

// A quest that the profile saves. What it counts and how its target grows stands in the table of kinds,
// by its id; a record with an unknown id counts its own event by value.
class BaseQuest : public Quest {
 public:
  int inUserID = 0; // its place in its list of the profile
  int isSkip = 1;   // may be finished early for gems
  FIELDS(Quest, inUserID, isSkip)

  BaseQuest() = default;
  BaseQuest(int kind, int target, int rank, std::vector<int> subParameters = {});

  void onNotify(MissionTargetID id, const std::string& info) override;
  void OnCollect(int num) override;
  void Claim() override;
  std::string GetDescription() const override;
  int GetRewardAmount() const override;
  std::string GetProgressString() const override;
  double GetProgress() const override;
  bool IsCompleted() const override;
  void Go() override;
  bool CanGo() const; // there is a place to lead to

  void UpdateRequireByLevel(int level);
  void GenerateMainQuestByLevel(int level);
  int GetTargetByLevel(int level) const; // what GenerateMainQuestByLevel would set

  void SetMainQuest(bool isMain) { questType = isMain ? QuestType::MAIN_QUEST : QuestType::DAILY_QUEST; }
  void SetQuestType(QuestType type) { questType = type; }
  QuestType GetQuestType() const { return questType; }
  bool IsMainQuest() const { return questType == QuestType::MAIN_QUEST; }
  bool IsDailyQuest() const { return questType == QuestType::DAILY_QUEST; }
  void SetBonusPercent(int percent) { bonusPercent = percent; }
  int GetBonusPercent() const { return bonusPercent; }
  int GetStatus() const { return IsCompleted() ? (isClaimed ? 2 : 1) : 0; } // 1 waits to be claimed, 2 is done

 private:
  void Store(); // at its place in the profile's list, and saves

  QuestType questType = QuestType::DAILY_QUEST;
  int bonusPercent = 0;
};
