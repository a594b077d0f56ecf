// The bosses of worlds 2 to 5, which have stages of their own.

#include "combat/bosses/BigBoss.h"
#include "combat/bosses/Boss5BeamGun.h"
#include "combat/enemies/EyeEnemies.h"
#include "combat/entities/AIController.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/PartSprite.h"
#include "combat/entities/Spline.h"
#include "data/GameData.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Input.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"

namespace {

// Nothing hurts its body: each part that is shot off may bring the next stage.
class ArmouredBoss : public Boss {
 public:
  FIELDS(Boss)
  void Created() override;
  void InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                         int level) override;
  void Battlecry() override;
  // Hits on the body take nothing off, so they can't end the fight. The bosses built on this one
  // change to the dead state themselves, in OnPartLost.
  void Damaged(const BigNumber&) override {}

 protected:
  enum Bar { NO_BAR, SMALL_BAR, MEDIUM_BAR };
  // Called when an exposed part is destroyed, without saying which; the bosses find out with
  // HasLost.
  virtual void OnPartLost() = 0;
  // Can be shot off from now on; with a share of the boss's hit points, in percent.
  void Expose(MainPart& part, double percent, Bar bar = MEDIUM_BAR);
};
REGISTER(ArmouredBoss)

void ArmouredBoss::Created() {
  Boss::Created();
  IsHideOnRadar = true; // its parts are the targets
}

void ArmouredBoss::InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                                     int level) {
  Boss::InitSpecification(maxHp, damage, speed, maxSpeed, accel, level);
  m_Collider->SetEnabled(false);
}

void ArmouredBoss::Battlecry() { m_StateMachine.ChangeState(CharacterAppearState::Instance()); }

// Call it after InitSpecification has set m_MaxHp, and once for a part: a second call would add a
// second destroy event and report the same loss twice. The shares needn't add up to 100. At 8
// percent a part gets 0.08 of m_MaxHp, and the parts of Boss2 come to 179 percent together.
void ArmouredBoss::Expose(MainPart& part, double percent, Bar bar) {
  if (bar) part.TakeHpBar(bar);
  part.ActiveStandalone(m_MaxHp * (percent / 100));
  part.AddDestroyEvent([this] { OnPartLost(); });
}

// Six small guns take turns. When they are gone it sinks, raises plates around itself and opens its sides, behind which
// the big guns wait.
class Boss2 : public ArmouredBoss {
 public:
  FIELDS(ArmouredBoss, m_LeftPanel, m_RightPanel, m_BorderBody, m_BodySprites)
  void InitWeaponPart(const PartInfos& partInfos, int level) override;
  void InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                         int level) override;
  void OnStartAppear() override;
  void OnExitAppear() override;
  void OnStartTransform() override;
  void OnRunning() override;
  void OnWeaponRunning() override;
  void FlashAll() override;
  int CountFiredGuns() const override { return 12; }

 private:
  void OnPartLost() override;
  Routine OnTransform();

  Ref<Animator> m_LeftPanel, m_RightPanel;
  Ref<Object> m_BorderBody;
  std::vector<Ref<PartSprite>> m_BodySprites;
  double m_WaitingNextShootTime = 2;
  // Index into kAttacks. Starting at 1 lets guns 3 to 5 fire first while 0 to 2 give their
  // warning.
  size_t m_CurrentSkillIndex = 1;
  bool IsPreFiring = false;
};
REGISTER(Boss2)

// What the wheel fires, and whose warning begins with it. The first two belong to its first stage.
struct Attack {
  std::vector<int> guns, warned;
  size_t next;
};
// The last number of an entry is the attack that follows it. Entries 0 and 1 take turns in the
// first stage, 2 and 3 in the second; nothing leads from one pair to the other, so OnTransform has
// to set the index.
const Attack kAttacks[] = {{{0, 1, 2}, {}, 1}, {{3, 4, 5}, {0, 1, 2}, 0}, {{6, 7}, {}, 3}, {{8}, {}, 2}};
constexpr size_t kBigSideGuns = 2;
constexpr int kPlates[] = {9, 10, 11};

