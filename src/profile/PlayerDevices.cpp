// Device items, cards and skills.

#include "core/ToInt.h"
#include "data/DeviceItem.h"
#include "data/GameData.h"
#include "data/LevelRecords.h"
#include "data/SkillInfo.h"
#include "engine/Log.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "profile/MissionEvents.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "profile/Raise.h"
#include "ui/base/TutorialManager.h"

namespace {

constexpr int kRareCombo = 5; // equipped items of one rarity that make a combo

// The result indexes both m_Equipped and the array in DeviceSlots. Other part types give -1, which
// has to be tested before the cast to size_t.
int SlotOf(PartType type) {
  return type == PartType::SUB ? 1 : type == PartType::COREPOWER ? 2 : type == PartType::MAIN ? 0 : -1;
}

}

void SavedDevices::Repair() { FloorAtZero({&gWW, &totalCT, &mn}); }

// The id names the catalogue entry, while nextDI becomes the number of this one copy, so two items
// of the same kind stay distinct.
std::shared_ptr<DeviceItem> PlayerDevices::AddDeviceItem(int id) {
  const DeviceItemData* data = Catalogue().GetDeviceItemDataByID(id);
  auto item = std::make_shared<DeviceItem>();
  item->Init(nextDI, data);
  item->SetNew(true);
  ownedDeviceItems.push_back(item);
  // The saved pair goes in beside the live item, since LoadDeviceItem rebuilds the items from
  // these pairs alone.
  ownedDIs.push_back({nextDI, id});
  if (item->GetRarity() == Rarity::Legendary) {
    cld.push_back(id);
    // IsGoodToForceLegend sets this count against the number earned by crafting, so each legendary
    // item added here puts off the next forced one.
    ++gWW;
  }
  ++nextDI;
  return item;
}

// Looks for the copy's own number, not its catalogue ID. The -1 of an empty slot matches no item
// and gives null.
std::shared_ptr<DeviceItem> PlayerDevices::GetOwnedDeviceItemByID(int id) const {
  const auto found = std::ranges::find(ownedDeviceItems, id, [](const auto& item) { return item->ownedID; });
  return found == ownedDeviceItems.end() ? nullptr : *found;
}

DeviceItemList PlayerDevices::GetUnUsedDeviceItems() const {
  DeviceItemList unused;
  for (const auto& item : ownedDeviceItems)
    if (!IsEquipDeviceItem(item)) unused.push_back(item);
  return unused;
}

DeviceItemList PlayerDevices::GetOwnedDeviceItemsByType(PartType type) const {
  DeviceItemList owned;
  for (const auto& item : ownedDeviceItems)
    if (item->deviceItemData && item->deviceItemData->deviceSlotType == type) owned.push_back(item);
  return owned;
}
DeviceItemList PlayerDevices::GetOwnedMainShipDeviceItems() const { return GetOwnedDeviceItemsByType(PartType::MAIN); }
DeviceItemList PlayerDevices::GetOwnedSubShipDeviceItems() const { return GetOwnedDeviceItemsByType(PartType::SUB); }
DeviceItemList PlayerDevices::GetOwnedPowerCoreDeviceItems() const {
  return GetOwnedDeviceItemsByType(PartType::COREPOWER);
}

// Compares pointers, so another copy of the same kind does not match; -1 means not owned.
int PlayerDevices::GetDeviceItemOwnerIndex(const std::shared_ptr<DeviceItem>& item) const {
  const auto found = std::ranges::find(ownedDeviceItems, item);
  return found == ownedDeviceItems.end() ? -1 : int(found - ownedDeviceItems.begin());
}

int PlayerDevices::GetTotalLegend() const {
  return int(
      std::ranges::count(ownedDeviceItems, Rarity::Legendary, [](const auto& item) { return item->GetRarity(); }));
}

std::vector<int>* PlayerDevices::DeviceSlots(PartType type) {
  std::vector<int>* const slots[] = {&qMs, &qSs, &qCs};
  return SlotOf(type) < 0 ? nullptr : slots[SlotOf(type)];
}

// An empty item leaves the slot empty.
void PlayerDevices::EquipDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot, PartType type) {
  // Slots count from 0 here. The check uses the saved list, so m_Equipped must have the same
  // length, which LoadEquippedDeviceItems sees to.
  std::vector<int>* saved = DeviceSlots(type);
  if (!saved || slot < 0 || slot >= int(saved->size())) return;
  // The live item and its saved number change together; loading has only the number to go by, and
  // -1 stands for an empty slot.
  m_Equipped[size_t(SlotOf(type))][size_t(slot)] = item;
  (*saved)[size_t(slot)] = item ? item->ownedID : -1;
  Whole(this).SaveDataToLocal(false);
}

