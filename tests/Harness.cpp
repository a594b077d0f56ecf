/*
 * Runs the game inside the test without a window and moves it on step by step. Each start fixes
 * the random seed and the clock, and web requests are answered as if offline. A press or a key
 * only sets the input, and the game meets it in the steps that follow. Controls are sought by
 * name, but count as found only if a finger at their middle would meet them. Clock, fetcher and
 * ports belong to the whole process, so the destructor resets them once the game is closed.
 */
#include "Harness.h"

#include <filesystem>
#include <thread>

#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/DateTime.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Painter.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "engine/Web.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/Start.h"
#include "online/ports/AdsPort.h"
#include "online/ports/StorePort.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"

namespace {

Vec2 MiddleOf(const Control& control) {
  const Rect& rect = *control.GetRect();
  return control.GetObject()->ToWorld((rect.Low() + rect.High()) / 2);
}

// The object itself counts, too, not just those above it.
bool IsBelow(const Object* object, std::string_view name) {
  for (; object; object = object->Parent())
    if (object->Name() == name) return true;
  return false;
}

// What the finger meets in the middle of the control; the control itself when it can be pressed.
Control* MetAt(const Control& control) { return Painter::Get().ControlAt(MiddleOf(control)); }

// Splits at the first slash: "Shop/Buy" seeks controls named "Buy" with "Shop" at or above them.
// The call returns true to end the walk. It runs over a copy of the canvas list, so a change to
// that list can't break the loop.
template <class Call>
void ForControls(std::string_view path, Call call) {
  const size_t slash = path.find('/');
  const std::string_view name = slash == std::string_view::npos ? path : path.substr(slash + 1);
  for (Canvas* canvas : std::vector<Canvas*>(Canvas::Active()))
    for (Control* control : canvas->GetObject()->GetAllInChildren<Control>(false))
      if (control->Name() == name && control->TakesPresses && control->IsActive() &&
          (slash == std::string_view::npos || IsBelow(control->GetObject(), path.substr(0, slash))))
        if (call(*control)) return;
}

}

// The saves must go before Open, or the game would start with them, and the fetcher must be set by
// then, so that requests made while starting fail as well.
Harness::Harness(const Options& options) : m_Options(options) {
  if (options.isNewPlayer) std::filesystem::remove_all(Files::Saves());
  SetFetcher([](const WebRequest&) { return WebReply{.error = "offline"}; });
  Open(DateTime(2024, 5, 14, 12)); // the world outside is the same for every run
}

void Harness::Open(DateTime now) {
  Log::Clear();
  Random::Seed(m_Options.seed);
  App::Open({.hasWindow = false, .width = m_Options.width, .height = m_Options.height});
  Clock::Set(now);
  if (m_Options.startsGame) StartGame();
}

// The time is read before closing and handed on, so the game goes on from there and not from the
// first noon.
void Harness::Restart() {
  const DateTime now = Clock::Utc();
  App::Close();
  Open(now);
}

// Closing may still write saves, which a crash would not. So the folder is copied while the game
// runs, and the copy takes its place once the game has closed.
void Harness::Kill() {
  const DateTime now = Clock::Utc();
  const std::filesystem::path saves = Files::Saves(), kept = saves.string() + "-kept";
  std::error_code error;
  do { // again when a file was just being replaced
    std::filesystem::remove_all(kept);
    std::filesystem::copy(saves, kept, std::filesystem::copy_options::recursive, error);
  } while (error);
  App::Close();
  std::filesystem::remove_all(saves);
  std::filesystem::rename(kept, saves);
  Open(now);
}

Harness::~Harness() {
  App::Close();
  AdsPort::Use(nullptr); // a test's own settings may have chosen others
  StorePort::Use(nullptr);
  Clock::UseDevice();
  SetFetcher({});
}

void Harness::Steps(int count) {
  while (count-- > 0) {
    if (m_Options.pace > 0) KeepPace();
    App::Step(false);
  }
}

void Harness::KeepPace() {
  using Clock = std::chrono::steady_clock;
  std::this_thread::sleep_until(m_NextStep);
  const std::chrono::duration<double> step(Time::kStep / m_Options.pace);
  // When steps come late, at most about ten are made up for without sleep. After a long pause the
  // next one is due nine steps ago, not at the start of the pause. The first call, with a due time
  // still at zero, goes the same way.
  m_NextStep = std::max(m_NextStep, Clock::now() - 10 * std::chrono::duration_cast<Clock::duration>(step)) +
               std::chrono::duration_cast<Clock::duration>(step);
}

