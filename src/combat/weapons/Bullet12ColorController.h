#pragma once

#include "engine/Component.h"

class Sprite;

// Colours the slash of a ship by the level of its gun.
class Bullet12ColorController : public Component {
 public:
  FIELDS(Component, m_MainSlash, m_OuterSlash)
  void SetBulletLevel(int level);

 private:
  Ref<Sprite> m_MainSlash, m_OuterSlash;
};
