#include "engine/Places.h"

#include <filesystem>

#include "engine/Files.h"

namespace {

// Walks through a text that has been read as JSON before.
class JsonWalk {
 public:
  explicit JsonWalk(std::string_view text) : m_Text(text) { SkipGap(); }

  // From a table or list to the value of a key or number in it. False, without a step, when there is none.
  bool Enter(const std::string& step) {
    const size_t start = m_At;
    const char open = Letter();
    if (open != '{' && open != '[') return false;
    ++m_At;
    SkipGap();
    for (int i = 0; Letter() != '}' && Letter() != ']' && Letter(); ++i) {
      const size_t name = m_At;
      if (open == '{') SkipValue();
      const bool isIt = open == '{' ? m_Text.substr(name, m_At - name) == '"' + step + '"' : std::to_string(i) == step;
      SkipGap();
      if (isIt) return true;
      SkipValue();
      SkipGap();
    }
    m_At = start;
    return false;
  }
  int Line() const { return 1 + int(std::ranges::count(m_Text.substr(0, m_At), '\n')); }

 private:
  static constexpr std::string_view kGap = " \t\r\n,:";

  char Letter() const { return m_At < m_Text.size() ? m_Text[m_At] : '\0'; }
  void SkipGap() { m_At = std::min(m_Text.find_first_not_of(kGap, m_At), m_Text.size()); }
  void SkipValue() {
    for (int depth = 0; m_At < m_Text.size();) {
      const char letter = m_Text[m_At++];
      if (letter == '"')
        while (m_At < m_Text.size() && m_Text[m_At++] != '"') m_At += m_Text[m_At - 1] == '\\';
      depth += (letter == '{' || letter == '[') - (letter == '}' || letter == ']');
      const bool isClosed = letter == '"' || letter == '}' || letter == ']';
      if (depth == 0 && (isClosed || kGap.find(Letter()) != kGap.npos || Letter() == '}' || Letter() == ']')) return;
    }
  }

  std::string_view m_Text;
  size_t m_At = 0;
};

}

std::string PlaceIn(const std::string& path, const JsonWay& way) {
  std::string text;
  if (!Files::Read(path, text)) return "";
  JsonWalk walk(text);
  for (const std::string& step : way)
    if (!walk.Enter(step)) break;
  // As makers see it from the game's folder.
  const std::string above = std::filesystem::path(Files::Assets()).parent_path().string() + "/";
  return " (" + (path.starts_with(above) ? path.substr(above.size()) : path) + ":" + std::to_string(walk.Line()) + ")";
}
