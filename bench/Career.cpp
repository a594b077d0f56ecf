// A new player's way through the first worlds, ten minutes a day: a careful pilot who pays no money and spends well
// what he earns. A row for each world tells what it asked of him and what he could buy there.
//   CAREER_LEVELS=200   the whole road, some 40 days; behind it come the harder difficulties, up to 600
//   CAREER_FROM=51      goes on where the last career was then; where none has come, with the machines that are advised
//   CAREER_SEED=2       another player
//   CAREER_FLIGHTS=1    a line for each flight, too

#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "Calendar.h"
#include "Figure.h"
#include "Pilot.h"
#include "Shopping.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/player/Fighter.h"
#include "combat/player/Player.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "game/Campaign.h"
#include "game/LevelPlans.h"
#include "game/RunningLevel.h"
#include "profile/MachinePart.h"

namespace {

namespace fs = std::filesystem;

constexpr int kLevels = 200, kLevelsOfWorld = 5;
constexpr int kPatience = 8; // losses in a row, before he goes on all the same, so that the figures tell of all

int FromShell(const char* name, int otherwise) {
  const char* value = std::getenv(name);
  return value ? std::atoi(value) : otherwise;
}

struct Fleet {
  std::array<int, 3> ids, levels;
  Fleet() {
    for (const PartType type : kKinds) {
      ids[size_t(type)] = BestMachine(type);
      levels[size_t(type)] = Profile().GetPartLevelByID(ids[size_t(type)], type);
    }
  }
  void Choose() const {
    for (const PartType type : kKinds) Profile().SetUsingPart(ids[size_t(type)], type, true);
  }
  // Leaves other machines lying, which the simple pilot doesn't.
  void Keep(Fighter& ship) const {
    for (const PartType type : kKinds)
      if (ship.GetCurrentUsingID(type) != ids[size_t(type)]) ship.OnChangeFighterPart(ids[size_t(type)], type);
  }
};

struct Flight {
  bool isWon = false, hasMetBoss = false; // at its end
  double seconds = 0, leastHealth = 100;
};

bool IsBossThere() {
  return std::ranges::any_of(IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY),
                             [](IngameObject* enemy) { return EnemyType(enemy->GetSubType()) == EnemyType::BOSS; });
}

void UseHelp(Campaign& game, const Fighter& ship) {
  if (ship.GetCurrentHpPercentage() < 70) game.Tap("ButtonSkill", 0);
  game.Tap("UIUltimateCharge", 0); // which has a lesson that waits for it
}

// Until it is won or lost, or he has had enough of it.
Flight Fly(Campaign& game, int level, GameMode difficulty, PlayMode mode, double patience) {
  const Fleet fleet;
  fleet.Choose();
  Flight flight;
  if (!game.Play(level, difficulty, mode)) return flight;
  Pilot pilot(game);
  while (!Hub().IsWon() && !Hub().IsPreLoseGame() && !Hub().IsLoss() && Hub().GetInStageTime() < patience) {
    if (Harness::IsOpen(UIID::Tutorial)) game.TapAt({0.5, 0.5});
    pilot.Fly(1);
    Fighter& ship = *Hub().GetPlayer()->Fighter();
    fleet.Keep(ship);
    flight.leastHealth = std::min(flight.leastHealth, ship.GetCurrentHpPercentage());
    UseHelp(game, ship);
  }
  flight.hasMetBoss = IsBossThere();
  flight.isWon = Hub().IsWon();
  flight.seconds = Hub().GetInStageTime();
  if (flight.isWon)
    game.WaitFor([] { return Harness::IsOpen(UIID::RESULT); }, 10);
  else
    Hub().Lose(0), game.Wait(5);
  return flight;
}

// Once a day something else: the endless flight, or the boss of a world that he has passed.
void FlyElsewhere(Campaign& game, Calendar& calendar) {
  constexpr double kPatience = 180;
  const int passed = Profile().GetLevelPass();
  const bool isForBoss = calendar.Day() % 2 && ModeOf(PlayMode::PM_BOSS_MODE).IsOpen();
  if (!isForBoss && !ModeOf(PlayMode::PM_ENDLESS).IsOpen()) return;
  if (isForBoss) Hub().SetBossMatchInfo({std::max(passed / kLevelsOfWorld - 1, 1), GameMode::NORMAL, false});
  calendar.Play(Fly(game, std::min(passed + 1, kLevels), GameMode::NORMAL,
                    isForBoss ? PlayMode::PM_BOSS_MODE : PlayMode::PM_ENDLESS, kPatience)
                    .seconds);
}

// The saves of the last career, from the beginning of each world.
fs::path Kept(int level) { return "build/career/" + std::to_string(level); }

