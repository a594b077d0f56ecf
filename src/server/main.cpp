/*
 * Reads the options, then either opens the server or, with --operator, makes one account an
 * operator and ends. Both run as one coroutine on a single-threaded io_context, after
 * Gate::Prepare. The exit code is 0 unless an option is unknown, the account is missing or
 * something throws.
 */
#include <csignal>

#include "engine/Log.h"
#include "server/Gate.h"

// server [--port=7350] [--redis=HOST:PORT or SOCKET] [--address=… --certificate=FILE --key=FILE] [--operator=NAME]
int main(int count, char** arguments) {
  Gate::Options options;
  std::string redis = "127.0.0.1:6379", newOperator;
  for (int i = 1; i < count; ++i) {
    const std::string_view argument = arguments[i];
    // Without '=' the whole argument is the name. "--port=7350" splits at 6; "--port" gives 6 as
    // well, and the second min keeps substr from starting past the end, which would throw.
    const size_t sign = std::min(argument.find('='), argument.size());
    const std::string value(argument.substr(std::min(sign + 1, argument.size())));
    const std::string_view name = argument.substr(0, sign);
    if (name == "--port") {
      options.port = uint16_t(std::atoi(value.c_str()));
    } else if (name == "--redis") {
      redis = value;
    } else if (name == "--address") {
      options.address = value;
    } else if (name == "--certificate") {
      options.certificate = value;
    } else if (name == "--key") {
      options.key = value;
    } else if (name == "--operator") {
      newOperator = value;
    } else {
      Log::Error("What is " + std::string(argument) + "? See src/server/main.cpp.");
      return 1;
    }
  }

  asio::io_context context(1);
  asio::signal_set signals(context, SIGINT, SIGTERM);
  signals.async_wait([&context](const boost::system::error_code&, int) { context.stop(); });
  int result = 0;
  try {
    Gate gate(context, redis);
    const auto work = [&]() -> Task<> {
      co_await gate.Prepare();
      if (newOperator.empty()) {
        const std::string port = std::to_string(gate.Open(options)), &address = options.address;
        // An IPv6 address needs brackets before a port: "::1" becomes "[::1]".
        const std::string host = address.find(':') == address.npos ? address : "[" + address + "]";
        std::printf("http%s://%s:%s\n", options.certificate.empty() ? "" : "s", host.c_str(), port.c_str());
        // Output into a pipe is buffered, so without this a waiting reader might not see the
        // address.
        std::fflush(stdout);
        co_return;
      }
      const bool isKnown = co_await gate.GetAccounts().MakeOperator(newOperator);
      Log::Info(newOperator + (isKnown ? " is an operator now" : " has no account yet: log in with that name first"));
      result = isKnown ? 0 : 1;
      // Ends run() below, which would otherwise go on waiting for signals.
      context.stop();
    };
    asio::co_spawn(context, work, [](const std::exception_ptr& failure) {
      // Thrown again here, the failure comes out of context.run() and reaches the catch below.
      if (failure) std::rethrow_exception(failure);
    });
    context.run();
  } catch (const std::exception& error) {
    Log::Error(error.what());
    result = 1;
  }
  return result;
}
