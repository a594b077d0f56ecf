// Skills, cards and ability powers.
#include <cmath>
#include <stdexcept>

#include "core/Format.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "data/Lookup.h"
#include "data/Row.h"
#include "engine/Register.h"
#include "engine/Visuals.h"
#include "game/Shortcuts.h"
#include "profile/PlayerMachines.h"

namespace {

// What a list holds for a level counted from 1; 0 outside it.
template <class List>
auto OfLevel(const List& list, int level) {
  // The test against 1 is what stops level 0, which would pass the size test and read before the
  // start of the list.
  return level >= 1 && size_t(level) <= list.size() ? list[level - 1] : typename List::value_type{};
}

// A skill or card without a price entry costs 0.
int Price(const ShopPrice* price, int level) { return price ? OfLevel(price->m_Price, level) : 0; }

// A level that the row lacks is entered as 0 rather than left out, so that both lists have
// `levels` entries and a level's place in them stays fixed.
ShopPrice ReadPrice(const Row& row, int levels) {
  ShopPrice price{.m_ID = row.Int("ID")};
  for (int n = 1; n <= levels; ++n) {
    price.m_Price.push_back(row.Int("Level_" + std::to_string(n), 0));
    price.m_DiamondPrice.push_back(row.Int("DiamondPrice_" + std::to_string(n), 0));
  }
  return price;
}

// Any other text, an empty one included, gives NONE.
PartType MachineType(const std::string& name) {
  return name == "main"    ? PartType::MAIN
         : name == "sub"   ? PartType::SUB
         : name == "core"  ? PartType::COREPOWER
         : name == "drone" ? PartType::DRONE
                           : PartType::NONE;
}

}

REGISTER(AbilityPowerStartEffect)

void GameData::LoadSkillPrice() {
  m_SkillPrices.clear();
  ForEachRow("SkillPrice", [this](const Row& row) {
    // emplace leaves an existing entry alone, so of two rows with one id the first is kept and the
    // second is reported.
    if (!m_SkillPrices.emplace(row.Int("ID"), ReadPrice(row, 5)).second)
      throw std::runtime_error("the id is there twice");
  });
}

// Needs LoadSkillPrice to have run: each skill looks up its price once, here, and keeps the
// pointer.
void GameData::LoadSkillInfo() {
  ForEachRow("SkillInfo", [this](const Row& row) {
    SkillInfo info;
    info.id = row.Int("ID");
    info.name = row.Text("Name");
    // The columns count from 1 and the array from 0: "Level 1" goes to skillValues[0]. A missing
    // column reads as 0.
    for (int n = 0; n < 5; ++n) info.skillValues[n] = row.Decimal("Level " + std::to_string(n + 1));
    info.requiredStars = row.OptionalInts<5>("Required_");
    info.currencyUnit = static_cast<CURRENCY_UNIT>(row.Int("CurrencyType", 2));
    info.titleID = row.Int("TitleID", 2);
    info.descriptionID = row.Int("DescriptionID", 2);
    info.partType = MachineType(row.Text("MachineType"));
    info.partID = row.Int("MachineID", 2);
    info.m_ShopPrice = GetSkillPrice(info.id);
    m_SkillInfos.push_back(std::move(info));
  });
}

void GameData::LoadCardPrice() {
  m_CardPrices.clear();
  ForEachRow("CardPrice", [this](const Row& row) {
    if (!m_CardPrices.emplace(row.Int("ID"), ReadPrice(row, 3)).second)
      throw std::runtime_error("the id is there twice");
  });
}

// Needs LoadCardPrice to have run, for the same reason as with the skills. The values have to be
// read before the requirements, whose number depends on them.
void GameData::LoadCardInfo() {
  ForEachRow("CardInfo", [this](const Row& row) {
    CardInfo info;
    info.id = row.Int("ID");
    info.name = row.Text("Name");
    for (int n = 1; n <= 3; ++n)
      if (const float value = row.Decimal("Level " + std::to_string(n)); value > 0) info.cardValues.push_back(value);
    const auto values = row.OptionalInts<3>("Required_");
    // Cut to the card's levels, so that a level beyond them has no requirement. The count is at
    // most 3, which keeps the end inside the array.
    info.requiredValues.assign(values.begin(), values.begin() + info.GetCardCount());
    info.requiredDeses = row.OptionalInts<3>("required_des_");
    std::ranges::transform(row.OptionalInts<3>("required_type_"), info.requiredTypes.begin(),
                           [](int type) { return static_cast<REQUIRED_TYPE>(type); });
    info.currencyUnit = static_cast<CURRENCY_UNIT>(row.Int("CurrencyType", 2));
    info.titleID = row.Int("TitleID", 2);
    info.descriptionID = row.Int("DescriptionID", 2);
    info.attributeString = row.Text("AttributeString");
    info.requireVip = row.Int("VIP", 0);
    info.gameEventType = static_cast<GAME_EVENT_TYPE>(row.Int("EventType", 0));
    info.shopPrice = GetCardPrice(info.id);
    m_CardInfos.push_back(std::move(info));
  });
}

