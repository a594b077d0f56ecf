#pragma once

#include <array>
#include <memory>
#include <vector>

#include "combat/entities/Character.h"
#include "engine/Template.h"
#include "profile/MachinePart.h"

class AbilityPowerStartEffect;
class Animator;
class Enemy;
class IngameItem;
class MiscItem;
class Particles;
class Pet;
class SatellitePart;
class WeaponMainShip;
struct AbilityPower;
struct Card;
struct DeviceItem;
struct ItemPackage;
enum class PartType;
enum class PetType;

enum class ControlMode { TOUCH, DRAG };

// What a ship is built from. The lists are its own, so that machines can be lent for one flight.
struct FighterParts {
  const CharacterInfo* info = nullptr;
  PartList mains, subs, cores;
  std::vector<std::shared_ptr<Skill>> skills;
  std::array<int, 3> ids{}, levels{}; // of the machines in use: main ship, sub ship, power core
  std::vector<std::shared_ptr<Card>> cards;
  std::vector<AbilityPower> abilityPowers;
};

// The player's ship in battle. Its main machine gives the guns and their damage, its power core the hit points and a
// skill, its sub machine two wingmen; boosters raise them all until super mode. One source each for what it is made
// of and worth, how it is steered, what hits do to it, and what pickups do.
class Fighter : public Character {
 public:
  FIELDS(Character, IsMainPlayer, m_MainShipWeapons, m_TailParticles, sSRankEffect, ssSRankEffect, LRankEffect,
         m_ElectricCorePrefab, m_SatellitePart, m_MagnetCollider, m_Pet4Guard, m_ExplosionEffect, m_CircleTargets,
         m_PowerUpEffect, m_SuperUpEffect)

  Fighter();
  ~Fighter() override;
  void Created() override;
  void TriggerEntered(Trigger& other) override;

  // Set-up; Player knows the order.
  void InitCharacterInfo(const CharacterInfo* info) override;
  void UpdateWeapon(int characterID); // switches on the guns of a ship
  void InitData(FighterParts parts);
  PartInfos GetWeaponRows() const; // of the ship in use
  void InitWeaponPart(const PartInfos& partInfos, int level) override;
  void UpdateWeaponPart(const PartInfos& partInfos, int level) override;
  void InitShieldPart(int id, int level, int rank, double value1, double value2) override;
  void InitSubPart(int id, int level, int rank, double value1, double value2) override;
  void InitDeviceItems(std::vector<std::shared_ptr<DeviceItem>> items) { m_DeviceItems = std::move(items); }
  void InitFighterPower();
  void InitAbilityPowers();
  void ShareDamageWithWingmen(); // with those that have flown since before the bonuses were known
  void InitMagnetRange(double range);

  // The machines on board. Lookups give null, 1 or 0 for what the ship doesn't have.
  int GetUsingPartID(PartType type) const;
  int GetCurrentUsingID(PartType type) const { return GetUsingPartID(type); }
  int GetCurrentPartLevel(PartType type) const;
  const MachinePartData* GetMachineByID(int id, PartType type) const;
  const MachinePart* GetMachinePartByID(int id, PartType type) const;
  int GetPartLevelByID(int id, PartType type) const;
  int GetRankByID(int id, PartType type) const;
  int GetIndexOfPart(int id, PartType type) const;
  int GetCurrentPartMilestone(PartType type) const;
  double GetPartValue1(int id, PartType type) const;
  double GetPartValue2(int id, PartType type) const;
  double GetTotalCardValueByID(int id) const;
  const Skill* GetSpecialMainShipSkill_1() override { return GetSkill_1(0); }
  const Skill* GetSpecialSubShipSkill_1() override { return GetSkill_1(1); }
  const Skill* GetSpecialPowerCoreSkill_1() override { return GetSkill_1(2); }
  WeaponMainShip* GetCurrentMainShipWeapon();
  ::SatellitePart* SatellitePart() const { return m_SatellitePart.Get(); }
  bool HasDrone() const { return bool(m_Drone); }

  // Power and looks.
  int GetHPs() const;
  void RecountBaseFighterPower();
  BigNumber GetDamageFromBooster(const BigNumber& damage) const;
  void UpdateArmor();
  void UpdateImage() override;
  void UpdateWings();
  void UpdateTail();
  void UpdateShieldAuraColor();
  void Show(bool isShown); // with its wingmen

  // Steering.
  void SetActiveControll(bool isActive);
  void HoldSlowMode() { m_IsHoldingSlowMode = true; } // for a while after the finger is up
  void SetControlMode(int mode) { m_ControlMode = static_cast<ControlMode>(mode); }
  void ActiveCorePower(bool isCooldown, bool isHoldingSlow);
  void Win();
  void Fire() override;
  void StopFire() override;
  void ResumeFire() override;
  void PlaySkillChargeEffect();
  void StopSkillChargeEffect();
  void ActiveChangeSubShipEffect(); // points out the wingmen for a moment
  void OnHandleGlobalMessage(const Telegram& message) override;
  void OnStartInControll();
  void OnInControlling();
  void OnExitInControl();
  void OnStartWin();
  void OnWinning();
  void OnStartClearState();
  void OnStartNextState();

