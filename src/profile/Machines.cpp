// Owned machines: their records, and the player's operations on them.

#include <charconv>

#include "core/EventManager.h"
#include "core/ToInt.h"
#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "engine/Log.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "online/FirebaseManager.h"
#include "profile/MissionEvents.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "profile/Raise.h"

namespace {

// Drones are missing here on purpose of the data layout: m_PartIDs and the selection lists have
// three places. Loops over this array therefore leave drones out.
constexpr PartType kFlying[] = {PartType::MAIN, PartType::SUB, PartType::COREPOWER};

// Test with this before using PlaceOf where a drone must not count as a main ship, since PlaceOf
// gives 0 for both.
bool IsFlying(PartType type) { return std::ranges::count(kFlying, type) > 0; }

// The machine's place in the selection lists; the main ship's for what can't be selected.
size_t PlaceOf(PartType type) { return type == PartType::SUB ? 1 : type == PartType::COREPOWER ? 2 : 0; }

const GameData& Catalogue() { return GameManager::GameData(); }

// Adds up value(part) over a list; an empty list gives 0. Also serves for counting when value
// gives 0 or 1.
template <class Value>
int Sum(const PartList& parts, Value value) {
  int sum = 0;
  for (const auto& part : parts) sum += value(*part);
  return sum;
}

// Types outside the three count as known, so a search for unknown machines never reports them.
bool IsInCatalogue(int id, PartType type) {
  switch (type) {
    case PartType::MAIN: return Catalogue().GetFighterInfo(id);
    case PartType::SUB: return Catalogue().GetSubFighter(id);
    case PartType::COREPOWER: return Catalogue().GetPartInfo(id, type);
    default: return true;
  }
}

// The first machine counts as the base and once more in the walk; what the best one leaves behind counts a quarter.
template <class Points, class Of>
Points SumOfPower(const PartList& parts, Of pointsOf) {
  // Needed because the last line reads the front of the list.
  if (parts.empty()) return 0;
  Points best = 0, extra = 0;
  for (const auto& part : parts) {
    const Points points = pointsOf(*part);
    // The order of the list matters, since a best that is beaten later isn't added to extra.
    // Points of 100, 80 and 200 give best 200 and extra 20, and with the front's 100 that makes
    // 320. The same points as 200, 100, 80 give 200 + 200 + 25 + 20 = 445.
    if (points > best) {
      best = points;
    } else {
      // For int points the quarter is cut to a whole number for each machine, so 7 points add 1.
      extra += points / 4;
    }
  }
  return pointsOf(*parts.front()) + best + extra;
}

}

// One machine.

int MachinePart::GetMaxLevelByRank(int rank) {
  switch (rank) {
    case level_rank_S: return 60;
    case level_rank_SS: return 80;
    case level_rank_SSS: return 100;
    case level_rank_L: return 140;
    default: return 40;
  }
}

// Fills what the record doesn't hold. It may be called again at any time, as AddMachinePiece and
// RefundOwnedMachine do, and then reads the experience from expData once more.
void MachinePart::Init() {
  // A machine known only by its pieces has nothing to derive yet. Whoever unlocks it must set the
  // level first and call Init afterwards.
  if (level == 0) return;
  targetPiece = GetNextRankTarget();
  maxLevel = GetMaxLevelByRank(rank);
  int64_t saved = 0;
  const char* end = expData.data() + expData.size();
  // The text has to be a number to its very end: "120" gives 120, while "12x" gives 0. A negative
  // number becomes 0, and so does one too large for 64 bits, because from_chars then leaves saved
  // untouched.
  currentEXP = std::from_chars(expData.data(), end, saved).ptr == end ? std::max<int64_t>(saved, 0) : 0;
}

void MachinePart::InitDemo(int newId, int newLevel, int newMaxLevel, int newRank) {
  id = newId, level = newLevel, maxLevel = newMaxLevel, rank = newRank;
}

// Level stays between 1 and the cap, so LevelDown can't bring a machine back to the pieces-only
// level 0. At level 39 of 40, an amount of 5 gives 40. The inner max keeps the bounds valid for
// clamp when maxLevel is 0.
void MachinePart::LevelUp(int amount) { level = std::clamp(level + amount, 1, std::max(1, maxLevel)); }
void MachinePart::AddPiece(int amount) { Raise(piece, amount); }
void MachinePart::ConsumePiece(int amount) {
  if (IsEnoughPiece(amount)) piece -= amount;
}
void MachinePart::AddEXP(int64_t amount) {
  // Stops at INT64_MAX instead of overflowing. The subtraction needs currentEXP to be 0 or more,
  // which Init ensures.
  currentEXP += std::min(amount, INT64_MAX - currentEXP);
  PrepareDataToSave(); // Init reads it back, which may come before the next save
}

