/*
 * Lives through weeks of mornings and checks that each brings its gifts, quests, rewards and
 * offers once. Wake moves the clock and brings the game to its menu, either through a new start or
 * by letting the running game notice the new time. The Take methods then claim everything of one
 * kind and tell how much came of it, mostly trying twice to catch double payments. The profile is
 * carried along from day to day, so what one morning uses up must be back on the next.
 */
#include <gtest/gtest.h>

#include <set>

#include "Harness.h"
#include "data/ItemPackage.h"
#include "engine/Files.h"
#include "engine/Time.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "events/WeeklyEventManager.h"
#include "game/Shortcuts.h"
#include "game/Start.h"
#include "online/DateTimeManager.h"
#include "profile/AdsQuest.h"
#include "profile/PlayerProfile.h"
#include "profile/PlayerSeasons.h"
#include "profile/ProfileManager.h"
#include "profile/Quest.h"
#include "quests/DailyQuestManager.h"
#include "quests/PopupOnlineRewards.h"
#include "shop/DailySaleMananager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/Price.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

namespace {

// The days of a player who comes by every morning and takes all there is to take.
class Calendar : public testing::Test {
 protected:
  enum Night { AWAY, KILLED, STAYED_OPEN };

  Calendar() {
    Settings::SetText("test_ads", "watch");
    Settings::SetInt("PopupDroneFeature", 1);
    StartGame();
    game.OpenMenu(55);
    GUIManager::Instance()->HideAllUIPopup();
  }

  // The clock is set before the game starts, so the start already sees the new day. A game that
  // stayed open gets no start and has to load the time itself. A failed ASSERT leaves only this
  // method, so callers look at HasFatalFailure before they go on.
  void Wake(DateTime morning, Night night) {
    Clock::Set(morning);
    if (night == STAYED_OPEN) {
      DateTimeManager::Instance()->LoadTimeCurrent();
      game.Wait(1);
      return;
    }
    night == AWAY ? game.Restart() : game.Kill();
    StartGame();
    ASSERT_TRUE(game.WaitForScene("StartMenu"));
    ASSERT_TRUE(game.WaitFor([this] {
      game.TapAt({0.5, 0.5});
      return Scene::Name() == "MainMenu";
    }));
    game.Wait(1);
  }

  // What opens by itself, one after the other.
  int CloseAll() {
    int count = 0;
    // A second passes after each popup, so that the next can open and be counted. The limit of 10
    // ends the loop if one keeps coming back.
    for (; GUIManager::Instance()->GetCurrentPopup() && count < 10; ++count) {
      GUIManager::Instance()->HideAllUIPopup();
      game.Wait(1);
    }
    return count;
  }

  bool TakeGift() {
    const int day = Profile().GetDailyGiftIndex();
    for (int i = 0; i < 2; ++i) { // the second time there is none
      OpenPopup(UIID::DAILY_GIFT);
      FindScreen(UIID::DAILY_GIFT)->Call("OnClaim");
      CloseAll();
    }
    // Exactly one step in a round of 28: from 27 it goes to 0. Had the second claim worked too,
    // the index would be two ahead.
    return Profile().GetDailyGiftIndex() == (day + 1) % 28;
  }

  static int TakeQuests() {
    DailyQuestManager& manager = *ProfileManager::Instance()->DailyQuestManager();
    const int before = manager.GetTotalCompletedQuest();
    // Walks a copy, so claiming may change the manager's own list. Each quest gets its whole
    // target at once.
    for (const auto& quest : std::vector(manager.GetDailyQuests())) {
      quest->OnCollect(quest->targetNumber);
      if (quest->GetStatus() == 1) manager.ClaimDailyQuest(*quest);
    }
    return manager.GetTotalCompletedQuest() - before;
  }

  int TakeOnlineRewards() {
    Time::RealDelta = 3600; // an hour passes
    Profile().UpdateOnlineTime();
    // Back to a normal step before the game runs on, or every further frame could count as an
    // hour.
    Time::RealDelta = Time::kStep;
    OpenPopup(UIID::ONLINE_REWARDS);
    game.Wait(0.1);
    const size_t before = Profile().m_ClaimedOnlineReward.size();
    // All rows are claimed twice, but the result counts only what was added to the claimed ones.
    for (int i = 0; i < 2; ++i)
      for (UIOnlineReward* row : FindScreen(UIID::ONLINE_REWARDS)->GetObject()->GetAllInChildren<UIOnlineReward>(false))
        row->Call("OnClaim");
    CloseAll();
    return int(Profile().m_ClaimedOnlineReward.size() - before);
  }

