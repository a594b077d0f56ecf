/*
 * Fills a quest's widgets from the state of the quest. ShowQuest keeps the quest and lets Show set
 * what every row has, then adds the reward, the buttons and the booster's picture. OnGo acts on
 * the kept quest, so ShowQuest has to come before it. FillProgress replays the bar from empty to
 * the value it already has.
 */
#include "quests/QuestRow.h"

#include "core/SpriteManager.h"
#include "data/ItemPackage.h"
#include "engine/Register.h"
#include "profile/PlayMode.h"
#include "profile/Quest.h"

REGISTER(QuestRow)

namespace {

// What a quest wants to be used.
Picture BoosterOf(const BaseQuest& quest) {
  const int type = quest.subParameters.empty() ? 0 : quest.subParameters.front();
  // The first sub-parameter counts on from BOOSTER_B: 0, or none at all, is BOOSTER_B itself.
  if (quest.id == Quest_UseBooster) return SpriteManager::GetItemSprite(static_cast<Item>(int(Item::BOOSTER_B) + type));
  if (quest.id != Quest_UseSuperBooster) return {};
  return SpriteManager::GetItemSprite(type == int(SuperPreBoosterType::SUPER_BOOM) ? Item::SUPER_BOOM
                                                                                   : Item::SUPER_SHIELD);
}

}

void QuestRow::Show(const std::string& description, double progress, const std::string& progressText, int status) {
  m_TextDescription->Set(description);
  m_UIProgressBar->SetProgress(progress);
  m_UIProgressBar->SetTextProgress(progressText);
  m_ButtonClaim->SetActive(status == 1);
  // ShowQuest turns these two on again after its call of Show, so its own settings must stay
  // behind that call.
  m_ButtonWatch->SetActive(false);
  m_ButtonGo->SetActive(false);
  m_CompletedTick->SetActive(status == 2);
}

void QuestRow::ShowQuest(std::shared_ptr<BaseQuest> shown) {
  m_Quest = std::move(shown);
  const BaseQuest& quest = *m_Quest;
  const bool isOpen = quest.GetStatus() == 0;
  Show(quest.GetDescription(), quest.GetProgress(), quest.GetProgressString(), quest.GetStatus());
  ItemPackage reward(quest.rewards->item, quest.GetRewardAmount());
  reward.id2 = quest.rewards->id2;
  m_Reward->Setup(reward);
  m_ButtonGo->SetActive(isOpen && quest.CanGo());
  m_ButtonWatch->SetActive(isOpen && quest.targetID == MissionTargetID::WATCH_VIDEO);
  const Picture booster = BoosterOf(quest);
  m_ImageRequiredItem->SetActive(booster && isOpen);
  m_ImageRequiredItem->SetPicture(booster);
}

Routine QuestRow::FillProgress() {
  const double goal = m_UIProgressBar->m_CurrentProgress;
  const bool isClaimable = m_ButtonClaim->GetObject()->IsSelfActive();
  m_ButtonClaim->SetActive(false);
  // A goal of 0.2 shows 0, 0.07 and 0.14, a frame each, before the exact goal is set below. A goal
  // of 0 skips the loop.
  for (double full = 0; full < goal; full += 0.07) {
    m_UIProgressBar->SetProgress(full);
    co_await NextFrame();
  }
  m_UIProgressBar->SetProgress(goal);
  m_ButtonClaim->SetActive(isClaimable);
}

void QuestRow::OnGo() { m_Quest->Go(); }
