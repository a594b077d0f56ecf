/*
 * Turns the short rules of a table into its full rows. WrittenOut copies each rule, adds the
 * shared columns and hands it to WriteRows, which takes the loops under "for" one after the other
 * and writes a row for each combination of their values. Values reads what a loop runs through and
 * Filled reckons the formulas in a column's text, both by way of Formula. They share one list of
 * names, loop variables first and then the number columns of the row so far, so the order of loops
 * and columns decides what a formula can use.
 */
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "data/Row.h"
#include "engine/Mistakes.h"

namespace {

constexpr int kMostRows = 20000; // of a table, in place of a loop that fills the memory

using Names = std::vector<std::pair<std::string, double>>;

// Reckons one formula: + - * / ^, brackets, names, and a few functions.
class Formula {
 public:
  Formula(std::string_view text, const Names& names) : m_Text(text), m_Names(names) {}

  // What is left over after the sum, such as the 3 in "2 3", is an error. The place isn't set
  // back, so a Formula is good for one call.
  double Value() {
    const double value = Sum();
    if (Next() != '\0') Fail();
    return value;
  }

 private:
  [[noreturn]] void Fail() const { throw std::runtime_error("the formula \"" + std::string(m_Text) + "\" is wrong"); }

  char Next() {
    while (m_Place < m_Text.size() && m_Text[m_Place] == ' ') ++m_Place;
    return m_Place < m_Text.size() ? m_Text[m_Place] : '\0';
  }
  bool Take(char sign) {
    if (Next() != sign) return false;
    ++m_Place;
    return true;
  }

  double Sum() {
    double value = Product();
    while (true) {
      if (Take('+'))
        value += Product();
      else if (Take('-'))
        value -= Product();
      else
        return value;
    }
  }
  double Product() {
    double value = Power();
    while (true) {
      if (Take('*'))
        value *= Power();
      else if (Take('/'))
        value /= Power();
      else
        return value;
    }
  }
  // A power binds tighter than the minus before it and groups from the right: "-2^2" is -4, and
  // "2^3^2" is 2^9 = 512.
  double Power() {
    if (Take('-')) return -Power();
    const double base = Atom();
    return Take('^') ? std::pow(base, Power()) : base;
  }

  double Atom() {
    if (Take('(')) {
      const double value = Sum();
      if (!Take(')')) Fail();
      return value;
    }
    const char first = Next();
    const size_t start = m_Place;
    if (std::isdigit(static_cast<unsigned char>(first))) {
      while (m_Place < m_Text.size() &&
             (std::isdigit(static_cast<unsigned char>(m_Text[m_Place])) || m_Text[m_Place] == '.'))
        ++m_Place;
      double number = 0;
      const char* end = m_Text.data() + m_Place;
      // The scan takes any run of digits and dots, but from_chars stops after "1.2" in "1.2.3",
      // which is refused here.
      if (std::from_chars(m_Text.data() + start, end, number).ptr != end) Fail();
      return number;
    }
    while (m_Place < m_Text.size() &&
           (std::isalnum(static_cast<unsigned char>(m_Text[m_Place])) || m_Text[m_Place] == '_'))
      ++m_Place;
    const std::string_view name = m_Text.substr(start, m_Place - start);
    if (name.empty()) Fail();
    if (Take('(')) return Call(name);
    // The first match wins, so a loop variable hides a column of the same name.
    for (const auto& [known, value] : m_Names)
      if (known == name) return value;
    std::vector<std::string> known;
    for (const auto& row : m_Names) known.push_back(row.first);
    throw std::runtime_error("the formula \"" + std::string(m_Text) + "\" has the unknown name " + Hint(name, known));
  }

  double Call(std::string_view name) {
    std::vector<double> values;
    do values.push_back(Sum());
    while (Take(','));
    if (!Take(')')) Fail();
    const double x = values[0];
    if (name == "floor") return std::floor(x);
    if (name == "round") return std::round(x);
    if (name == "tenth") return std::round(x * 10) / 10;
    // The result takes the sign of the divisor: mod(-1, 5) is -1 + 5 = 4.
    if (name == "mod" && values.size() > 1) return x - std::floor(x / values[1]) * values[1];
    if (name == "min") return *std::ranges::min_element(values);
    if (name == "max") return *std::ranges::max_element(values);
    if (name == "nice") { // two leading digits, as prices have them
      // For 1234 the step is 10^(3 - 1) = 100, which gives 1200. Below 100 the step of 1 rounds to
      // a whole number and keeps zero and negatives out of log10.
      const double step = x < 100 ? 1 : std::pow(10, std::floor(std::log10(x)) - 1);
      return std::round(x / step) * step;
    }
    if (name == "pick" && values.size() > 1) { // pick(i, a, b, c): a for 0, b for 1, the last from there on
      // With three choices there are four values, so x is held to 0..2 and the index to 1..3. A
      // fraction is cut off.
      return values[size_t(std::clamp(x, 0.0, double(values.size() - 2))) + 1];
    }
    throw std::runtime_error("the formula \"" + std::string(m_Text) + "\" has the unknown function " +
                             Hint(name, {"floor", "round", "tenth", "mod", "min", "max", "nice", "pick"}));
  }

