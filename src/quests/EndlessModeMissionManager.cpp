#include "quests/EndlessModeMissionManager.h"

#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(EndlessModeMissionManager)

void EndlessModeMissionManager::LoadMission(bool isFillEffect) {
  const PlayerProfile& profile = Profile();
  const int level = profile.GetEndlessLevel(), progress = profile.GetCurrentEndlessProgress(),
            target = profile.GetCurrentEndlessTarget();
  _txtReward->Set(std::to_string(GameData::GetEndlessMissionReward(level)));
  _txtMissionCurrent->Set(GameText(161) + " " + std::to_string(target) + " " + GameText(162));
  _txtProgressCurrent->Set(std::to_string(progress) + "/" + std::to_string(target));
  _txtEndlessLevel->Set(std::to_string(level));
  const double share = target > 0 ? std::clamp(double(progress) / target, 0.0, 1.0) : 1;
  StopRoutines();
  if (isFillEffect) {
    Start(FillProgress(share));
  } else {
    _imgProgressCurrent->Fill = share;
    _btClaim->IsInteractable = share >= 1;
  }
}

Routine EndlessModeMissionManager::FillProgress(double fTarget) {
  _btClaim->IsInteractable = false;
  for (double filled = 0; filled < fTarget; co_await NextFrame())
    _imgProgressCurrent->Fill = filled = std::min(filled + 0.075, fTarget);
  _btClaim->IsInteractable = fTarget >= 1;
}

void EndlessModeMissionManager::OnClaim() {
  if (Profile().GetCurrentEndlessProgress() < Profile().GetCurrentEndlessTarget()) return;
  const auto reward = Profile().ClaimEndlessMissionReward();
  ProfileManager::Instance()->AddGold(reward->GetAmount(), CURRENCY_CHANNEL::ENDLESS_MISSION, true);
  FlyReward(*reward, _btClaim->GetObject()->Position());
  LoadMission(true);
}
