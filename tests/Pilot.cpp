/*
 * Steers the ship with a finger that stays down, and decides anew every few steps. A look turns
 * bullets, enemies, beams and warnings into circles, some with a speed. Then places in the lower
 * part of the view are rated by the risk on the way there, the distance to what the pilot wants
 * and the length of the way, and the finger moves to the cheapest. Between two looks it rests
 * where it is.
 */
#include "Pilot.h"

#include "combat/enemies/Hazards.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/player/Fighter.h"
#include "combat/player/IngameItem.h"
#include "combat/player/Player.h"
#include "combat/weapons/Bullet.h"
#include "combat/weapons/LaserBeams.h"
#include "engine/Camera.h"
#include "engine/Time.h"
#include "engine/Visuals.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"

namespace {

constexpr int kReaction = 4;  // steps between two looks
constexpr double kSoon = 0.3; // seconds, in which the ship can still pass

// Distance to the nearest point between both ends, not to the endless line. For (5, 4) and a way
// from (0, 0) to (2, 0) the share 2.5 is cut to 1, which gives 5. A way without length counts as a
// point.
double DistanceToWay(Vec2 point, Vec2 from, Vec2 to) {
  const Vec2 way = to - from;
  const double share = way.SqrLength() > 0 ? std::clamp((point - from).Dot(way) / way.SqrLength(), 0.0, 1.0) : 0;
  return Vec2::Distance(point, from + way * share);
}

}

void Pilot::Look() {
  std::unordered_map<const void*, Vec2> seen;
  m_Dangers.clear();
  // Speed is the way since the last look, divided by the time between two looks, so Step must look
  // just every kReaction steps. What is seen for the first time counts as standing still.
  const auto add = [&](const void* who, Vec2 position, double radius, double weight = 1) {
    const auto before = m_Seen.find(who);
    const Vec2 way = before == m_Seen.end() ? Vec2{} : position - before->second;
    seen[who] = position;
    m_Dangers.push_back({position, way / (kReaction * Time::kStep), radius, weight});
  };
  for (Object* root : Scene::Roots()) {
    for (const Bullet* bullet : root->GetAllInChildren<Bullet>(false))
      if (bullet->IsActive() && bullet->GetTargetType() == IngameType::MAIN_FIGHTER &&
          Camera::Sees(bullet->Position(), 1))
        add(bullet, bullet->Position(), 1.1);
    for (const Beam* beam : root->GetAllInChildren<Beam>(false))
      if (const Line* line = beam->GetInChildren<Line>()) AddLine(*line);
    AddLinesOf<EnemyLaser>(*root);
    AddLinesOf<RocketBattery>(*root);
  }
  for (const IngameObject* enemy : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY)) {
    if (!enemy->IsActive()) continue;
    const bool isRocket = dynamic_cast<const EnemyRocket*>(enemy); // which takes the whole ship
    if (Camera::Sees(enemy->Position(), 1)) add(enemy, enemy->Position(), isRocket ? 2.6 : 2.2, isRocket ? 12 : 1);
    // Done even for a rocket still out of view, which isn't added as a circle itself.
    if (isRocket) LeaveWayOf(enemy->Position());
  }
  m_Seen = std::move(seen);
}

// A mark at the upper edge tells where it will fall.
void Pilot::LeaveWayOf(Vec2 rocket) {
  // Circles of radius 1.4, one unit apart, leave no gap in the column. As they start at kSoon, the
  // ship may still cross it before then.
  for (double below = 1; below < 20; below += 1)
    if (const Vec2 point = rocket - Vec2::Up() * below; Camera::Sees(point))
      m_Dangers.push_back({point, {}, 1.4, 1, kSoon});
}

// Those that warn of what comes from the edges, and the beams themselves.
template <class Hazard>
void Pilot::AddLinesOf(const Object& root) {
  for (const Hazard* hazard : root.GetAllInChildren<Hazard>(false))
    for (const Line* line : hazard->GetObject()->template GetAllInChildren<Line>(false)) AddLine(*line);
}

