#pragma once

#include <string>
#include <vector>

#include "combat/entities/PartSprite.h"
#include "combat/entities/RolledLooks.h"
#include "engine/Object.h"

// What the figures of the ships have beside their drawings.

// Rolls a ship into its turns, and lets it give way when it fires.
class LeaningBody : public Component {
 public:
  FIELDS(Component)
  HANDLERS(Component, Lean, Kick, Roll)
  void EachFrame() override;
  void Lean(double side) { m_Side = side; } // -1 left, 1 right
  void Kick() { m_Kick = 1; }
  void Roll() { m_Roll = 360; } // once around itself

 private:
  RolledLooks m_Looks;
  double m_Side = 0, m_Lean = 0, m_Kick = 0, m_Roll = 0;
};

// The wings of main ship 4 carry guns.
class MainSpine4Controller : public Component {
 public:
  FIELDS(Component, Gun_R, Gun_L)
  Vec2 GetGunRightPos() const { return Gun_R->Position(); }
  Vec2 GetGunLeftPos() const { return Gun_L->Position(); }

 private:
  Ref<Object> Gun_R, Gun_L;
};

class MainSpine5Controller : public Component {
 public:
  FIELDS(Component)
};

// The wings of super mode, in the look of the ship's rank.
class WingController : public Component {
 public:
  FIELDS(Component, m_WingParts)
  void SetSkin(const std::string& name);

 private:
  std::vector<Ref<PartSprite>> m_WingParts;
};
