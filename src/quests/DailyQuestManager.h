#pragma once

#include "profile/Quest.h"

// The day's quests: nine of them, and one more from VIP rank 6 on. A new list comes with the first check after
// midnight.
class DailyQuestManager : public Subject {
 public:
  static constexpr int kMost = 10;

  DailyQuestManager();
  void CreateNewQuestList();
  void JudgeDailyQuest(); // a new list when it is time, else the saved one
  void LoadDailyQuest();
  void UpdateQuest();            // a new VIP rank may bring another quest
  void UpdateDailyQuestReward(); // and doubles what they pay; a subscription raises it, too
  // Gives all that the claim is worth but the quest's own reward. The answer is what it brought on top, for so many
  // quests claimed today.
  std::vector<ItemPackage> ClaimDailyQuest(BaseQuest& quest);
  bool HasAnyQuestToClaim() const;
  int GetTotalCompletedQuest() const; // completed and claimed
  const std::vector<std::shared_ptr<BaseQuest>>& GetDailyQuests() const { return m_CurrentDailyQuests; }

 private:
  void Add(std::shared_ptr<BaseQuest> quest);
  void Draw(int pool, int upTo);

  std::vector<std::shared_ptr<BaseQuest>> m_CurrentDailyQuests;
};
