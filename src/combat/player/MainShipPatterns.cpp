/*
 * Turns one shot of a main gun into bullets: a pattern takes the number from the booster level,
 * emits them in a row, cone, fan, formation or swarm, and reports the end through OnShotDone. The
 * tables at the top hold what differs between guns; patterns keep references to them, so the
 * tables must outlive the patterns. ConfigBullet sets a bullet's share of the damage and its look.
 * Some shots spread over several frames and can overlap, so shared state such as the special flag
 * may change between two bullets. When emit yields no bullet a volley may be cut short, but the
 * shot is still reported as done.
 */
#include "combat/player/MainShipPatterns.h"

#include <numeric>
#include <span>

#include "combat/entities/Character.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/player/Fighter.h"
#include "combat/player/ShipImages.h"
#include "core/Utilss.h"
#include "data/BulletInfo.h"
#include "data/SkillInfo.h"
#include "engine/Random.h"
#include "engine/Register.h"

REGISTER(SPMainShipShoot)
REGISTER(SPMainShipShoot1)
REGISTER(SPMainShipShoot2)
REGISTER(SPMainShipShoot4)
REGISTER(SPMainShipShoot5)
REGISTER(SPMainShipShoot6)
REGISTER(FormationShoot)
REGISTER(SPMainShipShoot3_2)
REGISTER(SPMainShipShoot7)
REGISTER(SPMainShipShoot8)
REGISTER(MuzzleShoot)
REGISTER(SPMainShipShoot101)
REGISTER(SPMainShipShoot102)
REGISTER(SwarmShoot)
REGISTER(SPMainShipShoot101_2)
REGISTER(SPMainShipShoot102_2)
REGISTER(SPMainShipShoot7_2)
REGISTER(SPMainShipShoot8_2)
REGISTER(SPMainShipShoot8_3)

