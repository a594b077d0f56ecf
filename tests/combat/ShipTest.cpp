#include <gtest/gtest.h>

#include "combat/Battle.h"

TEST(Ship, Pictures) {
  Battle battle;
  battle.Wait(1);
  battle.Picture("ship-1");
}
