/*
 * Fires bullets from lists of muzzles that the gun hands over: one pattern sends a volley from its
 * whole list at each step, the other works through left and right pairs with a pause after each
 * round.
 */
#include "combat/weapons/MultiGunPatterns.h"

#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"

REGISTER(SPBoss2BigSideShoot)
REGISTER(SPBoss2BigCenterShoot)
REGISTER(SPEnemy110Shoot)

void SPBoss2BigSideShoot::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate, .isAppearTold = false}, [this](int) {
    for (size_t j = 0; j < m_GunPos.size(); ++j) {
      // Later muzzles get a head start, which breaks up the line.
      const Vec2 way = GetFireDirection(),
                 from = m_GunPos[j]->Position() + way * (RandomFloat(0, 4) * double(j) * Time::Delta);
      // A failed bullet ends this volley only; returning true lets the next one go ahead.
      if (!fire({.from = from, .at = from + way, .followsCamera = true})) break;
      OnBulletAppear();
    }
    return true;
  }));
}

Routine SPEnemy110Shoot::OnEnemy110Shoot() {
  // This and OnShotDone must frame the whole routine, since the gun counts as busy between them.
  OnStartShoot();
  const int count = GetBulletAmount();
  // Muzzles without a partner are left out: three on the left and two on the right make two pairs.
  for (size_t pair = 0; pair < std::min(m_LeftSideGunPos.size(), m_RightSideGunPos.size()); ++pair)
    for (int i = 0; i < count; ++i) {
      // A failure gives up the rest of this pair and goes on to the next without a pause.
      if (!FireCurved(m_LeftSideGunPos[pair]->Position(), -1)) break;
      if (!FireCurved(m_RightSideGunPos[pair]->Position(), 1)) break;
      co_await Seconds(m_FireRate);
    }
  OnShotDone();
}

bool SPEnemy110Shoot::FireCurved(Vec2 muzzle, int side) {
  Bullet* bullet = emit(muzzle);
  if (!bullet) return false;
  bullet->FireArcFoward(-Vec2::Up(), side, 20);
  OnBulletAppear();
  return true;
}
