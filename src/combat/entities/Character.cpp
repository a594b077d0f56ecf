/*
 * Carries out what all fighters share: set-up from a data row, damage and death, buffs,
 * regeneration, the HP bar, weapons and boosters. The state machine drives it; OnRunning does the
 * work of one step and reaches the weapons last, after buffs have expired and the stats are
 * rebuilt. Damage enters through OnHit or Damaged and leads to Dead, which changes the state.
 * Characters are pooled, so Reset gives back what InitSpecification took, and a new life needs the
 * set-up again.
 */
#include "combat/entities/Character.h"

#include <typeinfo>

#include "combat/entities/AIController.h"
#include "combat/entities/CameraController.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/HpBarManager.h"
#include "combat/player/CorePart.h"
#include "combat/player/SubPart.h"
#include "combat/weapons/Effect.h"
#include "combat/weapons/MainPart.h"
#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "core/ToInt.h"
#include "data/BuffInfo.h"
#include "data/CharacterInfo.h"
#include "data/PartInfo.h"
#include "engine/Log.h"
#include "engine/Object.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayMode.h"

REGISTER(Character)

namespace {

// Draws `succeeds` with the given chance in percent, else `fails`.
template <class T>
ChanceTable<T> Chance(int percent, T succeeds, T fails) {
  ChanceTable<T> table;
  // The two weights add up to 100: a chance of 30 gives 30 to success and 70 to failure.
  table.AddItem(succeeds, percent);
  table.AddItem(fails, 100 - percent);
  return table;
}

// Cuts towards zero, so 12.9 becomes 12. It goes through a double, so very large numbers keep only
// a double's precision.
BigNumber Whole(const BigNumber& number) { return std::trunc(number.ToDouble()); }

}

Character::Character() = default;

void Character::Init() {
  // Parts that are already assigned are kept; the lookups fill in what is still empty.
  if (!m_Image) m_Image = Get<PartSprite>();
  if (!m_Collider) m_Collider = Get<Trigger>();
  if (!m_CorePart) m_CorePart = GetInChildren<CorePart>();
  if (!m_SubPart) m_SubPart = GetInChildren<SubPart>();
  InitStateMachine();
}

void Character::InitStateMachine() {
  m_StateMachine.SetCurrentState(CharacterWaitState::Instance());
  m_StateMachine.SetGlobalState(CharacterGlobalState::Instance());
}

void Character::InitCharacterInfo(const CharacterInfo* info) {
  m_CharacterInfo = info;
  // A null row is stored too, and the code that reads it checks for that. The ID and the collider
  // then stay as they were.
  if (!info) return;
  m_CurrentMainShipID = info->id;
  SetCollider(info->GetSize());
}

void Character::InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                                  int level) {
  // Base and current values start equal and HP starts full. The current ones move away from the
  // base as buffs arrive.
  m_BaseMaxHp = m_MaxHp = m_HP = maxHp;
  m_BaseDamage = m_Damage = damage;
  m_BaseSpeed = m_Speed = speed;
  m_BaseMaxSpeed = m_MaxSpeed = maxSpeed;
  m_BaseAccelerationSpeed = m_Acceleration = accel;
  m_BaseRegeneration = m_Regeneration = m_TakenDamage = 0;
  m_BaseSuperTime = 5;
  m_BaseCriticalDamage = 50;
  m_BaseIncreaseSuperTime = m_BaseCriticalChance = m_BaseReduceCooldownRate = m_CriticalChance = m_CriticalDamage = 0;
  m_DecreaseDamage = m_IncreaseDamage = m_BaseCreepDamage = m_BaseBossDamage = m_IncreaseSubShipDamage = 0;
  m_BaseAdditionEarningGoldRate = m_BaseAdditionAbilityDamage = 0;
  m_BaseBlockChance = 0;
  // This rebuilds the block table, so the base chance must be zero by now or the table would still
  // hold the chance of the former life.
  RemoveBlockChance();
  m_AddedBuffes.clear();
  // Clearing m_IsDeactive is what brings the character to life, since IsDead is true while it is
  // set.
  m_IsDeactive = IsHasLastChanceShield = IsActiveLastChanceShield = IsInvulnerableSuper = IsHoldingFire = false;
  // Dead switched the collider off, and a character from the pool needs it again.
  if (m_Collider) m_Collider->SetEnabled(true);
  m_Level = level;
  if (m_CorePart) m_Regeneration += ToInt(m_CorePart->GetRegeneration());
  // A bar that is still held is used again, so a second set-up doesn't take another one from the
  // manager.
  if (m_CharacterInfo && m_CharacterInfo->isShowHP && !m_HpBar)
    m_HpBar = HpBarManager::Instance()->PullHpBar(m_CharacterInfo->size);
  SetHPBar(100);
  // The picture's name depends on the row, the level and the weapons, so this has to come after
  // they are set.
  UpdateImage();
  ShowHpBar(false);
  // ShowHpBar switches the bar on when this time has run out, so zero lets the first hit show it.
  m_CurrentHpBarShowTime = 0;
}

