/*
 * Checks what moves over time: tweens, the clips of an Animator, and how both behave when objects
 * are switched off, destroyed or frozen. Figure builds an object from clips in JSON, with a
 * Listener that records the events and a child Arm that the keys move. Play(seconds) lets time
 * pass, and the callbacks made by Note append to m_Notes, so its text shows which ends were
 * reported and in what order.
 */
#include <gtest/gtest.h>

#include "Play.h"
#include "engine/Animator.h"
#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Freeze.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "engine/Visuals.h"

namespace {

class Listener : public Component {
 public:
  // Makes Shoot and Leave callable by name, as the events in the clips do.
  HANDLERS(Component, Shoot, Leave)
  std::vector<int> Shots;
  int Frames = 0;
  void EachFrame() override { ++Frames; }
  void Shoot(int power) { Shots.push_back(power); }
  void Leave() { SetActive(false); }
  Routine Wait(double seconds) {
    co_await Seconds(seconds);
    Shoot(1);
  }
};
REGISTER(Listener)

class MotionTest : public testing::Test {
 protected:
  void SetUp() override { App::Open({.hasWindow = false}); }
  void TearDown() override { App::Close(); }

  Animator* Figure(const char* clips) {
    Data data;
    EXPECT_TRUE(Data::Parse(clips, data));
    Object* object = Object::Make("Figure");
    object->Add<Listener>();
    Object::Make("Arm", object)->Add<Sprite>();
    Animator* animator = object->Add<Animator>();
    animator->Clips = data;
    return animator;
  }
  // Keeps the pointer and not a copy of the text, so pass it string literals, which outlive the
  // callback.
  auto Note(const char* what) {
    return [this, what] { m_Notes += what; };
  }

  std::string m_Notes;
};

TEST_F(MotionTest, ATweenReplacesAnotherOnlyWhenItStartsToMove) {
  Object* box = Object::Make("Box");
  MoveTo(box, {10, 0}, 1).OnEnd(Note("a"));
  MoveTo(box, {0, 10}, 1).Delay(0.5).OnEnd(Note("b"));
  ScaleTo(box, {3, 3}, 1);
  Play(0.25);
  EXPECT_NEAR(box->Position().x, 2.5, 1e-6);
  Play(0.5);
  // At 0.5 s the second move takes over at (5, 0) and heads for (0, 10). A quarter of its way
  // later, at 0.75 s, that gives (3.75, 2.5). The tolerance allows for the frame in which it takes
  // over.
  EXPECT_NEAR(box->Position().x, 3.75, 0.2);
  EXPECT_NEAR(box->Position().y, 2.5, 0.2);
  Play(0.75);
  EXPECT_EQ(box->Position(), (Vec2{0, 10}));
  EXPECT_EQ(box->LocalScale(), (Vec2{3, 3}));
  // The replaced move doesn't report an end. The scaling is of another kind and runs on beside
  // both moves.
  EXPECT_EQ(m_Notes, "b");
  EXPECT_FALSE(Tween::IsMoving(box));
}

TEST_F(MotionTest, ATweenEndsSilentlyWithItsTarget) {
  Object *doomed = Object::Make("Doomed"), *pooled = Object::Make("Pooled");
  MoveTo(doomed, {10, 0}, 1).OnEnd(Note("a"));
  // The tween destroys its own target from inside its setter at about 0.4 s. Neither this tween
  // nor the move of the same object may touch it afterwards or report an end.
  Change(doomed, 0, 1, 1, [doomed](double value) {
    if (value > 0.4) doomed->Destroy();
  }).OnEnd(Note("b"));
  MoveTo(pooled, {10, 0}, 1).OnEnd(Note("c"));
  Play(0.5);
  pooled->StopEverything();
  const Vec2 place = pooled->Position();
  Play(1);
  EXPECT_EQ(m_Notes, "");
  EXPECT_EQ(pooled->Position(), place);
  EXPECT_FALSE(Log::Has("empty reference"));
}

TEST_F(MotionTest, BackAndForthReturns) {
  Object* box = Object::Make("Box");
  TurnTo(box, 720, 1).Loop(2, true).OnEnd(Note("end"));
  Play(0.5);
  // Halfway through the first pass the angle is 360 and isn't folded back to 0. The second pass
  // runs from 720 to 0.
  EXPECT_NEAR(box->LocalAngle(), 360, 1e-6);
  Play(1.5);
  EXPECT_NEAR(box->LocalAngle(), 0, 1e-6);
  EXPECT_EQ(m_Notes, "end");
}

TEST_F(MotionTest, AClipMovesItsPartsFiresItsEventsAndEndsOnce) {
  // The events are listed out of order on purpose: they fire by their time. The one at 1 s lies
  // exactly on the clip's end and must still fire.
  Animator* figure = Figure(R"({"Attack": {"time": 1, "events": [[1, "Shoot", 2], [0.5, "Shoot", 1]],
      "keys": {"Arm.angle": [[0, 0], [0.5, 90], [1, 0]], "Arm.active": [[0, true], [0.9, false]]}}})");
  Object* arm = figure->GetObject()->Find("Arm");
  std::vector<int>& shots = figure->Get<Listener>()->Shots;
  figure->Play("Attack", false, Note("end"));
  Play(0.25);
  EXPECT_NEAR(arm->LocalAngle(), 45, 1e-6);
  EXPECT_TRUE(shots.empty());
  Play(0.5);
  EXPECT_EQ(shots, std::vector{1});
  Play(1);
  EXPECT_EQ(shots, (std::vector{1, 2}));
  EXPECT_FALSE(arm->IsActive());
  EXPECT_EQ(m_Notes, "end");
  EXPECT_FALSE(figure->IsPlaying());
}

