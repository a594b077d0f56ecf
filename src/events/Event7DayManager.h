#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/ItemPackage.h"
#include "engine/DateTime.h"

// Seven days on which purchases bring more. A day qualifies with enough VIP points bought on it and pays its reward;
// qualifying days in a row open the final rewards. Remote configuration starts it, and each edition ends after a week.
class Event7DayManager {
 public:
  static constexpr int kDays = 7, kRounds = 4, minVipPoint = 500;
  static constexpr int kStreaks[kRounds] = {1, 3, 5, 7}; // for the final rewards

  static Event7DayManager* Instance();
  void UpdateRemoteConfig(); // starts it
  void Update();             // ends it in time
  bool IsOnEvent() const { return m_IsOnEvent; }
  void Purchase(int vipPoints);

  int GetIndayEvent() const; // from 1
  int GetRecharge(int day) const;
  int GetConsecutiveDays() const;
  std::string GetTimeEnd() const;
  bool IsClaimedDaily(int day) const;
  bool IsEnableDailyClaim(int day) const; // days before today, too
  bool IsClaimedFinal(int round) const;
  bool IsEnableFinalClaim(int round) const;
  bool IsMissedFinal(int round) const; // no longer within reach
  bool IsLogMess();                    // another final reward has just gone; true once for each

  static std::vector<ItemPackage> GetDailyRewards(int day);
  static ItemPackage GetFinalReward(int round); // one of its kind, drawn at the claim
  // Gives what is due, and tells what it was; nothing a second time.
  std::vector<ItemPackage> ClaimDaily(int day);
  std::vector<ItemPackage> ClaimFinal(int round);

 private:
  int CountMissedDays() const;
  void GiveUnclaimed();
  void Save(const std::string& start, const std::vector<int>& recharges, const std::vector<bool>& days,
            const std::vector<bool>& finals);

  bool m_IsOnEvent = false;
  DateTime m_StartDate;
};
