/*
 * Starts the cooldown as soon as the question is set up, logs whichever answer comes, stores it
 * unless it is 0, and calls back on closing.
 */
#include "ui/menus/PopupAskingATT.h"

#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"

REGISTER(PopupAskingATT)

void PopupAskingATT::Setup(std::function<void()> callback) {
  m_ClosedCallback = std::move(callback);
  Profile().ActiveCooldownAskingATT();
}

void PopupAskingATT::Answer(int answer) {
  AnalyticsManager::LogAskingATT(answer);
  if (answer != 0) Profile().SetAskingATT(answer);
  OnClose();
}

void PopupAskingATT::OnClose() {
  // A close already under way ends here, so the callback doesn't run again.
  if (IsClosing) return;
  UICanvas::OnClose();
  if (m_ClosedCallback) m_ClosedCallback();
}
