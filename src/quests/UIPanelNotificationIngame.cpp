/*
 * Shows the main quests over a battle, first one after another at the start, then each that gets
 * completed. Created takes the list and marks what is complete already; the event's handler
 * compares the quests with these marks. A notice's widget is used again once it is hidden.
 */
#include "quests/UIPanelNotificationIngame.h"

#include "core/EventManager.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "game/modes/Mode.h"
#include "profile/ProfileManager.h"
#include "quests/MainQuestManager.h"

REGISTER(UIPanelNotificationIngame)
REGISTER(UIMainQuestIngame)
REGISTER(UINotifiQuestIngame)

void UIMainQuestIngame::Setup(const std::shared_ptr<BaseQuest>& quest) {
  ShowQuest(quest);
  // ShowQuest sets the buttons by the quest's state, so they are hidden after it.
  for (const Ref<Button>& button : {m_ButtonClaim, m_ButtonWatch, m_ButtonGo}) button->SetActive(false);
  m_CompletedTick->SetActive(quest->IsCompleted());
  Object* label = m_UIProgressBar->m_TextProgress->GetObject();
  // An earlier quest may have left its endless pulse on this label, at a scale anywhere between 1
  // and 1.3.
  Tween::Stop(label, Tween::Property::SCALE);
  label->SetLocalScale(1);
  if (quest->IsCompleted()) ScaleTo(label, {1.3, 1.3}, 0.3).Loop(-1, true);
}

void UINotifiQuestIngame::Show(const std::shared_ptr<BaseQuest>& quest) {
  Setup(quest);
  SetActive(true);
}

void UIPanelNotificationIngame::Created() {
  m_MainQuests = ProfileManager::Instance()->MainQuestManager()->m_MainQuests;
  // Without these marks the first event would announce quests that were complete before the
  // battle.
  for (const auto& quest : m_MainQuests) quest->isSuccessLast = quest->IsCompleted();
  EventManager::StartListening("UpdateMainQuestContent", this, &UIPanelNotificationIngame::CheckJustFinishedQuest);
}

void UIPanelNotificationIngame::FirstFrame() {
  if (!Mode().IsOnLoan() && !Mode().isDuel) Start(ShowOn());
}

Routine UIPanelNotificationIngame::ShowOn() {
  for (size_t i = 0; i < std::min(m_MainQuests.size(), m_NotifiQuestIngames.size()); ++i) {
    m_NotifiQuestIngames[i]->Show(m_MainQuests[i]);
    co_await Seconds(0.2);
  }
}

void UIPanelNotificationIngame::CheckJustFinishedQuest() {
  for (const auto& quest : m_MainQuests) {
    if (quest->isSuccessLast || !quest->IsCompleted()) continue;
    quest->isSuccessLast = true;
    ShowNotifiQuestComplete(quest);
  }
}

void UIPanelNotificationIngame::ShowNotifiQuestComplete(const std::shared_ptr<BaseQuest>& quest) {
  const auto free = std::ranges::find_if(m_NotifiQuestIngames, [](const auto& notice) { return !notice->IsShowing(); });
  // When all notices are showing, this one is dropped; its mark is set, so it isn't tried again.
  if (free != m_NotifiQuestIngames.end()) (*free)->Show(quest);
}
