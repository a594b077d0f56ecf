/*
 * Builds, restores and pays out the player's list of daily quests. JudgeDailyQuest either makes a
 * new list or takes up the saved one; both ways start from an empty list, put quests in through
 * Add, draw missing ones from a pool by difficulty and end in UpdateQuest. That step may draw the
 * extra quest, sets the reward bonuses and writes the list back to the profile. Claiming marks a
 * quest first and then counts the claimed ones, since certain counts bring further rewards.
 */
#include "quests/DailyQuestManager.h"

#include "core/EventManager.h"
#include "data/ItemPackage.h"
#include "data/LevelRecords.h"
#include "engine/Random.h"
#include "events/GameEventManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

namespace {

// Used as an index into the targets of a row and into the level ranges, so the order matters. The
// rank of a quest is normally this number plus 1.
enum { NORMAL, HARD, CRAZY };

struct Reward {
  Item item;
  int amount;
};

// One row per difficulty, from which one of five entries is drawn. Gold fills several places of a
// row and so has more chances than the other items.
constexpr Reward kRewards[][5] = {
    {{Item::GOLD, 5000}, {Item::GEM, 6}, {Item::GOLD, 4000}, {Item::GOLD, 6000}, {Item::GEM, 8}},
    {{Item::GOLD, 10000}, {Item::NORMAL_BOX, 1}, {Item::GOLD, 9000}, {Item::GEM, 10}, {Item::GOLD, 11000}},
    {{Item::GOLD, 15000}, {Item::NORMAL_BOX, 1}, {Item::GEM, 12}, {Item::GOLD, 13000}, {Item::GOLD, 17000}}};

// The member function is asked at each draw; a row without one is never over.
struct DailyRow {
  QuestKind kind;
  int targets[3];                                  // by pool
  bool (PlayerProfile::*isOver)() const = nullptr; // nothing is left to do for it
};

// Winning levels has the same target in each pool, because its difficulty lies in the range of
// levels that LevelsFor picks.
constexpr DailyRow kPool[] = {{Quest_DestroyEnemy, {100, 200, 500}},
                              {Quest_DestroyBoss, {1, 3, 5}},
                              {Quest_WinLevel, {5, 5, 5}},
                              {Quest_UseBooster, {1, 2, 3}},
                              {Quest_UseSuperBooster, {1, 2, 3}},
                              {Quest_PlayEndlessMode, {2, 5, 10}},
                              {Quest_ReachDestroyedEnemyEndlessMode, {100, 200, 500}},
                              {Quest_UpgradeMainShip, {3, 7, 10}, &PlayerProfile::IsMaxAllMainShip},
                              {Quest_UpgradeTinyShip, {3, 7, 10}, &PlayerProfile::IsMaxAllSubShip},
                              {Quest_UpgradePowerCore, {3, 7, 10}, &PlayerProfile::IsMaxAllCorePower},
                              {Quest_PvPPlayTime, {3, 5, 10}},
                              {Quest_DestroyTowerEnemy, {20, 40, 100}},
                              {Quest_DestroyMediumEnemy, {20, 40, 100}},
                              {Quest_DestroySmallEnemy, {100, 250, 500}},
                              {Quest_SpinTime, {2, 5, 10}}};

// Only one of the day's quests asks for duels.
int RankOf(const DailyRow& row, int pool) { return row.kind == Quest_PvPPlayTime ? 1 : pool + 1; }

// The levels that count stand around the player's latest.
std::vector<int> LevelsFor(int pool) {
  constexpr struct { int back, least, ahead, width; } kRanges[] = {{4, 4, 0, 4}, {2, 6, 2, 4}, {1, 8, 5, 5}};
  constexpr int kHighest = 9999;
  const auto& range = kRanges[pool];
  const int passed = Profile().GetLevelPass();
  // The lower end is held at the range's least level. In the normal pool, 2 passed levels give
  // max(-2, 4) = 4 and an upper end of max(2, 8) = 8. In the hard pool, 20 passed levels give 18
  // to 22, if the highest level allows it.
  const int low = std::max(std::min(passed - range.back, PlayerProfile::GetMaxLevel()), range.least);
  return {low, std::min(std::max(passed + range.ahead, low + range.width), kHighest)};
}

// Only these three kinds carry parameters; the others get an empty list.
std::vector<int> ParametersFor(QuestKind kind, int pool) {
  if (kind == Quest_WinLevel) return LevelsFor(pool);
  if (kind == Quest_UseBooster) return {RandomInt(0, 4)};
  if (kind == Quest_UseSuperBooster) return {RandomInt(0, 2)};
  return {};
}

std::shared_ptr<ItemPackage> GetRewardsByDifficulty(int rank) {
  // Ranks 2 and 3 take the second and third row, and any other rank takes the first. The upper
  // bound of RandomInt has to be exclusive here, as 5 would lie outside the row.
  const Reward& drawn = kRewards[rank == 2 || rank == 3 ? rank - 1 : 0][RandomInt(0, 5)];
  return std::make_shared<ItemPackage>(drawn.item, drawn.amount);
}

// The same kind may appear twice in a list, provided that the ranks differ.
bool IsContainQuest(int id, int rank, const QuestList& quests) {
  return std::ranges::any_of(quests, [id, rank](const auto& quest) { return quest->id == id && quest->rank == rank; });
}

// For the quests that are set and not drawn. They carry rank 3 and a reward given by the caller.
std::shared_ptr<BaseQuest> NewQuest(QuestKind kind, int target, Item reward, int amount) {
  auto quest = std::make_shared<BaseQuest>(kind, target, 3);
  quest->Accept(std::make_shared<ItemPackage>(reward, amount));
  return quest;
}

std::vector<ItemPackage> GiveMilestone(int claimed) {
  constexpr struct {
    int claimed, pieces, epicBoxes, duelTickets;
  } kMilestones[] = {{4, 2, 1, 0}, {9, 3, 0, 2}, {10, 4, 0, 3}};
  // Compares for equality, so a reward comes with the claim that reaches the count and not again
  // with later ones. The ninth claim brings 3 pieces, and 2 duel tickets only while the event
  // runs.
  const auto milestone =
      std::ranges::find_if(kMilestones, [claimed](const auto& each) { return each.claimed == claimed; });
  if (milestone == std::end(kMilestones)) return {};
  std::vector<ItemPackage> rewards;
  if (milestone->epicBoxes) rewards.emplace_back(Item::EPIC_BOX, milestone->epicBoxes);
  if (milestone->duelTickets && GameEventManager::Instance()->IsInLostRingEvent())
    rewards.emplace_back(Item::EVENT_LOSTRING_DUEL_TICKET, milestone->duelTickets);
  for (const ItemPackage& reward : rewards)
    ProfileManager::Instance()->ProcessItemPack(reward, PACK_SOURCE::DAILY_MISSION, true);
  // Put in after the loop, so the machine piece rewards from the profile don't go through
  // ProcessItemPack. They stand first in the answer.
  rewards.insert(rewards.begin(), Profile().AddRandomMachinePiece(milestone->pieces));
  return rewards;
}

}

