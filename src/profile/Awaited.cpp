// Simplest answers until the real ones are there: whatever is defined elsewhere replaces what stands here.

#include "data/DeviceItem.h"
#include "data/GameData.h"
#include "data/SkillInfo.h"
#include "game/GameManager.h"
#include "online/DateTimeManager.h"
#include "profile/MachinePart.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

// Gives PlayerProfile, ProfileManager and MachinePart weak definitions: where the linker also
// finds an ordinary definition with the same signature, as for the daily reset in Daily.cpp, that
// one is taken without a clash. The part methods do real work on the record's own lists: Parts
// picks the list, GetMachinePartById searches it, and the level and unlock questions build on that
// search. The setters for parts in use change a slot and then save the record. Much of the rest
// does nothing or gives a neutral answer such as false, null or an empty list.
#define AWAITED __attribute__((weak))

// Hands out the address of the record's own list, so a change through it changes the record. A
// type without a list gives null, which GetMachinePartById treats as nothing found.
AWAITED PartList* PlayerProfile::Parts(PartType type) {
  switch (type) {
    case PartType::MAIN: return &m_MainShips;
    case PartType::SUB: return &m_SubShips;
    case PartType::COREPOWER: return &m_CorePowers;
    case PartType::DRONE: return &m_Drones;
    default: return nullptr;
  }
}
AWAITED const PartList* PlayerProfile::GetAllMachinePart(PartType type) const {
  // The cast only lets both versions share one switch; the list goes out as const again.
  return const_cast<PlayerProfile*>(this)->Parts(type);
}
// Looks through the list from the front, and the first part with the id wins. An unknown id and a
// type without a list both end in null.
AWAITED std::shared_ptr<MachinePart> PlayerProfile::GetMachinePartById(int id, PartType type) const {
  if (const PartList* parts = GetAllMachinePart(type))
    for (const auto& part : *parts)
      if (part->id == id) return part;
  return nullptr;
}
AWAITED int PlayerProfile::GetPartLevelByID(int id, PartType type) const {
  const auto part = GetMachinePartById(id, type);
  // A part the player doesn't have counts as level 1, so this can't tell whether it is owned;
  // IsUnlockMachine can.
  return part ? part->level : 1;
}
AWAITED void PlayerProfile::Unlock(int id, PartType type, bool) {
  // A second unlock of the same part changes nothing, which keeps ids unique in the list and in
  // m_PartIDs.
  if (GetMachinePartById(id, type)) return;
  Parts(type)->push_back(GameManager::GameData().GetFreshMachinePart(id, type));
  // The id list is kept in step with the part list, and its place is the number behind the type.
  m_PartIDs[size_t(type)].push_back(id);
}
AWAITED void PlayerProfile::UnlockMainShip(int id) { Unlock(id, PartType::MAIN, false); }
AWAITED void PlayerProfile::UnlockSubShip(int id) { Unlock(id, PartType::SUB, false); }
AWAITED void PlayerProfile::UnlockCorePower(int id) { Unlock(id, PartType::COREPOWER, false); }
AWAITED bool PlayerProfile::IsUnlockMachine(int id, PartType type) const {
  const auto part = GetMachinePartById(id, type);
  // Being in the list isn't enough: a part at level 0 is there but still locked.
  return part && part->level > 0;
}
AWAITED PartList PlayerProfile::GetMainMachineParts() const { return m_MainShips; }
AWAITED int PlayerProfile::GetUsingPartID(PartType type) const {
  // The slots are those the setters below write: 0 for the main part, 1 for the sub part, 2 for
  // the core power. They don't follow the numbers of PartType, unlike the arrays indexed by
  // size_t(type).
  return m_CurrentUsingParts[type == PartType::SUB ? 1 : type == PartType::COREPOWER ? 2 : 0];
}
AWAITED bool PlayerProfile::IsDefaultPart(int id, PartType type) const {
  return m_PernamentUsingParts[size_t(type)] == id;
}
AWAITED void PlayerProfile::SetMainPart(int id, bool checkCooldown) {
  m_CurrentUsingParts[0] = id;
  SaveDataToLocal(checkCooldown);
}
AWAITED void PlayerProfile::SetSubPart(int id, bool checkCooldown) {
  m_CurrentUsingParts[1] = id;
  SaveDataToLocal(checkCooldown);
}
AWAITED void PlayerProfile::SetShieldPart(int id, bool checkCooldown) {
  m_CurrentUsingParts[2] = id;
  SaveDataToLocal(checkCooldown);
}
AWAITED void PlayerProfile::UpdateMainShipIDs() {}
AWAITED void PlayerProfile::UpdateSubShipIDs() {}
AWAITED void PlayerProfile::UpdateCorePowerIDs() {}
AWAITED void PlayerProfile::UpdateBoughtInstanceUnlockPack() {}
AWAITED std::shared_ptr<Skill> PlayerProfile::GetActiveSkillByID(int) const { return nullptr; }
AWAITED std::shared_ptr<Skill> PlayerProfile::GetSpecialSkillByMainShipID(int) const { return nullptr; }
AWAITED std::vector<const AbilityPower*> PlayerProfile::GetAbilityPowers() const { return {}; }
AWAITED std::shared_ptr<DeviceItem> PlayerProfile::GetOwnedDeviceItemByID(int id) const {
  // Compares ownedID, the number of the item in the player's possession.
  for (const auto& item : ownedDeviceItems)
    if (item->ownedID == id) return item;
  return nullptr;
}
AWAITED double PlayerProfile::GetTotalValueByCardID(int) const { return 0; }
AWAITED void PlayerProfile::UnlockCard(int id, int level, bool) {
  // Each call adds an entry, even for an id that is there already. The card is built with braces
  // first and then handed to make_shared.
  m_Cards.push_back(std::make_shared<Card>(Card{id, level}));
}
AWAITED void PlayerProfile::CheckUnlockSnowPowerCard() {}
AWAITED bool PlayerProfile::IsGoodToUnlockRareCombo() const { return false; }
AWAITED bool PlayerProfile::IsGoodToUnlockEpicCombo() const { return false; }
AWAITED bool PlayerProfile::IsGoodToUnlockLegendaryCombo() const { return false; }

