/*
 * Runs a ship's power core: its passive buff, its skill by core id, and its shields.
 * ActiveCorePower checks the cooldown, UseSkill picks the effect, and EachFrame counts down the
 * cooldown, the shield and the pause between passive effects while it keeps the HUD up to date.
 * Every shield goes through RaiseShield and ends in LowerShield, so the shield's type, time and
 * looks change together.
 */
#include "combat/player/CorePart.h"

#include "combat/entities/Character.h"
#include "combat/player/ElectricCore.h"
#include "combat/player/Hud.h"
#include "combat/weapons/Bullet.h"
#include "core/SoundManager.h"
#include "core/SpriteManager.h"
#include "core/ToInt.h"
#include "core/Utilss.h"
#include "data/BuffInfo.h"
#include "data/PartInfo.h"
#include "data/PartType.h"
#include "data/SkillInfo.h"
#include "engine/Animator.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Visuals.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"
#include "ui/play/PanelIngame.h"

REGISTER(CorePart)

namespace {

// These values are compared with m_ID, so their order matters: a core put in between would shift
// the ids after it.
enum Core { MENDER = 1, SWEEPER, BULWARK, DYNAMO };

// What the skill of a core gives its ship all the time.
std::optional<BuffTypeID> PassiveBuff(int skill) {
  switch (skill) {
    case 16: return BuffTypeID::REGEN;
    case 17: return BuffTypeID::SLASH_CHANCE;
    case 18: return BuffTypeID::BLOCK_CHANCE;
    // NONE and nullopt differ: NONE overwrites the buff that the core holds, while nullopt leaves
    // it as it is.
    case 22: return BuffTypeID::NONE;
    default: return std::nullopt;
  }
}

}

CorePart::CorePart() : m_BuffInfo(std::make_shared<BuffInfo>()) {}

void CorePart::init(int id, int level, int rank, double value1, double value2, Character* owner, bool isFixedPosition) {
  m_PartType = ::PartType::COREPOWER;
  m_ShieldType = ShieldType::NONE;
  CharacterPart::init(id, level, rank, value1, value2, owner, isFixedPosition);
  m_BuffInfo->Init(BuffTypeID::NONE, 0, true);
  UpdateImage();
  GetObject()->SetLocalPosition({});
  // Short, but not 0: EachFrame tells the HUD about the cooldown only while some is left, so this
  // lets it report a ready skill soon after the start.
  m_CooldownTime = 0.1;
}

void CorePart::ChangePart(int id, int level, int rank, double value1, double value2) {
  CharacterPart::ChangePart(id, level, rank, value1, value2);
  UpdateImage();
  OnExecutePowerCore();
}

void CorePart::UpdateImage() {
  if (m_PartSprite) m_PartSprite->SetSprite(SpriteManager::GetSpriteByName("shield_" + std::to_string(m_ID) + "_1"));
}

void CorePart::OnExecutePowerCore() {
  if (!m_Owner) return;
  // The old buff goes first, or the ship would carry two from one core. An id of -1 means that
  // none has been added yet.
  if (m_AddedBuffID != -1) m_Owner->RemoveBuff(m_AddedBuffID);
  if (const Skill* skill = m_Owner->GetSpecialPowerCoreSkill_1())
    if (const auto type = PassiveBuff(skill->id)) m_BuffInfo->Init(*type, skill->currentValue, true);
  m_AddedBuffID = m_Owner->AddBuff(m_BuffInfo);
  m_Owner->ReExecuteAllBuff();
}

void CorePart::EachFrame() {
  if (m_PassiveCooldownTime > 0) m_PassiveCooldownTime -= Time::Delta;
  if (m_CurrentBlockTime > 0) {
    m_CurrentBlockTime -= Time::Delta;
    // With 2 of 8 seconds left the bar stands at 25.
    Hud<&PanelIngame::SetShieldTimePer>(ToInt(m_CurrentBlockTime * 100 / m_MaxBlockTime));
    if (m_CurrentBlockTime <= 0) LowerShield();
  }
  if (m_CooldownTime > 0) {
    // Stopping at exactly 0 makes the last report to the HUD a full 0, after which this branch
    // rests.
    m_CooldownTime = std::max(m_CooldownTime - Time::Delta, 0.0);
    Hud<&PanelIngame::SetSkillCooldownTime>(m_CooldownTime / GetCooldownTime());
  }
}

double CorePart::GetValue2() const {
  // A base of 5 that grows by 0.5 gives 7 at level 4.
  return m_PartInfo ? m_PartInfo->value2 + m_PartInfo->increaseValue2 * m_Level : 0;
}
double CorePart::GetValue3() const {
  return m_PartInfo ? m_PartInfo->value3 + m_PartInfo->increaseValue3 * m_Level : 0;
}

double CorePart::GetCooldownTime() const {
  constexpr double kMostReduced = 35; // percent
  // A ship with a reduction of 50 still gets only 35, so a value of 40 becomes 40 * 0.65 = 26.
  const double reduced = m_Owner ? std::min(m_Owner->m_BaseReduceCooldownRate, kMostReduced) : 0;
  return GetValue3() * (1 - reduced / 100);
}

