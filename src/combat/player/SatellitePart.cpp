/*
 * Runs the ultimate of a ship as a small state machine: charging, full, executing, and charging
 * again, or inactive when the ship has no formation or too low a rank. EachFrame counts the time
 * and moves from state to state, except that StartUltimate is what leads from full to executing.
 * The formation table says where the satellites stand and which way they face. When time is up or
 * the level is won, they are thrown away and the ship fires again.
 */
#include "combat/player/SatellitePart.h"

#include "combat/player/Fighter.h"
#include "combat/player/Hud.h"
#include "combat/player/Satellite.h"
#include "combat/player/SubPart.h"
#include "core/SpriteManager.h"
#include "data/CharacterInfo.h"
#include "data/GameData.h"
#include "data/PartType.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "ui/play/PanelIngame.h"

REGISTER(SatellitePart)

// Where the satellites of a ship stand around it: so many, from the first angle on, clockwise from straight up; or in
// places of their own.
struct Formation {
  int ship;
  int count = 0;
  double first = 0, step = 0;
  std::vector<Vec2> places = {};
  enum { AT_TARGET, OUTWARDS, UP, CROSSING } facing = AT_TARGET; // crossing: up, but for the first pair

  // Listed places win over the count, which is 0 in the rows that have them.
  int Count() const { return places.empty() ? count : int(places.size()); }
  // Ship 2 has four satellites in steps of 90 degrees, so they stand at (0, 2), (2, 0), (0, -2)
  // and (-2, 0) from the ship.
  Vec2 Place(int k) const {
    constexpr double kRadius = 2;
    return places.empty() ? FireDirection(first + step * k) * kRadius : places[size_t(k)];
  }
  // The result isn't of length 1. For ship 352 the first pair stands at (-1, 2) and (1, 2) and
  // gets (1, 5) and (-1, 5), so that both lines meet at (0, 7).
  Vec2 Direction(int k) const {
    constexpr double kMeeting = 7; // so far ahead of the ship
    if (facing == OUTWARDS) return Place(k);
    return facing == CROSSING && k < 2 ? Vec2{0, kMeeting} - Place(k) : Vec2::Up();
  }
};

namespace {

constexpr double kFullCharge = 20, kExecute = 10; // seconds

// A ship without a row here has no ultimate. Angles may start below zero to centre the fan: ship 7
// gets -75, -25, 25 and 75.
const Formation kFormations[] = {
    {1, 12, 0, 30},
    {2, 4, 0, 90},
    {3, 7, -90, 30},
    {4, 5, -90, 45, {}, Formation::OUTWARDS},
    {5, 7, -45, 15, {}, Formation::OUTWARDS},
    {6, 7, -30, 10, {}, Formation::OUTWARDS},
    {7, 4, -75, 50, {}, Formation::OUTWARDS},
    {8, 0, 0, 0, {{-4, 0}, {4, 0}, {3, 0.75}, {-3, 0.75}, {-2, 1.25}, {2, 1.25}, {-1, 2}, {1, 2}}, Formation::UP},
    {101, 0, 0, 0, {{-4, 0}, {4, 0}, {3, 1}, {-3, 1}, {-2, 2}, {2, 2}, {-1, 1}, {1, 1}}, Formation::UP},
    {352, 0, 0, 0, {{-1, 2}, {1, 2}, {-2.2, 1.2}, {2.2, 1.2}, {-3, 0}, {3, 0}}, Formation::CROSSING}};

}

void SatellitePart::init(int id, int level, int rank, double value1, double value2, Character* owner,
                         bool isFixedPosition) {
  m_PartType = ::PartType::SUB;
  CharacterPart::init(id, level, rank, value1, value2, owner, isFixedPosition);
  ChangePart(id, level, rank, value1, value2);
}

void SatellitePart::ChangePart(int id, int level, int rank, double value1, double value2) {
  CharacterPart::ChangePart(id, level, rank, value1, value2);
  const auto found = std::ranges::find(kFormations, id, &Formation::ship);
  // Points into the constant table, so it stays valid and is never freed.
  m_Formation = found == std::end(kFormations) ? nullptr : found;
  // A running ultimate isn't broken off by a swap. When it ends, EachFrame calls Charge, which
  // then looks at the new formation and rank.
  if (m_CurrentSatelliteState != SatelliteState::EXECUTING) Charge();
}

