#pragma once

#include "combat/entities/IngameObject.h"
#include "combat/entities/PartSprite.h"

class Character;
struct PartInfo;
enum class PartType;

// What a character is fitted with: guns, a power core, a mount for wingmen. Its catalogue id stands in m_ID.
class CharacterPart : public IngameObject {
 public:
  FIELDS(IngameObject, m_PartSprite)

  virtual void init(int id, int level, int rank, double value1, double value2, Character* owner, bool isFixedPosition);
  virtual void ChangePart(int id, int level, int rank, double value1, double value2);

  int Level() const { return m_Level; }
  int Rank() const { return m_Rank; }
  bool IsSetUp() const { return IsInited; }
  double Value1() const { return m_Value1; }
  double Value2() const { return m_Value2; }
  Character* Owner() const { return m_Owner.Get(); }
  ::PartType PartType() const { return m_PartType; }
  const ::PartInfo* PartInfo() const { return m_PartInfo; }
  PartSprite* GetPartSprite() const { return m_PartSprite.Get(); }

 protected:
  int m_Level = 0, m_Rank = 0;
  double m_Value1 = 0, m_Value2 = 0; // their meaning belongs to the kind of part
  bool IsInited = false;
  Ref<Character> m_Owner;
  ::PartType m_PartType{};                // set by the class before init
  const ::PartInfo* m_PartInfo = nullptr; // its catalogue row, if there is one
  Ref<PartSprite> m_PartSprite;
};
