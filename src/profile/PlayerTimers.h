/*
 * Keeps the part of the player's record that depends on time: counters that refill, the daily gift
 * and the time spent online. SavedTimers holds what goes into the save, and PlayerTimers adds the
 * operations, many of them a single call handed on to one TimeRefillUnit. Dates and play times are
 * saved as text and have working members of type DateTime or double that are not saved, so those
 * must be filled after a load before anything relies on them. The protected methods can be run
 * only from this class or one derived from it.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/DateTime.h"
#include "engine/Fields.h"
#include "profile/TimeRefillUnit.h"

// What time gives: refilling counters, the new day, the daily gift and the time online.
struct SavedTimers {
  TimeRefillUnit m_LifeRefill, m_FreeSpinRefill, m_AdsSpinRefill, m_FreeNormalBoxRefill, m_AdsNormalBoxRefill,
      m_AdsEpicBoxRefill, m_AlienEventShopCooldownRefill, m_CraftRF, m_FreeDeviceAds, m_eventsale_month, fDuelTk;
  // The saved text of m_DailyGiftTime; the two members differ in name by the "s".
  std::string m_sDailyGiftTime;
  int m_DailyGiftIndex = 0, m_CurrentDailyGift = 0;
  // Times are kept as text as well, and "0" gives a new player a number that can be read back.
  std::string m_sDailyCoopPlayTime, m_sCurrentCountingOnlineDate, m_sCurrentOnlineTime = "0";
  // Ids of the online rewards already taken, in the order of claiming.
  std::vector<int> m_ClaimedOnlineReward;
  std::string m_sTotalPlayTime = "0", m_sLastPlayedDay;
  // The list of what belongs to the record: a new field that should outlast a restart has to be
  // named here too.
  RECORD(m_LifeRefill, m_FreeSpinRefill, m_AdsSpinRefill, m_FreeNormalBoxRefill, m_AdsNormalBoxRefill,
         m_AdsEpicBoxRefill, m_AlienEventShopCooldownRefill, m_CraftRF, m_FreeDeviceAds, m_eventsale_month, fDuelTk,
         m_sDailyGiftTime, m_DailyGiftIndex, m_CurrentDailyGift, m_sDailyCoopPlayTime, m_sCurrentCountingOnlineDate,
         m_sCurrentOnlineTime, m_ClaimedOnlineReward, m_sTotalPlayTime, m_sLastPlayedDay)

  void Repair(); // brings what was read within its limits
};

class PlayerTimers : public SavedTimers {
 public:
  // Lives.
  bool AddLife(int amount) { return m_LifeRefill.Add(amount); }
  // Hands the amount on without asking IsEnoughLifeToPlay and reports nothing back, so the
  // question belongs before the call.
  void ConsumeLife(int amount) { m_LifeRefill.Consume(amount); }
  int GetCurrentLife() const { return m_LifeRefill.GetCurrentValue(); }
  // Read straight from the counter, so there is no second copy of the limit to keep in step.
  // PlayerVip raises it through SetMaxLife to 25 at rank 4 and to 30 at rank 6.
  int GetMaxLife() const { return m_LifeRefill.m_MaxVlue; }
  void SetMaxLife(int amount);
  std::string GetTimeToNextAdd() const { return m_LifeRefill.GetTimeToNextAdd(2); }
  bool IsEnoughLifeToPlay(int amount) const;
  // Boss mode follows the same rule as an ordinary level; a change in IsEnoughLifeToPlay reaches
  // both.
  bool IsEnoughLifeToPlayBossMode(int amount) const { return IsEnoughLifeToPlay(amount); }

  // Free and watched spins, boxes, tickets, crafts, and the alien shop.
  int GetFreeSpin() const { return m_FreeSpinRefill.GetCurrentValue(); }
  bool IsGoodToFreeSpin() const { return GetFreeSpin() > 0; }
  // From VIP rank 1 on, PlayerVip::ExecuteVipPermanentBenefit gives this counter a refill time of
  // 900.
  void ConsumeFreeSpin() { m_FreeSpinRefill.Consume(1); }
  std::string GetTimeToNextFreeSpin() const { return m_FreeSpinRefill.GetTimeToNextAdd(3); }
  int GetAdsSpin() const { return m_AdsSpinRefill.GetCurrentValue(); }
  void ConsumeAdsSpin() { m_AdsSpinRefill.Consume(1); }
  std::string GetTimeToNextAdsSpin() const { return m_AdsSpinRefill.GetTimeToNextAdd(3); }
  int GetFreeNormalBox() const { return m_FreeNormalBoxRefill.GetCurrentValue(); }
  void ConsumeFreeNormalBox() { m_FreeNormalBoxRefill.Consume(1); }
  std::string GetTimeToNextFreeNormalBox() const { return m_FreeNormalBoxRefill.GetTimeToNextAdd(3); }
  int GetAdsNormalBox() const { return m_AdsNormalBoxRefill.GetCurrentValue(); }
  void ConsumeAdsNormalBox() { m_AdsNormalBoxRefill.Consume(1); }
  std::string GetTimeToNextAdsNormalBox() const { return m_AdsNormalBoxRefill.GetTimeToNextAdd(2); }
  int GetAdsEpicBox() const { return m_AdsEpicBoxRefill.GetCurrentValue(); }
  void ConsumeAdsEpicBox() { m_AdsEpicBoxRefill.Consume(1); }
  std::string GetTimeToNextAdsEpicBox() const { return m_AdsEpicBoxRefill.GetTimeToNextAdd(3); }
  bool IsHasFreeWatchDuelTicket() const { return fDuelTk.GetCurrentValue() > 0; }
  void ConsumeFreeWatchDuelTicket() { fDuelTk.Consume(1); }
  std::string GetRemainingTimeToFreeWatchDuelTicket() const { return fDuelTk.GetTimeToNextAdd(3); }
  int GetFreeDeviceAds() const { return m_FreeDeviceAds.GetCurrentValue(); }
  void ConsumeFreeDeviceAds() { m_FreeDeviceAds.Consume(1); }
  int GetCraftingTime() const { return m_CraftRF.GetCurrentValue(); }
  void ConsumeCraftTime() { m_CraftRF.Consume(1); }
  void AddCraftTime(int amount) { m_CraftRF.Add(amount); }
  std::string GetCraftingTimeRefill() const { return m_CraftRF.GetTimeToNextAdd(2); }
  // Here the counter serves as a cooldown: a value above zero means that a reset is due, and
  // ConsumeAutoResetAlienShop uses it up.
  bool IsGoodToResetAlienShop() const { return m_AlienEventShopCooldownRefill.GetCurrentValue() > 0; }
  void ConsumeAutoResetAlienShop() { m_AlienEventShopCooldownRefill.Consume(1); }
  std::string GetAutoResetAlienEventShopCooldown() const { return m_AlienEventShopCooldownRefill.GetTimeToNextAdd(3); }
  std::string GetTimeToNextEventSale_Month() const { return m_eventsale_month.GetTimeToNextAdd(4); }

  // The end of the day.
  double GetRemainingSecondsToReset() const;
  // Stores the result as it is at this moment; the member then stands still until the next call,
  // while GetRemainingSecondsToReset works it out anew.
  void UpdateRemainingSecondToReset() { m_RemainingSecondToReset = GetRemainingSecondsToReset(); }
  std::string GetRemainingTimeToResetFeature() const;
  std::string GetDayResetTime() const;
  std::string GetTimeToNextResetDailyQuest() const;
  bool IsNeedToResetCoopPlayTome(DateTime currentDateTime) const;

  // The daily gift and the time online.
  bool IsLoginInNewDay(DateTime currentDateTime) const;
  // Takes the moment from the caller, as IsLoginInNewDay does, so that the test and the claim can
  // share one reading of the clock and not fall on two sides of midnight.
  void OnClaimDailyGift(DateTime currentDateTime);
  int GetDailyGiftIndex() const { return m_DailyGiftIndex; }
  void IncreaseDailyGift();
  int GetCurrentDailyGift() const { return m_CurrentDailyGift; }
  void LoadOnlineGoals();
  void UpdateOnlineTime();
  void ResetOnlineTime();
  // Appends without looking for the id; asking IsClaimedOnlineRewards first keeps an id from
  // standing in the list twice.
  void ClaimOnlineReward(int id) { m_ClaimedOnlineReward.push_back(id); }
  bool IsClaimedOnlineRewards(int id) const;
  double GetCurrentOnlineTime() const { return m_CurrentOnlineTime; }
  bool HasAnyOnlineTimeToClaim() const;
  void LoadTotalPlayTime();
  double GetTotalPlayTime() const { return m_TotalPlayTime; }

 protected:
  void MakeTimers();
  void RepairTimers();
  void LoadTimers();
  void UpdateTimers();
  void SaveTimers();
  void LoadOnlineTime();

  // Not saved.
  DateTime m_DailyGiftTime, m_CurrentCountingOnlineDate, m_LastPlayedDay, m_CoopPlayTimeReset;
  double m_CurrentOnlineTime = 0, m_TotalPlayTime = 0, m_RemainingSecondToReset = 0;
  // Not part of the record, so the list is empty in a new run until it is filled again.
  std::vector<double> m_OnlineTimeGoals;
};
