#pragma once

#include "engine/Controls.h"

struct IAPPackage;

// The main menu's offer button. It follows the calendar of offers, and gives way to the sales that remote configuration
// switches on.
class DailySaleMananager : public Component {
 public:
  FIELDS(Component, m_ButtonOffer, m_OfferIcon, m_TextOfferTime, m_ButtonBlackFriday, m_TextBlackFridayTime)

  void Created() override;
  void Enabled() override { UpdateAllSale(); }
  void EachFrame() override;
  void UpdateAllSale();
  void ShowPack(); // when the menu opens; in a sale of doubled gems there is nothing to show
  void CheckerStarterPack();
  // Null when the calendar has none now, or all are bought.
  static const IAPPackage* GetStarterPackOnOffer();
  static const IAPPackage* GetStarterPackCurrent();

 private:
  void ShowOffer();
  void ShowStarterPack();
  void ShowDailySaleOffer();
  void ShowDailySaleServer();
  void ShowIcon(const IAPPackage* pack);

  Ref<Button> m_ButtonOffer, m_ButtonBlackFriday;
  Ref<Image> m_OfferIcon;
  Ref<Text> m_TextOfferTime, m_TextBlackFridayTime;
};
