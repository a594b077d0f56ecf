#pragma once

#include <vector>

#include "engine/Controls.h"
#include "engine/Object.h"
#include "ui/base/UICanvas.h"

struct AbilityPower;

// A line with a value, or one that waits under a lock.
class UIStatistic : public Component {
 public:
  FIELDS(Component, m_TextDescription, m_TextValue, m_PanelLock, m_TextUnlockCondition)
  void Setup(const std::string& des, const std::string& valueString);
  void SetUnlockCondition(const std::string& des) { m_TextUnlockCondition->Set(des); }
  void SetLock(bool isLock) { m_PanelLock->SetActive(isLock); }

 private:
  Ref<Text> m_TextDescription, m_TextValue, m_TextUnlockCondition;
  Ref<Object> m_PanelLock;
};

// Powers that belong together, those of the same kind added up.
class UIStatisticGroup : public Component {
 public:
  FIELDS(Component, m_RowSample)
  void Setup(const std::vector<const AbilityPower*>& list);

 private:
  Ref<UIStatistic> m_RowSample;
  std::vector<Ref<UIStatistic>> m_UIStatistics;
};

// What all devices that are worn add up to.
class PopupDeviceItemStatistic : public UICanvas {
 public:
  FIELDS(UICanvas, m_UIStatisticGroups, m_Combos)
  HANDLERS(UICanvas, Setup)
  void Setup();

 private:
  std::vector<Ref<UIStatisticGroup>> m_UIStatisticGroups; // damage, abilities, special ones, defence, time
  std::vector<Ref<UIStatistic>> m_Combos;                 // rare, epic, legendary
};
