/*
 * Tests campaign levels from their set-up to victory, defeat, pause and leaving. Most tests start
 * a level through Campaign, then drive it by hand: they destroy spawners they don't need, start or
 * move others, kill enemies directly and wait for the game manager to report the outcome. Some
 * write a small level as text and register it as a template, which has to happen before the level
 * is made or played. Others only go through the stored levels and styles, to find an enemy that is
 * never met or two worlds that look alike.
 */
#include <gtest/gtest.h>

#include <set>

#include "combat/entities/IngameEntityManager.h"
#include "combat/player/Fighter.h"
#include "combat/player/Player.h"
#include "combat/player/SatellitePart.h"
#include "combat/weapons/LaserHazards.h"
#include "data/CharacterInfo.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "game/Campaign.h"
#include "game/MapGroup.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/Spawner.h"
#include "game/WorldStyle.h"
#include "quests/QuestManager.h"
#include "ui/base/UIID.h"
#include "ui/hangar/UIMachineDetails.h"
#include "ui/play/PanelIngame.h"
#include "ui/play/PanelIngameWidgets.h"

namespace {

// Small, with one of each kind that the set-up treats in its own way.
const char* kSmallLevel = R"({"MapGroup": {}, "children": [
  {"base": "OrbitSpawner", "position": [0, 500], "OrbitSpawner": {"m_ID": 101, "m_Amount": 5}},
  {"base": "OnceSpawner", "position": [0, 500], "OnceSpawner": {"m_ID": 107, "m_Points": [[0, 0], [1, 0]], "HasBooster": true}},
  {"base": "OnceSpawner", "position": [0, 510], "OnceSpawner": {"m_ID": 108, "HasSuper": true, "HasBooster": true}},
  {"base": "OnceSpawner", "position": [0, 510], "OnceSpawner": {"m_ID": 109}},
  {"base": "OnceSpawner", "position": [0, 500], "OnceSpawner": {"m_ID": 119, "m_Points": [[0, 0], [1, 0]]}},
  {"base": "OnceSpawner", "active": false, "position": [0, 900], "OnceSpawner": {"m_ID": 120}}]})";

// Text that can't be parsed adds no template. The assertion leaves only this helper, not the test
// that called it.
void AddTemplate(const char* name, const char* text) {
  Data node;
  ASSERT_TRUE(Data::Parse(text, node));
  Templates::Add(name, node);
}

}

TEST(Levels, SetUpFitsTheSpawnersToTheDifficulty) {
  Campaign game;
  AddTemplate("SmallLevel", kSmallLevel);
  struct Case {
    GameMode mode;
    int level, orbit;
  };
  // The board's count for the orbit grows with the difficulty, 5, 7 and 9, while the total below
  // stays at the amounts written in the level.
  for (const Case& expected : {Case{GameMode::NORMAL, 1, 5}, {GameMode::HARD, 13, 7}, {GameMode::CRAZY, 21, 9}}) {
    Profile().SetCurrentGameMode(expected.mode);
    IngameEntityManager::Instance()->ClearCharacterMap();
    Object* root = Template("SmallLevel").Make();
    MapGroup& map = *root->Get<MapGroup>();
    EXPECT_EQ(Hub().Level().m_MapGroup, &map);
    // Five from the orbit, two for the two points of 107, and one each for 108 and 109. The
    // inactive 120 isn't counted either.
    EXPECT_EQ(map.GetTotalEnemy(), 5 + 2 + 1 + 1);          // not the gate of lightning
    EXPECT_EQ(map.GetEnemyBoard().at(101), expected.orbit); // the board counts what really comes
    EXPECT_TRUE(map.IsHasEnemy(120));                       // whose bullets are prepared although it doesn't come
    std::vector<Spawner*> spawners = root->GetAllInChildren<Spawner>();
    // Six are written in the level, but the inactive one isn't found here.
    ASSERT_EQ(spawners.size(), 5u);
    for (size_t i = 0; i < spawners.size(); ++i) {
      EXPECT_EQ(spawners[i]->spawnerID, int(i) + 1);
      EXPECT_EQ(spawners[i]->m_Level, expected.level);
      EXPECT_EQ(spawners[i]->IsLastEnemySpawner, i == 2); // the first of the two highest medium ones
      // Spawner 2 has only a booster and gets drop 1. Spawner 3 has both a super and a booster and
      // gets 2, so the super goes first.
      EXPECT_EQ(IngameEntityManager::Instance()->GetDropID(int(i) + 1), i == 1 ? 1 : i == 2 ? 2 : 0);
    }
    // Gone before the next round, so that each difficulty sets up a fresh copy of the level.
    root->Destroy();
    game.Steps(1);
  }
}

