#pragma once

#include <functional>
#include <string>

#include "engine/Data.h"
#include "online/ports/Port.h"

// A tree of JSON values under fixed paths, shared by all players.
class CloudDatabasePort : public Port<CloudDatabasePort> {
 public:
  // An empty value when there is no such node or it can't be reached. `last` keeps that many of its latest children.
  virtual void Read(const std::string& path, int last, std::function<void(const Data&)> onRead);
  virtual void Write(const std::string& path, const Data& value, std::function<void(bool isDone)> onWritten);
};
