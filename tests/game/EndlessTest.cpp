/*
 * Checks the two spawners that never run out of maps: the endless one for a single player and the
 * one for duels. The order tests look at the waves of the current map, write one letter for it,
 * remove its waves and enemies, and so make the spawner bring the next map. The duel tests put a
 * made-up Room behind RoomsPort before the level starts and take it away at the end. Others check
 * the sharing out of points, the choice of waves, and the reading of a wave list from text.
 */
#include "game/EndlessSpawner.h"

#include <gtest/gtest.h>

#include "combat/entities/IngameEntityManager.h"
#include "data/GameData.h"
#include "game/Campaign.h"
#include "game/EndlessPvPSpawner.h"
#include "game/MapGroup.h"
#include "game/RunningLevel.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "online/ports/RoomsPort.h"

namespace {

TEST(EndlessTest, AfterEveryTwoMapsComesABoss) {
  Campaign game;
  ASSERT_TRUE(game.Play(1, GameMode::NORMAL, PlayMode::PM_ENDLESS));
  std::string order;
  int lastWorld = 0;
  for (int map = 0; map < 9; ++map) {
    // The waves of the map that has just been put on the way.
    std::vector<const EndlessWave*> waves;
    // Gathered first and destroyed only after the checks, so the children aren't changed while
    // they are being walked.
    for (const Object* child : Hub().Level().m_MapGroup->GetObject()->Children())
      if (const EndlessWave* wave = child->Get<EndlessWave>()) waves.push_back(wave);
    ASSERT_FALSE(waves.empty());
    // Six waves are a map and a single one is a boss. Any other number writes a question mark,
    // which makes the comparison at the end fail and shows where.
    order += waves.size() == 6 ? 'm' : waves.size() == 1 ? 'B' : '?';
    if (waves.size() == 6) {
      EXPECT_LT(GameData::GetEventEnemyDamage(Hub().GetCurrentWorld(), GameMode::NORMAL),
                500); // half a new ship's hull
      // Bosses leave lastWorld alone, so the first map after a boss is compared with the last map
      // before him.
      EXPECT_NE(waves[0]->worldMapID, lastWorld);
      lastWorld = waves[0]->worldMapID;
      EXPECT_TRUE(std::ranges::all_of(waves, [&](const EndlessWave* wave) { return wave->worldMapID == lastWorld; }));
    }
    for (const EndlessWave* wave : waves) wave->GetObject()->Destroy(); // all of them flown
    // The next map is awaited only with an empty sky, so the enemies already out must go as well
    // as the waves.
    IngameEntityManager::Instance()->SendMessageToAllEnemy({.Msg = MessageTypes::Msg_MoveOut});
    ASSERT_TRUE(game.WaitFor([] { return !IngameEntityManager::Instance()->HasAnyEnemyLive(); }));
    game.Steps(2);
  }
  EXPECT_EQ(order, "mmBmmBmmB");
}

TEST(EndlessTest, AMapsSixWavesShareItsPoints) {
  for (const auto& [points, expected] :
       std::map<int, std::vector<int>>{{6, {1, 1, 1, 1, 1, 1}}, {7, {1, 1, 1, 1, 1, 2}}, {18, {3, 3, 3, 3, 3, 3}}}) {
    std::vector<int> waves = EndlessSpawner::CalculateDifficultPoints(points);
    // Which wave gets the extra point is left open, so the shares are sorted: 7 points are five
    // waves of 1 and one of 2.
    std::ranges::sort(waves);
    EXPECT_EQ(waves, expected);
  }
}

TEST(EndlessTest, AGroupGivesItsWaves) {
  GroupWave waves;
  // An empty group gives an empty template, as does a number past the end; numbers start at 0, so
  // 1 is the second wave.
  EXPECT_FALSE(waves.GetRandomWave());
  const Template first("levels/Level_1"), second("levels/Level_2");
  waves.AddWave(first);
  EXPECT_EQ(waves.GetRandomWave(), first);
  waves.AddWave(second);
  EXPECT_EQ(waves.GetWave(1), second);
  EXPECT_FALSE(waves.GetWave(2));
}

// A room with this player as its master and another one, both ready.
class Room : public RoomsPort {
 public:
  void SetRoomProperties(const Data& properties) override { Properties = properties; }
  // Static, so a test can read what was last sent after it has handed the room itself over to
  // RoomsPort.
  inline static Data Properties;

 private:
  State GetState() const override { return State::IN_ROOM; }
  std::vector<RoomMember> Members() const override {
    const Data ready = Data::Table{{"ready", true}};
    return {RoomMember{.number = 1, .isLocal = true, .isMaster = true, .properties = ready},
            RoomMember{.number = 2, .properties = ready}};
  }
};

TEST(DuelWavesTest, BossesAlternateWithMapsAfterTheSecond) {
  Campaign game;
  RoomsPort::Use(std::make_unique<Room>());
  ASSERT_TRUE(game.Play(1, GameMode::NORMAL, PlayMode::PM_PVP));
  std::string order;
  for (int map = 0; map < 7; ++map) {
    size_t waves = 0;
    // Walks a copy of the children, because they are destroyed inside the loop.
    for (Object* child : std::vector(Hub().Level().m_MapGroup->GetObject()->Children()))
      if (child->Get<EndlessWave>()) {
        ++waves;
        child->Destroy();
      }
    order += waves == 3 ? 'm' : waves == 1 ? 'B' : '?';
    IngameEntityManager::Instance()->SendMessageToAllEnemy({.Msg = MessageTypes::Msg_MoveOut});
    ASSERT_TRUE(game.WaitFor([] { return !IngameEntityManager::Instance()->HasAnyEnemyLive(); }));
    game.Steps(2);
  }
  EXPECT_EQ(order, "mmBmBmB");
  RoomsPort::Use(nullptr);
}

TEST(DuelWavesTest, GarbageFromTheRoomIsNoListOfWaves) {
  Campaign game;
  RoomsPort::Use(std::make_unique<Room>());
  ASSERT_TRUE(game.Play(1, GameMode::NORMAL, PlayMode::PM_PVP));
  const auto* spawner = Scene::FindOne<EndlessPvPSpawner>();
  ASSERT_TRUE(spawner);
  const std::vector<int> good = spawner->CreateWaveList();
  // Three lists, each wrong in one way: an unknown number at the end, a 0 at the front, or one
  // entry too many.
  std::vector<int> read, unknownWave = good, unknownBoss = good, tooLong = good;
  unknownWave.back() = 99999;
  unknownBoss.front() = 0;
  tooLong.push_back(good.back());
  EXPECT_TRUE(spawner->ConvertStringToList(ToData(good).Write(), read));
  EXPECT_EQ(read, good);
  spawner->PushData();
  // The way through the room: what PushData has stored there as text must be readable again.
  EXPECT_TRUE(spawner->ConvertStringToList(Room::Properties["WaveIDs"].Text(), read));
  EXPECT_EQ(PvPSpawningData::FromJsonString(PvPSpawningData{{1, 2}, {3}, {}}.ToJsonString()).bossIDs.size(), 2u);
  // Unfinished text, a table instead of a list, an empty list, and the three spoilt ones; each
  // must be refused.
  for (const std::string& text : {std::string("[1, 2"), std::string("{}"), std::string("[]"),
                                  ToData(unknownWave).Write(), ToData(unknownBoss).Write(), ToData(tooLong).Write()})
    EXPECT_FALSE(spawner->ConvertStringToList(text, read)) << text.substr(0, 40);
  RoomsPort::Use(nullptr);
}

}
