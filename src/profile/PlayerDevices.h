#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/Fields.h"

struct AbilityPower;
struct Card;
struct DeviceItem;
struct DeviceUserData;
struct Skill;
enum class PartType;

using DeviceItemList = std::vector<std::shared_ptr<DeviceItem>>;

// Device items, cards and skills.
struct SavedDevices {
  std::vector<DeviceUserData> ownedDIs; // device items
  std::vector<int> qMs, qSs, qCs;       // those equipped on main ship, sub ship and power core
  int nextDI = 1;                       // number of the next device item
  std::vector<int> cld;                 // catalogue ids of the legendary ones that were ever got
  int gWW = 0;                          // how many of them there were
  int totalCT = 0;                      // device items crafted
  int mn = 0;                           // 1 with the extra crafting slot
  std::vector<std::shared_ptr<Skill>> m_Skills;
  std::vector<std::shared_ptr<Card>> m_Cards;
  RECORD(ownedDIs, qMs, qSs, qCs, nextDI, cld, gWW, totalCT, mn, m_Skills, m_Cards)

  void Repair(); // brings what was read within its limits
};

class PlayerDevices : public SavedDevices {
 public:
  // Device items. Slots are counted from 0 when equipping and from 1 when asking for what is equipped.
  std::shared_ptr<DeviceItem> AddDeviceItem(int id);
  std::shared_ptr<DeviceItem> GetOwnedDeviceItemByID(int id) const;
  const DeviceItemList& GetOwnedDeviceItems() const { return ownedDeviceItems; }
  DeviceItemList GetUnUsedDeviceItems() const;
  DeviceItemList GetOwnedDeviceItemsByType(PartType type) const;
  DeviceItemList GetOwnedMainShipDeviceItems() const;
  DeviceItemList GetOwnedSubShipDeviceItems() const;
  DeviceItemList GetOwnedPowerCoreDeviceItems() const;
  int GetDeviceItemOwnerIndex(const std::shared_ptr<DeviceItem>& item) const;
  int GetTotalLegend() const;
  void EquipDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot);
  void EquipDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot, PartType type);
  void EquipMainDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot);
  void EquipSubDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot);
  void EquipCoreDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot);
  void EquipMainDeviceItem(int ownedID, int slot) { EquipMainDeviceItem(GetOwnedDeviceItemByID(ownedID), slot); }
  void EquipSubDeviceItem(int ownedID, int slot) { EquipSubDeviceItem(GetOwnedDeviceItemByID(ownedID), slot); }
  void EquipCoreDeviceItem(int ownedID, int slot) { EquipCoreDeviceItem(GetOwnedDeviceItemByID(ownedID), slot); }
  void UnEquipDeviceItem(int slot, PartType type);
  void UnEquipMainDeviceItem(int slot);
  void UnEquipSubDeviceItem(int slot);
  void UnEquipCoreDeviceItem(int slot);
  bool IsEquipDeviceItem(const std::shared_ptr<DeviceItem>& item) const;
  const DeviceItemList& GetEquippedMainShipDeviceItems() const { return m_Equipped[0]; }
  const DeviceItemList& GetEquippedSubShipDeviceItems() const { return m_Equipped[1]; }
  const DeviceItemList& GetEquippedCoreDeviceItems() const { return m_Equipped[2]; }
  std::shared_ptr<DeviceItem> GetEquippedDeviceItem(int slot, PartType type) const;
  std::shared_ptr<DeviceItem> GetEquippedMainShipDeviceItem(int slot) const;
  std::shared_ptr<DeviceItem> GetEquippedSubShipDeviceItem(int slot) const;
  std::shared_ptr<DeviceItem> GetEquippedCoreDeviceItem(int slot) const;
  DeviceItemList GetAllEquippedDeviceItems() const; // empty slots are null
  std::vector<const AbilityPower*> GetAbilityPowers() const;
  bool IsGoodToUnlockRareCombo() const;
  bool IsGoodToUnlockEpicCombo() const;
  bool IsGoodToUnlockLegendaryCombo() const;
  void RemoveDeviceItem(const std::shared_ptr<DeviceItem>& item);
  void RemoveDeviceItem(const std::vector<int>& ownedIDs);
  void UpdateOwnedDeviceItemIDs();
  void IncreaseLegendPoint() { ++gWW; }
  int GetLegendPoint() const { return gWW; }
  bool IsGoodToShowDeviceItemRewardVideo() const;
  int GetMaxCraftingSlot() const { return mn >= 1 ? 4 : 3; }
  void AddCrafingSlot() { mn = 1; }
  bool IsUnlockCraftingSlot() const { return mn == 1; }
  bool IsGoodToCraft() const;
  bool IsGoodToForceLegend() const;

  // Cards and skills.
  void UnlockCard(int cardID, int level, bool isSaveToCloud);
  bool IsHasCard(int cardID, int level) const;
  bool IsUnlockCard(int id, int level) const { return IsHasCard(id, level); }
  std::vector<std::shared_ptr<Card>> GetCardByID(int cardID) const; // one for each level owned
  double GetTotalValueByCardID(int cardID) const;
  void CheckUnlockSnowPowerCard();
  void UnlockSkill(int skillID);
  void LevelUpSkill(int skillID);
  std::shared_ptr<Skill> GetOwnedSkillByID(int skillID) const;
  std::shared_ptr<Skill> GetActiveSkillByID(int skillID) const; // the catalogue's own in a trial flight
  double GetSkillValueByID(int skillID) const;
  int GetTotalUnlockedSkill() const { return int(m_Skills.size()); }

  int m_ThreshLGPoint = 2; // legendary items after which none is forced any more; not saved

 protected:
  void LoadDeviceItem();
  void LoadEquippedDeviceItems();
  void MoveSkillsToCards();
  std::vector<int>* DeviceSlots(PartType type);

  // Not saved.
  DeviceItemList ownedDeviceItems;
  std::array<DeviceItemList, 3> m_Equipped; // by part type
};
