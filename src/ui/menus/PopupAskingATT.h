#pragma once

#include <functional>

#include "ui/base/UICanvas.h"

// Asks whether advertising may follow the player. It only records the answer.
class PopupAskingATT : public UICanvas {
 public:
  HANDLERS(UICanvas, Allow, Deny, Later)

  void Setup(std::function<void()> callback); // runs when the question closes, however
  void Allow() { Answer(1); }
  void Deny() { Answer(-1); }
  void Later() { Answer(0); }
  void OnClose() override;

 private:
  void Answer(int answer);

  std::function<void()> m_ClosedCallback;
};
