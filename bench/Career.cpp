// A new player's way through the first worlds, ten minutes a day: a careful pilot who pays no money and spends well
// what he earns. A row for each world tells what it asked of him and what he could buy there.
//   CAREER_LEVELS=200   the whole road, some 40 days; behind it come the harder difficulties, up to 600
//   CAREER_FROM=51      goes on where the last career was then; where none has come, with the machines that are advised
//   CAREER_SEED=2       another player
//   CAREER_FLIGHTS=1    a line for each flight, too

#include <cstdio>
#include <cstdlib>

#include "Calendar.h"
#include "CarefulPlayer.h"
#include "Figure.h"
#include "Shopping.h"
#include "data/GameData.h"
#include "game/LevelPlans.h"
#include "profile/MachinePart.h"
#include "quests/QuestManager.h"

namespace {

constexpr int kLevels = 200, kLevelsOfWorld = 5;
constexpr int kEager = 2;    // losses in a row, before he pays gold to come back
constexpr int kPatience = 8; // and before he goes on all the same, so that the figures tell of all

int FromShell(const char* name, int otherwise) {
  const char* value = std::getenv(name);
  return value ? std::atoi(value) : otherwise;
}

// Once a day something else: the endless flight, or the boss of a world that he has passed.
void FlyElsewhere(Campaign& game, Calendar& calendar) {
  const int passed = Profile().GetLevelPass();
  const bool isForBoss = calendar.Day() % 2 && ModeOf(PlayMode::PM_BOSS_MODE).IsOpen();
  if (!isForBoss && !ModeOf(PlayMode::PM_ENDLESS).IsOpen()) return;
  if (isForBoss) Hub().SetBossMatchInfo({std::max(passed / kLevelsOfWorld - 1, 1), GameMode::NORMAL, false});
  const PlayMode mode = isForBoss ? PlayMode::PM_BOSS_MODE : PlayMode::PM_ENDLESS;
  calendar.Play(Fly(game, {.level = std::min(passed + 1, kLevels), .mode = mode, .patience = 180}).seconds);
}

void GiveMachines(int level) {
  const LevelCondition& advised = *Catalogue().GetLevelCondition(level);
  for (const PartType type : kKinds) {
    const auto part = Profile().GetMachinePartById(1, type);
    while (part->level < (type == PartType::MAIN ? advised.mainShipLevel : advised.subShipLevel)) {
      if (part->IsMaxLevel()) part->RankUpNoCost();
      Profile().UpgradePart(1, type);
    }
  }
  Profile().m_IndexLevelPass = level - 1;
}

std::array<int, 3> FlownLevels() {
  std::array<int, 3> levels{};
  for (const PartType type : kKinds) levels[size_t(type)] = Profile().GetPartLevelByID(BestMachine(type), type);
  return levels;
}

// A world's row. What the way and the boss took is the most of one flight; fire and hull are those of the player,
// against a ship that is its enemies' equal. HARD, EASY and POOR call the designer.
class World {
 public:
  World(int number, int day)
      : m_Number(number), m_FirstDay(day), m_Levels(FlownLevels()), m_Had(Calendar::Possessions()) {}

  void Add(int level, const Flight& flight) {
    m_Seconds += flight.seconds;
    m_Taken = std::max(m_Taken, flight.taken);
    m_TakenByBoss = std::max(m_TakenByBoss, flight.takenByBoss);
    if (flight.isWon) return;
    ++m_Losses;
    m_Lost += std::to_string(level) + (flight.hasMetBoss ? "b " : " ");
  }

  void Print(int day) const {
    const PlayerProfile& profile = Profile();
    const int last = m_Number * kLevelsOfWorld - 1;
    const auto [fire, hull] = StrengthAt(EnemyLevelOf(last % kLevels + 1) + kHarderBy[last / kLevels]);
    const std::array<int, 3> levels = FlownLevels();
    std::string news;
    for (const std::string& name : Calendar::Possessions())
      if (!m_Had.contains(name)) news += (news.empty() ? "" : ", ") + name;
    const char* call = "";
    if (news.empty() && levels == m_Levels) call = "POOR";
    if (std::max(m_Taken, m_TakenByBoss) < 50) call = "EASY";
    if (m_Losses > 3) call = "HARD";
    std::printf(
        "world %2d %-4s  day %2d-%-2d %4.1f min  lost %-16s taken %3.0f%%, by the boss %3.0f%%  "
        "fire x%.1f, hull x%.1f  machines %2d %2d %2d  %s gold, %d gems, %d stars  new: %s\n",
        m_Number, call, m_FirstDay, day, m_Seconds / 60, m_Lost.empty() ? "none" : m_Lost.c_str(), m_Taken,
        m_TakenByBoss, fire, hull, levels[0], levels[1], levels[2], profile.GetGold().ToString2().c_str(),
        profile.GetGem(), profile.GetTotalStar(), news.empty() ? "nothing" : news.c_str());
    std::fflush(stdout);
  }

 private:
  int m_Number, m_FirstDay, m_Losses = 0;
  double m_Seconds = 0, m_Taken = 0, m_TakenByBoss = 0;
  std::string m_Lost; // levels; b for those whose boss has won
  std::array<int, 3> m_Levels;
  std::set<std::string> m_Had;
};

struct Career {
  int losses = 0, worst = 0; // in all, and in one level
  int dullDays = 0;          // that brought nothing new
};

Career Live() {
  const int first = FromShell("CAREER_FROM", 1), last = FromShell("CAREER_LEVELS", 20);
  const bool isKept = Calendar::TakeKept(first);
  Campaign game(uint64_t(FromShell("CAREER_SEED", 1)), !isKept);
  if (!isKept && first > 1) GiveMachines(first);
  Calendar calendar;
  Career career;
  std::optional<World> world;
  for (int number = first; number <= last; ++number) {
    const int level = (number - 1) % kLevels + 1;
    if (!world || level % kLevelsOfWorld == 0) Calendar::Keep(game, number);
    if (!world) world.emplace((number - 1) / kLevelsOfWorld + 1, calendar.Day());
    int losses = 0;
    for (bool isWon = false; !isWon && losses < kPatience;) {
      const Flight flight =
          Fly(game, {.level = level, .difficulty = GameMode((number - 1) / kLevels), .isEager = losses >= kEager});
      isWon = flight.isWon;
      losses += !isWon;
      world->Add(level, flight);
      calendar.Play(flight.seconds);
      if (FromShell("CAREER_FLIGHTS", 0))
        std::printf("level %d: %s%s, %.0f s, taken %.0f%%, by the boss %.0f%%, destroyed %d%%, %d stars\n", number,
                    isWon ? "won" : "LOST", !isWon && flight.hasMetBoss ? " to the boss" : "", flight.seconds,
                    flight.taken, flight.takenByBoss,
                    ProfileManager::Instance()->questManager->m_DestroyAllQuest->GetProgressPercent(),
                    Profile().GetTotalStar());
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
