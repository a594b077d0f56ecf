/*
 * Plays the shop as a player would and checks what ends up in the profile: packs, reward videos,
 * loot boxes, the wheel, the investment, VIP rewards and offers that follow the clock. The harness
 * doesn't start the game by itself, so a test calls Open first, which writes the answers of the
 * test store and test adverts into the settings and then starts the game. A test then notes what
 * the player has, taps buttons or calls the profile, lets game time pass and compares. Killing and
 * restarting the game, or parsing the stored player file, shows what was really written.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "Harness.h"
#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "events/GameEventManager.h"
#include "game/Shortcuts.h"
#include "game/Start.h"
#include "online/DateTimeManager.h"
#include "online/ports/AnalyticsPort.h"
#include "profile/AdsPackage.h"
#include "profile/OfferCalendar.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/DailySaleMananager.h"
#include "shop/EventPacks.h"
#include "shop/LootBoxes.h"
#include "shop/PackRecords.h"
#include "shop/PackRows.h"
#include "shop/PopupInvestPack.h"
#include "shop/PopupVipRank.h"
#include "shop/Subscriptions.h"
#include "shop/UIBoxPanel.h"
#include "shop/UISpinPanel.h"
#include "shop/VideoOffers.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

namespace {

// A player in the menu, with a store and adverts that answer as each test says.
class ShopTest : public testing::Test {
 protected:
  // Store and adverts get their answers before StartGame, so the game comes up with them in place.
  // ASSERT_TRUE needs a function that returns void, and when it fails it ends Open, not the test
  // that called it.
  void Open(const char* store = "buy", const char* ads = "watch", int levels = 40) {
    Settings::SetText("test_store", store);
    Settings::SetText("test_ads", ads);
    Settings::SetInt("PopupDroneFeature", 1);
    StartGame();
    ASSERT_TRUE(game.OpenMenu(levels));
    CloseAll();
  }
  // Hides the popups and gives the game 0.3 seconds to follow, so that the next tap or search
  // doesn't meet a screen that is still closing.
  void CloseAll() {
    GUIManager::Instance()->HideAllUIPopup();
    game.Wait(0.3);
  }
  // What a player would have who starts the game again after it was killed now.
  static std::shared_ptr<PlayerProfile> Saved() {
    // Parses the stored player file afresh and never looks at the profile in memory, so a change
    // that was not written shows up as a difference.
    return PlayerProfile::FromJsonString(
        ProfileManager::Instance()->GetDataFromPath(ProfileManager::GetObfuscatePlayerFile()));
  }

  // Starting is left to Open, because the test settings have to be written first.
  Harness game{{.startsGame = false}};
};

// What a player has of everything that packs, boxes and the wheel can pay.
std::map<std::string, double> Holdings(const PlayerProfile& p) {
  // One map lets a test compare two snapshots with a single ==, and gtest prints the named entries
  // when they differ. The number of records in m_BoughtPack is among them, so a purchase changes
  // the map whatever its pack pays. Gold is not in it; a test that cares about gold compares sGold
  // as well.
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

// Counts the purchases that the makers hear of.
class Revenue : public AnalyticsPort {
 public:
  // Static, because the port is handed over in a unique_ptr and the test keeps no pointer to read
  // from. The count also runs on through the restarts.
  static inline int purchases = 0;
  void LogAttribution(const std::string& name, const std::map<std::string, std::string>&) override {
    // The comparison adds 1 for a purchase and 0 for other events.
    purchases += name == "af_purchase";
  }
};

// Each product meets two kills: one between payment and grant, one between grant and the store's
// hearing of it. The first must not lose the purchase, and the second must not grant it twice.
TEST_F(ShopTest, APurchaseIsGrantedOnceWhereverTheProgramIsKilled) {
  // The port is in place before the first start, so no purchase goes uncounted.
  AnalyticsPort::Use(std::make_unique<Revenue>());
  Open();
  for (const char* product : kProducts) {
    const auto before = Holdings(Profile());
    ProfileManager::Instance()->BuyIAPItem(product);
    // A tenth of a second is long enough for the purchase to be paid and too short for it to be
    // granted. The transaction has to be read now, since the replay further down needs the same
    // one.
    game.Wait(0.1);
    const std::string transaction = Settings::GetText("test_store_transaction");
    game.Kill(); // paid, and not granted
    StartGame();
    // After the restart the grant comes by itself. An empty test_store_open tells that the
    // purchase is closed, and until then the holdings could still be the old ones.
    ASSERT_TRUE(game.WaitFor([] {
      return ProfileManager::Instance() && ProfileManager::Instance()->GetMyProfile() &&
             Settings::GetText("test_store_open").empty();
    })) << product;
    const auto granted = Holdings(Profile());
    EXPECT_NE(before, granted) << product;
    EXPECT_EQ(granted.at("packs"), before.at("packs") + 1) << product;
    // Puts the closed purchase back as open, with the transaction it had. Save has to come before
    // the kill, or the next start would find nothing to deliver again.
    Settings::SetText("test_store_open", product);
    Settings::SetText("test_store_transaction", transaction);
    Settings::Save();
    game.Kill(); // granted just now, and the store hasn't heard of it
    StartGame();
    game.WaitForScene("StartMenu");
    game.Wait(1);
    // The second delivery carries a known transaction and must change nothing, neither the goods
    // nor the number of packs.
    EXPECT_EQ(Holdings(Profile()), granted) << product;
  }
  // The 16 products are delivered twice each, and 16 reports are expected, not 32.
  EXPECT_EQ(Revenue::purchases, int(std::size(kProducts)));
  // Takes the counting port away, so that later tests don't run with it.
  AnalyticsPort::Use(nullptr);
}

// OnBuyIAPSuccess returns whether the grant is safely stored. While it returns false the store has
// to keep the purchase open and deliver it again, so paying and saving must be able to happen in
// different calls.
TEST_F(ShopTest, APurchaseThatCannotBeSavedStaysOpen) {
  Open();
  const std::string places[] = {ProfileManager::GetObfuscatePlayerFile(), Files::Saves() + "/settings.json"};
  // With both the player file and the settings blocked, there is no place left where the grant
  // could be kept.
  for (const std::string& path : places) Harness::BlockFile(path);
  const int gems = Profile().GetGem();
  // The three calls hand in the same transaction, "first", which is how a repeat can be told from
  // a new purchase.
  const auto grant = [] { return ProfileManager::Instance()->OnBuyIAPSuccess("com.quillor.iap.pack2", "first"); };
  EXPECT_FALSE(grant());
  // The first call pays in memory although it returns false. The later calls must find that
  // payment and add nothing to it.
  const int paid = Profile().GetGem();
  EXPECT_GT(paid, gems);
  EXPECT_FALSE(grant());
  // Lifts the block; remove_all also takes away a folder with its contents, should one stand in
  // the file's place.
  for (const std::string& path : places) std::filesystem::remove_all(path);
  EXPECT_TRUE(grant());
  EXPECT_EQ(Profile().GetGem(), paid) << "it is paid once";
}

class OutcomeTest : public ShopTest, public testing::WithParamInterface<const char*> {};

// Runs the same purchase from each selling screen with one store answer per instance. A purchase
// adds exactly one pack record; any other ending shows the failure text and leaves the holdings as
// they were.
TEST_P(OutcomeTest, EveryScreenTellsHowThePurchaseEnded) {
  // The std::string makes this a comparison of letters; two const char* would be compared by
  // address.
  const bool isBought = GetParam() == std::string("buy");
  Open(GetParam());
  // Puts the invest pack and sale 7 on offer, so that their screens in the table have something to
  // sell.
  Profile().OfferInvestPack();
  OfferCalendar{OfferCalendar::PLANNED_SALES, Clock::Local()}.Save();
  Profile().SetSalePackageID(7);
  // Each row names a screen, the data it is opened with and the path of its buy button. The
  // subscription screen stands here twice because its setup value, 0 or 1, picks what is sold.
  const struct {
    UIID screen;
    Data setup;
    const char* button;
  } sales[] = {{UIID::IAPStarterPack, {}, "PopupStarterPack/ButtonBuy"},
               {UIID::SUBCRIPTION, 0, "PopupSubcription/ButtonBuy"},
               {UIID::SUBCRIPTION, 1, "PopupSubcription/ButtonBuy"},
               {UIID::POPUP_INVEST_PACK, {}, "PopupInvestPack/ButtonBuy"},
               {UIID::SpecialOffer, {}, "PopupSpecialOffer/ButtonBuy"},
               {UIID::POPUP_BLACK_FRIDAY, {}, "PopupBlackFriday/ButtonBuy"},
               {UIID::POPUP_EVENT_IAP, 5, "PopupEventIAP/ButtonBuy"},
               {UIID::POPUP_GOLDEN_TICKET, {}, "PopupGoldenTicket/ButtonBuy"},
               {UIID::POPUP_BOXnSPIN, 1, "TicketPack/Buy"},
               {UIID::InApp, {}, "GemSample/Buy"},
               {UIID::POPUP_SPECIAL_UNLOCK, ToData(std::vector{2, 0}), "ButtonUpgrade"}};
  for (const auto& sale : sales) {
    // Taken anew for each row, since after "buy" the earlier rows have already added their packs.
    const auto before = Holdings(Profile());
    OpenPopup(sale.screen, sale.setup);
    FindScreen(sale.screen)->Call("OpenTabGem");
    game.Wait(0.5);
    ASSERT_TRUE(game.Tap(sale.button)) << sale.button;
    // Back is pressed while the loading overlay is up, and the checks below must hold as if it had
    // not been.
    if (Scene::Find("PanelIAPLoading")) game.Back(); // a purchase can't be left
    game.Wait(1);
    // isBought counts as 1 or 0, so one line covers both endings: with 4 packs before, 5 are
    // expected after "buy" and 4 after "cancel".
    EXPECT_EQ(Holdings(Profile()).at("packs"), before.at("packs") + isBought) << sale.button;
    EXPECT_EQ(Scene::Find("TextFailure") != nullptr, !isBought) << sale.button;
    EXPECT_FALSE(Scene::Find("PanelIAPLoading"));
    // The flag must be down after every ending, or it would reach into the next purchase.
    EXPECT_FALSE(ProfileManager::Instance()->IsInstantUnlock);
    if (!isBought) EXPECT_EQ(Holdings(Profile()), before) << sale.button;
    game.Picture(std::string(GetParam()) + "-" + std::to_string(int(sale.screen)));
    game.Wait(1);
    // The result is ignored, because the reward panel need not be there, for example after a
    // cancelled purchase. What counts is that none is left before the next row.
    game.Tap("PanelIAPReward/ButtonOK", 0);
    game.Wait(0.5);
    EXPECT_FALSE(Scene::Find("PanelIAPReward"));
    CloseAll();
  }
}

INSTANTIATE_TEST_SUITE_P(Store, OutcomeTest, testing::Values("buy", "cancel", "none"));

class WatchTest : public ShopTest, public testing::WithParamInterface<const char*> {};

// Goes the whole way to a video in four places. A video that was closed early or failed must leave
// the count as it was and take the overlay away all the same.
TEST_P(WatchTest, OnlyAWatchedVideoPays) {
  const bool isWatched = GetParam() == std::string("watch");
  Open("none", GetParam());
  PlayerProfile& profile = Profile();
  // With the free box gone, a normal box has to be paid for, and the way by video comes into play.
  profile.ConsumeFreeNormalBox();
  // In every row, left must fall when the video pays. Gems rise instead, so their row returns the
  // negative: from 0 to 100 gems, left goes from 0 to -100.
  const struct {
    const char* name;
    UIID screen;
    int tab;
    std::vector<const char*> taps; // the last one starts the video
    std::function<int()> left;     // videos that pay, or seconds until the next one
  } videos[] = {
      {"gems", UIID::InApp, 0, {"TabGems", "ButtonFreeGems"}, [] { return -Profile().GetGem(); }},
      {"chest", UIID::POPUP_BOXnSPIN, 0, {"VideoChest/ButtonWatch"}, [&] { return profile.GetAdsEpicBox(); }},
      {"box",
       UIID::POPUP_BOXnSPIN,
       0,
       {"BoxNormal", "ButtonOpen", "ButtonBuyByVideo"},
       [&] { return profile.GetAdsNormalBox(); }},
      {"wheel", UIID::POPUP_BOXnSPIN, 1, {"ButtonVideo"}, [&] { return profile.GetAdsSpin(); }},
  };
  for (const auto& video : videos) {
    CloseAll();
    OpenPopup(video.screen, video.tab);
    game.Wait(0.5);
    // Both numbers are read after the popup is open and before the first tap, so that opening the
    // screen can't count as a payment.
    const int left = video.left(), boxes = profile.GetTotalStorageEpicBox();
    for (const char* button : video.taps) {
      ASSERT_TRUE(game.Tap(button)) << button;
      game.Wait(0.5);
    }
    game.Wait(1);
    game.Picture(std::string("video-") + GetParam() + "-" + video.name);
    EXPECT_EQ(video.left() < left, isWatched) << video.name;
    // The chest's video puts one epic box into storage, which the falling count of videos alone
    // would not prove.
    if (video.name == std::string("chest")) EXPECT_EQ(profile.GetTotalStorageEpicBox(), boxes + isWatched);
    EXPECT_FALSE(Scene::Find("PanelIAPLoading"));
    // A watched video is followed by its show, and the wheel may take up to 12 seconds to stop.
    // Without that wait the next row would begin in the middle of it.
    game.Wait(isWatched ? 12 : 0.5);
    game.Picture(std::string("video-") + GetParam() + "-" + video.name + "-end");
    game.Tap("PanelIAPReward/ButtonOK", 0);
    // The gem shop is the one place here that answers a watched video with a message.
    EXPECT_EQ(game.IsOpen(UIID::MESSAGE), isWatched && video.screen == UIID::InApp) << video.name;
  }
}

INSTANTIATE_TEST_SUITE_P(Ads, WatchTest, testing::Values("watch", "close", "fail"));

TEST_F(ShopTest, AVideosBoxComesBesideTheFreeOne) {
  Open("none", "watch");
  // The sum of free and stored boxes. A box opened for a video must be taken from neither, so the
  // sum has to stay.
  const auto held = [] { return Profile().GetFreeNormalBox() + Profile().GetTotalStorageNormalBox(); };
  const int before = held();
  ASSERT_GT(Profile().GetFreeNormalBox(), 0);
  OpenPopup(UIID::POPUP_BOXnSPIN, 0);
  game.Wait(0.5);
  ASSERT_TRUE(game.Tap("BoxNormal"));
  game.Wait(0.5);
  ASSERT_TRUE(game.Tap("ButtonWatchFree"));
  game.Wait(5);
  EXPECT_EQ(held(), before);
  // The day's video for a normal box is used up by this one.
  EXPECT_EQ(Profile().GetAdsNormalBox(), 0);
  EXPECT_FALSE(game.Tap("ButtonWatchFree", 0.5)); // half an hour until the next
}

// Price and goods have to reach the player file together. A kill between two separate saves would
// cost the player one or the other.
TEST_F(ShopTest, GoldAndGemsBuyWhatTheyPayForInOneSave) {
  Open();
  PlayerProfile& profile = Profile();
  profile.AddGem(5000);
  profile.AddGold(1e7);
  // A single step is allowed before the file is read, so a payout that is saved later than its
  // price fails here. Holdings has no gold, hence the second comparison.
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
    // At least, not exactly: an epic box can hold gems itself. From 5000 gems and a price of 200,
    // anything from 4800 up is right.
    EXPECT_GE(profile.GetGem(), gems - box.price);
    // The price of 1000 marks the device box, which brings three devices.
    if (box.price == 1000) EXPECT_EQ(int(profile.ownedDIs.size()), devices + 3);
    // The longer wait leaves time for the opening to play before the way back to the boxes
    // appears.
    ASSERT_TRUE(game.Tap("ButtonBoxes", 8));
  }
  ASSERT_TRUE(game.Tap("TabSpin"));
  // Uses up the free spin and the remaining ones, so that the tap on the hub finds nothing to spin
  // with.
  profile.ConsumeFreeSpin();
  profile.ConsumeRemainingSpin(profile.GetRemainingSpinTime());
  ASSERT_TRUE(game.Tap("Spin/Hub")); // without a ticket
  game.Wait(0.2);
  game.Picture("no-ticket");
  // Either part of the panel may take the tap; the card is tried when the dim area can't be
  // tapped.
  ASSERT_TRUE(game.Tap("PanelOutOfTickets/Dim") || game.Tap("PanelOutOfTickets/Card"));
  const BigNumber gold = profile.GetGold();
  ASSERT_TRUE(game.Tap("Spin/ButtonGold"));
  isSaved("wheel");
  EXPECT_NE(profile.GetGold().ToString(), gold.ToString());
  EXPECT_EQ(profile.GetDailyBoughtSpin(), 1);
}

// The prize is given by the profile and the wheel merely shows it, so the slot under the pointer
// has to agree with the prize view. Twelve spins make an agreement by chance unlikely.
TEST_F(ShopTest, TheWheelStopsOnThePrizeThatItHasGiven) {
  Open();
  OpenPopup(UIID::POPUP_BOXnSPIN, 1);
  game.Wait(0.5);
  auto* wheel = GUIManager::Instance()->GetUICanvasByID(UIID::POPUP_BOXnSPIN)->GetInChildren<UISpinPanel>();
  // Without the free spin, every round lives on the one ticket that it adds.
  Profile().ConsumeFreeSpin();
  for (int spin = 0; spin < 12; ++spin) {
    Profile().AddRemainingSpinTime(1);
    // The ticket was added to the profile directly, so the panel has to be set up again to offer
    // the spin.
    wheel->Setup();
    game.Steps(2);
    ASSERT_TRUE(game.Tap("Spin/ButtonSpin"));
    game.Steps(2);
    game.Back();
    EXPECT_TRUE(game.IsOpen(UIID::POPUP_BOXnSPIN)); // it can't be left now
    game.Tap("TabBox");
    // The tab must not switch either; BoxList would be there if it had.
    EXPECT_FALSE(Scene::Find("BoxList"));
    ASSERT_TRUE(game.WaitFor([&] { return Scene::Find("PrizeView") != nullptr; }, 12));
    // Read while the prize view is up, when the wheel has stopped.
    const int slot = wheel->SlotAtPointer();
    // Slot 0 must never come up under the pointer.
    EXPECT_NE(slot, 0);
    const Object* won = Scene::Find("WonPrize");
    // Slots are taken in the order in which they hang below the wheel, so the slot number serves
    // as the index.
    const Object* shown = Scene::Find("Wheel")->GetAllInChildren<UISpinSlot>(false)[size_t(slot)]->GetObject();
    EXPECT_EQ(won->Find("Amount")->Get<Text>()->Value, shown->Find("Amount")->Get<Text>()->Value) << spin;
    // The pictures are compared when the prize shows no Piece; otherwise the amount has to do.
    if (!won->Find("Piece")->IsSelfActive())
      EXPECT_EQ(won->Find("Picture")->Get<Image>()->Source, shown->Find("Picture")->Get<Image>()->Source) << spin;
    ASSERT_TRUE(game.WaitFor([] { return !Scene::Find("PrizeView"); }));
  }
  // Twelve spins, twelve steps of the level: none was lost and none counted twice.
  EXPECT_EQ(Scene::Find("LevelProgress")->Find("Label")->Get<Text>()->Value, "12/25");
  game.Back();
  game.Wait(0.5);
  EXPECT_FALSE(game.IsOpen(UIID::POPUP_BOXnSPIN));
}

TEST_F(ShopTest, AScreenThatComesUpMeanwhileLocksNeitherWheelNorBoxes) {
  Open();
  Profile().AddRemainingSpinTime(5);
  Profile().AddStorageNormalBox(5);
  // Lays the settings screen over the shop in mid-animation and leaves it again. Returns whether
  // the shop is back on top, which the rest of the test relies on.
  const auto interrupt = [&] {
    game.Wait(0.5);
    OpenPopup(UIID::SETTING);
    game.Wait(0.5);
    game.Back();
    game.Wait(0.5);
    return game.IsOpen(UIID::POPUP_BOXnSPIN);
  };
  OpenPopup(UIID::POPUP_BOXnSPIN, 1);
  ASSERT_TRUE(game.Tap("ButtonFree"));
  ASSERT_TRUE(interrupt());
  // The interrupted spin counts all the same.
  EXPECT_EQ(Profile().GetSpinLevelProgressString(), "1/25");
  ASSERT_TRUE(game.Tap("Spin/ButtonSpin"));
  EXPECT_FALSE(game.Tap("MainShop", 0.5)); // the bars are locked, too
  // A second spin that counts proves that the wheel was not left locked.
  ASSERT_TRUE(game.WaitFor([] { return Profile().GetSpinLevelProgressString() == "2/25"; }, 12));
  ASSERT_TRUE(game.Tap("TabBox") && game.Tap("BoxNormal") && game.Tap("ButtonOpen"));
  ASSERT_TRUE(interrupt());
  // An opening that was cut short must not leave the reward at some size in between.
  EXPECT_EQ(Scene::Find("BoxReward")->LocalScale(), Vec2::One());
  EXPECT_TRUE(game.Tap("ButtonOpen", 1));
}

// Opens boxes in bulk, because their contents are drawn at random: sizes and ranges must hold for
// every box, while rare contents have to turn up at least once.
TEST_F(ShopTest, BoxesHoldWhatTheirKindPromises) {
  Open();
  PlayerProfile& profile = Profile();
  const auto count = [](const ItemPackageList& rewards, Item item) {
    return std::ranges::count(rewards, item, [](const auto& reward) { return reward->item; });
  };
  // At 34 levels one device in 400 boxes is a failure; at 35 the 400 boxes give devices ample
  // chance to appear.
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
      // The division is one of integers, so both 34 and 35 levels give 1 + 1 = 2 and a lower limit
      // of 4000 gold.
      for (const auto& reward : normal)
        if (reward->item == Item::GOLD) EXPECT_TRUE(reward->amount >= 2000 * (1 + levels / 20)) << reward->amount;
    }
    EXPECT_EQ(devices > 0, levels == 35);
  }
  // The loop leaves the player at 35 levels, and the 5500 gold told here belongs to that level.
  const auto told = ChancesOf(BoxType::NORMAL);
  EXPECT_EQ(std::ranges::find(told, Item::GOLD, [](const auto& row) { return row.first.item; })->first.amount, 5500);
  EXPECT_EQ(ChancesOf(BoxType::LEGEND).back().first.item, Item::DEVICE_ITEM);
  OpenPopup(UIID::POPUP_BOXnSPIN, 0);
  for (const BoxType type : {BoxType::NORMAL, BoxType::EPIC, BoxType::LEGEND}) {
    auto* boxes = FindScreen(UIID::POPUP_BOXnSPIN)->GetInChildren<UIBoxPanel>();
    boxes->ShowPanelPreopen(int(type));
    boxes->OnInfo();
    game.Wait(0.5);
    game.Picture("box-info-" + std::to_string(int(type)));
    // CutTexts returns the texts that don't fit. Comparing with "" rather than testing for
    // emptiness makes a failure print them.
    EXPECT_EQ(Harness::CutTexts(*boxes->GetObject()), "");
    boxes->OnInfo();
  }
  const ItemPackageList legend = OpenLootBox(BoxType::LEGEND);
  ASSERT_EQ(legend.size(), 6u);
  // The sixth item is the legend box's promise: a device that is looked up by id4 and has to be
  // legendary.
  EXPECT_EQ(Catalogue().GetDeviceItemDataByID(legend.back()->id4)->rarity, Rarity::Legendary);
  EXPECT_EQ(count(OpenLootBox(BoxType::DEVICE), Item::DEVICE_ITEM), 3);

  for (int i = 0; i < 20; ++i) { // on a screen of its own
    // The flag changes what a box must hold: an epic box still has five items, at least one of
    // them from the list below, and a legend box has five in place of six.
    const ItemPackageList epic = OpenLootBox(BoxType::EPIC, true);
    EXPECT_EQ(epic.size(), 5u);
    EXPECT_TRUE(std::ranges::any_of(epic, [](const auto& reward) {
      return reward->id2 > 0 || reward->item == Item::GOLDEN_TICKET || reward->item == Item::LEGEND_BOX_KEY ||
             (reward->item == Item::GEM && reward->amount == 100);
    }));
  }
  EXPECT_EQ(OpenLootBox(BoxType::LEGEND, true).size(), 5u);

  profile.AddStorageNormalBox(2);
  // A stored box can be seen to go only when no free one is left, and the boxes opened above have
  // used that up. Hence the check for 0 before the last opening.
  const int free = profile.GetFreeNormalBox(), stored = profile.GetTotalStorageNormalBox();
  ASSERT_EQ(free, 0);
  OpenLootBox(BoxType::NORMAL);
  EXPECT_EQ(profile.GetTotalStorageNormalBox(), stored - 1);
}

TEST_F(ShopTest, TheInvestmentPaysEachReachedLevelOnce) {
  Open();
  PlayerProfile& profile = Profile();
  const int before = profile.GetGem();
  // Returns the gems gained since the start of the test, not since the last call. OnClaim runs
  // twice on every row, so a level that paid twice would raise the sum.
  const auto claimAll = [&](int levels) {
    profile.m_IndexLevelPass = levels;
    OpenPopup(UIID::POPUP_INVEST_PACK);
    for (UILevelPackReward* row :
         FindScreen(UIID::POPUP_INVEST_PACK)->GetObject()->GetAllInChildren<UILevelPackReward>(false))
      for (int taps = 0; taps < 2; ++taps) row->OnClaim();
    return profile.GetGem() - before;
  };
  EXPECT_EQ(claimAll(100), 0); // not bought
  profile.BuyInvestPack();
  EXPECT_EQ(claimAll(29), 0);
  // The sums run on: 3500 up to level 52 and 35000 up to level 100, so the last call adds 31500.
  // Levels claimed earlier add nothing.
  EXPECT_EQ(claimAll(52), 3500);
  // The state stays at 2 while levels are still to be paid and goes to 3 with the last one.
  EXPECT_EQ(profile.GetInvestPackState(), 2);
  EXPECT_EQ(claimAll(100), 35000);
  EXPECT_EQ(profile.GetInvestPackState(), 3);
}

TEST_F(ShopTest, VipRewardsAreClaimedOnce) {
  Open();
  PlayerProfile& profile = Profile();
  // 20000 points are enough for rank 8 and not for rank 9, so the loop also tries one rank that
  // must refuse.
  profile.AddVipPoint(20000);
  for (int rank = 1; rank <= 9; ++rank) {
    const int tickets = profile.GetRemainingCoopTicket();
    OpenPopup(UIID::VIP_RANK, rank);
    game.Wait(0.5);
    // The second tap is there to be refused, and its result is ignored because the button may be
    // gone by then.
    for (int taps = 0; taps < 2; ++taps) game.Tap("ButtonClaim");
    EXPECT_EQ(profile.IsClaimedVip(rank), rank <= 8);
    // Rank 8 alone brings a coop ticket; the comparison adds 1 there and 0 elsewhere.
    EXPECT_EQ(profile.GetRemainingCoopTicket(), tickets + (rank == 8));
    // The list must hold a claimed rank once, since a second entry would mean a second claim.
    EXPECT_EQ(std::ranges::count(profile.m_ClaimedVip, rank), rank <= 8);
  }
  EXPECT_FALSE(profile.HasAnyVipToClaim());
  // Drags in ten moves with a game step before each, so that the screen sees a movement and not a
  // jump: from 0.7 to 0.3 goes by 0.04 a time. Returns the title of the rank then shown.
  const auto swipe = [&](double from, double to) { // right over a button
    game.Press({from, 0.33});
    for (int i = 1; i <= 10; ++i) game.Steps(1), game.Move({from + (to - from) * i / 10, 0.33});
    game.Steps(1);
    game.Release();
    game.Steps(2);
    return FindScreen(UIID::VIP_RANK)->GetObject()->Find("TextTitle")->Get<Text>()->Value;
  };
  EXPECT_EQ(swipe(0.7, 0.3), "VIP 10");
  // Rank 10 is the last, so the second swipe stays there.
  EXPECT_EQ(swipe(0.7, 0.3), "VIP 10");
  EXPECT_EQ(swipe(0.3, 0.7), "VIP 9");
}

// The widgets that a layout can take, and no screen holds now.
TEST_F(ShopTest, WidgetsInReserveWork) {
  Open("buy", "watch");
  // The VIP screen lends its content area: its own children are hidden and the widgets are built
  // in their place.
  UICanvas* shelf = FindScreen(UIID::VIP_RANK);
  OpenPopup(UIID::VIP_RANK);
  Object& content = *shelf->GetObject()->Find("Content");
  for (Object* child : content.Children()) child->SetActive(false);
  const auto textOf = [](Object* part, const char* name) { return part->Find(name)->Get<Text>()->Value; };

  Object* reselect = Template("ReselectRow").Make(&content);
  reselect->Get<IAPReselect>()->SetView(*Catalogue().GetIAPPackageByProductID("com.quillor.iap.gunpack1"));
  Object* card = Template("VipBenefitCard").Make(&content);
  card->Get<UIVipBenefit>()->Setup(Picture("ico-VIP_3"), Picture("item_17"), 3, "More spins");
  EXPECT_EQ(textOf(card, "LabelVipRank"), "VIP 3");
  Object* week = Template("WeekSubscription").Make(&content);
  // The last argument is the number of days that the label tells.
  week->Get<UIPremiumSub7Days>()->Setup(100, 30, 310, 7);
  EXPECT_EQ(textOf(week, "TextPremiumTime"), "For 7 days");

  auto ladder = std::make_shared<AdsPackage>();
  const auto tickets = std::make_shared<ItemPackage>(Item::GOLDEN_TICKET, 100);
  const auto step = std::make_shared<AdsSalePackage>(AdsSalePackage{tickets, 0, Currency::ADS});
  // The same step stands in the ladder twice, so one video takes the limit to 1/2 and leaves
  // another to come.
  ladder->Init(300, "test", {step, step});
  Object* panel = Template("VideoLadder").Make(&content);
  panel->Get<UIPanelAdsPackage>()->Setup(ladder);
  const int before = Profile().GetGoldenTicket();
  game.Wait(0.3);
  game.Picture("in-reserve");
  ASSERT_TRUE(game.Tap("VideoLadder/ButtonWatch"));
  game.Wait(2);
  EXPECT_EQ(Profile().GetGoldenTicket(), before + 100);
  EXPECT_EQ(textOf(panel, "TextLimit"), "Limit: 1/2");
  EXPECT_FALSE(game.Tap("VideoLadder/ButtonWatch", 0.5)); // a pause after each
  ASSERT_TRUE(game.Tap("ReselectRow/Buy"));
  game.Wait(1);
  // The gun pack set in the row above has the ID 19.
  EXPECT_TRUE(Profile().IsBoughtPack(19));
}

TEST_F(ShopTest, AnOfferCanDoubleItsGemsInPlaceOfALowerPrice) {
  Open();
  // The pack is changed in the catalogue itself, so the popup and the purchase both go by the
  // doubled offer.
  IAPPackage* sale = Catalogue().GetIAPPackageSaleByID(7);
  sale->saleType = SALE_TYPE::DOUBLE;
  sale->isDouble = true;
  OfferCalendar{OfferCalendar::PLANNED_SALES, Clock::Local()}.Save();
  Profile().SetSalePackageID(7);
  OpenPopup(UIID::SpecialOffer);
  game.Wait(0.5);
  game.Picture("double-offer");
  EXPECT_EQ(Scene::Find("NewAmount")->Get<Text>()->Value, "8200");
  ASSERT_TRUE(game.Tap("PopupSpecialOffer/ButtonBuy"));
  game.Wait(1);
  // The player begins without gems, so the balance equals the amount that the popup promised.
  EXPECT_EQ(Profile().GetGem(), 8200);
}

TEST_F(ShopTest, PumpkinsPayOnceWhetherTheyAreSpentOrNot) {
  Open();
  // 60 pumpkins came in and 55 are spent. The tiers for 20 and 50 must pay although 5 are left, so
  // what counts is the number ever collected.
  Profile().AddEventItem(GAME_EVENT_TYPE::HALLOWEEN, 60);
  Profile().ConsumeEventItem(GAME_EVENT_TYPE::HALLOWEEN, 55);
  OpenPopup(UIID::InApp);
  FindScreen(UIID::InApp)->Call("OpenTabHalloween");
  game.Wait(1.5);
  // The second round claims every tier again and must add nothing.
  for (int taps = 0; taps < 2; ++taps)
    for (auto* tier : FindScreen(UIID::InApp)->GetObject()->GetAllInChildren<HalloweenSaleRewardPackUI>(false))
      tier->OnClaim();
  EXPECT_EQ(Profile().GetGem(), 200 + 500 + 1000); // for 10, 20 and 50
}

TEST_F(ShopTest, GoldenTicketsFlyToTheDronesAndBringGems) {
  Open();
  // The drone panel comes first and the ticket popup is laid over it, so the tickets have
  // somewhere to fly.
  OpenPopup(UIID::DRONE_PANEL);
  OpenPopup(UIID::POPUP_GOLDEN_TICKET, {}, false);
  game.Wait(0.5);
  const int tickets = Profile().GetGoldenTicket();
  ASSERT_TRUE(game.Tap("PopupGoldenTicket/ButtonBuy"));
  game.Wait(1.2);
  game.Picture("golden-tickets");
  EXPECT_EQ(Profile().GetGoldenTicket(), tickets + 300);
  EXPECT_EQ(Profile().GetGem(), 100);
}

int PacksForSale() {
  int count = 0;
  // Rows stay in the list when they are sold out and lose their buy button, so active buttons are
  // counted, not rows. It looks at the current popup alone, which must be the one meant.
  for (const EventSalePackUI* row :
       GUIManager::Instance()->GetCurrentPopup()->GetObject()->GetAllInChildren<EventSalePackUI>(false))
    count += row->GetObject()->Find("ButtonBuy")->IsActive();
  return count;
}

TEST_F(ShopTest, AMonthlyPackIsAlsoSoldWhenItIsDeliveredLate) {
  Open();
  // The first round finds six packs, buys one and kills the game before delivery. The second finds
  // five, which shows that a pack delivered after a restart is taken off sale as well.
  for (const int packs : {6, 5}) {
    OpenPopup(UIID::InApp);
    game.Wait(0.5);
    ASSERT_TRUE(game.Tap("TabSales"));
    game.Wait(0.5);
    EXPECT_EQ(PacksForSale(), packs);
    if (packs == 5) break;
    ASSERT_TRUE(game.Tap("Sales/ButtonBuy"));
    game.Wait(0.2); // it is paid for, and no more
    const int gems = Profile().GetGem();
    game.Kill();
    Open();
    game.Wait(1);
    // The gems were noted before the kill, so the rise comes from the delivery after the restart.
    EXPECT_GT(Profile().GetGem(), gems);
    game.Tap("PanelIAPReward/ButtonOK", 0);
    CloseAll();
  }
}

TEST_F(ShopTest, LimitedPacksAreSoldOut) {
  Open();
  const auto packs = PacksForSale;
  OpenPopup(UIID::POPUP_BLACK_FRIDAY);
  game.Wait(0.5);
  EXPECT_EQ(packs(), 3);
  ASSERT_TRUE(game.Tap("ButtonBuy"));
  game.Wait(3);
  EXPECT_EQ(packs(), 2);
  game.Tap("PanelIAPReward/ButtonOK");
  CloseAll();

  OpenPopup(UIID::InApp);
  game.Wait(0.5);
  ASSERT_TRUE(game.Tap("TabSales"));
  game.Wait(0.5);
  EXPECT_EQ(packs(), 6);
  ASSERT_TRUE(game.Tap("Sales/ButtonBuy"));
  game.Wait(3);
  EXPECT_EQ(packs(), 5);
  // A new month puts the bought pack back on sale, and the open list has to follow without being
  // opened again.
  EventManager::TriggerEvent("reset_eventsale_month");
  game.Steps(2);
  EXPECT_EQ(packs(), 6);
  game.Tap("PanelIAPReward/ButtonOK");
  FindScreen(UIID::InApp)->Call("OpenTabHalloween");
  game.Steps(2);
  EXPECT_EQ(packs(), 6);
  // The end of the Halloween sale must empty its list while the player is looking at it.
  EventManager::TriggerEvent("halloween_sale_stop");
  EXPECT_EQ(packs(), 0);
}

TEST_F(ShopTest, StarterPacksComeInTurnUntilAllAreBought) {
  Open();
  OfferCalendar{OfferCalendar::STARTER, DateTimeManager::Now()}.Save();
  auto* offers = Scene::FindOne<DailySaleMananager>();
  // Brings the offers up to date before it asks, since a purchase or a changed rank may have moved
  // them on. -1 stands for no starter pack.
  const auto offered = [&] {
    offers->UpdateAllSale();
    const IAPPackage* pack = DailySaleMananager::GetStarterPackOnOffer();
    return pack ? pack->packID : -1;
  };
  Profile().m_VipRank = 1; // has paid before
  EXPECT_EQ(offered(), 1);
  ASSERT_TRUE(game.Tap("GroupOffers") && game.Tap("ButtonStarterPack"));
  EXPECT_TRUE(game.IsOpen(UIID::IAPStarterPack));
  CloseAll();
  // A player who has paid is offered pack 1 first; one who has not begins with pack 9. The loop
  // buys whatever is on offer, and each purchase has to bring up the next ID.
  Profile().m_VipRank = 0;
  for (const int id : {9, 1, 10, 11}) {
    ASSERT_EQ(offered(), id);
    ProfileManager::Instance()->BuyIAPItem(Catalogue().GetIAPPackByID(id)->productID);
    game.Wait(1);
  }
  EXPECT_EQ(offered(), -1);
  // With no starter pack left, the calendar moves on to the random sales, and one of them is
  // current at once.
  EXPECT_EQ(OfferCalendar::Load(DateTimeManager::Now()).phase, OfferCalendar::RANDOM_SALES);
  EXPECT_NE(Profile().GetSaleIdCurrent(), -1);
}

TEST_F(ShopTest, TheSaleOfADayEndsWithItAndWithAWrongClock) {
  Open();
  // The clock is set first, and LoadTimeCurrent then makes the date manager take it over. Days are
  // counted from the first day of the test, not from the last jump.
  const auto pass = [this](DateTime then) {
    Clock::Set(then);
    DateTimeManager::Instance()->LoadTimeCurrent();
    game.Wait(0.5);
  };
  const DateTime today = Clock::Utc();
  pass(today.AddDays(4)); // a day of doubled gems, which is no offer
  ASSERT_EQ(Profile().GetSaleIdCurrent(), 19);
  EXPECT_FALSE(DailySaleMananager::GetSaleOnOffer());
  pass(today.AddDays(5));
  OpenPopup(UIID::SpecialOffer);
  game.Wait(0.5);
  ASSERT_TRUE(game.IsOpen(UIID::SpecialOffer));
  pass(today.AddDays(6));
  // The popup was opened on day 5. When day 6 comes it closes by itself, and a message tells the
  // player why.
  EXPECT_FALSE(game.IsOpen(UIID::SpecialOffer));
  EXPECT_TRUE(game.IsOpen(UIID::MESSAGE));
  CloseAll();
  for (const int day : {2000, 2001, 7}) pass(today.AddDays(day)); // years ahead, and right again
  // An offer that began on the wrong date, years ahead, must not last until then. Back on day 7,
  // the sale has to begin on that day.
  EXPECT_EQ(Profile().GetTimeBeginSpecialOffer().Date(), today.AddDays(7).Date());
}

// Day by day, as the menu shows them to a player who never pays.
TEST_F(ShopTest, ThirtyDaysOfOffers) {
  Open("none");
  auto* offers = Scene::FindOne<DailySaleMananager>();
  std::string calendar;
  for (int day = 0; day < 30; ++day) {
    // Starter pack and daily sale exclude each other: the sale ID is -1 exactly when a starter
    // pack is on offer.
    const int sale = Profile().GetSaleIdCurrent();
    const IAPPackage* starter = DailySaleMananager::GetStarterPackOnOffer();
    EXPECT_NE(starter != nullptr, sale != -1) << day;
    // One letter a day: s for a starter pack, 2 for the day of doubled gems, which is sale 19, and
    // d for any other sale.
    calendar += starter ? "s" : sale == 19 ? "2" : "d";
    // ShowPack must open the popup that fits the day, and neither of the two on a day of doubled
    // gems.
    offers->ShowPack();
    EXPECT_EQ(game.IsOpen(UIID::IAPStarterPack), starter != nullptr) << day;
    EXPECT_EQ(game.IsOpen(UIID::SpecialOffer), !starter && sale != 19) << day;
    CloseAll();
    Clock::Set(Clock::Utc().AddHours(24));
    DateTimeManager::Instance()->LoadTimeCurrent();
    game.Wait(0.2);
  }
  EXPECT_EQ(calendar.substr(0, 12), "sss2ddddddds");
  // From index 11 on, a starter pack comes every sixth day: at 11, 17, 23 and 29, with five days
  // of sales between.
  for (size_t day = 11; day < calendar.size(); ++day) EXPECT_EQ(calendar[day] == 's', (day - 11) % 6 == 0) << calendar;
}

}
