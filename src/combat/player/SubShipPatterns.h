#pragma once

#include "combat/weapons/ShootPattern.h"

// The bullets of wingmen. Those of one shot share its damage by a rule for each pattern; markers that the template
// places say where they start and where they fly.
class SubShipShoot : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void ConfigBullet(Bullet& bullet) override;
  std::string GetBulletSpriteName(const std::string& root, int level) override; // stronger every tenth level

 protected:
  virtual int GetShare(int bullets) = 0; // percent of the shot for each bullet
};

// Homing, all at once.
class SPSubShipShoot1 : public SubShipShoot {
 public:
  FIELDS(SubShipShoot)
  void Shoot() override;

 protected:
  int GetShare(int bullets) override;
};

// Straight ahead. A special shot bursts into four where it ends.
class SPSubShipShoot2 : public SubShipShoot {
 public:
  FIELDS(SubShipShoot)
  void Shoot() override;
  std::string GetBulletSpriteName(const std::string& root, int level) override;
  void SetSpecialShoot(bool isSpecial) { IsSpecialShoot = isSpecial; }
  void OnBroken(Vec2 place);

  int m_SpecialShootDamagePercentage = 0; // of the burst's bullets

 protected:
  int GetShare(int bullets) override;
};

class SPSubShipShoot3 : public SubShipShoot {
 public:
  FIELDS(SubShipShoot)
  void Shoot() override;

 protected:
  int GetShare(int bullets) override { return 100 / std::max(bullets, 1); }
};

// A dense stream.
class SPSubShipShoot4 : public SubShipShoot {
 public:
  FIELDS(SubShipShoot, Dir)
  void Shoot() override;
  void SetSpecialShoot(bool isSpecial) { IsSpecialShoot = isSpecial; }

 protected:
  int GetShare(int bullets) override;

 private:
  Ref<Object> Dir;
};

class SPSubShipShoot6 : public SubShipShoot {
 public:
  FIELDS(SubShipShoot, ShotDirect)
  void Shoot() override;

 protected:
  int GetShare(int bullets) override { return 100 - 5 * bullets; }

 private:
  Ref<Object> ShotDirect;
};

// Volleys from several barrels.
class SPSubShipShoot7 : public SubShipShoot {
 public:
  FIELDS(SubShipShoot, _BulletPos, _BulletTarget, _BulletScale)
  void Shoot() override;

 protected:
  int GetShare(int bullets) override;

 private:
  void FireVolley();

  std::vector<Ref<Object>> _BulletPos, _BulletTarget;
  Vec2 _BulletScale{1, 1};
};

class SPSubShipShoot8 : public SPSubShipShoot7 {
 public:
  FIELDS(SPSubShipShoot7)
};

class SPSubShipShoot7_2 : public ShootPattern {
 public:
  FIELDS(ShootPattern, _BulletTarget, _BulletScale, _bulletNum)
  void Shoot() override;
  void SetBulletAmount(int amount) { _bulletNum = amount; }

 private:
  Ref<Object> _BulletTarget;
  Vec2 _BulletScale{1, 1};
  int _bulletNum = 1;
};

class SPSubShipShoot8_2 : public SPSubShipShoot7 {
 public:
  FIELDS(SPSubShipShoot7)
  void Shoot() override;
};
