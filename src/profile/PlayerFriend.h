#pragma once

#include <string>

#include "engine/Fields.h"

// A friend in the saved profile.
struct PlayerFriend {
  std::string fbid, playerName, ccode;
  int msgCount = 0; // private messages in both directions; the friend list is sorted by it
  std::string lastMessage;
  RECORD(fbid, playerName, ccode, msgCount, lastMessage)

  void IncreaseMessageCount() { ++msgCount; }
};
