#pragma once

#include "combat/entities/Character.h"

// A wingman: keeps its place beside the ship and fires its own guns at the ship's booster level. The numbered ones
// differ in what their guns are told once they are fitted.
class SubFighter : public Character {
 public:
  FIELDS(Character)
  bool HandleMessage(const Telegram& message) override;
  int GetCurrentBooster() override;
  const Skill* GetSpecialSubShipSkill_1() override;
  void Fire() override;
  void MoveIn(); // from below the view
};

class SubFighter1 : public SubFighter {
 public:
  FIELDS(SubFighter)
  void UpdateImage() override {}
};

class SubFighter2 : public SubFighter1 {
 public:
  FIELDS(SubFighter1)
  void InitWeaponPart(const PartInfos& partInfos, int level) override;
};

class SubFighter3 : public SubFighter1 {
 public:
  FIELDS(SubFighter1)
  void InitWeaponPart(const PartInfos& partInfos, int level) override;
};

class SubFighter4 : public SubFighter1 {
 public:
  FIELDS(SubFighter1)
};

class SubFighter5 : public SubFighter {
 public:
  FIELDS(SubFighter)
};

// Its second gun fires only with the sub machine's skill.
class SubFighter6 : public SubFighter {
 public:
  FIELDS(SubFighter)
  void InitWeaponPart(const PartInfos& partInfos, int level) override;
  void ResumeFire() override;

 private:
  void HoldSecondGun();
};

class SubFighter7 : public SubFighter6 {
 public:
  FIELDS(SubFighter6)
};

class SubFighter8 : public SubFighter {
 public:
  FIELDS(SubFighter)
};
