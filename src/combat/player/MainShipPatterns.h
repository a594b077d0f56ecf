#pragma once

#include "combat/weapons/ShootPattern.h"

class MainSpine4Controller;

// How the main ships shoot. The booster level decides how many bullets a shot has; they share the gun's damage. A gun
// says before each shot whether it is a special one, and at which level.
class SPMainShipShoot : public ShootPattern {
 public:
  struct Row {
    std::array<int, 11> bullets{};       // by booster level
    int beyond = 0;                      // at any other level
    int (*special)(int level) = nullptr; // percent of the gun's damage for each bullet of a special shot
  };
  FIELDS(ShootPattern)
  void Shoot() override {}
  void ConfigBullet(Bullet& bullet) override;
  std::string GetBulletSpriteName(const std::string& root, int level) override; // by the gun's level; kept

  virtual void SetSpecialShoot(bool isSpecial) { IsSpecialShoot = isSpecial; }
  void SetSpecialShootLevel(int level);
  void SetSkillValue(double value) { m_SkillValue = value; }
  bool IsSpecial() const { return IsSpecialShoot; }
  virtual int CountingBulletAmountByBooster(int booster);

 protected:
  explicit SPMainShipShoot(const Row& row) : m_Row(row) {}
  virtual int GetShare(int bullets); // percent of the gun's damage for each bullet
  virtual std::string Drawing();     // of its bullets, which look stronger with the gun's level and the ship's rank
  void EndShot();
  Routine EndAfterFrame();
  int GunLevel();
  int ShipRank();

  const Row& m_Row;
  int m_SpecialShootLevel = 0, m_SpecialShootPerDamage = 0;
  double m_SkillValue = 0;
};

// A row that bows upward; six heavy bolts in a special shot.
class SPMainShipShoot1 : public SPMainShipShoot {
 public:
  FIELDS(SPMainShipShoot)
  SPMainShipShoot1();
  void Shoot() override;

 protected:
  SPMainShipShoot1(const Row& row, double width) : SPMainShipShoot(row), m_Width(width) {}
  void FireBowedRow(int count, const char* pool);
  virtual void PrepareSpecial(Bullet& bullet, int index, int count);

  double m_Width = 2; // of the row at most
};

// The same row, with big bullets in place of the special shot.
class SPMainShipShoot6 : public SPMainShipShoot1 {
 public:
  FIELDS(SPMainShipShoot1)
  SPMainShipShoot6();
  void Shoot() override;
  BigNumber GetDamage() override;
  int CountingBulletAmountByBooster(int booster) override;

  int MinBulletAmount = 2; // without a booster

 protected:
  void PrepareSpecial(Bullet& bullet, int index, int count) override;
};

// A cone, one bullet after the other.
class SPMainShipShoot2 : public SPMainShipShoot {
 public:
  FIELDS(SPMainShipShoot)
  SPMainShipShoot2();
  void Shoot() override { Start(FireCone()); }

 private:
  Routine FireCone();
  bool FireWay(double angle, const char* pool);
};

// Half moons that pass through, and a fan of small bullets in a special shot.
class SPMainShipShoot5 : public SPMainShipShoot {
 public:
  FIELDS(SPMainShipShoot, _GunPos, _bulletNumMini)
  SPMainShipShoot5();
  void Shoot() override;

 private:
  Routine FireStream();
  Routine FireFan();

  Ref<Object> _GunPos;
  int _bulletNumMini = 10;
};

// A fan of turning bullets; a special shot adds two from the wings.
class SPMainShipShoot4 : public SPMainShipShoot {
 public:
  FIELDS(SPMainShipShoot, _GunPos, _CenterAngle, _BetweenAngle)
  SPMainShipShoot4();
  void Shoot() override;
  void ConfigBullet(Bullet& bullet) override;

 private:
  void FireWings();

  Ref<Object> _GunPos;
  double _CenterAngle = 0, _BetweenAngle = 5;
  Ref<MainSpine4Controller> _MainSpine4Controller;
};

// All bullets at once in a formation for each count. Those ahead are bigger and hit harder.
class FormationShoot : public SPMainShipShoot {
 public:
  struct Formation {
    std::vector<double> ahead; // by bullet, from the left
    std::vector<double> aside; // from the bullet before
  };
  struct Look {
    std::vector<Formation> formations; // the last one for every other count
    double aside, ahead;               // units of a step
    double size, growth;               // of a bullet, and for each step ahead
    const char* sprite;
  };
  FIELDS(SPMainShipShoot)
  void Shoot() override;

