#pragma once

#include <functional>
#include <vector>

#include "engine/Controls.h"
#include "engine/Object.h"
#include "ui/base/UICanvas.h"

enum class ShopTab;

// The main menu's bottom bar: cards, drones, upgrades, daily quests and the shop. It stays on screen while one of
// their popups is open, and the next one slides in from the side of its button. Every way to the shop leads through
// it, so that closing the shop brings the player back to where the gold or gems were missing.
class UIMainControlButton : public Component {
 public:
  FIELDS(Component, _btCard, _btnDrone, _btUpgrade, _btDailyQuest, _btInApp, m_MainButtonLocks, Ico1, Ico2, m_PanelSale,
         OBJ_OnTutorialUpgrade, OBJ_OnNotificationUpgrade, OBJ_OnTutorialUpgradeSkill, OBJ_OnNotificationUpgradeSkill,
         OBJ_OnNotificationDailyQuest, OBJ_OnNotificationCard)
  HANDLERS(Component, ShowCardLockPopup, ShowDroneLockPopup)
  using Action = std::function<void()>;

  void Created() override;
  void FirstFrame() override;

  void OnSelectCard();
  void OnSelectDrone();
  void OnSelectUpgrade(int openTab); // 1 main ship, 2 sub ship, 3 power core
  void OnSelectDailyQuest();
  void OnSelectInapp();
  void OnSelectMachineList(); // in the hangar's place, to which they lead back
  void OnSelectSkillList();
  void OnSelectFunction(Button* button, const Action& callback); // a press
  void ClosePopupCurrent();

  void OnCheckingUnlockTutorial(); // locks what the player hasn't reached
  void OnInteractableButton(bool card, bool skill, bool upgrade, bool quest, bool shop);
  void OnEnableInteractableButton();
  void OnDisableInteractableButton();
  void OnTutorialUpgrade(bool isShow) { OBJ_OnTutorialUpgrade->SetActive(isShow); }
  void OnNotificationUpgrade(bool isShow) { OBJ_OnNotificationUpgrade->SetActive(isShow); }
  void OnTutorialUpgradeSkill(bool isShow) { OBJ_OnTutorialUpgradeSkill->SetActive(isShow); }
  void OnNotificationUpgradeSkill(bool isShow) { OBJ_OnNotificationUpgradeSkill->SetActive(isShow); }
  void OnNotificationDailyQuest(bool isShow) { OBJ_OnNotificationDailyQuest->SetActive(isShow); }
  void OnNotificationCard(bool isShow) { OBJ_OnNotificationCard->SetActive(isShow); }
  void OnSetCurrentButtonState(int index); // 1 to 5, from the left
  void SetLayoutByButton(Button* button);
  void ShowCardLockPopup();
  void ShowDroneLockPopup();
  void UpdateMachineSale();

  void OpenIAPGold();
  void OpenIAPGem();
  void OpenIAPPack();
  void SwitchCardToIAPGold();
  void SwitchCardToIAPGem();
  void SwitchUpgradeToIAPGold();
  void SwitchUpgradeToIAPGem();
  void SwitchUpgradeSkillToIAPGold();
  void SwitchUpgradeSkillToIAPGem();
  // The shop takes the place of `popupOut`, or opens by itself without one; leaving it runs the action.
  void SwitchPopupToIAP(UICanvas* popupOut, ShopTab tab, Action closeAction, bool isClosePrevious);

 private:
  void Listen();
  std::vector<Ref<Button>> Buttons() const { return {_btCard, _btnDrone, _btUpgrade, _btDailyQuest, _btInApp}; }
  void SelectMainShips() { OnSelectUpgrade(1); }
  UICanvas* Prepare(int index, const Data& setup);
  void Open(UICanvas* popup, int index);
  void OpenList(UIID list);
  void Become(UICanvas* popup, int index);
  void SetCursorByButton();
  void OpenShop(ShopTab tab); // from wherever the player is
  void SwitchToShop(UIID from, ShopTab tab);
  void OnShopClosed();
  Action WayBackTo(UIID popup);

  Ref<Button> _btCard, _btnDrone, _btUpgrade, _btDailyQuest, _btInApp, _btUsing;
  std::vector<Ref<Object>> m_MainButtonLocks, Ico1, Ico2; // one for each button
  Ref<Object> m_PanelSale, OBJ_OnTutorialUpgrade, OBJ_OnNotificationUpgrade, OBJ_OnTutorialUpgradeSkill,
      OBJ_OnNotificationUpgradeSkill, OBJ_OnNotificationDailyQuest, OBJ_OnNotificationCard;
  Ref<UICanvas> _UICanvasCurrent;
  int _indexButton = -1;
  double m_NextClick = 0; // not before
  Action _IapCloseCallback;
};

enum class ShopTab { GOLD, GEM, PACK };
