/*
 * Turns the saved numbers of one machine into working ones and applies its growth in level,
 * pieces, experience and rank. The rank governs the rest: it sets the level cap and, through the
 * catalogue, the piece target, so both ways of ranking up work these two out again. Init has to
 * run after a load, because the rank-up check compares the pieces with the stored target.
 * Experience is a 64-bit number while the game runs and decimal text in the record. Names, titles
 * and skills are looked up in the catalogue on each call.
 */
#include "profile/MachinePart.h"

#include <charconv>

#include "data/GameData.h"
#include "profile/Raise.h"

int MachinePart::GetMaxLevelByRank(int rank) {
  switch (rank) {
    case level_rank_S: return 60;
    case level_rank_SS: return 80;
    case level_rank_SSS: return 100;
    case level_rank_L: return 140;
    default: return 40;
  }
}

void MachinePart::Init() {
  // At level 0 there are only pieces, so cap, target and experience keep their values until the
  // machine is unlocked and Init runs again.
  if (level == 0) return;
  targetPiece = GetNextRankTarget();
  maxLevel = GetMaxLevelByRank(rank);
  int64_t saved = 0;
  const char* end = expData.data() + expData.size();
  currentEXP = std::from_chars(expData.data(), end, saved).ptr == end ? std::max<int64_t>(saved, 0) : 0;
}

void MachinePart::InitDemo(int newId, int newLevel, int newMaxLevel, int newRank) {
  id = newId, level = newLevel, maxLevel = newMaxLevel, rank = newRank;
}

// The inner max keeps the upper bound at 1 or more, since clamp needs its bounds in order even
// while maxLevel is still 0.
void MachinePart::LevelUp(int amount) { level = std::clamp(level + amount, 1, std::max(1, maxLevel)); }
void MachinePart::AddPiece(int amount) { Raise(piece, amount); }
void MachinePart::ConsumePiece(int amount) {
  if (IsEnoughPiece(amount)) piece -= amount;
}
void MachinePart::AddEXP(int64_t amount) {
  // Adds no more than the room left below INT64_MAX, so the sum stops there and doesn't overflow.
  currentEXP += std::min(amount, INT64_MAX - currentEXP);
  PrepareDataToSave(); // Init reads it back, which may come before the next save
}

int MachinePart::GetCurrentEXPLevel() const {
  const ExpInfo* info = Catalogue().GetExpInfoByExp(BigNumber(double(currentEXP)));
  return info ? info->m_Level : 0;
}

bool MachinePart::IsGoodToRankUp() const {
  if (piece < targetPiece) return false;
  switch (rank) {
    case level_rank_A: return true;
    case level_rank_S: return level == 60;
    case level_rank_SS: return level == 80 && GetCurrentEXPLevel() >= 23;
    case level_rank_SSS: return level == 100 && GetCurrentEXPLevel() >= 28;
    default: return false;
  }
}

void MachinePart::RankUp() {
  if (rank != level_rank_L) rank = GetNextRank();
  // Takes the price of the step just made, so it must come before targetPiece moves on to the next
  // one.
  piece = std::max(piece - targetPiece, 0);
  targetPiece = GetNextRankTarget();
  maxLevel = GetMaxLevelByRank(rank);
}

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
double MachinePart::GetRankProgress() const {
  const int target = GetNextRankTarget();
  return target > 0 ? double(piece) / target : 1;
}
std::string MachinePart::GetProgressRankString() const {
  return std::to_string(piece) + "/" + std::to_string(GetNextRankTarget());
}

int MachinePart::GetRequiredIonOne(int atRank) const {
  const UnlockCondition* condition = Catalogue().GetUnlockCondition(id, partType);
  if (!condition) return 0;
  // With a requirement of 10 stones, SSS takes 10, L takes 30 and other ranks take 0.
  return condition->requiredEnergyStone * (atRank == level_rank_SSS ? 1 : atRank == level_rank_L ? 3 : 0);
}

std::string MachinePart::GetName() const { return Catalogue().GetMachineTitle(partType, id); }
std::string MachinePart::GetCurrentRankTitle() const { return Catalogue().GetRankTiltle(rank); }
std::string MachinePart::GetNextRankTitle() const { return Catalogue().GetRankTiltle(GetNextRank()); }
std::string MachinePart::GetSkinNameByRank() const { return GameData::GetSpineNameByRank(rank); }
const SkillInfo* MachinePart::GetSkillInfoConfig_1() const { return Catalogue().GetSkill_1ByMachine(id, partType); }

const SkillInfo* MachinePart::GetSSSkillInfo() const {
  switch (partType) {
    case PartType::MAIN: return Catalogue().GetSkillInfo(25);
    case PartType::SUB: return Catalogue().GetSkillInfo(26);
    case PartType::COREPOWER: return Catalogue().GetSkillInfo(27);
    default: return nullptr;
  }
}

int MachinePart::GetSSSkillValue() const {
  const SkillInfo* skill = rank >= level_rank_SS ? GetSSSkillInfo() : nullptr;
  return skill ? int(skill->GetValueByLevel(1)) : 0;
}
