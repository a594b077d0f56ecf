#pragma once

#include "data/Item.h"
#include "profile/MissionEvents.h"

struct AchievementInfo;

// A goal on one of the player's lifetime counts. Its levels follow each other, each with a target and a reward; the
// record keeps the level.
class Achievement : public Observer {
 public:
  explicit Achievement(std::shared_ptr<const AchievementInfo> info);

  void onNotify(MissionTargetID event, const std::string& info) override;
  std::string GetTitle() const;
  int GetCollected() const;
  double getProgress() const;
  std::string getProgressString() const;
  bool IsCompleted() const { return GetCollected() >= targetNum; }
  bool IsCompletedAll() const; // the last level's reward is claimed, too
  bool IsGoodToClaim() const { return IsCompleted() && !IsCompletedAll(); }
  void Claim(); // moves on to the next level; the caller grants the reward

  const int id;
  int level = 0, targetNum = 0, reward = 0;
  Item rewardType = Item::GEM;

 private:
  void UpdateAchievementInfo();

  const std::shared_ptr<const AchievementInfo> achievementInfo;
  int collected = 0; // at the last event
};

// Goals on what a player has done over all time.
class AchievementManager : public Subject {
 public:
  void Load(); // from the record
  bool AnyToClaim() const override;
  const std::vector<std::shared_ptr<Achievement>>& GetAchievements() const { return m_AchievementList; }

 private:
  std::vector<std::shared_ptr<Achievement>> m_AchievementList;
};
