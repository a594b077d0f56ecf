#pragma once

#include <string>

#include "engine/Fields.h"

// The part of a player's profile that others may see, in rankings and beside chat messages.
struct UserProfile {
  std::string pName, ccode;
  int lv = 0, star = 0, endl = 0, cp = 0;
  std::string spshp, tishp, drn, core;              // owned machines, by the catalogue's order
  std::string mainDevices, subDevices, coreDevices; // equipped device items
  int vip = 0, pP = 0, med = 0;
  RECORD(pName, ccode, lv, star, endl, cp, spshp, tishp, drn, core, mainDevices, subDevices, coreDevices, vip, pP, med)
};

// Entries of the leaderboards. A record with the id "" or "-1" belongs to nobody and is never sent.
struct GameRankUserJson {
  std::string id;
  UserProfile up;
  RECORD(id, up)
};

struct PvPRankUserJson {
  std::string id;
  int rIcon = 0, wRate = 0, pPoint = 0;
  UserProfile up;
  RECORD(id, rIcon, wRate, pPoint, up)
};

struct ArenaObjectRanking {
  std::string id;
  int win = 0, lose = 0;
  UserProfile up;
  RECORD(id, win, lose, up)
};

struct AlienObjectRanking {
  std::string id;
  int alienStar = 0, alienCoin = 0;
  UserProfile up;
  RECORD(id, alienStar, alienCoin, up)
};

struct BossEventDamageRanking {
  std::string id;
  int64_t damage = 0;
  UserProfile up;
  RECORD(id, damage, up)
};

struct EventKillJson {
  std::string id, pName;
  int point = 0;
  std::string cCode;
  UserProfile up;
  RECORD(id, pName, point, cCode, up)
};
