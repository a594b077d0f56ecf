#include "game/LevelWriter.h"

#include "combat/bosses/Boss.h"
#include "data/GameData.h"
#include "engine/Log.h"
#include "engine/Template.h"

namespace {

// From this world on each has small ships of its own: rows of the catalogue that share the templates of the first ones.
constexpr int kFirstWithOwnShips = 3, kOwnShips = 600, kEndOfOwn = 800;
constexpr const char* kShipModels[] = {"Enemy101", "Enemy102", "Enemy104"};

// What a wave asks for beyond the beat of its world, or tough ships would gather. Who is faster meets the next one
// sooner.
constexpr double SecondsToBeat(char wave) {
  switch (wave) {
    case 'p':
    case 'k':
    case 'r': return 1;
    case 'R':
    case 't': return 3;
    case 'm': return 4;
    case 'T':
    case 'M': return 8;
    case 'h': return 12;
    default: return 0;
  }
}

std::string ModelOf(int id) {
  return id < kOwnShips ? "Enemy" + std::to_string(id) : kShipModels[id % std::size(kShipModels)];
}

}

// Who can be met: the rows of the catalogue that fight on their own.
struct LevelWriter::Opponent {
  int id, world;
  EnemyType type;
  std::string name; // of the template
  bool isAlone;     // needs the whole width
};

const std::vector<LevelWriter::Opponent>& LevelWriter::Opponents() {
  static const std::vector<Opponent> all = [] {
    constexpr int kFromSideToSide = 136;
    constexpr int kSpecial[] = {162, 163, 164, 241, 242, 275, 276};
    std::vector<Opponent> found;
    for (int id = 101; id < kEndOfOwn; ++id) {
      const CharacterInfo* row = Catalogue().GetEnemyInfo(id);
      if (!row || (id > 400 && id < 500) || std::ranges::find(kSpecial, id) != std::end(kSpecial)) continue;
      const std::string name = ModelOf(id);
      if (!Templates::Exists(name)) continue;
      const bool isWide = row->GetEnemyType() == EnemyType::TOWER && row->size == CharacterSize::LARGE;
      found.push_back({id, row->world, row->GetEnemyType(), name, isWide || id == kFromSideToSide});
    }
    return found;
  }();
  return all;
}

LevelWriter::LevelWriter(Order order) : m_Order(std::move(order)), m_Chance(m_Order.chance), m_Height(m_Order.start) {
  Log::Debug(m_Order.name + ": " + Style().name);
}

void LevelWriter::Add(const char* plan) {
  const double patience = 0.75 - 0.003 * m_Order.world; // later worlds have less of it
  double needed = 0;
  for (const char* wave = plan; *wave; ++wave) {
    if (*wave == '+') continue;
    if (*wave != '.') AddWave(*wave);
    m_HasBooster = *wave == '.';
    needed += patience * SecondsToBeat(*wave);
    if (wave[1] == '+') {
      m_Height += 1;
    } else {
      m_Height += Style().beat + needed; // units of the way are seconds, too
      needed = 0;
    }
  }
}

void LevelWriter::AddEnd() { AddNode("LevelEnd", "WinDetectingCollider", {}); }

void LevelWriter::AddBoss(const std::string& name, char standIn) {
  if (!Templates::Exists(name)) return AddWave(standIn);
  m_Order.level = m_Order.bossLevel; // nobody comes behind him
  AddNode("OnceSpawner", "OnceSpawner", Spawner(RowOfBoss(name), name));
}

double LevelWriter::Place(double low, double high) {
  return std::round(10 * (low + (high - low) * Pick(101) / 100)) / 10;
}

// One that belongs to this world. The towers of the two before still stand, and the first worlds share their small
// ships. They take turns, and the next level begins with another one, so that each is met.
const LevelWriter::Opponent* LevelWriter::Choose(EnemyType type) {
  int latest = 0;
  for (const Opponent& opponent : Opponents())
    if (opponent.type == type && opponent.world <= m_Order.world) latest = std::max(latest, opponent.world);
  const bool isMixed = type == EnemyType::SMALL && m_Order.world < kFirstWithOwnShips;
  const int earliest = isMixed ? 0 : type == EnemyType::TOWER ? latest - 2 : latest;
  std::vector<const Opponent*> fitting;
  for (const Opponent& opponent : Opponents())
    if (opponent.type == type && opponent.world >= earliest && opponent.world <= latest) fitting.push_back(&opponent);
  if (fitting.empty()) return nullptr;
  return fitting[(m_Order.chance + m_Turns[type]++) % fitting.size()];
}

// What every spawner says.
Data::Table LevelWriter::Spawner(int id, const std::string& model) const {
  Data::Table fields{
      {"m_ID", id}, {"m_SpawnerObject", model}, {"m_Level", m_Order.level}, {"HasBooster", m_HasBooster}};
  if (m_Order.isFitted) fields.emplace_back("m_IsFixInfoByWorld", true);
  return fields;
}

void LevelWriter::AddNode(const char* base, const char* kind, Data::Table fields, Data::List children) {
  Data node = Data::Table{{"base", base}, {"position", ToData(Vec2{0, m_Height})}, {kind, std::move(fields)}};
  if (!children.empty()) node.Set("children", std::move(children));
  m_Nodes.push_back(std::move(node));
}

