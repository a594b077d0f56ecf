#pragma once

#include "combat/enemies/Enemy.h"

class Sprite;

// A rock that falls across the screen, faster and faster.
class Meteorite : public Enemy {
 public:
  FIELDS(Enemy, m_Tails)

  void Created() override;
  void Setup(double Angle, double ScaleSize); // before its Battlecry
  void Battlecry() override;
  void OnRunning() override;
  void OnMeteoriteRunning() override { FallDown(0); }
  void ShowTails(bool isShow);

 private:
  Sprite& Look();

  double _Angle = 0, _ScaleSize = 1;
  double m_Tumbling = 0; // degrees a second
  std::vector<Ref<Object>> m_Tails;
  bool m_IsTailShown = false;
};
