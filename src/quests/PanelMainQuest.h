#pragma once

#include <vector>

#include "quests/QuestRow.h"
#include "ui/base/UICanvas.h"

// One of the three main quests. When it's claimed the next one takes its place.
class UIMainQuest : public QuestRow {
 public:
  FIELDS(QuestRow, m_ButtonFinish, m_GoldenTicket)
  HANDLERS(QuestRow, OnClaim, OnFinishQuest, OnWatch)

  void Setup(std::shared_ptr<BaseQuest> quest);
  void OnClaim();
  void OnFinishQuest(); // at once, for gems
  void OnWatch();
  void UpdateGoldenTicketStatus();

 private:
  void Finish(bool hasTicket); // a golden one, too

  Ref<UIPriceButton> m_ButtonFinish;
  Ref<Object> m_GoldenTicket; // what a claim brings on top
};

// The main quests, in a drawer of the main menu. Each also brings a golden ticket, up to ten a day.
class PanelMainQuest : public UICanvas {
 public:
  FIELDS(UICanvas, m_UIMainQuests, m_MainQuestAnimator, m_Notification, m_PanelGoldenTicket,
         m_UIDailyGoldenTicketProgress, m_TextGoldenTicketCooldown)
  HANDLERS(UICanvas, OnOpenMainQuest, OnCloseMainQuest)

  void Created() override;
  void OnOpenMainQuest();
  void OnCloseMainQuest();

 private:
  void Setup();
  void UpdateContent(); // and comes by itself when there is something to claim
  bool HasAnyToClaim() const;
  void UpdateGoldenTickets();

  std::vector<Ref<UIMainQuest>> m_UIMainQuests;
  Ref<Animator> m_MainQuestAnimator;
  Ref<Object> m_Notification, m_PanelGoldenTicket;
  Ref<UIProgressBar> m_UIDailyGoldenTicketProgress;
  Ref<Text> m_TextGoldenTicketCooldown;
  bool m_IsOpen = false;
};