// This level comes from the experience total through the catalogue and is separate from the
// machine's own level. A total without an entry counts as 0.
int MachinePart::GetCurrentEXPLevel() const {
  const ExpInfo* info = Catalogue().GetExpInfoByExp(BigNumber(double(currentEXP)));
  return info ? info->m_Level : 0;
}

// Needs the pieces, the full level of the present rank and, from SS on, an experience level too.
// An SS machine at level 80 with experience level 22 has to wait; at 23 it may go. It reads the
// stored targetPiece, so Init must have run.
bool MachinePart::IsGoodToRankUp() const {
  if (piece < targetPiece) return false;
  switch (rank) {
    case level_rank_A: return true;
    case level_rank_S: return level == 60;
    case level_rank_SS: return level == 80 && GetCurrentEXPLevel() >= 23;
    case level_rank_SSS: return level == 100 && GetCurrentEXPLevel() >= 28;
    // Nothing comes after L, and a rank that isn't listed can't go up either.
    default: return false;
  }
}

// Doesn't check the conditions itself, so ask IsGoodToRankUp first.
void MachinePart::RankUp() {
  if (rank != level_rank_L) rank = GetNextRank();
  // Pays with the target of the old rank, so it stands before the refresh below. With 50 pieces
  // and a target of 30, 20 are left for the next rank; the max keeps the count from going below 0.
  piece = std::max(piece - targetPiece, 0);
  targetPiece = GetNextRankTarget();
  maxLevel = GetMaxLevelByRank(rank);
}

// Leaves the pieces alone and moves the rank by one number. The target and the cap are refreshed
// as in RankUp, since both depend on the rank.
void MachinePart::RankUpNoCost() {
  ++rank;
  targetPiece = GetNextRankTarget();
  maxLevel = GetMaxLevelByRank(rank);
}

int MachinePart::GetNextRank() const { return GameData::GetNextRankMachinePart(rank); }

int MachinePart::GetNextRankTarget() const {
  return Catalogue().GetTargetPieceToRank(GameData::GetNextRankMachinePart(rank));
}
int MachinePart::GetRankValue() const { return Catalogue().GetRankChangedValue(rank); }
// Without a target the bar counts as full, which also avoids a division by zero. Pieces beyond the
// target give more than 1: 30 of 20 is 1.5.
double MachinePart::GetRankProgress() const {
  const int target = GetNextRankTarget();
  return target > 0 ? double(piece) / target : 1;
}
std::string MachinePart::GetProgressRankString() const {
  return std::to_string(piece) + "/" + std::to_string(GetNextRankTarget());
}

// The stones needed to reach atRank: the unlock requirement once for SSS, three times for L and
// nothing for others. A requirement of 10 gives 10 and 30. Machines without an unlock condition
// need none.
int MachinePart::GetRequiredIonOne(int atRank) const {
  const UnlockCondition* condition = Catalogue().GetUnlockCondition(id, partType);
  if (!condition) return 0;
  return condition->requiredEnergyStone * (atRank == level_rank_SSS ? 1 : atRank == level_rank_L ? 3 : 0);
}

std::string MachinePart::GetName() const { return Catalogue().GetMachineTitle(partType, id); }
std::string MachinePart::GetCurrentRankTitle() const { return Catalogue().GetRankTiltle(rank); }
std::string MachinePart::GetNextRankTitle() const { return Catalogue().GetRankTiltle(GetNextRank()); }
std::string MachinePart::GetSkinNameByRank() const { return GameData::GetSpineNameByRank(rank); }
const SkillInfo* MachinePart::GetSkillInfoConfig_1() const { return Catalogue().GetSkill_1ByMachine(id, partType); }

// The three skills have consecutive ids in the order of PlaceOf: 25 for main ships, 26 for sub
// ships, 27 for cores. Without the IsFlying test, a drone would get the main ship's skill, because
// PlaceOf gives it 0.
const SkillInfo* MachinePart::GetSSSkillInfo() const {
  return IsFlying(partType) ? Catalogue().GetSkillInfo(25 + int(PlaceOf(partType))) : nullptr;
}

int MachinePart::GetSSSkillValue() const {
  // Ranks are compared as numbers, so the constants have to grow with the rank.
  const SkillInfo* skill = rank >= level_rank_SS ? GetSSSkillInfo() : nullptr;
  // Read at skill level 1, whatever the level of the machine.
  return skill ? int(skill->GetValueByLevel(1)) : 0;
}

