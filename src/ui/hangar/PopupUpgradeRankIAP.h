#pragma once

#include <array>

#include "data/PartType.h"
#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

class UIUpgradeSuccess;
struct IAPPackage;

// Pieces for real money. To a machine of rank A they are sold as rank S at once.
class PopupUpgradeRankIAP : public UICanvas {
 public:
  FIELDS(UICanvas, imgOldMachine, imgNewMachine, imgMachine, panelInstantUpgradeImage, panelUpgradeImage, panelSale,
         textTitle, textRequiredPiece, textVipPoint, buttonUpgrade, uiUpgradeSuccess, m_ItemSample)
  HANDLERS(UICanvas, Setup, OnBuyIap, OnBuySuccessClose)

  void OnBack() override;
  void Setup(std::array<int, 2> machine); // its id and its PartType
  void OnBuyIap();
  void OnBuySuccessClose();

 private:
  void SetupInstantUpgrade();
  void SetupUpgrade();
  IAPPackage& GetIAPPackage() const; // whose contents are shown
  void OnBuySuccess();

  Ref<Image> imgOldMachine, imgNewMachine, imgMachine;
  Ref<Object> panelInstantUpgradeImage, panelUpgradeImage, panelSale, textRequiredPiece;
  Ref<Text> textTitle, textVipPoint;
  Ref<UIPriceButton> buttonUpgrade;
  Ref<UIUpgradeSuccess> uiUpgradeSuccess;
  Ref<UIItemPack> m_ItemSample;
  std::vector<Ref<UIItemPack>> uiItemPackages;
  IAPPackage* iapPackage = nullptr;
  int machineID = 1, machineRank = level_rank_A;
  PartType partType = PartType::MAIN;
  bool isInstantUpgrade = false;
};
