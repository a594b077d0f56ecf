// From the start of the program to the first frame that shows the first screen, in a process of its own.

#include <chrono>
#include <fstream>

#include "Figure.h"
#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Painter.h"
#include "game/Start.h"

namespace {

// VmHWM is the peak resident memory of the process, in kB. The offset of 6 skips the label, and
// atof ends at the unit, so "VmHWM: 51200 kB" gives 50.
double Megabytes() {
  std::ifstream status("/proc/self/status");
  for (std::string line; std::getline(status, line);)
    if (line.starts_with("VmHWM:")) return std::atof(line.c_str() + 6) / 1024;
  return 0;
}

struct Start {
  // If no round shows a frame, both stay at 1e9 and both figures miss their limits.
  double seconds = 1e9, megabytes = 1e9;
};

const Start& Measured() {
  static const Start start = [] {
    Start best;
    for (int i = 0; i < 3; ++i) { // the first one warms the disk
      const auto before = std::chrono::steady_clock::now();
      // The shell's parent is this program, so $PPID leads to the same binary.
      FILE* child = popen(("/proc/$PPID/exe --first-frame " + Files::Saves() + " 2>/dev/null").c_str(), "r");
      double megabytes = 0;
      // Blocks until the child prints its number, which ends the measured time; pclose comes later
      // so that the child's exit isn't counted.
      const bool isShown = child && fscanf(child, "%lf", &megabytes) == 1;
      const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - before;
      if (child) pclose(child);
      if (isShown && taken.count() < best.seconds) best = {taken.count(), megabytes};
    }
    return best;
  }();
  return start;
}

FIGURE(first_frame_s, 0.4) { return Measured().seconds; }
FIGURE(first_frame_mb, 60) { return Measured().megabytes; }

}

int ShowFirstFrame() {
  App::Open({.hasWindow = false});
  StartGame();
  for (int i = 0; i < 600 && Canvas::Active().empty(); ++i) App::Step();
  if (Canvas::Active().empty()) return 1;
  Painter::Get().Paint();
  const Batches& picture = Painter::Get().Picture();
  std::vector<uint32_t> pixels(size_t(picture.Width()) * size_t(picture.Height()));
  picture.Rasterise(pixels.data(), picture.Width());
  std::printf("%f\n", Megabytes());
  std::fflush(stdout);
  // Skips destructors and doesn't flush, hence the fflush before it.
  std::_Exit(0);
}
