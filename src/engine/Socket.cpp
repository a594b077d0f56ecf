/*
 * Runs WebSocket lines on one background thread and reports what happens on them to the frame
 * loop. A Socket is a handle on a shared Line: its constructor, Send and destructor post their
 * work to the thread, where a coroutine waits, connects, shakes hands and then reads until
 * something fails. Tell carries each event back, and Live ends with the CLOSED one. Lists and
 * buffers belong to the thread alone, so they need no locks; only the time of the last sign from
 * the server is shared, as an atomic.
 */
#include "engine/Socket.h"

#include <boost/asio.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast.hpp>
#include <boost/beast/ssl.hpp>
#include <thread>

#include "engine/Frame.h"
#include "engine/Web.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::use_awaitable;
using std::chrono::steady_clock;

namespace {

constexpr auto kPatience = std::chrono::seconds(5), kRest = std::chrono::seconds(2);
constexpr size_t kLongestFrame = 8 << 20;

// All lines run on one thread, from the first of them until the program closes. The context itself is never destroyed,
// since a line may outlive the thread.
asio::io_context& Context() {
  static auto* const context = new asio::io_context(1);
  return *context;
}
std::jthread g_Thread;

void StartThread() {
  if (g_Thread.joinable()) return;
  // Without this the thread would end as soon as no line had anything to do.
  static const asio::executor_work_guard stays(Context().get_executor());
  // After StopThread the context counts as stopped, and running it again would return at once.
  Context().restart();
  g_Thread = std::jthread([](std::stop_token isProgramOver) { // which may end without closing the game
    const std::stop_callback stop(isProgramOver, [] { Context().stop(); });
    Context().run();
  });
}

// What was said last, such as a farewell, still gets out.
void StopThread() {
  if (!g_Thread.joinable()) return;
  asio::steady_timer farewell(Context(), std::chrono::milliseconds(50));
  farewell.async_wait([](const boost::system::error_code&) { Context().stop(); });
  // Once joined, the thread can be started anew by the next Socket.
  g_Thread.join();
}

// A game that is sent to the background lets go of its lines after a moment, as a phone would make it do.
void Rest(bool isPaused);

[[maybe_unused]] const bool g_SocketsHaveJoined = Frame::OnClose(StopThread) && Frame::OnPause(Rest);

struct Address {
  bool isSafe = false;
  std::string host, port, path;
};

Address Parsed(const std::string& url) {
  Address address{url.starts_with("https")};
  // The server's name ends at the first slash after the two; without one it fills the rest, and
  // the path is "/".
  const size_t start = url.find("//") + 2, slash = std::min(url.find('/', start), url.size());
  const std::string server = url.substr(start, slash - start);
  // An IPv6 host stands in brackets and has colons of its own, so the search for the port starts
  // behind them.
  const size_t colon = server.find(':', server.starts_with('[') ? server.find(']') : 0);
  address.host = server.substr(0, colon);
  address.port = colon == server.npos ? (address.isSafe ? "443" : "80") : server.substr(colon + 1);
  address.path = slash < url.size() ? url.substr(slash) : "/";
  return address;
}

}

// Its members belong to the runner's thread, but for `onEvent`, which the frame loop calls.
class Socket::Line : public std::enable_shared_from_this<Socket::Line> {
 public:
  virtual ~Line() = default;
  virtual asio::awaitable<void> Run() = 0;
  virtual void Write() = 0;
  virtual void Close() = 0;

  // Ends with the line's last event, whatever went wrong. It begins later than it is called, and keeps the line till
  // then.
  asio::awaitable<void> Live([[maybe_unused]] std::shared_ptr<Line> self) {
    try {
      co_await Run();
    } catch (const std::exception&) {}
    isOpen = false;
    Tell({SocketEvent::Kind::CLOSED, {}, status});
  }

  void Tell(SocketEvent event) {
    // The line's own end is no sign from the server and doesn't break the silence.
    if (event.kind != SocketEvent::Kind::CLOSED) heard = steady_clock::now().time_since_epoch().count();
    PostToFrameLoop([self = shared_from_this(), event = std::move(event)] {
      // A copy, since the call may destroy the Socket, which empties `onEvent` while it still
      // runs.
      const auto call = self->onEvent; // which may end the line
      if (call) call(event);
    });
  }

  Options options;
  std::function<void(const SocketEvent&)> onEvent;
  std::atomic<steady_clock::rep> heard = steady_clock::now().time_since_epoch().count();

 protected:
  friend class Socket;
  // Frames queue in `waiting`; those in `writing` must stay untouched until their write is over.
  std::vector<std::string> waiting, writing;
  bool isOpen = false;
  int status = 0;
};

namespace {

// Weak, so that the list keeps no line alive.
std::vector<std::weak_ptr<Socket::Line>> g_Lines; // the thread's

void Rest(bool isPaused) {
  static asio::steady_timer timer(Context());
  asio::post(Context(), [isPaused] {
    // Cancelling hands the earlier wait an error, and then it closes nothing: a game that comes
    // back within two seconds keeps its lines.
    timer.cancel();
    if (!isPaused) return;
    timer.expires_after(kRest);
    timer.async_wait([](const boost::system::error_code& error) {
      for (const auto& each : g_Lines)
        if (const auto line = each.lock(); line && !error) line->Close();
    });
  });
}

template <class Stream>
class LineOver : public Socket::Line {
 public:
  template <class... Safe>
  explicit LineOver(Safe&... safe) : m_Socket(Context(), safe...) {}

