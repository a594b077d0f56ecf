/*
 * Moves an alien by way of the character's state machine: Jump, Chase and Attack only change the
 * state, and the handlers below do the work when that state calls them. A jump is two tweens, out
 * and back, and ends in the wait state. Attack also sets a flag that lets the guns run; it
 * outlasts the fight state and is cleared by InitSpecification. Whoever places the alien must fill
 * posEnemyFirstLocal before it jumps.
 */
#include "combat/enemies/EnemyAlien.h"

#include "combat/enemies/EnemyHull.h"
#include "combat/entities/AIController.h"
#include "combat/entities/CameraController.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/MainPart.h"
#include "data/CharacterInfo.h"
#include "data/PartInfo.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/Shortcuts.h"

REGISTER(EnemyAlien)

namespace {

// Draws back before a leap, and goes a little too far.
double Leap(double t) { return t < 0.5 ? Eased(Ease::IN_BACK, 2 * t) / 2 : (1 + Eased(Ease::BACK, 2 * t - 1)) / 2; }

}

void EnemyAlien::Created() {
  Enemy::Created();
  IsAI = true;
  m_EnemyType = EnemyType::ALIEN;
}

// Each is somewhere within its first reload, so that they don't all fire at once.
void EnemyAlien::InitWeaponPart(const PartInfos& partInfos, int level) {
  Enemy::InitWeaponPart(partInfos, level);
  for (const Ref<MainPart>& gun : m_MainParts) {
    if (!gun) continue;
    // Kept, because two calls need it: with a reload of 2 and a draw of 0.25, the first gets 0.5
    // and the second the full 2.
    const double reload = gun->GetReloadTime();
    gun->initReloadTime(reload * RandomFloat(0, 1));
    gun->ChangeReloadTime(reload);
  }
}

void EnemyAlien::InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                                   int level) {
  Enemy::InitSpecification(maxHp, damage, speed, maxSpeed, accel, level);
  attacking = false;
  interval = 0;
}

void EnemyAlien::SetSke(int id) {
  // Skins are named from 1: id 3 gives "4", and 12 is held to 9 and gives "10".
  if (m_Image) m_Image->SetSpineSkin(std::to_string(std::clamp(id, 0, 9) + 1));
  if (EnemyHull* hull = m_Image ? m_Image->Get<EnemyHull>() : nullptr) hull->Show(true);
  Start(Wake());
}

Routine EnemyAlien::Wake() {
  co_await Seconds(RandomFloat(0, 0.5));
  Play("idle");
}

void EnemyAlien::Setup(double jump_drn, double chasing_stop_time, double alien_chasing_speed) {
  JUMP_DURATION = jump_drn;
  CHASING_STOP_TIME = chasing_stop_time;
  ALIEN_CHASING_SPEED = alien_chasing_speed;
}

void EnemyAlien::Jump() { m_StateMachine.ChangeState(EnemyAlienAttackState::Instance()); }
void EnemyAlien::Chase() { m_StateMachine.ChangeState(EnemyAlienChasingState::Instance()); }

void EnemyAlien::Attack() {
  attacking = true;
  m_StateMachine.ChangeState(EnemyAlienFightState::Instance());
}

void EnemyAlien::OnWeaponRunning() {
  if (attacking) Character::OnWeaponRunning();
}

void EnemyAlien::OnStartAlienJumping() {
  Tween::Stop(GetObject()); // it may still be on its way back
  // Both ends are taken once, so the leap goes to where the ship was at its start and doesn't
  // follow it.
  const auto there = [this, from = Position(), to = PlayerPosition()](double t) {
    SetPosition(Vec2::Lerp(from, to, Leap(t)));
  };
  Change(GetObject(), 0, 1, JUMP_DURATION, there).OnEnd([this] { JumpBack(); });
}

void EnemyAlien::JumpBack() {
  // In local coordinates, so that it lands in its place even when the formation has moved
  // meanwhile.
  const auto back = [this, from = GetObject()->LocalPosition()](double t) {
    GetObject()->SetLocalPosition(Vec2::Lerp(from, posEnemyFirstLocal, Leap(t)));
  };
  Change(GetObject(), 0, 1, JUMP_DURATION, back).OnEnd([this] {
    m_StateMachine.ChangeState(CharacterWaitState::Instance());
  });
}

Vec2 EnemyAlien::PlayerAhead() const {
  const CameraController* camera = BattleCamera();
  return PlayerPosition() + (camera ? camera->GetMovement() : Vec2{});
}

void EnemyAlien::OnStartAlienChasing() { currentPos = PlayerAhead(); }

void EnemyAlien::OnAlienChasing() {
  interval += Time::Delta;
  if (interval >= CHASING_STOP_TIME) {
    currentPos = PlayerAhead();
    interval = 0;
  }
  // Between two looks at the ship the target drifts along with the camera, and so keeps its place
  // in the view.
  if (const CameraController* camera = BattleCamera()) currentPos += camera->GetMovement();
  // A share of what is left, so it slows down as it gets near: at speed 1, a frame of 0.02 seconds
  // covers 2 percent. The cap keeps a long frame from overshooting.
  SetPosition(Vec2::Lerp(Position(), currentPos, std::min(Time::Delta * ALIEN_CHASING_SPEED, 1.0)));
}
