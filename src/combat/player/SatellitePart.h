#pragma once

#include "combat/entities/CharacterPart.h"

enum class SatelliteState { INACTICE, EXECUTING, CHARGING, FULL_CHARGE };

// The satellites that fly with a ship, and their ultimate.
class SatellitePart : public CharacterPart {
 public:
  FIELDS(CharacterPart)
  double GetChargingProgress() const { return 0; } // 0 to 1
  void StartUltimate() {}
  void ReleaseSatellite() {}
};
