#pragma once

#include <vector>

#include "core/ChanceTable.h"
#include "shop/PackRows.h"
#include "ui/base/UICanvas.h"

// A slot of the lucky wheel.
class UISpinSlot : public Component {
 public:
  FIELDS(Component, m_Prize, m_Highlight)
  Ref<UIItemPack> m_Prize;
  Ref<Object> m_Highlight;
};

// The lucky wheel: twelve prizes, and a spin for a ticket, for gold, for a video, or free now and then. The wheel's
// level grows with the spins made, and the prizes with it. The stand-alone wheel has no level.
class UISpinPanel : public Component {
 public:
  FIELDS(Component, IsStandAlone, m_Background, m_BackgroundSprites, m_Wheel, m_SlotPrefab, m_TextTicket, m_Level,
         m_TextLevel, m_LevelProgress, m_TextDaily, m_ButtonSpin, m_ButtonFree, m_ButtonGold, m_ButtonVideo,
         m_TextVideo, m_TextFreeTime, m_TicketPack, m_PrizeView, m_Prize, m_PanelOutOfTickets, m_PanelOutOfTime,
         m_Spinning, m_PanelInfo, m_ChancePrefab)
  HANDLERS(Component, Setup, OnSpin, OnSpinFree, OnSpinByGold, OnSpinByWatch, OnShowSpinInfo, OnClosePanels)

  void Created() override;
  void Enabled() override { UpdateButtonStatus(); }
  void Disabled() override;
  void EachFrame() override;
  void Setup();
  void OnSpin();
  void OnSpinFree();
  void OnSpinByGold();
  void OnSpinByWatch();
  void OnShowSpinInfo();
  void OnClosePanels();
  int SlotAtPointer() const;

 private:
  void UpdateTickets();
  void UpdateButtonStatus();
  void RefreshSpinButtonState(); // of what comes back by itself: the free spin and the one for a video
  void UpdateSpinedLevel();
  bool IsSpinning() const { return m_Spinning->IsSelfActive(); }
  int LevelNow() const;
  void Spin(); // paid already
  ItemPackage ProcessRewardByID(int slot);
  Routine coSpin(int slot, ItemPackage prize);
  void EndSpin();
  void Turn(double degrees);

  bool IsStandAlone = false;
  Ref<Image> m_Background;
  std::vector<Picture> m_BackgroundSprites; // of the first level, and of the others
  Ref<Object> m_Wheel, m_Level, m_PrizeView, m_PanelOutOfTickets, m_PanelOutOfTime, m_PanelInfo;
  Ref<Object> m_Spinning; // holds the back key and the presses meanwhile
  Ref<UISpinSlot> m_SlotPrefab;
  std::vector<Ref<UISpinSlot>> m_Slots;
  Ref<Text> m_TextTicket, m_TextLevel, m_TextDaily, m_TextVideo, m_TextFreeTime;
  Ref<UIProgressBar> m_LevelProgress;
  Ref<Button> m_ButtonSpin, m_ButtonFree, m_ButtonVideo;
  Ref<UIPriceButton> m_ButtonGold;
  Ref<UIItemIAPPackage> m_TicketPack;
  Ref<UIItemPack> m_Prize, m_ChancePrefab;
  std::vector<Ref<UIItemPack>> m_Chances;
  ChanceTable<int> m_RewardChanceTable;
  double delta = 0; // how far the wheel has turned, from 0 to 360
  int m_CurretSlotImage = -1;
};

// The wheel on a screen of its own.
class PopupSpin : public UICanvas {
 public:
  FIELDS(UICanvas, m_Spin)
  HANDLERS(UICanvas, Setup)
  void Setup() { m_Spin->Setup(); }

 private:
  Ref<UISpinPanel> m_Spin;
};
