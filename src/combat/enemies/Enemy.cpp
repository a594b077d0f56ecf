/*
 * Carries an enemy through its life: PrepareEnemy takes it from a pool and sets it up, Battlecry
 * starts it, OnRunning ages it, and in the end it is killed, with drops, or removed by Execute.
 * The order inside SetUpEnemy matters, since later steps read fields that earlier ones fill in.
 * Shots have two ways in: OnWeaponRunning reloads the guns and calls Fire, and Perform plays a
 * list of steps through Do and FireGun. Hits, shooting and removal at the border depend on
 * IsInSideCamera, while IsHoldingFire keeps the guns quiet during an entry.
 */
#include "combat/enemies/Enemy.h"

#include "combat/enemies/EnemyHull.h"
#include "combat/entities/AIController.h"
#include "combat/entities/CameraController.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/MainPart.h"
#include "core/SoundManager.h"
#include "core/SpriteManager.h"
#include "core/ToInt.h"
#include "core/Utilss.h"
#include "data/CharacterInfo.h"
#include "data/GameData.h"
#include "data/PartInfo.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/PhotonEndlessPvPManager.h"
#include "profile/MissionEvents.h"
#include "profile/PlayerProgress.h"

REGISTER(Enemy)

namespace {

constexpr double kSight = 19; // units: as far as an enemy fires, and as far behind the ship as it is kept

// By EnemyType: hit points as a multiple of the combat value, and points of the kill.
struct DuelWorth {
  double hp;
  int points;
};
// The rows stand in the order of EnemyType, which InitDuelWorth uses as an index, so a new type
// needs its row at the same place. A type beyond the end keeps the hit points that it had.
constexpr DuelWorth kDuelWorth[] = {{1, 1000}, {5, 5000}, {10, 20000}, {100, 100000}, {1, 2000}};

}

Enemy::Enemy() { SetIngameType(::IngameType::ENEMY); }

void Enemy::Created() {
  Init();
  m_MaxAttackSpeed = 0.2;
}

void Enemy::Init() {
  Character::Init();
  m_TargetType = ::IngameType::MAIN_FIGHTER;
}

void Enemy::Reset() {
  Character::Reset();
  // Undoes MakeTarget: a gun that was a target of its own in the last life must not start the next
  // one as such.
  for (const Ref<MainPart>& part : m_MainParts)
    if (part) part->EndStandalone();
  m_CurrentLifeTime = 0;
  IsLastEnemy = false;
}

// Guns beyond those of its catalogue row are like the last of them.
void Enemy::InitWeaponPart(const PartInfos& partInfos, int level) {
  PartInfos rows = partInfos;
  // back() needs at least one row, hence the check. With 2 rows and 5 guns, guns 2, 3 and 4 get
  // copies of row 1; with more rows than guns nothing is cut off.
  if (!rows.empty()) rows.resize(std::max(rows.size(), m_MainParts.size()), rows.back());
  Character::InitWeaponPart(rows, level);
}

void Enemy::InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                              int level) {
  Character::InitSpecification(maxHp, damage, speed, maxSpeed, accel, level);
  InitExp();
  if (Mode().isDuel) InitDuelWorth();
  m_CurrentLifeTime = 0;
  if (!Mode().hasDifficulties) return;
  if (const double percent = Hub().GetEnemyHPConfig(m_EnemyType); percent > 0) AddPermanentPercentHp(percent);
}

void Enemy::InitExp() { m_Exp = Catalogue().GetEnenyExp(m_World, m_EnemyType); }

void Enemy::InitDuelWorth() {
  const BigNumber& combat = Hub().CombatKHP();
  if (const size_t kind = size_t(m_EnemyType); kind < std::size(kDuelWorth)) {
    const PhotonEndlessPvPManager* referee = PhotonEndlessPvPManager::Instance();
    // With a combat value of 10000, row 1 and no referee, the enemy gets 10000 * 5 * 1 = 50000 hit
    // points and 5000 points, to which the last line of the method adds 10000 / 500 = 20.
    m_BaseMaxHp = m_MaxHp = m_HP = combat * kDuelWorth[kind].hp * (referee ? referee->currentHPRatio : 1);
    m_PvpPoint = kDuelWorth[kind].points;
  }
  m_PvpPoint += ToInt((combat / 500).ToDouble());
}