void PlayerDevices::EquipDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot) {
  Log::Debug("Equip " + std::to_string(slot));
  // The part type comes from the item's catalogue data, so a null item does nothing here, whereas
  // the overload with a type clears the slot.
  if (item && item->deviceItemData) EquipDeviceItem(item, slot, item->deviceItemData->deviceSlotType);
}
void PlayerDevices::EquipMainDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot) {
  EquipDeviceItem(item, slot, PartType::MAIN);
}
void PlayerDevices::EquipSubDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot) {
  EquipDeviceItem(item, slot, PartType::SUB);
}
void PlayerDevices::EquipCoreDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot) {
  EquipDeviceItem(item, slot, PartType::COREPOWER);
}

void PlayerDevices::UnEquipDeviceItem(int slot, PartType type) {
  Log::Debug("UnEquip " + std::to_string(slot));
  EquipDeviceItem(nullptr, slot, type);
}
void PlayerDevices::UnEquipMainDeviceItem(int slot) { EquipDeviceItem(nullptr, slot, PartType::MAIN); }
void PlayerDevices::UnEquipSubDeviceItem(int slot) { EquipDeviceItem(nullptr, slot, PartType::SUB); }
void PlayerDevices::UnEquipCoreDeviceItem(int slot) { EquipDeviceItem(nullptr, slot, PartType::COREPOWER); }

// Matches by pointer. A null item counts as equipped as long as some slot is empty.
bool PlayerDevices::IsEquipDeviceItem(const std::shared_ptr<DeviceItem>& item) const {
  return std::ranges::any_of(m_Equipped, [&](const auto& slots) { return std::ranges::count(slots, item) > 0; });
}

std::shared_ptr<DeviceItem> PlayerDevices::GetEquippedDeviceItem(int slot, PartType type) const {
  if (SlotOf(type) < 0) return nullptr;
  const DeviceItemList& slots = m_Equipped[size_t(SlotOf(type))];
  // Slots count from 1 here but from 0 in EquipDeviceItem: what was put into slot 0 is read back
  // as slot 1. Anything out of range gives null.
  return slot >= 1 && slot <= int(slots.size()) ? slots[size_t(slot - 1)] : nullptr;
}
std::shared_ptr<DeviceItem> PlayerDevices::GetEquippedMainShipDeviceItem(int slot) const {
  return GetEquippedDeviceItem(slot, PartType::MAIN);
}
std::shared_ptr<DeviceItem> PlayerDevices::GetEquippedSubShipDeviceItem(int slot) const {
  return GetEquippedDeviceItem(slot, PartType::SUB);
}
std::shared_ptr<DeviceItem> PlayerDevices::GetEquippedCoreDeviceItem(int slot) const {
  return GetEquippedDeviceItem(slot, PartType::COREPOWER);
}

// Empty slots come along as null, so a caller has to test each entry, as HasCombo does.
DeviceItemList PlayerDevices::GetAllEquippedDeviceItems() const {
  DeviceItemList all;
  for (const DeviceItemList& slots : m_Equipped) all.insert(all.end(), slots.begin(), slots.end());
  return all;
}

// The pointers lead into the items' own lists and hold only until an item is freed or its
// abilityPowers change.
std::vector<const AbilityPower*> PlayerDevices::GetAbilityPowers() const {
  std::vector<const AbilityPower*> powers;
  for (const DeviceItemList& slots : m_Equipped)
    for (const auto& item : slots)
      if (item)
        for (const AbilityPower& power : item->abilityPowers) powers.push_back(&power);
  return powers;
}
// The rarity must match exactly; a higher one does not stand in for a lower. With 3 + 2 + 2 = 7
// slots and 5 items needed, two combos can never hold together.
static bool HasCombo(const DeviceItemList& equipped, Rarity rarity) {
  return std::ranges::count_if(equipped, [rarity](const auto& item) { return item && item->GetRarity() == rarity; }) >=
         kRareCombo;
}

