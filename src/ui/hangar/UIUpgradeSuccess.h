#pragma once

#include "engine/Controls.h"
#include "engine/Object.h"

// A machine of a new rank: its old picture turns into the new one. Its template is "UpgradeSuccess", whose clip calls
// OnChangeImage where nobody sees the change.
class UIUpgradeSuccess : public Component {
 public:
  FIELDS(Component, m_ImageIcon, ssEffect, sssEffect, legendEffect, m_RankTitleSSS, m_RankTitleLegend)
  HANDLERS(Component, OnChangeImage)

  void Setup(Picture oldSprite, Picture newSprite, int newRank);
  void OnChangeImage();

 private:
  Ref<Image> m_ImageIcon;
  Ref<Object> ssEffect, sssEffect, legendEffect, m_RankTitleSSS, m_RankTitleLegend;
  Picture m_NewSprite;
  int rank = 0;
};
