#pragma once

#include <vector>

#include "data/LevelRecords.h"
#include "data/PartType.h"
#include "ui/hangar/UIExpRow.h"

// The experience of one machine on a result screen: the bar fills, then the bonus counts up.
class UILevelUp : public UIExpRow {
 public:
  FIELDS(UIExpRow, MachineImage, HPImage, HPSprite)

  void Show(); // with the id and the type set
  int id = 1;
  PartType partType = PartType::MAIN;

 private:
  Routine Count(Experience experience);

  Ref<Image> MachineImage, HPImage;
  Picture HPSprite; // power cores add hit points
};

// Which machines gained experience in the level, or what a video added to one of them.
class UIPanelResultLevelUp : public Component {
 public:
  FIELDS(Component, isAds, ItemPrefab, m_TextBonus, m_BonusMachine)
  HANDLERS(Component, Close)

  void FirstFrame() override;
  void Close() { SetActive(false); }
  MachineExp m_BonusData; // what a video has added

 private:
  Routine ShowMachines();
  Routine ShowBonus();

  bool isAds = false;
  Ref<UILevelUp> ItemPrefab, m_BonusMachine;
  std::vector<Ref<UILevelUp>> m_Rows;
  Ref<Text> m_TextBonus;
};

class UIExpIntro : public Component {
 public:
  FIELDS(Component, Icon, EffectText, LevelText, LevelNameText)
  void Setup(Picture icon, const std::string& effect, const std::string& level, const std::string& levelName);

 private:
  Ref<Image> Icon;
  Ref<Text> EffectText, LevelText, LevelNameText;
};

// The table of all experience levels.
class UIPanelExpInfo : public Component {
 public:
  FIELDS(Component, ItemPrefab)
  void Enabled() override;

 private:
  Ref<UIExpIntro> ItemPrefab;
  std::vector<Ref<UIExpIntro>> m_UIEXPList;
};

// A line of a device item's powers.
class UIAbilityPower : public Component {
 public:
  FIELDS(Component, m_ImageAbility, m_TextAbilityDes, m_TextValue)
  void Setup(Picture sp, const std::string& des, double value, const std::string& valueString, Color color);

 private:
  Ref<Image> m_ImageAbility;
  Ref<Text> m_TextAbilityDes, m_TextValue;
};
