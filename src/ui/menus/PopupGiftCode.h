#pragma once

#include <string>

#include "data/ItemPackage.h"
#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

struct ItemGiftPackage;

// Where a player types a gift code. Each works once: for one player of all, and the configured one once for everybody.
class PopupGiftCode : public UICanvas {
 public:
  FIELDS(UICanvas, m_InputGiftCode, m_ButtonSend, m_PanelInfor, m_PanelInsert, m_PanelWrong, m_TextWrong)
  HANDLERS(UICanvas, OnInsert, Send)

  void Enabled() override { ShowPanel(m_PanelInfor); }
  void OnInsert() { ShowPanel(m_PanelInsert); }
  void Send();
  void OnClose() override { CloseScaled(); }

  static ItemPackageList SoundItems(const ItemGiftPackage& gift);
  static void Grant(const std::string& code, ItemPackageList items); // and marks the code as used

 private:
  void ShowPanel(const Ref<Object>& shown);
  void ShowWrong(int text);

  Ref<TextInput> m_InputGiftCode;
  Ref<Button> m_ButtonSend;
  Ref<Object> m_PanelInfor, m_PanelInsert, m_PanelWrong;
  Ref<Text> m_TextWrong;
  bool m_IsAsking = false;
};
