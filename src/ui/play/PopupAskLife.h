#pragma once

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

// Sells lives to a player who has too few for a start, or gives one for a video.
class PopupAskLife : public UICanvas {
 public:
  FIELDS(UICanvas, m_ButtonGold, m_ButtonGem, ForVideo)
  HANDLERS(UICanvas, Setup, OnUseGold, OnUseGem, OnWatchVideo)

  void Enabled() override { OpenScaled(); }
  void OnClose() override { CloseScaled(); }
  void Setup();
  void OnUseGold() { Buy({Item::GOLD, m_GoldPrice}); }
  void OnUseGem() { Buy({Item::GEM, m_GemPrice}); }
  void OnWatchVideo();

 private:
  void Refill();
  void Buy(const Price& price);

  Ref<Object> ForVideo;
  Ref<UIPriceButton> m_ButtonGold, m_ButtonGem;
  int m_GoldPrice = 0, m_GemPrice = 0;
};