// One that can't be written would end the game on the way into it.
TEST(Levels, EveryLevelOfEveryFamilyStarts) {
  Campaign game;
  ASSERT_TRUE(game.Play(1));
  for (const auto& [family, count] : {std::pair("Level_", 200),
                                      {"Alien/Level_", 15},
                                      {"Christmas/Level/LevelEvent", 10},
                                      {"Christmas/Boss/Boss", 4},
                                      {"Halloween/Level/LevelEvent", 10},
                                      {"Halloween/Boss/BossEvent", 1},
                                      {"CoopMode/Level/LevelEvent", 11},
                                      {"CoopMode/Boss/BossEvent", 9},
                                      {"WeeklyEvent/LevelEvent", 9},
                                      {"EndlessWaves/Boss/Boss_Wave_", 21},
                                      {"BossMode/Boss/Boss", 40},
                                      {"BossMode/BossMini/BossMini", 40}})
    for (int number = 1; number <= count; ++number) {
      Object* level = Template("levels/" + std::string(family) + std::to_string(number)).Make();
      ASSERT_TRUE(level) << family << number;
      EXPECT_TRUE(level->GetInChildren<Spawner>()) << family << number;
      // One step lets the level run for a moment, so a failure in its first update shows up here
      // as well.
      game.Steps(1);
      level->Destroy();
    }
}

TEST(Levels, TheLastEnemyWinsOnce) {
  Campaign game;
  ASSERT_TRUE(game.Play(1));
  game.Picture("level-1-start");
  const int lives = Profile().GetCurrentLife();
  // Only the spawner marked as the last stays, so its enemies alone decide the level.
  for (Spawner* spawner : Hub().Level().m_MapGroup->GetObject()->GetAllInChildren<Spawner>())
    if (!spawner->IsLastEnemySpawner) spawner->GetObject()->Destroy();
  Spawner* last = Hub().Level().m_MapGroup->GetObject()->GetInChildren<Spawner>();
  game.Steps(1);
  last->StartSpawn();
  game.Steps(2);
  const auto enemies = IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY);
  ASSERT_FALSE(enemies.empty());
  for (IngameObject* enemy : enemies) static_cast<Enemy*>(enemy)->Dead();
  EXPECT_TRUE(game.WaitFor([] { return Hub().IsWon(); }, 5));
  // Both calls come after the victory and must change nothing: no loss, still one level passed,
  // and at most one life more than before.
  Hub().Win();
  Hub().Lose(0);
  EXPECT_FALSE(Hub().IsLoss());
  EXPECT_EQ(Profile().GetLevelPass(), 1);
  EXPECT_LE(Profile().GetCurrentLife(), lives + 1);
  EXPECT_TRUE(game.WaitFor([] { return Harness::IsOpen(UIID::RESULT); }, 8));
}