void Boss2::InitWeaponPart(const PartInfos& partInfos, int level) {
  ArmouredBoss::InitWeaponPart(partInfos, level);
  for (const Ref<MainPart>& gun : m_MainParts) gun->SetSize(2);
  for (const int gun : {3, 4, 5, 6, 7}) m_MainParts[gun]->FaceToTarget(AIController::Instance()->FindingPlayer());
  m_MainParts[8]->SetFixedFireDirection(-Vec2::Up());
}

void Boss2::InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                              int level) {
  ArmouredBoss::InitSpecification(maxHp, damage, speed, maxSpeed, accel, level);
  for (int gun = 0; gun < 6; ++gun) Expose(*m_MainParts[gun], 8);
}

void Boss2::OnStartAppear() {
  ArmouredBoss::OnStartAppear();
  // For the way in; OnExitAppear puts the base speed back.
  m_Speed = m_MaxSpeed = 10;
  SendAllEnemiesAway();
  SetPosition(Camera::Position() + Vec2{0, 15});
}

void Boss2::OnExitAppear() {
  ArmouredBoss::OnExitAppear();
  m_Speed = m_MaxSpeed = m_BaseSpeed;
}

void Boss2::OnRunning() {
  ArmouredBoss::OnRunning();
  if (m_BorderBody) m_BorderBody->Rotate(30 * Time::Delta);
}

// Counts down to the next attack, fires it and picks the one after. An attack whose guns are all
// gone is passed over: with 3, 4 and 5 lost, index 1 becomes 0, guns 0 to 2 fire, and the index
// stays 0 because its follower has nothing left.
void Boss2::OnWeaponRunning() {
  if (IsHoldingFire || IsDead()) return; // on its way in, and while it transforms
  m_WaitingNextShootTime -= Time::Delta;
  // No entry of the table warns of the side guns, so their warning starts here, 0.7 seconds ahead.
  // The flag keeps it from starting again in each frame until the shot clears it.
  if (m_WaitingNextShootTime < 0.7 && m_CurrentSkillIndex == kBigSideGuns && !std::exchange(IsPreFiring, true))
    for (const int gun : kAttacks[kBigSideGuns].guns) m_MainParts[gun]->PlayPrefireEffect();
  if (m_WaitingNextShootTime > 0) return;
  m_WaitingNextShootTime = 3;
  if (m_EnragePoint == 1 && HasLost({6, 7, 8})) { // its plates have no guns, but it doesn't go quietly
    Start(BurstWrecks(1));
    return;
  }
  if (HasLost(kAttacks[m_CurrentSkillIndex].guns)) m_CurrentSkillIndex = kAttacks[m_CurrentSkillIndex].next;
  const Attack& skill = kAttacks[m_CurrentSkillIndex];
  for (const int gun : skill.guns) FireGun(size_t(gun));
  for (const int gun : skill.warned) m_MainParts[gun]->PlayPrefireEffect();
  if (!HasLost(kAttacks[skill.next].guns)) m_CurrentSkillIndex = skill.next;
  IsPreFiring = false;
}

void Boss2::FlashAll() {
  for (const Ref<PartSprite>& look : m_BodySprites) look->Flash();
  ArmouredBoss::FlashAll();
}

// The plates count in the second stage: it dies when parts 6 to 11 are all gone. Raising
// m_EnragePoint before the change of state keeps the first branch from being taken twice.
void Boss2::OnPartLost() {
  if (m_EnragePoint == 0 && HasLost({0, 1, 2, 3, 4, 5})) {
    m_EnragePoint = 1;
    m_StateMachine.ChangeState(CharacterTransformState::Instance());
  } else if (m_EnragePoint == 1 && HasLost({6, 7, 8, 9, 10, 11})) {
    m_StateMachine.ChangeState(CharacterDeadState::Instance());
  }
}

