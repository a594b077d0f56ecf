#pragma once

#include "data/LevelRecords.h"
#include "ui/play/MissionRow.h"
#include "ui/play/ResultPopup.h"

class UIPanelResultLevelUp;

// The result of a campaign level: what was reached, counted up, and what it paid.
class PopupResult : public ResultPopup {
 public:
  FIELDS(ResultPopup, m_ImageBackground, m_BGSprites, m_TitleEffects, m_TextTitle, m_TextLevel, m_TextMode, m_TextTime,
         m_TextScore, m_TextKill, m_TextGold, m_TextDoubleGold, m_PanelExp, TotalExpInstage, m_Missions, _LayoutX2,
         _DoubleGoldSignal, m_PanelEventItem, m_ImageEventItem, m_TextEventItem, IconDoubleExp, IconDoubleEventItem,
         PanelMachinePartExpLevelUp, PanelDoubleExp, IconDouble, ExpDouble, PanelRewardDoubleExp,
         m_ButtonWatchDoubleGold, m_PanelDoubleGold, m_GoldOffer, _btHome, _btNext, _btReplay, _btShop, m_ShopNotice)
  HANDLERS(ResultPopup, OnWatchDoubleGold, ShowDoubleExpAds, RefuseDoubleExp)

  PopupResult() : ResultPopup(RateRule::FULL, true) {}
  void FirstFrame() override;
  void OnOpened() override;
  void OnNext() override;

  void SetupResult(const LevelResult& result) override { Setup(result.isWin, result.isFirstPass); }
  void Setup(bool isWin, bool isPassedLevel);
  void UpdateEventItem();
  void OnWatchDoubleGold();
  void ShowDoubleExpAds();
  void RefuseDoubleExp() { PanelDoubleExp->SetActive(false); }

 private:
  void OfferDoubleExp();
  Routine ShowNumbers();
  Routine ShowExp();
  Routine ShowTime();
  Routine ShowGold();
  Routine ShowMissions();
  Routine Count(Ref<Text> label, double from, double to, int steps, double pause, std::string before,
                std::string after);
  void Ping(const Ref<Text>& label);

  Ref<Image> m_ImageBackground, m_ImageEventItem, IconDouble;
  std::vector<Picture> m_BGSprites; // won and lost
  std::vector<Ref<Object>> m_TitleEffects, _LayoutX2;
  Ref<Text> m_TextTitle, m_TextLevel, m_TextMode, m_TextTime, m_TextScore, m_TextKill, m_TextGold, m_TextDoubleGold,
      TotalExpInstage, m_TextEventItem, ExpDouble;
  Ref<Object> m_PanelExp, _DoubleGoldSignal, m_PanelEventItem, IconDoubleExp, IconDoubleEventItem, PanelDoubleExp,
      m_PanelDoubleGold, m_ShopNotice, m_GoldOffer, PanelMachinePartExpLevelUp;
  Ref<UIPanelResultLevelUp> PanelRewardDoubleExp;
  Ref<Button> m_ButtonWatchDoubleGold, _btHome, _btNext, _btReplay, _btShop;
  MissionRows m_Missions;

  int m_GoldEarn = 0;
  bool isShowed = false;   // the numbers have been counted up
  MachineExp m_MachineExp; // offered for a video
};
