/*
 * Connects the chat when its popup is shown, and moves the content between the floating button and
 * its own place. Opening and closing each run a move and a scaling of equal length, so that they
 * end together.
 */
#include "social/PopupPhotonMessage.h"

#include "engine/Object.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/ProfileManager.h"
#include "social/AssistiveTouch.h"
#include "social/ChatManager.h"
#include "ui/base/GUIManager.h"

REGISTER(PopupPhotonMessage)

namespace {

constexpr double kOpenSeconds = 0.3, kCloseSeconds = 0.5;

}

// False keeps a connection that is already there.
void PopupPhotonMessage::Enabled() { Hub().chatManager->ConnectChat(false); }

// It would outlive the scene that it was opened in.
void PopupPhotonMessage::EachFrame() {
  if (Hub().IsChangingScene()) GUIManager::Instance()->HideUIPopupImmediate(this);
}

Vec2 PopupPhotonMessage::ButtonPlace() const {
  const GameManager* hub = GameManager::Instance();
  // Without a hub or button it gives the zero point, where the content rests anyway, so it only
  // scales.
  return hub && hub->assistiveTouch ? m_Content->Parent()->ToLocal(hub->assistiveTouch->Position()) : Vec2{};
}

void PopupPhotonMessage::OnStartOpen() {
  UICanvas::OnStartOpen();
  OpenScaled(kOpenSeconds);
  m_Content->SetLocalPosition(ButtonPlace());
  MoveLocalTo(m_Content.Get(), {}, kOpenSeconds).With(Ease::OUT).Real();
}

void PopupPhotonMessage::OnClose() {
  // The place is asked for again, since the button may have moved meanwhile.
  MoveLocalTo(m_Content.Get(), ButtonPlace(), kCloseSeconds).With(Ease::OUT).Real();
  CloseScaled(kCloseSeconds);
}

// The chat follows the account by itself.
void PopupPhotonMessage::SignIn() { ProfileManager::Instance()->LoginFacebook({}); }
