/*
 * Suggests known names for mistyped ones and gathers the reasons why values are refused. Refused
 * hands its reason to the innermost living Refusals of the thread, and ReadContent logs what its
 * own one heard while parsing.
 */
#include "engine/Mistakes.h"

#include "engine/Data.h"
#include "engine/Files.h"
#include "engine/Log.h"

namespace {

thread_local Refusals* g_Ear = nullptr;

// Counts the letters to change, add or drop, ignoring case, with one row of the usual table.
// "Gunn" to "gun" is 1.
int Distance(std::string_view a, std::string_view b) {
  std::vector<int> row(b.size() + 1);
  for (size_t j = 0; j <= b.size(); ++j) row[j] = int(j);
  for (size_t i = 0; i < a.size(); ++i) {
    // The cell up and to the left, saved before the row is overwritten.
    int corner = row[0]++;
    for (size_t j = 0; j < b.size(); ++j) {
      const int change = corner + (std::tolower(a[i]) != std::tolower(b[j]));
      corner = row[j + 1];
      row[j + 1] = std::min({change, row[j] + 1, corner + 1});
    }
  }
  return row.back();
}

}

std::string NearestName(std::string_view name, const std::vector<std::string>& known) {
  std::string nearest;
  // A match must stay below this: 1 change for 4 letters, 4 for 10. On a tie the earlier name
  // wins.
  int least = std::max(2, int(name.size()) / 2);
  for (const std::string& candidate : known) {
    const int distance = Distance(name, candidate);
    if (distance >= least) continue;
    least = distance;
    nearest = candidate;
  }
  return nearest;
}

std::string Hint(std::string_view name, const std::vector<std::string>& known) {
  const std::string nearest = NearestName(name, known);
  return "\"" + std::string(name) + "\"" + (nearest.empty() ? "" : "; is it \"" + nearest + "\"?");
}

// Ears nest like a stack, so they must die in reverse order.
Refusals::Refusals() : m_Outer(std::exchange(g_Ear, this)) {}
Refusals::~Refusals() { g_Ear = m_Outer; }
bool Refusals::AreHeard() { return g_Ear; }

void Refusals::Tell(std::string reason) {
  if (g_Ear) g_Ear->reasons.push_back(std::move(reason));
}

bool ReadContent(const std::string& path, Data& data, std::string& error) {
  std::string text;
  if (!Files::Read(path, text)) {
    error = path + " is missing";
    return false;
  }
  const Refusals refusals;
  const bool isRead = Data::Parse(text, data, &error);
  for (const std::string& reason : refusals.reasons) Log::Error(path + ": " + reason);
  if (!isRead) error = path + " can't be read: " + error;
  return isRead;
}

bool Refused(const Data& value, const char* wanted) {
  // The value is written out only when someone hears it.
  if (Refusals::AreHeard()) Refusals::Tell(value.Write() + " is not " + wanted);
  return false;
}