// The lists.

PartList* PlayerProfile::Parts(PartType type) {
  switch (type) {
    case PartType::MAIN: return &m_MainShips;
    case PartType::SUB: return &m_SubShips;
    case PartType::COREPOWER: return &m_CorePowers;
    case PartType::DRONE: return &m_Drones;
    default: return nullptr;
  }
}

// The cast only lets both versions share one switch. Parts does no more than pick a member, and
// the result is const again for the caller.
const PartList* PlayerProfile::GetAllMachinePart(PartType type) const {
  return const_cast<PlayerProfile*>(this)->Parts(type);
}

// Also finds machines of which only pieces are held, so a result doesn't mean that the machine is
// unlocked; for that, use IsUnlockMachine.
std::shared_ptr<MachinePart> PlayerProfile::GetMachinePartById(int id, PartType type) const {
  if (const PartList* parts = GetAllMachinePart(type))
    for (const auto& part : *parts)
      if (part->id == id) return part;
  return nullptr;
}

std::vector<int> PlayerProfile::GetAllMachinePartID(PartType type) const {
  std::vector<int> ids;
  if (const PartList* parts = GetAllMachinePart(type))
    for (const auto& part : *parts) ids.push_back(part->id);
  return ids;
}

// Leaves out machines at level 0, which exist only as collected pieces, unlike GetAllMachinePart.
PartList PlayerProfile::GetMachineParts(PartType type) const {
  PartList owned;
  if (const PartList* parts = GetAllMachinePart(type))
    std::ranges::copy_if(*parts, std::back_inserter(owned), [](const auto& part) { return part->level != 0; });
  return owned;
}

PartList PlayerProfile::GetMainMachineParts() const { return GetMachineParts(PartType::MAIN); }
PartList PlayerProfile::GetSubShipMachineParts() const { return GetMachineParts(PartType::SUB); }
PartList PlayerProfile::GetDroneMachineParts() const { return GetMachineParts(PartType::DRONE); }

std::shared_ptr<MachinePart> PlayerProfile::GetDrone(int id) const { return GetMachinePartById(id, PartType::DRONE); }

// A machine that isn't in the list counts as rank A, the rank at which a machine starts its way
// up.
int PlayerProfile::GetMachineRankByID(int id, PartType type) const {
  const auto part = GetMachinePartById(id, type);
  return part ? part->rank : level_rank_A;
}

// NONE is read as a main ship. A machine that isn't in the list gives 1, while one with only
// pieces gives its stored 0.
int PlayerProfile::GetPartLevelByID(int id, PartType type) const {
  const auto part = GetMachinePartById(id, type == PartType::NONE ? PartType::MAIN : type);
  return part ? part->level : 1;
}

// Also 0 when the id isn't found, so that the result can be used as an index into any list that
// isn't empty. It can't tell whether the machine is there.
int PlayerProfile::GetIndexOfPart(int id, PartType type) const {
  if (!IsFlying(type)) return 0;
  const PartList& parts = *GetAllMachinePart(type);
  const auto found = std::ranges::find(parts, id, [](const auto& part) { return part->id; });
  return found == parts.end() ? 0 : int(found - parts.begin());
}

// If the selected id isn't in the list, the first machine's level is given, through the 0 of
// GetIndexOfPart. The test for an empty list is needed because that index would then lead nowhere.
int PlayerProfile::GetCurrentPartLevel(PartType type) const {
  const PartType flying = IsFlying(type) ? type : PartType::MAIN;
  const PartList& parts = *GetAllMachinePart(flying);
  return parts.empty() ? 1 : parts[GetIndexOfPart(GetUsingPartID(flying), flying)]->level;
}

// Grows in a straight line with the level: a base of 10 and a step of 2 give 20 at level 5. A
// machine that isn't in the list is reckoned at level 1, giving 12.
double PlayerProfile::GetPartValue1(int id, PartType type) const {
  const PartInfo* info = Catalogue().GetPartInfo(id, type);
  return info ? double(info->value1) + double(info->increaseValue1) * GetPartLevelByID(id, type) : 0;
}

double PlayerProfile::GetPartValue2(int id, PartType type) const {
  const PartInfo* info = Catalogue().GetPartInfo(id, type);
  return info ? double(info->value2) + double(info->increaseValue2) * GetPartLevelByID(id, type) : 0;
}