namespace {

using Volleys = SPMainShipShoot::Row;

// 50 percent at level 1, 106 at level 5.
constexpr int Rising(int level) { return 50 + 14 * (level - 1); }
// The list runs from booster 0 to 10: booster 4 gives four bullets here, while 11 or a negative
// one gives the seven after the list.
constexpr Volleys kRow1{{2, 3, 3, 4, 4, 5, 5, 6, 6, 6, 7}, 7, &Rising};
constexpr Volleys kRow2{{3, 3, 4, 4, 5, 6, 7, 8, 8, 8, 8}, 8, &Rising};
constexpr Volleys kRow3_2{{4, 4, 4, 4, 6, 6, 6, 6, 6, 6, 6}, 6};
constexpr Volleys kRow4{{2, 3, 3, 3, 4, 4, 4, 5, 5, 6, 6}, 6, [](int level) { return 25 * level + 75; }};
constexpr Volleys kRow5{{1, 2, 2, 3, 3, 4, 4, 5, 5, 6, 6}, 6, [](int level) { return 10 * level + 40; }};
constexpr Volleys kRow6{{2, 3, 3, 5, 5, 7, 7, 9, 9, 9, 11}, 11};
constexpr Volleys kRow7{{2, 2, 4, 4, 6, 6, 6, 6, 6, 8, 8}, 8};
constexpr Volleys kRow8{{2, 2, 2, 3, 4, 5, 6, 7, 7, 7, 7}, 7};
constexpr Volleys kRow101{{2, 3, 3, 4, 4, 5, 5, 6, 6, 8, 9}, 9};
constexpr Volleys kRow102{{2, 2, 4, 4, 4, 6, 6, 6, 6, 6, 6}, 9};
// SPMainShipShoot102_2 fires this row too, so a change reaches both guns.
constexpr Volleys kRow7_2{{10, 10, 10, 10, 10, 10, 10, 10, 10, 10, 10}, 10};
constexpr Volleys kRow8_2{{3, 3, 3, 3, 3, 3, 3, 3, 4, 4, 4}, 4};
// Shared with SPMainShipShoot101_2.
constexpr Volleys kRow8_3{{6, 6, 6, 6, 6, 6, 6, 6, 6, 6, 6}, 6};

using Look = FormationShoot::Look;

const Look kLook3_2{{{{-1, 0, 4, 4, 0, -1}, {0, 2, 3, 4, 3, 2}}, {{0, 4, 4, 0}, {0, 3, 4, 3}}, {{0, 0}, {0, 4}}},
                    0.1,
                    0.1,
                    0.8,
                    0.1,
                    ""};
// Formations for eight, six, four and two bullets, which covers each count in kRow7. The first
// step aside is 0, because the bullets are centred on the sum of the steps.
const Look kLook7{{{{-1, 0, 4, 4, 4, 4, 0, -1}, {0, 2, 3, 2, 2, 2, 3, 2}},
                   {{-1, 0, 4, 4, 0, -1}, {0, 2, 3, 2, 3, 2}},
                   {{0, 4, 4, 0}, {0, 3, 2, 3}},
                   {{0, 0}, {0, 2}}},
                  0.1,
                  0.1,
                  0.6,
                  0.07,
                  "bullet_80"};
const Look kLook8{{{{-1, 0, 1, 2, 1, 0, -1}, {0, 2, 2, 2, 2, 2, 2}},
                   {{-1, 0, 1, 1, 0, -1}, {0, 2, 2, 2, 2, 2}},
                   {{0, 1, 2, 1, 0}, {0, 2, 2, 2, 2}},
                   {{0, 1, 1, 0}, {0, 2, 2, 2}},
                   {{0, 2, 0}, {0, 2, 2}},
                   {{0, 0}, {0, 2}},
                   {{0}, {0}}},
                  0.15,
                  0.2,
                  0.5,
                  0.1,
                  "bullet_81_2"};

using Swarm = SwarmShoot::Swarm;

constexpr Swarm kSwarm101_2{1};
// Keeps the usual life and waits a random 0.05 to 0.15 seconds between bullets.
constexpr Swarm kSwarm102_2{0, 0.05, 0.15};
constexpr Swarm kSwarm7_2{2, 0.05};
constexpr Swarm kSwarm8_2{2, 0.05, 0, false};
constexpr Swarm kSwarm8_3{1.25};

constexpr const char* kSpecialEnd = "SpecialExplosionFx";

// Levels 1 to 10 are tier 1, 11 to 20 tier 2, and from 41 on it stays at 5.
int Tier(int level) { return std::min((level - 1) / 10 + 1, 5); }

// The ways of a fan in the order in which they fire. Each shot has its own, because shots overlap.
using Order = std::array<int, 16>;

// Mixes only the first entries, so they hold each way once: five ways may give 3, 0, 4, 1, 2, and
// 5 to 15 follow untouched. There is room for 16 ways.
Order Shuffled(int ways) {
  Order order;
  std::iota(order.begin(), order.end(), 0);
  std::span fired(order.data(), size_t(std::min(ways, int(order.size()))));
  Utilss::Shuffle(fired);
  return order;
}

}

void SPMainShipShoot::SetSpecialShootLevel(int level) {
  if (level == m_SpecialShootLevel) return;
  m_SpecialShootLevel = level;
  // A row without a formula leaves 0 here, but GetShare checks for the formula too and then splits
  // the damage as usual.
  m_SpecialShootPerDamage = m_Row.special ? m_Row.special(m_SpecialShootLevel) : 0;
}

int SPMainShipShoot::CountingBulletAmountByBooster(int booster) {
  return booster >= 0 && booster < int(m_Row.bullets.size()) ? m_Row.bullets[size_t(booster)] : m_Row.beyond;
}

int SPMainShipShoot::GetShare(int bullets) {
  // Whole percents: three bullets get 33 each and six get 16. A special share does not depend on
  // the count, so six bolts of 50 percent make 300 together.
  return IsSpecialShoot && m_Row.special ? m_SpecialShootPerDamage : 100 / std::max(bullets, 1);
}

int SPMainShipShoot::GunLevel() { return GetWeapon()->Level(); }

