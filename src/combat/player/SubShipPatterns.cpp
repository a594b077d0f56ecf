/*
 * Gives each wingman pattern its own way to launch bullets: all in one loop, or one step after
 * another through singleFile. A step returns false when no bullet could be had, which ends the
 * series. Patterns that need special flight take a bullet from emit and launch it themselves,
 * while the others leave that to fire. Classes under SubShipShoot also set each bullet's share of
 * the damage by the number of bullets; SPSubShipShoot7_2 stands outside that rule.
 */
#include "combat/player/SubShipPatterns.h"

#include "combat/entities/Character.h"
#include "core/Utilss.h"
#include "data/BulletInfo.h"
#include "data/PartType.h"
#include "data/SkillInfo.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"

REGISTER(SubShipShoot)
REGISTER(SPSubShipShoot1)
REGISTER(SPSubShipShoot2)
REGISTER(SPSubShipShoot3)
REGISTER(SPSubShipShoot4)
REGISTER(SPSubShipShoot6)
REGISTER(SPSubShipShoot7)
REGISTER(SPSubShipShoot8)
REGISTER(SPSubShipShoot7_2)
REGISTER(SPSubShipShoot8_2)

namespace {

// By the number of bullets, 100 for all others.
template <size_t N>
int ByCount(const int (&shares)[N], int bullets) {
  // With the shares 100, 100, 80, 75, 70, three bullets get 75 each. Five lie past the end and get
  // 100, as does a negative count.
  return bullets >= 0 && bullets < int(N) ? shares[bullets] : 100;
}

}

void SubShipShoot::ConfigBullet(Bullet& bullet) {
  // The share must be in the bullet info before the base class configures the bullet from it.
  m_BulletInfo->SetDivideDamage(GetShare(GetBulletAmount()));
  ShootPattern::ConfigBullet(bullet);
  bullet.SetSprite(GetBulletSpriteName(m_BulletInfo->bulletSpriteName.Text(), GetWeapon()->Level()));
  bullet.SetSortingOrder("PlayerBullet");
}

std::string SubShipShoot::GetBulletSpriteName(const std::string& root, int level) {
  // Levels 1 to 10 give the ending _1, level 25 gives _3, and from 41 on it stays _5. The name is
  // built once; later calls return it whatever they pass.
  if (m_BulletSpriteName.empty()) m_BulletSpriteName = root + "_" + std::to_string(std::min((level - 1) / 10 + 1, 5));
  return m_BulletSpriteName;
}

int SPSubShipShoot1::GetShare(int bullets) { return ByCount({100, 100, 80, 75, 70}, bullets); }

void SPSubShipShoot1::Shoot() {
  OnStartShoot();
  const int count = GetBulletAmount();
  for (int i = 0; i < count; ++i) {
    // The division is in whole numbers: three bullets start at -0.5, 0 and 0.5 beside the gun, two
    // at -0.5 and 0.
    Bullet* bullet = emit(GetGunPos() + Vec2{(i - count / 2) * 0.5, 0});
    // Ends the loop but not the method, so the shot is still reported as done.
    if (!bullet) break;
    bullet->SetSize(0.8);
    bullet->SetSide(m_BulletInfo->bulletSide);
    bullet->SetMaxLifeTime2(3);
    bullet->ChaseToTarget(nullptr, 240, 0.35, -1);
  }
  OnShotDone();
}

int SPSubShipShoot2::GetShare(int bullets) { return ByCount({100, 100, 75, 70, 60, 60}, bullets); }

std::string SPSubShipShoot2::GetBulletSpriteName(const std::string& root, int level) {
  if (m_BulletSpriteName.empty()) m_BulletSpriteName = root + "." + std::to_string(level);
  return m_BulletSpriteName;
}

void SPSubShipShoot2::Shoot() {
  const int level = MyMachines().GetCurrentPartLevel(PartType::SUB);
  // Called for the name it stores, not for its result. ConfigBullet later asks with the weapon's
  // level and gets this name back, so it must be fixed before the first bullet. Here the number is
  // a step of the sub machine's level: 25 gives 3, and 51 or more gives 6.
  GetBulletSpriteName(m_BulletInfo->bulletSpriteName.Text(), std::min((level - 1) / 10 + 1, 6));
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate, .isStartTold = false}, [this](int) {
    const Vec2 gun = GetGunPos();
    Bullet* bullet = emit(gun);
    if (!bullet) return false;
    if (IsSpecialShoot) {
      bullet->SetSize(1.2);
      // The bullet may outlast the pattern, so the callback holds a Ref and tests it instead of
      // using this.
      bullet->SetExecuteCallback([pattern = Ref<SPSubShipShoot2>(this)](Object* end) {
        if (pattern) pattern->OnBroken(end->Position());
      });
    }
    bullet->FireTowardTarget(gun + GetFireDirection());
    return true;
  }));
}

