#include "combat/bosses/BossWeapon.h"

#include "combat/entities/HPBar.h"
#include "combat/weapons/ShootPattern.h"
#include "core/Utilss.h"
#include "engine/Animator.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"

REGISTER(BossWeapon)

void BossWeapon::Enabled() {
  ShowDeadEffect(false);
  ActiveCollider(false);
}

void BossWeapon::Play(const std::string& clip, bool isLooped, Call onEnd) {
  if (_SkeletonAnimation) _SkeletonAnimation->Play(clip, isLooped, std::move(onEnd));
}

void BossWeapon::Open() {
  if (_SkeletonAnimation)
    Play(_AnimOpen, false, [this] { OpenDone(); });
  else
    OpenDone();
}

void BossWeapon::OpenDone() {
  if (IsDead()) return;
  Play(_AnimIdle, true);
  ActiveCollider(true);
  if (_OpenWeaponDone) _OpenWeaponDone();
}

void BossWeapon::Fire() {
  Start(ShootCoroutine());
  Play(_AnimShoot, true);
}

Routine BossWeapon::ShootCoroutine() {
  if (m_PrefireEffect) m_PrefireEffect->Play();
  co_await Seconds(_PreTimeShot);
  StopPrefireEffect();
  if (!m_ShootPattern) co_return;
  m_ShootPattern->Shoot();
  co_await Until([this] { return IsFinishedShoot; });
  StopPrefireEffect();
  Play(_AnimIdle, true);
}

void BossWeapon::EachFrame() {
  MainPart::EachFrame();
  if (!IsReady || IsDead() || !_IsRotateGun || !_GunTransform || !m_Collider || !m_Collider->IsEnabled()) return;
  const Vec2 player = PlayerPosition();
  const bool isFollowing = !_IsRotateAbove || Position().y > player.y + 1;
  const Vec2 way = _GunTransform->Position() - player; // its lower side faces the ship
  const double wanted = isFollowing && way.Length() > 0.00001 ? way.Angle() : 0;
  _GunTransform->SetAngle(Utilss::TurnedBy(_GunTransform->Angle(), wanted, _SpeedRotate * Time::Delta));
}

void BossWeapon::Destroy() {
  MainPart::Destroy();
  Play(_AnimDie, true);
  Hub().ShakeCamera(0.075);
}

void BossWeapon::TriggerStayed(Trigger& other) {
  if (IngameObject* ship = PlayerOf(other)) ship->OnHit(0, other.Position(), "BossBody");
}