double CorePart::GetRegeneration() {
  return m_ID == MENDER ? MyMachines().GetPartValue2(MENDER, ::PartType::COREPOWER) : 0;
}

void CorePart::ActiveCorePower(bool isCooldown) {
  // Without isCooldown the skill works at once, whatever time is left, and starts neither a
  // cooldown nor the wave.
  if (isCooldown && m_CooldownTime > 0) return;
  // A shield that is refused returns false here, so it costs no cooldown.
  if (!UseSkill() || !isCooldown) return;
  m_CooldownTime = GetCooldownTime();
  ShowWave();
}

bool CorePart::UseSkill() {
  switch (m_ID) {
    case MENDER: ActiveHP(); return true;
    case SWEEPER: ActiveClearBullet(false); return true;
    case BULWARK: return ActiveShield();
    case DYNAMO: ActiveElectricBall(); return true;
    default: return false;
  }
}

// Over the whole view, in the core's colour.
void CorePart::ShowWave() {
  PutEffect("CoreWave_" + std::to_string(m_ID), Position());
  SoundManager::PowerCore();
}

void CorePart::ActiveHP() {
  m_Owner->AddPerHp(ToInt(GetValue2()));
  // Read after the healing, so that the level gets the new percentage.
  Hub().Level().ShipHealth.Raise(m_Owner->GetCurrentHpPercentage());
  if (m_HealingEffect) m_HealingEffect->Play();
}

// Asking uses up the turn, so ask once for each effect. Clearing bullets and the passive shield
// share this timer: after either one, both wait until it has run down from 1. Calls that are not
// passive neither wait nor restart it.
bool CorePart::IsPassiveReady(bool isPassive) {
  if (!isPassive) return true;
  if (m_PassiveCooldownTime > 0) return false;
  m_PassiveCooldownTime = 1;
  return true;
}

void CorePart::ActiveClearBullet(bool isPassive) {
  if (!IsPassiveReady(isPassive)) return;
  constexpr int kShots = 12;
  const Vec2 ship = m_Owner->Position();
  for (int i = 0; i < kShots; ++i) {
    Bullet* bullet = Bullet::Take("Bullet_4", ship);
    if (!bullet) return;
    bullet->InitBullet(100, 0, 30, 0, 20, 0, BulletType::STRAIGHT, ::IngameType::ENEMY, "", 0, 0, 0);
    // The shots leave 30 degrees apart, from -30 to 300, each aimed at a point beside the ship
    // that only gives the direction.
    bullet->FireTowardTarget(ship + Utilss::RotateVector(Vec2::Up(), i * 360.0 / kShots - 30));
  }
}

bool CorePart::ActiveShield() { return RaiseShield(ShieldType::YELLOW, GetValue2()); }

void CorePart::ActiveShield(double time, bool isPassive) {
  if (IsPassiveReady(isPassive)) RaiseShield(ShieldType::YELLOW, time);
}

void CorePart::ActiveBlueShield(double time) { RaiseShield(ShieldType::BLUE, time); }

bool CorePart::RaiseShield(ShieldType type, double time) {
  // With 3 seconds left, a request for 2 is refused and one for 8 sets the time to 8, not 11. A
  // time of 0 or less is refused too.
  if (m_CurrentBlockTime >= time) return false;
  // Must come before the new time is set, since IsBlocking reads it. A blue shield asked for
  // during a yellow one only prolongs the yellow one.
  if (!IsBlocking()) m_ShieldType = type;
  const bool isYellow = m_ShieldType == ShieldType::YELLOW;
  m_CurrentBlockTime = m_MaxBlockTime = time;
  SoundManager::OnFighterShieldOn();
  if (m_ShieldAnimator) m_ShieldAnimator->SetActive(isYellow);
  if (isYellow) TriggerShieldAnim("Active");
  if (m_SuperShield) m_SuperShield->SetActive(!isYellow);
  Hud<&PanelIngame::ActiveShieldTime>(true);
  return true;
}

void CorePart::LowerShield() {
  m_ShieldType = ShieldType::NONE;
  Hud<&PanelIngame::ActiveShieldTime>(false);
  TriggerShieldAnim("Disappear");
  if (m_ShieldAnimator) m_ShieldAnimator->SetActive(false);
  if (m_SuperShield) m_SuperShield->SetActive(false);
}

void CorePart::TriggerShieldAnim(std::string_view name) {
  if (m_ShieldAnimator) m_ShieldAnimator->SetTrigger(name);
}

void CorePart::SetShieldAuraColor(Color color) {
  if (m_ShieldAura) m_ShieldAura->UpdateColor(color);
}

void CorePart::ActiveElectricBall() {
  // The armour is restored even on ships without an electric core.
  m_Owner->RestoreFullArmor();
  if (m_ElectricCore) m_ElectricCore->ActiveCore();
}
