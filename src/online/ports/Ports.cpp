/*
 * Answers for the ports when no service stands behind them. Each call that has a callback hands it
 * to Reply with a failure or an empty answer, and Reply posts it to the frame loop, so callers get
 * their answer later in the same way with or without a network. PictureAddress is different: it
 * works at once, from the host that the port names.
 */
#include "engine/App.h"
#include "engine/Crypto.h"
#include "online/ports/AdsPort.h"
#include "online/ports/AnalyticsPort.h"
#include "online/ports/BackendPort.h"
#include "online/ports/ChatPort.h"
#include "online/ports/CloudDatabasePort.h"
#include "online/ports/NotificationsPort.h"
#include "online/ports/PushPort.h"
#include "online/ports/RemoteConfigPort.h"
#include "online/ports/RoomsPort.h"
#include "online/ports/SocialPort.h"
#include "online/ports/StorePort.h"

namespace {

constexpr const char* kOffline = "no network";

// The callback may be empty. The answers are taken by value, because the caller's are gone when
// the posted step runs.
template <class Call, class... Answer>
void Reply(Call call, Answer... answer) {
  if (call) PostToFrameLoop([call = std::move(call), ... answer = std::move(answer)] { call(answer...); });
}

}

void StorePort::Open(std::vector<StoreProduct>, StoreListener listener) {
  // The listener's other callbacks are dropped: an offline store only says that it is unavailable.
  Reply(std::move(listener.onUnavailable), std::string(kOffline));
}
void StorePort::Restore(std::function<void(bool)> onDone) { Reply(std::move(onDone), false); }

void RemoteConfigPort::Fetch(std::function<void(std::optional<Values>)> onFetched) {
  Reply(std::move(onFetched), std::optional<Values>());
}

void CloudDatabasePort::Read(const std::string&, int, std::function<void(const CloudAnswer&)> onRead) {
  // The default answer has isReached false, so it can't be mistaken for a node that is empty.
  Reply(std::move(onRead), CloudAnswer());
}
void CloudDatabasePort::Take(const std::string&, std::function<void(const CloudAnswer&)> onTaken) {
  Reply(std::move(onTaken), CloudAnswer());
}
void CloudDatabasePort::Write(const std::string&, const Data&, std::function<void(bool)> onWritten) {
  Reply(std::move(onWritten), false);
}

void BackendPort::Send(std::string, std::function<void(const WebReply&)> onReply) {
  Reply(std::move(onReply), WebReply{.error = kOffline});
}

void RoomsPort::Connect(const std::string&, const std::string&, std::function<void(const RoomEvent&)> on) {
  Reply(std::move(on), RoomEvent{RoomEvent::Kind::CONNECT_FAILED});
}

void ChatPort::Connect(const std::string&, std::function<void(const ChatEvent&)> onEvent) {
  // There is no kind for a failed connection, so DISCONNECTED stands for it here too.
  Reply(std::move(onEvent), ChatEvent{ChatEvent::Kind::DISCONNECTED});
}

void SocialPort::Login(std::function<void(const SocialReply&)> onReply) {
  Reply(std::move(onReply), SocialReply{.error = kOffline});
}
void SocialPort::Request(const std::string&, std::function<void(const SocialReply&)> onReply) {
  Reply(std::move(onReply), SocialReply{.error = kOffline});
}

std::string SocialPort::PictureAddress(std::string_view id) const {
  const std::string host = PictureHost();
  if (host.empty() || id.empty() || id == "-1") return {};
  std::string escaped; // ids come in messages and records of other players
  for (const char letter : id) {
    // The cast matters: isalnum is undefined for negative values, which a char beyond ASCII may
    // have.
    const bool isPlain = std::isalnum(static_cast<unsigned char>(letter)) || letter == '-' || letter == '_';
    // Works byte by byte: a slash becomes a percent sign and two hex digits, and so stays within
    // its part of the path.
    escaped += isPlain ? std::string(1, letter) : "%" + Hex({&letter, 1});
  }
  return host + "/" + escaped + "/picture?type=large";
}
