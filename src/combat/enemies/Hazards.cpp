/*
 * Runs the dangers that don't fight like common enemies: ships that hurt by touch, a falling
 * rocket, beam patterns and rocket launchers at the screen's edges. The beams and launchers are
 * components on timers, and both stay quiet once the level is decided. A battery's shot takes two
 * stages: ReadyFire lets the subclass place and turn its launchers through Aim and then triggers
 * the animators, and the events of their clips call Launch, which creates the rockets. So Aim has
 * to be done before the trigger, or rockets would leave from the old places.
 */
#include "combat/enemies/Hazards.h"

#include "combat/entities/AIController.h"
#include "combat/entities/CharacterStates.h"
#include "combat/player/Fighter.h"
#include "combat/weapons/Effect.h"
#include "combat/weapons/MainPart.h"
#include "core/SpriteManager.h"
#include "data/CharacterInfo.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"

REGISTER(EnemyFighter)
REGISTER(EnemyFighter1)
REGISTER(EnemyFighter2)
REGISTER(EnemyRocket)
REGISTER(EnemyLaser)
REGISTER(RocketBattery)
REGISTER(EnemySpecial1)
REGISTER(EnemySpecial2)

namespace {

Vec2 HalfView() { return Camera::Size() / 2; }

void PlaceAtX(std::initializer_list<Ref<Object>> launchers, double x) {
  for (const Ref<Object>& launcher : launchers) launcher->SetPosition({x, launcher->Position().y});
}

void SetLocalY(Object& object, double y) { object.SetLocalPosition({object.LocalPosition().x, y}); }

}

void EnemyFighter::Created() {
  Init();
  IsAI = true;
}

// With no character info the id is 0, so both drawings are hidden. For 104 the first name of each
// pair is used, for 105 the second.
void EnemyFighter2::UpdateImage() {
  EnemyFighter::UpdateImage();
  const int id = m_CharacterInfo ? m_CharacterInfo->id : 0;
  const auto show = [id](const Ref<Sprite>& sprite, const char* first, const char* second) {
    if (!sprite) return;
    sprite->SetActive(id == 104 || id == 105); // the fighters of later worlds fly like them, with looks of their own
    sprite->Image = SpriteManager::GetSpriteByName(id == 105 ? second : first);
  };
  show(m_CenterSprite, "small-1_3", "small_2_2");
  show(m_SawSprite, "small-1_4", "small_2_3");
}

void EnemyRocket::Created() {
  Init();
  IsAI = true;
  m_EnemyType = EnemyType::MEDIUM;
}

void EnemyRocket::Battlecry() {
  m_StateMachine.ChangeState(CharacterTransformState::Instance());
  Start(Warn());
  IsHideOnRadar = true;
}

Routine EnemyRocket::Warn() {
  Object* made = AlertBoom.Make(Camera::Main());
  if (!made) co_return;
  // Held as a Ref because the mark has a life of 0.5 seconds of its own; it is tested again after
  // the wait, before look, which points into it, is used.
  const Ref<Object> mark = made;
  mark->SetPosition({Position().x, Camera::Position().y + HalfView().y - 1});
  Animator* look = mark->GetInChildren<Animator>();
  if (look) look->Play("idle", true);
  mark->DestroyAfter(0.5);
  co_await Seconds(0.2);
  if (mark && look) look->Play("idle2", true);
}

void EnemyRocket::TriggerEntered(Trigger& other) {
  // The hit is as large as the ship's full hit points. A ship in god mode fails this test, so the
  // rocket isn't used up by it and flies on.
  if (IngameObject* ship = PlayerOf(other); ship && !Fighter::IsGod()) {
    ship->OnHit(ship->GetMaxHP(), Position(), "Rocket");
    ShakeCamera(0.075);
    Execute();
  } else if (other.GetObject()->Tag() == "BorderWall") {
    Execute();
  }
}

void EnemyRocket::DestroyByProtectZone() {
  Effect::Put("Explosion_1", Position(), 2);
  ShakeCamera(0.075);
  Execute();
}

void EnemyLaser::FirstFrame() {
  m_Fire = Every(2, 2.7, [this] { Fire(); });
}

void EnemyLaser::EachFrame() { SetPosition(Camera::Position()); }
void EnemyLaser::Disabled() { Cancel(m_Fire); }

