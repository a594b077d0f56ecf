#pragma once

#include <functional>
#include <string>

#include "ui/base/UICanvas.h"

// Asks for a rating in the store. Whatever the answer, it runs the step that the result screen had reached.
class PopupRateGame : public UICanvas {
 public:
  FIELDS(UICanvas, linkRate)
  HANDLERS(UICanvas, OnLater, OnNo, OnRate)

  void Enabled() override { OpenScaled(); }
  void SetCallback(std::function<void()> callback) { _MyCallback = std::move(callback); }
  void OnLater() { Leave(0); }
  void OnNo() { Leave(2); }
  void OnRate();
  void OnBack() override { Leave(0); }

  std::function<void()> _MyCallback;

 private:
  void Leave(int answer); // 0 keeps the question open

  std::string linkRate = "https://emberwing.example/rate";
};
