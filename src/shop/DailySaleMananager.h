#pragma once

#include "engine/Component.h"

struct IAPPackage;

// The main menu's offer button.
class DailySaleMananager : public Component {
 public:
  void Enabled() override { SetActive(false); }
  void UpdateAllSale() {}
  void ShowPack() {}
  void CheckerStarterPack() {}
  const IAPPackage* GetStarterPackCurrent() const { return nullptr; }
};
