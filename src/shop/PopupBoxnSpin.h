#pragma once

#include "shop/UIBoxPanel.h"
#include "shop/UISpinPanel.h"

enum class BOXSPINTAB { BOX, SPIN };

// The loot boxes and the lucky wheel, a tab for each. It can't be left while the wheel turns.
class PopupBoxnSpin : public UICanvas {
 public:
  FIELDS(UICanvas, m_Tabs, m_TextTitle, uiBoxPanel, uiSpinPanel, buttonClose, buttonBox, buttonSpin, imgNotifBox,
         imgNotifSpin)
  HANDLERS(UICanvas, Setup, OpenBoxTab, OpenSpinTab)

  void Created() override;
  void EachFrame() override;
  void Setup(int tab); // a BOXSPINTAB
  void OpenBoxTab() { Setup(int(BOXSPINTAB::BOX)); }
  void OpenSpinTab() { Setup(int(BOXSPINTAB::SPIN)); }
  void LockClose() { SetLocked(true); }
  void UnlockClose() { SetLocked(false); }

 private:
  void SetLocked(bool isLocked);

  Ref<Tabs> m_Tabs;
  Ref<Text> m_TextTitle;
  Ref<UIBoxPanel> uiBoxPanel;
  Ref<UISpinPanel> uiSpinPanel;
  Ref<Button> buttonClose, buttonBox, buttonSpin;
  Ref<Object> imgNotifBox, imgNotifSpin;
};
