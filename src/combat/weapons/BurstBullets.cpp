/*
 * Lets a bullet fly for a while and then burst into fragments taken from a pool.
 * SetupBulletExplode draws the fuse, OnRunning counts it down, and OnFuseEnd starts a routine that
 * spreads the fragments over time and closes with Execute. DescribeFragments must run before the
 * first fragment is made, because each one is loaded from m_Fragments. Bullet_8 repeats the spread
 * in salvos, while Bullet_29 leaves the countdown unused and bursts in Execute2.
 */
#include "combat/weapons/BurstBullets.h"

#include "combat/weapons/PaintFigure.h"
#include "combat/weapons/ShootPattern.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"

REGISTER(BulletExplode)
REGISTER(Bullet_8)
REGISTER(Bullet_29)

using enum BulletExplodeType;

void BulletExplode::InitBullet(const BigNumber& damage, double speed, double maxSpeed, double minSpeed, double accel,
                               double accelTurn, BulletType type, ::IngameType targetType,
                               const std::string& spriteName, int side, int criticalChance, int criticalDamage) {
  Bullet::InitBullet(damage, speed, maxSpeed, minSpeed, accel, accelTurn, type, targetType, spriteName, side,
                     criticalChance, criticalDamage);
  if (_BaseParticle) _BaseParticle->Play();
}

void BulletExplode::Reset() {
  Bullet::Reset();
  // 0 means no fuse, so a reused bullet does not burst from its last flight.
  _CountdownTime = 0;
  if (_BaseParticle) _BaseParticle->Stop();
}

void BulletExplode::SetColor(Color color) {
  if (_BaseParticle) _BaseParticle->Tint = color;
}

void BulletExplode::SetupBulletExplode(const Burst& burst) {
  m_Burst = burst;
  spiralWayIndex = 0;
  // With longestFuse left at 0 both bounds equal fuse, which makes the time fixed; 0.3 and 0.75
  // draw a time between them.
  _CountdownTime = RandomFloat(burst.fuse, std::max(burst.fuse, burst.longestFuse));
}

void BulletExplode::OnRunning() {
  Bullet::OnRunning();
  // The base step may have ended the bullet, and a spent fuse must not call OnFuseEnd again.
  if (!IsActive() || _CountdownTime <= 0) return;
  _CountdownTime -= Time::Delta;
  if (_CountdownTime <= 0) OnFuseEnd();
}

void BulletExplode::OnFuseEnd() {
  // All three, since UpdateSpeed would otherwise lift the speed back to the minimum.
  m_Speed = m_MinSpeed = m_MaxSpeed = 0;
  if (_BaseParticle) _BaseParticle->Stop();
  Start(Explode());
}

Routine BulletExplode::Explode() {
  // Waits for the whole spread, so the shell ends only after its last fragment is out.
  co_await Spread(Position());
  Execute();
}

Routine BulletExplode::Spread(Vec2 at) {
  const auto type = m_Burst.type;
  DescribeFragments();
  if (type == PaintExplode) co_return co_await Paint(at);
  for (int i = 0; i < m_Burst.amount; ++i) {
    // A full round of ways is followed by a pause. With 8 ways and 18 fragments the rounds are 8,
    // 8 and 2, and the next salvo goes on at way 2.
    if (type == SpiralMultiExplode && spiralWayIndex >= std::max(m_Burst.ways, 1)) {
      spiralWayIndex = 0;
      if (m_Burst.delay > 0) co_await Seconds(m_Burst.delay);
    }
    if (!Throw(at, i)) break;
    ++spiralWayIndex;
    if (type == RandomExplode) co_await Seconds(0.02);
  }
  if (type == CircleExplode) co_await NextFrame();
}

double BulletExplode::AngleOf(int fragment) const {
  const int ways = std::max(m_Burst.ways, 1);
  switch (m_Burst.type) {
    // The division of whole numbers counts finished rounds: with 8 ways and a shift of -5,
    // fragment 9 is on way 1 of round 1 and flies at 45 - 5 = 40 degrees.
    case SpiralMultiExplode: return 360.0 / ways * spiralWayIndex + m_Burst.shiftAngle * (fragment / ways);
    case CircleExplode: return m_StartAngle + 360.0 / m_Burst.amount * fragment;
    default: return RandomFloat(-360, 360);
  }
}

