/*
 * Keeps recent log lines in memory and passes each to Show. The "warning: " and "error: " prefixes
 * go only to Show, so Lines and Has see the bare text.
 */
#include "engine/Log.h"

#include <cstdio>
#include <mutex>
#include <set>

bool Log::IsVerbose = false;
void (*Log::Show)(std::string_view) = [](std::string_view line) {
  std::fprintf(stderr, "%.*s\n", int(line.size()), line.data());
};

namespace {

std::mutex g_Mutex;
std::vector<std::string> g_LogLines;
std::set<std::string, std::less<>> g_Once;

void Write(const char* kind, std::string_view line) {
  std::lock_guard lock(g_Mutex);
  // Cutting 500 at a time makes the shift of the whole vector rare. After the first cut, 501 to
  // 1000 lines remain.
  if (g_LogLines.size() >= 1000) g_LogLines.erase(g_LogLines.begin(), g_LogLines.begin() + 500);
  g_LogLines.emplace_back(line);
  // Show runs under the lock, so a replacement for it must not log.
  Log::Show(kind + g_LogLines.back());
}

}

void Log::Debug(std::string_view line) {
  if (IsVerbose) Write("", line);
}
void Log::Info(std::string_view line) { Write("", line); }
void Log::Warn(std::string_view line) { Write("warning: ", line); }
void Log::Error(std::string_view line) { Write("error: ", line); }

void Log::Once(std::string_view line) {
  {
    // This lock ends with the block because Write locks the same mutex.
    std::lock_guard lock(g_Mutex);
    if (!g_Once.emplace(line).second) return;
  }
  Write("", line);
}

const std::vector<std::string>& Log::Lines() { return g_LogLines; }

bool Log::Has(std::string_view part) {
  std::lock_guard lock(g_Mutex);
  return std::ranges::any_of(g_LogLines, [part](const std::string& line) { return line.find(part) != line.npos; });
}

void Log::Clear() {
  std::lock_guard lock(g_Mutex);
  g_LogLines.clear();
  g_Once.clear();
}
