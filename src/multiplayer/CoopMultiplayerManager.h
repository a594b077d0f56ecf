#pragma once

#include "engine/Component.h"

class Text;
struct PhotonPlayerData;
struct RoomEvent;
enum class StageState;

// The match of three who play together. Each flies through a stage on his own device, and who beats its boss has the
// key. Between the stages all wait for each other; when they have enough keys, the room's master opens the next one,
// and the others follow what he has published. Each device judges by itself, from what the members publish.
class CoopMultiplayerManager : public Component {
 public:
  static constexpr int kLastStage = 3;
  static constexpr int kKeysNeeded[] = {0, 1, 2, 3}; // of all members together, to leave a stage

  FIELDS(Component, Connecting, UserDisconnectInfo, t_stage, t_keyInfo)
  static CoopMultiplayerManager* Instance(); // null outside the mode

  void Created() override;
  void FirstFrame() override;
  void EachFrame() override;

  void StartNextStageOrClaimReward(); // the button between the stages
  void ClaimReward();
  void Quit(); // goes home, without the others

  static int GetTotalKeyByStage(int stage);
  static bool checkPlayerHasKey(int stage, const PhotonPlayerData& player);
  static bool isAllReadyToNextStage();
  bool CanPressStageButton() const;

  int stage = 0; // 0 before the first
  bool gameOver = false, isWin = false, isClaimed = false;

 private:
  void OnRoomEvent(const RoomEvent& event);
  void OnReturn();
  void updateKeyUI();
  void ShowStage();
  void GameControll();
  void EndGame(bool won);
  void SetStage(int number);
  void StartFight();
  void ChangeToWait();
  void EndStage();
  void CallFailedStage();
  void addKey();
  void UpdateStageState(StageState state);
  void SaveCoopData() const;
  void DropStone(int amount);
  void ShowConnectionLost();
  void Reconnect();
  void ShowNotice(const std::string& text);

  Ref<Object> Connecting;
  Ref<Text> UserDisconnectInfo; // the sample of a notice
  Ref<Text> t_stage, t_keyInfo;
  bool isInStage = false;   // its enemies are on, and the ship flies or may come back
  bool m_IsLeaving = false; // the result is on its way
  bool m_HadRoom = false, m_IsReturning = false, m_HasFailed = false;
  double m_Absence = 0; // seconds that the others have waited for one who doesn't fly
};
