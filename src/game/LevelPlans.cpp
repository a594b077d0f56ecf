// What the levels and waves are made of that have no file of their own in assets/levels/. They are written when they
// are asked for; LevelWriter.h explains the letters.

#include "game/LevelPlans.h"

#include "engine/Template.h"
#include "game/LevelWriter.h"

namespace {

// The campaign.

constexpr int kLevels = 200, kLevelsOfWorld = 5;
constexpr int kGroups = 13, kGroupsBeforeBoss = 6, kFirstGroups = 3;
constexpr int kWithCarrier = 98; // which lets out its drones at the end, in the world of carriers

// What comes from the edges in one level of each world, from a level on. It hurts as much as half of its ships would,
// so such a level has fewer.
struct EdgeHazard {
  int place, first;
  bool IsIn(int level) const { return level >= first && (level - 1) % kLevelsOfWorld == place; }
};
constexpr EdgeHazard kSideRockets{3, 71}, kBottomRockets{1, 121}, kLaserGrid{2, 151};
constexpr int kRocketPeriod = 36, kGroupsWithHazard = 10;

// Three patterns of beams, then a long rest.
Data LaserGrid() {
  const Data turns = Data::Table{
      {"time", kRocketPeriod},
      {"loop", true},
      {"keys",
       Data::Table{{"EnemyLaser.active", Data::List{Data::List{0, 0}, Data::List{14, 1}, Data::List{23.5, 0}}}}}};
  return Data::Table{
      {"name", "LaserGrid"},
      {"Animator", Data::Table{{"Start", "Turns"}, {"Clips", Data::Table{{"Turns", turns}}}}},
      {"children", Data::List{Data::Table{{"name", "EnemyLaser"}, {"base", "EnemyLaser"}, {"active", false}}}}};
}

// Each level of a world adds a group to those that it is known for, and ends with the hardest of them. The last one
// needs its strength for the boss.
void AddGroups(LevelWriter& writer, const WorldStyle& style, int place, int count) {
  const int known = kFirstGroups + (place < kLevelsOfWorld - 1 ? place : 1);
  for (int i = 0; i < count; ++i) {
    if (i % 5 == 3) writer.Add(".");
    writer.Add(style.groups[size_t(i < count - 1 ? i % known : known - 1)]);
  }
}

Data CampaignLevel(int number) {
  const int world = (number - 1) / kLevelsOfWorld + 1, place = (number - 1) % kLevelsOfWorld;
  const bool hasSide = kSideRockets.IsIn(number), hasBottom = kBottomRockets.IsIn(number),
             hasGrid = kLaserGrid.IsIn(number), hasBoss = place == kLevelsOfWorld - 1;
  LevelWriter writer({.name = "Level " + std::to_string(number),
                      .world = world,
                      .level = EnemyLevelOf(number),
                      .bossLevel = BossLevelOf(number),
                      .chance = unsigned(number) * 7919});
  const int count = hasBoss ? kGroupsBeforeBoss : hasSide || hasBottom || hasGrid ? kGroupsWithHazard : kGroups;
  AddGroups(writer, WorldStyle::Of(world), place, count);
  if (hasBoss) writer.Add(".sB");
  if (number == kWithCarrier) writer.Add(".c");
  writer.AddEnd();
  Data::List content = writer.Take();
  if (hasGrid) content.push_back(LaserGrid());
  const Data::Table hazards{{"IsSpawnRocket2", hasSide}, {"IsSpawnRocket3", hasBottom}, {"TimeRocket2", kRocketPeriod}};
  return Data::Table{{"MapGroup", hazards}, {"children", std::move(content)}};
}

// The endless waves of a world, which the spawner places one above the other, and the bosses between them.

constexpr int kWorlds = 20, kBossWaves = 21;
constexpr const char* kWorldWaves[] = {"s+sf", "fp", "ss+t", "r+ss", "sm+s", "k+sf+s"};
constexpr double kAboveLast = 4, kAboveFirst = 12;

Data WaveOf(int world, int number, const char* plan, double start) {
  LevelWriter writer({.name = "Wave " + std::to_string(number) + " of world " + std::to_string(world),
                      .world = world,
                      .chance = unsigned(world * 100 + number) * 7919,
                      .start = start});
  writer.Add(plan);
  return Data::Table{{"EndlessWave", Data::Table{{"waveID", world * 10 + number}, {"worldMapID", world}}},
                     {"children", writer.Take()}};
}

Data BossWave(int world) { return WaveOf(world, 0, "B", kAboveFirst); }

// The seasons' levels, whose enemies fit the player, and the bosses behind them. Those of the weekly event are longer
// from level to level, and have their boss at the end.

constexpr const char* kSeasonPlans[] = {"s+sf.s+st+sf", "f+sp.t+ss+m",  "ss+r.f+sf+sm", "k+sf.ss+M",
                                        "t+ss.r+sf+sp", "s+ss.f+fm+s",  "r+ws.t+sf+ss", "m+ss.p+sf+t",
                                        "sf+s.r+sM+s",  "sk+t.ss+f+ss", "f+fp.sm+s+st"};

LevelWriter::Order SeasonOrder(const char* name, int number, int world) {
  return {.name = name + std::to_string(number), .world = world, .isFitted = true, .chance = unsigned(number) * 104729};
}

Data SeasonLevel(int number) {
  LevelWriter writer(SeasonOrder("Season level ", number, 1 + number * 7 % kWorlds));
  writer.Add(kSeasonPlans[number - 1]);
  return Data::Table{{"MapGroup", Data::Table{}}, {"children", writer.Take()}};
}

// Each of the Christmas bosses sends a guard ahead. Only that of the chosen one comes.
Data ChristmasLevel(int number) {
  Data::List content = SeasonLevel(number)["children"].Items(), guards;
  for (int boss = 0; boss < 4; ++boss) {
    LevelWriter::Order order = SeasonOrder("Guard of Christmas boss ", boss + 1, 4 + boss * 5);
    order.start = 30;
    LevelWriter writer(std::move(order));
    writer.Add("m");
    guards.push_back("Guard" + std::to_string(boss + 1));
    content.push_back(writer.Take().front());
    content.back().Set("name", guards.back());
  }
  return Data::Table{{"SpecialEventMapGroup", Data::Table{{"m_BossList", std::move(guards)}}},
                     {"children", std::move(content)}};
}

Data WeeklyLevel(int number) {
  LevelWriter writer(SeasonOrder("Weekly level ", number, 2 * number));
  for (int part = 0; part < 1 + number / 3; ++part)
    writer.Add(kSeasonPlans[size_t(number + part - 1) % std::size(kSeasonPlans)]);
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
                                     {"Christmas/Level/LevelEvent", 10, ChristmasLevel},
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

[[maybe_unused]] const bool kAddsLevels = Templates::AddSource([](std::string_view path) -> Data {
  constexpr std::string_view kFolder = "levels/";
  if (!path.starts_with(kFolder)) return {};
  const std::string_view name = path.substr(kFolder.size());
  for (const LevelFamily& family : kFamilies)
    if (const int number = NumberIn(family, name)) return family.write(number);
  for (const BossFamily& family : kBosses)
    if (const int number = NumberIn(family, name)) return BossOf(family, number);
  int world = 0, wave = 0;
  if (std::sscanf(std::string(name).c_str(), "EndlessWaves/Waves/W%2d/Wave_%d", &world, &wave) != 2) return {};
  if (world < 1 || world > kWorlds || wave < 1 || wave > int(std::size(kWorldWaves))) return {};
  return WaveOf(world, wave, kWorldWaves[wave - 1], kAboveLast);
});

}

int EnemyLevelOf(int level) {
  return level <= 50 ? std::max(1, int(0.2 * level + 0.0092 * level * level)) : int(33 + 0.46 * (level - 50));
}

// Bosses have the strength of their world in their rows, because other modes send them at levels of their own. The
// first ones are an easy lesson: not every new player has seen by then that the hull needs gold, too.
int BossLevelOf(int level) {
  const int world = (level - 1) / kLevelsOfWorld + 1;
  return std::min(2 + (world * world - 1) / 4, 30);
}