// Main ships 1 to 5 have a skill of their own, found by position: ship 4 has skill 13. Other ids
// give null, and so does a skill the player doesn't own outside trial mode.
std::shared_ptr<Skill> PlayerProfile::GetSpecialSkillByMainShipID(int gunID) const {
  constexpr std::array kSkills{1, 2, 3, 13, 15};
  return gunID >= 1 && gunID <= int(kSkills.size()) ? GetActiveSkillByID(kSkills[gunID - 1]) : nullptr;
}

// Drones are judged by their level, the others by the id lists. Those are only as fresh as the
// last UpdateMachineIDs, so after a level has left 0 they must be rebuilt before this is asked.
bool PlayerProfile::IsUnlockMachine(int id, PartType type) const {
  if (type == PartType::DRONE) {
    const auto drone = GetDrone(id);
    return drone && drone->level > 0;
  }
  return IsFlying(type) && std::ranges::count(m_PartIDs[PlaceOf(type)], id) > 0;
}
bool PlayerProfile::IsUnlockMainShip(int id) const { return IsUnlockMachine(id, PartType::MAIN); }
bool PlayerProfile::IsUnlockSubShip(int id) const { return IsUnlockMachine(id, PartType::SUB); }
bool PlayerProfile::IsUnlockCorePower(int id) const { return IsUnlockMachine(id, PartType::COREPOWER); }
bool PlayerProfile::IsUnlockDrone(int id) const { return IsUnlockMachine(id, PartType::DRONE); }

// Experience is kept for the three flying types only; drones and unknown machines give 0.
int64_t PlayerProfile::GetPartEXPs(int id, PartType type) const {
  const auto part = IsFlying(type) ? GetMachinePartById(id, type) : nullptr;
  return part ? part->GetCurrentEXP() : 0;
}
int64_t PlayerProfile::GetMainShipEXPs(int id) const { return GetPartEXPs(id, PartType::MAIN); }
int64_t PlayerProfile::GetSubShipEXPs(int id) const { return GetPartEXPs(id, PartType::SUB); }
int64_t PlayerProfile::GetCorePowerEXPs(int id) const { return GetPartEXPs(id, PartType::COREPOWER); }

// Finding, unlocking and raising machines.

void PlayerProfile::AddMachinePart(std::shared_ptr<MachinePart> part, PartType type) {
  PartList* parts = Parts(type);
  if (part && parts && !GetMachinePartById(part->id, type)) parts->push_back(std::move(part));
}
void PlayerProfile::AddMainShip(std::shared_ptr<MachinePart> part) { AddMachinePart(std::move(part), PartType::MAIN); }
void PlayerProfile::AddSubShip(std::shared_ptr<MachinePart> part) { AddMachinePart(std::move(part), PartType::SUB); }
void PlayerProfile::AddCorePower(std::shared_ptr<MachinePart> part) {
  AddMachinePart(std::move(part), PartType::COREPOWER);
}
void PlayerProfile::AddDrones(std::shared_ptr<MachinePart> part) { AddMachinePart(std::move(part), PartType::DRONE); }

// Makes a machine playable, either fresh or, with isSuper, as the stronger version. Does nothing
// for one that is already unlocked, so its level and rank are never set back.
void PlayerProfile::Unlock(int id, PartType type, bool isSuper) {
  if (!IsFlying(type) || IsUnlockMachine(id, type)) return;
  std::shared_ptr<MachinePart> part = GetMachinePartById(id, type);
  if (!part) {
    part = isSuper ? Catalogue().GetSuperMachinePart(id, type) : Catalogue().GetFreshMachinePart(id, type);
    AddMachinePart(part, type);
  } else if (isSuper) {
    // The entry exists already because pieces were found. It is raised in place and not replaced,
    // so those pieces are kept.
    part->level = 40;
    part->rank = level_rank_S;
  } else {
    part->level = 1;
  }
  // Comes after level and rank are set: at level 0 it would return at once, and the cap and target
  // depend on the rank.
  part->Init();
  // Puts the id on the list that IsUnlockMachine reads. Without it, the machine would still look
  // locked, and a second unlock would put its level back to the start.
  UpdateMachineIDs(type);
  AnalyticsManager::UnlockMachine(id, type, GetLoyaltyPoint(), GetTotalPlayTime(), isSuper ? 2 : 1);
}