// With a strength of its own the enemy ignores the damage passed in: a base of 50 with an increase
// of 10 gives 70 at level 3 and 50 at level 1. Otherwise the argument counts, multiplied by the
// power rate of its catalogue row if it has one.
BigNumber Enemy::CountDamage(const BigNumber& damage) {
  if (!m_Strength) return Character::CountDamage(m_CharacterInfo ? damage * m_CharacterInfo->powerRate : damage);
  return Character::CountDamage(m_Strength->damage + ToInt(m_Strength->increaseDamage * (m_Level - 1)));
}

void Enemy::OnRunning() {
  Character::OnRunning();
  if (m_MinLifeTime > 0) m_MinLifeTime -= Time::Delta;
  m_CurrentLifeTime += Time::Delta;
  // OnChangeEnragePoint stores the point for MEDIUM enemies only, so for other types the call
  // returns without effect. A medium enemy leaves the scene at 20 seconds, unless it is the last
  // one.
  if (m_CurrentLifeTime >= 15 && m_EnragePoint == 0) OnChangeEnragePoint(1);
  if (m_CurrentLifeTime >= 20 && m_EnragePoint == 1) OnChangeEnragePoint(2);
  const bool isBoss = m_EnemyType == EnemyType::BOSS;
  // The share of its points that a duel pays falls while the enemy lives, ten times slower for a
  // boss, and stays between 100 and 50 percent. DuelPoints applies it: 1000 points at 75 give 750.
  m_LifeTime = std::clamp(m_LifeTime - Time::Delta * m_LifeTimeSpeed * (isBoss ? 0.1 : 1), 50.0, 100.0);
  if (IsLastEnemy || isBoss || m_EnemyType == EnemyType::ALIEN || IsDeactive()) return;
  if (PlayerPosition().y > Position().y + kSight) Execute();
}

void Enemy::OnChangeEnragePoint(int point) {
  if (m_EnemyType != EnemyType::MEDIUM) return;
  m_EnragePoint = point;
  if (point == 1) {
    for (const Ref<MainPart>& part : m_MainParts)
      if (part) part->ChangeReloadTime(0.5 * part->GetAttackSpeed());
  } else if (point == 2 && !IsLastEnemy) {
    StopFire();
    m_StateMachine.ChangeState(CharacterMoveOutState::Instance());
  }
}

void Enemy::OnWeaponRunning() {
  // Returning before the loop stops the reloading too, so guns that are held do not save up a shot
  // for later.
  if (IsHoldingFire || !IsReadyToShoot()) return;
  for (const Ref<MainPart>& part : m_MainParts) {
    if (!part) continue;
    part->OnReloading();
    if (part->IsReadyToShoot()) Fire();
  }
}

bool Enemy::IsReadyToShoot() {
  if (!IsInSideCamera && m_EnemyType != EnemyType::BOSS) return false;
  return Vec2::Distance(Position(), PlayerPosition()) <= kSight;
}

void Enemy::OnExitAppear() {
  Character::OnExitAppear();
  if (Hub().GetCurrentGameMode() == GameMode::NORMAL) return;
  for (const Ref<MainPart>& part : m_MainParts)
    if (part) part->EndReload();
}

void Enemy::OnHit(const BigNumber& damage, Vec2 hitPos, const std::string& info) {
  if (IsInSideCamera) {
    const Vec2 place = Position();
    Character::OnHit(damage, hitPos, info);
    if (IsGoodToDamageDrop()) Hub().DropPartItem(place);
    if (m_Image && !IsDeactive() && m_Image->Flash()) SoundManager::EnemyHit(place);
    if (m_Hull && !IsDeactive()) m_Hull->SetHealth(GetCurrentHpPercentage());
  }
  const bool isFrail = m_EnemyType == EnemyType::SMALL || m_EnemyType == EnemyType::ALIEN;
  if (isFrail && info == "Destroy") Dead(); // an electric core's ball spares only the big ones
}

void Enemy::UpdateImage() {
  Character::UpdateImage();
  if (!m_Hull && m_Image) m_Hull = m_Image->Get<EnemyHull>();
  if (!m_Hull) return;
  m_Hull->Show(m_EnemyType != EnemyType::TOWER && m_EnemyType != EnemyType::METEORITE);
  m_Hull->Mount(m_MainParts);
  m_Hull->SetFuse(IsBursting());
  m_HpBarOffset = m_Hull->Top() + 0.1;
}

void Enemy::OnHit(const BigNumber& damage) { OnHit(damage, Position(), ""); }

