/*
 * Shows the main quests as rows in a drawer and settles them, either by a claim or for gems. Both
 * ways end in Finish, which gets a successor from the quest manager, gives the reward and sets the
 * same row up with the new quest. The panel fills its rows again whenever "UpdateMainQuestContent"
 * is raised, and may then open by itself if something can be claimed.
 */
#include "quests/PanelMainQuest.h"

#include "core/EventManager.h"
#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "quests/MainQuestManager.h"
#include "shop/AdsManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"

REGISTER(PanelMainQuest)
REGISTER(UIMainQuest)

void UIMainQuest::Setup(std::shared_ptr<BaseQuest> quest) {
  ShowQuest(std::move(quest));
  m_ButtonGo->SetActive(false);
  // The way out for gems is offered while the quest is unfinished and allows it, but not for a
  // quest that asks for a video.
  m_ButtonFinish->SetActive(!m_Quest->IsCompleted() && m_Quest->isSkip == 1 && m_Quest->id != Quest_WatchVideo);
  m_ButtonFinish->Show({Item::GEM, GameData::GetSkipQuestPrice(m_Quest->level)});
  UpdateGoldenTicketStatus();
}

void UIMainQuest::UpdateGoldenTicketStatus() {
  m_GoldenTicket->SetActive(Profile().IsGoodToCollectTicketFromQuest() && Tutorials().IsGoodToUnlockDroneSystem());
}

void UIMainQuest::OnClaim() {
  if (!m_Quest->IsCompleted()) return;
  m_Quest->Claim();
  Finish(true);
}

void UIMainQuest::OnFinishQuest() {
  // The price comes from the same level as the one on the button, and nothing is finished unless
  // Pay succeeds.
  if (Pay({Item::GEM, GameData::GetSkipQuestPrice(m_Quest->level)}, CONSUME_CHANNEL::FINISH_QUEST))
    Finish(Tutorials().IsGoodToUnlockDroneSystem());
}

void UIMainQuest::Finish(bool hasTicket) {
  // Taken before Setup below, which replaces m_Quest with the successor.
  const ItemPackage reward(m_Quest->rewards->item, m_Quest->GetRewardAmount());
  const std::shared_ptr<BaseQuest> next = ProfileManager::Instance()->MainQuestManager()->ClaimMainQuest(m_Quest);
  if (hasTicket) Profile().AddGoldenTicketFromMainQuest(1);
  GiveReward(reward, PACK_SOURCE::MAIN_QUEST, m_Reward->Position());
  Setup(next);
  GetObject()->SetLocalScale(0);
  ScaleTo(GetObject(), {1, 1}, 0.3).With(Ease::BACK).Real();
}

void UIMainQuest::OnWatch() {
  // The callback holds nothing of this row, so the view is still reported if the row is gone when
  // the video ends.
  AdsManager::Instance()->ShowRewardVideo(VideoRewardType::GEM_MQ, [] {
    ProfileManager::Instance()->NotifOutsideQuest(MissionTargetID::WATCH_VIDEO, "1");
  });
}

void PanelMainQuest::Created() {
  Init(false);
  EventManager::StartListening("UpdateMainQuestContent", this, &PanelMainQuest::UpdateContent);
  EventManager::StartListening("UpdateGoldenTicketStatus", this, &PanelMainQuest::UpdateGoldenTickets);
  Tick(m_TextGoldenTicketCooldown, [] { return GameText(226) + " " + Profile().GetRemainingTimeToResetDailyQuest(); });
  Every(0, 1, [this] { m_Notification->SetActive(HasAnyToClaim()); });
}

bool PanelMainQuest::HasAnyToClaim() const {
  return std::ranges::any_of(Profile().GetMainQuests(), [](const auto& quest) { return quest->IsCompleted(); });
}

void PanelMainQuest::UpdateContent() {
  Setup();
  // The drawer comes by itself only if the panel is active, a quest is completed and the setting
  // is 1.
  if (!GetObject()->IsActive() || !HasAnyToClaim() || Settings::GetInt("PopupDroneFeature") != 1) return;
  After(0.2, [this] {
    // Asked after the delay and not before it, because the drawer or another popup may have opened
    // in the meantime.
    if (!m_IsOpen && !GUIManager::Instance()->GetCurrentPopup()) OnOpenMainQuest();
  });
}

void PanelMainQuest::Setup() {
  const QuestList& quests = Profile().GetMainQuests();
  // The smaller of the two sizes keeps the loop inside both lists when rows and quests differ in
  // number.
  for (size_t i = 0; i < std::min(m_UIMainQuests.size(), quests.size()); ++i) m_UIMainQuests[i]->Setup(quests[i]);
  m_PanelGoldenTicket->SetActive(Tutorials().IsGoodToUnlockDroneSystem());
  UpdateGoldenTickets();
}

void PanelMainQuest::UpdateGoldenTickets() {
  m_UIDailyGoldenTicketProgress->SetProgress(Profile().GetDailyGoldenTicketProgress());
  m_UIDailyGoldenTicketProgress->SetTextProgress(Profile().GetDailyGoldenTicketProgressString());
  for (const Ref<UIMainQuest>& row : m_UIMainQuests) row->UpdateGoldenTicketStatus();
}

void PanelMainQuest::OnOpenMainQuest() {
  // The rows are refreshed first, so the drawer slides in with current progress.
  Setup();
  m_MainQuestAnimator->SetTrigger("Show");
  m_IsOpen = true;
}

void PanelMainQuest::OnCloseMainQuest() {
  m_MainQuestAnimator->SetTrigger("Hide");
  m_IsOpen = false;
}
