#include "quests/MainQuestManager.h"

#include "core/EventManager.h"

void MainQuestManager::Notify(MissionTargetID id, const std::string& info) {
  Subject::Notify(id, info);
  EventManager::TriggerEvent("UpdateMainQuestContent");
}

void MainQuestManager::Clear() {
  m_MainQuests.clear();
  clearObserver();
}
