#pragma once

#include "combat/weapons/LaserBeams.h"

// Beams that warn, burn and stop. The patterns of this family differ in how long each phase lasts.
class PhasedBeams : public BeamPattern {
 public:
  FIELDS(BeamPattern, Lasers, FireEffect, PreFireTime, FireTime, _DamagePercent)
  PhasedBeams() = default;
  void FirstFrame() override;
  void Shoot() override { Start(ShotCoroutine()); }
  void StopBeams() override;
  void StopAll(); // with the shot, which is then not reported as done

 protected:
  PhasedBeams(double warning, double burning, double cooling)
      : PreFireTime(warning), FireTime(burning), m_CoolingTime(cooling) {}

  std::vector<Ref<Beam>> Lasers;
  std::vector<Ref<Particles>> FireEffect; // during the whole shot
  double PreFireTime = 1, FireTime = 1, _DamagePercent = 100;
  double m_CoolingTime = 0.2; // less than 0: as long as the fire rate says

 private:
  Routine ShotCoroutine();
};

class SPLaser : public PhasedBeams {
 public:
  FIELDS(PhasedBeams)
  SPLaser() : PhasedBeams(1.2, 0, 0.2) {}
};

class SPLaserMulti : public PhasedBeams {
 public:
  FIELDS(PhasedBeams)
};

class Sp6Boss27 : public SPLaser {
 public:
  FIELDS(SPLaser)
};

// Ends at once when its gun holds its fire.
class SPBoss17Weapon6 : public SPLaser {
 public:
  FIELDS(SPLaser)
  void StopShot() override { StopAll(); }
};

class Boss13Wp5Patern : public PhasedBeams {
 public:
  FIELDS(PhasedBeams)
  Boss13Wp5Patern() : PhasedBeams(0.5, 2, 0) {}
};

class Boss22Wp4Patern : public Boss13Wp5Patern {
 public:
  FIELDS(Boss13Wp5Patern)
};

class SPEnemy247 : public PhasedBeams {
 public:
  FIELDS(PhasedBeams)
  SPEnemy247() : PhasedBeams(0.3, 1, -1) {}
};

// At another angle each time.
class Enemy273Shoot1 : public PhasedBeams {
 public:
  FIELDS(PhasedBeams)
  Enemy273Shoot1() : PhasedBeams(1, 1, 0) {}
  void Shoot() override;
};

// A tether, which burns until its owner lets go. Nobody waits for its end.
class Enemy280ShotPatern : public LaserShotPartern {
 public:
  FIELDS(LaserShotPartern)
  void OnStartShoot() override {}
  void OnShotDone() override {}
};

// These two burn for as long as the gun's attack speed says, and for half of it.
class SPBoss15Weapon1 : public PhasedBeams {
 public:
  FIELDS(PhasedBeams)
  SPBoss15Weapon1() : PhasedBeams(0.5, 1, -1) {}
  void FirstFrame() override;
};

class SPBoss16Weapon3 : public PhasedBeams {
 public:
  FIELDS(PhasedBeams)
  SPBoss16Weapon3() : PhasedBeams(1, 1, -1) {}
  void FirstFrame() override;
};
