/*
 * Plays the result of an alien level as one sequence: stars and mission rows, coins, the week's
 * bar, experience and gold. SetupResult resets the screen and isShowed; the first OnOpened after
 * it starts ShowNumbers, and later openings don't repeat it. The level is held as an index from 0,
 * so the label and the reward table get one more, while the star record is looked up with the
 * index itself.
 */
#include "ui/play/PopupResultAlien.h"

#include "data/GameData.h"
#include "engine/Controls.h"
#include "engine/Crypto.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProgress.h"
#include "profile/PlayerSeasons.h"
#include "profile/PlayerWallet.h"

REGISTER(PopupResultAlien)

namespace {

constexpr Color kUnlit{0, 0, 0, 0.5f};

}

int PopupResultAlien::StarsOfLevel() {
  const auto& levels = MyProgress().GetAlienLevelDic();
  // The record is keyed by the level index as text; a level without an entry has no stars.
  const auto found = levels.find(std::to_string(MyProgress().GetSelectedLevelAlien()));
  return found == levels.end() ? 0 : found->second;
}

void PopupResultAlien::SetupResult(const LevelResult& result) {
  ShowBanner(result.isWin);
  SetupEarnings();
  isShowed = false;
  currentLevel = MyProgress().GetSelectedLevelAlien();
  _btHome->SetActive(!_IsWin);
  _btNext->SetActive(_IsWin);
  _btShop->SetActive(!_IsWin);
  _txtLevel->Set(UpperCase(GameText(86) + " " + std::to_string(currentLevel + 1)));
  // Difficulties count from 1 and game modes from 0, so 2 becomes mode 1; the clamp keeps other
  // values, such as 0 or 5, within 0 to 2.
  const GameMode mode = GameMode(std::clamp(int(Hub().GetDifficultLevel()) - 1, 0, 2));
  _txtModePlay->Set(NameOf(mode));
  _txtModePlay->Tint = ColorOf(mode);
  for (const Ref<Image>& star : m_Stars) star->Tint = kUnlit;
  ShowMissions(0);
}

void PopupResultAlien::OnOpened() {
  FlightResult::OnOpened();
  m_DoubleExp->Offer();
  if (!std::exchange(isShowed, true)) Start(ShowNumbers());
}

// Row i stands for difficulty i + 1. With two revealed, rows 0 and 1 show as reached and the rest
// as open.
void PopupResultAlien::ShowMissions(int revealed) {
  for (int i = 0; i < int(m_AlienMissions.size()); ++i)
    m_AlienMissions[size_t(i)]->Show(i < revealed, Catalogue().GetAlienRewardPointByLevel(
                                                       currentLevel + 1, static_cast<AlienDifficultLevel>(i + 1)));
}

Routine PopupResultAlien::ShowNumbers() {
  const int stars = StarsOfLevel();
  // The record may hold more stars than there are pictures, so the smaller number ends the loop.
  for (int i = 0; i < std::min(stars, int(m_Stars.size())); ++i) {
    m_Stars[size_t(i)]->Tint = Color();
    ShowMissions(i + 1);
    co_await RealSeconds(0.5);
  }
  // After a loss both coin labels count from 0 to 0, whatever the hub reports.
  co_await Count(AlienCoinEarned, 0, _IsWin ? Hub().GetAlienInStagePointReward() : 0, 10, 0.05, "+");
  co_await Count(AlienCoinBossEarned, 0, _IsWin ? Hub().GetAlienInStagePointBossReward() : 0, 10, 0.05, "+");
  co_await ShowWeek();
  co_await ShowExp();
  OnShowCrossAds();
  co_await RealSeconds(0.2);
  ShowBoosterSign();
  co_await ShowGold(MyWallet().GetInStageGoldEarn());
}

// The bar needs a second to be full.
Routine PopupResultAlien::ShowWeek() {
  const double coins = std::floor(MySeasons().GetCurrentWeekEventIten().ToDouble());
  const int target = GameManager::GameData().weeklyTargetPoint;
  AlienCoinTotal->Set(std::to_string(int64_t(coins)) + "/" + std::to_string(target));
  // A target of 0 leaves the bar empty instead of dividing by it, and more coins than needed stop
  // at a full bar. With 150 of 200 the share is 0.75, reached after three quarters of a second.
  const double share = target > 0 ? std::min(coins / target, 1.0) : 0;
  for (double filled = 0; filled < share; co_await NextFrame())
    AlienCoinProgress->Fill = filled = std::min(filled + Time::RealDelta, share);
}

void PopupResultAlien::OnHome() {
  // Replaces the usual way home with the alien one, but keeps the questions and the advert of
  // Leave.
  Leave([] { Hub().OnAlienHome(); });
}
