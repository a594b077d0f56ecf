/*
 * Passes requests for adverts on to AdsPort and turns the port's events back into stored
 * callbacks. The base class just keeps the callbacks; the Max controller also loads, shows and
 * listens. Init opens the port, and the READY event then calls InitAdsFormat on AdsManager. Load
 * and close callbacks stay in place from one advert to the next, while the success and failure
 * pair belongs to a single showing and is cleared when that showing is settled.
 */
#include "shop/AdsMediationController.h"

#include "core/EventManager.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "online/AnalyticsManager.h"
#include "online/ports/AdsPort.h"
#include "shop/AdsManager.h"

REGISTER(AdsMediationController)
REGISTER(MaxMediationController)

namespace {

// Calling an empty std::function throws, so a callback that was not set is skipped.
void Run(const AdsMediationController::Action& action) {
  if (action) action();
}

// Of a screen that waits for the video. It was no purchase, so none is reported.
void HideOverlay() {
  if (GameManager* hub = GameManager::Instance()) hub->CloseIAPLoading();
  EventManager::TriggerEvent("TurnOffLoading");
}

}

void AdsMediationController::InitInterstitialAd(Action adClosed, Action adLoadFailed, Action adLoadSuccess) {
  m_InterstitialAdCloseCallback = std::move(adClosed);
  m_InterstitialAdLoadFailCallback = std::move(adLoadFailed);
  m_InterstitialAdLoadSuccessCallback = std::move(adLoadSuccess);
}

void AdsMediationController::InitRewardVideoAd(Action videoClosed, Action videoLoadFailed) {
  m_RewardedVideoCloseCallback = std::move(videoClosed);
  m_RewardedVideoLoadFailCallback = std::move(videoLoadFailed);
}

void AdsMediationController::ShowRewardVideoAd(Action successCallback, Action failedCallback) {
  m_RewardedVideoSuccessCallback = std::move(successCallback);
  m_RewardedVideoFailCallback = std::move(failedCallback);
}

void MaxMediationController::Init() {
  AdsMediationController::Init();
  // The listener holds a Ref and tests it at each event, so an event that finds it null is
  // dropped.
  const Ref<MaxMediationController> self = this;
  AdsPort::Get().Open(m_MaxSdkKey, [self](const AdEvent& event) {
    if (self) self->OnEvent(event);
  });
}

void MaxMediationController::InitInterstitialAd(Action adClosed, Action adLoadFailed, Action adLoadSuccess) {
  // Stored before the request, because the outcome of the load is reported through these
  // callbacks.
  AdsMediationController::InitInterstitialAd(std::move(adClosed), std::move(adLoadFailed), std::move(adLoadSuccess));
  RequestInterstitialAd();
}

void MaxMediationController::ShowInterstitialAd() { AdsPort::Get().Show(AdType::INTERSTITIAL, m_InterstitialAdUnitID); }
void MaxMediationController::RequestInterstitialAd() {
  AdsPort::Get().Load(AdType::INTERSTITIAL, m_InterstitialAdUnitID);
}
bool MaxMediationController::IsInterstitialLoaded() const {
  return AdsPort::Get().IsLoaded(AdType::INTERSTITIAL, m_InterstitialAdUnitID);
}

void MaxMediationController::InitRewardVideoAd(Action videoClosed, Action videoLoadFailed) {
  AdsMediationController::InitRewardVideoAd(std::move(videoClosed), std::move(videoLoadFailed));
  RequestRewardVideoAd();
}

void MaxMediationController::RequestRewardVideoAd() { AdsPort::Get().Load(AdType::REWARD, m_RewardAdUnitID); }
bool MaxMediationController::IsRewardVideoLoaded() const {
  return AdsPort::Get().IsLoaded(AdType::REWARD, m_RewardAdUnitID);
}

void MaxMediationController::ShowRewardVideoAd(Action successCallback, Action failedCallback) {
  AdsMediationController::ShowRewardVideoAd(std::move(successCallback), std::move(failedCallback));
  // Raised before the port is asked to show: EndVideo ignores calls while the flag is down, so a
  // failure reported from within Show would otherwise lose its callback.
  m_IsShowingVideo = true;
  AdsPort::Get().Show(AdType::REWARD, m_RewardAdUnitID);
}

// READY and PAID are picked out by kind before the type is looked at, so they are handled alike
// for both formats.
void MaxMediationController::OnEvent(const AdEvent& event) {
  if (event.kind == AdEvent::Kind::READY) {
    AdsManager::Instance()->InitAdsFormat();
  } else if (event.kind == AdEvent::Kind::PAID) {
    AnalyticsManager::SendEventRealtime(event.impression);
  } else if (event.type == AdType::INTERSTITIAL) {
    OnInterstitial(event);
  } else {
    OnRewardVideo(event);
  }
}

void MaxMediationController::OnInterstitial(const AdEvent& event) {
  switch (event.kind) {
    case AdEvent::Kind::LOADED: Run(m_InterstitialAdLoadSuccessCallback); break;
    case AdEvent::Kind::LOAD_FAILED:
      Log::Info("No interstitial: " + event.message);
      Run(m_InterstitialAdLoadFailCallback);
      break;
    case AdEvent::Kind::DISPLAY_FAILED:
      Log::Warn("The interstitial can't be shown: " + event.message);
      EventManager::TriggerEvent("TurnOffLoading");
      break;
    case AdEvent::Kind::HIDDEN:
      Run(m_InterstitialAdCloseCallback);
      EventManager::TriggerEvent("TurnOffLoading");
      break;
    default: break;
  }
}

void MaxMediationController::OnRewardVideo(const AdEvent& event) {
  switch (event.kind) {
    case AdEvent::Kind::LOAD_FAILED:
      Log::Info("No rewarded video: " + event.message);
      Run(m_RewardedVideoLoadFailCallback);
      break;
    case AdEvent::Kind::REWARDED: EndVideo(true); break;
    // A video that can't be shown ends like one closed early: the failure callback is queued, then
    // the close callback runs.
    case AdEvent::Kind::DISPLAY_FAILED: Log::Warn("The video can't be shown: " + event.message); [[fallthrough]];
    case AdEvent::Kind::HIDDEN:
      EndVideo(false); // does nothing once the reward has come
      Run(m_RewardedVideoCloseCallback);
      break;
    default: break;
  }
}

// Settles a showing once. With REWARDED and then HIDDEN, the first call queues the success
// callback and lowers the flag, and the second returns here, so failure can't follow success.
void MaxMediationController::EndVideo(bool isWatched) {
  if (!m_IsShowingVideo) return;
  m_IsShowingVideo = false;
  if (!isWatched) HideOverlay();
  if (Action& next = isWatched ? m_RewardedVideoSuccessCallback : m_RewardedVideoFailCallback)
    EventManager::AddEventNextFrame(std::move(next));
  // The queued callback runs after this line, so one that starts another video stores a new pair
  // that is not wiped here. Clearing also releases what the unused callback captured.
  m_RewardedVideoSuccessCallback = m_RewardedVideoFailCallback = nullptr;
}
