#pragma once

#include <type_traits>

#include "multiplayer/PhotonPlayerData.h"

class Picture;
struct RoomMember;

PhotonPlayerData& Own(); // this player's record, as the others are told of him

// The players' published records.
class PhotonPlayerExtension {
 public:
  static void UpdatePlayerData();                       // our own, to all members of the room
  static PhotonPlayerData Of(const RoomMember& member); // what he hasn't published is 0, false or ""
  // Who and with what one flies, as both lobbies publish it.
  static void FillShipRecord(PhotonPlayerData& record, int mainShip, int subShip);
  // What a screen shows of a member's ship; a ship that no version knows gives no picture.
  static Picture MainShip(const PhotonPlayerData& record);
  static Picture SubShip(const PhotonPlayerData& record);
  static Picture Emblem(int rankIcon); // of a duelist's level, counted from 0; two levels share one

  // Changes one field of our own while a duel is on, and publishes it.
  template <class T>
  static void UpdateInDuel(T PhotonPlayerData::*field, std::type_identity_t<T> value) {
    PhotonPlayerData* player = InDuel();
    if (!player) return;
    player->*field = value;
    UpdatePlayerData();
  }

 private:
  static PhotonPlayerData* InDuel(); // our record; null outside duels
};
