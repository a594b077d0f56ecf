/*
 * Shows what the Halloween boss drops and offers two ways into the same fight, by ticket or by
 * video. Setup fills the list and sets both buttons, and "UpdateEventItem" sets the buttons again.
 * The video's callback and the ticket button both end in StartFight with the same mode.
 */
#include "events/PopupHalloweenEvent.h"

#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayMode.h"
#include "profile/PlayerWallet.h"
#include "profile/ProfileManager.h"
#include "shop/AdsManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupHalloweenEvent)

void PopupHalloweenEvent::Created() {
  EventHub::Created();
  EventManager::StartListening("UpdateEventItem", this, &PopupHalloweenEvent::UpdateBossDuelButton);
}

void PopupHalloweenEvent::Setup() {
  EventHub::Setup();
  const auto drops = DropsOf(Catalogue().GetEventHalloweenBossReward());
  FillList(m_Drops, m_DropSample, drops.size(), [&drops](UIBossDrop& tile, int i) { tile.Setup(drops[size_t(i)]); });
  UpdateBossDuelButton();
}

void PopupHalloweenEvent::UpdateBossDuelButton() {
  // Without free duels this button disappears, while the ticket button stays in view and only
  // stops reacting.
  m_ButtonFreeBossDuel->SetActive(ProfileManager::Instance()->GetFreeBossDuelTime() > 0);
  m_ButtonBossDuel->IsInteractable = MyWallet().GetDuelTicket() > 0;
}

void PopupHalloweenEvent::OnTicketBossDuel() { StartFight(PlayMode::PM_EVENT_HALLOWEEN); }

// Who has watched and goes back once more still has his duel.
void PopupHalloweenEvent::OnFreeBossDuel() {
  if (ProfileManager::Instance()->IsFreeWatchDuelBoss) return StartFight(PlayMode::PM_EVENT_HALLOWEEN);
  // The flag is set before the fight starts, so that a later press goes past the video.
  AdsManager::Instance()->ShowRewardVideo([] {
    ProfileManager::Instance()->IsFreeWatchDuelBoss = true;
    StartFight(PlayMode::PM_EVENT_HALLOWEEN);
  });
}
