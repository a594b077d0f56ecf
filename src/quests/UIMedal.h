#pragma once

#include "engine/Controls.h"
#include "engine/Object.h"

// How many medals the player has from all challenged bosses.
class UIMedal : public Component {
 public:
  FIELDS(Component, m_TextMedal)
  void Created() override;

 private:
  Ref<Text> m_TextMedal;
};
