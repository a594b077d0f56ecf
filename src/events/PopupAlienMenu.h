#pragma once

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

// The weekly event: the points that the week asks for, and the ways to its levels, its shop and its ranking.
class PopupAlienMenu : public UICanvas {
 public:
  FIELDS(UICanvas, m_Progress, m_TextTimeEnd, m_ButtonClaim, m_ClaimText)
  HANDLERS(UICanvas, Setup, OnClaim, OnPlay, OnOpenShop, OnOpenRank)

  void Setup();
  void OnClaim(); // once a week
  void OnPlay();
  void OnOpenShop();
  void OnOpenRank();

 private:
  Ref<UIProgressBar> m_Progress;
  Ref<Text> m_TextTimeEnd, m_ClaimText;
  Ref<Button> m_ButtonClaim;
};
