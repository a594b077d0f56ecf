#include "server/Gate.h"

#include <boost/beast.hpp>
#include <boost/beast/ssl.hpp>

#include "engine/Log.h"
#include "engine/Pack.h"

namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using asio::use_awaitable;
using std::chrono::seconds;

namespace {

constexpr size_t kLongestLogin = 4 << 10, kLongestRequest = 2 << 20, kLongestFrame = 256 << 10, kMostUnread = 4 << 20;
constexpr const char* kTokenStart = "Bearer ";
constexpr auto kPause = std::chrono::milliseconds(100);

// What a client may send: so much at once, and so much a second in the long run.
class Allowance {
 public:
  Allowance(double most, double inSecond) : m_Most(most), m_InSecond(inSecond) {}
  bool Takes(double amount) {
    const auto now = std::chrono::steady_clock::now();
    const double passed = std::chrono::duration<double>(now - std::exchange(m_Last, now)).count();
    m_Left = std::min(m_Left + m_InSecond * passed, m_Most) - amount;
    return m_Left >= 0;
  }

 private:
  const double m_Most, m_InSecond;
  double m_Left = m_Most;
  std::chrono::steady_clock::time_point m_Last = std::chrono::steady_clock::now();
};

std::string TokenOf(const http::request<http::string_body>& request) {
  const auto found = request[http::field::authorization];
  return found.starts_with(kTokenStart) ? std::string(found.substr(std::strlen(kTokenStart))) : "";
}

// Where somebody calls from. A household has one of the older addresses, and a whole range of the newer ones. Much is
// counted by it, so what stands before several servers has to leave the callers their own addresses.
std::string HomeOf(const asio::ip::tcp::socket& socket) {
  boost::system::error_code gone;
  const asio::ip::address address = socket.remote_endpoint(gone).address();
  if (!address.is_v6() || address.to_v6().is_v4_mapped()) return address.to_string();
  return asio::ip::make_network_v6(address.to_v6(), 64).canonical().to_string();
}

}

// One player's WebSocket.
template <class Stream>
class Line : public Player {
 public:
  Line(Gate& gate, Identity identity, Stream stream)
      : Player(std::move(identity)), m_Gate(gate), m_Socket(std::move(stream)), m_News(m_Socket.get_executor()) {
    m_News.expires_at(asio::steady_timer::time_point::max());
  }

  // What piles up while a frame is being written goes into the next one.
  void Tell(Frame frame) override {
    m_Unread += frame->size();
    m_Out.push_back(std::move(frame));
    if (m_Unread > kMostUnread) return Drop();
    if (m_Writing.empty()) Write();
  }

  void Drop() override { beast::get_lowest_layer(m_Socket).close(); }

  Task<> Run(http::request<http::string_body> request) {
    m_Socket.set_option(websocket::stream_base::timeout{seconds(10), seconds(8), true});
    m_Socket.read_message_max(kLongestFrame);
    m_Socket.binary(true);
    co_await m_Socket.async_accept(request, use_awaitable);
    // Not before: the handshake writes to the socket itself, and two writes must never meet there. From here on anybody
    // may tell the player something.
    co_await m_Gate.Begin(shared_from_this());
    asio::co_spawn(m_Socket.get_executor(), Read(), [this, self = shared_from_this()](std::exception_ptr end) {
      m_End = std::move(end);
      m_News.cancel();
    });
    for (;;) {
      for (; !m_Heard.empty(); m_Heard.pop_front()) co_await AnswerAll(m_Heard.front());
      if (m_End) std::rethrow_exception(m_End);
      boost::system::error_code cancelled; // when there are news
      co_await m_News.async_wait(asio::redirect_error(use_awaitable, cancelled));
    }
  }

 private:
  // Also while an answer waits for Redis: a line on which nobody listens is taken for dead. Frames stay packed until it
  // is their turn, since unfolded they may take forty times the room.
  Task<> Read() {
    constexpr double kOfFrame = 100; // an empty one is work, too
    Allowance bytes(1e6, 128e3);
    for (beast::flat_buffer buffer;; buffer.clear()) {
      co_await m_Socket.async_read(buffer, use_awaitable);
      if (!bytes.Takes(kOfFrame + double(buffer.size()))) throw Refusal("floods");
      m_Heard.push_back(beast::buffers_to_string(buffer.data()));
      m_News.cancel();
    }
  }

