#pragma once

#include "core/Singleton.h"

// What players of a room tell each other; the numbers are those on the wire.
enum class RoomEventCode {
  START_GAME = 1,
  WAVE_IDS = 4,
  OPPONENT_FINISHED,
  REQUEST_WAVES,
  KICK = 55,
  ROOM_CLOSED,
  BOSS_DEAD = 101,
  BOSS_GIFT,
  NO_MONEY = 112
};

// The game's way into rooms that other players share.
class PhotonNetworkManager : public Singleton<PhotonNetworkManager> {
 public:
  void Created() override;

  bool isConnected() const;
  bool IsInRoom() const;
  void ConnectUsingSettings() {}
  void Disconnect(); // leaves the room, if there is one, and keeps the connection
  void RaiseEvent(RoomEventCode eventCode, const Data& content, bool isToAll) {}
  void ReconnectToPhotonServer() {}
  bool IsJoinedLobby() const { return false; }
};
