/*
 * Checks the life of routines and timers: when they start, wait, fail and end. Actor's coroutines
 * write to its Log at each stretch, and the tests compare that text after a number of steps of
 * 1/60 s. Many carry a Baggage, whose count has to be back at zero once their frames are freed,
 * and TearDown checks this after each test.
 */
#include "engine/Routine.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"

namespace {

// Counts its living copies, so that a lost or doubly freed frame shows.
struct Baggage {
  Baggage() { ++count; }
  Baggage(const Baggage&) { ++count; }
  ~Baggage() { --count; }
  static inline int count = 0;
};

class Actor : public Component {
 public:
  // Inside Actor this string hides the engine's Log, which the tests outside still reach by its
  // name.
  std::string Log;
  RoutineHandle Own;

  Routine Shoot(std::string sound, Baggage) {
    Log += sound;
    co_await Seconds(0.5);
    Log += sound;
  }
  Routine Salvo() {
    co_await Shoot("a", {});
    co_await Shoot("b", {});
    Log += "!";
  }
  // The last words go to a string of the caller, since the actor's own Log is gone with its object
  // when the test looks.
  Routine Leave(std::string& lastWords, Baggage) {
    co_await NextFrame();
    GetObject()->Destroy();
    // Still reads a member after Destroy, so the object has to last until the routine's next wait.
    lastWords += Log + "done";
    co_await NextFrame();
    lastWords += "never";
  }
  Routine StopItself(Baggage) {
    // The first wait lets Start return, so that Own is set before it is used below.
    co_await NextFrame();
    Own.Stop();
    Log += "end";
    co_await NextFrame();
    Log += "never";
  }
  Routine Fail(Baggage) {
    co_await FailInside({});
    Log += "never";
  }
  Routine FailInside(Baggage) {
    co_await NextFrame();
    // Following an empty reference fails. The failure passes through FailInside into the waiting
    // Fail and ends both.
    Ref<Object>()->Destroy();
  }
  Routine WaitFor(std::string word) {
    auto isThere = [this, word] { return Log == word; };
    co_await Until(isThere);
    Log += " heard";
    co_await EndOfFrame();
    Log += " late";
  }
};
REGISTER(Actor)

class RoutineTest : public testing::Test {
 protected:
  void SetUp() override {
    App::Open({.hasWindow = false});
    m_Actor = Object::Make("Actor")->Add<Actor>();
  }
  void TearDown() override {
    App::Close();
    EXPECT_EQ(Baggage::count, 0);
  }
  static void Steps(int count) {
    for (int i = 0; i < count; ++i) App::Step();
  }
  Ref<Actor> m_Actor;
};

TEST_F(RoutineTest, OneWaitsForAnother) {
  m_Actor->Start(m_Actor->Salvo());
  // Start runs the routine up to its first wait, before any step.
  EXPECT_EQ(m_Actor->Log, "a");
  Steps(29);
  EXPECT_EQ(m_Actor->Log, "a");
  Steps(1);
  // Step 30 reaches 0.5 s. The first shot ends with its second a, and the next begins within the
  // same step.
  EXPECT_EQ(m_Actor->Log, "aab");
  Steps(30);
  EXPECT_EQ(m_Actor->Log, "aabb!");
}

TEST_F(RoutineTest, DestroysItsOwnObjectAndFinishesItsStretch) {
  std::string words;
  m_Actor->Start(m_Actor->Leave(words, {}));
  Steps(2);
  EXPECT_FALSE(m_Actor);
  EXPECT_EQ(words, "done");
  EXPECT_EQ(Baggage::count, 0);
}

TEST_F(RoutineTest, StoppedFromInside) {
  m_Actor->Own = m_Actor->Start(m_Actor->StopItself({}));
  Steps(3);
  EXPECT_EQ(m_Actor->Log, "end");
  EXPECT_FALSE(m_Actor->Own.IsRunning());
  EXPECT_EQ(Baggage::count, 0);
}

TEST_F(RoutineTest, AFailureIsLoggedAndEndsOnlyTheRoutine) {
  m_Actor->Start(m_Actor->Salvo());
  m_Actor->Start(m_Actor->Fail({}));
  Steps(30);
  EXPECT_TRUE(Log::Has("Actor: an empty reference"));
  // The salvo of the same actor isn't disturbed by the failed routine.
  EXPECT_EQ(m_Actor->Log, "aab");
}

TEST_F(RoutineTest, EndsWhenItsObjectIsSwitchedOff) {
  const RoutineHandle handle = m_Actor->Start(m_Actor->Salvo());
  m_Actor->SetActive(false);
  EXPECT_FALSE(handle.IsRunning());
  // Started on an inactive object, a routine doesn't even run its first stretch. Switching the
  // object on again revives neither of the two, so the log keeps its single a.
  m_Actor->Start(m_Actor->Salvo());
  m_Actor->SetActive(true);
  Steps(60);
  EXPECT_EQ(m_Actor->Log, "a");
}

TEST_F(RoutineTest, ConditionsAndTheEndOfAFrame) {
  m_Actor->Start(m_Actor->WaitFor("a long word that needs memory of its own"));
  Steps(2);
  m_Actor->Log = "a long word that needs memory of its own";
  // One step is enough for both waits: the condition is met during the frame, and the end of the
  // same frame follows.
  Steps(1);
  EXPECT_TRUE(m_Actor->Log.ends_with(" heard late")) << m_Actor->Log;
}

TEST_F(RoutineTest, TimersOutliveADeactivationButNotThePool) {
  int shots = 0;
  Timer every = m_Actor->Every(0.1, 0.2, [&shots] { ++shots; });
  m_Actor->SetActive(false);
  Steps(31); // at 0.1, 0.3 and 0.5 s
  EXPECT_EQ(shots, 3);
  // Due at about 0.62 s, before the fourth shot at 0.7 s.
  m_Actor->After(0.1, [&] { m_Actor->Cancel(every); });
  Steps(60);
  EXPECT_EQ(shots, 3);
  m_Actor->After(0.1, [&] { ++shots; });
  // Drops the waiting timer, which SetActive(false) above doesn't do.
  m_Actor->GetObject()->StopEverything();
  Steps(60);
  EXPECT_EQ(shots, 3);
}

}
