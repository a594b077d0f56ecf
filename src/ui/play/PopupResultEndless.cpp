/*
 * Shows the end of an endless flight. Setup writes the mission's labels and works out its share,
 * and OnOpened starts the routine that counts experience, kills and gold before it fills the
 * mission bar up to that share.
 */
#include "ui/play/PopupResultEndless.h"

#include "engine/Controls.h"
#include "engine/Register.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"
#include "profile/PlayerWallet.h"

REGISTER(PopupResultEndless)

void PopupResultEndless::Setup() {
  SetupEarnings();
  // The Christmas item counts only while its event is on; the lasting double gold needs no event.
  const bool isDoubled = MyWallet().IsHasDoubleGoldEver() || (GameEventManager::Instance()->IsInChristmasEvent() &&
                                                              MyWallet().IsDoubleChristmasEventItem());
  IconDoubleEventItem->SetActive(isDoubled);
  const int progress = MyProgress().GetCurrentEndlessProgress(), target = MyProgress().GetCurrentEndlessTarget();
  txtMissionCurrent->Set(GameText(161) + " " + std::to_string(target) + " " + GameText(162));
  txtMissionProgressCurrent->Set(std::to_string(progress) + "/" + std::to_string(target));
  // 45 of 60 gives 0.75; progress beyond the target stays at 1, and a target of 0 gives 0.
  _missionProgress = target > 0 ? std::clamp(double(progress) / target, 0.0, 1.0) : 0;
}

void PopupResultEndless::OnOpened() {
  FlightResult::OnOpened();
  StopRoutines(); // it counts anew whenever it comes back
  Start(ShowNumbers());
}

Routine PopupResultEndless::ShowNumbers() {
  imgMissionProgressCurrent->Fill = 0;
  co_await ShowExp();
  co_await ShowFlight(MyProgress().GetLastDestroyedEnemyEndlessMode(), "", MyWallet().GetInStageGoldEarn());
  co_await RealSeconds(0.1);
  // Grows by 0.02 a frame, so a full bar takes 50 frames; the minimum makes it stop exactly at the
  // share.
  for (double filled = 0; filled < _missionProgress; co_await NextFrame())
    imgMissionProgressCurrent->Fill = filled = std::min(filled + 0.02, _missionProgress);
}
