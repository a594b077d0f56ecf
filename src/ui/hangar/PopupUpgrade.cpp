/*
 * Runs the hangar by keeping a selected kind and machine and passing them to the strip and the
 * details. A tab sets the kind and goes through Setup to FillStrip, whose selection calls back
 * into OnSelectMachine; there the id is stored and the details are filled. UpdateShopInfo leads to
 * Refresh, which fills the strip again on the stored machine.
 */
#include "ui/hangar/PopupUpgrade.h"

#include "core/EventManager.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/Widgets.h"
#include "ui/hangar/UIMachineDetails.h"
#include "ui/hangar/UIMachineSkillDetails.h"
#include "ui/hangar/UIUpgradeMachineSelector.h"

REGISTER(PopupUpgrade)

void PopupUpgrade::Created() {
  Init(false);
  EventManager::StartListening("UpdateShopInfo", this, &PopupUpgrade::Refresh);
}

void PopupUpgrade::FirstFrame() {
  constexpr const char* kIsExplained = "OpenedPanelExpInfo";
  const ProfileManager* service = ProfileManager::Instance();
  // The setting is written when the panel is shown, so a player who is not ready yet can still get
  // it later.
  if (!service || !service->TutorialManager()->IsGoodToUnlockEXP() || Settings::GetInt(kIsExplained) != 0) return;
  _PanelExpInfo->SetActive(true);
  Settings::SetInt(kIsExplained, 1);
}

void PopupUpgrade::Enabled() {
  _PanelExpInfo->SetActive(false); // the back key may have left it open
  MainPopup::Enabled();
  EventManager::TriggerEvent("IsShowTutUpgrade2");
}

void PopupUpgrade::OnClose() {
  EventManager::TriggerEvent("OnUpdateAchievementHelper");
  MainPopup::OnClose();
}

void PopupUpgrade::OnSelectTab(PartType type) {
  selectedPartType = type;
  Setup();
}

void PopupUpgrade::Setup() {
  m_Tabs->Choose(int(selectedPartType));
  // Starts from machine 1, since the stored id may belong to the former kind.
  FillStrip(1);
}

void PopupUpgrade::Refresh() {
  FillStrip(selectedID);
  uiMachineSkillDetail->Refresh();
}

// The thumbnail that becomes the selected one tells OnSelectMachine.
void PopupUpgrade::FillStrip(int id) {
  uiMachineSelectors->Setup(selectedPartType, [this](int picked, PartType pt) { OnSelectMachine(picked, pt); });
  uiMachineSelectors->Select(id);
}

void PopupUpgrade::OnSelectMachine(int id, PartType pt) {
  selectedID = id;
  // The strip must have set its current thumbnail before it calls here, as the details are given
  // it.
  uiMachineDetail->Setup(id, pt, uiMachineSelectors->currentMiniSeletor.Get(), this);
  uiMachineSkillDetail->Setup(id, pt);
}

void PopupUpgrade::AskToKeep(int id) {
  // Comes first so that the details hold this machine when they are asked to make it the default.
  FillStrip(id);
  uiMachineDetail->OnSetDefault();
}

void PopupUpgrade::OnShowMachines() { EventManager::TriggerEvent("SelectMachineList"); }
void PopupUpgrade::OnShowSkills() { EventManager::TriggerEvent("SelectSkillList"); }

void PopupUpgrade::ShowPopupNotEnoughGold() { RefusePayment(Shortage::GOLD); }
void PopupUpgrade::ShowPopupNotEnoughGem() { RefusePayment(Shortage::GEM); }
void PopupUpgrade::ShowPopupNotEnoughStar() { RefusePayment(Shortage::STAR); }