void Character::InitDrop(double deadDropRate, double damagedDropRate, int goldEarn) {
  m_DeadDropChanceTable = Chance(ToInt(deadDropRate), true, false);
  m_DamagedDropChanceTable = Chance(ToInt(damagedDropRate), true, false);
  m_BaseGoldEarn = goldEarn;
}

void Character::Reset() {
  UnregisterInScene();
  // Whoever waits for the death is told even when the character leaves play alive. After a real
  // death the callback has usually run and the slot is empty, so nothing happens twice.
  RunDeadCallback();
  m_IsDeactive = true;
  m_StateMachine.ChangeState(CharacterWaitState::Instance());
  GetObject()->SetLocalScale(1);
  GetObject()->SetLocalAngle(0);
  // A journey that is cut short here ends without its callback being called.
  m_DoneOrbitCallback = nullptr;
  m_Orbits.clear();
  m_MaxHp = m_BaseMaxHp;
  m_HP = 0;
  m_ChasingTarget = nullptr;
  m_Owner = nullptr;
  m_MaxSpeed = m_BaseMaxSpeed;
  m_Speed = m_BaseSpeed;
  m_Regeneration = m_BaseRegeneration;
  IsMovePath = IsHoldingFire = IsSub = IsFollowCamera = IsInSideCamera = IsImmortal = IsActiveLastChanceShield = false;
  SetHPBar(100);
  // The bar goes back full, and the reference is dropped so that the next set-up takes a bar of
  // its own.
  if (m_HpBar) HpBarManager::Instance()->PushHpBar(m_HpBar.Get());
  m_HpBar = nullptr;
  if (m_Image) m_Image->Reset();
}

void Character::Deactive() {
  Reset();
  SpriteManager::DespawnPool(GetObject());
}

void Character::OnHit(const BigNumber& damage, Vec2 hitPos, const std::string& info) {
  // The plain damage is dealt whatever the info says. "crit" adds nothing but a number on the
  // screen, while "maxHP" and "dead" add a second hit, which does nothing if the first one killed.
  Damaged(damage);
  if (info == "crit") {
    Object* effect = SpriteManager::SpawnPool("EffectCrit");
    if (!effect) return;
    effect->SetPosition(hitPos);
    if (EffectCritical* number = effect->Get<EffectCritical>()) number->Setup(0.4, damage.ToString2());
  } else if (info == "maxHP") {
    // Here the damage also counts as a percentage: 5 against a maximum of 1000 adds a hit of 50
    // before the target's own percentages are applied.
    Damaged(m_MaxHp * damage / 100);
  } else if (info == "dead") {
    Damaged(m_MaxHp);
  }
}

void Character::Damaged(const BigNumber& damage) {
  // The dead take no more damage, and a negative amount can't heal.
  if (m_HP <= 0 || damage <= 0) return;
  m_HP -= CountTakenDamage(damage);
  if (m_HP <= 0) Dead();
  UpdateHpBar();
  ShowHpBar(true);
}

