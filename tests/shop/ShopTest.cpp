#include <gtest/gtest.h>

#include "Harness.h"
#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/Start.h"
#include "online/DateTimeManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/DailySaleMananager.h"
#include "shop/LootBoxes.h"
#include "shop/PackRecords.h"
#include "shop/UISpinPanel.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"

namespace {

// A player in the menu, with a store and adverts that answer as each test says.
class ShopTest : public testing::Test {
 protected:
  void Open(const char* store = "buy", const char* ads = "watch", int levels = 40) {
    Settings::SetText("test_store", store);
    Settings::SetText("test_ads", ads);
    Settings::SetInt("PopupDroneFeature", 1);
    StartGame();
    ASSERT_TRUE(game.OpenMenu(levels));
    CloseAll();
  }
  void CloseAll() {
    GUIManager::Instance()->HideAllUIPopup();
    game.Wait(0.3);
  }
  // Taps away what the hub says at a purchase's end.
  void Dismiss() {
    game.Tap("PanelIAPReward/ButtonOK");
    game.Wait(0.3);
  }
  // What a player would have who starts the game again after it was killed now.
  static std::shared_ptr<PlayerProfile> Saved() {
    return PlayerProfile::FromJsonString(
        ProfileManager::Instance()->GetDataFromPath(ProfileManager::GetObfuscatePlayerFile()));
  }