void PlayerProfile::UnlockMachine(int id, PartType type) { Unlock(id, type, false); }
void PlayerProfile::UnlockMachineInstanceBuy(int id, PartType type) { Unlock(id, type, true); }
void PlayerProfile::UnlockMainShip(int id) { Unlock(id, PartType::MAIN, false); }
void PlayerProfile::UnlockSubShip(int id) { Unlock(id, PartType::SUB, false); }
void PlayerProfile::UnlockCorePower(int id) { Unlock(id, PartType::COREPOWER, false); }
void PlayerProfile::UnlockSuperMainShip(int id) { Unlock(id, PartType::MAIN, true); }
void PlayerProfile::UnlockSuperSubShip(int id) { Unlock(id, PartType::SUB, true); }
void PlayerProfile::UnlockSuperCorePower(int id) { Unlock(id, PartType::COREPOWER, true); }

// Drones have no id list, so raising the level above 0 is all it takes to own one.
void PlayerProfile::UnlockDrone(int id) {
  if (IsUnlockDrone(id)) return;
  if (const auto seen = GetDrone(id)) {
    seen->level = 1;
  } else {
    AddDrones(Catalogue().CreateNewDrone(id));
  }
  // The drone is looked up again, so this relies on CreateNewDrone giving one with this very id.
  GetDrone(id)->Init();
  ProfileManager::Instance()->SaveUserDataToCloud();
}

// Adds pieces whether or not the machine is owned, and doesn't unlock it. The catalogue must have
// a machine of this id and type, because the fresh one is used without a check.
void PlayerProfile::AddMachinePiece(int id, int amount, PartType type) {
  std::shared_ptr<MachinePart> part = GetMachinePartById(id, type);
  if (!part) {
    part = Catalogue().GetFreshMachinePart(id, type);
    // A fresh machine would otherwise come with a level and count as owned. At 0 it only holds its
    // pieces, and Unlock later raises this same entry.
    part->level = 0;
    AddMachinePart(part, type);
  }
  part->Init();
  part->AddPiece(amount);
}

// Drones get no pieces by this way, but the shop is told to refresh in any case.
void PlayerProfile::AddPiece(int id, int amount, PartType type) {
  if (IsFlying(type)) AddMachinePiece(id, amount, type);
  EventManager::TriggerEvent("UpdateShopInfo");
}
void PlayerProfile::AddMainShipPiece(int id, int amount) { AddMachinePiece(id, amount, PartType::MAIN); }
void PlayerProfile::AddSubShipPiece(int id, int amount) { AddMachinePiece(id, amount, PartType::SUB); }
void PlayerProfile::AddCorePowerPiece(int id, int amount) { AddMachinePiece(id, amount, PartType::COREPOWER); }

// Amounts below 1 are dropped here, so experience can't be taken away by this way, and neither
// drones nor unknown machines gain any.
void PlayerProfile::AddEXPs(int64_t amount, int id, PartType type) {
  const auto part = IsFlying(type) && amount >= 1 ? GetMachinePartById(id, type) : nullptr;
  if (part) part->AddEXP(amount);
}
void PlayerProfile::AddEXPtoMainShip(int64_t amount, int id) { AddEXPs(amount, id, PartType::MAIN); }
void PlayerProfile::AddEXPtoSubShip(int64_t amount, int id) { AddEXPs(amount, id, PartType::SUB); }
void PlayerProfile::AddEXPtoCorePower(int64_t amount, int id) { AddEXPs(amount, id, PartType::COREPOWER); }

// Raises one machine by one level, up to its cap, and reports it to achievements, quests and
// analytics. No price is taken here, so the caller has to see to payment.
void PlayerProfile::UpgradePart(int id, PartType type) {
  // Ties a type to the event and the log call that go with it, so that the steps below are the
  // same for all types.
  struct Word {
    PartType type;
    MissionTargetID event;
    void (*log)(int id, int level);
  };
  static constexpr Word kWords[] = {
      {PartType::MAIN, MissionTargetID::UPGRADE_MAINSHIP, AnalyticsManager::LogUpgradeMainShip},
      {PartType::SUB, MissionTargetID::UPGRADE_SUBSHIP, AnalyticsManager::LogUpgradeSubShip},
      {PartType::COREPOWER, MissionTargetID::UPGRADE_COREPOWER, AnalyticsManager::LogUpgradeCorePower},
      {PartType::DRONE, MissionTargetID::UPGRADE_DRONE, AnalyticsManager::LogUpgradeDrone}};
  // NONE upgrades a main ship here, but the loop below compares the type as it was given, so such
  // a call sends no event.
  const auto part = GetMachinePartById(id, type == PartType::NONE ? PartType::MAIN : type);
  if (part && part->level < part->maxLevel) part->LevelUp(1);
  for (const Word& word : kWords) {
    if (word.type != type) continue;
    ProfileManager::Instance()->NotifiAchievement(word.event, "");
    ProfileManager::Instance()->NotifOutsideQuest(word.event, "");
    word.log(id, part ? part->level : 1);
  }
}

