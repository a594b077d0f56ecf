// What hits do to the ship, in this order: shield, dodge, armour, booster, hit points, last chance; and its boosters,
// super mode, death and return.

#include "combat/enemies/Enemy.h"
#include "combat/entities/CameraController.h"
#include "combat/player/CorePart.h"
#include "combat/player/ElectricCore.h"
#include "combat/player/Fighter.h"
#include "combat/player/FighterStates.h"
#include "combat/player/Hud.h"
#include "combat/player/Pet.h"
#include "combat/player/SatellitePart.h"
#include "combat/player/ShipTriggers.h"
#include "combat/player/SubPart.h"
#include "combat/player/WeaponMainShip.h"
#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "core/SpriteManager.h"
#include "data/CharacterInfo.h"
#include "engine/Animator.h"
#include "engine/Time.h"
#include "engine/Window.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "profile/MissionEvents.h"
#include "profile/ProfileManager.h"
#include "ui/play/PanelIngame.h"

namespace {

void PlayAll(const Object& effect) {
  for (Particles* burst : effect.GetAllInChildren<Particles>()) burst->Play();
}

}

// In an online mode god mode counts on test devices alone.
bool Fighter::IsGod() {
  const GameManager& hub = Hub();
  return hub.IsInGodMode() && (!Mode().isOnline || hub.IsTestDevice());
}

// The named hits leave before the two chances are rolled, and they bypass Damaged with its armour,
// booster loss and last chance. The core's shield comes first and stops even a "Rocket", which
// otherwise kills from any health.
void Fighter::OnHit(const BigNumber& damage, Vec2, const std::string& info) {
  if (IsGamePaused() || Hub().Level().IsDecided) return;
  if (m_CorePart && m_CorePart->IsBlocking()) return m_CorePart->TriggerShieldAnim("Active");
  if (info == "Rocket") {
    m_HP = 0;
    return Dead();
  }
  if (info == "Rocket1") return LoseShare(2);
  if (info == "Laser") return LoseShare(3);
  if (info == "BossBody") return LoseShare(100);
  // Item 0 of the table is the lucky draw. A dodged hit also brings a shield for two seconds.
  if (GetBlockChance() > 0 && m_BlockChanceTable.GetRandomItem() == 0) {
    if (m_CorePart) m_CorePart->ActiveShield(2, true);
    return;
  }
  if (m_SlashChance > 0 && m_SlashChanceTable.GetRandomItem() == 0) {
    if (m_CorePart) m_CorePart->ActiveClearBullet(true);
    return;
  }
  // An immortal ship still goes through the rest of the hit, with a damage of 1, so it can lose a
  // booster level.
  Damaged(Hub().IsImmortal() ? BigNumber(1) : damage);
}

// The share is taken from the maximum, not from what is left: with 900 at most, a divisor of 3
// costs 300 each time, and the third such hit kills a full ship.
void Fighter::LoseShare(int divisor) {
  if (m_HP <= 0) return;
  ShowHit();
  m_HP -= m_MaxHp / divisor;
  if (m_HP <= 0) Dead();
  ShowHpPercent(GetCurrentHpPercentage());
  ShowHpBar(true);
}

void Fighter::Damaged(const BigNumber& damage) {
  if (IsGod() || m_HP <= 0) return;
  // The electric core is told the whole damage, before the armour takes its part.
  SpendDamage(damage);
  const BigNumber left = TakeFromArmor(damage);
  // A hit that the armour swallows whole ends here: no booster level is lost and the UNDAMAGED
  // mission isn't spoiled.
  if (left <= 0) return;
  ShowHit();
  LoseBooster();
  ProfileManager::Instance()->NotifIngameQuest(MissionTargetID::UNDAMAGED, "false");
  if (Hub().GetVibrateState() == 1) Window::Vibrate();
  Shake();

  // In a duel the damage itself doesn't matter once something gets past the armour. With 1000 at
  // most, a full ship goes to 700, 400 and 100, and the fourth hit kills it unless the last chance
  // steps in.
  m_HP -= Mode().isDuel ? m_MaxHp * 30 / 100 : CountTakenDamage(left);
  // Must stand before the check for death, since it looks at the already lowered hit points and
  // lifts them back to a tenth of the maximum. The flag stays set until Revive clears it.
  if (IsGoodToActiveLastChanceShield(m_HP)) {
    IsActiveLastChanceShield = true;
    m_HP = m_MaxHp / 10;
    ActiveBlueShield(5);
  }
  if (m_HP <= 0) return Dead();
  const double percent = GetCurrentHpPercentage();
  // The flag keeps further hits below the limit from sending the event again.
  if (percent <= 30 && !m_IsDangerousTime) {
    m_IsDangerousTime = true;
    EventManager::TriggerEvent("ActiveDangerousTime");
  }
  ShowHpPercent(percent);
  ShowHpBar(true);
}

