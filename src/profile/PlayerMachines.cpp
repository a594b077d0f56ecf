// Owned machines.

#include "core/EventManager.h"
#include "data/GameData.h"
#include "data/ItemPackage.h"
#include "data/SkillInfo.h"
#include "engine/Log.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/MachinePart.h"
#include "profile/MissionEvents.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "profile/Raise.h"

namespace {

constexpr int kFirstMachine = 1; // of each kind: everybody has it

// Drones are left out: they have a list of their own but no place among the selected machines or
// in m_PartIDs.
constexpr PartType kFlying[] = {PartType::MAIN, PartType::SUB, PartType::COREPOWER};

bool IsFlying(PartType type) { return std::ranges::count(kFlying, type) > 0; }

// The machine's place in the selection lists; the main ship's for what can't be selected.
size_t PlaceOf(PartType type) { return type == PartType::SUB ? 1 : type == PartType::COREPOWER ? 2 : 0; }

template <class Value>
int Sum(const PartList& parts, Value value) {
  int sum = 0;
  for (const auto& part : parts) sum += value(*part);
  return sum;
}

// The lookups return something that tests false for an unknown id. Types without a case here pass
// as known, so they are never dropped on this account.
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
  // The sum below reads the first machine, so an empty list has to leave here.
  if (parts.empty()) return 0;
  Points best = 0, extra = 0;
  for (const auto& part : parts) {
    const Points points = pointsOf(*part);
    // The order of the list matters. A machine that beats the best so far replaces it, and the old
    // best gets no quarter. Powers 100, 300, 200 give 100 + 300 + 50 = 450, while 100, 200, 300
    // give 100 + 300 + 0 = 400. With int points the quarter is rounded down.
    if (points > best) {
      best = points;
    } else {
      extra += points / 4;
    }
  }
  return pointsOf(*parts.front()) + best + extra;
}

}

void SavedMachines::Repair() {
  constexpr size_t kParts = 3;
  // PlaceOf yields 0 to 2 and is used as an index unchecked, so both lists need exactly three
  // entries. Missing ones become machine 1: a saved {4} is read as {4, 1, 1}, and anything past
  // the third is cut.
  m_CurrentUsingParts.resize(kParts, 1);
  m_PernamentUsingParts.resize(kParts, 1);
}

// The lists.

PartList* PlayerMachines::Parts(PartType type) {
  switch (type) {
    case PartType::MAIN: return &m_MainShips;
    case PartType::SUB: return &m_SubShips;
    case PartType::COREPOWER: return &m_CorePowers;
    case PartType::DRONE: return &m_Drones;
    // Other types have no list. Methods that take a type from outside must test for null or call
    // IsFlying first.
    default: return nullptr;
  }
}

const PartList* PlayerMachines::GetAllMachinePart(PartType type) const {
  // The cast lets one switch serve both forms. Parts only hands out an address and changes
  // nothing, and the result is const again.
  return const_cast<PlayerMachines*>(this)->Parts(type);
}

// An entry may have level 0, which means that pieces were found but the machine isn't owned yet.
// Callers that ask about ownership must look at the level as well.
std::shared_ptr<MachinePart> PlayerMachines::GetMachinePartById(int id, PartType type) const {
  if (const PartList* parts = GetAllMachinePart(type))
    for (const auto& part : *parts)
      if (part->id == id) return part;
  return nullptr;
}

std::vector<int> PlayerMachines::GetAllMachinePartID(PartType type) const {
  std::vector<int> ids;
  if (const PartList* parts = GetAllMachinePart(type))
    for (const auto& part : *parts) ids.push_back(part->id);
  return ids;
}

PartList PlayerMachines::GetMachineParts(PartType type) const {
  PartList owned;
  // Entries of level 0, which merely collect pieces, are left out here, unlike in
  // GetAllMachinePart.
  if (const PartList* parts = GetAllMachinePart(type))
    std::ranges::copy_if(*parts, std::back_inserter(owned), [](const auto& part) { return part->level != 0; });
  return owned;
}

