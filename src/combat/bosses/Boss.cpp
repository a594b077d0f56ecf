/*
 * Carries a boss from its creation to its wreck and gives the kinds of bosses their shared tools
 * for flight, stages and guns. Death runs in two parts: OnStartDead silences the guns and clears
 * the air once, then OnDying is called step by step, sets off the chained explosions and, when its
 * time is up, pays out and destroys the object. The hold on fire is shared state: it keeps the
 * boss quiet on the way in and also tells FlyInStep whether the arrival is news.
 */
#include "combat/bosses/Boss.h"

#include "combat/bosses/BossWeapon.h"
#include "combat/bosses/GunSchedule.h"
#include "combat/enemies/Hazards.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/entities/ItemManager.h"
#include "combat/player/IngameItem.h"
#include "combat/weapons/Bullet.h"
#include "combat/weapons/LaserBeams.h"
#include "core/SoundManager.h"
#include "core/Utilss.h"
#include "data/CharacterInfo.h"
#include "engine/Animator.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "engine/Visuals.h"
#include "game/EnviromentController.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"

REGISTER(Boss)

namespace {

void Darken(bool isDark) {
  if (EnviromentController* sky = Hub().GetEnviromentController()) sky->Darken(isDark);
}

// In a ring around the wreck.
void ThrowEmbers(MainPart& wreck) {
  constexpr int kEmbers = 10;
  constexpr double kSpeed = 4;
  const Vec2 from = wreck.Position();
  const double turn = RandomFloat(0, 360);
  PutEffect(from, 2);
  // Ten embers stand 36 degrees apart, and the random turn shifts the whole ring. If no bullet is
  // to be had, the rest of the ring is left out.
  for (int i = 0; i < kEmbers; ++i) {
    Bullet* ember = Bullet::Take("Bullet_1", from);
    if (!ember) return;
    ember->InitBullet(wreck.GetDamage(), kSpeed, kSpeed, kSpeed, 0, 0, BulletType::STRAIGHT, IngameType::MAIN_FIGHTER,
                      "bullet_18", 0, 0, 0);
    ember->FireTowardTarget(from + Vec2::FromAngle(turn + 360.0 / kEmbers * i));
  }
}

}

void Boss::Created() {
  if (m_GunPaint > 0) PaintGuns();
  Init();
  m_StateMachine.ChangeState(CharacterWaitState::Instance());
}

void Boss::Init() {
  Enemy::Init();
  IsAI = IsFollowCamera = true;
  m_EnemyType = EnemyType::BOSS;
  Hub().SetActiveWinDetectingCollider(false);
  Darken(true);
  m_ExplosionPositions.clear();
  if (!m_ExplosionPositionParent) return;
  for (Object* place : m_ExplosionPositionParent->Children()) m_ExplosionPositions.emplace_back(place);
}

// Appends the paint to the current name: with paint 2 a picture "gun" becomes "gun_2". A second
// call would make it "gun_2_2", so it belongs in Created, which runs it once.
void Boss::PaintGuns() {
  for (const Ref<MainPart>& gun : m_MainParts)
    for (Object* part : {gun->GetObject(), gun->GetObject()->Find("Hatch")}) // which it waits behind
      if (Sprite* look = part ? part->Get<Sprite>() : nullptr)
        look->Image = Picture(look->Image.Name() + "_" + std::to_string(m_GunPaint));
}

void Boss::Deactive() {
  // This boss may still be in the list, so it has to be left out; the sky stays dark as long as
  // another boss is there.
  const auto isOther = [this](const IngameObject* enemy) {
    const Boss* boss = enemy->Get<Boss>();
    return boss && boss != this;
  };
  if (std::ranges::none_of(IngameEntityManager::Instance()->GetAllEnemyByType(::IngameType::ENEMY), isOther))
    Darken(false);
  Reset();
  GetObject()->Destroy();
}

void Boss::EnableMovePath(const std::vector<Ref<Spline>>& paths) {
  IsHoldingFire = true;
  GetObject()->SetLocalScale(1);
  SetupRandomPath(paths);
  if (m_Collider) m_Collider->SetEnabled(false);
  m_StateMachine.ChangeState(CharacterAppearState::Instance());
}

