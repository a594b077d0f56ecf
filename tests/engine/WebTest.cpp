/*
 * Checks that a web request is answered through a callback in a later step, that addresses outside
 * the allowed ones come back with an error text, and that a Socket destroyed during its delay does
 * not connect. ReplyTo turns the callback into a return value by waiting for it. The App has to be
 * open, here without a window, before either is used.
 */
#include "engine/Web.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include "../online/OnlineSide.h"
#include "engine/App.h"
#include "engine/Socket.h"

namespace {

WebReply ReplyTo(const WebRequest& request) {
  WebReply reply;
  bool isThere = false;
  Fetch(request, [&](const WebReply& answer) {
    reply = answer;
    isThere = true;
  });
  EXPECT_FALSE(isThere); // never inside the call
  EXPECT_TRUE(OnlineSide::WaitFor([&isThere] { return isThere; }));
  return reply;
}

TEST(Web, AnswersInALaterStepAndRefusesUnsafeAddresses) {
  App::Open({.hasWindow = false});
  SetFetcher(nullptr);
  // Looking at the beginning of the address is not enough: in the fourth, localhost:1 is the user
  // part before the @ and the host is example.com.
  for (const char* url : {"http://example.com/", "file:///etc/passwd", "http://localhost.example.com/",
                          "http://localhost:1@example.com/", ""})
    EXPECT_EQ(ReplyTo({.url = url}).error, "not a safe address") << url;
  const WebReply unreachable = ReplyTo({.url = "http://127.0.0.1:1/", .timeoutSeconds = 2});
  EXPECT_FALSE(unreachable);
  EXPECT_EQ(unreachable.status, 0);
  EXPECT_NE(unreachable.error, "");

  SetFetcher([](const WebRequest& request) { return WebReply{.status = 200, .body = request.url}; });
  EXPECT_EQ(ReplyTo({.url = "https://game/"}).body, "https://game/");
  SetFetcher(nullptr);
  App::Close();
}

TEST(Web, ALineThatIsGivenUpWhileItWaitsNeverReachesTheServer) {
  const int server = socket(AF_INET, SOCK_STREAM, 0);
  // Port 0 lets the system pick a free port, which getsockname reads back below.
  sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}};
  socklen_t size = sizeof address;
  ASSERT_EQ(bind(server, reinterpret_cast<sockaddr*>(&address), size), 0);
  ASSERT_EQ(listen(server, 1), 0);
  ASSERT_EQ(getsockname(server, reinterpret_cast<sockaddr*>(&address), &size), 0);
  const std::string url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
  // A listening socket becomes readable once a connection waits, so no accept is needed.
  const auto isReached = [server](double seconds) {
    pollfd caller{server, POLLIN, 0};
    return poll(&caller, 1, int(seconds * 1000)) > 0;
  };
  App::Open({.hasWindow = false});
  { const Socket given({.url = url, .delaySeconds = 0.05}, {}); }
  EXPECT_FALSE(isReached(0.4));
  {
    // The same request kept alive does connect, so the silence before it was not the fault of the
    // address.
    const Socket kept({.url = url, .delaySeconds = 0.05}, {});
    EXPECT_TRUE(isReached(OnlineSide::kPatience));
  }
  App::Close();
  close(server);
}

}
