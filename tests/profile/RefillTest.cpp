/*
 * Checks the counter of lives that fills up with time, through the profile, and the countdown
 * texts of MiniTimeRefill. Pass and ComeBack move the clock, and a short Play lets the game take
 * notice.
 */
#include "ProfileFixture.h"

class RefillTest : public ProfileTest {
 protected:
  static inline int heard = 0;
  static void Hear() { ++heard; }
};

// A life takes 1200 seconds. The one spent at 500 starts the clock, and the one spent 600 later
// doesn't restart it, so half a period is left.
TEST_F(RefillTest, TheClockStartsWhenAFullCounterIsSpent) {
  Pass(500);
  Profile().ConsumeLife(1);
  Pass(600);
  Profile().ConsumeLife(1);
  Play(0.1);
  EXPECT_EQ(Profile().GetTimeToNextAdd(), "09:59");
  Pass(600);
  Play(0.1);
  EXPECT_EQ(Profile().GetCurrentLife(), 19);
  Pass(1200);
  Play(0.1);
  EXPECT_EQ(Profile().GetCurrentLife(), 20);
  EXPECT_EQ(Profile().GetTimeToNextAdd(), "");
}

TEST_F(RefillTest, WhatFellDueWhileTheGameWasClosedIsThere) {
  Profile().ConsumeLife(5);
  // 50 minutes are two periods of 20 and a rest of 10: 15 + 2 = 17.
  ComeBack(50 * 60);
  EXPECT_EQ(Profile().GetCurrentLife(), 17);
  Play(0.1);
  EXPECT_EQ(Profile().GetTimeToNextAdd(), "09:59") << "the rest of the period counts";
  ComeBack(86400);
  EXPECT_EQ(Profile().GetCurrentLife(), 20);
}

TEST_F(RefillTest, AClockSetBackHoldsNothingUp) {
  Profile().ConsumeLife(1);
  Pass(-30 * 86400);
  Play(0.1);
  Pass(1200);
  Play(0.1);
  EXPECT_EQ(Profile().GetCurrentLife(), 20);
}

TEST_F(RefillTest, AddedUnitsStopAtTheMaximumAndSurvive) {
  Profile().ConsumeLife(10);
  EXPECT_TRUE(Profile().AddLife(4));
  Profile().SaveDataToLocal(false);
  ComeBack();
  EXPECT_EQ(Profile().GetCurrentLife(), 14);
  // Shared by the whole class, so it is reset before listening. Only the call that adds something
  // is heard.
  heard = 0;
  EventManager::StartListening("UpdateLife", &Hear);
  EXPECT_TRUE(Profile().AddLife(40));
  EXPECT_FALSE(Profile().AddLife(1));
  EXPECT_EQ(Profile().GetCurrentLife(), 20);
  EXPECT_EQ(heard, 1);
}

TEST_F(RefillTest, CountdownsReadAsTheirScreensShowThem) {
  MiniTimeRefill small(5000, 0, "small");
  struct {
    int seconds, form;
    const char* text;
  } const rows[] = {{3725, 6, "01:02:05"},    {125, 6, "02:05"},     {1199, 2, "19M:59S"},
                    {3725, 3, "01H:02M:05S"}, {3725, 5, "01:02:05"}, {2591999, 4, "29D:23H:59M:59S"}};
  for (const auto& row : rows) {
    // 3725 seconds are 1 hour, 2 minutes and 5 seconds; 2591999 are one second short of 30 days.
    small.tta = row.seconds;
    EXPECT_EQ(small.GetTimeToNextAdd(row.form), row.text);
  }
}
