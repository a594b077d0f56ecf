/*
 * Shows the state of an arena run and ends it. LoadData copies the run's numbers from the hub,
 * hides the marks and buttons, and starts two routines that bring them back step by step. A run
 * ends through OnClaim, either directly when it is complete or after a question when it is given
 * up.
 */
#include "multiplayer/PhotonArenaGUIManager.h"

#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/ArenaManager.h"
#include "multiplayer/ArenaRewardManager.h"
#include "multiplayer/PhotonGUIManager.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerWallet.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/menus/PopupMessage.h"

REGISTER(PhotonArenaGUIManager)

namespace {

constexpr double kWinPause = 0.05, kLossPause = 0.5;
// The run ends with whichever comes first.
constexpr int kWinsOfRun = 12, kLossesOfRun = 3;

const ArenaMatch& Run() { return ArenaManager::CurrentMatch(); }

}

bool PhotonArenaGUIManager::IsComplete() const { return winStreak == kWinsOfRun; }

void PhotonArenaGUIManager::LoadData() {
  // Held to the range, so that a larger stored number such as 14 becomes 12. The comparison for
  // equality in IsComplete relies on this.
  winStreak = std::clamp(Hub().GetArenaWinStreak(), 0, kWinsOfRun);
  totalLose = std::clamp(Hub().GetArenaTotalLose(), 0, kLossesOfRun);
  TXT_BestStreak->Set(GameText(443) + " : " + std::to_string(Hub().GetBestArenaWinStreak()));
  const bool isFree = MyWallet().m_FreeArenaTime >= 1;
  Txt_Unlock->Set(GameText(isFree ? 130 : 438));
  GO_Fee->SetActive(!isFree);
  Txt_Claim->Set(GameText(IsComplete() ? 150 : 440));
  for (const Ref<Object>& mark : List_LoseAlerts) mark->SetActive(false);
  BTN_FindGame->SetActive(false);
  BTN_Retire->SetActive(false);
  // Ends the routines of an earlier call, or two of them would write to the same texts and marks.
  StopRoutines();
  Start(ShowStreak());
  Start(ShowLosses());
}

Routine PhotonArenaGUIManager::ShowStreak() {
  co_await RealSeconds(4 * kWinPause);
  // Runs up to and including winStreak, so a run without a win still shows 0. Three wins count 0,
  // 1, 2, 3, with 0.05 seconds between them.
  for (int i = 0; i <= winStreak; ++i) {
    IMG_StreakIcon->SetPicture(At(List_StreakIconSprites, size_t(i)));
    m_TextStreak->Set(std::to_string(i));
    co_await RealSeconds(kWinPause);
  }
}

Routine PhotonArenaGUIManager::ShowLosses() {
  co_await RealSeconds(kLossPause);
  for (int i = 0; i < totalLose; ++i) {
    At(List_LoseAlerts, size_t(i))->SetActive(true);
    co_await RealSeconds(kLossPause);
  }
  BTN_Retire->SetActive(Run().isRegistered);
  co_await RealSeconds(kLossPause);
  BTN_FindGame->SetActive(Run().isRegistered && totalLose < kLossesOfRun && !IsComplete());
}

// A complete run is claimed at once; who gives one up is asked first.
void PhotonArenaGUIManager::OnRetire() {
  if (!Run().isRegistered) return;
  if (IsComplete()) {
    OnClaim();
    return AnalyticsManager::LogArenaClaim12();
  }
  AnalyticsManager::LogArenaRetire(winStreak, totalLose);
  auto* question = GUIManager::Instance()->Get<PopupMessage>(UIID::MESSAGE);
  if (!question) return;
  question->Setup2ButtonState(GameText(364), GameText(440) + "?", GameText(63), GameText(135), {},
                              [self = Ref<PhotonArenaGUIManager>(this)] {
                                // The popup doesn't belong to this card and may be answered after
                                // the card is gone.
                                if (self) self->OnClaim();
                              });
  question->SetImage(Picture("ico-warn"));
  question->SetTextState(2);
  GUIManager::Instance()->ShowUIPopup(question, false);
}

// Only an open run pays, and with that it is closed: one save has both.
void PhotonArenaGUIManager::OnClaim() {
  if (!Run().isRegistered) return;
  // The reward is worked out before ArenaReset, while the run's result is still there.
  arm->StartShow(Hub().GetArenaManager()->CalculateReward(), winStreak, totalLose);
  Hub().ArenaReset();
  GetInParents<PhotonGUIManager>()->Retire();
}

void PhotonArenaGUIManager::OnOpenRankingBoard() { OpenPopup(UIID::POPUP_ARENA_RANK); }
