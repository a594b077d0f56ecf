// Every campaign level on every difficulty, flown by a simple pilot in a strong ship, on all cores. LEVELS_STEP=10
// plays every tenth level only.

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <set>
#include <thread>

#include "Figure.h"
#include "StrongPilot.h"
#include "combat/entities/ItemManager.h"
#include "combat/player/Fighter.h"
#include "combat/player/IngameItem.h"
#include "combat/player/Player.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "game/Campaign.h"

namespace {

constexpr int kLevels = 200, kModes = 3;
constexpr double kPatience = 300; // seconds of play

struct Flight {
  bool isWon;
  double seconds, workSeconds;
  int kills, hits, drops;
};

Flight Fly(Campaign& game, int level, GameMode mode) {
  Flight flight{};
  const double start = Now(Count::WORK);
  if (!game.Play(level, mode)) return flight;
  const PlayerProfile& profile = Profile();
  Fighter& ship = *Hub().GetPlayer()->Fighter();
  const int killed = profile.GetTotalDestroyedEnemy();
  std::set<int> drops;
  BigNumber hp = ship.GetHP();
  StrongPilot pilot(game);
  while (!Hub().IsWon() && !Hub().IsLoss() && Hub().GetInStageTime() < kPatience) {
    pilot.Step();
    if (ship.GetHP() < hp) ++flight.hits;
    hp = ship.GetHP();
    for (const auto& item : ItemManager::Instance()->GetActiveItems())
      if (item) drops.insert(item->ID());
  }
  game.Release();
  flight.isWon = Hub().IsWon() && game.WaitFor([] { return Harness::IsOpen(UIID::RESULT); }, 10);
  flight.seconds = Hub().GetInStageTime();
  flight.workSeconds = (Now(Count::WORK) - start) / 1000;
  flight.kills = profile.GetTotalDestroyedEnemy() - killed;
  flight.drops = int(drops.size());
  return flight;
}

struct Total {
  int unfinished = 0;
  double speedup = 0;
};

// Each core takes the next level when it is done with one.
Total FlyAll() {
  const char* wanted = std::getenv("LEVELS_STEP");
  const int step = wanted ? std::max(std::atoi(wanted), 1) : 1, count = (kLevels + step - 1) / step * kModes;
  struct Board {
    std::atomic<int> next;
    Flight flights[kLevels * kModes];
  };
  void* memory = mmap(nullptr, sizeof(Board), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  Board& board = *new (memory) Board();
  const std::string saves = Files::Saves();
  std::fflush(stdout);
  for (unsigned i = 0; i < std::max(std::thread::hardware_concurrency(), 1u); ++i) {
    if (fork()) continue;
    Files::SetSaves(saves + "/" + std::to_string(i));
    std::freopen("/dev/null", "w", stderr); // the game's log lines
    Campaign game;
    StrongPilot::GiveShip();
    for (int job; (job = board.next++) < count;) {
      const int level = job / kModes * step + 1;
      board.flights[job] = Fly(game, level, GameMode(job % kModes));
      const Flight& flight = board.flights[job];
      std::printf("level %d %s: %s, %.0f s, %d kills, %d hits taken, %d drops\n", level,
                  std::array{"normal", "hard", "crazy"}[size_t(job % kModes)], flight.isWon ? "won" : "UNFINISHED",
                  flight.seconds, flight.kills, flight.hits, flight.drops);
      std::fflush(stdout);
    }
    _exit(0);
  }
  while (wait(nullptr) > 0) {}
  Total total;
  double seconds = 0, workSeconds = 0;
  for (int job = 0; job < count; ++job) {
    total.unfinished += !board.flights[job].isWon;
    seconds += board.flights[job].seconds;
    workSeconds += board.flights[job].workSeconds;
  }
  total.speedup = seconds / std::max(workSeconds, 1e-9);
  munmap(memory, sizeof(Board));
  return total;
}

const Total& Flown() {
  static const Total total = FlyAll();
  return total;
}

}

FIGURE(levels_unfinished, 0) { return Flown().unfinished; }
FIGURE_AT_LEAST(levels_speedup, 50) { return Flown().speedup; }