bool PlayerDevices::IsGoodToUnlockRareCombo() const { return HasCombo(GetAllEquippedDeviceItems(), Rarity::Rare); }
bool PlayerDevices::IsGoodToUnlockEpicCombo() const { return HasCombo(GetAllEquippedDeviceItems(), Rarity::Epic); }
bool PlayerDevices::IsGoodToUnlockLegendaryCombo() const {
  return HasCombo(GetAllEquippedDeviceItems(), Rarity::Legendary);
}

void PlayerDevices::RemoveDeviceItem(const std::shared_ptr<DeviceItem>& item) {
  // The saved pairs are gone through only if something was removed. The equipped slots are
  // separate lists and are not touched.
  if (std::erase(ownedDeviceItems, item) > 0) UpdateOwnedDeviceItemIDs();
}

void PlayerDevices::RemoveDeviceItem(const std::vector<int>& ownedIDs) {
  std::erase_if(ownedDeviceItems, [&](const auto& item) { return std::ranges::count(ownedIDs, item->ownedID) > 0; });
  UpdateOwnedDeviceItemIDs();
}

// The live list decides: a saved pair goes when no item bears its number, so this must run after
// the removal. It never adds a missing pair.
void PlayerDevices::UpdateOwnedDeviceItemIDs() {
  std::erase_if(ownedDIs, [this](const DeviceUserData& saved) { return !GetOwnedDeviceItemByID(saved.id); });
}

bool PlayerDevices::IsGoodToShowDeviceItemRewardVideo() const {
  return Tutorials().IsGoodToUnlockCraftingMode() && Whole(this).GetFreeDeviceAds() > 0;
}

bool PlayerDevices::IsGoodToCraft() const { return IsUnlockCraftingSlot() || Whole(this).GetCraftingTime() > 0; }

// The crafts that have earned a legendary item by now: the first at 201, then one for every hundred more.
bool PlayerDevices::IsGoodToForceLegend() const {
  // Nothing is forced once three legendary items have been counted, or while the player owns
  // m_ThreshLGPoint of them.
  if (gWW > 2 || GetTotalLegend() >= m_ThreshLGPoint) return false;
  // At 350 crafts this is 149 / 100 + 1 = 2, so a count of 1 in gWW forces an item and a count of
  // 2 does not. The test for 200 is needed because integer division rounds toward zero: 200 crafts
  // would give -1 / 100 + 1 = 1.
  const int earned = totalCT <= 200 ? 0 : (totalCT - 201) / 100 + 1;
  return gWW < earned;
}

// Cards and skills.

void PlayerDevices::UnlockCard(int cardID, int level, bool isSaveToCloud) {
  // A card is known by ID and level together, so each level is a card of its own. A repeated call
  // ends here and sends no second notice.
  if (IsHasCard(cardID, level)) return;
  auto card = std::make_shared<Card>();
  card->id = cardID;
  card->level = level;
  card->InitCardInfo();
  card->UpdateValue();
  m_Cards.push_back(std::move(card));
  ProfileManager::Instance()->NotifiAchievement(MissionTargetID::UNLOCKED_CARD, "");
  AnalyticsManager::UnlockCard(cardID, level, Whole(this).GetLoyaltyPoint(), Whole(this).GetTotalPlayTime());
  // MoveSkillsToCards passes false, which spares a cloud save for every card it converts.
  if (isSaveToCloud) ProfileManager::Instance()->SaveUserDataToCloud();
}

bool PlayerDevices::IsHasCard(int cardID, int level) const {
  return std::ranges::any_of(m_Cards, [=](const auto& card) { return card->id == cardID && card->level == level; });
}

std::vector<std::shared_ptr<Card>> PlayerDevices::GetCardByID(int cardID) const {
  std::vector<std::shared_ptr<Card>> cards;
  std::ranges::copy_if(m_Cards, std::back_inserter(cards), [cardID](const auto& card) { return card->id == cardID; });
  return cards;
}

// All owned levels of a card add up; the highest does not replace the lower ones. Without the card
// the total is 0.
double PlayerDevices::GetTotalValueByCardID(int cardID) const {
  double total = 0;
  for (const auto& card : m_Cards)
    if (card->id == cardID) total += card->currentValue;
  return total;
}

