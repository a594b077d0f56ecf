#pragma once

#include "engine/Controls.h"

class Enemy;
class PhotonPlayerExtension;
struct PhotonPlayerData;
struct RoomMember;
enum class EnemyType;

// The referee of a duel. Each device has its own: it runs the match's clock, makes the enemies stronger, and decides
// from what the players publish of themselves who has won. Nobody sends a verdict to anybody.
class PhotonEndlessPvPManager : public Component {
 public:
  enum class EngameType { NONE, OVER_IN_MATCH, OVER_TIME_UP };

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

  void StartMatch(); // everybody is ready
  void UpdatePvpMatchPoint(EnemyType type, int point, bool isBoss);
  bool IsHighestMatchPoint() const; // nobody has as many

  double currentHPRatio = 1; // of the enemies that come into play
  bool isGameStarted = false, isGameOver = false;
  EngameType endGameType = EngameType::NONE;

 private:
  void CountKill(Enemy& enemy);
  void CheckConnection();
  void End(bool isWin, EngameType type, const char* cause);
  void ShowLoss();

  double m_TimeLeft = 300, m_Grace = 30; // of the match; of those who may still overtake one who waits
  double m_AfterEnd = 2;                 // seconds until who is out without a verdict gets one
};