 protected:
  std::string Drawing() override;
  FormationShoot(const Row& row, const Look& look) : SPMainShipShoot(row), m_Look(look) {}
  int GetShare(int bullets) override { return 100 / std::max(bullets, 1); }

 private:
  const Look& m_Look;
};

class SPMainShipShoot3_2 : public FormationShoot {
 public:
  FIELDS(FormationShoot)
  SPMainShipShoot3_2();
};
class SPMainShipShoot7 : public FormationShoot {
 public:
  FIELDS(FormationShoot)
  SPMainShipShoot7();
};
class SPMainShipShoot8 : public FormationShoot {
 public:
  FIELDS(FormationShoot)
  SPMainShipShoot8();
};

// From a row of muzzles. A shot of four leaves out the middle one.
class MuzzleShoot : public SPMainShipShoot {
 public:
  FIELDS(SPMainShipShoot, _BulletPos, _BulletTarget, _BulletScale)

 protected:
  using SPMainShipShoot::SPMainShipShoot;
  Bullet* EmitFrom(int index, int count);
  static size_t MuzzleOf(int index, int count) { return size_t(count == 4 && index > 1 ? index + 1 : index); }

  std::vector<Ref<Object>> _BulletPos, _BulletTarget;
  Vec2 _BulletScale{1, 1};
};

class SPMainShipShoot101 : public MuzzleShoot {
 public:
  FIELDS(MuzzleShoot)
  SPMainShipShoot101();
  void Shoot() override;

 protected:
  int GetShare(int bullets) override;
};

class SPMainShipShoot102 : public MuzzleShoot {
 public:
  FIELDS(MuzzleShoot)
  SPMainShipShoot102();
  void Shoot() override { Start(FirePairs()); }

 protected:
  int GetShare(int bullets) override;

 private:
  Routine FirePairs();
};

// The second guns: a swarm that finds its own way. With the ship's skill each bullet hits harder.
class SwarmShoot : public SPMainShipShoot {
 public:
  struct Swarm {
    double life = 0;        // seconds; 0 the usual one
    double wait = 0;        // between bullets; 0 all at once
    double longestWait = 0; // above 0: a random wait up to it
    bool alternates = true; // from side to side
  };
  FIELDS(SPMainShipShoot)
  void Shoot() override { Start(FireSwarm()); }

 protected:
  SwarmShoot(const Row& row, const Swarm& swarm) : SPMainShipShoot(row), m_Swarm(swarm) {}
  int GetShare(int bullets) override;
  virtual void Launch(Bullet& bullet, int index) = 0;
  virtual IngameObject* FindTarget() { return nullptr; } // at the start of each shot

  Ref<IngameObject> m_Target;

 private:
  Routine FireSwarm();
  bool FireOne(int index);
  const Swarm& m_Swarm;
};

class SPMainShipShoot101_2 : public SwarmShoot {
 public:
  FIELDS(SwarmShoot)
  SPMainShipShoot101_2();

 protected:
  void Launch(Bullet& bullet, int index) override;
};
class SPMainShipShoot102_2 : public SwarmShoot {
 public:
  FIELDS(SwarmShoot)
  SPMainShipShoot102_2();

 protected:
  void Launch(Bullet& bullet, int index) override;
  IngameObject* FindTarget() override;
};
class SPMainShipShoot7_2 : public SwarmShoot {
 public:
  FIELDS(SwarmShoot)
  SPMainShipShoot7_2();

 protected:
  int GetShare(int) override { return 15 * m_SpecialShootLevel + 65; }
  void Launch(Bullet& bullet, int index) override;
};
class SPMainShipShoot8_2 : public SwarmShoot {
 public:
  FIELDS(SwarmShoot)
  SPMainShipShoot8_2();

 protected:
  int GetShare(int bullets) override { return 100 / std::max(bullets, 1); }
  void Launch(Bullet& bullet, int index) override;
};
class SPMainShipShoot8_3 : public SwarmShoot {
 public:
  FIELDS(SwarmShoot)
  SPMainShipShoot8_3();

 protected:
  void Launch(Bullet& bullet, int index) override;
  IngameObject* FindTarget() override;
};
