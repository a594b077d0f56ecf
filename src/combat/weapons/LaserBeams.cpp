/*
 * Runs the beams that hurt the ship and, apart from them, the look of the player's own beam.
 * LaserShotPartern warns with PreFire, passes the damage on and fires in Shoot, and ends in
 * StopFire. Its EnemyLaserDamage beams cast a ray between two points in each frame while they
 * burn, whereas LaserTakeDamage relies on its trigger. LaserController does no damage: it sets the
 * line, the muzzle light and the hit point from the places and widths it is given, in colours that
 * follow the main part's milestone.
 */
#include "combat/weapons/LaserBeams.h"

#include "combat/player/Fighter.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "data/PartType.h"
#include "engine/Animator.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"

REGISTER(Beam)
REGISTER(EnemyLaserDamage)
REGISTER(LaserTakeDamage)
REGISTER(LaserDamage)
REGISTER(BeamPattern)
REGISTER(LaserShotPartern)
REGISTER(LaserAnim)
REGISTER(LaserAnimTex)
REGISTER(LaserStart)
REGISTER(LaserImpact)
REGISTER(LaserController)

namespace {

Color BeamColor() { return GameData::GetBulletColor(MyMachines().GetCurrentPartMilestone(PartType::MAIN)); }

// Reads the old fade at an age from 0 to 1, with the colours spread evenly over the life. With
// three colours, age 0.25 gives place 0.5, halfway between the first and the second. At age 1 the
// next index is held at the last colour. Without colours the fade is a straight line from 1 to 0.
float AlphaAt(const Particles& particles, double age) {
  const std::vector<Color>& colors = particles.Colors;
  if (colors.empty()) return float(1 - age);
  const double place = age * double(colors.size() - 1);
  const size_t i = size_t(place), next = std::min(i + 1, colors.size() - 1);
  return Color::Lerp(colors[i], colors[next], float(place - double(i))).a;
}

// New colours over the particles' life, which fade as before.
void Paint(const Ref<Particles>& particles, std::vector<Color> colors) {
  if (!particles) return;
  // Needs at least two colours, as the last index is the divisor. The old colours are read
  // throughout the loop, so they are replaced only after it.
  for (size_t i = 0; i < colors.size(); ++i) colors[i].a = AlphaAt(*particles, double(i) / double(colors.size() - 1));
  particles->Colors = std::move(colors);
}

}

void EnemyLaserDamage::Enabled() {
  if (IsChangeTex) m_Changing = Every(0.1, 0.04, [this] { ChangeTexture(); });
  if (EndPointTmp) EndPointTmp->SetActive(false);
}

void EnemyLaserDamage::Disabled() {
  Cancel(m_Changing);
  IsRaycast = false;
}

void EnemyLaserDamage::ChangeTexture() {
  // Also keeps the remainder below from dividing by zero.
  if (images.empty()) return;
  index = (index + 1) % images.size();
  if (line) line->Image = images[index];
}

// The line is shown but no ray is cast, so the warning does not hurt.
void EnemyLaserDamage::PreFire() {
  if (animator) animator->SetTrigger("PreFire");
  IsRaycast = false;
  if (EndPointTmp) EndPointTmp->SetActive(true);
}

void EnemyLaserDamage::Fire() {
  IsRaycast = true;
  if (animator) animator->SetTrigger("Fire");
}

void EnemyLaserDamage::StopFire() {
  if (animator) animator->SetTrigger("StopFire");
  // Cleared before the early return, so the beam stops hurting even when its end points are gone.
  IsRaycast = false;
  if (!EndPointTmp || !EndPoint) return; // the tree is being taken down
  EndPointTmp->SetPosition(EndPoint->Position());
  Draw();
}

void EnemyLaserDamage::EachFrame() {
  // Comes before Draw, because HitTest moves the end point that Draw reads.
  if (IsRaycast) HitTest();
  Draw();
}

// The ray is as long as the way from StartPoint to EndPoint. The drawn beam is cut short only by
// the player, and only if IsUpdatePointByPlayer is set; otherwise it runs its full length, though
// the ship is still hit. The full damage is dealt in each frame of contact.
void EnemyLaserDamage::HitTest() {
  const Vec2 start = StartPoint->Position(), way = EndPoint->Position() - start;
  const RayHit hit = CastRay(start, way, way.Length(), TargetLayer);
  IngameObject* player = hit ? PlayerOf(*hit.trigger) : nullptr;
  EndPointTmp->SetPosition(player && IsUpdatePointByPlayer ? hit.point : EndPoint->Position());
  if (player) player->OnHit(damage, hit.point, "");
}

