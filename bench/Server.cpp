// How fast one server carries messages between players, four to a room, of whom each says something ten times a second;
// and whether a search for an opponent stays as quick as the first one.

#include <utility>

#include <boost/asio.hpp>
#include <boost/beast.hpp>
#include <thread>

#include "../tests/online/OnlineSide.h"
#include "Figure.h"
#include "engine/Crypto.h"
#include "engine/Pack.h"

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::use_awaitable;

// A speaker hears himself too, so each player expects 4 * 50 = 200 messages.
constexpr int kInRoom = 4, kMessages = 50;
constexpr auto kPause = std::chrono::milliseconds(100);

struct Result {
  std::vector<double> milliseconds; // from the sending to each of the four
  int lost = 0;                     // or out of order
  void Add(const Result& other) {
    milliseconds.insert(milliseconds.end(), other.milliseconds.begin(), other.milliseconds.end());
    lost += other.lost;
  }
  // Sorts in place, then picks by rank: of 200 values a share of 0.99 takes index int(199 * 0.99)
  // = 197. With nothing heard it gives 1e9, which misses any limit here.
  double Slowest(double share) { // of all but the share of the slowest
    std::ranges::sort(milliseconds);
    return milliseconds.empty() ? 1e9 : milliseconds[size_t(double(milliseconds.size() - 1) * share)];
  }
};

// A player's line, without a game. Each lives somewhere else, as players do.
class Caller {
 public:
  Caller(asio::io_context& context, int port, int index) : m_Socket(context), m_Port(port), m_Index(index) {}

  // Logs in over plain HTTP and then turns the same connection into a websocket, with the token
  // from the answer in the handshake's header.
  asio::awaitable<void> Connect() {
    const asio::ip::address_v4 loopback = asio::ip::address_v4::loopback();
    auto& bottom = beast::get_lowest_layer(m_Socket);
    bottom.socket().open(asio::ip::tcp::v4());
    // Each index gets its own loopback address and port 0 lets the system choose a port; index 300
    // becomes 127.0.1.45. The socket has to be open before the bind and bound before it connects.
    bottom.socket().bind({asio::ip::address_v4(loopback.to_uint() + uint32_t(m_Index)), 0});
    co_await bottom.async_connect(asio::ip::tcp::endpoint(loopback, uint16_t(m_Port)), use_awaitable);
    // Otherwise the system may hold small messages back to join them, and that delay would count
    // as the server's.
    bottom.socket().set_option(asio::ip::tcp::no_delay(true));
    http::request<http::string_body> login(http::verb::post, "/login", 11);
    login.set(http::field::host, "localhost");
    login.body() = Pack(Data::Table{{"device", Hex(SecureRandom(16))}, {"secret", std::string(40, 's')}});
    login.prepare_payload();
    co_await http::async_write(bottom, login, use_awaitable);
    beast::flat_buffer buffer;
    http::response<http::string_body> answer;
    co_await http::async_read(bottom, buffer, answer, use_awaitable);
    Data who;
    Unpack(answer.body(), who);
    // The decorator refers to a local of this coroutine, so it has to run before Connect ends, as
    // it does in the handshake.
    m_Socket.set_option(beast::websocket::stream_base::decorator([&who](beast::websocket::request_type& request) {
      request.set(http::field::authorization, "Bearer " + who["token"].Text());
    }));
    co_await m_Socket.async_handshake("localhost", "/play", use_awaitable);
    m_Socket.binary(true);
  }

  // Only one question may be under way at a time, since the next one overwrites the buffer that is
  // being sent.
  asio::awaitable<void> Ask(const char* name, Data value) {
    const Data question = Data::List{++m_Number, name, std::move(value)};
    m_Out = Pack(question);
    co_await m_Socket.async_write(asio::buffer(m_Out), use_awaitable);
  }

  // One frame can carry several packed values back to back, so it is taken apart until nothing is
  // left or a value doesn't unpack.
  asio::awaitable<std::vector<Data>> Read() {
    beast::flat_buffer buffer;
    co_await m_Socket.async_read(buffer, use_awaitable);
    std::string_view left(static_cast<const char*>(buffer.data().data()), buffer.size());
    std::vector<Data> messages;
    while (!left.empty() && UnpackNext(left, messages.emplace_back())) {}
    co_return messages;
  }

