#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "core/EnumName.h"
#include "online/ports/Port.h"

// A named value: a text, a whole number or a decimal one. Enumerators travel by their names.
struct AnalyticsParameter {
  std::string name;
  std::variant<std::string, int64_t, double> value;

  template <class T>
  AnalyticsParameter(std::string_view parameter, const T& given) : name(parameter) {
    if constexpr (std::is_enum_v<T>) {
      value = EnumName(given);
    } else if constexpr (std::is_integral_v<T>) {
      value = int64_t(given);
    } else {
      value = given;
    }
  }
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
