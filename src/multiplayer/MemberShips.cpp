/*
 * Reports this player's place to the room and moves one object for each other member towards the
 * place last heard from him. Places travel as shares of the view, in whole thousandths, so they
 * don't depend on where each camera is. A ship is made at its member's first report, hidden after
 * a silence, and placed and dressed anew when reports come again.
 */
#include "multiplayer/MemberShips.h"

#include <chrono>

#include "combat/player/Fighter.h"
#include "engine/Camera.h"
#include "engine/Register.h"
#include "engine/Template.h"
#include "engine/Time.h"
#include "engine/Visuals.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(MemberShips)

namespace {

constexpr double kReport = 0.1;  // seconds from one to the next
constexpr double kGlide = 12;    // of the way, in a second
constexpr double kFinest = 1000; // places are told in thousandths of the view

}

void MemberShips::Created() { PhotonNetworkManager::Instance()->Happened.Listen(this, &MemberShips::OnRoomEvent); }

void MemberShips::EachFrame() {
  Tell();
  for (auto& [member, ship] : m_Ships) {
    if (!ship.object) continue;
    ship.object->SetActive(Time::Now - ship.heard < kSilence);
    const Vec2 view = Camera::ToView(ship.object->Position());
    // The exponent makes the glide independent of the frame rate: a frame of 1/60 s covers about
    // 18% of the way, and two of them cover the same 33% as one of 1/30 s.
    ship.object->SetPosition(Camera::FromView(Vec2::Lerp(view, ship.goal, 1 - std::exp(-kGlide * Time::Delta))));
  }
}

void MemberShips::Tell() {
  using std::chrono::steady_clock;
  const double now = std::chrono::duration<double>(steady_clock::now().time_since_epoch()).count();
  Fighter* ship = Ship();
  if (now - m_LastReport < kReport || !ship || ship->IsDead() || !PhotonNetworkManager::FirstOther()) return;
  // Noted only when a report really goes out, so a ship that has come back is told at once.
  m_LastReport = now;
  const Vec2 view = Camera::ToView(ship->Position());
  RoomsPort::Get().Send(int(RoomEventCode::SHIP_MOVED), Data::List{int(view.x * kFinest), int(view.y * kFinest)},
                        false);
}

void MemberShips::OnRoomEvent(const RoomEvent& event) {
  if (event.kind != RoomEvent::Kind::MESSAGE || event.code != int(RoomEventCode::SHIP_MOVED)) return;
  // Undoes the scaling and keeps the place inside the view: 456 becomes 0.456, and 1200 becomes 1.
  const auto place = [&event](size_t axis) { return std::clamp(event.content[axis].Int() / kFinest, 0.0, 1.0); };
  Other& ship = m_Ships[event.member];
  ship.goal = {place(0), place(1)};
  // Has to be worked out before heard is renewed. As heard starts at -kSilence, the very first
  // report counts as a return too.
  const bool isBack = Time::Now - ship.heard >= kSilence;
  ship.heard = Time::Now;
  if (!ship.object) ship.object = Template("MemberShip").Make();
  if (!ship.object || !isBack) return;
  // Put there directly, or it would glide in from where it was last seen.
  ship.object->SetPosition(Camera::FromView(ship.goal));
  Dress(event.member, *ship.object);
}

void MemberShips::Dress(int member, Object& ship) const {
  for (const RoomMember& each : PhotonNetworkManager::ActiveMembers()) {
    if (each.number != member) continue;
    const PhotonPlayerData player = PhotonPlayerExtension::Of(each);
    Need<Sprite>(ship).Image = PhotonPlayerExtension::MainShip(player);
    ship.GetInChildren<WorldText>()->Value = player.pvp_name;
  }
}
