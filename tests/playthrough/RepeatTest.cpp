/*
 * Plays the game twice from one seed and compares the two runs second by second, then plays
 * another seed that has to differ. PlayFrom steers the same finger path each time and lets Note
 * write the whole object tree into one string per second.
 */
#include <gtest/gtest.h>

#include <cstring>

#include "Harness.h"
#include "engine/Object.h"

namespace {

// Parents come before their children. The raw bytes of the numbers are kept, so even the last bit
// of a position counts.
void Note(const Object& object, std::string& notes) {
  const double place[] = {object.Position().x, object.Position().y, object.Angle(), object.Scale().x};
  char bits[sizeof place];
  std::memcpy(bits, place, sizeof place);
  notes += object.Name() + (object.IsActive() ? "+" : "-");
  notes.append(bits, sizeof bits);
  for (const Object* child : object.Children()) Note(*child, notes);
}

// Every object of the game, once a second, from the start into the first fight.
std::vector<std::string> PlayFrom(uint64_t seed) {
  Harness game({.seed = seed});
  std::vector<std::string> seconds;
  game.WaitForScene("Level_Scene");
  game.Press({0.5, 0.3});
  for (int i = 0; i < 15; ++i) {
    game.Move({0.2 + 0.04 * i, 0.3});
    game.Wait(1);
    std::string& notes = seconds.emplace_back();
    for (const Object* root : Scene::Roots()) Note(*root, notes);
  }
  return seconds;
}

TEST(Playthrough, TheSameSeedGivesTheSameGame) {
  // The size check keeps two nearly empty trees from passing as equal.
  const std::vector<std::string> first = PlayFrom(7), second = PlayFrom(7);
  EXPECT_GT(first.back().size(), 10000u);
  for (size_t i = 0; i < first.size(); ++i) ASSERT_TRUE(first[i] == second[i]) << "they part in second " << i + 1;
  EXPECT_FALSE(first == PlayFrom(8));
}

}