void Boss2::OnStartTransform() {
  IsHoldingFire = true;
  m_Speed = MaxSpeed();
  ChangeStage(2);
  Start(OnTransform());
}

// Sinks to a place 2 above the middle of the camera, worked out anew at each step in case the
// camera moves. Then it opens in order: the plates rise for 2 seconds before they are exposed, the
// panels open, and a second later the big guns are exposed and firing is allowed again.
Routine Boss2::OnTransform() {
  while (!StepTowards(Camera::Position() + Vec2{0, 2})) co_await Seconds(0);
  for (const int plate : kPlates) m_MainParts[plate]->PlayGunAnim("1", false);
  co_await Seconds(2);
  for (const int plate : kPlates) Expose(*m_MainParts[plate], 7, NO_BAR);
  for (int gun = 0; gun < 6; ++gun) m_MainParts[gun]->ShowDeadEffect(false);
  m_LeftPanel->SetTrigger("OpenLeft");
  m_RightPanel->SetTrigger("OpenRight");
  // The callback holds its own copy, since it may run after this routine has finished.
  const Ref<MainPart> center = m_MainParts[8];
  center->PlayGunAnim("start", false, [center] { center->PlayGunAnim("idle2", true); });
  co_await Seconds(1);
  for (const int gun : {6, 7}) Expose(*m_MainParts[gun], 30);
  Expose(*center, 50);
  IsHoldingFire = false;
  // The index still stands on an attack of the first stage. With 1 second on the timer the warning
  // begins after about 0.3 seconds and the shot follows 0.7 later.
  m_CurrentSkillIndex = kBigSideGuns;
  m_WaitingNextShootTime = 1;
  m_StateMachine.ChangeState(CharacterHoverState::Instance());
}

// Has six eyes, which wake up when its big guns are gone. Everything else falls silent while it launches its missiles.
class Boss3 : public ArmouredBoss {
 public:
  FIELDS(ArmouredBoss, m_Eyes)
  void InitWeaponPart(const PartInfos& partInfos, int level) override;
  void InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                         int level) override;
  void Reset() override;
  void OnStartAppear() override;
  void OnAppearing() override;
  void OnStartHover() override;
  Vec2 FindNewHoveringPosition() override;
  void OnWeaponRunning() override;
  void OnStartMissileState();
  void OnShootingMissileState();
  void OnExitMissileState();
  int CountFiredGuns() const override { return 5; }

 private:
  void OnPartLost() override;
  std::vector<Enemy121*> LivingEyes() const;
  void FireEyesInTurn(double pause);

  std::vector<Ref<Enemy121>> m_Eyes;
  int m_MissileState = 0;                         // 0 charging, 1 fired
  double m_CountdownMissileTime = 1, m_Quiet = 0; // seconds
  bool IsSideGunSpeedUp = false;
};
REGISTER(Boss3)

constexpr int kEye = 121, kMissileGuns = 3; // and the one after it
constexpr int kEyeStrength = 1195;          // a gun: there are six of them
constexpr double kLongestQuiet = 1.8;       // seconds between its eyes' beams

struct Boss3MissileState : CharacterState<Boss3MissileState, &Boss3::OnStartMissileState,
                                          &Boss3::OnShootingMissileState, &Boss3::OnExitMissileState> {};

void Boss3::InitWeaponPart(const PartInfos& partInfos, int level) {
  ArmouredBoss::InitWeaponPart(partInfos, level);
  for (const Ref<MainPart>& gun : m_MainParts) {
    gun->SetFireDirection(-Vec2::Up());
    gun->SetSize(2);
  }
}

