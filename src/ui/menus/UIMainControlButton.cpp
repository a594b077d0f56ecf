/*
 * Runs the bar's five buttons and keeps track of which popup is open for them. A press goes
 * through OnSelectFunction, while an event calls the select methods directly; these prepare a
 * popup and hand it to Open, which shows it and records it through Become. Ways to the shop from
 * another popup use SwitchPopupToIAP instead, which also remembers where to go back.
 * _UICanvasCurrent, _indexButton and _btUsing together hold the present choice, and a popup clears
 * them through its _CloseCallback.
 */
#include "ui/menus/UIMainControlButton.h"

#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerOffers.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"
#include "ui/menus/MainPopup.h"

REGISTER(UIMainControlButton)

namespace {

// These numbers index kButtons, Buttons(), the locks, both icon lists and the flags in
// OnInteractableButton, so a new or moved button has to take the same place in all of them.
enum { CARD, DRONE, UPGRADE, QUEST, SHOP }; // the buttons, from the left

struct MainButton {
  UIID popup;
  bool (TutorialManager::*isOpen)() const;
};
constexpr MainButton kButtons[] = {{UIID::CARD, &TutorialManager::IsGoodToUnlockCard},
                                   {UIID::DRONE_PANEL, &TutorialManager::IsGoodToUnlockDroneSystem},
                                   {UIID::UPGRADE, &TutorialManager::IsGoodToUnlockUpgrade},
                                   {UIID::DAILY_QUEST, &TutorialManager::IsGoodToUnlockQuest},
                                   {UIID::InApp, &TutorialManager::IsGoodToUnlockShop}};

// In the order of ShopTab, whose value is the index. The names are methods called on the popup by
// name, so renaming one there has to be repeated here.
constexpr const char* kShopTabs[] = {"OpenTabGold", "OpenTabGem", "OpenTabPack"};
constexpr const char* kUpgradeTabs[] = {"OnSelectMainShipTab", "OnSelectSubShipTab", "OnSelectPowerCoreTab"};
constexpr double kClickPause = 0.6, kCursorSeconds = 0.25;

bool IsOpen(int index) { return (Tutorials().*kButtons[index].isOpen)(); }

}

// A battle has a bar of its own, for the screens that a result leads to. It stays hidden until then.
void UIMainControlButton::Created() {
  // The bar is made known and its events are registered before it may hide itself, so a battle's
  // hidden bar has its listeners too.
  GUIManager::Instance()->m_PanelMainButton = GetObject();
  Listen();
  if (Scene::Name().find("MainMenu") == std::string::npos) SetActive(false);
}

void UIMainControlButton::FirstFrame() {
  const auto bind = [this](const Ref<Button>& button, void (UIMainControlButton::*select)()) {
    // Only presses pass through OnSelectFunction, with its pause and its test for the button in
    // use. The events from Listen skip both.
    button->AddListener([=, this] { OnSelectFunction(button.Get(), [=, this] { (this->*select)(); }); });
  };
  bind(_btCard, &UIMainControlButton::OnSelectCard);
  bind(_btnDrone, &UIMainControlButton::OnSelectDrone);
  bind(_btUpgrade, &UIMainControlButton::SelectMainShips);
  bind(_btDailyQuest, &UIMainControlButton::OnSelectDailyQuest);
  bind(_btInApp, &UIMainControlButton::OnSelectInapp);
  OnCheckingUnlockTutorial();
  UpdateMachineSale();
  SetCursorByButton();
}

void UIMainControlButton::Listen() {
  constexpr std::pair<const char*, void (UIMainControlButton::*)()> kEvents[] = {
      {"SwitchCardToIAPGold", &UIMainControlButton::SwitchCardToIAPGold},
      {"SwitchCardToIAPGem", &UIMainControlButton::SwitchCardToIAPGem},
      {"SwitchUpgradeToIAPGold", &UIMainControlButton::SwitchUpgradeToIAPGold},
      {"SwitchUpgradeToIAPGem", &UIMainControlButton::SwitchUpgradeToIAPGem},
      {"SwitchUpgradeSkillToIAPGold", &UIMainControlButton::SwitchUpgradeSkillToIAPGold},
      {"SwitchUpgradeSkillToIAPGem", &UIMainControlButton::SwitchUpgradeSkillToIAPGem},
      {"OpenIAPGold", &UIMainControlButton::OpenIAPGold},
      {"OpenIAPGem", &UIMainControlButton::OpenIAPGem},
      {"OpenIAPPack", &UIMainControlButton::OpenIAPPack},
      {"OnEnableInteractableButton", &UIMainControlButton::OnEnableInteractableButton},
      {"OnDisableInteractableButton", &UIMainControlButton::OnDisableInteractableButton},
      {"UpdateTutorial", &UIMainControlButton::OnCheckingUnlockTutorial},
      {"SelectCardButton", &UIMainControlButton::OnSelectCard},
      {"SelectDroneButton", &UIMainControlButton::OnSelectDrone},
      {"SelectUpgradeButton", &UIMainControlButton::SelectMainShips},
      {"SelectMachineList", &UIMainControlButton::OnSelectMachineList},
      {"SelectSkillList", &UIMainControlButton::OnSelectSkillList},
      {"SelectQuestButton", &UIMainControlButton::OnSelectDailyQuest},
      {"SelectShopButton", &UIMainControlButton::OnSelectInapp}};
  for (const auto& [event, method] : kEvents) EventManager::StartListening(event, this, method);
}