// A beam hits with every step, and must not hide the ship.
void Fighter::ShowHit() {
  constexpr double kGap = 0.25;
  if (m_Image) m_Image->Flash();
  // The flash above comes with each call, the effect and the sound at most four times a second:
  // after one at 10.0 the next comes at 10.25 or later.
  if (Time::Now < m_NextHitEffect) return;
  m_NextHitEffect = Time::Now + kGap;
  PutEffect("ShipHit", Position());
  SoundManager::FighterHit(Position());
}

// Having an electric core object isn't enough; it must also be the core in use.
void Fighter::SpendDamage(const BigNumber& amount) {
  if (m_CorePart && m_CorePart->m_ElectricCore && GetUsingPartID(PartType::COREPOWER) == kElectricCore)
    m_CorePart->m_ElectricCore->SpendingDamage(amount);
}

// Returns what the armour leaves over. Armour 30 against damage 50 drops to 0 and lets 20 through;
// armour 80 drops to 30 and lets 0 through. Taking the smaller of the two keeps the armour from
// going below zero.
BigNumber Fighter::TakeFromArmor(const BigNumber& damage) {
  if (m_Armor <= 0) return damage;
  const BigNumber taken = m_Armor.min(damage);
  m_Armor -= taken;
  UpdateArmorStatus();
  if (IsMainPlayer) EventManager::TriggerEvent("UpdateArmorBar");
  return damage - taken;
}

// At the super level a hit costs the super mode itself, and ExitSuper brings back the earlier
// level with no further loss. Below that one level goes, and at 0 nothing is left to lose.
void Fighter::LoseBooster() {
  if (m_CurrentBooster == m_MaxSuperBooster) return ExitSuper();
  if (m_CurrentBooster <= 0) return;
  SubtractBooster(1);
  UpdatePowerOfBooster();
  Hub().UpdateMediumDropChance(m_CurrentBooster);
}

void Fighter::UpdateArmorStatus() {
  if (m_CorePart && m_CorePart->m_ElectricCore) m_CorePart->m_ElectricCore->ActiveArmor(GetArmorProgress() >= 0.1);
}

void Fighter::Shake() {
  if (m_ShakeTimeCooldown > 0) return;
  // Counted down in OnRunning; hits within these two seconds don't shake the camera again.
  m_ShakeTimeCooldown = 2;
  if (CameraController* camera = BattleCamera()) camera->Shake(0.05);
}

void Fighter::Regen() {
  Character::Regen();
  UpdatePlayerUIHPBar();
}

void Fighter::UpdatePlayerUIHPBar() {
  const double percent = GetCurrentHpPercentage();
  if (percent > 30 && m_IsDangerousTime) EventManager::TriggerEvent("DeactiveDangerousTime");
  ShowHpPercent(percent);
}

void Fighter::ShowHpPercent(double percent) {
  SetHPBar(percent);
  Hub().Level().ShipHealth.Raise(percent);
}

bool Fighter::IsShielded() const { return m_CorePart && m_CorePart->IsBlocking(); }

void Fighter::ActiveBlueShield(double time) {
  if (m_CorePart) m_CorePart->ActiveBlueShield(time);
}

void Fighter::ActiveShield(double time) {
  if (m_CorePart) m_CorePart->ActiveShield(time, false);
}

