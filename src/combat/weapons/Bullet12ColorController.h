#pragma once

#include "engine/Component.h"

// Colours a bullet by the level of its gun.
class Bullet12ColorController : public Component {
 public:
  FIELDS(Component)
  void SetColor(int level);
};
