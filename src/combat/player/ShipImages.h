#pragma once

#include <string>
#include <vector>

#include "core/PartSprite.h"
#include "engine/Object.h"

// What the figures of the ships have beside their drawings.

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