PartList PlayerMachines::GetMainMachineParts() const { return GetMachineParts(PartType::MAIN); }
PartList PlayerMachines::GetSubShipMachineParts() const { return GetMachineParts(PartType::SUB); }
PartList PlayerMachines::GetDroneMachineParts() const { return GetMachineParts(PartType::DRONE); }

std::shared_ptr<MachinePart> PlayerMachines::GetDrone(int id) const { return GetMachinePartById(id, PartType::DRONE); }

int PlayerMachines::GetMachineRankByID(int id, PartType type) const {
  const auto part = GetMachinePartById(id, type);
  return part ? part->rank : level_rank_A;
}

int PlayerMachines::GetPartLevelByID(int id, PartType type) const {
  // NONE is read as the main ship. A machine that isn't in the list counts as level 1, not 0, so
  // values and prices can be worked out for it.
  const auto part = GetMachinePartById(id, type == PartType::NONE ? PartType::MAIN : type);
  return part ? part->level : 1;
}

// The result 0 stands for the first machine and also for one that wasn't found, so it can't serve
// as a test for presence.
int PlayerMachines::GetIndexOfPart(int id, PartType type) const {
  if (!IsFlying(type)) return 0;
  const PartList& parts = *GetAllMachinePart(type);
  const auto found = std::ranges::find(parts, id, [](const auto& part) { return part->id; });
  return found == parts.end() ? 0 : int(found - parts.begin());
}

int PlayerMachines::GetCurrentPartLevel(PartType type) const {
  const PartType flying = IsFlying(type) ? type : PartType::MAIN;
  const PartList& parts = *GetAllMachinePart(flying);
  // When the selected machine isn't in the list, GetIndexOfPart gives 0 and the first machine's
  // level is returned. The empty list is handled before, since there would be no entry 0.
  return parts.empty() ? 1 : parts[GetIndexOfPart(GetUsingPartID(flying), flying)]->level;
}

double PlayerMachines::GetPartValue1(int id, PartType type) const {
  const PartInfo* info = Catalogue().GetPartInfo(id, type);
  // The growth is counted from level 0, so level 1 already includes one step: 10 with a growth of
  // 2 gives 12 at level 1 and 20 at level 5. A machine that isn't in the list is valued at level
  // 1.
  return info ? double(info->value1) + double(info->increaseValue1) * GetPartLevelByID(id, type) : 0;
}

double PlayerMachines::GetPartValue2(int id, PartType type) const {
  const PartInfo* info = Catalogue().GetPartInfo(id, type);
  return info ? double(info->value2) + double(info->increaseValue2) * GetPartLevelByID(id, type) : 0;
}

std::shared_ptr<Skill> PlayerMachines::GetSpecialSkillByMainShipID(int gunID) const {
  // The position is the ship id less one, so ship 4 has skill 13. Ids outside 1 to 5 have no skill
  // and give null.
  constexpr std::array kSkills{1, 2, 3, 13, 15};
  return gunID >= 1 && gunID <= int(kSkills.size()) ? Whole(this).GetActiveSkillByID(kSkills[gunID - 1]) : nullptr;
}

bool PlayerMachines::IsUnlockMachine(int id, PartType type) const {
  if (type == PartType::DRONE) {
    const auto drone = GetDrone(id);
    return drone && drone->level > 0;
  }
  // For flying machines the answer comes from m_PartIDs, not from the levels. After a level leaves
  // 0, UpdateMachineIDs must run before the machine shows as unlocked here.
  return IsFlying(type) && std::ranges::count(m_PartIDs[PlaceOf(type)], id) > 0;
}
bool PlayerMachines::IsUnlockMainShip(int id) const { return IsUnlockMachine(id, PartType::MAIN); }
bool PlayerMachines::IsUnlockSubShip(int id) const { return IsUnlockMachine(id, PartType::SUB); }
bool PlayerMachines::IsUnlockCorePower(int id) const { return IsUnlockMachine(id, PartType::COREPOWER); }
bool PlayerMachines::IsUnlockDrone(int id) const { return IsUnlockMachine(id, PartType::DRONE); }

// This reads the level in the list itself, so it is right even before UpdateMachineIDs has renewed
// the ids.
bool PlayerMachines::IsOwnerPart(int id, PartType type) const {
  const auto part = GetMachinePartById(id, type);
  return part && part->level > 0;
}

