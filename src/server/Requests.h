#pragma once

#include "server/Player.h"

// What the games of players who are online may ask for; the source lists it. Gate.cpp compiles for a minute, so it
// knows nothing of the single requests.
class Requests {
 public:
  explicit Requests(Redis& redis);
  ~Requests();

  Task<Data> Answer(Player& player, int64_t number, std::string name, const Data& value);
  Task<> Lose(std::shared_ptr<Player> player);               // his line broke
  Task<> Beat(std::vector<std::shared_ptr<Player>> players); // every second: these are still there

 private:
  struct Services;
  std::unique_ptr<Services> m_Services;
};
