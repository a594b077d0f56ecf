#pragma once

#include "server/Player.h"

// The requests that a game makes now and then: its record's copy, the leaderboards, friend requests.
class Backend {
 public:
  explicit Backend(Redis& redis) : m_Redis(redis) {}

  // Both packed. Whoever asks for what isn't his gets a status that isn't 0.
  Task<std::string> Answer(Identity who, std::string request);

 private:
  Task<Data> Save(const Identity& who, const Data& request);
  Task<Data> Load(const Identity& who, const Data& request);
  Task<Data> Push(const Identity& who, const Data& request, int board);
  Task<Data> Read(const Identity& who, const Data& request, int board);
  Task<Data> SendRequest(const Identity& who, const Data& request);
  Task<Data> FetchRequests(const Identity& who, const Data& request, bool isSent);
  Task<Data> DeleteRequest(const Identity& who, const Data& request);

  Redis& m_Redis;
};