int64_t PlayerMachines::GetPartEXPs(int id, PartType type) const {
  const auto part = IsFlying(type) ? GetMachinePartById(id, type) : nullptr;
  return part ? part->GetCurrentEXP() : 0;
}
int64_t PlayerMachines::GetMainShipEXPs(int id) const { return GetPartEXPs(id, PartType::MAIN); }
int64_t PlayerMachines::GetSubShipEXPs(int id) const { return GetPartEXPs(id, PartType::SUB); }
int64_t PlayerMachines::GetCorePowerEXPs(int id) const { return GetPartEXPs(id, PartType::COREPOWER); }

void PlayerMachines::VerifyMachine() {
  // A rank outside this ladder is replaced by SS. Levels and pieces are only floored here; the
  // upper limit for levels depends on the rank and is set in UpdateMachineIDs.
  constexpr std::array kLadder{level_rank_A, level_rank_S, level_rank_SS, level_rank_SSS, level_rank_L};
  for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER, PartType::DRONE})
    for (const auto& part : *Parts(type)) {
      part->partType = type;
      part->level = std::max(part->level, 0);
      part->piece = std::max(part->piece, 0);
      if (!std::ranges::count(kLadder, part->rank)) part->rank = level_rank_SS;
    }
}

// Finding, unlocking and raising machines.

void PlayerMachines::AddMachinePart(std::shared_ptr<MachinePart> part, PartType type) {
  PartList* parts = Parts(type);
  // An id may occur once in a list, because lookups stop at the first match. A null part, a type
  // without a list or a known id changes nothing.
  if (part && parts && !GetMachinePartById(part->id, type)) parts->push_back(std::move(part));
}
void PlayerMachines::AddMainShip(std::shared_ptr<MachinePart> part) { AddMachinePart(std::move(part), PartType::MAIN); }
void PlayerMachines::AddSubShip(std::shared_ptr<MachinePart> part) { AddMachinePart(std::move(part), PartType::SUB); }
void PlayerMachines::AddCorePower(std::shared_ptr<MachinePart> part) {
  AddMachinePart(std::move(part), PartType::COREPOWER);
}
void PlayerMachines::AddDrones(std::shared_ptr<MachinePart> part) { AddMachinePart(std::move(part), PartType::DRONE); }

void PlayerMachines::Unlock(int id, PartType type, bool isSuper) {
  // Without this test a second unlock would throw a raised machine back to level 1 or 40.
  if (!IsFlying(type) || IsUnlockMachine(id, type)) return;
  std::shared_ptr<MachinePart> part = GetMachinePartById(id, type);
  // A machine that already has an entry at level 0 keeps it, and with it the pieces collected so
  // far. Otherwise a new one comes from the catalogue, and the list shares it with the local
  // pointer, so that Init below works on the listed machine.
  if (!part) {
    part = isSuper ? Catalogue().GetSuperMachinePart(id, type) : Catalogue().GetFreshMachinePart(id, type);
    AddMachinePart(part, type);
  } else if (isSuper) {
    part->level = 40;
    part->rank = level_rank_S;
  } else {
    part->level = 1;
  }
  part->Init();
  // This puts the id into m_PartIDs. Until then IsUnlockMachine would still say no and the next
  // unlock would run through again.
  UpdateMachineIDs(type);
  // The queue is emptied by TakeNewMachine, one machine a call. The first machine isn't announced,
  // since it is no news to the player.
  if (id != kFirstMachine) m_NewMachines.emplace_back(id, type);
  AnalyticsManager::UnlockMachine(id, type, Whole(this).GetLoyaltyPoint(), Whole(this).GetTotalPlayTime(),
                                  isSuper ? 2 : 1);
}

