#pragma once

// The kinds of machine that a ship is assembled from.
enum class PartType { MAIN, SUB, COREPOWER, NONE, DRONE };

// The ranks of a machine, by their ids. The ladder runs A, S, SS, SSS, L; no step leads to LL.
constexpr int level_rank_A = 1, level_rank_S = 2, level_rank_SS = 3, level_rank_SSS = 67, level_rank_L = 87,
              level_rank_LL = 125;
// The machine level that a rank asks for.
constexpr int level_rank_A_required = 0, level_rank_S_required = 0, level_rank_SS_required = 60,
              level_rank_SSS_required = 80, level_rank_L_required = 100;
