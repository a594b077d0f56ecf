/*
 * Shows a machine's skills as a row of icons and a page of text, and sells levels of the first
 * skill. Setup chooses the machine; Refresh reads the profile again, rebuilds the icons and
 * selects the current one anew. A tap travels through the icon's callback to OnSelectSkill, which
 * fills the page. ShowPrices leaves the prices in fields, the two upgrade handlers read them, and
 * Buy pays, changes the profile and refreshes, so that the next level's price replaces the old
 * one.
 */
#include "ui/hangar/UIMachineSkillDetails.h"

#include "core/Format.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Crypto.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/base/Widgets.h"
#include "ui/hangar/MachineSkills.h"
#include "ui/hangar/PopupUnlockSkill_ShipSucess.h"

REGISTER(UIMiniSkillSelector)
REGISTER(UIMachineSkillDetails)

namespace {

// The bought skill stops at this level. Rank skills have no level here and simply wear the border
// of the top one.
constexpr int kTopLevel = 5;
constexpr Color kLockedSkill{0.55f, 0.6f, 0.8f, 1};

}

// The click is registered once, but the callback and id are read at the time of the tap, so a
// later Setup takes effect without registering again.
void UIMiniSkillSelector::Created() {
  GUIManager::AddClickEvent(buttonSelect, [this] {
    if (selectCallback) selectCallback(id);
  });
}

void UIMiniSkillSelector::Setup(int _id, bool _isLocked, Picture _sp, Picture _borderSp,
                                std::function<void(int)> _selectCallback) {
  id = _id;
  selectCallback = std::move(_selectCallback);
  imageSkill->SetPicture(_sp);
  imageSkillBorder->SetPicture(_borderSp);
  UpdateLockedStatus(_isLocked);
}

void UIMiniSkillSelector::UpdateLockedStatus(bool isLocked) {
  for (const Ref<Image>& image : {imageSkill, imageSkillBorder, imageSatellite})
    image->Tint = isLocked ? kLockedSkill : Color{};
}

void UIMiniSkillSelector::SetupSatellite(Picture sprite) {
  imageSatellite->SetPicture(sprite);
  imageSatellite->SetActive(bool(sprite));
}

// The marker takes only the x of the selected icon and keeps its own y. Doing so every frame keeps
// it under an icon that moves.
void UIMachineSkillDetails::EachFrame() {
  const Vec2 place = imageSelected->Position();
  imageSelected->SetPosition({At(uiMiniSkillSelectors, selectedIndex)->Position().x, place.y});
}

void UIMachineSkillDetails::Setup(int newMachineID, PartType newPartType) {
  machineID = newMachineID;
  partType = newPartType;
  // Another machine starts at its bought skill, while a plain Refresh keeps the selection.
  selectedIndex = 0;
  Refresh();
}

// The order matters: the lock state and skillInfos must be fresh before OnSelectSkill, which reads
// both to fill the page.
void UIMachineSkillDetails::Refresh() {
  isLockedMachine = !Profile().IsUnlockMachine(machineID, partType);
  UpdateSkillMiniSelector();
  OnSelectSkill(selectedIndex);
}

void UIMachineSkillDetails::UpdateSkillMiniSelector() {
  skillInfos = SkillsOf(machineID, partType);
  // Only a tap opens the page. Refresh calls OnSelectSkill directly and so leaves the page open or
  // closed as it was.
  const auto pick = [this](int index) {
    OnSelectSkill(index);
    m_Page->SetActive(true);
  };
  const SkillInfo& bought = *At(skillInfos, 0);
  const auto owned = Profile().GetOwnedSkillByID(bought.id);
  isLockedSkill = !owned;
  // A skill not yet owned has no level, so its icon wears the border of level 1.
  At(uiMiniSkillSelectors, 0)
      ->Setup(0, isLockedSkill, bought.GetSprite(), bought.GetSkillBorderSprite(owned ? owned->level : 1), pick);
  const int rank = Profile().GetMachineRankByID(machineID, partType);
  // Slot 0 is the bought skill, set above. Each further slot is dimmed until the machine reaches
  // its rank, so kRankOfSlot needs an entry for every icon in the row.
  for (int slot = 1; slot < int(uiMiniSkillSelectors.size()); ++slot) {
    const RankSkill skill = RankSkillOf(machineID, partType, slot);
    uiMiniSkillSelectors[size_t(slot)]->Setup(slot, rank < kRankOfSlot[slot], skill.icon,
                                              SpriteManager::GetSkillBorderSprite(kTopLevel), pick);
    uiMiniSkillSelectors[size_t(slot)]->SetupSatellite(skill.satellite);
  }
}