// A machine that the catalogue doesn't know is dropped, unless the catalogue itself is damaged.
void PlayerProfile::UpdateMachineIDs(PartType type) {
  // Drones have no id list. The test also guards PlaceOf below, which would give them the main
  // ships' list to overwrite.
  if (!IsFlying(type)) return;
  PartList& parts = *Parts(type);
  const auto isUnknown = [type](const auto& part) { return !IsInCatalogue(part->id, type); };
  // Only a complete table proves that a machine is really unknown. With a damaged one, erasing
  // would cost the player machines that the next good catalogue knows.
  if (Catalogue().IsMachineTableComplete(type)) {
    for (const auto& part : parts)
      if (type != PartType::MAIN && isUnknown(part))
        Log::Info((type == PartType::SUB ? "Remove sub " : "Remove core ") + std::to_string(part->id));
    std::erase_if(parts, isUnknown);
  } else if (std::ranges::any_of(parts, isUnknown)) {
    Log::Error("The catalogue of machines is incomplete; what it lacks is kept.");
  }
  std::vector<int>& ids = m_PartIDs[PlaceOf(type)];
  // Rebuilt from nothing each time, so that machines erased above also leave the list.
  ids.clear();
  for (const auto& part : parts) {
    // Cuts a level that is too high for its rank: 90 with a highest level of 80 becomes 80. A
    // result of 0 or less gives no limit, and the level stays as it is.
    if (const int highest = Catalogue().GetMachineMaxLevelByRank(part->rank); highest > 0)
      part->level = std::min(part->level, highest);
    // Machines with only pieces stay in the list of parts but not among the unlocked ids.
    if (part->level > 0) ids.push_back(part->id);
  }
}
void PlayerProfile::UpdateMainShipIDs() { UpdateMachineIDs(PartType::MAIN); }
void PlayerProfile::UpdateSubShipIDs() { UpdateMachineIDs(PartType::SUB); }
void PlayerProfile::UpdateCorePowerIDs() { UpdateMachineIDs(PartType::COREPOWER); }

// Maps a machine to the id of its instant-unlock pack. Sub ships go by a table, so sub ship 5 has
// pack 35; cores 1 to 4 have packs 37 to 40. For main ships and other ids there is none, shown by
// -1.
int PlayerProfile::GetInstanceUnlockIDPack(int id, PartType type) {
  constexpr std::array kSubPacks{25, 26, 27, 28, 35, 36, 46, 48};
  if (type == PartType::SUB && id >= 1 && id <= int(kSubPacks.size())) return kSubPacks[id - 1];
  return type == PartType::COREPOWER && id >= 1 && id <= 4 ? id + 36 : -1;
}
int PlayerProfile::GetInstanceUnlockIDSubPack(int id) { return GetInstanceUnlockIDPack(id, PartType::SUB); }
int PlayerProfile::GetInstanceUnlockIDCorePack(int id) { return GetInstanceUnlockIDPack(id, PartType::COREPOWER); }

// Gives owners of an instant-unlock pack the rank S and level 40 that the pack stands for, also on
// machines of which only pieces were held.
void PlayerProfile::UpdateBoughtInstanceUnlockPack() {
  for (const PartType type : {PartType::SUB, PartType::COREPOWER})
    for (const auto& part : *Parts(type)) {
      // Machines above rank A are left alone, so progress made since the purchase isn't set back.
      // It also makes repeated calls harmless.
      if (part->rank > level_rank_A || !IsBoughtPack(GetInstanceUnlockIDPack(part->id, type))) continue;
      part->rank = level_rank_S;
      part->level = 40;
    }
}

// Pays back in gems the machines held by permanent selection. It sums first and pays once at the
// end.
void PlayerProfile::RefundOwnedMachine() {
  int total = 0;
  for (const PartType type : kFlying)
    for (const auto& part : *Parts(type)) {
      part->Init();
      if (part->isOwn == 1) Raise(total, Catalogue().GetPernamentSelectPrice(part->id, type));
      // Cleared along with the sum, so a second call finds nothing more to pay for.
      part->isOwn = 0;
    }
  m_RefundGem = 0;
  ProfileManager::Instance()->AddGem(total, CURRENCY_CHANNEL::REFUND, true);
}

