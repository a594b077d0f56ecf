#pragma once

#include "core/Singleton.h"

// The shared boss that many players fight at once.
class PhotonBossEventManager : public Singleton<PhotonBossEventManager> {
 public:
  FIELDS(Component)
  int totalDamageTakenTemp = 0; // what this player's hits have done in the current turn
};
