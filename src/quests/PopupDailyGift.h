#pragma once

#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

// A day of the calendar.
class UIDailyGiftItem : public Component {
 public:
  Ref<UIItemPack> m_Gift;
  FIELDS(Component, m_Gift, _txtDay, m_Today)
  void SetUp(int day, const ItemPackage& gift, bool isClaimed, bool isToday);

 private:
  Ref<Text> _txtDay;
  Ref<Object> m_Today;
};

// A calendar of 28 gifts, one for each day on which the player comes by; a missed day costs nothing. VIP ranks, cards
// and seasons add to the day's gift. All of it is given at the claim.
class PopupDailyGift : public UICanvas {
 public:
  FIELDS(UICanvas, _btClaim, _btClaimDouble, _btClose2, _giftPrefab, m_GiftList, m_BonusPrefab, m_PanelBonus)
  HANDLERS(UICanvas, Setup, OnClaim, OnClaimDouble)

  void Setup();
  void EachFrame() override;
  void OnOpened() override;
  void OnClose() override;
  void OnClaim();
  void OnClaimDouble(); // twice the gift for a video

 private:
  void Claim(bool isDoubled);

  Ref<Button> _btClaim, _btClaimDouble, _btClose2;
  Ref<UIDailyGiftItem> _giftPrefab;
  std::vector<Ref<UIDailyGiftItem>> Gifts;
  Ref<ScrollList> m_GiftList;
  Ref<UIItemPack> m_BonusPrefab;
  std::vector<Ref<UIItemPack>> m_Bonuses;
  Ref<Object> m_PanelBonus;
  Timer m_Closing;
  bool m_HasSubscription = false; // whose gems have come with the gift: a notice follows
};