void Character::Dead() {
  // Several hits can arrive in one step, so a character that is already dying or out of play
  // doesn't die again.
  if (m_IsDeactive || m_StateMachine.isInState(CharacterDeadState::Instance())) return;
  // A hit larger than the HP left would leave a negative number, and Dead may also be called with
  // HP to spare.
  m_HP = 0;
  if (m_Collider) m_Collider->SetEnabled(false);
  ShowHpBar(false);
  m_StateMachine.ChangeState(CharacterDeadState::Instance());
}

void Character::OnStartDead() { RunDeadCallback(); }

void Character::RunDeadCallback() {
  // The slot is emptied before the call, so a callback that leads back here, for example through
  // Deactive and Reset, finds nothing and runs just once.
  if (const Callback call = std::exchange(m_DeadCallback, nullptr)) call();
}

BigNumber Character::CountDamage(const BigNumber& damage) {
  // The percentages are summed before they are applied: with 20 base, 10 more and 5 less, 100
  // becomes 125.
  return damage * (1 + (m_BaseIncreaseDamage + m_IncreaseDamage - m_DecreaseDamage) / 100);
}

BigNumber Character::CountTakenDamage(const BigNumber& damage) const {
  // With a net -25 %, 200 becomes 150. Reductions beyond 100 % stop at 0 instead of turning into
  // healing.
  return (damage + damage * GetTakenDamage() / 100).max(0);
}

void Character::SetHp(const BigNumber& hp) {
  // Reaching 0 by this way doesn't call Dead; that is left to Damaged.
  m_HP = BigNumber::Clamp(hp, 0, m_MaxHp);
  UpdateHpBar();
}

void Character::AddHp(const BigNumber& hp) {
  SetHp(m_HP + hp);
  ShowHpBar(true);
}

// Neither Dead nor the bar is called from here, so the caller refreshes the bar if it should show
// the cost.
void Character::ConsumeHP(const BigNumber& hp) { m_HP = (m_HP - hp).max(0); }
void Character::AddPerHp(int percent) { AddHp(Whole(m_MaxHp * percent / 100)); }

void Character::AddPermanentPercentHp(double percent) {
  // Base and current maximum each grow by their own share. With a base of 1000 and a 20 % buff, 10
  // % more makes them 1100 and 1320, which is just what a rebuild would give.
  const BigNumber amount = Whole(m_MaxHp * percent / 100);
  m_BaseMaxHp += Whole(m_BaseMaxHp * percent / 100); // or the next change of a buff would take it away
  m_MaxHp += amount;
  m_HP += amount;
}

void Character::AddPermanentPercentArmor(double percent) {
  const BigNumber amount = Whole(m_MaxArmor * percent / 100);
  m_BaseArmor += Whole(m_BaseArmor * percent / 100);
  m_MaxArmor += amount;
  m_Armor += amount;
}

void Character::AddArmor(const BigNumber& armor) {
  // A negative amount spends armor. The clamp keeps the result between empty and full.
  m_Armor = BigNumber::Clamp(m_Armor + armor, 0, m_MaxArmor);
  EventManager::TriggerEvent("UpdateArmorBar");
}

double Character::GetArmorProgress() const { return m_MaxArmor > 0 ? (m_Armor / m_MaxArmor).ToDouble() : 0; }

bool Character::IsGoodToActiveLastChanceShield(const BigNumber& hp) const {
  // The limit itself counts: with a maximum of 1000, 100 HP qualifies and 101 doesn't. The HP is
  // passed in, so a caller can ask about a value before it is set.
  return IsHasLastChanceShield && !IsActiveLastChanceShield && !(hp > m_MaxHp / 10);
}

