/*
 * Runs each laser as two separate rays from the gun: the shoot pattern casts one to deal damage,
 * and GunBeam casts one to place the end of the drawn beam. A weapon's OnInit sets up the beam
 * first, because the layer mask chosen there by the owner's type is then handed to the pattern.
 * After that OnRunning aims the beam again on each call, and StopFire hides it. The two rays agree
 * only as long as both use the same mask and length.
 */
#include "combat/player/ShipLasers.h"

#include "combat/entities/CameraController.h"
#include "combat/entities/Character.h"
#include "combat/weapons/Effect.h"
#include "combat/weapons/LaserBeams.h"
#include "core/SoundManager.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"

REGISTER(SPMainShipShoot3)
REGISTER(SPSatellite_3)
REGISTER(SPSubShip6LaserShoot)
REGISTER(WeaponMainShip3)
REGISTER(WeaponSubShip6_2)
REGISTER(WeaponSatellite3)

namespace {

constexpr double kLength = 50, kSpecialSeconds = 0.5;
constexpr int kWallLayer = 10;
constexpr uint32_t kShips = 1 << 8, kEnemies = 1 << 9, kWalls = 1 << kWallLayer;

// In single precision, as the levels are balanced: the fourth gives 209.
int SpecialPercent(int level) { return int((float(level - 1) * 0.2f + 1.5f) * 100); }
constexpr SPMainShipShoot::Row kRow3{{}, 0, &SpecialPercent};

}

SPMainShipShoot3::SPMainShipShoot3() : SPMainShipShoot(kRow3) {}

// Passing true restarts the half second rather than adding to it. Passing false changes nothing: a
// running special phase ends by time or by Reset.
void SPMainShipShoot3::SetSpecialShoot(bool isSpecial) {
  if (isSpecial) m_SpecialTime = kSpecialSeconds;
}

// The flag is set before the time is taken off, so it stays true through the frame in which the
// time runs out. Shoot goes by the time itself.
void SPMainShipShoot3::EachFrame() {
  IsSpecialShoot = m_SpecialTime > 0;
  if (IsSpecialShoot) m_SpecialTime -= Time::Delta;
}

BigNumber SPMainShipShoot3::GetSpecialDamage() { return GetDamage() * m_SpecialShootPerDamage / 100; }

void SPMainShipShoot3::Shoot() { m_SpecialTime > 0 ? LaserSpecialFire(GetSpecialDamage()) : LaserFire(); }

void SPMainShipShoot3::LaserFire() {
  SoundManager::PlayLaser(Position());
  if (const RayHit hit = CastRay(Position(), GetFireDirection(), kLength, m_LaserMaskLayer)) Strike(hit, GetDamage());
}

void SPMainShipShoot3::LaserSpecialFire(const BigNumber& damage) {
  CastRayAll(Position(), GetFireDirection(), kLength, m_LaserMaskLayer, m_Hits);
  for (const RayHit& hit : m_Hits) {
    // The place is read before the strike, which may remove the target. An earlier strike in this
    // loop may also have switched off a later trigger, so each is asked whether it is still
    // active.
    const Vec2 place = hit.trigger->Position();
    if (hit.trigger->IsActive() && Strike(hit, damage)) Effect::Put("EffectSpark2", place, 1);
  }
}

// A living IngameObject takes the hit at the point the ray met. Anything else, a dead one
// included, is tried as an ITakenDamage and gets the gun's position instead. With neither, the
// result is false and the special shot puts no spark there.
bool SPMainShipShoot3::Strike(const RayHit& hit, const BigNumber& damage) {
  IngameObject* target = hit.trigger->Get<IngameObject>();
  if (target && !target->IsDead()) {
    target->OnHit(damage, hit.point, "");
  } else if (ITakenDamage* receiver = hit.trigger->Get<ITakenDamage>()) {
    receiver->OnHit(damage, Position(), "");
  } else {
    return false;
  }
  return true;
}

bool SPSatellite_3::Strike(const RayHit& hit, const BigNumber& damage) {
  // The first hit may destroy the trigger, so a Ref is kept and tested again before the share is
  // taken. A share of 0 or less adds no second hit.
  const Ref<Trigger> struck = hit.trigger;
  if (!SPMainShipShoot3::Strike(hit, damage)) return false;
  const double share = GetWeapon()->Value1();
  if (ITakenDamage* receiver = share > 0 && struck ? struck->Get<ITakenDamage>() : nullptr)
    receiver->OnHit(share, struck->Position(), "maxHP");
  return true;
}

void SPSubShip6LaserShoot::Shoot() {
  OnStartShoot();
  m_BeamTime = 2.7;
  m_FireTime = 0.05;
}

void SPSubShip6LaserShoot::EachFrame() {
  if (m_BeamTime <= 0) return;
  m_BeamTime -= Time::Delta;
  m_FireTime -= Time::Delta;
  // A frame brings at most one strike. Adding 0.05 instead of setting it carries the remainder
  // over, so a full beam strikes about 2.7 / 0.05 = 54 times.
  if (m_FireTime <= 0) {
    m_FireTime += 0.05;
    LaserSpecialFire(GetDamage());
  }
  // A beam cut short by StopShot or Reset leaves at the top of the method and does not get here.
  if (m_BeamTime <= 0) OnShotDone();
}

