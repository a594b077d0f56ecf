#pragma once

#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

struct LevelReachPackReward;

// A level that the investment pays for.
class UILevelPackReward : public Component {
 public:
  FIELDS(Component, m_TextLevel, m_UIProgressBar, m_Reward, m_ButtonClaim, m_Ticked)
  HANDLERS(Component, OnClaim)

  void Setup(const LevelReachPackReward& pack);
  void UpdateStatus();
  void OnClaim();

 private:
  bool IsClaimable() const;

  const LevelReachPackReward* m_LevelPack = nullptr;
  Ref<Text> m_TextLevel;
  Ref<UIProgressBar> m_UIProgressBar;
  Ref<UIItemPack> m_Reward;
  Ref<Button> m_ButtonClaim;
  Ref<Object> m_Ticked;
};

// The investment pack: bought once, it pays gems for levels to come.
class PopupInvestPack : public UICanvas {
 public:
  FIELDS(UICanvas, m_TextTotal, m_TextRemainingTime, m_ButtonBuy, m_UILevelReachPackPrefab)
  HANDLERS(UICanvas, Setup, OnBuy)

  void Created() override;
  void Setup();
  void UpdateRemainingTimeStatus();
  static bool IsOver(); // the offer; a bought pack stays
  void OnBuy();

 private:
  Ref<Text> m_TextTotal, m_TextRemainingTime;
  Ref<UIPriceButton> m_ButtonBuy;
  Ref<UILevelPackReward> m_UILevelReachPackPrefab;
  std::vector<Ref<UILevelPackReward>> m_UILevelReachPackPools;
};
