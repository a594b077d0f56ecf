/*
 * Plays through the daily gift, the subscription's gems and the reward for time in the game, one
 * day after another. The fixture opens the menu, and Pass moves the clock from day to day.
 * Payments are compared both in the live profile and in the one read back from the saved file, so
 * a reward has to be on disk soon after its tap.
 */
#include <gtest/gtest.h>

#include "data/GameData.h"
#include "engine/Controls.h"
#include "game/GameManager.h"
#include "online/DateTimeManager.h"
#include "profile/RunningProfile.h"
#include "shop/PackRecords.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

namespace {

class GiftTest : public RunningProfile {
 protected:
  // Popups that came with the menu are closed, and a day passes before the test starts.
  GiftTest() {
    game.OpenMenu(23);
    GUIManager::Instance()->HideAllUIPopup();
    Pass(24);
  }
  // Setting the clock is not enough: the date manager has to load the time again, and the game
  // needs a moment to react.
  void Pass(double hours) {
    Clock::Set(Clock::Utc().AddHours(hours));
    DateTimeManager::Instance()->LoadTimeCurrent();
    game.Wait(0.1);
  }
  // What a player would have who starts the game again after it was killed now.
  std::shared_ptr<PlayerProfile> Saved() {
    return PlayerProfile::FromJsonString(Service().GetDataFromPath(ProfileManager::GetObfuscatePlayerFile()));
  }
};

TEST_F(GiftTest, EachDayHasOneGift) {
  PlayerProfile& profile = Profile();
  profile.m_DailyGiftIndex = 25;
  profile.pc = 2;
  // The index runs 25, 26, 27 and then 28 % 28 = 0. The counter pc starts at 2, so 300 more gems
  // come on the first two days and none on the last two.
  for (int day = 0; day < 4; ++day) { // over the calendar's end, and past the card's
    const int gems = profile.GetGem(), boxes = profile.GetTotalDeviceBox();
    const ItemPackage gift = *Catalogue().GetDailyGift()[size_t(25 + day) % 28]->items[0];
    OpenPopup(UIID::DAILY_GIFT);
    game.Wait(0.5);
    ASSERT_TRUE(game.Tap("ButtonClaim")) << day;
    game.Wait(0.5);
    // isGem is 1 or 0 and is used as a factor, so the gift's amount is expected either as gems or
    // as boxes.
    const int isGem = gift.item == Item::GEM, card = day < 2 ? 300 : 0;
    EXPECT_EQ(profile.GetGem(), gems + isGem * gift.GetAmount() + card) << day;
    EXPECT_EQ(profile.GetTotalDeviceBox(), boxes + (1 - isGem) * gift.GetAmount()) << day;
    EXPECT_EQ(profile.pc, std::max(1 - day, 0));
    EXPECT_EQ(Saved()->m_Diamond, profile.GetGem());
    EXPECT_EQ(Saved()->m_DailyGiftIndex, (26 + day) % 28);

    // A second claim on the same popup must add nothing; the saved gems are compared with the same
    // sum again below.
    FindScreen(UIID::DAILY_GIFT)->Call("OnClaim");
    EXPECT_TRUE(game.WaitFor([this] { return !game.IsOpen(UIID::DAILY_GIFT); }));
    OpenPopup(UIID::DAILY_GIFT);
    EXPECT_TRUE(game.Tap("ButtonLater"));
    EXPECT_EQ(Saved()->m_Diamond, gems + isGem * gift.GetAmount() + card) << day;
    Pass(24);
  }
}

TEST_F(GiftTest, TheSubscriptionsGemsComeInTheSameSave) {
  Profile().ActivePremiumSub1(true);
  Profile().m_DailyGiftIndex = 0;
  // The first day brings 150 gems from the gift and 300 from the subscription.
  for (const int gems : {150 + 300, 300}) { // the second day's gift is gold
    const int before = Profile().GetGem();
    OpenPopup(UIID::DAILY_GIFT);
    game.Wait(0.5);
    ASSERT_TRUE(game.Tap("ButtonClaim"));
    game.Wait(0.5); // the gift is still open
    EXPECT_EQ(Saved()->m_Diamond, before + gems);
    EXPECT_TRUE(game.WaitFor([] { return Harness::IsOpen(UIID::DAILY_BENEFIT); }));
    GUIManager::Instance()->HideAllUIPopup();
    // The benefit popup has been shown by now, and the sum must still be the one that was saved
    // earlier.
    EXPECT_EQ(Profile().GetGem(), before + gems);
    Pass(24);
  }
}

TEST_F(GiftTest, TimeInTheGamePaysOnceADay) {
  for (int day = 0; day < 2; ++day) {
    OpenPopup(UIID::ONLINE_REWARDS);
    game.Wait(1);
    const int tickets = Profile().GetRemainingSpinTime();
    game.Tap("ButtonClaim"); // too early
    // Ten minutes pass without the popup being opened again, and the button must then work. The
    // unchanged ticket count shows that the early tap paid nothing.
    game.Wait(600);          // with the popup open
    EXPECT_EQ(Profile().GetRemainingSpinTime(), tickets);
    ASSERT_TRUE(game.Tap("ButtonClaim"));
    game.Wait(0.5);
    EXPECT_EQ(Saved()->m_RemainingSpinTime, tickets + 1);
    // The list holds a single 1 on the second day too, so the claims of the day before are gone.
    EXPECT_EQ(Saved()->m_ClaimedOnlineReward, std::vector{1});
    GUIManager::Instance()->HideAllUIPopup();
    Pass(24);
  }
}

}