ItemPackage PlayerProfile::AddRandomMachinePiece(int amount) {
  ItemPackage pieces(Hub().GetRandomDevicePieceItem(), amount);
  // The kind of piece is drawn first, because the machine is then drawn from that kind.
  pieces.id2 = Hub().GetRandomPieceIDByPart(pieces.item, true);
  ProfileManager::Instance()->ProcessDeviceItemPack(pieces.id2, amount, pieces.item);
  return pieces;
}

// What flies.

void PlayerProfile::SetUsingPart(int id, PartType type, bool checkCooldown) {
  m_CurrentUsingParts[PlaceOf(type)] = id;
  SaveDataToLocal(checkCooldown);
}
void PlayerProfile::SetMainPart(int id, bool checkCooldown) { SetUsingPart(id, PartType::MAIN, checkCooldown); }
void PlayerProfile::SetSubPart(int id, bool checkCooldown) { SetUsingPart(id, PartType::SUB, checkCooldown); }
void PlayerProfile::SetShieldPart(int id, bool checkCooldown) { SetUsingPart(id, PartType::COREPOWER, checkCooldown); }

// The trial type is stored before the selection, so the local save made by SetUsingPart already
// sees it. Other trial types are only stored and leave the selection alone.
void PlayerProfile::SetTrial(int id, TRIAL_TYPE type) {
  m_TrialType = type;
  if (type == TRIAL_TYPE::MAIN_SHIP) SetMainPart(id, true);
  if (type == TRIAL_TYPE::SUB_SHIP) SetSubPart(id, true);
  if (type == TRIAL_TYPE::CORE_POWER) SetShieldPart(id, true);
}

// The lasting choice is kept apart from the machine in use, so a trial can change the latter
// without losing the former.
void PlayerProfile::SetPernamentPart(int id, PartType type) {
  if (!IsFlying(type)) return;
  m_PernamentUsingParts[PlaceOf(type)] = id;
  SaveDataToLocal(true);
}

bool PlayerProfile::IsDefaultPart(int id, PartType type) const {
  return IsFlying(type) && m_PernamentUsingParts[PlaceOf(type)] == id;
}
int PlayerProfile::GetUsingPartID(PartType type) const { return m_CurrentUsingParts[PlaceOf(type)]; }

// Sums and highest machines.

static std::shared_ptr<MachinePart> HighestOf(const PartList* parts) {
  std::shared_ptr<MachinePart> highest;
  for (const auto& part : *parts)
    if (!highest || part->level >= highest->level) highest = part;
  return highest;
}

// Falls back to machine 1 when there are none. The type must be one that has a list, since the
// pointer isn't tested.
int PlayerProfile::GetHighestMachineID(PartType type) const {
  const auto highest = HighestOf(GetAllMachinePart(type));
  return highest ? highest->id : 1;
}
int PlayerProfile::GetHighestMainShipID() const { return GetHighestMachineID(PartType::MAIN); }
int PlayerProfile::GetHighestSubShipID() const { return GetHighestMachineID(PartType::SUB); }
int PlayerProfile::GetHighestCorePowerID() const { return GetHighestMachineID(PartType::COREPOWER); }

int PlayerProfile::GetHighestMachineLevel(PartType type) const {
  const auto highest = HighestOf(GetAllMachinePart(type));
  return highest ? highest->level : 0;
}
int PlayerProfile::GetHighestMainShipLevel() const { return GetHighestMachineLevel(PartType::MAIN); }
int PlayerProfile::GetHighestSubShipLevel() const { return GetHighestMachineLevel(PartType::SUB); }
int PlayerProfile::GetHighestCorePowerLevel() const { return GetHighestMachineLevel(PartType::COREPOWER); }

// Experience levels are independent of machine levels, so this may come from another machine than
// GetHighestMachineLevel does.
int PlayerProfile::GetHighestMachineExpert(PartType type) const {
  int highest = 0;
  for (const auto& part : *GetAllMachinePart(type)) highest = std::max(highest, part->GetCurrentEXPLevel());
  return highest;
}
int PlayerProfile::GetHighestMainShipExpert() const { return GetHighestMachineExpert(PartType::MAIN); }
int PlayerProfile::GetHighestSubShipExpert() const { return GetHighestMachineExpert(PartType::SUB); }
int PlayerProfile::GetHighestCorePowerExpert() const { return GetHighestMachineExpert(PartType::COREPOWER); }