void EnemyLaserDamage::Draw() {
  if (!line) return;
  // Both points are places in the world, not relative to the line.
  line->IsInWorldSpace = true;
  line->Points.assign({StartPoint->Position(), EndPointTmp->Position()});
}

void LaserTakeDamage::Created() {
  _Collider2D = Get<Trigger>();
  _LineRenderer = Get<Line>();
  // Works through the trigger and the line, so both must be looked up first.
  StopFire(); // until its first shot
}

void LaserTakeDamage::Show(bool isBurning, double width) {
  if (_Collider2D) _Collider2D->SetEnabled(isBurning);
  if (_LineRenderer) _LineRenderer->Width = _LineRenderer->EndWidth = width;
}

void LaserTakeDamage::TriggerStayed(Trigger& other) {
  if (IngameObject* player = PlayerOf(other)) player->OnHit(_LaserDamage, other.Position(), "");
}

void LaserDamage::TriggerEntered(Trigger& other) {
  if (IngameObject* player = PlayerOf(other)) player->OnHit(0, other.Position(), "Laser");
}

// The gun drops its listeners at every life and calls this last.
void BeamPattern::Reset() {
  if (MainPart* gun = GetWeapon()) gun->AddDestroyEvent([this] { StopBeams(); });
}

void LaserShotPartern::PreFire() {
  for (const Ref<EnemyLaserDamage>& laser : Lasers) laser->PreFire();
}

void LaserShotPartern::Shoot() {
  OnStartShoot();
  for (const Ref<EnemyLaserDamage>& laser : Lasers) {
    // Set before Fire, so that the first ray already carries this shot's damage.
    laser->SetDamage(GetDamage());
    laser->Fire();
  }
}

// Reports the shot as done and then stops the beams. Disabling the pattern or losing the gun goes
// straight to StopBeams, which makes no such report.
void LaserShotPartern::StopFire() {
  OnShotDone();
  StopBeams();
}

void LaserShotPartern::StopBeams() {
  for (const Ref<EnemyLaserDamage>& laser : Lasers)
    if (laser) laser->StopFire();
}

void LaserAnim::SetupTextures() {
  const Object* ship = AIController::Instance()->FindingPlayer();
  const Fighter* fighter = ship ? ship->Get<Fighter>() : nullptr;
  const int milestone = fighter ? fighter->GetCurrentPartMilestone(PartType::MAIN) : 1;
  // Milestones above 5 share the last drawing: 7 gives "laser_5". Without a fighter it is
  // "laser_1".
  SetTexture(SpriteManager::GetLaserTextureByName("laser_" + std::to_string(std::min(milestone, 5))));
}

void LaserAnim::SetTexture(Picture picture) {
  constexpr double kScrollSpeed = 8;
  if (!m_LineRenderer) return;
  m_LineRenderer->Image = picture;
  m_LineRenderer->ScrollSpeed = kScrollSpeed;
}

void LaserAnim::OnPanting() {
  if (!m_LineRenderer) return;
  // The sine runs from -1 to 1, so minScale is the middle of the swing. With 2.5 and 2.6 the width
  // moves between 2.4 and 2.6, about five times a second at a speed of 30.
  const double width = minScale + std::sin(Time::Now * pantingSpeed) * (maxScale - minScale);
  m_LineRenderer->Width = m_LineRenderer->EndWidth = width;
}

void LaserAnimTex::EachFrame() {
  m_CurrentRateTime += Time::Delta;
  if (m_CurrentRateTime < m_ChangeRate || m_LaserTextures.empty()) return;
  // Starts from zero and drops what ran over, so a drawing lasts whole frames: at 0.02 a frame and
  // a rate of 0.05, three frames or 0.06.
  m_CurrentRateTime = 0;
  if (m_LineRenderer) m_LineRenderer->Image = m_LaserTextures[m_IndexLaserTex];
  m_IndexLaserTex = (m_IndexLaserTex + 1) % m_LaserTextures.size();
}

// The position in a list sets when the colour arrives. The five entries of m_MainParticle reach it
// after a quarter of the life, while the three of m_OffShoot hold the first colour until halfway.
void LaserStart::Setup() {
  const Color white, color = BeamColor();
  Paint(m_Ring, {white, color});
  Paint(m_Particles, {white, color});
  Paint(m_OffShoot, {white, white, color});
  Paint(m_MainParticle, {white, color, color, color, color});
  if (m_MainParticle) m_MainParticle->Play();
}

