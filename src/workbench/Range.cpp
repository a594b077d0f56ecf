/*
 * Builds levels that send the same enemy or the same gun over and over, and counts what they do to
 * the ship. EnemyLevel and GunLevel describe a wave as data; LevelOf stores it as a template and
 * wraps it in an Encore, which makes the wave anew when the field is empty. For a gun, the wave is
 * a single GunStand, whose template GunLevel writes with the gun and its row. A Range made once
 * the ship is there then compares bullets and health after each step.
 */
#include "workbench/Range.h"

#include "combat/bosses/Boss.h"
#include "combat/enemies/NumberedEnemy.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/player/Fighter.h"
#include "combat/weapons/Bullet.h"
#include "combat/weapons/MainPart.h"
#include "combat/weapons/ShootPattern.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/Spawner.h"

namespace {

constexpr double kAbove = 14; // units from the middle of the view to where a level's enemies come from
constexpr double kStart = 3;  // seconds, until the level's banner is gone
constexpr int kStandIn = 118; // a tower, whose row the stand takes

// Sends its wave again as soon as nobody of the last one is left. It never leaves the level's list, so the level has
// no end.
class Encore : public Spawner {
 public:
  Template m_Wave;
  FIELDS(Spawner, m_Wave)
  void EachFrame() override {
    // A wave waits until the last spawner is gone, the banner's time is over and no enemy lives.
    // Without the test of m_Sent, a spawner that has yet to send its first enemy would get a
    // second one beside it.
    if (m_Sent || Hub().GetInStageTime() < kStart || IngameEntityManager::Instance()->HasAnyEnemyLive()) return;
    m_Sent = m_Wave.Make(Camera::Position() + Vec2{0, kAbove});
    if (m_Sent) m_Sent->Get<Spawner>()->StartSpawn();
  }

 private:
  Ref<Object> m_Sent; // it goes when it has sent all
};
REGISTER(Encore)

// Holds one gun above the player's ship, which can't shoot it down.
class GunStand : public NumberedEnemy {
 public:
  int m_Row = 0; // of its gun
  FIELDS(NumberedEnemy, m_Row)
  ROW(.kind = TOWER, .entry = STAY, .gate = kInRange, .turnSpeed = kAtOnce, .turning = BETWEEN_SHOTS)
  void InitWeaponPart(const PartInfos&, int level) override {
    // What the tower's own row brings is set aside for a list of one, so the gun follows m_Row.
    NumberedEnemy::InitWeaponPart({Catalogue().GetPartInfo(m_Row, PartType::MAIN)}, level);
  }
  void Battlecry() override {
    NumberedEnemy::Battlecry();
    // Done after the base class has had its turn, so that the gun needn't sit out a reload before
    // its first shot.
    for (const Ref<MainPart>& gun : m_MainParts) gun->EndReload();
  }
  // Both forms are emptied. If one were left to the base class, hits that come that way could
  // still reach the stand.
  void OnHit(const BigNumber&, Vec2, const std::string&) override {}
  void OnHit(const BigNumber&) override {}
};
REGISTER(GunStand)

Data LevelOf(int id, Data wave) {
  // Each level puts its wave under this one name, so a second call replaces the wave of the first.
  Templates::Add("EncoreWave", std::move(wave));
  Data encore = Data::Table{{"Encore", Data::Table{{"m_ID", id}, {"m_Wave", "EncoreWave"}}}};
  return Data::Table{{"MapGroup", Data::Table{}}, {"children", Data::List{std::move(encore)}}};
}

// Makes an object of the named class and casts it, so classes derived from Kind count too. A name
// that is no class, or a class that can't be made, gives false.
template <class Kind>
bool Is(const std::string& name) {
  const ClassInfo* info = ClassInfo::Find(name);
  return info && info->create && dynamic_cast<Kind*>(info->create().get());
}

// Some templates leave the kind of gun to those who take them.
bool IsGun(const Data& node) {
  const Data& base = Templates::Get(node["base"].Text());
  return std::ranges::any_of(node.Rows(), [](const auto& part) { return Is<MainPart>(part.first); }) ||
         std::ranges::any_of(base.Rows(), [](const auto& part) { return Is<MainPart>(part.first); });
}

// A gun with this pattern, with its muzzles and marks, at the node or below it.
const Data* FindGun(const Data& node, const std::string& pattern) {
  // A node comes before its children, and one that has a list under the pattern's name is passed
  // over. The result points into the given node and lives no longer than it.
  if (node.Has(pattern) && !node[pattern].IsList()) return &node;
  for (const Data& child : node["children"].Items())
    if (const Data* found = FindGun(child, pattern)) return found;
  return nullptr;
}

const Data* FindNode(const Data& node, std::string_view name) {
  if (node["name"].Text() == name) return &node;
  for (const Data& child : node["children"].Items())
    if (const Data* found = FindNode(child, name)) return found;
  return nullptr;
}

// Goes through the templates twice, enemies first and the rest after, so an enemy's gun wins over
// another with the same pattern. The find is copied, since GunLevel changes it. If there is none,
// a MarkedGun with no fields set for the pattern serves.
Data GunWith(const std::string& pattern) {
  for (const bool isFoe : {true, false})
    for (const std::string& name : Templates::Names())
      if (const Data& owner = Templates::Get(name); (owner["tag"].Text() == "Enemy") == isFoe)
        if (const Data* found = FindGun(owner, pattern)) return *found;
  return Data::Table{{"base", "MarkedGun"}, {pattern, Data::Table{}}};
}

// Of an enemy's guns with this pattern, the row of the first that doesn't fire plain bullets.
const PartInfo* FindSpecialRow(const std::string& name, const std::string& pattern) {
  const GameData& data = Catalogue();
  const Data& body = Templates::Get(name);
  const Data* guns = body["tag"].Text() == "Enemy" ? FindNode(body, "MainParts") : nullptr;
  const CharacterInfo* enemy = guns ? data.GetEnemyInfo(RowOfBoss(name)) : nullptr;
  if (!enemy) return nullptr;
  const Data& nodes = (*guns)["children"];
  // The weapon at an index of the row belongs to the child of MainParts at the same index. The
  // lists may differ in length, so the shorter one sets the end.
  for (size_t i = 0; i < std::min(enemy->weapons.size(), nodes.Count()); ++i) {
    if (!nodes[i].Has(pattern)) continue;
    const PartInfo* row = data.GetPartInfo(enemy->weapons[i], PartType::MAIN);
    if (row && row->bulletName != "Bullet_1") return row;
  }
  return nullptr;
}

}

