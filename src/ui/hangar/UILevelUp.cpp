#include "ui/hangar/UILevelUp.h"

#include "core/Format.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/hangar/UIMiniSelector.h"

REGISTER(UILevelUp)
REGISTER(UIPanelResultLevelUp)
REGISTER(UIExpIntro)
REGISTER(UIPanelExpInfo)
REGISTER(UIAbilityPower)

void UILevelUp::Show() {
  if (partType == PartType::COREPOWER) HPImage->SetPicture(HPSprite);
  MachineImage->SetPicture(UIMiniSelector::PictureOf(id, partType));
  const Experience experience = ExperienceOf(id, partType);
  UIExpRow::Show(experience);
  Start(Count(experience));
}

Routine UILevelUp::Count(Experience experience) {
  for (double fill = 0; fill < experience.share; fill += Time::RealDelta) {
    m_EXPProgress->Fill = fill;
    co_await NextFrame();
  }
  m_EXPProgress->Fill = experience.share;
  Flash();
  for (double bonus = 0; bonus < experience.bonus; bonus += 5 * Time::RealDelta) {
    m_EXPText->Set(Percent(bonus));
    co_await NextFrame();
  }
  m_EXPText->Set(Percent(experience.bonus));
}

void UIPanelResultLevelUp::FirstFrame() { Start(isAds ? ShowBonus() : ShowMachines()); }

Routine UIPanelResultLevelUp::ShowMachines() {
  GameManager* hub = GameManager::Instance();
  std::vector<std::pair<int, PartType>> machines;
  for (const auto& [earned, type] : {std::pair(&hub->Level().mainExpInStage, PartType::MAIN),
                                     {&hub->Level().subExpInStage, PartType::SUB},
                                     {&hub->Level().coreExpInStage, PartType::COREPOWER}})
    for (const auto& [id, exp] : *earned) machines.emplace_back(id, type);
  FillList(m_Rows, ItemPrefab, machines.size(), [&](UILevelUp& row, int i) {
    std::tie(row.id, row.partType) = machines[size_t(i)];
    row.GetObject()->GetOrAdd<Group>()->Alpha = 0; // its place is there from the start
  });
  for (size_t i = 0; i < machines.size(); ++i) {
    Need<Group>(*m_Rows[i]).Alpha = 1;
    m_Rows[i]->Show();
    co_await RealSeconds(0.2);
  }
}

Routine UIPanelResultLevelUp::ShowBonus() {
  const auto format = [](double exp) { return Format(GameText(2015), TextOf(std::floor(exp))); };
  co_await CountUp(m_TextBonus, 0, double(m_BonusData.exp), 50, 0.01, format);
  MoveLocalTo(m_TextBonus->GetObject(), {m_TextBonus->GetObject()->LocalPosition().x, 400}, 0.25).Real();
  co_await RealSeconds(0.2);
  m_BonusMachine->SetActive(true);
  m_BonusMachine->id = m_BonusData.id;
  m_BonusMachine->partType = m_BonusData.type;
  m_BonusMachine->Show();
}

void UIExpIntro::Setup(Picture icon, const std::string& effect, const std::string& level,
                       const std::string& levelName) {
  Icon->SetPicture(icon);
  EffectText->Set(effect);
  LevelText->Set(level);
  LevelNameText->Set(levelName);
}

void UIPanelExpInfo::Enabled() {
  const std::vector<ExpInfo>& levels = Catalogue().GetExpInfos();
  if (levels.empty()) return;
  FillList(m_UIEXPList, ItemPrefab, levels.size() - 1, [&levels](UIExpIntro& row, int i) {
    const ExpInfo& info = levels[size_t(i) + 1]; // the first is everybody's
    row.Setup(info.GetIconSprite(), "+" + TextOf(double(info.m_LevelDamage)) + "%", info.m_LevelTitle, info.GetTitle());
  });
}

void UIAbilityPower::Setup(Picture sp, const std::string& des, double, const std::string& valueString, Color color) {
  m_ImageAbility->SetPicture(sp);
  m_TextAbilityDes->Set(des);
  m_TextAbilityDes->Tint = color;
  m_TextValue->Set(valueString);
}
