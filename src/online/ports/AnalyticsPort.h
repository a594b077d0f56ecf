#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "online/ports/Port.h"

struct AnalyticsParameter {
  std::string name;
  std::variant<std::string, int64_t, double> value;
  bool operator==(const AnalyticsParameter&) const = default;
};
using AnalyticsParameters = std::vector<AnalyticsParameter>;

// Counts what players do, and which advert brought them.
class AnalyticsPort : public Port<AnalyticsPort> {
 public:
  virtual void LogEvent(const std::string& name, const AnalyticsParameters& parameters) {}
  virtual void SetUserProperty(const std::string& name, const std::string& value) {}
  virtual void LogAttribution(const std::string& name, const std::map<std::string, std::string>& values) {}
};
