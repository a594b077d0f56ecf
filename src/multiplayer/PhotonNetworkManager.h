#pragma once

#include "core/Singleton.h"

// The game's way into rooms that other players share.
class PhotonNetworkManager : public Singleton<PhotonNetworkManager> {
 public:
  void Created() override;

  bool isConnected() const;
  bool IsInRoom() const;
  void ConnectUsingSettings() {}
  void Disconnect(); // leaves the room, if there is one, and keeps the connection
  void RaiseEvent(int eventCode, const Data& content, bool isToAll) {}
  void ReconnectToPhotonServer() {}
  bool IsJoinedLobby() const { return false; }
};
