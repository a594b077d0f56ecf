#pragma once

#include <string>
#include <vector>

#include "engine/DateTime.h"
#include "events/Event7DayConfig.h"

// Seven days on which purchases bring more. A day qualifies with enough VIP points bought on it and pays its reward;
// qualifying days in a row open the final rewards. Remote configuration starts it, and each edition ends after a week.
class Event7DayManager {
 public:
  static constexpr const char* Key_ReloadAllUI = "Event7DayUI_ReloadAllUI"; // raised at every change
  static constexpr int kDays = Event7DayConfig::kDays, kRounds = Event7DayConfig::kRounds, minVipPoint = 500;
  static constexpr int kStreaks[kRounds] = {1, 3, 5, 7}; // for the final rewards

  static Event7DayManager* Instance();
  void UpdateRemoteConfig();
  void StartEventByServer(); // or goes on with the week that has begun; one that is over doesn't come again
  void Update();             // ends it in time
  bool IsOnEvent() const { return m_IsOnEvent; }
  void Purchase(int vipPoints);

  int GetIndayEvent() const; // from 1
  int GetRecharge(int day) const;
  std::string GetProcesVipPointToDay() const; // "300 / 500"
  int GetConsecutiveDays() const;
  std::string GetTimeEnd() const;
  bool IsClaimedDaily(int day) const;
  bool IsEnableDailyClaim(int day) const; // days before today, too
  bool IsClaimedFinal(int round) const;
  bool IsEnableFinalClaim(int round) const;
  int GetMissDayEvent() const;             // how many days before today
  bool GetMissFinalRound(int round) const; // no longer within reach
  bool IsLogMess();                        // another final reward has just gone; true once for each

  const std::vector<Event7DayDailyReward>& GetListDailyConfigs() const { return config.listDailyRewards; }
  const std::vector<Event7DayFinalReward>& GetListFinalConfigs() const { return config.listFinalRewards; }
  // Gives what is due, and tells what it was; nothing a second time.
  std::vector<ItemPackage> OnClaimDaily(int day);
  std::vector<ItemPackage> OnClaimFinal(int round);

 private:
  bool IsEndEvent7Day() const;
  bool IsClockBehind() const;
  void EndEvent();
  void GiveUnclaimed();
  void ResetEvent(const std::string& start);
  void SaveDataToServer(const std::string& start, const std::vector<int>& recharges, const std::vector<bool>& days,
                        const std::vector<bool>& finals);

  Event7DayConfig config;
  int m_Edition = 1; // the makers' number, which the record keeps
  bool m_IsOnEvent = false;
  DateTime startDate;
};
