/*
 * Carries out what a test's player does on the server: it sends a wish over his link, then polls
 * with WaitFor until an answer, event or state shows the result. Room events gather in one list,
 * which Hears searches and Repeats empties.
 */
#include "Guest.h"

#include <gtest/gtest.h>

#include "OnlineSide.h"

Guest::Guest(OnlineSide& side, const std::string& server, const std::string& device)
    : link(side.Device(server, device)), rooms(RoomsOver(link)), chat(ChatOver(link)) {}

void Guest::Connect() {
  // The callback keeps this, so a connected guest must not be moved.
  rooms->Connect("1.20", "", [this](const RoomEvent& event) { events.push_back(event); });
  EXPECT_TRUE(Reaches(RoomsPort::State::CONNECTED));
}

// On a very busy machine a password takes longer than a game has patience: it tries again, as its player would.
bool Guest::Login(ServerLink& link, const std::string& name, const std::string& password) {
  ServerAnswer reply;
  // Only a missing answer is tried again. A refusal has reached the server, so it ends the loop
  // and gives false.
  for (int tries = 0; tries < 10 && !reply.isReached; ++tries) {
    bool isAnswered = false;
    link.Login(Data::Table{{"name", name}, {"password", password}}, [&](const ServerAnswer& answer) {
      reply = answer;
      isAnswered = true;
    });
    OnlineSide::WaitFor([&] { return isAnswered; });
  }
  return bool(reply);
}

ServerAnswer Guest::Ask(const std::string& name, Data value) {
  std::optional<ServerAnswer> reply;
  link->Ask(name, std::move(value), [&](const ServerAnswer& answer) { reply = answer; });
  OnlineSide::WaitFor([&] { return reply.has_value(); });
  // If no answer comes in time, the caller gets an empty one.
  return reply.value_or(ServerAnswer());
}

void Guest::Vanish() {
  // The rooms and the chat work over the link, so they go first. Afterwards all three pointers are
  // null and the guest can't be used again.
  chat.reset();
  rooms.reset();
  link.reset();
}

bool Guest::Hears(RoomEvent::Kind kind) {
  return OnlineSide::WaitFor([this, kind] { return std::ranges::count(events, kind, &RoomEvent::kind) > 0; });
}

bool Guest::Reaches(RoomsPort::State state) {
  return OnlineSide::WaitFor([this, state] { return rooms->GetState() == state; });
}

bool Guest::Opens(const RoomOptions& room) {
  return Repeats([&] { rooms->Create(room); }, RoomEvent::Kind::CREATE_FAILED);
}
bool Guest::Enters(const std::string& room) {
  return Repeats([&] { rooms->Join(room); }, RoomEvent::Kind::JOIN_FAILED);
}

bool Guest::Repeats(const std::function<void()>& wish, RoomEvent::Kind failure) {
  events.clear();
  wish();
  return OnlineSide::WaitFor([&] {
    // Emptying the list before the new wish makes each failure count once; otherwise every poll
    // would wish again.
    if (std::ranges::count(events, failure, &RoomEvent::kind)) events.clear(), wish();
    return rooms->GetState() == RoomsPort::State::IN_ROOM;
  });
}
