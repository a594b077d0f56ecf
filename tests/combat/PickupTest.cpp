/*
 * Drops goods, boosters and machine parts into a simulated battle and checks how they fall, when
 * they are collected and what reaches the player's profile. Drop takes an object from the pool,
 * places it and registers it. The test then sets it up before it lets time pass. A pickup that is
 * gone shows as an inactive object, so the tests ask IsActive.
 */
#include <gtest/gtest.h>

#include "combat/Battle.h"
#include "combat/entities/ItemManager.h"
#include "combat/player/Pickups.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "events/GameEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"

namespace {

template <class T>
T& Drop(const char* name, Vec2 position) {
  Object* object = SpriteManager::SpawnPool(name);
  object->SetPosition(position);
  // The object is registered at its final position. T must be a component of the pooled object, as
  // the pointer is used unchecked.
  object->Get<T>()->RegisterInScene();
  return *object->Get<T>();
}

}

TEST(Pickup, GoodsReachTheRecord) {
  Battle battle;
  PlayerProfile& profile = Profile();
  Fighter& ship = battle.GetShip();
  const struct {
    Item item;
    // Reads the current amount at each call, so the same function serves before and after the
    // pickup.
    std::function<double()> owned;
  } cases[] = {{Item::GOLD, [&] { return profile.GetGold().ToDouble(); }},
               {Item::GEM, [&] { return profile.GetGem(); }},
               {Item::NORMAL_BOX, [&] { return profile.GetTotalStorageNormalBox(); }},
               {Item::GOLDEN_TICKET, [&] { return profile.GetGoldenTicket(); }},
               {Item::ENERGY_STONE, [&] { return profile.GetEnergyStone(); }},
               {Item::BOSS_DUEL_TICKET, [&] { return profile.GetDuelTicket(); }},
               {Item::EVENT_HALLOWEEN, [&] { return profile.GetEventItem(GAME_EVENT_TYPE::HALLOWEEN); }}};
  for (const auto& [item, owned] : cases) {
    const double before = owned();
    Drop<MiscItem>("MiscItem", ship.Position()).Setup(item, 7);
    battle.Wait(0.2);
    EXPECT_EQ(owned(), before + 7) << "item " << int(item);
  }
}

TEST(Pickup, IsNotCollectedInTheFrameInWhichItFalls) {
  Battle battle;
  Fighter& ship = battle.GetShip();
  const Ref<PowerBoosterItem> booster = &Drop<PowerBoosterItem>("PowerBoosterItem", ship.Position());
  booster->Setup(1);
  // The item lies on the ship from the start, yet the first step must leave it alone. It is taken
  // within the next five.
  battle.Steps(1);
  EXPECT_EQ(ship.GetCurrentBooster(), 0);
  battle.Steps(5);
  EXPECT_EQ(ship.GetCurrentBooster(), 1);
  EXPECT_FALSE(booster->IsActive());
}

TEST(Pickup, NothingThatFallsAtTheEdgeIsLost) {
  Battle battle;
  std::vector<Ref<MiscItem>> goods;
  for (int i = 0; i < 40; ++i) {
    // Odd ones fall 5 to the right of the ship and even ones 5.5 to the left, so both edges are
    // covered.
    goods.emplace_back(&Drop<MiscItem>("MiscItem", battle.GetShip().Position() + Vec2{i % 2 ? 5.0 : -5.5, 10}));
    goods.back()->Setup(Item::GOLD, 1);
    goods.back()->StartCharge({});
  }
  battle.Wait(1.5);
  EXPECT_EQ(std::ranges::count_if(goods, [](const auto& item) { return item->IsActive(); }), 40);
}

TEST(Pickup, SinksAndIsPulledInByTheMagnet) {
  Battle battle;
  const Vec2 ship = battle.GetShip().Position();
  // Returns how far the item has come down in that time, so a positive number means it sank.
  const auto lowest = [&](IngameItem& item, double seconds) {
    const double y = item.Position().y;
    battle.Wait(seconds);
    return y - item.Position().y;
  };
  PowerBoosterItem& far = Drop<PowerBoosterItem>("PowerBoosterItem", ship + Vec2{4, 8});
  far.StartCharge({});
  EXPECT_NEAR(lowest(far, 0.5), 1.5, 0.6) << "3 units a second, and a little hovering";

  MiscItem& near = Drop<MiscItem>("MiscItem", ship + Vec2{1.2, 0.8});
  // This one isn't told to fall, and lies about 1.4 from the ship: it has to be drawn in within
  // half a second.
  near.Setup(Item::GOLD, 1);
  EXPECT_TRUE(battle.WaitFor([&] { return !near.IsActive(); }, 0.5));
}

TEST(Pickup, AWonFightLeavesNothingBehind) {
  Battle battle;
  const double before = Profile().GetGold().ToDouble();
  for (const Vec2 corner : {Vec2{-4.5, 8}, {4.5, 8}, {-4.5, -7}, {4.5, -7}})
    Drop<MiscItem>("MiscItem", Camera::Position() + corner).Setup(Item::GOLD, 10);
  Hub().Win();
  battle.Wait(0.5);
  Drop<MiscItem>("MiscItem", Camera::Position()).Setup(Item::GOLD, 10); // the last one to break open
  // Four corners of 10 and the late one of 10 make 50. Any other gold of the win may come on top.
  EXPECT_TRUE(battle.WaitFor([&] { return Profile().GetGold().ToDouble() >= before + 50; }, 1.5));
}

TEST(Pickup, AMachineThatIsMissedDelaysTheNext) {
  Battle battle({}, [](PlayerProfile& profile) {
    for (const int ship : {2, 3, 4}) {
      profile.UnlockMachine(ship, PartType::MAIN);
      profile.UnlockMachine(ship, PartType::SUB);
      profile.UnlockMachine(ship, PartType::COREPOWER);
    }
  });
  // Below the ship and to its side, so that it is lost without being touched.
  PartItem& missed = Drop<PartItem>("PartItem", battle.GetShip().Position() + Vec2{3, -3.4});
  missed.SetPart(2, PartType::MAIN);
  EXPECT_TRUE(battle.WaitFor([&] { return !missed.IsActive(); }, 3));
  battle.Wait(11); // the other kinds may fall by now
  // However often a drop is asked for, two parts may be out, and neither is a ship, since one of
  // those was just missed.
  for (int i = 0; i < 60; ++i) Hub().DropPartItem({0, 5});
  for (const Ref<PartItem>& item : ItemManager::Instance()->GetActivePartItems())
    EXPECT_NE(item->GetPartType(), PartType::MAIN);
  EXPECT_EQ(ItemManager::Instance()->GetActivePartItems().size(), 2);
}
