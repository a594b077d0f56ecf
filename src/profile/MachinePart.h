#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Fields.h"

struct Skill;
struct SkillInfo;
enum class PartType;

// An owned machine: a main ship, sub ship, power core or drone. Level 0 means that only pieces of it were found.
struct MachinePart {
  int id = 0, level = 0, maxLevel = 0, piece = 0, rank = 1;
  PartType partType{};
  int isOwn = 0; // 1 while it belongs to the player by a permanent-select purchase
  std::string expData = "0";
  RECORD(id, level, maxLevel, piece, rank, partType, isOwn, expData)

  int64_t currentEXP = 0;
  int targetPiece = 0; // pieces that the next rank takes

  void Init();
  void InitDemo(int newId, int newLevel, int newMaxLevel, int newRank);
  void PrepareDataToSave() { expData = std::to_string(currentEXP); }

  void LevelUp(int amount);
  void LevelDown(int amount) { LevelUp(-amount); }
  bool IsMaxLevel() const { return level == maxLevel; }
  int GetMilestoneLevel() const { return level / 10 + 1; }

  void AddPiece(int amount);
  void ConsumePiece(int amount); // nothing when there are fewer
  bool IsEnoughPiece(int amount) const { return piece >= amount; }

  void AddEXP(int64_t amount);
  int64_t GetCurrentEXP() const { return currentEXP; }
  int GetCurrentEXPLevel() const;

  bool IsGoodToRankUp() const;
  void RankUp();
  void RankUpNoCost(); // the first step of the ladder, as a gift
  int GetNextRank() const;
  int GetNextRankTarget() const;
  int GetRankValue() const;
  double GetRankProgress() const;
  std::string GetProgressRankString() const;
  int GetRequiredIonOne(int atRank) const;

  std::string GetName() const;
  std::string GetCurrentRankTitle() const;
  std::string GetNextRankTitle() const;
  std::string GetSkinNameByRank() const;
  const SkillInfo* GetSkillInfoConfig_1() const;
  const SkillInfo* GetSSSkillInfo() const;
  int GetSSSkillValue() const;

  static int GetMaxLevelByRank(int rank);
};

using PartList = std::vector<std::shared_ptr<MachinePart>>;

// What the player's ship takes into battle for one machine.
struct MachinePartData {
  int id = 0;
  std::shared_ptr<MachinePart> machinePart;
  std::shared_ptr<Skill> skill_1, skill_2, skill_3;

  void Init(int newId, std::shared_ptr<MachinePart> part, std::shared_ptr<Skill> first, std::shared_ptr<Skill> second,
            std::shared_ptr<Skill> third) {
    *this = {newId, std::move(part), std::move(first), std::move(second), std::move(third)};
  }
};

struct MachineEngagement {
  int id = 0;
  PartType partType{};
  int points = 0;

  void AddEngagementPoint(int amount) { points += amount; }
  int GetEngagementPoint() const { return points; }
  PartType GetPartType() const { return partType; }
};