BigNumber Enemy::GetImpactDamage() {
  // An enemy without a first gun does no damage by ramming. With a gun damage of 40 a tower does
  // 80, a medium enemy 120 and any other 40.
  if (m_MainParts.empty() || !m_MainParts.front()) return 0;
  const int factor = m_EnemyType == EnemyType::TOWER ? 2 : m_EnemyType == EnemyType::MEDIUM ? 3 : 1;
  return m_MainParts.front()->GetDamage() * factor;
}

bool Enemy::IsGoodToDeadDrop() {
  if (m_EnemyType == EnemyType::TOWER || m_EnemyType == EnemyType::MEDIUM) return Hub().IsGoodToDropFromMediumEnemy();
  return Character::IsGoodToDeadDrop();
}

void Enemy::OnStartDead() {
  Character::OnStartDead();
  Hub().Level().Killed.Raise(*this);
  PutEffect(Position(), int(Size()));
  OnDrop();
  Deactive();
}

int Enemy::DuelPoints() const { return ToInt(m_LifeTime * m_PvpPoint / 100); }
CharacterSize Enemy::Size() const { return m_CharacterInfo ? m_CharacterInfo->size : CharacterSize::SMALL; }

void Enemy::OnDrop() {
  const int pieces = GameData::GetGoldPiece(GetEarningGold(), Size());
  IngameEntityManager& registry = *IngameEntityManager::Instance();
  const int kind = Mode().hasPlacedDrops ? registry.GetDropID(m_DropMatchID) : 0;
  // The entry is emptied when its item is due, so a second enemy with the same match id does not
  // give it again. Kind 0 means that nothing was placed, and only then is the first flag of
  // DeadDropItem true.
  if (kind != 0) registry.EditDropMatch(m_DropMatchID, 0);
  if (kind == 1 || kind == 2) Hub().DropPowerBoosterItem(Position(), kind, false);
  Hub().DeadDropItem(this, Position(), pieces, kind == 0, false);
}

void Enemy::Execute() {
  Character::Execute();
  Deactive();
}

void Enemy::TriggerEntered(Trigger& other) {
  const std::string& tag = other.GetObject()->Tag();
  if (CameraController::IsBorder(*other.GetObject()) && !IsInSideCamera) {
    if (Mode().isHitAtBorder) IsInSideCamera = true;
    if (m_EnemyType == EnemyType::BOSS) return;
    // Two seconds of grace after it meets the border: TriggerExited ignores an exit until they
    // have run out, so an enemy that crosses the line on its way in is not removed.
    m_MinLifeTime = 2;
  } else if (tag == "Enemy" && m_EnemyType == EnemyType::MEDIUM) {
    const Enemy* enemy = other.GetObject()->Get<Enemy>();
    const EnemyType type = enemy ? enemy->m_EnemyType : EnemyType::SMALL;
    if (type == EnemyType::TOWER || type == EnemyType::MEDIUM || type == EnemyType::METEORITE)
      FindOtherHoveringPosition(other.GetObject()->Position());
  } else if (tag == "SuperBoom" && Camera::Sees(Position(), 1)) { // its ring reaches farther than the view
    if (m_EnemyType == EnemyType::ALIEN)
      OnHit(m_MaxHp / 2);
    else if (m_EnemyType != EnemyType::BOSS && m_EnemyType != EnemyType::METEORITE)
      Dead();
  }
}

void Enemy::TriggerExited(Trigger& other) {
  if (m_EnemyType == EnemyType::BOSS || m_EnemyType == EnemyType::ALIEN) return;
  if (!CameraController::IsBorder(*other.GetObject())) return;
  if (IsInSideCamera && m_MinLifeTime <= 0 && !IsInView(GetObject())) Execute();
}

// Tries up to 32 places until one is at least 1 unit from the present hovering place. The first 16
// lie on the side away from v, the later ones along a single random direction. If no try succeeds,
// the last one is taken. Clamping to the camera comes after the test, so the result may still lie
// nearer than 1 unit. Each try also draws new hover offsets, and those of the last remain.
Vec2 Enemy::FindOtherHoveringPosition(Vec2 v) {
  const Vec2 way = v - Position();
  Vec2 direction = way.Length() > 0.00001 ? way.Normalized() : Vec2{};
  const double speed = Speed();
  Vec2 place;
  for (int tries = 0; tries < 32; ++tries) {
    if (tries == 16) direction = Vec2::FromAngle(RandomFloat(0, 360)); // it stands right on the other, or is hemmed in
    m_OffsetMovingHover = RandomFloat(-speed, speed);
    m_HoverOffsetCameraY = RandomFloat(2, m_HoverOffsetY);
    place = Position() - direction * RandomFloat(0, m_HoverOffsetX);
    if (Vec2::Distance(place, m_HoveringPosition) >= 1) break;
  }
  return m_HoveringPosition = Utilss::ClampCamera(place);
}

