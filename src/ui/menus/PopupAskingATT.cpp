#include "ui/menus/PopupAskingATT.h"

#include "engine/Register.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

REGISTER(PopupAskingATT)

void PopupAskingATT::Setup(std::function<void()> callback) {
  m_ClosedCallback = std::move(callback);
  ProfileManager::MyProfile().ActiveCooldownAskingATT();
}

void PopupAskingATT::Answer(int answer) {
  AnalyticsManager::LogAskingATT(answer);
  if (answer != 0) ProfileManager::MyProfile().SetAskingATT(answer);
  OnClose();
}

void PopupAskingATT::OnClose() {
  if (IsClosing) return;
  UICanvas::OnClose();
  if (m_ClosedCallback) m_ClosedCallback();
}
