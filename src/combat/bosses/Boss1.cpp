/*
 * Fights with two sets of guns under one body. The small guns alternate skills 1 and 2 while hits
 * on the body wear it down; below 75 percent they reload faster, and at 50 the armour comes off,
 * the big guns become targets and skills 3 and 4 take turns. From then on the boss lives as long
 * as one big gun does. m_EnragePoint holds the stage, m_CurrentSkillIndex the next skill, and
 * IsShooting keeps a new skill from starting while a routine still waits for its guns.
 */
#include "combat/bosses/Boss1.h"

#include "combat/entities/AIController.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/BossGuns.h"
#include "data/PartInfo.h"
#include "engine/Camera.h"
#include "engine/Register.h"
#include "engine/Time.h"

REGISTER(Boss1)

namespace {

enum Guns { MINI_CENTER, MINI_LEFT, MINI_RIGHT, BIG_CENTER, BIG_LEFT, BIG_RIGHT, ALL_GUNS };
constexpr int kRowOf[ALL_GUNS] = {0, 1, 1, 2, 3, 3}; // the guns at the sides share a row

// A gun destroyed in mid-shot counts as done, or the routine that waits for it would hang and
// IsShooting would stay set.
bool HasShot(const Ref<MainPart>& gun) { return gun->IsShotFinished() || gun->IsDestroyed(); }

}

void Boss1::Created() {
  Boss::Created();
  m_HpBarOffset = 2.3;
}

void Boss1::InitWeaponPart(const PartInfos& partInfos, int level) {
  for (int i = 0; i < ALL_GUNS; ++i) {
    MainPart& gun = *At(m_MainParts, size_t(i));
    const PartInfo& row = *At(partInfos, size_t(kRowOf[i]));
    gun.init(row.id, level, 1, row.value1, row.value2, this, true);
    gun.initReloadTime(row.GetAttackSpeedByLevel(level, IngameType(), 0.2f));
    gun.SetSize(2);
    // Only the three small guns start ready; the big ones wait for ThrowOffArmour.
    gun.SetReadyFight(i < BIG_CENTER);
  }
  m_MiniCenterGun = m_MainParts[MINI_CENTER];
  m_MiniLeftSideGun = m_MainParts[MINI_LEFT];
  m_MiniRightSideGun = m_MainParts[MINI_RIGHT];
  m_BigCenterGun = m_MainParts[BIG_CENTER]->As<WeaponBoss1BigCenterGun>();
  m_BigLeftSideGun = m_MainParts[BIG_LEFT];
  m_BigRightSideGun = m_MainParts[BIG_RIGHT];
  m_MiniCenterGunReloadTime = m_MiniCenterGun->GetReloadTime();
  m_MiniSideGunReloadTime = m_MiniLeftSideGun->GetReloadTime();
  m_BigCenterGunReloadTime = m_BigCenterGun->GetReloadTime();
  m_BigSideGunReloadTime = m_BigRightSideGun->GetReloadTime();

  Object* player = AIController::Instance()->FindingPlayer();
  // The big guns that are still alive; EnrageUp strikes out the fallen ones and ends the boss when
  // none is left.
  m_Phase2WeaponList.assign(m_MainParts.begin() + BIG_CENTER, m_MainParts.begin() + ALL_GUNS);
  for (const Ref<MainPart>& gun : m_Phase2WeaponList) {
    const bool isCenter = gun.Get() == m_BigCenterGun.Get();
    gun->FaceToTarget(player);
    gun->PlayGunAnim(isCenter ? "idle1" : "idle", true);
    if (!isCenter) gun->AddShootDoneEvent([gun] { gun->PlayGunAnim("idle", false); });
  }
  if (m_BossBody) m_BossBody->SetActive(true);
}

void Boss1::InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                              int level) {
  Boss::InitSpecification(maxHp, damage, speed, maxSpeed, accel, level);
  m_Image->PlayAnimation("idle1a", false);
  // The first clip of the pair is playing already, so the second is next.
  m_CurrentIdleState = 2;
  // FlyInStep needs this hold to report the arrival.
  IsHoldingFire = true;
}

void Boss1::Battlecry() {
  m_Collider->SetEnabled(false);
  m_StateMachine.ChangeState(CharacterAppearState::Instance());
}

void Boss1::OnStartAppear() {
  Boss::OnStartAppear();
  SendAllEnemiesAway();
  // Starts 15 above the middle of the view and comes down to 5.8.
  SetPosition(Camera::Position() + Vec2{0, 15});
}

void Boss1::OnAppearing() {
  if (!FlyInStep({0, 5.8})) return;
  IsInSideCamera = true;
  m_Collider->SetEnabled(true);
  m_StateMachine.ChangeState(CharacterHoverState::Instance());
}

