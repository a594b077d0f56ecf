#pragma once

#include "ui/play/FlightResult.h"

// The end of an endless flight, and how far it has brought the endless mission.
class PopupResultEndless : public FlightResult {
 public:
  FIELDS(FlightResult, txtMissionCurrent, txtMissionProgressCurrent, imgMissionProgressCurrent)

  PopupResultEndless() : FlightResult(RateRule::COUNTER) {}
  void SetupResult(const LevelResult&) override { Setup(); }
  void Setup();
  void OnOpened() override;

 private:
  Routine ShowNumbers();

  Ref<Text> txtMissionCurrent, txtMissionProgressCurrent;
  Ref<Image> imgMissionProgressCurrent;
  double _missionProgress = 0; // 0 to 1
};
