/*
 * Asks for a name and password, and hands the server's answer to whoever asked. A failed login
 * only shows a text and leaves the popup open for another try. The callback is taken out of
 * m_OnAnswer before it is called, so that login and closing can't both use it.
 */
#include "social/PopupAccount.h"

#include "engine/Crypto.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "online/ServerLink.h"
#include "online/ports/OnServer.h"
#include "ui/base/GUIManager.h"

REGISTER(PopupAccount)
REGISTER(SecretInput)

namespace {

int TextOf(const ServerAnswer& answer) {
  if (!answer.isReached) return 1457;
  if (answer.refusal == "wrong password") return 1454;
  return answer.refusal == "too many tries" ? 1456 : 1455;
}

}

void SecretInput::Draw(Painter& painter) {
  // The value is swapped for one dot per code point while the base draws, then put back. Counting
  // bytes would give two dots for an accented letter.
  const std::string typed = std::exchange(Value, Utf8(std::u32string(CodePoints(Value).size(), U'\u2022')));
  TextInput::Draw(painter);
  Value = typed;
}

void PopupAccount::Ask(std::function<void(const ServerAnswer&)> onAnswer) {
  GUIManager& screens = *GUIManager::Instance();
  Object* made = Template("PopupAccount").Make(screens.GetMainCanvas());
  PopupAccount* popup = made ? made->Get<PopupAccount>() : nullptr;
  // The asker gets an empty answer even when no popup could be made.
  if (!popup) return onAnswer({});
  popup->m_OnAnswer = std::move(onAnswer);
  popup->m_CloseCallback = [popup = Ref<PopupAccount>(popup)] {
    if (const auto call = std::exchange(popup->m_OnAnswer, nullptr)) call({});
  };
  screens.HoldBackkey(false); // who waits for the answer may hold it
  screens.ShowUIPopup(popup, false);
}

void PopupAccount::Enabled() {
  m_InputName->Hint = GameText(1451);
  m_InputPassword->Hint = GameText(1452);
}

void PopupAccount::OnClosed() { GetObject()->Destroy(); }

void PopupAccount::OnLogin() {
  // Off until the answer comes, so that one login runs at a time.
  m_ButtonLogin->IsInteractable = false;
  Server().Login(Data::Table{{"name", m_InputName->Value}, {"password", m_InputPassword->Value}},
                 [self = Ref<PopupAccount>(this)](const ServerAnswer& answer) {
                   if (self) self->OnAnswer(answer);
                 });
}

void PopupAccount::OnAnswer(const ServerAnswer& answer) {
  m_ButtonLogin->IsInteractable = true;
  if (!answer) return m_TextFault->Set(GameText(TextOf(answer)));
  // Taken before OnClose, or the close callback would find it and pass on an empty answer.
  const auto call = std::exchange(m_OnAnswer, nullptr);
  OnClose();
  if (call) call(answer);
}