Routine BulletExplode::Paint(Vec2 at) {
  constexpr double kCentre = 180, kStep = 2, kNextLine = 0.075;
  const PaintFigure figure(m_Burst.figure.Text());
  const double start = figure.StartAngle(kCentre, kStep);
  for (const std::string& row : figure.Rows()) {
    if (&row != &figure.Rows().front()) co_await Seconds(kNextLine);
    // A column keeps its angle in every row, so the rows follow each other as lines of the figure;
    // a cell without a star leaves a gap.
    for (size_t column = 0; column < row.size(); ++column) {
      Bullet* fragment = row[column] == '*' ? Fragment(at) : nullptr;
      if (fragment) fragment->OnPaintSetup(start + kStep * double(column));
    }
  }
}

void BulletExplode::DescribeFragments() {
  m_StartAngle = RandomInt(0, 360);
  m_Fragments = m_BulletInfo ? *m_BulletInfo : BulletInfo();
  m_Fragments.bulletSpriteName = m_Burst.sprite;
  // Without a rate the fragments keep the shell's own numbers and only the picture changes.
  if (m_Burst.damageRate <= 0) return;
  m_Fragments.bulletSpeed = float(m_Burst.speed);
  m_Fragments.bulletMinSpeed = float(m_Burst.minSpeed);
  m_Fragments.bulletMaxSpeed = float(m_Burst.maxSpeed);
  m_Fragments.bulletAccel = float(m_Burst.accel);
  m_Fragments.bulletAccelTurn = 0;
}

Bullet* BulletExplode::Fragment(Vec2 at) {
  Bullet* fragment = Bullet::Take(m_Burst.pool.Text(), at);
  if (!fragment) return nullptr;
  fragment->Load(m_Fragments, m_Burst.damageRate > 0 ? m_Damage * m_Burst.damageRate : m_Damage);
  fragment->FollowCamera(true);
  return fragment;
}

bool BulletExplode::Throw(Vec2 at, int index) {
  Bullet* fragment = Fragment(at);
  if (fragment) fragment->FireTowardTarget(at + FireDirection(AngleOf(index)));
  return fragment;
}

void Bullet_8::InitBullet(const BigNumber& damage, double speed, double maxSpeed, double minSpeed, double accel,
                          double accelTurn, BulletType type, ::IngameType targetType, const std::string& spriteName,
                          int side, int criticalChance, int criticalDamage) {
  BulletExplode::InitBullet(damage, speed, maxSpeed, minSpeed, accel, accelTurn, type, targetType, spriteName, side,
                            criticalChance, criticalDamage);
  SetupBulletExplode({.type = SpiralMultiExplode,
                      .amount = _bulletNum,
                      .sprite = spriteName,
                      .fuse = 0.3,
                      .longestFuse = 0.75,
                      .ways = _SpiralWayNum,
                      .shiftAngle = _ShiftAngle,
                      .delay = _BetweenDelay});
}

void Bullet_8::Reset() {
  BulletExplode::Reset();
  if (m_CoreParticle) m_CoreParticle->SetActive(true);
}

void Bullet_8::OnFuseEnd() {
  if (m_CoreParticle) m_CoreParticle->SetActive(false);
  Start(Shoot());
}

Routine Bullet_8::Shoot() {
  const Vec2 from = Position(); // the star flies on
  for (int salvo = 0; salvo < std::max(_totalWay, 1); ++salvo) {
    co_await Spread(from);
    // Also waits after the last salvo, before the star ends.
    co_await Seconds(m_FireRate);
  }
  Execute();
}

void Bullet_29::SetupBulletExplode(const Burst& burst) {
  m_Burst = burst;
  // Execute2 throws without Spread, which alone advances the way of a spiral and paints figures,
  // so types other than the ring become random.
  if (burst.type != CircleExplode) m_Burst.type = RandomExplode;
  m_LifeTime2 = 0;
  m_MaxLifeTime2 = RandomFloat(burst.fuse, std::max(burst.fuse, burst.longestFuse));
}

void Bullet_29::EachFrame() {
  BulletExplode::EachFrame();
  if (!IsActive()) return;
  m_LifeTime2 += Time::Delta;
  if (m_LifeTime2 > m_MaxLifeTime2) Execute2();
}

void Bullet_29::Execute2() {
  if (!IsOutCamera()) {
    DescribeFragments();
    // Taken from the copy that DescribeFragments has just rebuilt, so the loss does not add up.
    m_Fragments.bulletMaxSpeed -= 1;
    // Throws all fragments in one frame, as the shell ends right after, and stops at the first one
    // that the pool cannot give.
    for (int i = 0; i < m_Burst.amount && Throw(Position(), i);) ++i;
  }
  BulletExplode::Execute2();
}
