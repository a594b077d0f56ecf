#pragma once

#include <memory>
#include <string>

#include "engine/DateTime.h"
#include "engine/Fields.h"

class BaseQuest;
struct AdsQuest;

using QuestList = std::vector<std::shared_ptr<BaseQuest>>;

// The quest lists, which their managers fill, and the offers to watch a video.
struct SavedQuests {
  QuestList m_DailyQuests, m_MainQuests, rookieQuests;
  int gT = 0;     // 1 while the quests are those for beginners
  int gotDVQ = 0; // 0 while the quest for a device box is still to come
  int m_MainQuestLevel = 0, m_MainQuestExperience = 0, m_TotalMQCollectedTicket = 0;
  int m_MaxDailyQuestAmount = 4;
  std::string m_sLastTimeAcceptDailyQuest = "-1";
  std::shared_ptr<AdsQuest> aqe, aqn, aqg, aqs, aqgt; // epic box, normal box, gems, spins, golden tickets
  RECORD(m_DailyQuests, m_MainQuests, rookieQuests, gT, m_MainQuestLevel, m_MainQuestExperience,
         m_TotalMQCollectedTicket, gotDVQ, m_MaxDailyQuestAmount, m_sLastTimeAcceptDailyQuest, aqe, aqn, aqg, aqs, aqgt)

  void Repair(); // brings what was read within its limits
};

class PlayerQuests : public SavedQuests {
 public:
  bool IsInRookieQuest() const { return gT == 1; }
  bool IsGoodToLoadMainQuest() const { return gT == 0; }
  void ClaimAllRookieQuest();
  void OnClaimMainQuest(const std::shared_ptr<BaseQuest>& quest);
  void OnClaimRookieQuest(const std::shared_ptr<BaseQuest>&) {}
  void AcceptDailyQuest(const QuestList& quests);
  void AddDailyQuest(std::shared_ptr<BaseQuest> quest) { m_DailyQuests.push_back(std::move(quest)); }
  QuestList& GetDailyQuests() { return m_DailyQuests; }
  QuestList& GetMainQuests() { return m_MainQuests; }
  QuestList& GetRookieQuest() { return rookieQuests; }
  void SetMainQuests(const QuestList& quests);
  void SetRookieQuest(const QuestList& quests) { rookieQuests = quests; }
  bool IsGoodToCollectTicketFromQuest() const { return m_TotalMQCollectedTicket < 10; }
  void AddGoldenTicketFromMainQuest(int amount);
  double GetDailyGoldenTicketProgress() const { return m_TotalMQCollectedTicket / 10.0; }
  std::string GetDailyGoldenTicketProgressString() const;
  bool IsGoodToResetDailyQuest() const;
  std::string GetRemainingTimeToResetDailyQuest() const;
  static int GetFirstScheduleQuest() { return 0; }

  // Rewards for watched videos.
  void InitAdsQuest();
  void LoadAdsQuest();
  void UpdateAdsQuest();
  void RefreshLimitedAdsQuest();
  void UpdateAdsQuestEpicBoxTime();
  bool IsReadyToWatchAdsQuest() const;
  const std::shared_ptr<AdsQuest>& GetAdsQuestEpicBox() const { return aqe; }
  const std::shared_ptr<AdsQuest>& GetAdsQuestNormalBox() const { return aqn; }
  const std::shared_ptr<AdsQuest>& GetAdsQuestGem() const { return aqg; }
  const std::shared_ptr<AdsQuest>& GetAdsQuestSpinTicket() const { return aqs; }
  const std::shared_ptr<AdsQuest>& GetAdsQuestGoldenTicket() const { return aqgt; }

  int m_Remote_AdsQuest_EpicBox = 43200; // seconds; not saved

 protected:
  // Not saved.
  DateTime m_LastTimeAcceptDailyQuest;
};
