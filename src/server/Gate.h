#pragma once

#include <boost/asio/ssl.hpp>

#include "server/Accounts.h"
#include "server/Backend.h"
#include "server/Requests.h"

// Where the games come in: single requests over HTTP, and for each player who is online a WebSocket.
//   POST /login              who somebody is; the answer has a token, which goes along with all else
//   POST /api1/ozk/pack      one of Backend's requests
//   GET /play                the WebSocket. Each frame holds packed lists, one behind the other
// On the WebSocket [number, name, value] asks, and [number, true, value] or [number, false, reason] answers; Requests
// lists the names. [0, moment, event] tells what the others do; see Feeds for the moment.
// A client that sends too much is dropped, and the others don't notice.
class Gate {
 public:
  struct Options {
    std::string address = "127.0.0.1", certificate, key;
    uint16_t port = 7350;
  };

  Gate(asio::io_context& context, const std::string& redis) : m_Context(context), m_Redis(context, redis) {}
  uint16_t Open(const Options& options);              // gives the port; 0 asks for a free one
  Task<> Prepare() { return m_Redis.CheckScripts(); } // throws when Redis is away, or a script has a mistake
  Accounts& GetAccounts() { return m_Accounts; }

 private:
  template <class Stream>
  friend class Line;

  Task<> Listen(asio::ip::tcp::acceptor acceptor);
  Task<> Beat();
  Task<> Renew();
  template <class Stream>
  Task<> Serve(Stream stream);
  Task<> Begin(std::shared_ptr<Player> player);
  Task<> End(std::shared_ptr<Player> player);

  asio::io_context& m_Context;
  Redis m_Redis;
  Accounts m_Accounts{m_Redis};
  Backend m_Backend{m_Redis};
  Requests m_Requests{m_Redis};
  std::unique_ptr<asio::ssl::context> m_Safe; // with a certificate
  std::set<std::shared_ptr<Player>> m_Players;
};
