// How the ship is steered: it follows the finger, and the game slows down while there is none.

#include "combat/entities/CameraController.h"
#include "combat/player/CorePart.h"
#include "combat/player/Fighter.h"
#include "combat/player/FighterStates.h"
#include "combat/player/Hud.h"
#include "combat/player/SubPart.h"
#include "combat/player/WeaponMainShip.h"
#include "data/AbilityPower.h"
#include "engine/Animator.h"
#include "engine/Input.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "ui/play/PanelIngame.h"

namespace {

// The y limit moves with the camera in OnInControlling, and Win's exit point also starts from the
// camera's y.
constexpr double kHalfWidth = 5.4, kHalfHeight = 9; // of the field, around the camera
constexpr double kAboveFinger = 1;                  // so that the finger doesn't hide the ship

// Gives the origin while there is no battle camera, so the callers need no null check of their
// own.
Vec2 CameraPosition() {
  const CameraController* camera = BattleCamera();
  return camera ? camera->Position() : Vec2{};
}

}

// A request is dropped while the game can't be paused or the ship is in its win state, so a touch
// can't call the ship back from its flight out.
void Fighter::SetActiveControll(bool isActive) {
  if (!Hub().IsGoodToPause() || m_StateMachine.isInState(FighterWinState::Instance())) return;
  if (isActive)
    m_StateMachine.ChangeState(FighterInControlState::Instance());
  else
    m_StateMachine.ChangeState(CharacterWaitState::Instance());
}

void Fighter::OnStartInControll() {
  m_Speed = m_BaseSpeed;
  for (Character* wingman : Wingmen()) wingman->ResetSpeed();
  // DRAG keeps the distance between ship and finger at the moment of touching, so the ship doesn't
  // jump. Ship at (1, -3) and finger at (2, -5) give (-1, 2); once the finger is at (3, -5), the
  // ship aims at (2, -3).
  if (m_ControlMode == ControlMode::DRAG) m_OffsetMouse = Position() - Input::TouchPosition();
  Hud<&PanelIngame::ActiveSlowMode>(false);
}

void Fighter::OnInControlling() {
  if (IsDead()) return;
  const Vec2 finger = Input::TouchPosition();
  const auto inWidth = [](double x) { return std::clamp(x, -kHalfWidth, kHalfWidth); };
  // TOUCH ignores the offset and limits x alone: a finger at (7, 2) sends the ship to (5.4, 3).
  if (m_ControlMode == ControlMode::TOUCH) return FollowFinger({inWidth(finger.x), finger.y + kAboveFinger});
  const Vec2 target = finger + m_OffsetMouse;
  // The limits for y travel with the camera: at a camera y of 20 they are 11 and 29.
  const double middle = CameraPosition().y;
  FollowFinger({inWidth(target.x), std::clamp(target.y, middle - kHalfHeight, middle + kHalfHeight)});
}

// The lean follows the step that the ship really makes, not the place of the finger, so a ship
// that has arrived counts as still. Steps of 0.00001 or less are taken for rounding noise.
void Fighter::FollowFinger(Vec2 target) {
  m_MovingTargetPos = target;
  const Vec2 way = moveToTarget(target);
  GetObject()->Translate(way);
  const double sideways = way.Length() > 0.00001 ? way.x : 0;
  if (sideways != 0) {
    // A sideways step winds the half second up again, so a short stop doesn't make the ship
    // flicker between leaning and level.
    m_ReturnMiddleTime = 0.5;
    Turn(sideways < 0 ? -1 : 1);
  } else {
    m_ReturnMiddleTime -= Time::Delta;
    if (m_ReturnMiddleTime <= 0) Turn(0);
  }
}

// FollowFinger calls this again and again with the same direction. The early return lets a trigger
// through on a change alone, otherwise the animation would be started anew with each step.
void Fighter::Turn(int direction) {
  if (m_TurnDirection == direction) return;
  m_TurnDirection = direction;
  const char* trigger = direction < 0 ? "TurnLeft" : direction > 0 ? "TurnRight" : "Idle_1";
  if (m_Image) m_Image->TriggerAnim(trigger);
  for (Character* wingman : Wingmen())
    if (PartSprite* image = wingman->GetImageController()) image->TriggerAnim(trigger);
}

// Decides by the state that comes next, so the state machine must already know it while this one
// ends. A pause, a win, a death or a demo leaves the slow mode alone; a held one is put off by
// WaitForSlowMode.
void Fighter::OnExitInControl() {
  m_Speed = m_BaseSpeed;
  Turn(0);
  const State<Character>* next = m_StateMachine.NextState();
  if (Hub().IsPauseGame() || next == FighterWinState::Instance() || next == CharacterDeadState::Instance() ||
      Mode().isDemo)
    return;
  if (m_IsHoldingSlowMode)
    Start(WaitForSlowMode());
  else
    Hud<&PanelIngame::ActiveSlowMode>(true);
}