void Boss::SendAllEnemiesAway() {
  IngameEntityManager::Instance()->SendMessageToAllEnemy({.Msg = MessageTypes::Msg_MoveOut, .DispatchTime = 0});
}

bool Boss::FlyInStep(Vec2 place) {
  // Worked out anew in each step, because the camera may have moved since the last.
  m_MovingTargetPos = Camera::Position() + place;
  // The exchange is reached only on arrival and returns the old hold, so later calls give false.
  // Whoever flies in has to set IsHoldingFire first, or the arrival goes unnoticed.
  return StepTowards(m_MovingTargetPos) && std::exchange(IsHoldingFire, false);
}

bool Boss::HasLost(const std::vector<int>& guns) const {
  // An empty list counts as lost, and each number has to be a gun that exists.
  return std::ranges::all_of(guns, [this](int gun) { return m_MainParts[size_t(gun)]->IsDead(); });
}

bool Boss::IsOpen(int gun) const { return Gun(size_t(gun)) && Gun(size_t(gun))->GetMaxHp() > 0; }

void Boss::ShowWounds(double lost) {
  constexpr Vec2 kPlaces[] = {{-0.9, 0.2}, {0.8, -0.4}, {0.3, 0.7}, {-0.4, -0.7}, {1.2, 0.2}};
  // Five places and a factor of six: the first wound comes at a sixth of the strength lost, three
  // are there at a half, all five from five sixths on. m_Wounds remembers those already made, so
  // repeated calls add only the new ones.
  while (m_Image && m_Wounds < std::min(std::size(kPlaces), size_t(lost * (std::size(kPlaces) + 1))))
    if (Object* wound = Template("BossScar").Make(m_Image->GetObject())) wound->SetLocalPosition(kPlaces[m_Wounds++]);
}

void Boss::ChangeStage(int bursts) {
  ShakeCamera(0.15);
  FlashAll();
  Start(BurstWrecks(bursts));
}

// Two of them at a time.
Routine Boss::BurstWrecks(int times) {
  for (int i = 0; i < times; ++i) {
    // Three bursts come at 1.2, 3.2 and 5.2 seconds.
    co_await Seconds(i == 0 ? 1.2 : 2);
    // Gathered after each wait, because more guns may have fallen meanwhile; the bare pointers are
    // used up before the next one.
    std::vector<MainPart*> wrecks;
    for (const Ref<MainPart>& gun : m_MainParts)
      if (gun && gun->IsDead()) wrecks.push_back(gun.Get());
    Utilss::Shuffle(wrecks);
    // After the shuffle the first two are a random pair.
    if (wrecks.size() > 2) wrecks.resize(2);
    for (MainPart* wreck : wrecks) ThrowEmbers(*wreck);
  }
}

Routine Boss::RocketRain() {
  SoundManager::PlayMissileAlert();
  co_await Seconds(1);
  for (int i = 0; i < 15; ++i) {
    const Vec2 place{RandomFloat(-5, 5), Camera::FromView({1, 1}).y + 7};
    // A failed spawn ends the rain. In full it lasts 15 times 0.18, or 2.7 seconds, after the
    // second of warning.
    if (!SpawnEnemy({.name = "EnemyRocket", .id = 242, .position = place, .speedFactor = 2})) co_return;
    co_await Seconds(0.18);
  }
}

Routine Boss::WaitForShot(int gun) {
  co_await Until([this, gun] {
    // A BossWeapon is asked whether it is still firing, other guns whether their shot is finished.
    const BossWeapon* weapon = m_MainParts[size_t(gun)]->As<BossWeapon>();
    return weapon ? !weapon->IsFiring() : m_MainParts[size_t(gun)]->IsShotFinished();
  });
}