  asio::awaitable<void> Run() override {
    const Address address = Parsed(options.url);
    auto& bottom = beast::get_lowest_layer(m_Socket);
    asio::steady_timer pause(Context(), std::chrono::milliseconds(int(options.delaySeconds * 1000)));
    co_await pause.async_wait(use_awaitable);

    asio::ip::tcp::resolver resolver(Context());
    const auto found = co_await resolver.async_resolve(address.host, address.port, use_awaitable);
    // Closing during the delay or the lookup finds no connection to break, so the flag has to stop
    // the line here.
    if (m_IsClosed) co_return; // before it had begun
    // One limit of five seconds for the connection and the TLS handshake together.
    bottom.expires_after(kPatience);
    co_await bottom.async_connect(found, use_awaitable);
    bottom.socket().set_option(asio::ip::tcp::no_delay(true));
    if constexpr (!std::is_same_v<Stream, beast::tcp_stream>) {
      // Names the host in the TLS greeting, so that a server with several names can pick the right
      // certificate.
      SSL_set_tlsext_host_name(m_Socket.next_layer().native_handle(), address.host.c_str());
      m_Socket.next_layer().set_verify_callback(asio::ssl::host_name_verification(address.host));
      co_await m_Socket.next_layer().async_handshake(asio::ssl::stream_base::client, use_awaitable);
    }
    // The WebSocket stream has its own timeouts, which must not compete with this one.
    bottom.expires_never();

    // Five seconds for the handshake, and as long for a silent line before it ends; pings keep a
    // quiet but living one open.
    m_Socket.set_option(websocket::stream_base::timeout{kPatience, kPatience, true});
    m_Socket.set_option(websocket::stream_base::decorator([this](websocket::request_type& request) {
      for (const auto& [name, value] : options.headers) request.set(name, value);
    }));
    m_Socket.read_message_max(kLongestFrame);
    m_Socket.binary(true);
    websocket::response_type response;
    boost::system::error_code error;
    // The error is caught here instead of thrown, so that a refusal such as 401 can still reach
    // the CLOSED event as its status.
    co_await m_Socket.async_handshake(response, address.host, address.path, asio::redirect_error(use_awaitable, error));
    if (error == websocket::error::upgrade_declined) status = int(response.result_int());
    if (error) co_return;

    isOpen = true;
    Tell({SocketEvent::Kind::OPEN});
    // Sends what was queued before the line was open.
    Write();
    // Left only by an exception from the read, which Live catches.
    for (beast::flat_buffer buffer;; buffer.clear()) {
      co_await m_Socket.async_read(buffer, use_awaitable);
      Tell({SocketEvent::Kind::FRAME, beast::buffers_to_string(buffer.data())});
    }
  }

  void Write() override {
    // A stream allows one write at a time; the end of each write calls this again for what came
    // meanwhile.
    if (!isOpen || waiting.empty() || !writing.empty()) return;
    writing.swap(waiting);
    std::vector<asio::const_buffer> buffers;
    for (const std::string& frame : writing) buffers.push_back(asio::buffer(frame));
    // The buffers only point into `writing`, so the handler holds the line until the write is
    // done. All waiting frames go out end to end as one message.
    m_Socket.async_write(buffers, [this, self = shared_from_this()](const boost::system::error_code& error, size_t) {
      writing.clear();
      if (!error) Write();
    });
  }

  void Close() override {
    m_IsClosed = true;
    // Cuts the connection without a WebSocket farewell; pending reads and writes then fail, which
    // ends Run.
    beast::get_lowest_layer(m_Socket).close();
  }

 private:
  websocket::stream<Stream> m_Socket;
  bool m_IsClosed = false;
};

std::shared_ptr<Socket::Line> MakeLine(const std::string& url) {
  if (!Parsed(url).isSafe) return std::make_shared<LineOver<beast::tcp_stream>>();
  // One context for all safe lines, made at the first of them, which checks servers against the
  // system's certificates.
  static asio::ssl::context safe = [] {
    asio::ssl::context context(asio::ssl::context::tls_client);
    context.set_default_verify_paths();
    context.set_verify_mode(asio::ssl::verify_peer);
    return context;
  }();
  return std::make_shared<LineOver<beast::ssl_stream<beast::tcp_stream>>>(safe);
}

}

Socket::Socket(Options options, std::function<void(const SocketEvent&)> onEvent) {
  StartThread();
  m_Line = MakeLine(options.url);
  m_Line->options = std::move(options);
  m_Line->onEvent = std::move(onEvent);
  if (IsSafeAddress(m_Line->options.url))
    asio::post(Context(), [line = m_Line] {
      // Lines that are gone are cleared out whenever a new one joins.
      std::erase_if(g_Lines, [](const auto& other) { return other.expired(); });
      g_Lines.push_back(line);
      asio::co_spawn(Context(), line->Live(line), asio::detached);
    });
  else
    m_Line->Tell({SocketEvent::Kind::CLOSED});
}

Socket::~Socket() {
  // Events already on their way to the frame loop find no call any more.
  m_Line->onEvent = nullptr;
  asio::post(Context(), [line = std::move(m_Line)] { line->Close(); });
}

void Socket::Send(std::string frame) {
  asio::post(Context(), [line = m_Line, frame = std::move(frame)]() mutable {
    line->waiting.push_back(std::move(frame));
    line->Write();
  });
}

double Socket::Silence() const {
  // Counted from the making of the line until its first event.
  const steady_clock::duration since(steady_clock::now().time_since_epoch().count() - m_Line->heard);
  return std::chrono::duration<double>(since).count();
}