void LevelWriter::AddWave(char wave) {
  const int more = m_Order.world / 6;
  const double lean = Place(-0.6, 0.6);
  const Opponent* small = Choose(EnemyType::SMALL);
  if (!small) return;
  const Opponent& ship = *small;
  switch (wave) {
    case 's': return AddStreams(ship, 1);
    case 'p': return AddStreams(ship, 2);
    case 'f': return AddRow(ship);
    case 'w': return AddWall(ship);
    case 'k': return AddFile(ship, {-4.2, 0}, 0, 6), AddFile(ship, {4.2, 0}, 0, 6);
    case 'r': return AddRocks(8 + more, 1.3);
    case 'R': return AddRocks(14 + 2 * more, 1.5);
    case 't': return AddOnce(EnemyType::TOWER, {{-3.2 + lean, 0}, {3.2 + lean, Place(0, 2)}});
    case 'T': return AddOnce(EnemyType::TOWER, {{-4, 0}, {4, 1.2}, {-1.8, 2.4}});
    case 'm': return AddOnce(EnemyType::MEDIUM, {{Place(-2, 2), 0}});
    case 'M': return AddOnce(EnemyType::MEDIUM, {{-3.2 + lean, 0}, {3.2 + lean, Place(0, 2)}});
    case 'h': return AddOnce(EnemyType::MEDIUM, {{-3.2, 0}, {3.2, 0}, {lean, 2.5}});
    case 'c': return AddNode("OnceSpawner", "OnceSpawner", Spawner(403, "Enemy403"));
    default: return AddBoss("Boss" + std::to_string(m_Order.world), 'M');
  }
}

// Along one of the world's ways. Two come as each other's mirror image.
void LevelWriter::AddStreams(const Opponent& ship, int count) {
  constexpr double kRoom = 1.65; // units from ship to ship
  const WorldStyle& style = Style();
  const std::string way = std::string("Stream") + style.ways[size_t(Pick(style.ways.size()))];
  for (double side = Pick(2) ? 1 : -1; count > 0; --count, side = -side) {
    Data::Table fields = Spawner(ship.id, ship.name);
    fields.emplace_back("m_Amount", 7 + m_Order.world / 6);
    fields.emplace_back("m_Speed", style.speed);
    fields.emplace_back("m_SpawnRate", kRoom / style.speed);
    AddNode(way.c_str(), "OrbitSpawner", std::move(fields),
            {Data::Table{{"name", "Spline"}, {"scale", ToData(Vec2{side, 1})}}});
  }
}

// Small ships, one behind the other, that fly straight down.
void LevelWriter::AddFile(const Opponent& ship, Vec2 from, double slant, int amount) {
  constexpr double kRoom = 2.5;
  const double speed = Style().speed;
  Data::Table fields = Spawner(ship.id, ship.name);
  fields.emplace_back("m_Amount", amount);
  fields.emplace_back("m_Speed", speed);
  fields.emplace_back("m_SpawnRate", kRoom / speed);
  const auto point = [](const char* name, Vec2 place) {
    return Data::Table{{"name", name}, {"position", ToData(place)}};
  };
  AddNode("StraightSpawner", "StraightSpawner", std::move(fields),
          {Data::Table{{"name", "Points"},
                       {"children", Data::List{point("From", from), point("To", {from.x + slant, -32})}}}});
}

// Two behind each other in each of five columns.
void LevelWriter::AddRow(const Opponent& ship) {
  constexpr double kRows[][5] = {
      {1.6, 0.8, 0, 0.8, 1.6}, {0, 0.8, 1.6, 0.8, 0}, {0, 0.6, 1.2, 1.8, 2.4}, {0, 1, 0, 1, 0}, {0, 0, 0, 0, 0}};
  const double slant = Place(-2, 2);
  for (int column = 0; column < 5; ++column) AddFile(ship, {1.8 * (column - 2), kRows[Style().row][column]}, slant, 2);
}

void LevelWriter::AddWall(const Opponent& ship) {
  constexpr int kColumns = 6;
  const int gap = Pick(kColumns);
  for (int column = 0; column < kColumns; ++column)
    if (column != gap) AddFile(ship, {1.8 * column - 4.5, 0}, 0, 2);
}

void LevelWriter::AddRocks(int count, double fastest) {
  constexpr double kWay = 9; // from where the rocks set out to the upper part of the view
  const double angle = Place(-15, 15), drift = std::tan(angle / kDegrees);
  std::vector<Vec2> points;
  std::vector<double> sizes, speeds;
  for (int i = 0; i < count; ++i) {
    const double height = 10.0 * i / count; // each is aimed into the view, so that none passes beside it
    points.push_back({Place(-4, 4) - drift * (kWay + height), height});
    sizes.push_back(Place(0.5, 1.2));
    speeds.push_back(Place(0.8, fastest));
  }
  Data::Table fields = Spawner(241, "Enemy241");
  fields.emplace_back("m_Points", ToData(points));
  fields.emplace_back("m_ScaleSize", ToData(sizes));
  fields.emplace_back("SpeedRate", ToData(speeds));
  fields.emplace_back("m_Angle", angle);
  AddNode("MeteoriteSpawn", "MeteoriteSpawn", std::move(fields));
}

void LevelWriter::AddOnce(EnemyType type, std::vector<Vec2> points) {
  const Opponent* enemy = Choose(type);
  if (!enemy) return;
  if (enemy->isAlone) points = {{Place(-2, 2), 0}};
  Data::Table fields = Spawner(enemy->id, enemy->name);
  fields.emplace_back("m_Points", ToData(points));
  AddNode("OnceSpawner", "OnceSpawner", std::move(fields));
}