// Whoever has beaten the boss has won, whatever comes after his first explosion.
TEST(Levels, NothingTakesBackAVictoryOverTheBoss) {
  constexpr int kLevel = 30;
  for (const bool isShipLost : {false, true}) { // a moment before
    Campaign game;
    ASSERT_TRUE(game.Play(kLevel, GameMode::CRAZY));
    MapGroup& map = *Hub().Level().m_MapGroup;
    for (Spawner* spawner : map.GetObject()->GetAllInChildren<Spawner>()) spawner->GetObject()->Destroy();
    const Ref<Enemy> boss = SpawnEnemy({.name = "Boss6", .id = 506, .position = Camera::Position() + Vec2{0, 12}});
    ASSERT_TRUE(boss);
    game.Wait(1);
    Fighter& ship = *Ship();
    // In the second round the ship dies first, and the boss's death has to bring it back.
    if (isShipLost) ship.Dead();
    game.Steps(2);
    Hub().SlowDown(); // the finger is up
    boss->Dead();
    EXPECT_FALSE(ship.IsDead());
    // Taken only after the boss has died, so it is the health that the victory has to protect.
    const double health = ship.GetCurrentHpPercentage();
    int steps = 0;
    // This condition also does the attacking: each time it is asked, it hits the ship for its full
    // health. Every 30th time it sends a rocket, and at the 60th it slows the game down once more.
    const auto isWonUnderFire = [&] {
      ship.OnHit(ship.GetMaxHP(), ship.Position(), "Rocket");
      if (++steps % 30 == 0) map.SpawnRocketPVP();
      if (steps == 60) Hub().SlowDown();
      return Hub().IsWon();
    };
    EXPECT_TRUE(game.WaitFor(isWonUnderFire, 6));
    EXPECT_EQ(ship.GetCurrentHpPercentage(), health);
    // Coming back through the victory isn't counted as a revival.
    EXPECT_EQ(Hub().Level().m_TotalReviveThisGame, 0);
  }
}

// The drones that it has let out live on at the ship's sides, but can't hold up the victory.
TEST(Levels, ADroneCarriersLevelIsWonWithIt) {
  constexpr int kLevel = 98, kCarrier = 403;
  Campaign game;
  ASSERT_TRUE(game.Play(kLevel));
  Hub().SetGodMode(true);
  Spawner* last = nullptr;
  // Keeps the carrier's spawner and destroys the others. The cast to void gives both branches the
  // same type.
  for (Spawner* spawner : Hub().Level().m_MapGroup->GetObject()->GetAllInChildren<Spawner>())
    spawner->m_ID == kCarrier ? void(last = spawner) : spawner->GetObject()->Destroy();
  ASSERT_TRUE(last);
  // Brought to just above the view, so the carrier needn't be waited for along the whole level.
  last->SetPosition(Camera::Position() + Vec2{0, 12});
  last->StartSpawn();
  const auto enemies = [] { return IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY); };
  ASSERT_TRUE(game.WaitFor([enemies] { return !enemies().empty(); }, 5));
  const Ref<Enemy> carrier = static_cast<Enemy*>(enemies().front());
  game.Wait(4);
  carrier->Damaged(carrier->GetMaxHP() / 10);
  game.Wait(1);
  // Makes sure that drones are out before the carrier dies; without them the victory would prove
  // nothing.
  EXPECT_GT(enemies().size(), 1u);
  carrier->Damaged(carrier->GetMaxHP());
  EXPECT_TRUE(game.WaitFor([] { return Hub().IsWon(); }, 6));
}

TEST(Levels, ASpawnerWithNothingToSpawnLeavesTheLevel) {
  Campaign game;
  // The three ways of having nothing to spawn: an unknown object, an unknown number, and an
  // unknown object in an orbit of three.
  AddTemplate("Strangers", R"({"MapGroup": {}, "children": [
    {"base": "OnceSpawner", "OnceSpawner": {"m_SpawnerObject": "Nobody", "m_ID": 107}},
    {"base": "OnceSpawner", "OnceSpawner": {"m_SpawnerObject": "Enemy107", "m_ID": 99999}},
    {"base": "OrbitSpawner", "OrbitSpawner": {"m_SpawnerObject": "Nobody", "m_ID": 101, "m_Amount": 3}}]})");
  MapGroup& map = *Template("Strangers").Make()->Get<MapGroup>();
  EXPECT_TRUE(map.IsHasAnySpawner());
  for (Spawner* spawner : map.GetObject()->GetAllInChildren<Spawner>()) spawner->StartSpawn();
  game.Wait(2);
  // A spawner that fails must still remove itself, because a level with a spawner left would go on
  // waiting for it.
  EXPECT_FALSE(map.IsHasAnySpawner());
  EXPECT_TRUE(map.GetObject()->Children().empty());
  AddTemplate("Strangers", "{}"); // another test checks them all
}

