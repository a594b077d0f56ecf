/*
 * Shows a list of rewards and gives them all after a single video. Setup keeps the list that
 * OnWatch later hands to the callback.
 */
#include "quests/PopupDoubleRewardVideo.h"

#include "engine/Register.h"
#include "profile/ProfileManager.h"
#include "shop/AdsManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupDoubleRewardVideo)

void PopupDoubleRewardVideo::Setup(std::vector<ItemPackage> rewards) {
  m_Rewards = std::move(rewards);
  FillList(m_UIItemPackages, m_UIItemPackPrefab, m_Rewards.size(),
           [this](UIItemPack& tile, int i) { tile.Setup(m_Rewards[size_t(i)]); });
}

void PopupDoubleRewardVideo::OnWatch() {
  // The callback has its own copy of the rewards, so they are given even if the popup has gone.
  AdsManager::Instance()->ShowRewardVideo([self = Ref<PopupDoubleRewardVideo>(this), rewards = m_Rewards] {
    for (const ItemPackage& reward : rewards)
      ProfileManager::Instance()->ProcessItemPack(reward, PACK_SOURCE::ONLINE, true);
    if (self) self->OnClose();
    ShowReceived(rewards);
  });
}
