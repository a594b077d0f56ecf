#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Fields.h"
#include "engine/Picture.h"

class FloatAdManager;
class AdListManager;

// One of the maker's other games, and how to show it.
struct AdsItem {
  double percentage = 0; // how often it is shown, compared with the others
  std::string adsTitle, adsDescription, floatAdsImageUrl, adsIconUrl;
  std::string adsUrl; // in the store; what follows its last "=" is the app's name on the device
  RECORD(percentage, adsTitle, adsDescription, floatAdsImageUrl, adsIconUrl, adsUrl)
};

struct CrossAdsConfig {
  double changeAdsDuration = 0; // seconds until the floating button shows the next one
  std::optional<std::vector<AdsItem>> adsList;
  RECORD(changeAdsDuration, adsList)
};

// Invites players to the maker's other games: with a floating button that goes through those which the device doesn't
// have, and with a list of all. Both follow a file that is fetched at the start; without it nothing is shown.
class CrossAdsManager {
 public:
  struct Offer {
    AdsItem item;
    Picture picture;  // when it has arrived
    double timer = 1; // grows each time it is shown
  };

  static CrossAdsManager* Instance();
  void Preload(const std::string& androidConfigFileUrl, const std::string& iosConfigFileUrl); // the first, everywhere
  void ShowFloatAds() { ShowFloatAds({50, 50}, {150, 150}); }
  void ShowFloatAds(Vec2 atPos, Vec2 size); // from the screen's lower left corner
  void HideFloatAds();
  void CheckShowOnLoad(bool showAdsOnLoad) { showAdsOnLoad ? ShowFloatAds() : HideFloatAds(); }
  void ShowAdList();
  void HideAdList();
  const std::optional<CrossAdsConfig>& Config() const { return m_Config; }

  // Whose turn it is: that of the lowest timer for its share. Null when there is none to show.
  const Offer* NextAd();

 private:
  void Take(CrossAdsConfig config);

  std::optional<CrossAdsConfig> m_Config;
  bool m_IsPreloading = false;
  std::vector<Offer> m_Offers; // that the device doesn't have
  Ref<FloatAdManager> m_Float;
  Ref<AdListManager> m_List;
};

class FloatAdManager : public Component {
 public:
  FIELDS(Component, m_AdsIcon)
  HANDLERS(Component, OnClickFloatAds)
  void ShowAd(Vec2 atPos, Vec2 size);
  void HideAd();
  void EachFrame() override;
  void OnClickFloatAds() { App::OpenWebPage(m_Url); }

 private:
  Ref<Image> m_AdsIcon; // the button
  std::string m_Url;
  double m_LastChange = 0;
  bool m_IsEnabled = false;
};

// A row of the list.
class CrossAdsItem : public Component {
 public:
  FIELDS(Component, m_Icon, m_Title, m_Description)
  HANDLERS(Component, OnButtonClick)
  void SetAdapter(const AdsItem& item);
  void OnButtonClick() { App::OpenWebPage(m_Url); }

 private:
  Ref<Image> m_Icon;
  Ref<Text> m_Title, m_Description;
  std::string m_Url;
};

class AdListManager : public Component {
 public:
  FIELDS(Component, m_Items, m_Sample)
  HANDLERS(Component, HideAd)
  void ShowAd(const std::vector<AdsItem>& items);
  void HideAd() { SetActive(false); }

 private:
  std::vector<Ref<CrossAdsItem>> m_Items;
  Ref<CrossAdsItem> m_Sample;
};