void SPMainShipShoot::ConfigBullet(Bullet& bullet) {
  // Counts with the ordinary amount even if a special shot fires 6 or 12 bullets; that does no
  // harm, as the special share ignores the count.
  m_BulletInfo->SetDivideDamage(GetShare(GetBulletAmount()));
  ShootPattern::ConfigBullet(bullet);
  // The name ends in tier, step within the tier and rank: level 14 gives _2_2 and then the rank.
  bullet.SetSprite(GetBulletSpriteName(Drawing(), GunLevel()) + "_" + std::to_string(ShipRank()));
  bullet.SetSortingOrder("PlayerBullet");
}

std::string SPMainShipShoot::Drawing() { return m_BulletInfo->bulletSpriteName.Text(); }

int SPMainShipShoot::ShipRank() {
  const auto* ship = dynamic_cast<const Fighter*>(GetWeapon()->Owner());
  // A weapon whose owner is not a Fighter draws its bullets at the lowest branch of this choice,
  // level_rank_A.
  return ship ? ship->GetRankByID(ship->GetUsingPartID(PartType::MAIN), PartType::MAIN) : level_rank_A;
}

std::string SPMainShipShoot::GetBulletSpriteName(const std::string& root, int level) {
  // Built once: while the name is kept, later calls ignore both root and level. SPMainShipShoot4
  // relies on this to put in a name of its own.
  if (m_BulletSpriteName.empty())
    m_BulletSpriteName = root + "_" + std::to_string(Tier(level)) + "_" + std::to_string(level % 10 / 2);
  return m_BulletSpriteName;
}

void SPMainShipShoot::EndShot() {
  // Cleared before the report, so that a special shot asked for during OnShotDone would not be
  // wiped out again.
  IsSpecialShoot = false;
  OnShotDone();
}

Routine SPMainShipShoot::EndAfterFrame() {
  // Lets Shoot return first, so the shot is not reported as done from within its own call.
  co_await EndOfFrame();
  EndShot();
}

SPMainShipShoot1::SPMainShipShoot1() : SPMainShipShoot1(kRow1, 2) {}
SPMainShipShoot2::SPMainShipShoot2() : SPMainShipShoot(kRow2) {}
SPMainShipShoot4::SPMainShipShoot4() : SPMainShipShoot(kRow4) {}
SPMainShipShoot5::SPMainShipShoot5() : SPMainShipShoot(kRow5) {}
SPMainShipShoot6::SPMainShipShoot6() : SPMainShipShoot1(kRow6, 2.5) {}
SPMainShipShoot3_2::SPMainShipShoot3_2() : FormationShoot(kRow3_2, kLook3_2) {}
SPMainShipShoot7::SPMainShipShoot7() : FormationShoot(kRow7, kLook7) {}
SPMainShipShoot8::SPMainShipShoot8() : FormationShoot(kRow8, kLook8) {}
SPMainShipShoot101::SPMainShipShoot101() : MuzzleShoot(kRow101) {}
SPMainShipShoot102::SPMainShipShoot102() : MuzzleShoot(kRow102) {}
SPMainShipShoot101_2::SPMainShipShoot101_2() : SwarmShoot(kRow8_3, kSwarm101_2) {}
SPMainShipShoot102_2::SPMainShipShoot102_2() : SwarmShoot(kRow7_2, kSwarm102_2) {}
SPMainShipShoot7_2::SPMainShipShoot7_2() : SwarmShoot(kRow7_2, kSwarm7_2) {}
SPMainShipShoot8_2::SPMainShipShoot8_2() : SwarmShoot(kRow8_2, kSwarm8_2) {}
SPMainShipShoot8_3::SPMainShipShoot8_3() : SwarmShoot(kRow8_3, kSwarm8_3) {}

// The bowed row.

void SPMainShipShoot1::Shoot() {
  OnStartShoot();
  FireBowedRow(IsSpecialShoot ? 6 : GetBulletAmount(), IsSpecialShoot ? "Bullet_9" : nullptr);
  Start(EndAfterFrame());
}

