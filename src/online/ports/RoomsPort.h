#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/Data.h"
#include "online/ports/Port.h"

struct RoomMember {
  int number = 0;
  std::string userID;
  bool isLocal = false, isMaster = false;
  Data properties;
};

struct RoomOptions {
  std::string name; // the service names a room without one
  int maxPlayers = 0;
  int secondsToRejoin = 0; // how long the place of a lost member is kept; -1 for ever
  bool isListed = true;
  Data properties;
  std::vector<std::string> listedProperties;
};

struct RoomEvent {
  enum class Kind {
    CONNECTED,
    CONNECT_FAILED,
    DISCONNECTED,
    LOBBY_JOINED,
    ROOM_JOINED,
    ROOM_LEFT,
    JOIN_FAILED,
    RANDOM_JOIN_FAILED,
    CREATE_FAILED,
    MEMBER_JOINED,
    MEMBER_LEFT,
    PROPERTIES_CHANGED,
    MESSAGE
  };
  Kind kind;
  int code = 0; // of a message
  Data content = {};
  int member = 0;
};

// Rooms of a few players who see each other's properties and send each other small messages, in order.
class RoomsPort : public Port<RoomsPort> {
 public:
  enum class State { OFFLINE, CONNECTED, IN_LOBBY, IN_ROOM };

  virtual State GetState() const { return State::OFFLINE; }
  virtual void Connect(const std::string& version, const std::string& userID, std::function<void(const RoomEvent&)> on);
  virtual void Disconnect() {}
  virtual void JoinLobby(const std::string& name) {}
  virtual void JoinRandom(int maxPlayers, const Data& expectedProperties) {}
  virtual void Create(const RoomOptions& options) {}
  virtual void Join(const std::string& name) {}
  virtual void Leave(bool keepsPlace) {}
  virtual void Remove(int member) {} // by the room's master
  virtual void Send(int code, const Data& content, bool isToAll) {}
  virtual void SetRoomProperties(const Data& properties) {}
  virtual void SetMyProperties(const Data& properties) {}
  virtual Data RoomProperties() const { return {}; }
  virtual std::vector<RoomMember> Members() const { return {}; }
};