void Keep(Campaign& game, int level) {
  Profile().SaveDataToLocal(false);
  game.Steps(2);
  Settings::Save();
  fs::remove_all(Kept(level));
  fs::create_directories(Kept(level).parent_path());
  fs::copy(Files::Saves(), Kept(level), fs::copy_options::recursive);
}

bool TakeKept(int level) {
  if (level == 1 || !fs::exists(Kept(level))) return false;
  fs::remove_all(Files::Saves());
  fs::copy(Kept(level), Files::Saves(), fs::copy_options::recursive);
  return true;
}

void GiveMachines(int level) {
  const LevelCondition& advised = *GameManager::GameData().GetLevelCondition(level);
  for (const PartType type : kKinds) {
    const auto part = Profile().GetMachinePartById(1, type);
    while (part->level < (type == PartType::MAIN ? advised.mainShipLevel : advised.subShipLevel)) {
      if (part->IsMaxLevel()) part->RankUpNoCost();
      Profile().UpgradePart(1, type);
    }
  }
  Profile().m_IndexLevelPass = level - 1;
}

// A world's row. Fire and hull are those of the player, against a ship that is its enemies' equal.
class World {
 public:
  World(int number, int day) : m_Number(number), m_FirstDay(day), m_Had(Calendar::Possessions()) {}

  void Add(int level, const Flight& flight) {
    m_Seconds += flight.seconds;
    if (!flight.isWon) m_Lost += std::to_string(level) + (flight.hasMetBoss ? "b " : " ");
  }

  void Print(int day) const {
    const PlayerProfile& profile = Profile();
    const Fleet fleet;
    constexpr int kHarder[] = {0, 12, 20}; // levels that the enemies of the difficulties are above the normal ones
    const int last = m_Number * kLevelsOfWorld - 1;
    const auto [fire, hull] = StrengthAt(EnemyLevelOf(last % kLevels + 1) + kHarder[last / kLevels]);
    std::string news;
    for (const std::string& name : Calendar::Possessions())
      if (!m_Had.contains(name)) news += (news.empty() ? "" : ", ") + name;
    std::printf(
        "world %2d  day %2d-%-2d %5.1f min  lost %-12s fire x%.1f, hull x%.1f  machines %2d %2d %2d  %s gold, %d gems, "
        "%d stars  new: %s\n",
        m_Number, m_FirstDay, day, m_Seconds / 60, m_Lost.empty() ? "none" : m_Lost.c_str(), fire, hull,
        fleet.levels[0], fleet.levels[1], fleet.levels[2], profile.GetGold().ToString2().c_str(), profile.GetGem(),
        profile.GetTotalStar(), news.empty() ? "nothing" : news.c_str());
    std::fflush(stdout);
  }

 private:
  int m_Number, m_FirstDay;
  double m_Seconds = 0;
  std::string m_Lost; // levels; b for those whose boss has won
  std::set<std::string> m_Had;
};

struct Career {
  int losses = 0, worst = 0; // in all, and in one level
  int dullDays = 0;          // that brought nothing new
};

Career Live() {
  const int first = FromShell("CAREER_FROM", 1), last = FromShell("CAREER_LEVELS", 20);
  const bool isKept = TakeKept(first);
  Campaign game(uint64_t(FromShell("CAREER_SEED", 1)), !isKept);
  if (!isKept && first > 1) GiveMachines(first);
  Calendar calendar;
  Career career;
  std::optional<World> world;
  for (int number = first; number <= last; ++number) {
    const int level = (number - 1) % kLevels + 1;
    if (!world) {
      Keep(game, number);
      world.emplace((number - 1) / kLevelsOfWorld + 1, calendar.Day());
    }
    int losses = 0;
    for (bool isWon = false; !isWon && losses < kPatience;) {
      const Flight flight = Fly(game, level, GameMode((number - 1) / kLevels), PlayMode::PM_CAMPAIGN, 300);
      isWon = flight.isWon;
      losses += !isWon;
      world->Add(level, flight);
      calendar.Play(flight.seconds);
      if (FromShell("CAREER_FLIGHTS", 0))
        std::printf("level %d: %s%s, %.0f s, least health %.0f%%\n", number, isWon ? "won" : "LOST",
                    !isWon && flight.hasMetBoss ? " to the boss" : "", flight.seconds, flight.leastHealth);
      if (!calendar.IsDayOver()) continue;
      calendar.Sleep(number);
      FlyElsewhere(game, calendar);
    }
    career.losses += losses;
    career.worst = std::max(career.worst, losses);
    if (level % kLevelsOfWorld && number < last) continue;
    world->Print(calendar.Day());
    world.reset();
  }
  career.dullDays = calendar.DullDays();
  return career;
}

const Career& Lived() {
  static const Career career = Live();
  return career;
}

}

FIGURE(career_losses, 5) { return Lived().losses; }
FIGURE(career_worst, 3) { return Lived().worst; }
FIGURE(career_dull_days, 0) { return Lived().dullDays; }
