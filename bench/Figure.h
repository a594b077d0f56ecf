#pragma once

#include <functional>

// One measured number of the game, and what it may reach at most, or must reach. ./bench.sh prints each as a line,
// such as "storm_ratio 2.4 (at most 3)":
//   FIGURE(storm_ratio, 3) { return …; }
struct Figure {
  const char* name;
  double limit;
  double (*measure)();
  bool isLeast = false;
  static bool Add(Figure figure);
};

#define FIGURE(name, most) ADD_FIGURE(name, most, false)
#define FIGURE_AT_LEAST(name, least) ADD_FIGURE(name, least, true)
#define ADD_FIGURE(name, limit, isLeast)                                                                  \
  static double Measure_##name();                                                                         \
  [[maybe_unused]] static const bool Added_##name = Figure::Add({#name, limit, Measure_##name, isLeast}); \
  static double Measure_##name()

// Milliseconds, by the clock or as this thread's work alone.
enum class Count { TIME, WORK };
double Now(Count count);
// Of one call: the best of several rounds, because others use the machine too.
double Milliseconds(Count count, int calls, const std::function<void()>& call);

// Does the jobs 0 to count - 1 on half of the cores, each core in a process and with saves of its own, and adds up what
// they give.
int InProcesses(size_t count, const std::function<int(size_t job)>& work);

size_t Allocations(); // since the start of the program