void GameData::LoadAbilityPowerConfigs() {
  m_AbilityConfigs.clear();
  ForEachRow("AbilityPower", [this](const Row& row) {
    // The numbers here have no fallback, so a row that lacks one of them is skipped.
    AbilityPowerConfig config{.id = row.Int("ID"),
                              .desID = row.Int("DesID"),
                              .iconID = row.Int("IconID"),
                              .abilityType = static_cast<AbilityType>(row.Int("AT")),
                              .rarity = GetRarity(row.Text("Rarity")),
                              .valueUnit = row.Text("Unit")};
    // One flat list for all pairs of rarity and stars; AbilityPowerConfig::GetValue works out the
    // place in it.
    for (int n = 0; n < 25; ++n) config.levelValues[n] = row.Decimal("Lv_" + std::to_string(n + 1));
    if (!m_AbilityConfigs.emplace(config.id, config).second) throw std::runtime_error("the id is there twice");
  });
}

const SkillInfo* GameData::GetSkillInfo(int id) const { return Find(m_SkillInfos, id); }
const ShopPrice* GameData::GetSkillPrice(int id) const { return Entry(m_SkillPrices, id); }
const CardInfo* GameData::GetCardInfo(int id) const { return Find(m_CardInfos, id); }
const ShopPrice* GameData::GetCardPrice(int id) const { return Entry(m_CardPrices, id); }
const AbilityPowerConfig* GameData::GetAbilityPowerConfig(int id) const { return Entry(m_AbilityConfigs, id); }

// `id` is compared with the machine's number, not the skill's. If several skills fit, the one
// loaded first is taken; if none does, the result is null.
const SkillInfo* GameData::GetSkill_1ByMachine(int id, PartType type) const {
  const auto found = std::ranges::find_if(
      m_SkillInfos, [id, type](const SkillInfo& skill) { return skill.partType == type && skill.partID == id; });
  return found != m_SkillInfos.end() ? &*found : nullptr;
}

// Level 5 is the highest that LevelUp reaches. The info is set before UpdateValue, which would
// otherwise leave the value at 0; an unknown id still gives a skill, with the value 0.
std::shared_ptr<Skill> GameData::GetDefaultSkill(int id) const {
  auto skill = std::make_shared<Skill>(id, 5);
  skill->skillInfo = GetSkillInfo(id);
  skill->UpdateValue();
  return skill;
}

// An unknown id gives a power without a config, which the getters of AbilityPower answer with 0,
// an empty text or Rarity::Common.
AbilityPower GameData::GetAbilityPower(int id, int star, Rarity rarity) const {
  const AbilityPowerConfig* config = GetAbilityPowerConfig(id);
  return {id, star, rarity, config ? config->abilityType : AbilityType{}, config};
}

// Clamped rather than refused: a negative level reads the first value, and level 5 reads the fifth
// just as level 4 does.
float SkillInfo::GetValueByLevel(int level) const { return skillValues[std::clamp(level, 0, 4)]; }
// Counted from 1, unlike GetValueByLevel: level 1 reads the first price, and a level outside the
// list costs 0.
int SkillInfo::GetPrice(int level) const { return Price(m_ShopPrice, level); }
// Reckoned from the gold price at each call.
int SkillInfo::GetDiamondPrice(int level) const { return GameData::ConvertGoldToDiamond(GetPrice(level)).ToInt(); }
int SkillInfo::GetRequiredStar(int level) const { return OfLevel(requiredStars, level); }
const std::string& SkillInfo::GetRequiredString() const { return GameData::GetGameTextByID(301); }
const std::string& SkillInfo::GetTitle() const { return GameData::GetGameTextByID(titleID); }
// A text set by SetDescription wins over the game text from then on. The reference then points
// into this object, so a later SetDescription changes what it shows.
const std::string& SkillInfo::GetDescription() const {
  return isFixedDescription ? description : GameData::GetGameTextByID(descriptionID);
}

// Skills of main, sub and core machines need their machine unlocked; those of drones or of no
// machine pass without a look at the profile.
bool SkillInfo::IsGoodToUnlockSkill() const {
  const bool isOfShip = partType == PartType::MAIN || partType == PartType::SUB || partType == PartType::COREPOWER;
  return !isOfShip || MyMachines().IsUnlockMachine(partID, partType);
}

std::string SkillInfo::GetSubRequire() const {
  return GameData::GetGameTextByID(106) + " " + Catalogue().GetMachineTitle(partType, partID);
}

