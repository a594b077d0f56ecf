#include <gtest/gtest.h>

#include <csignal>
#include <filesystem>

#include "engine/Files.h"
#include "engine/Log.h"
#include "online/OtherPlayer.h"

// There in a build with sanitizers, which end the program in their own way.
extern "C" [[gnu::weak]] void __sanitizer_set_death_callback(void (*call)());

namespace {

std::string g_Log; // what the running test has logged last

// The game's log is shown only for a test that fails, with the failure.
class QuietLog : public testing::EmptyTestEventListener {
 public:
  static void Keep(std::string_view line) {
    if (g_Log.size() > 20000) g_Log.erase(0, g_Log.find('\n', 10000) + 1);
    g_Log.append(line) += '\n';
  }
  static void Tell() { std::printf("%s%s", g_Log.empty() ? "" : "Its log:\n", g_Log.c_str()); }

  void OnTestStart(const testing::TestInfo&) override { g_Log.clear(); }
  void OnTestEnd(const testing::TestInfo& test) override {
    if (test.result()->Failed()) Tell();
  }
};

// Little is safe in a program that has crashed, but without its name and log nobody finds the test.
void TellCrash() {
  if (const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info())
    std::printf("[  CRASHED ] %s.%s\n", test->test_suite_name(), test->name());
  QuietLog::Tell();
  std::fflush(stdout);
}

void OnSignal(int signal) {
  std::signal(signal, SIG_DFL);
  TellCrash();
  std::raise(signal);
}

}

// Every run has a folder of its own for saves, so that tests meet neither each other nor a real player. In memory,
// where there is such a place: a game that ends waits for the disk.
int main(int count, char** arguments) {
  if (OtherPlayer::IsAsked(count, arguments)) return OtherPlayer::Run(arguments);
  testing::InitGoogleTest(&count, arguments);
  testing::UnitTest::GetInstance()->listeners().Append(new QuietLog); // which owns it
  Log::Show = QuietLog::Keep;
  if (__sanitizer_set_death_callback) __sanitizer_set_death_callback(TellCrash);
  for (const int signal : {SIGABRT, SIGSEGV, SIGFPE, SIGTERM})
    if (const auto before = std::signal(signal, OnSignal); before != SIG_DFL) std::signal(signal, before);
  const std::filesystem::path memory = "/dev/shm";
  const auto folder =
      (exists(memory) ? memory : std::filesystem::temp_directory_path()) / ("game-tests-" + std::to_string(getpid()));
  Files::SetSaves(folder.string());
  const int result = RUN_ALL_TESTS();
  std::filesystem::remove_all(folder);
  return result;
}