void Character::OnReregenary() {
  // The clock stands still for the dead and for those with nothing to regenerate.
  if (IsDead() || !(m_Regeneration > 0 || m_ArmorRegeneration > 0)) return;
  m_RegenerationTime -= Time::Delta;
  if (m_RegenerationTime > 0) return;
  // Adding a second instead of setting one carries the overshoot over: a clock at -0.02 goes on
  // from 0.98, so ticks keep their pace at any frame rate.
  m_RegenerationTime += 1;
  Regen();
}

void Character::Regen() {
  // Full HP is skipped, or AddHp would bring the bar up every second.
  if (m_HP < m_MaxHp) AddHp(m_MaxHp * m_Regeneration / 100);
  if (m_Armor < m_MaxArmor) AddArmor(m_MaxArmor * m_ArmorRegeneration / 100);
}

int Character::GetEarningGold() {
  const GameManager* hub = GameManager::Instance();
  // The number of the game mode raises the reward: a base of 100 in mode 1 gives 200, drawn
  // between 180 and 220.
  const double gold = m_BaseGoldEarn * ((hub ? int(hub->GetCurrentGameMode()) : 0) + 1);
  return ToInt(RandomFloat(std::max(0.9 * gold, 1.0), 1.1 * gold));
}

int Character::AddBuff(const std::shared_ptr<BuffInfo>& buff) {
  for (const auto& held : m_AddedBuffes)
    if (held->GetOwnerID() == buff->GetOwnerID() && held->BuffType() == buff->BuffType()) {
      // The same kind of buff from the same owner doesn't stack. Its time is renewed, the held
      // value stays, and the caller gets the ID of the held one.
      if (!held->IsPernamentBuff) held->m_AffectedTime = buff->m_AffectedTime;
      return held->ID();
    }
  std::shared_ptr<BuffInfo> added = buff;
  // A linked buff is shared with its giver. Any other is copied, so that its time runs separately
  // on each character that receives it.
  if (!buff->IsLinkedBuff()) {
    added = std::make_shared<BuffInfo>();
    added->Init(buff->BuffType(), buff->Value(), buff->m_AffectedTime, buff->IsPernamentBuff, false);
    added->SetOwnerID(buff->GetOwnerID());
  }
  m_AddedBuffes.push_back(added);
  ReExecuteAllBuff();
  return added->ID();
}

// This matches the very object that is held. AddBuff copies buffs that aren't linked, so those are
// removed by the ID it returned. Neither form rebuilds the stats; their effect goes with the next
// ReExecuteAllBuff.
void Character::RemoveBuff(const std::shared_ptr<BuffInfo>& buff) { std::erase(m_AddedBuffes, buff); }

void Character::RemoveBuff(int buffID) {
  std::erase_if(m_AddedBuffes, [buffID](const auto& buff) { return buff->ID() == buffID; });
}

void Character::ExpireBuffs() {
  for (size_t i = 0; i < m_AddedBuffes.size();) {
    BuffInfo& buff = *m_AddedBuffes[i];
    bool isOver = false;
    // A linked buff lasts as long as its owner, another one as long as its own time, and a
    // permanent one is passed over by both tests.
    if (!buff.IsPernamentBuff && buff.IsLinkedBuff()) {
      isOver = buff.IsOwnerDeactive();
    } else if (!buff.IsPernamentBuff) {
      buff.Update();
      isOver = buff.IsOverTime();
    }
    if (!isOver) {
      ++i;
      continue;
    }
    // The next buff slides into this place, so the index stays where it is.
    m_AddedBuffes.erase(m_AddedBuffes.begin() + i);
    ReExecuteAllBuff();
  }
}

void Character::ReExecuteAllBuff() {
  // Everything returns to its base before the buffs are applied again, so no effect is counted
  // twice and an expired one leaves no trace.
  ChangeMaxHp(m_BaseMaxHp);
  m_Damage = m_BaseDamage;
  m_Speed = m_BaseSpeed;
  m_Acceleration = m_BaseAccelerationSpeed;
  m_Regeneration = m_BaseRegeneration;
  m_TakenDamage = 0;
  m_IncreaseDamage = m_DecreaseDamage = m_SlowRate = m_SlashChance = 0;
  RemoveBlockChance();
  IsHoldingFire = false;
  for (const auto& buff : m_AddedBuffes) ExecuteBuff(*buff);
  // The weapons take their values from the finished stats, so they come last.
  UpdateWeaponBulletInfo();
}

