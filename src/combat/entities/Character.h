/*
 * Holds the state and the contract of a fighter, which shared states and derived kinds both work
 * on. EachFrame and HandleMessage just pass control to the state machine, and the states call back
 * into the On... hooks. Getters join base and current values when they are read, so a change to
 * either half counts at once. Much of the data is public because states, weapons and controllers
 * use it directly, so the rules that tie fields together have to be kept by whoever writes them.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "combat/entities/IngameObject.h"
#include "combat/entities/PartSprite.h"
#include "core/ChanceTable.h"
#include "core/StateMachine.h"
#include "engine/Trigger.h"
#include "engine/Tween.h"

// Names are enough for the pointers and references here, which keeps the weapon and spline headers
// out of the many sources that include this one.
class BezierSpline;
class CorePart;
class HPBar;
class MainPart;
class Spline;
class SubPart;
struct PartInfo;
struct Skill;
// A scoped enum has a known size without its list of values, so it can be passed by value from
// this declaration alone.
enum class BuffTypeID;

// Everything that fights: the player's ship, wingmen, satellites, drones, enemies and bosses. It keeps its stats as
// base values, which last, and current ones, which are rebuilt from them whenever a buff comes or goes. Shared states
// drive it by calling its hooks, and a kind of ship or enemy is made by overriding them. A source that registers a
// class of characters includes combat/weapons/MainPart.h.
class Character : public IngameObject {
 public:
  using Callback = std::function<void()>;
  using PartInfos = std::vector<const PartInfo*>;

  FIELDS(IngameObject, m_Image, m_Collider, m_MainParts, IsSpecialCollider, IsAI, m_HpBarOffset, m_RotationSpeed,
         m_RotateSpeed, m_MaxAttackSpeed, m_MinSpeed, m_HoverOffsetX, m_HoverOffsetY, m_HoverMinOffsetCameraY,
         m_HoverMaxOffsetCameraY, IsUsingFacingMoveInHover, IsMovingRotate, easeType)

  Character();
  void Created() override { Init(); }
  // An override that doesn't call this stops the states, and with them movement, weapons and
  // buffs.
  void EachFrame() override { m_StateMachine.Update(); }
  void Init() override;
  void Reset() override; // out of play: unregistered, without buffs' effects, waiting
  bool HandleMessage(const Telegram& message) override { return m_StateMachine.HandleMessage(message); }
  // The flag covers a character that isn't set up yet or is back in the pool, and the HP covers
  // one that is dying in play.
  bool IsDead() override { return m_IsDeactive || m_HP <= 0; }
  using IngameObject::OnHit;
  // An override hides the base's other overloads of the same name, and the using line brings them
  // back.
  void OnHit(const BigNumber& damage, Vec2 hitPos, const std::string& info) override;
  int AddBuff(const std::shared_ptr<BuffInfo>& buff) override;
  // Null until a row has been given.
  const CharacterInfo* GetCharacterInfo() override { return m_CharacterInfo; }

  // Set-up, in this order, after RegisterInScene: the row, the weapons, the stats, the bullets, the drops.
  virtual void InitCharacterInfo(const CharacterInfo* info);
  virtual void InitWeaponPart(const PartInfos& partInfos, int level);
  virtual void UpdateWeaponPart(const PartInfos& partInfos, int level);
  virtual void InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                                 int level);
  // Also runs at the end of each rebuild of the stats, so an override should be ready to run many
  // times in a fight.
  virtual void UpdateWeaponBulletInfo();
  void InitDrop(double deadDropRate, double damagedDropRate, int goldEarn);
  virtual void InitShieldPart(int id, int level, int rank, double value1, double value2);
  virtual void InitSubPart(int id, int level, int rank, double value1, double value2);
  // There is room for one callback, and a new one replaces it. It is used up by the death or the
  // reset, so each life needs its own.
  void SetDeadCallback(Callback call) { m_DeadCallback = std::move(call); }

  // Damage, death, life.
  virtual void Damaged(const BigNumber& damage);
  // May be called at any time, even without damage; while dying or out of play it has no effect.
  virtual void Dead();
  virtual void Deactive();                                // back to the pool
  // The outgoing side: it applies this character's own bonuses. CountTakenDamage is the incoming
  // side and applies those of the one who is hit.
  virtual BigNumber CountDamage(const BigNumber& damage); // what its weapons deal
  BigNumber CountTakenDamage(const BigNumber& damage) const;
  void SetHp(const BigNumber& hp);
  void AddHp(const BigNumber& hp);
  void ConsumeHP(const BigNumber& hp); // doesn't kill
  void AddPerHp(int percent);
  void AddPermanentPercentHp(double percent);
  void AddPermanentPercentArmor(double percent);
  void AddArmor(const BigNumber& armor);
  // Adding the whole maximum relies on the clamp in AddArmor: 30 of 100 plus 100 ends at 100.
  void RestoreFullArmor() { AddArmor(m_MaxArmor); }
  bool IsGoodToActiveLastChanceShield(const BigNumber& hp) const;
  virtual void Regen(); // one tick, every second
  // The question is a draw, so asking twice about one death may give two different answers.
  virtual bool IsGoodToDeadDrop() { return m_DeadDropChanceTable.GetRandomItem(); }
  bool IsGoodToDamageDrop() const { return m_DamagedDropChanceTable.GetRandomItem(); }
  virtual int GetEarningGold();

  void RemoveBuff(const std::shared_ptr<BuffInfo>& buff);
  void RemoveBuff(int buffID);
  // Needed after RemoveBuff, while AddBuff and the expiry of buffs call it themselves.
  void ReExecuteAllBuff(); // rebuilds the current stats
  double GetTotalBuff(BuffTypeID type) const;
  double GetAllHpBuff() const;
  double GetAllBulletSpeedBuff() const;
  double GetAllAttackSpeedBuff() const;

  // Stats. Percentages are whole numbers: 25 means 25 %.
  void SetConstantSpeed(double speed) { m_BaseSpeed = m_Speed = m_MaxSpeed = speed; }
  // Also drops what buffs did to the speed, until the next rebuild applies them again.
  void ResetSpeed() { m_Speed = m_BaseSpeed, m_MaxSpeed = m_BaseMaxSpeed, m_Acceleration = m_BaseAccelerationSpeed; }
  // The bonus isn't stored in m_Speed but applied on reading: 4 with a bonus of 25 gives 5.
  double Speed() const { return m_Speed * (1 + m_BaseIncreaseSpeed / 100); } // with its bonus
  void SetSpeed(double speed) { m_Speed = speed; }
  double MaxSpeed() const { return m_MaxSpeed + m_MaxAttackSpeed * m_BaseIncreaseSpeed / 100; }
  void SetMaxSpeed(double speed) { m_MaxSpeed = speed; }
  double MinSpeed() const { return m_MinSpeed * (1 + m_BaseIncreaseSpeed / 100); }
  // Lasts through changes of buffs, as a rebuild doesn't touch it. A negative amount takes it
  // back.
  void AddIncreaseSpeed(double percent) { m_BaseIncreaseSpeed += percent; }
  // For lasting bonuses. What goes to AddIncreaseDamage instead is cleared at the next rebuild,
  // which suits the effect of a buff.
  void AddBaseIncreaseDamage(int percent) { m_BaseIncreaseDamage += percent; }
  void SubBaseIncreaseDamage(int percent) { m_BaseIncreaseDamage -= percent; }
  void AddIncreaseDamage(int percent) { m_IncreaseDamage += percent; }
  void SubtractIncreaseDamage(int percent) { m_IncreaseDamage -= percent; }
  void AddDecreaseDamage(int percent) { m_DecreaseDamage += percent; }
  // Not part of the rebuild, so each addition stays until it is subtracted or the stats are set up
  // anew.
  void AddIncreaseSubShipDamage(int percent) { m_IncreaseSubShipDamage += percent; }
  void SubtractSubShipDamage(int percent) { m_IncreaseSubShipDamage -= percent; }
  void AddCritChance(int percent) { m_CriticalChance += percent; }
  // Adds to the 50 that the set-up gives: 20 more makes 70.
  void AddCritDamage(double percent) { m_BaseCriticalDamage += percent; }
  void AddBaseCreepDamage(double percent) { m_BaseCreepDamage = percent; } // the latest one counts
  void AddBaseBossDamage(double percent) { m_BaseBossDamage = percent; }
  void AddRegen(int percent) { m_Regeneration += percent; }
  void AddTakenDamage(int percent) { m_TakenDamage += percent; }
  // Positive numbers protect, because GetTakenDamage subtracts them.
  void AddBaseReduceTakenDamage(int percent) { m_BaseReduceDamage += percent; }
  void AddBlockChance(int percent);
  void AddBaseBlockChance(int percent);
  void RemoveBlockChance();
  void AddSlashChance(int percent);
  void RemoveSlashChance();
  void AddSlowRate(int percent) { m_SlowRate += percent; }
  void AddPetSlowEffect(int percent);
  void AddAdditionAbilityPower(double percent) { m_BaseAdditionAbilityDamage += percent; }
  void AddAdditionEarningGoldRate(double rate) { m_BaseAdditionEarningGoldRate += rate; }
  void AddBaseDamageFromBoosterRate(double rate) { m_BaseDamageFromBoosterRate += rate; }
  void AddReduceCooldownTimeRate(double rate) { m_BaseReduceCooldownRate += rate; }
  void AddBaseIncreaseSuperTime(double seconds) { m_BaseIncreaseSuperTime += seconds; }

  const BigNumber& GetMaxArmor() const { return m_MaxArmor; }
  const BigNumber& GetCurrentArmor() const { return m_Armor; }
  double GetArmorProgress() const;
  double GetBaseSuperTime() const { return m_BaseSuperTime; }
  // Seconds: the standard 5 with an increase of 2 gives 7.
  double GetMaxSuperTime() const { return m_BaseSuperTime + m_BaseIncreaseSuperTime; }
  double GetSuperTime() const { return m_SuperTime; }
  void SetSuperTime(double seconds) { m_SuperTime = seconds; }
  // Without buffs or bonuses; CountDamage is what adds the percentages.
  const BigNumber& GetBaseDamage() const { return m_BaseDamage; }
  double GetIncreaseSubShipDamage() const { return m_IncreaseSubShipDamage; }
  double GetCriticalChance() const { return m_BaseCriticalChance + m_CriticalChance; }
  double GetCriticalDamage() const { return m_BaseCriticalDamage + m_CriticalDamage; }
  double GetCreepDamage() const { return m_BaseCreepDamage; }
  double GetBossDamage() const { return m_BaseBossDamage; }
  double GetMaxReduceCooldownRate() const { return m_BaseReduceCooldownRate; }
  double GetDamageFromBoosterRate() const { return m_BaseDamageFromBoosterRate; }
  double GetAdditionEarningGoldRate() const { return m_BaseAdditionEarningGoldRate; }
  double GetAdditionAbilityDamage() const { return m_BaseAdditionAbilityDamage; }
  // The bonuses alone. m_DecreaseDamage isn't taken off here, as it is in CountDamage.
  double GetIncreaseDamage() const { return m_BaseIncreaseDamage + m_IncreaseDamage; }
  // The net percentage, below 0 when the reductions outweigh the rest.
  BigNumber GetTakenDamage() const { return m_TakenDamage - m_BaseReduceDamage; }
  int GetBlockChance() const { return m_BaseBlockChance + m_BlockChance; }
  double GetSlowRate() const { return m_SlowRate; }

  // Its bar and its look.
  virtual void SetHPBar(double percent);
  // Goes through the virtual SetHPBar, so a kind that shows its HP elsewhere needs to override
  // just that one.
  void UpdateHpBar() { SetHPBar(GetCurrentHpPercentage()); }
  void ActiveHpBar(bool isShown);
  // False hides it at once. True has an effect only for kinds whose row shows HP, and each call
  // starts the time again.
  void ShowHpBar(bool isShown); // for a while
  void SetHpBarOffset(double offset) { m_HpBarOffset = offset; }
  virtual void UpdateImage();
  virtual void UpdateSuperImage() {}
  void SetImageLocalScale(Vec2 scale);
  void SetSortingLayer(std::string_view layer);
  void SetOrder(int order);
  void SetCollider(double size);
  void SetAlienRotate() { GetObject()->Rotate(180); }
  PartSprite* GetImageController() const { return m_Image.Get(); }

  // Weapons.
  virtual void OnWeaponRunning();
  // Fires the weapons that are ready and skips the others, so calling it too often does no harm.
  virtual void Fire();
  virtual void StopFire();
  virtual void ResumeFire();
  void ReloadAll();
  // Its length isn't 1 for the computer's characters: it is the whole way to the player.
  virtual Vec2 GetFireDirection();
  void SetFacingToTarget(bool isFacing) { IsFacingToTarget = isFacing; }
  // While IsFacingToTarget is set, each step of the weapons replaces this with the target of the
  // first weapon.
  void SetTarget(Object* target) { m_Target = target; }
  ::IngameType GetEnemyType() const { return m_TargetType; } // the kind that it fights
  void SetEnemyType(::IngameType type) { m_TargetType = type; }

  // Boosters raise the weapons' power for a level; the highest of them is super mode, which ends by itself.
  virtual void AddBooster(int amount);
  void SubtractBooster(int amount);
  virtual void ChangeToSuper();
  // The limits stop at 9 and 10, so super mode stays the highest level when both are raised alike:
  // 5 more turns 6 and 7 into 9 and 10. AddBooster needs that gap to tell the two modes apart.
  void AddMaxNormalBooster(int amount) { m_MaxNormalBooster = std::min(m_MaxNormalBooster + amount, 9); }
  void AddMaxSuperBooster(int amount) { m_MaxSuperBooster = std::min(m_MaxSuperBooster + amount, 10); }
  virtual int GetCurrentBooster() { return m_CurrentBooster; }
  // Stored as given, without a clamp and without touching the previous level, so the caller keeps
  // it within the limits.
  void SetCurrentBooster(int booster) { m_CurrentBooster = booster; }
  int GetPreviousBooster() const { return m_PreviousBooster; }
  void SetPreviousBooster(int booster) { m_PreviousBooster = booster; }
  int GetMaxNormalBooster() const { return m_MaxNormalBooster; }
  int GetMaxSuperBooster() const { return m_MaxSuperBooster; }

  // Movement. Each of these starts one, or aims the one that runs.
  virtual void MoveToTarget(Vec2 targetPos);
  void SetMovingTarget(Vec2 targetPos) { m_MovingTargetPos = targetPos; }
  virtual void FollowTarget(Object* target, Vec2 followingOffset);
  virtual void ChaseToTarget(Object* target);
  virtual void MoveByOrbits(const std::vector<Object*>& orbits, Callback doneCallback);
  virtual void MoveBySplineOrbit(BezierSpline* spline, Callback doneCallback);
  virtual void MoveBySplineOrbit(Spline* spline, Callback doneCallback);
  virtual void OnMovePathSetup(double YBegin, const std::vector<Vec2>& positions, bool IsFollowPath);
  void SetMovePath(bool) { IsMovePath = true; }
  void OnSetupHoziontalMove(double minX, double maxX, double minY, double maxY);
  virtual void OnMeteoriteSetup(double angle, double scaleSize);
  void RotateTo(Vec2 targetDirection, double limitedTime, Callback callback);
  // Doesn't change the state: OnRunning turns the character a bit each step beside whatever else
  // it does.
  void RotateSameTime(double angle) { IsRotating = true, m_EndRotatingAngle = angle; }
  void SetFacingTo(Vec2 direction);
  virtual void UpdateFacing() { SetFacingTo(m_Direction); }
  // Adds the camera's movement to its own each step, which keeps its place on the screen while the
  // view scrolls.
  void FollowCamera(bool isFollowing) { IsFollowCamera = isFollowing; }
  void SetEaseType(Ease ease) { easeType = ease; }
  void SetMovingRotate(bool isRotating) { IsMovingRotate = isRotating; }
  Vec2 GetDirection() const { return m_Direction; }
  virtual Vec2 FindNewHoveringPosition();
  virtual Vec2 moveToTarget(Vec2 target); // this step's way towards a point; the caller takes it
  Object* GetTransform() const { return GetObject(); }
  StateMachine<Character>& GetFSM() { return m_StateMachine; }
  std::string CurrentStateName() const; // for logs

  int Side() const { return m_Side; }
  void SetSide(int side) { m_Side = side; }

  // What the states call. Those without a body are there for the kinds of ships and enemies.
  virtual void OnRunning(); // every step, whatever the state
  virtual void OnShowingHpBar();
  // Runs the death callback. An override that leaves it out delays the callback until Reset.
  virtual void OnStartDead();
  virtual void OnStartMove();
  virtual void OnMoving();
  virtual void OnStartFollow();
  virtual void OnFollowingTarget();
  virtual void OnRotating();
  virtual void OnMovingByOrbits();
  virtual void OnStartMoveBySplineOrbit();
  virtual void OnMovingBySplineOrbit();
  virtual void OnMovePathRunning();
  virtual void OnFollowPlayerRunning();
  virtual void OnStartHover();
  virtual void OnHovering();
  virtual void OnStartAppear();
  virtual void OnAppearing();
  void OnHoziontalMoving();
  // Empty hooks let a kind override just those of the states that it enters.
  virtual void OnHandleGlobalMessage(const Telegram& message) {}
  virtual void Battlecry() {} // its entry into the fight
  virtual void Execute() {}   // taken out without a reward
  virtual void OnStartWait() {}
  virtual void OnWaiting() {}
  virtual void OnStartChase() {}
  virtual void OnChasing() {}
  virtual void OnDying() {}
  virtual void OnStartTransform() {}
  virtual void OnTransforming() {}
  virtual void OnExitTransform() {}
  virtual void OnStartRotate() {}
  virtual void OnExitRotate() {}
  virtual void OnStartMoveByOrbits() {}
  virtual void OnEndMoveBySplineOrbit() {}
  virtual void OnMovePathStart() {}
  virtual void OnMeteoriteStart() {}
  virtual void OnMeteoriteRunning() {}
  virtual void OnFollowPlayerStart() {}
  virtual void OnExitHover() {}
  virtual void OnStartMoveOut() {}
  virtual void OnMovingOut() {}
  virtual void OnExitMoveOut() {}
  virtual void OnExitAppear() {}
  virtual void OnStartAutoChasing() {}
  virtual void OnAutoChasing() {}
  virtual void OnExitAutoChasing() {}
  virtual void StartUltimate(Vec2 offsetVector) {}
  virtual void OnStartUltimate() {}
  virtual void OnUsingUltimate() {}
  virtual void OnExitUltimate() {}
  virtual void StartThrowingAway(Vec2 direction) {}
  virtual void OnStartThrowingAway() {}
  virtual void OnThrowingAway() {}
  virtual void OnExitThrowingAway() {}
  virtual void OnStartAlienChasing() {}
  virtual void OnAlienChasing() {}
  virtual void OnExitAlienChasing() {}
  virtual void OnStartAlienJumping() {}
  virtual void OnAlienJumping() {}
  virtual void OnExitAlienJumping() {}
  virtual void OnStartAlienFighting() {}
  virtual void OnAlienFighting() {}
  virtual void OnEndAlienFighting() {}
  // Null means that there is no such skill, so callers check before they use it.
  virtual const Skill* GetSpecialMainShipSkill_1() { return nullptr; }
  virtual const Skill* GetSpecialSubShipSkill_1() { return nullptr; }
  virtual const Skill* GetSpecialPowerCoreSkill_1() { return nullptr; }
  virtual double GetSkillValue_1() { return 0; }

  // Points to a row that isn't owned here. It outlives Reset and changes with the next
  // InitCharacterInfo.
  const CharacterInfo* m_CharacterInfo = nullptr;
  int m_Level = 0, m_World = 0, m_Side = 0;
  int m_DropMatchID = 0; // the spawner whose drop it carries
  ::IngameType m_TargetType{};
  // Dropped by Reset, so a wingman from the pool doesn't stay tied to its former ship.
  Ref<Character> m_Owner; // the ship that a wingman belongs to
  // IsAI makes it aim at the player and stop when the AIController is off. m_IsDeactive starts
  // true, so a new character counts as dead until InitSpecification.
  bool IsAI = false, IsSub = false, m_IsDeactive = true, IsImmortal = false;

  // Base values.
  BigNumber m_BaseMaxHp, m_BaseDamage, m_BaseRegeneration, m_BaseArmorRegeneration, m_BaseArmor, m_BaseReduceDamage;
  // The first three are speeds or an acceleration; m_BaseIncreaseSpeed is a percentage on top of
  // them.
  double m_BaseMaxSpeed = 0, m_BaseSpeed = 0, m_BaseAccelerationSpeed = 0, m_BaseIncreaseSpeed = 0;
  double m_BaseSuperTime = 5, m_BaseIncreaseSuperTime = 0, m_BaseCriticalChance = 0, m_BaseCriticalDamage = 50;
  double m_IncreaseSubShipDamage = 0, m_BaseCreepDamage = 0, m_BaseBossDamage = 0, m_BaseReduceCooldownRate = 0;
  double m_BaseDamageFromBoosterRate = 0, m_BaseAdditionEarningGoldRate = 0, m_BaseAdditionAbilityDamage = 0;
  // A double, so that dividing the sum by 100 in CountDamage keeps its fraction.
  double m_BaseIncreaseDamage = 0;
  int m_BaseGoldEarn = 0, m_BaseBlockChance = 0;

  // Current values.
  BigNumber m_Damage, m_Regeneration, m_MaxArmor, m_Armor, m_ArmorRegeneration, m_TakenDamage;
  double m_MaxSpeed = 0, m_MinSpeed = 0, m_Speed = 0, m_Acceleration = 0;
  // Percentages that a rebuild sets to 0 before the buffs add their parts.
  double m_IncreaseDamage = 0, m_DecreaseDamage = 0, m_SlowRate = 0, m_SlashChance = 0;
  double m_CriticalChance = 0, m_CriticalDamage = 0, m_SuperTime = 0;
  double m_MaxAttackSpeed = 0; // the shortest reload allowed
  // Change it through AddBlockChance, or the table would go on drawing with the old chance.
  int m_BlockChance = 0;

  // AddBuff keeps at most one for each pair of owner and type. The pointers are shared because a
  // linked buff is the same object that its giver holds.
  std::vector<std::shared_ptr<BuffInfo>> m_AddedBuffes;
  ChanceTable<int> m_BlockChanceTable, m_SlashChanceTable; // 0 when it succeeds, 1 when not
  ChanceTable<bool> m_DeadDropChanceTable, m_DamagedDropChanceTable;
  // The first two work together: the shield may start when one is at hand and none is running.
  bool IsHasLastChanceShield = false, IsActiveLastChanceShield = false, IsInvulnerableSuper = false;

  // On loan from the HpBarManager between InitSpecification and Reset, and null for kinds that
  // don't show HP, so each use checks it.
  Ref<HPBar> m_HpBar;
  // The last two are seconds, the full time and what is left of it. Above 0 means that the bar is
  // up.
  double m_HpBarOffset = 1, m_HpBarShowTime = 2, m_CurrentHpBarShowTime = 2;
  Ref<PartSprite> m_Image;
  Ref<Trigger> m_Collider;
  bool IsSpecialCollider = false; // a circle that grows with the size of its kind

  // The order matters: it pairs weapons with their rows, and the first one also decides the look
  // and the target to face. Entries may be null.
  std::vector<Ref<MainPart>> m_MainParts;
  Ref<CorePart> m_CorePart;
  Ref<SubPart> m_SubPart;
  int m_CurrentMainShipID = 0, m_CurrentSubShipID = 0, m_CurrentPowerCoreID = 0;
  // A rebuild of the stats clears IsHoldingFire, so one set by anything but a buff may end when
  // any buff comes or goes.
  bool IsHoldingFire = false, IsFacingToTarget = false;
  Ref<Object> m_Target;
  double m_RotationSpeed = 10;
  // From 0 to 6 is the normal range and 7 is super mode, unless the limits are raised.
  // m_PreviousBooster keeps the normal level while super mode runs.
  int m_CurrentBooster = 0, m_PreviousBooster = 0, m_MaxNormalBooster = 6, m_MaxSuperBooster = 7;

  Vec2 m_MovingTargetPos, m_Direction, m_FollowingOffset, m_AppearingOffsetPos;
  int accelDirection = 1; // of a follower: 1 speeds up, -1 brakes
  bool IsFollowCamera = false;
  Ref<Object> m_FollowingTarget, m_ChasingTarget;
  std::vector<Ref<Object>> m_Orbits; // those still ahead
  Ref<BezierSpline> m_SplineOrbit;
  Ref<Spline> m_Spline;
  double m_CurrentMovedLength = 0;
  // Reset drops it without calling it.
  Callback m_DoneOrbitCallback;
  bool IsMovingRotate = true; // runs a spline exactly, and turns with it
  Ease easeType = Ease::LINEAR;

  bool IsMovePath = false, IsClosePath = false, IsMoveBack = false, _IsFollowPath = false;
  std::vector<Vec2> PathPositions;
  int IndexInPath = 0;
  Vec2 TargetMove;
  double _SpeedCurrent = 0, _MaxSpeedCurrent = 0;

  Vec2 m_HoveringPosition;
  double m_HoverOffsetX = 5, m_HoverOffsetY = 8, m_HoverOffsetCameraY = 5;
  double m_HoverMinOffsetCameraY = 4, m_HoverMaxOffsetCameraY = 8, m_OffsetMovingHover = 0;
  bool IsUsingFacingMoveInHover = false;

  double _minHoziontalX = 0, _maxHoziontalX = 0, _minHoziontalY = 0, _maxHoziontalY = 0, _TimeNextMove = 0;
  bool _IsGetHoziontalMove = false;
  Vec2 _TargetHoziontalMove;
  int _indexHoziontalPosition = 0;

  double m_RotateSpeed = 360, m_LimitedRotatingTime = 1, m_EndRotatingAngle = 0, m_ThrowingAwayTime = 0;
  Vec2 m_TargetDirection;
  Callback m_RotateDoneCallback;
  bool IsRotating = false;

 protected:
  // Called from Init and not from a constructor, so an override in a derived kind does take
  // effect.
  virtual void InitStateMachine();
  virtual void OnReregenary(); // counts to the next tick of regeneration
  void OnFacingToTarget();
  void EndOrbit(); // waits, then tells who sent it on its way
  void RotateStep(double facing);
  void AdvanceSpeed(double low, double high, double direction = 1);
  bool StepTowards(Vec2 target); // true when it is there
  // Compares squares and so needs no root: 1e-10 stands for a distance of 1e-5, wide enough for
  // rounding errors.
  bool HasReached(Vec2 target) const { return (Position() - target).SqrLength() < 1e-10; }

  // Works on this very object through the pointer, so a character mustn't be moved or copied in
  // memory.
  StateMachine<Character> m_StateMachine{this};
  Callback m_DeadCallback;

 private:
  void RunDeadCallback();
  // Also moves the timed buffs' clocks on, so it belongs in each step exactly once.
  void ExpireBuffs();
  void ExecuteBuff(const BuffInfo& buff);
  void ChangeMaxHp(const BigNumber& maxHp); // keeps the share of HP, and never kills

  // Seconds until the next tick. It starts at a full second, so the first tick isn't immediate.
  double m_RegenerationTime = 1;
};
