#pragma once

#include "engine/Controls.h"

struct IAPPackage;

// The main menu's offer button. It follows the calendar of offers, and gives way to the sales that remote configuration
// switches on.
class DailySaleMananager : public Component {
 public:
  FIELDS(Component, _ButtonStarterPack, m_DailySaleIcon, _TxtCoolDownStarterPack, _ButtonBlackFriday,
         _TxtCoolDownBlackFriday)

  void Created() override;
  void Enabled() override { UpdateAllSale(); }
  void EachFrame() override;
  void UpdateAllSale();
  void ShowPack(); // when the menu opens; in a sale of doubled gems there is nothing to show
  void CheckerStarterPack();
  // Null when the calendar has none now, or all are bought.
  static const IAPPackage* GetStarterPackOnOffer();
  static const IAPPackage* GetStarterPackCurrent();
  static const IAPPackage* GetSaleOnOffer(); // of the day; null also while it doubles gems, which the shop sells itself

 private:
  void ShowOffer();
  void ShowStarterPack();
  void ShowDailySaleOffer();
  void ShowDailySaleServer();
  void ShowIcon(const IAPPackage* pack);

  Ref<Button> _ButtonStarterPack, _ButtonBlackFriday;
  Ref<Image> m_DailySaleIcon;
  Ref<Text> _TxtCoolDownStarterPack, _TxtCoolDownBlackFriday;
};