// Walls are in the mask, but an IngameObject on the wall layer is refused here, so it takes no
// damage and shows no spark.
bool SPSubShip6LaserShoot::Strike(const RayHit& hit, const BigNumber& damage) {
  const IngameObject* target = hit.trigger->Get<IngameObject>();
  return !(target && target->GetObject()->Layer() == kWallLayer) && SPMainShipShoot3::Strike(hit, damage);
}

// An enemy's beam keeps piercedLayers as it was, and an owner of another type keeps both masks,
// which start with all layers set. The beam is shown at the end, so a caller that wants it hidden
// must hide it afterwards.
void GunBeam::SetUp(const Character& owner) {
  switch (owner.IngameType()) {
    case IngameType::ALLIANCE:
    case IngameType::MAIN_FIGHTER:
    case IngameType::SATELLITE:
    case IngameType::PET:
      layers = kEnemies | kWalls;
      piercedLayers = kWalls;
      break;
    case IngameType::ENEMY: layers = kShips | kWalls; break;
    default: break;
  }
  if (controller) {
    controller->SetupLaserImage();
    controller->SetSortLayerName("PlayerBullet");
    controller->SetSize(0.5);
  }
  Show(true);
}

void GunBeam::Show(bool isShown) const {
  if (controller) controller->SetActive(isShown);
}

void GunBeam::SetSize(double size) const {
  if (controller) controller->SetSize(size);
}

void GunBeam::Aim(MainPart& gun, bool isPiercing) const {
  if (!controller) return;
  const RayHit hit = CastRay(gun.Position(), gun.GetFireDirection(), kLength, isPiercing ? piercedLayers : layers);
  // With nothing in reach the beam keeps its last end. Otherwise the end is passed both in the
  // controller's own space and in the world's, and the camera's border gets no hit point.
  if (!hit) return;
  controller->SetPosition({}, controller->GetObject()->ToLocal(hit.point), hit.point);
  controller->SetActiveHitPoint(!CameraController::IsBorder(*hit.trigger->GetObject()));
}

void WeaponMainShip3::OnInit() {
  WeaponMainShip::OnInit();
  m_Beam.SetUp(*m_Owner);
  if (auto* pattern = dynamic_cast<SPMainShipShoot3*>(m_ShootPattern.Get())) pattern->SetLayerMask(m_Beam.layers);
}

void WeaponMainShip3::ChangePart(int id, int level, int rank, double value1, double value2) {
  WeaponMainShip::ChangePart(id, level, rank, value1, value2);
  // Setting up again also brings the size back to 0.5 and shows the beam.
  m_Beam.SetUp(*m_Owner);
}

void WeaponMainShip3::OnRunning() {
  WeaponMainShip::OnRunning();
  const SPMainShipShoot* pattern = GetMainShipSP();
  m_Beam.Aim(*this, pattern && pattern->IsSpecial());
}

void WeaponMainShip3::StopFire() {
  WeaponMainShip::StopFire();
  m_Beam.Show(false);
}

void WeaponMainShip3::ResumeFire() {
  WeaponMainShip::ResumeFire();
  m_Beam.Show(true);
}

void WeaponSubShip6_2::OnInit() {
  m_Beam.SetUp(*m_Owner);
  // SetUp has just shown the beam; from here on the pattern's start and done callbacks open and
  // close it.
  m_Beam.Show(false);
  auto* pattern = dynamic_cast<SPSubShip6LaserShoot*>(m_ShootPattern.Get());
  if (!pattern) return;
  pattern->SetLayerMask(m_Beam.layers);
  pattern->AddStartShootCallback([this] { m_Beam.Show(true); });
  pattern->AddShotDoneCallback([this] { m_Beam.Show(false); });
}

void WeaponSubShip6_2::OnRunning() {
  WeaponSubShip::OnRunning();
  // The pattern strikes everything along the ray, so enemies must not shorten the drawn beam.
  m_Beam.Aim(*this, true);
}

void WeaponSubShip6_2::StopFire() {
  WeaponSubShip::StopFire();
  // Hidden directly, since a shot that is cut short does not reach the done callback.
  m_Beam.Show(false);
}

void WeaponSatellite3::OnInit() {
  m_Beam.SetUp(*m_Owner);
  if (auto* pattern = dynamic_cast<SPSatellite_3*>(m_ShootPattern.Get())) pattern->SetLayerMask(m_Beam.layers);
}

void WeaponSatellite3::OnRunning() {
  MainPart::OnRunning();
  // A missing pattern, or one of another type, counts as an ordinary shot, so the beam ends at the
  // first thing in its layers.
  const auto* pattern = dynamic_cast<const SPSatellite_3*>(m_ShootPattern.Get());
  m_Beam.Aim(*this, pattern && pattern->IsSpecial());
}

void WeaponSatellite3::StopFire() {
  MainPart::StopFire();
  m_Beam.Show(false);
}

void WeaponSatellite3::ResumeFire() {
  MainPart::ResumeFire();
  m_Beam.Show(true);
}
