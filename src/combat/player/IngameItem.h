#pragma once

#include "core/IngameObject.h"

enum class ItemType;

// A pickup of a level.
class IngameItem : public IngameObject {
 public:
  FIELDS(IngameObject)
  ItemType GetItemType() const { return m_ItemType; }
  virtual int GetPowerID() const { return 0; } // of boosters; 2 is the super booster

 protected:
  ItemType m_ItemType{};
};
