/*
 * Keeps three quest slots filled and draws what their quests pay. LoadMainQuest takes over up to
 * three saved quests and draws new ones for the rest, while ClaimMainQuest puts a successor into
 * the slot of the claimed quest; both pass the list on to the player's quests. Each placed quest
 * observes the manager, so Notify reaches it, and inUserID holds the slot to which its successor
 * will go.
 */
#include "quests/MainQuestManager.h"

#include "core/ChanceTable.h"
#include "core/EventManager.h"
#include "core/ToInt.h"
#include "data/ItemPackage.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"
#include "profile/PlayerQuests.h"

namespace {

constexpr int kSlots = 3;

constexpr QuestKind kMainQuests[] = {Quest_DestroyEnemy,
                                     Quest_DestroyBoss,
                                     Quest_UseBooster,
                                     Quest_UseSuperBooster,
                                     Quest_ReachDestroyedEnemyEndlessMode,
                                     Quest_DestroySmallEnemy,
                                     Quest_DestroyMediumEnemy,
                                     Quest_DestroyTowerEnemy,
                                     Quest_PvPPlayTime,
                                     Quest_PassOneLevel};

std::shared_ptr<ItemPackage> GetRewardByItem(Item item, int level, bool isHard) {
  int amount = 1;
  // The base is 1000 up to level 10 and then grows by 1000 a level: level 12 has 3000, which makes
  // 4500, or 6000 when hard.
  if (item == Item::GOLD) amount = ToInt(float(level > 10 ? 1000 * level - 9000 : 1000) * (isHard ? 2.0f : 1.5f));
  // The base is 5 up to level 10, then 6 and one more every five levels: level 21 has 10 / 5 + 6 =
  // 8.
  if (item == Item::GEM) amount = ToInt(float(level > 10 ? (level - 11) / 5 + 6 : 5) * (isHard ? 1.2f : 1.0f));
  // One ticket up to level 25, two from level 26, and at most four, from level 76 on.
  if (item == Item::SPIN_TICKET) amount = std::clamp((level - 1) / 25, 0, 3) + 1;
  return std::make_shared<ItemPackage>(item, amount);
}

std::shared_ptr<BaseQuest> GetRandomMainQuest(int rank, const std::vector<int>& exceptIDs) {
  std::vector<QuestKind> kinds;
  // Callers except three kinds at most, so at least seven of the ten are left and the draw below
  // has something to pick from.
  std::ranges::copy_if(kMainQuests, std::back_inserter(kinds),
                       [&exceptIDs](QuestKind kind) { return std::ranges::count(exceptIDs, int(kind)) == 0; });
  const QuestKind kind = kinds[size_t(RandomInt(0, int(kinds.size())))];
  std::vector<int> parameters;
  if (kind == Quest_UseBooster) parameters = {RandomInt(0, 4)};
  if (kind == Quest_UseSuperBooster) parameters = {RandomInt(0, 2)};
  auto quest = std::make_shared<BaseQuest>(kind, 0, rank, std::move(parameters));
  quest->GenerateMainQuestByLevel(MyQuests().m_MainQuestLevel);
  // The level is read only after the quest has been generated, so the reward fits the level it
  // ended up with.
  quest->Accept(MainQuestManager::GetRewards(quest->level, rank));
  return quest;
}

// Once, when the player can make use of devices.
bool IsGoodToGetDeviceBoxQuest() { return MyProgress().GetLevelPass() >= 35 && MyQuests().gotDVQ == 0; }

std::shared_ptr<BaseQuest> DeviceBoxQuest() {
  auto quest = std::make_shared<BaseQuest>(Quest_DestroySmallEnemy, 1000, 3);
  quest->level = MyQuests().m_MainQuestLevel;
  quest->Accept(std::make_shared<ItemPackage>(Item::DEVICE_BOX, 3));
  // UIMainQuest offers its finish button only when isSkip is 1, so this quest can't be bought off
  // with gems.
  quest->isSkip = 0;
  return quest;
}

void Place(MainQuestManager& manager, const std::shared_ptr<BaseQuest>& quest, int slot) {
  quest->inUserID = slot;
  quest->SetQuestType(QuestType::MAIN_QUEST);
  manager.addObserver(quest);
}

}

std::shared_ptr<ItemPackage> MainQuestManager::GetRewards(int level, int rank) {
  constexpr Item kItems[] = {Item::GOLD, Item::GEM, Item::NORMAL_BOX, Item::SPIN_TICKET, Item::EPIC_BOX};
  constexpr int kWeights[][5] = {{75, 5, 5, 15, 0}, {70, 5, 10, 15, 0}, {69, 5, 15, 10, 1}};
  // Rank 2 takes the second row, rank 3 the third and any other rank the first. Each row adds up
  // to 100, so a weight reads as a percentage.
  const int row = rank == 2 || rank == 3 ? rank - 1 : 0;
  ChanceTable<Item> table;
  for (size_t i = 0; i < std::size(kItems); ++i) table.AddItem(kItems[i], kWeights[row][i]);
  return GetRewardByItem(table.GetRandomItem(), level, row > 0);
}

void MainQuestManager::LoadMainQuest(const std::vector<std::shared_ptr<BaseQuest>>& saved) {
  const QuestList quests = saved; // may be the list that is rebuilt
  Clear();
  std::vector<int> exceptIDs;
  for (const auto& quest : quests) {
    // Null entries are passed over, and so is whatever comes after the third quest.
    if (!quest || m_MainQuests.size() == kSlots) continue;
    if (!quest->rewards || quest->rewards->GetAmount() == 0) quest->Accept(GetRewards(quest->level, quest->rank));
    exceptIDs.push_back(quest->id);
    m_MainQuests.push_back(quest);
  }
  while (m_MainQuests.size() < kSlots) m_MainQuests.push_back(GetRandomMainQuest(int(m_MainQuests.size()), exceptIDs));
  for (int slot = 0; slot < kSlots; ++slot) Place(*this, m_MainQuests[size_t(slot)], slot);
  MyQuests().GetMainQuests() = m_MainQuests;
}

std::shared_ptr<BaseQuest> MainQuestManager::ClaimMainQuest(const std::shared_ptr<BaseQuest>& claimed) {
  PlayerQuests& profile = MyQuests();
  std::vector<int> exceptIDs;
  // The claimed quest is still in the list, so a drawn successor is of another kind than all
  // three.
  for (const auto& quest : m_MainQuests) exceptIDs.push_back(quest->id);
  removeObserver(claimed.get());
  profile.OnClaimMainQuest(claimed);
  const bool isForDevices = IsGoodToGetDeviceBoxQuest();
  if (isForDevices) profile.gotDVQ = 1;
  // The successor inherits the rank, so a slot keeps its row of reward weights. After the device
  // quest, that is rank 3.
  const auto next = isForDevices ? DeviceBoxQuest() : GetRandomMainQuest(claimed->rank, exceptIDs);
  Place(*this, next, claimed->inUserID);
  m_MainQuests.at(size_t(claimed->inUserID)) = next;
  profile.SetMainQuests(m_MainQuests);
  return next;
}

void MainQuestManager::Notify(MissionTargetID id, const std::string& info) {
  // The quests are told first, so listeners to the event read the progress they have just made.
  Subject::Notify(id, info);
  EventManager::TriggerEvent("UpdateMainQuestContent");
}

void MainQuestManager::Clear() {
  m_MainQuests.clear();
  // Dropped quests would otherwise stay observers and go on being notified.
  clearObserver();
}
