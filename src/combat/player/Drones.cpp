/*
 * Gives each drone its own behaviour on top of Pet, and its gun a pattern. The drones override
 * single steps of the base, such as finding a target, chasing, pausing or roaming, and mostly call
 * the base first. PetShoot fires the shared burst: it takes a bullet, dresses it by the Look of
 * the pattern, lets Prepare add to it and sends it off.
 */
#include "combat/player/Drones.h"

#include "combat/entities/AIController.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/player/Fighter.h"
#include "combat/player/IngameItem.h"
#include "combat/weapons/Areas.h"
#include "core/EventManager.h"
#include "data/BuffInfo.h"
#include "data/BulletInfo.h"
#include "data/PartType.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"

REGISTER(Pet1)
REGISTER(Pet2)
REGISTER(Pet3)
REGISTER(Pet4)
REGISTER(Pet5)
REGISTER(Pet_Timbershaw)
REGISTER(WeaponPet4)
REGISTER(WeaponPet5)
REGISTER(PetShoot)
REGISTER(Pet1Shoot)
REGISTER(Pet2Shoot)
REGISTER(Pet3Shoot)
REGISTER(Pet4Shoot)
REGISTER(Pet5Shoot)
REGISTER(Pet6ShootTimbershaw)

void Pet3::OnPetChasing() {
  Pet::OnPetChasing();
  // Without prey, or on its way out, the gun turns back to 0.
  if (_Gun) _Gun->SetLocalAngle(m_Prey && !isLeaving ? (m_Prey->Position() - _Gun->Position()).Angle() : 0);
}

Vec2 Pet3::PlaceToAttack(const IngameObject& target) {
  return Pet::PlaceToAttack(target) + Vec2{RandomFloat(-1, 1), 0};
}

void Pet3::OnPausing() {
  const int level = DroneLevel();
  // Level 1 gives 10, level 2 gives 32.5 and level 5 gives 100. From level 6 on the chance is
  // above any roll, so each pause makes a clearer.
  const double chance = ((level - 1) * 1.25 + level) * 10;
  if (RandomInt(0, 101) > chance) return;
  if (Object* clearer = Clearer.Make()) clearer->SetPosition(Position());
}

void Pet4::Enabled() {
  Pet::Enabled();
  EventManager::TriggerEvent("ActivePet4Guard");
}

void Pet4::Disabled() { EventManager::TriggerEvent("DeactivePet4Guard"); }

// Items take the place of enemies as the prey.
IngameObject* Pet4::FindTarget() { return IngameEntityManager::Instance()->GetNearestItem(GetObject()); }

void Pet4::OnPetChasing() {
  Pet::OnPetChasing();
  if (!lineRenderer) return;
  lineRenderer->SetActive(!isLeaving);
  if (!isLeaving) lineRenderer->Setup(Position(), PlayerPosition());
}

void Pet_Timbershaw::OnRoaming() {
  // Flipped before use, so the first turn goes to 90, the next to -90.
  rotateRight = !rotateRight;
  if (Main) TurnTo(Main.Get(), rotateRight ? 90 : -90, 1).With(Ease::BACK);
}

void WeaponPet4::OnInit() {
  // The callback divides by the number of muzzles, so an empty list must not get that far.
  if (!m_ShootPattern || m_SubPoses.empty()) return;
  m_ShootPattern->AddShotDoneCallback([this] {
    // Moves on after a shot is done, not before: the first one leaves from the m_GunPos that was
    // already set.
    m_GunPosID = (m_GunPosID + 1) % m_SubPoses.size();
    m_GunPos = m_SubPoses[m_GunPosID];
  });
}

void PetShoot::ConfigBullet(Bullet& bullet) {
  m_BulletInfo->SetDivideDamage(100);
  ShootPattern::ConfigBullet(bullet);
  bullet.SetSortingOrder("PlayerBullet");
  bullet.SetCannotBeDestroy(m_Look.isUnbreakable);
  bullet.SetRotate(m_Look.isSpinning);
  // A life of 0 sets no limit here.
  if (m_Look.life > 0) bullet.SetMaxLifeTime2(m_Look.life);
}

void PetShoot::Shoot() {
  // The picture follows the level of the SUB part, not that of the drone: levels 1 to 10 use 1,
  // level 25 uses 3, and 51 and above use 6.
  const int variant = std::min((MyMachines().GetCurrentPartLevel(PartType::SUB) - 1) / 10, 5) + 1;
  m_BulletSpriteName = m_BulletInfo->bulletSpriteName.Text() + "." + std::to_string(variant);
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate, .isStartTold = false}, [this](int) {
    // Read anew for each bullet, so a burst follows the drone as it moves.
    const Vec2 gun = GetGunPos();
    Bullet* bullet = emit(gun);
    if (!bullet) return false;
    bullet->SetSprite(m_BulletSpriteName);
    bullet->SetSize(m_Look.size);
    Prepare(*bullet);
    bullet->FireTowardTarget(Dir ? Dir->Position() : gun + GetFireDirection());
    return true;
  }));
}

void Pet2Shoot::Prepare(Bullet& ball) {
  // The ball may end after its pattern is gone, so the callback holds a Ref and checks it rather
  // than using a bare this.
  ball.SetExecuteCallback([pattern = Ref<Pet2Shoot>(this)](Object* place) {
    if (pattern) pattern->LeaveField(place->Position());
  });
}

void Pet2Shoot::LeaveField(Vec2 place) {
  Bullet* field = Bullet::Take("BulletPet_2", place);
  if (!field) return;
  const int level = MyMachines().GetPartLevelByID(2, PartType::DRONE);
  field->InitBullet(0, 0, 0, 0, 0, 0, BulletType::STRAIGHT, ::IngameType::ENEMY, "", 0, 0, 0);
  // A drone at level 10 leaves its field for 3 seconds.
  field->SetMaxLifeTime2(level * 0.3);
  field->SetScaling(false);
  field->SetSize(0.75);
  field->SetColliderSize2(1.75);
  field->SetCannotBeDestroy(true);
  field->UpdateImageAndAlpha("magic", 1);
  const auto hold = std::make_shared<BuffInfo>();
  hold->Init(BuffTypeID::SPEED, 100, 0, false, true);
  // The field owns the buff, not the drone or the ball that left it.
  hold->SetOwner(field);
  hold->SetOwnerID(field->ID());
  field->ApplyEffect(hold);
  field->FollowCamera(true);
}
