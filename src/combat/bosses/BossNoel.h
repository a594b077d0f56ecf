#pragma once

#include "combat/bosses/Boss.h"

// A boss of the Christmas event. None is built yet; the hub asks it for its place and its health.
class BossNoel : public Boss {
 public:
  FIELDS(Boss)
  virtual int GetBossCurrentHpPercent() { return int(GetCurrentHpPercentage()); }
};