  // Hits, boosters, super mode, death. `info` names the hits that take a fixed share of the ship: "Rocket",
  // "Rocket1", "BossBody", "Laser".
  static bool IsGod(); // a setting of developers; nobody is one where others play along, but on their own devices
  using Character::OnHit;
  void OnHit(const BigNumber& damage, Vec2 hitPos, const std::string& info) override;
  void Damaged(const BigNumber& damage) override;
  void Regen() override;
  void OnRunning() override;
  void OnStartDead() override;
  void UpdatePlayerUIHPBar();
  bool IsShielded() const;
  void ActiveBlueShield(double time);
  void ActiveShield(double time);
  void ActiveUltimate();
  void ActiveSuperBoom();
  BigNumber GetSuperBoomDamage();
  void SetBooster(int amount);
  void AddBooster(int amount) override;
  void TransformToNextBooster();
  void TransformToSuper();
  void ChangeToSuper() override;
  void UpdatePowerOfBooster();
  void ActivePowerUpEffect();
  void ActiveSuperUpEffect();
  void Disappear();
  void Revive();

  // Pickups.
  void OnGetItem(IngameItem& item);
  void OnProcessMiscItem(const MiscItem& item);
  void AddPet(PetType type);
  void LoseDrone(); // it has flown away
  void OnChangeFighterPart(int machineID, PartType type);

  bool IsMainPlayer = true;

 private:
  static constexpr int kElectricCore = 4;

  const Skill* GetSkill_1(size_t machine) const;
  const std::vector<MachinePartData>* GetMachines(PartType type) const;
  std::vector<MachinePartData> Fit(const PartList& parts, PartType type,
                                   const std::vector<std::shared_ptr<Skill>>& skills) const;
  void Use(PartType type, int id, int level);
  void InitSpecialAbility();
  void InitSatellite();
  void ExecuteAbilityPower(const AbilityPower& power);
  void AddDamage(int percent, bool isForWingmen);
  void AddIncreaseDamageForSubShipDirect(int percent); // of the wingmen that fly now
  void AddCardBonuses();
  void AddSkillAndExperienceBonuses();
  void AddDeviceCombos();
  int GetMainRankBonus() const;
  int GetSSValue(int id, PartType type) const;
  int GetSkillDamageOfWingmen() const; // in percent, from the main ship and the core
  int GetExperienceDamage(int id) const;
  BigNumber GetFullHP() const; // with the share that devices add
  void SetupArmorInfo();
  void ClearArmorInfo();
  void UpdateArmorStatus();
  void UpdateSubShipEditor();
  void ColorShots();
  std::vector<Character*> Wingmen() const;
  std::vector<WeaponMainShip*> MainGuns() const;

  void TellGuns(); // whether they may fire
  void FollowFinger(Vec2 target);
  void Turn(int direction);
  void UpdateMarkers();
  Routine WaitForSlowMode();

  void LoseShare(int divisor);
  void SpendDamage(const BigNumber& amount);
  BigNumber TakeFromArmor(const BigNumber& damage); // gives what is left of it
  void LoseBooster();
  void ExitSuper();
  void OnTouchEnemy(Enemy* enemy);
  void ShowHpPercent(double percent);
  void ShowHit();
  void Shake();
  void ActivePet4Guard();
  void DeactivePet4Guard();

  void GetGold(const ItemPackage& package);
  void GetEventItem(ItemPackage package);
  void Strengthen(int id, PartType type);
  void Choose(int id, PartType type) const;
  void OnChangeMainPart(int machineID);
  void OnChangeSubPart(int partID);
  void OnChangeCorePower(int partID);

  // Made on the template.
  std::vector<Ref<WeaponMainShip>> m_MainShipWeapons; // the guns of all ships
  std::vector<Ref<Object>> m_TailParticles;           // the engines' trails, in the order of the main ships
  Ref<Object> sSRankEffect, ssSRankEffect, LRankEffect;
  Template m_ElectricCorePrefab;
  Ref<::SatellitePart> m_SatellitePart;
  Ref<CircleTrigger> m_MagnetCollider;
  Ref<Object> m_Pet4Guard, m_ExplosionEffect;
  std::vector<Ref<Animator>> m_CircleTargets; // markers on the wingmen
  Ref<Particles> m_PowerUpEffect, m_SuperUpEffect;

  std::array<int, 3> m_UsingPartIDs{1, 1, 1}, m_CurrentPartLevels{1, 1, 1};
  std::array<std::vector<MachinePartData>, 3> m_Machines; // all main ships, sub ships and power cores on board
  std::vector<std::shared_ptr<Card>> m_Cards;
  std::vector<AbilityPower> m_AbilityPowers;
  std::vector<std::shared_ptr<DeviceItem>> m_DeviceItems;
  int m_CurrentMainRank = 1, m_CurrentSubRank = 1, m_CurrentCoreRank = 1;
  double m_HpFactor = 1;         // of device items
  int m_SharedWingmanDamage = 0; // the part of the wingmen's bonus that they were given at once
  Ref<WeaponMainShip> m_CurrentMainShipWeapon;
  Ref<Object> m_Wings;
  Ref<Pet> m_Drone;
  std::shared_ptr<BuffInfo> m_AttackDamageBooster;
  Ref<AbilityPowerStartEffect> m_AbilityPowerEffects;

  ControlMode m_ControlMode = ControlMode::TOUCH;
  Vec2 m_OffsetMouse, m_OutPosition;
  int m_TurnDirection = 0; // -1 left, 1 right
  double m_ReturnMiddleTime = 0.5, m_WinningTime = 0, m_ActiveChangeSubShipEffectTime = 0, m_ShakeTimeCooldown = 0,
         m_NextHitEffect = 0;
  bool m_IsFireHeld = false; // by an ultimate or the end of the level, whatever guns the ship has by then
  bool m_IsHoldingSlowMode = false, m_IsDangerousTime = false;
};
