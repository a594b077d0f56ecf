#pragma once

#include <optional>
#include <string>
#include <variant>

#include "online/UserProfile.h"

enum class CommandInviteType {
  NORMAL_TXT,
  NORMAL_EMOJI,
  INVITE_PVP,
  INVITE_PVP_EXPIRE,
  INVITE_COOP,
  INVITE_COOP_EXPIRE
};

// What invitations have in common. A second one with the same code and the level kWithdrawn takes the first back.
struct PlayerInviteBase {
  static constexpr int kWithdrawn = -9999;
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

// What comes with a message's text: whether that names an emoji, or an invitation.
using MessageExtra = std::variant<bool, PlayerInvitePVP, PlayerInviteCOOP>;

// One chat message, as it travels.
struct PlayerMessageData {
  static constexpr const char* kEmoji = "@@@@"; // before the number of one, counted from 1
  static constexpr const char* kInvitation = "$$$$$$ $$$$$$ $$$$$$ $$$$$$ $$$$$$ $$$$$";
  static constexpr const char* kWithdrawal = "$$$$$$ $$$$$$ $$$$$$ $$$$$$ $$$$$$ $$$$$$ $$$$$$ $$$$$$";

  CommandInviteType type{};
  std::string fbid, plrName;
  bool olnStatus = false;
  std::string plrMessage, msgTime; // universal time
  std::optional<UserProfile> up;
  std::optional<PlayerInvitePVP> plrRequestPVP;
  std::optional<PlayerInviteCOOP> plrRequestCOOP;
  RECORD(type, fbid, plrName, olnStatus, plrMessage, msgTime, up, plrRequestPVP, plrRequestCOOP)

  // Nothing when the content is no message, or speaks for somebody else than its sender. The name is his account's.
  static std::optional<PlayerMessageData> Read(const std::string& content, const std::string& sender,
                                               const std::string& name);
  std::string ToJsonString() const { return ToData(*this).Write(); }

  const PlayerInviteBase* Invitation() const; // null in a message that isn't one
  bool IsWithdrawal() const;
  int Emoji() const;           // its number; 0 for none
  std::string Country() const; // of the sender
};