TEST(Levels, AWaveWaitsWhileTheGameIsPaused) {
  Campaign game;
  ASSERT_TRUE(game.Play(1));
  const auto count = [] { return IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY).size(); };
  ASSERT_TRUE(game.WaitFor([count] { return count() > 0; }, 20));
  const size_t before = count();
  Hub().SetPauseGame(true);
  // The pause lasts longer than the 3 allowed below for the next enemy, so an unchanged count
  // isn't just a gap between two arrivals.
  game.Wait(5);
  EXPECT_EQ(count(), before);
  Hub().SetPauseGame(false);
  EXPECT_TRUE(game.WaitFor([count, before] { return count() > before; }, 3));
}

TEST(Levels, ALevelEndsWhenNobodyIsLeftToCome) {
  Campaign game;
  // Takes the place of the real level 3, so it must be registered before Play. Its two points make
  // two enemies, and there is no boss.
  AddTemplate("levels/Level_3", R"({"MapGroup": {}, "children": [
    {"base": "OnceSpawner", "position": [0, 16], "OnceSpawner": {"m_ID": 101, "m_Points": [[-3, 0], [3, 0]]}}]})");
  ASSERT_TRUE(game.Play(3));
  const auto enemies = [] { return IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY); };
  ASSERT_TRUE(game.WaitFor([enemies] { return enemies().size() == 2; }, 5));
  game.Wait(3);
  // The spawner has done its work by now, but the level must stay open while its two enemies live.
  EXPECT_FALSE(Hub().IsWon());
  const int64_t killed = Profile().GetTotalDestroyedEnemy();
  for (IngameObject* enemy : enemies()) static_cast<Enemy*>(enemy)->Dead();
  EXPECT_EQ(Profile().GetTotalDestroyedEnemy(), killed + 2);
  EXPECT_GT(Hub().GetCurrentScores(), 0);
  EXPECT_TRUE(game.WaitFor([] { return Hub().IsWon(); }, 5));

  ASSERT_TRUE(game.Play(2)); // the next one knows nothing of it
  EXPECT_FALSE(Hub().IsWon());
  EXPECT_EQ(Hub().GetCurrentScores(), 0);
  EXPECT_LT(Hub().GetInStageTime(), 1);
}

TEST(Levels, AClearedSkyBringsTheNextWaveAtOnce) {
  Campaign game;
  // The waves stand at heights 16, 60 and 70. After the first is shot, the second would have 44
  // units to go, yet it must be in view within 1.2.
  AddTemplate("levels/Level_3", R"({"MapGroup": {}, "children": [
    {"base": "StreamRing", "position": [0, 16], "OrbitSpawner": {"m_ID": 101, "m_Amount": 1}},
    {"base": "OnceSpawner", "position": [0, 60], "OnceSpawner": {"m_ID": 118}},
    {"base": "StreamRing", "position": [0, 70], "OrbitSpawner": {"m_ID": 101, "m_Amount": 1}}]})");
  ASSERT_TRUE(game.Play(3));
  const auto isEnemyInView = [] {
    return IngameEntityManager::Instance()->GetNearestEnemyInside(Camera::Main(), 0, 1, 0, 1) != nullptr;
  };
  for (const double patience : {6.0, 1.2, 1.2}) { // the first one has its time
    ASSERT_TRUE(game.WaitFor(isEnemyInView, patience));
    const auto enemies = IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY);
    // Exactly one: the next wave must not have come while this enemy was alive.
    ASSERT_EQ(enemies.size(), 1u);
    static_cast<Enemy*>(enemies.front())->Dead();
  }
}

TEST(Levels, EveryWorldFliesInItsOwnWay) {
  Campaign game;
  constexpr int kWorlds = 40;
  // Puts ways and groups into one set, so their order and repetitions make no difference. The
  // views compare by text but only borrow it, so the styles' strings must outlive the looks.
  const auto lookOf = [](const WorldStyle& style) {
    std::set<std::string_view> look(style.ways.begin(), style.ways.end());
    look.insert(style.groups.begin(), style.groups.end());
    return look;
  };
  std::set<std::set<std::string_view>> looks;
  for (int world = 1; world <= kWorlds; ++world) {
    const WorldStyle& style = WorldStyle::Of(world);
    for (const char* way : style.ways) EXPECT_TRUE(Templates::Exists(std::string("Stream") + way)) << way;
    looks.insert(lookOf(style));
  }
  // Equal looks fall together in the set, so 40 entries mean that no two worlds are alike.
  EXPECT_EQ(looks.size(), size_t(kWorlds));
}

