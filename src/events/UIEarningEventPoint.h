#pragma once

#include <string>

#include "engine/Controls.h"
#include "engine/Object.h"

// The points that float up where a boss of an event has died.
class UIEarningEventPoint : public Component {
 public:
  FIELDS(Component, m_TextPoint)
  HANDLERS(Component, OnEndEffect)
  void Setup(int point) { m_TextPoint->Set(std::to_string(point)); }
  void OnEndEffect() { GetObject()->Destroy(); }

 private:
  Ref<Text> m_TextPoint;
};
