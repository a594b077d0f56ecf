#include "engine/Web.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/App.h"

namespace {

WebReply Wait(const WebRequest& request) {
  WebReply reply;
  bool isThere = false;
  Fetch(request, [&](const WebReply& answer) {
    reply = answer;
    isThere = true;
  });
  EXPECT_FALSE(isThere); // never inside the call
  for (int i = 0; i < 500 && !isThere; ++i) {
    App::Step(false);
    if (!isThere) std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
  EXPECT_TRUE(isThere);
  return reply;
}

TEST(Web, AnswersInALaterStepAndRefusesUnsafeAddresses) {
  App::Open({.hasWindow = false});
  SetFetcher(nullptr);
  for (const char* url : {"http://example.com/", "file:///etc/passwd", "http://localhost.example.com/",
                          "http://localhost:1@example.com/", ""})
    EXPECT_EQ(Wait({.url = url}).error, "not a safe address") << url;
  const WebReply unreachable = Wait({.url = "http://127.0.0.1:1/", .timeoutSeconds = 2});
  EXPECT_FALSE(unreachable);
  EXPECT_EQ(unreachable.status, 0);
  EXPECT_NE(unreachable.error, "");

  SetFetcher([](const WebRequest& request) { return WebReply{.status = 200, .body = request.url}; });
  EXPECT_EQ(Wait({.url = "https://game/"}).body, "https://game/");
  SetFetcher(nullptr);
  App::Close();
}

}
