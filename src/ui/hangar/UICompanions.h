#pragma once

#include <vector>

#include "engine/Controls.h"
#include "engine/Object.h"

// What comes to a main ship's help: the satellites of its highest ranks, and the drones that the player has.
class UICompanions : public Component {
 public:
  FIELDS(Component, m_Satellites, m_Drones)
  void Show(int ship);
  void Hide();

 private:
  std::vector<Ref<Image>> m_Satellites, m_Drones; // in the order of their ids
};