  // Reads until the answer with the number of its own question comes, and drops everything else
  // that arrives meanwhile. It has no time limit.
  asio::awaitable<bool> IsDone(const char* name, Data value) {
    co_await Ask(name, std::move(value));
    for (;;) {
      const std::vector<Data> messages = co_await Read();
      for (const Data& message : messages)
        if (message[0].Whole() == m_Number) co_return message[1].Flag();
    }
  }

 protected:
  beast::websocket::stream<beast::tcp_stream> m_Socket;
  int m_Port, m_Index;

 private:
  // The first question gets 2^32 + 1, so no answer carries the 0 by which Hear knows an event.
  int64_t m_Number = int64_t{1} << 32;
  // A member, because the bytes must stay in place until the write is done.
  std::string m_Out;
};

class Talker : public Caller {
 public:
  Talker(asio::io_context& context, int port, int index, Result& result)
      : Caller(context, port, index), m_Result(result) {}

  asio::awaitable<void> Run() {
    co_await Connect();
    co_await Enter();
    // Starts only after Enter, whose questions read and write by themselves. From here on Run
    // alone reads and Talk alone writes, so no two reads or writes overlap on the socket.
    asio::co_spawn(m_Socket.get_executor(), Talk(), asio::detached);
    // If a message is lost, this never reaches 200 and waits until the time of the context runs
    // out.
    for (int heard = 0; heard < kInRoom * kMessages;) {
      const std::vector<Data> messages = co_await Read();
      for (const Data& message : messages) heard += Hear(message);
    }
  }

  // Counts what is absent at the end: a sender last heard at 48 leaves 2, and a talker who never
  // got in leaves all 200. Gaps in between are counted by Hear.
  int Missing() const {
    int missing = kInRoom * kMessages;
    for (const auto& [sender, last] : m_Last) missing -= last;
    return missing;
  }

 private:
  // The first of four makes the room; the others try until it is there.
  asio::awaitable<void> Enter() {
    const std::string room = "bench-" + std::to_string(m_Index / kInRoom);
    const Data options =
        Data::Table{{"name", room}, {"lobby", "bench"}, {"max", kInRoom}, {"properties", Data::Table{}}};
    const bool isFirst = m_Index % kInRoom == 0;
    const Data wish = isFirst ? options : Data::Table{{"name", room}};
    while (!co_await IsDone(isFirst ? "create" : "join", wish)) {
      asio::steady_timer pause(m_Socket.get_executor(), kPause);
      co_await pause.async_wait(use_awaitable);
    }
  }