// Locks.

void UIMainControlButton::OnCheckingUnlockTutorial() {
  // With tutorials off, neither the buttons nor their locks are touched.
  if (!Hub().m_IsTurnOnTutorial) return;
  const std::vector<Ref<Button>> buttons = Buttons();
  for (int i = CARD; i <= SHOP; ++i) {
    buttons[i]->IsInteractable = IsOpen(i);
    // There may be fewer locks than buttons; a button without one is still made unpressable.
    if (i < int(m_MainButtonLocks.size())) m_MainButtonLocks[i]->SetActive(!IsOpen(i));
  }
}

void UIMainControlButton::OnInteractableButton(bool card, bool skill, bool upgrade, bool quest, bool shop) {
  const bool isInteractable[] = {card, skill, upgrade, quest, shop};
  const std::vector<Ref<Button>> buttons = Buttons();
  for (int i = CARD; i <= SHOP; ++i) buttons[i]->IsInteractable = isInteractable[i];
}

void UIMainControlButton::OnEnableInteractableButton() {
  OnInteractableButton(true, true, true, true, true);
  EventManager::StopListening("OnEnableInteractableButton", this, &UIMainControlButton::OnEnableInteractableButton);
  // Switching on all five would also open the ones not yet reached, so the locks are worked out
  // again. With tutorials off all five stay on.
  OnCheckingUnlockTutorial();
}

void UIMainControlButton::OnDisableInteractableButton() {
  OnInteractableButton(false, false, false, false, false);
  EventManager::StopListening("OnDisableInteractableButton", this, &UIMainControlButton::OnDisableInteractableButton);
}

void UIMainControlButton::ShowCardLockPopup() {
  // The level shown to the player is written here, apart from the check itself, so a change to one
  // calls for a look at the other.
  if (!IsOpen(CARD)) RefuseUntilLevel(6);
}
void UIMainControlButton::ShowDroneLockPopup() {
  if (!IsOpen(DRONE)) RefuseUntilLevel(18);
}

void UIMainControlButton::UpdateMachineSale() { m_PanelSale->SetActive(MyOffers().IsInMachineSaleTime()); }

// The buttons and their popups.

void UIMainControlButton::OnSelectFunction(Button* button, const Action& callback) {
  // One pause is shared by all the buttons: after a press at 10.0 seconds, presses are dropped
  // until 10.6. A dropped press doesn't lengthen the pause. The button in use is ignored too, so
  // its popup isn't opened twice.
  if (_btUsing == button || Time::RealNow < m_NextClick) return;
  m_NextClick = Time::RealNow + kClickPause; // time may stand still behind a result
  SoundManager::PlayButtonClick(button->Position());
  callback();
}

UICanvas* UIMainControlButton::Prepare(int index, const Data& setup) {
  UICanvas* popup = PreparePopup(kButtons[index].popup, setup);
  // Without this callback the bar would go on treating a closed popup as the current one, and its
  // button would stay dead. It replaces an earlier callback, so a caller that needs another one
  // has to set it after Prepare.
  if (MainPopup* main = dynamic_cast<MainPopup*>(popup)) main->_CloseCallback = [this] { ClosePopupCurrent(); };
  return popup;
}

void UIMainControlButton::Open(UICanvas* popup, int index) {
  GUIManager* root = GUIManager::Instance();
  // Nothing changes for a popup that couldn't be prepared or is already the current one.
  if (!popup || _UICanvasCurrent == popup) return;
  if (_UICanvasCurrent) {
    // The flag is true when the new button is the current one or lies to its right: from CARD (0)
    // to UPGRADE (2) 0 < 3 holds, from SHOP (4) to DRONE (1) 4 < 2 doesn't. CARD is the leftmost,
    // so for it the flag is false.
    root->SwitchPopup(popup, _UICanvasCurrent.Get(), index != CARD && _indexButton < index + 1);
    root->AddOpenedCanvas(popup);
  } else {
    root->ShowUIPopup(popup, false);
  }
  Become(popup, index);
}

