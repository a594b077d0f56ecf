#pragma once

#include <string>

#include "engine/Object.h"
#include "engine/Visuals.h"

// The points that float up where a boss of an event has died.
class UIEarningEventPoint : public Component {
 public:
  FIELDS(Component, m_TextPoint)
  HANDLERS(Component, OnEndEffect)
  void Setup(int point) { m_TextPoint->Value = std::to_string(point); }
  void OnEndEffect() { GetObject()->Destroy(); }

 private:
  Ref<WorldText> m_TextPoint;
};
