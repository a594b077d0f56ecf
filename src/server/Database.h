#pragma once

#include "server/Player.h"

// The tree of values that all games share, below "UserData". A table in the source says who may read and write what.
class Database {
 public:
  explicit Database(Redis& redis) : m_Redis(redis) {}

  Task<Data> Read(Player& player, const Data& wish);    // [path, how many of the last children]
  Task<Data> Write(Player& player, const Data& change); // [path, value]; no value deletes
  // Reads and deletes in one step, so that one player gets what is there. He gets it again when he asks again: the
  // first answer may have been lost.
  Task<Data> Take(Player& player, const Data& path);
  Task<Data> Config(Player& player); // the values that the game's makers change at a distance

 private:
  Redis& m_Redis;
};
