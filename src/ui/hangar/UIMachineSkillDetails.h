#pragma once

#include "engine/Component.h"

class PopupUpgrade;
enum class PartType;

// The skills of the machine that the hangar shows.
class UIMachineSkillDetails : public Component {
 public:
  void Setup(int id, PartType partType, PopupUpgrade* popupUpgrade) {}
  void Refresh() {}
};
