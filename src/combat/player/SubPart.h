#pragma once

#include <vector>

#include "combat/entities/CharacterPart.h"

// The mount of a ship's two wingmen. A change of the sub machine sends for new ones.
class SubPart : public CharacterPart {
 public:
  FIELDS(CharacterPart)
  void init(int id, int level, int rank, double value1, double value2, Character* owner, bool isFixedPosition) override;
  void ChangePart(int id, int level, int rank, double value1, double value2) override;

  void UpdateSubFighter();
  void ActiveFighter(bool isActive);
  const std::vector<Ref<Character>>& GetSubFighter() const { return m_SubFighters; } // the left one first

  // Brings an escort into the fight, with its row, guns and strength. Wingmen and satellites are part of a ship and
  // share its bonus, and a bonus of their own in percent; a drone comes without a ship and with its row's hit points.
  static void Arm(Character& escort, const CharacterInfo& info, int level, Character* ship, int bonus = 0);

 private:
  Character* Spawn(int side, int bonus);
  void Dress(Character& wingman) const;
  int GetDamageBonus() const;
  void HoldForTutorial();

  bool IsStart = true; // the first pair begins in its places, later ones fly there
  std::vector<Ref<Character>> m_SubFighters;
};
