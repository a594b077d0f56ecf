// The campaign's levels, written by one rule when they are asked for. A level of the same name in assets/levels/ wins
// over it.

#include <random>

#include "data/GameData.h"
#include "engine/Log.h"
#include "engine/Template.h"
#include "game/GameManager.h"

namespace {

constexpr int kLevels = 200, kLevelsOfWorld = 5;
constexpr double kFirstWave = 17, kBeat = 4; // units of the way, which are seconds, too
constexpr int kHeadStart = 2;                // levels between the advised ship and its enemies

// The five levels of a world, wave by wave: s a stream of small ships, f a falling row of them, r rocks, t towers,
// m a medium ship, M two of them, B the boss, * what the world is known for, . a breath and then a booster. A + lets
// the next wave come at the same time.
constexpr const char* kPlans[] = {"s+sf*+ss.t+sfm+s*+sf.r+sfs+*s+sM+sfs", "*+sst+s.f+ssm+sfr+s*+s.ft+ss+sM+sfs+s",
                                  "f+ss*+s.m+sfs+t*+sr+s.t+ssf*+s+sM+sfs", "r+sf*+st+s.s+sm+sff+*s.t+sr+s*+sM+sfs+s",
                                  "s+sf*+s.t+ss*+sm+s.f+ss+sB"};
// From here on rockets come from the edges in every fourth level of a world. They hurt as much as half of its ships
// would, so it has fewer.
constexpr int kFirstWithLaunchers = 71, kRocketPeriod = 36;
constexpr const char* kPlanWithLaunchers = "rs*+s.st.s+m.sf+*.st.r+s*+s.M+fs";
constexpr char kKnownFor[] = {'s', 't', 'f', 'r'};

constexpr const char* kStreams[] = {"StreamLoop", "StreamSnake", "StreamSide", "StreamDive", "StreamRing",
                                    "StreamZig",  "StreamEight", "StreamHook", "StreamWave"};
constexpr size_t kFirstStreams = 5; // all that the first worlds know

// From this world on each has small ships and a boss's armour of its own: rows of the catalogue that share the
// templates of the first ones.
constexpr int kFirstWithOwnShips = 3, kOwnShips = 600, kOwnBosses = 800, kEndOfOwn = 900;
constexpr const char* kShipModels[] = {"Enemy101", "Enemy102", "Enemy104"};
constexpr const char* kBossModels[] = {"Boss1", "Boss1Fans", "Boss1Spirals", "Boss1Rain"};

// Who can be met: the rows of the catalogue that fight on their own.
struct Opponent {
  int id, world;
  EnemyType type;
  std::string name; // of the template
  bool isAlone;     // needs the whole width
};

std::string ModelOf(int id, bool isBoss) {
  if (id >= kOwnBosses) return kBossModels[id % std::size(kBossModels)];
  if (id >= kOwnShips) return kShipModels[id % std::size(kShipModels)];
  return isBoss ? "Boss" + std::to_string(id - 500) : "Enemy" + std::to_string(id);
}

const std::vector<Opponent>& Opponents() {
  static const std::vector<Opponent> all = [] {
    constexpr int kSpecial[] = {122, 162, 163, 164, 241, 242, 275, 276};
    std::vector<Opponent> found;
    for (int id = 101; id < kEndOfOwn; ++id) {
      const CharacterInfo* row = GameManager::GameData().GetEnemyInfo(id);
      if (!row || (id > 400 && id < 500) || std::ranges::find(kSpecial, id) != std::end(kSpecial)) continue;
      if (id >= kOwnBosses && Templates::Exists("Boss" + std::to_string(row->world))) continue;
      const std::string name = ModelOf(id, row->GetEnemyType() == EnemyType::BOSS);
      if (!Templates::Exists(name)) continue;
      const bool isAlone = row->GetEnemyType() == EnemyType::TOWER && row->size == CharacterSize::LARGE;
      found.push_back({id, row->world, row->GetEnemyType(), name, isAlone});
    }
    return found;
  }();
  return all;
}

class LevelWriter {
 public:
  explicit LevelWriter(int number)
      : m_Number(number), m_World((number - 1) / kLevelsOfWorld + 1), m_Chance(unsigned(number) * 7919) {}

