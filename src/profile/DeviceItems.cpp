// Device items, cards and skills, and the stock of machine pieces.

#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/MissionEvents.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/TutorialManager.h"

namespace {

// Counted by HasCombo over all three kinds of slot together, so main, sub and core items add up to
// one combo.
constexpr int kRareCombo = 5; // equipped items of one rarity that make a combo

// The index here is the slot number used by NewStock and by the selling list: 0 main, 1 sub, 2
// core. Reordering the keys would load one kind of pack into the place of another.
constexpr std::array kStockKeys{GameData::key_main_selling, GameData::key_sub_selling, GameData::key_core_selling};

// Slots other than 0 and 1 give a power core pack, so callers keep slot below the size of
// kStockKeys.
std::shared_ptr<DevicePiecePackage> NewStock(size_t slot) {
  const GameData& catalogue = GameManager::GameData();
  return slot == 0   ? catalogue.CreateNewMainDevicePack()
         : slot == 1 ? catalogue.CreateNewSubDevivePack()
                     : catalogue.CreateNewCoreDevivePack();
}

// Gives the row in m_Equipped and in the array of DeviceSlots. Types that carry no device items
// give -1, which has to be tested before it is cast to size_t and used as an index.
int SlotOf(PartType type) {
  return type == PartType::SUB ? 1 : type == PartType::COREPOWER ? 2 : type == PartType::MAIN ? 0 : -1;
}

}

// Creates one owned copy of a catalogue item. Each copy gets its own number from nextDI, so the
// same catalogue id can be owned several times and the copies are still told apart.
std::shared_ptr<DeviceItem> PlayerProfile::AddDeviceItem(int id) {
  const DeviceItemData* data = GameManager::GameData().GetDeviceItemDataByID(id);
  auto item = std::make_shared<DeviceItem>();
  item->Init(nextDI, data);
  item->SetNew(true);
  ownedDeviceItems.push_back(item);
  // The saved list pairs the copy's number with the catalogue id. It has to get the same nextDI as
  // Init above, or the record and the live item no longer match.
  ownedDIs.push_back({nextDI, id});
  // Legendary copies are also noted by catalogue id in cld, where a second copy adds the id again,
  // and gWW goes up by one for each.
  if (item->GetRarity() == Rarity::Legendary) {
    cld.push_back(id);
    ++gWW;
  }
  // Raised only after both uses above, so that the next copy gets a fresh number.
  ++nextDI;
  return item;
}

// Searches by the number of the copy, not by catalogue id. Gives null when no owned item has it,
// which UpdateOwnedDeviceItemIDs takes as the sign that a saved entry is stale.
std::shared_ptr<DeviceItem> PlayerProfile::GetOwnedDeviceItemByID(int id) const {
  const auto found = std::ranges::find(ownedDeviceItems, id, [](const auto& item) { return item->ownedID; });
  return found == ownedDeviceItems.end() ? nullptr : *found;
}

// Compares pointers through IsEquipDeviceItem, so with two copies of one item and one of them
// equipped, the other copy is still listed.
DeviceItemList PlayerProfile::GetUnUsedDeviceItems() const {
  DeviceItemList unused;
  for (const auto& item : ownedDeviceItems)
    if (!IsEquipDeviceItem(item)) unused.push_back(item);
  return unused;
}

// Items without catalogue data have no known type and are left out of each list.
DeviceItemList PlayerProfile::GetOwnedDeviceItemsByType(PartType type) const {
  DeviceItemList owned;
  for (const auto& item : ownedDeviceItems)
    if (item->deviceItemData && item->deviceItemData->deviceSlotType == type) owned.push_back(item);
  return owned;
}
DeviceItemList PlayerProfile::GetOwnedMainShipDeviceItems() const { return GetOwnedDeviceItemsByType(PartType::MAIN); }
DeviceItemList PlayerProfile::GetOwnedSubShipDeviceItems() const { return GetOwnedDeviceItemsByType(PartType::SUB); }
DeviceItemList PlayerProfile::GetOwnedPowerCoreDeviceItems() const {
  return GetOwnedDeviceItemsByType(PartType::COREPOWER);
}

