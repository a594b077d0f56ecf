#pragma once

#include "engine/Controls.h"

// Tells a player whose part in a duel is over that the others still fight.
class UIPvPWarning : public Component {
 public:
  FIELDS(Component, m_TextWarning)
  void Setup(bool isWin);

 private:
  Ref<Text> m_TextWarning;
};
