#pragma once

#include <functional>
#include <string>

#include "engine/Component.h"

class Text;

// Covers the screen with the name of a simulated service for a moment.
class TestMark : public Component {
 public:
  Ref<Text> m_Label;
  FIELDS(Component, m_Label)

  static void Show(const std::string& text, double seconds, std::function<void()> onEnd);

 private:
  Routine End(double seconds, std::function<void()> onEnd);
};
