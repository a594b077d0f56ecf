#pragma once

#include "core/UICanvas.h"
#include "engine/Controls.h"

// The result of a campaign level.
class PopupResult : public UICanvas {
 public:
  FIELDS(UICanvas, m_TextTitle)
  void Setup(bool isWin, bool isPassedLevel);
  void OnBack() override;

 private:
  Ref<Text> m_TextTitle;
};
