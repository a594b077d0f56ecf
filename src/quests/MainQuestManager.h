#pragma once

#include "profile/Quest.h"

// The three standing quests that follow the beginner's.
class MainQuestManager : public Subject {
 public:
  void LoadMainQuest(const std::vector<std::shared_ptr<BaseQuest>>& saved) {}
  void Notify(MissionTargetID id, const std::string& info) override; // then raises "UpdateMainQuestContent"
  void Clear();

  std::vector<std::shared_ptr<BaseQuest>> m_MainQuests;
};
