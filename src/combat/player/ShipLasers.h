#pragma once

#include "combat/player/MainShipPatterns.h"
#include "combat/player/WeaponMainShip.h"
#include "combat/player/WeaponSubShip.h"
#include "engine/Trigger.h"

class LaserController;

// The lasers of ships, wingmen and satellites: the gun draws the beam, the pattern hurts what the ray meets.

// Hits the first thing ahead; for half a second of each special shot, everything.
class SPMainShipShoot3 : public SPMainShipShoot {
 public:
  FIELDS(SPMainShipShoot)
  SPMainShipShoot3();
  void Shoot() override;
  void SetSpecialShoot(bool isSpecial) override;
  void Reset() override { m_SpecialTime = 0; }
  void EachFrame() override;
  void SetLayerMask(uint32_t layers) { m_LaserMaskLayer = layers; }
  BigNumber GetSpecialDamage();

 protected:
  void LaserFire();
  void LaserSpecialFire(const BigNumber& damage);
  virtual bool Strike(const RayHit& hit, const BigNumber& damage); // false for what can't be hurt

  uint32_t m_LaserMaskLayer = ~0u;
  double m_SpecialTime = 0;
  std::vector<RayHit> m_Hits;
};

// Also takes a share of the target's hit points.
class SPSatellite_3 : public SPMainShipShoot3 {
 public:
  FIELDS(SPMainShipShoot3)

 protected:
  bool Strike(const RayHit& hit, const BigNumber& damage) override;
};

// A shot is a beam that burns for a while.
class SPSubShip6LaserShoot : public SPMainShipShoot3 {
 public:
  FIELDS(SPMainShipShoot3)
  void Shoot() override;
  void StopShot() override { m_BeamTime = 0; }
  void Reset() override { m_BeamTime = 0; }
  void EachFrame() override;

 protected:
  bool Strike(const RayHit& hit, const BigNumber& damage) override;

 private:
  double m_BeamTime = 0, m_FireTime = 0.05;
};

// The drawn beam of a gun, from the gun to the first thing that ends it.
struct GunBeam {
  Ref<LaserController> controller;
  uint32_t layers = ~0u, piercedLayers = ~0u; // that end it: in an ordinary shot, and in one that goes through enemies

  void SetUp(const Character& owner);
  void Show(bool isShown) const;
  void Aim(MainPart& gun, bool isPiercing) const;
  void SetSize(double size) const;
};

class WeaponMainShip3 : public WeaponMainShip {
 public:
  FIELDS(WeaponMainShip, m_LaserController)
  void Enabled() override { m_Beam.Show(true); }
  void Disabled() override { m_Beam.Show(false); }
  void OnInit() override;
  void ChangePart(int id, int level, int rank, double value1, double value2) override;
  void OnRunning() override;
  void StopFire() override;
  void ResumeFire() override;
  void UpdateBulletSize(double size) override { m_Beam.SetSize(size); }
  void OnUpdateBooster() override { m_Beam.Show(!IsHoldingFire); } // super mode may end after the level

 private:
  GunBeam m_Beam;
  Ref<LaserController>& m_LaserController = m_Beam.controller;
};

// Opens its beam for the time of a shot.
class WeaponSubShip6_2 : public WeaponSubShip {
 public:
  FIELDS(WeaponSubShip, m_LaserController)
  void OnInit() override;
  void OnRunning() override;
  void StopFire() override;
  BigNumber GetDamage() override { return GetSkilledDamage(); }

 private:
  GunBeam m_Beam;
  Ref<LaserController>& m_LaserController = m_Beam.controller;
};

class WeaponSatellite3 : public MainPart {
 public:
  FIELDS(MainPart, m_LaserController)
  void Enabled() override { m_Beam.Show(true); }
  void Disabled() override { m_Beam.Show(false); }
  void OnInit() override;
  void OnRunning() override;
  void StopFire() override;
  void ResumeFire() override;

 private:
  GunBeam m_Beam;
  Ref<LaserController>& m_LaserController = m_Beam.controller;
};
