#pragma once

#include "ui/play/FlightResult.h"

class UIChecker;

// One of the two players, with a crown for the winner.
class UIDuelist : public Component {
 public:
  FIELDS(Component, m_Rank, m_EffectWin, m_King, m_PlayerName, m_PvPPoint, m_Disconnect)
  void Show(const PlayerPVPInfor& player, bool isWinner);
  void ShowWaiting(const std::string& name, int points); // no result came

 private:
  Ref<Image> m_Rank;
  Ref<Object> m_EffectWin, m_King;
  Ref<Text> m_PlayerName, m_PvPPoint;
  Picture m_Disconnect;
};

// What the results of duels and arena fights share: both players, and the experience that the fight has brought.
class DuelResult : public FlightResult {
 public:
  FIELDS(FlightResult, m_Mine, m_Enemy)
  HANDLERS(FlightResult, OnHomeNxtMatch)
  void SetupResult(const LevelResult& result) override;
  void OnOpened() override;
  void OnHomeNxtMatch(); // and at once on to the next opponent

 protected:
  virtual Routine ShowNumbers() { return ShowExp(); }

 private:
  Ref<UIDuelist> m_Mine, m_Enemy;
  bool isShowed = false;
};

class PopupPvPResult : public DuelResult {
 public:
  FIELDS(DuelResult, m_PanelStar, m_PanelPoints, _txtStar, m_TextPvPPoint, m_TextRewards, m_ImageReward,
         m_TextCurrencyName, _nxtMatch)
  void SetupResult(const LevelResult& result) override;

 private:
  Ref<Object> m_PanelStar, m_PanelPoints, _nxtMatch;
  Ref<Text> _txtStar, m_TextPvPPoint, m_TextRewards, m_TextCurrencyName;
  Ref<Image> m_ImageReward;
};

// With the wins and losses of the run so far.
class PopupPvPArenaResult : public DuelResult {
 public:
  FIELDS(DuelResult, List_Win, List_Lose)
  void SetupResult(const LevelResult& result) override;

 protected:
  Routine ShowNumbers() override;

 private:
  std::vector<Ref<UIChecker>> List_Win, List_Lose;
  int m_Wins = 0, m_Losses = 0; // of the run, this fight included
};
