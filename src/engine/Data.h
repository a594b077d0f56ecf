#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

// A JSON value. Reading never fails: a missing key or element is an empty value, and a value of
// another kind gives the default, so that content can be read without a check at every step.
class Data {
 public:
  using List = std::vector<Data>;
  using Table = std::vector<std::pair<std::string, Data>>; // in the order of the file

  Data() = default;
  Data(bool value) : m_Value(value) {}
  Data(int value) : m_Value(int64_t{value}) {}
  Data(int64_t value) : m_Value(value) {}
  Data(double value) : m_Value(value) {}
  Data(const char* value) : m_Value(std::string(value)) {}
  Data(std::string value) : m_Value(std::move(value)) {}
  Data(List value) : m_Value(std::move(value)) {}
  Data(Table value) : m_Value(std::move(value)) {}

  bool IsNone() const { return m_Value.index() == 0; }
  bool IsFlag() const { return std::holds_alternative<bool>(m_Value); }
  bool IsNumber() const { return std::holds_alternative<int64_t>(m_Value) || std::holds_alternative<double>(m_Value); }
  bool IsText() const { return std::holds_alternative<std::string>(m_Value); }
  bool IsList() const { return std::holds_alternative<List>(m_Value); }
  bool IsTable() const { return std::holds_alternative<Table>(m_Value); }

  // Numbers convert among each other, clamped to the range asked for. Texts don't.
  bool Flag(bool otherwise = false) const;
  int Int(int otherwise = 0) const;
  int64_t Whole(int64_t otherwise = 0) const;
  double Decimal(double otherwise = 0) const;
  const std::string& Text() const; // "" for other kinds

  size_t Count() const; // of a list or table
  const Data& operator[](size_t i) const;
  const Data& operator[](std::string_view key) const;
  const Data& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
  const Data& operator[](int i) const { return (*this)[size_t(i)]; }
  bool Has(std::string_view key) const;
  const List& Items() const;
  const Table& Rows() const;

  void Add(Data value);                        // turns an empty value into a list
  Data& Set(std::string_view key, Data value); // turns an empty value into a table
  void Remove(std::string_view key);
  Data* Find(std::string_view key); // null when there is none

  // False, with the place of the first error in `error`, when the text is no JSON.
  static bool Parse(std::string_view text, Data& value, std::string* error = nullptr);
  std::string Write(int indent = -1) const;
  bool operator==(const Data&) const = default;

 private:
  std::variant<std::monostate, bool, int64_t, double, std::string, List, Table> m_Value;
};
