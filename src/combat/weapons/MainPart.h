#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "combat/entities/CharacterPart.h"
#include "combat/weapons/Bullet.h"
#include "core/Signal.h"

class Animator;
class HPBar;
class ShootPattern;
class Trigger;
struct Skill;

// What a shot pattern asks of its gun.
class IWeaponInterface {
 public:
  virtual ~IWeaponInterface() = default;
  virtual Vec2 GetGunPos() = 0;
  virtual Vec2 GetFireDirection() = 0;
  virtual int GetBulletAmount() = 0; // bullets or volleys of one shot
  virtual BigNumber GetDamage() = 0; // of one bullet
  virtual double GetReloadTime() = 0;
  virtual double GetBulletBonusSpeed() = 0; // percent
  virtual const Skill* GetSpecialSkill_1() = 0;
  virtual double GetAdditionAbilityDamage() = 0; // percent, of special shots
};

// The gun of every armed character. It reloads by itself, fires its pattern, and turns its owner's numbers into
// the description of its bullets. Bosses make guns stand alone: then they have hit points and can be destroyed.
class MainPart : public CharacterPart, public IWeaponInterface {
 public:
  FIELDS(CharacterPart, m_Size, m_DeadSpriteName, m_ShootAnimName, m_RotationSpeed, m_OffsetAngleRotation, m_GunPos,
         m_DeadPos, m_DeadImage, m_FireEffect, m_HpBar, m_Collider, m_DeadEffect, m_HpBarOffset, m_HeadGunEffects,
         m_PrefireEffect, m_ShootPattern, IsHasExplosionEffect, m_BulletExplosionColor, IsRotateBullet)

  using Call = Signal<>::Call;

  MainPart();
  void Created() override;
  void init(int id, int level, int rank, double value1, double value2, Character* owner, bool isFixedPosition) override;
  virtual void OnInit() {} // the end of every init: kinds of guns add what they listen to
  void initReloadTime(double reloadTime);
  void ChangeReloadTime(double reloadTime);
  void EachFrame() override;

  virtual void OnRunning();
  virtual void OnReloading();
  void Reload() { m_CurrentReloadTime = GetReloadTime(); }
  void ReloadIn(double seconds) { m_CurrentReloadTime = seconds; }
  void EndReload() { ReloadIn(0); }
  virtual bool IsReadyToShoot();
  virtual void Fire();
  virtual void StopFire();
  virtual void ResumeFire() { IsHoldingFire = false; }
  void SetReadyFight(bool isReady) { IsReady = isReady; }
  bool IsReadyFight() const { return IsReady; }
  bool IsShotFinished() const { return IsFinishedShoot; }
  void SetFireDirection(Vec2 direction) { m_FireDirection = direction; }
  void SetFixedFireDirection(Vec2 direction);
  void FaceToTarget(Object* target) { m_Target = target, IsFacingToTarget = true; }
  void SetTarget(Object* target) { m_Target = target; }
  Object* GetTarget() const { return m_Target.Get(); }
  virtual void OnFacingToTarget();
  virtual void ConfigBulletInfo();

  // A gun with hit points of its own.
  virtual void ActiveStandalone(const BigNumber& maxHP);
  void EndStandalone();         // when its owner leaves play
  void TakeHpBar(int size = 2); // a CharacterSize; keeps the one that it has
  void OnHit(const BigNumber& damage, Vec2 hitPos, const std::string& info) override;
  void OnHit(const BigNumber& damage) override { OnHit(damage, Position(), ""); }
  void Damaged(const BigNumber& damage);
  bool IsDead() override;
  bool IsDestroyed() { return IsDead(); }
  virtual void Destroy();
  void Flash(); // the gun, or its wreck
  const BigNumber& GetMaxHp() const { return m_MaxHp; }
  const BigNumber& GetCurrentHp() const { return m_HP; }
  void SetHpBar(double percent);

