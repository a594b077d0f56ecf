#pragma once

#include <functional>
#include <string>

#include "engine/Data.h"
#include "online/ports/Port.h"

struct CloudAnswer {
  bool isReached = false; // else nobody knows what is there
  Data value = {};        // empty when there is no such node
};

// A tree of JSON values under fixed paths, shared by all players.
class CloudDatabasePort : public Port<CloudDatabasePort> {
 public:
  // `last` keeps so many of its latest children; 0 keeps all.
  virtual void Read(const std::string& path, int last, std::function<void(const CloudAnswer&)> onRead);
  // Reads and deletes in one step: of many who try, one gets the value.
  virtual void Take(const std::string& path, std::function<void(const CloudAnswer&)> onTaken);
  virtual void Write(const std::string& path, const Data& value, std::function<void(bool isDone)> onWritten);
};