void Fighter::ActiveUltimate() {
  if (m_SatellitePart) m_SatellitePart->StartUltimate();
}

void Fighter::ActiveSuperBoom() {
  Object* boom = SpriteManager::SpawnPool("SuperBoom");
  if (!boom) return;
  boom->SetPosition(Position());
  // An object from the pool may still have the scale of its last use.
  boom->SetLocalScale(1);
  if (SuperBoom* bomb = boom->Get<SuperBoom>()) bomb->Trigger();
}

BigNumber Fighter::GetSuperBoomDamage() {
  WeaponMainShip* gun = GetCurrentMainShipWeapon();
  return gun ? gun->GetDamage() * 10 : 0;
}

void Fighter::ActivePet4Guard() {
  if (m_Pet4Guard) m_Pet4Guard->SetActive(true);
}

void Fighter::DeactivePet4Guard() {
  if (m_Pet4Guard) m_Pet4Guard->SetActive(false);
}

void Fighter::TriggerEntered(Trigger& other) {
  const Object& thing = *other.GetObject();
  if (thing.Tag() == "Enemy") {
    OnTouchEnemy(other.Get<Enemy>());
  } else if (thing.Tag() == "BossBody") {
    // Twice the full hit points is more than the ship can have left, but OnHit and Damaged still
    // decide what arrives; a duel, for one, limits the loss to 30 percent.
    OnHit(m_MaxHp * 2, Position(), "");
  }
}

// Bosses do no harm through this path, and under a yellow shield the touch has no effect on either
// side. Otherwise the enemy dies of the collision, aliens excepted, even if the ship dodged it.
void Fighter::OnTouchEnemy(Enemy* enemy) {
  if (!enemy || enemy->IsDead() || enemy->m_EnemyType == EnemyType::BOSS) return;
  if (m_CorePart && m_CorePart->GetShieldType() == ShieldType::YELLOW) return;
  // OnHit can set off a good deal, up to the end of the fight, so the enemy is held by a reference
  // that can be checked afterwards.
  const Ref<Enemy> touched = enemy;
  OnHit(enemy->GetImpactDamage(), enemy->Position(), "");
  if (touched && touched->m_EnemyType != EnemyType::ALIEN) touched->Dead();
}

void Fighter::SetBooster(int amount) {
  m_CurrentBooster = amount;
  ActivePowerUpEffect();
  UpdatePowerOfBooster();
}

void Fighter::AddBooster(int amount) {
  Character::AddBooster(amount);
  Hub().UpdateMediumDropChance(m_CurrentBooster);
}

void Fighter::TransformToNextBooster() {
  ActivePowerUpEffect();
  AddBooster(1);
  // UpdatePowerOfBooster would set the display to mode 1, so it is left out when the added level
  // has reached the super level.
  if (m_CurrentBooster != m_MaxSuperBooster) UpdatePowerOfBooster();
}

// Passes the current level on to the display and the duel partner and lets guns and image follow,
// so m_CurrentBooster must hold its new value before the call.
void Fighter::UpdatePowerOfBooster() {
  RecountBaseFighterPower();
  Hud<&PanelIngame::UpdateBoosterBar>(m_CurrentBooster);
  PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::shipLevel, m_CurrentBooster);
  for (WeaponMainShip* gun : MainGuns()) gun->OnUpdateBooster();
  UpdateImage();
  Hud<&PanelIngame::ChangeBoosterMode>(1);
}

void Fighter::TransformToSuper() {
  ActiveSuperUpEffect();
  ChangeToSuper();
  RecountBaseFighterPower();
  UpdateSuperImage();
  if (m_Wings) m_Wings->SetActive(true);
  // Set, not added: another super booster during super mode starts the time anew. A card bonus of
  // 2 and a regular time of 8 give 10 seconds.
  m_SuperTime = GetTotalCardValueByID(4) + GetMaxSuperTime();
  for (WeaponMainShip* gun : MainGuns()) gun->OnUpdateBooster();
  if (WeaponMainShip* gun = GetCurrentMainShipWeapon()) gun->OnStartSuper();
  Hud<&PanelIngame::ChangeBoosterMode>(2);
  PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::isSuper, true);
}

