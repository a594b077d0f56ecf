/*
 * Shows a text letter by letter and closes in two steps. SetTutorial stores the text and
 * callbacks, and StartText resets the progress. Reveal starts at once if the box is already open,
 * otherwise from OnOpened. Blocker taps and the timer both arrive in OnClose, where _enableClose
 * decides between completing the text and really closing.
 */
#include "ui/menus/PopupTutorial.h"

#include "core/EventManager.h"
#include "engine/Animator.h"
#include "engine/Crypto.h"
#include "engine/Register.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"

REGISTER(PopupTutorial)

void PopupTutorial::FirstFrame() {
  _btBlocker->AddListener([this] { OnClose(); });
  GUIManager::AddClickEvent(m_ButtonOK, [this] { OnOk(); });
}

void PopupTutorial::Say(const std::string& text, int pos) {
  GUIManager* root = GUIManager::Instance();
  PopupTutorial* dialog = root->Get<PopupTutorial>(UIID::Tutorial);
  if (!dialog) return;
  root->ShowUIPopup(dialog, false);
  dialog->SetPos(pos);
  dialog->SetInfo(text);
}

void PopupTutorial::SetPos(int pos) {
  // Indexed by pos - 1, so pos 3 gives -620; a pos outside 1 to 3 leaves the box where it is.
  constexpr double kHeights[] = {420, 0, -620};
  if (Rect* box = _rectTransform->Get<Rect>(); box && pos >= 1 && pos <= 3)
    box->SetAnchoredPosition({0, kHeights[pos - 1]});
}

void PopupTutorial::SetInfo(const std::string& information) { SetTutorial(information, true, {}, {}, 1); }

void PopupTutorial::SetTutorial(const std::string& information, bool hasBlackPanel, Action callback,
                                Action afterShowTextCallback, double delayTime) {
  m_BlackPanel->SetActive(hasBlackPanel);
  m_ButtonOK->SetActive(false);
  m_ClosedCallback = std::move(callback);
  m_AfterShowCallback = std::move(afterShowTextCallback);
  m_DelayTime = delayTime;
  _Infomation = information;
  StartText();
}

void PopupTutorial::SetTutorialWithButtonOK(const std::string& information, bool hasBlackPanel, Action callback) {
  SetTutorial(information, hasBlackPanel, std::move(callback), {}, 1);
  // Must follow SetTutorial, which hides the button.
  m_ButtonOK->SetActive(true);
}

void PopupTutorial::StartText() {
  IsClosing = _enableClose = false;
  _IndexString = 0;
  // Counted in code points, because bytes would give too large a number for text beyond ASCII.
  m_Length = int(CodePoints(_Infomation).size());
  // The previous text may have left a timer running that would close the box over the new one.
  m_Closing.Stop();
  m_Reveal.Stop();
  _txtView->Set("");
  if (m_IsOpen) m_Reveal = Start(Reveal());
}

void PopupTutorial::OnStartOpen() {
  UICanvas::OnStartOpen();
  m_IsOpen = false;
}

void PopupTutorial::OnOpened() {
  m_IsOpen = true;
  if (!_Infomation.empty()) m_Reveal = Start(Reveal());
}

// In real time: a battle slows down while the player reads.
Routine PopupTutorial::Reveal() {
  _txtView->Set(_Infomation);
  _animNPC->Play("talk", true);
  // The index is a member so that CompleteText can end the loop by setting it to m_Length; the
  // routine then goes on to the delay and the after-show callback. At 0.01 s a letter, 100 letters
  // take at least 1 s.
  for (; _IndexString < m_Length; ++_IndexString) {
    _txtView->VisibleLetters = _IndexString + 1;
    co_await RealSeconds(0.01);
  }
  _txtView->VisibleLetters = -1;
  _animNPC->Play("idle", true);
  co_await RealSeconds(m_DelayTime);
  if (const Action callback = m_AfterShowCallback) callback();
}

void PopupTutorial::OnClose() {
  if (IsClosing) return;
  const Action callback = m_ClosedCallback;
  if (_enableClose) {
    m_Closing.Stop();
    m_IsOpen = false;
    // Cleared before the event is raised, so a listener can store a new text without losing it.
    // OnOpened also skips the reveal while the text is empty.
    _Infomation.clear();
    UICanvas::OnClose();
    EventManager::TriggerEvent("IsCloseTut");
  } else {
    CompleteText();
  }
  if (callback) callback();
}

void PopupTutorial::CompleteText() {
  _IndexString = m_Length;
  _animNPC->Play("idle", true);
  _txtView->Set(_Infomation);
  _txtView->VisibleLetters = -1;
  _enableClose = true;
  m_Closing = Start(CloseLater());
}

Routine PopupTutorial::CloseLater() {
  co_await RealSeconds(2);
  OnClose();
}

void PopupTutorial::OnOk() {
  // This runs the callback without closing the box; what follows is up to the callback.
  if (m_ClosedCallback) m_ClosedCallback();
}
