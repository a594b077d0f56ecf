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
#include "combat/entities/IngameEntityManager.h"
#include "combat/entities/ItemManager.h"
#include "combat/player/Fighter.h"
#include "combat/player/IngameItem.h"
#include "combat/player/Player.h"
#include "data/PartType.h"
#include "engine/Camera.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "game/Campaign.h"
#include "profile/MachinePart.h"

namespace {

constexpr int kLevels = 200, kModes = 3;
constexpr double kPatience = 300; // seconds of play

struct Flight {
  bool isWon;
  double seconds, workSeconds;
  int kills, hits, drops;
};

// Stays low and sways below an enemy: a boss is hit at its guns, which are left and right of its middle.
void Steer(Campaign& game) {
  const auto enemies = IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY);
  const double target = enemies.empty() ? 0 : enemies.back()->Position().x;
  const double sway = 1.5 * std::sin(2 * Hub().GetInStageTime());
  game.Move({std::clamp(Camera::ToView({target + sway, 0}).x, 0.05, 0.95), 0.2});
}

// Machines at their highest level, and as many lives as it takes: the pilot dodges nothing.
void GiveStrongShip() {
  PlayerProfile& profile = Profile();
  profile.m_MaxReviveTime = 1000;
  profile.SetControlMode(0); // the ship goes where the finger is
  for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER})
    for (const auto& part : *profile.GetAllMachinePart(type)) part->level = 160;
}

Flight Fly(Campaign& game, int level, GameMode mode) {
  Flight flight{};
  const double start = Now(Count::WORK);
  if (!game.Play(level, mode)) return flight;
  const PlayerProfile& profile = Profile();
  Fighter& ship = *Hub().GetPlayer()->Fighter();
  const int killed = profile.GetTotalDestroyedEnemy();
  std::set<int> drops;
  BigNumber hp = ship.GetHP();
  game.Press({0.5, 0.2});
  while (!Hub().IsWon() && !Hub().IsLoss() && Hub().GetInStageTime() < kPatience) {
    Steer(game);
    game.Steps(1);
    if (Hub().IsPreLoseGame()) {
      Hub().Revive();
      game.Release();
      game.Steps(1);
      game.Press({0.5, 0.2});
    }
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
    GiveStrongShip();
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
