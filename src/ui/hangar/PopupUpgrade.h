#pragma once

#include "data/PartType.h"
#include "engine/Controls.h"
#include "engine/Object.h"
#include "ui/menus/MainPopup.h"

class Tabs;
class UIMachineDetails;
class UIMachineSkillDetails;
class UIUpgradeMachineSelector;

// The hangar: one machine at a time, owned or not. Tabs choose the kind, a strip of thumbnails the machine, and its
// details unlock it or make it stronger.
class PopupUpgrade : public MainPopup {
 public:
  FIELDS(MainPopup, uiMachineSelectors, uiMachineDetail, uiMachineSkillDetail, m_Tabs, _PanelExpInfo)
  HANDLERS(MainPopup, Setup, Refresh, OnSelectMainShipTab, OnSelectSubShipTab, OnSelectPowerCoreTab, OnShowMachines,
           OnShowSkills)

  void Created() override;
  void FirstFrame() override;
  void Enabled() override;
  void OnClose() override;

  void Setup(); // the first machine of the open tab
  void Refresh();
  void OnSelectMainShipTab() { OnSelectTab(PartType::MAIN); }
  void OnSelectSubShipTab() { OnSelectTab(PartType::SUB); }
  void OnSelectPowerCoreTab() { OnSelectTab(PartType::COREPOWER); }
  void OnSelectMachine(int id, PartType pt);
  void AskToKeep(int id); // a machine of the open tab, for every flight from now on
  void OnShowMachines();  // all in one list
  void OnShowSkills();

  void ShowPopupNotEnoughGold();
  void ShowPopupNotEnoughGem();
  void ShowPopupNotEnoughStar();

 private:
  void OnSelectTab(PartType type);
  void FillStrip(int id);

  Ref<UIUpgradeMachineSelector> uiMachineSelectors;
  Ref<UIMachineDetails> uiMachineDetail;
  Ref<UIMachineSkillDetails> uiMachineSkillDetail;
  Ref<Tabs> m_Tabs; // in the order of PartType
  Ref<Object> _PanelExpInfo;
  int selectedID = 1;
  PartType selectedPartType = PartType::MAIN;
};
