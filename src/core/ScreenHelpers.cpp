/*
 * Counts a label up to a number step by step, and answers a payment that can't be made by offering
 * the matching shop.
 */
#include "core/ScreenHelpers.h"

#include "core/GUIManager.h"

// With a target of 100 and 4 steps it shows 25, 50 and 75, with a pause after each, then exactly
// 100. With one step or fewer the target shows at once. The label is checked anew after each
// pause, as it may be gone by then.
Routine CountUp(Ref<Text> label, double target, int steps, double pause, std::function<std::string(double)> format) {
  for (int i = 1; i < steps; ++i) {
    if (label) label->Set(format(target * i / steps));
    co_await Seconds(pause);
  }
  if (label) label->Set(format(target));
}

// The result is always false, so a caller can return it as its own.
bool RefusePayment(Shortage missing) {
  GUIManager* root = GUIManager::Instance();
  if (root && missing == Shortage::GOLD) root->ShowAskOpenGoldShop();
  if (root && missing == Shortage::GEM) root->ShowAskOpenGemShop();
  return false;
}
