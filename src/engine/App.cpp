/*
 * Drives the program in fixed steps. Calls join the lists first; Open resets clocks and flags and
 * runs the opening ones, Run paces Step by a steady clock until a quit, and Close ends the scene
 * and runs the closing ones. Only the list of posted calls is guarded by a mutex; the other state
 * is plain and belongs to the thread of the loop.
 */
#include "engine/App.h"

#include <chrono>
#include <mutex>
#include <thread>

#include "engine/Files.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/Steps.h"
#include "engine/Time.h"
#include "engine/World.h"

namespace {

struct Joined {
  std::vector<void (*)(const App::Options&)> open;
  std::vector<void (*)()> input, draw, close;
  std::vector<void (*)(bool)> pause;
};

// Made at its first use, so a call may join from the initialiser of a global, whatever order those
// run in.
Joined& Hooks() {
  static Joined joined;
  return joined;
}

template <class Calls, class Call>
bool Join(Calls& calls, Call call) {
  calls.push_back(call);
  return true;
}

std::mutex g_PostMutex;
std::vector<std::function<void()>> g_Posted;
bool g_IsQuitting = false, g_HasToldQuit = false, g_IsPaused = false;

void RunPosted() {
  static std::vector<std::function<void()>> running;
  {
    // The lock covers only the swap, so a call may post another without a deadlock; that one runs
    // in the next step.
    std::lock_guard lock(g_PostMutex);
    running.swap(g_Posted);
  }
  for (const auto& call : running) Guarded("A call from outside", call);
  running.clear();
}

void TellQuit() {
  // Step, Run and Close can each get here; only the first after Open goes on.
  if (std::exchange(g_HasToldQuit, true)) return;
  World::Tell([](Component& component) { component.AppQuit(); });
  Settings::Save();
}

void RunInput() {
  for (const auto call : Hooks().input) Guarded("The input", call);
}

}

bool Frame::OnOpen(void (*call)(const App::Options& options)) { return Join(Hooks().open, call); }
bool Frame::OnInput(void (*call)()) { return Join(Hooks().input, call); }
bool Frame::OnDraw(void (*call)()) { return Join(Hooks().draw, call); }
bool Frame::OnPause(void (*call)(bool isPaused)) { return Join(Hooks().pause, call); }
bool Frame::OnClose(void (*call)()) { return Join(Hooks().close, call); }

void PostToFrameLoop(std::function<void()> call) {
  std::lock_guard lock(g_PostMutex);
  g_Posted.push_back(std::move(call));
}

void App::Open(const Options& options) {
  g_IsQuitting = g_HasToldQuit = g_IsPaused = false;
  Time::Now = Time::RealNow = 0;
  Time::Step = 0;
  Contacts::Reset();
  Log::IsVerbose = options.isVerbose;
  Settings::Load();
  for (const auto call : Hooks().open) call(options);
}

void App::Run() {
  using Clock = std::chrono::steady_clock;
  constexpr auto step = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(Time::kStep));
  auto next = Clock::now();
  while (!g_IsQuitting) {
    if (g_IsPaused) {
      RunInput();
      std::this_thread::sleep_for(std::chrono::milliseconds(50));
      // Time spent paused is not caught up.
      next = Clock::now();
      continue;
    }
    std::this_thread::sleep_until(next);
    const auto now = Clock::now();
    // Ten steps late, next moves to four before now: four steps run undrawn, one is drawn, and the
    // other six are dropped.
    if (now - next > 5 * step) next = now - 4 * step;          // after a long stop the game goes on where it was
    for (next += step; next <= now; next += step) Step(false); // a slow machine draws less, the game keeps its pace
    if (!g_IsQuitting) Step();
  }
  TellQuit();
}

void App::Quit() { g_IsQuitting = true; }
bool App::IsQuitting() { return g_IsQuitting; }

void App::Close() {
  g_IsQuitting = true;
  // Told before the scene ends, while its components can still hear it.
  TellQuit();
  World::EndScene(true);
  Scenes::Reset();
  for (const auto call : Hooks().close) call();
  {
    std::lock_guard lock(g_PostMutex);
    g_Posted.clear();
  }
  Time::Scale = 1;
}

void App::Step(bool isDrawing) {
  Scenes::Step();
  ++Time::Step;
  Time::Delta = Time::kStep * Time::Scale;
  Time::Now += Time::Delta;
  Time::RealNow += Time::RealDelta;

  RunInput();
  RunPosted();
  Contacts::Step();
  World::RunFrames();
  Timers::Step();
  Tweens::Step();
  Clips::Step();
  Routines::Step();
  // Drawn after the movers have run and before destroyed objects are freed.
  if (isDrawing)
    for (const auto call : Hooks().draw) Guarded("The drawing", call);
  Routines::EndOfStep();
  World::FreeDestroyed();
  if (Time::Step % 60 == 0) Settings::SaveBeside();
  if (g_IsQuitting) TellQuit();
}

void App::Pause(bool isPaused) {
  if (g_IsPaused == isPaused) return;
  g_IsPaused = isPaused;
  World::Tell([isPaused](Component& component) { component.AppPaused(isPaused); });
  for (const auto call : Hooks().pause) call(isPaused);
  // A system may end a program in the background without another word, so this can be the last
  // chance to save.
  if (isPaused) Settings::Save();
}
