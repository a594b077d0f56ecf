#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

struct WebRequest {
  std::string url;  // https only, and http to this machine
  std::string body; // a POST when there is one
  std::map<std::string, std::string> headers;
  double timeoutSeconds = 10;
  size_t maxBytes = 8 << 20;
};

struct WebReply {
  int status = 0;    // 0 when the server wasn't reached
  std::string error; // empty on success
  std::string body;
  std::map<std::string, std::string> headers; // names in lower case
  explicit operator bool() const { return error.empty() && status >= 200 && status < 300; }
};

bool IsSafeAddress(std::string_view url);
// The answer arrives on the frame loop, in a later step.
void Fetch(WebRequest request, std::function<void(const WebReply&)> onReply);
// Replaces the network: tests answer requests themselves, and a game without a network fails them at once.
void SetFetcher(std::function<WebReply(const WebRequest&)> fetcher);
