#include "quests/PanelMainQuest.h"

#include "core/EventManager.h"
#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "quests/MainQuestManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"

REGISTER(PanelMainQuest)
REGISTER(UIMainQuest)

void UIMainQuest::Setup(std::shared_ptr<BaseQuest> quest) {
  m_MainQuest = std::move(quest);
  ShowQuest(*m_MainQuest);
  m_ButtonFinish->SetActive(!m_MainQuest->IsCompleted() && m_MainQuest->isSkip == 1);
  m_ButtonFinish->Show({Item::GEM, GameData::GetSkipQuestPrice(m_MainQuest->level)});
}

void UIMainQuest::OnClaim() {
  if (!m_MainQuest->IsCompleted()) return;
  m_MainQuest->Claim();
  Finish();
}

void UIMainQuest::OnFinishQuest() {
  if (Pay({Item::GEM, GameData::GetSkipQuestPrice(m_MainQuest->level)}, CONSUME_CHANNEL::FINISH_QUEST)) Finish();
}

void UIMainQuest::Finish() {
  const ItemPackage reward(m_MainQuest->rewards->item, m_MainQuest->GetRewardAmount());
  const std::shared_ptr<BaseQuest> next = ProfileManager::Instance()->MainQuestManager()->ClaimMainQuest(m_MainQuest);
  if (Profile().IsGoodToCollectTicketFromQuest()) Profile().AddGoldenTicketFromMainQuest(1);
  GiveReward(reward, PACK_SOURCE::MAIN_QUEST, m_Reward->Position());
  Setup(next);
  GetObject()->SetLocalScale(0);
  ScaleTo(GetObject(), {1, 1}, 0.3).With(Ease::BACK).Real();
}

void PanelMainQuest::Created() {
  Init(false);
  EventManager::StartListening("UpdateMainQuestContent", this, &PanelMainQuest::Setup);
  EventManager::StartListening("UpdateGoldenTicketStatus", this, &PanelMainQuest::UpdateGoldenTickets);
  Tick(m_TextGoldenTicketCooldown, [] { return GameText(226) + " " + Profile().GetRemainingTimeToResetDailyQuest(); });
  Every(0, 1, [this] {
    m_Notification->SetActive(std::ranges::any_of(Profile().GetMainQuests(), &BaseQuest::IsCompleted,
                                                  [](const auto& quest) -> const BaseQuest& { return *quest; }));
  });
}

void PanelMainQuest::Setup() {
  const QuestList& quests = Profile().GetMainQuests();
  for (size_t i = 0; i < std::min(m_UIMainQuests.size(), quests.size()); ++i) m_UIMainQuests[i]->Setup(quests[i]);
  m_PanelGoldenTicket->SetActive(Tutorials().IsGoodToUnlockDroneSystem());
  UpdateGoldenTickets();
}

void PanelMainQuest::UpdateGoldenTickets() {
  m_UIDailyGoldenTicketProgress->SetProgress(Profile().GetDailyGoldenTicketProgress());
  m_UIDailyGoldenTicketProgress->SetTextProgress(Profile().GetDailyGoldenTicketProgressString());
}

void PanelMainQuest::OnOpenMainQuest() {
  Setup();
  m_MainQuestAnimator->SetTrigger("Show");
}

void PanelMainQuest::OnCloseMainQuest() { m_MainQuestAnimator->SetTrigger("Hide"); }
