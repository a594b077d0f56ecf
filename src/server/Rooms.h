#pragma once

#include "server/Feeds.h"

// Rooms of a few players: who is in them, what they publish, what they say to each other. Everything is in Redis; see
// scripts/rooms.lua.
class Rooms {
 public:
  Rooms(Redis& redis, Feeds& feeds) : m_Redis(redis), m_Feeds(feeds) {}

  // What a game may ask for, by name; see Gate.
  Task<Data> Create(Player& player, const Data& options);
  Task<Data> Join(Player& player, const Data& wish);
  Task<Data> JoinRandom(Player& player, const Data& wish);
  Task<Data> Return(Player& player, const Data& place); // after a broken line
  Task<Data> Leave(Player& player, const Data& keepsPlace);
  Task<Data> Remove(Player& player, const Data& member);
  Task<Data> Open(Player& player, const Data& isOpen);
  Task<Data> Say(Player& player, const Data& message, int64_t number);
  Task<Data> Publish(Player& player, const Data& change);
  Task<Data> Add(Player& player, const Data& sum);         // [name, amount], to a number that the room's options share
  Task<Data> JoinLobby(Player& player, const Data& lobby); // of crowds: the small ones are found by searches

  Task<> Lose(std::shared_ptr<Player> player);                      // his line broke
  Task<> Beat(std::vector<std::shared_ptr<Player>> players);        // every few seconds: these are still there
  Task<> TellLobbies(std::vector<std::shared_ptr<Player>> players); // which rooms there are
  Task<> TellSums();                                                // what was added to the rooms' numbers

 private:
  Task<Data> Enter(Player& player, const std::string& room, const char* step, std::vector<std::string> arguments);
  Task<Data> Do(Player& player, const char* step, std::vector<std::string> words);
  void Forget(Player& player);

  Redis& m_Redis;
  Feeds& m_Feeds;
};