// Leaves the points as they are, so swapping the machine keeps the charge gathered so far. With 20
// points the state is charging for one frame and then full again.
void SatellitePart::Charge() {
  const bool isReady = m_Formation && GameData::IsGoodRankToUseUltimate(m_Rank);
  ChangeState(isReady ? SatelliteState::CHARGING : SatelliteState::INACTICE);
}

// Every change of state goes through here, or the panel would show the old one.
void SatellitePart::ChangeState(SatelliteState state) {
  m_CurrentSatelliteState = state;
  Hud<&PanelIngame::UpdateUltimateState>(state);
}

double SatellitePart::GetChargingProgress() const { return m_CurrentChargingPoint / kFullCharge; }

void SatellitePart::EachFrame() {
  if (m_CurrentSatelliteState == SatelliteState::CHARGING) {
    // Capped at the full charge, so the progress never goes above 1.
    m_CurrentChargingPoint = std::min(m_CurrentChargingPoint + Time::Delta, kFullCharge);
    if (IsFullCharge()) ChangeState(SatelliteState::FULL_CHARGE);
  } else if (m_CurrentSatelliteState == SatelliteState::EXECUTING) {
    m_CurrentExecutingTime += Time::Delta;
    if (m_CurrentExecutingTime < kExecute && !Hub().IsWon()) return;
    ClearSatellite();
    m_Owner->ResumeFire();
    Charge();
  }
}

// Looks only for a formation, so whether the charge is full is for the caller to check. The points
// are emptied here, and the next charge begins from zero after the ten seconds. The shield is
// given the same length.
void SatellitePart::StartUltimate() {
  if (!m_Formation) return;
  m_Owner->StopFire();
  InitSatelliteTeam();
  ChangeState(SatelliteState::EXECUTING);
  m_CurrentExecutingTime = m_CurrentChargingPoint = 0;
  Hub().ActiveSuperShield(kExecute);
}

void SatellitePart::InitSatelliteTeam() {
  const CharacterInfo* info = Catalogue().GetSatellite(m_ID);
  // Without satellite data the loop doesn't run, and the ultimate goes on with no satellites.
  for (int k = 0; info && k < m_Formation->Count(); ++k) {
    Object* object = SpriteManager::SpawnPool("Satellite_" + std::to_string(m_ID));
    Satellite* satellite = object ? object->Get<Satellite>() : nullptr;
    if (!satellite) return Log::Once("There is no satellite for the ship " + std::to_string(m_ID));
    object->SetLocalScale(1);
    object->SetPosition(m_Owner->Position() - Vec2::Up());
    // Arm is given the owner, and StartUltimate needs the satellite's owner at once for its
    // position. Face comes last, because StartUltimate turns the satellite back to its target.
    SubPart::Arm(*satellite, *info, m_Level, m_Owner.Get());
    satellite->StartUltimate(m_Formation->Place(k));
    if (m_Formation->facing != Formation::AT_TARGET) satellite->Face(m_Formation->Direction(k));
    m_Satellites.emplace_back(satellite);
  }
}

void SatellitePart::ClearSatellite() {
  constexpr double kFar = 50;
  // The exchange empties the list before the satellites are thrown, so none is handled twice.
  // Those already gone are skipped. With the ship at (0, -3), one to its right flies towards (50,
  // -3), unless it is of the kind thrown straight up.
  for (const Ref<Satellite>& satellite : std::exchange(m_Satellites, {}))
    if (satellite) satellite->StartThrowingAway(m_Owner->Position() + satellite->GetThrowingDirection() * kFar);
}

// Takes the satellites away at once, without the flight in which they would strike enemies.
void SatellitePart::ReleaseSatellite() {
  for (const Ref<Satellite>& satellite : std::exchange(m_Satellites, {}))
    if (satellite) satellite->Deactive();
}
