#pragma once

#include "data/ItemPackage.h"
#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

// Two rewards for one video, offered between two games for a few seconds. Whatever the player does, its closing leads
// on to where he was going.
class PopupRewardVideo : public UICanvas {
 public:
  FIELDS(UICanvas, m_FirstReward, m_SecondReward, m_TextSecondRewardDes, m_TextTimeLeft, m_ButtonWatchVideo)
  HANDLERS(UICanvas, OnWatch)

  void Setup(const RewardVideoPackage& rewards, std::function<void()> onClose);
  void EachFrame() override;
  void OnWatch();
  void OnClose() override;

 private:
  void Grant();

  Ref<UIItemPack> m_FirstReward, m_SecondReward;
  Ref<Text> m_TextSecondRewardDes, m_TextTimeLeft;
  Ref<Button> m_ButtonWatchVideo;
  RewardVideoPackage m_RewardVideoPackage;
  enum class Watch { OFFERED, REQUESTED, DONE } m_WatchState = Watch::OFFERED;
  double m_TimeLeft = 0;
};
