#pragma once

#include "combat/bosses/Boss.h"
#include "core/Singleton.h"

// The shared boss that many players fight at once.
class PhotonBossEventManager : public Singleton<PhotonBossEventManager> {
 public:
  FIELDS(Component)
  Ref<Boss> Boss9Instance;
  int totalDamageTakenTemp = 0; // what this player's hits have done in the current turn
};