void UIMachineSkillDetails::OnSelectSkill(int index) {
  selectedIndex = index;
  // All panels go off first, so the two methods below need only turn on what applies.
  for (const Ref<Object>& panel : {panelButton, panelMax, panelSkillLevel, panelRequired}) panel->SetActive(false);
  index == 0 ? ShowBoughtSkill() : ShowRankSkill(index);
}

void UIMachineSkillDetails::ShowBoughtSkill() {
  const SkillInfo& skill = *At(skillInfos, 0);
  textTitle->Set(skill.GetTitle());
  textSkillDescribe->Set(skill.GetDescription());
  // A locked machine gets only the hint. Prices are not worked out, and the level and button
  // panels stay hidden.
  if (isLockedMachine) return ShowRequiredPanel(GameText(301));
  const auto owned = Profile().GetOwnedSkillByID(skill.id);
  // Level 0 means not owned, so the first purchase is priced as level 1. At level 4 the price is
  // that of level 5, and at 5 the button panel gives way to panelMax.
  const int level = owned ? owned->level : 0;
  ShowSkillLevelPanel(owned != nullptr);
  SetSkillLevel(level);
  panelMax->SetActive(level >= kTopLevel);
  ShowButtonPanel(level < kTopLevel);
  if (level < kTopLevel) ShowPrices(level + 1);
}

void UIMachineSkillDetails::ShowPrices(int nextLevel) {
  const SkillInfo& skill = *skillInfos[0];
  goldPrice = skill.GetPrice(nextLevel);
  gemPrice = GameData::ConvertGoldPriceToGemPrice(goldPrice);
  requiredStar = skill.GetRequiredStar(nextLevel);
  // A price of 0 counts as free only when the stars suffice. Then the gold button carries a text
  // instead of a price and the gem button goes; otherwise both show prices, and missing stars
  // bring up their panel.
  const bool hasStars = Profile().IsEnoughStar(requiredStar), isFree = hasStars && goldPrice == 0;
  isFree ? buttonUseGold->Show(GameText(130)) : buttonUseGold->Show({Item::GOLD, goldPrice, requiredStar});
  buttonUseGem->Show({Item::GEM, gemPrice});
  buttonUseGem->SetActive(!isFree);
  panelRequiredStar->SetActive(!hasStars);
  textRequiredStar->Set(UpperCase(GameText(106)) + " " + std::to_string(requiredStar));
}

void UIMachineSkillDetails::ShowRankSkill(int slot) {
  const std::string& letter = Catalogue().GetRankTiltle(kRankOfSlot[slot]);
  textTitle->Set(letter);
  textSkillDescribe->Set(At(skillInfos, slot)->GetDescription());
  if (Profile().GetMachineRankByID(machineID, partType) < kRankOfSlot[slot])
    ShowRequiredPanel(Format(GameText(453), letter));
}

void UIMachineSkillDetails::SetSkillLevel(int level) {
  for (int i = 0; i < int(uiSkillLevelTiles.size()); ++i) uiSkillLevelTiles[size_t(i)]->SetActive(i < level);
}

void UIMachineSkillDetails::ShowRequiredPanel(const std::string& text) {
  ShowRequiredPanel(true);
  textRequired->Set(text);
}

void UIMachineSkillDetails::OnUpgradeByGold() { Buy({Item::GOLD, goldPrice, requiredStar}); }
// Gems are charged without stars, unlike gold.
void UIMachineSkillDetails::OnUpgradeByGem() { Buy({Item::GEM, gemPrice}); }

void UIMachineSkillDetails::Buy(const Price& price) {
  // A payment that fails leaves the profile and the page untouched.
  if (!Pay(price, CONSUME_CHANNEL::UPGRADE_SKILL)) return;
  const SkillInfo& skill = *skillInfos[0];
  // This flag dates from the last refresh. The same button unlocks the skill first and raises it
  // on later purchases, which is why the refresh at the end is needed.
  if (isLockedSkill) {
    Profile().UnlockSkill(skill.id);
    PopupUnlockSkill_ShipSucess::Open(skill.GetTitle(), skill.GetSprite());
  } else {
    Profile().LevelUpSkill(skill.id);
  }
  Refresh();
}
