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
#include "combat/enemies/Hazards.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/entities/ItemManager.h"
#include "combat/player/Fighter.h"
#include "combat/player/IngameItem.h"
#include "combat/player/Player.h"
#include "data/CharacterInfo.h"
#include "engine/Camera.h"
#include "engine/Files.h"
#include "engine/Time.h"
#include "game/Campaign.h"
#include "ui/base/UIID.h"

namespace {

constexpr int kCampaign = 200, kModes = 3;
constexpr double kLongestLevel = 300; // seconds of play

struct LevelFlight {
  bool isWon;
  double seconds, workSeconds, emptySeconds; // the longest time without an enemy in view
  int kills, hits, drops, stacked;           // times that a ship has stood on another one
};

// Looks once a second for two towers or ships that stay on each other.
class StackCount {
 public:
  int count = 0;
  // A pair counts only if it was close at the look before as well, so two that merely pass each
  // other add nothing. A pair that is close at three looks in a row adds 2.
  void Look() {
    std::vector<IngameObject*> enemies = IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY);
    std::erase_if(enemies, [](IngameObject* enemy) {
      const EnemyType type = EnemyType(enemy->GetSubType());
      return (type != EnemyType::TOWER && type != EnemyType::MEDIUM) || !enemy->As<Enemy>() ||
             enemy->As<EnemyRocket>() || !Camera::Sees(enemy->Position());
    });
    std::set<std::pair<int, int>> pairs;
    for (const IngameObject* one : enemies)
      for (const IngameObject* other : enemies)
        if (one->ID() < other->ID() && Vec2::Distance(one->Position(), other->Position()) < 0.25)
          pairs.emplace(one->ID(), other->ID());
    for (const auto& pair : pairs) count += m_Last.contains(pair);
    m_Last = std::move(pairs);
  }

 private:
  std::set<std::pair<int, int>> m_Last;
};

// A level that doesn't start returns the zeroed flight, which counts as not won.
LevelFlight Fly(Campaign& game, int level, GameMode mode) {
  LevelFlight flight{};
  const double start = Now(Count::WORK);
  if (!game.Play(level, mode)) return flight;
  const PlayerProfile& profile = Profile();
  Fighter& ship = *Hub().GetPlayer()->Fighter();
  const int killed = profile.GetTotalDestroyedEnemy();
  // An item stays active over many steps, so the IDs go into a set and each one counts once.
  std::set<int> drops;
  BigNumber hp = ship.GetHP();
  StrongPilot pilot(game);
  StackCount stacks;
  double lastSeen = 0;
  while (!Hub().IsWon() && !Hub().IsLoss() && Hub().GetInStageTime() < kLongestLevel) {
    pilot.Step();
    const double time = Hub().GetInStageTime();
    if (IngameEntityManager::Instance()->GetNearestEnemyInside(Camera::Main(), 0, 1, 0, 1)) {
      // The gap is taken only when an enemy comes into view again: seen at 10 s and next at 13.5 s
      // gives 3.5. The time after the last enemy is left out.
      flight.emptySeconds = std::max(flight.emptySeconds, time - lastSeen);
      lastSeen = time;
    }
    if (Time::Step % 60 == 0) stacks.Look();
    // However many bullets strike in one step, they make one hit. Repairs only raise the value
    // that the next step compares with.
    if (ship.GetHP() < hp) ++flight.hits;
    hp = ship.GetHP();
    for (const auto& item : ItemManager::Instance()->GetActiveItems())
      if (item) drops.insert(item->ID());
  }
  game.Release();
  // A win counts only if the result screen opens too; after a loss or a timeout the && skips that
  // wait.
  flight.isWon = Hub().IsWon() && game.WaitFor([] { return Harness::IsOpen(UIID::RESULT); }, 10);
  flight.seconds = Hub().GetInStageTime();
  flight.workSeconds = (Now(Count::WORK) - start) / 1000;
  flight.kills = profile.GetTotalDestroyedEnemy() - killed;
  flight.drops = int(drops.size());
  flight.stacked = stacks.count;
  return flight;
}

struct Total {
  int unfinished = 0, stacked = 0;
  double speedup = 0, emptySeconds = 0;
};

// Each core takes the next level when it is done with one.
Total FlyAll() {
  const char* wanted = std::getenv("LEVELS_STEP");
  // Rounds up, so that a last incomplete step still gives a level: a step of 10 makes (200 + 9) /
  // 10 = 20 levels, thus 60 jobs. Text that isn't a number reads as 0 and becomes 1.
  const int step = wanted ? std::max(std::atoi(wanted), 1) : 1, count = (kCampaign + step - 1) / step * kModes;
  struct Board {
    std::atomic<int> next;
    LevelFlight flights[kCampaign * kModes];
  };
  // Shared memory, because after fork each child writes to its own copy of ordinary memory and its
  // flights would be lost. It starts zeroed, so a job whose process dies counts as unfinished.
  void* memory = mmap(nullptr, sizeof(Board), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  Board& board = *new (memory) Board();
  const std::string saves = Files::Saves();
  // Text still in the buffer would be copied into each child and printed again.
  std::fflush(stdout);
  for (unsigned i = 0; i < std::max(std::thread::hardware_concurrency(), 1u); ++i) {
    if (fork()) continue;
    Files::SetSaves(saves + "/" + std::to_string(i));
    std::freopen("/dev/null", "w", stderr); // the game's log lines
    Campaign game;
    StrongPilot::GiveShip();
    // The atomic step hands each job to one process only. A process that draws a number past the
    // last job stops.
    for (int job; (job = board.next++) < count;) {
      // The modes of one level are neighbours: with a step of 10, job 7 is level 7 / 3 * 10 + 1 =
      // 21 in mode 1, "hard".
      const int level = job / kModes * step + 1;
      board.flights[job] = Fly(game, level, GameMode(job % kModes));
      const LevelFlight& flight = board.flights[job];
      std::printf("level %d %s: %s, %.0f s, %.1f s empty, %d kills, %d hits taken, %d drops, %d stacked\n", level,
                  std::array{"normal", "hard", "crazy"}[size_t(job % kModes)], flight.isWon ? "won" : "UNFINISHED",
                  flight.seconds, flight.emptySeconds, flight.kills, flight.hits, flight.drops, flight.stacked);
      std::fflush(stdout);
    }
    // Keeps the child out of the parent's loop, where it would fork again, and out of the exit
    // handlers that it inherited.
    _exit(0);
  }
  while (wait(nullptr) > 0) {}
  Total total;
  double seconds = 0, workSeconds = 0;
  for (int job = 0; job < count; ++job) {
    total.unfinished += !board.flights[job].isWon;
    total.stacked += board.flights[job].stacked;
    total.emptySeconds = std::max(total.emptySeconds, board.flights[job].emptySeconds);
    seconds += board.flights[job].seconds;
    workSeconds += board.flights[job].workSeconds;
  }
  // Seconds of play for each second of work, summed over the processes, so the number of cores
  // doesn't raise it by itself.
  total.speedup = seconds / std::max(workSeconds, 1e-9);
  munmap(memory, sizeof(Board));
  return total;
}

const Total& Flown() {
  // The four figures share this one run; the first that asks starts it.
  static const Total total = FlyAll();
  return total;
}

}

FIGURE(levels_unfinished, 0) { return Flown().unfinished; }
FIGURE(levels_empty_s, 5) { return Flown().emptySeconds; }
FIGURE(levels_stacked, 2) { return Flown().stacked; }
FIGURE_AT_LEAST(levels_speedup, 50) { return Flown().speedup; }
