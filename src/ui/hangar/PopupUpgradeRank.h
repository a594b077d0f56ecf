/*
 * Declares the page that compares two ranks of one machine and pays for the step between them. The
 * stored id and kind are what it keeps of the machine: Part() looks it up from them whenever it is
 * needed, so no part is held between calls.
 */
#pragma once

#include <array>
#include <memory>

#include "data/PartType.h"
#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

class UIProgressBar;
class UIUpgradeSuccess;
struct MachinePart;

// What the next rank of a machine brings, what it takes, and the way to it.
class PopupUpgradeRank : public UICanvas {
 public:
  FIELDS(UICanvas, m_Title, m_TextOldRankTitle, m_TextNewRankTitle, m_ImageOldItem, m_ImageNewItem, imgPowerSkill,
         m_ImageSatellite, m_ImageRequiredEXPIcon, m_TextValueName, m_TextOldValue1, m_TextNewValue1, m_TextPowerChange,
         textOldMaxLevel, textNewMaxLevel, textRequiredLevel, m_TextRequiredEXPLevel, m_UIRankProgressBar,
         m_UIEnergyStoneProgressBar, changedValue1, ssRankEffect, panelRequiredEXP, panelRequiredLevel, expTicked,
         levelTicked, m_ButtonUpgrade, buttonBuyMore, m_UIUpgradeSuccess)
  HANDLERS(UICanvas, Setup, OnUpgrade, OnBuyMore)

  void Created() override;
  void Setup(std::array<int, 2> machine); // its id and its PartType
  void OnUpgrade();
  void OnBuyMore();

 private:
  void Refresh();
  // Called from Refresh once it is sure that the part exists and has a rank above it.
  void ShowCost(const MachinePart& part);
  // Can be null, so Refresh and OnUpgrade check it before use.
  std::shared_ptr<MachinePart> Part() const;

  Ref<Text> m_Title, m_TextOldRankTitle, m_TextNewRankTitle, m_TextValueName, m_TextOldValue1, m_TextNewValue1,
      m_TextPowerChange, textOldMaxLevel, textNewMaxLevel, textRequiredLevel, m_TextRequiredEXPLevel;
  Ref<Image> m_ImageOldItem, m_ImageNewItem, imgPowerSkill, m_ImageSatellite, m_ImageRequiredEXPIcon;
  Ref<UIProgressBar> m_UIRankProgressBar, m_UIEnergyStoneProgressBar;
  Ref<Object> changedValue1, ssRankEffect, panelRequiredEXP, panelRequiredLevel, expTicked, levelTicked;
  Ref<Button> m_ButtonUpgrade, buttonBuyMore;
  // Filled by OnUpgrade before the rank changes, and hidden again by Refresh.
  Ref<UIUpgradeSuccess> m_UIUpgradeSuccess;
  int m_MachineID = 1;
  PartType m_PartType = PartType::MAIN;
};
