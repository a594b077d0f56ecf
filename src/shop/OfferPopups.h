#pragma once

#include <functional>
#include <string>

#include "data/ItemPackage.h"
#include "ui/base/UICanvas.h"

struct IAPPackage;

// The screens that the hub opens around purchases. As long as one isn't there, its offer leads on at once.

class PopupSpecialOffer : public UICanvas {
 public:
  virtual void LoadPack() = 0; // of the sale that the player's record names
};

class StarterPack : public UICanvas {
 public:
  virtual void InitPack() = 0;
  virtual void SelectPack(const IAPPackage& pack, bool isUpdate) = 0;
};

// What a purchase has brought, or that it failed.
class PanelIAPReward : public Component {
 public:
  virtual void SetTitle(const std::string& title) = 0;
  virtual void StartShow(const ItemPackageList& contents, bool isSuccess) = 0;
};
