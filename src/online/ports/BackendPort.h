#pragma once

#include <functional>
#include <string>

#include "engine/Web.h"
#include "online/ports/Port.h"

// The game's own server: one request, one reply, both packed.
class BackendPort : public Port<BackendPort> {
 public:
  virtual void Send(std::string request, std::function<void(const WebReply&)> onReply);
};
