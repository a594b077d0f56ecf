#pragma once

#include <vector>

#include "shop/LootBoxes.h"
#include "shop/PackRows.h"
#include "ui/base/UICanvas.h"

// One kind of box in the list: how many the player holds, and when the next free one comes.
class UIBoxCard : public Component {
 public:
  FIELDS(Component, m_Picture, m_Name, m_Count, m_Open, m_KeyProgress, m_Time, m_Lock)
  void Setup(BoxType type);
  void EachFrame() override;

 private:
  BoxType m_Type = BoxType::NORMAL;
  Ref<Image> m_Picture;
  Ref<Text> m_Name, m_Count, m_Time, m_Lock;
  Ref<Object> m_Open; // the label that invites to open one
  Ref<UIProgressBar> m_KeyProgress;
};

// What normal boxes hold, side by side. It can go round.
class UIBoxPreview : public Component {
 public:
  FIELDS(Component, IsScrolling, m_TilePrefab)
  void EachFrame() override;
  void Setup();

 private:
  bool IsScrolling = false;
  Ref<UIItemPack> m_TilePrefab;
  std::vector<Ref<UIItemPack>> m_Tiles;
  double m_Way = 0; // that it has gone to the left
};

// The loot boxes: a list of their kinds, the chosen kind with its button to open one, and what else leads to a box.
class UIBoxPanel : public Component {
 public:
  FIELDS(Component, IsStandAlone, m_BoxList, m_Cards, m_Preview, m_PanelRewards, m_Title, m_Count, m_Box, m_Lid, m_Beam,
         m_UIBoxRewardPrefab, m_CostIcon, m_TextCost, m_ButtonOpen, m_TextOpen, m_ButtonWatch, m_ButtonInfo, m_Opening,
         m_PanelBuyBox, m_TextAbout, m_ButtonBuy, m_TextDaily, m_TextRefresh, m_BuyByVideo, m_ButtonBuyByVideo,
         m_TextVideo, m_StorePack, m_PanelInfo, m_ChancePrefab)
  HANDLERS(Component, Setup, ShowPanelPreopen, OnPreOpen, OnBuyBox, OnWatch, OnCloseBuyBox, OnCloseOpenBoxPanel, OnInfo,
           OnHurry)

  void Created() override;
  void Disabled() override;
  void EachFrame() override;
  void Setup();
  void UpdateBoxContent();
  void ShowPanelPreopen(int type); // a BoxType
  void OnPreOpen();
  void OnBuyBox();
  void OnWatch();
  void OnCloseBuyBox();
  void OnCloseOpenBoxPanel();
  void OnInfo();
  void OnHurry() { m_IsHurried = true; } // a tap while a box opens: all at once

 private:
  void ShowCost();
  void OnOpenBuyBox();
  void OpenBox();
  Routine Reveal(ItemPackageList rewards);
  Routine Linger(double seconds); // unless the player is in a hurry
  void EndOpening();
  void OnBoxesChanged();

  bool IsStandAlone = false, m_IsHurried = false;
  BoxType m_SelectedBoxType = BoxType::NORMAL;
  Ref<Object> m_BoxList, m_PanelRewards, m_PanelBuyBox, m_PanelInfo, m_BuyByVideo;
  Ref<Object> m_Opening; // holds the back key while a box opens
  std::vector<Ref<UIBoxCard>> m_Cards;
  Ref<UIBoxPreview> m_Preview;
  Ref<Text> m_Title, m_Count, m_TextOpen, m_TextAbout, m_TextDaily, m_TextRefresh, m_TextVideo, m_TextCost;
  Ref<Image> m_Box, m_Lid, m_Beam, m_CostIcon;
  Ref<Button> m_ButtonOpen, m_ButtonWatch, m_ButtonInfo, m_ButtonBuyByVideo;
  Ref<UIPriceButton> m_ButtonBuy;
  Ref<UIItemIAPPackage> m_StorePack;
  Ref<UIItemPack> m_UIBoxRewardPrefab, m_ChancePrefab;
  std::vector<Ref<UIItemPack>> m_Rewards, m_Chances;
};

// The boxes on a screen of their own, with tables of their own.
class PopupBox : public UICanvas {
 public:
  FIELDS(UICanvas, m_Boxes)
  HANDLERS(UICanvas, Setup)
  void Setup() { m_Boxes->Setup(); }

 private:
  Ref<UIBoxPanel> m_Boxes;
};

// How many boxes lie in store.
class UIBoxCount : public Component {
 public:
  FIELDS(Component, m_TextBoxCount)
  void EachFrame() override;

 private:
  Ref<Text> m_TextBoxCount;
};
