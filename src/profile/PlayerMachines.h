/*
 * Keeps the machines a player has as four lists of parts, and declares what finds, unlocks,
 * levels, selects and rates them. SavedMachines holds what is recorded: the lists, the parts in
 * use and three levels. PlayerMachines derives from it, so its operations work directly on those
 * fields, and adds state that lasts only for the session. A caller names a part by id and PartType
 * together. Changes go through the Add, Unlock, Upgrade and Set methods, while the list getters
 * mostly hand out copies.
 */
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "core/BigNumber.h"
#include "engine/Fields.h"
#include "profile/MachinePart.h"
#include "profile/PlayMode.h"

// Forward declarations are enough here because these types appear only in signatures and smart
// pointers. Code that calls AddRandomMachinePiece still needs the full ItemPackage, which it
// returns by value.
struct ItemPackage;
struct Skill;
// Declared without an underlying type, so it is int. The real definition must keep int, or the two
// declarations conflict.
enum class PartType;

// The main ships, sub ships, power cores and drones, and which of them fly.
struct SavedMachines {
  PartList m_MainShips, m_CorePowers, m_SubShips, m_Drones;
  // The order differs from the lists above: the sub ship comes before the power core here. A drone
  // has no place in it.
  std::vector<int> m_CurrentUsingParts, m_PernamentUsingParts; // main ship, sub ship, power core
  int m_OnceMainWeaponLevel = 0, m_OnceSubShipLevel = 0, m_OnceShieldLevel = 0;
  // Names all the fields of this struct. The members that PlayerMachines adds are outside it,
  // which is why they start afresh in each session.
  RECORD(m_MainShips, m_CorePowers, m_SubShips, m_Drones, m_CurrentUsingParts, m_PernamentUsingParts,
         m_OnceMainWeaponLevel, m_OnceSubShipLevel, m_OnceShieldLevel)

  void Repair(); // brings what was read within its limits
};

class PlayerMachines : public SavedMachines {
 public:
  // Each operation works on the list of a part type; the named ones are forwards.
  std::shared_ptr<MachinePart> GetMachinePartById(int id, PartType type) const;
  // Points into this object, without copying, so the pointer must not outlive it. Test it before
  // use unless the type is known to have a list.
  const PartList* GetAllMachinePart(PartType type) const; // null for NONE
  std::vector<int> GetAllMachinePartID(PartType type) const;
  PartList GetMachineParts(PartType type) const; // those with a level
  // This getter and the three below return the list by value. Adding to or erasing from the result
  // leaves the player's own list as it was.
  PartList GetMainShips() const { return m_MainShips; }
  PartList GetSubShips() const { return m_SubShips; }
  PartList GetCorePowers() const { return m_CorePowers; }
  PartList GetDrones() const { return m_Drones; }
  PartList GetMainMachineParts() const;
  PartList GetSubShipMachineParts() const;
  PartList GetDroneMachineParts() const;
  std::shared_ptr<MachinePart> GetDrone(int id) const;
  int GetMachineRankByID(int id, PartType type) const;
  int GetPartLevelByID(int id, PartType type) const;
  int GetIndexOfPart(int id, PartType type) const;
  int GetCurrentPartLevel(PartType type) const;
  // Integer division makes steps of ten levels, counted from 1: levels 0 to 9 give 1, level 10
  // gives 2 and level 40 gives 5.
  int GetCurrentPartMilestone(PartType type) const { return GetCurrentPartLevel(type) / 10 + 1; }
  double GetPartValue1(int id, PartType type) const;
  double GetPartValue2(int id, PartType type) const;
  std::shared_ptr<Skill> GetSpecialSkillByMainShipID(int gunID) const;
  // The positions 0, 1 and 2 follow the order of the parts in use. There is no fourth one, so
  // drones have no id list of this kind.
  const std::vector<int>& GetMainShipIDs() const { return m_PartIDs[0]; }
  const std::vector<int>& GetSubShipIDs() const { return m_PartIDs[1]; }
  const std::vector<int>& GetCorePowerIDs() const { return m_PartIDs[2]; }
  bool IsUnlockMachine(int id, PartType type) const;
  bool IsUnlockMainShip(int id) const;
  bool IsUnlockSubShip(int id) const;
  bool IsUnlockCorePower(int id) const;
  bool IsUnlockDrone(int id) const;
  int64_t GetPartEXPs(int id, PartType type) const;
  int64_t GetMainShipEXPs(int id) const;
  int64_t GetSubShipEXPs(int id) const;
  int64_t GetCorePowerEXPs(int id) const;
  void AddMachinePart(std::shared_ptr<MachinePart> part, PartType type);
  void AddMainShip(std::shared_ptr<MachinePart> part);
  void AddSubShip(std::shared_ptr<MachinePart> part);
  void AddCorePower(std::shared_ptr<MachinePart> part);
  void AddDrones(std::shared_ptr<MachinePart> part);
  void UnlockMachine(int id, PartType type);
  void UnlockMachineInstanceBuy(int id, PartType type); // at rank S, level 40
  void UnlockMainShip(int id);
  void UnlockSubShip(int id);
  void UnlockCorePower(int id);
  void UnlockSuperMainShip(int id);
  void UnlockSuperSubShip(int id);
  void UnlockSuperCorePower(int id);
  void UnlockDrone(int id);
  // One that has become the player's and that no screen has shown him yet.
  bool HasNewMachine() const { return !m_NewMachines.empty(); }
  // The optional lets a caller ask without calling HasNewMachine first. The pair carries the type
  // because an id alone does not say which list it belongs to.
  std::optional<std::pair<int, PartType>> TakeNewMachine();
  void AddPiece(int id, int amount, PartType type);
  void AddMachinePiece(int id, int amount, PartType type);
  void AddMainShipPiece(int id, int amount);
  void AddSubShipPiece(int id, int amount);
  void AddCorePowerPiece(int id, int amount);
  void AddEXPs(int64_t amount, int id, PartType type);
  void AddEXPtoMainShip(int64_t amount, int id);
  void AddEXPtoSubShip(int64_t amount, int id);
  void AddEXPtoCorePower(int64_t amount, int id);
  void UpgradePart(int id, PartType type);
  void UpdateMachineIDs(PartType type);
  void UpdateMainShipIDs();
  void UpdateSubShipIDs();
  void UpdateCorePowerIDs();
  void UpdateBoughtInstanceUnlockPack();
  static int GetInstanceUnlockIDPack(int id, PartType type); // -1 when there is none
  static int GetInstanceUnlockIDSubPack(int id);
  static int GetInstanceUnlockIDCorePack(int id);
  void RefundOwnedMachine();
  ItemPackage AddRandomMachinePiece(int amount);
  void SetUsingPart(int id, PartType type, bool checkCooldown);
  void SetMainPart(int id, bool checkCooldown);
  void SetSubPart(int id, bool checkCooldown);
  void SetShieldPart(int id, bool checkCooldown);
  void SetTrial(int id, TRIAL_TYPE type);
  void SetPernamentPart(int id, PartType type);
  bool IsDefaultPart(int id, PartType type) const;
  int GetUsingPartID(PartType type) const;
  const std::vector<int>& GetCurrentUsingParts() const { return m_CurrentUsingParts; }
  const std::vector<int>& GetPernamentSelectionParts() const { return m_PernamentUsingParts; }
  TRIAL_TYPE GetTrialType() const { return m_TrialType; }
  void SetSelecting(bool value) { isSelecting = value; }
  bool IsSelecting() const { return isSelecting; }
  int GetRefundGem() const { return m_RefundGem; }
  void ClearSelects(bool isSave);
  bool IsOwnerPart(int id, PartType type) const;

