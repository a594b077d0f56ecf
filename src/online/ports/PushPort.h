#pragma once

#include <functional>
#include <map>
#include <string>

#include "online/ports/Port.h"

struct PushMessage {
  std::string title, body, sender, link;
  std::map<std::string, std::string> data;
};

// Messages that the game's makers send to devices.
class PushPort : public Port<PushPort> {
 public:
  virtual void Open(std::function<void()> onToken, std::function<void(const PushMessage&)> onMessage) {}
};
