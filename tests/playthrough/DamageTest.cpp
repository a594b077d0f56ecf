/*
 * Cuts some content files short and checks that the game still runs and logs each of them once.
 * The second test prepares a damaged copy of the assets and starts this same program again on it,
 * with only the disabled first test. That one touches the content, and its exit code carries the
 * verdict back.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "Harness.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Sound.h"
#include "engine/Visuals.h"

namespace fs = std::filesystem;

namespace {

constexpr const char* kDamaged[] = {"templates/Effects.json", "data/Pet.json", "texts/RU.json", "sounds/shots.json",
                                    "art/plain.svg"};

// Runs in a process of its own, which finds the damaged content.
TEST(Damage, DISABLED_Game) {
  Harness game;
  EXPECT_TRUE(game.WaitFor([] { return Scene::Name() != "Boot"; }));
  game.Wait(3);
  // These calls ask for the texts, the sound and the picture, so that their damaged files are
  // really read.
  Catalogue().LoadGameText(LANGUAGE_ID::RU);
  Sound::Play("Shoot_1");
  Object::Make("Box", Camera::Main())->Add<Sprite>()->Image = Picture("plain");
  EXPECT_TRUE(game.Picture("damaged"));
  for (const std::string file : kDamaged) {
    const auto isNamed = [&file](const std::string& line) { return line.find(file) != line.npos; };
    EXPECT_EQ(std::ranges::count_if(Log::Lines(), isNamed), 1) << file;
  }
}

TEST(Damage, EachFileIsNamedOnceAndTheGameGoesOn) {
  const std::string folder = (fs::temp_directory_path() / ("game-damage-" + std::to_string(getpid()))).string();
  fs::copy(Files::Assets(), folder, fs::copy_options::recursive);
  // A third of each file is left, so 900 bytes become 300.
  for (const char* file : kDamaged) fs::resize_file(folder + "/" + file, fs::file_size(folder + "/" + file) / 3);
  // Whichever share of the tests this is, the game's only test is in its share.
  const std::string game = "unset GTEST_TOTAL_SHARDS GTEST_SHARD_INDEX; GAME_ASSETS=" + folder +
                           " /proc/$PPID/exe --gtest_filter=Damage.DISABLED_Game "
                           "--gtest_also_run_disabled_tests --gtest_brief=1 >" +
                           folder + "/log 2>&1";
  std::string log;
  // The log is read only on failure, and before the folder is removed.
  EXPECT_EQ(std::system(game.c_str()), 0) << (Files::Read(folder + "/log", log), log);
  fs::remove_all(folder);
}

}
