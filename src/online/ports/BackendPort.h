#pragma once

#include <functional>
#include <optional>
#include <string>

#include "online/ports/Port.h"

// The game's own server: one request, one reply, both packed.
class BackendPort : public Port<BackendPort> {
 public:
  virtual void Send(std::string request, std::function<void(std::optional<std::string> reply)> onReply);
};