void PlayerDevices::CheckUnlockSnowPowerCard() {
  constexpr int kSnowPower = 9;
  using enum BossNoelEventType;
  const auto areKilled = [this](std::initializer_list<BossNoelEventType> bosses) {
    return std::ranges::all_of(bosses, [this](BossNoelEventType boss) { return Whole(this).IsNoelBossKilled(boss); });
  };
  // The two sets of bosses are tested apart, so a player can hold level 2, level 3 or both.
  // Calling this again is harmless, as UnlockCard skips a card already held.
  if (areKilled({BOSS_1, BOSS_2, BOSS_3, BOSS_4})) UnlockCard(kSnowPower, 2, true);
  if (areKilled({BOSS_1_HEROIC, BOSS_2_HEROIC, BOSS_3_HEROIC, BOSS_4_HEROIC})) UnlockCard(kSnowPower, 3, true);
}

// Ownership is not tested here, unlike in UnlockCard: each call appends an entry, so the caller
// must know that the skill is new.
void PlayerDevices::UnlockSkill(int skillID) {
  auto skill = std::make_shared<Skill>();
  skill->id = skillID;
  skill->level = 1;
  skill->InitSkillInfo();
  skill->UpdateValue();
  m_Skills.push_back(std::move(skill));
  ProfileManager::Instance()->NotifiAchievement(MissionTargetID::UNLOCKED_SKILL, "");
  ProfileManager::Instance()->SaveUserDataToCloud();
}

void PlayerDevices::LevelUpSkill(int skillID) {
  int level = 0;
  for (const auto& skill : m_Skills) {
    if (skill->id != skillID) continue;
    skill->LevelUp();
    // Read after LevelUp, so that analytics receives the level reached.
    level = skill->level;
  }
  AnalyticsManager::UpgradeSkill(skillID, level);
  Whole(this).SaveDataToLocal(true);
  ProfileManager::Instance()->SaveUserDataToCloud();
}

std::shared_ptr<Skill> PlayerDevices::GetOwnedSkillByID(int skillID) const {
  const auto found = std::ranges::find(m_Skills, skillID, [](const auto& skill) { return skill->id; });
  return found == m_Skills.end() ? nullptr : *found;
}

std::shared_ptr<Skill> PlayerDevices::GetActiveSkillByID(int skillID) const {
  // A trial flight uses the catalogue's default skill, whether or not the player owns it.
  return ModeOf(Whole(this).GetCurrentPlayMode()).isTrial ? Catalogue().GetDefaultSkill(skillID)
                                                          : GetOwnedSkillByID(skillID);
}

double PlayerDevices::GetSkillValueByID(int skillID) const {
  const auto skill = GetActiveSkillByID(skillID);
  // A skill that is not found counts as 0.
  return skill ? skill->currentValue : 0;
}

// Loading.

// Early saves have skills 7 to 12, which are cards now.
void PlayerDevices::MoveSkillsToCards() {
  const auto isCard = [](const auto& skill) { return skill->id >= 7 && skill->id <= 12; };
  // Each level up to 3 becomes a card: skill 8 at level 5 turns into card 2 at levels 1, 2 and 3.
  // The skills are erased only afterwards, because the loop still reads them; a second run finds
  // none left.
  for (const auto& skill : m_Skills)
    for (int level = 1; isCard(skill) && level <= std::min(skill->level, 3); ++level)
      UnlockCard(skill->id - 6, level, false);
  std::erase_if(m_Skills, isCard);
}

void PlayerDevices::LoadDeviceItem() {
  ownedDeviceItems.clear();
  for (const DeviceUserData& owned : ownedDIs) {
    ownedDeviceItems.push_back(std::make_shared<DeviceItem>());
    // In a saved pair id is the copy's own number and id2 its catalogue ID.
    ownedDeviceItems.back()->Init(owned.id, Catalogue().GetDeviceItemDataByID(owned.id2));
    // Keeps the next number above all loaded ones: after 4 and 9 it is at least 10. Adding 1.0
    // makes the sum a double, where the largest int plus one does not overflow.
    nextDI = std::max(nextDI, ToInt(owned.id + 1.0));
  }
}

// Must follow LoadDeviceItem, as the saved numbers are looked up among the live items; one without
// an item gives an empty slot.
void PlayerDevices::LoadEquippedDeviceItems() {
  const auto load = [this](std::vector<int>& slots, size_t count, DeviceItemList& equipped) {
    // Brings the saved list to its fixed length: missing slots are filled with -1 and surplus ones
    // cut off.
    slots.resize(count, -1);
    equipped.clear();
    for (const int id : slots) equipped.push_back(GetOwnedDeviceItemByID(id));
  };
  load(qMs, 3, m_Equipped[0]);
  load(qSs, 2, m_Equipped[1]);
  load(qCs, 2, m_Equipped[2]);
}
