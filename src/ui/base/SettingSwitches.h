#pragma once

#include "engine/Controls.h"

// The switches that the settings and the pause share: sound, music, vibration, and the two ways to steer.
class SettingSwitches : public Component {
 public:
  FIELDS(Component, m_ButtonSound, m_ButtonMusic, m_ButtonVibrate, m_ButtonTouchMode, m_ButtonDragMode)
  HANDLERS(Component, OnSound, OnMusic, OnVibrate, OnChangeMode)

  void Enabled() override { UpdateSwitches(); }
  void OnSound();
  void OnMusic();
  void OnVibrate();
  void OnChangeMode(); // of steering, which the ship follows at once

 private:
  void UpdateSwitches();
  Ref<Button> m_ButtonSound, m_ButtonMusic, m_ButtonVibrate, m_ButtonTouchMode, m_ButtonDragMode;
};
