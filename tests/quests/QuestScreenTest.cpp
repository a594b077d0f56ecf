/*
 * Drives the quest, gift and video screens as a player would: it taps buttons by name, lets game
 * time pass and compares the profile before and after. The fixture starts a game with test videos
 * switched on and no popup open, and Go moves it to another time. Where the way to a state would
 * be long, the tests write counters and quests directly and leave just the last step to the
 * screen. The final test plays a campaign level instead, to see the notices there.
 */
#include <gtest/gtest.h>

#include "Harness.h"
#include "data/GameData.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "game/Campaign.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/Start.h"
#include "online/DateTimeManager.h"
#include "profile/AdsQuest.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "profile/Quest.h"
#include "quests/DailyQuestManager.h"
#include "quests/MainQuestManager.h"
#include "quests/PanelMainQuest.h"
#include "quests/PopupDoubleRewardVideo.h"
#include "quests/QuestRow.h"
#include "quests/RookieQuestManager.h"
#include "quests/UIPanelNotificationIngame.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/play/PanelIngame.h"

namespace {

// A player in the menu, with videos to watch.
class QuestScreenTest : public testing::Test {
 protected:
  // The settings have to be in place before StartGame, which is why the harness below is told not
  // to start the game itself. It is a member, so it already exists when this body runs.
  QuestScreenTest() {
    Settings::SetText("test_ads", "watch");
    Settings::SetInt("PopupDroneFeature", 1);
    StartGame();
    game.OpenMenu(23);
    GUIManager::Instance()->HideAllUIPopup();
  }
  // The date manager is told to load the new time, and the second of waiting lets open screens
  // follow. That second counts in tests that work close to a limit.
  void Go(DateTime now) {
    Clock::Set(now);
    DateTimeManager::Instance()->LoadTimeCurrent();
    game.Wait(1);
  }
  // Collecting the whole target at once finishes the quest, whatever its number is.
  static void Complete(BaseQuest& quest) { quest.OnCollect(quest.targetNumber); }

