/*
 * Declares the popup that sells a booster pack, along with the shortcut that opens it. Callers go
 * through Open, which fetches the shared popup, sets it up and only then shows it.
 */
#pragma once

#include <vector>

#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"
#include "ui/base/Widgets.h"

struct PreBoosterPackageInfo;
enum class SuperPreBoosterType;

// Sells one pack of a booster for gold.
class PopupBuyPrebooster : public UICanvas {
 public:
  FIELDS(UICanvas, m_PreBoosterImage, m_PreboosterSprites, m_SuperPreboosterSprites, m_LabelTitle, m_LabelDescription,
         m_ButtonBuy, m_LabelAmount)
  HANDLERS(UICanvas, OnBuy, OnOpenShop)

  void Enabled() override { OpenScaled(); }
  void OnClose() override { CloseScaled(); }
  void Setup(int preBoosterIndex);
  void Setup(SuperPreBoosterType spbt);
  // The argument's type picks the Setup: an int means a plain booster, a SuperPreBoosterType a
  // super one. Nothing happens if the popup can't be had.
  template <class Booster>
  static void Open(Booster booster) {
    auto* popup = GUIManager::Instance()->Get<PopupBuyPrebooster>(UIID::BUY_PREBOOSTER);
    if (!popup) return;
    popup->Setup(booster);
    GUIManager::Instance()->ShowUIPopup(popup, false);
  }
  void OnBuy();
  void OnOpenShop();

 private:
  void Show(const PreBoosterPackageInfo* pack, const std::vector<Picture>& sprites, int index);
  Price GetPrice() const;

  Ref<Image> m_PreBoosterImage;
  std::vector<Picture> m_PreboosterSprites, m_SuperPreboosterSprites; // by their types
  Ref<Text> m_LabelTitle, m_LabelDescription, m_LabelAmount;
  Ref<UIPriceButton> m_ButtonBuy;
  int m_BoosterType = 1; // 1 plain, 2 super
  // Points into the catalogue and is not owned; null until Setup has found a pack.
  const PreBoosterPackageInfo* m_PreBoosterPackageInfo = nullptr;
};
