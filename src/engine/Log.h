#pragma once

#include <string>
#include <string_view>
#include <vector>

// Plain log lines on the error stream. Tests read the latest ones back.
class Log {
 public:
  static void Debug(std::string_view line); // shown only when the game starts with --verbose
  static void Info(std::string_view line);
  static void Warn(std::string_view line);
  static void Error(std::string_view line);
  // Once per distinct line, for what would otherwise repeat every step.
  static void Once(std::string_view line);

  static bool IsVerbose;
  static void (*Show)(std::string_view line);     // on the error stream, unless the tests keep it
  static const std::vector<std::string>& Lines(); // the latest 1000
  static bool Has(std::string_view part);
  static void Clear();
};
