#pragma once

#include <functional>

#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

struct ServerAnswer;

// Shows dots for what is typed.
class SecretInput : public TextInput {
 public:
  FIELDS(TextInput)

 protected:
  void Draw(Painter& painter) override;
};

// Asks for the name and password of the player's account on our server. A new name makes a new account.
class PopupAccount : public UICanvas {
 public:
  FIELDS(UICanvas, m_InputName, m_InputPassword, m_TextFault, m_ButtonLogin)
  HANDLERS(UICanvas, OnLogin)

  // The answer is the server's, or empty when the player closes the popup.
  static void Ask(std::function<void(const ServerAnswer&)> onAnswer);
  void OnLogin();
  void Enabled() override;
  void OnClosed() override;

 private:
  void OnAnswer(const ServerAnswer& answer);

  std::function<void(const ServerAnswer&)> m_OnAnswer;
  Ref<TextInput> m_InputName, m_InputPassword;
  Ref<Text> m_TextFault;
  Ref<Button> m_ButtonLogin;
};
