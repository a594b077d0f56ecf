#include "game/LevelWriter.h"

#include "combat/bosses/Boss.h"
#include "data/GameData.h"
#include "engine/Template.h"
#include "game/GameManager.h"

namespace {

constexpr double kBeat = 4; // units of the way, which are seconds, too
constexpr char kKnownFor[] = {'s', 't', 'f', 'r'};

constexpr const char* kStreams[] = {"StreamLoop", "StreamSnake", "StreamSide", "StreamDive", "StreamRing",
                                    "StreamZig",  "StreamEight", "StreamHook", "StreamWave"};
constexpr size_t kFirstStreams = 5; // all that the first worlds know

// From this world on each has small ships of its own: rows of the catalogue that share the templates of the first ones.
constexpr int kFirstBoss = 500; // before the first world's
constexpr int kFirstWithOwnShips = 3, kOwnShips = 600, kEndOfOwn = 800;
constexpr const char* kShipModels[] = {"Enemy101", "Enemy102", "Enemy104"};

std::string ModelOf(int id, bool isBoss) {
  if (id >= kOwnShips) return kShipModels[id % std::size(kShipModels)];
  return isBoss ? "Boss" + std::to_string(id - kFirstBoss) : "Enemy" + std::to_string(id);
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
    constexpr int kSpecial[] = {122, 162, 163, 164, 241, 242, 275, 276};
    std::vector<Opponent> found;
    for (int id = 101; id < kEndOfOwn; ++id) {
      const CharacterInfo* row = GameManager::GameData().GetEnemyInfo(id);
      if (!row || (id > 400 && id < 500) || std::ranges::find(kSpecial, id) != std::end(kSpecial)) continue;
      const std::string name = ModelOf(id, row->GetEnemyType() == EnemyType::BOSS);
      if (!Templates::Exists(name)) continue;
      const bool isAlone = row->GetEnemyType() == EnemyType::TOWER && row->size == CharacterSize::LARGE;
      found.push_back({id, row->world, row->GetEnemyType(), name, isAlone});
    }
    return found;
  }();
  return all;
}

void LevelWriter::Add(const char* plan) {
  for (const char* wave = plan; *wave; ++wave) {
    if (*wave == '+') {
      m_Height -= kBeat - 1;
      continue;
    }
    if (*wave != '.') AddWave(*wave == '*' ? kKnownFor[m_Order.world % std::size(kKnownFor)] : *wave);
    m_HasBooster = *wave == '.';
    m_Height += *wave == '.' ? kBeat / 2 : kBeat;
  }
}

void LevelWriter::AddEnd() { AddNode("LevelEnd", "WinDetectingCollider", {}); }

void LevelWriter::AddBoss(const std::string& name, char standIn) {
  if (Templates::Exists(name))
    AddNode("OnceSpawner", "OnceSpawner", Spawner(RowOfBoss(name), name));
  else
    AddWave(standIn);
}

double LevelWriter::Place(double low, double high) {
  return std::round(10 * (low + (high - low) * Pick(101) / 100)) / 10;
}

// One that belongs to this world. The towers of the one before still stand, and the first worlds share their small
// ships.
const LevelWriter::Opponent* LevelWriter::Choose(EnemyType type) {
  int latest = 0;
  for (const Opponent& opponent : Opponents())
    if (opponent.type == type && opponent.world <= m_Order.world) latest = std::max(latest, opponent.world);
  const bool isMixed = type == EnemyType::SMALL && m_Order.world < kFirstWithOwnShips;
  const int earliest = isMixed ? 0 : type == EnemyType::TOWER ? latest - 1 : latest;
  std::vector<const Opponent*> fitting;
  for (const Opponent& opponent : Opponents())
    if (opponent.type == type && opponent.world >= earliest && opponent.world <= latest) fitting.push_back(&opponent);
  if (fitting.empty()) return nullptr;
  return fitting[Pick(fitting.size())];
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

void LevelWriter::AddStream() {
  const Opponent* ship = Choose(EnemyType::SMALL);
  if (!ship) return;
  Data::Table fields = Spawner(ship->id, ship->name);
  fields.emplace_back("m_Amount", 7 + std::min(m_Order.world / 6, 4));
  const Data side = ToData(Vec2{Pick(2) ? 1.0 : -1.0, 1});
  const size_t known = m_Order.world < kFirstWithOwnShips ? kFirstStreams : std::size(kStreams);
  AddNode(kStreams[Pick(known)], "OrbitSpawner", std::move(fields), {Data::Table{{"name", "Spline"}, {"scale", side}}});
}

// A wedge that crosses the screen downwards, a little aslant. Later there are arrows, stairs and waves, too.
void LevelWriter::AddRow() {
  const Opponent* ship = Choose(EnemyType::SMALL);
  if (!ship) return;
  constexpr double kRows[][5] = {
      {1.6, 0.8, 0, 0.8, 1.6}, {0, 0.8, 1.6, 0.8, 0}, {0, 0.6, 1.2, 1.8, 2.4}, {0, 1, 0, 1, 0}};
  const double slant = Place(-2, 2);
  const double(&row)[5] = kRows[m_Order.world < kFirstWithOwnShips ? 0 : Pick(std::size(kRows))];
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

void LevelWriter::AddRocks() {
  constexpr double kAboveView = 14; // the middle of the view, when the rocks set out
  const double angle = Place(-15, 15), drift = std::tan(angle / kDegrees);
  std::vector<Vec2> points;
  std::vector<double> sizes, speeds;
  for (int i = 0; i < 8 + std::min(m_Order.world / 6, 4); ++i) {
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
void LevelWriter::AddOnce(EnemyType type, int count) {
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