// The gun's own routines stop first, then those of its pattern, so that neither carries on with a
// shot after it was stopped. Beams need a stop of their own.
void Boss::CeaseFire(MainPart& gun) {
  gun.StopRoutines();
  gun.StopPrefireEffect();
  ShootPattern* pattern = gun.GetShootPattern();
  if (!pattern) return;
  pattern->StopRoutines();
  pattern->StopShot();
  if (BeamPattern* beams = pattern->As<BeamPattern>()) beams->StopBeams();
}

// A row without a volley simply fires its open guns together. A row with one leaves the firing to
// its steps.
Routine Boss::Volley(const GunGroup& group) {
  if (group.volley.empty())
    for (const auto& share : group.guns)
      if (IsOpen(share.gun)) FireGun(size_t(share.gun));
  co_await Perform(group.volley);
}

void Boss::FlashAll() {
  if (m_Image) m_Image->Flash();
  for (const Ref<MainPart>& part : m_MainParts)
    if (part) part->Flash();
}

void Boss::TriggerStayed(Trigger& other) {
  if (IngameObject* ship = PlayerOf(other)) ship->OnHit(0, other.Position(), "BossBody");
}

bool Boss::HandleMessage(const Telegram& message) {
  Character::HandleMessage(message);
  if (message.Msg != MessageTypes::Msg_Dead || message.Sender != kStageClear) return true;
  // Set before Dead, because OnStartDead reads it to leave out the mode's bossFalls.
  isStageClear = true;
  Dead();
  return true;
}

void Boss::OnHandleGlobalMessage(const Telegram& message) {
  if (message.Msg == MessageTypes::Msg_BossMoveOut) MoveOut();
}

void Boss::OnStartDead() {
  // Death can be announced more than once; only the first time counts.
  if (std::exchange(_IsDie, true)) return;
  StopRoutines();
  for (const Ref<MainPart>& part : m_MainParts) {
    if (!part) continue;
    // Guns that have fallen before are skipped here, but leave the list of targets below like the
    // others.
    if (!part->IsDead()) CeaseFire(*part);
    part->EndStandalone(); // nobody aims at what is left of it
  }
  if (m_BossBody) m_BossBody->SetActive(false);
  if (Animator* body = m_Image ? m_Image->GetAnimator() : nullptr; body && body->Has("dead")) body->Play("dead", false);
  ClearShots();
  Hub().Level().Killed.Raise(*this);
  m_EnragePoint = 3; // no more stages
  m_DyingTime = 4;
  m_ExplosionTime = 0;
  m_ExplosionCount = 0;
  Hub().Level().OnBossFalls();
  if (!isStageClear) Mode().bossFalls();
}

void Boss::OnDying() {
  OnExploding();
  if (m_DyingTime > 0) {
    m_DyingTime -= Time::Delta;
    FlashAll();
  }
  // Asked again after the countdown, so that the step that uses up the time also ends the boss.
  // Deactive has to come last: the drop, the pieces and the effects still need its position.
  if (m_DyingTime > 0) return;
  OnDrop();
  FlyApart();
  Hub().ActiveWinDetectingCollider(Camera::Position() - Vec2::Up());
  PutEffect("Explosion_7", Position());
  SoundManager::BossExplode(Position());
  Deactive();
}

// Who has beaten it isn't shot down by what is still in the air.
void Boss::ClearShots() {
  // Collected first and destroyed afterwards, so that the walk through the scene is over before
  // any shot changes.
  std::vector<Bullet*> shots;
  for (Object* root : Scene::Roots())
    if (root->IsActive()) std::ranges::copy(root->GetAllInChildren<Bullet>(false), std::back_inserter(shots));
  for (Bullet* shot : shots) shot->DestroyByClearBullet();
}

// One touch of which ends a flight.
void Boss::ClearRockets() {
  for (IngameObject* enemy : IngameEntityManager::Instance()->GetAllEnemyByType(::IngameType::ENEMY))
    if (EnemyRocket* rocket = enemy->Get<EnemyRocket>()) rocket->DestroyByProtectZone();
}

