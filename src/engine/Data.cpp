#include "engine/Data.h"

#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>

namespace {

const Data kNone;

template <class T>
T Clamped(double value) {
  if (std::isnan(value)) return 0;
  if (value <= static_cast<double>(std::numeric_limits<T>::min())) return std::numeric_limits<T>::min();
  if (value >= static_cast<double>(std::numeric_limits<T>::max())) return std::numeric_limits<T>::max();
  return static_cast<T>(value);
}

// Builds the value while the text is read.
class Builder : public nlohmann::json_sax<nlohmann::json> {
 public:
  explicit Builder(Data& root) : m_Open{&root} {}

  bool null() override { return Put({}); }
  bool boolean(bool value) override { return Put(value); }
  bool number_integer(number_integer_t value) override { return Put(value); }
  bool number_unsigned(number_unsigned_t value) override {
    if (value > uint64_t(std::numeric_limits<int64_t>::max())) return Put(double(value));
    return Put(int64_t(value));
  }
  bool number_float(number_float_t value, const string_t&) override { return Put(value); }
  bool string(string_t& value) override { return Put(std::move(value)); }
  bool binary(binary_t&) override { return false; }
  bool start_object(size_t) override { return Open(Data::Table{}); }
  bool start_array(size_t) override { return Open(Data::List{}); }
  bool end_object() override { return Close(); }
  bool end_array() override { return Close(); }
  bool key(string_t& name) override {
    m_Key = std::move(name);
    return true;
  }
  bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& failure) override {
    error = failure.what();
    if (const size_t start = error.find("] "); start != error.npos) error.erase(0, start + 2);
    return false;
  }

  std::string error;

 private:
  Data* Place(Data value) {
    Data* top = m_Open.back();
    if (m_Open.size() == 1) return &(*top = std::move(value));
    if (top->IsTable()) return &top->Set(m_Key, std::move(value));
    top->Add(std::move(value));
    return const_cast<Data*>(&top->Items().back());
  }
  bool Put(Data value) {
    Place(std::move(value));
    return true;
  }
  bool Open(Data value) {
    if (m_Open.size() > 200) {
      error = "nested too deeply";
      return false;
    }
    m_Open.push_back(Place(std::move(value)));
    return true;
  }
  bool Close() {
    m_Open.pop_back();
    return true;
  }

  std::vector<Data*> m_Open;
  std::string m_Key;
};

nlohmann::ordered_json Converted(const Data& data) {
  if (data.IsFlag()) return data.Flag();
  if (data.IsText()) return data.Text();
  if (data.IsList()) {
    auto list = nlohmann::ordered_json::array();
    for (const Data& item : data.Items()) list.push_back(Converted(item));
    return list;
  }
  if (data.IsTable()) {
    auto table = nlohmann::ordered_json::object();
    auto& rows = table.get_ref<nlohmann::ordered_json::object_t&>();
    for (const auto& [key, item] : data.Rows()) rows.push_back({key, Converted(item)});
    return table;
  }
  if (!data.IsNumber()) return nullptr;
  const double decimal = data.Decimal();
  if (const int64_t whole = data.Whole(); double(whole) == decimal) return whole;
  return decimal;
}

}

bool Data::Flag(bool otherwise) const {
  if (const bool* flag = std::get_if<bool>(&m_Value)) return *flag;
  return IsNumber() ? Decimal() != 0 : otherwise;
}

int Data::Int(int otherwise) const {
  if (!IsNumber() && !IsFlag()) return otherwise;
  return static_cast<int>(
      std::clamp<int64_t>(Whole(), std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

int64_t Data::Whole(int64_t otherwise) const {
  if (const int64_t* whole = std::get_if<int64_t>(&m_Value)) return *whole;
  if (const double* decimal = std::get_if<double>(&m_Value)) return Clamped<int64_t>(*decimal);
  if (const bool* flag = std::get_if<bool>(&m_Value)) return *flag;
  return otherwise;
}

double Data::Decimal(double otherwise) const {
  if (const double* decimal = std::get_if<double>(&m_Value)) return *decimal;
  if (const int64_t* whole = std::get_if<int64_t>(&m_Value)) return static_cast<double>(*whole);
  return otherwise;
}

const std::string& Data::Text() const {
  static const std::string empty;
  const std::string* text = std::get_if<std::string>(&m_Value);
  return text ? *text : empty;
}

size_t Data::Count() const { return IsTable() ? Rows().size() : Items().size(); }

const Data& Data::operator[](size_t i) const {
  const List& items = Items();
  return i < items.size() ? items[i] : kNone;
}

const Data& Data::operator[](std::string_view key) const {
  const Data* found = const_cast<Data*>(this)->Find(key);
  return found ? *found : kNone;
}

bool Data::Has(std::string_view key) const { return const_cast<Data*>(this)->Find(key); }

const Data::List& Data::Items() const {
  static const List empty;
  const List* list = std::get_if<List>(&m_Value);
  return list ? *list : empty;
}

const Data::Table& Data::Rows() const {
  static const Table empty;
  const Table* table = std::get_if<Table>(&m_Value);
  return table ? *table : empty;
}

void Data::Add(Data value) {
  if (!IsList()) m_Value = List{};
  std::get<List>(m_Value).push_back(std::move(value));
}

Data& Data::Set(std::string_view key, Data value) {
  if (!IsTable()) m_Value = Table{};
  if (Data* found = Find(key)) return *found = std::move(value);
  return std::get<Table>(m_Value).emplace_back(key, std::move(value)).second;
}

void Data::Remove(std::string_view key) {
  if (Table* table = std::get_if<Table>(&m_Value))
    std::erase_if(*table, [key](const auto& row) { return row.first == key; });
}

Data* Data::Find(std::string_view key) {
  Table* table = std::get_if<Table>(&m_Value);
  if (!table) return nullptr;
  for (auto& [name, value] : *table)
    if (name == key) return &value;
  return nullptr;
}

bool Data::Parse(std::string_view text, Data& value, std::string* error) {
  Data parsed;
  Builder builder(parsed);
  const bool isRead = nlohmann::json::sax_parse(text, &builder) && builder.error.empty();
  if (isRead) value = std::move(parsed);
  if (error) *error = builder.error;
  return isRead;
}

std::string Data::Write(int indent) const {
  return Converted(*this).dump(indent, ' ', false, nlohmann::ordered_json::error_handler_t::replace);
}