// The position in ownedDeviceItems, or -1 when the item isn't there. Removing an earlier item
// shifts it, so it shouldn't be kept across a removal.
int PlayerProfile::GetDeviceItemOwnerIndex(const std::shared_ptr<DeviceItem>& item) const {
  const auto found = std::ranges::find(ownedDeviceItems, item);
  return found == ownedDeviceItems.end() ? -1 : int(found - ownedDeviceItems.begin());
}

// Counts what is owned now, so it drops when a legendary item is removed, while RemoveDeviceItem
// leaves gWW as it is.
int PlayerProfile::GetTotalLegend() const {
  return int(
      std::ranges::count(ownedDeviceItems, Rarity::Legendary, [](const auto& item) { return item->GetRarity(); }));
}

// Gives a pointer into the profile itself, so that EquipDeviceItem can write the saved numbers
// through it. The array must keep the order of SlotOf, and the result is null for a type without
// slots.
std::vector<int>* PlayerProfile::DeviceSlots(PartType type) {
  std::vector<int>* const slots[] = {&qMs, &qSs, &qCs};
  return SlotOf(type) < 0 ? nullptr : slots[SlotOf(type)];
}

// An empty item leaves the slot empty.
void PlayerProfile::EquipDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot, PartType type) {
  // The length of the saved list decides which slots exist, counted from 0. The same index is then
  // used on m_Equipped, so its row must be at least as long.
  std::vector<int>* saved = DeviceSlots(type);
  if (!saved || slot < 0 || slot >= int(saved->size())) return;
  // The live pointer and the saved number change together, with -1 for an empty slot. If only one
  // of them changed, the equipment after a load would differ from what was shown before.
  m_Equipped[size_t(SlotOf(type))][size_t(slot)] = item;
  (*saved)[size_t(slot)] = item ? item->ownedID : -1;
}

// Takes the type from the item, so a null item changes nothing here. To empty a slot, use
// UnEquipDeviceItem, which names the type.
void PlayerProfile::EquipDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot) {
  Log::Debug("Equip " + std::to_string(slot));
  if (item && item->deviceItemData) EquipDeviceItem(item, slot, item->deviceItemData->deviceSlotType);
}
void PlayerProfile::EquipMainDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot) {
  EquipDeviceItem(item, slot, PartType::MAIN);
}
void PlayerProfile::EquipSubDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot) {
  EquipDeviceItem(item, slot, PartType::SUB);
}
void PlayerProfile::EquipCoreDeviceItem(const std::shared_ptr<DeviceItem>& item, int slot) {
  EquipDeviceItem(item, slot, PartType::COREPOWER);
}

// Passes a null item on, which stores -1 in the saved list. A slot out of range or a type without
// slots is ignored there.
void PlayerProfile::UnEquipDeviceItem(int slot, PartType type) {
  Log::Debug("UnEquip " + std::to_string(slot));
  EquipDeviceItem(nullptr, slot, type);
}
void PlayerProfile::UnEquipMainDeviceItem(int slot) { EquipDeviceItem(nullptr, slot, PartType::MAIN); }
void PlayerProfile::UnEquipSubDeviceItem(int slot) { EquipDeviceItem(nullptr, slot, PartType::SUB); }
void PlayerProfile::UnEquipCoreDeviceItem(int slot) { EquipDeviceItem(nullptr, slot, PartType::COREPOWER); }

// Looks through the three rows by pointer. A null item matches an empty slot, so callers pass a
// real one.
bool PlayerProfile::IsEquipDeviceItem(const std::shared_ptr<DeviceItem>& item) const {
  return std::ranges::any_of(m_Equipped, [&](const auto& slots) { return std::ranges::count(slots, item) > 0; });
}

