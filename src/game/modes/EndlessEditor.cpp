// The endless mode for those who make its waves.

#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/MissionEvents.h"
#include "profile/ProfileManager.h"

// Has no result screen, so ShowResult leads home after the flight. Kills don't count towards the
// best flight, as isKillRecorded keeps its default of false. A sky below 0 means that there is no
// map.
extern constexpr ModeInfo kEndlessEditorMode{
    .title = 163,
    .opensAfter = 10,
    .scene = "EndlessModeEditor",
    .livesAtPlay = 1,
    .isLifeSeen = true,
    .sky = [] { return -1; },
    .start =
        [] {
          Hub().SetupEndlessMode();
          ProfileManager::Instance()->NotifOutsideQuest(MissionTargetID::PLAY_ENDLESS, "1");
        },
    .isEndless = true,
};
