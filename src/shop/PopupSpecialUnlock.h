#pragma once

#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

struct IAPPackage;
class UIUpgradeSuccess;
enum class PartType;

// The next rank of a machine at once, for real money.
class PopupSpecialUnlock : public UICanvas {
 public:
  FIELDS(UICanvas, m_Title, m_OldMachine, m_NewMachine, m_VipPoint, m_RemainingSaleTime, m_ButtonUpgrade, m_Success)
  HANDLERS(UICanvas, Setup, OnBuyIap, OnBuySuccessClose)

  void Setup(const std::vector<int>& machine); // id and part type
  void EachFrame() override;
  void OnBuyIap();
  void OnBuySuccessClose();

 private:
  void OnBuySuccess();
  Picture PictureAt(int rank) const;

  Ref<Text> m_Title, m_VipPoint, m_RemainingSaleTime;
  Ref<Image> m_OldMachine, m_NewMachine;
  Ref<UIPriceButton> m_ButtonUpgrade;
  Ref<UIUpgradeSuccess> m_Success;
  const IAPPackage* iapPackage = nullptr;
  int m_MachineID = 1;
  PartType m_PartType{};
};
