#pragma once

#include "engine/Controls.h"

// The sweep that turns while an opponent is searched: it lights up blips, and one that stays when he is there.
class RadarController : public Component {
 public:
  FIELDS(Component, m_Radar, m_Blip)
  void Enabled() override { OnEnemyLeave(); }
  void EachFrame() override;
  void OnEnemyFound();
  void OnEnemyLeave();

 private:
  Image* AddBlip();
  Ref<Object> m_Radar; // the sweep
  Ref<Image> m_Blip;   // a hidden sample
  std::vector<Ref<Image>> m_Blips;
  Ref<Image> m_Found;
  double m_Turned = 0; // degrees
};
