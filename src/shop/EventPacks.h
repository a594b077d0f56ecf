#pragma once

#include <functional>
#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

struct HalloweenRewardPack;
struct IAPPackage;

// Packs that are sold for some time only, and only so often.

// One of them, with all that is in it. Its template is "EventPack".
class EventSalePackUI : public Component {
 public:
  FIELDS(Component, m_RewardPrefab, m_TextVip, m_TextLimit, m_ButtonBuy, m_Bought)
  HANDLERS(Component, OnBuy)
  using Check = std::function<bool(const IAPPackage&)>;

  void Setup(const IAPPackage& pack, std::function<void(const IAPPackage&)> onBought, Check isGoodToBuy);
  void UpdateStatus();
  void OnBuy();

 private:
  const IAPPackage* m_Pack = nullptr;
  std::function<void(const IAPPackage&)> m_OnBought;
  Check m_IsGoodToBuy;
  Ref<UIItemPack> m_RewardPrefab;
  std::vector<Ref<UIItemPack>> m_Rewards;
  Ref<Text> m_TextVip, m_TextLimit;
  Ref<UIPriceButton> m_ButtonBuy;
  Ref<Object> m_Bought;
};

// The monthly packs, each once in 30 days.
class InAppEventSale : public Component {
 public:
  FIELDS(Component, m_PackPrefab, m_TextTime)
  InAppEventSale() : InAppEventSale("eventsale_isbought_") {}
  void Created() override;
  void Enabled() override { LoadMonthSale(); }
  void EachFrame() override;
  void LoadMonthSale();

 protected:
  explicit InAppEventSale(const char* key) : m_Key(key) {}

 private:
  void OnNewMonth();

  std::string m_Key; // of the settings that remember what is bought
  Ref<EventSalePackUI> m_PackPrefab;
  std::vector<Ref<EventSalePackUI>> m_Packs;
  Ref<Text> m_TextTime;
};

// The same packs again, at Halloween.
class InAppHalloweenSale : public InAppEventSale {
 public:
  FIELDS(InAppEventSale)
  InAppHalloweenSale() : InAppEventSale("halloween_sale_isbought_") {}
};

// A reward for pumpkins gathered. They stay the player's.
class HalloweenSaleRewardPackUI : public Component {
 public:
  FIELDS(Component, m_RewardPrefab, m_TextProgress, m_ButtonClaim, m_Claimed)
  HANDLERS(Component, OnClaim)
  void Setup(const HalloweenRewardPack& pack);
  void UpdateStatus();
  void OnClaim();

 private:
  const HalloweenRewardPack* m_Pack = nullptr;
  Ref<UIItemPack> m_RewardPrefab;
  std::vector<Ref<UIItemPack>> m_Rewards;
  Ref<Text> m_TextProgress;
  Ref<Button> m_ButtonClaim;
  Ref<Object> m_Claimed;
};

class RewardHalloweenSale : public Component {
 public:
  FIELDS(Component, m_TierPrefab)
  void Enabled() override { LoadPackages(); }
  void LoadPackages();

 private:
  Ref<HalloweenSaleRewardPackUI> m_TierPrefab;
  std::vector<Ref<HalloweenSaleRewardPackUI>> m_Tiers;
};

// Packs for money on a screen of their own; a limited one is sold until its limit is reached.
class EventPackScreen : public UICanvas {
 public:
  FIELDS(UICanvas, m_EventSalePackPrefab)

 protected:
  void Show(const std::vector<std::shared_ptr<IAPPackage>>& packs);

 private:
  Ref<EventSalePackUI> m_EventSalePackPrefab;
  std::vector<Ref<EventSalePackUI>> m_EventSalePackUIs;
};

// Those of the running season.
class PopupEventIAPShop : public EventPackScreen {
 public:
  FIELDS(EventPackScreen)
  HANDLERS(EventPackScreen, Setup)
  void Setup(int season); // a GAME_EVENT_TYPE
  void SetupLostRingTickets();
};

class PopupBlackFriday : public EventPackScreen {
 public:
  FIELDS(EventPackScreen, m_TextTime)
  HANDLERS(EventPackScreen, Setup)
  void Setup();

 private:
  Ref<Text> m_TextTime;
};

// Golden tickets, for the drones.
class PopupGoldenTicket : public UICanvas {
 public:
  FIELDS(UICanvas, m_Amount, m_VipPoint, m_ButtonBuy)
  HANDLERS(UICanvas, OnBuy)
  void OnStartOpen() override;
  void OnBuy();

 private:
  Ref<Text> m_Amount, m_VipPoint;
  Ref<UIPriceButton> m_ButtonBuy;
};
