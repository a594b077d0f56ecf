#pragma once

#include <set>

#include "server/Player.h"

// When an entry was posted: by its order in Redis.
using Moment = int64_t;

// What is told to many: a room's events, a chat channel, a player's own letters. Redis keeps the latest entries of each
// feed, so that a player who was away for a moment gets what he has missed, and all get them in one order.
class Feeds {
 public:
  explicit Feeds(Redis& redis);

  // A player gets what was posted after the moment, then all that comes. Nothing when he has gone meanwhile, or doesn't
  // want to hear it any more.
  Task<> Follow(std::string feed, Moment after, std::weak_ptr<Player> player);
  Task<> FollowLatest(std::string feed, int entries, std::weak_ptr<Player> player); // and what comes after them
  void Unfollow(const std::string& feed, const Player& player);

  static Moment MomentOf(std::string_view id);
  static Moment Now();

 private:
  struct Follower {
    std::weak_ptr<Player> player;
    Moment last;
    bool isCatchingUp;
  };
  struct Feed {
    Moment last = 0;
    std::map<const Player*, Follower> followers;
  };

  void Take(const std::string& feed, std::string_view message);
  void Leave(const std::string& feed);
  Task<> CatchUp(std::string feed, const Player* player);
  Task<> Return(std::string feed);

  Redis& m_Redis;
  std::map<std::string, Feed, std::less<>> m_Feeds;
};
