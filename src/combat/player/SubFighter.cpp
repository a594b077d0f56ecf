/*
 * Makes a wingman depend on its owner for booster level and skill, and brings it into view when a
 * message calls it. The numbered types adjust their guns only after the base InitWeaponPart,
 * because m_MainParts must be filled before a gun is picked by index.
 */
#include "combat/player/SubFighter.h"

#include "combat/entities/CharacterStates.h"
#include "combat/weapons/MainPart.h"
#include "engine/Camera.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"

REGISTER(SubFighter)
REGISTER(SubFighter1)
REGISTER(SubFighter2)
REGISTER(SubFighter3)
REGISTER(SubFighter4)
REGISTER(SubFighter5)
REGISTER(SubFighter6)
REGISTER(SubFighter7)
REGISTER(SubFighter8)

int SubFighter::GetCurrentBooster() { return m_Owner ? m_Owner->GetCurrentBooster() : 1; }
const Skill* SubFighter::GetSpecialSubShipSkill_1() { return m_Owner ? m_Owner->GetSpecialSubShipSkill_1() : nullptr; }

void SubFighter::Fire() {
  // Returning before the base call also skips the animation.
  if (Hub().IsInDebugMode() || Hub().IsWon()) return;
  Character::Fire();
  if (m_Image) m_Image->TriggerAnim("Fire");
}

bool SubFighter::HandleMessage(const Telegram& message) {
  if (message.Msg == MessageTypes::Msg_MoveIn) {
    // Lifts the hold that SubPart::HoldForTutorial puts on a waiting wingman.
    IsHoldingFire = false;
    MoveIn();
  }
  return true;
}

void SubFighter::MoveIn() {
  // Side -1 starts 10 units left of the camera's centre and 10 below it; the follow state takes
  // over from there.
  SetPosition(Camera::Position() + Vec2{m_Side * 10.0, -10});
  m_StateMachine.ChangeState(CharacterFollowState::Instance());
}

void SubFighter2::InitWeaponPart(const PartInfos& partInfos, int level) {
  SubFighter1::InitWeaponPart(partInfos, level);
  At(m_MainParts, 0)->SetBulletExplodeEffectColor(BulletExplosionColor::YELLOW);
}

void SubFighter3::InitWeaponPart(const PartInfos& partInfos, int level) {
  SubFighter1::InitWeaponPart(partInfos, level);
  At(m_MainParts, 0)->SetBulletExplodeEffectColor(BulletExplosionColor::BLUE);
}

void SubFighter6::InitWeaponPart(const PartInfos& partInfos, int level) {
  SubFighter::InitWeaponPart(partInfos, level);
  HoldSecondGun();
}

void SubFighter6::ResumeFire() {
  SubFighter::ResumeFire();
  // The base call resumes the guns, so the second must be stopped again if the skill is missing.
  HoldSecondGun();
}

void SubFighter6::HoldSecondGun() {
  if (!GetSpecialSubShipSkill_1()) At(m_MainParts, 1)->StopFire();
}
