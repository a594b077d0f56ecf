/*
 * Declares a popup that offers one machine's upgrade and, once it is bought, shows the success
 * panel it holds.
 */
#pragma once

#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

struct IAPPackage;
class UIUpgradeSuccess;
// Declared without its values, which is enough for a member and for the {} that sets it to zero.
enum class PartType;

// The next rank of a machine at once, for real money.
class PopupSpecialUnlock : public UICanvas {
 public:
  FIELDS(UICanvas, textTitle, imgOldMachine, imgNewMachine, textVipPoint, textRemainingSaleTime, buttonUpgrade,
         uiUpgradeSuccess)
  HANDLERS(UICanvas, Setup, OnBuyIap, OnBuySuccessClose)

  void Setup(const std::vector<int>& machine); // id and part type
  void EachFrame() override;
  void OnBuyIap();
  void OnBuySuccessClose();

 private:
  void OnBuySuccess();
  Picture PictureAt(int rank) const;

  Ref<Text> textTitle, textVipPoint, textRemainingSaleTime;
  Ref<Image> imgOldMachine, imgNewMachine;
  Ref<UIPriceButton> buttonUpgrade;
  Ref<UIUpgradeSuccess> uiUpgradeSuccess;
  // Null if the machine has no pack; the buy button is then hidden.
  const IAPPackage* iapPackage = nullptr;
  int m_MachineID = 1;
  PartType m_PartType{};
};
