#pragma once

#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

// "Your reward": shows what the player got, for two seconds or until a tap. It grants nothing itself. Open it with
// ShowReceived.
class PopupRewards : public UICanvas {
 public:
  FIELDS(UICanvas, _txtTitle, _txtInfo, m_RewardSample)

  void OnStartOpen() override;
  void OnClose() override;
  void Setup(const std::vector<ItemPackage>& rewards);
  void SetupRewardGold(int gold);
  void SetupRewardGem(int gem);

 private:
  Routine Show();

  Ref<Text> _txtTitle, _txtInfo;
  Ref<UIItemPack> m_RewardSample;
  std::vector<Ref<UIItemPack>> m_Rewards;
  bool _IsEnableClose = false; // once it has opened
};
