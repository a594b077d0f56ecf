/*
 * Plays through crafting, wearing and buying devices on their popups and compares the profile's
 * device lists before and after. The fixture adds random devices of a given rarity, star and type,
 * and follows them by the ownedID that Add returns. Two plain tests at the end need no running
 * game: one for the order of rarities, one for drone records turned into data and back.
 */
#include "HangarRoom.h"
#include "data/GameData.h"
#include "engine/DateTime.h"
#include "profile/ProfileManager.h"
#include "ui/base/UIID.h"
#include "ui/hangar/DroneData.h"
#include "ui/hangar/PopupCraftingItem.h"
#include "ui/hangar/PopupEquipItemDetails.h"
#include "ui/hangar/UIDeviceItem.h"

namespace {

class DeviceTest : public HangarRoom {
 protected:
  // The base constructor has run by now, so the game already stands in its menu when this is set.
  DeviceTest() { Settings::SetInt("showed_tutorial_device", 1); }
  static int Add(Rarity rarity, int star, PartType type) {
    return Profile().AddDeviceItem(Catalogue().GetRandomDeviceItem(rarity, star, type)->id)->ownedID;
  }
  static size_t Count() { return Profile().GetOwnedDeviceItems().size(); }
  // Taps the first devices of the open list.
  void Choose(int count) {
    const Object* list = Scene::Find("PopupCraftingItem")->Find("Tiles");
    // The count goes down only for active tiles, since && stops at a hidden one. With fewer active
    // tiles than asked for, all of them are tapped.
    for (UIDeviceItem* tile : list->GetAllInChildren<UIDeviceItem>(false))
      if (tile->IsActive() && count-- > 0) tile->OnClick();
  }
};

TEST_F(DeviceTest, ACraftNeitherLosesNorMakesDevices) {
  for (int i = 0; i < 4; ++i) Add(Rarity::Common, i, PartType::SUB);
  // One of the four is worn, which leaves exactly the three that a craft needs.
  Profile().EquipDeviceItem(Profile().GetOwnedDeviceItems()[0], 0);
  const int price = 3 * 1'000'000;
  const auto openWith = [&](int gold) {
    Own(gold, 0);
    Open(UIID::POPUP_CRAFTING_ITEM);
  };
  openWith(price);
  Choose(2);
  game.Tap("ButtonCraft", 0);
  game.Wait(3);
  EXPECT_EQ(Count(), 4u); // two aren't enough

  openWith(0);
  Choose(3);
  game.Wait(0.3);
  game.Picture("craft");
  ASSERT_TRUE(game.Tap("ButtonCraft"));
  game.Wait(3);
  EXPECT_TRUE(Harness::IsOpen(UIID::MESSAGE)); // no gold
  EXPECT_EQ(Count(), 4u);

  openWith(price);
  // Five are asked for but only three can be tapped. Were the worn one among them, the last check
  // of this test would fail.
  Choose(5); // the one that is worn isn't offered
  const int energy = Profile().GetCraftingTime();
  ASSERT_TRUE(game.Tap("ButtonCraft"));
  game.Wait(0.5);
  game.Back(); // before the machine is done
  game.Wait(1);
  // Four devices less the three used, plus the new one, make 2. The worn device keeps index 0 and
  // the crafted one follows it, although the screen was left early.
  ASSERT_EQ(Count(), 2u);
  EXPECT_EQ(Profile().GetCraftingTime(), energy - 1);
  EXPECT_LT(Profile().GetGold(), BigNumber(price));
  EXPECT_EQ(Profile().GetOwnedDeviceItems()[1]->deviceItemData->deviceSlotType, PartType::SUB);
  EXPECT_TRUE(Profile().IsEquipDeviceItem(Profile().GetOwnedDeviceItems()[0]));
}

TEST_F(DeviceTest, TheBestAreWornAndAddUp) {
  // Rarity counts before stars: the Common device with 5 stars has to come after the Epic one with
  // 2. Adding them out of order shows that the places are filled by worth and not by age.
  const int good = Add(Rarity::Epic, 2, PartType::MAIN), poor = Add(Rarity::Common, 5, PartType::MAIN),
            best = Add(Rarity::Epic, 3, PartType::MAIN), worst = Add(Rarity::Common, 0, PartType::MAIN);
  // Gives twenty devices to each of the part types 1 and 2, enough that no place in the other two
  // lists may stay at -1.
  for (int i = 0; i < 40; ++i) Add(Rarity(i % 4 + 1), i % 6, PartType(i % 2 + 1));
  Open(UIID::POPUP_EQUIPMENT_ITEM);
  ASSERT_TRUE(game.Tap("ButtonEquipBest"));
  EXPECT_EQ(Profile().qMs, (std::vector{best, good, poor}));
  EXPECT_EQ(std::ranges::count(Profile().qSs, -1) + std::ranges::count(Profile().qCs, -1), 0);
  game.Wait(0.3);
  game.Picture("equipment");
  ASSERT_TRUE(game.Tap("ButtonStatistic"));
  game.Wait(0.5);
  game.Picture("statistic");

  Open(UIID::POPUP_EQUIP_ITEM_DETAILS, 0);
  // Tiles without a device are passed over. The result is null if the device has no tile, so ask
  // only for devices that the open list shows.
  const auto tileOf = [](int device) {
    const Object* list = Scene::Find("PopupEquipItemDetails")->Find("Tiles");
    for (UIDeviceItem* tile : list->GetAllInChildren<UIDeviceItem>(false))
      if (tile->GetDevice() && tile->GetDevice()->ownedID == device) return tile;
    return static_cast<UIDeviceItem*>(nullptr);
  };
  tileOf(worst)->OnClick();
  game.Wait(0.2);
  EXPECT_FALSE(Harness::FindControl("ButtonEquip")); // no place is free
  tileOf(good)->OnClick();
  game.Wait(0.2);
  ASSERT_TRUE(game.Tap("ButtonUnEquip"));
  tileOf(worst)->OnClick();
  game.Wait(0.2);
  game.Picture("equip");
  const auto* screen = GUIManager::Instance()->Get<PopupEquipItemDetails>(UIID::POPUP_EQUIP_ITEM_DETAILS);
  EXPECT_EQ(screen->GetSelectedDeviceItem()->ownedID, worst);
  ASSERT_TRUE(game.Tap("ButtonEquip"));
  // The new device takes the place that was freed, the second, and the others don't move up.
  EXPECT_EQ(Profile().qMs, (std::vector{best, worst, poor}));
}

TEST_F(DeviceTest, PieceOffersAreBoughtOnceAndRenewedAfterADay) {
  Own(0, 0);
  Open(UIID::POPUP_EQUIPMENT_ITEM);
  Object* panel = Template("DailyPieces").Make(Object::Make("Shelf", Scene::Find("PopupEquipItem")));
  game.Wait(0.5);
  game.Picture("pieces-day");
  // Asks the manager anew at each call, while first keeps hold of the pack from before the
  // renewal.
  const auto offer = [] { return ProfileManager::Instance()->GetSellingDevicePiecePack()[0]; };
  const auto first = offer();
  ASSERT_TRUE(game.Tap("DailyPieces/Buy"));
  game.Wait(0.5);
  // With an empty purse the tap must leave the offer open, so that it can still be bought below.
  EXPECT_FALSE(first->isBought);
  game.Back();
  Own(100'000'000, 100'000);
  game.Wait(0.5);
  ASSERT_TRUE(game.Tap("DailyPieces/Buy"));
  EXPECT_TRUE(first->isBought);
  EXPECT_EQ(Profile().GetMachinePartById(first->id, first->partType)->piece, first->amount);

  Profile().SetDateTimeSellPieceDevice(Clock::Local().AddHours(-74)); // three days and two hours ago
  panel->SetActive(false);
  panel->SetActive(true);
  game.Wait(0.5);
  EXPECT_FALSE(offer()->isBought);
  // The date moves on by whole days and not to the present: 74 hours less 72 leaves 2 hours, or
  // 7200 seconds. The 60 allow for the time that the test itself takes.
  EXPECT_NEAR(Clock::Local() - Profile().GetDateTimeSellPieceDevice(), 7200, 60);
}

TEST(Rarities, EndWithLegends) {
  using enum Rarity;
  // The highest rarity stays as it is, and the value 0, below Common, leads to Common.
  for (const auto& [rarity, next] :
       {std::pair(Common, Rare), {Rare, Epic}, {Epic, Legendary}, {Legendary, Legendary}, {Rarity(0), Common}})
    EXPECT_EQ(PopupCraftingItem::GetNextRarity(rarity), next);
}

TEST(Drones, TravelAsRecords) {
  // 4.5 has an exact binary form, so the damage can be compared without a tolerance.
  const DroneUserData sent{{{.ID = 2, .requiredDroneID = 1, .isLock = true, .droneName = "Halo", .damage = 4.5f}}};
  DroneUserData received;
  ASSERT_TRUE(FromData(ToData(sent), received));
  const DroneData& drone = received.droneData.at(0);
  EXPECT_EQ(std::tie(drone.ID, drone.isLock, drone.droneName, drone.damage), std::tuple(2, true, "Halo", 4.5f));
}

}
