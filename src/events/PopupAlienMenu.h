#pragma once

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

// The weekly event: the points that the week asks for, and the ways to its levels, its shop and its ranking.
class PopupAlienMenu : public UICanvas {
 public:
  FIELDS(UICanvas, m_Progress, textTimeEnd, buttonClaim, ClaimText, ButtonClaimTop)
  HANDLERS(UICanvas, Setup, OnClaim, OnClaimTop, OnPlay, OnOpenShop, OnOpenRank)

  void Setup();
  void OnClaim();    // once a week
  void OnClaimTop(); // the prize of last week's best
  void OnPlay();
  void OnOpenShop();
  void OnOpenRank();

 private:
  void LookForPrize();

  Ref<UIProgressBar> m_Progress;
  Ref<Text> textTimeEnd, ClaimText;
  Ref<Button> buttonClaim, ButtonClaimTop;
};
