/*
 * Fills a strip with one thumbnail for each active machine of a part type and keeps track of the
 * picked one. Setup gives the thumbnails callbacks into OnSelect and OnSetDefault, and OnSelect
 * passes the pick on to the owner. Opening or closing a popup switches the glow of the thumbnails.
 */
#include "ui/hangar/UIUpgradeMachineSelector.h"

#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/hangar/UIMiniSelector.h"

REGISTER(UIUpgradeMachineSelector)

void UIUpgradeMachineSelector::Created() {
  for (const char* event : {"PopupOpen", "PopupClose"})
    EventManager::StartListening(event, this, &UIUpgradeMachineSelector::UpdateEffect);
}

void UIUpgradeMachineSelector::Setup(PartType pt, Picked callback) {
  partType = pt;
  onSelectorCallback = std::move(callback);
  const std::vector<int>& ids = *Catalogue().GetActiveMachine(pt);
  const PlayerMachines& profile = MyMachines();
  // The vector can hold more thumbnails than this after a longer list, so the loops that look at
  // ids or marks stop at m_Count.
  m_Count = ids.size();
  FillList(miniSelectors, prefabUIMiniMachine, m_Count, [&](UIMiniSelector& mini, int i) {
    const int id = ids[size_t(i)];
    mini.Setup(
        id, pt, UIMiniSelector::PictureOf(id, pt), !profile.IsUnlockMachine(id, pt), profile.IsDefaultPart(id, pt),
        false, [this](int picked) { OnSelect(picked); }, [this] { OnSetDefault(); });
  });
}

// An id that is not in the strip changes nothing.
void UIUpgradeMachineSelector::Select(int id) {
  for (size_t i = 0; i < m_Count; ++i) {
    if (miniSelectors[i]->ID() != id) continue;
    miniSelectors[i]->Select();
    return;
  }
}

void UIUpgradeMachineSelector::OnSelect(int id) {
  for (size_t i = 0; i < m_Count; ++i)
    if (miniSelectors[i]->ID() == id)
      currentMiniSeletor = miniSelectors[i];
    else
      miniSelectors[i]->UnSelect();
  // The owner is told last, when currentMiniSeletor is already the new pick and the others are
  // unselected.
  if (onSelectorCallback) onSelectorCallback(id, partType);
}

void UIUpgradeMachineSelector::OnSetDefault() {
  for (size_t i = 0; i < m_Count; ++i) miniSelectors[i]->UnDefault();
}

void UIUpgradeMachineSelector::UpdateEffect() {
  const UICanvas* top = GUIManager::Instance()->GetCurrentPopup();
  if (top && top->ID() == UIID::UPGRADE)
    UpdateSSEffect();
  else
    ShowSSEffect(false);
}
void UIUpgradeMachineSelector::UpdateSSEffect() {
  for (const auto& mini : miniSelectors) mini->UpdateSSEffect();
}
void UIUpgradeMachineSelector::ShowSSEffect(bool isShow) {
  for (const auto& mini : miniSelectors) mini->ShowSSEffect(isShow);
}