  Task<> AnswerAll(std::string_view frame) {
    while (!frame.empty()) {
      Data request;
      if (!UnpackNext(frame, request, kMostValues) || !request[0].IsNumber()) throw Refusal("sends garbage");
      if (!m_Requests.Takes(1)) throw Refusal("floods");
      co_await Answer(std::move(request));
    }
  }

  Task<> Answer(Data request) {
    Data answer;
    bool isDone = false;
    try {
      answer = co_await m_Gate.m_Requests.Answer(*this, request[0].Whole(), request[1].Text(), request[2]);
      isDone = true;
    } catch (const boost::system::system_error&) {
      throw;
    } catch (const Refusal& refusal) {
      answer = refusal.what();
    } catch (const std::runtime_error& error) {
      Log::Warn(error.what());
      answer = "out of order";
    }
    const Data reply = Data::List{request[0], isDone, std::move(answer)};
    Tell(std::make_shared<const std::string>(Pack(reply)));
    if (auto following = std::exchange(next, std::nullopt)) co_await std::move(*following);
  }

  void Write() {
    m_Writing = std::exchange(m_Out, {});
    std::vector<asio::const_buffer> buffers;
    for (const Frame& frame : m_Writing) buffers.push_back(asio::buffer(*frame));
    m_Socket.async_write(buffers,
                         [this, self = shared_from_this()](const boost::system::error_code& error, size_t size) {
                           m_Writing.clear();
                           m_Unread -= std::min(m_Unread, size);
                           if (!error && !m_Out.empty()) Write();
                         });
  }

  Gate& m_Gate;
  websocket::stream<Stream> m_Socket;
  asio::steady_timer m_News;
  std::deque<std::string> m_Heard; // frames that wait for their answers
  Allowance m_Requests{400, 100};
  std::exception_ptr m_End; // of the reading
  std::vector<Frame> m_Out, m_Writing;
  size_t m_Unread = 0;
};

uint16_t Gate::Open(const Options& options) {
  const asio::ip::tcp::endpoint endpoint(asio::ip::make_address(options.address), options.port);
  if (!options.certificate.empty()) {
    m_Safe = std::make_unique<asio::ssl::context>(asio::ssl::context::tls_server);
    m_Safe->use_certificate_chain_file(options.certificate);
    m_Safe->use_private_key_file(options.key, asio::ssl::context::pem);
  } else if (!endpoint.address().is_loopback()) {
    throw std::runtime_error(
        "Players on other machines need --certificate and --key: their tokens would be read on the way");
  }
  asio::ip::tcp::acceptor acceptor(m_Context, endpoint);
  const uint16_t port = acceptor.local_endpoint().port();
  asio::co_spawn(m_Context, Listen(std::move(acceptor)), asio::detached);
  asio::co_spawn(m_Context, Beat(), asio::detached);
  asio::co_spawn(m_Context, Renew(), asio::detached);
  return port;
}

Task<> Gate::Listen(asio::ip::tcp::acceptor acceptor) {
  for (asio::steady_timer pause(m_Context);;) {
    boost::system::error_code error;
    auto socket = co_await acceptor.async_accept(asio::redirect_error(use_awaitable, error));
    if (error) { // there are too many lines, or this one broke at once: the next one may come in again
      Log::Warn("Somebody couldn't come in: " + error.message());
      pause.expires_after(kPause);
      co_await pause.async_wait(use_awaitable);
      continue;
    }
    socket.set_option(asio::ip::tcp::no_delay(true), error);
    beast::tcp_stream stream(std::move(socket));
    if (m_Safe)
      asio::co_spawn(m_Context, Serve(beast::ssl_stream<beast::tcp_stream>(std::move(stream), *m_Safe)),
                     asio::detached);
    else
      asio::co_spawn(m_Context, Serve(std::move(stream)), asio::detached);
  }
}

