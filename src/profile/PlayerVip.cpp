// VIP ranks, loyalty and the subscription.

#include "core/EventManager.h"
#include "core/Utilss.h"
#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "online/AnalyticsManager.h"
#include "online/AppsFlyerManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "profile/Raise.h"
#include "profile/SavedTexts.h"
#include "shop/PackRecords.h"

// Points, loyalty and the gifts left on both cards may not be negative, and the rank must lie from
// 0 to 10: a saved 12 becomes 10, a saved -1 becomes 0.
void SavedVip::Repair() {
  FloorAtZero({&m_VipPoint, &m_LoyaltyPoint, &pc, &spc});
  m_VipRank = std::clamp(m_VipRank, 0, 10);
}

// VIP ranks.

void PlayerVip::AddVipPoint(int vipPoint) {
  // The old rank is kept because the new one is looked up from the total of points and not counted
  // up. One large purchase can therefore skip ranks, and the tests below compare against this
  // value.
  const int before = m_VipRank;
  Raise(m_VipPoint, vipPoint);
  m_VipRank = Catalogue().GetVipRank(m_VipPoint);
  // Looks at the rank reached: going from 0 straight to 3 reports 3 and not 1.
  if (m_VipRank > before && (m_VipRank == 1 || m_VipRank == 3)) {
    AnalyticsManager::LogEventConversionVipRank(m_VipRank);
    AppsFlyerManager::SendEvent("Vip_" + std::to_string(m_VipRank));
  }
  // The tier depends on the rank among other things, so a rise calls for a new choice.
  if (m_VipRank > before) UpdateUserTier();
  AnalyticsManager::SetUserVipRankToUserProperty(m_VipRank);
  ExecuteVipPermanentBenefit();
  // Triggered after the rank and its benefits are set, so that listeners find the new values.
  for (const char* event : {"UpdateQuest", "UpdateQuestReward", "UpdateVipRank"}) EventManager::TriggerEvent(event);
  Catalogue().UpdateDailyGiftContent();
}

// Credits the VIP points of purchases not yet counted. m_ExecutedPack holds positions in
// m_BoughtPack, not pack ids, so a pack bought twice counts twice: with m_BoughtPack {7, 7} and
// m_ExecutedPack {0}, position 1 is still credited.
void PlayerVip::UpdateVipPoint() {
  PlayerProfile& record = Whole(this);
  for (int place = 0; place < int(record.m_BoughtPack.size()); ++place) {
    if (std::ranges::count(record.m_ExecutedPack, place) > 0) continue;
    // Marked before the pack is looked up, so a pack the catalogue does not know is passed over
    // for good and a second call adds nothing.
    record.m_ExecutedPack.push_back(place);
    if (const IAPPackage* pack = Catalogue().GetIAPPackByID(record.m_BoughtPack[size_t(place)]))
      AddVipPoint(pack->vipPoint);
  }
}

// Applies the benefits by setting fixed values, not by adding, so it can run after each gain of
// points without piling them up. Below a threshold the values stay as they are.
void PlayerVip::ExecuteVipPermanentBenefit() {
  PlayerProfile& record = Whole(this);
  if (m_VipRank >= 1) record.m_FreeSpinRefill.SetupRefillTime(900);
  if (m_VipRank >= 2) {
    m_FreeSpinReloadTime = 15;
    record.m_MaxCarriableSuperShield = 2;
    record.m_ThreshLGPoint = 3;
  }
  // Has to follow the block above: at rank 7 that block sets the shield limit to 2 and this call
  // raises it to 3. In the other order 2 would remain.
  record.UpdateMaxCarriableSuperBooster();
  if (m_VipRank >= 4) record.SetMaxLife(m_VipRank >= 6 ? 30 : 25);
  UpdateMaxReviveTime();
  UpdateMaxDailyTask();
  if (IsGoodToGetPermanentReselect()) record.m_PermanentReselect = 1;
}

void PlayerVip::UpdateMaxDailyTask() {
  if (IsGoodToUnlockLastDailyQuest()) Whole(this).m_MaxDailyQuestAmount = 5;
}
void PlayerVip::UpdateMaxReviveTime() {
  // Ranks 5 to 8 allow 2 revivals, ranks 9 and 10 allow 3; below that the saved value stands.
  if (m_VipRank >= 5) Whole(this).m_MaxReviveTime = m_VipRank >= 9 ? 3 : 2;
}

