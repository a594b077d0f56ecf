/*
 * Tracks the three missions of a campaign level and turns them into stars and gold. Loading clears
 * the observers and, in modes with missions, attaches the missions and sets them up from the stars
 * earned before. During the level they change their state through onNotify, and at its end
 * UpdateQuestProgress records stars and pays. In each mission isSuccess is the state of this run
 * and isSuccessLast that of earlier ones.
 */
#include "quests/QuestManager.h"

#include "core/Format.h"
#include "data/GameData.h"
#include "game/GameManager.h"
#include "game/MapGroup.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProgress.h"
#include "profile/ProfileManager.h"

PassedQuest::PassedQuest() { targetID = MissionTargetID::PASSED_LEVEL; }

void PassedQuest::onNotify(MissionTargetID event, const std::string& info) {
  // Success sticks: once it is set, a later "false" doesn't take it back.
  if (event == targetID && !isSuccess) isSuccess = info == "true";
}

DestroyAllQuest::DestroyAllQuest(int number) {
  targetID = MissionTargetID::DESTROY_ALL;
  Setup(number);
}

void DestroyAllQuest::Setup(int number) {
  targetNumber = number;
  collected = 0;
  isSuccess = false;
}

void DestroyAllQuest::onNotify(MissionTargetID event, const std::string&) {
  if (event == targetID && !isSuccess) OnCollect(1);
}

void DestroyAllQuest::OnCollect(int num) {
  Quest::OnCollect(num);
  // The cut in Quest::OnCollect keeps `collected` from passing the target, so this becomes true
  // exactly at the last enemy.
  isSuccess = collected >= targetNumber;
}

UnDamagedQuest::UnDamagedQuest() {
  targetID = MissionTargetID::UNDAMAGED;
  // The reverse of the other missions: it counts as completed from the start until an UNDAMAGED
  // event takes that away.
  isSuccess = true;
}

void UnDamagedQuest::onNotify(MissionTargetID event, const std::string&) {
  if (event == targetID) isSuccess = false;
}

void QuestManager::LoadQuestByLevel() { Mode().hasMissions ? LoadCampaignQuest() : LoadEndlessQuest(); }

void QuestManager::LoadCampaignQuest() {
  // Used here to empty both lists, so that loading again doesn't attach a mission twice.
  LoadEndlessQuest();
  for (const std::shared_ptr<Quest>& quest :
       {std::shared_ptr<Quest>(m_PassedQuest), std::shared_ptr<Quest>(m_DestroyAllQuest),
        std::shared_ptr<Quest>(m_UnDamageQuest)}) {
    addObserver(quest);
    m_QuestList.push_back(quest);
  }
  PlayerProgress& profile = MyProgress();
  const auto stars = profile.GetStarProgressByLevelAndMode(profile.m_SelectedLevel, profile.GetCurrentGameMode());
  m_PassedQuest->isSuccess = m_PassedQuest->isSuccessLast = stars[0] == 1;
  const MapGroup* map = Hub().Level().m_MapGroup.Get();
  // Setup sets the count and isSuccess back, so it must come before the lines that restore an
  // earlier star.
  m_DestroyAllQuest->Setup(map ? map->GetTotalEnemy() : 0);
  m_DestroyAllQuest->isSuccessLast = stars[1] == 1;
  // With the star already earned, the count starts full, as 40 / 40 for 40 enemies.
  if (m_DestroyAllQuest->isSuccessLast) m_DestroyAllQuest->OnCollect(m_DestroyAllQuest->targetNumber);
  m_UnDamageQuest->isSuccessLast = stars[2] == 1;
  // Starts as true whatever the old star says, since each run begins without damage.
  m_UnDamageQuest->isSuccess = true;
}

void QuestManager::LoadEndlessQuest() {
  clearObserver();
  m_QuestList.clear();
}

const Quest* QuestManager::Find(MissionTargetID kind) const {
  for (const Quest* quest :
       std::initializer_list<const Quest*>{m_PassedQuest.get(), m_DestroyAllQuest.get(), m_UnDamageQuest.get()})
    if (quest->targetID == kind) return quest;
  return nullptr;
}

int QuestManager::IsJustFinished(MissionTargetID kind) const {
  const Quest* quest = Find(kind);
  if (!quest) return -1;
  // Asked first, because a mission finished in this run is completed as well and would otherwise
  // give 1.
  if (quest->IsJustFinished()) return 0;
  return quest->IsCompleted() ? 1 : -1;
}

bool QuestManager::CheckQuestComplete(MissionTargetID kind) const {
  const Quest* quest = Find(kind);
  return quest && quest->IsCompleted();
}

std::string QuestManager::GetCurrentDestroyAllStatus() const {
  return Format("{0} / {1}", m_DestroyAllQuest->collected, m_DestroyAllQuest->targetNumber);
}

void QuestManager::UpdateQuestProgress(bool isWin) {
  PlayerProgress& profile = MyProgress();
  const int level = profile.m_SelectedLevel;
  const GameMode mode = profile.GetCurrentGameMode();
  // The order is that of the stars: the index here is the one SetStar takes.
  const Quest* quests[] = {m_PassedQuest.get(), m_DestroyAllQuest.get(), m_UnDamageQuest.get()};
  for (int star = 0; isWin && star < 3; ++star)
    if (!quests[star]->isSuccessLast) profile.SetStar(star, quests[star]->IsCompleted(), level, mode);
  // Follows the loop so that the total includes the new stars.
  Hub().SubmitScores(profile.GetTotalStar());
  // A mission pays in a lost level too; its star needs a win.
  for (const Quest* quest : quests)
    if (quest->IsJustFinished())
      ProfileManager::Instance()->AddGold(Catalogue().GetMissionReward(level, mode, quest->targetID),
                                          CURRENCY_CHANNEL::CAMPAIGN_MISSION, true);
}

bool QuestManager::AnyToClaim() const {
  return std::ranges::any_of(m_QuestList, [](const auto& quest) { return quest->IsCompleted() && !quest->isSuccess; });
}
