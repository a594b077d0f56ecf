/*
 * Decides when a player sees an interstitial, a video offer or a sale, and shows it through the
 * chosen mediation. A string of letters from the remote config fills a queue, from which
 * ShowInterstitial draws one entry whenever enough time has passed. EachFrame counts down the
 * pacing and, after a cooldown, asks for ads that are not loaded. Whatever needs a network goes
 * through GetMediation, which may give none.
 */
#include "shop/AdsManager.h"

#include "core/ChanceTable.h"
#include "core/EventManager.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "online/AppsFlyerManager.h"
#include "online/FirebaseManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/AdsMediationController.h"
#include "ui/base/GUIManager.h"

REGISTER(AdsManager)

AdsMediationType AdsConfig::DiceMediationType() const {
  ChanceTable<AdsMediationType> table;
  // A share of 30 for ironSource leaves 70 here; the clamp keeps a share above 100 from giving a
  // negative chance.
  table.AddItem(AdsMediationType::ADMOB, std::clamp(100 - ironsourcePercent, 0, 100));
  table.AddItem(AdsMediationType::IRONSOURCE, ironsourcePercent);
  return table.GetRandomItem();
}

void AdsManager::Created() {
  SetInstance(this);
  GetObject()->KeepAcrossScenes();
  m_AdsMediationController = GetObject()->GetOrAdd<MaxMediationController>();
  // The config may come after the start; the queue is then built anew from it.
  EventManager::StartListening("UpdateRemoteConfigs", this, &AdsManager::UpdateMaxCooldownRewardVideo);
}

void AdsManager::FirstFrame() {
  UpdateAdsMediation();
  UpdateAdsQueue();
}

void AdsManager::EachFrame() {
  if (m_AdsTime > 0) m_AdsTime -= Time::Delta;
  if (m_AdsLoadingCooldown <= 0) return;
  m_AdsLoadingCooldown -= Time::Delta;
  // Passed only in the frame in which the cooldown runs out. After that the check above returns
  // until the cooldown is set again, so ads are not requested every frame.
  if (m_AdsLoadingCooldown > 0) return;
  if (!IsLoadedVideo) {
    IsLoadedVideo = IsRewardVideoLoaded();
    if (!IsLoadedVideo) RequestRewardBasedVideo();
  }
  if (!IsInterstitialAdLoaded() && !Profile().HasRemoveAds()) RequestInterstitial();
}

void AdsManager::UpdateMaxCooldownRewardVideo() {
  // Despite the name this changes no cooldown: it fetches the order of the ads.
  m_AdsConfigString = FirebaseManager::Instance()->GetConfigValue("ads_config").Text();
  UpdateAdsQueue();
}

AdsType AdsManager::GetAdsTypeByString(char letter) {
  switch (letter) {
    case 'n': return AdsType::NOTHING;
    case 'o': return AdsType::OFFER;
    case 'v': return AdsType::REWARD_VIDEO;
    // Any other letter counts as an interstitial, 'i' among them.
    default: return AdsType::INTERSTITIAL;
  }
}

void AdsManager::UpdateAdsQueue() {
  // Without a config the order is video, nothing, interstitial, offer. As the string is never
  // empty after this, the queue has at least one entry, which GetNextAdsInQueue relies on.
  if (m_AdsConfigString.empty()) m_AdsConfigString = "vnio";
  m_AdsQueues.clear();
  for (const char letter : m_AdsConfigString) m_AdsQueues.push_back(GetAdsTypeByString(letter));
}

AdsType AdsManager::GetNextAdsInQueue() {
  if (m_AdsQueues.empty()) UpdateAdsQueue();
  const AdsType next = m_AdsQueues.front();
  m_AdsQueues.pop_front();
  return next;
}

AdsType AdsManager::JudgeWhatWillbeShown(bool) {
  const AdsConfig& config = m_RewardVideoAdsConfig;
  // With minAdsTime 30, maxAdsTime 60 and m_AdsTime 40, only 20 seconds count as passed, and
  // nothing is shown. The queue is not touched then, so its next entry waits for the next call.
  if (!IsPassFirstOpen() || config.minAdsTime > config.maxAdsTime - m_AdsTime) return AdsType::NOTHING;
  return GetNextAdsInQueue();
}

void AdsManager::RestartPacing() {
  m_AdsTime = m_InterstitialAdsConfig.maxAdsTime;
  m_RemainingSkipInterstital = m_InterstitialAdsConfig.remainingSkipAds;
}

// Draws one entry and tries it. If its conditions fail, the entry is used up all the same and the
// callback runs at once, so the game goes on. The pacing restarts only when something is really
// shown. A sale or a video offer takes the callback with it; an interstitial does not, and the
// callback runs right after the call that shows it.
void AdsManager::ShowInterstitial(std::function<void()> callback, bool isIngame) {
  const PlayerProfile& profile = Profile();
  const AdsType type = JudgeWhatWillbeShown(isIngame);
  if (type == AdsType::OFFER && profile._SaleIDCurrent != PlayerOffers::kDoubleGemSale) {
    RestartPacing();
    // From here IsGoodToShowOffer has to count down before it says yes again.
    m_NumberShowOffer = m_MaxShowOffer;
    return Hub().ShowSalePack(std::move(callback));
  }
  if (type == AdsType::REWARD_VIDEO && IsGoodToShowRewardVideoOffer() && IsReadyToShowRewardVideo()) {
    RestartPacing();
    return Hub().ShowRewardVideoOffer(std::move(callback));
  }
  if (type == AdsType::INTERSTITIAL && !profile.HasRemoveAds()) {
    AppsFlyerManager::LogIntersAdClickToShow();
    if (IsInterstitialAdLoaded()) {
      RestartPacing();
      GetSelectedInterstitialMediation()->ShowInterstitialAd();
      AnalyticsManager::LogInterstitialSuccess();
    } else {
      AnalyticsManager::LogInterstititalFail();
    }
  }
  if (callback) callback();
}

