#include "Harness.h"

#include <gtest/gtest.h>

#include "data/GameData.h"
#include "engine/Files.h"
#include "events/GameEventManager.h"
#include "game/Shortcuts.h"
#include "online/DateTimeManager.h"
#include "online/ports/AdsPort.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "profile/Quest.h"
#include "quests/AchievementManager.h"
#include "quests/DailyQuestManager.h"
#include "quests/PopupDailyGift.h"
#include "quests/PopupOnlineRewards.h"
#include "quests/PopupQuest.h"
#include "shop/EventPacks.h"
#include "shop/LootBoxes.h"
#include "shop/PackRecords.h"
#include "shop/UISpinPanel.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

namespace {

ProfileManager& Service() { return *ProfileManager::Instance(); }

// Presses each claim button that the rows of a kind show.
template <class Row>
void ClaimRows(UIID screen, const Data& setup = {}) {
  OpenPopup(screen, setup);
  // A row without a button, or with an inactive one, is passed over. So the same function can run
  // again after the payment and presses only what is still on offer.
  for (Row* row : FindScreen(screen)->GetObject()->GetAllInChildren<Row>(false)) {
    const Object* button = row->GetObject()->Find("ButtonClaim");
    if (button && button->IsActive()) row->Call("OnClaim");
  }
}

// Videos of no length.
class ShortVideos : public AdsPort {
  void Open(const std::string&, std::function<void(const AdEvent&)> onEvent) override {
    m_OnEvent = std::move(onEvent);
    Tell({AdEvent::Kind::READY});
  }
  bool IsLoaded(AdType type, const std::string&) const override { return type == AdType::REWARD; }
  void Show(AdType type, const std::string&) override { Tell({AdEvent::Kind::REWARDED, type}); }

  void Tell(const AdEvent& event) {
    // The event is told from the frame loop, after Open or Show has returned. Callback and event
    // are copied into the task, which therefore doesn't touch this object later.
    PostToFrameLoop([onEvent = m_OnEvent, event] { onEvent(event); });
  }

  std::function<void(const AdEvent&)> m_OnEvent;
};

// The functions are plain pointers, so the lambdas in the table can't capture. Earning happens
// once, before the first measure; claiming happens in the first game and again in the one after
// the kill.
struct ClaimCase {
  const char* name;
  void (*earn)();
  void (*claim)(Harness& game); // as often as it likes
};

const ClaimCase kClaims[] = {
    {"pumpkins", [] { Profile().AddEventItem(GAME_EVENT_TYPE::HALLOWEEN, 60); },
     [](Harness&) {
       OpenPopup(UIID::InApp);
       FindScreen(UIID::InApp)->Call("OpenTabHalloween");
       ClaimRows<HalloweenSaleRewardPackUI>(UIID::InApp);
     }},
    {"subscription", [] { Profile().ActivePremiumSub1(true); },
     [](Harness&) { Service().CheckingSubscriptionNewDay(); }},
    {"gems for a video", [] {},
     [](Harness& game) {
       OpenPopup(UIID::InApp);
       game.Steps(1);
       UICanvas* shop = FindScreen(UIID::InApp);
       // Call reaches the handler whether or not the button can be seen, so its state is asked
       // first.
       if (shop->GetObject()->Find("ButtonFreeGems")->IsSelfActive()) shop->Call("OnGetGemFree");
     }},
    {"pieces on offer", [] { Service().AddGold(50'000'000, {}, false), Service().AddGem(50'000, {}, false); },
     [](Harness&) {
       const auto offer = Service().GetSellingDevicePiecePack().at(1);
       // The offer is fetched anew on each claim. After the restart this flag must have survived,
       // or the pack is bought twice.
       if (!offer->isBought) Service().BuyDevicePiecePack(offer);
     }},
    {"daily quest",
     [] {
       BaseQuest& quest = *Service().DailyQuestManager()->GetDailyQuests().at(1);
       quest.OnCollect(quest.targetNumber);
     },
     [](Harness&) { ClaimRows<UIDailyQuest>(UIID::DAILY_QUEST, 1); }},
    {"achievement",
     [] {
       Profile().IncreaseKilledBoss(1);
       Profile().SetAchievementLevel(15, 8); // the milestones are claimed
       Service().AchievementManager()->Load();
     },
     [](Harness&) { ClaimRows<AchievementItem>(UIID::DAILY_QUEST, 2); }},
    {"daily gift",
     [] {
       Clock::Set(Clock::Utc().AddHours(24));
       DateTimeManager::Instance()->LoadTimeCurrent();
     },
     [](Harness&) {
       OpenPopup(UIID::DAILY_GIFT);
       // No button is looked at here, so the second claim reaches the handler too, and the handler
       // itself has to refuse it.
       FindScreen(UIID::DAILY_GIFT)->Call("OnClaim");
     }},
    {"VIP rank", [] { Profile().AddVipPoint(500); },
     [](Harness&) {
       OpenPopup(UIID::VIP_RANK, 1);
       FindScreen(UIID::VIP_RANK)->Call("OnClaim");
     }},
    {"free box", [] {},
     [](Harness&) {
       if (Profile().GetFreeNormalBox() > 0) OpenLootBox(BoxType::NORMAL, false);
     }},
    {"wheel", [] {},
     [](Harness&) {
       OpenPopup(UIID::POPUP_BOXnSPIN, 1);
       for (auto* wheel : FindScreen(UIID::POPUP_BOXnSPIN)->GetObject()->GetAllInChildren<UISpinPanel>(false))
         wheel->Call("OnSpinFree");
     }},
};

class ClaimTest : public testing::TestWithParam<ClaimCase> {
 protected:
  ClaimTest() { Enter(); }
  // Runs as the initialiser of the game member, so the port is set before the Harness exists. The
  // constructor's body, and with it Enter, comes after both.
  static Harness::Options WithVideos() {
    AdsPort::Use(std::make_unique<ShortVideos>());
    return {};
  }
  // A function of its own because ASSERT_TRUE needs a void function to return from, and because
  // the test enters the menu a second time after the kill.
  void Enter() {
    Settings::SetInt("PopupDroneFeature", 1);
    ASSERT_TRUE(game.OpenMenu(40));
    Profile().UpdateChallengeBosses();
    GUIManager::Instance()->HideAllUIPopup();
    game.Wait(0.5);
  }
  static int64_t Holdings() {
    // The number is read after the record has been prepared, so that it fits what would be saved.
    Profile().PrepareDataToSave();
    return Profile().GetCopyNumber();
  }

  Harness game{WithVideos()};
};

TEST_P(ClaimTest, PaysOnceAlsoWhenTheGameIsKilledAtOnce) {
  GetParam().earn();
  game.Steps(2);
  // What was earned is settled and the settings are written before the first measure. From here on
  // the test saves nothing itself, so a payment that survives the kill was stored by the game.
  Settings::Save();
  const int64_t before = Holdings();
  GetParam().claim(game);
  game.Steps(6);
  const int64_t paid = Holdings();
  EXPECT_NE(paid, before);
  game.Kill();
  Enter();
  EXPECT_EQ(Holdings(), paid) << "it is lost";
  GetParam().claim(game);
  game.Steps(6);
  EXPECT_EQ(Holdings(), paid) << "it pays again";
}

// Test names may hold only letters, digits and underscores, so "gems for a video" becomes
// "gems_for_a_video".
INSTANTIATE_TEST_SUITE_P(All, ClaimTest, testing::ValuesIn(kClaims), [](const auto& claim) {
  std::string name = claim.param.name;
  std::ranges::replace(name, ' ', '_');
  return name;
});

}