template <class Stream>
Task<> Gate::Serve(Stream stream) {
  beast::get_lowest_layer(stream).expires_after(seconds(10));
  if constexpr (!std::is_same_v<Stream, beast::tcp_stream>)
    co_await stream.async_handshake(asio::ssl::stream_base::server, use_awaitable);
  const std::string home = HomeOf(beast::get_lowest_layer(stream).socket());
  Allowance requests(400, 100), bytes(6e6, 128e3);
  for (beast::flat_buffer buffer;;) {
    beast::get_lowest_layer(stream).expires_after(seconds(30));
    http::request_parser<http::string_body> parser;
    parser.body_limit(kLongestRequest);
    co_await http::async_read_header(stream, buffer, parser, use_awaitable);
    http::response<http::string_body> response(http::status::ok, parser.get().version());
    response.keep_alive(false); // as long as the request isn't read to its end
    try {
      const auto who = co_await m_Accounts.Who(TokenOf(parser.get()), home);
      if (!who && (parser.chunked() || parser.content_length().value_or(0) > kLongestLogin))
        throw Refusal("too long a login");
      co_await http::async_read(stream, buffer, parser, use_awaitable);
      http::request<http::string_body> request = parser.release();
      if (!requests.Takes(1) || !bytes.Takes(double(request.body().size()))) co_return;
      response.keep_alive(request.keep_alive());

      Data login;
      if (request.method() == http::verb::post && request.target() == "/login" &&
          Unpack(request.body(), login, kMostValues)) {
        response.body() = Pack(co_await m_Accounts.Login(std::move(login), home));
      } else if (!who) {
        response.result(http::status::unauthorized);
      } else if (websocket::is_upgrade(request) && request.target() == "/play") {
        beast::get_lowest_layer(stream).expires_never();
        const auto line = std::make_shared<Line<Stream>>(*this, *who, std::move(stream));
        try {
          co_await line->Run(std::move(request));
        } catch (const Refusal& refusal) {
          Log::Warn("A player is dropped, who " + std::string(refusal.what()));
        } catch (const std::exception&) {} // he has left
        line->Drop();                      // it may still be read
        asio::co_spawn(m_Context, End(line), asio::detached);
        co_return;
      } else if (request.method() == http::verb::post && request.target() == "/api1/ozk/pack") {
        response.body() = co_await m_Backend.Answer(*who, std::move(request.body()));
      } else {
        response.result(http::status::not_found);
      }
    } catch (const boost::system::system_error&) {
      throw; // he has gone
    } catch (const Refusal& refusal) {
      response.result(http::status::forbidden);
      response.body() = refusal.what();
    } catch (const std::exception& error) {
      Log::Warn(error.what());
      response.result(http::status::service_unavailable);
    }
    response.prepare_payload();
    co_await http::async_write(stream, response, use_awaitable);
    if (!response.keep_alive()) co_return;
  }
}

// A device has one line. When a phone changes its network, the old one may hang for a while: it ends before the new one
// says anything, so that its end isn't taken for the player's.
Task<> Gate::Begin(std::shared_ptr<Player> player) {
  std::vector<std::shared_ptr<Player>> old;
  for (const auto& other : m_Players)
    if (other->who.device == player->who.device) old.push_back(other);
  m_Players.insert(std::move(player));
  for (const auto& other : old) {
    other->Drop();
    co_await End(other);
  }
}

Task<> Gate::End(std::shared_ptr<Player> player) {
  m_Players.erase(player);
  co_await m_Requests.Lose(player);
}

// So that a silence means something, also while Redis is away.
Task<> Gate::Beat() {
  const Frame beat = std::make_shared<const std::string>(Pack(Data::List{0, 0, Data::List{"beat"}}));
  for (asio::steady_timer timer(m_Context);;) {
    timer.expires_after(seconds(1));
    co_await timer.async_wait(use_awaitable);
    for (const auto& player : std::vector(m_Players.begin(), m_Players.end())) player->Tell(beat);
  }
}

// While this runs, Redis knows that the players are there.
Task<> Gate::Renew() {
  for (asio::steady_timer timer(m_Context);;) {
    timer.expires_after(seconds(1));
    co_await timer.async_wait(use_awaitable);
    std::vector<std::shared_ptr<Player>> players(m_Players.begin(), m_Players.end());
    co_await m_Requests.Beat(std::move(players));
  }
}