// A beam, from its warning on. It has no speed: where it turns to isn't known.
void Pilot::AddLine(const Line& line) {
  // Lines without width or with a single point are no danger.
  if (!line.IsActive() || line.Width <= 0 || line.Points.size() < 2) return;
  const auto place = [&line](Vec2 point) { return line.IsInWorldSpace ? point : line.GetObject()->ToWorld(point); };
  const Vec2 from = place(line.Points.front()), way = place(line.Points.back()) - from;
  const double start = line.Width < 0.3 ? kSoon : 0; // a thin one only warns
  for (double along = 0; along < way.Length(); along += 1)
    if (const Vec2 point = from + way.Normalized() * along; Camera::Sees(point, 1))
      m_Dangers.push_back({point, {}, 1.3, 1, start});
}

// How near anything comes within the next second, on the way to the place.
double Pilot::RiskAt(Vec2 place, Vec2 ship) const {
  double risk = 0;
  for (const Danger& danger : m_Dangers) {
    Vec2 from = ship;
    for (double time = 0; time <= 1; time += 0.1) {
      // The ship is taken to arrive after a quarter of a second and to stay there: at 0.1 it has
      // covered 40 percent, from 0.3 on all of it. Each piece of the way is checked as a whole, so
      // nothing small is jumped over.
      const Vec2 to = Vec2::Lerp(ship, place, std::min(1.0, time * 4));
      const double distance = DistanceToWay(danger.position + danger.velocity * time, from, to);
      if (time >= danger.start && distance < danger.radius)
        risk += (danger.radius - distance) * (1.2 - time) * danger.weight;
      from = to;
    }
  }
  return risk;
}

// An item less than 3 units away comes first, then the place below the nearest enemy, at the
// height of home, then home itself.
Vec2 Pilot::Wish(Vec2 ship) const {
  const Vec2 home = Camera::FromView({0.5, 0.22});
  if (const auto* item = IngameEntityManager::Instance()->GetNearestItem(Hub().GetPlayer()->Fighter()->GetObject()))
    if ((item->Position() - ship).Length() < 3) return item->Position();
  const IngameObject* enemy =
      IngameEntityManager::Instance()->GetNearestEnemy(Hub().GetPlayer()->Fighter()->GetObject());
  return enemy ? Vec2{enemy->Position().x, home.y} : home;
}

// On the ship itself, or it would keep its distance from the finger.
void Pilot::TakeShip() {
  m_Game.Press(Camera::ToView(Ship()->Position()));
  m_Game.Steps(1); // or it would take the distance from the finger's next place
}

void Pilot::Step() {
  Player* player = Hub().GetPlayer();
  if (player && player->Fighter() && Time::Step % kReaction == 0) {
    Look();
    const Vec2 ship = player->Fighter()->Position(), wish = Wish(ship);
    Vec2 best = ship;
    double least = 1e9;
    // 13 columns and 4 rows, so 52 places.
    for (double x = 0.08; x < 0.93; x += 0.07)
      for (const double y : {0.12, 0.2, 0.28, 0.36}) {
        const Vec2 place = Camera::FromView({x, y});
        // Risk rules: 0.2 of it costs 2, as much as being 20 units away. The last part favours the
        // shorter way among places that are otherwise alike.
        const double cost = RiskAt(place, ship) * 10 + (place - wish).Length() * 0.3 + (place - ship).Length() * 0.1;
        if (cost < least) {
          least = cost;
          best = place;
        }
      }
    m_Game.Move(Camera::ToView(best));
  }
  m_Game.Steps(1);
}

// Takes the ship at its start and lets go at its end, so that calls can follow each other.
void Pilot::Fly(double seconds) {
  if (Ship()) TakeShip();
  for (int left = int(seconds / Time::kStep); left > 0 && !Hub().IsWon() && !Hub().IsLoss() && !Hub().IsPreLoseGame();
       --left)
    Step();
  m_Game.Release();
}