// Slots count from 1 here, while EquipDeviceItem counts them from 0. In a row of four, slot 1
// reads index 0 and slot 4 reads index 3, while 0 and 5 give null.
std::shared_ptr<DeviceItem> PlayerProfile::GetEquippedDeviceItem(int slot, PartType type) const {
  if (SlotOf(type) < 0) return nullptr;
  const DeviceItemList& slots = m_Equipped[size_t(SlotOf(type))];
  return slot >= 1 && slot <= int(slots.size()) ? slots[size_t(slot - 1)] : nullptr;
}
std::shared_ptr<DeviceItem> PlayerProfile::GetEquippedMainShipDeviceItem(int slot) const {
  return GetEquippedDeviceItem(slot, PartType::MAIN);
}
std::shared_ptr<DeviceItem> PlayerProfile::GetEquippedSubShipDeviceItem(int slot) const {
  return GetEquippedDeviceItem(slot, PartType::SUB);
}
std::shared_ptr<DeviceItem> PlayerProfile::GetEquippedCoreDeviceItem(int slot) const {
  return GetEquippedDeviceItem(slot, PartType::COREPOWER);
}

// Empty slots stay in the result as null pointers, so callers have to check each entry, as
// HasCombo does.
DeviceItemList PlayerProfile::GetAllEquippedDeviceItems() const {
  DeviceItemList all;
  for (const DeviceItemList& slots : m_Equipped) all.insert(all.end(), slots.begin(), slots.end());
  return all;
}

// The pointers lead into the abilityPowers of the equipped items. They hold only as long as those
// items live and their lists don't change, so use them at once and don't store them.
std::vector<const AbilityPower*> PlayerProfile::GetAbilityPowers() const {
  std::vector<const AbilityPower*> powers;
  for (const DeviceItemList& slots : m_Equipped)
    for (const auto& item : slots)
      if (item)
        for (const AbilityPower& power : item->abilityPowers) powers.push_back(&power);
  return powers;
}

// The rarity must match exactly; a higher one doesn't stand in for a lower one. Five Epic items
// make the Epic combo, but four Epic and one Legendary make none.
static bool HasCombo(const DeviceItemList& equipped, Rarity rarity) {
  return std::ranges::count_if(equipped, [rarity](const auto& item) { return item && item->GetRarity() == rarity; }) >=
         kRareCombo;
}
bool PlayerProfile::IsGoodToUnlockRareCombo() const { return HasCombo(GetAllEquippedDeviceItems(), Rarity::Rare); }
bool PlayerProfile::IsGoodToUnlockEpicCombo() const { return HasCombo(GetAllEquippedDeviceItems(), Rarity::Epic); }
bool PlayerProfile::IsGoodToUnlockLegendaryCombo() const {
  return HasCombo(GetAllEquippedDeviceItems(), Rarity::Legendary);
}

// Matches by pointer. The saved list is only gone through when something was really removed.
void PlayerProfile::RemoveDeviceItem(const std::shared_ptr<DeviceItem>& item) {
  if (std::erase(ownedDeviceItems, item) > 0) UpdateOwnedDeviceItemIDs();
}

// The numbers are those of the copies, not catalogue ids. Numbers that nobody owns are passed
// over.
void PlayerProfile::RemoveDeviceItem(const std::vector<int>& ownedIDs) {
  std::erase_if(ownedDeviceItems, [&](const auto& item) { return std::ranges::count(ownedIDs, item->ownedID) > 0; });
  UpdateOwnedDeviceItemIDs();
}

// Drops the saved entries whose live item is gone. It looks them up in ownedDeviceItems, so it has
// to run after the item was erased there; before that it would find nothing to drop.
void PlayerProfile::UpdateOwnedDeviceItemIDs() {
  std::erase_if(ownedDIs, [this](const DeviceUserData& saved) { return !GetOwnedDeviceItemByID(saved.id); });
}

