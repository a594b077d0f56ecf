#pragma once

#include <functional>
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
  FIELDS(Component, textDesription, imageSpecialLayout)
  void SetupNormal(const std::string& des) { Setup(des, false); }
  void SetupSpecial(const std::string& des) { Setup(des, true); }

 private:
  void Setup(const std::string& des, bool isSpecial);
  Ref<Text> textDesription;
  Ref<Object> imageSpecialLayout;
};

// The same on a card of its own, with the badge of its rank.
class UIVipBenefit : public Component {
 public:
  FIELDS(Component, m_ImageVip, m_ImageHeadLine, m_LabelVipRank, m_LabelDes)
  void Setup(Picture vipSprite, Picture headSprite, int vipRank, const std::string& des);

 private:
  Ref<Image> m_ImageVip, m_ImageHeadLine;
  Ref<Text> m_LabelVipRank, m_LabelDes;
};

// Pages side by side: a swipe, wherever it starts, chooses the next one. It moves nothing: its owner shows the page.
class ScrollSnapRect : public ScrollList {
 public:
  int startingPage = 0;
  std::function<void(int page)> m_SnapCallback;
  FIELDS(ScrollList, startingPage)

  ScrollSnapRect() { IsHorizontal = true, IsVertical = false; }
  void TouchBegan(Vec2 world) override { m_Start = world; }
  void TouchEnded(Vec2 world, bool isTap) override;

 private:
  Vec2 m_Start;
};

// The board of VIP ranks, a page for each: what it needs, what it brings for good, and its rewards, claimed once.
class PopupVipRank : public UICanvas {
 public:
  FIELDS(UICanvas, m_LabelRankName, m_ImageRank, m_UIBenefitPrefab, m_UIClaimedRewardsPrefab, m_PanelProgress,
         m_LabelInfo, m_DailyNestTicket, m_ScrollSnapRect, m_ButtonNextVip, m_ButtonBackVip, m_NextNotification,
         m_PreviousNotification, m_ButtonClaim, m_LabelClaimText, m_ImageClaimed)
  HANDLERS(UICanvas, Setup, OnNextVip, OnBackVip, OnClaim)

  void Created() override;
  void Setup(int vipRank); // 0 opens the page that was open last
  void OnNextVip() { Turn(1); }
  void OnBackVip() { Turn(-1); }
  void OnClaim();

 private:
  void Turn(int step);
  void Refresh();

  Ref<Text> m_LabelRankName, m_LabelInfo, m_LabelClaimText;
  Ref<Image> m_ImageRank;
  Ref<UIBenefit> m_UIBenefitPrefab;
  std::vector<Ref<UIBenefit>> m_UIBenefits;
  Ref<UIItemPack> m_UIClaimedRewardsPrefab;
  std::vector<Ref<UIItemPack>> m_UIClaimedItems;
  Ref<UIProgressBar> m_PanelProgress;
  Ref<Object> m_DailyNestTicket, m_NextNotification, m_PreviousNotification, m_ImageClaimed;
  Ref<ScrollSnapRect> m_ScrollSnapRect;
  Ref<Button> m_ButtonNextVip, m_ButtonBackVip, m_ButtonClaim;
  int m_CurrentVip = 1;
};
