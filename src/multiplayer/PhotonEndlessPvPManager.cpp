/*
 * Decides a duel on this device from the points, life and waiting flag that the players publish.
 * ShowAlert has to come first, as nothing is judged before it, and StartTimer then sets the clock
 * going. Each frame updates absences and the clock, checks the connection and hands the standings
 * to Judge; a verdict goes through End, which reports both players and closes the level. After
 * that, frames only follow the opponent's late points. endGameType tells that a verdict has
 * fallen, while isGameOver alone means that this player is out and still waits for one.
 */
#include "multiplayer/PhotonEndlessPvPManager.h"

#include "combat/enemies/Enemy.h"
#include "combat/player/Fighter.h"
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
#include "ui/base/GUIManager.h"
#include "ui/play/PanelIngame.h"

REGISTER(PhotonEndlessPvPManager)

namespace {

// A broken line comes back by itself within a moment. Who is cut off for longer has lost, and only then have the others
// won.
constexpr double networkConnectionTimeout = 5, kLongestSilence = 7;
// Added to a factor that starts at 1, so after 300 seconds the enemies have 4 times their hit
// points.
constexpr double kStrongerInSecond = 0.01;
constexpr double kAfterEnd = 2; // seconds until one who is out without a verdict gets his

Ref<PhotonEndlessPvPManager> m_Instance;

PhotonEndlessPvPManager::Standing StandingOf(const PhotonPlayerData& player) {
  return {player.match_point, player.pvp_life > 0, player.isWaittingForWin};
}

}

PhotonEndlessPvPManager* PhotonEndlessPvPManager::Instance() { return m_Instance.Get(); }

void PhotonEndlessPvPManager::Created() {
  m_Instance = this;
  Hub().Level().Killed.Listen(this, &PhotonEndlessPvPManager::CountKill);
}

void PhotonEndlessPvPManager::FirstFrame() {
  // Published before the match begins: with a life of 0 the others would count this player as out.
  Own().pvp_life = 1;
  Own().match_point = 0;
  PhotonPlayerExtension::UpdatePlayerData();
  AnalyticsManager::InGamePvP();
}

void PhotonEndlessPvPManager::ShowAlert() {
  isGameStarted = true;
  Template("PvPScoreBoard").Make(); // which says what counts
}

void PhotonEndlessPvPManager::StartTimer() { isTimerStarted = true; }

// One who waits has the most points he can get. Who has more than he wins, and with nobody left in the air it is over.
PhotonEndlessPvPManager::Verdict PhotonEndlessPvPManager::Judge(const std::vector<Standing>& players) {
  // The list must not be empty, and the local player has to stand first, as Standings builds it.
  const Standing& own = players.front();
  const std::span others(players.begin() + 1, players.end());
  const bool isAnybodyFlying = std::ranges::any_of(others, &Standing::isFlying);
  const auto isAhead = [&others](int64_t points) {
    return std::ranges::any_of(others, [points](const Standing& other) { return other.points > points; });
  };
  // Searched from the back, so that another player who waits is found before the local one, who
  // stands first.
  const auto waiting = std::ranges::find_if(players.rbegin(), players.rend(), &Standing::isWaiting);
  // With nobody waiting, the match goes on as long as another one flies and is won when none does,
  // also when there are no others at all.
  if (waiting == players.rend() || (own.isWaiting && !isAnybodyFlying))
    return isAnybodyFlying ? Verdict::NONE : Verdict::WON;
  // If we wait with 500 points, an opponent with 500 changes nothing yet, but one with 510 has
  // beaten us.
  if (own.isWaiting) return isAhead(own.points) ? Verdict::LOST : Verdict::NONE;
  // Here somebody else waits. Against his 500 points our 510 win at once; with 500 we fly on,
  // unless a third player has passed him.
  if (waiting->points < own.points) return Verdict::WON;
  return isAhead(waiting->points) ? Verdict::LOST : Verdict::NONE;
}

void PhotonEndlessPvPManager::EachFrame() {
  currentHPRatio += kStrongerInSecond * Time::Delta;
  if (!isGameStarted) return;
  if (endGameType != EngameType::NONE) return FollowOpponent();
  WatchAbsence();
  RunClock();
  // True after RunClock has ended the match, but also for one who is out without a verdict: he
  // only waits for the clock.
  if (isGameOver) return;
  if (IsConnectionLost()) return LoseConnection();
  // The time left is counted down in the last part of the condition, so it runs only while
  // somebody waits. Moving it forward would use up the 30 seconds too early.
  const std::vector<Standing> players = Standings();
  if (spectatingMode && std::ranges::any_of(players, &Standing::isWaiting) && (timeLeft -= Time::Delta) < 0)
    return End(IsHighestMatchPoint(), EngameType::OVER_IN_MATCH, "best point");
  const Verdict verdict = Judge(players);
  if (verdict != Verdict::NONE) End(verdict == Verdict::WON, EngameType::OVER_IN_MATCH, "points");
}

void PhotonEndlessPvPManager::WatchAbsence() {
  for (const RoomMember& member : RoomsPort::Get().Members())
    m_Absence[member.number] = member.isActive ? 0 : m_Absence[member.number] + Time::RealDelta;
}

