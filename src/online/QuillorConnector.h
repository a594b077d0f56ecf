#pragma once

#include <functional>
#include <string>

#include "engine/Fields.h"

// The line to the game's own server: one packed request, one packed reply. Several may be on their way, and each is
// answered by itself.
class QuillorConnector {
 public:
  using OnFailed = std::function<void()>;

  // `onReply` gets null when the server had nothing to say. When it can't be reached or understood, only `onFailed` is
  // called.
  template <class Reply, class Record>
  void Request(const Record& request, std::function<void(const Reply*)> onReply, OnFailed onFailed = {}) {
    const auto read = [onReply = std::move(onReply)](const Data& data) {
      Reply reply;
      if (!data.IsNone() && !FromData(data, reply)) return false;
      onReply(data.IsNone() ? nullptr : &reply);
      return true;
    };
    Send(ToData(request), read, std::move(onFailed));
  }

 private:
  // `onReply` is false for a reply that isn't what it should be.
  static void Send(const Data& request, std::function<bool(const Data& reply)> onReply, OnFailed onFailed);
  static void OnError(const std::string& error, const OnFailed& onFailed);
};
