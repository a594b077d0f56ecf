#pragma once

#include "data/PartType.h"
#include "engine/Controls.h"
#include "engine/Object.h"

// The level of a machine, with a button that raises it for nothing: for trying things out.
class UIPartItem : public Component {
 public:
  FIELDS(Component, m_UpgradeButton, m_DownradeButton, m_LabelLevel)
  HANDLERS(Component, Upgrade)

  void Setup(int id, int level, int maxLevel, PartType pt);
  void Upgrade();
  bool IsSelectedPart() const { return _IsSelected; }

 private:
  void Show();

  Ref<Button> m_UpgradeButton, m_DownradeButton;
  Ref<Text> m_LabelLevel;
  int m_ID = 0, m_Level = 1, m_MaxLevel = 1;
  bool _IsSelected = false;
  PartType m_PartType = PartType::MAIN;
};

// A machine on a player's card.
class UIProfilePartPrefab : public Component {
 public:
  FIELDS(Component, Icon, ExpMedal, ExpLevel, Rank, SSS)
  Ref<Image> Icon, ExpMedal;
  Ref<Text> ExpLevel;
  Ref<Object> Rank, SSS;
};
