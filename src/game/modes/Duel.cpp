// Up to four players, a stake, and the same waves for each of them.

#include "game/GameManager.h"
#include "game/MapGroup.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/MatchRecords.h"
#include "multiplayer/PhotonPlayerData.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "online/AnalyticsManager.h"
#include "online/QuillorDataController.h"
#include "profile/MissionEvents.h"
#include "profile/PlayerDuels.h"
#include "profile/PlayerProgress.h"
#include "profile/ProfileManager.h"
#include "ui/base/UIID.h"

namespace {

// Added by WinDuel for a win in any lobby but the one among friends.
constexpr int kStarsOfDuel = 5;

// The stake is not taken here; the entry is logged and allowed.
bool PayForDuel() {
  AnalyticsManager::LogEventPvP();
  return true;
}

// The quest counts a duel when it starts, so a lost one counts too.
void StartDuel() {
  ProfileManager::Instance()->NotifOutsideQuest(MissionTargetID::PLAY_PVP, "1");
  Hub().SetupEndlessMode();
  AnalyticsManager::LogSelectContent(2, 1);
}

// The stake comes back with 90 percent of it, or 270 from three opponents. The result is what was won on top.
LevelResult WinDuel() {
  ProfileManager& service = *ProfileManager::Instance();
  // The record of the match must be there by now, as the pointer is followed without a test.
  // Lobby, stake and currency all come from it.
  const PhotonPlayerData& record = *service.playerData;
  QuillorDataController::Instance()->SaveGameRankingData();
  const auto lobby = static_cast<PhotonGameMode>(record.pvp_mode);
  // A match among friends brings neither points nor stars, but it still counts as a won game and
  // for the achievement.
  if (lobby != PhotonGameMode::PVP_Friend) {
    // The loss may be stored as a negative number, so its size is added to the gain: 12 and -8
    // make 20.
    MyDuels().SavePvPInformation(record.estimated_point_win + std::abs(record.estimated_point_lose), true);
    MyProgress().AddOffsetStar(kStarsOfDuel);
  }
  MyProgress().IncreaseWonPvPGame();
  service.NotifiAchievement(MissionTargetID::TOTAL_WON_PVP, "1");
  AnalyticsManager::LogWinPvP();
  const int stake = record.betting_amount;
  const int percent = lobby == PhotonGameMode::PVP_1V3 ? 270 : 90;
  // A stake of 1000 pays 1900 against one opponent and 3700 against three. The product is worked
  // out in 64 bits, since 270 times a stake of 8 million no longer fits an int.
  const int payout = lobby == PhotonGameMode::PVP_Arena_1V1 ? 0 : stake + int(int64_t{stake} * percent / 100);
  if (lobby == PhotonGameMode::PVP_1V1 || lobby == PhotonGameMode::PVP_1V3)
    service.NotifOutsideQuest(MissionTargetID::WIN_PVP, "1");
  // Any currency other than diamonds is paid out in gold.
  if (static_cast<BettingMode>(record.betting_mode) == BettingMode::DIAMOND) {
    service.AddGem(payout, CURRENCY_CHANNEL::PVP, true);
  } else {
    service.AddGold(payout, CURRENCY_CHANNEL::PVP, true);
  }
  QuillorDataController::Instance()->SavePVPRankingData();
  return {.isWin = true, .amount = payout - stake};
}

// The ranking is saved and this player is marked dead in the duel's shared data. No wallet is
// touched here.
LevelResult LoseDuel() {
  QuillorDataController::Instance()->SavePVPRankingData();
  PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::isDead, true);
  AnalyticsManager::LogLosePvP();
  // The stake is given as a positive amount; that it was lost shows in isWin, which stays unset.
  return {.amount = ProfileManager::Instance()->playerData->betting_amount};
}

}

// Shares its scene, its sky and its rockets with the arena, but opens after 20 instead of 30 and
// names its own function for a defeat.
extern constexpr ModeInfo kDuelMode{
    .title = 238,
    .panels = {"PanelDuelMission"},
    .opensAfter = 20,
    .scene = "EndlessPvPMode",
    .livesAtPlay = 1,
    .isLifeSeen = true,
    .pay = PayForDuel,
    .sky = [] { return 1; },
    .isEasiest = true,
    .hasFewPools = true,
    .start = StartDuel,
    .hazards = [](MapGroup& map) { map.SendRockets(9); },
    .isDuel = true,
    .isOnline = true,
    .isEndless = true,
    .goldFactor = 0,
    .win = WinDuel,
    .lose = LoseDuel,
    .isWonAtOnce = true,
    .result = UIID::PVP_RESULT,
};
