/*
 * Copies the parts, their levels and the place of the current ship into a plain record, and counts
 * a lost try by the player's progress.
 */
#include "game/modes/FlownFleet.h"

#include "combat/player/Fighter.h"
#include "data/PartType.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"

FlownFleet::FlownFleet() {
  const Fighter* ship = Ship();
  // Without a ship the defaults stay: part numbers of 1 and levels of 0.
  if (!ship) return;
  main = ship->GetCurrentUsingID(PartType::MAIN);
  sub = ship->GetCurrentUsingID(PartType::SUB);
  core = ship->GetCurrentUsingID(PartType::COREPOWER);
  mainLevel = ship->GetCurrentPartLevel(PartType::MAIN);
  subLevel = ship->GetCurrentPartLevel(PartType::SUB);
  coreLevel = ship->GetCurrentPartLevel(PartType::COREPOWER);
  place = ship->Position();
}

int CountTry(int level) {
  PlayerProgress& profile = MyProgress();
  // With 5 levels passed, a loss in level 6 counts as a try for the first win, and one in level 5
  // as a replay.
  profile.GetLevelPass() < level ? profile.IncreaseTryFirstWinCount(level) : profile.IncreaseTryReplayCount(level);
  return profile.GetReplayCountByLevel(level);
}
