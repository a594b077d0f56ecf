// The guns of the first mini bosses. They differ in how long they warn before a shot.

#include "combat/bosses/BossWeapon.h"
#include "engine/Register.h"

// Gives its guns one set of clip names, so that what is left to each of them is its warning time.
// A gun made from it needs clips under these names.
class MiniGun : public BossWeapon {
 public:
  FIELDS(BossWeapon)

 protected:
  explicit MiniGun(double warning) {
    _PreTimeShot = warning;
    _AnimOpen = "open";
    _AnimIdle = "idle";
    _AnimShoot = "attack";
    _AnimDie = "broken";
  }
};
REGISTER(MiniGun)

#define MINI_GUN(NAME, WARNING)  \
  class NAME : public MiniGun {  \
   public:                       \
    FIELDS(MiniGun)              \
    NAME() : MiniGun(WARNING) {} \
  };                             \
  REGISTER(NAME)

namespace {

// Used in place of a time in seconds. They are two different values, so neither can stand in for
// the other.
constexpr double kAtOnce = -1, kInNextStep = 0;

}

// Each row is a class with a default constructor that hands its number on: 0.2 ends up in
// _PreTimeShot.
MINI_GUN(BossMini1Weapon1, 0.2)
MINI_GUN(BossMini1Weapon2, kInNextStep)
MINI_GUN(BossMini1Weapon3, kInNextStep)
MINI_GUN(BossMini2Weapon1, kAtOnce)
MINI_GUN(BossMini2Weapon2, kInNextStep)
MINI_GUN(BossMini2Weapon3, kInNextStep)
MINI_GUN(BossMini3Weapon, kInNextStep)
MINI_GUN(BossMini4Weapon, kInNextStep)
MINI_GUN(BossMini5Weapon, kInNextStep)
MINI_GUN(BossMini6Weapon, 0.3)
MINI_GUN(BossMini7Weapon, 0.3)
MINI_GUN(BossMini8Weapon, 0.3)
MINI_GUN(BossMini9Weapon, 0.3)
MINI_GUN(BossMini10Weapon, kAtOnce)
MINI_GUN(BossMini11Weapon, 0.3)
MINI_GUN(BossMini12Weapon, 0.3)
