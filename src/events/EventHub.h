#pragma once

#include <string_view>
#include <vector>

#include "events/EventWidgets.h"
#include "ui/base/UICanvas.h"

class EventShop;
class PackRow;
class Tabs;
class UITradingPackage;
enum class PlayMode;

// What the screens of all events share: how long the event runs, what the player has, its shop, the packs that are sold
// for it, and the way into its fights. Its template is "EventHub".
class EventHub : public UICanvas {
 public:
  FIELDS(UICanvas, m_Tabs, m_TradingSample, m_PanelPacks, m_PackSample, m_TextSaleTime)
  HANDLERS(UICanvas, Setup, OnOpenIAPShop, OnBuyTickets, OnBuyItems, OnClosePacks)

  void Created() override;
  virtual void Setup();
  void OnClose() override;      // back to the campaign
  virtual void OnOpenIAPShop(); // the season's packs
  virtual void OnBuyTickets();
  virtual void OnBuyItems() { OnOpenIAPShop(); } // of the event's currency
  void OnClosePacks() { m_PanelPacks->SetActive(false); }

 protected:
  virtual std::shared_ptr<EventShop> GetShop() const; // that of the running season
  virtual bool IsOver() const;
  static void StartFight(PlayMode mode);
  // Packs by their products. The second product takes the first one's place while the event's things are on sale.
  struct PackOffer {
    std::string_view product, sale = "";
  };
  void ShowPacks(const std::vector<PackOffer>& packs);

  Ref<Tabs> m_Tabs;

 private:
  Ref<UITradingPackage> m_TradingSample;
  std::vector<Ref<UITradingPackage>> m_TradingRows;
  Ref<Object> m_PanelPacks;
  Ref<PackRow> m_PackSample;
  Ref<Text> m_TextSaleTime;
  std::vector<Ref<PackRow>> m_PackRows;
};
