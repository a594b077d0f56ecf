/*
 * Runs a gun from init through reloading and firing to its destruction. init resets what an
 * earlier life left behind and connects the gun to its pattern. Fire restarts the reload and hands
 * over to the pattern, which reports back through callbacks when a bullet appears and when the
 * shot is done. ConfigBulletInfo refills the one m_BulletInfo from the part's row and the owner's
 * numbers. Hits pass from OnHit through Damaged to Destroy, which marks the gun dead in both of
 * the ways that IsDead reads.
 */
#include "combat/weapons/MainPart.h"

#include "combat/entities/Character.h"
#include "combat/entities/HPBar.h"
#include "combat/entities/HpBarManager.h"
#include "combat/entities/PartSprite.h"
#include "combat/weapons/ShootPattern.h"
#include "core/SoundManager.h"
#include "core/SpriteManager.h"
#include "core/Utilss.h"
#include "data/BuffInfo.h"
#include "data/BulletInfo.h"
#include "data/CharacterInfo.h"
#include "data/GameData.h"
#include "data/PartInfo.h"
#include "engine/Animator.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"

REGISTER(MainPart)

namespace {

void Play(const std::vector<Ref<Particles>>& effects, void (Particles::*action)()) {
  for (const Ref<Particles>& effect : effects)
    if (effect) (effect.Get()->*action)();
}

// Cuts toward zero, so 2.9 gives 2 and -2.9 gives -2.
int Truncated(double value) { return int(value); }

}

// Both objects are made once here; init and ConfigBulletInfo refill them and don't replace them.
MainPart::MainPart() : m_BuffInfo(std::make_shared<BuffInfo>()), m_BulletInfo(std::make_shared<BulletInfo>()) {}

void MainPart::Created() {
  // A pattern set through the fields wins over one found on the same object.
  if (!m_ShootPattern) m_ShootPattern = Get<ShootPattern>();
}

// The owner must not be null. Flags are cleared first because a gun from the pool still carries
// those of its last life, such as being dead or told to hold fire.
void MainPart::init(int id, int level, int rank, double value1, double value2, Character* owner, bool isFixedPosition) {
  IsStandalone = IsDead2 = IsHoldingFire = false;
  m_PartType = ::PartType::MAIN;
  IsFixedPosition = isFixedPosition;
  CharacterPart::init(id, level, rank, value1, value2, owner, isFixedPosition);
  UpdateImage();
  if (!IsFixedPosition) GetObject()->SetLocalPosition(Catalogue().GetMainPosition(id, level));
  IsFinishedShoot = IsReady = true;
  m_FireType = m_PartInfo ? m_PartInfo->shootType : 0;
  m_BuffInfo->Init(BuffTypeID::NONE, 0, 0, false);
  // The gun of a sub acts in the name of the sub's own owner, if it has one.
  m_BuffInfo->SetOwnerID(owner->IsSub && owner->m_Owner ? owner->m_Owner->ID() : owner->ID());
  ActiveHpBar(false);
  ActiveCollider(false);
  if (m_PartSprite) m_PartSprite->ShowImage(true);
  SetActiveDeadImage(false);
  // The lists are emptied before Connect and OnInit, so what OnInit adds is kept.
  onDestroyEvent.Clear();
  onStartShootEvent.Clear();
  onShootDoneEvent.Clear();
  _OpenWeaponDone = nullptr;
  if (m_ShootPattern) Connect(*m_ShootPattern);
  OnInit();
}

// Wires the pattern to this gun. The old callbacks go first, or a gun that is initialised twice
// would answer each bullet twice.
void MainPart::Connect(ShootPattern& pattern) {
  pattern.ClearAllEvent();
  pattern.SetWeaponInterface(this);
  pattern.SetBulletInfo(m_BulletInfo);
  pattern.AddBulletAppearCallback([this] { PlayFireEffect(); });
  pattern.AddStartShootCallback([this] { IsFinishedShoot = false; });
  pattern.AddShotDoneCallback([this] {
    // Set before the listeners run, so one that asks IsShotFinished gets true.
    IsFinishedShoot = true;
    DoShootDoneEvent();
  });
  pattern.Reset();
}

