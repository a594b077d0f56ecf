#pragma once

#include <functional>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

struct IAPPackage;

// Purchases that pay gems every day for a time.

enum class SUBSCRIPTION_TYPE { PRIVILEGE_CARD, SENIOR_PRIVILEGE_CARD };

// What one of them pays.
class UIPremiumSub30Days : public Component {
 public:
  FIELDS(Component, m_TextOnetimeGift, m_TextDailyReward, m_TextTotalReward, m_TextPremiumTime)
  void Setup(int onetime, int daily, int total, int totalDays);

 private:
  Ref<Text> m_TextOnetimeGift, m_TextDailyReward, m_TextTotalReward, m_TextPremiumTime;
};

// The same, on a card that lasts a week.
class UIPremiumSub7Days : public UIPremiumSub30Days {
 public:
  FIELDS(UIPremiumSub30Days)
};

// Offers a privilege card.
class PopupSubcription : public UICanvas {
 public:
  FIELDS(UICanvas, m_TextTitle, m_ImagePack, m_Numbers, m_TextVipPoint, m_NestTicket, m_ButtonBuy)
  HANDLERS(UICanvas, Setup, OnBuy)

  void Setup(int type); // a SUBSCRIPTION_TYPE
  void OnBuy();

 private:
  Ref<Text> m_TextTitle, m_TextVipPoint;
  Ref<Image> m_ImagePack;
  Ref<UIPremiumSub30Days> m_Numbers;
  Ref<Object> m_NestTicket; // of the senior card, every day
  Ref<UIPriceButton> m_ButtonBuy;
  const IAPPackage* m_IAPPackage = nullptr;
};

// Tells subscribers that today's gems have come.
class PopupDailyBenefit : public UICanvas {
 public:
  FIELDS(UICanvas, m_Reward, m_TextPremiumCooldown)
  HANDLERS(UICanvas, OnReselect)

  void OnStartOpen() override;
  void Setup(std::function<void()> closeCallback) { m_CloseCallback = std::move(closeCallback); }
  void OnReselect();

 private:
  Ref<UIItemPack> m_Reward;
  Ref<Text> m_TextPremiumCooldown;
};
