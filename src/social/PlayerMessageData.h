#pragma once

#include <optional>
#include <string>

#include "social/UserProfile.h"

enum class CommandInviteType {
  NORMAL_TXT,
  NORMAL_EMOJI,
  INVITE_PVP,
  INVITE_PVP_EXPIRE,
  INVITE_COOP,
  INVITE_COOP_EXPIRE
};

// What invitations have in common. The level -9999 withdraws the invitation of that room code.
struct PlayerInviteBase {
  std::string roomCode;
  int level = 0, combatPower = 0;
  RECORD(roomCode, level, combatPower)
};

struct PlayerInvitePVP : PlayerInviteBase {
  int betAmount = 0;
  bool isGem = false;
  FIELDS(PlayerInviteBase, betAmount, isGem)
};

struct PlayerInviteCOOP : PlayerInviteBase {
  int bossType = 0, maxPlayer = 3;
  std::string keyId; // the inviter
  FIELDS(PlayerInviteBase, bossType, maxPlayer, keyId)
};

// One chat message, as it travels.
struct PlayerMessageData {
  CommandInviteType type{};
  std::string fbid, plrName;
  bool olnStatus = false;
  std::string plrMessage, msgTime;
  UserProfile up;
  std::optional<PlayerInvitePVP> plrRequestPVP;
  std::optional<PlayerInviteCOOP> plrRequestCOOP;
  RECORD(type, fbid, plrName, olnStatus, plrMessage, msgTime, up, plrRequestPVP, plrRequestCOOP)
};