  static bool HasOffer() {
    // One kind of offer is enough. The id -1 stands for no sale.
    return Profile().IsOnBlackFridayServer() || Profile().IsCheckSaleServer() ||
           DailySaleMananager::GetStarterPackOnOffer() || Profile().GetSaleIdCurrent() != -1;
  }

  Harness game{{.startsGame = false}};
};

TEST_F(Calendar, EachOfSixtyDaysHasSomethingAndNothingTwice) {
  // The sixtieth morning is 18 January 2027, so the run crosses the new year.
  const DateTime first(2026, 11, 20, 9);
  std::set<std::string> weeks;
  for (int day = 0; day < 60; ++day) {
    const DateTime morning = first.AddDays(day);
    SCOPED_TRACE(morning.Text());
    // Away, killed and stayed open take turns: day 4 is 4 % 3 = 1, a kill.
    Wake(morning, Night(day % 3));
    if (HasFatalFailure()) return;
    EXPECT_LE(CloseAll(), 2);
    EXPECT_TRUE(TakeGift());
    EXPECT_GE(TakeQuests(), 9);
    EXPECT_EQ(TakeQuests(), 0);
    EXPECT_EQ(TakeOnlineRewards(), 5);
    EXPECT_TRUE(HasOffer());
    EXPECT_TRUE(Profile().IsGoodToFreeSpin());
    // Used up at once, so tomorrow's check fails unless a new one comes. The free boss duel below
    // is treated the same way.
    Profile().ConsumeFreeSpin();
    EXPECT_EQ(Profile().GetCurrentLife(), Profile().GetMaxLife());
    EXPECT_EQ(ProfileManager::Instance()->GetFreeBossDuelTime(), 1);
    ProfileManager::Instance()->ConsumeFreeBossDuelTime();
    EXPECT_TRUE(Profile().aqe->IsReadyToWatch());
    Profile().aqe->Claim();

    const auto [season, end] = SeasonAt(morning);
    const Season* running = GameEventManager::Instance()->GetRunningSeason();
    EXPECT_EQ(running, season) << (running ? running->decor : "none");

    if (!WeeklyEventManager::Instance()->IsInAlienModeEvent()) continue;
    // A set, so the several event days of one week count once.
    weeks.insert(PlayerSeasons::GetWeekMark());
    MySeasons().AddCurrentWeeklyEventItem(800);
    OpenPopup(UIID::POPUP_ALIEN_MENU);
    FindScreen(UIID::POPUP_ALIEN_MENU)->Call("OnClaim");
    CloseAll();
  }
  EXPECT_EQ(weeks.size(), 9u); // also over the new year
  // 800 items are added on each event day, yet a week pays its 200 coins only once: 1,800 in all.
  EXPECT_EQ(HeldOf(Item::ALIEN_COIN).ToInt(), 9 * 200);
}

// A device whose clock was wrong for a while costs no more than a day.
TEST_F(Calendar, AClockSetBackHoldsNothingUpForLong) {
  const DateTime right(2027, 3, 1, 9);
  // That is 10 April. What is taken there must not block the days in March for long.
  Wake(right.AddDays(40), AWAY); // by mistake
  CloseAll();
  EXPECT_TRUE(TakeGift());
  TakeQuests();
  for (int day = 0; day < 5; ++day) {
    SCOPED_TRACE(day);
    Wake(right.AddDays(day), AWAY);
    if (HasFatalFailure()) return;
    CloseAll();
    EXPECT_TRUE(HasOffer());
    // On the first two mornings only the offer is required. From the third on everything has to be
    // there again.
    if (day < 2) continue;
    EXPECT_TRUE(TakeGift());
    EXPECT_GE(TakeQuests(), 9);
    EXPECT_EQ(TakeOnlineRewards(), 5);
  }
}

}
