#pragma once

#include <functional>
#include <string>

#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

// The speech box of the tutorials: a talking character beside a text that appears letter by letter. A tap completes
// the text, the next one closes the box; 2 s later it closes by itself. Every real close raises "IsCloseTut".
class PopupTutorial : public UICanvas {
 public:
  FIELDS(UICanvas, m_BlackPanel, _btBlocker, m_ButtonOK, _txtView, _rectTransform, _animNPC)
  using Action = std::function<void()>;

  void FirstFrame() override;
  void OnStartOpen() override;
  void OnOpened() override;
  void OnClose() override;

  static void Say(const std::string& text, int pos); // over whatever is shown
  void SetPos(int pos);                              // 1 top, 2 middle, 3 bottom
  void SetInfo(const std::string& information);
  // `callback` runs when a tap completes the text and again when the box closes.
  void SetTutorial(const std::string& information, bool hasBlackPanel, Action callback, Action afterShowTextCallback,
                   double delayTime);
  void SetTutorialWithButtonOK(const std::string& information, bool hasBlackPanel, Action callback);
  void OnOk();

 private:
  void StartText();
  Routine Reveal();
  void CompleteText();
  Routine CloseLater();

  Ref<Object> m_BlackPanel, _rectTransform;
  Ref<Button> _btBlocker, m_ButtonOK;
  Ref<Text> _txtView;
  Ref<Animator> _animNPC;
  std::string _Infomation;
  int _IndexString = 0, m_Length = 0; // in letters
  Action m_ClosedCallback, m_AfterShowCallback;
  double m_DelayTime = 1;
  bool _enableClose = false, m_IsOpen = false;
  RoutineHandle m_Reveal, m_Closing;
};
