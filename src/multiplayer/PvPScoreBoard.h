#pragma once

#include "engine/Controls.h"
#include "multiplayer/PhotonPlayerData.h"

class PhotonPanelShipInfo;

// One player of a duel, as all see him during the fight: name, points, health and ship.
class PvPPlayerScore : public Component {
 public:
  FIELDS(Component, m_ScoreText, m_PlayerName, m_HP, AvatarImage, photonPanelShipInfo, WinnerMark, m_DeadMark)
  void Show(const PhotonPlayerData& player, bool isLeading);
  void EachFrame() override; // points and health run after what was told last

 private:
  Ref<Text> m_ScoreText, m_PlayerName;
  Ref<Image> m_HP, AvatarImage;
  Ref<PhotonPanelShipInfo> photonPanelShipInfo;
  Ref<Object> WinnerMark, m_DeadMark;
  bool avatarLoarded = false;
  int m_Points = 0;
  double m_Health = 1, m_ShownPoints = 0;
};

// The duel's board over the battle, with the time that is left.
class PvPScoreBoard : public Component {
 public:
  FIELDS(Component, listPlayerScore, m_TextTime, OpponentScore)
  static PvPScoreBoard* Instance(); // null outside duels
  void Created() override;
  void FirstFrame() override;
  void EachFrame() override;
  void ShowTime(double seconds);
  int OpponentPoints() const;                         // the last that were known
  static double OpponentShare(int own, int opponent); // of the bar between them, drawn larger than it is

 private:
  struct Rival {
    int number;
    PhotonPlayerData record;
  };
  std::vector<Ref<PvPPlayerScore>> listPlayerScore; // the own one, then the others'
  std::vector<Rival> m_Rivals;
  Ref<Text> m_TextTime;
  Ref<Image> OpponentScore;
};
