// The levels of the alien mode that have no file of their own in assets/levels/Alien/, written when they are asked for.

#include <random>

#include "data/GameData.h"
#include "engine/Template.h"
#include "game/LevelWriter.h"

namespace {

constexpr int kAlienLevels = 15, kLooks = 10;
constexpr int kBossEvery = 3; // levels
constexpr const char* kAlienBosses[] = {"BossEvent8", "BossEvent3", "BossEvent6", "BossEvent1", "HalloweenBoss1"};
// Two and three stars make the aliens five and ten times as high.
constexpr int StrengthOf(int level) { return (level + 1) / 2; }
constexpr double kTop = 7, kGap = 1.35;

// Seen from below, with an x for each alien.
constexpr std::string_view kFormations[] = {
    "x.x.x.x/.x.x.x.",         "..xxx../.x...x./x..x..x", "x.....x/.x...x./..x.x../...x...", "xxxxxxx/x.....x",
    "...x.../..x.x../.x.x.x.", "xx...xx/xx...xx/...x...", ".xxxxx./..xxx../...x...",         "x..x..x/x..x..x/x..x..x"};

// Where an alien comes from and over what it bends; the next one in line comes from the other side.
constexpr Vec2 kEntries[][2] = {{{-8, 11}, {3.5, 8}}, {{-8, 0}, {3, 1}}, {{-3, 13}, {-4.5, 1.5}}, {{-8, 7}, {1, -1}}};

Data Wave(std::minstd_rand& chance, int level) {
  const auto pick = [&chance](size_t end) { return size_t(chance() / 64 % end); };
  const std::string_view formation = kFormations[pick(std::size(kFormations))];
  const auto& entry = kEntries[pick(std::size(kEntries))];
  const int look = int(pick(kLooks));
  Data::List ways;
  double x = -3 * kGap, y = kTop;
  for (const char slot : formation) {
    if (slot == 'x') {
      const double side = ways.size() % 2 ? -1 : 1;
      const std::vector<Vec2> points{{side * entry[0].x, entry[0].y}, {side * entry[1].x, entry[1].y}, {x, y}};
      ways.push_back(Data::Table{{"Spline", Data::Table{{"m_Points", ToData(points)}}},
                                 {"AlienSkin", Data::Table{{"skinID", look}}}});
    }
    x = slot == '/' ? -3 * kGap : x + kGap;
    y -= slot == '/' ? kGap : 0;
  }
  const size_t temper = pick(4); // later levels know no calm waves
  return Data::Table{{"base", "AlienSpawner"},
                     {"AlienSpawner", Data::Table{{"m_Level", StrengthOf(level)},
                                                  {"isChase", temper == 0},
                                                  {"isAttack", temper != 1 || level > 5},
                                                  {"isJump", temper > 1}}},
                     {"children", Data::List{Data::Table{{"name", "Ways"}, {"children", std::move(ways)}}}}};
}

// Its area reaches down into the view, and the boss comes from above it.
Data AlienBossWave(int level) {
  LevelWriter writer({.world = level + 2, .level = StrengthOf(level)});
  writer.AddBoss(kAlienBosses[level / kBossEvery - 1], 'B');
  const Data boss = writer.Take().front()["OnceSpawner"];
  return Data::Table{
      {"base", "AlienSpawner"},
      {"position", ToData(Vec2{0, 23})},
      {"BoxTrigger", Data::Table{{"Size", ToData(Vec2{1, 30})}}},
      {"AlienSpawner", Data::Table{{"isBossWave", true},
                                   {"m_ID", boss["m_ID"]},
                                   {"m_SpawnerObject", boss["m_SpawnerObject"]},
                                   {"m_Level", StrengthOf(level)}}},
      {"children",
       Data::List{Data::Table{{"name", "Ways"}, {"children", Data::List{Data::Table{{"Spline", Data::Table{}}}}}}}}};
}

[[maybe_unused]] const bool kAddsAlienLevels = Templates::AddSource([](std::string_view name) -> Data {
  constexpr std::string_view kPath = "levels/Alien/Level_";
  if (!name.starts_with(kPath)) return {};
  const int level = std::atoi(std::string(name.substr(kPath.size())).c_str());
  if (level < 1 || level > kAlienLevels) return {};
  std::minstd_rand chance(unsigned(level) * 7919);
  Data::List waves;
  for (int i = 0; i < 4 + level / 4; ++i) waves.push_back(Wave(chance, level));
  if (level % kBossEvery == 0) waves.push_back(AlienBossWave(level));
  return Data::Table{{"MapGroupAlienMode", Data::Table{}}, {"children", std::move(waves)}};
});

}
