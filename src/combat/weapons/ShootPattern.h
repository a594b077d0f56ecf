#pragma once

#include <memory>
#include <string>
#include <vector>

#include "combat/entities/AIController.h"
#include "combat/weapons/MainPart.h"
#include "engine/Guard.h"

// The bullet emitter of a gun: turns one Fire into a timed sequence of bullets. A pattern is a component on the
// gun's object; its template gives the geometry, the gun the numbers.
class ShootPattern : public Component {
 public:
  FIELDS(Component, m_FireRate, m_BulletSpriteName, IsSpecialShoot)

  using Call = Signal<>::Call;

  virtual void init(int weaponLevel) {}
  virtual void Shoot() = 0;
  virtual void StopShot() {}
  virtual void OnShotDone() { onShotDoneCallback.Raise(); }
  virtual void OnStartShoot() { onStartShootCallback.Raise(); }
  virtual void OnPreFireDone() { onPreFireDoneCallback.Raise(); }
  virtual void OnBulletAppear() { onBulletAppearCallback.Raise(); }
  virtual void SetSpecialCallback(Call call) { m_SpecialCallback = std::move(call); }
  virtual void ConfigBullet(Bullet& bullet);
  virtual Vec2 GetGunPos() { return m_WeaponInterface->GetGunPos(); }
  virtual Vec2 GetFireDirection() {
    return IsFixFireDirection ? m_FixedFireDirection : m_WeaponInterface->GetFireDirection();
  }
  virtual int GetBulletAmount() { return m_WeaponInterface ? m_WeaponInterface->GetBulletAmount() : 1; }
  virtual BigNumber GetDamage();
  virtual std::string GetBulletSpriteName(const std::string& root, int level) { return ""; }
  // Called whenever the gun is set up, also after its return from a pool.
  virtual void Reset() {}

  void AddShotDoneCallback(Call call) { onShotDoneCallback.Listen(std::move(call)); }
  void AddStartShootCallback(Call call) { onStartShootCallback.Listen(std::move(call)); }
  void AddBulletAppearCallback(Call call) { onBulletAppearCallback.Listen(std::move(call)); }
  void AddPreFireDoneCallback(Call call) { onPreFireDoneCallback.Listen(std::move(call)); }
  void SetShotDoneCallback(Call call) { onShotDoneCallback.Set(std::move(call)); }
  void SetStartShootCallback(Call call) { onStartShootCallback.Set(std::move(call)); }
  void SetBulletAppearCallback(Call call) { onBulletAppearCallback.Set(std::move(call)); }
  void SetBulletImpactCallback(Call call) { m_BulletImpactCallback = std::move(call); }
  void ClearAllEvent();

  void SetFireRate(double seconds) { m_FireRate = seconds; }
  void SetBulletInfo(std::shared_ptr<BulletInfo> info) { m_BulletInfo = std::move(info); }
  void SetWeaponInterface(IWeaponInterface* weapon);
  void SetFixedFireDirection(Vec2 direction) { m_FixedFireDirection = direction, IsFixFireDirection = true; }
  MainPart* GetWeapon();
  double GetBonusBulletSpeed() { return m_WeaponInterface->GetBulletBonusSpeed(); }
  double GetAttackRate() { return m_WeaponInterface->GetReloadTime(); }

 protected:
  // One bullet from the pool that the description names, or from another: placed, registered and configured. The
  // caller starts its flight. Null when the pool has no such template.
  Bullet* emit(Vec2 at, Vec2 scale = {1, 1}, const char* pool = nullptr);

  // One bullet that flies straight from a point towards another.
  struct Straight {
    Vec2 from, at;
    Vec2 scale{1, 1};
    bool followsCamera = false; // as the description says, else not at all
    bool isPulsing = true;
  };
  bool fire(const Straight& shot);              // false when the pool is empty
  bool fireFollowing(double start, double end); // one that turns to the player's ship between these seconds

  // What a volley announces and how long it waits; the bullets themselves are launched by the pattern.
  struct Volley {
    int count = 1;
    double wait = 0;   // between bullets
    double finish = 0; // after the last one
    bool isStartTold = true, isAppearTold = true;
  };
  // Launches the bullets of a volley one after the other. It ends early when the pool is empty, of which launch(i)
  // tells with false, or when the template lacks a muzzle or marker; either way the shot is reported as done.
  template <class Launch>
  Routine singleFile(Volley volley, Launch launch);
  template <class Launch>
  bool hasLaunched(Launch& launch, int i);

  std::shared_ptr<BulletInfo> m_BulletInfo;
  Ref<MainPart> m_Weapon;
  double m_FireRate = 0.2;
  bool IsSpecialShoot = false, IsFixFireDirection = false;
  Vec2 m_FixedFireDirection;
  Ref<IWeaponInterface> m_WeaponInterface;
  Signal<> onShotDoneCallback, onStartShootCallback, onBulletAppearCallback, onPreFireDoneCallback;
  Call m_SpecialCallback, m_BulletImpactCallback;
  std::string m_BulletSpriteName;
};

template <class Launch>
Routine ShootPattern::singleFile(Volley volley, Launch launch) {
  if (volley.isStartTold) OnStartShoot();
  for (int i = 0; i < volley.count && hasLaunched(launch, i); ++i) {
    if (volley.isAppearTold) OnBulletAppear();
    if (volley.wait > 0) co_await Seconds(volley.wait);
  }
  if (volley.finish > 0) co_await Seconds(volley.finish);
  OnShotDone();
}

template <class Launch>
bool ShootPattern::hasLaunched(Launch& launch, int i) {
  bool hasFired = false;
  return Guarded(Name(), [&] { hasFired = launch(i); }) && hasFired;
}

// A pattern whose bullet count is read once, on its first frame.
class CountedPattern : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void FirstFrame() override { _bulletNum = GetBulletAmount(); }

 protected:
  int _bulletNum = 0;
};

// Directions of a shot are degrees clockwise from straight up; 180 is down.
Vec2 FireDirection(double angle);
double FireAngle(Vec2 direction);
// The angle of way k of a fan: 0 is the middle, then they alternate outwards. With an even number of ways the
// fan lies evenly around the centre.
double wayAngle(int k, int ways, double centre, double step);
