/*
 * Shows the endless mission's level, kill count and gold reward, and pays that reward out. OnClaim
 * checks the count again, lets the profile make the claim, adds the gold, saves, and then runs
 * LoadMission so that the row shows what the profile holds by then.
 */
#include "quests/EndlessModeMissionManager.h"

#include "core/Format.h"
#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(EndlessModeMissionManager)

void EndlessModeMissionManager::LoadMission() {
  if (!GameManager::Instance()) return; // a gallery of screens has no game
  const PlayerProfile& profile = Profile();
  const int level = profile.GetEndlessLevel(), killed = profile.GetCurrentEndlessProgress(),
            target = profile.GetCurrentEndlessTarget();
  m_TextMission->Set(GameText(49) + " " + std::to_string(level));
  // The cast keeps the division from being cut to a whole number: 30 of 40 kills fill the bar to
  // 0.75, not 0.
  Show(Format("{0} {1} {2}", GameText(161), target, GameText(162)), double(killed) / target,
       Format("{0}/{1}", killed, target), killed >= target);
  m_Reward->Setup({Item::GOLD, GameData::GetEndlessMissionReward(level)});
}

void EndlessModeMissionManager::OnClaim() {
  PlayerProfile& profile = Profile();
  if (profile.GetCurrentEndlessProgress() < profile.GetCurrentEndlessTarget()) return;
  const std::shared_ptr<ItemPackage> reward = profile.ClaimEndlessMissionReward();
  ProfileManager::Instance()->AddGold(reward->amount, CURRENCY_CHANNEL::ENDLESS_MISSION, true);
  profile.SaveDataToLocal(false);
  FlyReward(*reward, m_Reward->Position());
  LoadMission();
  Start(FillProgress());
}
