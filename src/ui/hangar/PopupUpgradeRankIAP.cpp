#include "ui/hangar/PopupUpgradeRankIAP.h"

#include "core/EventManager.h"
#include "data/GameData.h"
#include "data/PartItems.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"
#include "profile/PlayerOffers.h"
#include "shop/PackRecords.h"
#include "shop/PurchaseWatch.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/hangar/UIUpgradeSuccess.h"

REGISTER(PopupUpgradeRankIAP)

namespace {

int PiecesAt(int rank) { return rank == level_rank_SSS ? 80 : rank == level_rank_SS ? 60 : 40; }

}

IAPPackage& PopupUpgradeRankIAP::GetIAPPackage() const {
  IAPPackage* prime = iapPackage->isSale ? iapPackage->GetPrimeIAPPackage() : nullptr;
  return prime ? *prime : *iapPackage;
}

void PopupUpgradeRankIAP::Setup(std::array<int, 2> machine) {
  machineID = std::max(machine[0], 1);
  partType = PartType(machine[1]);
  machineRank = MyMachines().GetMachineRankByID(machineID, partType);
  const GameData& data = GameManager::GameData();
  const bool isOnSale = MyOffers().IsMachineSale(machineID, partType);
  iapPackage = isOnSale ? data.GetMachineSalePackage(machineID, partType) : nullptr;
  if (!iapPackage) iapPackage = data.GetUpgradeRankIAPPackage(machineID, partType);
  if (!iapPackage) return;
  IsOpenPrevious = true;
  isInstantUpgrade = machineRank == level_rank_A;
  isInstantUpgrade ? SetupInstantUpgrade() : SetupUpgrade();

  const IAPPackage& pack = GetIAPPackage();
  FillList(uiItemPackages, m_ItemSample, pack.GetItemPacks().size(),
           [&pack](UIItemPack& tile, int i) { tile.Setup(*pack.GetItemPacks()[size_t(i)]); });
  textTitle->Set(data.GetMachineTitle(partType, machineID));
  textVipPoint->Set("+" + std::to_string(pack.vipPoint));
  panelSale->SetActive(isOnSale);
  buttonUpgrade->Show(iapPackage->GetCurrentPrice(), isOnSale ? pack.GetCurrentPrice() : "");
  textRequiredPiece->SetActive(isInstantUpgrade);
  panelInstantUpgradeImage->SetActive(isInstantUpgrade);
  panelUpgradeImage->SetActive(!isInstantUpgrade);
  uiUpgradeSuccess->SetActive(false);
}

void PopupUpgradeRankIAP::SetupInstantUpgrade() {
  const int level = MyMachines().GetPartLevelByID(machineID, partType) / 10 + 1;
  imgOldMachine->SetPicture(Hub().GetUIDeviceSprite(machineID, level_rank_A, level, partType));
  imgNewMachine->SetPicture(Hub().GetUIDeviceSprite(machineID, level_rank_S, level, partType));
}

// The purchase gives what the pack's own rows say.
void PopupUpgradeRankIAP::SetupUpgrade() {
  imgMachine->SetPicture(Hub().GetPieceSprite(machineID, partType));
  for (const IAPPackage* pack : {iapPackage, &GetIAPPackage()})
    for (const auto& row : pack->GetItemPacks())
      if (IsPiece(row->item)) row->amount = PiecesAt(machineRank);
}

void PopupUpgradeRankIAP::OnBuyIap() {
  if (iapPackage && !IsClosing) PurchaseWatch::Buy(this, iapPackage->productID, [this] { OnBuySuccess(); });
}

void PopupUpgradeRankIAP::OnBuySuccess() {
  if (isInstantUpgrade) {
    uiUpgradeSuccess->Setup(imgOldMachine->Source, imgNewMachine->Source, level_rank_S);
  } else {
    OnClose();
    EventManager::TriggerEvent("BuyPieceSuccess");
  }
  EventManager::TriggerEvent("UpdateShopInfo");
}

void PopupUpgradeRankIAP::OnBack() { uiUpgradeSuccess->GetObject()->IsSelfActive() ? OnBuySuccessClose() : OnClose(); }

// Back to the hangar: the machine has the rank that the popup below asks for.
void PopupUpgradeRankIAP::OnBuySuccessClose() {
  GUIManager* screens = GUIManager::Instance();
  screens->RemoveOpenedCanvas(screens->GetUICanvasByID(UIID::UPGRADE_RANK));
  IsOpenPrevious = false;
  OnClose();
  screens->RemoveOpenedCanvas(this);
}
