#pragma once

#include <boost/asio.hpp>
#include <deque>

#include "engine/Data.h"

namespace asio = boost::asio;

// A coroutine of the server. It starts when it is awaited.
template <class T = void>
using Task = asio::awaitable<T>;

// Goes through a hash as Redis gives it: names and values by turns.
template <class Call>
void ForPairs(const Data& hash, Call call) {
  for (size_t i = 0; i + 1 < hash.Count(); i += 2) call(hash[i].Text(), hash[i + 1].Text());
}

// The two connections to Redis: one for commands, of which many are on the way at once, and one on which it tells what
// was published. Both come back by themselves; commands wait for that a while, then they throw.
class Redis {
 public:
  // "host:port", or the path of a socket.
  Redis(asio::io_context& context, const std::string& address);
  ~Redis();

  asio::io_context& Executor() { return m_Context; }
  Task<Data> Send(std::vector<std::string> command); // throws what Redis refuses
  template <class... Words>
  Task<Data> Do(const Words&... words) {
    return Send(std::vector<std::string>{std::string(words)...});
  }
  // A step that Redis takes whole, whoever else is at it: "rooms.join" is a function of scripts/rooms.lua. A longer
  // list than kMostWords is read from ARGV there.
  static constexpr size_t kMostWords = 1000;
  Task<Data> Run(std::string step, std::vector<std::string> arguments);
  template <class... Words>
  Task<Data> Run(std::string step, const Words&... words) {
    return Run(std::move(step), std::vector<std::string>{std::string(words)...});
  }
  Task<> CheckScripts(); // throws the first mistake

  std::function<void(const std::string& channel, std::string_view message)> onMessage;
  std::function<void()> onReturn;        // of the second connection: messages may have been missed
  Task<> Subscribe(std::string channel); // until what is published from now on arrives
  void Unsubscribe(const std::string& channel);

 private:
  class Line;
  asio::io_context& m_Context;
  std::unique_ptr<Line> m_Commands, m_Messages;
};
