#pragma once

#include "combat/bosses/MiniBoss.h"

// Faces the ship, hides behind a shield now and then, and calls rockets. Its two claws fly out and fire from where they
// are.
class Boss24Mini : public MiniBoss {
 public:
  FIELDS(MiniBoss, animator, TimeActiveShield, TimelifeShield, TimeActiveUlti, Weapon4_5Parent1, Weapon4_5Parent2)
  TURNS(.place = {0, 5.5}, .headStart = 1, .turns = {{{fire(1, 2, 3)}, 1}, {{}, 4}}, .specials = {{{fire(0)}, 0}},
        .done = {1}, .calm = "miniboss")

  void OnRunning() override;
  void OnStartDead() override;
  int CountFiredGuns() const override { return 8; }

 protected:
  void OnArrived() override;
  Routine Attack(const MiniTurn& turn) override;

 private:
  void ProtectBody();
  void SpawnUlti();
  Routine FlyOut(size_t claw, size_t other, double side, Ref<Object> home);

  Ref<Animator> animator;
  double TimeActiveShield = 6, TimelifeShield = 3, TimeActiveUlti = 20; // seconds
  Ref<Object> Weapon4_5Parent1, Weapon4_5Parent2;                       // where the claws belong
  double CountDownTimeShield = 0, CountDownTimeUlti = 0;
  bool IsShield = false;
};