// The boss chases away whoever is still there when he comes.
TEST(Levels, EveryEnemyBeforeABossCanBeDestroyed) {
  for (const int level : {5, 105}) {
    Campaign game;
    ASSERT_TRUE(game.Play(level));
    Hub().SetGodMode(true);
    // At most 4000 rounds of 0.05, that is 200 of game time, so a level that can't be won fails
    // instead of running on.
    for (int time = 0; time < 4000 && !Hub().IsWon(); ++time) {
      game.Press({0.5, 0.2}); // or time runs slowly
      game.Wait(0.05);        // who shoots this fast empties the sky between two waves
      // Kills only what the camera sees. An enemy that never comes into view therefore stays alive
      // and keeps the quest below 100 percent.
      for (IngameObject* object : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY))
        if (Enemy* enemy = object->As<Enemy>(); enemy && !enemy->IsDead() && Camera::Sees(enemy->Position()))
          enemy->Dead();
    }
    game.Release();
    EXPECT_TRUE(Hub().IsWon()) << level;
    EXPECT_EQ(ProfileManager::Instance()->questManager->m_DestroyAllQuest->GetProgressPercent(), 100) << level;
  }
}

// Or the mission to destroy everything could not be had.
TEST(Levels, EveryEnemyIsMetOnTheRoad) {
  constexpr int kLevels = 200, kFirst = 101, kLast = 400;
  Campaign game;
  std::set<int> missing;
  // The numbers run from 101 to 399. One counts only if it has both an entry in the catalogue and
  // a template.
  for (int id = kFirst; id < kLast; ++id)
    if (Catalogue().GetEnemyInfo(id) && Templates::Exists("Enemy" + std::to_string(id))) missing.insert(id);
  for (const int visitor : {242, 275, 276}) missing.erase(visitor); // rockets, and those of an event
  // Guards the test itself: with hardly any enemies collected, the empty set at the end would mean
  // nothing.
  EXPECT_GT(missing.size(), 100u);
  // Reads the stored levels without playing them and strikes out each number found; erasing one
  // that isn't in the set does nothing.
  for (int level = 1; level <= kLevels; ++level)
    for (const Data& child : Templates::Get("levels/Level_" + std::to_string(level))["children"].Items())
      for (const auto& [name, fields] : child.Rows()) missing.erase(fields["m_ID"].Int());
  // Compared as text, so a failure prints the numbers that are missing.
  EXPECT_EQ(testing::PrintToString(missing), "{}");
}

TEST(Levels, EveryRockPassesThroughTheView) {
  Campaign game;
  ASSERT_TRUE(game.Play(1));
  Hub().SetGodMode(true);
  for (const int number : {2, 23, 64, 123, 174}) {
    Object* level = Template("levels/Level_" + std::to_string(number)).Make();
    std::map<int, bool> rocks; // by number, and whether it has been seen
    // Always returns false, so WaitFor runs its full time and this serves as an observer. A rock
    // once seen stays marked, even after it has left the view or been destroyed.
    const auto look = [&rocks] {
      for (IngameObject* rock : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY))
        if (Enemy* enemy = rock->As<Enemy>(); enemy && enemy->m_EnemyType == EnemyType::METEORITE)
          rocks[rock->ID()] |= IsInView(rock->GetObject());
      return false;
    };
    for (MeteoriteSpawn* spawner : level->GetAllInChildren<MeteoriteSpawn>()) {
      // Started together from just above the view, whatever their places in the level.
      spawner->SetPosition(Camera::Position() + Vec2{0, 14});
      spawner->StartSpawn();
    }
    game.WaitFor(look, 15);
    // Without this, a level that throws no rocks would pass, as the loop below would have nothing
    // to check.
    EXPECT_FALSE(rocks.empty()) << number;
    for (const auto& [id, isSeen] : rocks) EXPECT_TRUE(isSeen) << "level " << number;
    level->Destroy();
  }
}