DailyQuestManager::DailyQuestManager() {
  // The handlers hold no pointer to this object but ask ProfileManager for the manager each time
  // an event comes.
  EventManager::StartListening("UpdateQuest", [] { ProfileManager::Instance()->DailyQuestManager()->UpdateQuest(); });
  EventManager::StartListening("UpdateQuestReward",
                               [] { ProfileManager::Instance()->DailyQuestManager()->UpdateDailyQuestReward(); });
}

void DailyQuestManager::Add(std::shared_ptr<BaseQuest> quest) {
  // The ids are the quest's position in the list, so they must be set before the push and the list
  // must be empty before it is rebuilt.
  quest->inUserID = quest->subID = int(m_CurrentDailyQuests.size());
  quest->SetQuestType(QuestType::DAILY_QUEST);
  // The extra ticket is attached again whenever a saved quest passes through here on loading.
  if (quest->targetID == MissionTargetID::WATCH_VIDEO)
    quest->bonusReward = std::make_shared<ItemPackage>(Item::COOP_TICKET, 1);
  addObserver(quest);
  m_CurrentDailyQuests.push_back(std::move(quest));
}

// Fills the list up to a length with quests that it doesn't hold yet.
void DailyQuestManager::Draw(int pool, int upTo) {
  while (int(m_CurrentDailyQuests.size()) < upTo) {
    // Collected anew for each quest, since the one just added rules out its own row for this rank.
    std::vector<const DailyRow*> rows;
    for (const DailyRow& row : kPool) {
      const bool isOver = row.isOver && (Profile().*row.isOver)();
      if (!isOver && !IsContainQuest(row.kind, RankOf(row, pool), m_CurrentDailyQuests)) rows.push_back(&row);
    }
    // Ends with a shorter list when no row is left; otherwise the loop would never finish.
    if (rows.empty()) return;
    const DailyRow& row = *rows[size_t(RandomInt(0, int(rows.size())))];
    auto quest =
        std::make_shared<BaseQuest>(row.kind, row.targets[pool], RankOf(row, pool), ParametersFor(row.kind, pool));
    quest->Accept(GetRewardsByDifficulty(quest->rank));
    Add(std::move(quest));
  }
}

