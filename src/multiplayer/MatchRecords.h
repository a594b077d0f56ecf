#pragma once

#include <optional>
#include <string>

#include "data/ModeConfigs.h"
#include "engine/Fields.h"

// What the hub and the lobbies keep about a match that is being arranged or played.

// The kinds of duel that the lobby offers; PhotonGUIManager::GameMode.
enum class PhotonGameMode { PVP_1V1, PVP_1V3, PVP_Friend, PVP_Arena_1V1 };

// How the lobby gets into a room by itself: into a friend's, into one that an invitation names, or again into a duel.
enum class RoomMode { NONE, AUTO_JOIN, AUTO_CREATE, REMATCH };

enum class MultiPlayerType { PVP_1_1, PVP_1_3, PVP_1_1_Friend, PVP_2_2_Friend, ARENA, COOP_3 };

enum class StageState { Prepare, InProgress, Failed, Succeeded };

struct PvPNextMatch {
  int maxPlayer = 0, bettingAmount = 0;
  BettingMode bettingMode{};
  PhotonGameMode gameMode{};
  std::string code; // the room's name with a friend, else empty
};

struct MatchStake {
  int bettingAmount = 0;
  BettingMode bettingMode{};
  PhotonGameMode gameMode{};
};
using PVPInfo = MatchStake;
using ArenaInfo = MatchStake;

// How to enter a room.
struct MultiPlayerMatchInfo {
  MultiPlayerType type{};
  bool isKey = false; // this player creates the room, the others join it
  std::string roomPass;
  int maxPlayer = 0;
  std::optional<PVPInfo> pvpInfo;
  std::optional<ArenaInfo> arenaInfo;
};

// The progress of a three-player stage run.
struct COOPData {
  int stage = 0;
  StageState state{};
  bool key1 = false, key2 = false, key3 = false;
};

// The world boss, as the cloud database keeps it.
struct BossInfor {
  int id = 0;
  bool isRoomAvailable = false;
  std::string mEventName, mBossName, mBossLevel, mBossMaxHP, mStartDate, mEndDate;
  bool isDead = false;
  RECORD(id, isRoomAvailable, mEventName, mBossName, mBossLevel, mBossMaxHP, mStartDate, mEndDate, isDead)
};
