/*
 * Pins down a number kept as a mantissa v and a power m of one thousand, so that 2.5 with power 1
 * is 2500. The tests go from arithmetic and comparison through values that aren't finite to the
 * texts for display and saving, which must be readable again.
 */
#include "core/BigNumber.h"

#include <gtest/gtest.h>

namespace {

void ExpectIs(BigNumber number, double mantissa, int power) {
  EXPECT_DOUBLE_EQ(number.v, mantissa);
  EXPECT_EQ(number.m, power);
}

TEST(BigNumber, ArithmeticKeepsTheNormalForm) {
  const BigNumber k(1, 1);
  ExpectIs(BigNumber(999) + 1, 1, 1);
  ExpectIs(k - k, 0, 0);
  // A negative result isn't carried up: it stays -1000 at power 0 instead of -1 at power 1. Small
  // fractions stay at power 0 likewise.
  ExpectIs(BigNumber(5, 1) - BigNumber(6, 1), -1000, 0);
  ExpectIs(BigNumber(5, 1) / 2, 2.5, 1);
  ExpectIs(BigNumber(3) / BigNumber(2, 1), 0.0015, 0);
  // 500 times 4 is 2000 at power 3, which carries to 2 at power 4.
  ExpectIs(BigNumber(500, 2) * BigNumber(4, 1), 2, 4);
  ExpectIs(BigNumber(2, 1).pow(2), 4, 2);
  ExpectIs(BigNumber(7, 3).pow(0), 1, 0);
  // An odd power can't be halved, so one thousand moves into the mantissa: 4 at power 3 is 4000 at
  // power 2.
  ExpectIs(BigNumber(4, 3).sqrt(), std::sqrt(4000), 1);
  EXPECT_THROW(k.pow(-1), std::domain_error);
}

TEST(BigNumber, AConvertedNumberAndItsNormalFormAreNeitherEqualNorOrdered) {
  // Conversion doesn't carry, so 1000 at power 0 meets 1 at power 1. Comparisons need both sides
  // in normal form.
  const BigNumber plain = 1000, normal(1, 1);
  EXPECT_FALSE(plain == normal || plain < normal || plain > normal || plain <= normal || plain >= normal);
  EXPECT_TRUE(BigNumber(2, 5) > BigNumber(999, 4) && BigNumber(-3) < 0 && BigNumber(5) >= 5);
}

TEST(BigNumber, WhatIsNoFiniteNumberEnds) {
  // Dividing infinity by a thousand never makes it smaller, so a careless loop would hang here;
  // returning at all is the test.
  for (const BigNumber odd :
       {BigNumber(1) / 0, BigNumber(0) / 0, BigNumber(1e300) * 1e300, BigNumber(1e300, 9).pow(99)}) {
    odd.Normalize();
    odd.ToString2();
    odd.ToInt();
  }
  EXPECT_EQ((BigNumber(1) / 0).ToInt(), INT32_MAX);
}

TEST(BigNumber, Texts) {
  const struct {
    BigNumber number;
    // In the order of ToString, ToString2, ToString3 and ToCharacterFormat. The second writes
    // digits out up to 9999999 and shortens from 10M on.
    const char *saved, *shown, *narrow, *spaced;
  } cases[] = {
      {0, "0", "0", "0", "0 "},
      {1500, "1.5K", "1500", "1.5K", "1.5 K"},
      {{1.001, 1}, "1.001K", "1001", "1.001K", "1 K"},
      {-1500, "-1500", "-1500", "-1500", "-1500 "},
      {999, "999", "999", "999", "999 "},
      {9'999'999, "9.999999M", "9999999", "10M", "10 M"},
      {10'000'000, "10M", "10M", "10M", "10 M"},
      {12'345'678, "12.345678M", "12.34M", "12.34M", "12.3 M"},
      {123'456'789, "123.456789M", "123M", "123M", "123 M"},
      {999'999'999'999, "999.999999999B", "1T", "1T", "1 T"}, // not 100B
      {{1, 5}, "1aa", "1aa", "1aa", "1 aa"},
      {{2.5, 30}, "2.5zz", "2.5zz", "2.5zz", "2.5 zz"},
  };
  for (const auto& [number, saved, shown, narrow, spaced] : cases) {
    EXPECT_EQ(number.ToString(), saved);
    EXPECT_EQ(number.ToString2(), shown);
    EXPECT_EQ(number.ToString3(), narrow);
    if (number >= 0) EXPECT_EQ(number.ToCharacterFormat(), spaced);
    const auto read = BigNumber::ParseFromCharacterFormat(number.ToString());
    ASSERT_TRUE(read) << saved;
    EXPECT_EQ(read->ToString(), saved);
  }
}

TEST(BigNumber, SavedTextKeepsFifteenDigits) {
  for (const BigNumber number :
       {BigNumber(1) / 3, BigNumber(2).pow(200), BigNumber(0.1, 7), BigNumber(1e-7), BigNumber(3, 40)}) {
    BigNumber read;
    ASSERT_TRUE(read.FromData(number.ToData())) << number.ToString();
    // Compared as a ratio, since the values run from 1e-7 to beyond 1e120.
    EXPECT_NEAR(read.ToDouble() / number.ToDouble(), 1, 1e-14);
  }
}

TEST(BigNumber, ATextThatIsNoNumberGivesNone) {
  for (const char* text : {"", "K", "1.5k", "abc", "1.5.2", "nan", "12 34"})
    EXPECT_FALSE(BigNumber::ParseFromCharacterFormat(text)) << text;
  // A failed read must leave the old value in place.
  BigNumber kept = 7;
  EXPECT_FALSE(kept.FromData("gold"));
  EXPECT_TRUE(kept == 7);
}

}