void AdsManager::ShowRewardVideo(std::function<void()> successCallback, std::function<void()> failedCallback) {
  AppsFlyerManager::LogRewardAdClickToShow();
  AdsMediationController* network = GetSelectedRewardVideosMediation();
  // With no video ready, a new one is requested and an error shown if there is a GUI; neither
  // callback is called.
  if (!network || !network->IsRewardVideoLoaded()) {
    IsLoadedVideo = false;
    RequestRewardBasedVideo();
    if (GUIManager* gui = GUIManager::Instance()) gui->ShowErrorMessage(GameText(83), GameText(138));
    return;
  }
  // The loaded video is used up by showing it, so the flag falls before the next check.
  IsLoadedVideo = false;
  auto reward = [pay = std::move(successCallback)] {
    if (pay) pay();
    ProfileManager::Instance()->SaveAsOne(); // when the next one may come often stands in the settings
  };
  network->ShowRewardVideoAd(std::move(reward), std::move(failedCallback));
}

void AdsManager::ShowRewardVideo(VideoRewardType reward, std::function<void()> successCallback,
                                 std::function<void()> failedCallback) {
  auto onWatched = [reward, pay = std::move(successCallback)] {
    // Must not be empty here: calling an empty std::function throws. It pays first, so the log
    // below reads the profile as it is after the reward.
    pay();
    AnalyticsManager::LogWatchVideo(reward, Profile().GetLevelPass(), Profile().GetLoyaltyPoint());
  };
  ShowRewardVideo(std::move(onWatched), std::move(failedCallback));
}

bool AdsManager::IsRewardVideoLoaded() const {
  const AdsMediationController* network = GetSelectedRewardVideosMediation();
  // The flag remembers an earlier yes; only without it is the network asked.
  return IsLoadedVideo || (network && network->IsRewardVideoLoaded());
}

bool AdsManager::IsInterstitialAdLoaded() const {
  const AdsMediationController* network = GetSelectedInterstitialMediation();
  return network && network->IsInterstitialLoaded();
}

void AdsManager::RequestRewardBasedVideo() {
  if (AdsMediationController* network = GetSelectedRewardVideosMediation()) network->RequestRewardVideoAd();
}

void AdsManager::RequestInterstitial() {
  if (AdsMediationController* network = GetSelectedInterstitialMediation()) network->RequestInterstitialAd();
}

// Only one of the two kinds of mediation has a network.
AdsMediationController* AdsManager::GetMediation(const AdsConfig& config) const {
  // ADMOB gives nullptr, which is why callers test the pointer before they use it.
  return config.adsMediationType == AdsMediationType::IRONSOURCE ? m_AdsMediationController.Get() : nullptr;
}

void AdsManager::UpdateAdsMediation() {
  std::string name = "ironsource";
  if (FirebaseManager* online = FirebaseManager::Instance(); online->IsFirebaseReady()) {
    name = online->GetConfigValue("ads_mediation_config").Text();
    online->SetUserProperty("AdsMediationType", name);
  }
  // A name other than these two leaves both configs as they were. While Firebase is not ready,
  // "ironsource" is taken.
  if (name == "ironsource" || name == "admob")
    m_InterstitialAdsConfig.adsMediationType = m_RewardVideoAdsConfig.adsMediationType =
        name == "admob" ? AdsMediationType::ADMOB : AdsMediationType::IRONSOURCE;
  InitAdsMediation();
}

void AdsManager::InitAdsMediation() {
  for (AdsMediationController* network : {GetSelectedInterstitialMediation(), GetSelectedRewardVideosMediation()}) {
    // Both kinds of ads can have the same network, so it may come up twice in this loop; one that
    // is already initialised is passed over.
    if (!network || network->IsInited) continue;
    network->IsActive = true;
    network->Init();
  }
}

void AdsManager::SetupInterstitial() {
  if (AdsMediationController* network = GetSelectedInterstitialMediation())
    network->InitInterstitialAd([this] { RequestInterstitial(); }, [this] { ReloadLater(); }, {});
}

void AdsManager::SetupRewardVideo() {
  // A closed video is used up, so the next is requested at once, besides the later reload.
  const auto onClosed = [this] {
    ReloadLater();
    RequestRewardBasedVideo();
  };
  if (AdsMediationController* network = GetSelectedRewardVideosMediation())
    network->InitRewardVideoAd(onClosed, [this] { ReloadLater(); });
}

// True from the fourth played game on; until then JudgeWhatWillbeShown gives NOTHING.
bool AdsManager::IsPassFirstOpen() const { return Profile().GetTotalPlayedGame() > 3; }
bool AdsManager::IsGoodToShowRewardVideoOffer() const { return Profile().GetLevelPass() > 2; }

// Counts refusals: from 2 it answers no, no, then yes, and goes on saying yes at 0 until
// ShowInterstitial sets the number again. A negative number always means no and is not changed
// here.
bool AdsManager::IsGoodToShowOffer() {
  if (m_NumberShowOffer == 0) return true;
  if (m_NumberShowOffer > 0) --m_NumberShowOffer;
  return false;
}