TEST_F(MotionTest, AReplacedClipReportsItsEndAndTheNewerRequestWins) {
  Animator* figure = Figure(R"({"Walk": {"time": 1}, "Hit": {"time": 1, "events": [[0.5, "Shoot", 7]]}})");
  // Asks for the walk again whenever the walk ends. Called while Hit is being requested, it makes
  // a request inside a request, and Hit still has to win.
  std::function<void()> walkOn = [&] {
    m_Notes += "w";
    figure->Play("Walk", false, walkOn);
  };
  figure->Play("Walk", true, walkOn);
  // A looped clip passes its end twice here without reporting it.
  Play(2.5);
  EXPECT_EQ(m_Notes, "");
  figure->Play("Hit", false, Note("h"));
  EXPECT_EQ(figure->Current(), "Hit");
  const std::string replaced = std::exchange(m_Notes, "");
  EXPECT_TRUE(replaced == "w" || replaced == "ww") << replaced; // the second for the walk that never began
  Play(1);
  EXPECT_EQ(m_Notes, "h");
  EXPECT_EQ(figure->Get<Listener>()->Shots, std::vector{7});
}

TEST_F(MotionTest, AnUnknownClipLastsHalfASecondAndIsLoggedOnce) {
  Animator* figure = Figure("{}");
  for (int i = 0; i < 2; ++i) {
    m_Notes.clear();
    figure->Play("Dance", false, Note("end"));
    // Stops short of the half second that stands in for the unknown clip, and the next 0.1 s
    // crosses it. So code that waits for the end goes on even without the clip.
    Play(0.45);
    EXPECT_EQ(m_Notes, "");
    Play(0.1);
    EXPECT_EQ(m_Notes, "end");
  }
  EXPECT_EQ(std::ranges::count(Log::Lines(), "Figure has no clip Dance"), 1);
}

TEST_F(MotionTest, AClipIsDroppedWhenAnEventSwitchesItsObjectOff) {
  Animator* figure =
      Figure(R"({"Out": {"time": 1, "events": [[0.5, "Leave"], [0.5, "Shoot", 1]]}, "Idle": {"time": 1}})");
  figure->Triggers["Out"] = "Out";
  figure->Start = "Idle";
  figure->SetTrigger("None");
  figure->SetTrigger("Out");
  Play(2);
  EXPECT_TRUE(figure->Get<Listener>()->Shots.empty());
  figure->SetActive(true);
  EXPECT_TRUE(figure->IsPlaying("Idle"));
}

// As a fight does behind the screen of its pause. Afterwards it goes on where it was.
TEST_F(MotionTest, AFrozenSceneStandsStillBehindItsScreens) {
  const char* walk = R"({"Walk": {"time": 1, "keys": {"Arm.x": [[0, 0], [1, 10]]}}})";
  Animator *ship = Figure(walk), *popup = Figure(walk);
  // The canvas is what sets the popup apart from the ship: it keeps moving while the scene is
  // frozen.
  popup->GetObject()->Add<Canvas>();
  // Starts one of each thing that takes time: a clip, a tween, a timer, a routine and a delayed
  // destruction. A freeze has to hold them all.
  const auto start = [this](Animator* figure, const char* note) {
    figure->Play("Walk", false);
    MoveTo(figure->GetObject()->Find("Arm"), {0, 10}, 1);
    figure->After(0.7, Note(note));
    figure->Get<Listener>()->Start(figure->Get<Listener>()->Wait(0.7));
    figure->GetObject()->DestroyAfter(0.9);
  };
  start(ship, "ship ");
  start(popup, "popup ");
  const Ref<Object> shipIsThere = ship->GetObject(), popupIsThere = popup->GetObject();
  Play(0.5);
  const double way = ship->GetObject()->Find("Arm")->Position().x;
  const int frames = ship->Get<Listener>()->Frames;
  Freeze::Set(true);
  // The popup reaches 0.95 s, past its note at 0.7 and its destruction at 0.9. The ship stays at
  // 0.5 s.
  Play(0.45);
  EXPECT_FALSE(popupIsThere);
  ASSERT_TRUE(shipIsThere);
  EXPECT_EQ(ship->GetObject()->Find("Arm")->Position().x, way);
  EXPECT_TRUE(ship->Get<Listener>()->Shots.empty());
  EXPECT_EQ(ship->Get<Listener>()->Frames, frames);
  EXPECT_EQ(m_Notes, "popup ");
  Freeze::Set(false);
  // The ship's own time is now 0.75 s, so its timer and routine are due, and the next 0.2 s take
  // it past 0.9.
  Play(0.25);
  EXPECT_EQ(ship->Get<Listener>()->Shots, std::vector{1});
  EXPECT_EQ(m_Notes, "popup ship ");
  Play(0.2);
  EXPECT_FALSE(shipIsThere);
}

}