void Boss1::OnStartHover() {
  m_HoverOffsetX = 2;
  Boss::OnStartHover();
}

void Boss1::OnTransforming() {
  m_TransformingTime -= Time::Delta;
  if (m_TransformingTime > 0) return;
  IsHoldingFire = false;
  m_StateMachine.ChangeState(CharacterHoverState::Instance());
}

void Boss1::OnRunning() {
  Boss::OnRunning();
  SetAngle(180);
  if (!m_StateMachine.isInState(CharacterAppearState::Instance()) &&
      !m_StateMachine.isInState(CharacterTransformState::Instance()))
    UpdateIdleAnim();
}

void Boss1::UpdateIdleAnim() {
  m_IdleTime += Time::Delta;
  if (m_IdleTime < 4) return;
  m_IdleTime = 0;
  PlayIdleAnim();
}

void Boss1::PlayIdleAnim() {
  // The table has clips for stages 0 and 1 only; stage 2 would read past its end.
  if (m_EnragePoint > 1) return;
  const char* const clips[2][2] = {{"idle1a", "idle1a2"}, {"idle2b", "idle2b2"}};
  m_Image->PlayAnimation(clips[m_EnragePoint][m_CurrentIdleState - 1], false);
  // Swaps 1 and 2.
  m_CurrentIdleState = 3 - m_CurrentIdleState;
}

void Boss1::AttackBehavior() {
  if (IsDead() || IsShooting || m_StateMachine.isInState(CharacterAppearState::Instance()) ||
      m_StateMachine.isInState(CharacterTransformState::Instance()))
    return;
  m_WaitingNextShootTime -= Time::Delta;
  if (m_WaitingNextShootTime > 0) return;
  // A default that has to be set before the skill runs, because most skills put their own wait in
  // its place.
  m_WaitingNextShootTime = 3;
  constexpr void (Boss1::*skills[])() = {&Boss1::DoSkill1, &Boss1::DoSkill2, &Boss1::DoSkill3, &Boss1::DoSkill4};
  (this->*skills[m_CurrentSkillIndex - 1])();
}

// One side after the other.
void Boss1::DoSkill1() {
  m_CurrentSkillIndex = 2;
  Start(OnDoingSkill1());
}

Routine Boss1::OnDoingSkill1() {
  IsShooting = true;
  HandleGunShoot(MINI_LEFT, *m_MiniLeftSideGun);
  // The right side fires only when the left has finished or fallen.
  co_await Until([this] { return HasShot(m_MiniLeftSideGun); });
  HandleGunShoot(MINI_RIGHT, *m_MiniRightSideGun);
  co_await Until([this] { return HasShot(m_MiniRightSideGun); });
  IsShooting = false;
  m_WaitingNextShootTime = m_MiniSideGunReloadTime;
}

void Boss1::DoSkill2() {
  m_CurrentSkillIndex = 1;
  HandleGunShoot(MINI_CENTER, *m_MiniCenterGun);
  m_WaitingNextShootTime = m_MiniCenterGunReloadTime;
}

// Both sides at once, then the centre takes aim.
void Boss1::DoSkill3() {
  m_CurrentSkillIndex = 4;
  Start(OnDoingSkill3());
}

Routine Boss1::OnDoingSkill3() {
  IsShooting = true;
  HandleGunShoot(BIG_LEFT, *m_BigLeftSideGun);
  HandleGunShoot(BIG_RIGHT, *m_BigRightSideGun);
  co_await Until([this] { return HasShot(m_BigLeftSideGun) && HasShot(m_BigRightSideGun); });
  IsShooting = false;
  // With the centre gone there is nothing to aim. The wait of 0 brings DoSkill4 in the next step,
  // which fires nothing, waits out the centre's reload time and hands back to the sides.
  m_WaitingNextShootTime = 0;
  if (m_BigCenterGun->IsDestroyed()) co_return;
  // The sides' reload time is also the warning: the laser line shows until DoSkill4 fires the
  // centre.
  m_WaitingNextShootTime = m_BigSideGunReloadTime;
  m_BigCenterGun->PlayPrefireEffect();
  m_BigCenterGun->PlayLaserLine();
}

void Boss1::DoSkill4() {
  m_CurrentSkillIndex = 3;
  HandleGunShoot(BIG_CENTER, *m_BigCenterGun);
  // While the centre lives, the wait stays at the 3 seconds that AttackBehavior has set.
  if (m_BigCenterGun->IsDestroyed())
    m_WaitingNextShootTime = m_BigCenterGunReloadTime;
  else
    m_BigCenterGun->StopPrefireEffect();
}

