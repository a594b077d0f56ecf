#include "Calendar.h"

#include <cstdio>

#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/DateTimeManager.h"
#include "profile/MachinePart.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "quests/AchievementManager.h"
#include "quests/DailyQuestManager.h"
#include "quests/MainQuestManager.h"
#include "quests/RookieQuestManager.h"
#include "shop/PackRecords.h"

namespace {

constexpr std::array kKinds{PartType::MAIN, PartType::SUB, PartType::COREPOWER};

ProfileManager& Service() { return *ProfileManager::Instance(); }

void Give(const ItemPackage& package, PACK_SOURCE source) { Service().ProcessItemPack(package, source, true); }

void CollectRookieQuests() {
  RookieQuestManager& quests = *Service().RookieQuestManager();
  for (const auto& quest : std::vector(quests.GetRookieQuests())) {
    if (quest->GetStatus() != 1) continue;
    quest->Claim();
    Give(*quest->rewards, PACK_SOURCE::ROOKIE_MISSION);
  }
  if (!Profile().IsInRookieQuest() || quests.GetRookieQuestProgress() != 1) return;
  for (const auto& reward : GameManager::GameData().GetRookieMissionReward())
    Give(*reward, PACK_SOURCE::ROOKIE_MISSION);
  Profile().ClaimAllRookieQuest();
}

// By name, bought or given.
std::set<std::string> Machines() {
  const ::GameData& data = GameManager::GameData();
  std::set<std::string> names;
  for (const PartType type : kKinds)
    for (const int id : *data.GetActiveMachine(type))
      if (Profile().IsUnlockMachine(id, type)) names.insert(data.GetMachineTitle(type, id) + " " + std::to_string(id));
  return names;
}

int CountRanks() {
  int ranks = 0;
  for (const PartType type : kKinds) ranks += Profile().GetMachinePartById(1, type)->rank;
  return ranks;
}

}

void Calendar::Play(int level, double seconds) {
  m_Seconds += seconds;
  Collect();
  Buy();
  if (m_Seconds >= kMinutes * 60) Sleep(level);
}

void Calendar::Collect() {
  CollectRookieQuests();
  for (const auto& quest : std::vector(Service().DailyQuestManager()->GetCurrentDailyQuests())) {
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
      const ItemPackage reward(goal->rewardType, goal->reward);
      goal->Claim();
      Give(reward, PACK_SOURCE::MAIN_QUEST);
    }
}

// The next machine of each kind, for gems, or for gold that lies about.
void Calendar::Buy() {
  const ::GameData& data = GameManager::GameData();
  PlayerProfile& profile = Profile();
  for (const PartType type : kKinds)
    for (const int id : *data.GetActiveMachine(type)) {
      if (profile.IsUnlockMachine(id, type)) continue;
      const UnlockCondition* price = data.GetUnlockCondition(id, type);
      if (!price || price->requiredType != 0) continue;
      const BigNumber gold = price->goldValue;
      const bool hasGems = profile.GetGem() >= price->gemValue, hasGold = profile.IsEnoughGold(gold * 3);
      if ((!hasGems && !hasGold) || !profile.IsEnoughStar(price->starValue)) break;
      hasGold ? void(profile.ConsumeGold(gold)) : void(profile.ConsumeDiamond(price->gemValue));
      profile.UnlockMachine(id, type);
    }
}

void Calendar::Sleep(int level) {
  const int world = (std::min(level, 200) - 1) / 5 + 1, ranks = CountRanks();
  const std::set<std::string> machines = Machines();
  std::string news;
  for (const std::string& name : machines)
    if (!m_Machines.contains(name)) news += ", " + name;
  if (ranks > m_Ranks && m_Ranks > 0) news += ", a higher rank";
  if (world > m_World) news += ", world " + std::to_string(world);
  if (news.empty()) ++m_DullDays;
  std::printf("DAY %d ends behind level %d: %d gems, %s gold, %d stars%s\n", m_Day, level, Profile().GetGem(),
              Profile().GetGold().ToString2().c_str(), Profile().GetTotalStar(),
              news.empty() ? ", nothing new" : news.c_str());
  m_Machines = machines;
  m_World = world;
  m_Ranks = ranks;
  m_Seconds = 0;
  ++m_Day;

  Clock::Set(Clock::Utc().AddDays(1));
  DateTimeManager::Instance()->LoadTimeCurrent();
  Service().DailyQuestManager()->JudgeDailyQuest();
  const auto& gifts = GameManager::GameData().GetDailyGift();
  Give(*gifts.at(size_t(Profile().GetDailyGiftIndex()))->items.at(0), PACK_SOURCE::DAILY_GIFT);
  Profile().OnClaimDailyGift(Clock::Local());
}
