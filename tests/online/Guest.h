#pragma once

#include <memory>
#include <string>
#include <vector>

#include "online/ServerLink.h"
#include "online/ports/OnServer.h"

class OnlineSide;

// A player on the server who is played by the test, beside the real game in the same program.
struct Guest {
  Guest(OnlineSide& side, const std::string& server, const std::string& device = "");

  void Connect(); // to the rooms
  bool Login(const std::string& name, const std::string& password = "secret") { return Login(*link, name, password); }
  static bool Login(ServerLink& link, const std::string& name, const std::string& password = "secret");
  ServerAnswer Ask(const std::string& name, Data value);
  bool Hears(RoomEvent::Kind kind); // has, or does within a while
  bool Reaches(RoomsPort::State state);
  bool Opens(const RoomOptions& room); // when one of that name is still closing, as soon as it has
  bool Enters(const std::string& room);
  void Vanish(); // without a word
  // Wishes for a room, again after each failure, until he is in one.
  bool Repeats(const std::function<void()>& wish, RoomEvent::Kind failure);

  std::shared_ptr<ServerLink> link;
  std::unique_ptr<RoomsPort> rooms;
  std::unique_ptr<ChatPort> chat;
  std::vector<RoomEvent> events;
};
