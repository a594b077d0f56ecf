#pragma once

#include <functional>
#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

enum class GAME_EVENT_TYPE;
struct HalloweenRewardPack;
struct IAPPackage;

// Packs that are sold for some time only, and only so often.

// One of them, with all that is in it. Its template is "EventPack".
class EventSalePackUI : public Component {
 public:
  FIELDS(Component, rewardUIPrefab, txtVipAmount, txtLimit, btnBuy, boughtObj)
  HANDLERS(Component, OnBuy)
  using Check = std::function<bool(const IAPPackage&)>;

  // The setting of the given key remembers the purchase; without one its limit does.
  void Setup(const IAPPackage& pack, const std::string& boughtKey, Check checkPack);
  bool IsGoodForBuy() const { return isGoodToBuy && isGoodToBuy(*package); }
  void UpdateStatus() { ShowBought(!IsGoodForBuy()); }
  void ResetBoughtEventSale() { ShowBought(false); }
  void StopEventSale(); // neither bought nor for sale any more
  void OnBuy();

 private:
  void ShowBought(bool isBought);

  const IAPPackage* package = nullptr;
  std::string m_BoughtKey;
  Check isGoodToBuy;
  Ref<UIItemPack> rewardUIPrefab;
  std::vector<Ref<UIItemPack>> m_Rewards;
  Ref<Text> txtVipAmount, txtLimit;
  Ref<UIPriceButton> btnBuy;
  Ref<Object> boughtObj;
};

// The monthly packs, each once in 30 days.
class InAppEventSale : public Component {
 public:
  FIELDS(Component, packUIPrefab, txtTime)
  InAppEventSale() : InAppEventSale("eventsale_isbought_") {}
  void Created() override;
  void Enabled() override { LoadMonthSale(); }
  void EachFrame() override;
  void LoadMonthSale();
  bool IsGoodToBuyPack(const IAPPackage& pack) const;
  void ResetEventSale(); // a new month

 protected:
  explicit InAppEventSale(const char* key) : m_Key(key) {}
  std::vector<Ref<EventSalePackUI>> listPackUI;

 private:
  std::string KeyOf(const IAPPackage& pack) const;
  std::string m_Key; // of the settings that remember what is bought
  Ref<EventSalePackUI> packUIPrefab;
  Ref<Text> txtTime;
};

// The same packs again, at Halloween and once for good.
class InAppHalloweenSale : public InAppEventSale {
 public:
  FIELDS(InAppEventSale)
  InAppHalloweenSale() : InAppEventSale("halloween_sale_isbought_") {}
  void Created() override;
  void EachFrame() override {}
  void StopEventSale();
};

// A reward for pumpkins gathered, whether they are spent or not.
class HalloweenSaleRewardPackUI : public Component {
 public:
  FIELDS(Component, rewardUIPrefab, txtProcess, btnClaim, boughtObj)
  HANDLERS(Component, OnClaim)
  void Setup(const HalloweenRewardPack& pack);
  void UpdateStatus();
  void OnClaim();

 private:
  const HalloweenRewardPack* m_Pack = nullptr;
  Ref<UIItemPack> rewardUIPrefab;
  std::vector<Ref<UIItemPack>> m_Rewards;
  Ref<Text> txtProcess;
  Ref<Button> btnClaim;
  Ref<Object> boughtObj;
};

class RewardHalloweenSale : public Component {
 public:
  FIELDS(Component, packUIPrefab)
  void Enabled() override { LoadPackages(); }
  void EachFrame() override;
  void LoadPackages();

 private:
  Ref<HalloweenSaleRewardPackUI> packUIPrefab;
  std::vector<Ref<HalloweenSaleRewardPackUI>> listPackUI;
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

 private:
  void CloseAfter(GAME_EVENT_TYPE season);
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
  FIELDS(UICanvas, m_LabelAmount, m_LabelDiemVip, m_ButtonBuy)
  HANDLERS(UICanvas, OnBuy)
  void OnStartOpen() override;
  void OnBuy();

 private:
  Ref<Text> m_LabelAmount, m_LabelDiemVip;
  Ref<UIPriceButton> m_ButtonBuy;
};
