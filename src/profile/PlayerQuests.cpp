// Quest lists and the offers to watch a video.

#include "core/EventManager.h"
#include "core/Utilss.h"
#include "data/ItemPackage.h"
#include "online/DateTimeManager.h"
#include "profile/AdsPackage.h"
#include "profile/AdsQuest.h"
#include "profile/PlayerProfile.h"
#include "profile/Quest.h"
#include "profile/Raise.h"
#include "profile/SavedTexts.h"

namespace {

// One row describes one offer. The pointer to member says which field of SavedQuests holds it, so
// the loops below can treat the five fields alike.
struct AdsQuestRow {
  std::shared_ptr<AdsQuest> SavedQuests::*quest;
  int id, cooldown, limit; // a cooldown of 0 is the remote one
  Item item;
  int amount;
};

// The ids must stay distinct and unchanged, because LoadAdsQuest builds the timer keys from them,
// "a1" to "a5". The epic box has cooldown 0 and so takes m_Remote_AdsQuest_EpicBox, by default
// 43200 seconds or 12 hours.
constexpr AdsQuestRow kAdsQuests[] = {{&SavedQuests::aqe, 1, 0, 1, Item::EPIC_BOX, 1},
                                      {&SavedQuests::aqn, 2, 600, 5, Item::NORMAL_BOX, 1},
                                      {&SavedQuests::aqg, 3, 600, -1, Item::GEM, 50},
                                      {&SavedQuests::aqs, 4, 600, 5, Item::SPIN_TICKET, 1},
                                      {&SavedQuests::aqgt, 5, 600, 5, Item::GOLDEN_TICKET, 50}};

}

void SavedQuests::Repair() { FloorAtZero({&m_MainQuestLevel, &m_MainQuestExperience, &m_TotalMQCollectedTicket}); }

// Setting gT to 0 ends the beginners' phase and lets the main quests load. The save comes after
// it, so that the record holds the new phase.
void PlayerQuests::ClaimAllRookieQuest() {
  gT = 0;
  Whole(this).SaveDataToLocal(true);
}

void PlayerQuests::OnClaimMainQuest(const std::shared_ptr<BaseQuest>&) {
  // Ten claims make one level, whichever quests they were. The tenth sets the count back to 0 and
  // raises the level.
  if (++m_MainQuestExperience < 10) return;
  m_MainQuestExperience = 0;
  ++m_MainQuestLevel;
}

void PlayerQuests::AcceptDailyQuest(const QuestList& quests) {
  m_LastTimeAcceptDailyQuest = DateTimeManager::Now(); // the clock that ends the day
  // The time is kept twice: the DateTime serves the comparisons with midnight, and the text goes
  // into the record. Both must change together.
  m_sLastTimeAcceptDailyQuest = m_LastTimeAcceptDailyQuest.Text();
  m_DailyQuests = quests;
}

void PlayerQuests::SetMainQuests(const QuestList& quests) {
  // Replaces entries in place and never lengthens the list. With 3 held and 5 given, the last 2
  // are left out, and an empty list stays empty.
  for (size_t i = 0; i < m_MainQuests.size() && i < quests.size(); ++i) m_MainQuests[i] = quests[i];
}

void PlayerQuests::AddGoldenTicketFromMainQuest(int amount) {
  // The limit is tested before the amount is added, and the amount isn't cut: at 9 collected, a
  // claim of 5 still hands on all 5 tickets.
  if (!IsGoodToCollectTicketFromQuest()) return;
  Raise(m_TotalMQCollectedTicket, amount);
  Whole(this).AddGoldenTicket(amount);
  // Sent after both totals have changed, so that listeners read the new values.
  EventManager::TriggerEvent("UpdateGoldenTicketStatus");
}

std::string PlayerQuests::GetDailyGoldenTicketProgressString() const {
  return std::to_string(m_TotalMQCollectedTicket) + "/10";
}

bool PlayerQuests::IsGoodToResetDailyQuest() const {
  return DateTimeManager::Now() >= Midnight(m_LastTimeAcceptDailyQuest);
}
std::string PlayerQuests::GetRemainingTimeToResetDailyQuest() const {
  return Utilss::GetTimeStringFromSecond(Midnight(m_LastTimeAcceptDailyQuest) - DateTimeManager::Now());
}

// Rewards for watched videos.

void PlayerQuests::InitAdsQuest() {
  for (const AdsQuestRow& row : kAdsQuests) {
    auto quest = std::make_shared<AdsQuest>();
    quest->Init(row.id, 1, row.cooldown ? row.cooldown : m_Remote_AdsQuest_EpicBox, row.limit);
    quest->SetRewards(std::make_shared<ItemPackage>(row.item, row.amount));
    quest->SetReadyTriggerName("UAds");
    this->*row.quest = std::move(quest);
  }
}

void PlayerQuests::LoadAdsQuest() {
  // One missing offer is enough to build all five anew, which replaces those that were read. After
  // this no pointer is null, and the loop below can use them unchecked.
  if (std::ranges::any_of(kAdsQuests, [this](const AdsQuestRow& row) { return !(this->*row.quest); })) InitAdsQuest();
  for (const AdsQuestRow& row : kAdsQuests) {
    AdsQuest& quest = *(this->*row.quest);
    quest.t.Setup(row.cooldown ? row.cooldown : m_Remote_AdsQuest_EpicBox, "a" + std::to_string(row.id));
    quest.SetLimit(row.limit);
    quest.SetReadyTriggerName("UAds");
    quest.SetRewards(std::make_shared<ItemPackage>(row.item, row.amount));
    // Loading comes last, once the timer has its period and key and the offer has its limit and
    // reward.
    quest.Load();
  }
}

void PlayerQuests::UpdateAdsQuest() {
  for (const AdsQuestRow& row : kAdsQuests)
    if (const auto& quest = this->*row.quest) quest->Update();
}

void PlayerQuests::RefreshLimitedAdsQuest() {
  for (const AdsQuestRow& row : kAdsQuests)
    if (const auto& quest = this->*row.quest) quest->ResetLimit();
}

// Needs aqe to exist, so call it after InitAdsQuest or LoadAdsQuest.
void PlayerQuests::UpdateAdsQuestEpicBoxTime() { aqe->SetAdsCooldownTime(m_Remote_AdsQuest_EpicBox); }

bool PlayerQuests::IsReadyToWatchAdsQuest() const {
  return std::ranges::any_of(kAdsQuests, [this](const AdsQuestRow& row) {
    const auto& quest = this->*row.quest;
    // An offer that does not exist counts as not ready, and a single ready one makes the whole
    // answer true.
    return quest && quest->IsReadyToWatch();
  });
}
