/*
 * Sells a pack that pays a reward for each of several levels, and lets the player claim those
 * rewards as he passes the levels. The popup fills one row for each level, and a row asks the
 * profile whether the pack is bought, the level passed and the reward unclaimed. Rows keep no copy
 * of that state, so they must be updated after a purchase or a claim.
 */
#include "shop/PopupInvestPack.h"

#include "core/Utilss.h"
#include "data/GameData.h"
#include "data/RewardRecords.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/PackRecords.h"
#include "shop/ProductIDs.h"
#include "shop/PurchaseWatch.h"
#include "ui/base/Deadline.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UILevelPackReward)
REGISTER(PopupInvestPack)

namespace {

// Any other state counts as neither: the buy button is hidden and nothing can be claimed.
enum State { OFFERED = 1, BOUGHT };

}

void UILevelPackReward::Setup(const LevelReachPackReward& pack) {
  // Only the address is kept, so the record must outlive the row.
  m_LevelPack = &pack;
  const int passed = Profile().GetLevelPass();
  m_TextLevel->Set(GameText(86) + " " + std::to_string(pack.level));
  // The cast keeps the fraction: 15 levels of 20 give 0.75, not 0.
  m_UIProgressBar->SetProgress(double(passed) / pack.level);
  m_UIProgressBar->SetTextProgress(std::to_string(passed) + "/" + std::to_string(pack.level));
  // The row shows the first reward, but OnClaim gives them all. An empty list makes at(0) throw.
  m_Reward->Setup(*pack.rewards.at(0));
  UpdateStatus();
}

bool UILevelPackReward::IsClaimable() const {
  return Profile().GetInvestPackState() == BOUGHT && !Profile().IsClaimedInvestPack(m_LevelPack->id) &&
         Profile().GetLevelPass() >= m_LevelPack->level;
}

void UILevelPackReward::UpdateStatus() {
  m_Ticked->SetActive(Profile().IsClaimedInvestPack(m_LevelPack->id));
  m_ButtonClaim->SetActive(IsClaimable());
}

void UILevelPackReward::OnClaim() {
  // Asked again here, since the button shows the state of the last UpdateStatus.
  if (!IsClaimable()) return;
  for (const auto& reward : m_LevelPack->rewards) GiveReward(*reward, PACK_SOURCE::IAP_PACKAGE, m_Reward->Position());
  Profile().ClaimInvestPack(m_LevelPack->id);
  Profile().SaveDataToLocal(false);
  UpdateStatus();
}

void PopupInvestPack::Created() {
  UICanvas::Created();
  Tick(m_TextRemainingTime, [] { return Profile().GetRemainingInvestBuyTime(); });
}

void PopupInvestPack::Setup() {
  CloseWhenOver(*this, IsOver);
  const GameData& data = Catalogue();
  // The total is written out, not summed from the catalogue, so a change to the rewards must be
  // made here too.
  m_TextTotal->Set(GameText(169) + "35000");
  const auto& levels = data.GetInvestPackage();
  FillList(m_UILevelReachPackPools, m_UILevelReachPackPrefab, levels.size(),
           [&levels](UILevelPackReward& row, int i) { row.Setup(*levels[size_t(i)]); });
  m_ButtonBuy->Show(data.GetIAPPackageByProductID(kProductIDInvestPack)->GetCurrentPrice());
  UpdateRemainingTimeStatus();
}

bool PopupInvestPack::IsOver() {
  // The remaining time comes as text, so it is compared with what the formatter makes of zero
  // seconds.
  return Profile().GetInvestPackState() == OFFERED &&
         Profile().GetRemainingInvestBuyTime() == Utilss::GetTimeStringFromSecond(0);
}

void PopupInvestPack::UpdateRemainingTimeStatus() {
  const bool isOffered = Profile().GetInvestPackState() == OFFERED;
  m_TextRemainingTime->SetActive(isOffered);
  m_ButtonBuy->SetActive(isOffered);
}

void PopupInvestPack::OnBuy() {
  PurchaseWatch::Buy(this, std::string(kProductIDInvestPack), [this] {
    // Levels passed before the purchase become claimable at once.
    for (const Ref<UILevelPackReward>& row : m_UILevelReachPackPools) row->UpdateStatus();
    UpdateRemainingTimeStatus();
  });
}
