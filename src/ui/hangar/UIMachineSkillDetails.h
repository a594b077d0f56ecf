/*
 * Declares an icon that reports a tap by its index, and the panel that holds a row of such icons.
 * The panel caches locks, prices and the selection from its last refresh, so it has to be
 * refreshed when the profile changes elsewhere.
 */
#pragma once

#include <functional>
#include <vector>

#include "data/PartType.h"
#include "engine/Controls.h"
#include "engine/Object.h"
#include "engine/Picture.h"

class UIPriceButton;
struct Price;
struct SkillInfo;

// The icon of one skill.
class UIMiniSkillSelector : public Component {
 public:
  FIELDS(Component, imageSkill, imageSkillBorder, imageSatellite, buttonSelect)

  void Created() override;
  void Setup(int _id, bool _isLocked, Picture _sp, Picture _borderSp, std::function<void(int)> _selectCallback);
  void SetupSatellite(Picture sprite); // none hides it
  // Only lifts the dimming; the profile is not changed.
  void Unlock() { UpdateLockedStatus(false); }

 private:
  void UpdateLockedStatus(bool isLocked);

  Ref<Image> imageSkill, imageSkillBorder, imageSatellite;
  Ref<Button> buttonSelect;
  int id = 0;
  std::function<void(int)> selectCallback;
};

// The skills of the machine that the hangar shows: the first is bought and raised here, the others come with ranks.
// A tap on an icon opens the page that tells about it.
class UIMachineSkillDetails : public Component {
 public:
  FIELDS(Component, m_Page, textSkillDescribe, textTitle, textRequiredStar, textRequired, imageSelected, panelRequired,
         panelSkillLevel, panelButton, panelRequiredStar, panelMax, buttonUseGold, buttonUseGem, uiMiniSkillSelectors,
         uiSkillLevelTiles)
  HANDLERS(Component, OnUpgradeByGold, OnUpgradeByGem, ClosePage)

  void EachFrame() override;
  // The page closes along with the component, so it is not open when the hangar shows this again.
  void Disabled() override { ClosePage(); }
  void Setup(int newMachineID, PartType newPartType);
  void Refresh();
  // Index 0 is the bought skill; higher ones are rank skills and index kRankOfSlot.
  void OnSelectSkill(int index);
  void OnUpgradeByGold();
  void OnUpgradeByGem();
  void ClosePage() { m_Page->SetActive(false); }
  void ShowRequiredPanel(bool isShown) { panelRequired->SetActive(isShown); }
  void ShowSkillLevelPanel(bool isShown) { panelSkillLevel->SetActive(isShown); }
  void ShowButtonPanel(bool isShown) { panelButton->SetActive(isShown); }

 private:
  void UpdateSkillMiniSelector();
  void ShowBoughtSkill();
  void ShowRankSkill(int slot);
  void ShowPrices(int nextLevel);
  void SetSkillLevel(int level);
  // Beware of the overload that takes a bool: a plain string literal would choose it, since a
  // pointer converts to bool before it converts to std::string.
  void ShowRequiredPanel(const std::string& text);
  void Buy(const Price& price);

  Ref<Object> m_Page, imageSelected, panelRequired, panelSkillLevel, panelButton, panelRequiredStar, panelMax;
  Ref<Text> textSkillDescribe, textTitle, textRequiredStar, textRequired;
  Ref<UIPriceButton> buttonUseGold, buttonUseGem;
  std::vector<Ref<UIMiniSkillSelector>> uiMiniSkillSelectors;
  std::vector<Ref<Object>> uiSkillLevelTiles;

  // Plain pointers that this class does not own, fetched again at each refresh. Entry 0 is the
  // bought skill, and entry n belongs to icon n.
  std::vector<const SkillInfo*> skillInfos;
  int machineID = 1, requiredStar = 0, goldPrice = 0, gemPrice = 0, selectedIndex = 0;
  PartType partType = PartType::MAIN;
  bool isLockedMachine = false, isLockedSkill = false;
};
