#pragma once

#include <string>
#include <vector>

#include "data/PartType.h"
#include "engine/Picture.h"

struct SkillInfo;

// The skills of a machine: one that is bought, and one for each rank from S on.
constexpr int kRankOfSlot[] = {level_rank_A, level_rank_S, level_rank_SS, level_rank_SSS, level_rank_L};

std::vector<const SkillInfo*> SkillsOf(int id, PartType type);

// What a rank adds, as the skill panel and the rank-up tell it.
struct RankSkill {
  Picture icon, satellite; // the formation that a main ship calls
  std::string text;
};
RankSkill RankSkillOf(int id, PartType type, int slot);
