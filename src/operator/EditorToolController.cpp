/*
 * Decides whether the operator's tools or the gate before them is shown. While the tools are
 * hidden it keeps asking the server who is logged in, and each answer goes through Show.
 */
#include "operator/EditorToolController.h"

#include "engine/Register.h"
#include "online/ServerLink.h"
#include "online/ports/OnServer.h"
#include "social/PopupAccount.h"

REGISTER(EditorToolController)

void EditorToolController::FirstFrame() {
  Every(0, 3, [this] {
    // A refusal leaves the tools hidden, so the next round asks again: an account that is made an
    // operator meanwhile gets in without a restart.
    if (!m_Tools->IsActive()) Ask();
  });
}

void EditorToolController::Ask() {
  Server().Login({}, [self = Ref<EditorToolController>(this)](const ServerAnswer& answer) {
    if (self) self->Show(answer);
  });
}

void EditorToolController::OnLogin() {
  PopupAccount::Ask([self = Ref<EditorToolController>(this)](const ServerAnswer& answer) {
    // A failed login changes nothing here; the text about a missing server comes from Ask.
    if (self && answer) self->Show(answer);
  });
}

void EditorToolController::Show(const ServerAnswer& answer) {
  const bool isOperator = answer && Server().IsOperator();
  const std::string& name = answer.value["name"].Text();
  m_Tools->SetActive(isOperator);
  m_Gate->SetActive(!isOperator);
  // The cases go from the least known to the most: no answer, no name, a name without the right.
  // For an operator the text stays the bare name.
  std::string text = name;
  if (!answer)
    text = "There is no server. ./serve.sh starts it.";
  else if (name.empty())
    text = "Log in with an operator's account.";
  else if (!isOperator)
    text = "The server doesn't know " + name + " as an operator yet:\n./serve.sh --operator=" + name;
  m_TextAccount->Set(text);
}
