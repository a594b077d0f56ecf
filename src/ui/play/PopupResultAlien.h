/*
 * Declares the alien result screen, whose counting runs once for each SetupResult and where Home
 * and Next lead the same way.
 */
#pragma once

#include "ui/play/FlightResult.h"
#include "ui/play/MissionRow.h"

// The result of an alien level: its stars and coins, and how far the week's target is.
class PopupResultAlien : public FlightResult {
 public:
  FIELDS(FlightResult, _txtLevel, _txtModePlay, m_Stars, AlienCoinEarned, AlienCoinBossEarned, AlienCoinTotal,
         AlienCoinProgress, m_AlienMissions, m_DoubleExp, _btHome, _btNext, _btShop)

  void SetupResult(const LevelResult& result) override;
  void OnOpened() override;
  void OnHome() override;
  void OnNext() override { OnHome(); }

 private:
  Routine ShowNumbers();
  Routine ShowWeek();
  // Rows before this number show as reached.
  void ShowMissions(int revealed);
  static int StarsOfLevel();

  Ref<Text> _txtLevel, _txtModePlay, AlienCoinEarned, AlienCoinBossEarned, AlienCoinTotal;
  Ref<Image> AlienCoinProgress;
  std::vector<Ref<Image>> m_Stars;
  MissionRows m_AlienMissions;
  Ref<UIDoubleExp> m_DoubleExp;
  Ref<Object> _btHome, _btNext, _btShop;
  // Set as the counting starts, not when it ends; SetupResult clears it.
  bool isShowed = false;
};
