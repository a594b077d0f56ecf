/*
 * Talks to Redis over two connections, one for commands and one for subscriptions and their
 * messages. Each Line queues a command until its reply has come and matches replies to commands by
 * their order alone; after a break it connects again and sends the whole queue once more. Ask
 * turns a Line's callback into something a coroutine can await. On top of that, Run calls a step
 * of a Lua script by the script's hash, and loads the script first when Redis doesn't have it.
 */
#include "server/Redis.h"

#include <hiredis/hiredis.h>

#include <set>

#include "engine/Log.h"

namespace {

using Socket = asio::generic::stream_protocol::socket;
using Answer = std::function<void(std::exception_ptr, Data)>;

constexpr auto kPause = std::chrono::milliseconds(100);
constexpr auto kPatience = std::chrono::seconds(8); // less than the game's own

// Each word goes with its length, so it may hold spaces, line breaks or zero bytes: GET a becomes
// *2, $3, GET, $1, a, each ended by \r\n.
std::string Written(const std::vector<std::string>& command) {
  std::string bytes = "*" + std::to_string(command.size()) + "\r\n";
  for (const std::string& word : command) {
    bytes += "$" + std::to_string(word.size()) + "\r\n";
    bytes += word;
    bytes += "\r\n";
  }
  return bytes;
}

Data Read(const redisReply& reply) {
  if (reply.type == REDIS_REPLY_INTEGER) return int64_t(reply.integer);
  if (reply.type == REDIS_REPLY_NIL) return {};
  if (reply.type != REDIS_REPLY_ARRAY) return std::string(reply.str, size_t(reply.len));
  Data::List list;
  for (size_t i = 0; i < reply.elements; ++i) list.push_back(Read(*reply.element[i]));
  return list;
}

}

// A connection that comes back, with the commands that have no answer yet.
class Redis::Line {
 public:
  Line(asio::io_context& context, const std::string& address) : m_Socket(context), m_Address(address) {
    asio::co_spawn(context, Keep(), asio::detached);
  }

  // While the line is closed, the command stands in m_Waiting only, and Keep sends it from there
  // on opening. The queue has to keep the order of sending, since Take relies on it.
  void Send(const std::vector<std::string>& command, Answer answer) {
    m_Waiting.push_back({Written(command), std::move(answer)});
    if (!m_IsOpen) return;
    m_Out += m_Waiting.back().bytes;
    Write();
  }

  std::function<void()> onOpen;
  std::function<bool(const Data& reply)> onPush; // true when it is no answer to a command

 private:
  struct Call {
    std::string bytes;
    Answer answer;
  };

  Task<> Connect() {
    // The last colon divides, so "::1:6379" gives the host "::1" and the port "6379".
    const size_t colon = m_Address.find_last_of(':');
    if (m_Address.starts_with('/')) {
      co_await m_Socket.async_connect(asio::local::stream_protocol::endpoint(m_Address), asio::use_awaitable);
      co_return;
    }
    asio::ip::tcp::resolver resolver(m_Socket.get_executor());
    const auto found =
        co_await resolver.async_resolve(m_Address.substr(0, colon), m_Address.substr(colon + 1), asio::use_awaitable);
    co_await m_Socket.async_connect(found.begin()->endpoint(), asio::use_awaitable);
    m_Socket.set_option(asio::ip::tcp::no_delay(true));
  }

  Task<> Keep() {
    auto lastOpen = std::chrono::steady_clock::now();
    for (asio::steady_timer pause(m_Socket.get_executor());;) {
      try {
        co_await Connect();
        m_IsOpen = true;
        // Whatever is left in here stands in m_Waiting too and would go out twice.
        m_Out.clear();
        for (const Call& call : m_Waiting) m_Out += call.bytes; // also those whose answers were lost
        if (onOpen) onOpen();
        Write();
        co_await Listen();
      } catch (const boost::system::system_error& error) {
        // Only a line that was open sets the time anew. Failed attempts leave it alone, so they
        // add up until kPatience is over and GiveUp fails all that waits.
        if (std::exchange(m_IsOpen, false)) {
          lastOpen = std::chrono::steady_clock::now();
          Log::Warn("Redis is gone: " + error.code().message());
        }
      }
      boost::system::error_code ignored;
      m_Socket.close(ignored);
      if (std::chrono::steady_clock::now() - lastOpen > kPatience) GiveUp();
      pause.expires_after(kPause);
      co_await pause.async_wait(asio::use_awaitable);
    }
  }

