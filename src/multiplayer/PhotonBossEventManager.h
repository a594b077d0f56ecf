#pragma once

#include "combat/bosses/Boss.h"
#include "engine/Controls.h"

class OnceSpawner;
struct RoomEvent;

// The match against the world's boss. Each device has a boss of its own, which nothing hurts: what hits it is counted,
// and taken from the hit points that all players share in the boss's room. When those are used up, or the operator ends
// the event, everybody has won.
class PhotonBossEventManager : public Component {
 public:
  int InGameDuration = 180; // seconds
  int MAX_PLAYER = 0;       // of the room; 0 is any number
  FIELDS(Component, InGameDuration, MAX_PLAYER, onceSpawner, panelHP, bossHPProgressBar, InGameDurationText, BossName,
         TotalHP, CurrentHP, m_Toast, ToastMessage)

  static PhotonBossEventManager* Instance(); // null outside such a match
  void Created() override;
  void FirstFrame() override;
  void Destroyed() override;

  void JoinRandomRoom(); // from wherever the connection stands: it comes back here with each step
  void OnUpdateDamage();
  void Settle(); // the fight is over: everybody learns what this player has done
  void UpdateHP();
  void CheckBossData();
  void BackToHome(); // as a winner
  void ShowToast(const std::string& message);

  Ref<Boss> Boss9Instance;
  int64_t totalDamageTakenTemp = 0; // that the room doesn't know of yet

 private:
  void OnRoomEvent(const RoomEvent& event);
  void OnMessage(const RoomEvent& event);
  void OnJoined();
  void CountDown();

  Ref<OnceSpawner> onceSpawner;
  Ref<Object> panelHP, m_Toast;
  Ref<Image> bossHPProgressBar;
  Ref<Text> InGameDurationText, BossName, TotalHP, CurrentHP, ToastMessage;

  int64_t m_Listed = 0; // damage, on the board
  double ratio = 0;     // the damage that makes one point for this player
  int currentInGameDuration = 0;
  bool isConnected = false; // has been in the room
  bool isCountered = false; // the boss's hit points are on the screen, and the clock counts
  bool receceived = false;  // one gift is enough
  bool m_IsOver = false;
};