  asio::awaitable<void> Talk() {
    asio::steady_timer timer(m_Socket.get_executor(), std::chrono::seconds(3)); // until all have come
    // Spreads the starts over one pause, so that the players don't all speak at the same moment:
    // index 13 begins 102947 % 100000 = 2947 microseconds late.
    timer.expires_after(std::chrono::seconds(3) + std::chrono::microseconds(m_Index * 7919 % 100'000));
    for (int i = 1; i <= kMessages; ++i) {
      co_await timer.async_wait(use_awaitable);
      // Counts from the last due time and not from now, so a slow write doesn't shift the beat.
      timer.expires_at(timer.expiry() + kPause);
      Data message = Data::List{true, 1, Data::List{i, Now(Count::TIME)}};
      co_await Ask("say", std::move(message));
    }
  }

  bool Hear(const Data& message) {
    const Data& event = message[2];
    if (message[0].Whole() != 0 || event[0].Text() != "message") return false;
    int& last = m_Last[event[1].Int()];
    // A new sender starts at 0, so 1 is expected first. After a gap the count goes on from the
    // number that came: 1, 2, 5 adds one, not two.
    if (event[6][0].Int() != last + 1) ++m_Result.lost;
    last = event[6][0].Int();
    m_Result.milliseconds.push_back(Now(Count::TIME) - event[6][1].Decimal());
    return true;
  }

  std::map<int, int> m_Last; // heard from each
  Result& m_Result;
};

int PortOfServer(const std::string& address) { return std::atoi(address.substr(address.rfind(':') + 1).c_str()); }

Result MeasureServer(int players) {
  constexpr int kThreads = 3;
  OnlineSide side;
  const int port = PortOfServer(side.StartServer());
  std::array<Result, kThreads> results;
  std::vector<std::thread> threads;
  // Each thread has a context and a Result of its own, so nothing needs a lock; they are added up
  // after the join. A room's four players are spread over the threads.
  for (int number = 0; number < kThreads; ++number)
    threads.emplace_back([&, number] {
      asio::io_context context(1);
      std::vector<std::unique_ptr<Talker>> talkers;
      for (int i = number; i < players; i += kThreads) {
        talkers.push_back(std::make_unique<Talker>(context, port, i, results[size_t(number)]));
        asio::co_spawn(context, talkers.back()->Run(), asio::detached);
      }
      // At most 3 + 5 + 12 = 20 seconds: the wait for all to come, the talk, and a reserve. It
      // returns sooner when every talker is done.
      context.run_for(std::chrono::seconds(3 + kMessages / 10 + 12));
      for (const auto& talker : talkers) results[size_t(number)].lost += talker->Missing();
    });
  for (std::thread& thread : threads) thread.join();
  Result all;
  for (const Result& result : results) all.Add(result);
  return all;
}

Result& Usual() {
  static Result result = MeasureServer(400);
  return result;
}

FIGURE(server_relay_ms, 25) { return Usual().Slowest(0.99); }
FIGURE(server_lost, 0) { return Usual().lost; }

FIGURE_AT_LEAST(server_players, 1000) {
  int carried = 0;
  // Each size gets a new server. The first one that fails ends the search, and the last that
  // passed is the result, or 0 if 1000 players are already too many.
  for (int players = 1000; players <= 4000; players += 500) {
    Result result = MeasureServer(players);
    if (result.lost > 0 || result.Slowest(0.99) > 100) break;
    carried = players;
  }
  return carried;
}

// Looks for a duel of his strength, whom nobody waits for: the quickest of some searches, in milliseconds.
asio::awaitable<double> SearchForDuel(Caller& caller) {
  double quickest = 1e9;
  for (int i = 0; i < 100; ++i) {
    const double start = Now(Count::TIME);
    const Data wish = Data::Table{{"lobby", "duels"}, {"max", 2}, {"properties", Data::Table{{"CombatPower", "4000"}}}};
    co_await caller.IsDone("random", wish);
    quickest = std::min(quickest, Now(Count::TIME) - start);
  }
  co_return quickest;
}

// Opens a room for others, since he has found none, and gives up.
asio::awaitable<void> GiveUpSearches(Caller& caller, int times) {
  // Far from the 4000 that SearchForDuel asks for.
  const Data properties = Data::Table{{"CombatPower", "10000"}};
  for (int i = 0; i < times; ++i) {
    const Data room = Data::Table{
        {"name", Hex(SecureRandom(8))}, {"lobby", "duels"}, {"max", 2}, {"keep", -1}, {"listed", 1}, {"shared", true},
        {"properties", properties}};
    co_await caller.IsDone("create", room);
    co_await caller.IsDone("leave", true);
  }
}

// What a search costs after 20,000 that were given up, beside the first one.
FIGURE(server_search_ratio, 2) {
  constexpr int kCallers = 200, kTimes = 100;
  OnlineSide side;
  const int port = PortOfServer(side.StartServer());
  asio::io_context context(1);
  double first = 0, last = 1e9;
  const auto compare = [&]() -> asio::awaitable<void> {
    Caller caller(context, port, 0);
    co_await caller.Connect();
    first = co_await SearchForDuel(caller);
    for (int i = 1; i <= kCallers; ++i) {
      Caller other(context, port, i);
      co_await other.Connect();
      co_await GiveUpSearches(other, kTimes);
    }
    last = co_await SearchForDuel(caller);
  };
  asio::co_spawn(context, compare, asio::detached);
  context.run();
  // If the coroutine breaks off before the last search, last is still 1e9 and the ratio misses its
  // limit.
  return last / first;
}

}
