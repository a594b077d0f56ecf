/*
 * Keeps the scores of a duel on the screen. The board picks its rivals once, in FirstFrame, then
 * on every sixth step reads their published records, finds the leader and hands each row its
 * record through Show. Show sets the points and health to aim for, and the row's own EachFrame
 * moves the shown values towards them, so they glide between two readings. The remaining time
 * isn't counted here but comes in through ShowTime.
 */
#include "multiplayer/PvPScoreBoard.h"

#include "core/Utilss.h"
#include "engine/Picture.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "multiplayer/PhotonPanelShipInfo.h"
#include "multiplayer/PhotonPlayerExtension.h"

REGISTER(PvPPlayerScore)
REGISTER(PvPScoreBoard)

namespace {

// A jump from 0 to 100 points shows 12 after one step and about 23 after two.
constexpr double kFollow = 0.12; // of the way, in each step

Ref<PvPScoreBoard> g_Board;

}

void PvPPlayerScore::Show(const PhotonPlayerData& player, bool isLeading) {
  m_PlayerName->Set(player.pvp_name.empty() ? "Anonymous" : player.pvp_name);
  m_Points = player.match_point;
  m_Health = std::clamp(player.shipHP / 100.0, 0.0, 1.0);
  // The exchange stands last, so the flag is set only once there is a usable id. An id that is
  // published late still brings its picture, and it is requested just once.
  if (player.fbId != "-1" && !player.fbId.empty() && !std::exchange(avatarLoarded, true))
    Hub().GetProfilePictureById(player.fbId, AvatarImage);
  // An unknown ship gives an empty picture, and the panel then keeps the one it has.
  if (const Picture ship = PhotonPlayerExtension::MainShip(player))
    photonPanelShipInfo->UpdateWeapon(player.shipLevel, ship);
  if (const Picture ship = PhotonPlayerExtension::SubShip(player)) photonPanelShipInfo->UpdateSubWeapon(ship);
  photonPanelShipInfo->OtherInformation(player.isSuper, player.droneType);
  WinnerMark->SetActive(isLeading);
  // Nothing here takes the mark away again, so a row once marked stays marked.
  if (player.shipHP == 0 || player.pvp_life == 0) m_DeadMark->SetActive(true);
}

void PvPPlayerScore::EachFrame() {
  m_HP->Fill += (m_Health - m_HP->Fill) * kFollow;
  m_ShownPoints += (m_Points - m_ShownPoints) * kFollow;
  m_ScoreText->Set(std::to_string(std::lround(m_ShownPoints)));
}

PvPScoreBoard* PvPScoreBoard::Instance() { return g_Board.Get(); }
void PvPScoreBoard::Created() { g_Board = this; }

void PvPScoreBoard::FirstFrame() {
  for (const RoomMember& member : PhotonNetworkManager::ActiveMembers())
    if (!member.isLocal) m_Rivals.push_back({member.number});
  // Row 0 belongs to this player, so the list needs at least that one row, and rivals beyond the
  // other rows are left out.
  m_Rivals.resize(std::min(m_Rivals.size(), listPlayerScore.size() - 1));
  for (size_t i = 0; i < listPlayerScore.size(); ++i) listPlayerScore[i]->SetActive(i <= m_Rivals.size());
}

int PvPScoreBoard::OpponentPoints() const { return m_Rivals.empty() ? 0 : m_Rivals.front().record.match_point; }

double PvPScoreBoard::OpponentShare(int own, int opponent) {
  if (own <= 0 || opponent <= 0) return 0.5;
  const double share = double(opponent) / (double(own) + opponent);
  // The distance from the middle is drawn six times as large: 110 own points against 90 give a
  // share of 0.45, shown as 0.2. From about 0.58 on the bar is full.
  return std::clamp(share + 5 * (share - 0.5), 0.0, 1.0);
}

// Who has gone keeps the points that he had.
void PvPScoreBoard::EachFrame() {
  // Without rivals there is no best one to read below, so this return also guards that access.
  if (Time::Step % 6 || m_Rivals.empty()) return;
  const std::vector<RoomMember> members = PhotonNetworkManager::ActiveMembers();
  for (auto& [number, record] : m_Rivals) {
    const auto member = std::ranges::find(members, number, &RoomMember::number);
    // Only the life is cleared, which marks him dead; his points still count in the search for the
    // leader.
    if (member == members.end())
      record.pvp_life = 0;
    else
      record = PhotonPlayerExtension::Of(*member);
  }
  const PhotonPlayerData& own = Own();
  const auto best = std::ranges::max_element(m_Rivals, {}, [](const Rival& rival) { return rival.record.match_point; });
  // A tie goes to the rival: at 500 each he gets the mark. Comparing addresses below marks one
  // rival only, even if two have equal points.
  const bool isLeading = own.match_point > best->record.match_point;
  At(listPlayerScore, 0)->Show(own, isLeading);
  for (size_t i = 0; i < m_Rivals.size(); ++i)
    At(listPlayerScore, i + 1)->Show(m_Rivals[i].record, !isLeading && &m_Rivals[i] == &*best);
  OpponentScore->Fill += (OpponentShare(own.match_point, best->record.match_point) - OpponentScore->Fill) * 0.4;
}

void PvPScoreBoard::ShowTime(double seconds) {
  // Rounded up, so 0.2 seconds still show as 1 and the closing text waits until the time is really
  // over. At 4.2 seconds the clock shows 5 and is already red.
  const int left = std::max(0, int(std::ceil(seconds)));
  m_TextTime->Set(left > 0 ? Utilss::GetMinutes(left) : GameText(1590));
  m_TextTime->Tint = left <= 5 ? Color{1, 0, 0, 1} : Color{1, 1, 1, 1};
}
