#pragma once

#include <string>
#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

// How far the player is from his next VIP rank. A tap opens the board.
class UIPanelVip : public Component {
 public:
  FIELDS(Component, m_UIVipProgress, m_TextRequireVipPoint, m_TextCurrentVip, m_TextNextVip, m_ImageCurrentVipRank,
         m_ImageNextVipRank, m_PanelNextVip)
  HANDLERS(Component, OnOpenVipPopup)

  void Created() override;
  void Setup();
  void OnOpenVipPopup();
  static Picture GetVipSprite(int vip);

 private:
  Ref<UIProgressBar> m_UIVipProgress;
  Ref<Text> m_TextRequireVipPoint, m_TextCurrentVip, m_TextNextVip;
  Ref<Image> m_ImageCurrentVipRank, m_ImageNextVipRank;
  Ref<Object> m_PanelNextVip;
};

// A lasting benefit of a rank.
class UIBenefit : public Component {
 public:
  FIELDS(Component, m_Description, m_Special)
  void Setup(const std::string& description, bool isSpecial);

 private:
  Ref<Text> m_Description;
  Ref<Object> m_Special;
};

// The board of VIP ranks, a page for each: what it needs, what it brings for good, and its rewards, claimed once.
class PopupVipRank : public UICanvas {
 public:
  FIELDS(UICanvas, m_LabelRankName, m_ImageRank, m_UIBenefitPrefab, m_UIClaimedRewardsPrefab, m_Progress, m_LabelInfo,
         m_DailyNestTicket, m_ButtonNextVip, m_ButtonBackVip, m_NextNotification, m_PreviousNotification, m_ButtonClaim,
         m_LabelClaim)
  HANDLERS(UICanvas, Setup, OnNextVip, OnBackVip, OnClaim)

  void Setup(int vipRank); // 0 opens the page that was open last
  void OnNextVip() { Turn(1); }
  void OnBackVip() { Turn(-1); }
  void OnClaim();

 private:
  void Turn(int step);
  void Refresh();

  Ref<Text> m_LabelRankName, m_LabelInfo, m_LabelClaim;
  Ref<Image> m_ImageRank;
  Ref<UIBenefit> m_UIBenefitPrefab;
  std::vector<Ref<UIBenefit>> m_UIBenefits;
  Ref<UIItemPack> m_UIClaimedRewardsPrefab;
  std::vector<Ref<UIItemPack>> m_UIClaimedItems;
  Ref<UIProgressBar> m_Progress;
  Ref<Object> m_DailyNestTicket, m_NextNotification, m_PreviousNotification;
  Ref<Button> m_ButtonNextVip, m_ButtonBackVip, m_ButtonClaim;
  int m_CurrentVip = 1;
};
