#pragma once

#include "profile/Quest.h"

// A level's three missions, one star each: pass it, destroy everything, take no damage.

class PassedQuest : public Quest {
 public:
  PassedQuest();
  void onNotify(MissionTargetID id, const std::string& info) override;
  bool IsCompleted() const override { return isSuccess; }
};

class DestroyAllQuest : public Quest {
 public:
  explicit DestroyAllQuest(int number = 0);
  void Setup(int number);
  void onNotify(MissionTargetID id, const std::string& info) override;
  void OnCollect(int num) override;
  int GetProgressPercent() const { return targetNumber ? collected * 100 / targetNumber : 0; }
};

class UnDamagedQuest : public Quest {
 public:
  UnDamagedQuest();
  void onNotify(MissionTargetID id, const std::string& info) override;
  bool IsCompleted() const override { return isSuccess; }
};

class QuestManager : public Subject {
 public:
  void LoadQuestByLevel(); // when the level's template is in place
  void LoadCampaignQuest();
  void LoadEndlessQuest();
  // 0: finished just now, 1: completed before, -1: not completed.
  int IsJustFinished(MissionTargetID kind) const;
  bool CheckQuestComplete(MissionTargetID kind) const;
  std::string GetCurrentDestroyAllStatus() const;
  void UpdateQuestProgress(bool isWin); // records stars and pays for missions at the end of a campaign level
  bool AnyToClaim() const override;

  std::vector<std::shared_ptr<Quest>> m_QuestList;
  const std::shared_ptr<PassedQuest> m_PassedQuest = std::make_shared<PassedQuest>();
  const std::shared_ptr<DestroyAllQuest> m_DestroyAllQuest = std::make_shared<DestroyAllQuest>();
  const std::shared_ptr<UnDamagedQuest> m_UnDamageQuest = std::make_shared<UnDamagedQuest>();

 private:
  const Quest* Find(MissionTargetID kind) const;
};