void PlayerMachines::UnlockMachine(int id, PartType type) { Unlock(id, type, false); }
void PlayerMachines::UnlockMachineInstanceBuy(int id, PartType type) { Unlock(id, type, true); }
void PlayerMachines::UnlockMainShip(int id) { Unlock(id, PartType::MAIN, false); }
void PlayerMachines::UnlockSubShip(int id) { Unlock(id, PartType::SUB, false); }
void PlayerMachines::UnlockCorePower(int id) { Unlock(id, PartType::COREPOWER, false); }
void PlayerMachines::UnlockSuperMainShip(int id) { Unlock(id, PartType::MAIN, true); }
void PlayerMachines::UnlockSuperSubShip(int id) { Unlock(id, PartType::SUB, true); }
void PlayerMachines::UnlockSuperCorePower(int id) { Unlock(id, PartType::COREPOWER, true); }

std::optional<std::pair<int, PartType>> PlayerMachines::TakeNewMachine() {
  if (m_NewMachines.empty()) return {};
  // The oldest goes first, so machines unlocked together come out in the order of their unlocking.
  const auto machine = m_NewMachines.front();
  m_NewMachines.erase(m_NewMachines.begin());
  return machine;
}

void PlayerMachines::UnlockDrone(int id) {
  if (IsUnlockDrone(id)) return;
  // Drones don't use m_PartIDs: raising the level is enough for IsUnlockDrone. An entry that is
  // already there is kept and raised from 0 to 1.
  if (const auto seen = GetDrone(id)) {
    seen->level = 1;
  } else {
    AddDrones(Catalogue().CreateNewDrone(id));
  }
  GetDrone(id)->Init();
  ProfileManager::Instance()->SaveUserDataToCloud();
}

void PlayerMachines::AddMachinePiece(int id, int amount, PartType type) {
  std::shared_ptr<MachinePart> part = GetMachinePartById(id, type);
  if (!part) {
    part = Catalogue().GetFreshMachinePart(id, type);
    // Level 0 marks the machine as not owned, so that the first piece doesn't unlock it. The new
    // entry is listed before the pieces are added, and both pointers mean the same object.
    part->level = 0;
    AddMachinePart(part, type);
  }
  part->Init();
  part->AddPiece(amount);
}

void PlayerMachines::AddPiece(int id, int amount, PartType type) {
  if (IsFlying(type)) AddMachinePiece(id, amount, type);
  // The event is sent for other types too, though no piece is added for them.
  EventManager::TriggerEvent("UpdateShopInfo");
}
void PlayerMachines::AddMainShipPiece(int id, int amount) { AddMachinePiece(id, amount, PartType::MAIN); }
void PlayerMachines::AddSubShipPiece(int id, int amount) { AddMachinePiece(id, amount, PartType::SUB); }
void PlayerMachines::AddCorePowerPiece(int id, int amount) { AddMachinePiece(id, amount, PartType::COREPOWER); }

void PlayerMachines::AddEXPs(int64_t amount, int id, PartType type) {
  // Experience goes to listed machines that fly. Amounts below 1 are ignored, so this can't be
  // used to take experience away.
  const auto part = IsFlying(type) && amount >= 1 ? GetMachinePartById(id, type) : nullptr;
  if (part) part->AddEXP(amount);
}
void PlayerMachines::AddEXPtoMainShip(int64_t amount, int id) { AddEXPs(amount, id, PartType::MAIN); }
void PlayerMachines::AddEXPtoSubShip(int64_t amount, int id) { AddEXPs(amount, id, PartType::SUB); }
void PlayerMachines::AddEXPtoCorePower(int64_t amount, int id) { AddEXPs(amount, id, PartType::COREPOWER); }

void PlayerMachines::UpgradePart(int id, PartType type) {
  // Ties a type to its mission event and its log call, so that a new kind of machine needs one
  // more row in the table instead of another branch.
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
  // NONE raises the main ship, but no row of the table has that type, so nothing is reported for
  // it.
  const auto part = GetMachinePartById(id, type == PartType::NONE ? PartType::MAIN : type);
  if (part && part->level < part->maxLevel) part->LevelUp(1);
  for (const Word& word : kWords) {
    if (word.type != type) continue;
    ProfileManager::Instance()->NotifiAchievement(word.event, "");
    ProfileManager::Instance()->NotifOutsideQuest(word.event, "");
    // This comes after LevelUp, so the level that is logged is the new one.
    word.log(id, part ? part->level : 1);
  }
}

