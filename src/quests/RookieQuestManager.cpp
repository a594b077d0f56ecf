/*
 * Builds the beginner's quests from a fixed table or takes over saved ones, and tells how many of
 * them are claimed. LoadRookieQuest chooses between the two; both empty the old list and go
 * through Add, and the result is then handed to the player's quests. Progress is counted from the
 * list at each call, so there is no counter to keep in step.
 */
#include "quests/RookieQuestManager.h"

#include "core/Format.h"
#include "data/ItemPackage.h"
#include "game/Shortcuts.h"
#include "profile/PlayerQuests.h"

namespace {

struct RookieRow {
  QuestKind kind;
  int target;
  Item reward;
  // Becomes the reward's id2; rows that leave it out have 0.
  int amount, part = 0;
};

// The way through the first 40 levels, in the order of the list.
constexpr RookieRow kRows[] = {
    {Quest_PassOneLevel, 2, Item::MAIN_PART, 1, 2},
    {Quest_PassOneLevel, 5, Item::SUB_PART, 1, 2},
    {Quest_UpgradeMainShip, 5, Item::GOLD, 10000},
    {Quest_PassOneLevel, 7, Item::CORE_PART, 1, 2},
    {Quest_UpgradeTinyShip, 5, Item::GOLD, 20000},
    {Quest_PassOneLevel, 10, Item::NORMAL_BOX, 2},
    {Quest_UpgradePowerCore, 5, Item::GOLD, 30000},
    {Quest_PassOneLevel, 15, Item::MAIN_PART, 1, 3},
    {Quest_PassOneLevel, 20, Item::SUB_PART, 1, 3},
    {Quest_PvPPlayTime, 3, Item::GOLD, 100000},
    {Quest_PassOneLevel, 25, Item::EPIC_BOX, 1},
    {Quest_PassOneLevel, 30, Item::GOLD, 100000},
    {Quest_PassOneLevel, 35, Item::GOLD, 150000},
    {Quest_PassOneLevel, 40, Item::MAIN_PART, 0, 4},
    {Quest_ReachDestroyedEnemyEndlessMode, 150, Item::DEVICE_BOX, 2},
};

}

std::shared_ptr<BaseQuest> RookieQuestManager::GetRookieQuest(int id) {
  // Ids start at 1, so id 3 is kRows[2], the main ship's upgrade for 10000 gold.
  if (id < 1 || id > int(std::size(kRows))) return nullptr;
  const RookieRow& row = kRows[id - 1];
  auto quest = std::make_shared<BaseQuest>(row.kind, row.target, 1);
  auto reward = std::make_shared<ItemPackage>(row.reward, row.amount);
  reward->id2 = row.part;
  quest->Accept(std::move(reward));
  return quest;
}

void RookieQuestManager::Add(std::shared_ptr<BaseQuest> quest) {
  // The size before the push is the quest's index, so the first gets 0. Saved quests are numbered
  // anew too, without gaps where a null was skipped.
  quest->inUserID = int(m_RookieQuests.size());
  quest->SetQuestType(QuestType::ROOKIE_QUEST);
  addObserver(quest);
  m_RookieQuests.push_back(std::move(quest));
}

void RookieQuestManager::LoadRookieQuest(const std::vector<std::shared_ptr<BaseQuest>>& saved) {
  if (saved.empty()) {
    CreateNewRookieQuest();
  } else {
    // ReloadQuests clears m_RookieQuests before it reads its argument, so without a copy that very
    // list would be empty by then.
    ReloadQuests(std::vector(saved)); // may be the list that is rebuilt
  }
  MyQuests().SetRookieQuest(m_RookieQuests);
}

void RookieQuestManager::CreateNewRookieQuest() {
  Clear();
  for (int id = 1; id <= int(std::size(kRows)); ++id) Add(GetRookieQuest(id));
}

void RookieQuestManager::ReloadQuests(const std::vector<std::shared_ptr<BaseQuest>>& saved) {
  Clear();
  for (const auto& quest : saved)
    if (quest) Add(quest);
}

void RookieQuestManager::Clear() {
  m_RookieQuests.clear();
  clearObserver();
}

int RookieQuestManager::CountClaimed() const {
  return int(std::ranges::count_if(m_RookieQuests, [](const auto& quest) { return quest->isClaimed; }));
}

double RookieQuestManager::GetRookieQuestProgress() const {
  // 6 claimed of 15 give 0.4; an empty list gives 0 instead of a division by zero.
  return m_RookieQuests.empty() ? 0 : double(CountClaimed()) / double(m_RookieQuests.size());
}

std::string RookieQuestManager::GetRookieQuestProgressString() const {
  return Format("{0}/{1}", CountClaimed(), int(m_RookieQuests.size()));
}

bool RookieQuestManager::HasAnyClaimedQuest() const {
  return std::ranges::any_of(m_RookieQuests,
                             [](const auto& quest) { return quest->IsCompleted() && !quest->isClaimed; });
}
