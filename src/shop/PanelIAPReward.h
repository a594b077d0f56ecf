#pragma once

#include <vector>

#include "data/ItemPackage.h"
#include "ui/base/Widgets.h"

// What a purchase has brought, one thing after another, or that nothing was bought. The hub shows it at the end of each
// purchase.
class PanelIAPReward : public Component {
 public:
  FIELDS(Component, Title, PanelSuccess, PanelFailure, ItemReward, Back, OK)
  HANDLERS(Component, OnClose)

  void SetTitle(const std::string& title);
  void StartShow(const ItemPackageList& contents, bool isSuccess);
  void OnClose();

 private:
  Routine Reveal();

  Ref<Text> Title;
  Ref<Object> PanelSuccess;
  Ref<Text> PanelFailure;
  Ref<UIItemPack> ItemReward;
  std::vector<Ref<UIItemPack>> m_Items;
  Ref<Button> Back, OK;
};
