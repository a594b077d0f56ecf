/*
 * Shows the player's points for the week against the target and hands out two rewards: coins for
 * reaching the target, and a ranking prize kept in the online database. Setup redraws everything
 * and then looks for the prize, whose answer comes later through a callback. Both claims check
 * their conditions again when tapped, since the buttons only show the state of the last drawing.
 */
#include "events/PopupAlienMenu.h"

#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "events/WeeklyEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "online/DateTimeManager.h"
#include "online/FirebaseManager.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "profile/PlayerSeasons.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/menus/PopupGiftCode.h"

REGISTER(PopupAlienMenu)

namespace {

// The key of the prize in the database: one player in one week. PrizeMark adds the year and is
// what the profile remembers as taken.
std::string PrizeCode() { return Profile().m_FacebookID + "," + PlayerSeasons::GetWeekOfYearString(); }
// The same week comes again next year.
std::string PrizeMark() { return PrizeCode() + "," + std::to_string(DateTimeManager::Now().Year()); }

}

void PopupAlienMenu::Setup() {
  const PlayerProfile& profile = Profile();
  const BigNumber points = profile.Seasons().GetCurrentWeekEventIten();
  const bool isClaimed = profile.Seasons().GetCurrentWeekClaimStatus();
  m_Progress->SetProgress(points.ToDouble() / GameData::weeklyTargetPoint);
  m_Progress->SetTextProgress(points.ToString2() + "/" + std::to_string(GameData::weeklyTargetPoint));
  buttonClaim->IsInteractable = !isClaimed && profile.Seasons().IsCurrentWeeklyEventQuestComplete();
  ClaimText->Set(GameText(isClaimed ? 186 : 150));
  Tick(textTimeEnd, [] { return WeeklyEventManager::Instance()->eventAlienMode.GetCountdown(); });
  LookForPrize();
}

void PopupAlienMenu::LookForPrize() {
  // Hidden until the database confirms a prize, so no login, a prize already taken or an empty
  // answer all leave it hidden.
  ButtonClaimTop->SetActive(false);
  if (!ProfileManager::Instance()->IsLoggedInFB() || Profile().GiftCodeCheckExist(PrizeMark())) return;
  FirebaseManager::Instance()->GetDatabaseManager()->GetGiftDataUser<ItemGiftPackage>(
      PrizeCode(), [self = Ref<PopupAlienMenu>(this)](const ItemGiftPackage* prize) {
        // The popup may be gone by the time the answer comes, hence the test of self.
        if (self) self->ButtonClaimTop->SetActive(prize && !prize->listItem.empty());
      });
}

void PopupAlienMenu::OnClaimTop() {
  if (!ProfileManager::Instance()->IsLoggedInFB() || Profile().GiftCodeCheckExist(PrizeMark())) return;
  // Hidden before the request, so that a second tap can't ask again while the first is under way.
  ButtonClaimTop->SetActive(false);
  EventManager::TriggerEvent("ShowIAPLoading");
  const auto onTaken = [self = Ref<PopupAlienMenu>(this)](bool, const ItemGiftPackage* prize) {
    ItemPackageList items = prize ? PopupGiftCode::SoundItems(*prize) : ItemPackageList();
    // Nothing usable came: the loading screen goes, and a new look brings the button back if the
    // prize is still there.
    if (items.empty()) {
      Hub().CloseIAPLoading();
      if (self) self->LookForPrize();
      return;
    }
    // Granted even if the popup is gone by now; only closing it needs self.
    PopupGiftCode::Grant(PrizeMark(), std::move(items));
    AnalyticsManager::LogAlienClaimTopRankingReward();
    if (self) self->OnClose();
  };
  FirebaseManager::Instance()->GetDatabaseManager()->TakeGift(PrizeCode(), onTaken);
}

void PopupAlienMenu::OnClaim() {
  constexpr int kPoints = 200;
  PlayerProfile& profile = Profile();
  if (profile.Seasons().GetCurrentWeekClaimStatus() || !profile.Seasons().IsCurrentWeeklyEventQuestComplete()) return;
  // Marked as claimed before the coins are given, so that another call stops at the check above.
  profile.Seasons().SetCurrentWeekClaimedStatus();
  GiveReward({Item::ALIEN_COIN, kPoints}, PACK_SOURCE::WEEKLY_EVENT, buttonClaim->Position());
  AnalyticsManager::LogAlienClaimWeeklyReward();
  Setup();
}

void PopupAlienMenu::OnPlay() {
  // The popup can be opened outside the event, but its levels can't be played then.
  if (!WeeklyEventManager::Instance()->IsInAlienModeEvent())
    return GUIManager::Instance()->ShowErrorMessage(GameText(202), GameText(1980));
  Profile().SetPlayMode(PlayMode::PM_ALIEN);
  Hub().ChangeScene("AlienMenu", [] { GUIManager::Instance()->ShowUIPanel(UIID::PANEL_ALIEN_MODE); });
}

void PopupAlienMenu::OnOpenShop() { OpenPopup(UIID::POPUP_ALIEN_MODE_SHOP); }
void PopupAlienMenu::OnOpenRank() { OpenPopup(UIID::POPUP_ALIEN_RANKING); }