void Character::ChangeMaxHp(const BigNumber& maxHp) {
  const bool isAlive = m_HP > 0;
  // The share must be read before the maximum changes: 500 of 1000 is 50 %, which becomes 600 of
  // 1200.
  const double percent = GetCurrentHpPercentage();
  m_MaxHp = maxHp;
  m_HP = m_MaxHp * percent / 100;
  // A small share of a small maximum could fall below one point, and a change of buffs mustn't end
  // a life.
  if (isAlive && m_HP < 1) m_HP = 1;
}

void Character::ExecuteBuff(const BuffInfo& buff) {
  const int value = ToInt(buff.Value());
  switch (buff.BuffType()) {
    // The gain is counted from the base, so two buffs of 20 % on 1000 give 1400 and not 1440.
    case BuffTypeID::HP: return ChangeMaxHp(m_MaxHp + m_BaseMaxHp * buff.Value() / 100);
    case BuffTypeID::DAMAGE: return AddIncreaseDamage(value);
    case BuffTypeID::SPEED: return AddPetSlowEffect(value);
    case BuffTypeID::REGEN: return AddRegen(value);
    case BuffTypeID::TAKE_DAMAGE: return AddTakenDamage(value);
    case BuffTypeID::BLOCK_CHANCE: return AddBlockChance(value);
    case BuffTypeID::SLOW_BULLET: return AddSlowRate(value);
    case BuffTypeID::EXHAUSTED: return AddDecreaseDamage(value);
    case BuffTypeID::SLASH_CHANCE: return AddSlashChance(value);
    default: return; // the weapons read the others themselves
  }
}

double Character::GetTotalBuff(BuffTypeID type) const {
  double total = 0;
  for (const auto& buff : m_AddedBuffes)
    if (buff->BuffType() == type) total += buff->Value();
  return total;
}

double Character::GetAllHpBuff() const { return GetTotalBuff(BuffTypeID::HP); }
double Character::GetAllBulletSpeedBuff() const { return GetTotalBuff(BuffTypeID::BULLET_SPEED); }
double Character::GetAllAttackSpeedBuff() const { return GetTotalBuff(BuffTypeID::ATTACK_SPEED); }

void Character::AddPetSlowEffect(int percent) {
  // A positive value slows down: with no speed bonus, 25 turns 4 into 3.
  m_Speed = Speed() * (1 - percent / 100.0);
  if (IngameType() == ::IngameType::ENEMY && GetSubType() != int(EnemyType::BOSS)) IsHoldingFire = true;
}

void Character::AddBlockChance(int percent) {
  m_BlockChance += percent;
  // Blocks are drawn from the table, so it is made anew at each change: 5 base and 10 current give
  // weights of 15 and 85.
  m_BlockChanceTable = Chance(GetBlockChance(), 0, 1);
}

void Character::AddBaseBlockChance(int percent) {
  m_BaseBlockChance += percent;
  // Adding nothing to the current chance is done for its side effect, the new table.
  AddBlockChance(0);
}

// Taking away its own amount leaves the base chance alone in the table.
void Character::RemoveBlockChance() { AddBlockChance(-m_BlockChance); }

void Character::AddSlashChance(int percent) {
  m_SlashChance += percent;
  m_SlashChanceTable = Chance(ToInt(m_SlashChance), 0, 1);
}

void Character::RemoveSlashChance() { AddSlashChance(-ToInt(m_SlashChance)); }

void Character::SetHPBar(double percent) {
  if (m_HpBar) m_HpBar->SetCurrentPercentHP(percent);
}

void Character::ActiveHpBar(bool isShown) {
  if (m_HpBar) m_HpBar->SetActive(isShown);
}

