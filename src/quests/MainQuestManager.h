#pragma once

#include "profile/Quest.h"

// The three standing quests that follow the beginner's. A claimed one makes room for the next, which asks for more and
// pays more as the player comes along.
class MainQuestManager : public Subject {
 public:
  void LoadMainQuest(const std::vector<std::shared_ptr<BaseQuest>>& saved); // and fills what is missing
  // The quest that takes the claimed one's place. Counts the claim, but pays nothing.
  std::shared_ptr<BaseQuest> ClaimMainQuest(const std::shared_ptr<BaseQuest>& claimed);
  static std::shared_ptr<ItemPackage> GetRewards(int level, int rank); // one draw
  void Notify(MissionTargetID id, const std::string& info) override;   // then raises "UpdateMainQuestContent"
  void Clear();

  std::vector<std::shared_ptr<BaseQuest>> m_MainQuests;
};
