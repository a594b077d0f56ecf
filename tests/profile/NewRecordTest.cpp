/*
 * Checks that the game's services work on the new record after the cloud has replaced the old one
 * in the middle of a game. The first test keeps the old record alive, uses one service after
 * another and sees which of the two records changes. The second does the same for the seven-day
 * event, whose recharges must be counted in the new record. Its settings come from a scripted
 * remote config.
 */
#include "RunningProfile.h"
#include "data/ItemPackage.h"
#include "events/Event7DayManager.h"
#include "events/EventShop.h"
#include "events/WeeklyEventManager.h"
#include "game/GameManager.h"
#include "multiplayer/PhotonPlayerData.h"
#include "online/FirebaseManager.h"
#include "online/ports/RemoteConfigPort.h"
#include "profile/PlayerSeasons.h"
#include "profile/Quest.h"
#include "quests/AchievementManager.h"
#include "quests/DailyQuestManager.h"
#include "quests/MainQuestManager.h"
#include "quests/RookieQuestManager.h"

namespace {

using NewRecordTest = RunningProfile;

void Complete(BaseQuest& quest) { quest.OnCollect(quest.targetNumber); }

// Another record comes from the cloud while the game runs. Whoever keeps a part of the old one writes into the void.
TEST_F(NewRecordTest, EveryServiceGoesOnWithIt) {
  ASSERT_TRUE(game.OpenMenu(40));
  // The shared pointer keeps the old record alive after the change, so a write that still goes
  // there can be seen and doesn't vanish with it.
  const std::shared_ptr<PlayerProfile> old = Service().GetMyProfile();
  old->PrepareDataToSave();
  const auto cloud = PlayerProfile::FromJsonString(old->ToJsonString());
  // The copy is made rich enough for the cases below: killed bosses for an achievement, and event
  // items for the alien shop. The event items have to be moved into the saved data before the JSON
  // is made.
  cloud->m_Diamond = cloud->m_pvp_point = 900;
  cloud->m_TotalKilledBoss = 50;
  cloud->Seasons().AddWeeklyEventItem(5000, int(WeeklyEvent::ALIEN_MODE));
  cloud->Seasons().UpdateEventItemToData();
  ASSERT_TRUE(Service().LoadDataToPlayerProfile(cloud->ToJsonString()));
  const std::string before = old->ToJsonString();
  EXPECT_EQ(Service().playerData->pvp_point, 900);

  struct {
    const char* service;
    std::function<void()> use;
  } const cases[] = {
      {"arena", [] { Hub().ArenaUpgradeWinStreak(); }},
      {"arena's losses", [] { Hub().ArenaAddLose(); }},
      {"achievements",
       [this] {
         // Claims the first achievement that is ready and stops. If none were ready the record
         // would stay as it is and the check below would fail.
         for (const auto& goal : Service().AchievementManager()->GetAchievements())
           if (goal->IsGoodToClaim()) return goal->Claim();
       }},
      {"daily quests", [this] { Complete(*Service().DailyQuestManager()->GetDailyQuests().at(1)); }},
      {"beginners' quests", [this] { Complete(*Service().RookieQuestManager()->GetRookieQuests().at(4)); }},
      {"main quests",
       [this] {
         // The main quests are loaded from the record that is current now, after the beginners'
         // quests have been claimed.
         Profile().ClaimAllRookieQuest();
         Service().MainQuestManager()->LoadMainQuest(Profile().m_MainQuests);
         Complete(*Service().MainQuestManager()->m_MainQuests.at(0));
       }},
      {"duels", [] { Profile().SavePvPInformation(5, true); }},
      {"alien shop",
       [] {
         EventShop& shop = *WeeklyEventManager::Instance()->GetAlienModeShop();
         EXPECT_TRUE(shop.BuyItemPackage(shop.GetPackages().at(0), {Item::GEM, 1}));
       }},
  };
  for (const auto& row : cases) {
    Profile().PrepareDataToSave();
    // Taken anew for each case, since all of them work on the same record and earlier changes must
    // not pass for this one's. A service that still holds the old record fails twice: the new one
    // stays the same and the old one moves.
    const std::string held = Profile().ToJsonString();
    row.use();
    Profile().PrepareDataToSave();
    EXPECT_NE(Profile().ToJsonString(), held) << row.service;
    EXPECT_EQ(old->ToJsonString(), before) << row.service;
  }
}

class SevenDaysAreOn : public RemoteConfigPort {
  void Fetch(std::function<void(std::optional<Values>)> onFetched) override {
    // Answers from the frame loop, as a real fetch would, so the test has to wait before the event
    // is on.
    PostToFrameLoop([onFetched] { onFetched(Values{{"event_7day", "1"}}); });
  }
};

TEST_F(NewRecordTest, WhatIsRechargedAfterItCounts) {
  Event7DayManager& event = *Event7DayManager::Instance();
  // Taken before anything is recharged, so the record loaded later knows nothing of the first 100.
  const std::string other = Profile().ToJsonString();
  RemoteConfigPort::Use(std::make_unique<SevenDaysAreOn>());
  FirebaseManager::Instance()->FetchData([&event] { event.UpdateRemoteConfig(); });
  game.Wait(0.2);
  event.Purchase(100);
  EXPECT_EQ(event.GetRecharge(1), 100);
  ASSERT_TRUE(Service().LoadDataToPlayerProfile(other));
  event.Purchase(500);
  event.UpdateRemoteConfig(); // as the menu does
  // 500 and not 600: the 100 went with the old record. Reading the config again must not wipe the
  // new amount either.
  EXPECT_EQ(event.GetRecharge(1), 500);
  RemoteConfigPort::Use(nullptr);
}

}