// Adds up the percentages from nothing: rank 3 with the subscription gives 10 + 15 + 10 = 35. The
// sum is not saved, so it must be worked out again after a load; ClaimVip and ActivePremiumSub1
// also renew it.
void PlayerVip::UpdateUpgradeDiscountPer() {
  m_UpgradeDiscountPer = (m_VipRank >= 1 ? 10 : 0) + (m_IsActivePremiumSub1 ? 15 : 0) + (m_VipRank >= 3 ? 10 : 0);
}

void PlayerVip::ClaimVip(int vipRank) {
  constexpr int kCardLevel = 3;
  const VipPackage* package = Catalogue().GetVipPackageByRank(vipRank);
  // An unknown rank stops here, before anything is handed out. Whether the rank is reached or
  // already claimed is not tested, so the caller has to know.
  if (!package) throw std::out_of_range("no VIP rank " + std::to_string(vipRank));
  for (const auto& item : package->GetPackage())
    if (item->item == Item::CARD || item->item == Item::RANDOM_CARD)
      Whole(this).UnlockCard(item->id2, kCardLevel, true);
    else
      ProfileManager::Instance()->ProcessItemPack(*item, PACK_SOURCE::VIP, true);
  // IsClaimedVip searches this list for a rank, so a package's id has to equal its rank.
  m_ClaimedVip.push_back(package->id);
  UpdateUpgradeDiscountPer();
  EventManager::TriggerEvent("UpdatePreBooster");
  Whole(this).SaveDataToLocal(false);
}

bool PlayerVip::IsClaimedVip(int rank) const { return std::ranges::count(m_ClaimedVip, rank) > 0; }
bool PlayerVip::HasAnyVipToClaim() const {
  // Rank 0 gives no round and so false. The limit of 10 also covers a higher number put in through
  // SetVipRank.
  for (int rank = 1; rank <= std::min(m_VipRank, 10); ++rank)
    if (!IsClaimedVip(rank)) return true;
  return false;
}

void PlayerVip::UpdateUserTier() {
  const auto& tiers = Catalogue().GetUserTierConfig();
  // Goes from the highest tier down, so the first one that fits is the best. A tier missing from
  // the configuration is passed over, and if none fits the former choice stays.
  for (int id = 6; id >= 1; --id) {
    const auto tier = tiers.find(id);
    if (tier == tiers.end() || !tier->second.IsGoodToGet(m_LoyaltyPoint, m_VipRank, Whole(this).GetLevelPass()))
      continue;
    currentUserTier = &tier->second;
    break;
  }
  Log::Info("User Tier " + std::to_string(GetUserTierId()));
  m_IsLoadedUserTier = true;
}
int PlayerVip::GetUserTierId() const { return currentUserTier ? currentUserTier->id : 1; }

// The subscription, and loyalty.

void PlayerVip::ActivePremiumSub1(bool isActive) {
  // Activating a running subscription changes nothing, so it does not start the ten days again.
  if (isActive == m_IsActivePremiumSub1) return;
  m_IsActivePremiumSub1 = isActive;
  if (isActive) m_PremiumSub1ExpiryDateTime = Clock::Local().AddDays(kSubscriptionDays);
  // Ending it empties the saved text but leaves the date member alone; the flag is what tells that
  // the date no longer counts.
  m_sPremiumSub1ExpiryDateTime = isActive ? m_PremiumSub1ExpiryDateTime.Text() : "";
  UpdateUpgradeDiscountPer();
}

void PlayerVip::LoadSubscription() {
  if (!m_sPremiumSub1ExpiryDateTime.empty())
    m_PremiumSub1ExpiryDateTime = SavedDate(m_sPremiumSub1ExpiryDateTime, Clock::Local(), kSubscriptionDays);
}

bool PlayerVip::IsGoodToGetDailyPremiumSub1() const {
  // Both are needed: reaching the date does not clear the flag, and a date may remain after the
  // subscription was ended.
  return m_IsActivePremiumSub1 && Clock::Local() < m_PremiumSub1ExpiryDateTime;
}
std::string PlayerVip::GetRemainingTimePremiumSub1() const {
  return Utilss::GetTextCoolDown(m_PremiumSub1ExpiryDateTime - Clock::Local());
}

void PlayerVip::IncreaseLoyaltyPoint() {
  Raise(m_LoyaltyPoint, 1);
  AnalyticsManager::SetLoyaltyToUserProperty(m_LoyaltyPoint);
}
