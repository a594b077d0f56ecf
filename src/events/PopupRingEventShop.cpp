/*
 * Lets the player pick a Lost Ring boss, fight it for a ticket and collect its reward. Everything
 * on the screen is drawn by OnSelectBoss from the stored progress of each boss, so a change of
 * progress shows only once it runs again. Bosses count from 0 here and from 1 in the player's
 * record and the catalogue.
 */
#include "events/PopupRingEventShop.h"

#include "data/GameData.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProgress.h"
#include "profile/PlayerWallet.h"
#include "profile/ProfileManager.h"
#include "shop/EventPacks.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

REGISTER(PopupRingEventShop)

namespace {

enum Progress { OPEN, DEFEATED, PAID };

int ProgressOf(int boss) { return At(MyProgress().GetLostRingBossProcess(), size_t(boss)); }

// The first boss is open from the start, and the short circuit keeps index -1 from being read. A
// later one opens as soon as the boss before it is DEFEATED, even if that reward still waits.
bool IsReached(int boss) { return boss == 0 || ProgressOf(boss - 1) != OPEN; }

}

void PopupRingEventShop::Setup() {
  EventHub::Setup();
  OnSelectBoss(MyProgress().GetSelectedLostRingBoss() - 1);
}

void PopupRingEventShop::OnSelectBoss(int boss) {
  const auto& bosses = m_Bosses->GetObject()->Children();
  // Setup passes the stored number less one, so a stored 0 arrives as -1 and becomes the first
  // boss.
  boss = std::clamp(boss, 0, int(bosses.size()) - 1);
  MyProgress().SetSelectedLostRing(boss + 1);
  m_Bosses->Choose(boss);
  for (int i = 0; i < int(bosses.size()); ++i) {
    Need(*bosses[size_t(i)], "Lock").SetActive(!IsReached(i));
    Need(*bosses[size_t(i)], "Defeated").SetActive(ProgressOf(i) != OPEN);
    Need(*bosses[size_t(i)], "Notice").SetActive(ProgressOf(i) == DEFEATED);
  }
  const int progress = ProgressOf(boss);
  m_PanelLock->SetActive(!IsReached(boss));
  // A reward that waits hides the fight until it is claimed. A PAID boss can be fought again.
  m_ButtonFight->SetActive(IsReached(boss) && progress != DEFEATED);
  m_ButtonClaim->SetActive(progress == DEFEATED);
  const EventBossReward* table = Catalogue().GetEventLostRingBossReward(boss + 1);
  const ItemPackageList rewards = table ? table->GetRewards() : ItemPackageList();
  FillList(m_Rewards, m_RewardSample, rewards.size(), [&](UIItemPack& tile, int i) {
    tile.Setup(*rewards[size_t(i)], "x");
    tile.SetTicked(progress == PAID);
  });
}

void PopupRingEventShop::OnFight() {
  if (!MyWallet().IsEnoughtLostRingDuelTicket(1))
    return GUIManager::Instance()->ShowErrorMessage(GameText(83), GameText(190));
  StartFight(PlayMode::PM_EVENT_LOST_RING);
}

std::vector<ItemPackage> PopupRingEventShop::Claim(int boss) {
  std::vector<ItemPackage> rewards;
  // An OPEN or PAID boss gives an empty list, which OnClaim takes as nothing to show.
  if (ProgressOf(boss) != DEFEATED) return rewards;
  MyProgress().ClaimLostRingRewards(boss + 1);
  for (const auto& reward : Catalogue().GetEventLostRingBossReward(boss + 1)->GetRewards()) {
    ProfileManager::Instance()->ProcessItemPack(*reward, PACK_SOURCE::EVENT, true);
    rewards.push_back(*reward);
  }
  return rewards;
}

void PopupRingEventShop::OnClaim() {
  const int boss = m_Bosses->Chosen;
  const std::vector<ItemPackage> rewards = Claim(boss);
  // Draws the boss again from its new progress, before the received items appear.
  OnSelectBoss(boss);
  if (!rewards.empty()) ShowReceived(rewards);
}

void PopupRingEventShop::OnBuyTickets() {
  GUIManager& root = *GUIManager::Instance();
  auto* packs = root.Get<PopupEventIAPShop>(UIID::POPUP_EVENT_IAP);
  if (!packs) return;
  packs->SetupLostRingTickets();
  root.ShowUIPopup(packs, false);
}