  Data Write() {
    const bool hasLaunchers = m_Number >= kFirstWithLaunchers && m_Number % kLevelsOfWorld == 4;
    const char* plan = hasLaunchers ? kPlanWithLaunchers : kPlans[(m_Number - 1) % kLevelsOfWorld];
    for (const char* wave = plan; *wave; ++wave) {
      if (*wave == '+') {
        m_Height -= kBeat - 1;
        continue;
      }
      if (*wave != '.') AddWave(*wave == '*' ? kKnownFor[m_World % std::size(kKnownFor)] : *wave);
      m_HasBooster = *wave == '.';
      m_Height += *wave == '.' ? kBeat / 2 : kBeat;
    }
    AddNode("LevelEnd", "WinDetectingCollider", {});
    return Data::Table{{"MapGroup", Data::Table{{"IsSpawnRocket2", hasLaunchers}, {"TimeRocket2", kRocketPeriod}}},
                       {"children", std::move(m_Nodes)}};
  }

 private:
  int Pick(size_t end) { return int(m_Chance() / 64 % end); }
  double Place(double low, double high) { return std::round(10 * (low + (high - low) * Pick(101) / 100)) / 10; }

  // One that belongs to this world. The towers of the one before still stand, and the first worlds share their small
  // ships.
  const Opponent* Choose(EnemyType type) {
    int latest = 0;
    for (const Opponent& opponent : Opponents())
      if (opponent.type == type && opponent.world <= m_World) latest = std::max(latest, opponent.world);
    const bool isMixed = type == EnemyType::SMALL && m_World < kFirstWithOwnShips;
    const int earliest = isMixed ? 0 : type == EnemyType::TOWER ? latest - 1 : latest;
    std::vector<const Opponent*> fitting;
    for (const Opponent& opponent : Opponents())
      if (opponent.type == type && opponent.world >= earliest && opponent.world <= latest) fitting.push_back(&opponent);
    if (fitting.empty()) return nullptr;
    const Opponent* chosen = fitting[Pick(fitting.size())];
    if (const std::string own = "Boss" + std::to_string(m_World); type == EnemyType::BOSS && chosen->name != own)
      Log::Debug("Level " + std::to_string(m_Number) + ": " + chosen->name + " stands in for " + own);
    return chosen;
  }

  // What every spawner says. The enemies are a little behind a ship that is just good enough for the level, so that it
  // gets through with wingmen and core left as they were.
  Data::Table Spawner(int id, const std::string& model) const {
    const LevelCondition* condition = GameManager::GameData().GetLevelCondition(m_Number);
    const int level = std::max(condition ? condition->mainShipLevel - kHeadStart : 1, 1);
    return {{"m_ID", id}, {"m_SpawnerObject", model}, {"m_Level", level}, {"HasBooster", m_HasBooster}};
  }

  void AddNode(const char* base, const char* kind, Data::Table fields, Data::List children = {}) {
    Data node = Data::Table{{"base", base}, {"position", ToData(Vec2{0, m_Height})}, {kind, std::move(fields)}};
    if (!children.empty()) node.Set("children", std::move(children));
    m_Nodes.push_back(std::move(node));
  }

  void AddWave(char wave) {
    switch (wave) {
      case 's': return AddStream();
      case 'f': return AddRow();
      case 'r': return AddRocks();
      case 't': return AddOnce(EnemyType::TOWER, 2 + Pick(2));
      case 'm': return AddOnce(EnemyType::MEDIUM, 1);
      case 'M': return AddOnce(EnemyType::MEDIUM, 2);
      default: return AddOnce(EnemyType::BOSS, 1);
    }
  }

