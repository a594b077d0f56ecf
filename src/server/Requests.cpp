/*
 * Passes a player's request by its name to the service that answers it, and runs the periodic and
 * disconnect work of the same services. Answer awaits one call and returns its Data; what that
 * call throws goes on to the caller. Lose and Beat instead wrap each step in Attempt, so a failing
 * step is logged and the next still runs.
 */
#include "server/Requests.h"

#include "engine/Log.h"
#include "server/Chat.h"
#include "server/Database.h"
#include "server/Rooms.h"

struct Requests::Services {
  explicit Services(Redis& redis) : feeds(redis), rooms(redis, feeds), chat(redis, feeds), database(redis) {}

  // Stands first because members are built in this order and rooms keeps a reference to it; being
  // destroyed last, it also outlives rooms.
  Feeds feeds;
  Rooms rooms;
  Chat chat;
  Database database;
};

namespace {

// Each step fails for itself. When Redis is away it learns what it has missed when the player is due.
Task<> Attempt(Task<> step) {
  try {
    // A Task does nothing until awaited, so what the step throws while it runs arises inside this
    // try, not where the caller made the Task.
    co_await std::move(step);
  } catch (const std::exception& error) {
    Log::Warn(error.what());
  }
}

}

Requests::Requests(Redis& redis) : m_Services(std::make_unique<Services>(redis)) {}
// Defined here, where Services is complete: the unique_ptr could not delete it from the header.
Requests::~Requests() = default;

Task<Data> Requests::Answer(Player& player, int64_t number, std::string name, const Data& value) {
  auto& [feeds, rooms, chat, database] = *m_Services;
  if (name == "say") co_return co_await rooms.Say(player, value, number);
  if (name == "publish") co_return co_await rooms.Publish(player, value);
  if (name == "add") co_return co_await rooms.Add(player, value);
  if (name == "create") co_return co_await rooms.Create(player, value);
  if (name == "join") co_return co_await rooms.Join(player, value);
  if (name == "random") co_return co_await rooms.JoinRandom(player, value);
  if (name == "return") co_return co_await rooms.Return(player, value);
  if (name == "leave") co_return co_await rooms.Leave(player, value);
  if (name == "remove") co_return co_await rooms.Remove(player, value);
  if (name == "open") co_return co_await rooms.Open(player, value);
  if (name == "lobby") co_return co_await rooms.JoinLobby(player, value);
  if (name == "chat") co_return co_await chat.Enter(player, value);
  if (name == "quiet") co_return co_await chat.Leave(player);
  if (name == "subscribe") co_return co_await chat.Subscribe(player, value);
  if (name == "post") co_return co_await chat.Publish(player, value, number);
  if (name == "letter") co_return co_await chat.SendPrivate(player, value, number);
  if (name == "status") co_return co_await chat.SetStatus(player, value);
  if (name == "friends") co_return co_await chat.WatchFriends(player, value);
  if (name == "read") co_return co_await database.Read(player, value);
  if (name == "write") co_return co_await database.Write(player, value);
  if (name == "take") co_return co_await database.Take(player, value);
  if (name == "config") co_return co_await database.Config(player);
  // A name that matches nothing above is refused like any other bad request.
  throw Refusal("no such request");
}

Task<> Requests::Lose(std::shared_ptr<Player> player) {
  co_await Attempt(m_Services->rooms.Lose(player));
  co_await Attempt(m_Services->chat.Lose(player));
}

// The steps run one after another, so TellSums starts after the rooms' beat has ended or failed.
Task<> Requests::Beat(std::vector<std::shared_ptr<Player>> players) {
  co_await Attempt(m_Services->rooms.Beat(players));
  co_await Attempt(m_Services->rooms.TellSums());
  co_await Attempt(m_Services->rooms.TellLobbies(players));
  co_await Attempt(m_Services->chat.Beat(players));
}