// The view moves on while it comes down, and the ship with it.
TEST(Levels, ADivingShipPassesAboveOneThatRests) {
  constexpr double kTouch = 1.2; // units
  Campaign game;
  ASSERT_TRUE(game.Play(1));
  for (Spawner* spawner : Hub().Level().m_MapGroup->GetObject()->GetAllInChildren<Spawner>())
    spawner->GetObject()->Destroy();
  const Ref<Enemy> diver =
      SpawnEnemy({.name = "Enemy271", .id = 271, .position = Camera::Position() + Vec2{0, 12}, .hp = 1e12});
  ASSERT_TRUE(diver);
  double nearest = 100;
  // Never true, so the whole dive is watched. The ship's fire is stopped again each time, and the
  // diver is looked at only while it exists.
  const auto watch = [&] {
    Ship()->StopFire();
    if (diver) nearest = std::min(nearest, Vec2::Distance(diver->Position(), Ship()->Position()));
    return false;
  };
  game.WaitFor(watch, 14);
  // Both bounds matter: under 3 shows that it really came down, over 1.2 that it passed without
  // touching.
  EXPECT_LT(nearest, 3) << "it has dived";
  EXPECT_GT(nearest, kTouch);
}

TEST(Levels, AShipThatWaitsDoesSoOnTheScreen) {
  Campaign game;
  ASSERT_TRUE(game.Play(1));
  Enemy* ship = SpawnEnemy({.name = "Enemy122", .id = 122, .position = Camera::Position() + Vec2{0, 14}});
  ASSERT_TRUE(ship);
  game.Wait(12);
  // Measured from the camera, which moves on: the enemy rests 6 units above its centre and travels
  // along with it.
  EXPECT_NEAR(ship->Position().y - Camera::Position().y, 6, 0.1);
}

TEST(Levels, OnlyAFightThatIsOpenCanBePaused) {
  Campaign game;
  ASSERT_TRUE(game.Play(2));
  PanelIngame& display = *GUIManager::Instance()->GetPanelIngame();
  Hub().OnBossDead(); // wins two seconds later
  display.OnPause();
  EXPECT_TRUE(Hub().IsPauseGame());
  // Longer than the two seconds to the victory, so the pause must hold back the timer too.
  game.Wait(5);
  EXPECT_FALSE(Hub().IsWon());
  Hub().SetPauseGame(false);
  EXPECT_TRUE(game.WaitFor([] { return Hub().IsWon(); }, 3));
  GUIManager::Instance()->HideAllUIPopup();
  // Now the fight is won: neither the pause nor the slow motion may take effect any more.
  display.OnPause();
  Hub().SlowDown();
  EXPECT_FALSE(Hub().IsPauseGame());
  EXPECT_EQ(Time::Scale, 1);
}

TEST(Levels, SideLasersRestAfterAWin) {
  Campaign game;
  ASSERT_TRUE(game.Play(1));
  Object& laser = *Template("BulletLaserCrazy").Make(Hub().GetMainCameraTransform());
  laser.Get<BulletLaserCrazy>()->SetupFire(2, 0.5, 0.2);
  // The beam counts as burning while its trigger is enabled, that is, while it can hit something.
  const auto burns = [&laser] { return laser.Find("Beam")->Get<Trigger>()->IsEnabled(); };
  EXPECT_TRUE(game.WaitFor(burns, 3));
  Hub().Level().IsWon = true;
  game.Wait(1); // this one burns out
  // It took no longer than 3 to light up before the win, so the same time without a beam shows
  // that it rests.
  EXPECT_FALSE(game.WaitFor(burns, 3));
}

