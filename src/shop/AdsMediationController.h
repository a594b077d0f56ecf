#pragma once

#include <functional>
#include <string>

#include "engine/Component.h"

struct AdEvent;

// What the ad service asks of a network. One without a network loads and shows nothing.
class AdsMediationController : public Component {
 public:
  using Action = std::function<void()>;

  virtual void Init() { IsInited = true; }
  virtual void InitInterstitialAd(Action adClosed, Action adLoadFailed, Action adLoadSuccess);
  virtual void ShowInterstitialAd() {}
  virtual void RequestInterstitialAd() {}
  virtual bool IsInterstitialLoaded() const { return false; }
  virtual void InitRewardVideoAd(Action videoClosed, Action videoLoadFailed);
  virtual void RequestRewardVideoAd() {}
  virtual void ShowRewardVideoAd(Action successCallback, Action failedCallback);
  virtual bool IsRewardVideoLoaded() const { return false; }

  bool IsActive = false, IsInited = false;

 protected:
  Action m_InterstitialAdCloseCallback, m_InterstitialAdLoadFailCallback, m_InterstitialAdLoadSuccessCallback;
  Action m_RewardedVideoSuccessCallback, m_RewardedVideoFailCallback; // of the video that is being shown
  Action m_RewardedVideoCloseCallback, m_RewardedVideoLoadFailCallback;
};

// Drives the mediation service and turns its events into the ad service's callbacks.
class MaxMediationController : public AdsMediationController {
 public:
  std::string m_MaxSdkKey, m_InterstitialAdUnitID = "interstitial", m_RewardAdUnitID = "reward";
  FIELDS(AdsMediationController, m_MaxSdkKey, m_InterstitialAdUnitID, m_RewardAdUnitID)

  void Init() override;
  void InitInterstitialAd(Action adClosed, Action adLoadFailed, Action adLoadSuccess) override;
  void ShowInterstitialAd() override;
  void RequestInterstitialAd() override;
  bool IsInterstitialLoaded() const override;
  void InitRewardVideoAd(Action videoClosed, Action videoLoadFailed) override;
  void RequestRewardVideoAd() override;
  void ShowRewardVideoAd(Action successCallback, Action failedCallback) override;
  bool IsRewardVideoLoaded() const override;

 private:
  void OnEvent(const AdEvent& event);
  void OnInterstitial(const AdEvent& event);
  void OnRewardVideo(const AdEvent& event);
  void EndVideo(bool isWatched); // runs one of the two callbacks, in the next frame

  bool m_IsShowingVideo = false; // and neither has run
};
