#pragma once

#include "core/IngameObject.h"

enum class ItemType;

// A pickup of a level.
class IngameItem : public IngameObject {
 public:
  FIELDS(IngameObject)
  ItemType GetItemType() const { return m_ItemType; }
  virtual void StartCharge(Vec2 direction); // glides out of what dropped it
  void SetAutoAbsorb(bool isAuto) { IsAutoAbsorbing = isAuto; }
  virtual int GetPowerID() const { return 0; } // of boosters; 2 is the super booster

 protected:
  ItemType m_ItemType{};
  bool IsAutoAbsorbing = false; // flies to the ship by itself
};
