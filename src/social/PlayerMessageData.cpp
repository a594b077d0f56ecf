#include "social/PlayerMessageData.h"

#include <charconv>

#include "engine/Crypto.h"

namespace {

constexpr size_t kLongestText = 300, kLongestName = 40;

// A single line, however long and however many lines he sent.
void Straighten(std::string& text, size_t longest) {
  std::u32string letters = CodePoints(text).substr(0, longest);
  std::ranges::replace_if(
      letters, [](char32_t letter) { return letter < ' '; }, U' ');
  text = Utf8(letters);
}

}

std::optional<PlayerMessageData> PlayerMessageData::Read(const std::string& content, const std::string& sender) {
  Data data;
  PlayerMessageData message;
  if (!Data::Parse(content, data) || !FromData(data, message) || message.fbid != sender) return std::nullopt;
  Straighten(message.plrMessage, kLongestText);
  Straighten(message.plrName, kLongestName);
  return message;
}

const PlayerInviteBase* PlayerMessageData::Invitation() const {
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
  return error == std::errc() && stop == end ? std::max(number, 0) : 0;
}

std::string PlayerMessageData::Country() const { return up ? up->ccode : ""; }
