#pragma once

#include "combat/bosses/BigBoss.h"
#include "combat/bosses/MiniBoss.h"
#include "combat/weapons/ShootPattern.h"

// Opens a heavier gun for each that falls, up to two pairs that it has hidden until then.
class Boss6 : public BigBoss {
 public:
  FIELDS(BigBoss)
  GUNS(.place = {0, 5.6}, .gate = 20,
       .groups = {{.id = 1, .guns = {{0, 25}}, .headStart = 0.8, .then = {6}},
                  {.id = 2, .guns = {{2, 20}, {3, 20}}, .hurry = 0.85},
                  {.id = 3, .guns = {{4, 25}, {5, 25}}, .headStart = 0.7, .isTimedFromOpen = true, .hurry = 0.7},
                  {.id = 4,
                   .guns = {{6, 40}, {7, 40}},
                   .headStart = 0.7,
                   .isTimedFromOpen = true,
                   .waitsFor = {4, 5},
                   .hurry = 0.7},
                  {.id = 5, .guns = {{8, 15}, {9, 15}}, .hurry = 0.7},
                  {.id = 6, .guns = {{1, 30}}, .headStart = 0.7}},
       .phases = {{0, {1, 2, 5}}})

 protected:
  void InitBigBoss() override;
  void OnGunFallen(int gun) override;
};

// Rings from several muzzles, each a little further round than the one before.
class Boss6_ShotPatern1Weapon1 : public ShootPattern {
 public:
  FIELDS(ShootPattern, m_TotalWave, m_StartAngle, GunTransform)
  void Shoot() override { Start(OnShoot()); }

 private:
  Routine OnShoot();
  int m_TotalWave = 1;
  double m_StartAngle = 0;
  std::vector<Ref<Object>> GunTransform;
};

// One bullet after the other, each from any of its muzzles towards that one's marker.
class Boss6_ShotPaternWeapon2 : public CountedPattern {
 public:
  FIELDS(CountedPattern, _PosTransform, _TargetTransform, _BulletScale)
  void Shoot() override;

 private:
  std::vector<Ref<Object>> _PosTransform, _TargetTransform;
  Vec2 _BulletScale{1, 1};
};

// Doesn't die with its guns: it brings out a last one, which fights on by itself, and leaves.
class Boss7 : public BigBoss {
 public:
  FIELDS(BigBoss, m_Passenger)
  GUNS(.place = {0, 8}, .gate = 20, .outlivesGuns = true,
       .groups = {{.id = 1, .guns = {{0, 15}, {1, 15}}, .headStart = 0.8},
                  {.id = 2, .guns = {{2, 10}, {3, 10}}, .headStart = 0.5, .hurry = 0.9},
                  {.id = 3, .guns = {{4, 5}, {5, 5}}},
                  {.id = 4, .guns = {{6, 10}, {7, 10}}, .headStart = 0.5, .isTimedFromOpen = true, .hurry = 0.6}},
       .phases = {{0, {1, 3}}})

 protected:
  void OnGunFallen(int gun) override;

 private:
  Routine Leave();
  void Release();
  Ref<Animator> m_Passenger;
};

// What boss 7 leaves behind. Two of its guns fire together, the others in turns.
class Boss7_Weapon5 : public MiniBoss {
 public:
  FIELDS(MiniBoss)
  TURNS(.gate = 20, .headStart = 0.5, .turns = {{{fire(2)}, 2}, {{fire(3)}, 2}}, .specials = {{{fire(0, 1)}, 0}})
  void Battlecry() override;
  void OnStartDead() override { Boss::OnStartDead(); } // it is the boss of its level
  void OnDrop() override { Boss::OnDrop(); }
};

// Nineteen guns in a ring. A row of them comes out one by one; with the first group that is gone its core opens.
class Boss8 : public BigBoss {
 public:
  FIELDS(BigBoss)
  const GunTable& GetTable() const override;
};

// Behind its covers more guns wait, which come out one by one. All players of the world may share it.
class Boss9 : public BigBoss {
 public:
  FIELDS(BigBoss)
  GUNS(.place = {0, 5}, .gate = 6, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 40}}, .headStart = 0.5},
                  {.id = 2, .guns = {{1, 15}, {2, 15}, {3, 15}, {4, 15}}, .hurry = 0.8},
                  {.id = 31, .guns = {{5, 15}}, .headStart = 0.8},
                  {.id = 32, .guns = {{6, 15}}},
                  {.id = 41, .guns = {{7, 7}}, .headStart = 0.8, .then = {42}},
                  {.id = 42, .guns = {{8, 7}}, .headStart = 0.8, .then = {43}},
                  {.id = 43, .guns = {{9, 7}}, .headStart = 0.8, .then = {44}},
                  {.id = 44, .guns = {{10, 7}}, .headStart = 0.8}},
       .phases = {{0, {1, 2, 31, 32}}})
  void FirstFrame() override;

 protected:
  void OnGunFallen(int gun) override;
};

// Each of its guns has one or two beside it that take turns with it, and fall silent with it.
class Boss10 : public BigBoss {
 public:
  FIELDS(BigBoss)
  GUNS(.place = {0, 6.5}, .gate = 8.5, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 30}}, .headStart = 0.5},
                  {.id = 2, .guns = {{2, 25}}, .then = {1}},
                  {.id = 3, .guns = {{4, 20}, {7, 20}}, .headStart = 0.8, .hurry = 0.8},
                  {.id = 41, .guns = {{10, 10}, {13, 10}}},
                  {.id = 42, .guns = {{11, 10}, {12, 10}}}},
       .phases = {{0, {2, 3}}})

 protected:
  Routine Volley(const GunGroup& group) override;
  void OnGunFallen(int gun) override;

 private:
  size_t m_Turns[4] = {}; // of the first groups
};