void Character::ShowHpBar(bool isShown) {
  if (!isShown) return ActiveHpBar(false);
  if (!m_HpBar || !m_CharacterInfo || !m_CharacterInfo->isShowHP) return;
  // While the bar is up, a new hit just restarts its time.
  if (m_CurrentHpBarShowTime <= 0) ActiveHpBar(true);
  m_CurrentHpBarShowTime = m_HpBarShowTime;
}

void Character::OnShowingHpBar() {
  if (m_CurrentHpBarShowTime <= 0) return;
  m_CurrentHpBarShowTime -= Time::Delta;
  if (m_CurrentHpBarShowTime <= 0) ActiveHpBar(false);
}

void Character::UpdateImage() {
  if (!m_Image || !m_CharacterInfo) return;
  std::string name = m_CharacterInfo->assetName;
  const ::IngameType type = IngameType();
  if (type == ::IngameType::ALLIANCE || type == ::IngameType::MAIN_FIGHTER) {
    const bool isArmed = !m_MainParts.empty() && m_MainParts.front();
    // The look changes every ten weapon levels: levels 0 to 9 give "_1" and level 23 gives "_3".
    // Without a first weapon it is "_1".
    name += "_" + std::to_string((isArmed ? m_MainParts.front()->Level() / 10 : 0) + 1);
  } else if (m_CharacterInfo->isChangeImage) {
    name += "_" + std::to_string(m_Level);
  }
  m_Image->Init();
  m_Image->SetSprite(Picture(name));
}

void Character::SetImageLocalScale(Vec2 scale) {
  if (m_Image) m_Image->SetLocalScale(scale);
}

void Character::SetSortingLayer(std::string_view layer) {
  if (m_Image) m_Image->SetSortingLayer(layer);
  for (const Ref<MainPart>& part : m_MainParts)
    if (part && part->GetPartSprite()) part->GetPartSprite()->SetSortingLayer(layer);
}

void Character::SetOrder(int order) {
  if (m_Image) m_Image->SetOrder(order);
  for (const Ref<MainPart>& part : m_MainParts)
    if (part && part->GetPartSprite()) part->GetPartSprite()->SetOrder(order);
}

void Character::SetCollider(double size) {
  if (!IsSpecialCollider) return;
  if (auto* circle = dynamic_cast<CircleTrigger*>(m_Collider.Get())) circle->Radius = size;
}

std::string Character::CurrentStateName() const {
  const State<Character>* state = m_StateMachine.CurrentState();
  const std::string_view name = state ? typeid(*state).name() : "";
  // Some compilers put the length before the name, as in "18CharacterWaitState", so leading digits
  // are cut. The min covers an empty name, where nothing is found and substr would throw.
  return std::string(name.substr(std::min(name.find_first_not_of("0123456789"), name.size())));
}

void Character::OnRunning() {
  OnReregenary();
  ExpireBuffs();
  OnShowingHpBar();
  // Regeneration, buffs and the bar's time go on while the computer's characters are stopped.
  // Weapons, turning and following the camera don't.
  if (IsAI && !AIController::Instance()->IsOn) return;
  OnWeaponRunning();
  if (IsRotating) RotateStep(m_EndRotatingAngle);
  if (IsFollowCamera)
    if (const CameraController* camera = BattleCamera()) GetObject()->Translate(camera->GetMovement());
  // The bar is placed after the movement above, or it would trail by a step.
  if (m_HpBar) m_HpBar->SetPosition(Position() + Vec2{0, m_HpBarOffset});
}

void Character::InitWeaponPart(const PartInfos& partInfos, int level) {
  // Rows and weapons are paired by their index. Surplus ones on either side are ignored, and so
  // are pairs with an empty half.
  for (size_t i = 0; i < std::min(partInfos.size(), m_MainParts.size()); ++i) {
    const PartInfo* row = partInfos[i];
    if (!row || !m_MainParts[i]) continue;
    m_MainParts[i]->init(row->id, level, 1, row->value1, row->value2, this, true);
    m_MainParts[i]->initReloadTime(row->GetAttackSpeedByLevel(level, IngameType(), m_MaxAttackSpeed));
  }
}