// Connect drops these callbacks again at the next init, so they have to be added after it, as
// OnInit can.
void MainPart::OnEachBullet(Call call) {
  if (m_ShootPattern) m_ShootPattern->AddBulletAppearCallback(std::move(call));
}

// Also fills the current wait, so a gun waits one whole reload before its first shot unless
// EndReload or ReloadIn cuts it short.
void MainPart::initReloadTime(double reloadTime) {
  if (Log::IsVerbose) Log::Debug("Init ReloadTime " + std::to_string(reloadTime));
  m_ReloadTime = m_CurrentReloadTime = reloadTime;
}

void MainPart::ChangeReloadTime(double reloadTime) {
  m_ReloadTime = reloadTime;
  // A running wait can shrink but not grow: with 1.5 seconds left, a change to 1 leaves 1, and a
  // change to 3 leaves 1.5.
  m_CurrentReloadTime = std::min(m_CurrentReloadTime, reloadTime);
}

void MainPart::EachFrame() {
  // The recoil and the bar's place are updated even when the gun isn't ready, so a barrel doesn't
  // stay squashed.
  if (m_Recoil > 0) Recoil();
  if (m_HpBar) m_HpBar->SetPosition(Position() + m_HpBarOffset);
  if (IsReady && !IsDead()) OnRunning();
}

void MainPart::Recoil() {
  // Fades from 1 to 0 in 0.14 seconds. The clamp makes the last step land on 0 exactly, which
  // gives the barrel its plain size back; at 0.5 it is 1.06 wide and 0.84 tall.
  m_Recoil = std::max(m_Recoil - Time::Delta / 0.14, 0.0);
  if (Sprite* barrel = Get<Sprite>()) barrel->Zoom = {1 + 0.12 * m_Recoil, 1 - 0.32 * m_Recoil};
}

void MainPart::OnRunning() {
  if (IsFacingToTarget) OnFacingToTarget();
}

void MainPart::OnFacingToTarget() {
  if (!m_Target) return;
  const Vec2 way = m_Target->Position() - Position();
  // The offset in degrees makes up for art that isn't drawn pointing along the x axis.
  const double angle = std::atan2(way.y, way.x) * kDegrees + m_OffsetAngleRotation;
  SetAngle(Utilss::TurnedBy(Angle(), angle, Time::Delta * m_RotationSpeed));
}

void MainPart::OnReloading() {
  // The last step may go a little below zero, which is why IsReadyToShoot tests for zero or less.
  if (m_CurrentReloadTime > 0) m_CurrentReloadTime -= Time::Delta;
}

bool MainPart::IsReadyToShoot() { return m_CurrentReloadTime <= 0 && !IsDead() && IsReady && !IsHoldingFire; }

// Refuses only a dead gun; the reload and the hold are for the caller to check with
// IsReadyToShoot. The wait restarts before the shot, so a long volley counts as part of the
// reload.
void MainPart::Fire() {
  if (IsDead()) return;
  m_CurrentReloadTime = GetReloadTime();
  DoStartShootEvent();
  StopPrefireEffect();
  if (m_ShootPattern) m_ShootPattern->Shoot();
}

void MainPart::StopFire() {
  // Blocks IsReadyToShoot until ResumeFire or the next init.
  IsHoldingFire = true;
  if (m_ShootPattern) m_ShootPattern->StopShot();
}

void MainPart::SetFixedFireDirection(Vec2 direction) {
  if (m_ShootPattern) m_ShootPattern->SetFixedFireDirection(direction);
}

double MainPart::GetReloadTime() {
  const double buff = m_Owner->GetTotalBuff(BuffTypeID::ATTACK_SPEED);
  // The buff counts for half its percentage: 50 turns a reload of 2 seconds into 1.5.
  return m_ReloadTime * (1 - buff / 200);
}

double MainPart::GetAttackSpeed() {
  return m_PartInfo ? m_PartInfo->GetAttackSpeedByLevel(m_Level, m_Owner->IngameType(), 0.2) : 1;
}