void EnemyLaser::Fire() {
  if (Hub().Level().IsDecided || Hub().IsGoodToWin()) return;
  // Works like a bag: a number leaves the list once drawn, and 1 to 15 go back in when it is
  // empty. The last pattern of one round can still be the first of the next.
  if (lists.empty())
    for (int type = 1; type <= 15; ++type) lists.push_back(type);
  const auto drawn = lists.begin() + RandomInt(0, int(lists.size()));
  if (animator) {
    animator->SetInteger("Type", *drawn);
    animator->SetTrigger("IsFire");
  }
  lists.erase(drawn);
}

void RocketBattery::SetUpFireTime(int time) {
  // Zero or a negative time becomes one second. The old timer is cancelled first, so a second call
  // changes the pace and doesn't add a second volley.
  const double period = std::max(time, 1);
  Cancel(m_Ready);
  m_Ready = Every(period, period, [this] { ReadyFire(); });
}

void RocketBattery::ReadyFire() {
  if (Hub().Level().IsDecided) return;
  Aim(RandomInt(-45, -15), RandomInt(15, 45));
  for (Animator* part : GetObject()->GetAllInChildren<Animator>()) part->SetTrigger("IsFire"); // and every launcher
}

// Positions and directions are pairs by index, and what the longer list has beyond the shorter is
// ignored. The ship is looked up for its hit points, half of which go into each rocket; the aim is
// the paired direction object. Without a ship nothing is launched.
void RocketBattery::Launch(const std::vector<Ref<Object>>& positions, const std::vector<Ref<Object>>& directions,
                           double speed) {
  Object* player = AIController::Instance()->FindingPlayer();
  const IngameObject* ship = player ? player->Get<IngameObject>() : nullptr;
  for (size_t i = 0; ship && i < std::min(positions.size(), directions.size()); ++i) {
    Bullet* rocket = Bullet::Take("Rocket1", positions[i]->Position(), {0.8, 0.8});
    if (!rocket) return;
    rocket->InitBullet(ship->GetMaxHP() / 2, speed, speed, 0, 0, 0, BulletType::STRAIGHT, IngameType::MAIN_FIGHTER,
                       "bullet_78", 0, 0, 0);
    rocket->FireTowardTarget(directions[i]->Position());
    rocket->FollowCamera(true);
  }
}

void EnemySpecial1::FirstFrame() {
  PlaceAtX({BotL_1, BotL_2}, -HalfView().x);
  PlaceAtX({BotR_1, BotR_2}, HalfView().x);
}

// The two sides shift against each other while each pair stays 6 apart. A height of 1 puts the
// left launchers at 4 and -2 and the right ones at 2 and -4.
void EnemySpecial1::Aim(double leftAngle, double rightAngle) {
  const double height = RandomFloat(-2, 2);
  for (const Ref<Object>& launcher : {BotL_1, BotL_2}) launcher->SetAngle(leftAngle);
  for (const Ref<Object>& launcher : {BotR_1, BotR_2}) launcher->SetAngle(rightAngle);
  SetLocalY(*BotL_1, height + 3);
  SetLocalY(*BotL_2, height - 3);
  SetLocalY(*BotR_1, 3 - height);
  SetLocalY(*BotR_2, -3 - height);
}

void EnemySpecial2::FirstFrame() {
  PlaceAtX({L1, L2, L3}, -HalfView().x);
  PlaceAtX({R1, R2, R3}, HalfView().x);
  for (const Ref<Object>& launcher : {C1, C2, C3})
    launcher->SetPosition({launcher->Position().x, Camera::Position().y - HalfView().y});
}

// Each group of three keeps gaps of 2 and moves as a whole: left = 1 gives heights 3, 1 and -1.
// The bottom group is shifted sideways instead and keeps its angle.
void EnemySpecial2::Aim(double leftAngle, double rightAngle) {
  const double left = RandomFloat(-1.5, 2), right = RandomFloat(-1.5, 2), bottom = RandomFloat(-1.8, 1.8);
  const Ref<Object> row[3][3] = {{L1, L2, L3}, {R1, R2, R3}, {C1, C2, C3}};
  for (int i = 0; i < 3; ++i) {
    row[0][i]->SetAngle(leftAngle);
    row[1][i]->SetAngle(rightAngle);
    SetLocalY(*row[0][i], left + 2 - 2 * i);
    SetLocalY(*row[1][i], right + 2 - 2 * i);
    row[2][i]->SetLocalPosition({bottom - 2 + 2 * i, row[2][i]->LocalPosition().y});
  }
  // Gives 1 or 2, as the upper bound is left out. ReadyFire pulls the trigger afterwards, so the
  // clip starts with the new type.
  if (animator) animator->SetInteger("Type", RandomInt(1, 3));
}
