#pragma once

#include <string>
#include <string_view>

// A text that is kept once for the whole run: as cheap to copy and to compare as a pointer. Names of templates,
// sprites and effects that travel with every shot are of this kind.
class Name {
 public:
  Name() : m_Text(&Kept("")) {}
  Name(std::string_view text) : m_Text(&Kept(text)) {}
  Name(const std::string& text) : m_Text(&Kept(text)) {}
  Name(const char* text) : m_Text(&Kept(text)) {}

  const std::string& Text() const { return *m_Text; }
  operator const std::string&() const { return *m_Text; }
  bool empty() const { return m_Text->empty(); }
  bool operator==(const Name& other) const { return m_Text == other.m_Text; }
  bool operator==(std::string_view other) const { return *m_Text == other; }
  bool operator==(const char* other) const { return *m_Text == other; }

 private:
  static const std::string& Kept(std::string_view text);

  const std::string* m_Text;
};