void SPMainShipShoot1::FireBowedRow(int count, const char* pool) {
  // Bullets stand 0.3 apart until the row would get too wide: with a width of 2, six still do, but
  // seven close up to about 0.29.
  const double step = std::min(0.3, m_Width / std::max(count, 1));
  for (int i = 0; i < count; ++i) {
    // Half a sine wave lifts the middle by 0.5 and leaves the ends at 0. A single bullet has no
    // row to bow and would divide by zero.
    const double bow = count > 1 ? 0.5 * std::sin(i / (count - 1.0) * 180 / kDegrees) : 0;
    // Centres the row on the gun: four bullets stand at -1.5, -0.5, 0.5 and 1.5 steps.
    const Vec2 at = GetGunPos() + Vec2{step * (i + (1 - count) * 0.5), bow};
    Bullet* bullet = emit(at, {1, 1}, pool);
    if (!bullet) return;
    if (IsSpecialShoot) PrepareSpecial(*bullet, i, count);
    // The aim is shifted along with the bullet, so the row flies in parallel instead of meeting at
    // one point.
    bullet->FireTowardTarget(at + GetFireDirection());
    OnBulletAppear();
  }
}

void SPMainShipShoot1::PrepareSpecial(Bullet& bullet, int, int) {
  bullet.LimitSpeed(0.3);
  bullet.SetEndEffect(kSpecialEnd);
}

// The row with big bullets.

int SPMainShipShoot6::CountingBulletAmountByBooster(int booster) {
  // Replaces the first entry of the row, so without a booster MinBulletAmount counts and not the
  // table.
  return booster == 0 ? MinBulletAmount : SPMainShipShoot1::CountingBulletAmountByBooster(booster);
}

void SPMainShipShoot6::Shoot() {
  OnStartShoot();
  // Special or not, the count stays the same; FireBowedRow only calls PrepareSpecial in addition.
  FireBowedRow(GetBulletAmount(), nullptr);
  Start(EndAfterFrame());
}

BigNumber SPMainShipShoot6::GetDamage() { // the bonus of special shots goes to the big bullets alone
  // Each call writes the weapon's present damage into the bullet info before reading the result
  // from it.
  m_BulletInfo->damage = m_WeaponInterface->GetDamage();
  return m_BulletInfo->GetDamage();
}

void SPMainShipShoot6::PrepareSpecial(Bullet& bullet, int index, int count) {
  // Three or five bullets have one big one in the middle, seven or more also one at each end: of
  // seven these are 0, 3 and 6. A pair has none.
  const bool isMiddle = count % 2 == 1 && index == count / 2;
  const bool isEnd = count >= 7 && (index == 0 || index == count - 1);
  if (!isMiddle && !isEnd) return;
  bullet.SetSprite("bullet_74");
  // A skill value of 1 passes 300.
  bullet.AmplifyDamage((m_SkillValue + 2) * 100);
  // A negative addition counts as none, so it can't weaken the bullet.
  bullet.AmplifyDamage(std::max(m_WeaponInterface->GetAdditionAbilityDamage(), 0.0));
  bullet.SetCannotBeDestroy(true);
  bullet.SetEndEffect("EffectSpark2");
}

// The cone.

Routine SPMainShipShoot2::FireCone() {
  constexpr double kWait = 0.002;
  OnStartShoot();
  // Kept for the whole routine, because another shot may change the flag during the waits.
  const bool isSpecial = IsSpecialShoot;
  const int count = isSpecial ? 12 : GetBulletAmount();
  // An ordinary cone grows by 2.5 degrees a bullet up to 15: four bullets span 10, eight span 15.
  // The twelve of a special shot span 30.
  const double width = isSpecial ? count * 2.5 : std::min(count * 2.5, 15.0);
  const double step = width / std::max(count - 1, 1);
  // The direction is read once, so the cone keeps its aim while the gun moves; FireWay reads the
  // position anew.
  const double first = GetFireDirection().Angle() - width / 2;
  if (isSpecial) {
    for (int i = count / 2; i < count; ++i) { // in pairs from the middle
      // Ways 6 and 5 go first, then 7 and 4, out to 11 and 0. The partner is left out if the first
      // bullet of a pair is missing, but the next pair is still tried.
      if (FireWay(first + step * i, "Bullet_10")) FireWay(first + step * (count - 1 - i), "Bullet_10");
      co_await Seconds(kWait);
    }
  } else {
    // The order is drawn once per shot; the first missing bullet ends the loop, and EndShot still
    // follows.
    const Order order = Shuffled(count);
    for (int i = 0; i < count && FireWay(first + step * At(order, size_t(i)), nullptr); ++i) co_await Seconds(kWait);
  }
  EndShot();
}

