#pragma once

#include <memory>

#include "ui/base/Widgets.h"

struct AdsPackage;

// Things that are paid for with a video.

// An epic box, every eight hours.
class UIAdsEpicChest : public Component {
 public:
  FIELDS(Component, m_ImageBox, m_TextCooldown, m_ButtonWatch, m_ReadyEffect, m_AnimatorFloating)
  HANDLERS(Component, OnWatch)
  void EachFrame() override;
  void OnWatch();

 private:
  Ref<Image> m_ImageBox;
  Ref<Text> m_TextCooldown;
  Ref<Button> m_ButtonWatch;
  Ref<Object> m_ReadyEffect;
  Ref<Animator> m_AnimatorFloating;
};

// A ladder of rewards, one for each video.
class UIPanelAdsPackage : public Component {
 public:
  FIELDS(Component, m_UIItemReward, m_TextDescription, m_TextTimeToNextDay, m_TextCooldownTime, m_TextLimit,
         m_ButtonWatch, m_PanelTicked)
  HANDLERS(Component, OnWatch)
  void Setup(std::shared_ptr<AdsPackage> adsPackage);
  void EachFrame() override;
  void OnWatch();

 private:
  std::shared_ptr<AdsPackage> m_AdsPackage;
  Ref<UIItemPack> m_UIItemReward;
  Ref<Text> m_TextDescription, m_TextTimeToNextDay, m_TextCooldownTime, m_TextLimit;
  Ref<Button> m_ButtonWatch;
  Ref<Object> m_PanelTicked;
};
