#pragma once

#include "engine/Controls.h"

// The ladder of the endless mode: so many enemies over all endless flights, for gold. A claimed mission makes room for
// the next, bigger one.
class EndlessModeMissionManager : public Component {
 public:
  FIELDS(Component, _txtMissionCurrent, _txtProgressCurrent, _txtReward, _txtEndlessLevel, _imgProgressCurrent,
         _btClaim)
  HANDLERS(Component, OnClaim)

  void Enabled() override { LoadMission(false); }
  void LoadMission(bool isFillEffect);
  void OnClaim();

 private:
  Routine FillProgress(double fTarget);

  Ref<Text> _txtMissionCurrent, _txtProgressCurrent, _txtReward, _txtEndlessLevel;
  Ref<Image> _imgProgressCurrent;
  Ref<Button> _btClaim;
};
