/*
 * Lives the days between a career's flights: claims finished quests and timed rewards, takes the
 * daily gift, spins the wheel and goes shopping. Play adds a flight's seconds to the day and
 * collects what it earned; Sleep closes the day, moves the clock and then takes what the new day
 * gives. What is claimed here is paid out through ProcessItemPack. Keep and TakeKept copy the save
 * directory to and from build/career, and the day's number is kept in the settings, from which the
 * constructor sets the clock again.
 */
#include "Calendar.h"

#include <filesystem>

#include "Shopping.h"
#include "core/ChanceTable.h"
#include "data/DeviceItem.h"
#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "data/SkillInfo.h"
#include "engine/Files.h"
#include "game/Campaign.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/DateTimeManager.h"
#include "profile/MachinePart.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "quests/AchievementManager.h"
#include "quests/DailyQuestManager.h"
#include "quests/MainQuestManager.h"
#include "quests/RookieQuestManager.h"
#include "shop/PackRecords.h"
#include "shop/TradingRows.h"

namespace {

namespace fs = std::filesystem;

constexpr const char* kSavedDay = "career_day";

ProfileManager& Service() { return *ProfileManager::Instance(); }

void Give(const ItemPackage& package, PACK_SOURCE source) { Service().ProcessItemPack(package, source, true); }

void CollectRookieQuests() {
  RookieQuestManager& quests = *Service().RookieQuestManager();
  // Walks a copy of the list, so that a claim may change the manager's own without breaking the
  // loop.
  for (const auto& quest : std::vector(quests.GetRookieQuests())) {
    if (quest->GetStatus() != 1) continue;
    quest->Claim();
    Give(*quest->rewards, PACK_SOURCE::ROOKIE_MISSION);
  }
  if (!Profile().IsInRookieQuest() || quests.GetRookieQuestProgress() != 1) return;
  for (const auto& reward : Catalogue().GetRookieMissionReward()) Give(*reward, PACK_SOURCE::ROOKIE_MISSION);
  Profile().ClaimAllRookieQuest();
}

void CollectQuests() {
  CollectRookieQuests();
  for (const auto& quest : std::vector(Service().DailyQuestManager()->GetDailyQuests())) {
    if (quest->GetStatus() != 1) continue;
    Give({quest->rewards->item, quest->GetRewardAmount()}, PACK_SOURCE::DAILY_MISSION);
    Service().DailyQuestManager()->ClaimDailyQuest(*quest);
  }
  for (const auto& quest : std::vector(Profile().GetMainQuests())) {
    if (!quest->IsCompleted()) continue;
    quest->Claim();
    Give({quest->rewards->item, quest->GetRewardAmount()}, PACK_SOURCE::MAIN_QUEST);
    Service().MainQuestManager()->ClaimMainQuest(quest);
  }
  for (const auto& goal : Service().AchievementManager()->GetAchievements())
    while (goal->IsGoodToClaim()) {
      // Read before Claim, which may move the goal on to its next reward; the loop asks again
      // until nothing is left to claim.
      const ItemPackage reward(goal->rewardType, goal->reward);
      goal->Claim();
      Give(reward, PACK_SOURCE::MAIN_QUEST);
    }
}

void CollectForTime() {
  const auto& goals = Catalogue().GetOnlinePackages();
  // Ids count from 1 and the list from 0, so id 1 is goals[0].
  for (int id = 1; id <= int(goals.size()); ++id) {
    const OnlinePackage& goal = *goals[size_t(id - 1)];
    if (Profile().IsClaimedOnlineRewards(id) || Profile().GetCurrentOnlineTime() < goal.requiredTime) continue;
    Profile().ClaimOnlineReward(id);
    Give(*goal.item, PACK_SOURCE::ONLINE);
  }
}

// With what is free: the day's spin, and the tickets.
void SpinWheel() {
  PlayerProfile& profile = Profile();
  const auto& prizes = Catalogue().GetSpinePackages();
  ChanceTable<int> table;
  // Entry 0 stays out of the draw. The number drawn is the index into prizes itself, so it needs
  // no shift.
  for (size_t i = 1; i < prizes.size(); ++i) table.AddItem(int(i), int(prizes[i]->chance));
  while (profile.IsGoodToFreeSpin() || profile.GetRemainingSpinTime() > 0) {
    // The free spin goes before the tickets. Each round must use up one of the two, or the loop
    // would not end.
    profile.IsGoodToFreeSpin() ? profile.ConsumeFreeSpin() : profile.ConsumeRemainingSpin(1);
    Service().NotifOutsideQuest(MissionTargetID::SPIN, "1");
    const SpinPackage& prize = *prizes[size_t(table.GetRandomItem())];
    Give(WithMachine({prize.item->item, prize.GetAmount(profile.GetSpinedLevel())}), PACK_SOURCE::SPIN);
  }
}

fs::path Kept(int level) { return "build/career/" + std::to_string(level); }

void TakeGift() {
  const auto& gifts = Catalogue().GetDailyGift();
  // The gift is looked up before the claim is recorded, since the index may move with it.
  Give(*gifts.at(size_t(Profile().GetDailyGiftIndex()))->items.at(0), PACK_SOURCE::DAILY_GIFT);
  Profile().OnClaimDailyGift(Clock::Local());
  Profile().IncreaseLoyaltyPoint();
}

}

