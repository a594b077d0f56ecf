#pragma once

// The players' published records.
class PhotonPlayerExtension {
 public:
  static void UpdatePlayerData(); // our own, to all members of the room
};
