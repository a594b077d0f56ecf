#pragma once

#include "core/IngameObject.h"

enum class ItemType;

// A pickup of a level.
class IngameItem : public IngameObject {
 public:
  FIELDS(IngameObject)
  ItemType GetItemType() const { return m_ItemType; }

 protected:
  ItemType m_ItemType{};
};