// Popup and index change only here, so that they stay in step. An index of -1 means no popup: no
// button is in use, and the cursor leaves them all.
void UIMainControlButton::Become(UICanvas* popup, int index) {
  _UICanvasCurrent = popup;
  _indexButton = index;
  _btUsing = index < 0 ? nullptr : Buttons()[index];
  SetCursorByButton();
}

// Only forgets the popup; it doesn't close it.
void UIMainControlButton::ClosePopupCurrent() { Become(nullptr, -1); }

void UIMainControlButton::OnSelectCard() { Open(Prepare(CARD, {}), CARD); }

void UIMainControlButton::OnSelectDrone() {
  OnTutorialUpgradeSkill(false);
  OnNotificationUpgradeSkill(false);
  Settings::SetInt("IsShowTutButtonUpgradeSkill", 1);
  Open(Prepare(DRONE, {}), DRONE);
}

void UIMainControlButton::OnSelectUpgrade(int openTab) {
  OnTutorialUpgrade(false);
  OnNotificationUpgrade(false);
  Settings::SetInt("IsShowTutButtonUpgrade", 1);
  UICanvas* popup = Prepare(UPGRADE, {});
  if (!popup) return;
  // Tabs count from 1, so 2 calls OnSelectSubShipTab; any other number leaves the popup's tab
  // alone. The call comes before Open, which returns early for the current popup, so an open
  // hangar still changes its tab.
  if (openTab >= 1 && openTab <= 3) popup->Call(kUpgradeTabs[openTab - 1]);
  Open(popup, UPGRADE);
  AnalyticsManager::LogScene("UpgradeShop");
}

void UIMainControlButton::OnSelectMachineList() { OpenList(UIID::SHOP); }
void UIMainControlButton::OnSelectSkillList() { OpenList(UIID::UPGRADE_SKILL); }

void UIMainControlButton::OpenList(UIID id) {
  // The lists have no entry in kButtons, so they are prepared directly. They open under UPGRADE,
  // which keeps the cursor there and makes a press on that button do nothing until the list is
  // closed.
  UICanvas* list = PreparePopup(id);
  if (MainPopup* main = dynamic_cast<MainPopup*>(list))
    main->_CloseCallback = [this] {
      // The list must be forgotten first: otherwise Open would switch from the list being left
      // instead of showing the hangar by itself.
      ClosePopupCurrent();
      SelectMainShips();
    };
  Open(list, UPGRADE);
}

void UIMainControlButton::OnSelectDailyQuest() { Open(Prepare(QUEST, 1), QUEST); }

void UIMainControlButton::OnSelectInapp() {
  // A visit from the bar has no place to return to, so a way back left from before must not run.
  _IapCloseCallback = {};
  UICanvas* shop = Prepare(SHOP, {});
  // Has to be read before Open, which makes the shop the current popup. The pack tab is chosen
  // only when no popup was open.
  const bool isFirst = !_UICanvasCurrent;
  Open(shop, SHOP);
  if (shop && isFirst) shop->Call(kShopTabs[int(ShopTab::PACK)]);
}

// The chosen button's icon rises and grows, and its name slides into view.
void UIMainControlButton::SetCursorByButton() {
  const auto slide = [](const std::vector<Ref<Object>>& icons, size_t i, Vec2 place, double scale) {
    if (i >= icons.size() || !icons[i]) return;
    MoveLocalTo(icons[i].Get(), place, kCursorSeconds).Real();
    ScaleTo(icons[i].Get(), {scale, scale}, kCursorSeconds).Real();
  };
  // All five are moved each time, so the previous choice needn't be known. With index 2, the third
  // icon goes up to 34 at size 1.1 and its name to -56, while the others go back to 0 and -192.
  // With -1 all of them rest.
  for (int i = CARD; i <= SHOP; ++i) {
    const bool isChosen = i == _indexButton;
    slide(Ico1, i, isChosen ? Vec2{0, 34} : Vec2{}, isChosen ? 1.1 : 1);
    slide(Ico2, i, isChosen ? Vec2{0, -56} : Vec2{0, -192}, 1);
  }
}

void UIMainControlButton::OnSetCurrentButtonState(int index) {
  // The caller counts from 1, so 3 stands for Buttons()[2], the upgrades; numbers outside 1 to 5
  // are ignored.
  if (index >= 1 && index <= 5) SetLayoutByButton(Buttons()[index - 1].Get());
}

