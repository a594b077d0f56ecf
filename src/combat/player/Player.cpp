/*
 * Puts a ship together for battle and passes input and commands on to it. Init gathers the
 * machines, skills, cards and powers into one FighterParts, in which demo and trial machines take
 * the place of owned ones, and hands it to the ship. Then it sets up weapon, shield, sub ship and
 * devices, and after them health, buffs and pre-boosters. From then on each frame only turns
 * touches into control, as long as the level is running.
 */
#include "combat/player/Player.h"

#include "combat/player/Fighter.h"
#include "combat/player/Hud.h"
#include "combat/player/SubPart.h"
#include "data/BuffInfo.h"
#include "data/GameData.h"
#include "data/LevelRecords.h"
#include "engine/Input.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/MachinePart.h"
#include "profile/PlayerProfile.h"
#include "shop/PackRecords.h"
#include "ui/play/PanelIngame.h"

REGISTER(Player)

namespace {

// A machine that flies, with the list of the ship that it stands in.
struct Machine {
  // The list is held by reference, so a Machine must not outlive the FighterParts that it points
  // into.
  int id;
  PartType type;
  PartList& owned;
  // Stays at 1 in a trial, where neither the profile nor LendTrialMachine sets it.
  int level = 1;
};

// Takes the place of the player's own.
template <class T>
void Lend(std::vector<std::shared_ptr<T>>& owned, const std::shared_ptr<T>& lent) {
  // The lists may hold null entries, so each is tested before its id is read. A match has only its
  // pointer replaced: the player's own machine or skill object isn't altered. Without a match the
  // lent one is added at the end.
  const auto own = std::ranges::find_if(owned, [&lent](const auto& one) { return one && one->id == lent->id; });
  if (own == owned.end())
    owned.push_back(lent);
  else
    *own = lent;
}

// The demo flies strong machines whatever the player owns.
void LendDemoMachine(Machine& machine, std::vector<std::shared_ptr<Skill>>& skills) {
  constexpr int kLevel = 80, kRank = 3, kSkillLevel = 5;
  // Set before the catalogue is asked, so the level holds even if it has no such part.
  machine.level = kLevel;
  const auto part = Catalogue().GetFreshMachinePart(machine.id, machine.type);
  if (!part) return;
  part->InitDemo(machine.id, kLevel, kLevel, kRank);
  Lend(machine.owned, part);
  // A part without a first skill is still lent; only the skill is left out.
  const SkillInfo* info = part->GetSkillInfoConfig_1();
  if (!info) return;
  const auto skill = std::make_shared<Skill>();
  skill->id = info->id;
  skill->level = kSkillLevel;
  skill->InitSkillInfo();
  skill->UpdateValue();
  Lend(skills, skill);
}

void LendTrialMachine(Machine& machine) {
  const auto part = Catalogue().GetFreshMachinePart(machine.id, machine.type);
  if (!part) return;
  part->Init();
  Lend(machine.owned, part);
}

// NONE matches none of the three machines that Init prepares, so with any other trial type nothing
// is lent.
PartType TrialOf(TRIAL_TYPE type) {
  switch (type) {
    case TRIAL_TYPE::MAIN_SHIP: return PartType::MAIN;
    case TRIAL_TYPE::SUB_SHIP: return PartType::SUB;
    case TRIAL_TYPE::CORE_POWER: return PartType::COREPOWER;
    default: return PartType::NONE;
  }
}

// The demo comes first and wins over a trial. In a trial only the machine of the tested type is
// lent; the other two are left as the profile has them, but at level 1.
void MakeReady(Machine& machine, TRIAL_TYPE trialType, std::vector<std::shared_ptr<Skill>>& skills) {
  if (Mode().isDemo)
    LendDemoMachine(machine, skills);
  else if (!Mode().isTrial)
    machine.level = Profile().GetPartLevelByID(machine.id, machine.type);
  else if (machine.type == TrialOf(trialType))
    LendTrialMachine(machine);
}

// Joins the powers of all worn devices into one list, in the order of the devices. Empty slots are
// skipped.
std::vector<AbilityPower> EquippedPowers(const PlayerProfile& profile) {
  std::vector<AbilityPower> powers;
  for (const auto& device : profile.GetAllEquippedDeviceItems())
    if (device) powers.insert(powers.end(), device->abilityPowers.begin(), device->abilityPowers.end());
  return powers;
}

// Runs near the end of Init, since both boosters act on a ship that has its parts already. If the
// catalogue lacks the health package, the buff is still added, with the value 0.
void UsePreBoosters(Fighter& ship) {
  if (Hub().IsUsingPreBooster(PreBoosterType::MAX_HP)) {
    const auto buff = std::make_shared<BuffInfo>();
    const PreBoosterPackageInfo* booster = Catalogue().GetPreBoosterPackagedInfo(PreBoosterType::MAX_HP);
    buff->Init(BuffTypeID::HP, booster ? booster->value : 0, true);
    ship.AddBuff(buff);
  }
  if (Hub().IsUsingPreBooster(PreBoosterType::B_BOOSTER)) ship.SetBooster(3);
}

}

