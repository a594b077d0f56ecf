#include "game/RunningLevel.h"

#include "core/Yielders.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"

REGISTER(RunningLevel)

void RunningLevel::EachFrame() {
  if (IsReadyToCountTime) m_InStageTime += Time::Delta;
  if (!IsPause) Hub().OnCheckingWin();
}

Routine RunningLevel::Wait(double seconds, std::function<void()> call) {
  co_await Yielders::InFight(seconds);
  call();
}

OrderedMap<int, int64_t>& RunningLevel::Exp(PartType type) {
  return type == PartType::MAIN ? mainExpInStage : type == PartType::SUB ? subExpInStage : coreExpInStage;
}

MachineExp& RunningLevel::ExpForAds(PartType type) {
  return type == PartType::MAIN  ? mainExpInStageForAds
         : type == PartType::SUB ? subExpInStageForAds
                                 : coreExpInStageForAds;
}
