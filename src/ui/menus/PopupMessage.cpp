/*
 * Fills one shared box with texts, labels and callbacks, and runs the callback of the button that
 * closed it. Every state goes through Setup, which drops the callbacks, picture and count of the
 * previous use, so refinements must come after the state is chosen. Closing has a callback of its
 * own, run from OnClosed whichever button was used. The shop states end in OpenShop, which picks
 * its route from the screen remembered by SetUICanvas.
 */
#include "ui/menus/PopupMessage.h"

#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

REGISTER(PopupMessage)

namespace {

constexpr int kNoGold = 104, kNoGems = 105; // texts

}

// An empty text hides the right button.
void PopupMessage::Setup(const std::string& title, const std::string& message, const std::string& left,
                         const std::string& right) {
  m_LabelTitle->Set(title);
  m_LabelMessage->Set(message);
  m_LabelLeftButton->Set(left);
  m_LabelRightButton->Set(right);
  m_RightButton->SetActive(!right.empty());
  m_LabelCount->SetActive(false);
  SetImage({});
  // Cleared last and for every state, so callers assign their callbacks only after Setup has
  // returned.
  m_OnLeftCallback = m_OnRightCallback = m_ClosedCallback = {};
}

void PopupMessage::SetImage(const Picture& sp) {
  m_Image->SetPicture(sp);
  // An empty picture hides the image; Setup relies on this when it passes {}.
  m_Image->SetActive(bool(sp));
}

void PopupMessage::SetupOKState(const std::string& title, const std::string& message, Action closedCallback) {
  Setup(title, message, GameText(84), "");
  m_ClosedCallback = std::move(closedCallback);
}

void PopupMessage::Setup2ButtonState(const std::string& title, const std::string& message,
                                     const std::string& leftButtonText, const std::string& rightButtonText,
                                     Action leftCallback, Action rightCallback) {
  Setup(title, message, leftButtonText, rightButtonText);
  // Setup hides this button for an empty label, but a two-button message needs it either way.
  m_RightButton->SetActive(true);
  m_OnLeftCallback = std::move(leftCallback);
  m_OnRightCallback = std::move(rightCallback);
}

void PopupMessage::SetupNotEnough(int textID, Action rightCallback) {
  Setup(GameText(102), GameText(textID), GameText(63), GameText(101));
  m_RightButton->SetActive(true);
  SetTextState(1);
  m_OnRightCallback = std::move(rightCallback);
}

void PopupMessage::SetupStateErrorGold() {
  SetupNotEnough(kNoGold, [this] { OnShowShop(); });
}
void PopupMessage::SetupStateErrorGem() {
  SetupNotEnough(kNoGems, [this] { OnShowShopGem(); });
}
void PopupMessage::SetupStateErrorGem2(Action action) { SetupNotEnough(kNoGems, std::move(action)); }

void PopupMessage::SetupStateErrorStar() {
  Setup(GameText(83), GameText(452), GameText(84), "");
  SetTextState(1);
}

void PopupMessage::ShowStars(int needed) {
  SetImage(Picture("ico-star"));
  m_LabelCount->SetActive(true);
  // With 12 stars owned and 30 needed the label reads "12/30"; it is written once and does not
  // follow later changes.
  m_LabelCount->Set(std::to_string(MyProgress().GetTotalStar()) + "/" + std::to_string(needed));
}

void PopupMessage::SetTextState(int state) {
  if (state == 1) m_LabelMessage->Tint = m_White;
  if (state == 2) m_LabelMessage->Tint = m_Gold;
  if (state == 3) m_LabelMessage->Tint = m_Red;
}

void PopupMessage::SetUICanvas(UICanvas* _IDBefore, UICanvas* _IDAfter) {
  _UICanvasBefore = _IDBefore;
  _UICanvasAfter = _IDAfter;
}

void PopupMessage::OnLeft() {
  if (IsClosing) return;
  SoundManager::PlayButtonClick();
  // The left button declines, so the remembered screens are dropped; OnRight keeps them because
  // OpenShop still reads them.
  SetUICanvas(nullptr, nullptr);
  // A copy, so that a callback which sets this same box up again cannot replace the function while
  // it is running.
  const Action callback = m_OnLeftCallback;
  OnClose();
  if (callback) callback();
}

void PopupMessage::OnRight() {
  if (IsClosing) return;
  SoundManager::PlayButtonClick();
  const Action callback = m_OnRightCallback;
  OnClose();
  if (callback) callback();
}

void PopupMessage::OnClosed() {
  UICanvas::OnClosed();
  // The member is emptied before the call: the callback runs once, and a new one that it stores in
  // this box is not wiped afterwards.
  if (const Action callback = std::exchange(m_ClosedCallback, {})) callback();
}

// The main menu moves from its own screens to the shop's tab; from anywhere else the shop opens as a popup.
void PopupMessage::OpenShop(bool isGold) {
  SoundManager::PlayButtonClick();
  const std::string tab = isGold ? "Gold" : "Gem";
  if (_UICanvasBefore) {
    const UIID from = _UICanvasBefore->ID();
    // For gold this raises "SwitchCardToIAPGold" and returns, so no popup is opened on top of the
    // menu's own shop tab.
    if (from == UIID::CARD) return EventManager::TriggerEvent("SwitchCardToIAP" + tab);
    if (from == UIID::UPGRADE) return EventManager::TriggerEvent("SwitchUpgradeToIAP" + tab);
    if (from == UIID::UPGRADE_SKILL) return EventManager::TriggerEvent("SwitchUpgradeSkillToIAP" + tab);
  }
  UICanvas* shop = PreparePopup(UIID::InApp);
  GUIManager::Instance()->ShowUIPopup(shop, true);
  // The tab is chosen by name, "OpenTabGold" or "OpenTabGem", once the shop has been shown.
  if (shop) shop->Call("OpenTab" + tab);
}
