/*
 * Keeps the main menu's figures in line with the profile. Gold, gems and stars are written when
 * the bar is enabled and on their update events, so code that changes them has to raise the event.
 * The level, the gem button and the time to the next life are read every frame instead. The life
 * counter is a component of its own that rewrites its number on "UpdateLife".
 */
#include "ui/menus/UIHudMainMenu.h"

#include "core/EventManager.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

REGISTER(UIHudMainMenu)
REGISTER(UILife)
REGISTER(UIPanelLife)

namespace {

constexpr int kLevelsBeforeShop = 3; // the gem shop and the profile open after them
constexpr int kEnoughLives = 6;      // nobody buys more

}

void UIHudMainMenu::Created() {
  // One table ties each event to its method, so a new event needs only a new row.
  constexpr std::pair<const char*, void (UIHudMainMenu::*)()> kEvents[] = {
      {"UpdateDiamond", &UIHudMainMenu::UpdateDiamond},
      {"UpdateGold", &UIHudMainMenu::UpdateGold},
      {"UpdateStar", &UIHudMainMenu::UpdateTotalStar},
      {"Synchronize done", &UIHudMainMenu::OnPreSetupProfile},
      {"PingGold", &UIHudMainMenu::PingGold},
      {"PingGem", &UIHudMainMenu::PingGem},
      {"PingStar", &UIHudMainMenu::PingStar},
      {"FloatHUD", &UIHudMainMenu::OnFloat},
      {"HideHUD", &UIHudMainMenu::OnHide}};
  for (const auto& [event, method] : kEvents) EventManager::StartListening(event, this, method);
  GUIManager::AddClickEvent(_btIapGold, [this] { OnOpenIAP_TabGold(); });
  GUIManager::AddClickEvent(_btIapGem, [this] { OnOpenIAP_TabGem(); });
  GUIManager::AddClickEvent(_btnSettings, [this] { OnOpenSettings(); });
  GUIManager::AddClickEvent(_btnProfile, [this] { OnOpenProfile(); });
  // Run once here and again after "Synchronize done", since the synchronized profile may carry
  // another ID.
  OnPreSetupProfile();
}

void UIHudMainMenu::OnPreSetupProfile() {
  Image* face = _btnProfile->Get<Image>();
  // "-1" marks a profile without a linked account; the button then keeps the picture it has.
  if (face && Profile().m_FacebookID != "-1") Hub().GetProfilePictureById(Profile().m_FacebookID, face);
}

void UIHudMainMenu::Enabled() {
  UpdateGold();
  UpdateDiamond();
  UpdateTotalStar();
}

void UIHudMainMenu::EachFrame() {
  m_LabelLevel->Set(std::to_string(Profile().GetLevelPass()));
  // The comparison is strict: at 3 the button is still hidden, at 4 it appears.
  _btIapGem->SetActive(Profile().GetLevelPass() > kLevelsBeforeShop);
}

void UIHudMainMenu::UpdateGold() { m_LabelGold->Set(Profile().GetGold().ToString2()); }
void UIHudMainMenu::UpdateDiamond() { m_LabelDiamond->Set(std::to_string(Profile().GetGem())); }
void UIHudMainMenu::UpdateTotalStar() { m_LabelStar->Set(std::to_string(Profile().GetTotalStar())); }

void UIHudMainMenu::OnOpenIAP_TabGold() { OpenPopup(UIID::POPUP_TRADING_GOLD, {}, false); }

void UIHudMainMenu::OnOpenIAP_TabGem() {
  // Tests the level again and raises an event instead of opening a popup, unlike the gold button.
  if (Profile().GetLevelPass() > kLevelsBeforeShop) EventManager::TriggerEvent("OpenIAPGem");
}

void UIHudMainMenu::OnOpenSettings() { OpenPopup(UIID::SETTING); }

void UIHudMainMenu::OnOpenProfile() {
  if (Profile().GetLevelPass() > kLevelsBeforeShop) OpenPopup(UIID::POPUP_PROFILE);
}

void UIHudMainMenu::OnFloat() {
  // Lifts the bar into the popups' layer, where it stays until "HideHUD" puts it back.
  m_Canvas->SortingLayer = "Popup";
  m_Canvas->SetOrder(40);
}

void UIHudMainMenu::OnHide() {
  // Nothing is hidden here: the bar only returns to the screens' layer at order 10.
  m_Canvas->SortingLayer = "Screen";
  m_Canvas->SetOrder(10);
}

void UILife::Created() {
  EventManager::StartListening("UpdateLife", this, &UILife::OnUpdateLife);
  GUIManager::AddClickEvent(m_ButtonAdd, [this] { OpenAskLife(); });
}

void UILife::OnUpdateLife() {
  const int lives = Profile().GetCurrentLife();
  // Expects exactly two pictures, the first for some lives and the second for none; with any other
  // number the icon is left as it is.
  if (_SpriteLifeIcon.size() == 2) _LifeIcon->SetPicture(_SpriteLifeIcon[lives > 0 ? 0 : 1]);
  _TxtLife->Set(std::to_string(lives) + "/" + std::to_string(Profile().GetMaxLife()));
  // The limit is the constant, not the maximum on the label: at "5/5" the button still works, at
  // "6/5" it does not.
  m_ButtonAdd->IsInteractable = lives < kEnoughLives;
}

void UILife::OpenAskLife() {
  // Asked again at the tap, because lives may have changed since the last "UpdateLife" set the
  // button.
  if (Profile().GetCurrentLife() < kEnoughLives) OpenPopup(UIID::ASK_LIFE, {}, false);
}

// The remaining time runs on without any event, so it is polled.
void UILife::EachFrame() { _TxtHour->Set(Profile().GetTimeToNextAdd()); }

void UIPanelLife::EachFrame() { m_Content->SetActive(!Profile().IsGoodToUnlimitedLife()); }
