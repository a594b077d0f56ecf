// The road of 200 levels, each with three missions and three difficulties.

#include "data/GameData.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProfile.h"

extern constexpr ModeInfo kCampaignMode{
    .title = 86,
    .number = [] { return Profile().GetSelectedLevel(); },
    .panels = {"PanelButtonSelectMode", "PanelCampaignMission"},
    .scene = "Level_Scene",
    .lifeCost = 1,
    .livesAtPlay = 1,
    .isLifeSeen = true,
    .needsStrongShip = true,
    .pay =
        [] {
          PlayerProfile& profile = Profile();
          profile.SetCurrentGameMode(profile.GetSelectedGameModeByLevel(profile.GetSelectedLevel()));
          return true;
        },
    .sky = [] { return GameData::GetBackgroundWorld(Profile().GetSelectedLevel()); },
    .hasMissions = true,
    .hasDifficulties = true,
    .firstRevive =
        [] {
          const int level = Hub().GetCurrentLevel();
          const GameMode difficulty = Hub().GetCurrentGameMode();
          return RevivePrice{GameData::GetCampaignRevivePrice(level, difficulty),
                             GameData::GetFirstReviveCampaignPriceByGem(level, int(difficulty))};
        },
};
