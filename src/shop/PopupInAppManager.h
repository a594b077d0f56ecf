#pragma once

#include "engine/Object.h"
#include "ui/menus/MainPopup.h"

// The shop, with a tab for each kind of goods.
class PopupInAppManager : public MainPopup {
 public:
  FIELDS(MainPopup, m_TabGold, m_TabGem)
  HANDLERS(MainPopup, Setup, OpenTabGold, OpenTabGem)

  void Setup() { OpenTabGem(); }
  void OpenTabGold() { OpenTab(m_TabGold); }
  void OpenTabGem() { OpenTab(m_TabGem); }

 private:
  void OpenTab(const Ref<Object>& tab);

  Ref<Object> m_TabGold, m_TabGem;
};
