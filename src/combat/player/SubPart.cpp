/*
 * Replaces a ship's pair of wingmen whenever the sub machine is set or changed. Both entry points
 * run the base class first, because the rebuild works from the part's current id, level, rank and
 * owner. Each wingman is then made from a prefab, placed, armed, dressed and told to follow its
 * spot. Arm is static and also serves escorts that have no ship, which is what a null ship means
 * throughout it.
 */
#include "combat/player/SubPart.h"

#include "combat/entities/Character.h"
#include "combat/entities/CharacterStates.h"
#include "combat/weapons/MainPart.h"
#include "core/SpriteManager.h"
#include "core/ToInt.h"
#include "data/GameData.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerMachines.h"
#include "ui/base/TutorialManager.h"

REGISTER(SubPart)

namespace {

Vec2 PlaceOf(int side) { return {side * 1.5, -0.5}; } // beside the ship

}

void SubPart::init(int id, int level, int rank, double value1, double value2, Character* owner, bool isFixedPosition) {
  // Set first, so that the base init already runs with the right type.
  m_PartType = ::PartType::SUB;
  CharacterPart::init(id, level, rank, value1, value2, owner, isFixedPosition);
  UpdateSubFighter();
}

void SubPart::ChangePart(int id, int level, int rank, double value1, double value2) {
  CharacterPart::ChangePart(id, level, rank, value1, value2);
  UpdateSubFighter();
}

void SubPart::UpdateSubFighter() {
  for (const Ref<Character>& wingman : m_SubFighters) {
    if (!wingman) continue;
    wingman->Reset();
    wingman->GetObject()->Destroy();
  }
  m_SubFighters.clear();
  const int bonus = GetDamageBonus();
  for (const int side : {-1, 1})
    if (Character* wingman = Spawn(side, bonus)) m_SubFighters.emplace_back(wingman);
  // Cleared only after both are spawned, since Spawn reads it to place the first pair.
  IsStart = false;
  HoldForTutorial();
}

// Rank and experience of the sub machine, in percent.
int SubPart::GetDamageBonus() const {
  // The values of all ranks reached add up: a machine of rank SS gets those of A, S and SS. A
  // missing experience row adds nothing.
  const GameData& data = Catalogue();
  int bonus = 0;
  for (const int rank : {level_rank_A, level_rank_S, level_rank_SS, level_rank_SSS, level_rank_L})
    if (rank <= m_Rank) bonus += data.GetRankChangedValue(rank);
  const ExpInfo* exp = data.GetExpInfoByExp(MyMachines().GetPartEXPs(m_ID, ::PartType::SUB));
  return bonus + (exp ? ToInt(exp->m_LevelDamage) : 0);
}

// Returns null when the row, the prefab's object or its Character is missing. The caller skips a
// null, so the list can hold fewer than two wingmen.
Character* SubPart::Spawn(int side, int bonus) {
  const CharacterInfo* info = m_PartInfo ? Catalogue().GetSubFighter(m_PartInfo->subFighterID) : nullptr;
  Object* object = info ? SpriteManager::GetPrefabByName("SubFighter_" + std::to_string(m_ID)).Make() : nullptr;
  Character* wingman = object ? object->Get<Character>() : nullptr;
  if (!wingman) {
    Log::Once("There is no wingman for the sub machine " + std::to_string(m_ID));
    // The object may exist without a Character and would otherwise stay in the scene.
    if (object) object->Destroy();
    return nullptr;
  }
  object->SetName(side < 0 ? "Sub 0" : "Sub 1");
  // The first left wingman starts at its place, 1.5 left of the ship and 0.5 below; a later one
  // starts 1 below the ship and flies there.
  object->SetPosition(m_Owner->Position() + (IsStart ? PlaceOf(side) : Vec2{0, -1}));
  wingman->SetSide(side);
  Arm(*wingman, *info, m_Level, m_Owner.Get(), bonus);
  Dress(*wingman);
  wingman->FollowTarget(m_Owner->GetObject(), PlaceOf(side));
  return wingman;
}

void SubPart::Arm(Character& escort, const CharacterInfo& info, int level, Character* ship, int bonus) {
  const GameData& data = Catalogue();
  escort.RegisterInScene();
  escort.InitCharacterInfo(&info);
  escort.IsSub = ship;
  escort.m_Owner = ship;
  escort.SetEnemyType(ship ? ship->GetEnemyType() : ::IngameType::ENEMY);
  Character::PartInfos rows;
  // Guns of escorts are looked up among the main parts, although the mount itself is a sub part.
  for (const int weapon : info.weapons) rows.push_back(data.GetPartInfo(weapon, ::PartType::MAIN));
  escort.InitWeaponPart(rows, level);
  const PowerInfo* power = data.GetPowerInfo(level);
  // Without a row for the level the damage is 0; otherwise the ship's presence chooses between the
  // two columns.
  const int damage = !power ? 0 : ship ? power->subDamage : power->petDamage;
  escort.InitSpecification(ship ? BigNumber(100) : info.hp, damage, info.speed, info.maxSpeed, info.acceleration,
                           level);
  // Both are percentages and simply add: 20 from the ship and 15 of its own make 35.
  if (ship) escort.AddIncreaseDamage(ToInt(ship->GetIncreaseSubShipDamage()) + bonus);
  // Comes last, so that the guns' bullets follow the damage and bonus set above.
  escort.UpdateWeaponBulletInfo();
}

void SubPart::Dress(Character& wingman) const {
  PartSprite* image = wingman.GetImageController();
  if (!image) return;
  image->SetSpineSkin(GameData::GetSpineNameByRank(m_Rank));
  // Only the image is scaled, so the wingman's own position and guns are not mirrored by this.
  image->SetLocalScale({double(wingman.Side()), 1}); // the left one is mirrored
  if (m_Rank >= level_rank_SS) Template("SSSubShipEffect").Make(image->GetObject());
}

// They wait below the view until the lesson about them calls them in.
void SubPart::HoldForTutorial() {
  if (!Hub().m_IsTurnOnTutorial || Mode().isDemo || Tutorials().IsShownTinyShipHelper()) return;
  // The list has just been filled with wingmen that exist, so no test for null is needed. They
  // hold fire until Msg_MoveIn releases them.
  for (const Ref<Character>& wingman : m_SubFighters) {
    wingman->SetPosition({wingman->Side() * 10.0, -10});
    wingman->GetFSM().ChangeState(CharacterWaitState::Instance());
    wingman->IsHoldingFire = true;
  }
}

void SubPart::ActiveFighter(bool isActive) {
  for (const Ref<Character>& wingman : m_SubFighters)
    if (wingman) wingman->SetActive(isActive);
}
