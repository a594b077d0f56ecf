#include "shop/PopupInAppManager.h"

#include "engine/Register.h"

REGISTER(PopupInAppManager)

void PopupInAppManager::OpenTab(const Ref<Object>& tab) {
  for (const Ref<Object>& each : {m_TabGold, m_TabGem}) each->SetActive(each == tab);
}
