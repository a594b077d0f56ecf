#pragma once

#include "core/Signal.h"
#include "core/Singleton.h"
#include "online/ports/RoomsPort.h"

// What players of a room tell each other; the numbers are those on the wire.
enum class RoomEventCode {
  START_GAME = 1,
  WAVE_IDS = 4,
  OPPONENT_FINISHED,
  REQUEST_WAVES,
  SHIP_MOVED = 20,
  KICK = 55,
  ROOM_CLOSED,
  BOSS_DEAD = 101,
  BOSS_GIFT,
  NO_MONEY = 112
};

// The game's way into rooms that other players share. Its operations say nothing; what comes of them is told by
// `Happened`, to every screen that listens.
class PhotonNetworkManager : public Singleton<PhotonNetworkManager> {
 public:
  static constexpr const char* kBossLobby = "BossLobby";

  void Created() override;
  void AppQuit() override;

  Signal<const RoomEvent&> Happened;

  bool isConnected() const;
  bool IsInRoom() const;
  bool IsJoinedLobby() const;
  void ConnectUsingSettings();
  void ReconnectToPhotonServer(); // and into the boss lobby
  void JoinLobby();               // where the world boss is
  void LeaveLobby();
  // A duel is found by the players' combat power, an arena match by their wins; see ArenaPlayerData.
  void JoinRandomRoom(int maxPlayer, const std::string& combatPower, bool isArena);
  void CreateRoomAfterJoinRandomFailed(int maxPlayer, const std::string& combatPower, bool isArena);
  void CreateRoom(const std::string& roomName, int maxPlayer);     // for a friend
  void CreateRoomCoop(const std::string& roomName, int maxPlayer); // for invited ones
  void JoinRoom(const std::string& roomName);                      // not from a lobby or another room
  void Disconnect(); // leaves the room, also on the way in, and keeps the connection
  // A text that the master's or an operator's word must stand behind counts only from them.
  static bool IsTrusted(const RoomEvent& event);
  void RaiseEvent(RoomEventCode eventCode, const Data& content, bool isToAll);

  // The members who are there: those who have left or are lost don't count.
  static std::vector<RoomMember> ActiveMembers();
  static std::optional<RoomMember> FirstOther();
  static std::optional<RoomMember> Master();
  static bool IsMaster();

 private:
  void Hear(const RoomEvent& event);
  int arenaIndexer = 0; // the arena window that is being tried
};

inline PhotonNetworkManager& Network() { return *PhotonNetworkManager::Instance(); }