// The direction has to be set before Fire. A destroyed gun is passed over without a sound, so
// skills needn't check first.
void Boss1::HandleGunShoot(int index, MainPart& gun) {
  if (gun.IsDestroyed()) return;
  gun.SetFireDirection(GetFireDirection());
  if (index == BIG_CENTER) gun.PlayAnimFire([gun = Ref<MainPart>(&gun)] { gun->PlayGunAnim("idle2", true); });
  if (index == BIG_LEFT || index == BIG_RIGHT) gun.PlayGunAnim("attack", true);
  gun.Fire();
  if (index == MINI_CENTER || index == BIG_CENTER) gun.PlayHeadGunEffect();
  gun.Reload();
}

void Boss1::Fire() {
  // One gun at a time: the next waits until the last shot is finished, and the lowest ready index
  // goes first.
  if (m_PreviousWeapon && !m_PreviousWeapon->IsShotFinished()) return;
  for (int i = 0; i < ALL_GUNS; ++i) {
    if (!m_MainParts[i]->IsReadyToShoot()) continue;
    HandleGunShoot(i, *m_MainParts[i]);
    m_PreviousWeapon = m_MainParts[i];
    return;
  }
}

void Boss1::OnHit(const BigNumber& damage, Vec2 hitPos, const std::string& info) {
  if (!IsDead()) Boss::OnHit(damage, hitPos, info);
}

void Boss1::Damaged(const BigNumber& damage) {
  for (const Ref<MainPart>& gun : m_MainParts) gun->Flash();
  EnrageUp(damage);
}

void Boss1::EnrageUp(const BigNumber& damage) {
  // In this stage the amount of damage no longer matters, only whether a big gun is left.
  if (m_EnragePoint >= 2) {
    std::erase_if(m_Phase2WeaponList, [](const Ref<MainPart>& gun) { return gun->IsDestroyed(); });
    if (m_Phase2WeaponList.empty()) m_StateMachine.ChangeState(CharacterDeadState::Instance());
    return;
  }
  Boss::Damaged(damage);
  if (IsDead()) return;
  // One hit moves one stage at most. From 80 percent down to 40 it only reaches stage 1, and the
  // next hit throws off the armour.
  if (m_EnragePoint == 1 && GetCurrentHpPercentage() <= 50) {
    ThrowOffArmour();
  } else if (m_EnragePoint == 0 && GetCurrentHpPercentage() < 75) {
    m_EnragePoint = 1;
    const double halved = m_MiniLeftSideGun->GetReloadTime() / 2;
    m_MiniLeftSideGun->ChangeReloadTime(halved);
    m_MiniRightSideGun->ChangeReloadTime(halved);
    m_MiniCenterGun->ChangeReloadTime(m_MiniCenterGun->GetReloadTime() / 2);
  }
}

// Moves the fight from the body to the big guns: the collider and the bar go, the small guns are
// destroyed, and the transform state holds back the skills until it is over.
void Boss1::ThrowOffArmour() {
  m_EnragePoint = 2;
  m_CurrentSkillIndex = 3;
  m_IdleTime = 10;
  ActiveHpBar(false);
  m_Collider->SetEnabled(false);
  m_Image->SetSortingLayer("DestroyedFighter");
  m_Image->SetOrder(5);
  m_Image->PlayAnimation(
      "remove", false,
      [this] {
        m_Image->PlayAnimation("idle2b", false);
        m_CurrentIdleState = 2;
      },
      [this](const std::string& event) {
        // At this moment of the clip the side guns rise to order 6, above the body at 5.
        if (event != "gun2") return;
        m_BigLeftSideGun->GetPartSprite()->SetOrder(6);
        m_BigRightSideGun->GetPartSprite()->SetOrder(6);
      });
  for (int i = 0; i < BIG_CENTER; ++i) m_MainParts[i]->Destroy();
  for (int i = BIG_CENTER; i < ALL_GUNS; ++i) {
    const Ref<MainPart> gun = m_MainParts[i];
    const bool isCenter = i == BIG_CENTER;
    gun->SetReadyFight(true);
    // With 1000 hit points at full strength the centre gets 300 and each side 50.
    MakeTarget(*gun, m_MaxHp * (isCenter ? 0.3 : 0.05),
               [this, gun, isCenter] { OnBigGunDestroyed(*gun, isCenter ? 0.4 : 0.05); });
  }
  IsHideOnRadar = true;
  m_StateMachine.ChangeState(CharacterTransformState::Instance());
}

void Boss1::OnBigGunDestroyed(MainPart& gun, double share) {
  if (PartSprite* look = gun.GetPartSprite()) {
    look->SetSortingLayer("DestroyedFighter");
    look->SetOrder(6);
  }
  // Flashes the guns and lets EnrageUp look for survivors; this is how the last big gun ends the
  // boss.
  Damaged(m_MaxHp * share);
}