// Levels count from 1, so the first adds nothing. For the main fighter, pets and subs the row's
// damage is a percentage of the owner's base damage: a base of 200 with 100 percent and a rise of
// 20 passes 240 to CountDamage. For other owners it is a plain amount.
BigNumber MainPart::GetDamage() {
  if (!m_PartInfo) return 0;
  const int rise = Truncated(m_PartInfo->increaseDamage * (m_Level - 1));
  const auto share = [this](int percent) { return m_Owner->CountDamage(m_Owner->m_BaseDamage * percent / 100); };
  // A row whose damage falls with level loses at most 25 points of its percentage.
  if (m_Owner->IngameType() == ::IngameType::MAIN_FIGHTER) return share(m_PartInfo->damage + std::max(rise, -25));
  if (m_Owner->IngameType() == ::IngameType::PET)
    return share(m_PartInfo->damage + rise) +
           Truncated(m_PartInfo->value2 + m_PartInfo->increaseValue2 * (m_Level - 1));
  if (m_Owner->IsSub) return share(m_PartInfo->damage + rise);
  return m_Owner->CountDamage(m_PartInfo->damage + rise);
}

int MainPart::GetBulletAmount() {
  if (!m_PartInfo) return 1;
  if (m_Owner->IngameType() == ::IngameType::ENEMY)
    return m_PartInfo->GetBulletAmountByLevel(m_Level, m_Owner->IngameType());
  // A sub uses half of its owner's booster, rounded down: 5 gives 2.
  const int booster =
      m_Owner->IsSub && m_Owner->m_Owner ? m_Owner->m_Owner->GetCurrentBooster() / 2 : m_Owner->GetCurrentBooster();
  // The increase is cut to a whole number before it is multiplied: a booster of 4 with 1.9 adds 4
  // bullets, not 7.
  return m_PartInfo->bulletAmount + booster * Truncated(m_PartInfo->bulletIncreaseAmount);
}

// A direction of almost no length gives a zero vector, which avoids dividing by nearly nothing.
Vec2 MainPart::GetFireDirection() { return m_FireDirection.Length() > 0.00001 ? m_FireDirection.Normalized() : Vec2{}; }
Vec2 MainPart::GetGunPos() { return m_GunPos ? m_GunPos->Position() : m_Owner->Position(); }
double MainPart::GetBulletBonusSpeed() { return m_Owner->GetTotalBuff(BuffTypeID::BULLET_SPEED); }
double MainPart::GetAdditionAbilityDamage() { return m_Owner->m_BaseAdditionAbilityDamage; }
const Skill* MainPart::GetSpecialSkill_1() { return nullptr; }

double MainPart::RecountBulletSpeed(double speed) const {
  if (!m_Owner) return speed;
  const Character& slowed = m_Owner->IsSub && m_Owner->m_Owner ? *m_Owner->m_Owner : *m_Owner;
  // A slow rate of 30 leaves 70 percent of the speed. A sub is slowed as its owner is.
  return speed * (1 - slowed.GetSlowRate() / 100);
}

void MainPart::ConfigBulletInfo() {
  if (!m_PartInfo) return;
  const ::PartInfo& row = *m_PartInfo;
  BulletInfo& info = *m_BulletInfo;
  // Multiplied by the full level, unlike the rise in GetDamage, so level 1 already gets one step.
  const double rise = row.bulletIncreaseSpeed * m_Level;
  IsDivideDamage = false;
  m_BulletType = BulletType::STRAIGHT;
  info.bulletName = row.bulletName;
  info.bulletSpriteName = row.bulletAssetName;
  info.bulletMaxSpeed = RecountBulletSpeed(row.bulletMaxSpeed + rise);
  info.bulletMinSpeed = RecountBulletSpeed(row.bulletMinSpeed);
  info.bulletSpeed = RecountBulletSpeed(row.bulletSpeed + rise);
  info.bulletAccel = RecountBulletSpeed(row.bulletAccelSpeed);
  info.bulletAccelTurn = row.bulletAccelTurn;
  info.damage = GetDamage();
  info.criticalChance = m_Owner->GetCriticalChance();
  info.criticalDamage = m_Owner->GetCriticalDamage();
  info.endEffectName = row.endEffectName;
  info.isRotate = row.isRotateBullet;
  info.isShakeCam = row.isShakeCamBullet;
  info.isFollowingCamera = false;
  info.isDivideDamage = IsDivideDamage;
  info.percentage = 100;
  info.explosionColor = m_BulletExplosionColor;
  info.bulletType = m_BulletType;
  info.enemyTarget = m_Owner->GetEnemyType();
  info.buffInfo = m_BuffInfo;
  info.bulletSide = m_Owner->Side();
  info.creepDamage = m_Owner->m_BaseCreepDamage;
  info.bossDamage = m_Owner->m_BaseBossDamage;
  info.maxHPDamage = m_Value1;
}