// Draw takes a total length and not a number of quests. After the 2 fixed ones come 2 normal, 3
// hard and 2 crazy quests, 9 in all.
void DailyQuestManager::CreateNewQuestList() {
  clearObserver();
  m_CurrentDailyQuests.clear();
  Add(NewQuest(Quest_PvPWin, 5, Item::DEVICE_BOX, 1));
  Add(NewQuest(Quest_WatchVideo, 1, Item::GEM, 50));
  Draw(NORMAL, 4);
  Draw(HARD, 7);
  Draw(CRAZY, 9);
  Profile().AcceptDailyQuest(m_CurrentDailyQuests);
  UpdateQuest();
  // Comes last, when the rewards are set and the profile has the finished list.
  EventManager::TriggerEvent("UpdateDailyQuest");
}

void DailyQuestManager::UpdateQuest() {
  // Has no effect once the list holds kMost quests, so repeated calls don't add more.
  if (Profile().IsGoodToUnlockLastDailyQuest()) Draw(CRAZY, kMost);
  UpdateDailyQuestReward();
  // Copies the list after the draw, so that an added quest reaches the record too.
  Profile().GetDailyQuests() = m_CurrentDailyQuests;
}

void DailyQuestManager::UpdateDailyQuestReward() {
  constexpr int kSubscribersGold = 50; // percent
  for (const auto& quest : m_CurrentDailyQuests) {
    // Sets the factor and doesn't multiply it, so this can run any number of times. Each quest
    // needs a reward package by now, as the pointer isn't tested.
    quest->rewards->kAmount = Profile().IsGoodToDoubleDailyTaskReward() ? 2 : 1;
    const bool isRaised = Profile().IsActivedPremiumSub1() && quest->rewards->item == Item::GOLD;
    quest->SetBonusPercent(isRaised ? kSubscribersGold : 0);
  }
}

void DailyQuestManager::JudgeDailyQuest() {
  if (!Profile().IsGoodToResetDailyQuest()) return LoadDailyQuest();
  // The ticket count goes back to 0 together with the change of list, not when a saved one is
  // loaded.
  Profile().m_TotalMQCollectedTicket = 0;
  CreateNewQuestList();
}

void DailyQuestManager::LoadDailyQuest() {
  const QuestList saved = Profile().GetDailyQuests();
  clearObserver();
  m_CurrentDailyQuests.clear();
  for (const auto& quest : saved) {
    // Passes over empty entries and whatever exceeds kMost.
    if (!quest || int(m_CurrentDailyQuests.size()) == kMost) continue;
    // A claim mark is kept only if the goal is met as well.
    quest->isClaimed = quest->isClaimed && quest->IsCompleted();
    // A missing or empty reward is drawn anew by rank, which UpdateDailyQuestReward relies on.
    if (!quest->rewards || quest->rewards->GetAmount() == 0) quest->Accept(GetRewardsByDifficulty(quest->rank));
    Add(quest);
  }
  if (m_CurrentDailyQuests.size() < 5) Add(NewQuest(Quest_WatchVideo, 1, Item::GEM, 100)); // a list of an early version
  // Fills a saved list that is too short up to nine; a list of nine or ten stays as it is.
  Draw(HARD, 9);
  UpdateQuest();
}

std::vector<ItemPackage> DailyQuestManager::ClaimDailyQuest(BaseQuest& quest) {
  constexpr int kGoldenTickets = 2;
  // Must come before the count in the last line, so that this quest is included. With three
  // claimed before, it is the fourth and brings the first milestone.
  quest.Claim();
  Profile().AddGoldenTicket(kGoldenTickets);
  if (quest.bonusReward)
    ProfileManager::Instance()->ProcessItemPack(*quest.bonusReward, PACK_SOURCE::DAILY_MISSION, true);
  return GiveMilestone(GetTotalCompletedQuest());
}

bool DailyQuestManager::HasAnyQuestToClaim() const {
  return std::ranges::any_of(m_CurrentDailyQuests, [](const auto& quest) { return quest->GetStatus() == 1; });
}

// Counted from the states each time, so there is no separate tally to keep in step with the
// claims.
int DailyQuestManager::GetTotalCompletedQuest() const {
  return int(std::ranges::count_if(m_CurrentDailyQuests, [](const auto& quest) { return quest->GetStatus() == 2; }));
}
