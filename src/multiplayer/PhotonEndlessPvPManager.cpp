#include "multiplayer/PhotonEndlessPvPManager.h"

#include "combat/enemies/Enemy.h"
#include "combat/player/Fighter.h"
#include "core/EventManager.h"
#include "data/CharacterInfo.h"
#include "data/LevelRecords.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "multiplayer/PvPScoreBoard.h"
#include "online/AnalyticsManager.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/play/PanelIngame.h"

REGISTER(PhotonEndlessPvPManager)

namespace {

// A broken line comes back by itself within a moment; who is silent for longer is lost.
constexpr double kLongestSilence = 5;
constexpr double kStrongerInSecond = 0.01;

Ref<PhotonEndlessPvPManager> m_Instance;

PhotonNetworkManager& Network() { return *PhotonNetworkManager::Instance(); }
PhotonPlayerData& Own() { return *ProfileManager::Instance()->playerData; }

PhotonEndlessPvPManager::Standing StandingOf(const PhotonPlayerData& player) {
  return {player.match_point, player.pvp_life > 0, player.isWaittingForWin};
}

std::vector<PhotonEndlessPvPManager::Standing> Standings() {
  std::vector<PhotonEndlessPvPManager::Standing> players{StandingOf(Own())};
  for (const RoomMember& member : PhotonNetworkManager::ActiveMembers())
    if (!member.isLocal) players.push_back(StandingOf(PhotonPlayerExtension::Of(member)));
  return players;
}

}

PhotonEndlessPvPManager* PhotonEndlessPvPManager::Instance() { return m_Instance.Get(); }

void PhotonEndlessPvPManager::Created() {
  m_Instance = this;
  Hub().Level().Killed.Listen(this, &PhotonEndlessPvPManager::CountKill);
  EventManager::StartListening("DuelStarted", this, &PhotonEndlessPvPManager::StartMatch);
}

void PhotonEndlessPvPManager::FirstFrame() {
  Own().pvp_life = 1;
  Own().match_point = 0;
  PhotonPlayerExtension::UpdatePlayerData();
  AnalyticsManager::InGamePvP();
}

void PhotonEndlessPvPManager::StartMatch() {
  if (std::exchange(isGameStarted, true)) return;
  Template("PvPScoreBoard").Make();
}

// One who waits has the most points he can get. Who has more than he wins, and with nobody left in the air it is over.
PhotonEndlessPvPManager::Verdict PhotonEndlessPvPManager::Judge(const std::vector<Standing>& players) {
  const Standing& own = players.front();
  const std::span others(players.begin() + 1, players.end());
  const bool isAnybodyFlying = std::ranges::any_of(others, &Standing::isFlying);
  const auto isAhead = [&others](int64_t points) {
    return std::ranges::any_of(others, [points](const Standing& other) { return other.points > points; });
  };
  const auto waiting = std::ranges::find_if(players.rbegin(), players.rend(), &Standing::isWaiting);
  if (waiting == players.rend() || (own.isWaiting && !isAnybodyFlying))
    return isAnybodyFlying ? Verdict::NONE : Verdict::WON;
  if (own.isWaiting) return isAhead(own.points) ? Verdict::LOST : Verdict::NONE;
  if (waiting->points < own.points) return Verdict::WON;
  return isAhead(waiting->points) ? Verdict::LOST : Verdict::NONE;
}

void PhotonEndlessPvPManager::EachFrame() {
  currentHPRatio += kStrongerInSecond * Time::Delta;
  if (!isGameStarted || endGameType != EngameType::NONE) return;
  if (Own().pvp_life == 0 && !Own().isWaittingForWin && (m_AfterEnd -= Time::Delta) < 0)
    return End(IsHighestMatchPoint(), EngameType::OVER_TIME_UP, "out of the match");
  if (isGameOver) return;
  CheckConnection();
  const std::vector<Standing> players = Standings();
  if (std::ranges::any_of(players, &Standing::isWaiting) && (m_Grace -= Time::Delta) < 0)
    return End(IsHighestMatchPoint(), EngameType::OVER_IN_MATCH, "best point");
  const Verdict verdict = Judge(players);
  if (verdict != Verdict::NONE) return End(verdict == Verdict::WON, EngameType::OVER_IN_MATCH, "points");
  if (!Hub().IsPauseGame()) m_TimeLeft -= Time::Delta;
  if (PvPScoreBoard* board = PvPScoreBoard::Instance()) board->ShowTime(m_TimeLeft);
  if (m_TimeLeft < 0 && Own().pvp_life > 0 && Ship()) Ship()->OnStartDead();
}

void PhotonEndlessPvPManager::CheckConnection() {
  if (Network().IsInRoom() && RoomsPort::Get().Silence() <= kLongestSilence) return;
  isGameOver = true;
  endGameType = EngameType::OVER_IN_MATCH;
  if (Ship()) Ship()->SetActive(false);
  ShowLoss();
}

void PhotonEndlessPvPManager::ShowLoss() {
  Network().Disconnect();
  GUIManager::Instance()->ShowErrorMessage(GameText(83), GameText(390), [] { Hub().OnHome({}, false); });
}

void PhotonEndlessPvPManager::End(bool isWin, EngameType type, const char* cause) {
  Log::Info(std::string("Endgame: ") + (isWin ? "won" : "lost") + ", " + cause);
  endGameType = type;
  isGameOver = true;
  if (PanelIngame* display = GUIManager::Instance()->GetPanelIngame()) display->TurnOffPvPWarning();
  const PhotonPlayerData& own = Own();
  const auto other = PhotonNetworkManager::FirstOther();
  if (!other) isWin = true; // who is left alone has won
  PlayerPVPInfor opponent{!isWin, -1, 0, "Player Disconnected", false};
  if (other) {
    const PhotonPlayerData player = PhotonPlayerExtension::Of(*other);
    opponent = {!isWin, player.rank_icon_id, player.match_point, player.pvp_name, true};
  } else if (PvPScoreBoard* board = PvPScoreBoard::Instance()) {
    opponent.point = board->OpponentPoints();
  }
  Hub().PVPReportResult({isWin, own.rank_icon_id, own.match_point, own.pvp_name, true}, opponent);
  isWin ? Hub().Win() : Hub().Lose(3);
}

void PhotonEndlessPvPManager::AppPaused(bool isPaused) {
  if (isPaused || !isGameStarted || isGameOver || Network().IsInRoom()) return;
  isGameOver = true;
  endGameType = EngameType::OVER_IN_MATCH;
  ShowLoss();
}

bool PhotonEndlessPvPManager::IsHighestMatchPoint() const {
  const std::vector<Standing> players = Standings();
  return std::ranges::none_of(players.begin() + 1, players.end(),
                              [&](const Standing& other) { return other.points >= players.front().points; });
}

void PhotonEndlessPvPManager::CountKill(Enemy& enemy) {
  if (Mode().isDuel) UpdatePvpMatchPoint(enemy.m_EnemyType, enemy.DuelPoints(), enemy.m_EnemyType == EnemyType::BOSS);
}

// Who is out scores no more.
void PhotonEndlessPvPManager::UpdatePvpMatchPoint(EnemyType, int point, bool) {
  if (Own().pvp_life > 0)
    PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::match_point, Own().match_point + point);
}
