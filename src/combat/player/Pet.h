#pragma once

#include "combat/player/SubFighter.h"

struct BuffInfo;

// What differs between drones.
struct DroneRow {
  int id;                                        // in the catalogue
  double minX = 0, maxX = 1, minY = 0, maxY = 1; // where in the view it looks for enemies
  double below = 0;                              // it attacks from so far below them
  double attackPace = 2, roamPace = 1;           // shares of the way in a second
};

// A drone that a pickup has called to the ship's side. For fifteen seconds it flies near the ship, hunts by itself and
// strengthens the ship's guns.
class Pet : public SubFighter {
 public:
  FIELDS(SubFighter, randomX, randomY, minWaitTime, maxWaitTime)

  void Enabled() override; // whenever it comes out of its pool
  void ActivePower();
  void Deactive() override;
  void OnStartHover() override;

  // What its states call. Drones chase; the others are there for kinds that do more.
  virtual void OnStartPetChasing() {}
  virtual void OnPetChasing();
  virtual void OnExitPetChasing() {}
  virtual void OnStartThinking() {}
  virtual void OnThinking() {}
  virtual void OnExitThinking() {}
  virtual void OnStartLooting() {}
  virtual void OnLooting() {}
  virtual void OnExitLooting() {}
  virtual void OnStartAttacking() {}
  virtual void OnAttacking() {}
  virtual void OnExitAttacking() {}
  virtual void OnPetStartFollowing(); // to a place near the middle of the view
  virtual void OnPetFollowingCamera();
  virtual void OnExitPetFollowing() {}

 protected:
  explicit Pet(const DroneRow& row);
  virtual IngameObject* FindTarget();
  virtual Vec2 PlaceToAttack(const IngameObject& target);
  virtual void OnRoaming() {} // it has reached a place near the ship
  virtual void OnPausing() {} // and rests there
  int DroneLevel() const;

  Ref<IngameObject> m_Prey; // that it attacks now
  bool isLeaving = false;

 private:
  Routine OnDeactive();
  Routine Roam();
  void ClearBuff();
  void FlyTo(Vec2 place, double pace);

  DroneRow m_Row;
  double randomX = 5, randomY = 5, minWaitTime = 1, maxWaitTime = 2; // how far and how long it roams
  Vec2 currentRandomPos, m_PetChasingTarget;
  std::vector<std::shared_ptr<BuffInfo>> m_Buffs; // that the ship has from it
};
