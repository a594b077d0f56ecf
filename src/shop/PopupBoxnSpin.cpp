/*
 * Switches between the boxes and the wheel and keeps the marks on both tabs current. Setup chooses
 * the tab and fills its panel, while the events LockClose and UnlockClose block and free the
 * buttons through SetLocked.
 */
#include "shop/PopupBoxnSpin.h"

#include "core/EventManager.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"

REGISTER(PopupBoxnSpin)

void PopupBoxnSpin::Created() {
  UICanvas::Created();
  EventManager::StartListening("LockClose", this, &PopupBoxnSpin::LockClose);
  EventManager::StartListening("UnlockClose", this, &PopupBoxnSpin::UnlockClose);
}

void PopupBoxnSpin::Setup(int tab) {
  m_Tabs->Choose(tab);
  m_TextTitle->Set(GameText(tab == int(BOXSPINTAB::BOX) ? 976 : 977));
  // Must follow Choose, because SetLocked reads the chosen tab. It also lifts a lock that was left
  // on.
  SetLocked(false);
  tab == int(BOXSPINTAB::BOX) ? uiBoxPanel->Setup() : uiSpinPanel->Setup();
}

void PopupBoxnSpin::SetLocked(bool isLocked) {
  buttonClose->IsInteractable = !isLocked;
  // The button of the open tab stays disabled even when nothing is locked.
  buttonBox->IsInteractable = !isLocked && m_Tabs->Chosen != int(BOXSPINTAB::BOX);
  buttonSpin->IsInteractable = !isLocked && m_Tabs->Chosen != int(BOXSPINTAB::SPIN);
}

void PopupBoxnSpin::EachFrame() {
  const PlayerProfile& profile = Profile();
  imgNotifBox->SetActive(profile.GetTotalStorageNormalBox() > 0 || profile.GetFreeNormalBox() > 0 ||
                         profile.GetTotalStorageEpicBox() > 0);
  imgNotifSpin->SetActive(profile.GetRemainingSpinTime() > 0 || profile.IsGoodToFreeSpin());
}