void Fighter::ChangeToSuper() {
  Character::ChangeToSuper();
  if (IsInvulnerableSuper) ActiveBlueShield(3);
}

void Fighter::ExitSuper() {
  // A hit can end super mode early. With the time at 0, OnRunning doesn't end it a second time
  // later.
  m_SuperTime = 0;
  m_CurrentBooster = m_PreviousBooster;
  if (m_Wings) m_Wings->SetActive(false);
  if (WeaponMainShip* gun = GetCurrentMainShipWeapon()) gun->OnExitSuper();
  UpdatePowerOfBooster();
  PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::isSuper, false);
}

void Fighter::ActivePowerUpEffect() {
  if (m_PowerUpEffect) PlayAll(*m_PowerUpEffect->GetObject());
}

void Fighter::ActiveSuperUpEffect() {
  if (m_SuperUpEffect) PlayAll(*m_SuperUpEffect->GetObject());
}

// The shake's pause and the markers run on for a dead ship, the rest doesn't. Super time is
// checked before and after the subtraction, so ExitSuper is called just in the step in which it
// runs out.
void Fighter::OnRunning() {
  if (m_ShakeTimeCooldown > 0) m_ShakeTimeCooldown -= Time::Delta;
  UpdateMarkers();
  if (IsDead()) return;
  Character::OnRunning();
  if (m_SuperTime <= 0) return;
  m_SuperTime -= Time::Delta;
  if (m_SuperTime > 0) return;
  ExitSuper();
  Hub().UpdateMediumDropChance(m_CurrentBooster);
}

void Fighter::OnStartDead() {
  Character::OnStartDead();
  SoundManager::FighterExplode(Position());
  Hub().Level().ShipHealth.Raise(0);
  Hud<&PanelIngame::SetCurrentArmorBar>(0);
  for (const Ref<Animator>& marker : m_CircleTargets)
    if (marker) marker->SetActive(false);
  // The ship may die while the game is slowed down, and what follows should run at normal speed.
  Time::Scale = 1;
  if (m_Drone) m_Drone->Deactive();
  // Just the duel partner is told here. m_SuperTime itself keeps its value until Revive clears it.
  if (m_SuperTime > 0) PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::isSuper, false);
  Mode().isDuel ? Hub().WaitForWinner() : Hub().Judge();
  if (m_SatellitePart) m_SatellitePart->ReleaseSatellite();
}

void Fighter::Disappear() {
  if (m_ExplosionEffect) {
    // Moved out from under the ship, so that the explosion doesn't depend on the object that is
    // hidden at the end.
    m_ExplosionEffect->SetParent(GetObject()->Parent());
    m_ExplosionEffect->SetPosition(Position());
    m_ExplosionEffect->SetActive(true);
    PlayAll(*m_ExplosionEffect);
  }
  Show(false);
}

// Super mode is taken apart by hand, because ExitSuper would bring back the level from before it,
// while a revived ship starts at level 3. The levels must be set before UpdatePowerOfBooster
// passes them on, and the last chance is available again.
void Fighter::Revive() {
  SoundManager::OnFighterRevive();
  m_HP = m_MaxHp;
  if (m_Collider) m_Collider->SetEnabled(true);
  Show(true);
  if (WeaponMainShip* gun = GetCurrentMainShipWeapon()) gun->OnExitSuper();
  m_SuperTime = 0;
  IsActiveLastChanceShield = false;
  m_CurrentBooster = 3;
  m_PreviousBooster = 2;
  if (m_Wings) m_Wings->SetActive(false);
  if (IsMainPlayer) Hub().Level().ShipHealth.Raise(100);
  Hub().UpdateMediumDropChance(3);
  EventManager::TriggerEvent("DeactiveDangerousTime");
  UpdatePowerOfBooster();
  ResumeFire(); // the ultimate in which it may have died is over
  m_StateMachine.ChangeState(CharacterWaitState::Instance());
}