Data Range::EnemyLevel(int id) {
  Data::Table fields{{"m_ID", id}};
  switch (Catalogue().GetEnemyType(id)) {
    case EnemyType::SMALL:
    case EnemyType::ALIEN:
      fields.emplace_back("m_Amount", 6);
      return LevelOf(id, Data::Table{{"base", "StreamLoop"}, {"OrbitSpawner", std::move(fields)}});
    case EnemyType::METEORITE:
      for (const char* list : {"m_ScaleSize", "SpeedRate"}) fields.emplace_back(list, Data::List{0.5, 0.8, 1.2});
      fields.emplace_back("m_Points", ToData(std::vector<Vec2>{{-3, 0}, {0, 2}, {3, 1}}));
      return LevelOf(id, Data::Table{{"base", "MeteoriteSpawn"}, {"MeteoriteSpawn", std::move(fields)}});
    default: break;
  }
  // The row has to exist here; OpenEnemy looks it up before it asks for the level.
  const CharacterInfo& row = *Catalogue().GetEnemyInfo(id);
  // A boss or a large tower comes alone in the middle, the others as a pair 3 units apart.
  const bool isAlone = row.GetEnemyType() == EnemyType::BOSS ||
                       (row.GetEnemyType() == EnemyType::TOWER && row.size == CharacterSize::LARGE);
  fields.emplace_back("m_Points", ToData(isAlone ? std::vector<Vec2>{{}} : std::vector<Vec2>{{-1.5, 0}, {1.5, 0}}));
  return LevelOf(id, Data::Table{{"base", "OnceSpawner"}, {"OnceSpawner", std::move(fields)}});
}

int Range::RowOf(const std::string& gun) {
  constexpr int kShipGun = 1027;
  std::string pattern = gun;
  // A template is asked for the pattern among its parts. A name without such a part counts as the
  // pattern itself.
  for (const auto& [part, fields] : Templates::Get(gun).Rows())
    if (Is<ShootPattern>(part)) pattern = part;
  for (const std::string& enemy : Templates::Names())
    if (const PartInfo* row = FindSpecialRow(enemy, pattern)) return row->id;
  return kShipGun;
}

Data Range::GunLevel(const std::string& gun, int row) {
  Data node = Is<ShootPattern>(gun) ? GunWith(gun) : Data(Data::Table{{"base", gun}});
  if (!IsGun(node)) node.Set("MainPart", Data::Table{});
  // A gun copied from another owner brings its old place and turn along, so these are set anew.
  node.Set("position", Data::List{0, 0});
  node.Set("angle", 0);
  node.Set("active", true);
  Data guns = Data::Table{{"name", "MainParts"}, {"children", Data::List{std::move(node)}}};
  Templates::Add("GunStand", Data::Table{{"base", "EnemyTower"},
                                         {"GunStand", Data::Table{{"m_Row", row}}},
                                         {"children", Data::List{std::move(guns)}}});
  // The ID gives the stand its row in the enemies' table, while m_SpawnerObject names the template
  // written above.
  Data::Table fields{
      {"m_ID", kStandIn}, {"m_SpawnerObject", "GunStand"}, {"m_Points", ToData(std::vector<Vec2>{{0, -9}})}};
  return LevelOf(kStandIn, Data::Table{{"base", "OnceSpawner"}, {"OnceSpawner", std::move(fields)}});
}

std::vector<std::string> Range::Guns() {
  std::vector<std::string> patterns, guns;
  for (const ClassInfo* info : ClassInfo::All())
    if (Is<ShootPattern>(info->name)) patterns.push_back(info->name);
  const auto isArmed = [&](const Data& node) {
    return std::ranges::any_of(patterns, [&node](const std::string& pattern) { return node.Has(pattern); });
  };
  for (const std::string& name : Templates::Names())
    if (isArmed(Templates::Get(name))) guns.push_back(name);
  guns.insert(guns.end(), patterns.begin(), patterns.end());
  return guns;
}

// Needs a ship, since its present health is the first value that Look compares with.
Range::Range() : m_Health(Ship()->GetHP()) {}

void Range::Look() {
  // A bullet in flight is met in many steps, but the set keeps its id once.
  for (const IngameObject* bullet : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::BULLET))
    if (static_cast<const Bullet*>(bullet)->GetTargetType() == IngameType::MAIN_FIGHTER) m_Seen.insert(bullet->ID());
  const BigNumber& health = Ship()->GetHP();
  // A step counts as one hit, however many bullets struck in it. Healing only moves the mark: from
  // 100, health of 80, 80, 100 and 90 makes two hits.
  m_Hits += health < m_Health;
  m_Health = health;
}
