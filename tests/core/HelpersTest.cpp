/*
 * Tests small helpers that need no running app: times as text, angles, the cipher for saves,
 * shuffling, weighted draws, text with placeholders and a map that remembers its order. Each test
 * stands alone and builds what it needs.
 */
#include <gtest/gtest.h>

#include <numeric>
#include <set>

#include "core/ChanceTable.h"
#include "core/Format.h"
#include "core/OrderedMap.h"
#include "core/Utilss.h"

namespace {

TEST(Utilss, TimesAsText) {
  const struct {
    double seconds;
    // Only the clock lets hours run past 24: 90061 seconds are 25:01:01 there, but one day and
    // 01:01:01 in the others. Fractions are cut off, and negative times count as zero.
    const char *clock, *lettered, *plain;
  } cases[] = {
      {0, "00:00:00", "00H:00M:00S", "00:00:00"},          {59.9, "00:00:59", "00H:00M:59S", "00:00:59"},
      {3725, "01:02:05", "01H:02M:05S", "01:02:05"},       {86399.9, "23:59:59", "23H:59M:59S", "23:59:59"},
      {90061, "25:01:01", "1D:01H:01M:01S", "1:01:01:01"}, {-5, "00:00:00", "00H:00M:00S", "00:00:00"},
  };
  for (const auto& [seconds, clock, lettered, plain] : cases) {
    EXPECT_EQ(Utilss::GetTimeStringFromSecond(seconds), clock);
    EXPECT_EQ(Utilss::GetTextCoolDown(seconds), lettered);
    EXPECT_EQ(Utilss::GetTextCoolDown2(seconds), plain);
  }
}

TEST(Utilss, AnglesAreClockwise) {
  EXPECT_DOUBLE_EQ(Utilss::AngleBetweenVectors({1, 0}, {1, 0}), 0);
  // The angle runs from the first vector to the second, from 0 up to 360, with y pointing up.
  // Lengths don't matter, and a zero vector gives 0.
  EXPECT_DOUBLE_EQ(Utilss::AngleBetweenVectors({1, 0}, {0, -1}), 90);
  EXPECT_DOUBLE_EQ(Utilss::AngleBetweenVectors({1, 0}, {-2, 0}), 180);
  EXPECT_DOUBLE_EQ(Utilss::AngleBetweenVectors({1, 0}, {0, 1}), 270);
  EXPECT_DOUBLE_EQ(Utilss::AngleBetweenVectors({0, 0}, {1, 0}), 0);
  EXPECT_NEAR(Utilss::RotateVector({0, 1}, 90).x, 1, 1e-12);
}

TEST(Utilss, TheSaveCipher) {
  for (const std::string text : {"", "12345678", "{\"gold\": \"1.5K\", \"name\": \"Ünïcødé 星\"}"}) {
    const std::string cipher = Utilss::EnCryptMD5(text, "key");
    EXPECT_FALSE(cipher.empty());
    EXPECT_EQ(Utilss::DeCryptMD5(cipher, "key"), text);
    EXPECT_EQ(Utilss::GetString(Utilss::GetBytes(cipher)), cipher);
    // Empty text is left out, because a failed decryption also gives an empty string and would
    // look like a match.
    if (!text.empty()) EXPECT_NE(Utilss::DeCryptMD5(cipher, "other"), text);
  }
  const std::string cipher = Utilss::EnCryptMD5("a record of some length", "key");
  // A lost start, a cut end, foreign characters and nothing at all must each give an empty text,
  // not an exception.
  for (const std::string& damaged : {cipher.substr(1), cipher.substr(0, 20), std::string("no Base64!"), std::string()})
    EXPECT_EQ(Utilss::DeCryptMD5(damaged, "key"), "");
  EXPECT_EQ(Utilss::GetString("odd"), "");
}

TEST(Utilss, ShuffleKeepsEveryItem) {
  std::vector<int> items(50);
  std::iota(items.begin(), items.end(), 0);
  const std::vector<int> before = items;
  Utilss::Shuffle(items);
  EXPECT_NE(items, before);
  EXPECT_EQ(std::set<int>(items.begin(), items.end()).size(), 50u);
}

TEST(ChanceTable, WeightsDecide) {
  ChanceTable<std::string> table;
  EXPECT_EQ(table.GetRandomItem(), "");
  table.AddItem("a", 1);
  table.AddItem("b", 2);
  // A repeated item adds to its weight, so b has 3 of 4; weights of zero or less are not entered.
  table.AddItem("b", 1);
  table.AddItem("never", 0);
  table.AddItem("never", -5);
  EXPECT_EQ(table.table.size(), 2u);
  EXPECT_EQ(table.total, 4);
  // Position 0 belongs to a, 1 to 3 to b, and 4, the total itself, lies past the end and gives an
  // empty item.
  EXPECT_EQ(table.GetItem(0) + table.GetItem(1) + table.GetItem(3) + table.GetItem(4), "abb");
  EXPECT_DOUBLE_EQ(table.GetPercentage("b"), 75);
  std::map<std::string, int> drawn;
  for (int i = 0; i < 4000; ++i) ++drawn[table.GetRandomItem()];
  EXPECT_EQ(drawn.size(), 2u);
  // A quarter of 4000 draws is 1000, with a standard deviation of about 27, so 150 leaves ample
  // room for chance.
  EXPECT_NEAR(drawn["a"], 1000, 150);
}

TEST(Format, PutsValuesInTheirPlaces) {
  // Placeholders without a value, unknown names and a lone brace stay as they are.
  EXPECT_EQ(Format("{1} of {0}, {2}% {3} {x} {", 7, "two", 12.5), "two of 7, 12.5% {3} {x} {");
}

TEST(OrderedMap, IsWalkedInTheOrderOfItsKeys) {
  OrderedMap<std::string, int> map;
  // Order means first insertion, not sorting: writing z again changes its value but keeps its
  // place before a.
  map["z"] = 1, map["a"] = 2, map["z"] = 3;
  std::string walked;
  for (const auto& [key, value] : map) walked += key + std::to_string(value);
  EXPECT_EQ(walked, "z3a2");
  EXPECT_TRUE(map.Remove("z") && !map.Find("z") && map.Count() == 1);
}

}
