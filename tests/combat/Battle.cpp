/*
 * Puts a chosen ship into a fresh campaign level. It waits for the level a new player begins in,
 * writes machines, skills and choices into the profile, then loads the same scene again, so that
 * the level starts with them.
 */
#include "combat/Battle.h"

#include "combat/player/Player.h"
#include "data/GameData.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "ui/base/UIID.h"

Battle::Battle(const Ship& machines, const std::function<void(PlayerProfile&)>& prepare) {
  WaitForScene("Level_Scene"); // where a new player begins
  GameManager& hub = Hub();
  PlayerProfile& profile = Profile();
  const auto own = [&](int id, PartType type) {
    profile.UnlockMachine(id, type);
    const auto part = profile.GetMachinePartById(id, type);
    part->level = machines.level;
    part->rank = machines.rank;
    // Skill 0, or a machine without such a skill, adds none.
    const SkillInfo* info = machines.skill > 0 ? part->GetSkillInfoConfig_1() : nullptr;
    if (!info) return;
    const auto skill = std::make_shared<Skill>(Skill{info->id, machines.skill});
    skill->InitSkillInfo();
    skill->UpdateValue();
    profile.m_Skills.push_back(skill);
  };
  own(machines.main, PartType::MAIN);
  own(machines.sub, PartType::SUB);
  own(machines.core, PartType::COREPOWER);
  profile.SetMainPart(machines.main, true);
  profile.SetSubPart(machines.sub, true);
  profile.SetShieldPart(machines.core, true);
  // Comes after the machines are set, so a test can overrule them, and before the level loads.
  if (prepare) prepare(profile);
  hub.m_IsTurnOnTutorial = false;
  profile.SetPlayMode(PlayMode::PM_CAMPAIGN);
  // The scene's name is the same before and after, so only the callback can tell that the new one
  // is there.
  bool hasArrived = false;
  hub.ChangeScene("Level_Scene", [&hasArrived] { hasArrived = true; });
  WaitFor([&] { return hasArrived && !IsOpen(UIID::LOADING) && !hub.IsPauseGame(); });
  hub.Level().isImmortal = false; // as in the first level
}

Fighter& Battle::GetShip() { return *Hub().GetPlayer()->Fighter(); }
