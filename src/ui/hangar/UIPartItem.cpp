/*
 * Shows a machine's level and raises it through the profile without asking a price, graying each
 * button at its end of the range.
 */
#include "ui/hangar/UIPartItem.h"

#include "core/EventManager.h"
#include "engine/Register.h"
#include "profile/ProfileManager.h"

REGISTER(UIPartItem)
REGISTER(UIProfilePartPrefab)

void UIPartItem::Setup(int id, int level, int maxLevel, PartType pt) {
  m_ID = id, m_Level = level, m_MaxLevel = maxLevel, m_PartType = pt;
  Show();
}

void UIPartItem::Show() {
  m_LabelLevel->Set(std::to_string(m_Level));
  m_UpgradeButton->IsInteractable = m_Level != m_MaxLevel;
  m_DownradeButton->IsInteractable = m_Level != 1;
}

void UIPartItem::Upgrade() {
  ++m_Level;
  ProfileManager::Instance()->UpgradePart(m_ID, m_PartType);
  Show();
  // Sent last, so that listeners find the level already raised.
  EventManager::TriggerEvent("UpdatePrice");
}