  std::string_view m_Text;
  const Names& m_Names;
  size_t m_Place = 0;
};

Data Number(double value) {
  if (value == std::floor(value) && std::abs(value) < 1e15) return int64_t(value);
  return value;
}

// A text with its formulas in braces reckoned; a text that is one formula gives a number.
Data Filled(const std::string& text, const Names& names) {
  std::string filled;
  for (size_t place = 0; place < text.size();) {
    // Without a "{" the search for "}" starts at npos and finds nothing either, so one test covers
    // both. An unclosed brace stays in the text.
    const size_t open = text.find('{', place), close = text.find('}', open);
    if (close == text.npos) return filled + text.substr(place);
    const Data value = Number(Formula(std::string_view(text).substr(open + 1, close - open - 1), names).Value());
    if (open == 0 && close + 1 == text.size()) return value;
    filled += text.substr(place, open - place) + value.Write();
    place = close + 1;
  }
  return filled;
}

// "1..10" or "1 4 7".
std::vector<double> Values(std::string_view text, const Names& names) {
  std::vector<double> values;
  if (const size_t dots = text.find(".."); dots != text.npos) {
    const double first = Formula(text.substr(0, dots), names).Value(),
                 last = Formula(text.substr(dots + 2), names).Value();
    // Put as a negation so that a bound that is NaN fails too.
    if (!(first <= last)) throw std::runtime_error("the range \"" + std::string(text) + "\" runs backwards");
    if (last - first > kMostRows) throw std::runtime_error("the range \"" + std::string(text) + "\" is too long");
    for (double value = first; value <= last; ++value) values.push_back(value);
    return values;
  }
  for (size_t start = text.find_first_not_of(' '); start != text.npos;) {
    const size_t end = text.find(' ', start);
    values.push_back(Formula(text.substr(start, end == text.npos ? end : end - start), names).Value());
    start = text.find_first_not_of(' ', end);
  }
  return values;
}

// Takes the first loop off `loops` and calls itself for the rest, so the last loop runs fastest;
// with none left it writes one row. `names` works as a stack that is cut back to its old size on
// return.
void WriteRows(const Data& rule, std::string_view loops, Names& names, Data::List& rows) {
  const size_t known = names.size();
  if (loops.empty()) {
    if (rows.size() >= kMostRows)
      throw std::runtime_error("there are more than " + std::to_string(kMostRows) + " rows");
    Data::Table row;
    for (const auto& [key, value] : rule.Rows()) {
      if (key == "for") continue;
      Data filled = value.IsText() ? Filled(value.Text(), names) : value;
      if (filled.IsNumber()) names.emplace_back(key, filled.Decimal());
      row.emplace_back(key, std::move(filled));
    }
    rows.emplace_back(std::move(row));
  } else {
    const size_t comma = loops.find(','), equals = loops.find('=');
    // find gives npos for a missing sign, so this also catches a loop without "=". The first comma
    // ends the loop, so its bounds can't call a function with two arguments.
    if (equals >= comma) throw std::runtime_error("\"for\" needs the form \"n = 1..10\" or \"n = 1 4 7\"");
    std::string_view name = loops.substr(0, equals);
    while (name.ends_with(' ')) name.remove_suffix(1);
    while (name.starts_with(' ')) name.remove_prefix(1);
    const std::string_view rest = comma == loops.npos ? std::string_view{} : loops.substr(comma + 1);
    names.emplace_back(name, 0);
    for (const double value :
         Values(loops.substr(equals + 1, comma == loops.npos ? comma : comma - equals - 1), names)) {
      // Set by index, as the calls below add names and may move the list's memory. An inner loop
      // can use this value: "a = 1..3, b = 1..a" gives 1 + 2 + 3 = 6 rows.
      names[known].second = value;
      WriteRows(rule, rest, names, rows);
    }
  }
  names.resize(known);
}

}

Data::List WrittenOut(const Data::List& rules, const std::function<void(size_t rule, const std::string& why)>& fail,
                      std::vector<size_t>* sources) {
  Data::List written;
  Data shared; // columns of every row that doesn't have its own
  for (size_t i = 0; i < rules.size(); ++i) {
    Data rule = rules[i];
    // Applies to the rules after it, until the next "every" replaces it as a whole. It writes no
    // row but still counts in the rule numbers.
    if (rule.Has("every")) {
      shared = rule["every"];
      continue;
    }
    for (const auto& [key, value] : shared.Rows())
      if (!rule.Has(key)) rule.Set(key, value);
    Names names;
    const size_t before = written.size();
    try {
      WriteRows(rule, rule["for"].Text(), names, written);
    } catch (const std::exception& problem) {
      // Takes back the rows written before the problem, so a rule gives all of its rows or none.
      written.resize(before);
      fail(i, problem.what());
    }
    // Only the new places get i: two rows from rule 0 and three from rule 1 give 0 0 1 1 1. The
    // list should come in empty.
    if (sources) sources->resize(written.size(), i);
  }
  return written;
}