// A machine that the catalogue doesn't know is dropped, unless the catalogue itself is damaged.
void PlayerMachines::UpdateMachineIDs(PartType type) {
  if (!IsFlying(type)) return;
  PartList& parts = *Parts(type);
  const auto isUnknown = [type](const auto& part) { return !IsInCatalogue(part->id, type); };
  // Dropping is allowed only with a complete table. With a damaged one a machine the player owns
  // would look unknown and be lost at the next save.
  if (Catalogue().IsMachineTableComplete(type)) {
    for (const auto& part : parts)
      if (type != PartType::MAIN && isUnknown(part))
        Log::Info((type == PartType::SUB ? "Remove sub " : "Remove core ") + std::to_string(part->id));
    std::erase_if(parts, isUnknown);
  } else if (std::ranges::any_of(parts, isUnknown)) {
    Log::Error("The catalogue of machines is incomplete; what it lacks is kept.");
  }
  // The ids are built anew after the dropping, so that none is left of a machine that has gone.
  // Entries of level 0 stay in the list but get no id.
  std::vector<int>& ids = m_PartIDs[PlaceOf(type)];
  ids.clear();
  for (const auto& part : parts) {
    // A limit of 0 or less is taken as no answer from the catalogue. Applying it would push the
    // level to 0 and lock the machine. With a limit of 40, level 45 becomes 40 and level 12 stays.
    if (const int highest = Catalogue().GetMachineMaxLevelByRank(part->rank); highest > 0)
      part->level = std::min(part->level, highest);
    if (part->level > 0) ids.push_back(part->id);
  }
}
void PlayerMachines::UpdateMainShipIDs() { UpdateMachineIDs(PartType::MAIN); }
void PlayerMachines::UpdateSubShipIDs() { UpdateMachineIDs(PartType::SUB); }
void PlayerMachines::UpdateCorePowerIDs() { UpdateMachineIDs(PartType::COREPOWER); }

int PlayerMachines::GetInstanceUnlockIDPack(int id, PartType type) {
  // The position is the sub ship's id less one: sub ship 5 has pack 35. Core powers 1 to 4 have
  // the packs 37 to 40, and whatever has no pack gives -1.
  constexpr std::array kSubPacks{25, 26, 27, 28, 35, 36, 46, 48};
  if (type == PartType::SUB && id >= 1 && id <= int(kSubPacks.size())) return kSubPacks[id - 1];
  return type == PartType::COREPOWER && id >= 1 && id <= 4 ? id + 36 : -1;
}
int PlayerMachines::GetInstanceUnlockIDSubPack(int id) { return GetInstanceUnlockIDPack(id, PartType::SUB); }
int PlayerMachines::GetInstanceUnlockIDCorePack(int id) { return GetInstanceUnlockIDPack(id, PartType::COREPOWER); }

void PlayerMachines::UpdateBoughtInstanceUnlockPack() {
  for (const PartType type : {PartType::SUB, PartType::COREPOWER})
    for (const auto& part : *Parts(type)) {
      // Machines above rank A are passed over, so that one raised further since the purchase isn't
      // set back to S and level 40. This also makes a repeated call harmless to them.
      if (part->rank > level_rank_A || !Whole(this).IsBoughtPack(GetInstanceUnlockIDPack(part->id, type))) continue;
      part->rank = level_rank_S;
      // The ids aren't renewed here. A machine that was at level 0 shows in IsUnlockMachine after
      // the next UpdateMachineIDs.
      part->level = 40;
    }
}

void PlayerMachines::RefundOwnedMachine() {
  int total = 0;
  for (const PartType type : kFlying)
    for (const auto& part : *Parts(type)) {
      part->Init();
      if (part->isOwn == 1) Raise(total, Catalogue().GetPernamentSelectPrice(part->id, type));
      // Clearing the mark makes the refund happen once: a second call finds nothing to pay for.
      // Prices of 100 and 50 are gathered and paid as one sum of 150.
      part->isOwn = 0;
    }
  m_RefundGem = 0;
  ProfileManager::Instance()->AddGem(total, CURRENCY_CHANNEL::REFUND, true);
}

