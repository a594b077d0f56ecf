#pragma once

#include "core/UICanvas.h"
#include "engine/Object.h"

// The shop, with a tab for each kind of goods.
class PopupInAppManager : public UICanvas {
 public:
  FIELDS(UICanvas, m_TabGold, m_TabGem)
  HANDLERS(UICanvas, OpenTabGold, OpenTabGem)

  void Setup() { OpenTabGem(); }
  void OpenTabGold() { OpenTab(m_TabGold); }
  void OpenTabGem() { OpenTab(m_TabGem); }

 private:
  void OpenTab(const Ref<Object>& tab);

  Ref<Object> m_TabGold, m_TabGem;
};
