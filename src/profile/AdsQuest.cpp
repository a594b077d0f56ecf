/*
 * Starts a quest with nothing watched; id 3 gives its timer the key "a3".
 */
#include "profile/AdsQuest.h"

void AdsQuest::Init(int id, int goal, int cooldownTime, int limit) {
  i = id, g = goal, c = 0, l = limit;
  t = MiniTimeRefill(cooldownTime, 1, "a" + std::to_string(id));
}
