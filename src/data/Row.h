#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/BigNumber.h"
#include "engine/Data.h"

// One row of a table. Values may be written as JSON texts or numbers. Reading a value that the row lacks or that is
// of the wrong kind throws, which skips the row; a call with a second argument allows for absence.
class Row {
 public:
  using Columns = std::set<std::string, std::less<>>;
  // Notes in `asked` which columns the game reads, so that a misspelt one stands out.
  Row(const Data& data, int index, Columns* asked = nullptr) : m_Data(data), m_Index(index), m_Asked(asked) {}

  int Int(std::string_view key) const;
  int Int(std::string_view key, int otherwise) const { return Has(key) ? Int(key) : otherwise; }
  int64_t Long(std::string_view key) const;
  double Double(std::string_view key, double otherwise) const;
  float Decimal(std::string_view key) const; // 0 when it is absent or no number
  bool Flag(std::string_view key) const;     // false when absent
  std::string Text(std::string_view key, std::string_view otherwise = "") const;
  BigNumber Big(std::string_view key) const; // 0 when absent
  // Numbers separated by ",". Entries that are no numbers are left out, with a log line when asked for.
  std::vector<int> IDs(std::string_view key, bool isLogged = false) const;
  std::vector<int> StrictIDs(std::string_view key) const; // here they fail the row
  // The whole numbers under "prefix1", "prefix2" and so on.
  template <size_t N>
  std::array<int, N> Ints(std::string_view prefix, int first = 1) const {
    std::array<int, N> values{};
    for (size_t i = 0; i < N; ++i) values[i] = Int(std::string(prefix) + std::to_string(first + int(i)));
    return values;
  }
  template <size_t N>
  std::array<int, N> OptionalInts(std::string_view prefix, int first = 1) const {
    std::array<int, N> values{};
    for (size_t i = 0; i < N; ++i) values[i] = Int(std::string(prefix) + std::to_string(first + int(i)), 0);
    return values;
  }

  bool Has(std::string_view key) const { return !At(key).IsNone(); }
  int Index() const { return m_Index; }
  const Data& Whole() const { return m_Data; }

 private:
  const Data& At(std::string_view key) const;
  std::string Raw(std::string_view key) const;

  const Data& m_Data;
  int m_Index;
  Columns* m_Asked;
};

// False when the text is no whole number; blanks around it are allowed.
bool ParseInt(std::string_view text, int64_t& value);

// Writes out the rows that a table gives as a rule: see assets/data/README.md. A rule that is wrong gives no row, and
// `fail` hears why. `sources` gets the number of the rule behind each row.
Data::List WrittenOut(const Data::List& rules, const std::function<void(size_t rule, const std::string& why)>& fail,
                      std::vector<size_t>* sources = nullptr);