  void GiveUp() {
    // The queue is emptied before the answers run, so one that sends a new command doesn't change
    // the list being walked.
    for (Call& call : std::exchange(m_Waiting, {}))
      call.answer(std::make_exception_ptr(std::runtime_error("Redis can't be reached at " + m_Address)), {});
  }

  Task<> Listen() {
    // A new reader for each connection, so that half a reply from a broken one isn't joined to the
    // next. Within a connection it keeps an unfinished reply until more blocks come: one of 70000
    // bytes needs at least two.
    const std::unique_ptr<redisReader, decltype(&redisReaderFree)> reader(redisReaderCreate(), redisReaderFree);
    std::array<char, 65536> block;
    for (;;) {
      const size_t size = co_await m_Socket.async_read_some(asio::buffer(block), asio::use_awaitable);
      redisReaderFeed(reader.get(), block.data(), size);
      void* read = nullptr;
      while (redisReaderGetReply(reader.get(), &read) == REDIS_OK && read) {
        const std::unique_ptr<redisReply, decltype(&freeReplyObject)> reply(static_cast<redisReply*>(read),
                                                                            freeReplyObject);
        Take(*reply);
      }
    }
  }

  void Take(const redisReply& reply) {
    Data read = Read(reply);
    const bool isError = reply.type == REDIS_REPLY_ERROR;
    // The throw ends Listen, and Keep connects again after its pause. The command hasn't been
    // taken off the queue, so it is sent again; and as the line was open, the patience starts anew
    // each time.
    if (isError && read.Text().starts_with("LOADING")) // it has just started, and is asked again
      throw boost::system::system_error(asio::error::try_again);
    if ((onPush && onPush(read)) || m_Waiting.empty()) return;
    const Answer answer = std::move(m_Waiting.front().answer);
    m_Waiting.pop_front();
    const auto error = isError ? std::make_exception_ptr(std::runtime_error(read.Text())) : nullptr;
    answer(error, std::move(read));
  }

  void Write() {
    if (m_Out.empty() || !m_Writing.empty()) return;
    // The buffer must stay untouched until the write is done, so new commands gather in m_Out
    // meanwhile and go out together afterwards.
    m_Writing.swap(m_Out);
    asio::async_write(m_Socket, asio::buffer(m_Writing), [this](const boost::system::error_code& error, size_t) {
      m_Writing.clear();
      if (!error && m_IsOpen) Write(); // a broken line is told by the reading side
    });
  }

  Socket m_Socket;
  std::string m_Address, m_Out, m_Writing;
  std::deque<Call> m_Waiting;
  bool m_IsOpen = false;
};

// A connection that has subscribed takes hardly any other commands, hence the second one.
// Confirmations of SUBSCRIBE aren't "message", so onPush leaves them to be matched as answers.
Redis::Redis(asio::io_context& context, const std::string& address)
    : m_Context(context),
      m_Commands(std::make_unique<Line>(context, address)),
      m_Messages(std::make_unique<Line>(context, address)) {
  m_Messages->onOpen = [this] {
    if (onReturn) onReturn();
  };
  m_Messages->onPush = [this](const Data& reply) {
    if (reply[0].Text() != "message") return false;
    onMessage(reply[1].Text(), reply[2].Text());
    return true;
  };
}

Redis::~Redis() = default;

namespace {

template <class Line>
Task<Data> Ask(Line& line, std::vector<std::string> command) {
  return asio::async_initiate<const asio::use_awaitable_t<>, void(std::exception_ptr, Data)>(
      [&line](auto handler, const std::vector<std::string>& words) {
        // The handler can only be moved, while std::function wants something that can be copied.
        const auto shared = std::make_shared<decltype(handler)>(std::move(handler));
        line.Send(words, [shared](std::exception_ptr error, Data reply) {
          // Posted, so that the waiting coroutine doesn't go on in the midst of Take or GiveUp.
          asio::post(asio::get_associated_executor(*shared),
                     [shared, error, reply = std::move(reply)]() mutable { (*shared)(error, std::move(reply)); });
        });
      },
      asio::use_awaitable, std::move(command));
}

}