bool PlayerProfile::IsGoodToShowDeviceItemRewardVideo() const {
  return Tutorials().IsGoodToUnlockCraftingMode() && GetFreeDeviceAds() > 0;
}

// Cards and skills.

void PlayerProfile::UnlockCard(int cardID, int level, bool isSaveToCloud) {
  // A card is known by id and level together. Leaving early here keeps a repeated unlock from
  // adding a second copy and from sending the achievement and the analytics event again.
  if (IsHasCard(cardID, level)) return;
  auto card = std::make_shared<Card>();
  card->id = cardID;
  card->level = level;
  // Id and level are set before these two calls, which take no arguments and can only learn from
  // the card which one it is.
  card->InitCardInfo();
  card->UpdateValue();
  m_Cards.push_back(std::move(card));
  ProfileManager::Instance()->NotifiAchievement(MissionTargetID::UNLOCKED_CARD, "");
  AnalyticsManager::UnlockCard(cardID, level, GetLoyaltyPoint(), GetTotalPlayTime());
  if (isSaveToCloud) ProfileManager::Instance()->SaveUserDataToCloud();
}

// Levels are separate cards: having level 3 of a card doesn't mean having level 2.
bool PlayerProfile::IsHasCard(int cardID, int level) const {
  return std::ranges::any_of(m_Cards, [=](const auto& card) { return card->id == cardID && card->level == level; });
}

std::vector<std::shared_ptr<Card>> PlayerProfile::GetCardByID(int cardID) const {
  std::vector<std::shared_ptr<Card>> cards;
  std::ranges::copy_if(m_Cards, std::back_inserter(cards), [cardID](const auto& card) { return card->id == cardID; });
  return cards;
}

// Adds up the cards of this id at all levels held. With levels 2 and 3 of one card, both values
// count, not just the higher.
double PlayerProfile::GetTotalValueByCardID(int cardID) const {
  double total = 0;
  for (const auto& card : m_Cards)
    if (card->id == cardID) total += card->currentValue;
  return total;
}

// Runs on each load and may be called again freely, because UnlockCard passes over what is owned.
// The two groups are independent: the four normal bosses give level 2, the four heroic ones level
// 3, and both can come in one call.
void PlayerProfile::CheckUnlockSnowPowerCard() {
  constexpr int kSnowPower = 9;
  using enum BossNoelEventType;
  const auto areKilled = [this](std::initializer_list<BossNoelEventType> bosses) {
    return std::ranges::all_of(bosses, [this](BossNoelEventType boss) { return IsNoelBossKilled(boss); });
  };
  if (areKilled({BOSS_1, BOSS_2, BOSS_3, BOSS_4})) UnlockCard(kSnowPower, 2, true);
  if (areKilled({BOSS_1_HEROIC, BOSS_2_HEROIC, BOSS_3_HEROIC, BOSS_4_HEROIC})) UnlockCard(kSnowPower, 3, true);
}

// Adds an entry without looking for one of the same id, so call it only for a skill that isn't
// owned yet. GetOwnedSkillByID would find just the first of two.
void PlayerProfile::UnlockSkill(int skillID) {
  auto skill = std::make_shared<Skill>();
  skill->id = skillID;
  skill->level = 1;
  skill->InitSkillInfo();
  skill->UpdateValue();
  m_Skills.push_back(std::move(skill));
  ProfileManager::Instance()->NotifiAchievement(MissionTargetID::UNLOCKED_SKILL, "");
  ProfileManager::Instance()->SaveUserDataToCloud();
}

void PlayerProfile::LevelUpSkill(int skillID) {
  // Stays 0 when no owned skill has this id, and that 0 is then what analytics gets.
  int level = 0;
  for (const auto& skill : m_Skills) {
    if (skill->id != skillID) continue;
    skill->LevelUp();
    level = skill->level;
  }
  AnalyticsManager::UpgradeSkill(skillID, level);
  SaveDataToLocal(true);
  ProfileManager::Instance()->SaveUserDataToCloud();
}

