/*
 * Checks the store and advert services beneath the shop's screens, with test forms that give a
 * chosen answer. Open sets one service's answer, starts a new game and counts the events that end
 * a purchase, while videos report through two callbacks. The tests compare these counts with the
 * expected outcome and see that the loading overlay doesn't stay where it shouldn't. The last test
 * follows the queue of adverts and offers between games, where a finished slot must lead on and a
 * pause must be kept.
 */
#include <gtest/gtest.h>

#include "Harness.h"
#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "game/Shortcuts.h"
#include "game/Start.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/AdsManager.h"
#include "shop/PackRecords.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"
#include "ui/play/PopupAskLife.h"
#include "ui/play/PopupAskRevive.h"

namespace {

// Global, because the listeners are plain functions and can't capture a fixture. Open sets both
// back to 0 for each test.
int g_Bought = 0, g_Failed = 0;

// A new game with the development forms of the outside services.
class StoreTest : public testing::Test {
 protected:
  void Open(const char* service, const char* outcome) {
    Settings::SetText(service, outcome);
    StartGame();
    ASSERT_TRUE(game.OpenMenu(2));
    GUIManager::Instance()->HideAllUIPopup();
    // With 3 games played no advert is due yet, so 4 is the first count at which the slot between
    // games works.
    Profile().m_TotalPlayedGame = 4;
    g_Bought = g_Failed = 0;
    // The plus turns the lambda into a function pointer, which works because it captures nothing.
    EventManager::StartListening(
        "BuyIAPSuccess", +[] { ++g_Bought; });
    EventManager::StartListening(
        "BuyIAPFail", +[] { ++g_Failed; });
  }
  static bool HasOverlay() { return Scene::Find("PanelIAPLoading"); }

