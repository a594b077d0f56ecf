#pragma once

#include <vector>

#include "data/ItemPackage.h"
#include "ui/base/Widgets.h"

// What a purchase has brought, one thing after another, or that nothing was bought. The hub shows it at the end of each
// purchase.
class PanelIAPReward : public Component {
 public:
  FIELDS(Component, m_Title, m_PanelSuccess, m_PanelFailure, m_ItemReward, m_Back, m_OK)
  HANDLERS(Component, OnClose)

  void SetTitle(const std::string& title);
  void StartShow(const ItemPackageList& contents, bool isSuccess);
  void OnClose() { GetObject()->Destroy(); }

 private:
  Routine Reveal();

  Ref<Text> m_Title;
  Ref<Object> m_PanelSuccess;
  Ref<Text> m_PanelFailure;
  Ref<UIItemPack> m_ItemReward;
  std::vector<Ref<UIItemPack>> m_Items;
  Ref<Button> m_Back, m_OK;
};
