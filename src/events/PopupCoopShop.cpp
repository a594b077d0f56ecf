/*
 * Adds the cooperative stages to the common event screen: its own shop, how often each stage was
 * passed, and the invitations that the hub has gathered.
 */
#include "events/PopupCoopShop.h"

#include "engine/Register.h"
#include "events/EventShop.h"
#include "events/GameEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"
#include "social/UIItemMessage.h"

REGISTER(PopupCoopShop)

std::shared_ptr<EventShop> PopupCoopShop::GetShop() const {
  // Each call builds and sets up a new shop, so callers don't share one.
  auto shop = std::make_shared<EventShop>(GAME_EVENT_TYPE::COOP);
  shop->Setup();
  return shop;
}

void PopupCoopShop::Setup() {
  EventHub::Setup();
  const PlayerProgress& profile = MyProgress();
  const int passed[] = {profile.Stage1_coop_pass, profile.Stage2_coop_pass, profile.Stage3_coop_pass};
  // Stops at the shorter side, so a layout with fewer labels than stages still works.
  for (size_t i = 0; i < std::min(m_StageCounts.size(), std::size(passed)); ++i)
    m_StageCounts[i]->Set(std::to_string(passed[i]));
  // Cleared first, or a repeated Setup would list the invitations twice.
  m_Invites->Clear();
  for (const PlayerMessageData& message : Hub().listInviteBoss) m_Invites->Add(message);
}