// From here on IsDead reads the hit points, so they have to be above zero. TakeHpBar must come
// first if a bar is wanted, since the bar calls do nothing without one.
void MainPart::ActiveStandalone(const BigNumber& maxHP) {
  IsStandalone = IsInSideCamera = true;
  ActiveCollider(true);
  m_MaxHp = m_HP = maxHP;
  ActiveHpBar(true);
  SetHpBar(100);
  SetIngameType(m_Owner->IngameType()); // whose enemies aim at it
  RegisterInScene();
}

void MainPart::EndStandalone() {
  // Clears the flag as it reads it, so a second call does nothing.
  if (!std::exchange(IsStandalone, false)) return;
  ReturnHpBar();
  ActiveCollider(false);
  UnregisterInScene();
}

void MainPart::TakeHpBar(int size) {
  if (!m_HpBar) m_HpBar = HpBarManager::Instance()->PullHpBar(size);
  m_HpBarOffset.y = std::min(m_HpBarOffset.y, 0.65); // a boss has many: each stays close to its gun
}

void MainPart::ReturnHpBar() {
  if (!m_HpBar) return;
  ActiveHpBar(false);
  HpBarManager::Instance()->PushHpBar(m_HpBar.Get());
  // Forgotten once it is back in the pool, or this gun would go on moving a bar that someone else
  // may hold.
  m_HpBar = nullptr;
}

bool MainPart::IsDead() { return IsStandalone ? m_HP <= 0 : IsDead2; }

void MainPart::OnHit(const BigNumber& damage, Vec2 hitPos, const std::string& info) {
  if (IsDead()) return;
  const ModeInfo& mode = Mode();
  if (mode.gunDropChance >= 0 && RandomInt(0, 100) <= mode.gunDropChance) Hub().ForceDropBossMode(Position());
  // A mode with its own handler takes the whole hit, and the gun loses no hit points here.
  if (mode.hitGun) return mode.hitGun(damage);
  // The word "dead" takes the full maximum, which kills whatever is left and skips the owner's
  // reduction.
  Damaged(info == "dead" ? m_MaxHp : m_Owner->CountTakenDamage(damage));
}

void MainPart::Flash() {
  if (!IsActive()) return;
  if (IsDead()) {
    Start(FlashDeadImage());
  } else if (m_PartSprite && m_PartSprite->Flash()) {
    SoundManager::EnemyHit(Position());
  }
}

void MainPart::Damaged(const BigNumber& damage) {
  // Comes before the loss, so even the killing hit flashes the gun and not its wreck.
  Flash();
  m_HP -= damage;
  if (m_HP <= 0) Destroy();
  if (GetCurrentHpPercentage() < 40) ShowDeadEffect(true); // it burns before it breaks
  // After Destroy this has no effect, because the bar has already been returned.
  SetHpBar(GetCurrentHpPercentage());
}

Routine MainPart::FlashDeadImage() {
  // One flash at a time: hits during a flash don't restart it.
  if (!m_DeadImage || isRunningFlashOut) co_return;
  isRunningFlashOut = true;
  // Falls from 0.5 to 0 in about 0.075 seconds.
  for (m_FlashTime = 0.5; m_FlashTime > 0; m_FlashTime -= Time::Delta / 0.15) {
    m_DeadImage->Flash = m_FlashTime;
    co_await EndOfFrame();
  }
  m_DeadImage->Flash = 0;
  isRunningFlashOut = false;
}

