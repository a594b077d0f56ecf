/*
 * Runs a popup with two tabs, daily quests and achievements. Opening a tab gets the list from its
 * manager, filters or sorts a copy and fills the rows; a claim pays out and sets the same row up
 * again. A daily claim also raises "OnCheckDailyQuestProgress", which moves the milestone bar, and
 * "UpdateDailyQuest" rebuilds the daily tab while the popup is active.
 */
#include "quests/PopupQuest.h"

#include "core/EventManager.h"
#include "data/ItemPackage.h"
#include "engine/Register.h"
#include "events/GameEventManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "quests/AchievementManager.h"
#include "quests/DailyQuestManager.h"
#include "shop/AdsManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"

REGISTER(PopupQuest)
REGISTER(UIDailyQuest)
REGISTER(AchievementItem)

void UIDailyQuest::Setup(std::shared_ptr<BaseQuest> quest) {
  // A null quest stands for a locked row. The pointer is tested first, since a locked row has no
  // status to ask for; status 2 means that the quest is over.
  const bool isLocked = !quest, isOpen = quest && quest->GetStatus() != 2;
  m_PanelLock->SetActive(isLocked);
  m_Reward->SetActive(!isLocked);
  m_UIProgressBar->SetActive(!isLocked);
  m_GoldenTicketReward->SetActive(isOpen && Tutorials().IsGoodToUnlockDroneSystem());
  m_CoopTicket->SetActive(isOpen && quest->bonusReward && Tutorials().IsGoodToUnlockCoopMode());
  m_ImagePremiumIcon->SetActive(isOpen && quest->GetBonusPercent() > 0);
  // The pointer is moved away only here, after the last look at it. What follows is for locked
  // rows and blanks out what an earlier quest may have left in the row.
  if (!isLocked) return ShowQuest(std::move(quest));
  Show("", 0, "", 0);
  m_ImageRequiredItem->SetActive(false);
}

void UIDailyQuest::OnClaim() {
  if (m_Quest->GetStatus() != 1) return;
  // Read before the claim, which works on the quest itself.
  const ItemPackage reward(m_Quest->rewards->item, m_Quest->GetRewardAmount());
  const std::vector<ItemPackage> more = ProfileManager::Instance()->DailyQuestManager()->ClaimDailyQuest(*m_Quest);
  GiveReward(reward, PACK_SOURCE::DAILY_MISSION, m_Reward->Position());
  Setup(m_Quest);
  EventManager::TriggerEvent("OnCheckDailyQuestProgress");
  if (!more.empty()) ShowReceived(more);
}

void UIDailyQuest::OnWatch() {
  AdsManager::Instance()->ShowRewardVideo(VideoRewardType::DAILY_QUEST,
                                          [self = Ref<UIDailyQuest>(this), quest = m_Quest] {
                                            // The view goes straight to this quest, so it isn't
                                            // counted for others that ask for videos.
                                            quest->onNotify(MissionTargetID::WATCH_VIDEO, "1");
                                            if (self) self->Setup(quest);
                                          });
}

void AchievementItem::SetAchievement(std::shared_ptr<Achievement> achievement) {
  _myAchievement = std::move(achievement);
  const bool isOver = _myAchievement->IsCompletedAll();
  // The last argument is the row's state: 2 when all steps are over, otherwise 1 or 0 from whether
  // it can be claimed.
  Show(_myAchievement->GetTitle(), _myAchievement->getProgress(), isOver ? "MAX" : _myAchievement->getProgressString(),
       isOver ? 2 : _myAchievement->IsGoodToClaim());
  m_Reward->Setup({_myAchievement->rewardType, _myAchievement->reward});
}

void AchievementItem::OnClaim() {
  if (!_myAchievement->IsGoodToClaim()) return;
  // Copied before Claim, so that what is paid and shown is the step just finished, whatever the
  // achievement holds afterwards.
  const ItemPackage reward(_myAchievement->rewardType, _myAchievement->reward);
  _myAchievement->Claim();
  ProfileManager& service = *ProfileManager::Instance();
  if (reward.item == Item::GOLD) service.AddGold(reward.amount, CURRENCY_CHANNEL::ACHIEVEMENT, true);
  if (reward.item == Item::GEM) service.AddGem(reward.amount, CURRENCY_CHANNEL::ACHIEVEMENT, true);
  Profile().SaveDataToLocal(false);
  FlyReward(reward, m_Reward->Position());
  AnalyticsManager::LogUnlockAchievement(_myAchievement->id);
  SetAchievement(_myAchievement);
  Start(FillProgress());
}

