/*
 * Sells a machine's step from rank 1 to rank 2, at a lower price while a sale for that machine
 * lasts. Setup chooses the pack and OnBuyIap buys it; OnBuySuccess then shows both ranks' pictures
 * in the success panel, and OnBuySuccessClose closes the popup and goes on to the new machines.
 */
#include "shop/PopupSpecialUnlock.h"

#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "data/PartType.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerOffers.h"
#include "profile/ProfileManager.h"
#include "shop/PackRecords.h"
#include "shop/PackRows.h"
#include "shop/PurchaseWatch.h"
#include "ui/base/Deadline.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"
#include "ui/hangar/PopupUnlockSkill_ShipSucess.h"
#include "ui/hangar/UIUpgradeSuccess.h"

REGISTER(PopupSpecialUnlock)

void PopupSpecialUnlock::Setup(const std::vector<int>& machine) {
  // Any other number of values keeps the machine shown before, or machine 1 at first.
  if (machine.size() == 2) m_MachineID = machine[0], m_PartType = static_cast<PartType>(machine[1]);
  const GameData& data = Catalogue();
  const bool isSale = MyOffers().IsMachineSale(m_MachineID, m_PartType);
  const IAPPackage* base = data.GetUpgradeRankIAPPackage(m_MachineID, m_PartType);
  // isSale is captured as it was at Setup: a popup opened at the full price stays, and one opened
  // during a sale closes when the sale ends.
  CloseWhenOver(*this, [this, isSale] { return isSale && !MyOffers().IsMachineSale(m_MachineID, m_PartType); });
  iapPackage = isSale ? data.GetMachineSalePackage(m_MachineID, m_PartType) : base;
  uiUpgradeSuccess->SetActive(false);
  buttonUpgrade->SetActive(iapPackage);
  // The title and the VIP points come from the base pack even during a sale, so both packs are
  // needed.
  if (!iapPackage || !base) return;
  textTitle->Set(base->GetTitle());
  imgOldMachine->SetPicture(PictureAt(1));
  imgNewMachine->SetPicture(PictureAt(2));
  textVipPoint->Set(VipPointText(*base));
  buttonUpgrade->Show(iapPackage->GetCurrentPrice(), isSale ? base->GetCurrentPrice() : "");
  textRemainingSaleTime->SetActive(isSale);
}

Picture PopupSpecialUnlock::PictureAt(int rank) const {
  return SpriteManager::GetMachineSprite(m_MachineID, rank, 5, m_PartType);
}

void PopupSpecialUnlock::EachFrame() { textRemainingSaleTime->Set(MyOffers().GetRemainingMachineSaleTime()); }

void PopupSpecialUnlock::OnBuyIap() {
  // Set before the purchase starts, so that it is already in place when the purchase completes.
  ProfileManager::Instance()->IsInstantUnlock = true;
  PurchaseWatch::Buy(this, iapPackage->productID, [this] { OnBuySuccess(); });
}

void PopupSpecialUnlock::OnBuySuccess() {
  AnalyticsManager::LogInstantBuyDevice(m_MachineID, m_PartType);
  uiUpgradeSuccess->SetActive(true);
  uiUpgradeSuccess->Setup(PictureAt(1), PictureAt(2), 2);
  EventManager::TriggerEvent("UpdateShopInfo");
}

void PopupSpecialUnlock::OnBuySuccessClose() {
  GUIManager* root = GUIManager::Instance();
  // The rank popup is removed only if it is open.
  if (UICanvas* ranks = root->GetUICanvasByID(UIID::UPGRADE_RANK)) root->RemoveOpenedCanvas(ranks);
  OnClose();
  PopupUnlockSkill_ShipSucess::ShowNewMachines();
}
