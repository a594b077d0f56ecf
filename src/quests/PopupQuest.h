#pragma once

#include <vector>

#include "quests/QuestRow.h"
#include "ui/menus/MainPopup.h"

class Achievement;
class Tabs;

// One of the day's quests. An empty row stands for the quest that a higher VIP rank brings.
class UIDailyQuest : public QuestRow {
 public:
  FIELDS(QuestRow, m_PanelLock, m_GoldenTicketReward, m_CoopTicket, m_ImagePremiumIcon)
  HANDLERS(QuestRow, OnClaim, OnWatch)

  void Setup(std::shared_ptr<BaseQuest> quest);
  void OnClaim();
  void OnWatch();

 private:
  Ref<Object> m_PanelLock;
  Ref<Object> m_GoldenTicketReward, m_CoopTicket, m_ImagePremiumIcon; // what a claim brings on top
};

class AchievementItem : public QuestRow {
 public:
  FIELDS(QuestRow)
  HANDLERS(QuestRow, OnClaim)

  void SetAchievement(std::shared_ptr<Achievement> achievement);
  void OnClaim();

 private:
  std::shared_ptr<Achievement> _myAchievement;
};

// The day's quests, with more rewards for doing many of them, and the achievements.
class PopupQuest : public MainPopup {
 public:
  FIELDS(MainPopup, m_Tabs, m_UIDailyQuestPrefab, m_PanelContent, m_AchievementPrefab, m_AchievementGroup,
         m_TextRemainingTimeToReset, m_QuestProgress, m_CompletedMarks, m_LostRingRewards, m_NotifyAchievement,
         m_UIFullQuest)
  HANDLERS(MainPopup, Setup, OnOpenDailyQuest, OnOpenAchievement, ShowNotifyAchievement, ResetDailyQuest)

  void Created() override;
  void EachFrame() override;
  void OnClose() override;
  void Setup(int state); // 1 is the day's quests, 2 the achievements
  void OnOpenDailyQuest();
  void OnOpenAchievement();
  void ResetDailyQuest(); // begins the day anew; no button does it
  void ShowNotifyAchievement(bool isShown) { m_NotifyAchievement->SetActive(isShown); }

 private:
  void UpdateQuestProgress();
  void ShowNewDay();

  Ref<Tabs> m_Tabs;
  Ref<UIDailyQuest> m_UIDailyQuestPrefab;
  std::vector<Ref<UIDailyQuest>> m_UIDailyQuests;
  Ref<AchievementItem> m_AchievementPrefab;
  std::vector<Ref<AchievementItem>> m_Achievements;
  Ref<Object> m_PanelContent, m_AchievementGroup, m_NotifyAchievement, m_UIFullQuest;
  Ref<Text> m_TextRemainingTimeToReset;
  Ref<UIProgressBar> m_QuestProgress;
  std::vector<Ref<Object>> m_CompletedMarks;  // one for each milestone
  std::vector<Ref<Object>> m_LostRingRewards; // what that season adds to them
};
