#pragma once

#include <vector>

#include "combat/player/WeaponSubShip.h"
#include "combat/weapons/ShootPattern.h"
#include "engine/Picture.h"

class EdgeTrigger;
class Line;

// A beam of lightning that turns towards one enemy and burns whatever touches it, one at a time. With the skill it
// forks where it ends. Its object carries three edge triggers: the beam's and those of the branches.
class LaserThunderEffect : public Component {
 public:
  FIELDS(Component, line1, line2_L, line2_R, GunTransform, TargetLaser2_L, TargetLaser2_R, textures)
  void Created() override;
  void EachFrame() override;
  void TriggerStayed(Trigger& other) override;

  void SetBoosterValue(int booster);
  void SetSkillValue(int percent);
  void UpdateTarget(IngameObject* target) { Target = target; }

  bool IsSkill = false;
  Ref<ShootPattern> m_ShootParttern; // knows the damage and the time between two hits

 private:
  void Lay(size_t part, Vec2 from, Vec2 to);

  std::vector<Ref<EdgeTrigger>> m_Edges;
  Ref<Line> line1, line2_L, line2_R;
  Ref<Object> GunTransform;
  Vec2 TargetLaser2_L{-2, 3}, TargetLaser2_R{2, 3}; // the branches, from the end of the beam
  std::vector<Picture> textures;
  size_t index = 0;
  double TimeChangeImage = 0, m_CurrentAttackRate = 0;
  int SkillValue = 0, BoosterValue = 0; // what they add to the damage, in percent and in tens of percent
  Ref<IngameObject> Target;
};

// Keeps its beam on an enemy until that is gone, then on the weakest one near.
class WeaponSubShip5 : public WeaponSubShip {
 public:
  FIELDS(WeaponSubShip, LaserThunder)
  void OnInit() override;
  void OnRunning() override;

 private:
  Ref<LaserThunderEffect> LaserThunder;
  Ref<IngameObject> TargetEneny;
};

class SPSubShipShoot5 : public ShootPattern {
 public:
  FIELDS(ShootPattern, LaserThunder)
  void Created() override { LaserThunder->m_ShootParttern = this; }
  void Shoot() override {} // the beam burns by itself

 private:
  Ref<LaserThunderEffect> LaserThunder;
};
