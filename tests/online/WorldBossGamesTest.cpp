/*
 * Lets an operator's console call a boss and four game programs fight it, one of which is killed
 * on the way. The test process is the console: it logs in, creates the boss and then watches the
 * hit points in the room until its page offers a new boss. The hunters run the role below and send
 * back one line for each stage, which the test reads in the same order. A hunter who gets stuck
 * says where and stops, so the first line that doesn't match names the stage.
 */
#include <gtest/gtest.h>

#include "OnlineSide.h"
#include "OtherPlayer.h"
#include "combat/player/Fighter.h"
#include "core/BigNumber.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Object.h"
#include "engine/Web.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/Start.h"
#include "multiplayer/BossRoom.h"
#include "multiplayer/PhotonBossEventManager.h"
#include "online/ports/RoomsPort.h"
#include "profile/PlayerProfile.h"

// Several games, each a program of its own, against the boss that an operator's console calls.

namespace {

ROLE(Hunter) {
  Settings::SetInt("PopupDroneFeature", 1);
  if (!game.OpenMenu(30)) return Say("no menu");
  Profile().m_pvp_name = name;
  const auto isOffered = [] {
    const auto* start = static_cast<const Button*>(Harness::FindControl("EventButtonStart"));
    return start && start->IsInteractable;
  };
  game.Tap("ModeBoss");
  if (!game.WaitFor(isOffered, 200) || !game.Tap("EventButtonStart") || !game.Tap("ButtonPlay"))
    return Say("no event");
  const auto isThere = [] {
    const PhotonBossEventManager* match = PhotonBossEventManager::Instance();
    return match && match->Boss9Instance;
  };
  if (!game.WaitFor(isThere, 200)) return Say("no boss");
  Say("fights");
  // Read before the fight, so that the difference at the end is the pay for this turn alone.
  const int gold = Profile().GetGold().ToInt();
  // The role doesn't steer from here on. The shield is asked for far longer than the 170 that the
  // fight may take.
  Ship()->ActiveBlueShield(1000);
  if (!game.WaitFor([] { return Hub().IsWon() || Hub().IsLoss(); }, 170)) return Say("no end");
  const int damage = int(Hub().Level().m_bossEventPointPerTurn), paid = Profile().GetGold().ToInt() - gold;
  Say(Hub().IsWon() ? "won" : "lost");
  // One gold for each full 200 of damage: 5,150 pays 25, as the division drops the rest.
  Say(paid == damage / 200 ? "paid" : "not paid: " + std::to_string(paid) + " for " + std::to_string(damage));
  Say(std::to_string(BossEvent::Get().m_bossEventPointPerEvent));
}

// Sets the value directly, without key presses. The field has to be on the page already, so
// callers wait for a control of that page first.
void Type(const std::string& name, const std::string& text) {
  dynamic_cast<TextInput*>(Harness::FindControl(name))->Value = text;
}

TEST(WorldBossGamesTest, ThreeBeatTheBoss) {
  constexpr int kHitPoints = 20'000;
  OnlineSide side;
  const std::string server = side.StartServer();
  Harness console({.startsGame = false});
  SetFetcher({});
  Settings::SetText("server", server);
  StartOperator();
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonLogin"); }));
  console.Tap("ButtonLogin");
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("InputName"); }));
  Type("InputName", "Maker");
  Type("InputPassword", "secret");
  console.Tap("PopupAccount/ButtonLogin");
  // Repeated until it succeeds, so the test needn't know when the login from the tap above has
  // gone through.
  ASSERT_TRUE(OnlineSide::WaitFor([&side] { return side.Run("--operator=Maker"); }));
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonConnect"); }));
  console.Tap("ButtonConnect");
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonCreateBoss"); }));
  Type("FieldHP/Input", std::to_string(kHitPoints));
  Type("FieldStart/Input", "2024-05-14T10:00:00");
  Type("FieldEnd/Input", "2024-05-15T10:00:00");
  console.Tap("ButtonCreateBoss");
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonLeave"); }));

  std::array<std::unique_ptr<OtherPlayer>, 3> players;
  for (size_t i = 0; i < players.size(); ++i)
    players[i] = std::make_unique<OtherPlayer>(side, server, std::string("Hunter") + char('A' + i), "Hunter");
  OtherPlayer killed(side, server, "Hasty", "Hunter");
  int64_t least = kHitPoints;
  const auto isOver = [&least] {
    const Data room = RoomsPort::Get().RoomProperties();
    // Without the property the lowest value seen so far stays, so a room that is gone doesn't
    // spoil it.
    if (room.Has(BossRoom::BossHP)) least = std::min(least, BossRoom::Number(room, BossRoom::BossHP));
    return Harness::FindControl("ButtonCreateBoss") != nullptr;
  };
  // The create button must be away while the boss lives, or the long wait below would end at once.
  EXPECT_FALSE(OnlineSide::WaitFor(isOver, 1));
  ASSERT_EQ(killed.Hear(), "fights");
  killed.Kill(); // the others go on
  ASSERT_TRUE(OnlineSide::WaitFor(isOver, 120)) << least;
  // Hits are added up without stopping at zero, so the last one may leave less than nothing.
  EXPECT_LE(least, 0);
  int64_t damage = 0;
  for (const auto& player : players) {
    EXPECT_EQ(player->Hear(), "fights");
    EXPECT_EQ(player->Hear(), "won");
    EXPECT_EQ(player->Hear(), "paid");
    damage += std::atoll(player->Hear().c_str());
  }
  // What the killed hunter did is reported by nobody, so the three need to account for only 15,000
  // of the 20,000.
  EXPECT_GE(damage, kHitPoints * 3 / 4) << "what each has done adds up";
}

}