void Boss3::InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                              int level) {
  ArmouredBoss::InitSpecification(maxHp, damage, speed, maxSpeed, accel, level);
  const PartInfo* strength = Catalogue().GetPartInfo(kEyeStrength, PartType::MAIN);
  for (const Ref<Enemy121>& eye : m_Eyes) {
    // Each eye gets 7 percent of the boss's hit points and sleeps until the second stage. Its
    // death is reported to OnPartLost like that of a gun, since the fight ends with the eyes.
    SetUpEnemy(*eye, {.id = kEye, .level = level, .hp = m_MaxHp * 0.07, .strength = strength});
    eye->Sleep();
    eye->IsBossPart = true;
    eye->SetDeadCallback([this] { OnPartLost(); });
  }
  Expose(*m_MainParts[0], 30);
  for (const int gun : {1, 2}) Expose(*m_MainParts[gun], 40);
}

// Its eyes leave play with it, or they would keep the level from ending.
void Boss3::Reset() {
  // The list is emptied first, and each callback is taken off before its eye is put out, so that
  // no eye reports a loss to a boss that is being reset.
  for (const Ref<Enemy121>& eye : std::exchange(m_Eyes, {})) {
    if (!eye) continue;
    eye->SetDeadCallback({});
    eye->Deactive();
  }
  ArmouredBoss::Reset();
}

void Boss3::OnStartAppear() {
  ArmouredBoss::OnStartAppear();
  SendAllEnemiesAway();
}

void Boss3::OnAppearing() {
  if (FlyInStep({0, 3})) m_StateMachine.ChangeState(CharacterHoverState::Instance());
}

void Boss3::OnStartHover() {
  ArmouredBoss::OnStartHover();
  m_Speed = m_MaxSpeed = 0.5;
}

// Drifts around the middle.
Vec2 Boss3::FindNewHoveringPosition() {
  m_HoverOffsetX = 1;
  m_HoverMinOffsetCameraY = 4;
  m_HoverMaxOffsetCameraY = 6;
  const Vec2 place = ArmouredBoss::FindNewHoveringPosition();
  m_HoverOffsetCameraY = m_OffsetMovingHover = 0;
  return place;
}

// Made afresh for each use and not kept, since eyes die between frames.
std::vector<Enemy121*> Boss3::LivingEyes() const {
  std::vector<Enemy121*> living;
  for (const Ref<Enemy121>& eye : m_Eyes)
    if (eye && eye->IsActive() && !eye->IsDead()) living.push_back(eye.Get());
  return living;
}

// So that there is always a beam, and never all of them.
void Boss3::FireEyesInTurn(double pause) {
  double wait = 0;
  // The wait grows from eye to eye: with a pause of 0.5 and four eyes left they fire after 0.5, 1,
  // 1.5 and 2 seconds.
  for (Enemy121* eye : LivingEyes()) eye->m_MainParts[0]->ReloadIn(wait += pause);
}

// While an eye hasn't finished its shot, the guns don't even reload. Once all have, m_Quiet grows
// in the later stages; past 1.8 seconds the missiles go off or, when both missile guns are lost,
// the eyes start a new round. With no eyes left the test for finished ones passes, so the guns
// aren't held up.
void Boss3::OnWeaponRunning() {
  if (IsHoldingFire || !IsReadyToShoot() || m_StateMachine.isInState(Boss3MissileState::Instance())) return;
  const std::vector<Enemy121*> eyes = LivingEyes();
  if (std::ranges::any_of(eyes, &Enemy121::IsBusy)) m_Quiet = 0;
  if (!std::ranges::all_of(eyes, &Enemy121::IsFinishedShoot)) return;
  if (m_EnragePoint > 0 && (m_Quiet += Time::Delta) > kLongestQuiet) {
    m_Quiet = 0;
    if (!HasLost({3, 4})) return m_StateMachine.ChangeState(Boss3MissileState::Instance());
    FireEyesInTurn(0.5);
  }
  for (int i = 0; i < CountFiredGuns(); ++i) {
    MainPart& gun = *m_MainParts[i];
    gun.OnReloading();
    if (!gun.IsReadyToShoot()) continue;
    // A ready missile gun doesn't fire here but hands over to the missile state, which silences
    // the rest first.
    if (i >= kMissileGuns) return m_StateMachine.ChangeState(Boss3MissileState::Instance());
    FireGun(size_t(i));
  }
}

