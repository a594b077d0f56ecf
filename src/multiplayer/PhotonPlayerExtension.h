#pragma once

#include <type_traits>

#include "multiplayer/PhotonPlayerData.h"

// The players' published records.
class PhotonPlayerExtension {
 public:
  static void UpdatePlayerData(); // our own, to all members of the room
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
