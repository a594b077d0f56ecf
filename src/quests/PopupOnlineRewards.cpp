/*
 * Lists rewards for time spent online and pays each one once its time is reached. Setup gives each
 * row a package and an id; UpdateStatus then compares the online time with the goal, both on
 * "OnlineTimeGoal" and after a claim.
 */
#include "quests/PopupOnlineRewards.h"

#include "core/EventManager.h"
#include "core/Utilss.h"
#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerTimers.h"
#include "shop/PackRecords.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupOnlineRewards)
REGISTER(UIOnlineReward)

void UIOnlineReward::Created() { EventManager::StartListening("OnlineTimeGoal", this, &UIOnlineReward::UpdateStatus); }

void UIOnlineReward::Setup(const OnlinePackage& package, int id) {
  m_Package = &package;
  m_ID = id;
  m_LabelTime->Set(Utilss::GetTimeStringFromSecond(package.requiredTime));
  m_Reward->Setup(*package.item);
  UpdateStatus();
}

void UIOnlineReward::UpdateStatus() {
  // The event can arrive before Setup has given the row its package.
  if (!m_Package) return;
  const bool isClaimed = MyTimers().IsClaimedOnlineRewards(m_ID);
  m_ImageClaimed->SetActive(isClaimed);
  m_ButtonClaim->SetActive(!isClaimed);
  m_ButtonClaim->IsInteractable = MyTimers().GetCurrentOnlineTime() >= m_Package->requiredTime;
}

void UIOnlineReward::OnClaim() {
  const bool isReached = MyTimers().GetCurrentOnlineTime() >= m_Package->requiredTime; // midnight may have passed
  // A refused claim redraws the row, so the button shows the true state again.
  if (!isReached || MyTimers().IsClaimedOnlineRewards(m_ID)) return UpdateStatus();
  // Marked before the reward is given, so another call finds it claimed.
  MyTimers().ClaimOnlineReward(m_ID);
  GiveReward(*m_Package->item, PACK_SOURCE::ONLINE, m_ButtonClaim->Position());
  UpdateStatus();
}

void PopupOnlineRewards::Setup() {
  const auto& goals = Catalogue().GetOnlinePackages();
  // Ids count from 1 while the list counts from 0: goals[0] gets id 1.
  FillList(m_UIOnlineRewards, m_UIOnlineRewardPrefab, goals.size(),
           [&goals](UIOnlineReward& row, int i) { row.Setup(*goals[size_t(i)], i + 1); });
  Tick(m_LabelCurrentTime, [] { return Utilss::GetTextCoolDown2(MyTimers().GetCurrentOnlineTime()); });
  PopRows(m_PanelReward);
}