void Boss3::OnStartMissileState() {
  m_MissileState = 0;
  // With the wait after the shot, the state lasts 3 + 2 = 5 seconds in the first stage and 1.8 + 1
  // = 2.8 later.
  m_CountdownMissileTime = m_EnragePoint > 0 ? 1.8 : 3;
  StopFire();
  for (const int gun : {3, 4}) m_MainParts[gun]->PlayPrefireEffect();
  for (Enemy121* eye : LivingEyes()) eye->StopFire();
}

void Boss3::OnShootingMissileState() {
  m_CountdownMissileTime -= Time::Delta;
  if (m_CountdownMissileTime > 0) return;
  // The countdown runs out twice. The first time m_MissileState goes from 0 to 1 and the missiles
  // are fired; the second time it is already 1, and the boss returns to its previous state.
  if (std::exchange(m_MissileState, 1) == 1) return m_StateMachine.RevertToPreviousState();
  m_CountdownMissileTime = m_EnragePoint > 0 ? 1 : 2;
  for (const int gun : {3, 4}) {
    m_MainParts[gun]->ResumeFire();
    m_MainParts[gun]->Fire();
  }
}

void Boss3::OnExitMissileState() {
  ResumeFire();
  for (Enemy121* eye : LivingEyes()) eye->ResumeFire();
  // Quiet time from before the volley doesn't count, or the next one could follow too soon.
  m_Quiet = 0;
  if (m_EnragePoint > 0) FireEyesInTurn(0.5);
}

void Boss3::OnPartLost() {
  const auto halve = [this](int gun) { m_MainParts[gun]->ChangeReloadTime(m_MainParts[gun]->GetReloadTime() / 2); };
  // HasLost({0}) stays true once the gun is gone, so without the flag the loss of gun 1 would
  // halve the reload time of gun 2 once more.
  if (m_EnragePoint == 0 && HasLost({0}) && !std::exchange(IsSideGunSpeedUp, true))
    for (const int gun : {1, 2}) halve(gun);
  if (m_EnragePoint == 0 && HasLost({0, 1, 2})) {
    m_EnragePoint = 1;
    ChangeStage();
    for (const int gun : {3, 4}) {
      halve(gun);
      Expose(*m_MainParts[gun], 30);
    }
    for (Enemy121* eye : LivingEyes()) {
      eye->WakeUp();
      eye->SetOrder(30);
    }
    FireEyesInTurn(0.8);
  } else if (m_EnragePoint == 1 && HasLost({3, 4})) {
    m_EnragePoint = 2;
    for (Enemy121* eye : LivingEyes()) eye->SpeedUp();
    FireEyesInTurn(1);
  }
  // Not an else: if the eyes died before guns 3 and 4 did, no further loss will come, and this
  // same call has to go from stage 1 over 2 to 3 and end the fight.
  if (m_EnragePoint == 2 && LivingEyes().empty()) {
    m_EnragePoint = 3;
    m_StateMachine.ChangeState(CharacterDeadState::Instance());
  }
}

// Fires its guns in groups. Now and then they all give way to a volley of the two at its flanks.
class Boss4 : public BigBoss {
 public:
  FIELDS(BigBoss)
  GUNS(.place = {0, 5.2}, .gate = 20,
       .groups = {{.id = 1, .guns = {{0, 15}, {1, 15}}, .headStart = 0.3},
                  {.id = 2, .guns = {{2, 25}}, .headStart = 0.3},
                  {.id = 3, .guns = {{3, 25}, {4, 25}}, .headStart = 0.7},
                  {.id = 4, .guns = {{5, 40}}, .headStart = 0.7},
                  {.id = VOLLEY, .guns = {{6, 5}, {7, 5}}, .volley = {pause(0.5), fire(6, 7)}},
                  {.id = EARLY_VOLLEY, .volley = {pause(0.5), fire(6, 7)}, .interval = 6, .livesWith = {0, 1, 2}}},
       .phases = {{0, {1, 2, EARLY_VOLLEY}}, {3, {3, 4, VOLLEY}}})

