/*
 * Gives single bosses their beams and streams of fire. The longer attacks are routines that wait
 * from step to step, so stopping one means ending its routine or putting out what it shows. Some
 * patterns only add a swing or a movement of the head to PhasedBeams. LaserBoss20 draws its own
 * line and casts rays along it, and Boss4ShotPattern3 switches on an object whose Boss4Gun1Damage
 * does the harm.
 */
#include "combat/bosses/BossBeams.h"

#include "combat/player/ShipTriggers.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "engine/Visuals.h"
#include "game/Shortcuts.h"

REGISTER(Boss8LaserTakeDamage)
REGISTER(Boss9LaserTakeDamage)
REGISTER(Boss8ShotPattern1)
REGISTER(Boss9ShotPattern1)
REGISTER(SPHalloweenWeapon2)
REGISTER(Boss4Gun1Damage)
REGISTER(Boss4ShotPattern3)
REGISTER(SP1Boss24)
REGISTER(LaserBoss20)

void Boss8LaserTakeDamage::Fire() {
  // A routine left from the last shot would go on setting the width against the new one.
  StopRoutines();
  Start(OnFire());
}

Routine Boss8LaserTakeDamage::OnFire() {
  double width = 0;
  for (double time = 0; time < _TimeAppear;) {
    time += Time::Delta;
    const double t = std::min(time / _TimeAppear, 1.0);
    // Each frame closes a part of the gap that is still left: at half the time 0.25 * 2 = 0.5 of
    // it, at the end all of it. The steps add up, so the beam widens faster than with plain
    // easing, and the frame rate has a say in it.
    width += (_LaserWidth - width) * t * t * (3 - 2 * t);
    Show(false, width);
    co_await Seconds(0);
  }
  Show(true, _LaserWidth);
}

void Boss8LaserTakeDamage::StopFire() {
  StopRoutines();
  LaserTakeDamage::StopFire();
}

void Boss8ShotPattern1::Shoot() {
  const bool isClosing = RandomInt(0, 2) == 1;
  // The sides open from 30 to 60 degrees or close from 60 to 30; 90 - from gives the other end.
  const double from = isClosing ? 60 : 30;
  PhasedBeams::Shoot();
  TurnSides(from);
  Start(Swing(from, 90 - from));
}

Routine Boss8ShotPattern1::Swing(double from, double to) {
  co_await Seconds(PreFireTime + _TimeAppear);
  for (double time = 0; time < _RotateTime; time += Time::Delta) {
    TurnSides(from + (to - from) * time / _RotateTime);
    co_await Seconds(0);
  }
  // The last step of the loop falls short of the full time, so the final angle is set here.
  TurnSides(to);
}

void Boss8ShotPattern1::TurnSides(double angle) {
  // Beam 0 keeps its angle. The bound copes with a list of fewer than three and ignores what comes
  // after the third.
  for (size_t side = 1; side < std::min<size_t>(Lasers.size(), 3); ++side)
    if (Lasers[side]) Lasers[side]->GetObject()->SetLocalAngle(side == 1 ? angle : -angle);
}

void SPHalloweenWeapon2::OnPreFireDone() {
  PhasedBeams::OnPreFireDone();
  const int side = PlayerPosition().x < Position().x ? 1 : 2;
  // State 1 is for a ship to the left, 2 for any other place, and 3 replaces either by chance.
  // StopBeams goes back to 0.
  if (_HeadAnimator) _HeadAnimator->SetInteger("state", RandomInt(0, 2) == 1 ? 3 : side);
}

void SPHalloweenWeapon2::StopBeams() {
  PhasedBeams::StopBeams();
  if (_HeadAnimator) _HeadAnimator->SetInteger("state", 0);
}

void Boss4Gun1Damage::TriggerStayed(Trigger& other) {
  if (other.GetObject()->Tag() != "PlayerParticleBody") return;
  if (FighterBody* ship = other.Get<FighterBody>()) ship->OnHit(_Damage, other.Position());
}

