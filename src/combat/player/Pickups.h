#pragma once

#include "combat/player/IngameItem.h"

enum class Item;
enum class PartType;

// The pickups that fall in a level.

// The next booster level (1), or super mode (2).
class PowerBoosterItem : public IngameItem {
 public:
  FIELDS(IngameItem)
  void Setup(int powerID);
  int GetPowerID() const override { return m_PowerID; }

 private:
  int m_PowerID = 1;
};

// Swaps one of the ship's machines for the rest of the level.
class PartItem : public IngameItem {
 public:
  FIELDS(IngameItem)
  void SetPart(int partID, PartType type);
  int GetMachineID() const { return m_MachineID; }
  ::PartType GetPartType() const { return m_PartType; }

 private:
  int m_MachineID = 0;
  ::PartType m_PartType{};
};

// Gold and all kinds of rewards.
class MiscItem : public IngameItem {
 public:
  FIELDS(IngameItem)
  void Setup(Item miscType, int amount);

 private:
  Item m_MiscType{};
};

// Calls a drone.
class ItemPet : public IngameItem {
 public:
  FIELDS(IngameItem)
};
