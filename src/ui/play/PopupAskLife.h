#pragma once

#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

// Sells lives to a player who has too few for a start, or gives one for a video.
class PopupAskLife : public UICanvas {
 public:
  FIELDS(UICanvas, m_LabelGoldPrice, m_LabelGemPrice, ForVideo)
  HANDLERS(UICanvas, Setup, OnUseGold, OnUseGem, OnWatchVideo)

  void Enabled() override { OpenScaled(); }
  void OnClose() override { CloseScaled(); }
  void Setup();
  void OnUseGold();
  void OnUseGem();
  void OnWatchVideo();

 private:
  void Refill();
  void Refuse(bool isGold);

  Ref<Object> ForVideo;
  Ref<Text> m_LabelGoldPrice, m_LabelGemPrice;
  int m_GoldPrice = 0, m_GemPrice = 0;
};
