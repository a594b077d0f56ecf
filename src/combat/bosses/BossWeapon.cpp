/*
 * Takes a boss's gun from shut through opening and firing to its fall. Open plays the opening
 * clip, if there is one, and ends in OpenDone, which switches the collider on; Fire then starts a
 * coroutine that warns, shoots and waits for IsFinishedShoot. The collider is also the sign that
 * the gun is open: while it is off, OnRunning neither spins nor turns the gun. Whoever waits for
 * the opening is told by OpenDone or by Destroy, whichever comes first.
 */
#include "combat/bosses/BossWeapon.h"

#include "combat/weapons/ShootPattern.h"
#include "core/Utilss.h"
#include "engine/Animator.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "game/Shortcuts.h"

REGISTER(BossWeapon)

void BossWeapon::Created() {
  MainPart::Created();
  if (!m_Collider) m_Collider = Get<Trigger>();
  if (!_SkeletonAnimation) _SkeletonAnimation = Get<Animator>();
  if (!_GunTransform) _GunTransform = GetObject();
}

void BossWeapon::Enabled() {
  ShowDeadEffect(false);
  ActiveCollider(false);
}

void BossWeapon::Play(const std::string& clip, bool isLooped, Call onEnd) {
  if (_SkeletonAnimation && !clip.empty()) _SkeletonAnimation->Play(clip, isLooped, std::move(onEnd));
}

void BossWeapon::Shut() {
  if (_SkeletonAnimation && !_AnimOpen.empty() && _SkeletonAnimation->Has("shut")) Play("shut", true);
}

void BossWeapon::Open() {
  if (_SkeletonAnimation && !_AnimOpen.empty())
    Play(_AnimOpen, false, [this] { OpenDone(); });
  else
    OpenDone();
}

void BossWeapon::OpenDone() {
  if (!IsDead()) {
    Play(_AnimIdle, true);
    ActiveCollider(true);
  }
  TellOpened();
}

// Once, also when the gun is shot off while it opens: the fight goes on from there.
void BossWeapon::TellOpened() {
  // The field is emptied before the call, so a callback that leads back here finds nothing to
  // call, and one that sets a new callback doesn't lose it.
  if (const Call call = std::exchange(_OpenWeaponDone, nullptr)) call();
}

void BossWeapon::Fire() {
  if (IsDead()) return;
  Reload();
  DoStartShootEvent();
  m_Shot = Start(ShootCoroutine());
  Play(_AnimShoot, true);
}

Routine BossWeapon::ShootCoroutine() {
  if (m_PrefireEffect) m_PrefireEffect->Play();
  if (_PreTimeShot >= 0) co_await Seconds(_PreTimeShot);
  StopPrefireEffect();
  if (!m_ShootPattern) co_return;
  IsFinishedShoot = false; // not all patterns tell that they begin
  m_ShootPattern->Shoot();
  co_await Until([this] { return IsFinishedShoot; });
  StopPrefireEffect();
  Play(_AnimIdle, true);
}

void BossWeapon::OnRunning() {
  MainPart::OnRunning();
  if (_SpinSpeed != 0 && m_Collider && m_Collider->IsEnabled()) _GunTransform->Rotate(_SpinSpeed * Time::Delta);
  if (!_IsRotateGun || (m_Collider && !m_Collider->IsEnabled())) return; // still shut
  // IsFinishedShoot turns false only right before Shoot, so a steady gun still aims during its
  // warning.
  if (_IsSteady && !IsFinishedShoot) return;
  const Vec2 player = PlayerPosition();
  const bool isFollowing = !_IsRotateAbove || Position().y > player.y + 1;
  const Vec2 way = _GunTransform->Position() - player; // its lower side faces the ship
  // With nothing to follow, the wanted angle is 0 and the gun turns back at its usual speed. A
  // distance of almost nothing has no direction and counts the same.
  const double wanted = isFollowing && way.Length() > 0.00001 ? way.Angle() + m_OffsetAngleRotation : 0;
  _GunTransform->SetAngle(Utilss::TurnedBy(_GunTransform->Angle(), wanted, _SpeedRotate * Time::Delta));
}

void BossWeapon::Destroy() {
  TellOpened();
  MainPart::Destroy();
  Play(_AnimDie, true);
  ShakeCamera(0.075);
}

void BossWeapon::TriggerStayed(Trigger& other) {
  if (IngameObject* ship = PlayerOf(other)) ship->OnHit(0, other.Position(), "BossBody");
}
