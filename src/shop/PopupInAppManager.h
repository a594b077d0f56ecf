/*
 * Lays out the shop screen: a strip of tabs, single offers, two lists of rows, and a button that
 * gives gems for a video with a wait between videos. The tab openers written inline choose a tab
 * by its position, so they depend on the order of the tabs.
 */
#pragma once

#include <vector>

#include "shop/PackRows.h"
#include "ui/menus/MainPopup.h"

// Enough for the Ref below. Code that calls the panel needs its full type from
// shop/PopupVipRank.h.
class UIPanelVip;

// The shop: everything that is always on sale for real money, and some gems for a video.
class PopupInAppManager : public MainPopup {
 public:
  FIELDS(MainPopup, m_Tabs, m_UIIAPPackagePrefab, m_UIPanelVip, m_UIPrivilegeCard, m_UISeniorPrivilegeCard,
         m_UIInvestPack, m_IAPDoubleCoinPack, m_UIIAPPackage2Prefab, m_TradingGemPrefab, _btGetGemFree,
         _txtCooldownFreeGem, _btRestorePurchase, _LoadingPanel, m_TabHalloween)
  HANDLERS(MainPopup, Setup, OpenTabPack, OpenTabGem, OpenTabPackSale, OpenTabHalloween, OpenTabGold, OnOpenPack,
           OnOpenPrivilegeCard, OnOpenSeniorPrivilegeCard, OnGetGemFree, OnRestorePurchase)

  void Created() override;
  void Enabled() override;
  void EachFrame() override;

  void Setup();
  // The numbers in these four methods are positions in m_Tabs, so moving a tab means changing them
  // too.
  void OpenTabPack() { m_Tabs->Choose(0); }
  void OpenTabGem() { m_Tabs->Choose(1); }
  void OpenTabPackSale() { m_Tabs->Choose(2); }
  void OpenTabHalloween() { m_Tabs->Choose(3); }
  void OpenTabGold(); // no tab of its own: gold for gems
  void OpenVipBoard();
  void OnOpenPack();
  void OnOpenSpecialPack(const std::string& productID, const std::string& price);
  void OnOpenPrivilegeCard();
  void OnOpenSeniorPrivilegeCard();
  void OnGetGemFree();
  void OnRestorePurchase();
  // A plain switch, not a counter: one TurnOffLoading hides the panel, however often it was turned
  // on.
  void TurnOnLoading() { _LoadingPanel->SetActive(true); }
  void TurnOffLoading() { _LoadingPanel->SetActive(false); }

 private:
  void WidenTabs(double width);
  void OnVideoSuccess();
  double FreeGemWait() const; // seconds until the next video

  Ref<Tabs> m_Tabs;
  Ref<UIIAPPackage> m_UIIAPPackagePrefab; // the starter pack on offer
  Ref<UIPanelVip> m_UIPanelVip;
  Ref<PackRow> m_UIPrivilegeCard, m_UISeniorPrivilegeCard;
  Ref<UIIAPInvestPack> m_UIInvestPack;
  Ref<IAPDoubleCoin> m_IAPDoubleCoinPack;
  Ref<UIItemIAPPackage> m_UIIAPPackage2Prefab;
  std::vector<Ref<UIItemIAPPackage>> m_ItemRows;
  Ref<IAPDesposit> m_TradingGemPrefab;
  std::vector<Ref<IAPDesposit>> m_TradingGemDesposits;
  Ref<Button> _btGetGemFree, _btRestorePurchase;
  Ref<Text> _txtCooldownFreeGem;
  Ref<Object> _LoadingPanel, m_TabHalloween;
  // FreeGemWait answers in seconds, so 10 here stands for 600 there.
  double m_WatchVideoFreeGemCooldown = 10; // minutes
};
