#pragma once

#include <vector>

#include "combat/weapons/ShootPattern.h"
#include "engine/Picture.h"

class Line;
class Trigger;

// A beam that hurts the player's ship for as long as it burns. Whoever owns it sets its damage, warns, fires and
// stops it.
class Beam : public Component {
 public:
  FIELDS(Component)
  virtual void SetDamage(const BigNumber& damage) = 0;
  virtual void PreFire() = 0;
  virtual void Fire() = 0;
  virtual void StopFire() = 0;
};

// A beam that follows a ray: it ends where it meets the ship.
class EnemyLaserDamage : public Beam {
 public:
  FIELDS(Beam, line, StartPoint, EndPoint, EndPointTmp, IsChangeTex, images, IsUpdatePointByPlayer, animator,
         TargetLayer)
  void Enabled() override;
  void Disabled() override;
  void EachFrame() override;
  void SetDamage(const BigNumber& newDamage) override { damage = newDamage; }
  void PreFire() override;
  void Fire() override;
  void StopFire() override;

 private:
  void ChangeTexture();
  void HitTest();
  void Draw();

  Ref<Line> line;
  Ref<Object> StartPoint, EndPoint, EndPointTmp; // the last is where the drawn beam ends
  bool IsChangeTex = true, IsRaycast = false, IsUpdatePointByPlayer = true;
  std::vector<Picture> images;
  size_t index = 0;
  Ref<Animator> animator;
  uint32_t TargetLayer = 1 << 8 | 1 << 13;
  BigNumber damage;
  Timer m_Changing;
};

// A beam as wide as its trigger; while it warns it is a thin line.
class LaserTakeDamage : public Beam {
 public:
  FIELDS(Beam, _DamagePercent, _LaserWidth)
  void Created() override;
  void Disabled() override { StopFire(); }
  void TriggerEntered(Trigger& other) override { TriggerStayed(other); }
  void TriggerStayed(Trigger& other) override;
  void SetDamage(const BigNumber& damage) override { Setup(damage); }
  void Setup(const BigNumber& damage) { _LaserDamage = damage * (_DamagePercent / 100); }
  void PreFire() override { Show(false, 0.1); }
  void Fire() override { Show(true, _LaserWidth); }
  void StopFire() override { Show(false, 0); }

 protected:
  void Show(bool isBurning, double width);
  double _LaserWidth = 1;

 private:
  BigNumber _LaserDamage;
  double _DamagePercent = 100;
  Ref<Trigger> _Collider2D;
  Ref<Line> _LineRenderer;
};

// Takes a third of the ship's hit points at a touch; the ship knows such a hit by its name.
class LaserDamage : public Component {
 public:
  FIELDS(Component)
  void TriggerEntered(Trigger& other) override;
};

// A pattern that fires beams. They stop with the shot, and also when the gun is destroyed or leaves the fight.
class BeamPattern : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void Reset() override;
  void Disabled() override { StopBeams(); }
  virtual void StopBeams() = 0;
};

// Several beams together, switched by the owner or by a clip.
class LaserShotPartern : public BeamPattern {
 public:
  FIELDS(BeamPattern, Lasers)
  HANDLERS(BeamPattern, PreFire, StopFire)
  void PreFire();
  void Shoot() override;
  void StopFire();
  void StopBeams() override;

 private:
  std::vector<Ref<EnemyLaserDamage>> Lasers;
};

// The drawing that runs along a beam.
class LaserAnim : public Component {
 public:
  FIELDS(Component, m_LineRenderer, maxScale, minScale, pantingSpeed)
  HANDLERS(Component, OnPanting)
  virtual void SetupTextures(); // that of the battle ship's milestone
  virtual void SetTexture(Picture picture);
  void OnPanting();

 protected:
  Ref<Line> m_LineRenderer;
  double maxScale = 2.6, minScale = 2.5, pantingSpeed = 30;
};

// Shows several drawings in turn.
class LaserAnimTex : public LaserAnim {
 public:
  FIELDS(LaserAnim, m_LaserTextures, m_ChangeRate)
  void SetupTextures() override {}
  void EachFrame() override;

 private:
  std::vector<Picture> m_LaserTextures;
  double m_CurrentRateTime = 0, m_ChangeRate = 0.05;
  size_t m_IndexLaserTex = 0;
};

// The light at the muzzle of a player's beam, in the colour of the ship's milestone.
class LaserStart : public Component {
 public:
  FIELDS(Component, m_MainParticle, m_Ring, m_Particles, m_OffShoot)
  void Setup();
  void PlayStartEffect();
  void StopStartEffect();

 private:
  Ref<Particles> m_MainParticle, m_Ring, m_Particles, m_OffShoot;
};

// Where the beam strikes.
class LaserImpact : public Component {
 public:
  FIELDS(Component, m_GlowParticle)
  void Setup();

 private:
  Ref<Particles> m_GlowParticle;
};

// The look of a beam. It hurts nobody: the gun does its own hit test and hands over where the beam runs.
class LaserController : public Component {
 public:
  FIELDS(Component, m_LaserAnim, m_LaserStart, m_StartPoint, m_EndPoint, m_LineRenderer, m_LaserHitPoints,
         IsUpdatingPoint, m_MinSize, m_MaxSize, m_AppearDuration)
  void Created() override;
  void EachFrame() override;

  void SetupLaserImage();
  using Component::SetActive;
  void SetActiveHitPoint(bool isShown);
  void SetPosition(Vec2 start, Vec2 end, Vec2 impact); // the impact is a place in the world
  void SetSize(double size);
  void SetSortLayerName(const std::string& layer);
  void SetSortOrder(int order);
  void PlayPreCharge();
  void StopPreCharge();
  void ResetLaser() { SetSize(0); }
  void PlayLaser(); // grows to its full width
  void StopLaser();
  double MinSize() const { return m_MinSize; }
  void SetMinSize(double size) { m_MinSize = size; }
  double MaxSize() const { return m_MaxSize; }
  void SetMaxSize(double size) { m_MaxSize = size; }

 private:
  Ref<LaserAnim> m_LaserAnim;
  Ref<LaserStart> m_LaserStart;
  Ref<Object> m_StartPoint, m_EndPoint;
  Ref<Line> m_LineRenderer;
  std::vector<Ref<Particles>> m_LaserHitPoints; // by the beam's width: the first up to 1, the third above
  Ref<Particles> m_CurrentLaserHitPoint;
  bool IsUpdatingPoint = false, IsAppearingLaser = false;
  double m_MinSize = 0, m_MaxSize = 1.7, m_CurrentSize = 0.1, m_AppearDuration = 0.5;
};