// The name depends on the machine and not on the skill's own id: a sub machine 3 gives
// "img-skill_sub_3". Other types get the bare stem without a number.
std::string SkillInfo::GetBaseSpriteName() const {
  const std::string id = std::to_string(partID);
  switch (partType) {
    case PartType::MAIN: return "img-skill_main_" + id;
    case PartType::SUB: return "img-skill_sub_" + id;
    case PartType::COREPOWER: return "img-skill_core_" + id;
    default: return "img-skill_";
  }
}

Picture SkillInfo::GetSprite() const { return SpriteManager::GetSkillSprite(GetBaseSpriteName()); }
Picture SkillInfo::GetSkillBorderSprite(int level) const { return SpriteManager::GetSkillBorderSprite(level); }

// Leaves currentValue as it was, so UpdateValue has to follow.
void Skill::InitSkillInfo() { skillInfo = Catalogue().GetSkillInfo(id); }
void Skill::UpdateValue() { currentValue = skillInfo ? skillInfo->GetValueByLevel(level) : 0; }
void Skill::LevelUp() {
  // At level 5 this changes nothing.
  level = std::min(level + 1, 5);
  UpdateValue();
}

// Counted from 1, unlike the skills' values; level 0 or one beyond the card's last gives 0.
float CardInfo::GetValueByLevel(int level) const { return OfLevel(cardValues, level); }
int CardInfo::GetRequiredValue(int level) const { return OfLevel(requiredValues, level); }
// A level outside 1 to 3 asks for the text with the ID 0.
const std::string& CardInfo::GetRequiredDescription(int level) const {
  return GameData::GetGameTextByID(OfLevel(requiredDeses, level));
}
std::string CardInfo::GetDescription(int level) const {
  // The value and attributeString are joined without a blank, so a unit that needs one must bring
  // it along.
  return Format(GameData::GetGameTextByID(descriptionID), TextOf(GetValueByLevel(level)) + attributeString);
}
const std::string& CardInfo::GetTitle() const { return GameData::GetGameTextByID(titleID); }
int CardInfo::GetPrice(int level) const { return Price(shopPrice, level); }
int CardInfo::GetDiamondPrice(int level) const { return GameData::ConvertGoldToDiamond(GetPrice(level)).ToInt(); }

void Card::InitCardInfo() { cardInfo = Catalogue().GetCardInfo(id); }
void Card::UpdateValue() { currentValue = cardInfo ? cardInfo->GetValueByLevel(level) : 0; }

float AbilityPowerConfig::GetValue(Rarity deviceRarity, int stars) const {
  // Each rarity is 6 places further on, and OfLevel counts from 1: rarity 2 with 3 stars gives 12
  // + 3 - 5 = 10, the column "Lv_10". Rarity 0 with 5 stars gives 0, which is outside the list and
  // so has the value 0.
  return OfLevel(levelValues, int(deviceRarity) * 6 + stars - 5);
}
std::string AbilityPowerConfig::GetValueString(Rarity deviceRarity, int stars) const {
  return TextOf(GetValue(deviceRarity, stars)) + " " + valueUnit;
}
const std::string& AbilityPowerConfig::GetDescription() const { return GameData::GetGameTextByID(desID); }

// Uses the rarity and stars of this power, whereas GetPrimeRarity gives the rarity written in the
// config.
float AbilityPower::GetValue() const { return abilityPowerConfig ? abilityPowerConfig->GetValue(rarity, star) : 0; }
std::string AbilityPower::GetValueString() const {
  return abilityPowerConfig ? abilityPowerConfig->GetValueString(rarity, star) : "";
}
const std::string& AbilityPower::GetAbilityDescription() const {
  return GameData::GetGameTextByID(abilityPowerConfig ? abilityPowerConfig->desID : 0);
}
Rarity AbilityPower::GetPrimeRarity() const { return abilityPowerConfig ? abilityPowerConfig->rarity : Rarity::Common; }
int AbilityPower::GetAbilityGroupType() const { return abilityPowerConfig ? abilityPowerConfig->iconID : 0; }
// Powers that share an iconID share a picture; without a config the name ends in 0.
std::string AbilityPower::GetSpriteIconName() const { return "icon_ability_" + std::to_string(GetAbilityGroupType()); }

std::string AbilityPowerStatistic::GetTotalValueString() const {
  // The blank stays even when there is no config to give a unit.
  return TextOf(totalValue) + " " + (abilityPowerConfig ? abilityPowerConfig->valueUnit : "");
}
const std::string& AbilityPowerStatistic::GetAbilityDescription() const {
  return GameData::GetGameTextByID(abilityPowerConfig ? abilityPowerConfig->desID : 0);
}

void AbilityPowerStartEffect::PlayEffects() {
  // Places in the list may be empty and are passed over.
  for (const Ref<Particles>& effect : m_Effects)
    if (effect) effect->Play();
}
void AbilityPowerStartEffect::StopEffects() {
  for (const Ref<Particles>& effect : m_Effects)
    if (effect) effect->Stop();
}
