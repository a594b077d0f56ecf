#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/Component.h"

class Enemy;
struct RoomMember;
enum class EnemyType;

// The referee of a duel. Each device has its own: it runs the match's clock, makes the enemies stronger, and decides
// from what the players publish of themselves who has won. Nobody sends a verdict to anybody.
class PhotonEndlessPvPManager : public Component {
 public:
  enum class EngameType { NONE, OVER_IN_MATCH, OVER_TIME_UP, DISCONNECT };

  // What a decision rests on, of each player who is there; the local one stands first.
  struct Standing {
    int64_t points = 0;
    bool isFlying = true, isWaiting = false; // for the others, with the most points when his ship was lost
  };
  enum class Verdict { NONE, WON, LOST };
  static Verdict Judge(const std::vector<Standing>& players);

  FIELDS(Component)
  static PhotonEndlessPvPManager* Instance(); // null outside duels
  void Created() override;
  void FirstFrame() override;
  void EachFrame() override;
  void AppPaused(bool isPaused) override;

  void ShowAlert();  // everybody is ready: the match begins
  void StartTimer(); // and here are the first enemies
  void UpdatePvpMatchPoint(EnemyType type, int point, bool isBoss);
  void EndPvpMatch();               // our ship is lost, and with it the chance of more points
  bool IsHighestMatchPoint() const; // nobody has as many
  std::string GetCooldownTime() const;

  double currentHPRatio = 1; // of the enemies that come into play
  bool isGameStarted = false, isGameOver = false;
  bool spectatingMode = false; // one of the leaders is out, and the others have some time left to overtake him
  EngameType endGameType = EngameType::NONE;

 private:
  void CountKill(Enemy& enemy);
  std::vector<RoomMember> Others() const; // who are there, or may still come back
  std::vector<Standing> Standings() const;
  void WatchAbsence();
  void RunClock();
  bool IsConnectionLost() const;
  void LoseConnection();
  void End(bool isWin, EngameType type, const char* cause);

  std::map<int, double> m_Absence; // seconds since a member was lost, by his number
  bool isTimerStarted = false;
  double currentTimeToPlay = 300, timeLeft = 30; // of the match; of those who may still overtake one who waits
};
