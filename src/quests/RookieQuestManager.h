#pragma once

#include "profile/Quest.h"

// The fixed list of quests that leads a beginner through the first 40 levels. The main quests follow it.
class RookieQuestManager : public Subject {
 public:
  // Takes over what the profile has saved, or makes the list for a new player.
  void LoadRookieQuest(const std::vector<std::shared_ptr<BaseQuest>>& saved);
  void CreateNewRookieQuest();
  void ReloadQuests(const std::vector<std::shared_ptr<BaseQuest>>& saved);
  static std::shared_ptr<BaseQuest> GetRookieQuest(int id); // null outside 1 to 15
  const std::vector<std::shared_ptr<BaseQuest>>& GetRookieQuests() const { return m_RookieQuests; }
  double GetRookieQuestProgress() const;
  std::string GetRookieQuestProgressString() const;
  bool HasAnyClaimedQuest() const; // one waits to be claimed
  void Clear();

  std::vector<std::shared_ptr<BaseQuest>> m_RookieQuests;

 private:
  void Add(std::shared_ptr<BaseQuest> quest);
  int CountClaimed() const;
};
