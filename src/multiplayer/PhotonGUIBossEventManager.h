#pragma once

#include <memory>

#include "engine/Controls.h"

struct BossInfor;
struct RoomEvent;

// The page of the world boss in the main menu: whether an event runs and how long still, how the boss is, and what the
// player has earned by the damage that he has done. It looks for news as long as it is shown.
class PhotonGUIBossEventManager : public Component {
 public:
  FIELDS(Component, BossHPSliderBar, CurrentPointProgress, EventButtonStart, EventTime, EventBossName, EventBossLevel,
         TotalPlayerConnected, EventBossHP, TextPoints, m_Running, Rewards, RewardsLight, ClaimAlert)
  HANDLERS(Component, PlayBossMode, ShowBossRank, ClaimReward)

  void Created() override;
  void Enabled() override;
  void EachFrame() override;

  void ConnectToBoss();
  void OnBossEventDataComplete(std::shared_ptr<const BossInfor> record);
  void PlayBossMode();
  void ShowBossRank();
  void ClaimReward(int index);
  static void ResetEvent(); // another event has begun

 private:
  void OnRoomEvent(const RoomEvent& event);
  void Connect();
  void UpdateLobby();
  void SetEmptyEvent(const std::string& text); // why there is none
  void UpdateRewardProgress();
  Routine LookForNews();

  Ref<Image> BossHPSliderBar, CurrentPointProgress;
  Ref<Button> EventButtonStart;
  Ref<Text> EventTime, EventBossName, EventBossLevel, TotalPlayerConnected, EventBossHP, TextPoints;
  Ref<Object> m_Running; // what the lobby tells of the boss
  // Of the milestones.
  std::vector<Ref<Button>> Rewards;
  std::vector<Ref<Object>> RewardsLight, ClaimAlert; // it is reached; its boxes wait
};