void Enemy::MoveOut() {
  if (m_EnemyType != EnemyType::METEORITE && !IsBossPart) m_StateMachine.ChangeState(CharacterMoveOutState::Instance());
}

void Enemy::OnStartMoveOut() {
  Character::OnStartMoveOut();
  m_MaxSpeed = 10;
  m_Acceleration = 30;
  m_OutPosition = {Position().x < Camera::Position().x ? -15.0 : 15.0, Camera::Position().y};
}

void Enemy::OnMovingOut() {
  Character::OnMovingOut();
  if (StepTowards(m_OutPosition) && m_EnemyType != EnemyType::ALIEN) Execute();
}

bool Enemy::HandleMessage(const Telegram& message) {
  Character::HandleMessage(message);
  if (message.Msg == MessageTypes::Msg_Dead && message.Sender == kStageClear) Dead();
  return true;
}

void Enemy::OnHandleGlobalMessage(const Telegram& message) {
  if (message.Msg == MessageTypes::Msg_MoveOut) MoveOut();
}

void Enemy::OnMovingBySplineOrbit() {
  if (m_Spline)
    Character::OnMovingBySplineOrbit();
  else
    EndOrbit();
}

void Enemy::OnFacingGunToPlayer() {
  for (const Ref<MainPart>& part : m_MainParts) {
    Object* sprite = part ? part->GetGunSprite() : nullptr;
    if (!sprite) continue;
    const Vec2 way = PlayerPosition() - sprite->Position();
    m_Direction = way.Length() > 0.00001 ? way.Normalized() : Vec2{};
    sprite->SetLocalAngle(m_Direction.Angle());
  }
}

void Enemy::RotateByPlayer(Object* rotateTransform, double rotateSpeed) {
  if (!rotateTransform) return;
  const Vec2 way = rotateTransform->Position() - PlayerPosition(); // its lower side faces the ship
  const double wanted = way.Length() > 0.00001 ? way.Angle() : 0;
  rotateTransform->SetAngle(Utilss::TurnedBy(rotateTransform->Angle(), wanted, Time::Delta * rotateSpeed));
}

void Enemy::AwakeEnemyMedium() {
  Init();
  m_EnemyType = EnemyType::MEDIUM;
  IsAI = IsFollowCamera = true;
  m_StateMachine.ChangeState(CharacterWaitState::Instance());
}

void Enemy::AwakeEnemyTower() {
  Init();
  m_EnemyType = EnemyType::TOWER;
  IsAI = true;
}

void Enemy::SetupMovePath(const Spline* path, bool isFollowPath) {
  SetMovePath(true);
  if (path) OnMovePathSetup(Camera::Position().y, path->DrawnPoints(10), isFollowPath);
}

void Enemy::SetupRandomPath(const std::vector<Ref<Spline>>& paths, bool isFollowPath) {
  // RandomInt leaves out its upper limit, so count itself is not drawn as an index. Without paths
  // SetupMovePath gets null and sets no points.
  const int count = int(paths.size());
  SetupMovePath(count > 0 ? paths[RandomInt(0, count)].Get() : nullptr, isFollowPath);
}

void Enemy::EnableMovePath(const std::vector<Ref<Spline>>& paths) {
  _IsChangeSpeed = false;
  IsFollowCamera = true;
  const bool isEvenLevel = MyProgress().GetSelectedLevel() % 2 == 0;
  if (paths.empty()) Log::Once(GetObject()->Name() + " has no path to move on");
  SetupMovePath(paths.empty() ? nullptr : paths[isEvenLevel && paths.size() > 1 ? 1 : 0].Get(), false);
  // About half of the enemies start on the path at once. The others fly in first, with the
  // collider off and fire held; FlyIn and ApearingByMovePath undo both on arrival, or the enemy
  // could neither be hit nor shoot.
  const bool isAtOnce = RandomInt(0, 2) == 1;
  if (m_Collider) m_Collider->SetEnabled(isAtOnce);
  if (!isAtOnce) IsHoldingFire = true;
  m_StateMachine.ChangeState(isAtOnce ? static_cast<State<Character>*>(CharacterMovePathState::Instance())
                                      : CharacterAppearState::Instance());
}