void PopupQuest::Created() {
  MainPopup::Created();
  EventManager::StartListening("OnCheckDailyQuestProgress", this, &PopupQuest::UpdateQuestProgress);
  EventManager::StartListening("UpdateDailyQuest", this, &PopupQuest::ShowNewDay);
  Tick(m_TextRemainingTimeToReset, [] { return GameText(226) + " " + Profile().GetRemainingTimeToResetDailyQuest(); });
}

// State 2 opens the achievements; any other value opens the daily quests.
void PopupQuest::Setup(int state) { state == 2 ? OnOpenAchievement() : OnOpenDailyQuest(); }

void PopupQuest::OnOpenDailyQuest() {
  m_Tabs->Choose(0);
  QuestList rows = ProfileManager::Instance()->DailyQuestManager()->GetDailyQuests();
  // Counted before finished quests are taken out. They still count towards kMost, so finishing
  // some of a full set doesn't bring up a locked row.
  const bool hasAll = rows.size() == DailyQuestManager::kMost;
  std::erase_if(rows, [](const auto& quest) { return quest->GetStatus() == 2; });
  // Asked before the null row is added, which would make the list look filled.
  m_UIFullQuest->SetActive(rows.empty());
  // The null entry becomes one locked row at the end of the list.
  if (!hasAll) rows.push_back(nullptr);
  FillList(m_UIDailyQuests, m_UIDailyQuestPrefab, rows.size(),
           [&rows](UIDailyQuest& row, int i) { row.Setup(rows[size_t(i)]); });
  UpdateQuestProgress();
  for (const Ref<Object>& reward : m_LostRingRewards)
    reward->SetActive(GameEventManager::Instance()->IsInLostRingEvent());
  PopRows(m_PanelContent);
}

void PopupQuest::OnOpenAchievement() {
  m_Tabs->Choose(1);
  auto achievements = ProfileManager::Instance()->AchievementManager()->GetAchievements();
  // The newest that wait to be claimed, those in progress, and what is over.
  std::ranges::sort(achievements, {}, [](const auto& achievement) {
    // Pairs compare by group first and then by id. The minus turns the order round: claimable ids
    // 3 and 7 become (0, -3) and (0, -7), so 7 comes first.
    if (achievement->IsGoodToClaim()) return std::pair(0, -achievement->id);
    return std::pair(achievement->IsCompletedAll() ? 2 : 1, achievement->id);
  });
  FillList(m_Achievements, m_AchievementPrefab, achievements.size(),
           [&achievements](AchievementItem& row, int i) { row.SetAchievement(achievements[size_t(i)]); });
  PopRows(m_AchievementGroup);
}

// The milestones stand on the bar after 4, 9 and 10 quests.
void PopupQuest::UpdateQuestProgress() {
  // One entry for each count from 0 to 10, unevenly spaced to fit the marks: 4 quests reach 0.25,
  // 9 reach 0.575 and 10 fill the bar. The cap below keeps the index inside the table.
  constexpr double kSteps[] = {0, 0.0625, 0.125, 0.1875, 0.25, 0.315, 0.38, 0.445, 0.51, 0.575, 1};
  constexpr int kMilestones[] = {4, 9, 10};
  const int claimed = std::min(ProfileManager::Instance()->DailyQuestManager()->GetTotalCompletedQuest(), 10);
  m_QuestProgress->SetProgress(kSteps[claimed]);
  // The smaller size allows for a layout with fewer marks than milestones.
  for (size_t i = 0; i < std::min(m_CompletedMarks.size(), std::size(kMilestones)); ++i)
    m_CompletedMarks[i]->SetActive(claimed >= kMilestones[i]);
}

void PopupQuest::EachFrame() {
  // Checked each frame, so a reset that falls due while the popup is open doesn't wait for it to
  // be opened again.
  if (Profile().IsGoodToResetDailyQuest()) ProfileManager::Instance()->DailyQuestManager()->JudgeDailyQuest();
  ShowNotifyAchievement(ProfileManager::Instance()->AchievementManager()->AnyToClaim());
}

void PopupQuest::ResetDailyQuest() { Profile().ForceResetAllFeature(); }

void PopupQuest::ShowNewDay() {
  // An inactive popup is left alone, as opening the daily tab gets the list anew. An active one is
  // brought back to that tab, even from the achievements.
  if (GetObject()->IsActive()) OnOpenDailyQuest();
}

void PopupQuest::OnClose() {
  EventManager::TriggerEvent("OnUpdateAchievementHelper");
  MainPopup::OnClose();
  GUIManager::Instance()->RemoveMainPopups();
}