// Rounded, as the division may end just below a whole number, and cutting it would lose a step.
void Harness::Wait(double seconds) { Steps(int(std::lround(seconds / Time::kStep))); }

// Asks before each step and once after the last, so 0 seconds is a mere check without a step. Only
// its own steps count against the time, not those the condition makes.
bool Harness::WaitFor(const std::function<bool()>& condition, double seconds) {
  for (int left = int(seconds / Time::kStep); left > 0; --left) {
    if (condition()) return true;
    Steps(1);
  }
  return condition();
}

bool Harness::WaitForScene(std::string_view name, double seconds) {
  return WaitFor([name] { return Scene::Name() == name; }, seconds);
}

bool Harness::OpenMenu(int levelsPassed, int selectedLevel) {
  for (const char* lesson : {"key_tutorial_demo", "IsShowTutButtonUpgrade"}) Settings::SetInt(lesson, 1);
  if (!WaitForScene("StartMenu")) return false;
  PlayerProfile& profile = Profile();
  profile.m_IndexLevelPass = levelsPassed;
  profile.m_SelectedLevel = selectedLevel;
  profile.OnClaimDailyGift(Clock::Local());
  Hub().OnEndShowPackBeginGame(); // he has seen the day's offer, too
  // Each try taps, which takes four steps, and WaitFor adds one, so the ten seconds can last five
  // times as long in the game.
  const bool isThere = WaitFor([this] {
    TapAt({0.5, 0.5});
    return Scene::Name() == "MainMenu";
  });
  Wait(0.5);
  return isThere;
}

// A folder now stands where the file was, so opening it for writing fails. The folder inside keeps
// it from being removed as an empty one.
void Harness::BlockFile(const std::string& path) {
  Settings::Save(); // else one that is just being written comes back
  Files::Delete(path);
  std::filesystem::create_directories(path + "/full");
}

bool Harness::IsOpen(UIID id) {
  GUIManager* screens = GUIManager::Instance();
  const UICanvas* screen = screens ? screens->GetUICanvasByID(id) : nullptr;
  return screen && screen->IsActive();
}

// Of several controls with the same name, covered or unseen ones are passed over, and the first
// within reach is taken. Null when there is none.
Control* Harness::FindControl(std::string_view name) {
  Control* found = nullptr;
  ForControls(name, [&found](Control& control) {
    if (MetAt(control) == &control && Painter::Get().IsSeen(control)) found = &control;
    return found != nullptr;
  });
  return found;
}

bool Harness::Tap(std::string_view name, double seconds) {
  if (WaitFor([name] { return FindControl(name) != nullptr; }, seconds)) {
    TapAt(Camera::ToView(MiddleOf(*FindControl(name))));
    return true;
  }
  if (seconds <= 0) return false; // only if it is there
  // Stays so when no control has the name; else the first one found tells the reason.
  std::string why = "is not on the screen";
  ForControls(name, [&why](const Control& control) {
    const Control* above = MetAt(control);
    why = above ? "lies under " + above->Name() : "can't be pressed";
    return true;
  });
  Log::Warn("Can't tap " + std::string(name) + ": it " + why);
  return false;
}

// Sets the value at once, without key presses or steps. A control that is no text field fails like
// a missing one.
bool Harness::Type(std::string_view field, const std::string& text) {
  Control* found = FindControl(field);
  if (auto* input = found ? found->As<TextInput>() : nullptr) {
    input->Value = text;
    return true;
  }
  Log::Warn("Can't type into " + std::string(field) + ": it is not on the screen");
  return false;
}

void Harness::TapAt(Vec2 view) {
  Press(view);
  Steps(2);
  Release();
  Steps(2);
}

void Harness::Press(Vec2 view) { Input::Press(view); }
void Harness::Move(Vec2 view) { Input::Move(view); }
void Harness::Release() { Input::Release(); }

void Harness::Back() {
  Input::Key("Escape", true);
  Steps(1);
  Input::Key("Escape", false);
  Steps(1);
}

std::string Harness::CutTexts(const Object& screen) {
  std::string cut;
  for (const Text* text : screen.GetAllInChildren<Text>(false))
    if (text->IsActive() && text->IsCut()) cut += text->GetObject()->Parent()->Name() + ": " + text->Value + "\n";
  return cut;
}

// With assets in "/game/assets" and PICTURES unset, this gives "/game/build/pictures".
std::string Harness::Folder() {
  const char* chosen = std::getenv("PICTURES");
  return chosen ? chosen : std::filesystem::path(Files::Assets()).parent_path().string() + "/build/pictures";
}

bool Harness::Picture(std::string_view name) { return App::SavePicture(Folder() + "/" + std::string(name) + ".png"); }
