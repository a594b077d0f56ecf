/*
 * Turns received chat content into a checked message, and tells from its type and text whether it
 * is an invitation, a withdrawal or an emoji.
 */
#include "social/PlayerMessageData.h"

#include <charconv>

#include "core/Format.h"

namespace {

constexpr size_t kLongestText = 300;

}

std::optional<PlayerMessageData> PlayerMessageData::Read(const std::string& content, const std::string& sender,
                                                         const std::string& name) {
  Data data;
  PlayerMessageData message;
  if (!Data::Parse(content, data) || !FromData(data, message) || message.fbid != sender) return std::nullopt;
  message.plrMessage = OneLine(message.plrMessage, kLongestText);
  message.plrName = OneLine(name);
  // The profile carries a name of its own, written by the sender, so the account's name replaces
  // that too.
  if (message.up) message.up->pName = message.plrName;
  return message;
}

const PlayerInviteBase* PlayerMessageData::Invitation() const {
  // The type alone isn't enough: without the matching record the result is null.
  if (type == CommandInviteType::INVITE_PVP && plrRequestPVP) return &*plrRequestPVP;
  if (type == CommandInviteType::INVITE_COOP && plrRequestCOOP) return &*plrRequestCOOP;
  return nullptr;
}

bool PlayerMessageData::IsWithdrawal() const {
  return Invitation() && Invitation()->level == PlayerInviteBase::kWithdrawn;
}

int PlayerMessageData::Emoji() const {
  const std::string_view mark = kEmoji;
  if (!plrMessage.starts_with(mark)) return 0;
  const char* end = plrMessage.data() + plrMessage.size();
  int number = 0;
  const auto [stop, error] = std::from_chars(plrMessage.data() + mark.size(), end, number);
  // The whole rest must be a number: "@@@@3" gives 3, but "@@@@", "@@@@3x" and "@@@@-2" give 0.
  return error == std::errc() && stop == end ? std::max(number, 0) : 0;
}

std::string PlayerMessageData::Country() const { return up ? up->ccode : ""; }