// The four fly at 45, 135, 225 and 315 degrees from straight up. Their damage is set after emit,
// so it replaces the one they were configured with: 50 percent of 200 makes 100. They are given no
// callback of their own.
void SPSubShipShoot2::OnBroken(Vec2 place) {
  for (int i = 0; i < 4; ++i) {
    Bullet* bullet = emit(place);
    if (!bullet) return;
    bullet->SetDamage(GetDamage() * (m_SpecialShootDamagePercentage / 100.0));
    bullet->FireTowardTarget(place + Utilss::RotateVector(Vec2::Up(), 45 + 90 * i));
  }
}

void SPSubShipShoot3::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate, .isStartTold = false}, [this](int) {
    const Vec2 gun = GetGunPos();
    return fire({gun, gun + GetFireDirection()});
  }));
}

int SPSubShipShoot4::GetShare(int bullets) {
  const Skill* skill = IsSpecialShoot ? m_WeaponInterface->GetSpecialSkill_1() : nullptr;
  // Four bullets at booster 3 with a special skill of level 2 get 25 + 15 + 2 = 42 percent each.
  // The lower bound of 1 prevents a division by zero.
  return 100 / std::max(bullets, 1) + GetWeapon()->Owner()->GetCurrentBooster() * 5 + (skill ? skill->level : 0);
}

void SPSubShipShoot4::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = 0.02, .isAppearTold = false}, [this](int) {
    Bullet* bullet = emit(GetGunPos());
    if (!bullet) return false;
    bullet->SetSize(1);
    bullet->SetSide(m_BulletInfo->bulletSide);
    bullet->SetMaxLifeTime2(3);
    // The aim point shifts sideways by at most 0.005, so the stream scatters slightly.
    bullet->FireTowardTarget(Dir->Position() + Vec2{RandomFloat(-0.005, 0.005), 0});
    return true;
  }));
}

void SPSubShipShoot6::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate, .isStartTold = false}, [this](int) {
    return fire({GetGunPos(), ShotDirect->Position()});
  }));
}

int SPSubShipShoot7::GetShare(int bullets) { return ByCount({100, 100, 90, 80, 70, 100, 60}, bullets); }

void SPSubShipShoot7::Shoot() {
  // The amount counts volleys here, not bullets: 4 with three barrels makes up to 12 bullets.
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate, .isAppearTold = false}, [this](int) {
    FireVolley();
    return true; // an empty pool ends only the volley
  }));
}

void SPSubShipShoot7::FireVolley() {
  // Positions and targets are paired by index, and the shorter list sets the limit: three
  // positions with two targets fire two bullets.
  for (size_t i = 0; i < std::min(_BulletPos.size(), _BulletTarget.size()); ++i) {
    if (!fire({_BulletPos[i]->Position(), _BulletTarget[i]->Position(), _BulletScale, true})) return;
    // Told for each bullet here, because the series above is set not to tell it.
    OnBulletAppear();
  }
}

void SPSubShipShoot7_2::Shoot() {
  // The count comes from SetBulletAmount or the template, not from GetBulletAmount.
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate, .isAppearTold = false}, [this](int) {
    return fire({GetGunPos(), _BulletTarget->Position(), _BulletScale, true});
  }));
}

void SPSubShipShoot8_2::Shoot() {
  // Shares follow the table of SPSubShipShoot7, but bullets leave singly from the gun, so the
  // barrel markers are not used and the amount counts bullets again.
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate}, [this](int) {
    Bullet* bullet = emit(GetGunPos());
    if (!bullet) return false;
    bullet->SetSide(m_BulletInfo->bulletSide);
    bullet->SetMaxLifeTime2(2);
    bullet->FollowCamera(m_BulletInfo->isFollowingCamera);
    bullet->ChaseToTarget(nullptr, 480, 0.2, -1);
    return true;
  }));
}
