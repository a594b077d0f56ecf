#pragma once

#include "engine/Component.h"

// The floating chat button.
class AssistiveTouch : public Component {
 public:
  FIELDS(Component)
};
