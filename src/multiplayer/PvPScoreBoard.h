#pragma once

#include "engine/Controls.h"

struct PhotonPlayerData;

// One player of a duel, as both see him during the fight: name, points, health and ship.
class PvPPlayerScore : public Component {
 public:
  FIELDS(Component, m_ScoreText, m_PlayerName, m_HP, m_ShipIcon, m_TinyShipIcon, m_Boosters, m_WinnerMark, m_DeadMark)
  void Show(const PhotonPlayerData& player, bool isLeading);

 private:
  Ref<Text> m_ScoreText, m_PlayerName;
  Ref<Image> m_HP, m_ShipIcon, m_TinyShipIcon;
  std::vector<Ref<Object>> m_Boosters; // a mark for each that the ship has
  Ref<Object> m_WinnerMark, m_DeadMark;
};

// The duel's board over the battle, with the time that is left.
class PvPScoreBoard : public Component {
 public:
  FIELDS(Component, m_Own, m_Opponent, m_TextTime, m_OpponentShare)
  static PvPScoreBoard* Instance(); // null outside duels
  void Created() override;
  void EachFrame() override;
  void ShowTime(double seconds);
  int OpponentPoints() const { return m_OpponentPoints; } // the last that were known
  static double OpponentShare(int own, int opponent);     // of the bar between them, drawn larger than it is

 private:
  Ref<PvPPlayerScore> m_Own, m_Opponent;
  Ref<Text> m_TextTime;
  Ref<Image> m_OpponentShare;
  int m_OpponentPoints = 0;
};
