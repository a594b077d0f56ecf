/*
 * Sorts items by the kind of machine they belong to; a part and its pieces share one kind, and
 * IsPiece tells the two apart.
 */
#include "data/PartItems.h"

#include "data/Item.h"
#include "data/PartType.h"

PartType PartOf(Item item) {
  switch (item) {
    case Item::MAIN_PART:
    case Item::MAIN_PIECE: return PartType::MAIN;
    case Item::SUB_PART:
    case Item::SUB_PIECE: return PartType::SUB;
    case Item::CORE_PART:
    case Item::CORE_PIECE: return PartType::COREPOWER;
    default: return PartType::NONE;
  }
}

bool IsPiece(Item item) { return item == Item::MAIN_PIECE || item == Item::SUB_PIECE || item == Item::CORE_PIECE; }
