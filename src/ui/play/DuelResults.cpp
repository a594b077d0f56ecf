/*
 * Fills the result popups of duels and arena fights, then plays their numbers. SetupResult comes
 * first: it shows both players, from the level's duel report or, if there is none, from the own
 * profile and a blank opponent, and clears isShowed. OnOpened then starts ShowNumbers once, which
 * the arena popup overrides to light its win and loss marks after the experience. It needs the
 * counts that the setup has read, so the order matters.
 */
#include "ui/play/DuelResults.h"

#include "core/SpriteManager.h"
#include "data/Item.h"
#include "engine/Controls.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "multiplayer/MatchRecords.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "profile/ProfileManager.h"
#include "ui/base/Widgets.h"

REGISTER(UIDuelist)
REGISTER(DuelResult)
REGISTER(PopupPvPResult)
REGISTER(PopupPvPArenaResult)

namespace {

constexpr int kGone = -1; // the rank of who has left the room
constexpr int kStars = 5; // for a duel won

// Marks past the end of the list are skipped: with five marks, a seventh win lights nothing.
void Light(const std::vector<Ref<UIChecker>>& marks, int index) {
  if (index < int(marks.size())) marks[size_t(index)]->Check(true);
}

}

void UIDuelist::Show(const PlayerPVPInfor& player, bool isWinner) {
  // A player who has left keeps the points, but gets the disconnect picture and a stock text
  // instead of emblem and name.
  const bool isGone = player.rank == kGone;
  m_Rank->SetPicture(isGone ? m_Disconnect : PhotonPlayerExtension::Emblem(player.rank));
  m_EffectWin->SetActive(isWinner);
  m_King->SetActive(isWinner);
  m_PlayerName->Set(isGone ? GameText(1170) : player.pvp_name);
  m_PvPPoint->Set(std::to_string(player.point));
}

void UIDuelist::ShowWaiting(const std::string& name, int points) {
  m_EffectWin->SetActive(false);
  m_King->SetActive(false);
  m_PlayerName->Set(name);
  m_PvPPoint->Set(std::to_string(points));
}

void DuelResult::SetupResult(const LevelResult& result) {
  ShowBanner(result.isWin);
  SetupEarnings();
  isShowed = false;
  if (const auto& report = Hub().Level().m_DuelReport) {
    // Both crowns hang on the first player's isWin, so exactly one of the two is shown as the
    // winner.
    m_Mine->Show(report->first, report->first.isWin);
    m_Enemy->Show(report->second, !report->first.isWin);
  } else {
    const PhotonPlayerData& own = *ProfileManager::Instance()->playerData;
    m_Mine->ShowWaiting(own.pvp_name, own.pvp_point);
    m_Enemy->ShowWaiting("", 0);
  }
}

void DuelResult::OnOpened() {
  FlightResult::OnOpened();
  if (!std::exchange(isShowed, true)) Start(ShowNumbers());
}

void DuelResult::OnHomeNxtMatch() { Hub().OnHomeNextMatch(); }

void PopupPvPResult::SetupResult(const LevelResult& result) {
  DuelResult::SetupResult(result);
  const auto& match = Hub().pvpNextMatch;
  const bool isWithFriend = match && match->gameMode == PhotonGameMode::PVP_Friend;
  _nxtMatch->SetActive(match && !isWithFriend);
  m_PanelStar->SetActive(!isWithFriend);
  m_PanelPoints->SetActive(!isWithFriend); // friends don't fight for a place on the board

  const PhotonPlayerData& own = *ProfileManager::Instance()->playerData;
  // A win worth 12 shows a green +12 and 5 stars, a loss worth 8 a red -8 and 0 stars.
  const int points = result.isWin ? own.estimated_point_win : -own.estimated_point_lose;
  const bool isRaised = points > 0;
  _txtStar->Set(std::to_string(isRaised ? kStars : 0));
  m_TextPvPPoint->Set((isRaised ? "+" : "") + std::to_string(points));
  m_TextPvPPoint->Tint = isRaised ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1};
  m_TextRewards->Set((result.isWin ? "+" : "-") + std::to_string(result.amount));
  const auto currency = static_cast<BettingMode>(own.betting_mode);
  // Arena points leave the picture and the currency name untouched.
  if (currency == BettingMode::ARENAPOINT) return;
  const bool isGold = currency == BettingMode::GOLD;
  m_ImageReward->SetPicture(SpriteManager::GetItemSprite(isGold ? Item::GOLD : Item::GEM));
  m_TextCurrencyName->Set(GameText(isGold ? 236 : 235));
}

void PopupPvPArenaResult::SetupResult(const LevelResult& result) {
  DuelResult::SetupResult(result);
  m_Wins = Hub().GetArenaWinStreak();
  m_Losses = Hub().GetArenaTotalLose();
  for (const auto* marks : {&List_Win, &List_Lose})
    for (const Ref<UIChecker>& mark : *marks) mark->Check(false);
}

Routine PopupPvPArenaResult::ShowNumbers() {
  co_await ShowExp();
  // Wins and losses light up side by side: 3 wins and 1 loss take three steps, and the first step
  // lights a mark in both lists.
  for (int i = 0; i < std::max(m_Wins, m_Losses); ++i) {
    co_await RealSeconds(0.2);
    if (i < m_Wins) Light(List_Win, i);
    if (i < m_Losses) Light(List_Lose, i);
  }
}
