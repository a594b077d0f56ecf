#pragma once

#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

enum class PartType;

// Makes a machine the one that flies from now on: free for an owned one, else for gems.
class PopupAskReselect : public UICanvas {
 public:
  FIELDS(UICanvas, m_ImageParts, _btSetDefault, _txtTitle, _txtDes, _txtBtCancle)
  HANDLERS(UICanvas, OnSetDefault)

  void Enabled() override;
  void OnClose() override;
  void Setup(int _id, const Picture& _sp, PartType _pt);
  void OnSetDefault();

 private:
  bool IsFree() const;

  std::vector<Ref<Image>> m_ImageParts; // main ship, two wingmen, power core
  Ref<UIPriceButton> _btSetDefault;
  Ref<Text> _txtTitle, _txtDes, _txtBtCancle;
  int m_DeviceID = 1, m_Price = 0;
  PartType m_PartType{};
};