  Harness game{{.startsGame = false}};
};

// For purchases the first number counts successes and the second failures; for videos, rewards and
// refusals.
struct Outcome {
  const char* setting;
  int first, second; // how often each of two callbacks runs
};

class PurchaseTest : public StoreTest, public testing::WithParamInterface<Outcome> {};

TEST_P(PurchaseTest, EndsWithAnAnswerAndNoOverlay) {
  Open("test_store", GetParam().setting);
  const int before = Profile().GetGem();
  ProfileManager::Instance()->BuyIAPItem("com.quillor.iap.pack2");
  game.Wait(2);
  EXPECT_EQ(g_Bought, GetParam().first);
  EXPECT_EQ(g_Failed, GetParam().second);
  // The pack pays 350 gems, multiplied by 1 or 0 successes.
  EXPECT_EQ(Profile().GetGem() - before, GetParam().first * 350);
  EXPECT_FALSE(HasOverlay());
  const IAPPackage& pack = *Catalogue().GetIAPPackageByProductID("com.quillor.iap.pack2");
  // The price comes from the store when the pack is connected to it, and from the catalogue
  // otherwise.
  EXPECT_EQ(pack.GetCurrentPrice(), pack.isConnectedToStore ? "TEST 0.01$" : "1.99$");
}

INSTANTIATE_TEST_SUITE_P(Store, PurchaseTest,
                         testing::Values(Outcome{"buy", 1, 0}, Outcome{"cancel", 0, 1}, Outcome{"none", 0, 1},
                                         Outcome{"", 0, 1}));

class VideoTest : public StoreTest, public testing::WithParamInterface<Outcome> {};

TEST_P(VideoTest, RunsOneCallbackOnceAndLeavesNoOverlay) {
  Open("test_ads", GetParam().setting);
  int watched = 0, failed = 0;
  // Raises the overlay by hand, so that a refused video has something to clear away.
  EventManager::TriggerEvent("ShowIAPLoading");
  // Asked before the video is shown, because the checks below depend on what was there at that
  // moment.
  const bool isThere = AdsManager::Instance()->IsReadyToShowRewardVideo();
  const auto reward = [&] {
    ++watched;
    Profile().IncreaseWonArena(); // saves nothing itself
  };
  AdsManager::Instance()->ShowRewardVideo(reward, [&] { ++failed; });
  game.Wait(3);
  EXPECT_EQ(watched, GetParam().first);
  // The reward changes the profile in memory alone, so a count found in the stored text proves
  // that the profile is saved after the callback.
  EXPECT_EQ(PlayerProfile::FromJsonString(Settings::GetText("SuperFetch"))->GetTotalWonArena(), watched);
  EXPECT_EQ(failed, GetParam().second);
  EXPECT_EQ(game.IsOpen(UIID::MESSAGE), !isThere); // "no video", and nothing else happens
  if (isThere) {
    EXPECT_EQ(HasOverlay(), watched == 1);                           // whoever grants the reward takes it away
    EXPECT_TRUE(AdsManager::Instance()->IsReadyToShowRewardVideo()); // the next one
  }
}

INSTANTIATE_TEST_SUITE_P(Ads, VideoTest,
                         testing::Values(Outcome{"watch", 1, 0}, Outcome{"close", 0, 1}, Outcome{"fail", 0, 1},
                                         Outcome{"none", 0, 0}));

class VideoOfferTest : public StoreTest, public testing::WithParamInterface<const char*> {};

TEST_P(VideoOfferTest, IsMadeOnlyWithAVideoAtHand) {
  Open("test_ads", GetParam());
  const bool isThere = AdsManager::Instance()->IsReadyToShowRewardVideo();
  EXPECT_EQ(isThere, GetParam() == std::string("watch"));
  GUIManager& root = *GUIManager::Instance();
  // Shows a popup that is already set up and looks for its video button, which must exist exactly
  // when a video is ready.
  const auto show = [&](UICanvas* popup, const char* button) {
    root.ShowUIPopup(popup, true);
    game.Wait(1);
    game.Picture(popup->Name() + (isThere ? "-video" : "-no-video"));
    EXPECT_EQ(Harness::FindControl(button) != nullptr, isThere) << button;
  };
  auto* lives = root.Get<PopupAskLife>(UIID::ASK_LIFE);
  lives->Setup();
  show(lives, "ButtonVideo");
  auto* revive = root.Get<PopupAskRevive>(UIID::ASK_REVIVE);
  revive->Setup(1);
  show(revive, "ButtonWatch");
}

INSTANTIATE_TEST_SUITE_P(Ads, VideoOfferTest, testing::Values("watch", "none"));

TEST_F(StoreTest, TheSlotBetweenGamesAlwaysLeadsOnAndKeepsItsPace) {
  Open("test_ads", "watch");
  AdsManager& ads = *AdsManager::Instance();
  PlayerProfile& profile = Profile();
  const auto judge = [&ads] { return ads.JudgeWhatWillbeShown(false); };
  const std::vector letters{AdsType::INTERSTITIAL, AdsType::INTERSTITIAL, AdsType::REWARD_VIDEO, AdsType::INTERSTITIAL,
                            AdsType::INTERSTITIAL, AdsType::OFFER,        AdsType::INTERSTITIAL};
  // The queue has six places, so the seventh answer is the first one again. Judging moves the
  // queue on by itself.
  for (const AdsType type : letters) EXPECT_EQ(judge(), type); // "iiviio", and round again

  ads.UpdateAdsQueue();
  profile.m_TotalPlayedGame = 3;
  EXPECT_EQ(judge(), AdsType::NOTHING); // beginners are left alone, and the queue waits
  profile.m_TotalPlayedGame = 4;

  int ledOn = 0;
  // Runs one slot and counts its callback. The game waits for that call, so it has to come
  // whatever the slot shows.
  const auto slot = [&] { ads.ShowInterstitial([&ledOn] { ++ledOn; }, false); };
  slot(); // an advert
  EXPECT_EQ(judge(), AdsType::NOTHING);
  // The pause after an advert ends between 29 and 31 seconds: nothing is due at 29, and the next
  // slot is run at 31.
  game.Wait(29);
  EXPECT_EQ(judge(), AdsType::NOTHING);
  game.Wait(2);
  slot(); // the second advert
  game.Wait(31);
  for (int i = 0; i < 4; ++i) { // the others: a video is no offer before level 3
    slot();
    game.Wait(1);
    game.Tap("PopupStarterPack/ButtonClose", 0); // an offer leads on when it is closed
    // With the second above, this makes 31 seconds again, so the pause is over before the next
    // slot.
    game.Wait(30);
  }
  // One call for each of the 1 + 1 + 4 slots, including those that had an offer or nothing to
  // show.
  EXPECT_EQ(ledOn, 6);
  EXPECT_EQ(judge(), AdsType::INTERSTITIAL); // the queue has gone round
}

}
