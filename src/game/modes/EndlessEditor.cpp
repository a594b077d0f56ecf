// The endless mode for those who make its waves.

#include "game/modes/Mode.h"

extern constexpr ModeInfo kEndlessEditorMode{
    .title = 163,
    .opensAfter = 10,
    .scene = "EndlessModeEditor",
    .livesAtPlay = 1,
    .isLifeSeen = true,
    .sky = [] { return -1; },
    .isEndless = true,
};
