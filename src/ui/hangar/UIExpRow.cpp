#include "ui/hangar/UIExpRow.h"

#include "core/Format.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"

REGISTER(UIExpRow)

UIExpRow::Experience UIExpRow::ExperienceOf(int id, PartType type) {
  const GameData& data = Catalogue();
  const BigNumber total = MyMachines().GetPartEXPs(id, type);
  Experience experience{data.GetExpInfoByExp(total)};
  if (experience.info) {
    experience.level = experience.info->m_Level;
    experience.bonus = experience.info->m_LevelDamage;
  }
  experience.gathered = data.GetOffsetEXP(total);
  experience.needed = data.GetExpRangeUp(total);
  if (experience.needed > 0)
    experience.share = std::clamp((experience.gathered / experience.needed).ToDouble(), 0.0, 1.0);
  return experience;
}

std::string UIExpRow::Percent(double value) { return "+" + TextOf(std::nearbyint(value * 10) / 10) + "%"; }

void UIExpRow::Show(const Experience& experience) {
  m_EXPProgress->Fill = 0;
  m_EXPText->Set(Percent(0));
  m_EXPLevel->Set(experience.info ? experience.info->GetTitle() : "");
  textExpertLevel->Set(std::to_string(experience.level));
  expertIconImage->SetPicture(SpriteManager::GetExpertSpriteByLevel(experience.level));
  m_EXPProgressText->Set(experience.gathered.ToString2() + "/" + experience.needed.ToString2());
}

void UIExpRow::Flash() {
  for (const Ref<Text>& text : {m_EXPLevel, m_EXPText})
    Change(text->GetObject(), 0, 2, 2, [text](double t) {
      const float other = float(std::abs(1 - t)); // red after a second, and white again after two
      text->Tint = {1, other, other, 1};
    }).Real();
}
