/*
 * Turns JSON text into a tree of Data values, answers lenient reads of that tree and writes it
 * back as text. Parse hands Builder to the JSON library, which calls it while reading, and Builder
 * hangs the values under the innermost open list or table. The getters look into the variant and
 * fall back to a default or a shared empty value. Write walks the tree recursively through
 * WriteValue.
 */
#include "engine/Data.h"

#include <charconv>
#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>

#include "engine/Crypto.h"
#include "engine/Mistakes.h"

namespace {

// The index operators return this for a missing key or element, so a chain such as
// data["a"]["b"][0] goes on without a check.
const Data kNone;

// Casting a double that the integer type can't hold is undefined, so the limits are tested first.
// The int64_t maximum rounds up to 2^63 as a double; thanks to >= that value gives the maximum and
// doesn't reach the cast. NaN would fail both comparisons.
template <class T>
T Clamped(double value) {
  if (std::isnan(value)) return 0;
  if (value <= double(std::numeric_limits<T>::min())) return std::numeric_limits<T>::min();
  if (value >= double(std::numeric_limits<T>::max())) return std::numeric_limits<T>::max();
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
    // The library reports whole numbers without a minus sign as unsigned. Above
    // 9223372036854775807 they become a double, which may lose the last digits but not the size.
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
  // Stores a value at the parser's position and returns its address, so that Open can go on
  // filling it. With only the root open, the value becomes the root itself.
  Data* Place(Data value) {
    Data* top = m_Open.back();
    if (m_Open.size() == 1) return &(*top = std::move(value));
    if (top->IsTable()) {
      // Asked before Set, which would add the key itself. The later value wins but takes the
      // earlier one's position.
      if (Refusals::AreHeard() && top->Has(m_Key)) Refusals::Tell("\"" + m_Key + "\" is there twice");
      return &top->Set(m_Key, std::move(value));
    }
    top->Add(std::move(value));
    return const_cast<Data*>(&top->Items().back());
  }
  bool Put(Data value) {
    Place(std::move(value));
    return true;
  }
  bool Open(Data value) {
    // The root entry counts too, so 200 nested containers pass and the 201st stops the parser.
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

  // The root, then the chain of open containers. The pointers lead into their parents' vectors and
  // stay valid because a parent gets no further value until its open child is closed.
  std::vector<Data*> m_Open;
  std::string m_Key;
};

void WriteText(std::string& out, std::string_view text) {
  const bool isAscii = std::ranges::all_of(text, [](char c) { return c >= 0; });
  const std::string whole = isAscii ? "" : Utf8(CodePoints(text)); // without damaged letters
  out += '"';
  for (const char c : isAscii ? text : std::string_view(whole)) {
    switch (c) {
      case '"': out += "\\\""; break;
      case '\\': out += "\\\\"; break;
      case '\n': out += "\\n"; break;
      case '\t': out += "\\t"; break;
      default:
        if (c >= 0 && c < ' ') {
          out += "\\u00";
          out += Hex({&c, 1});
        } else {
          out += c;
        }
    }
  }
  out += '"';
}

void WriteNumber(std::string& out, const Data& data) {
  const double decimal = data.Decimal();
  if (!std::isfinite(decimal)) return void(out += "null");
  char text[32];
  const int64_t whole = data.Whole();
  // A double without a fraction is written as an integer, 3.0 as 3, and comes back as int64_t. A
  // large int64_t passes the comparison too, as both sides round alike, and so keeps its exact
  // digits.
  const auto end = double(whole) == decimal ? std::to_chars(text, text + sizeof text, whole)
                                            : std::to_chars(text, text + sizeof text, decimal);
  out.append(text, end.ptr);
}

// With an indent of 0 and more every value has a line of its own.
void WriteValue(std::string& out, const Data& data, int indent, int depth) {
  // Serves both kinds of container. An empty one stays on one line; with an indent of 2, the
  // root's items stand 2 blanks in and its closing bracket 0.
  const auto list = [&](char open, char close, const auto& items, auto writeItem) {
    const auto line = [&](int level) {
      if (indent < 0) return;
      out += '\n';
      out.append(size_t(indent * level), ' ');
    };
    out += open;
    for (const auto& item : items) {
      if (&item != &items.front()) out += ',';
      line(depth + 1);
      writeItem(item);
    }
    if (!items.empty()) line(depth);
    out += close;
  };
  if (data.IsTable()) {
    list('{', '}', data.Rows(), [&](const auto& row) {
      WriteText(out, row.first);
      out += indent < 0 ? ":" : ": ";
      WriteValue(out, row.second, indent, depth + 1);
    });
  } else if (data.IsList()) {
    list('[', ']', data.Items(), [&](const Data& item) { WriteValue(out, item, indent, depth + 1); });
  } else if (data.IsText()) {
    WriteText(out, data.Text());
  } else if (data.IsNumber()) {
    WriteNumber(out, data);
  } else {
    out += data.IsFlag() ? (data.Flag() ? "true" : "false") : "null";
  }
}

}

bool Data::Flag(bool otherwise) const {
  if (const bool* flag = std::get_if<bool>(&m_Value)) return *flag;
  return IsNumber() ? Decimal() != 0 : otherwise;
}

int Data::Int(int otherwise) const {
  // Other kinds leave here because Whole would replace `otherwise` by its own default. 5000000000
  // becomes 2147483647, and true becomes 1.
  if (!IsNumber() && !IsFlag()) return otherwise;
  return int(std::clamp<int64_t>(Whole(), std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

int64_t Data::Whole(int64_t otherwise) const {
  if (const int64_t* whole = std::get_if<int64_t>(&m_Value)) return *whole;
  if (const double* decimal = std::get_if<double>(&m_Value)) return Clamped<int64_t>(*decimal);
  if (const bool* flag = std::get_if<bool>(&m_Value)) return *flag;
  return otherwise;
}

double Data::Decimal(double otherwise) const {
  if (const double* decimal = std::get_if<double>(&m_Value)) return *decimal;
  if (const int64_t* whole = std::get_if<int64_t>(&m_Value)) return double(*whole);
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

// A key whose value is null counts as present, although reading it gives an empty value.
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

// An existing key keeps its position. The returned reference points into the table's vector, so a
// later Set with a new key or a Remove can invalidate it.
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
  // Reads into a separate value, so that a text with an error in the middle leaves `value` as it
  // was. After success `error` is empty.
  Data parsed;
  Builder builder(parsed);
  const bool isRead = nlohmann::json::sax_parse(text, &builder) && builder.error.empty();
  if (isRead) value = std::move(parsed);
  if (error) *error = builder.error;
  return isRead;
}

std::string Data::Write(int indent) const {
  std::string text;
  WriteValue(text, *this, indent, 0);
  return text;
}
