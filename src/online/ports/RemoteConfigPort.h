#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "online/ports/Port.h"

// Values that the game's makers change without a new version.
class RemoteConfigPort : public Port<RemoteConfigPort> {
 public:
  using Values = std::map<std::string, std::string, std::less<>>;
  virtual void Fetch(std::function<void(std::optional<Values>)> onFetched); // nothing when it can't be reached
};