  Harness game{{.startsGame = false}};
};

// What a player has of everything that packs, boxes and the wheel can pay.
std::map<std::string, double> Holdings(const PlayerProfile& p) {
  std::map<std::string, double> all{{"gems", p.GetGem()},
                                    {"tickets", p.GetGoldenTicket()},
                                    {"spins", p.GetRemainingSpinTime()},
                                    {"normal boxes", p.GetTotalStorageNormalBox()},
                                    {"epic boxes", p.GetTotalStorageEpicBox()},
                                    {"device boxes", p.GetTotalDeviceBox()},
                                    {"VIP", p.GetVipPoint()},
                                    {"card", p.pc},
                                    {"senior card", p.spc},
                                    {"investment", p.ivs},
                                    {"packs", double(p.m_BoughtPack.size())}};
  return all;
}

// A purchase of every kind that the screens offer.
constexpr const char* kProducts[] = {"com.quillor.iap.pack2",
                                     "com.quillor.iap.epicbox1",
                                     "com.quillor.iap.spinticket1",
                                     "com.quillor.iap.doublegold",
                                     "com.quillor.iap.starterpack1",
                                     "com.quillor.iap.pack5sale",
                                     "supersale1_2",
                                     "privilege_30d_mini",
                                     "privilege_30d_big",
                                     "com.quillor.iap.premium1",
                                     "invest_pack",
                                     "monthly_pack2",
                                     "event_dark_rise_pack1",
                                     "black_friday_1",
                                     "pack.goldenticket1",
                                     "piece.mainship.pack3.sale"};

TEST_F(ShopTest, APurchaseIsGrantedOnceWhereverTheProgramIsKilled) {
  Open();
  for (const char* product : kProducts) {
    const auto before = Holdings(Profile());
    ProfileManager::Instance()->BuyIAPItem(product);
    game.Wait(0.1);
    game.Kill(); // paid, and not granted
    StartGame();
    ASSERT_TRUE(game.WaitFor([] {
      return ProfileManager::Instance() && ProfileManager::Instance()->GetMyProfile() &&
             Settings::GetText("test_store_open").empty();
    })) << product;
    const auto granted = Holdings(Profile());
    EXPECT_NE(before, granted) << product;
    EXPECT_EQ(granted.at("packs"), before.at("packs") + 1) << product;
    game.Kill(); // granted just now
    StartGame();
    game.WaitForScene("StartMenu");
    game.Wait(1);
    EXPECT_EQ(Holdings(Profile()), granted) << product;
  }
}

TEST_F(ShopTest, GoldAndGemsBuyWhatTheyPayForInOneSave) {
  Open();
  PlayerProfile& profile = Profile();
  profile.AddGem(5000);
  profile.AddGold(1e7);
  const auto isSaved = [&](const char* what) {
    game.Steps(1);
    EXPECT_EQ(Holdings(*Saved()), Holdings(Profile())) << what;
    EXPECT_EQ(Saved()->sGold, Profile().sGold) << what;
  };
  OpenPopup(UIID::POPUP_BOXnSPIN, 0);
  game.Wait(0.5);
  const struct {
    const char* card;
    Item currency;
    int price;
  } boxes[] = {{"BoxEpic", Item::GEM, 200}, {"BoxDevice", Item::GEM, 1000}};
  for (const auto& box : boxes) {
    const int gems = profile.GetGem(), devices = int(profile.ownedDIs.size());
    ASSERT_TRUE(game.Tap(box.card));
    ASSERT_TRUE(game.Tap("ButtonOpen"));
    ASSERT_TRUE(game.Tap("PanelBuyBox/ButtonBuy"));
    isSaved(box.card);
    EXPECT_GE(profile.GetGem(), gems - box.price);
    if (box.price == 1000) EXPECT_EQ(int(profile.ownedDIs.size()), devices + 3);
    ASSERT_TRUE(game.Tap("ButtonBoxes", 8));
  }
  ASSERT_TRUE(game.Tap("TabSpin"));
  profile.ConsumeFreeSpin();
  profile.ConsumeRemainingSpin(profile.GetRemainingSpinTime());
  const BigNumber gold = profile.GetGold();
  ASSERT_TRUE(game.Tap("Spin/ButtonGold"));
  isSaved("wheel");
  EXPECT_NE(profile.GetGold().ToString(), gold.ToString());
  EXPECT_EQ(profile.GetDailyBoughtSpin(), 1);
}

TEST_F(ShopTest, TheWheelStopsOnThePrizeThatItHasGiven) {
  Open();
  OpenPopup(UIID::POPUP_BOXnSPIN, 1);
  game.Wait(0.5);
  auto* wheel = GUIManager::Instance()->GetUICanvasByID(UIID::POPUP_BOXnSPIN)->GetInChildren<UISpinPanel>();
  Profile().ConsumeFreeSpin();
  for (int spin = 0; spin < 12; ++spin) {
    Profile().AddRemainingSpinTime(1);
    wheel->Setup();
    game.Steps(2);
    ASSERT_TRUE(game.Tap("Spin/ButtonSpin"));
    game.Steps(2);
    game.Back();
    EXPECT_TRUE(game.IsOpen(UIID::POPUP_BOXnSPIN)); // it can't be left now
    game.Tap("TabBox");
    EXPECT_FALSE(Scene::Find("BoxList"));
    ASSERT_TRUE(game.WaitFor([&] { return Scene::Find("PrizeView") != nullptr; }, 12));
    const int slot = wheel->SlotAtPointer();
    EXPECT_NE(slot, 0);
    const Object* won = Scene::Find("WonPrize");
    const Object* shown = Scene::Find("Wheel")->GetAllInChildren<UISpinSlot>(false)[size_t(slot)]->GetObject();
    EXPECT_EQ(won->Find("Amount")->Get<Text>()->Value, shown->Find("Amount")->Get<Text>()->Value) << spin;
    if (!won->Find("Piece")->IsSelfActive())
      EXPECT_EQ(won->Find("Picture")->Get<Image>()->Source, shown->Find("Picture")->Get<Image>()->Source) << spin;
    ASSERT_TRUE(game.WaitFor([] { return !Scene::Find("PrizeView"); }));
  }
  game.Back();
  game.Wait(0.5);
  EXPECT_FALSE(game.IsOpen(UIID::POPUP_BOXnSPIN));
}

TEST_F(ShopTest, BoxesHoldWhatTheirKindPromises) {
  Open();
  PlayerProfile& profile = Profile();
  const auto count = [](const ItemPackageList& rewards, Item item) {
    return std::ranges::count(rewards, item, [](const auto& reward) { return reward->item; });
  };
  for (const int levels : {34, 35}) { // the workshop opens
    profile.m_IndexLevelPass = levels;
    int64_t devices = 0;
    for (int i = 0; i < 200; ++i) {
      const ItemPackageList normal = OpenLootBox(BoxType::NORMAL), epic = OpenLootBox(BoxType::EPIC);
      EXPECT_EQ(normal.size(), 3u);
      EXPECT_EQ(epic.size(), 5u);
      devices += count(normal, Item::DEVICE_ITEM) + count(epic, Item::DEVICE_ITEM);
      for (const auto& reward : epic)
        if (reward->item == Item::MAIN_PIECE) EXPECT_TRUE(reward->amount >= 2 && reward->amount <= 4);
      for (const auto& reward : normal)
        if (reward->item == Item::GOLD) EXPECT_TRUE(reward->amount >= 2000 * (1 + levels / 20)) << reward->amount;
    }
    EXPECT_EQ(devices > 0, levels == 35);
  }
  const ItemPackageList legend = OpenLootBox(BoxType::LEGEND);
  ASSERT_EQ(legend.size(), 6u);
  EXPECT_EQ(GameManager::GameData().GetDeviceItemDataByID(legend.back()->id4)->rarity, Rarity::Legendary);
  EXPECT_EQ(count(OpenLootBox(BoxType::DEVICE), Item::DEVICE_ITEM), 3);

  profile.AddStorageNormalBox(2);
  const int free = profile.GetFreeNormalBox(), stored = profile.GetTotalStorageNormalBox();
  ASSERT_EQ(free, 0);
  OpenLootBox(BoxType::NORMAL);
  EXPECT_EQ(profile.GetTotalStorageNormalBox(), stored - 1);
}

// Day by day, as the menu shows them to a player who never pays.
TEST_F(ShopTest, ThirtyDaysOfOffers) {
  Open("none");
  auto* offers = Scene::FindOne<DailySaleMananager>();
  std::string calendar;
  for (int day = 0; day < 30; ++day) {
    const int sale = Profile().GetSaleIdCurrent();
    const IAPPackage* starter = DailySaleMananager::GetStarterPackOnOffer();
    EXPECT_NE(starter != nullptr, sale != -1) << day;
    calendar += starter ? "s" : sale == 19 ? "2" : "d";
    offers->ShowPack();
    EXPECT_EQ(game.IsOpen(UIID::IAPStarterPack), starter != nullptr) << day;
    EXPECT_EQ(game.IsOpen(UIID::SpecialOffer), !starter && sale != 19) << day;
    CloseAll();
    Clock::Set(Clock::Utc().AddHours(24));
    DateTimeManager::Instance()->LoadTimeCurrent();
    game.Wait(0.2);
  }
  EXPECT_EQ(calendar.substr(0, 12), "sss2ddddddds");
  for (size_t day = 11; day < calendar.size(); ++day) EXPECT_EQ(calendar[day] == 's', (day - 11) % 6 == 0) << calendar;
}

}
