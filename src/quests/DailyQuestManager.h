#pragma once

#include "profile/Quest.h"

// The day's quests.
class DailyQuestManager : public Subject {
 public:
  void CreateNewQuestList() {}
  void JudgeDailyQuest() {}
  void LoadDailyQuest() {}
  const std::vector<std::shared_ptr<BaseQuest>>& GetCurrentDailyQuests() const { return m_CurrentDailyQuests; }

 private:
  std::vector<std::shared_ptr<BaseQuest>> m_CurrentDailyQuests;
};
