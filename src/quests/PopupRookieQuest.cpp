/*
 * Shows a beginner's quests as rows, with a further reward for the whole list.
 * PopupRookieQuest::Setup builds the rows and hands each a callback, through which a claim in a
 * row refreshes the popup's bar and buttons. Once the progress is exactly 1, OnClaimTotalReward
 * pays for the list, closes it and leads on to the main quests. Setup has to run before OnOpened,
 * which looks up a row by its index.
 */
#include "quests/PopupRookieQuest.h"

#include "core/EventManager.h"
#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerQuests.h"
#include "profile/PlayerTimers.h"
#include "profile/PlayerVip.h"
#include "profile/ProfileManager.h"
#include "quests/RookieQuestManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/hangar/UIDeviceInfo.h"

REGISTER(PopupRookieQuest)
REGISTER(UIRookieQuest)

namespace {

const RookieQuestManager& Quests() { return *ProfileManager::Instance()->RookieQuestManager(); }

}

void UIRookieQuest::Setup(std::shared_ptr<BaseQuest> quest, std::function<void()> onClaimed) {
  ShowQuest(std::move(quest));
  m_OnClaimCallback = std::move(onClaimed);
}

void UIRookieQuest::OnClaim() {
  if (m_Quest->GetStatus() != 1) return;
  // A copy, because the reward is still paid and shown after Claim has changed and stored the
  // quest.
  const ItemPackage reward = *m_Quest->rewards;
  m_Quest->Claim();
  ProfileManager::Instance()->ProcessItemPack(reward, PACK_SOURCE::ROOKIE_MISSION, true);
  ShowQuest(m_Quest);
  m_OnClaimCallback();
  ShowReceived({reward});
}

void PopupRookieQuest::Setup() {
  const auto& quests = Quests().GetRookieQuests();
  FillList(m_RookieQuestPool, m_UIRookieQuestPrefab, quests.size(),
           [&](UIRookieQuest& row, int i) { row.Setup(quests[size_t(i)], [this] { UpdateRookieQuestProgress(); }); });
  const ItemPackageList& rewards = Catalogue().GetRookieMissionReward();
  FillList(m_Rewards, m_RewardPrefab, rewards.size(), [&rewards](UIItemPack& tile, int i) {
    tile.Setup(*rewards[size_t(i)]);
    PopupDeviceItemDetails::OpenOnTap(tile, *rewards[size_t(i)]);
  });
  UpdateRookieQuestProgress();
}

void PopupRookieQuest::OnOpened() {
  const QuestList& quests = MyQuests().GetRookieQuest();
  // The position in the profile's list serves as the index of the row, so both lists must have the
  // same order. With the first three quests claimed it scrolls to row 3, counted from 0; with none
  // left unclaimed it stays put.
  const auto next = std::ranges::find(quests, false, [](const auto& quest) { return quest->isClaimed; });
  if (next != quests.end()) m_QuestList->ScrollTo(m_RookieQuestPool[size_t(next - quests.begin())]->GetObject(), 0.3);
}

void PopupRookieQuest::UpdateRookieQuestProgress() {
  const double progress = Quests().GetRookieQuestProgress();
  // The same condition guards OnClaimTotalReward; keep the two alike, or the button shows when a
  // tap does nothing.
  const bool isDone = MyQuests().IsInRookieQuest() && progress == 1;
  m_ButtonClaim->SetActive(isDone);
  m_ButtonClose->SetActive(!isDone);
  m_UIProgressBar->SetProgress(progress);
  m_UIProgressBar->SetTextProgress(Quests().GetRookieQuestProgressString());
}

void PopupRookieQuest::OnClaimTotalReward() {
  if (!MyQuests().IsInRookieQuest() || Quests().GetRookieQuestProgress() != 1) return;
  std::vector<ItemPackage> rewards;
  for (const auto& reward : Catalogue().GetRookieMissionReward()) {
    ProfileManager::Instance()->ProcessItemPack(*reward, PACK_SOURCE::ROOKIE_MISSION, true);
    rewards.push_back(*reward);
  }
  // Comes before the events, so that their listeners find the rookie quests already claimed.
  MyQuests().ClaimAllRookieQuest();
  EventManager::TriggerEvent("UpdateMainQuest");
  AnalyticsManager::LogCompleteTutorial();
  AnalyticsManager::LogEventCompleteRookieQuest(MyVip().GetLoyaltyPoint(), MyTimers().GetTotalPlayTime());
  OnClose();
  // The main quests are opened from the callback, not at once, so they don't compete with the
  // display of the rewards.
  ShowReceived(rewards, [] {
    GUIManager::Instance()->ShowUIPanel(UIID::MAIN_QUEST);
    EventManager::TriggerEvent("UpdateMainQuestContent");
  });
}
