#pragma once

#include "combat/player/Pet.h"
#include "combat/player/ShipLasers.h"
#include "engine/Template.h"

class ThunderEffect;

// The six drones, by what they are good at, with their guns.

// Five guns in a row.
class Pet1 : public Pet {
 public:
  FIELDS(Pet)
  Pet1() : Pet({.id = 5, .minY = 0.15, .below = 3}) {}
};

// Balls of lightning.
class Pet2 : public Pet {
 public:
  FIELDS(Pet)
  Pet2() : Pet({.id = 2, .minX = 0.1, .maxX = 0.9, .minY = 0.3, .below = 6}) {}
};

// Turns its gun to the enemy, and now and then clears the bullets around it.
class Pet3 : public Pet {
 public:
  FIELDS(Pet, Clearer, _Gun)
  Pet3() : Pet({.id = 3, .below = 5}) {}
  void OnPetChasing() override;

 protected:
  Vec2 PlaceToAttack(const IngameObject& target) override;
  void OnPausing() override;

 private:
  Template Clearer;
  Ref<Object> _Gun;
};

// Fetches pickups and guards the ship.
class Pet4 : public Pet {
 public:
  FIELDS(Pet, lineRenderer)
  Pet4() : Pet({.id = 1}) {}
  void Enabled() override;
  void Disabled() override;
  void OnPetChasing() override;

 protected:
  IngameObject* FindTarget() override;

 private:
  Ref<ThunderEffect> lineRenderer;
};

// A beam from the lower edge of the screen.
class Pet5 : public Pet {
 public:
  FIELDS(Pet)
  Pet5() : Pet({.id = 4, .minY = 0.5, .below = 10, .attackPace = 2.5, .roamPace = 1.5}) {}
};

// Saws that go through everything.
class Pet_Timbershaw : public Pet {
 public:
  FIELDS(Pet, Main)
  Pet_Timbershaw() : Pet({.id = 6, .minY = 0.5, .below = 10, .attackPace = 3, .roamPace = 1.5}) {}

 protected:
  void OnRoaming() override;

 private:
  Ref<Object> Main;
  bool rotateRight = false;
};

// The guns of drones need nothing of their own, but for these two.
class WeaponPet4 : public MainPart {
 public:
  FIELDS(MainPart, m_SubPoses)
  void OnInit() override;

 private:
  std::vector<Ref<Object>> m_SubPoses; // two muzzles, which take turns
  size_t m_GunPosID = 0;
};

class WeaponPet5 : public WeaponSatellite3 {
 public:
  FIELDS(WeaponSatellite3)
};

// A burst along the fire direction, or towards a marker.
class PetShoot : public ShootPattern {
 public:
  FIELDS(ShootPattern, Dir)
  void Shoot() override;
  void ConfigBullet(Bullet& bullet) override;

 protected:
  struct Look {
    double size = 1, life = 0;
    bool isUnbreakable = false, isSpinning = false;
  };
  explicit PetShoot(const Look& look) : m_Look(look) {}
  virtual void Prepare(Bullet&) {}

 private:
  Look m_Look;
  Ref<Object> Dir;
};

class Pet1Shoot : public PetShoot {
 public:
  FIELDS(PetShoot)
  Pet1Shoot() : PetShoot({.isUnbreakable = true}) {}
};

// A ball leaves a field that holds enemies and clears bullets where it ends.
class Pet2Shoot : public PetShoot {
 public:
  FIELDS(PetShoot)
  Pet2Shoot() : PetShoot({.size = 1.2, .life = 5}) {}

 protected:
  void Prepare(Bullet& ball) override;

 private:
  void LeaveField(Vec2 place);
};

class Pet3Shoot : public PetShoot {
 public:
  FIELDS(PetShoot)
  Pet3Shoot() : PetShoot({.size = 1.2}) {}
};

class Pet4Shoot : public PetShoot {
 public:
  FIELDS(PetShoot)
  Pet4Shoot() : PetShoot({.size = 1.2}) {}
};

class Pet5Shoot : public SPSatellite_3 {
 public:
  FIELDS(SPSatellite_3)
};

class Pet6ShootTimbershaw : public PetShoot {
 public:
  FIELDS(PetShoot)
  Pet6ShootTimbershaw() : PetShoot({.life = 2, .isUnbreakable = true, .isSpinning = true}) {}
};