AWAITED void PlayerProfile::CheckAlienMode() {}
AWAITED void PlayerProfile::CheckDailyResetFeature() {}
AWAITED double PlayerProfile::GetRemainingSecondsToReset() const {
  // Counts down to the coming midnight: at 18:00 on both clocks, 6 hours or 21600 seconds are
  // left.
  return DateTimeManager::Now().Date().AddDays(1) - Clock::Local();
}
AWAITED std::string PlayerProfile::GetWeekOfYearString() {
  // Counts weeks in sevens from the first of January, whatever weekday that is: days 1 to 7 give
  // 1, day 8 gives 2, day 365 gives 364 / 7 + 1 = 53.
  return std::to_string((DateTimeManager::Now().DayOfYear() - 1) / 7 + 1);
}
AWAITED void PlayerProfile::LoadOnlineGoals() {}
AWAITED void PlayerProfile::UpdateOnlineTime() {}
AWAITED void PlayerProfile::UpdateVipPoint() {}
AWAITED void PlayerProfile::UpdateUserTier() {}
AWAITED void PlayerProfile::InitAdsQuest() {}
AWAITED void PlayerProfile::LoadAdsQuest() {}
AWAITED void PlayerProfile::UpdateAdsQuest() {}
AWAITED void PlayerProfile::RefreshLimitedAdsQuest() {}
AWAITED void PlayerProfile::InitGoldAdsPackage() {}
AWAITED void PlayerProfile::ActivePremiumSub1(bool) {}
AWAITED bool PlayerProfile::IsGoodToGetDailyPremiumSub1() const { return false; }
AWAITED void PlayerProfile::SetAskingATT(int) {}

AWAITED void PlayerProfile::CheckPackSale() {}
AWAITED void PlayerProfile::ReloadDoubleGem() {}
AWAITED void PlayerProfile::InitEventSale() {}
AWAITED void PlayerProfile::LoadMachineSale() {}
AWAITED void PlayerProfile::UpdateMachineSaleTime() {}
AWAITED void PlayerProfile::ActiveInvestPackToBuy() {
  ivs = 1;
  // The moment is taken once and its text is made from it, so that the date and the text agree.
  m_InvestPackBuyTime = DateTimeManager::Now();
  sIVbd = m_InvestPackBuyTime.Text();
}
AWAITED void PlayerProfile::ActiveSaleByServer() {}
AWAITED void PlayerProfile::DisActiveSaleByServerImmediate() {}
AWAITED void PlayerProfile::ActiveEventSaleByServer(const std::string&) {}
AWAITED void PlayerProfile::DisActiveEventSaleByServerImmediate() {}
AWAITED bool PlayerProfile::IsCheckEventSaleServer() const { return false; }
AWAITED void PlayerProfile::ActiveBlackFriday() {}
AWAITED void PlayerProfile::DisActiveBlackFridayImmediate() {}

AWAITED void ProfileManager::LoadDeviePieceToSell() {}
AWAITED void ProfileManager::AddEXPs(int64_t, int, PartType) {}
AWAITED int ProfileManager::GetDoubleEXPRate() const { return 1; }

AWAITED void MachinePart::Init() {
  // Text that is empty or no number gives 0, as atoll doesn't throw. At level 0 currentEXP stays
  // as it was.
  if (level > 0) currentEXP = std::atoll(expData.c_str());
}
AWAITED int PlayerProfile::GetCurrentPartLevel(PartType type) const {
  return GetPartLevelByID(GetUsingPartID(type), type);
}
// The calendar day counts, not 24 hours: after a gift at 23:50 the next is due ten minutes later.
AWAITED bool PlayerProfile::IsLoginInNewDay(DateTime now) const { return now >= m_DailyGiftTime.Date().AddDays(1); }
AWAITED bool ProfileManager::OnBuyIAPSuccess(const std::string&) { return false; }
AWAITED void ProfileManager::OnBuyIAPFail(const std::string&) {}