// The hub learns of the player at creation and starts the game only on the first frame, so that
// the player is known to it by then.
void Player::Created() { Hub().RegisterPlayer(this); }
void Player::FirstFrame() { Hub().StartGame(); }
void Player::EachFrame() { OnInput(); }

void Player::Init(int mainID, int powerCoreID, int subID, TRIAL_TYPE trialType) {
  ::Fighter& ship = *m_Fighter;
  const PlayerProfile& profile = Profile();
  ship.RegisterInScene();
  const CharacterInfo* info = Catalogue().GetFighterInfo(mainID);
  ship.InitCharacterInfo(info);

  FighterParts parts{info, profile.GetMainShips(), profile.GetSubShips(), profile.GetCorePowers(), profile.m_Skills};
  Machine main{mainID, PartType::MAIN, parts.mains}, sub{subID, PartType::SUB, parts.subs},
      core{powerCoreID, PartType::COREPOWER, parts.cores};
  // Has to come before the levels are read below, because this is where they are found. It also
  // changes the lists inside parts, which the ship is about to receive.
  for (Machine* machine : {&main, &sub, &core}) MakeReady(*machine, trialType, parts.skills);
  parts.ids = {mainID, subID, powerCoreID};
  parts.levels = {main.level, sub.level, core.level};
  parts.cards = profile.m_Cards;
  parts.abilityPowers = EquippedPowers(profile);
  // After this move the lists behind main, sub and core may be empty. The code below uses only
  // their id, type and level.
  ship.InitData(std::move(parts));
  ship.SetControlMode(profile.m_SelectedControlMode);

  ship.InitWeaponPart(ship.GetWeaponRows(), main.level);
  // A machine that the profile doesn't have counts as rank 1.
  const auto rankOf = [&profile](const Machine& machine) {
    const auto part = profile.GetMachinePartById(machine.id, machine.type);
    return part ? part->rank : 1;
  };
  ship.InitShieldPart(core.id, core.level, rankOf(core), profile.GetPartValue1(core.id, core.type),
                      profile.GetPartValue2(core.id, core.type));
  ship.InitSubPart(sub.id, sub.level, rankOf(sub), profile.GetPartValue1(sub.id, sub.type),
                   profile.GetPartValue2(sub.id, sub.type));
  ship.InitDeviceItems(profile.GetAllEquippedDeviceItems());
  ship.InitFighterPower();
  ship.InitAbilityPowers();
  ship.ShareDamageWithWingmen();
  ship.UpdateWeaponBulletInfo();
  // Fills health to the maximum that stands at this point, with parts, devices and powers in
  // place. The health pre-booster comes later, as a buff of its own.
  ship.SetHp(ship.GetMaxHP());
  ship.FollowCamera(true);
  ship.ReExecuteAllBuff();
  UsePreBoosters(ship);
  Hud<&PanelIngame::ChangeBoosterMode>(1);
  ship.InitMagnetRange(ship.GetTotalCardValueByID(1));
  Hud<&PanelIngame::SetupMaxBooster>(ship.GetMaxNormalBooster());
}

// Nothing is read once the level is won or lost, or during a pause. Taking control also needs a
// touch off the on-screen controls and a game that isn't about to be lost. Letting go has neither
// condition, so a finger that was down when the game came close to a loss can still release the
// ship.
void Player::OnInput() {
  const GameManager& hub = Hub();
  if (hub.IsWon() || hub.IsLoss() || hub.IsPauseGame()) return;
  if (Input::HasTouchBegun() && !hub.IsPreLoseGame() && !Input::IsTouchOnControl()) m_Fighter->SetActiveControll(true);
  if (Input::HasTouchEnded()) m_Fighter->SetActiveControll(false);
}

void Player::Explode() { m_Fighter->Disappear(); }
void Player::Revive() { m_Fighter->Revive(); }
void Player::ActiveSkill() { m_Fighter->ActiveCorePower(true, true); }
double Player::GetMaxSuperTime() const { return m_Fighter->GetMaxSuperTime(); }
double Player::GetCurrentSuperTime() const { return m_Fighter->GetSuperTime(); }