// Needs a loaded profile, for Possessions reads it, and a clock that has not been moved yet: a
// saved day 5 puts it four days ahead of its present time.
Calendar::Calendar() : m_Day(Settings::GetInt(kSavedDay, 1)), m_Had(Possessions()) {
  if (m_Day > 1) Clock::Set(Clock::Utc().AddDays(m_Day - 1));
}

void Calendar::Keep(Campaign& game, int level) {
  // Profile and settings are written out before the directory is copied, or the copy would lag
  // behind the game. An older copy of the level is removed first, so that none of its files stay
  // among the new ones.
  Profile().SaveDataToLocal(false);
  game.Steps(2);
  Settings::Save();
  fs::remove_all(Kept(level));
  fs::create_directories(Kept(level).parent_path());
  fs::copy(Files::Saves(), Kept(level), fs::copy_options::recursive);
}

bool Calendar::TakeKept(int level) {
  // Level 1 starts afresh even where a copy of it exists. On false the present saves are
  // untouched.
  if (level == 1 || !fs::exists(Kept(level))) return false;
  fs::remove_all(Files::Saves());
  fs::copy(Kept(level), Files::Saves(), fs::copy_options::recursive);
  return true;
}

// Each name carries the level or rank, so a card raised from 2 to 3 counts as a new name. Machines
// go by rank, and a mere level of theirs changes nothing here. Equal names fall together in the
// set.
std::set<std::string> Calendar::Possessions() {
  const ::GameData& data = Catalogue();
  const PlayerProfile& profile = Profile();
  std::set<std::string> names;
  for (const PartType type : kKinds)
    for (const auto& part : profile.GetMachineParts(type))
      names.insert(data.GetMachineTitle(type, part->id) + " " + data.GetRankTiltle(part->rank));
  for (const auto& drone : profile.GetDroneMachineParts())
    names.insert("drone " + std::to_string(drone->id) + "." + std::to_string(drone->level));
  for (const auto& card : profile.m_Cards)
    names.insert("card " + data.GetCardInfo(card->id)->GetTitle() + " " + std::to_string(card->level));
  for (const auto& skill : profile.m_Skills)
    if (skill->skillInfo) names.insert("skill " + skill->skillInfo->name + " " + std::to_string(skill->level));
  constexpr const char* kRarities[] = {"", "common", "rare", "epic", "legendary"};
  // Devices are named by rarity alone: a second rare one adds nothing, the first epic one does.
  for (const auto& device : profile.GetOwnedDeviceItems())
    names.insert(std::string(kRarities[std::clamp(int(device->GetRarity()), 0, 4)]) + " device");
  return names;
}

void Calendar::Play(double seconds) {
  m_Seconds += seconds;
  CollectQuests();
  CollectForTime();
  GoShopping();
}

void Calendar::Sleep(int level) {
  // Taken before the gift, the spin and the shopping below, so what these bring counts for the day
  // that begins.
  const std::set<std::string> has = Possessions();
  const int world = (level - 1) / 5 + 1;
  // A day is dull if the world is the same as at the last sleep and each name was already there;
  // levels 1 to 5 are world 1, level 6 is world 2. The exchange stores the new world in any case,
  // and as m_World starts at 0, the first day is not dull. Things lost don't count as new.
  m_DullDays += world == std::exchange(m_World, world) && std::ranges::includes(m_Had, has);
  m_Had = has;
  m_Seconds = 0;
  Settings::SetInt(kSavedDay, ++m_Day);
  Clock::Set(Clock::Utc().AddDays(1));
  // Comes after the clock has moved and before the daily reset, which would otherwise work with
  // yesterday's time.
  DateTimeManager::Instance()->LoadTimeCurrent();
  Profile().CheckDailyResetFeature();
  Service().GenerateDevicePieceToSell();
  if (ModeOf(PlayMode::PM_PVP).IsOpen()) Service().NotifOutsideQuest(MissionTargetID::PLAY_PVP, "1"); // with a friend
  TakeGift();
  SpinWheel();
  GoShopping();
}
