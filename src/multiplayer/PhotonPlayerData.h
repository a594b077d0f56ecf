/*
 * Defines the record through which the members of a room know each other. PhotonPlayerExtension
 * fills it, publishes it and reads it back, and PvPScoreBoard draws from it. The defaults matter,
 * since they stand for whatever a member hasn't published.
 */
#pragma once

#include <string>

#include "engine/Fields.h"

// Published beside the record below. Only the score is in use: a player's damage to the world boss.
struct PhotonPlayerProperties {
  static constexpr const char *PlayerScoreProp = "score", *PlayerDistanceProp = "distance", *PlayerLifeProp = "life",
                              *MatchPrediction = "matchprediction";
};

// What a player publishes to the other members of a room. The field names are the published keys.
struct PhotonPlayerData {
  int slotOrder = 0, stageState = 0, stage = 0;
  bool key_1 = false, key_2 = false, key_3 = false, isDead = false;
  std::string pvp_name;
  // A pvp_life of 0 puts the dead mark on the score board, which also writes 0 into its own copy
  // for a rival who has left.
  int pvp_life = 0, betting_mode = 0, betting_amount = 0, pvp_mode = 0, estimated_point_win = 0;
  int estimated_point_lose = 0, pvp_level = 0, pvp_point = 0, rank_icon_id = 0, win_rate = 0, match_point = 0;
  bool isWaittingForWin = false, ready = false;
  // The two types are ship ids such as 101, not places in a list. shipHP is in percent: the board
  // divides it by 100.
  int shipType = 0, shipLevel = 0, shipHP = 0, tinyShipType = 0;
  // FillShipRecord writes base levels from 1 to 5. Another main ship needs a field here, one among
  // the ranks, both names in RECORD and a row in kMainShips.
  int ship1baseLevel = 0, ship2baseLevel = 0, ship3baseLevel = 0, ship4baseLevel = 0, ship5baseLevel = 0;
  int ship6baseLevel = 0, ship7baseLevel = 0, ship8baseLevel = 0, ship101baseLevel = 0, ship352baseLevel = 0;
  std::string countryCode;
  int ship1Rank = 0, ship2Rank = 0, ship3Rank = 0, ship4Rank = 0, ship5Rank = 0;
  int ship6Rank = 0, ship7Rank = 0, ship8Rank = 0, ship101Rank = 0, ship352Rank = 0;
  // Wingmen have a rank but no base level.
  int tinyShip1Rank = 0, tinyShip2Rank = 0, tinyShip3Rank = 0, tinyShip4Rank = 0, tinyShip5Rank = 0;
  int tinyShip6Rank = 0, tinyShip7Rank = 0, tinyShip8Rank = 0, tinyShip299Rank = 0;
  bool NoMoney = false, isSuper = false;
  int droneType = 0;
  std::string fbId;
  // A field missing from this list would not be published, and renaming one changes its key for
  // the other players.
  RECORD(slotOrder, stageState, stage, key_1, key_2, key_3, isDead, pvp_name, pvp_life, betting_mode, betting_amount,
         pvp_mode, estimated_point_win, estimated_point_lose, pvp_level, pvp_point, rank_icon_id, win_rate, match_point,
         isWaittingForWin, ready, shipType, shipLevel, shipHP, tinyShipType, ship1baseLevel, ship2baseLevel,
         ship3baseLevel, ship4baseLevel, ship5baseLevel, ship6baseLevel, ship7baseLevel, ship8baseLevel,
         ship101baseLevel, ship352baseLevel, countryCode, ship1Rank, ship2Rank, ship3Rank, ship4Rank, ship5Rank,
         ship6Rank, ship7Rank, ship8Rank, ship101Rank, ship352Rank, tinyShip1Rank, tinyShip2Rank, tinyShip3Rank,
         tinyShip4Rank, tinyShip5Rank, tinyShip6Rank, tinyShip7Rank, tinyShip8Rank, tinyShip299Rank, NoMoney, isSuper,
         droneType, fbId)
};
