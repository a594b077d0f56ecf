#pragma once

#include <set>
#include <stdexcept>

#include "server/Redis.h"

// Bytes that go to many players are made once.
using Frame = std::shared_ptr<const std::string>;

// In one message. Unfolded they take far more room than packed.
constexpr size_t kMostValues = 20'000;

// Who somebody is, as his login has shown.
struct Identity {
  std::string id; // which others see: of his account, or a hash of his device
  std::string device;
  std::string name; // of the account
  std::string home; // where he calls from
  bool isOperator = false;
  bool HasAccount() const { return !name.empty(); }
};

// What a player may not have. The reason goes back to the game, and the line stays open.
class Refusal : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// A player whose game is connected to this server.
class Player : public std::enable_shared_from_this<Player> {
 public:
  explicit Player(Identity identity) : who(std::move(identity)) {}
  virtual ~Player() = default;
  virtual void Tell(Frame frame) = 0;
  virtual void Drop() = 0; // breaks the line

  bool Hears(const std::string& feed) const { return feed == roomFeed || channels.contains(feed); }

  const Identity who;
  std::string room, lobby;        // empty outside
  std::string roomFeed;           // on which he hears of his room
  int64_t number = 0;             // in his room
  std::set<std::string> channels; // of the chat that he hears, as feeds
  std::optional<Task<>> next;     // runs once the answer to his request is on its way
};
