#include "quests/PopupQuest.h"

#include "core/EventManager.h"
#include "data/ItemPackage.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "quests/AchievementManager.h"
#include "quests/DailyQuestManager.h"
#include "shop/AdsManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupQuest)
REGISTER(UIDailyQuest)
REGISTER(AchievementItem)

void UIDailyQuest::Setup(std::shared_ptr<BaseQuest> quest) {
  m_DailyQuest = std::move(quest);
  const bool isLocked = !m_DailyQuest;
  m_PanelLock->SetActive(isLocked);
  m_Reward->SetActive(!isLocked);
  m_UIProgressBar->SetActive(!isLocked);
  if (!isLocked) return ShowQuest(*m_DailyQuest);
  Show(GameText(208), 0, "", 0);
  m_ImageRequiredItem->SetActive(false);
}

void UIDailyQuest::OnClaim() {
  if (m_DailyQuest->GetStatus() != 1) return;
  const ItemPackage reward(m_DailyQuest->rewards->item, m_DailyQuest->GetRewardAmount());
  const std::vector<ItemPackage> more = ProfileManager::Instance()->DailyQuestManager()->ClaimDailyQuest(*m_DailyQuest);
  GiveReward(reward, PACK_SOURCE::DAILY_MISSION, m_Reward->Position());
  ShowQuest(*m_DailyQuest);
  EventManager::TriggerEvent("OnCheckDailyQuestProgress");
  if (!more.empty()) ShowReceived(more);
}

void UIDailyQuest::OnWatch() {
  AdsManager::Instance()->ShowRewardVideo([self = Ref<UIDailyQuest>(this), quest = m_DailyQuest] {
    AnalyticsManager::LogWatchVideo(VideoRewardType::DAILY_QUEST, Profile().GetLevelPass(),
                                    Profile().GetLoyaltyPoint());
    quest->onNotify(MissionTargetID::WATCH_VIDEO, "1");
    if (self) self->Setup(quest);
  });
}

void AchievementItem::SetAchievement(std::shared_ptr<Achievement> achievement) {
  _myAchievement = std::move(achievement);
  const bool isOver = _myAchievement->IsCompletedAll();
  Show(_myAchievement->GetTitle(), _myAchievement->getProgress(), isOver ? "MAX" : _myAchievement->getProgressString(),
       isOver ? 2 : _myAchievement->IsGoodToClaim());
  m_Reward->Setup({_myAchievement->rewardType, _myAchievement->reward});
}

void AchievementItem::OnClaim() {
  if (!_myAchievement->IsGoodToClaim()) return;
  const ItemPackage reward(_myAchievement->rewardType, _myAchievement->reward);
  _myAchievement->Claim();
  ProfileManager& service = *ProfileManager::Instance();
  if (reward.item == Item::GOLD) service.AddGold(reward.amount, CURRENCY_CHANNEL::ACHIEVEMENT, true);
  if (reward.item == Item::GEM) service.AddGem(reward.amount, CURRENCY_CHANNEL::ACHIEVEMENT, true);
  Profile().SaveDataToLocal(false);
  FlyReward(reward, m_Reward->Position());
  AnalyticsManager::LogUnlockAchievement(_myAchievement->id);
  SetAchievement(_myAchievement);
}

void PopupQuest::Created() {
  MainPopup::Created();
  EventManager::StartListening("OnCheckDailyQuestProgress", this, &PopupQuest::UpdateQuestProgress);
  Tick(m_TextRemainingTimeToReset, [] { return GameText(226) + " " + Profile().GetRemainingTimeToResetDailyQuest(); });
}

void PopupQuest::Setup(int state) { state == 2 ? OnOpenAchievement() : OnOpenDailyQuest(); }

void PopupQuest::OnOpenDailyQuest() {
  m_Tabs->Choose(0);
  QuestList rows = ProfileManager::Instance()->DailyQuestManager()->GetCurrentDailyQuests();
  const bool hasAll = rows.size() == DailyQuestManager::kMost;
  std::erase_if(rows, [](const auto& quest) { return quest->GetStatus() == 2; });
  m_UIFullQuest->SetActive(rows.empty());
  if (!hasAll) rows.push_back(nullptr);
  FillList(m_UIDailyQuests, m_UIDailyQuestPrefab, rows.size(),
           [&rows](UIDailyQuest& row, int i) { row.Setup(rows[size_t(i)]); });
  UpdateQuestProgress();
  PopRows(m_PanelContent);
}

void PopupQuest::OnOpenAchievement() {
  m_Tabs->Choose(1);
  auto achievements = ProfileManager::Instance()->AchievementManager()->GetAchievements();
  std::ranges::stable_sort(achievements, {}, [](const auto& achievement) {
    return achievement->IsCompletedAll() ? 2 : achievement->IsGoodToClaim() ? 0 : 1;
  });
  FillList(m_Achievements, m_AchievementPrefab, achievements.size(),
           [&achievements](AchievementItem& row, int i) { row.SetAchievement(achievements[size_t(i)]); });
  PopRows(m_AchievementGroup);
}

// The milestones stand on the bar after 4, 9 and 10 quests.
void PopupQuest::UpdateQuestProgress() {
  constexpr double kSteps[] = {0, 0.0625, 0.125, 0.1875, 0.25, 0.315, 0.38, 0.445, 0.51, 0.575, 1};
  constexpr int kMilestones[] = {4, 9, 10};
  const int claimed = std::min(ProfileManager::Instance()->DailyQuestManager()->GetTotalCompletedQuest(), 10);
  m_QuestProgress->SetProgress(kSteps[claimed]);
  for (size_t i = 0; i < std::min(m_CompletedMarks.size(), std::size(kMilestones)); ++i)
    m_CompletedMarks[i]->SetActive(claimed >= kMilestones[i]);
}

void PopupQuest::EachFrame() {
  const bool isNewDay = Profile().IsGoodToResetDailyQuest();
  ShowNotifyAchievement(ProfileManager::Instance()->AchievementManager()->AnyToClaim());
  if (!isNewDay) return;
  ProfileManager::Instance()->DailyQuestManager()->JudgeDailyQuest();
  OnOpenDailyQuest();
}

void PopupQuest::OnClose() {
  EventManager::TriggerEvent("OnUpdateAchievementHelper");
  MainPopup::OnClose();
  GUIManager::Instance()->RemoveMainPopups();
}
