/*
 * Runs the timed offer of two rewards for one video. Setup fills the tiles and starts a countdown
 * of 15 seconds, EachFrame closes the popup when it runs out, and OnWatch stops the countdown and
 * asks for the video. One of the callbacks given there leads to Grant, which draws what the offer
 * left open and pays both rewards; the other closes the popup. m_WatchState goes from OFFERED
 * through REQUESTED to DONE and decides which of these steps may still act.
 */
#include "quests/PopupRewardVideo.h"

#include "core/ChanceTable.h"
#include "data/GameData.h"
#include "data/PartItems.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProgress.h"
#include "profile/PlayerTimers.h"
#include "profile/ProfileManager.h"
#include "shop/AdsManager.h"
#include "shop/TradingRows.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupRewardVideo)

namespace {

constexpr double kPatience = 15; // seconds

int DrawGems() {
  ChanceTable<int> gems;
  // The weights add up to 100: 10 gems have 60 of them, 100 gems just 1.
  for (const auto& [amount, weight] : {std::pair{10, 60}, {20, 23}, {30, 12}, {50, 3}, {75, 1}, {100, 1}})
    gems.AddItem(amount, weight);
  return gems.GetRandomItem();
}

// The offer leaves open how many gems it will be, which machine and which device.
ItemPackage Drawn(ItemPackage reward) {
  switch (reward.item) {
    case Item::GEM: reward.amount = DrawGems(); break;
    case Item::DEVICE_ITEM: reward.id4 = Catalogue().GetRandomDeviceItemFromRewardVideo()->id; break;
    case Item::MAIN_PIECE:
    case Item::SUB_PIECE:
    case Item::CORE_PIECE: reward.id2 = Hub().GetRandomPieceIDByPart(reward.item, false); break;
    default: break;
  }
  return reward;
}

}

void PopupRewardVideo::Setup(const RewardVideoPackage& offer, std::function<void()> onClose) {
  // The highest amount in DrawGems. Change both together, or the tile promises what no draw can
  // bring.
  constexpr int kMostGems = 100;
  m_RewardVideoPackage = offer;
  m_CloseCallback = std::move(onClose);
  m_WatchState = Watch::OFFERED;
  m_TimeLeft = kPatience;
  m_FirstReward->Setup(*offer.rewards.at(0));
  ItemPackage second = *offer.rewards.at(1);
  if (second.item == Item::GEM) second.amount = kMostGems;
  // Showing the offer uses up the free device ad, whether or not the video is watched.
  if (second.item == Item::DEVICE_ITEM) MyTimers().ConsumeFreeDeviceAds();
  m_SecondReward->Setup(second);
  m_TextSecondRewardDes->Set(GetItemName(IsPiece(second.item) ? Item::RANDOM_PIECE : second.item));
  m_TextTimeLeft->SetActive(true);
  m_ButtonWatchVideo->SetActive(true);
}

void PopupRewardVideo::EachFrame() {
  // Once OnWatch has left OFFERED, the popup can't time out while the video runs.
  if (m_WatchState != Watch::OFFERED || m_TimeLeft <= 0) return;
  m_TimeLeft = std::max(m_TimeLeft - Time::RealDelta, 0.0);
  // Rounded up, so 0.2 seconds left still reads 1 and 0 appears just as the popup closes.
  m_TextTimeLeft->Set(std::to_string(int(std::ceil(m_TimeLeft))));
  if (m_TimeLeft == 0) OnClose();
}

void PopupRewardVideo::OnWatch() {
  m_WatchState = Watch::REQUESTED;
  m_TextTimeLeft->SetActive(false);
  const Ref<PopupRewardVideo> self(this);
  AdsManager::Instance()->ShowRewardVideo(
      VideoRewardType::END_REWARD,
      [self] {
        if (self) self->Grant();
      },
      [self] {
        if (self) self->OnClose();
      });
}

void PopupRewardVideo::Grant() {
  // DONE is set before anything is paid, so a repeated call pays nothing.
  if (m_WatchState == Watch::DONE) return;
  m_WatchState = Watch::DONE;
  m_ButtonWatchVideo->SetActive(false);
  ProfileManager& service = *ProfileManager::Instance();
  service.AddGold(m_RewardVideoPackage.rewards[0]->GetAmount(), CURRENCY_CHANNEL::WATCH_VIDEO, true);
  const ItemPackage second = Drawn(*m_RewardVideoPackage.rewards[1]);
  if (second.item == Item::GEM) {
    service.AddGem(second.amount, CURRENCY_CHANNEL::WATCH_VIDEO, true);
  } else {
    service.ProcessItemPack(second, PACK_SOURCE::ONLINE, true);
  }
  // The tile showed the most gems or an item not yet drawn; now it shows what was given.
  m_SecondReward->Setup(second);
  for (const Ref<UIItemPack>& reward : {m_FirstReward, m_SecondReward}) reward->SetTicked(true);
  AnalyticsManager::LogWatchEndGameRewardVideoSuccess();
}

void PopupRewardVideo::OnClose() {
  // A second close would log the offer twice.
  if (IsClosing) return;
  UICanvas::OnClose();
  AnalyticsManager::LogEventShowRewardVideo(m_RewardVideoPackage.rewards.at(1)->item, MyProgress().GetLevelPass(),
                                            m_WatchState == Watch::DONE);
}