void MainPart::Destroy() {
  StopRoutines();
  if (m_ShootPattern) m_ShootPattern->StopRoutines();
  // StopRoutines may have cut FlashDeadImage off before it cleared this, and then the wreck could
  // not flash.
  isRunningFlashOut = false;
  // The stopped pattern can't report the end of its shot, so it is marked here. IsDead2 covers a
  // gun that is part of its owner, and the zero hit points below cover one that stands alone.
  IsFinishedShoot = IsDead2 = true;
  m_HP = 0;
  ReturnHpBar();
  ActiveCollider(false);
  if (m_DeadImage) {
    SetActiveDeadImage(true);
    // If no sprite has that name, the image already set stays.
    if (const Picture wreck = SpriteManager::GetSpriteByName(m_DeadSpriteName)) m_DeadImage->Image = wreck;
    if (m_PartSprite) m_PartSprite->ShowImage(false);
    GetObject()->SetLocalAngle(0);
  }
  GameManager& hub = Hub();
  if (IsHasExplosionEffect) hub.PutEffect(m_DeadPos ? m_DeadPos->Position() : Position(), m_Size);
  ShowDeadEffect(true);
  // Raised once the gun counts as dead and shows its wreck, so listeners find it in its final
  // state.
  onDestroyEvent.Raise();
  StopPrefireEffect();
  if (IsStandalone) UnregisterInScene();
  hub.ForceDrop(Position());
}

void MainPart::SetHpBar(double percent) {
  if (m_HpBar) m_HpBar->SetCurrentPercentHP(percent);
}

void MainPart::PlayPrefireEffect() {
  if (m_PrefireEffect && !IsDead()) m_PrefireEffect->Play();
}

// Has no check for death, unlike PlayPrefireEffect, because Destroy calls it on a gun that is
// already dead.
void MainPart::StopPrefireEffect() {
  if (m_PrefireEffect) m_PrefireEffect->Stop();
}

void MainPart::PlayFireEffect() { PlayFireEffect("Fire_1"); }

void MainPart::PlayFireEffect(const std::string& trigger) {
  m_Recoil = 1;
  if (m_FireEffect) m_FireEffect->SetTrigger(trigger);
}

void MainPart::PlayHeadGunEffect() { Play(m_HeadGunEffects, &Particles::Play); }
void MainPart::StopHeadGunEffect() { Play(m_HeadGunEffects, &Particles::Stop); }

void MainPart::PlayGunAnim(const std::string& name, bool isLooped, Call onCompleted,
                           std::function<void(const std::string&)> onEvent) {
  // Without a part sprite nothing plays and onCompleted isn't called, so callers can't count on
  // it.
  if (m_PartSprite) m_PartSprite->PlayAnimation(name, isLooped, std::move(onCompleted), std::move(onEvent));
}

void MainPart::PlayAnimFire(Call onCompleted) { PlayGunAnim(m_ShootAnimName, false, std::move(onCompleted)); }

void MainPart::ShowDeadEffect(bool isShown) {
  if (m_DeadEffect) m_DeadEffect->SetActive(isShown);
}

void MainPart::SetActiveDeadImage(bool isShown) {
  if (m_DeadImage) m_DeadImage->SetActive(isShown);
}

void MainPart::ActiveHpBar(bool isShown) {
  if (m_HpBar) m_HpBar->SetActive(isShown);
}

void MainPart::ActiveCollider(bool isActive) {
  if (m_Collider) m_Collider->SetEnabled(isActive);
}

void MainPart::UpdateImage() {
  if (m_PartInfo && m_PartSprite) m_PartSprite->SetSprite(SpriteManager::GetSpriteByName(m_PartInfo->assetName.Text()));
}

Object* MainPart::GetGunSprite() const { return m_PartSprite ? m_PartSprite->GetObject() : GetObject(); }
int MainPart::GetSubType() { return m_Owner ? m_Owner->GetSubType() : -1; }