bool SPMainShipShoot2::FireWay(double angle, const char* pool) {
  // The pool doubles as the mark of a special shot, and GetShare reads the flag.
  IsSpecialShoot = pool; // shots overlap, and the end of each clears it
  const Vec2 gun = GetGunPos();
  Bullet* bullet = emit(gun, {1, 1}, pool);
  if (!bullet) return false;
  bullet->FireTowardTarget(gun + Vec2::FromAngle(angle));
  if (pool) bullet->SetEndEffect(kSpecialEnd);
  OnBulletAppear();
  return true;
}

// Half moons, and the fan.

void SPMainShipShoot5::Shoot() {
  OnStartShoot();
  // Only the stream reports the end of the shot. The fan runs beside it and stops silently, so
  // OnShotDone comes once.
  Start(FireStream());
  if (IsSpecialShoot) Start(FireFan());
}

Routine SPMainShipShoot5::FireStream() {
  const int count = GetBulletAmount();
  for (int i = 0; i < count; ++i) {
    Bullet* bullet = emit(_GunPos->Position(), {0.2, 0.2}, "Bullet_12");
    if (!bullet) break;
    bullet->SetBullet12Color(Tier(GunLevel()));
    bullet->FireHalfMoon(0);
    bullet->SetThroughTarget(true);
    // Also waits after the last bullet: six of them keep the shot open for about 0.2 seconds.
    co_await Seconds(0.033);
  }
  OnShotDone();
}

Routine SPMainShipShoot5::FireFan() {
  // Ten bullets span 25 degrees in steps of about 2.8, starting 12.5 to one side of the aim.
  const double step = _bulletNumMini * 2.5 / std::max(_bulletNumMini - 1, 1);
  const double first = GetFireDirection().Angle() - _bulletNumMini * 2.5 / 2;
  const Order order = Shuffled(_bulletNumMini);
  for (int i = 0; i < _bulletNumMini; ++i) {
    // Read for each bullet, so the fan starts from wherever the gun is by then.
    const Vec2 gun = GetGunPos();
    Bullet* bullet = emit(gun, {1, 1}, "Bullet_10");
    if (!bullet) co_return;
    bullet->SetSprite("bullet_44");
    bullet->FireTowardTarget(gun + Vec2::FromAngle(first + step * At(order, size_t(i))));
    bullet->SetEndEffect(kSpecialEnd);
    OnBulletAppear();
    co_await Seconds(0.001);
  }
}

// The turning fan, and the wings.

void SPMainShipShoot4::ConfigBullet(Bullet& bullet) {
  const int level = GunLevel();
  // Has to be filled before the base class asks for the name, or that would build one from the
  // bullet info's sprite.
  if (m_BulletSpriteName.empty()) m_BulletSpriteName = "bullet_4_" + std::to_string(Tier(level)) + "_0";
  SPMainShipShoot::ConfigBullet(bullet);
  // Whole steps within ten levels: 14 and 15 both give 0.8, and the largest is 1.0 at 18 and 19.
  bullet.SetSize(level % 10 / 2 * 0.1 + 0.6);
}

void SPMainShipShoot4::Shoot() {
  OnStartShoot();
  const int count = GetBulletAmount();
  for (int i = 0; i < count; ++i) {
    Bullet* bullet = emit(_GunPos->Position());
    if (!bullet) break;
    bullet->OnBulletMainShip4Setup(wayAngle(i, count, _CenterAngle, _BetweenAngle));
    OnBulletAppear();
  }
  if (IsSpecialShoot) FireWings();
  // The shot stays open for the fire rate, whether or not the fan and the wings found their
  // bullets.
  After(m_FireRate, [this] { OnShotDone(); });
}