  void AddStream() {
    const Opponent* ship = Choose(EnemyType::SMALL);
    if (!ship) return;
    Data::Table fields = Spawner(ship->id, ship->name);
    fields.emplace_back("m_Amount", 7 + std::min(m_World / 6, 4));
    const Data side = ToData(Vec2{Pick(2) ? 1.0 : -1.0, 1});
    const size_t known = m_World < kFirstWithOwnShips ? kFirstStreams : std::size(kStreams);
    AddNode(kStreams[Pick(known)], "OrbitSpawner", std::move(fields),
            {Data::Table{{"name", "Spline"}, {"scale", side}}});
  }

  // A wedge that crosses the screen downwards, a little aslant. Later there are arrows, stairs and waves, too.
  void AddRow() {
    const Opponent* ship = Choose(EnemyType::SMALL);
    if (!ship) return;
    constexpr double kRows[][5] = {
        {1.6, 0.8, 0, 0.8, 1.6}, {0, 0.8, 1.6, 0.8, 0}, {0, 0.6, 1.2, 1.8, 2.4}, {0, 1, 0, 1, 0}};
    const double slant = Place(-2, 2);
    const double(&row)[5] = kRows[m_World < kFirstWithOwnShips ? 0 : Pick(std::size(kRows))];
    for (int column = -2; column <= 2; ++column) {
      const Vec2 from{1.8 * column, row[column + 2]}, to{from.x + slant, -32};
      Data::Table fields = Spawner(ship->id, ship->name);
      fields.emplace_back("m_Amount", 2);
      AddNode("StraightSpawner", "StraightSpawner", std::move(fields),
              {Data::Table{{"name", "Points"},
                           {"children", Data::List{Data::Table{{"name", "From"}, {"position", ToData(from)}},
                                                   Data::Table{{"name", "To"}, {"position", ToData(to)}}}}}});
    }
  }

  void AddRocks() {
    constexpr double kAboveView = 14; // the middle of the view, when the rocks set out
    const double angle = Place(-15, 15), drift = std::tan(angle / kDegrees);
    std::vector<Vec2> points;
    std::vector<double> sizes, speeds;
    for (int i = 0; i < 8 + std::min(m_World / 6, 4); ++i) {
      const double height = 1.2 * i; // each is aimed at the middle of the view, so that none passes beside it
      points.push_back({Place(-4, 4) - drift * (kAboveView + height), height});
      sizes.push_back(Place(0.5, 1.2));
      speeds.push_back(Place(0.8, 1.3));
    }
    Data::Table fields = Spawner(241, "Enemy241");
    fields.emplace_back("m_Points", ToData(points));
    fields.emplace_back("m_ScaleSize", ToData(sizes));
    fields.emplace_back("SpeedRate", ToData(speeds));
    fields.emplace_back("m_Angle", angle);
    AddNode("MeteoriteSpawn", "MeteoriteSpawn", std::move(fields));
  }

  // Side by side, with room between them. Two medium ships stand in for a boss that nobody has built yet.
  void AddOnce(EnemyType type, int count) {
    const Opponent* enemy = Choose(type);
    if (!enemy) return type == EnemyType::BOSS ? AddOnce(EnemyType::MEDIUM, 2) : void();
    if (enemy->isAlone) count = 1;
    std::vector<Vec2> points;
    for (int i = 0; i < count; ++i)
      points.push_back({count == 1 ? Place(-2, 2) : -3.2 + 6.4 * i / (count - 1) + Place(-0.6, 0.6), Place(0, 2)});
    Data::Table fields = Spawner(enemy->id, enemy->name);
    fields.emplace_back("m_Points", ToData(points));
    AddNode("OnceSpawner", "OnceSpawner", std::move(fields));
  }

  int m_Number, m_World;
  std::minstd_rand m_Chance; // so that a level is the same each time
  double m_Height = kFirstWave;
  bool m_HasBooster = false;
  Data::List m_Nodes;
};

[[maybe_unused]] const bool kIsKnown = Templates::AddSource([](std::string_view name) -> Data {
  constexpr std::string_view kPrefix = "levels/Level_";
  if (!name.starts_with(kPrefix)) return {};
  const int number = std::atoi(std::string(name.substr(kPrefix.size())).c_str());
  return number >= 1 && number <= kLevels ? LevelWriter(number).Write() : Data();
});

}
