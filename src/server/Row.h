#pragma once

#include "online/UserProfile.h"
#include "server/Player.h"

// A ranking's row as it may stand there: it is of the player who sends it, whatever it claims.
template <class Record>
Record OwnRow(const Data& data, const Identity& who) {
  Record row;
  if (!FromData(data, row)) throw Refusal("no row");
  row.id = who.id;
  row.up.pName = who.name;
  return row;
}
