#pragma once

#include <vector>

#include "data/ItemPackage.h"
#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

// A list of rewards for one video.
class PopupDoubleRewardVideo : public UICanvas {
 public:
  FIELDS(UICanvas, m_UIItemPackPrefab)
  HANDLERS(UICanvas, OnWatch)

  void Setup(std::vector<ItemPackage> rewards);
  void OnWatch(); // gives them all, and closes

 private:
  Ref<UIItemPack> m_UIItemPackPrefab;
  std::vector<Ref<UIItemPack>> m_UIItemPackages;
  std::vector<ItemPackage> m_Rewards;
};