void Boss::FlyApart() {
  constexpr const char* kPieces[] = {"gun-wreck", "boss-half", "boss_2_barrier"};
  constexpr double kSeconds = 1.6;
  for (const Ref<Object>& place : m_ExplosionPositions) {
    Object* piece = Template("BossPiece").Make(place->Position());
    if (!piece) return;
    const Vec2 aside{RandomFloat(-2, 2), RandomFloat(-4, 1)};
    // Away from the middle, one to three times the distance of the place, with a drift that leans
    // downwards.
    const Vec2 way = (place->Position() - Position()) * RandomFloat(1, 3) + aside;
    piece->Get<Sprite>()->Image = Picture(kPieces[RandomInt(0, int(std::size(kPieces)))]);
    const double scale = RandomFloat(0.6, 1.4);
    piece->SetLocalScale(scale);
    MoveTo(piece, piece->Position() + way, kSeconds).With(Ease::OUT);
    TurnTo(piece, RandomFloat(-500, 500), kSeconds);
    ScaleTo(piece, Vec2{scale, scale} * 0.4, kSeconds);
    // Fades from 1.1 to 1.6 seconds and is gone just when the piece is destroyed.
    FadeTo(piece, 0, 0.5).Delay(kSeconds - 0.5);
    piece->DestroyAfter(kSeconds);
  }
}

void Boss::OnExploding() {
  if (m_ExplosionTime < m_ExplosionRate) m_ExplosionTime += Time::Delta;
  if (m_ExplosionTime < m_ExplosionRate) return;
  // Takes off one interval instead of setting zero, so that the remainder isn't lost. At 0.2
  // seconds the four seconds of dying hold about twenty beats; places beyond that don't get their
  // explosion.
  m_ExplosionTime -= m_ExplosionRate;
  ClearRockets();
  if (m_ExplosionCount < m_ExplosionPositions.size())
    if (const Ref<Object>& place = m_ExplosionPositions[m_ExplosionCount++]) PutEffect(place->Position(), 3);
  m_IsDeactive = true; // dead for everyone who looks for a target
}

void Boss::OnDrop() {
  constexpr double kReach = 3; // of the shower, at the most
  Hub().DeadDropItem(this, Position(), 30, true, true);
  // Coins closer than 1 to the wreck are spread between 0.3 and 3 around it; those farther off
  // stay where they are.
  for (const Ref<IngameItem>& coin : ItemManager::Instance()->GetActiveItems())
    if (Vec2::Distance(coin->Position(), Position()) < 1)
      coin->SetPosition(Position() + Vec2::FromAngle(RandomFloat(0, 360)) * RandomFloat(0.3, kReach));
  if (Object* shower = Template("CoinShower").Make(Position())) shower->DestroyAfter(2);
  Mode().bossDrops(Position());
}

// The first run of digits is added to the base of the family: BossNoel3 gives 963, and Boss7_Gun
// gives 147 + 7 = 154, whatever digits follow later. Names without digits count as 0. atoi reads
// on past the end of the view, so the text behind it has to be null-terminated.
int RowOfBoss(std::string_view name) {
  constexpr std::pair<const char*, int> kFamilies[] = {
      {"BossMini", 900}, {"BossEvent", 950}, {"BossNoel", 960}, {"HalloweenBoss", 970}, {"Boss7_Gun", 154 - 7}};
  const size_t digits = name.find_first_of("0123456789");
  const int number = digits == name.npos ? 0 : std::atoi(name.data() + digits);
  if (name.starts_with("Enemy")) return number;
  for (const auto& [family, row] : kFamilies)
    if (name.starts_with(family)) return row + number;
  return 500 + number;
}

std::vector<std::string> BossNames() {
  const auto isBoss = [](const auto& part) {
    const ClassInfo* info = ClassInfo::Find(part.first);
    // A class is known as a boss only by making one and asking its type; the sample is gone at the
    // end of the expression.
    return info && info->create && dynamic_cast<Boss*>(info->create().get());
  };
  std::vector<std::string> names;
  for (const std::string& name : Templates::Names())
    if (std::ranges::any_of(Templates::Get(name).Rows(), isBoss)) names.push_back(name);
  return names;
}