TEST(Levels, ATrialFlightTakesNoBoosterAndNoProgress) {
  Campaign game;
  PlayerProfile& profile = Profile();
  profile.m_PreBoosters.assign(4, 0);
  profile.m_PreBoosters[0] = 2;
  profile.UsePreBooster(0, true); // the choice stays from level to level
  // The stock goes from 2 to 1 to 0 with each flight; the third finds nothing to use and must not
  // go below 0.
  for (const int left : {1, 0, 0}) {
    ASSERT_TRUE(game.Play(5));
    EXPECT_EQ(profile.GetTotalPreBooster(0), left);
  }
  EXPECT_FALSE(Hub().IsUsingPreBooster(0));
  profile.m_PreBoosters[0] = 1;
  // The trial is flown in level 1, but the selected level stays 5 and the booster that was put
  // back isn't spent.
  Object::Make("Hangar")->Add<UIMachineDetails>()->OnTrialMode();
  ASSERT_TRUE(game.WaitFor([] { return !Hub().IsChangingScene() && Hub().GetInStageTime() > 0; }, 20));
  EXPECT_EQ(Hub().GetCurrentLevel(), 1);
  EXPECT_EQ(profile.GetTotalPreBooster(0), 1);
  EXPECT_EQ(profile.GetSelectedLevel(), 5);
}

TEST(Levels, OnlyOneSceneChangeAtATime) {
  Campaign game;
  std::string arrived;
  Hub().ChangeScene("Level_Scene", [&] { arrived += "first "; });
  // Asked for while the first change is still under way, so it is dropped, and its callback never
  // runs.
  Hub().ChangeScene("MainMenu", [&] { arrived += "second "; });
  EXPECT_TRUE(game.WaitFor([] { return !Hub().IsChangingScene(); }));
  EXPECT_EQ(Hub().GetScenename(), "Level_Scene");
  EXPECT_EQ(arrived, "first ");
  // When the callback runs, the change counts as finished, so the second one isn't dropped like
  // the one above.
  Hub().ChangeScene("MainMenu", [&] { Hub().ChangeScene("Level_Scene"); }); // from the callback, too
  EXPECT_TRUE(game.WaitForScene("MainMenu"));
  EXPECT_TRUE(game.WaitForScene("Level_Scene"));
}

TEST(Levels, AnEndThatIsDueDiesWithTheLevel) {
  Campaign game;
  ASSERT_TRUE(game.Play(1));
  Hub().OnBossDead(); // wins two seconds later
  Hub().OnHome();
  ASSERT_TRUE(game.WaitForScene("MainMenu"));
  // Twice the time that was left to the victory: if it were still due, it would come now and count
  // the level as passed.
  game.Wait(4);
  EXPECT_FALSE(Hub().IsWon());
  EXPECT_EQ(Profile().GetLevelPass(), 0);
}

TEST(Levels, ADefeatedShipComesBackOnce) {
  Campaign game;
  ASSERT_TRUE(game.Play(1));
  // The steps after the death give the game time to notice it before the test looks.
  const auto dies = [&game] {
    Hub().GetPlayer()->Fighter()->Dead();
    game.Steps(2);
  };
  dies();
  EXPECT_TRUE(Hub().IsPreLoseGame());
  EXPECT_FALSE(Hub().IsGoodToPause());
  auto& button = *GUIManager::Instance()->GetPanelIngame()->GetObject()->Find("UIUltimateCharge");
  // Fully charged by hand, so only the ship's death can be what keeps the satellite from
  // appearing.
  button.Get<UIIngameMainShipUltimate>()->SetCurrentState(SatelliteState::FULL_CHARGE);
  button.Get<UIIngameMainShipUltimate>()->ActiveUltimate();
  EXPECT_TRUE(IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::SATELLITE).empty());
  EXPECT_TRUE(game.WaitFor([] { return Harness::IsOpen(UIID::ASK_REVIVE); }, 5));
  // While the player is being asked about a revival, a victory must not slip in.
  Hub().Win(); // a boss that was dying, too
  EXPECT_FALSE(Hub().IsWon());
  Hub().Revive();
  GUIManager::Instance()->HideAllUIPopup();
  // Under the shield the second death might not count, so the test waits until it has run out.
  game.Wait(6); // its shield holds that long
  EXPECT_FALSE(Hub().GetPlayer()->Fighter()->IsDead());
  // The second death is final: the game is lost at once, with no further question, and the streak
  // counts one defeat, not two.
  dies();
  EXPECT_TRUE(Hub().IsLoss());
  EXPECT_TRUE(game.WaitFor([] { return Harness::IsOpen(UIID::RESULT); }, 8));
  EXPECT_EQ(Profile().GetLoseStreak(), 1);
}