std::vector<RoomMember> PhotonEndlessPvPManager::Others() const {
  std::vector<RoomMember> members = RoomsPort::Get().Members();
  std::erase_if(members, [this](const RoomMember& member) {
    // A member who has no entry yet counts as present.
    const auto absence = m_Absence.find(member.number);
    return member.isLocal || (absence != m_Absence.end() && absence->second > kLongestSilence);
  });
  return members;
}

std::vector<PhotonEndlessPvPManager::Standing> PhotonEndlessPvPManager::Standings() const {
  std::vector<Standing> players{StandingOf(Own())};
  for (const RoomMember& member : Others()) players.push_back(StandingOf(PhotonPlayerExtension::Of(member)));
  return players;
}

// When the time is over, the ship is lost like any other. For one who is out the clock ends at once.
void PhotonEndlessPvPManager::RunClock() {
  // For one who is out with 120 seconds left, the clock drops to 0 and then runs on below it. The
  // minimum leaves negative values alone, so kAfterEnd is reached 2 seconds later.
  if (isGameOver) currentTimeToPlay = std::min(currentTimeToPlay, 0.0);
  if ((isTimerStarted || isGameOver) && !Hub().IsPauseGame()) currentTimeToPlay -= Time::Delta;
  if (PvPScoreBoard* board = PvPScoreBoard::Instance()) board->ShowTime(currentTimeToPlay);
  if (currentTimeToPlay <= 0 && Own().pvp_life > 0 && Ship()) Ship()->OnStartDead();
  if (currentTimeToPlay < -kAfterEnd) End(IsHighestMatchPoint(), EngameType::OVER_TIME_UP, "time");
}

bool PhotonEndlessPvPManager::IsConnectionLost() const {
  return !Network().IsInRoom() || RoomsPort::Get().Silence() > networkConnectionTimeout;
}

void PhotonEndlessPvPManager::LoseConnection() {
  // Both are set before anything else, so that neither the next frame nor AppPaused comes here a
  // second time.
  isGameOver = true;
  endGameType = EngameType::DISCONNECT;
  if (Ship()) Ship()->SetActive(false);
  Network().Disconnect();
  GUIManager::Instance()->ShowErrorMessage(GameText(83), GameText(390), [] { Hub().OnHome({}, false); });
}

void PhotonEndlessPvPManager::End(bool isWin, EngameType type, const char* cause) {
  Log::Info(std::string("Endgame: ") + (isWin ? "won" : "lost") + ", " + cause);
  endGameType = type;
  isGameOver = true;
  if (PanelIngame* display = GUIManager::Instance()->GetPanelIngame()) display->TurnOffPvPWarning();
  const PhotonPlayerData& own = Own();
  const std::vector<RoomMember> others = Others();
  // This overrules the verdict that was passed in, so it has to stand before the opponent's result
  // is derived from isWin.
  if (others.empty()) isWin = true; // who is left alone has won
  PlayerPVPInfor opponent{!isWin, -1, 0, "Player Disconnected", false};
  if (!others.empty()) {
    const PhotonPlayerData player = PhotonPlayerExtension::Of(others.front());
    opponent = {!isWin, player.rank_icon_id, player.match_point, player.pvp_name, true};
  } else if (PvPScoreBoard* board = PvPScoreBoard::Instance()) {
    // He can't be asked any more, so the points that the board showed of him are used.
    opponent.point = board->OpponentPoints();
  }
  Hub().PVPReportResult({isWin, own.rank_icon_id, own.match_point, own.pvp_name, true}, opponent);
  isWin ? Hub().Win() : Hub().Lose(3);
}

// His last points may still be on their way when the match is decided. Until the result is shown they count.
void PhotonEndlessPvPManager::FollowOpponent() {
  auto& report = Hub().Level().m_DuelReport;
  if (!report) return;
  PlayerPVPInfor& opponent = report->second;
  for (const RoomMember& member : Others())
    if (const PhotonPlayerData player = PhotonPlayerExtension::Of(member); player.pvp_name == opponent.pvp_name)
      opponent.point = std::max<int64_t>(opponent.point, player.match_point);
}

void PhotonEndlessPvPManager::AppPaused(bool isPaused) {
  if (!isPaused && isGameStarted && !isGameOver && IsConnectionLost()) LoseConnection();
}

bool PhotonEndlessPvPManager::IsHighestMatchPoint() const {
  const std::vector<Standing> players = Standings();
  // Equal points are not enough: at 500 to 500 the answer is false on both devices. With no others
  // left it is true.
  return std::ranges::none_of(players.begin() + 1, players.end(),
                              [&](const Standing& other) { return other.points >= players.front().points; });
}

void PhotonEndlessPvPManager::CountKill(Enemy& enemy) {
  if (Mode().isDuel) UpdatePvpMatchPoint(enemy.m_EnemyType, enemy.DuelPoints(), enemy.m_EnemyType == EnemyType::BOSS);
}

// Who is out scores no more, and with the verdict the points stand.
void PhotonEndlessPvPManager::UpdatePvpMatchPoint(EnemyType, int point, bool) {
  // EndPvpMatch sets the life to 0, so points from enemies that die after our ship no longer
  // count.
  if (Own().pvp_life > 0 && !isGameOver)
    PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::match_point, Own().match_point + point);
}

void PhotonEndlessPvPManager::EndPvpMatch() { PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::pvp_life, 0); }

std::string PhotonEndlessPvPManager::GetCooldownTime() const {
  return "00:" + std::to_string(int(std::max(0.0, timeLeft)));
}