void Boss4ShotPattern3::Reset() {
  Stop();
  if (MainPart* gun = GetWeapon()) gun->AddDestroyEvent([this] { Stop(); });
}

void Boss4ShotPattern3::Stop() {
  if (_BulletParticle) _BulletParticle->SetActive(false);
}

Routine Boss4ShotPattern3::OnShoot() {
  OnStartShoot();
  if (_BulletParticle) {
    // The damage is handed over before the stream is switched on, so that its first touch already
    // counts with it.
    if (auto* stream = _BulletParticle->GetInChildren<Boss4Gun1Damage>()) stream->SetDamage(GetDamage());
    _BulletParticle->SetActive(true);
  }
  co_await Seconds(_TimeAttack);
  Stop();
  OnShotDone();
}

void LaserBoss20::Created() {
  UpdatePoint();
  for (size_t i = 1; i < Points.size(); ++i) Points[i]->SetPosition({Points[i]->Position().x, -4.0 * double(i)});
  StopAll();
}

void LaserBoss20::FirstFrame() { damage = GetDamage() * (_DamagePercent / 100); }

void LaserBoss20::EachFrame() {
  UpdatePoint();
  if (!IsRaycast) return;
  // Each stretch between two neighbouring points gets its own ray, in every frame while the beam
  // burns.
  for (size_t i = 1; i < Points.size(); ++i) CheckRaycast(Points[i - 1]->Position(), Points[i]->Position());
}

void LaserBoss20::SetPoints() {
  // Corner 2, for example, lies at 1 - 8 = -7, moved up or down by at most 2.
  for (size_t i = 1; i < Points.size(); ++i)
    Points[i]->SetLocalPosition({Points[i]->LocalPosition().x, 1 - 4.0 * double(i) + RandomInt(-2, 2)});
}

// They stay at the edges when the boss moves.
void LaserBoss20::UpdatePoint() {
  const double edge = Camera::Size().x / 2;
  for (size_t i = 1; i < Points.size(); ++i) {
    // On a screen 10 wide around x = 0, a left laser has its corners at 5, -5 and 5.5; otherwise
    // the sides are swapped. The third lies past the edge, so the beam runs out of view there.
    const double side = (i % 2 == 1) == IsLeftLaser ? 1 : -1;
    Points[i]->SetPosition({Camera::Position().x + side * (i == 3 ? edge + 0.5 : edge), Points[i]->Position().y});
  }
  if (!lineRenderer) return;
  lineRenderer->IsInWorldSpace = true;
  lineRenderer->Points.clear();
  for (const Ref<Object>& point : Points) lineRenderer->Points.push_back(point->Position());
}

void LaserBoss20::CheckRaycast(Vec2 start, Vec2 end) {
  const RayHit hit = CastRay(start, end - start, Vec2::Distance(start, end), TargetLayer);
  if (IngameObject* ship = hit ? PlayerOf(*hit.trigger) : nullptr) ship->OnHit(damage, hit.point, "");
}

Routine LaserBoss20::ShootCoroutine() {
  OnStartShoot();
  SetPoints();
  if (_FireEffect) _FireEffect->Play();
  Show("PreFire", 0.08, false);
  co_await Seconds(_PrefireTime);
  Show("Fire", 0.7, true);
  co_await Seconds(_ShootTime);
  Show("StopFire", 0, false);
  co_await Seconds(0.2);
  if (_FireEffect) _FireEffect->Stop();
  OnShotDone();
}

void LaserBoss20::Show(const char* clip, double width, bool isBurning) {
  IsRaycast = isBurning;
  if (lineRenderer) lineRenderer->Width = width;
  if (animator) animator->SetTrigger(clip);
}

void LaserBoss20::StopAll() {
  // This comes first, so that no waiting step of a shot lights the beam again.
  StopRoutines();
  Show("StopFire", 0, false);
  if (_FireEffect) _FireEffect->Stop();
}