  Harness game{{.startsGame = false}};
};

TEST_F(QuestScreenTest, AWeekOverTheNewYear) {
  ProfileManager& service = *ProfileManager::Instance();
  PlayerProfile& profile = Profile();
  // Seven rounds from 29 December reach 4 January, so the year changes between the third and the
  // fourth.
  DateTime now(2026, 12, 29, 20);
  Go(now);
  const int giftDay = profile.GetDailyGiftIndex();
  for (int day = 0; day < 7; ++day) {
    SCOPED_TRACE(day);
    OpenPopup(UIID::DAILY_GIFT);
    game.Wait(0.5);
    ASSERT_TRUE(game.Tap("ButtonClaim"));
    ASSERT_TRUE(game.WaitFor([this] { return !game.IsOpen(UIID::DAILY_GIFT); }));
    EXPECT_EQ(profile.GetDailyGiftIndex(), giftDay + day + 1);
    GUIManager::Instance()->HideAllUIPopup();

    const auto quests = service.DailyQuestManager()->GetDailyQuests();
    ASSERT_EQ(quests.size(), 9u);
    for (int i = 0; i < 4; ++i) Complete(*quests[size_t(i)]);
    // A value other than 0 is put here so that the reset at midnight can be seen, and so that
    // turning the clock back can be shown to leave it alone.
    profile.aqn->m = 5;
    const int boxes = profile.m_TotalStorageEpicBox, tickets = profile.GetGoldenTicket();
    OpenPopup(UIID::DAILY_QUEST, 1);
    game.Wait(0.5);
    // The four finished quests are claimed one by one. The comparison is 0 for the first three and
    // 1 for the fourth, so the epic box comes with the last claim and not before.
    for (int claimed = 1; claimed <= 4; ++claimed) {
      ASSERT_TRUE(game.Tap("ButtonClaim"));
      game.Wait(0.5);
      EXPECT_EQ(profile.m_TotalStorageEpicBox - boxes, claimed == 4);
    }
    // Four claims bring eight golden tickets together.
    EXPECT_EQ(profile.GetGoldenTicket() - tickets, 8);

    Go(DateTime(now.AddHours(-24))); // a clock that is turned back brings nothing
    EXPECT_FALSE(profile.IsLoginInNewDay(DateTimeManager::Now()));
    EXPECT_EQ(service.DailyQuestManager()->GetTotalCompletedQuest(), 4);
    EXPECT_EQ(profile.aqn->m, 5);

    // Go waits one second itself, so the first check happens at about 23:59:59. The two seconds
    // after it carry the open popup over midnight, where the finished quests and the counter go
    // back to 0.
    Go(now.Date().AddHours(24).AddSeconds(-2)); // the popup is open at midnight
    EXPECT_EQ(service.DailyQuestManager()->GetTotalCompletedQuest(), 4);
    game.Wait(2);
    EXPECT_EQ(service.DailyQuestManager()->GetTotalCompletedQuest(), 0);
    EXPECT_EQ(profile.aqn->m, 0);
    EXPECT_FALSE(game.Tap("ButtonClaim", 0));
    GUIManager::Instance()->HideAllUIPopup();
    // The next day is reckoned from the stored time and not from the clock, so each round begins
    // at 20:00 again.
    now = now.AddHours(24);
    Go(now);
  }
}

TEST_F(QuestScreenTest, AVideoDoublesTheDaysGiftUnlessItIsADevice) {
  PlayerProfile& profile = Profile();
  Go(Clock::Utc().AddHours(24));
  // The first gift of the calendar is 150 gems, so the video has to make it 300.
  profile.m_DailyGiftIndex = 0;
  const int gems = profile.GetGem();
  OpenPopup(UIID::DAILY_GIFT);
  game.Wait(6); // until there is a video
  ASSERT_TRUE(game.Tap("ButtonDouble"));
  EXPECT_TRUE(game.WaitFor([this] { return !game.IsOpen(UIID::DAILY_GIFT); }, 20));
  EXPECT_EQ(profile.GetGem() - gems, 300);
  Go(Clock::Utc().AddHours(24));
  // This day's gift is a device, for which the double button must not appear. The points are far
  // above the 1000000 of rank 10, and at that rank a plain claim already brings two devices.
  profile.m_DailyGiftIndex = 14;
  profile.AddVipPoint(10'000'000);
  const size_t devices = profile.GetOwnedDeviceItems().size();
  OpenPopup(UIID::DAILY_GIFT);
  EXPECT_FALSE(game.Tap("ButtonDouble", 1));
  EXPECT_TRUE(game.Tap("ButtonClaim"));
  game.Wait(0.5);
  EXPECT_EQ(profile.GetOwnedDeviceItems().size(), devices + 2); // the highest ranks get all of it twice
  game.Picture("gift-device");
}

TEST_F(QuestScreenTest, AVideoPaysOnceAndThenTakesItsTime) {
  PlayerProfile& profile = Profile();
  // Each press is followed by two seconds, so that its result is in place before the next button
  // of the same name is looked for.
  const auto press = [this](const char* button) {
    ASSERT_TRUE(game.Tap(button));
    game.Wait(2);
  };
  OpenPopup(UIID::POPUP_ADS_MANAGER);
  game.Wait(1);
  game.Picture("ads-quests");
  for (int i = 0; i < 5; ++i) press("ButtonWatch"); // one for each offer
  EXPECT_FALSE(game.Tap("ButtonWatch", 0));
  game.Picture("ads-quests-watched");
  // These are read after the videos and before the claims, so the differences below belong to the
  // five claims alone: 50 gems and one box in all.
  const int gems = profile.GetGem(), boxes = profile.m_TotalStorageNormalBox;
  for (int i = 0; i < 5; ++i) press("ButtonClaim");
  EXPECT_FALSE(game.Tap("ButtonClaim", 0));
  EXPECT_EQ(profile.GetGem() - gems, 50);
  EXPECT_EQ(profile.m_TotalStorageNormalBox - boxes, 1);
  EXPECT_EQ(profile.aqe->m, 1);
  game.Picture("ads-quests-claimed");

  // After ten minutes and a second, four of the five offers can be watched again, and a fifth
  // button must not be found.
  Go(Clock::Utc().AddSeconds(601));
  for (int i = 0; i < 4; ++i) press("ButtonWatch"); // the epic box comes tomorrow
  EXPECT_FALSE(game.Tap("ButtonWatch", 0));
}

TEST_F(QuestScreenTest, TheOfferBetweenGamesPaysBothOrLeadsOnByItself) {
  int ledOn = 0;
  Hub().ShowRewardVideoOffer([&ledOn] { ++ledOn; });
  game.Wait(1);
  game.Picture("reward-video");
  // The offer is still waiting after 1 + 13 = 14 seconds and has led on by itself after 16, so its
  // time runs out in between.
  game.Wait(13);
  EXPECT_EQ(ledOn, 0);
  game.Wait(2);
  EXPECT_EQ(ledOn, 1);

  const BigNumber gold = Profile().GetGold();
  Hub().ShowRewardVideoOffer([&ledOn] { ++ledOn; });
  ASSERT_TRUE(game.Tap("ButtonWatch"));
  game.Wait(20);
  EXPECT_TRUE(Profile().GetGold() >= gold + BigNumber(50000));
  // Once the video was watched the offer no longer leads on by itself: 20 seconds have passed and
  // the count is still 1. Closing it makes the call.
  EXPECT_EQ(ledOn, 1);
  game.Picture("reward-video-watched");
  ASSERT_TRUE(game.Tap("ButtonClose"));
  EXPECT_EQ(ledOn, 2);
}

TEST_F(QuestScreenTest, OneVideoBringsAWholeListOfRewards) {
  GUIManager& root = *GUIManager::Instance();
  auto* offer = root.Get<PopupDoubleRewardVideo>(UIID::POPUP_DOUBLE_REWARD_VIDEO);
  ASSERT_TRUE(offer);
  // The popup is filled before it is shown. Both entries have to be paid by one video, the gems as
  // gems and the tickets as spins.
  offer->Setup({{Item::GEM, 30}, {Item::SPIN_TICKET, 2}});
  root.ShowUIPopup(offer, false);
  game.Wait(1);
  game.Picture("double-reward");
  const int gems = Profile().GetGem(), spins = Profile().GetRemainingSpinTime();
  ASSERT_TRUE(game.Tap("ButtonWatch"));
  EXPECT_TRUE(game.WaitFor([this] { return !game.IsOpen(UIID::POPUP_DOUBLE_REWARD_VIDEO); }, 20));
  EXPECT_EQ(Profile().GetGem() - gems, 30);
  EXPECT_EQ(Profile().GetRemainingSpinTime() - spins, 2);
}

TEST_F(QuestScreenTest, ADayCanBeBegunAnew) {
  DailyQuestManager& manager = *ProfileManager::Instance()->DailyQuestManager();
  OpenPopup(UIID::DAILY_QUEST, 1);
  // One quest is finished and claimed and the counter is raised, so the reset has to clear claimed
  // quests as well as open ones.
  Complete(*manager.GetDailyQuests()[0]);
  manager.ClaimDailyQuest(*manager.GetDailyQuests()[0]);
  Profile().aqn->m = 5;
  FindScreen(UIID::DAILY_QUEST)->Call("ResetDailyQuest");
  EXPECT_EQ(manager.GetTotalCompletedQuest(), 0);
  EXPECT_EQ(Profile().aqn->m, 0);
}

// 55 enemies fill the first two missions of 20 and 30, and 5 are left for the third.
TEST_F(QuestScreenTest, EndlessMissionsPayOneAfterTheOther) {
  PlayerProfile& profile = Profile();
  profile.m_TotalDestroyedEnemyEndlessMode = 55;
  profile.SetPlayMode(PlayMode::PM_ENDLESS);
  OpenPopup(UIID::MAP_DETAILS);
  game.Wait(1);
  game.Picture("endless-mission");
  // Gold is read anew in each round, so 200 and 300 are the single payments and not a running
  // total.
  for (const int paid : {200, 300}) {
    const BigNumber gold = profile.GetGold();
    ASSERT_TRUE(game.Tap("PanelEndlessMission/ButtonClaim")) << paid;
    EXPECT_EQ((profile.GetGold() - gold).ToInt(), paid);
    game.Wait(1);
  }
  EXPECT_FALSE(game.Tap("PanelEndlessMission/ButtonClaim", 0.5));
  // 55 - 20 - 30 = 5 enemies are left over, counted towards the third target of 50. That is too
  // few for another claim.
  EXPECT_EQ(Scene::Find("PanelEndlessMission")->Find("UIProgressBar/Label")->Get<Text>()->Value, "5/50");
  EXPECT_EQ(profile.GetEndlessLevel(), 3);
  game.Picture("endless-mission-claimed");
}

TEST_F(QuestScreenTest, ABeginnersListEndsWithOneMoreRewardAndTheMainQuests) {
  PlayerProfile& profile = Profile();
  RookieQuestManager& rookies = *ProfileManager::Instance()->RookieQuestManager();
  ASSERT_TRUE(profile.IsInRookieQuest());
  OpenPopup(UIID::POPUP_ROOKIE_QUEST);
  game.Wait(1);
  game.Picture("rookie-quests");
  const QuestRow& first = *Scene::Find("QuestList")->GetAllInChildren<QuestRow>(false).front();
  const Picture ship = Hub().GetUIMainShipSprite("main_2_1_1");
  EXPECT_EQ(first.GetObject()->Find("Reward/Picture")->Get<Image>()->Source, ship);
  ASSERT_TRUE(game.Tap("Rewards/Reward")); // a device
  game.Wait(0.5);
  EXPECT_TRUE(game.IsOpen(UIID::POPUP_DEVICE_ITEM_DETAILS));
  game.Picture("rookie-device");
  game.Back();
  game.Wait(0.5);
  ASSERT_TRUE(game.Tap("ButtonClaim"));
  game.Wait(0.5);
  EXPECT_NE(profile.GetMachinePartById(2, PartType::MAIN), nullptr);
  game.Picture("rookie-reward");
  // The quests are marked as claimed directly, without paying their rewards, so that what the list
  // itself gives at its end is all that is left.
  for (const auto& quest : rookies.GetRookieQuests()) {
    quest->isClaimed = true;
    quest->collected = quest->targetNumber;
  }
  profile.m_IndexLevelPass = 40;
  GUIManager::Instance()->HideAllUIPopup();
  OpenPopup(UIID::POPUP_ROOKIE_QUEST);
  game.Wait(1);
  game.Picture("rookie-all");
  const size_t devices = profile.GetOwnedDeviceItems().size();
  ASSERT_TRUE(game.Tap("ButtonClaimAll"));
  // The claim is called once more right after the tap. Together they may add just the two devices
  // of one reward.
  FindScreen(UIID::POPUP_ROOKIE_QUEST)->Call("OnClaimTotalReward");
  game.Wait(0.5);
  game.Picture("rookie-end");
  EXPECT_EQ(profile.GetOwnedDeviceItems().size(), devices + 2);
  EXPECT_FALSE(profile.IsInRookieQuest());
  // The main quests must open without another tap, and three of them must be there.
  game.Wait(4);
  EXPECT_TRUE(game.IsOpen(UIID::MAIN_QUEST));
  EXPECT_EQ(profile.GetMainQuests().size(), 3u);
}

TEST_F(QuestScreenTest, TheDrawerOfMainQuestsComesWithWhatIsDone) {
  PlayerProfile& profile = Profile();
  ProfileManager& service = *ProfileManager::Instance();
  profile.ClaimAllRookieQuest();
  // An empty list stands for a player without saved main quests, and the manager then fills the
  // list by itself.
  service.MainQuestManager()->LoadMainQuest({});
  GUIManager::Instance()->ShowUIPanel(UIID::MAIN_QUEST);
  profile.m_MainQuestLevel = 20;
  const int level = profile.m_MainQuestLevel;
  for (int i = 0; i < 10; ++i) {
    // The quest is looked up in each round, because a claim can put another one in its place.
    BaseQuest& quest = *service.MainQuestManager()->m_MainQuests[1];
    quest.id = Quest_DestroyEnemy; // one that can be done here
    Complete(quest);
    // The quest is complete already and does not count opened boxes. The event just makes the game
    // look for finished quests, which brings the drawer and its claim button.
    service.NotifOutsideQuest(MissionTargetID::OPEN_BOX, "");
    game.Wait(0.6);
    if (i == 0) game.Picture("main-quests");
    ASSERT_TRUE(game.Tap("ButtonClaim")) << i;
    game.Wait(0.5);
  }
  // Ten claims raise the level by two and bring one ticket each.
  EXPECT_EQ(profile.m_MainQuestLevel, level + 2);
  EXPECT_EQ(profile.m_TotalMQCollectedTicket, 10);
  profile.m_Diamond = 0;
  // The entry itself is kept for comparison: if it is still the same one after the tap, the quest
  // was not finished and replaced.
  const auto first = service.MainQuestManager()->m_MainQuests[0];
  game.Tap("ButtonFinish");
  game.Wait(0.5);
  EXPECT_EQ(service.MainQuestManager()->m_MainQuests[0], first); // not without gems
  GUIManager::Instance()->HideAllUIPopup();
  profile.m_Diamond = 1000;
  profile.m_TotalMQCollectedTicket = 0;
  // The comparison below is 0 for 10 passed levels and 1 for 40, so finishing a quest brings a
  // ticket in the second round alone. The total therefore needs no reset between them.
  for (const int levels : {10, 40}) { // before drones and after
    profile.m_IndexLevelPass = levels;
    FindScreen(UIID::MAIN_QUEST)->GetObject()->GetAllInChildren<UIMainQuest>().front()->OnFinishQuest();
    EXPECT_EQ(profile.m_TotalMQCollectedTicket, levels == 40);
  }
}

TEST(QuestNoticeTest, ALevelShowsTheMainQuestsAndOnceWhatIsDone) {
  Campaign game;
  Profile().ClaimAllRookieQuest();
  // With 23 levels passed, level 24 is the next one to play.
  Profile().m_IndexLevelPass = 23;
  MainQuestManager& quests = *ProfileManager::Instance()->MainQuestManager();
  quests.LoadMainQuest({});
  ASSERT_TRUE(game.Play(24));
  // Notices stay in the panel while they are hidden, so the active ones are counted and not all
  // that exist.
  const auto shown = [] {
    int count = 0;
    for (const auto* notice :
         GUIManager::Instance()->GetPanelIngame()->GetObject()->GetAllInChildren<UINotifiQuestIngame>())
      count += notice->IsActive();
    return count;
  };
  game.Wait(1);
  game.Picture("quest-notices");
  EXPECT_EQ(shown(), 3);
  game.Wait(3);
  EXPECT_EQ(shown(), 0);
  // Both numbers become 5, which makes the quest complete without any event.
  quests.m_MainQuests[2]->collected = quests.m_MainQuests[2]->targetNumber = 5;
  quests.m_MainQuests[2]->id = Quest_DestroyBoss;
  // The first event shows the finished quest and the second must not show it again. The wait at
  // the end lets the first notice go, so that it is not counted in the second round.
  for (const int count : {1, 0}) {
    ProfileManager::Instance()->NotifOutsideQuest(MissionTargetID::OPEN_BOX, "");
    game.Wait(0.5);
    EXPECT_EQ(shown(), count);
    if (count) game.Picture("quest-done");
    game.Wait(3);
  }
}

}
