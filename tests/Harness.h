#pragma once

#include <chrono>
#include <functional>
#include <string>
#include <string_view>

#include "engine/App.h"
#include "engine/DateTime.h"
#include "engine/Vec2.h"

class Control;
class Object;
enum class UIID;

// The real game without a display, played as a finger would. Pictures go to build/pictures/.
class Harness {
 public:
  struct Options {
    int width = 540, height = 960;
    uint64_t seed = 1;
    bool isNewPlayer = true; // else the saves of the run before are there
    bool startsGame = true;  // else only the engine runs, for a scene of the test's own
    double pace = 0;         // at most so many times as fast as the clock on the wall; 0 is without limit
  };

  Harness() : Harness(Options()) {}
  explicit Harness(const Options& options);
  ~Harness();
  void Restart(); // quits the game and starts it again, with what it has saved
  void Kill();    // the same after a crash: what isn't on the disk by now is lost

  void Steps(int count);
  void Wait(double seconds); // of the game loop, whatever the time scale
  // Steps until the condition holds; false when it doesn't within the time.
  bool WaitFor(const std::function<bool()>& condition, double seconds = 10);
  bool WaitForScene(std::string_view name, double seconds = 30);
  // Into the main menu, as a player who has passed so many levels, seen the first lessons and taken today's gift.
  bool OpenMenu(int levelsPassed, int selectedLevel = 1);

  static bool IsOpen(UIID id);
  static void BlockFile(const std::string& path); // nothing can be written there from now on
  // A control that a finger would reach now: by the name of its object, or "Popup/Name" below an object of that name.
  static Control* FindControl(std::string_view name);
  // Waits for the control, then taps it. False, and a log line of what stands in the way, when it can't be reached.
  bool Tap(std::string_view name, double seconds = 5);
  static bool Type(std::string_view field, const std::string& text); // over what stands in it; false without a field
  void TapAt(Vec2 view);                                             // shares of the view, from the lower left
  void Press(Vec2 view);
  void Move(Vec2 view);
  void Release();
  void Back(); // the back key

  static std::string CutTexts(const Object& screen); // those that don't fit where they stand
  static std::string Folder();                       // of the pictures
  bool Picture(std::string_view name);

 private:
  void Open(DateTime now);
  void KeepPace();
  Options m_Options;
  std::chrono::steady_clock::time_point m_NextStep;
};
