#pragma once

#include <string_view>

#include "engine/Component.h"

// The game's way into rooms that other players share.
class PhotonNetworkManager : public Component {
 public:
  static PhotonNetworkManager* Instance(); // made at the first call
  void Created() override;

  bool isConnected() const;
  bool IsInRoom() const;
  void ConnectUsingSettings();
  void JoinLobby();
  void JoinRandomRoom(int maxPlayer, int type, std::string_view combatPower, bool isArena);
  void CreateRoom(std::string_view roomName, int maxPlayer, int type);
  void CreateRoomCoop(std::string_view roomName, int maxPlayer, int type);
  void JoinRoom(std::string_view roomName);
  void Disconnect(); // leaves the room, if there is one, and keeps the connection
  void RaiseEvent(int eventCode, const Data& content, bool isToAll);
  void ReconnectToPhotonServer();
  void OnQuit();
};
