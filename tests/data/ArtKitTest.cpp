/*
 * Guards the drawings: part names must be unique across files, and towers that can meet must
 * differ in outline. It reads the real assets and catalogue, so new art or data can break it
 * without a change in code.
 */
#include "data/ArtKit.h"

#include <gtest/gtest.h>

#include <map>

#include "data/ArtParts.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "engine/Log.h"

namespace {

TEST(ArtKit, NoTwoPartsShareAName) {
  Log::Clear();
  ArtParts parts;
  const std::string folder = Files::Assets() + "/art/parts/";
  for (const std::string& file : Files::List(folder)) ReadArtParts(folder + file, parts);
  EXPECT_FALSE(Log::Has("as another file does"));
  // An empty folder would pass the check above.
  EXPECT_GT(parts.size(), 100u);
}

// Towers of three worlds can stand in one level.
TEST(ArtKit, TowersThatMeetHaveOutlinesOfTheirOwn) {
  GameData data;
  data.Load();
  std::map<std::string, const CharacterInfo*> latest; // by outline
  int towers = 0;
  for (int id = 101; id < 401; ++id) {
    const CharacterInfo* tower = data.GetEnemyInfo(id);
    if (!tower || tower->GetEnemyType() != EnemyType::TOWER || tower->size == CharacterSize::LARGE) continue;
    ++towers;
    const std::string drawing = ArtKit::Draw(tower->assetName.Text());
    const size_t start = drawing.find("<path d="), end = drawing.find("fill=", start);
    ASSERT_NE(start, drawing.npos) << id;
    const CharacterInfo*& twin = latest[drawing.substr(start, end - start)];
    // Ids ascend and the map keeps the latest tower per outline. One from world 1 may be repeated
    // from world 4 on, not in world 3.
    EXPECT_TRUE(!twin || tower->world > twin->world + 2) << id << " looks like " << twin->id;
    twin = tower;
  }
  EXPECT_GT(towers, 40);
}

}