ItemPackage PlayerMachines::AddRandomMachinePiece(int amount) {
  ItemPackage pieces(Hub().GetRandomDevicePieceItem(), amount);
  // The kind is drawn first and then an id of that kind, so this needs the item set in the line
  // above. The package returned names exactly what was handed to the profile.
  pieces.id2 = Hub().GetRandomPieceIDByPart(pieces.item, true);
  ProfileManager::Instance()->ProcessDeviceItemPack(pieces.id2, amount, pieces.item);
  return pieces;
}

// What flies.

void PlayerMachines::SetUsingPart(int id, PartType type, bool checkCooldown) {
  // Types that can't be selected fall on the main ship's place, so a drone must not be passed in.
  // The permanent choice isn't touched.
  m_CurrentUsingParts[PlaceOf(type)] = id;
  Whole(this).SaveDataToLocal(checkCooldown);
}
void PlayerMachines::SetMainPart(int id, bool checkCooldown) { SetUsingPart(id, PartType::MAIN, checkCooldown); }
void PlayerMachines::SetSubPart(int id, bool checkCooldown) { SetUsingPart(id, PartType::SUB, checkCooldown); }
void PlayerMachines::SetShieldPart(int id, bool checkCooldown) { SetUsingPart(id, PartType::COREPOWER, checkCooldown); }

void PlayerMachines::SetTrial(int id, TRIAL_TYPE type) {
  // The type is set first because the setters below save at once. The trial machine replaces the
  // current one, while m_PernamentUsingParts still holds the player's own choice. Other trial
  // types leave the machines as they are.
  m_TrialType = type;
  if (type == TRIAL_TYPE::MAIN_SHIP) SetMainPart(id, true);
  if (type == TRIAL_TYPE::SUB_SHIP) SetSubPart(id, true);
  if (type == TRIAL_TYPE::CORE_POWER) SetShieldPart(id, true);
}

void PlayerMachines::SetPernamentPart(int id, PartType type) {
  // Unlike SetUsingPart, this refuses a drone, which would otherwise overwrite the main ship's
  // entry.
  if (!IsFlying(type)) return;
  m_PernamentUsingParts[PlaceOf(type)] = id;
  Whole(this).SaveDataToLocal(true);
}

bool PlayerMachines::IsDefaultPart(int id, PartType type) const {
  return IsFlying(type) && m_PernamentUsingParts[PlaceOf(type)] == id;
}
int PlayerMachines::GetUsingPartID(PartType type) const { return m_CurrentUsingParts[PlaceOf(type)]; }

void PlayerMachines::ClearSelects(bool isSave) {
  // The selection goes back to the first machine of each kind, not to the permanent choice. Each
  // setter saves, so there are three saves.
  SetMainPart(1, isSave);
  SetSubPart(1, isSave);
  SetShieldPart(1, isSave);
}

// Sums and highest machines.

static std::shared_ptr<MachinePart> HighestOf(const PartList* parts) {
  // The comparison takes equal levels too, so of several machines on the highest level the last in
  // the list wins. The list must not be null; it may be empty, and then the result is null.
  std::shared_ptr<MachinePart> highest;
  for (const auto& part : *parts)
    if (!highest || part->level >= highest->level) highest = part;
  return highest;
}

int PlayerMachines::GetHighestMachineID(PartType type) const {
  const auto highest = HighestOf(GetAllMachinePart(type));
  // An empty list gives id 1, the first machine, while GetHighestMachineLevel gives 0 for it.
  return highest ? highest->id : 1;
}
int PlayerMachines::GetHighestMainShipID() const { return GetHighestMachineID(PartType::MAIN); }
int PlayerMachines::GetHighestSubShipID() const { return GetHighestMachineID(PartType::SUB); }
int PlayerMachines::GetHighestCorePowerID() const { return GetHighestMachineID(PartType::COREPOWER); }

int PlayerMachines::GetHighestMachineLevel(PartType type) const {
  const auto highest = HighestOf(GetAllMachinePart(type));
  return highest ? highest->level : 0;
}
int PlayerMachines::GetHighestMainShipLevel() const { return GetHighestMachineLevel(PartType::MAIN); }
int PlayerMachines::GetHighestSubShipLevel() const { return GetHighestMachineLevel(PartType::SUB); }
int PlayerMachines::GetHighestCorePowerLevel() const { return GetHighestMachineLevel(PartType::COREPOWER); }

