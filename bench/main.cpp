/*
 * Measures the registered figures one after the other, prints each beside its limit and returns 1
 * when one is missed. Figure::Add fills the list that main walks, and the replaced operator new
 * feeds the count behind Allocations. Saves go to a folder named after the process, which is
 * removed at the end.
 */
#include <sys/wait.h>
#include <time.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string_view>
#include <thread>
#include <vector>

#include "Figure.h"
#include "engine/Files.h"

int ShowFirstFrame(); // FirstFrame.cpp

namespace {

// A local static is made at its first use, so figures can be added during static initialisation,
// in whatever order the files run.
std::vector<Figure>& Figures() {
  static std::vector<Figure> figures;
  return figures;
}

size_t g_Allocations = 0;

}

// Not inline, or the compiler takes malloc and delete for a wrong pair.
[[gnu::noinline]] void* operator new(size_t size) {
  ++g_Allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

size_t Allocations() { return g_Allocations; }

bool Figure::Add(Figure figure) {
  Figures().push_back(figure);
  return true;
}

// WORK counts only the processor time of the calling thread; TIME is the clock on the wall,
// waiting included.
double Now(Count count) {
  timespec time;
  clock_gettime(count == Count::WORK ? CLOCK_THREAD_CPUTIME_ID : CLOCK_MONOTONIC, &time);
  return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
}

// The best of five rounds, each averaged over its calls, since disturbance only adds time.
double Milliseconds(Count count, int calls, const std::function<void()>& call) {
  double best = 1e9;
  for (int round = 0; round < 5; ++round) {
    const double start = Now(count);
    for (int i = 0; i < calls; ++i) call();
    best = std::min(best, (Now(count) - start) / calls);
  }
  return best;
}

int InProcesses(size_t count, const std::function<int(size_t job)>& work) {
  const std::string saves = Files::Saves();
  const size_t processes = std::max(std::thread::hardware_concurrency() / 2, 1u);
  // What is still in the buffer would be copied by fork and printed by each child.
  std::fflush(stdout);
  for (size_t first = 0; first < processes; ++first) {
    if (fork()) continue;
    Files::SetSaves(saves + "/" + std::to_string(first));
    std::freopen("/dev/null", "w", stderr); // the game's log lines
    int sum = 0;
    // Jobs are dealt in turn: of four processes, number 1 takes jobs 1, 5, 9 and so on.
    for (size_t job = first; job < count; job += processes) {
      sum += work(job);
      std::fflush(stdout);
    }
    // Skips the parent's exit handlers and doesn't flush, hence the flush after each job. An exit
    // status holds eight bits, so the sum of one process has to stay below 256.
    _exit(sum);
  }
  int sum = 0;
  for (int state; wait(&state) > 0;) sum += WEXITSTATUS(state);
  return sum;
}

// With words: only the figures that have one of them in their names.
int main(int count, char** arguments) {
  const std::vector<std::string_view> words(arguments + 1, arguments + count);
  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("game-figures-" + std::to_string(getpid())); // others measure, too
  Files::SetSaves(folder.string());
  if (count == 3 && words[0] == "--first-frame") {
    Files::SetSaves(arguments[2]);
    return ShowFirstFrame();
  }
  bool isGood = true;
  for (const Figure& figure : Figures()) {
    const auto isNamed = [name = std::string_view(figure.name)](std::string_view word) {
      return name.find(word) != name.npos;
    };
    if (!words.empty() && std::ranges::none_of(words, isNamed)) continue;
    const double value = figure.measure();
    const bool isMet = figure.isLeast ? value >= figure.limit : value <= figure.limit;
    // Three digits would turn 1234567 into 1.23e+06.
    const int digits = value < 1000 ? 3 : 9;
    std::printf("%s %.*g (at %s %g)%s\n", figure.name, digits, value, figure.isLeast ? "least" : "most", figure.limit,
                isMet ? "" : "  MISSED");
    std::fflush(stdout);
    isGood = isGood && isMet;
  }
  std::filesystem::remove_all(folder);
  return isGood ? 0 : 1;
}
