#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/BigNumber.h"
#include "engine/Fields.h"
#include "profile/SavedRecords.h"

// The weekly event, the alien week and its shop, and the seven days of recharging.
struct SavedSeasons {
  static constexpr int kSecondWeeklyTotalStart = 137;

  std::map<std::string, std::string> wev;             // items of each weekly event
  std::map<std::string, std::string> wev_once, devt;  // those of this week, and a second total of them
  std::map<std::string, std::string> wev_once_status; // whether this week's reward is claimed
  std::map<std::string, std::string> wev_bs;          // what is bought in each event's shop
  std::vector<EventShopConfig> eashop;                // the alien shop's rows
  std::vector<QuillorEventData> m_EventData;
  std::optional<std::string> m_AlienWeekDataOld;
  std::string m_AlienWeekDataCurrent, event7day_sDateBegin = "0";
  int event7day_check = -1;
  std::vector<int> event7day_rechargeDays;
  std::vector<std::string> event7day_isClaimedDays, event7day_isClaimedFinals;
  int nos = 0; // only kept
  RECORD(wev, wev_once, wev_once_status, wev_bs, devt, eashop, m_EventData, m_AlienWeekDataOld, m_AlienWeekDataCurrent,
         event7day_sDateBegin, event7day_check, event7day_rechargeDays, event7day_isClaimedDays,
         event7day_isClaimedFinals, nos)
};

class PlayerSeasons : public SavedSeasons {
 public:
  // The weekly event `we` and the seven-day event.
  void AddWeeklyEventItem(int amount, int we);
  void ConsumeWeeklyEventItem(int amount, int we);
  const BigNumber& GetWeeklyEventItem(int we) const;
  bool IsEnoughWeeklyEventItem(int amount, int we) const; // more than the amount
  void AddCurrentWeeklyEventItem(int amount);
  BigNumber GetCurrentWeekEventIten() const;
  bool IsCurrentWeeklyEventQuestComplete() const;
  bool GetCurrentWeekClaimStatus() const;
  void SetCurrentWeekClaimedStatus();
  bool IsBoughtWeeklyEventItem(int id, int we) const;
  void TickBoughtEventShop(int id, int we);
  void ClearBoughtEventShop(int we);
  void InitWeeklyEventItem();
  void InitEvent7Day();
  void SaveEvent7Day(const std::string& dateBegin, const std::vector<int>& rechargeDays,
                     const std::vector<bool>& isClaimedDays, const std::vector<bool>& isClaimedFinals, int check);
  const std::string& Event7Day_GetDateBegin() const { return event7day_sDateBegin; }
  std::vector<int>& Event7Day_GetRechargeDays() { return event7day_rechargeDays; }
  std::vector<bool> Event7Day_GetClaimDays() const;
  std::vector<bool> Event7Day_GetClaimFinals() const;
  void UpdateEventItemToData();

  // The alien week and its shop.
  static std::string GetWeekOfYearString(); // for the cloud: it changes with the year, and comes again in the next
  static std::string GetWeekMark();         // for the record: the day on which the week began
  void SetAlienWeekDataOld() { m_AlienWeekDataOld = GetWeekMark(); }
  void AddAlienShopEvent(const EventShopConfig& row) { eashop.push_back(row); }
  void ClearAlienShopEvent() { eashop.clear(); }
  const std::vector<EventShopConfig>& GetAlienShopEvent() const { return eashop; }
  QuillorEventData GetEventDataByID(int id) const;

 private:
  // Not saved.
  std::map<int, BigNumber> m_WEV;
  std::map<std::string, BigNumber> m_WEV_ONCE, m_Tyu;
  std::map<std::string, std::string> m_WEV_ONCE_CLAIM_STATUS;
  std::map<int, std::vector<bool>> m_WEV_BS;
};