std::shared_ptr<Skill> PlayerProfile::GetOwnedSkillByID(int skillID) const {
  const auto found = std::ranges::find(m_Skills, skillID, [](const auto& skill) { return skill->id; });
  return found == m_Skills.end() ? nullptr : *found;
}

// Trial mode takes the catalogue's default skill, so the levels the player has bought don't count
// there.
std::shared_ptr<Skill> PlayerProfile::GetActiveSkillByID(int skillID) const {
  return m_SelectedPlayMode == PlayMode::PM_TRIAL ? GameManager::GameData().GetDefaultSkill(skillID)
                                                  : GetOwnedSkillByID(skillID);
}

// A skill that isn't owned is worth 0, which lets callers add the value without a check.
double PlayerProfile::GetSkillValueByID(int skillID) const {
  const auto skill = GetActiveSkillByID(skillID);
  return skill ? skill->currentValue : 0;
}

// Pieces of three machines are on sale at a time: of a main ship, a sub ship and a power core.

void ProfileManager::LoadDeviePieceToSell() {
  // The packs are pushed in slot order, because SaveDevicePiecePackage finds the key of each pack
  // by its position in this list.
  m_CurrentSellingDevicePiecePackage.clear();
  for (size_t slot = 0; slot < kStockKeys.size(); ++slot) {
    const std::string saved = Settings::GetText(kStockKeys[slot]);
    std::shared_ptr<DevicePiecePackage> pack = saved.empty() ? nullptr : DevicePiecePackage::FromJsonString(saved);
    // Saved stock is kept between starts. A slot is filled anew when nothing was saved, when the
    // text gives no pack, or when the pack has an amount of 0.
    if (!pack || pack->amount == 0) {
      pack = NewStock(slot);
      // Written at once, so that the next start offers the same pack and doesn't draw another.
      Settings::SetText(kStockKeys[slot], pack->ToJsonString());
    }
    m_CurrentSellingDevicePiecePackage.push_back(std::move(pack));
  }
}

// Replaces all three packs whatever was saved, and overwrites the saved texts, so
// LoadDeviePieceToSell will read the new stock.
void ProfileManager::GenerateDevicePieceToSell() {
  m_CurrentSellingDevicePiecePackage.clear();
  for (size_t slot = 0; slot < kStockKeys.size(); ++slot) m_CurrentSellingDevicePiecePackage.push_back(NewStock(slot));
  SaveDevicePiecePackage();
}

void ProfileManager::SaveDevicePiecePackage() {
  for (size_t slot = 0; slot < m_CurrentSellingDevicePiecePackage.size(); ++slot)
    Settings::SetText(kStockKeys[slot], m_CurrentSellingDevicePiecePackage[slot]->ToJsonString());
}

// Any currency other than gold is paid in gems. When the money is short, the player is asked to
// open the matching shop and nothing is changed.
void ProfileManager::BuyDevicePiecePack(const std::shared_ptr<DevicePiecePackage>& package) {
  if (package->currency == CURRENCY_UNIT::GOLD) {
    if (!IsEnoughGold(package->price)) return GUIManager::Instance()->ShowAskOpenGoldShop();
    ConsumeGold(package->price, CONSUME_CHANNEL::BUY_PIECE, true);
  } else {
    if (!IsEnoughGem(package->price)) return GUIManager::Instance()->ShowAskOpenGemShop();
    ConsumeGem(package->price, CONSUME_CHANNEL::BUY_PIECE, true);
  }
  // Reached only after payment. The pieces go through AddMachinePiece, which also takes machines
  // the player has never seen.
  MyProfile().AddMachinePiece(package->id, package->amount, package->partType);
  package->isBought = true;
  // Saves the selling list, so isBought lasts beyond this run only if package is one of that
  // list's own entries and not a copy.
  SaveDevicePiecePackage();
  EventManager::TriggerEvent("UpdateShopInfo");
}