void Character::UpdateWeaponPart(const PartInfos& partInfos, int level) {
  for (size_t i = 0; i < std::min(partInfos.size(), m_MainParts.size()); ++i) {
    const PartInfo* row = partInfos[i];
    if (!row || !m_MainParts[i]) continue;
    m_MainParts[i]->ChangePart(row->id, level, 1, row->value1, row->value2);
    m_MainParts[i]->initReloadTime(row->GetAttackSpeedByLevel(level, IngameType(), m_MaxAttackSpeed));
  }
}

void Character::InitShieldPart(int id, int level, int rank, double value1, double value2) {
  m_CurrentPowerCoreID = id;
  if (m_CorePart) m_CorePart->init(id, level, rank, value1, value2, this, false);
}

void Character::InitSubPart(int id, int level, int rank, double value1, double value2) {
  m_CurrentSubShipID = id;
  if (m_SubPart) m_SubPart->init(id, level, rank, value1, value2, this, false);
}

void Character::UpdateWeaponBulletInfo() {
  for (const Ref<MainPart>& part : m_MainParts)
    if (part) part->ConfigBulletInfo();
}

void Character::ReloadAll() {
  for (const Ref<MainPart>& part : m_MainParts)
    if (part) part->Reload();
}

void Character::OnWeaponRunning() {
  // Reloading stops as well, so no shots build up while fire is held.
  if (IsHoldingFire) return;
  if (IsFacingToTarget && !m_MainParts.empty() && m_MainParts.front()) {
    m_Target = m_MainParts.front()->GetTarget();
    OnFacingToTarget();
  }
  for (const Ref<MainPart>& part : m_MainParts) {
    if (!part) continue;
    part->OnReloading();
    // One ready weapon fires all that are ready. Those that come later in this loop fire again
    // only if they are still ready.
    if (part->IsReadyToShoot()) Fire();
  }
}

void Character::Fire() {
  for (const Ref<MainPart>& part : m_MainParts) {
    if (!part || !part->IsReadyToShoot()) continue;
    // The aim is taken at the moment of the shot, so it follows the player between shots.
    if (IsAI) part->SetFireDirection(GetFireDirection());
    part->Fire();
  }
}

void Character::StopFire() {
  for (const Ref<MainPart>& part : m_MainParts)
    if (part) part->StopFire();
}

void Character::ResumeFire() {
  for (const Ref<MainPart>& part : m_MainParts)
    if (part) part->ResumeFire();
}

Vec2 Character::GetFireDirection() { return IsAI ? PlayerPosition() - Position() : Vec2::Up(); }

void Character::AddBooster(int amount) {
  // Below the normal limit the level rises at once: 5 plus 3 with a limit of 6 gives 6. At the
  // limit nothing happens, and in super mode the gain goes to the level kept for afterwards.
  if (m_CurrentBooster < m_MaxNormalBooster) {
    m_PreviousBooster = m_CurrentBooster;
    m_CurrentBooster = std::clamp(m_CurrentBooster + amount, 0, m_MaxNormalBooster);
  } else if (m_CurrentBooster == m_MaxSuperBooster) {
    m_PreviousBooster = std::clamp(m_PreviousBooster + amount, 0, m_MaxNormalBooster); // waits for its end
  }
}

void Character::SubtractBooster(int amount) {
  if (m_CurrentBooster < 1) return;
  Log::Debug("Subtract Current Booster " + std::to_string(amount));
  m_CurrentBooster = std::clamp(m_CurrentBooster - amount, 0, m_MaxSuperBooster);
}

void Character::ChangeToSuper() {
  // A second call in super mode would overwrite the level to return to with that of super mode
  // itself.
  if (m_CurrentBooster == m_MaxSuperBooster) return;
  m_PreviousBooster = m_CurrentBooster;
  m_CurrentBooster = m_MaxSuperBooster;
}