// After a skill the game runs on for a while, although the finger is up.
Routine Fighter::WaitForSlowMode() {
  co_await Seconds(2);
  // Cleared before the checks, so that the next lifting of the finger slows the game at once even
  // if this wait ends without doing so. The finger may be down again by now, hence the look at the
  // state.
  m_IsHoldingSlowMode = false;
  const GameManager& hub = Hub();
  if (hub.IsLoss() || hub.IsWon()) co_return;
  if (m_StateMachine.isInState(CharacterWaitState::Instance())) Hud<&PanelIngame::ActiveSlowMode>(true);
}

void Fighter::ActiveCorePower(bool isCooldown, bool isHoldingSlow) {
  if (!m_CorePart) return;
  m_CorePart->ActiveCorePower(isCooldown);
  // Overwrites an earlier hold, also with false. Without a core part the flag stays as it was.
  m_IsHoldingSlowMode = isHoldingSlow;
}

void Fighter::Win() {
  StopFire();
  m_StateMachine.ChangeState(FighterWinState::Instance());
}

void Fighter::OnStartWin() {
  m_WinningTime = 0;
  if (m_Collider) m_Collider->SetEnabled(false);
  // Straight up from where the ship is, and twice the half height of the field above the camera,
  // so it ends well out of view.
  m_OutPosition = {Position().x, CameraPosition().y + 18};
  if (Animator* flight = Get<Animator>()) flight->Play("Leave");
  if (m_Image) m_Image->TriggerAnim("Roll");
  for (Character* wingman : Wingmen())
    if (PartSprite* image = wingman->GetImageController()) image->TriggerAnim("Roll");
}

void Fighter::OnWinning() {
  m_WinningTime += Time::Delta;
  // During the first second the left side is false, so StepTowards isn't called and the ship stays
  // in place for its roll.
  if (m_WinningTime >= 1 && StepTowards(m_OutPosition)) m_StateMachine.ChangeState(CharacterWaitState::Instance());
}

// OnStartNextState is the counterpart that switches the collider on again.
void Fighter::OnStartClearState() {
  if (m_Collider) m_Collider->SetEnabled(false);
}

void Fighter::OnStartNextState() {
  if (m_Collider) m_Collider->SetEnabled(true);
}

void Fighter::Fire() {
  if (!Hub().IsInDebugMode()) Character::Fire();
}

void Fighter::StopFire() {
  m_IsFireHeld = true;
  TellGuns();
}

void Fighter::ResumeFire() {
  m_IsFireHeld = Hub().IsWon(); // then there is nothing left to fire at
  TellGuns();
}

// Sends the flag as it stands to the ship and its wingmen, so it can be repeated whenever guns
// have been exchanged, as OnChangeFighterPart does.
void Fighter::TellGuns() {
  IsHoldingFire = m_IsFireHeld;
  m_IsFireHeld ? Character::StopFire() : Character::ResumeFire();
  for (Character* wingman : Wingmen()) m_IsFireHeld ? wingman->StopFire() : wingman->ResumeFire();
}

void Fighter::PlaySkillChargeEffect() {
  if (m_AbilityPowerEffects) m_AbilityPowerEffects->PlayEffects();
}

void Fighter::StopSkillChargeEffect() {
  if (m_AbilityPowerEffects) m_AbilityPowerEffects->StopEffects();
}

void Fighter::OnHandleGlobalMessage(const Telegram& message) {
  Character::OnHandleGlobalMessage(message);
  if (message.Msg == MessageTypes::Msg_ActiveAppearTinyEffect) ActiveChangeSubShipEffect();
}

void Fighter::ActiveChangeSubShipEffect() {
  m_ActiveChangeSubShipEffectTime = 2;
  for (const Ref<Animator>& marker : m_CircleTargets) {
    if (!marker) continue;
    marker->SetActive(true);
    marker->SetTrigger("Appear");
  }
}

// The step in which the time runs out still passes the first check, and the next one doesn't:
// "Disappear" is sent once. Markers without a wingman stay where they are.
void Fighter::UpdateMarkers() {
  if (m_ActiveChangeSubShipEffectTime <= 0) return;
  m_ActiveChangeSubShipEffectTime -= Time::Delta;
  const std::vector<Character*> wingmen = Wingmen();
  for (size_t i = 0; i < m_CircleTargets.size(); ++i) {
    if (!m_CircleTargets[i]) continue;
    if (i < wingmen.size()) m_CircleTargets[i]->SetPosition(wingmen[i]->Position());
    if (m_ActiveChangeSubShipEffectTime <= 0) m_CircleTargets[i]->SetTrigger("Disappear");
  }
}
