#pragma once

#include "ui/play/FlightResult.h"
#include "ui/play/MissionRow.h"

// The result of a campaign level: what was reached, and what it paid.
class PopupResult : public FlightResult {
 public:
  FIELDS(FlightResult, m_TextLevel, m_TextMode, m_TextDoubleGold, m_Missions, _DoubleGoldSignal, m_DoubleExp,
         m_ButtonWatchDoubleGold, m_PanelDoubleGold, m_GoldOffer, m_Stars, _btHome, _btNext, _btReplay, _btShop)
  HANDLERS(FlightResult, OnWatchDoubleGold)

  PopupResult() : FlightResult(RateRule::FULL, true) {}
  void OnOpened() override;
  void OnNext() override;

  void SetupResult(const LevelResult& result) override { Setup(result.isWin, result.isFirstPass); }
  void Setup(bool isWin, bool isPassedLevel);
  void OnWatchDoubleGold();

 private:
  Routine ShowNumbers();
  Routine ShowMissions();

  Ref<Text> m_TextLevel, m_TextMode, m_TextDoubleGold;
  Ref<Object> _DoubleGoldSignal, m_PanelDoubleGold, m_GoldOffer;
  std::vector<Ref<Object>> m_Stars; // one lights up with each mission
  Ref<UIDoubleExp> m_DoubleExp;
  Ref<Button> m_ButtonWatchDoubleGold, _btHome, _btNext, _btReplay, _btShop;
  MissionRows m_Missions;

  int CountStarGold() const; // of the missions that this flight has completed

  int m_GoldEarn = 0, m_StarGold = 0;
  bool isShowed = false; // the numbers have been counted up
};
