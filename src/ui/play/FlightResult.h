#pragma once

#include "data/LevelRecords.h"
#include "engine/Object.h"
#include "ui/play/ResultPopup.h"

class UIPanelResultLevelUp;

// What a flight has earned, counted up one line after the other. A result leaves out of its layout what it doesn't
// tell.
class FlightResult : public ResultPopup {
 public:
  FIELDS(ResultPopup, m_TextTime, m_TextScore, m_TextKill, m_TextGold, m_PanelExp, TotalExpInstage, _LayoutX2,
         m_PanelEventItem, m_ImageEventItem, m_TextEventItem, IconDoubleExp, IconDoubleEventItem,
         PanelMachinePartExpLevelUp, m_ShopNotice)

 protected:
  using ResultPopup::ResultPopup;
  void SetupEarnings(); // all begin at 0
  void UpdateEventItem();
  void ShowBoosterSign();
  Routine ShowExp();
  Routine ShowFlight(int kills, std::string unit, int gold); // all lines but the experience
  Routine ShowGold(int gold);

  Ref<Text> m_TextTime, m_TextScore, m_TextKill, m_TextGold, TotalExpInstage, m_TextEventItem;
  Ref<Image> m_ImageEventItem;
  std::vector<Ref<Object>> _LayoutX2; // gold is doubled: for ever, and by the booster
  Ref<Object> m_PanelExp, m_PanelEventItem, IconDoubleExp, IconDoubleEventItem, PanelMachinePartExpLevelUp,
      m_ShopNotice;
};

// Offers to double the experience of one machine for a video. Its template is "PanelDoubleExp".
class UIDoubleExp : public Component {
 public:
  FIELDS(Component, m_Offer, IconDouble, ExpDouble, PanelRewardDoubleExp)
  HANDLERS(Component, ShowDoubleExpAds, RefuseDoubleExp)
  void FirstFrame() override;
  void Offer(); // once, if there is a machine and a video for it
  void ShowDoubleExpAds();
  void RefuseDoubleExp() { m_Offer->SetActive(false); }

 private:
  Ref<Object> m_Offer;
  Ref<Image> IconDouble;
  Ref<Text> ExpDouble;
  Ref<UIPanelResultLevelUp> PanelRewardDoubleExp;
  MachineExp m_MachineExp;
};