int PlayerMachines::GetHighestMachineExpert(PartType type) const {
  int highest = 0;
  // Expertise is searched on its own, so it may belong to another machine than the one with the
  // highest level.
  for (const auto& part : *GetAllMachinePart(type)) highest = std::max(highest, part->GetCurrentEXPLevel());
  return highest;
}
int PlayerMachines::GetHighestMainShipExpert() const { return GetHighestMachineExpert(PartType::MAIN); }
int PlayerMachines::GetHighestSubShipExpert() const { return GetHighestMachineExpert(PartType::SUB); }
int PlayerMachines::GetHighestCorePowerExpert() const { return GetHighestMachineExpert(PartType::COREPOWER); }

int PlayerMachines::GetTotalUpgradedLevel(PartType type) const {
  return Sum(*GetAllMachinePart(type), [](const MachinePart& part) { return part.level; });
}
int PlayerMachines::GetTotalUpgradedMainShipLevel() const { return GetTotalUpgradedLevel(PartType::MAIN); }
int PlayerMachines::GetTotalUpgradedSubShipLevel() const { return GetTotalUpgradedLevel(PartType::SUB); }
int PlayerMachines::GetTotalUpgradedPowerCoreLevel() const { return GetTotalUpgradedLevel(PartType::COREPOWER); }
int PlayerMachines::GetTotalUpgradeDroneLevel() const { return GetTotalUpgradedLevel(PartType::DRONE); }

int PlayerMachines::GetTotalOverSSSMachine() const {
  int count = 0;
  for (const PartType type : kFlying)
    count += Sum(*GetAllMachinePart(type), [](const MachinePart& part) { return int(part.rank > level_rank_SS); });
  return count;
}

bool PlayerMachines::IsGoodToUpgrade(PartType type) const {
  // The highest machine alone decides: with one at level 40 the answer is no, even if others are
  // lower. Level and id come from the same search, so the price asked belongs to that machine.
  const int level = GetHighestMachineLevel(type);
  return level < 40 && Whole(this).IsEnoughGold(Hub().GetUpgradePrice(GetHighestMachineID(type), level, type));
}
bool PlayerMachines::IsGoodToUpgrade() const {
  return std::ranges::any_of(kFlying, [this](PartType type) { return IsGoodToUpgrade(type); });
}
bool PlayerMachines::IsGoodToUpgradeMainShip() const { return IsGoodToUpgrade(PartType::MAIN); }
bool PlayerMachines::IsGoodToUpgradeSubShip() const { return IsGoodToUpgrade(PartType::SUB); }
bool PlayerMachines::IsGoodToUpgradePowerCore() const { return IsGoodToUpgrade(PartType::COREPOWER); }

BigNumber PlayerMachines::GetCombatPowerMainShip(int id, int level, int rank, int64_t exp) const {
  return Catalogue().GetAttackMainShipPoint(id, level, rank, exp);
}
int PlayerMachines::GetCombatPowerTinyShip(int id, int level, int rank, int64_t exp) const {
  return Catalogue().GetAttackSubShipPoint(id, level, rank, exp);
}
int PlayerMachines::GetCombatPowerCorePower(int id, int level, int rank, int64_t exp) const {
  return Catalogue().GetPowerCorePoint(id, level, rank, exp);
}

BigNumber PlayerMachines::GetCombatPower() const {
  // Wraps a member function as a function of one machine, so that SumOfPower can serve three kinds
  // with different point types. Main ships are summed as BigNumber and the other two as int before
  // they are added to it. Drones add nothing.
  const auto of = [this](auto points) {
    return [this, points](const MachinePart& part) {
      return (this->*points)(part.id, part.level, part.rank, part.currentEXP);
    };
  };
  return SumOfPower<BigNumber>(m_MainShips, of(&PlayerMachines::GetCombatPowerMainShip)) +
         SumOfPower<int>(m_SubShips, of(&PlayerMachines::GetCombatPowerTinyShip)) +
         SumOfPower<int>(m_CorePowers, of(&PlayerMachines::GetCombatPowerCorePower));
}
