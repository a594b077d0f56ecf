/*
 * Adds up the ability powers of the player's devices and shows them in groups, next to three combo
 * bonuses. Setup sorts the powers into one list for each group on the screen, and a group then
 * merges its list into one row for each ability type. A bonus not yet reached keeps its text but
 * stays locked.
 */
#include "ui/hangar/PopupDeviceItemStatistic.h"

#include "core/Format.h"
#include "data/AbilityPower.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerDevices.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UIStatistic)
REGISTER(UIStatisticGroup)
REGISTER(PopupDeviceItemStatistic)

namespace {

// The place of a power's group on the screen.
int GroupOf(int id) {
  // Group 5 gives kPlaces[3], which is place 2; a group outside 2 to 5 goes to place 0.
  constexpr int kPlaces[] = {1, 3, 4, 2}; // of the groups 2 to 5
  return id >= 2 && id <= 5 ? kPlaces[id - 2] : 0;
}

}

void UIStatistic::Setup(const std::string& des, const std::string& valueString) {
  m_TextDescription->Set(des);
  m_TextValue->Set(valueString);
}

void UIStatisticGroup::Setup(const std::vector<const AbilityPower*>& list) {
  std::vector<AbilityPowerStatistic> totals;
  for (const AbilityPower* power : list) {
    auto total = std::ranges::find(totals, power->abilityType, &AbilityPowerStatistic::abilityType);
    // A new type is added at the end, so rows keep the order in which types first appear. The
    // first power of a type also lends its config to the total.
    if (total == totals.end()) total = totals.insert(total, {power->abilityType, power->abilityPowerConfig});
    total->AddValue(power->GetValue());
  }
  SetActive(!totals.empty());
  FillList(m_UIStatistics, m_RowSample, totals.size(), [&totals](UIStatistic& row, int i) {
    row.Setup(totals[size_t(i)].GetAbilityDescription(), totals[size_t(i)].GetTotalValueString());
  });
}

void PopupDeviceItemStatistic::Setup() {
  std::vector<std::vector<const AbilityPower*>> groups(m_UIStatisticGroups.size());
  for (const AbilityPower* power : MyDevices().GetAbilityPowers())
    At(groups, size_t(GroupOf(power->GetAbilityGroupType()))).push_back(power);
  for (size_t i = 0; i < groups.size(); ++i) m_UIStatisticGroups[i]->Setup(groups[i]);

  const struct {
    const char* value;
    int rarityText;
    bool isUnlocked;
  } combos[] = {{"+20%", 292, MyDevices().IsGoodToUnlockRareCombo()},
                {"+50%", 293, MyDevices().IsGoodToUnlockEpicCombo()},
                {"+100%", 584, MyDevices().IsGoodToUnlockLegendaryCombo()}};
  // Stops at the shorter of the two lists, so a screen with fewer combo lines still works.
  for (size_t i = 0; i < std::min(std::size(combos), m_Combos.size()); ++i) {
    m_Combos[i]->Setup("+" + GameText(567), combos[i].value);
    m_Combos[i]->SetUnlockCondition(Format(GameText(585), GameText(combos[i].rarityText)));
    m_Combos[i]->SetLock(!combos[i].isUnlocked);
  }
}