  int GetHighestMachineID(PartType type) const;
  int GetHighestMainShipID() const;
  int GetHighestSubShipID() const;
  int GetHighestCorePowerID() const;
  int GetHighestMachineLevel(PartType type) const;
  int GetHighestMainShipLevel() const;
  int GetHighestSubShipLevel() const;
  int GetHighestCorePowerLevel() const;
  int GetHighestMachineExpert(PartType type) const;
  int GetHighestMainShipExpert() const;
  int GetHighestSubShipExpert() const;
  int GetHighestCorePowerExpert() const;
  int GetTotalUpgradedLevel(PartType type) const;
  int GetTotalUpgradedMainShipLevel() const;
  int GetTotalUpgradedSubShipLevel() const;
  int GetTotalUpgradedPowerCoreLevel() const;
  int GetTotalUpgradeDroneLevel() const;
  int GetTotalOverSSSMachine() const;
  // A total of 629 is not enough, 630 is. The limit is a literal and does not follow the list, so
  // look at it again when ships or level caps change.
  bool IsMaxAllMainShip() const { return GetTotalUpgradedMainShipLevel() > 629; }
  bool IsMaxAllSubShip() const { return GetTotalUpgradedSubShipLevel() > 629; }
  // Power cores have a lower limit than ships: the answer turns true at 310.
  bool IsMaxAllCorePower() const { return GetTotalUpgradedPowerCoreLevel() > 309; }
  bool IsGoodToUpgrade(PartType type) const;
  bool IsGoodToUpgrade() const;
  bool IsGoodToUpgradeMainShip() const;
  bool IsGoodToUpgradeSubShip() const;
  bool IsGoodToUpgradePowerCore() const;
  BigNumber GetCombatPower() const;
  BigNumber GetCombatPowerMainShip(int id, int level, int rank, int64_t exp) const;
  int GetCombatPowerTinyShip(int id, int level, int rank, int64_t exp) const;
  int GetCombatPowerCorePower(int id, int level, int rank, int64_t exp) const;
  void VerifyMachine();

 protected:
  // The writable counterpart of GetAllMachinePart. It is protected, so outside code cannot change
  // a list through it.
  PartList* Parts(PartType type);
  void Unlock(int id, PartType type, bool isSuper);

  // Not saved.
  std::array<std::vector<int>, 3> m_PartIDs; // unlocked machines by part type
  // Entries that nobody has taken when the session ends are lost, since this queue is not
  // recorded.
  std::vector<std::pair<int, PartType>> m_NewMachines;
  // Starts at NONE in each session, so a trial does not carry over to the next one.
  TRIAL_TYPE m_TrialType = TRIAL_TYPE::NONE;
  bool isSelecting = false;
  int m_RefundGem = 0;
};
