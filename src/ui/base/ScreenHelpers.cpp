#include "ui/base/ScreenHelpers.h"

#include "core/EventManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"

Routine CountUp(Ref<Text> label, double target, int steps, double pause, std::function<std::string(double)> format) {
  for (int i = 1; i < steps; ++i) {
    if (label) label->Set(format(target * i / steps));
    co_await RealSeconds(pause);
  }
  if (label) label->Set(format(target));
}

void SetLook(const Ref<Button>& button, const std::vector<Picture>& looks, bool isOn) {
  if (Image* image = button->Get<Image>(); image && looks.size() == 2) image->SetPicture(looks[isOn ? 0 : 1]);
}

bool RefusePayment(Shortage missing) {
  GUIManager* root = GUIManager::Instance();
  if (root && missing == Shortage::GOLD) root->ShowAskOpenGoldShop();
  if (root && missing == Shortage::GEM) root->ShowAskOpenGemShop();
  return false;
}

UICanvas* FindScreen(UIID id) {
  UICanvas* screen = GUIManager::Instance()->GetUICanvasByID(id);
  return screen && typeid(*screen) != typeid(UICanvas) ? screen : nullptr;
}

UICanvas* PreparePopup(UIID id, const Data& setup) {
  if (UICanvas* popup = FindScreen(id)) {
    popup->Call("Setup", setup);
    return popup;
  }
  ShowComingSoon();
  return nullptr;
}

void ShowComingSoon() { GUIManager::Instance()->ShowErrorMessage(GameText(921), GameText(922)); }

void OpenPopup(UIID id, const Data& setup, bool isClosePrevious) {
  GUIManager::Instance()->ShowUIPopup(PreparePopup(id, setup), isClosePrevious);
}

void OpenModeMenu(PlayMode mode, UIID menu) {
  if (!FindScreen(menu)) return ShowComingSoon();
  Profile().SetPlayMode(mode);
  OpenPopup(menu);
}

void OpenHangar() {
  if (UICanvas* top = GUIManager::Instance()->GetCurrentPopup()) top->HidePopup();
  EventManager::TriggerEvent("SelectUpgradeButton");
}

void RefuseUntilLevel(int levels) {
  std::string message;
  for (const char letter : GameText(251)) letter == '5' ? message += std::to_string(levels) : message += letter;
  GUIManager::Instance()->ShowErrorMessage(GameText(83), message);
}