void LaserStart::PlayStartEffect() {
  for (Particles* particles : GetObject()->GetAllInChildren<Particles>()) particles->Play();
}

void LaserStart::StopStartEffect() {
  for (Particles* particles : GetObject()->GetAllInChildren<Particles>()) particles->Stop();
}

void LaserImpact::Setup() {
  if (m_GlowParticle) m_GlowParticle->Tint = BeamColor();
}

void LaserController::Created() {
  SetSortLayerName("Bullet");
  if (!m_LaserHitPoints.empty()) m_CurrentLaserHitPoint = m_LaserHitPoints.front();
}

void LaserController::EachFrame() {
  // The line gets local places, but the hit point needs the one in the world.
  if (IsUpdatingPoint) SetPosition(m_StartPoint->LocalPosition(), m_EndPoint->LocalPosition(), m_EndPoint->Position());
  if (!IsAppearingLaser) return;
  // m_AppearDuration is the time for one unit of width, not for the whole growth: from 0 to 1.7 at
  // 0.5 a unit takes 0.85 seconds.
  m_CurrentSize = std::min(m_CurrentSize + Time::Delta / m_AppearDuration, m_MaxSize);
  IsAppearingLaser = m_CurrentSize < m_MaxSize;
  SetSize(m_CurrentSize);
}

void LaserController::SetupLaserImage() {
  if (m_LaserStart) m_LaserStart->Setup();
  if (m_LaserAnim) m_LaserAnim->SetupTextures();
  if (!m_CurrentLaserHitPoint) return;
  if (LaserImpact* impact = m_CurrentLaserHitPoint->Get<LaserImpact>()) impact->Setup();
  // A random share of the beam's colour, so the tint differs from one setup to the next.
  m_CurrentLaserHitPoint->Tint = Color::Lerp({}, BeamColor(), float(RandomFloat(0, 1)));
}

void LaserController::SetActiveHitPoint(bool isShown) {
  if (m_CurrentLaserHitPoint) m_CurrentLaserHitPoint->SetActive(isShown);
}

void LaserController::SetPosition(Vec2 start, Vec2 end, Vec2 impact) {
  if (m_LineRenderer) m_LineRenderer->Points.assign({start, end});
  if (m_CurrentLaserHitPoint) m_CurrentLaserHitPoint->SetPosition(impact);
}

void LaserController::SetSize(double size) {
  if (m_LineRenderer) m_LineRenderer->Width = m_LineRenderer->EndWidth = size;
  if (m_LaserHitPoints.empty()) return;
  // Up to a width of 1 the first point is used, above it the third, or the last if there are
  // fewer. With two points a width of 1.7 shows the second.
  const size_t used = size > 1 ? std::min<size_t>(2, m_LaserHitPoints.size() - 1) : 0;
  // The chosen point is switched on even at width 0, so a call to SetActiveHitPoint that hides it
  // must come after SetSize.
  for (size_t i = 0; i < m_LaserHitPoints.size(); ++i)
    if (m_LaserHitPoints[i]) m_LaserHitPoints[i]->SetActive(i == used);
  m_CurrentLaserHitPoint = m_LaserHitPoints[used];
}

// Puts the order back to -1, so SetSortOrder has to come later.
void LaserController::SetSortLayerName(const std::string& layer) {
  if (m_LineRenderer) m_LineRenderer->SetSorting(layer, -1);
}

void LaserController::SetSortOrder(int order) {
  if (m_LineRenderer) m_LineRenderer->SetSorting(m_LineRenderer->SortingLayer, order);
}

void LaserController::PlayPreCharge() {
  if (m_LaserStart) m_LaserStart->PlayStartEffect();
}

void LaserController::StopPreCharge() {
  if (m_LaserStart) m_LaserStart->StopStartEffect();
}

// Sets the starting width; EachFrame then widens the beam until m_MaxSize.
void LaserController::PlayLaser() {
  IsAppearingLaser = true;
  m_CurrentSize = m_MinSize;
  SetSize(m_MinSize);
}

void LaserController::StopLaser() {
  // Without this the next frame would go on growing the beam and undo the width of 0.
  IsAppearingLaser = false;
  m_CurrentSize = m_MaxSize;
  SetSize(0);
}