 protected:
  void InitBigBoss() override;
  void AttackBehavior() override;
  Routine Volley(const GunGroup& group) override;
  void OnGunFallen(int gun) override;

 private:
  // Volley knows a flank volley by an id of VOLLEY or more, so ordinary groups need ids below 5.
  enum { VOLLEY = 5, EARLY_VOLLEY };
  double _HoldingFireTime = 0; // for which all times stand still
};
REGISTER(Boss4)

void Boss4::InitBigBoss() {
  BigBoss::InitBigBoss();
  for (const int gun : {6, 7}) m_MainParts[gun]->AddShootDoneEvent([this] { _HoldingFireTime = 0.5; });
}

void Boss4::AttackBehavior() {
  if (_HoldingFireTime > 0)
    _HoldingFireTime -= Time::Delta;
  else
    BigBoss::AttackBehavior();
}

Routine Boss4::Volley(const GunGroup& group) {
  if (group.id >= VOLLEY) {
    // An upper bound: the event set in InitBigBoss cuts it to 0.5 when a flank gun is done. Should
    // neither finish its shot, the others wait the full 5 seconds.
    _HoldingFireTime = 5;
    for (int gun = 0; gun < 6; ++gun) {
      if (!IsOpen(gun) || HasLost({gun})) continue;
      CeaseFire(*m_MainParts[gun]);
      m_MainParts[gun]->PlayGunAnim("idle", true);
    }
  }
  co_await BigBoss::Volley(group);
}

// Goes by what is lost, not by the gun that fell. The two rules differ: group 2 is hurried when
// guns 0 and 1 are both gone and 2 still stands, while the loss of either 3 or 4 is enough for
// group 4 and the flank volley.
void Boss4::OnGunFallen(int) {
  if (HasLost({0, 1}) && !HasLost({2})) m_Schedule.Hurry(2, 0.5);
  if (!HasLost({3}) && !HasLost({4})) return;
  m_Schedule.Hurry(4, 0.6);
  m_Schedule.Hurry(VOLLEY, 0.7);
}

// Six side guns and a beam; then it unfolds, and what comes out are four sweeping guns around a big one.
class Boss5 : public ArmouredBoss {
 public:
  FIELDS(ArmouredBoss)
  void InitWeaponPart(const PartInfos& partInfos, int level) override;
  void OnAppearing() override;
  void OnRunning() override;
  void OnWeaponRunning() override;
  void OnStartTransform() override;
  int CountFiredGuns() const override { return 12; }

 private:
  void OnPartLost() override;
  bool ChargesLaser();
  Routine OnTransform();

  Ref<WeaponBoss5BigCenterGun> m_WeaponBigCenterGun;
  bool IsCharging = false;
};
REGISTER(Boss5)

constexpr int kLaserGun = 4, kFirstSideGun = 5, kLastSideGun = 10, kSecondCenterGun = 11;

void Boss5::InitWeaponPart(const PartInfos& partInfos, int level) {
  ArmouredBoss::InitWeaponPart(partInfos, level);
  for (const Ref<MainPart>& gun : m_MainParts) gun->SetSize(2);
  // These belong to the second stage and are stopped until OnTransform resumes them.
  for (const int gun : {0, 1, 2, 3, kSecondCenterGun}) m_MainParts[gun]->StopFire();
  m_WeaponBigCenterGun = m_MainParts[kLaserGun]->As<WeaponBoss5BigCenterGun>();
}

