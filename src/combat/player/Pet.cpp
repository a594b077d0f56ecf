/*
 * Runs the drone that helps the ship for a limited time. Enabled arms it and starts two routines
 * side by side: one counts down to the departure, the other picks places to roam. They steer
 * OnPetChasing only through isLeaving and currentRandomPos, with prey going before roaming and
 * leaving before both. The buffs it lends the ship are kept in m_Buffs, so that Deactive can take
 * back the same ones.
 */
#include "combat/player/Pet.h"

#include "combat/entities/AIController.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/player/Fighter.h"
#include "combat/player/PetStates.h"
#include "combat/player/SubPart.h"
#include "combat/weapons/MainPart.h"
#include "core/SoundManager.h"
#include "data/BuffInfo.h"
#include "data/CharacterInfo.h"
#include "data/GameData.h"
#include "data/PartType.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"

REGISTER(Pet)

namespace {

constexpr double kStay = 15, kLeave = 1; // seconds

bool IsWellInView(Vec2 place) {
  // The margins are in parts of the view, wider at top and bottom than at the sides.
  const Vec2 view = Camera::ToView(place);
  return view.x > 0.01 && view.x < 0.99 && view.y > 0.05 && view.y < 0.95;
}

}

Pet::Pet(const DroneRow& row) : m_Row(row) { SetIngameType(::IngameType::PET); }

int Pet::DroneLevel() const { return MyMachines().GetPartLevelByID(m_Row.id, PartType::DRONE); }

void Pet::Enabled() {
  const CharacterInfo* info = Catalogue().GetPetInfoByID(m_Row.id);
  // Without its data the drone starts no routine, so it neither moves into its chasing state nor
  // times out here.
  if (!info) return Log::Once("There is no drone " + std::to_string(m_Row.id));
  SubPart::Arm(*this, *info, DroneLevel(), nullptr);
  isLeaving = false;
  // Gives the drone somewhere to fly until Roam has picked its first place.
  currentRandomPos = PlayerPosition();
  m_StateMachine.ChangeState(PetChasingState::Instance());
  Start(OnDeactive());
  Start(Roam());
}

void Pet::OnStartHover() {
  m_HoverMinOffsetCameraY = -8;
  m_HoverMaxOffsetCameraY = 0;
  SubFighter::OnStartHover();
}

void Pet::OnPetStartFollowing() {
  m_PetChasingTarget = {RandomFloat(-5, 5), Camera::Position().y + RandomFloat(-1, 1)};
}

void Pet::OnPetFollowingCamera() { StepTowards(m_PetChasingTarget); }

void Pet::ActivePower() {
  Fighter* ship = Ship();
  if (!ship || !m_CharacterInfo) return;
  // A base of 10 with 2 for each level gives 20 at level 5; all three buffs get the same bonus.
  const int bonus = m_CharacterInfo->value2 + m_CharacterInfo->increaseValue2 * m_Level;
  for (const BuffTypeID type : {BuffTypeID::ATTACK_SPEED, BuffTypeID::BULLET_SPEED, BuffTypeID::DAMAGE}) {
    const auto buff = std::make_shared<BuffInfo>();
    buff->Init(type, float(bonus), true);
    buff->SetOwnerID(ID());
    ship->AddBuff(buff);
    m_Buffs.push_back(buff);
  }
}

void Pet::ClearBuff() {
  // Emptied first, so a second call finds nothing to remove, and the list is forgotten even if the
  // ship is gone.
  const auto buffs = std::exchange(m_Buffs, {});
  Fighter* ship = Ship();
  if (!ship || buffs.empty()) return;
  for (const auto& buff : buffs) ship->RemoveBuff(buff);
  ship->ReExecuteAllBuff();
}

void Pet::Deactive() {
  ClearBuff();
  if (Fighter* ship = Ship()) ship->LoseDrone();
  SubFighter::Deactive();
}

Routine Pet::OnDeactive() {
  co_await Seconds(kStay);
  // From here OnPetChasing only flies up, at 20 units a second, until Deactive follows.
  isLeaving = true;
  SoundManager::OnDroneDisapprear();
  co_await Seconds(kLeave);
  Deactive();
}

// From place to place near the ship, until the ship has left through the top of the screen.
Routine Pet::Roam() {
  constexpr double kLook = 0.25, kFly = 1, kGone = 1.1;
  while (Camera::ToView(PlayerPosition()).y <= kGone) {
    co_await Seconds(kLook);
    const Vec2 place = PlayerPosition() + Vec2{RandomFloat(-randomX, randomX), RandomFloat(0, randomY)};
    // A place too near the edge is dropped and another tried after the next short wait.
    if (!IsWellInView(place)) continue;
    currentRandomPos = place;
    // Gives OnPetChasing time to bring the drone there before it pauses.
    co_await Seconds(kFly);
    OnRoaming();
    OnPausing();
    co_await Seconds(RandomFloat(minWaitTime, maxWaitTime));
  }
  currentRandomPos = PlayerPosition();
}

void Pet::OnPetChasing() {
  constexpr double kLeavingSpeed = 20;
  IsFollowCamera = true;
  if (isLeaving) return GetObject()->Translate(Vec2::Up() * (kLeavingSpeed * Time::Delta));
  m_Prey = FindTarget();
  if (m_Prey)
    FlyTo(PlaceToAttack(*m_Prey), m_Row.attackPace);
  else
    FlyTo(currentRandomPos, m_Row.roamPace);
}

void Pet::FlyTo(Vec2 place, double pace) {
  // Covers a part of the remaining way, so the drone slows as it nears. A pace of 5 and a frame of
  // 0.02 seconds give a tenth; the clamp stops a long frame from overshooting.
  SetPosition(Vec2::Lerp(Position(), place, std::clamp(pace * Time::Delta, 0.0, 1.0)));
}

IngameObject* Pet::FindTarget() {
  return IngameEntityManager::Instance()->GetNearestEnemyInside(GetObject(), m_Row.minX, m_Row.maxX, m_Row.minY,
                                                                m_Row.maxY);
}

// Below the target, but never half out of the view.
Vec2 Pet::PlaceToAttack(const IngameObject& target) {
  constexpr double kEdge = 1.2;
  const Vec2 place = target.Position();
  // With the camera at 0 and a view 20 high, the drone stays at -8.8 or above.
  return {place.x, std::max(place.y - m_Row.below, Camera::Position().y - Camera::Size().y / 2 + kEdge)};
}
