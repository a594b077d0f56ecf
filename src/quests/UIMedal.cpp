/*
 * Gives the medal label a function that reads the player's total from his progress.
 */
#include "quests/UIMedal.h"

#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UIMedal)

void UIMedal::Created() {
  Tick(m_TextMedal, [] { return std::to_string(MyProgress().GetTotalMedal()); });
}
