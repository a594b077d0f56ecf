#pragma once

#include "engine/Controls.h"

// One of the leaders in a duel is out: so long the others may still overtake him.
class UIPvPWarning : public Component {
 public:
  FIELDS(Component, m_TextWarning, m_TextTime)
  void Setup(bool isWin);
  void EachFrame() override;

 private:
  Ref<Text> m_TextWarning, m_TextTime;
};