void SPMainShipShoot4::FireWings() {
  // Looked up at the first special shot and kept; while none is found, each special shot looks
  // again and fires no wings.
  if (!_MainSpine4Controller) _MainSpine4Controller = GetWeapon()->Owner()->GetInChildren<MainSpine4Controller>();
  if (!_MainSpine4Controller) return;
  const Vec2 left = _MainSpine4Controller->GetGunLeftPos(), right = _MainSpine4Controller->GetGunRightPos();
  Bullet* first = emit(left, {1, 1}, "Bullet_11");
  // Both wings fire or neither: if the second bullet is missing, the first is destroyed.
  Bullet* second = first ? emit(right, {1, 1}, "Bullet_11") : nullptr;
  if (!second) {
    if (first) first->Destroy();
    return;
  }
  first->FireTowardTarget(left + Vec2::Up());
  second->FireTowardTarget(right + Vec2::Up());
  second->SetEndEffect(kSpecialEnd);
}

// Formations.

std::string FormationShoot::Drawing() { return *m_Look.sprite ? m_Look.sprite : SPMainShipShoot::Drawing(); }

void FormationShoot::Shoot() {
  OnStartShoot();
  const size_t count = size_t(std::max(GetBulletAmount(), 0));
  const auto fits = [count](const Formation& formation) { return formation.ahead.size() == count; };
  const auto found = std::ranges::find_if(m_Look.formations, fits);
  // A count without a formation of its own takes the last one, and the loop then stops at the
  // shorter of the two: three bullets in kLook7 become a pair.
  const Formation& formation = found == m_Look.formations.end() ? m_Look.formations.back() : *found;
  const double width = std::accumulate(formation.aside.begin(), formation.aside.end(), 0.0);
  // Starts half the width to the left. Four bullets in kLook7 have steps 0, 3, 2, 3, so they stand
  // at -4, -1, 1 and 4, times 0.1.
  double x = -width / 2;
  for (size_t i = 0; i < std::min(count, formation.ahead.size()); ++i) {
    const double ahead = formation.ahead[i];
    x += formation.aside[i];
    const Vec2 at = GetGunPos() + Vec2{x * m_Look.aside, ahead * m_Look.ahead};
    Bullet* bullet = emit(at);
    if (!bullet) break;
    // In kLook7 a bullet 4 steps ahead has size 0.88 and amplifies by 40; one at -1 has 0.53 and
    // -10.
    bullet->SetSize(m_Look.size + m_Look.growth * ahead);
    bullet->AmplifyDamage(ahead * 10);
    bullet->FireTowardTarget(at + GetFireDirection());
    OnBulletAppear();
  }
  Start(EndAfterFrame());
}

// Rows of muzzles.

Bullet* MuzzleShoot::EmitFrom(int index, int count) {
  // Four bullets use muzzles 0, 1, 3 and 4; with other counts the index is the muzzle.
  Bullet* bullet = emit(At(_BulletPos, MuzzleOf(index, count))->Position(), _BulletScale);
  if (!bullet) return nullptr;
  bullet->SetCannotBeDestroy(true);
  bullet->FollowCamera(m_BulletInfo->isFollowingCamera);
  return bullet;
}

int SPMainShipShoot101::GetShare(int bullets) {
  // Indexed by the number of bullets and meant for each one: four get 70 percent each, 280
  // together. Counts outside the table get 100.
  constexpr int kShares[] = {100, 100, 90, 80, 70, 60, 55, 100, 50, 45};
  return bullets >= 0 && bullets < int(std::size(kShares)) ? kShares[bullets] : 100;
}

void SPMainShipShoot101::Shoot() {
  OnStartShoot();
  const int count = GetBulletAmount();
  for (int i = 0; i < count; ++i) {
    // Aims with the same muzzle number as EmitFrom, so the targets must be listed in the order of
    // the muzzles.
    const Vec2 aim = At(_BulletTarget, MuzzleOf(i, count))->Position();
    Bullet* bullet = EmitFrom(i, count);
    if (!bullet) break;
    if (i >= 2) bullet->SetSprite("bullet_21_" + std::to_string(Tier(GunLevel())));
    bullet->FireTowardTarget(aim);
    OnBulletAppear();
  }
  After(m_FireRate, [this] { OnShotDone(); });
}

