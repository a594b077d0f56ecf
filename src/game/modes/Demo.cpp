// What a new player may see first: a flight with machines that take months to earn.

#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerWallet.h"

extern constexpr ModeInfo kDemoMode{
    .title = 299,
    .scene = "Level_Scene",
    .isLaunched = false,
    .level = [] { return Hub().GetLevelPrefabByName("Level_Demo"); },
    .sky = [] { return 24; },
    .isEasiest = true,
    .start =
        [] {
          MyWallet().ClearUsingPreBooster();
          Hub().SetupCampaignMode();
        },
    .isDemo = true,
    .end =
        [](const LevelResult& result) {
          result.isWin ? Hub().ShowEndDemoTutorial() : Hub().ChangeScene(Hub().GetScenename()); // once more
        },
};