  // Listeners are dropped at every init, so a gun taken from its pool starts with none.
  void AddDestroyEvent(Call call) { onDestroyEvent.Listen(std::move(call)); }
  void AddStartShootEvent(Call call) { onStartShootEvent.Listen(std::move(call)); }
  void AddShootDoneEvent(Call call) { onShootDoneEvent.Listen(std::move(call)); }
  void DoStartShootEvent() { onStartShootEvent.Raise(); }
  void DoShootDoneEvent() { onShootDoneEvent.Raise(); }
  void ClearShootDoneEvent() { onShootDoneEvent.Clear(); }
  void ClearDestroyEvent() { onDestroyEvent.Clear(); }

  void PlayPrefireEffect();
  void StopPrefireEffect();
  virtual void PlayFireEffect();
  void PlayFireEffect(const std::string& trigger);
  void PlayHeadGunEffect();
  void StopHeadGunEffect();
  void PlayGunAnim(const std::string& name, bool isLooped, Call onCompleted = {},
                   std::function<void(const std::string&)> onEvent = {});
  virtual void PlayAnimFire(Call onCompleted = {});
  void ShowDeadEffect(bool isShown);
  void SetActiveDeadImage(bool isShown);
  void ActiveHpBar(bool isShown);
  void ActiveCollider(bool isActive);
  void UpdateImage();

  Object* GetTransform() const { return GetObject(); }
  Object* GetGunSprite() const;
  int GetSubType() override;
  virtual double GetAttackSpeed();
  double RecountBulletSpeed(double speed) const; // with the owner's slowing
  void SetSize(int size) { m_Size = size; }
  void SetBulletExplodeEffectColor(BulletExplosionColor color) { m_BulletExplosionColor = color; }
  ShootPattern* GetShootPattern() const { return m_ShootPattern.Get(); }
  const std::shared_ptr<BulletInfo>& GetBulletInfo() const { return m_BulletInfo; }

  Vec2 GetGunPos() override;
  Vec2 GetFireDirection() override;
  int GetBulletAmount() override;
  BigNumber GetDamage() override;
  double GetReloadTime() override;
  double GetBulletBonusSpeed() final;
  const Skill* GetSpecialSkill_1() override;
  double GetAdditionAbilityDamage() final;

  Call _OpenWeaponDone; // set by bosses that open and close their guns

 protected:
  void ReturnHpBar();
  Routine FlashDeadImage();
  void Recoil();
  void Connect(ShootPattern& pattern);
  void OnEachBullet(Call call);

  int m_Size = 1, m_CriticalChance = 0, m_FireType = 0, m_Side = 0;
  std::string m_DeadSpriteName, m_ShootAnimName = "ban";
  bool IsFinishedShoot = true, IsDivideDamage = false, IsReady = false, IsHasExplosionEffect = true, IsLaserOn = false;
  bool IsRotateBullet = false, IsFacingToTarget = false, IsFixedPosition = false, IsStandalone = false, IsDead2 = false;
  bool IsHoldingFire = false, isRunningFlashOut = false;
  double m_CurrentReloadTime = 0, m_ReloadTime = 0, m_RotationSpeed = 1, m_OffsetAngleRotation = 0, m_FlashTime = 0.5;
  double m_Recoil = 0; // 1 as a shot leaves, then back to 0
  Vec2 m_HpBarOffset{0, 1}, m_FireDirection{0, 1};
  BulletType m_BulletType = BulletType::STRAIGHT;
  BulletExplosionColor m_BulletExplosionColor = BulletExplosionColor::NORMAL;
  Ref<Object> m_GunPos, m_DeadPos, m_DeadEffect, m_Target;
  Ref<Sprite> m_DeadImage;
  Ref<Animator> m_FireEffect;
  Ref<HPBar> m_HpBar;
  Ref<Trigger> m_Collider;
  std::vector<Ref<Particles>> m_HeadGunEffects;
  Ref<Particles> m_PrefireEffect;
  Ref<ShootPattern> m_ShootPattern;
  Signal<> onDestroyEvent, onStartShootEvent, onShootDoneEvent;
  std::shared_ptr<BuffInfo> m_BuffInfo;
  std::shared_ptr<BulletInfo> m_BulletInfo;
};