Task<Data> Redis::Send(std::vector<std::string> command) { return Ask(*m_Commands, std::move(command)); }

namespace {

struct StoreScript {
  std::string_view name, text;
  std::string sha = {}; // by which Redis knows it
};
StoreScript g_StoreScripts[] = {
#include "scripts.inc"
};
constexpr const char* kCommonScript = "common";

StoreScript& ScriptNamed(std::string_view name) {
  const auto script = std::ranges::find(g_StoreScripts, name, &StoreScript::name);
  if (script == std::end(g_StoreScripts)) throw std::logic_error("no script " + std::string(name));
  return *script;
}

// A mistake in "user_script:50" is one in the script itself, or in what stands before it.
std::string WithPlace(std::string mistake, const StoreScript& script) {
  constexpr std::string_view kPlace = "user_script:";
  const std::string_view common = ScriptNamed(kCommonScript).text;
  const int linesBefore = int(std::ranges::count(common, '\n'));
  for (size_t at = 0; (at = mistake.find(kPlace, at)) != mistake.npos;) {
    const size_t start = at + kPlace.size(),
                 end = std::min(mistake.find_first_not_of("0123456789", start), mistake.size());
    const int line = std::atoi(mistake.c_str() + start);
    const bool isCommon = line <= linesBefore;
    mistake.replace(at, end - at,
                    std::string(isCommon ? kCommonScript : script.name) +
                        ".lua:" + std::to_string(isCommon ? line : line - linesBefore));
  }
  return mistake;
}

Task<> Load(Redis& redis, StoreScript& script) {
  std::string text(ScriptNamed(kCommonScript).text);
  text += script.text;
  // The first argument names the function in steps, and the others are handed to it, at most
  // kMostWords of them. The line break keeps a comment at the script's end from swallowing the
  // call.
  text += "\nreturn steps[ARGV[1]](unpack(ARGV, 2, math.min(#ARGV, " + std::to_string(1 + Redis::kMostWords) + ")))";
  script.sha = (co_await redis.Do("SCRIPT", "LOAD", text)).Text();
}

}

Task<Data> Redis::Run(std::string step, std::vector<std::string> arguments) {
  const size_t dot = step.find('.');
  StoreScript& script = ScriptNamed(std::string_view(step).substr(0, dot));
  std::vector<std::string> command{"EVALSHA", script.sha, "0", step.substr(dot + 1)};
  std::ranges::move(arguments, std::back_inserter(command));
  for (bool isKnown = !script.sha.empty();; isKnown = true) {
    // Stays like this when the script has no hash yet, so the first round goes straight to
    // loading.
    std::string mistake = "NOSCRIPT"; // Redis forgets them when it starts again
    try {
      if (isKnown) co_return co_await Send(command);
    } catch (const std::runtime_error& error) {
      // Carried out of the handler, because co_await isn't allowed inside a catch block.
      mistake = error.what();
    }
    if (!mistake.starts_with("NOSCRIPT")) throw std::runtime_error(WithPlace(std::move(mistake), script));
    co_await Load(*this, script);
    command[1] = script.sha;
  }
}

Task<> Redis::CheckScripts() {
  // Loading compiles a script without running a step, so this finds mistakes in syntax; others
  // show only in Run.
  for (StoreScript& script : g_StoreScripts) {
    try {
      co_await Load(*this, script);
    } catch (const std::runtime_error& error) {
      throw std::runtime_error(WithPlace(error.what(), script));
    }
  }
}

Task<> Redis::Subscribe(std::string channel) {
  // One channel for each command: Redis confirms every channel separately, and a second
  // confirmation would be taken for the answer to the next command.
  std::vector<std::string> command{"SUBSCRIBE", std::move(channel)};
  co_await Ask(*m_Messages, std::move(command));
}

void Redis::Unsubscribe(const std::string& channel) {
  // Nobody waits for the confirmation, but it needs its place in the queue, and Take calls the
  // answer without checking that there is one.
  m_Messages->Send({"UNSUBSCRIBE", channel}, [](std::exception_ptr, const Data&) {});
}
