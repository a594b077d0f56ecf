/*
 * Sends the player to the kinds of boss fights, or says why one is not available. Closing it puts
 * the play mode back to the campaign.
 */
#include "events/PopupBoss.h"

#include "engine/Register.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "game/Shortcuts.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProgress.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"

REGISTER(PopupBoss)

void PopupBoss::SelectChallengeBoss() { OpenPopup(UIID::POPUP_CHALLENGE_BOSS_MODE); }

void PopupBoss::SelectRandomPlayer() { GUIManager::Instance()->ShowErrorMessage(GameText(202), GameText(201)); }

void PopupBoss::SelectMultiPlayer() {
  // The tutorial's condition is tested before the login, so a player who meets neither is told
  // about the level first.
  if (!Tutorials().IsGoodToUnlockCoopMode()) return RefuseUntilLevel(50);
  if (!ProfileManager::Instance()->IsLoggedInFB())
    return GUIManager::Instance()->ShowErrorMessage(GameText(83), GameText(1366));
  OpenPopup(UIID::POPUP_COOP_SHOP);
}

void PopupBoss::SelectChallengeHalloweenBoss() {
  const Season* season = GameEventManager::Instance()->GetOpenSeason();
  // Null also stands for a season that the player isn't far enough for, so both cases get this
  // message.
  if (!season) return GUIManager::Instance()->ShowErrorMessage(GameText(83), GameText(384));
  season->OpenHub();
}

void PopupBoss::OnClose() {
  // Tested before the base class closes: a repeated call during closing leaves the play mode
  // alone.
  if (!IsClosing) MyProgress().SetPlayMode(PlayMode::PM_CAMPAIGN);
  UICanvas::OnClose();
}
