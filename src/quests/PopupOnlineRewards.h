/*
 * Declares a popup of rewards for online time and the row that stands for one of them. The popup
 * makes its rows from a prefab, and each row keeps its package and claim id between updates.
 */
#pragma once

#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

struct OnlinePackage;

// What a player gets for so much time in the game today.
class UIOnlineReward : public Component {
 public:
  FIELDS(Component, m_Reward, m_ButtonClaim, m_ImageClaimed, m_LabelTime)
  HANDLERS(Component, OnClaim)

  void Created() override;
  void Setup(const OnlinePackage& package, int id);
  void UpdateStatus();
  void OnClaim();

 private:
  Ref<UIItemPack> m_Reward;
  Ref<Button> m_ButtonClaim;
  Ref<Object> m_ImageClaimed;
  Ref<Text> m_LabelTime;
  // Not owned, so the package must outlive the row; null until Setup.
  const OnlinePackage* m_Package = nullptr;
  int m_ID = 0;
};

class PopupOnlineRewards : public UICanvas {
 public:
  FIELDS(UICanvas, m_UIOnlineRewardPrefab, m_PanelReward, m_LabelCurrentTime)
  HANDLERS(UICanvas, Setup)

  void Setup();

 private:
  Ref<UIOnlineReward> m_UIOnlineRewardPrefab;
  std::vector<Ref<UIOnlineReward>> m_UIOnlineRewards;
  Ref<Object> m_PanelReward;
  Ref<Text> m_LabelCurrentTime;
};
