#include "quests/UIMedal.h"

#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UIMedal)

void UIMedal::Created() {
  Tick(m_TextMedal, [] { return std::to_string(Profile().GetTotalMedal()); });
}