bool Enemy::FlyIn(int lowestMaxSpeed, int highestMaxSpeed) {
  const Vec2 camera = Camera::Position();
  if (!_IsChangeSpeed && Position().y < camera.y + 11) {
    // Lets the braking happen once for each entry. Without the flag the speed would be put back to
    // 3 and a new maximum drawn in each frame.
    _IsChangeSpeed = true;
    m_Speed = 3;
    m_Acceleration = 1;
    m_MaxSpeed = RandomInt(lowestMaxSpeed, highestMaxSpeed + 1);
  }
  if (!StepTowards(camera + m_AppearingOffsetPos)) return false;
  IsHoldingFire = false;
  ResetSpeed();
  return true;
}

void Enemy::ApearingByMovePath() {
  if (!FlyIn(6, 8)) return;
  IsInSideCamera = true;
  if (m_Collider) m_Collider->SetEnabled(true);
  m_StateMachine.ChangeState(CharacterMovePathState::Instance());
}

void Enemy::FallDown(double lowestSpeed) {
  AdvanceSpeed(lowestSpeed, MaxSpeed());
  GetObject()->Translate(GetObject()->Up() * (-Speed() * Time::Delta));
}

void Enemy::OnShootDoneEvent() { CalmDown("idle"); }

void Enemy::CalmDown(std::string_view clip) {
  if (m_Image) m_Image->PlayAnimationWithMix(clip, true, 0.3);
  for (const Ref<MainPart>& part : m_MainParts)
    if (part) part->StopPrefireEffect();
}

void Enemy::Play(std::string_view clip) {
  if (m_Hull && clip.starts_with("shoot")) m_Hull->Open();
  if (m_Image) m_Image->PlayAnimation(clip, true);
}

// A step acts first and then waits, and a negative length means no wait. A CHARGE warns, waits and
// fires. IN_TURN fires gun after gun: with guns 0, 1 and 2, a time of 0.2 seconds and gun 1
// destroyed it takes 0.4 seconds, as a missing or dead gun costs no time. The span does not own
// the steps, so the caller must keep them alive until the routine has ended.
Routine Enemy::Perform(std::span<const EnemyStep> attack) {
  for (const Step& step : attack) {
    Do(step.kind == Step::CHARGE ? Step::PREFIRE : step.kind, step);
    if (const double seconds = SecondsOf(step); seconds >= 0) co_await Seconds(seconds);
    if (step.kind == Step::CHARGE) Do(Step::FIRE, step);
    if (step.kind != Step::IN_TURN) continue;
    for (const int gun : step.guns)
      if (FireGun(size_t(gun))) co_await Seconds(step.seconds());
  }
}

double Enemy::SecondsOf(const Step& step) {
  return step.kind == Step::CHARGE || step.kind == Step::PAUSE ? step.seconds() : -1;
}

void Enemy::Do(Step::Kind kind, const Step& step) {
  if (kind == Step::PLAY) Play(step.clip);
  // Relies on the order of Step::Kind: the kinds up to FIRE_EFFECT go on to the guns, and those
  // after it end here.
  if (kind > Step::FIRE_EFFECT) return;
  if (m_Hull) m_Hull->Open();
  const size_t count = step.guns.empty() ? m_MainParts.size() : step.guns.size();
  for (size_t i = 0; i < count; ++i) {
    const size_t index = step.guns.empty() ? i : size_t(step.guns[i]);
    if (kind == Step::FIRE) FireGun(index);
    if (kind == Step::PREFIRE && Gun(index)) Gun(index)->PlayPrefireEffect();
    if (kind == Step::FIRE_EFFECT && Gun(index)) Gun(index)->PlayFireEffect();
  }
}

bool Enemy::FireGun(size_t index) {
  MainPart* gun = Gun(index);
  if (!gun || gun->IsDead()) return false;
  gun->SetFireDirection(GetFireDirection());
  gun->Fire();
  return true;
}

void Enemy::MakeTarget(MainPart& gun, const BigNumber& hp, Callback whenDestroyed) {
  gun.TakeHpBar();
  gun.ActiveStandalone(hp);
  gun.AddDestroyEvent(std::move(whenDestroyed));
}

void Enemy::ClearMainpartShootDoneEvent() {
  for (const Ref<MainPart>& part : m_MainParts)
    if (part) part->ClearShootDoneEvent();
}

