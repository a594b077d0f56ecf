/*
 * Tries the workbench, which opens one place of the game from a few words, such as an enemy, a
 * level or a gun. The tests hand such words to Workbench::Open and then look at the game's
 * managers, waiting through the harness where enemies need time to arrive. Others check the
 * answers to wrong words, the pictures that are saved and the search for broken files. The harness
 * doesn't start a game by itself, so each test opens what it needs.
 */
#include "workbench/Workbench.h"

#include <gtest/gtest.h>

#include "Harness.h"
#include "combat/entities/Character.h"
#include "combat/entities/IngameEntityManager.h"
#include "data/CharacterInfo.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "events/GameEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayMode.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"
#include "workbench/Poster.h"

namespace {

class Bench : public testing::Test {
 protected:
  static std::vector<Character*> Enemies() {
    std::vector<Character*> found;
    // Objects of the enemy type that aren't a Character are passed over, and so are the dead,
    // which may still be in the manager's list.
    for (IngameObject* enemy : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY))
      if (auto* character = dynamic_cast<Character*>(enemy); character && !character->IsDead())
        found.push_back(character);
    return found;
  }
  static bool IsThere(int id) {
    const auto enemies = Enemies();
    // all_of is true for an empty list, so without the first check an enemy would count as there
    // before it came.
    return !enemies.empty() &&
           std::ranges::all_of(enemies, [id](Character* enemy) { return enemy->GetCharacterInfo()->id == id; });
  }
  Harness game{{.width = 180, .height = 320, .startsGame = false}};
};

TEST_F(Bench, WrongWordsAreAnsweredWithWhatThereIs) {
  const struct {
    Workbench::Words place;
    const char* answer; // none: it is known
  } cases[] = {{{"boss", "40"}, ""},
               {{"boss", "Boss12"}, ""},
               {{"level", "200", "crazy"}, ""},
               {{"screen", "PopupMail"}, ""},
               {{"enemies"}, "./play.sh enemy"},
               {{"enemy"}, "101 102"},
               {{"enemy", "1077"}, "is it 107?"},
               {{"level", "201"}, "1 to 200"},
               {{"level", "40", "harrd"}, "is it hard?"},
               {{"pattern", "FanGnu"}, "is it FanGun?"},
               {{"shop", "hallowen"}, "is it halloween?"},
               {{"screen", "PopupMial"}, "is it PopupMail?"}};
  for (const auto& [place, answer] : cases) {
    // Otherwise the answer to an earlier case could pass for the answer to this one.
    Log::Clear();
    // An empty answer stands for words that are known; for the others Knows has to be false and
    // the log has to hold the hint.
    EXPECT_EQ(Workbench::Knows(place), !*answer) << place.back();
    EXPECT_TRUE(!*answer || Log::Has(answer)) << place.back();
  }
}

TEST_F(Bench, AnEnemyComesAgainAndAgain) {
  for (const int id : {101, 107, 118, 241}) { // one of each way to come
    ASSERT_TRUE(Workbench::Open({"enemy", std::to_string(id)}));
    for (int wave = 0; wave < 2; ++wave) {
      EXPECT_TRUE(game.WaitFor([id] { return IsThere(id); })) << id;
      // The killing is part of the condition, so it is repeated until nobody is left alive.
      // Enemies() gives a list of its own, which Dead() can't change during the loop.
      EXPECT_TRUE(game.WaitFor([] {
        for (Character* enemy : Enemies()) enemy->Dead();
        return Enemies().empty();
      })) << id;
    }
    // Two waves are dead by now, and still the level must not count as won, or no further wave
    // would be worth waiting for.
    EXPECT_FALSE(Hub().IsWon());
  }
}

TEST_F(Bench, ABossALevelAScreenAndAShopAreThereAtOnce) {
  ASSERT_TRUE(Workbench::Open({"boss", "1"}));
  // Boss 1 is the enemy with id 501. IsThere wants every living enemy to have that id, so the boss
  // has to be alone. The places below are opened on top of each other, without closing the one
  // before.
  EXPECT_TRUE(game.WaitFor([] { return IsThere(501); }));
  ASSERT_TRUE(Workbench::Open({"level", "40", "crazy"}));
  EXPECT_EQ(Hub().GetCurrentLevel(), 40);
  EXPECT_EQ(Hub().GetCurrentGameMode(), GameMode::CRAZY);
  ASSERT_TRUE(Workbench::Open({"screen", "PopupSettings"}));
  EXPECT_TRUE(Harness::IsOpen(UIID::SETTING));
  ASSERT_TRUE(Workbench::Open({"shop", "darkrise"}));
  EXPECT_TRUE(GameEventManager::Instance()->IsInDarkRiseEvent() && Harness::IsOpen(UIID::POPUP_WEEKLY_EVENT));
}

TEST_F(Bench, AGunFiresAtAShipThatStandsOrSways) {
  // Opens the gun anew for each run, so bullets and hits are counted from a fresh start. The file
  // is named after the gun alone, so both BurstGun runs use the same path.
  const auto fire = [](const std::string& gun, bool isSwaying) {
    const Workbench::Words place{"pattern", gun};
    EXPECT_TRUE(Workbench::Open(place));
    return Workbench::SaveStrip(place, Harness::Folder() + "/gun-" + gun + ".png", isSwaying);
  };
  const Workbench::Meeting still = fire("BurstGun", false), swaying = fire("BurstGun", true);
  EXPECT_GE(still.bullets, 10);
  EXPECT_GT(still.hits, 5);
  // Compared with the other run and not with a fixed number: a ship that sways has to be hit less
  // often than one that stands.
  EXPECT_LT(swaying.hits, still.hits);
  EXPECT_GE(fire("SPEnemy110Shoot", false).bullets, 10) << "with the muzzles of an enemy that has it";
  EXPECT_GE(fire("BatGun", false).hits, 2) << "with the bats that its enemies have";
  EXPECT_GE(fire("Boss5Side", false).bullets, 10) << "although its boss says what kind of gun it is";
}

TEST_F(Bench, ThePosterShowsAllItsScenes) {
  // The picture goes to the harness's folder. The screen that is open afterwards tells that the
  // poster got as far as its last scene.
  const std::string file = Harness::Folder() + "/poster.jpg";
  ASSERT_TRUE(SavePoster(file));
  EXPECT_TRUE(Harness::IsOpen(UIID::UPGRADE)) << "the last of them";
  EXPECT_FALSE(Log::Has("Endgame")) << "the duel isn't over";
}

TEST_F(Bench, ABrokenFileIsNamed) {
  const std::string folder = Files::Saves() + "/content";
  Files::Write(folder + "/good.json", "{}");
  // An empty string means that every file could be read; the game's own assets have to pass as
  // well.
  EXPECT_EQ(Workbench::FindBroken(folder), "");
  EXPECT_EQ(Workbench::FindBroken(Files::Assets()), "");
  // The path is never closed, so this isn't well-formed XML.
  Files::Write(folder + "/bad.svg", "<svg><path></svg>");
  EXPECT_TRUE(Workbench::FindBroken(folder).starts_with("bad.svg: "));
  // Has to go first, since the search names one file and the next check expects the other.
  Files::Delete(folder + "/bad.svg");
  // A value is missing after the colon. The file lies one folder deeper, and the answer gives its
  // path from the searched folder.
  Files::Write(folder + "/deep/bad.json", "{\"a\": }");
  EXPECT_TRUE(Workbench::FindBroken(folder).starts_with("deep/bad.json: "));
}

}
