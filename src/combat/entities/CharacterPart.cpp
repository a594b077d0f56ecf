/*
 * Fits a part to its owner: init stores the owner, then fills in the same values as a later
 * ChangePart, which also looks up the catalogue row.
 */
#include "combat/entities/CharacterPart.h"

#include "combat/entities/Character.h"
#include "data/GameData.h"
#include "engine/Register.h"

REGISTER(CharacterPart)

void CharacterPart::init(int id, int level, int rank, double value1, double value2, Character* owner, bool) {
  m_Owner = owner;
  IsInited = true;
  // The qualified name skips overrides, so a subclass's own ChangePart does not run from here.
  CharacterPart::ChangePart(id, level, rank, value1, value2);
}

void CharacterPart::ChangePart(int id, int level, int rank, double value1, double value2) {
  m_ID = id;
  m_Level = level;
  m_Rank = rank;
  m_Value1 = value1;
  m_Value2 = value2;
  m_PartInfo = Catalogue().GetPartInfo(id, m_PartType);
}