void Enemy::OnDeadEnemyMedium(bool IsExplode) {
  // The events are cleared first and the routines stopped below, so that neither a late gun nor an
  // attack under way acts on the dying enemy.
  ClearMainpartShootDoneEvent();
  OnShootDoneEvent();
  StopRoutines();
  ShakeCamera(0.1);
  if (IsExplode) ExplodeDead();
}

// Sends out a ring of 6 to 11 bullets, evenly spread: with 8 they leave 45 degrees apart. Each
// does the damage of the first gun, or none without such a gun. If no bullet can be taken, the
// rest of the ring is dropped.
void Enemy::ExplodeDead() {
  const BigNumber damage = m_MainParts.empty() || !m_MainParts.front() ? 0 : m_MainParts.front()->GetDamage();
  const int count = RandomInt(6, 12);
  for (int i = 0; i < count; ++i) {
    Bullet* bullet = Bullet::Take("Bullet_1", Position());
    if (!bullet) return;
    const int speed = RandomInt(6, 10);
    bullet->InitBullet(damage, speed, speed, speed, 0, 0, BulletType::STRAIGHT, ::IngameType::MAIN_FIGHTER, "bullet_14",
                       0, 0, 0);
    bullet->IsInSideCamera = true;
    bullet->FireTowardTarget(Position() + Utilss::RotateVector(Vec2::Up(), 360.0 / count * i));
    bullet->FollowCamera(false);
  }
}

bool Enemy::IsOutCamera(double YCamCheck) const { return Position().y > Camera::Position().y + YCamCheck; }

MainPart* Enemy::Gun(size_t index) const {
  if (index < m_MainParts.size() && m_MainParts[index]) return m_MainParts[index].Get();
  Log::Once(std::string(GetObject()->Name()) + " has no gun " + std::to_string(index));
  return nullptr;
}

Enemy* PrepareEnemy(const EnemyOrder& order) {
  const CharacterInfo* row = Catalogue().GetEnemyInfo(order.id);
  Object* object = row ? SpriteManager::SpawnEnemyPool(order.name) : nullptr;
  Enemy* enemy = object ? object->Get<Enemy>() : nullptr;
  if (!enemy) {
    Log::Once("There is no enemy " + std::to_string(order.id) + " made from " + order.name);
    if (object) SpriteManager::DespawnPool(object);
    return nullptr;
  }
  // A pooled object may still have the scale and angle of its last life. They are put back before
  // Battlecry, where some enemies set a scale of their own.
  object->SetPosition(order.position);
  object->SetLocalScale(1);
  object->SetLocalAngle(0);
  SetUpEnemy(*enemy, order);
  return enemy;
}

// Needs an id that has a catalogue row, which PrepareEnemy has looked up before; any other caller
// must make sure of it itself.
void SetUpEnemy(Enemy& enemy, const EnemyOrder& order) {
  const GameData& data = Catalogue();
  const CharacterInfo* row = data.GetEnemyInfo(order.id);
  enemy.RegisterInScene();
  enemy.IsLastEnemy = order.isLastEnemy;
  enemy.m_Strength = order.strength;
  Character::PartInfos guns;
  for (const int id : row->weapons) guns.push_back(data.GetPartInfo(id, PartType::MAIN));
  enemy.InitCharacterInfo(row);
  enemy.InitWeaponPart(guns, order.level);
  enemy.m_DropMatchID = order.dropMatchID;
  // Must be set before InitSpecification, whose InitExp looks up the experience by m_World.
  enemy.m_World = row->world;
  // The hit points of the order win if they are above 0, otherwise those of the catalogue for this
  // level count. The factor applies to both, so 200 with a factor of 1.5 gives 300.
  const BigNumber hp = order.hp > 0 ? order.hp : GameData::GetEnemyHP(*row, order.level);
  enemy.InitSpecification(hp * order.hpFactor, 0, row->speed * order.speedFactor, row->maxSpeed * order.speedFactor,
                          row->acceleration, order.level);
  enemy.UpdateWeaponBulletInfo();
  enemy.InitDrop(row->deadDropRate, row->damagedDropRate, row->goldEarn);
}

void MarkInsideCamera(Character& enemy) {
  if (IsInView(enemy.GetObject())) enemy.IsInSideCamera = true;
}

// Null means that nothing was made, so callers have to check. Whatever they set on the result
// comes after Battlecry has run, as with the side of a drone.
Enemy* SpawnEnemy(const EnemyOrder& order) {
  Enemy* enemy = PrepareEnemy(order);
  if (!enemy) return nullptr;
  enemy->Battlecry();
  MarkInsideCamera(*enemy);
  return enemy;
}
