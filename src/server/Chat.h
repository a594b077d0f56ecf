#pragma once

#include "server/Feeds.h"

// Messages to a channel or to one player, and who is there; see scripts/chat.lua. Only players with an account take
// part.
class Chat {
 public:
  Chat(Redis& redis, Feeds& feeds) : m_Redis(redis), m_Feeds(feeds) {}

  Task<Data> Enter(Player& player, const Data& after); // his own letters, from a moment on or only new ones
  Task<Data> Leave(Player& player);
  Task<Data> Subscribe(Player& player, const Data& wish); // [channel, entries of its past, or the moment to go on from]
  Task<Data> Publish(Player& player, const Data& message, int64_t number);
  Task<Data> SendPrivate(Player& player, const Data& message, int64_t number);
  Task<Data> SetStatus(Player& player, const Data& status);
  Task<Data> WatchFriends(Player& player, const Data& ids);

  Task<> Lose(std::shared_ptr<Player> player); // his line broke
  Task<> Beat(std::vector<std::shared_ptr<Player>> players);

 private:
  Task<Data> Post(const char* step, const Player& player, int64_t number, std::string place, std::string payload);
  void Hear(Player& player, const std::string& feed, const Data& after, int past);

  Redis& m_Redis;
  Feeds& m_Feeds;
};
