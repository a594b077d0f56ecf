#pragma once

#include <vector>

#include "quests/QuestRow.h"

// A main quest without its buttons, for the battle.
class UIMainQuestIngame : public QuestRow {
 public:
  FIELDS(QuestRow)
  void Setup(const std::shared_ptr<BaseQuest>& quest);
};

// One on its way over the battle. Its animation takes it in and out again.
class UINotifiQuestIngame : public UIMainQuestIngame {
 public:
  FIELDS(UIMainQuestIngame)
  HANDLERS(UIMainQuestIngame, OnDisappearAnimationCompleted)

  void Show(const std::shared_ptr<BaseQuest>& quest);
  void OnDisappearAnimationCompleted() { SetActive(false); }
  bool IsShowing() const { return GetObject()->IsSelfActive(); }
};

// The battle's display of the main quests: all of them when the level starts, and each that is finished in it.
class UIPanelNotificationIngame : public Component {
 public:
  FIELDS(Component, m_NotifiQuestIngames)

  void Created() override; // before the level's first event
  void FirstFrame() override;

 private:
  Routine ShowOn();
  void CheckJustFinishedQuest();
  void ShowNotifiQuestComplete(const std::shared_ptr<BaseQuest>& quest); // where there is room

  std::vector<Ref<UINotifiQuestIngame>> m_NotifiQuestIngames;
  std::vector<std::shared_ptr<BaseQuest>> m_MainQuests;
};
