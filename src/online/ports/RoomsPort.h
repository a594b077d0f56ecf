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
  bool isActive = true; // else he has left, or is lost, and may come back
  Data properties;
};

struct RoomOptions {
  std::string name;        // the service names a room without one
  int maxPlayers = 0;      // 0 is any number; then only operators hear of the others
  int secondsToRejoin = 0; // how long the place of a lost member is kept; -1: he may return while there is one
  bool isListed = true;    // searches and lobbies find it
  bool isShared = false;   // joins one just like it, should another player have opened it in the same moment
  std::string lobby;       // empty is the default one
  Data properties;
  std::vector<std::string> listedProperties;
  std::vector<std::string> sharedNumbers = {};     // the properties that every member may take from
  std::vector<std::string> watchedProperties = {}; // the members' own, as one who enters finds them; none: all
};

// A room as its lobby lists it.
struct ListedRoom {
  std::string name;
  int players = 0;
  Data properties;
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
    PROPERTIES_CHANGED, // of `member`, or of the room
    ROOMS_CHANGED,      // of the lobby
    MESSAGE
  };
  Kind kind;
  int code = 0; // of a message
  Data content = {};
  int member = 0;
  bool isFromMaster = false, isFromOperator = false; // as the service knows it
};

// Rooms of a few players who see each other's properties and send each other small messages, in order.
class RoomsPort : public Port<RoomsPort> {
 public:
  enum class State { OFFLINE, CONNECTED, IN_LOBBY, IN_ROOM };

  virtual State GetState() const { return State::OFFLINE; }
  virtual void Connect(const std::string& version, const std::string& userID, std::function<void(const RoomEvent&)> on);
  virtual void Disconnect() {}
  virtual void JoinLobby(const std::string& name) {}
  virtual void LeaveLobby() {}
  virtual std::vector<ListedRoom> Rooms() const { return {}; } // of the lobby
  virtual void JoinRandom(int maxPlayers, const Data& expectedProperties, const std::string& lobby = {}) {}
  virtual void Create(const RoomOptions& options) {}
  virtual void Join(const std::string& name) {}
  virtual void Leave(bool keepsPlace) {} // also on the way in
  virtual void Remove(int member) {}     // by the room's master
  virtual void SetOpen(bool isOpen) {}   // by the master: a closed room is also hidden
  virtual void Send(int code, const Data& content, bool isToAll) {}
  virtual void SetRoomProperties(const Data& properties) {}          // by the master
  virtual void AddToRoom(const std::string& name, int64_t amount) {} // by everybody, to a shared number
  virtual void SetMyProperties(const Data& properties) {}
  virtual Data RoomProperties() const { return {}; }
  virtual std::vector<RoomMember> Members() const { return {}; } // none outside a room
  virtual double Silence() const { return 0; }                   // seconds since the service was last heard
};
