#include "multiplayer/PvPScoreBoard.h"

#include "core/Format.h"
#include "engine/Picture.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "profile/ProfileManager.h"

REGISTER(PvPPlayerScore)
REGISTER(PvPScoreBoard)

namespace {

Ref<PvPScoreBoard> g_Board;

}

void PvPPlayerScore::Show(const PhotonPlayerData& player, bool isLeading) {
  m_PlayerName->Set(player.pvp_name.empty() ? "Anonymous" : player.pvp_name);
  m_ScoreText->Set(std::to_string(player.match_point));
  m_HP->Fill = std::clamp(player.shipHP / 100.0, 0.0, 1.0);
  if (const Picture ship = PhotonPlayerExtension::MainShip(player)) m_ShipIcon->SetPicture(ship);
  if (const Picture ship = PhotonPlayerExtension::SubShip(player)) m_TinyShipIcon->SetPicture(ship);
  for (size_t i = 0; i < m_Boosters.size(); ++i) m_Boosters[i]->SetActive(int(i) < player.shipLevel);
  m_WinnerMark->SetActive(isLeading);
  m_DeadMark->SetActive(player.shipHP == 0 || player.pvp_life == 0);
}

PvPScoreBoard* PvPScoreBoard::Instance() { return g_Board.Get(); }
void PvPScoreBoard::Created() { g_Board = this; }

double PvPScoreBoard::OpponentShare(int own, int opponent) {
  if (own <= 0 || opponent <= 0) return 0.5;
  const double share = double(opponent) / (double(own) + opponent);
  return std::clamp(share + 5 * (share - 0.5), 0.0, 1.0);
}

void PvPScoreBoard::EachFrame() {
  if (Time::Step % 6) return;
  const PhotonPlayerData& own = *ProfileManager::Instance()->playerData;
  const auto other = PhotonNetworkManager::FirstOther();
  PhotonPlayerData opponent;
  if (other) opponent = PhotonPlayerExtension::Of(*other);
  if (other) m_OpponentPoints = opponent.match_point;
  m_Own->Show(own, own.match_point > m_OpponentPoints);
  if (other) m_Opponent->Show(opponent, own.match_point <= m_OpponentPoints);
  const double share = OpponentShare(own.match_point, m_OpponentPoints);
  m_OpponentShare->Fill += (share - m_OpponentShare->Fill) * 0.4;
}

void PvPScoreBoard::ShowTime(double seconds) {
  const int left = std::max(0, int(std::ceil(seconds)));
  const auto two = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  m_TextTime->Set(left > 0 ? two(left / 60) + ":" + two(left % 60) : "Ended");
  m_TextTime->Tint = left <= 5 ? Color{1, 0, 0, 1} : Color{1, 1, 1, 1};
}
