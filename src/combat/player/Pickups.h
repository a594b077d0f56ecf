#pragma once

#include <vector>

#include "combat/player/IngameItem.h"
#include "engine/Picture.h"

class Particles;
enum class Item;
enum class PartType;
enum class PetType { PET_1, PET_2, PET_3, PET_4, PET_5, PET_6 };

// The pickups that fall in a level.

// The next booster level (1), or super mode (2).
class PowerBoosterItem : public IngameItem {
 public:
  FIELDS(IngameItem)
  PowerBoosterItem();
  void Setup(int powerID);
  void UpdateImage() override;
  int GetPowerID() const override { return m_PowerID; }

 protected:
  void Unlist() override;

 private:
  int m_PowerID = 1;
};

// Swaps one of the ship's machines for the rest of the level.
class PartItem : public IngameItem {
 public:
  FIELDS(IngameItem, m_AuraItem, m_SparkParticle, m_GlowParticle, m_BorderShipItem, m_BorderSubShip, m_BorderPowerCore,
         m_PowerCoreCircleSprites)
  PartItem();
  void SetPart(int partID, PartType type);
  void UpdateImage() override;
  int GetMachineID() const { return m_MachineID; }
  ::PartType GetPartType() const { return m_PartType; }

 protected:
  void Unlist() override;
  void OnLost() override;

 private:
  int m_MachineID = 0;
  ::PartType m_PartType{};
  Ref<Object> m_AuraItem, m_BorderShipItem, m_BorderSubShip, m_BorderPowerCore;
  Ref<Particles> m_SparkParticle, m_GlowParticle;
  std::vector<Picture> m_PowerCoreCircleSprites; // by core, from 1
};

// Gold and all kinds of rewards.
class MiscItem : public IngameItem {
 public:
  FIELDS(IngameItem, m_GoldAnim)
  MiscItem();
  void Init() override;
  void Setup(Item miscType, int amount);
  void UpdateImage() override;
  Item GetMiscType() const { return m_MiscType; }

 private:
  Item m_MiscType{};
  Ref<Object> m_GoldAnim;
};

class IngameEventItem : public MiscItem {
 public:
  FIELDS(MiscItem)
};

// Mends the ship.
class RecoveryItem : public IngameItem {
 public:
  FIELDS(IngameItem)
  RecoveryItem();
  void Setup(int percentage) { m_RecoveryPercentage = percentage; }
  int RecoveryPercentage() const { return m_RecoveryPercentage; }

 private:
  int m_RecoveryPercentage = 30;
};

// Calls a drone.
class ItemPet : public IngameItem {
 public:
  FIELDS(IngameItem, m_petType)
  ItemPet();
  PetType GetPetType() const { return m_petType; }

 protected:
  void Unlist() override;

 private:
  PetType m_petType{};
};

// A box for beating a boss.
class BossModeReward : public IngameItem {
 public:
  FIELDS(IngameItem)
  BossModeReward();

 protected:
  void Unlist() override;
};