void Boss5::OnAppearing() {
  SendAllEnemiesAway();
  // Its parts are exposed on arrival, not on the way in.
  if (!FlyInStep({0, 5.2})) return;
  for (int gun = kFirstSideGun; gun <= kLastSideGun; ++gun) Expose(*m_MainParts[gun], 10, SMALL_BAR);
  Expose(*m_WeaponBigCenterGun, 40, NO_BAR);
  // Guns 5 and 8 wait the full reload time, 6 and 9 wait 0.3 seconds less, 7 and 10 wait 0.6 less.
  for (int gun = kFirstSideGun; gun <= kLastSideGun; ++gun) // the outer ones first
    m_MainParts[gun]->ReloadIn(m_MainParts[kFirstSideGun]->GetReloadTime() - 0.3 * ((gun - kFirstSideGun) % 3));
  m_StateMachine.ChangeState(CharacterWaitState::Instance());
}

void Boss5::OnRunning() {
  ArmouredBoss::OnRunning();
  if (Hub().IsDeveloper() && Input::HasKeyBegun("M") && !IsHoldingFire && !IsDead())
    m_StateMachine.ChangeState(CharacterTransformState::Instance());
}

// Asked again and again while the laser is ready. The exchange makes the side guns fire once, at
// the first of these calls; returning true then keeps OnWeaponRunning from the ordinary fire.
bool Boss5::ChargesLaser() {
  if (!m_WeaponBigCenterGun->IsLaserReady()) return IsCharging = false;
  if (!std::exchange(IsCharging, true)) // the side guns say so, and then wait for the beam
    for (int gun = kFirstSideGun; gun <= kLastSideGun; ++gun) FireGun(size_t(gun));
  m_WeaponBigCenterGun->PlayStartLaserEffect();
  return true;
}

void Boss5::OnWeaponRunning() {
  if (!IsHoldingFire && !IsDead() && !ChargesLaser()) ArmouredBoss::OnWeaponRunning();
}

void Boss5::OnStartTransform() {
  // The stage is raised here and not in OnPartLost, so a second entry into the state does nothing.
  if (std::exchange(m_EnragePoint, 1) != 0) return;
  ChangeStage();
  Start(OnTransform());
}

// Two seconds pass before the new guns are exposed and resumed. Guns 2, 3 and the big one begin
// first, and 0 and 1 half an attack interval later, so that the two pairs are out of step.
Routine Boss5::OnTransform() {
  m_Image->TriggerAnim("State_2");
  co_await Seconds(0.6);
  m_Image->SetSprite(Picture("boss_5_open"));
  co_await Seconds(1.4);
  for (const int gun : {0, 1}) Expose(*m_MainParts[gun], 15, SMALL_BAR);
  for (const int gun : {2, 3}) Expose(*m_MainParts[gun], 15);
  Expose(*m_MainParts[kSecondCenterGun], 40);
  const auto begin = [this](int gun) {
    m_MainParts[gun]->Reload();
    m_MainParts[gun]->ResumeFire();
  };
  for (const int gun : {2, 3}) begin(gun);
  m_MainParts[kSecondCenterGun]->ResumeFire();
  co_await Seconds(m_MainParts[1]->GetAttackSpeed() / 2);
  for (const int gun : {0, 1}) begin(gun);
}

void Boss5::OnPartLost() {
  // HasLost is asked first, so that another loss doesn't clear IsCharging. When the laser gun
  // falls while charging, guns 6 and 9 reload in 0.4 seconds, 7 and 10 in 0.6, 5 and 8 in 0.8.
  if (HasLost({kLaserGun}) && std::exchange(IsCharging, false)) // they need not wait any more
    for (int gun = kFirstSideGun; gun <= kLastSideGun; ++gun) m_MainParts[gun]->ReloadIn(0.4 + 0.2 * (gun % 3));
  // Each stage hands out the whole of the hit points: six side guns at 10 percent and the laser
  // gun at 40, then four guns at 15 and the big one at 40.
  if (m_EnragePoint == 0 && HasLost({4, 5, 6, 7, 8, 9, 10}))
    m_StateMachine.ChangeState(CharacterTransformState::Instance());
  else if (m_EnragePoint == 1 && HasLost({0, 1, 2, 3, kSecondCenterGun}))
    m_StateMachine.ChangeState(CharacterDeadState::Instance());
}

}
