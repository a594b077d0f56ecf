#pragma once

#include "engine/Controls.h"

struct ServerAnswer;

// The operators' program: gift codes, prizes, the world boss and players' records. It opens to those whom the server
// knows as operators; `./serve.sh --operator=NAME` makes one.
class EditorToolController : public Component {
 public:
  FIELDS(Component, m_Tools, m_Gate, m_TextAccount)
  HANDLERS(Component, OnLogin)
  void FirstFrame() override;
  void OnLogin();

 private:
  void Ask();
  void Show(const ServerAnswer& answer);

  Ref<Object> m_Tools, m_Gate;
  Ref<Text> m_TextAccount;
};