// Two bullets get 90 percent each, four 70 and six 50.
int SPMainShipShoot102::GetShare(int bullets) { return bullets >= 2 && bullets <= 6 ? 110 - 10 * bullets : 100; }

Routine SPMainShipShoot102::FirePairs() {
  OnStartShoot();
  const int count = GetBulletAmount();
  for (int i = 0; i < count; ++i) {
    Bullet* bullet = EmitFrom(i, count);
    if (!bullet) break;
    // The side of the muzzle decides which way the arc bends; a bullet right above the gun gets no
    // side.
    const double aside = bullet->Position().x - GetGunPos().x;
    bullet->FireArcFoward(Vec2::Up(), aside > 0 ? 1 : aside < 0 ? -1 : 0, 3);
    OnBulletAppear();
    // Waits after every second bullet, so six leave as three pairs, and the shot ends one wait
    // after the last.
    if (i % 2 == 1) co_await Seconds(m_FireRate);
  }
  OnShotDone();
}

// Swarms.

int SwarmShoot::GetShare(int) {
  const Skill* skill = m_WeaponInterface->GetSpecialSkill_1();
  // For each bullet whatever the count: 50 percent without the skill, 75 with a skill value of 25.
  return 50 + (skill ? int(skill->currentValue) : 0);
}

Routine SwarmShoot::FireSwarm() {
  // Chosen once for the swarm, but kept in the pattern: an overlapping shot replaces it for the
  // bullets still to come.
  m_Target = FindTarget();
  const int count = GetBulletAmount();
  for (int i = 0; i < count && FireOne(i); ++i)
    if (m_Swarm.wait > 0) co_await Seconds(RandomFloat(m_Swarm.wait, std::max(m_Swarm.wait, m_Swarm.longestWait)));
  OnShotDone();
}

bool SwarmShoot::FireOne(int index) {
  Bullet* bullet = emit(GetGunPos());
  if (!bullet) return false;
  bullet->SetSize(0.8);
  // Even bullets go to side 1 and odd ones to -1.
  bullet->SetSide(!m_Swarm.alternates ? 0 : index % 2 == 0 ? 1 : -1);
  if (m_Swarm.life > 0) bullet->SetMaxLifeTime2(m_Swarm.life);
  Launch(*bullet, index);
  return true;
}

void SPMainShipShoot101_2::Launch(Bullet& bullet, int) {
  bullet.ChaseToTarget(nullptr, 360, 0.15, 1);
  bullet.SetAffectByBorder(true); // unlike other hunters
}

void SPMainShipShoot7_2::Launch(Bullet& bullet, int) { bullet.ChaseToTarget(nullptr, 480, 0.35, -1); }

void SPMainShipShoot8_2::Launch(Bullet& bullet, int) {
  bullet.FireArcFoward(Vec2::Up(), 0, RandomFloat(0, 15));
  bullet.SetDestroyImmediateByWall(true);
}

IngameObject* SPMainShipShoot102_2::FindTarget() {
  // Measures from the weapon's object, while SPMainShipShoot8_3 measures from the pattern's own.
  return IngameEntityManager::Instance()->GetNearestEnemy(GetWeapon()->GetObject());
}

void SPMainShipShoot102_2::Launch(Bullet& bullet, int) {
  const Vec2 gun = GetGunPos();
  // Without an enemy the bullet flies straight up.
  bullet.FireTowardTarget(gun + (m_Target ? m_Target->Position() - gun : Vec2::Up()));
}

IngameObject* SPMainShipShoot8_3::FindTarget() { return IngameEntityManager::Instance()->GetNearestEnemy(GetObject()); }

void SPMainShipShoot8_3::Launch(Bullet& bullet, int index) {
  // Places the bullets on a ring of radius 3, turned by 60 degrees each. Six close it; a seventh
  // would lie on the first.
  bullet.SetPosition(GetGunPos() + Utilss::RotateVector(Vec2::Up(), 60 * (index + 1)) * 3);
  bullet.ChargeAndChaseToTarget(m_Target.Get(), 0.15);
}
