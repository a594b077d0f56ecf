/*
 * Holds what a player has gained by paying and by loyalty, and answers what that entitles to.
 * Points lead to a rank, the rank sets limits in other parts of the profile and opens the IsGoodTo
 * questions, and rank, loyalty and level pass together choose the user tier. SavedVip is the saved
 * part; the discount, the tier and the working expiry date are not saved and must be restored
 * after a load.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/DateTime.h"
#include "engine/Fields.h"

struct UserTier;

// What loyal and paying players get: VIP ranks, loyalty, privilege cards, the subscription and the user tier.
struct SavedVip {
  // Length counted from the moment of activation.
  static constexpr int kSubscriptionDays = 10;

  int m_VipPoint = 0, m_VipRank = 0;
  // Ids of the claimed VIP packages, compared with ranks by IsClaimedVip.
  std::vector<int> m_ClaimedVip;
  // The reload time drops from 30 to 15 at VIP rank 2.
  int m_LoyaltyPoint = 0, m_FreeSpinReloadTime = 30;
  // Empty without a subscription; LoadSubscription then leaves the date as it is.
  std::string m_sPremiumSub1ExpiryDateTime;
  bool m_IsActivePremiumSub1 = false;
  int m_TotalGotPremiumGift = 0;
  int pc = 0, spc = 0; // daily gifts left on the privilege card and the senior one
  RECORD(m_VipPoint, m_VipRank, m_ClaimedVip, m_LoyaltyPoint, m_FreeSpinReloadTime, m_sPremiumSub1ExpiryDateTime,
         m_IsActivePremiumSub1, m_TotalGotPremiumGift, pc, spc)

  void Repair(); // brings what was read within its limits
};

class PlayerVip : public SavedVip {
 public:
  // VIP ranks and the user tier.
  void AddVipPoint(int vipPoint);
  void UpdateVipPoint();
  void ExecuteVipPermanentBenefit();
  void ClaimVip(int vipRank);
  bool IsClaimedVip(int rank) const;
  bool HasAnyVipToClaim() const;
  // Sets the bare number, without limits, benefits or tier. The next AddVipPoint looks the rank up
  // from the points again and replaces it.
  void SetVipRank(int rank) { m_VipRank = rank; }
  int GetVipRank() const { return m_VipRank; }
  int GetVipPoint() const { return m_VipPoint; }
  void UpdateMaxDailyTask();
  void UpdateMaxReviveTime();
  // Rank 0 would get 30 here as well, so IsGoodToEarnVipDailyGoldenTicket has to be asked first.
  int GetTotalVipDailyGoldenTicket() const { return m_VipRank == 1 ? 10 : 30; }
  int GetTotalVipDailyGem() const { return m_VipRank < 9 ? 50 : 100; }
  bool IsGoodToEarnVipDailyGoldenTicket() const { return m_VipRank >= 1; }
  bool IsGoodToEarnVipDailyGem() const { return m_VipRank >= 4; }
  bool IsGoodToDiscountSpinRollPrice() const { return m_VipRank >= 5; }
  bool IsGoodToUnlockLastDailyQuest() const { return m_VipRank >= 6; }
  bool IsGoodToDoubleDailyTaskReward() const { return m_VipRank >= 7; }
  bool IsGoodToUnlimitedLife() const { return m_VipRank >= 8; }
  bool IsGoodToDoubleDailyGift() const { return m_VipRank >= 9; }
  bool IsGoodToReleaseAllCondition() const { return m_VipRank >= 10; }
  bool IsGoodToGetPermanentReselect() const { return m_VipRank >= 10; }
  void UpdateUserTier();
  bool IsLoadedUserTier() const { return m_IsLoadedUserTier; }
  int GetUserTierId() const;
  bool IsGoodToReduceCooldownSpin() const { return m_VipRank > 0; }
  int GetUpgradeDiscountPer() const { return m_UpgradeDiscountPer; }
  void SetUpgradeDiscountPer(int percent) { m_UpgradeDiscountPer = percent; }
  void UpdateUpgradeDiscountPer();

  // Loyalty, privilege cards and the subscription.
  void IncreaseLoyaltyPoint();
  int GetLoyaltyPoint() const { return m_LoyaltyPoint; }
  // Adds to what is left, so renewing early loses nothing: 3 gifts left become 32.
  void ActivePrivilegeCard() { pc += 29; }
  // Has no floor of its own; IsUsingPrivilegeCard must be true beforehand.
  void ConsumePrivilegeCard() { --pc; }
  bool IsUsingPrivilegeCard() const { return pc > 0; }
  void ActiveSeniorPrivilegeCard() { spc += 29; }
  void ConsumeSeniorPrivilegeCard() { --spc; }
  bool IsUsingSeniorPrivilegeCard() const { return spc > 0; }
  void ActivePremiumSub1(bool isActive);
  bool IsGoodToGetDailyPremiumSub1() const;
  bool IsActivedPremiumSub1() const { return m_IsActivePremiumSub1; }
  std::string GetRemainingTimePremiumSub1() const;

 protected:
  void LoadSubscription();

  // Not saved.
  DateTime m_PremiumSub1ExpiryDateTime;
  int m_UpgradeDiscountPer = 0;
  bool m_IsLoadedUserTier = false;
  // Points into the catalogue's tier table and owns nothing, so that entry must outlive it. Null
  // until a tier fits, which GetUserTierId reports as 1.
  const UserTier* currentUserTier = nullptr;
};
