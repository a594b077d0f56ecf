#pragma once

#include <string>
#include <string_view>
#include <vector>

class Data;

// The known name that looks most like a mistyped one, or "".
std::string NearestName(std::string_view name, const std::vector<std::string>& known);
// The name as a log line gives it: "Gunn"; is it "Gun"?
std::string Hint(std::string_view name, const std::vector<std::string>& known);

// Hears, while it lives, why values are refused. Content is read under such an ear; saved records and messages aren't,
// because they may come from another version, and what doesn't fit is left out.
class Refusals {
 public:
  Refusals();
  ~Refusals();
  Refusals(const Refusals&) = delete;
  Refusals& operator=(const Refusals&) = delete;
  std::vector<std::string> reasons;

  static bool AreHeard();
  static void Tell(std::string reason);

 private:
  Refusals* m_Outer;
};

// Reads a JSON file of the game's content. False, with the file and the reason in `error`, when it can't be read.
bool ReadContent(const std::string& path, Data& data, std::string& error);

// Gives false: the value isn't what was wanted, such as "a number".
bool Refused(const Data& value, const char* wanted);