// Machines with only pieces add 0, so they don't distort the sum.
int PlayerProfile::GetTotalUpgradedLevel(PartType type) const {
  return Sum(*GetAllMachinePart(type), [](const MachinePart& part) { return part.level; });
}
int PlayerProfile::GetTotalUpgradedMainShipLevel() const { return GetTotalUpgradedLevel(PartType::MAIN); }
int PlayerProfile::GetTotalUpgradedSubShipLevel() const { return GetTotalUpgradedLevel(PartType::SUB); }
int PlayerProfile::GetTotalUpgradedPowerCoreLevel() const { return GetTotalUpgradedLevel(PartType::COREPOWER); }
int PlayerProfile::GetTotalUpgradeDroneLevel() const { return GetTotalUpgradedLevel(PartType::DRONE); }

// Counts ranks SSS and L over the three flying types. The comparison needs the rank constants in
// rising order.
int PlayerProfile::GetTotalOverSSSMachine() const {
  int count = 0;
  for (const PartType type : kFlying)
    count += Sum(*GetAllMachinePart(type), [](const MachinePart& part) { return int(part.rank > level_rank_SS); });
  return count;
}

// Looks only at the highest machine of the type; a weaker one that could be afforded doesn't
// count. The limit of 40 is the cap of rank A, so a machine that has reached it gives false even
// if its own rank allows more.
bool PlayerProfile::IsGoodToUpgrade(PartType type) const {
  const int level = GetHighestMachineLevel(type);
  return level < 40 && IsEnoughGold(Hub().GetUpgradePrice(GetHighestMachineID(type), level, type));
}
bool PlayerProfile::IsGoodToUpgrade() const {
  return std::ranges::any_of(kFlying, [this](PartType type) { return IsGoodToUpgrade(type); });
}
bool PlayerProfile::IsGoodToUpgradeMainShip() const { return IsGoodToUpgrade(PartType::MAIN); }
bool PlayerProfile::IsGoodToUpgradeSubShip() const { return IsGoodToUpgrade(PartType::SUB); }
bool PlayerProfile::IsGoodToUpgradeCorePower() const { return IsGoodToUpgrade(PartType::COREPOWER); }

BigNumber PlayerProfile::GetCombatPowerMainShip(int id, int level, int rank, int64_t exp) const {
  return Catalogue().GetAttackMainShipPoint(id, level, rank, exp);
}
int PlayerProfile::GetCombatPowerTinyShip(int id, int level, int rank, int64_t exp) const {
  return Catalogue().GetAttackSubShipPoint(id, level, rank, exp);
}
int PlayerProfile::GetCombatPowerCorePower(int id, int level, int rank, int64_t exp) const {
  return Catalogue().GetPowerCorePoint(id, level, rank, exp);
}

// Adds the power of main ships, sub ships and cores; drones don't count. The experience comes from
// currentEXP, so Init must have run on the machines.
BigNumber PlayerProfile::GetCombatPower() const {
  // Binds one of the three point methods to this profile, so that SumOfPower can call it with just
  // a machine.
  const auto of = [this](auto points) {
    return [this, points](const MachinePart& part) {
      return (this->*points)(part.id, part.level, part.rank, part.currentEXP);
    };
  };
  // Main ships are summed as BigNumber, the other two as int, so only there are the quarters cut
  // to whole numbers.
  return SumOfPower<BigNumber>(m_MainShips, of(&PlayerProfile::GetCombatPowerMainShip)) +
         SumOfPower<int>(m_SubShips, of(&PlayerProfile::GetCombatPowerTinyShip)) +
         SumOfPower<int>(m_CorePowers, of(&PlayerProfile::GetCombatPowerCorePower));
}

// The service's side.

void ProfileManager::UpgradePart(int id, PartType type) {
  MyProfile().UpgradePart(id, type);
  MyProfile().SaveDataToLocal(true);
  SaveUserDataToCloud();
}

// Doubles the amount for players with the lasting bonus: 100 becomes 200. For amounts that must
// not be doubled, use AddEXPsBonus.
void ProfileManager::AddEXPs(int64_t amount, int id, PartType type) {
  AddEXPsBonus(amount * (MyProfile().IsHasDoubleExpEver() ? 2 : 1), id, type);
}
void ProfileManager::AddEXPsBonus(int64_t amount, int id, PartType type) { MyProfile().AddEXPs(amount, id, type); }

// Gives 1, which changes nothing when multiplied, as long as the online settings are absent or not
// loaded yet. AddEXPs doesn't apply this rate, so callers have to do it themselves.
int ProfileManager::GetDoubleEXPRate() const {
  const FirebaseManager* online = FirebaseManager::Instance();
  return online && online->IsLoaded ? ToInt(online->GetConfigValue("double_exp_rate").Number(1)) : 1;
}
