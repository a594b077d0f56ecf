/*
 * Lists five rewards earned by watching videos. The popup pairs each quest with the type of video
 * to ask for; its row plays that video, counts the view on the quest and pays once the quest can
 * be claimed. After each step Show works out the row's state afresh from the quest, so the row
 * keeps no state of its own.
 */
#include "quests/PopupAdsManager.h"

#include "core/EventManager.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/AdsQuest.h"
#include "profile/PlayerQuests.h"
#include "profile/PlayerTimers.h"
#include "shop/AdsManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupAdsManager)
REGISTER(UIAdsQuest)

void UIAdsQuest::Setup(std::shared_ptr<AdsQuest> quest, VideoRewardType type) {
  m_AdsQuest = std::move(quest);
  m_AdsType = type;
  Tick(m_TextWaitingTime, [this] { return m_AdsQuest->GetRemainingTime(); });
  Show();
}

void UIAdsQuest::Show() {
  const AdsQuest& quest = *m_AdsQuest;
  // Claimable wins over limited: with the limit reached, a reward that is still waiting can be
  // collected before the row is over.
  const bool isClaimable = quest.IsGoodToClaim(), isOver = !isClaimable && quest.IsLimited();
  QuestRow::Show(GameText(386), quest.GetProgress(), quest.GetProgressString(), isClaimable ? 1 : isOver ? 2 : 0);
  m_Reward->Setup(*quest.GetRewards());
  // A bar says something only when more than one video is needed.
  m_UIProgressBar->SetActive(quest.GetGoal() > 1 && !isOver);
  m_TextLimit->SetActive(!quest.IsUnlimited());
  m_TextLimit->Set(GameText(1352) + quest.GetLimitProgress());
  const bool isOpen = !isClaimable && !isOver;
  m_ButtonWatch->SetActive(isOpen && !quest.IsWaiting());
  m_TextWaitingTime->SetActive(isOpen && quest.IsWaiting());
}

void UIAdsQuest::OnWatch() {
  // The quest is held by its own shared pointer, so the view counts even if the row has gone or
  // been set up with another quest.
  AdsManager::Instance()->ShowRewardVideo(m_AdsType, [self = Ref<UIAdsQuest>(this), quest = m_AdsQuest] {
    quest->Collect();
    quest->Consume();
    if (self) self->Show();
  });
}

void UIAdsQuest::OnClaim() {
  if (!m_AdsQuest->IsGoodToClaim()) return;
  m_AdsQuest->Claim();
  GiveReward(*m_AdsQuest->GetRewards(), PACK_SOURCE::IAP_PACKAGE, m_ButtonClaim->Position());
  Show();
}

void PopupAdsManager::Created() {
  UICanvas::Created();
  EventManager::StartListening("UAds", this, &PopupAdsManager::Setup); // one can be watched again
  Tick(m_TextResetTime, [] { return GameText(226) + " " + MyTimers().GetDayResetTime(); });
}

void PopupAdsManager::Setup() {
  const PlayerQuests& profile = MyQuests();
  const std::pair<std::shared_ptr<AdsQuest>, VideoRewardType> quests[] = {
      {profile.aqg, VideoRewardType::ADS_QUEST_GEM},
      {profile.aqn, VideoRewardType::ADS_QUEST_NORMALBOX},
      {profile.aqe, VideoRewardType::ADS_QUEST_EPIC},
      {profile.aqs, VideoRewardType::ADS_QUEST_SPIN},
      {profile.aqgt, VideoRewardType::ADS_QUEST_GOLDEN_TICKET}};
  // The lambda refers to a local array, so the rows have to be filled before Setup returns.
  FillList(m_UIAdsQuests, m_UIAdsQuestPrefab, std::size(quests),
           [&quests](UIAdsQuest& row, int i) { row.Setup(quests[i].first, quests[i].second); });
}
