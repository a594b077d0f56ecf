// What the levels and waves are made of that have no file of their own in assets/levels/. They are written when they
// are asked for; LevelWriter.h explains the letters.

#include "data/GameData.h"
#include "engine/Template.h"
#include "game/GameManager.h"
#include "game/LevelWriter.h"

namespace {

// The campaign.

constexpr int kLevels = 200, kLevelsOfWorld = 5;
constexpr int kHeadStart = 2; // levels between the advised ship and its enemies
constexpr const char* kPlans[] = {"s+sf*+ss.t+sfm+s*+sf.r+sfs+*s+sM+sfs", "*+sst+s.f+ssm+sfr+s*+s.ft+ss+sM+sfs+s",
                                  "f+ss*+s.m+sfs+t*+sr+s.t+ssf*+s+sM+sfs", "r+sf*+st+s.s+sm+sff+*s.t+sr+s*+sM+sfs+s",
                                  "s+sf*+s.t+ss*+sm+s.f+ss+sB"};
// From here on rockets come from the edges in every fourth level of a world. They hurt as much as half of its ships
// would, so it has fewer.
constexpr int kFirstWithLaunchers = 71, kRocketPeriod = 36;
constexpr const char* kPlanWithLaunchers = "rs*+s.st.s+m.sf+*.st.r+s*+s.M+fs";

// The enemies are a little behind a ship that is just good enough for the level, so that it gets through with wingmen
// and core left as they were.
Data CampaignLevel(int number) {
  const LevelCondition* advised = GameManager::GameData().GetLevelCondition(number);
  const bool hasLaunchers = number >= kFirstWithLaunchers && number % kLevelsOfWorld == 4;
  LevelWriter writer({.name = "Level " + std::to_string(number),
                      .world = (number - 1) / kLevelsOfWorld + 1,
                      .level = std::max(advised ? advised->mainShipLevel - kHeadStart : 1, 1),
                      .chance = unsigned(number) * 7919});
  writer.Add(hasLaunchers ? kPlanWithLaunchers : kPlans[(number - 1) % kLevelsOfWorld]);
  writer.AddEnd();
  return Data::Table{{"MapGroup", Data::Table{{"IsSpawnRocket2", hasLaunchers}, {"TimeRocket2", kRocketPeriod}}},
                     {"children", writer.Take()}};
}

// The endless waves of a world, which the spawner places one above the other, and the bosses between them.

constexpr int kWorlds = 20, kBossWaves = 21;
constexpr const char* kWaves[] = {"s+sf", "f*+s", "ss+t", "r+ss", "sm+s", "*+sf+s"};
constexpr double kAboveLast = 4, kAboveView = 12;

Data WaveOf(int world, int number, const char* plan, double start) {
  LevelWriter writer({.name = "Wave " + std::to_string(number) + " of world " + std::to_string(world),
                      .world = world,
                      .chance = unsigned(world * 100 + number) * 7919,
                      .start = start});
  writer.Add(plan);
  return Data::Table{{"EndlessWave", Data::Table{{"waveID", world * 10 + number}, {"worldMapID", world}}},
                     {"children", writer.Take()}};
}

Data BossWave(int world) { return WaveOf(world, 0, "B", kAboveView); }

// The seasons' levels, whose enemies fit the player, and the bosses behind them. Those of the weekly event are longer
// from level to level, and have their boss at the end.

constexpr const char* kSeasonPlans[] = {"s+sf.s+st+s*", "f+s*.t+ss+m",  "ss+r.f+sf+sm", "*+sf.ss+M",
                                        "t+ss.r+sf+s*", "s+ss.f+fm+s",  "r+*s.t+sf+ss", "m+ss.*+sf+t",
                                        "sf+s.r+sM+s",  "s*+t.ss+f+ss", "f+f*.sm+s+st"};

LevelWriter::Order SeasonOrder(const char* name, int number, int world) {
  return {.name = name + std::to_string(number), .world = world, .isFitted = true, .chance = unsigned(number) * 104729};
}

Data SeasonLevel(int number) {
  LevelWriter writer(SeasonOrder("Season level ", number, 1 + number * 7 % kWorlds));
  writer.Add(kSeasonPlans[number - 1]);
  return Data::Table{{"MapGroup", Data::Table{}}, {"children", writer.Take()}};
}

Data WeeklyLevel(int number) {
  LevelWriter writer(SeasonOrder("Weekly level ", number, 2 * number));
  for (int part = 0; part < 1 + number / 3; ++part) writer.Add(kSeasonPlans[number + part - 1]);
  writer.Add(".B");
  return Data::Table{{"MapGroup", Data::Table{}}, {"children", writer.Take()}};
}

struct LevelFamily {
  std::string_view path; // below levels/, up to the number
  int count;
  Data (*write)(int number);
};
constexpr LevelFamily kFamilies[] = {{"Level_", kLevels, CampaignLevel},
                                     {"EndlessWaves/Boss/Boss_Wave_", kBossWaves, BossWave},
                                     {"Christmas/Level/LevelEvent", 10, SeasonLevel},
                                     {"Halloween/Level/LevelEvent", 10, SeasonLevel},
                                     {"CoopMode/Level/LevelEvent", 11, SeasonLevel},
                                     {"WeeklyEvent/LevelEvent", 9, WeeklyLevel}};

// The spawner of a single boss, for the mode to place.
struct BossFamily {
  std::string_view path;
  int count;
  const char* name; // of its template, up to the number
  int firstWorld, step;
  bool isFitted = true;
  char standIn = 'B';
};
constexpr BossFamily kBosses[] = {{"Christmas/Boss/Boss", 4, "BossNoel", 4, 5},
                                  {"Halloween/Boss/BossEvent", 1, "HalloweenBoss", 9, 0},
                                  {"CoopMode/Boss/BossEvent", 9, "BossEvent", 2, 2},
                                  {"BossMode/Boss/Boss", 40, "Boss", 1, 1, false},
                                  {"BossMode/BossMini/BossMini", 40, "BossMini", 1, 1, false, 'M'}};

Data BossOf(const BossFamily& family, int number) {
  LevelWriter::Order order = SeasonOrder(family.name, number, family.firstWorld + (number - 1) * family.step);
  order.start = 0;
  order.isFitted = family.isFitted;
  LevelWriter writer(std::move(order));
  writer.AddBoss(family.name + std::to_string(number), family.standIn);
  return writer.Take().front();
}

// The number behind the path; 0 for another family's names.
template <class Family>
int NumberIn(const Family& family, std::string_view name) {
  if (!name.starts_with(family.path)) return 0;
  const int number = std::atoi(std::string(name.substr(family.path.size())).c_str());
  return number <= family.count ? std::max(number, 0) : 0;
}

[[maybe_unused]] const bool kIsKnown = Templates::AddSource([](std::string_view path) -> Data {
  constexpr std::string_view kFolder = "levels/";
  if (!path.starts_with(kFolder)) return {};
  const std::string_view name = path.substr(kFolder.size());
  for (const LevelFamily& family : kFamilies)
    if (const int number = NumberIn(family, name)) return family.write(number);
  for (const BossFamily& family : kBosses)
    if (const int number = NumberIn(family, name)) return BossOf(family, number);
  int world = 0, wave = 0;
  if (std::sscanf(std::string(name).c_str(), "EndlessWaves/Waves/W%2d/Wave_%d", &world, &wave) != 2) return {};
  if (world < 1 || world > kWorlds || wave < 1 || wave > int(std::size(kWaves))) return {};
  return WaveOf(world, wave, kWaves[wave - 1], kAboveLast);
});

}
