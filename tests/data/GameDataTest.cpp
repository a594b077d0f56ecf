#include "data/GameData.h"

#include <gtest/gtest.h>

#include "engine/Files.h"
#include "engine/Log.h"

namespace {

TEST(GameData, EveryTableLoadsWhole) {
  Log::Clear();
  GameData data;
  data.Load();
  for (const std::string& line : Log::Lines()) EXPECT_EQ(line.find("Err"), line.npos) << line;
}

}
