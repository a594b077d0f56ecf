#include "events/PopupAlienMenu.h"

#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Register.h"
#include "events/WeeklyEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupAlienMenu)

void PopupAlienMenu::Setup() {
  const PlayerProfile& profile = Profile();
  const BigNumber points = profile.GetCurrentWeekEventIten();
  const bool isClaimed = profile.GetCurrentWeekClaimStatus();
  m_Progress->SetProgress(points.ToDouble() / GameData::weeklyTargetPoint);
  m_Progress->SetTextProgress(points.ToString2() + "/" + std::to_string(GameData::weeklyTargetPoint));
  m_ButtonClaim->IsInteractable = !isClaimed && profile.IsCurrentWeeklyEventQuestComplete();
  m_ClaimText->Set(GameText(isClaimed ? 186 : 150));
  Tick(m_TextTimeEnd, WeeklyEventManager::GetCountdown);
}

void PopupAlienMenu::OnClaim() {
  constexpr int kPoints = 200;
  PlayerProfile& profile = Profile();
  if (profile.GetCurrentWeekClaimStatus() || !profile.IsCurrentWeeklyEventQuestComplete()) return;
  profile.SetCurrentWeekClaimedStatus();
  GiveReward({Item::ALIEN_COIN, kPoints}, PACK_SOURCE::WEEKLY_EVENT, m_ButtonClaim->Position());
  AnalyticsManager::LogAlienClaimWeeklyReward();
  Setup();
}

void PopupAlienMenu::OnPlay() {
  GUIManager& root = *GUIManager::Instance();
  if (!WeeklyEventManager::IsInAlienModeEvent()) return root.ShowErrorMessage(GameText(202), GameText(201));
  if (!Scene::Exists("AlienMenu")) return ShowComingSoon();
  Profile().SetPlayMode(PlayMode::PM_ALIEN);
  Hub().ChangeScene("AlienMenu", [] { GUIManager::Instance()->ShowUIPanel(UIID::PANEL_ALIEN_MODE); });
}

void PopupAlienMenu::OnOpenShop() { OpenPopup(UIID::POPUP_ALIEN_MODE_SHOP); }
void PopupAlienMenu::OnOpenRank() { OpenPopup(UIID::POPUP_ALIEN_RANKING); }
