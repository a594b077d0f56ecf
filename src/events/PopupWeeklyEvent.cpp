/*
 * Lets the player choose a Dark Rise level and enter it with a duel ticket, or watch a video for
 * one. Setup marks the tabs and selects the last open level, which goes to the hub for the fight
 * to come. Tickets and countdown are read anew in each frame, so no event is needed to refresh
 * them.
 */
#include "events/PopupWeeklyEvent.h"

#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "shop/AdsManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupWeeklyEvent)

void PopupWeeklyEvent::Setup() {
  EventHub::Setup();
  int level = 0, highest = 1;
  for (const Object* tab : m_BtnLevels->GetObject()->Children()) {
    // Levels count from 1: the call raises the number first, and the lines below use the raised
    // one.
    const bool isOpen = Profile().IsUnlockLevel_WeekyEvent(++level);
    if (isOpen) highest = level;
    Need(*tab, "Lock").SetActive(!isOpen);
    Need(*tab, "Defeated").SetActive(Profile().m_DarkRiseLevelPassed >= level);
  }
  OnSelectLevel(highest);
}

void PopupWeeklyEvent::OnSelectLevel(int level) {
  // A locked level leaves the earlier choice as it was.
  if (!Profile().IsUnlockLevel_WeekyEvent(level)) return;
  Hub().WEEKLY_EVENT_LEVEL_SELECTED = level;
  m_BtnLevels->Choose(level - 1);
  m_Drops->Show();
}

void PopupWeeklyEvent::EachFrame() {
  const PlayerProfile& profile = Profile();
  const bool isFree = profile.IsHasFreeWatchDuelTicket();
  m_ButtonFight->IsInteractable = profile.GetDuelTicket() > 0;
  m_BtnFreeTicket->SetActive(isFree);
  m_TxtRemainingTimeToNextFreeTicket->SetActive(!isFree);
  m_TxtRemainingTimeToNextFreeTicket->Set(profile.GetRemainingTimeToFreeWatchDuelTicket());
}

void PopupWeeklyEvent::OnFight() { StartFight(PlayMode::PM_EVENT_DARK_RISE); }

void PopupWeeklyEvent::OnWatchVideoToGetTicket() {
  AdsManager::Instance()->ShowRewardVideo([] {
    // Asked again because the callback runs later than the press: a free ticket gone by then
    // brings nothing.
    if (!Profile().IsHasFreeWatchDuelTicket()) return;
    Profile().ConsumeFreeWatchDuelTicket();
    Profile().AddDuelTicket(1);
  });
}
