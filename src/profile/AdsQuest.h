/*
 * Keeps the counts and the timer of one repeatable video quest. The steps are separate, and the
 * caller joins them: Collect counts a video, Consume uses the timer's charge, and Claim closes a
 * round once IsGoodToClaim holds.
 */
#pragma once

#include <memory>
#include <string>

#include "data/ItemPackage.h"
#include "engine/Fields.h"
#include "profile/TimeRefillUnit.h"

// A standing offer: watch a video, claim the reward, wait for the next one.
struct AdsQuest {
  int i = 0;  // id
  int c = 0;  // watched toward the goal
  int g = 1;  // goal
  int m = 0;  // claims today
  int l = -1; // daily limit, -1 for none
  MiniTimeRefill t;
  std::shared_ptr<ItemPackage> m_ItemPackage;
  RECORD(i, c, g, m, l, t, m_ItemPackage)

  void Init(int id, int goal, int cooldownTime, int limit);
  void SetReadyTriggerName(const std::string& name) { t.SetTriggerName(name); }
  void Load() { t.Load(); }
  void Update() { t.Update(); }
  void Consume() { t.Consume(1); }
  void SetAdsCooldownTime(int seconds) { t.SetupRefillTime(seconds, false); }
  void SetLimit(int limit) { l = limit; }
  // Has to be called when a new day begins, since nothing in here looks at the date.
  void ResetLimit() { m = 0; }
  void SetRewards(std::shared_ptr<ItemPackage> reward) { m_ItemPackage = std::move(reward); }
  const std::shared_ptr<ItemPackage>& GetRewards() const { return m_ItemPackage; }
  void Collect() { ++c; }
  // Doesn't check the goal itself. Videos beyond the goal are not carried over.
  void Claim() { c = 0, ++m; }
  int GetGoal() const { return g; }
  // 2 of 3 gives about 0.67; a goal of 0 counts as reached, which also avoids dividing by it.
  double GetProgress() const { return g > 0 ? double(c) / g : 1; }
  std::string GetProgressString() const { return std::to_string(c) + "/" + std::to_string(g); }
  std::string GetLimitProgress() const { return std::to_string(m) + "/" + std::to_string(l); }
  std::string GetRemainingTime() const { return t.GetTimeToNextAdd(6); }
  bool IsWaiting() const { return t.GetCurrentValue() == 0; }
  // A limit of 0 closes the quest from the start, as 0 >= 0.
  bool IsLimited() const { return l != -1 && m >= l; }
  bool IsUnlimited() const { return l == -1; }
  bool IsGoodToClaim() const { return c >= g; }
  bool IsReadyToWatch() const { return !IsLimited() && t.GetCurrentValue() >= 1; }
};
