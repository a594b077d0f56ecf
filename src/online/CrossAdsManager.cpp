/*
 * Loads a list of other games and shows them as a floating button or as a list screen. Preload
 * fetches the configuration, and Take keeps it, picks the games not yet installed and fetches
 * their pictures. Until that has happened the Show calls do nothing. The button asks NextAd for an
 * offer each time its duration has passed, while the list screen gets the whole list from the
 * configuration.
 */
#include "online/CrossAdsManager.h"

#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Web.h"
#include "profile/ProfileManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(FloatAdManager)
REGISTER(CrossAdsItem)
REGISTER(AdListManager)

namespace {

constexpr size_t kLargestPicture = 1 << 20;

// Calls back only when a picture could be read; on a failure the caller hears nothing and keeps
// what it had.
void FetchPicture(const std::string& url, std::function<void(const Picture&)> onPicture) {
  Fetch({.url = url, .maxBytes = kLargestPicture}, [url, onPicture = std::move(onPicture)](const WebReply& reply) {
    if (const Picture picture = reply ? Picture::FromFile(url, reply.body) : Picture()) onPicture(picture);
  });
}

// A screen of its own, above all others, that outlives the scenes.
template <class T>
T* Shown(Ref<T>& screen, const char* name) {
  if (!screen) {
    Object* made = Template(name).Make();
    if (made) made->KeepAcrossScenes();
    screen = made ? made->Get<T>() : nullptr;
  }
  return screen.Get();
}

}

CrossAdsManager* CrossAdsManager::Instance() {
  static CrossAdsManager instance;
  return &instance;
}

void CrossAdsManager::Preload(const std::string& androidConfigFileUrl, const std::string&) {
  // One request runs at a time. The flag is cleared again after the reply, so a failed load can be
  // repeated, while a loaded configuration ends the matter.
  if (m_Config || std::exchange(m_IsPreloading, true)) return;
  if (androidConfigFileUrl.find("://") == std::string::npos) return void(m_IsPreloading = false); // no host is set
  Fetch({.url = androidConfigFileUrl}, [this](const WebReply& reply) {
    Data data;
    CrossAdsConfig config;
    if (!reply)
      Log::Error("The other games' list: " + (reply.error.empty() ? std::to_string(reply.status) : reply.error));
    else if (!Data::Parse(reply.body, data) || !FromData(data, config))
      Log::Error("The other games' list can't be read");
    m_IsPreloading = false;
    if (config.adsList) Take(std::move(config));
  });
}

void CrossAdsManager::Take(CrossAdsConfig config) {
  m_Config = std::move(config);
  m_Offers.clear();
  // The app's ID is what follows the last "=": "details?id=abc.game" gives "abc.game". Without a
  // "=", npos + 1 wraps to 0 and the whole address is used.
  for (const AdsItem& item : *m_Config->adsList)
    if (!ProfileManager::IsAppInstalled(item.adsUrl.substr(item.adsUrl.rfind('=') + 1))) m_Offers.push_back({item});
  for (size_t i = 0; i < m_Offers.size(); ++i)
    FetchPicture(m_Offers[i].item.floatAdsImageUrl, [this, i](const Picture& picture) {
      // The reply comes later, so the index is checked against the list as it is then.
      if (i < m_Offers.size()) m_Offers[i].picture = picture;
    });
}

const CrossAdsManager::Offer* CrossAdsManager::NextAd() {
  // Picks the offer with the least time shown for its share; a share of 0 is skipped, which also
  // avoids dividing by it. With shares 2 and 1, times of 20 and 10 both give 10, and the earlier
  // offer wins the tie. The chosen one is charged a full duration at once, even if its picture
  // isn't there yet.
  Offer* next = nullptr;
  for (Offer& offer : m_Offers)
    if (offer.item.percentage > 0 &&
        (!next || offer.timer / offer.item.percentage < next->timer / next->item.percentage))
      next = &offer;
  if (next) next->timer += m_Config->changeAdsDuration;
  return next;
}

void CrossAdsManager::ShowFloatAds(Vec2 atPos, Vec2 size) {
  Log::Debug("Show Fload Ads");
  if (!m_Config) return;
  if (FloatAdManager* button = Shown(m_Float, "FloatAdsManager")) button->ShowAd(atPos, size);
}
void CrossAdsManager::HideFloatAds() {
  if (m_Float) m_Float->HideAd();
}
void CrossAdsManager::ShowAdList() {
  if (!m_Config) return;
  if (AdListManager* list = Shown(m_List, "AdListManager")) list->ShowAd(*m_Config->adsList);
}
void CrossAdsManager::HideAdList() {
  if (m_List) m_List->HideAd();
}

void FloatAdManager::ShowAd(Vec2 atPos, Vec2 size) {
  m_AdsIcon->GetRect()->SetSize(size);
  // Moves the icon by half its size: (100, 50) with a size of (80, 40) gives (140, 70).
  m_AdsIcon->GetRect()->SetAnchoredPosition(atPos + size / 2);
  m_LastChange = -1e9; // the next one at once
  m_IsEnabled = true;
}
void FloatAdManager::HideAd() {
  m_IsEnabled = false;
  m_AdsIcon->SetActive(false);
}

void FloatAdManager::EachFrame() {
  CrossAdsManager& games = *CrossAdsManager::Instance();
  // m_IsEnabled must be tested first: ShowFloatAds sets it only once a configuration exists, and
  // Config() is read right after.
  if (!m_IsEnabled || Time::RealNow - m_LastChange <= games.Config()->changeAdsDuration) return;
  m_LastChange = Time::RealNow;
  const CrossAdsManager::Offer* offer = games.NextAd();
  const bool isReady = offer && offer->picture;
  m_AdsIcon->SetActive(isReady);
  if (!isReady) return;
  m_AdsIcon->SetPicture(offer->picture);
  m_Url = offer->item.adsUrl;
}

void CrossAdsItem::SetAdapter(const AdsItem& item) {
  m_Title->Set(item.adsTitle);
  m_Description->Set(item.adsDescription);
  // The exchange stores the new address and returns the old one, so a row filled again with the
  // same game doesn't fetch its icon twice.
  if (std::exchange(m_Url, item.adsUrl) == item.adsUrl) return;
  FetchPicture(item.adsIconUrl, [icon = m_Icon](const Picture& picture) {
    // The row may be gone when the picture arrives, hence the check.
    if (icon) icon->SetPicture(picture);
  });
}

void AdListManager::ShowAd(const std::vector<AdsItem>& items) {
  SetActive(true);
  FillList(m_Items, m_Sample, items.size(), [&items](CrossAdsItem& row, int i) { row.SetAdapter(items[size_t(i)]); });
}
