#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Vec2.h"

class Particles;
class WorldText;

// A pooled effect that goes back to its pool when its time is up: explosions, impact flashes, end effects.
class Effect : public Component {
 public:
  FIELDS(Component, m_ShakeForce)
  static void Put(std::string_view name, Vec2 position, int colorIndex); // one of the hub's, for a second
  virtual void Setup(double lifeTime);
  virtual void SetColor(Color) {}
  virtual void SetColor(int colorIndex) {} // BulletExplosionColor
  virtual void OnRunning();
  void EachFrame() override { OnRunning(); }

 protected:
  double m_LifeTime = 0, m_ShakeForce = 0; // of the camera, as it starts
};

// One glow for each explosion colour; a colour beyond the last shows the last.
class EffectBulletImpact : public Effect {
 public:
  FIELDS(Effect, m_Glows)
  void Setup(double lifeTime) override;
  using Effect::SetColor;
  void SetColor(int colorIndex) override;

 private:
  std::vector<Ref<Particles>> m_Glows;
};

// The number of a critical hit.
class EffectCritical : public Effect {
 public:
  FIELDS(Effect, m_Text)
  using Effect::Setup;
  void Setup(double time, const std::string& damage);

 private:
  Ref<WorldText> m_Text;
};