void UIMainControlButton::SetLayoutByButton(Button* button) {
  _btUsing = button;
  SetCursorByButton();
}

// The ways to the shop.

UIMainControlButton::Action UIMainControlButton::WayBackTo(UIID popup) {
  // Each way goes through the usual select method, so the popup is prepared anew and recorded as
  // current. A list leads back to itself, and closing it then leads on to the hangar. UIID::SHOP
  // is the machine list here; the shop itself is UIID::InApp. An empty action means there is no
  // way back.
  switch (popup) {
    case UIID::UPGRADE: return [this] { SelectMainShips(); };
    case UIID::CARD: return [this] { OnSelectCard(); };
    case UIID::DAILY_QUEST: return [this] { OnSelectDailyQuest(); };
    case UIID::DRONE_PANEL: return [this] { OnSelectDrone(); };
    case UIID::SHOP: return [this] { OnSelectMachineList(); };
    case UIID::UPGRADE_SKILL: return [this] { OnSelectSkillList(); };
    default: return {};
  }
}

void UIMainControlButton::SwitchPopupToIAP(UICanvas* popupOut, ShopTab tab, Action closeAction, bool isClosePrevious) {
  UICanvas* shop = Prepare(SHOP, {});
  if (!shop) return;
  _IapCloseCallback = std::move(closeAction);
  // Takes the place of the plain callback that Prepare has just set, which would forget the way
  // back.
  if (MainPopup* main = dynamic_cast<MainPopup*>(shop)) main->_CloseCallback = [this] { OnShopClosed(); };
  GUIManager* root = GUIManager::Instance();
  // Three cases: the shop replaces popupOut, or it is shown by itself, or it is already current
  // and only its tab changes. isClosePrevious counts in the second case alone.
  if (popupOut && popupOut != shop) {
    root->SwitchPopup(shop, popupOut, true);
    root->AddOpenedCanvas(shop);
  } else if (_UICanvasCurrent != shop) {
    root->ShowUIPopup(shop, isClosePrevious);
  }
  shop->Call(kShopTabs[int(tab)]); // may open an offer above the shop
  Become(shop, SHOP);
}

void UIMainControlButton::OnShopClosed() {
  // The shop is forgotten before the way back opens its popup, which would otherwise be switched
  // in from the closed shop. The action is taken out of the field before it runs, so it can't run
  // a second time.
  ClosePopupCurrent();
  if (const Action wayBack = std::exchange(_IapCloseCallback, {})) wayBack();
}

void UIMainControlButton::OpenShop(ShopTab tab) {
  UICanvas* current = _UICanvasCurrent.Get();
  Action wayBack = current ? WayBackTo(current->ID()) : Action();
  // Read before the call below, where the action is moved away. From the hangar, the popup is
  // switched out and becomes the way back; from a popup without a way back, nothing is switched
  // and the previous one is to be closed; with none open, the shop just opens.
  const bool isSwitched = bool(wayBack);
  SwitchPopupToIAP(isSwitched ? current : nullptr, tab, std::move(wayBack), current && !isSwitched);
}

void UIMainControlButton::OpenIAPGold() { OpenShop(ShopTab::GOLD); }
void UIMainControlButton::OpenIAPGem() { OpenShop(ShopTab::GEM); }
void UIMainControlButton::OpenIAPPack() { OpenShop(ShopTab::PACK); }

void UIMainControlButton::SwitchCardToIAPGold() { SwitchToShop(UIID::CARD, ShopTab::GOLD); }
void UIMainControlButton::SwitchCardToIAPGem() { SwitchToShop(UIID::CARD, ShopTab::GEM); }
void UIMainControlButton::SwitchUpgradeToIAPGold() { SwitchToShop(UIID::UPGRADE, ShopTab::GOLD); }
void UIMainControlButton::SwitchUpgradeToIAPGem() { SwitchToShop(UIID::UPGRADE, ShopTab::GEM); }
void UIMainControlButton::SwitchUpgradeSkillToIAPGold() { SwitchToShop(UIID::UPGRADE_SKILL, ShopTab::GOLD); }
void UIMainControlButton::SwitchUpgradeSkillToIAPGem() { SwitchToShop(UIID::UPGRADE_SKILL, ShopTab::GEM); }

void UIMainControlButton::SwitchToShop(UIID from, ShopTab tab) {
  // Here the popup left is looked up by its id and needn't be the bar's current one. Without a
  // canvas the shop opens by itself, but the way back still leads to that id.
  SwitchPopupToIAP(GUIManager::Instance()->GetUICanvasByID(from), tab, WayBackTo(from), false);
}
