#pragma once

#include <deque>
#include <functional>
#include <string>

#include "core/Singleton.h"

class AdsMediationController;

enum class AdsType { NOTHING, INTERSTITIAL, OFFER, REWARD_VIDEO };
enum class AdsMediationType { ADMOB, IRONSOURCE };

// What a rewarded video paid for.
enum class VideoRewardType {
  ASK_LIFE,
  REVIVE,
  GET_GEM,
  RESELECT,
  SPIN,
  NORMAL_BOX,
  END_REWARD,
  GEM_MQ,
  EXP_REWARD,
  EPIC_BOX,
  DAILY_QUEST,
  DOUBLE_GOLD,
  DAILY_GIFT,
  ADS_QUEST_GEM,
  ADS_QUEST_NORMALBOX,
  ADS_QUEST_EPIC,
  ADS_QUEST_GOLDEN_TICKET,
  ADS_QUEST_SPIN
};

// Pacing and mediation of one kind of advert.
struct AdsConfig {
  double maxAdsTime = 120; // seconds that the pacing timer runs after something was shown
  double minAdsTime = 30;  // nothing follows sooner
  int remainingSkipAds = 1;
  int ironsourcePercent = 50;
  AdsMediationType adsMediationType = AdsMediationType::IRONSOURCE;

  AdsMediationType DiceMediationType() const;
};

// All advertising: the slot between two games, and the videos that a player asks for.
class AdsManager : public Singleton<AdsManager> {
 public:
  void Created() override;
  void FirstFrame() override;
  void EachFrame() override;

  // The slot between two games. The callback always runs: at once, or when the offer that opened is closed.
  void ShowInterstitial(std::function<void()> callback, bool isIngame);
  // Exactly one of the two runs, later: the video was watched, or it was closed early or could not be shown. With no
  // video at hand the player is told so, and neither runs.
  void ShowRewardVideo(std::function<void()> successCallback, std::function<void()> failedCallback = {});
  // The same, and the makers hear what was watched for.
  void ShowRewardVideo(VideoRewardType reward, std::function<void()> successCallback,
                       std::function<void()> failedCallback = {});
  bool IsRewardVideoLoaded() const;
  bool IsReadyToShowRewardVideo() const { return IsRewardVideoLoaded(); }
  bool IsInterstitialAdLoaded() const;
  void RequestRewardBasedVideo();
  void RequestInterstitial();

  AdsType JudgeWhatWillbeShown(bool isIngame);
  AdsType GetNextAdsInQueue();
  void UpdateAdsQueue();
  static AdsType GetAdsTypeByString(char letter);
  void UpdateMaxCooldownRewardVideo(); // takes the queue's letters from remote configuration
  void UpdateAdsMediation();
  void InitAdsMediation();
  void SetupInterstitial();
  void SetupRewardVideo();
  void InitAdsFormat() { SetupInterstitial(), SetupRewardVideo(); }
  // The network for each kind of advert; null when the chosen mediation has none.
  AdsMediationController* GetSelectedInterstitialMediation() const { return GetMediation(m_InterstitialAdsConfig); }
  AdsMediationController* GetSelectedRewardVideosMediation() const { return GetMediation(m_RewardVideoAdsConfig); }

  bool IsPassFirstOpen() const;
  bool IsGoodToShowRewardVideoOffer() const;
  bool IsGoodToShowOffer();
  void ConsumeNumberShowOffer(int amount) { m_NumberShowOffer -= amount; }
  void ConsumeNumberShowInterstitial(int amount) { m_RemainingSkipInterstital -= amount; }
  void SetSkipTime(int time) { m_SkipTime = time; }

 private:
  AdsMediationController* GetMediation(const AdsConfig& config) const;
  void ReloadLater() { m_AdsLoadingCooldown = m_MaxLoadingCooldown; }
  void RestartPacing();

  double m_AdsLoadingCooldown = 0, m_MaxLoadingCooldown = 10, m_AdsTime = 0;
  int m_MaxShowOffer = 6, m_NumberShowOffer = 6, m_RemainingSkipInterstital = 1, m_SkipTime = 0;
  std::string m_AdsConfigString = "vnio";
  std::deque<AdsType> m_AdsQueues;
  AdsConfig m_RewardVideoAdsConfig, m_InterstitialAdsConfig;
  Ref<AdsMediationController> m_AdsMediationController;
  bool IsLoadedVideo = false;
};
