/*
 * Reads typed values out of one row of a data table. Raw brings a value to text whether it was
 * stored as text or as a number, and the typed readers parse that text. Bad values are either
 * thrown as errors that name the key or told to Refusals while reading goes on, depending on the
 * reader.
 */
#include "data/Row.h"

#include <charconv>
#include <limits>
#include <stdexcept>

#include "core/Format.h"
#include "data/GameData.h"
#include "engine/Log.h"

namespace {

std::string Reason(std::string_view key, const std::string& text, const char* kind) {
  return "\"" + std::string(key) + "\" is " + (text.empty() ? "empty" : text) + ", not " + kind;
}

[[noreturn]] void Fail(std::string_view key, const std::string& text, const char* kind) {
  throw std::runtime_error(Reason(key, text, kind));
}

template <class Number>
bool IsNumberIn(std::string_view text, Number& value) {
  text = Trimmed(text);
  // from_chars takes no leading plus, so one is removed first.
  if (text.starts_with('+')) text.remove_prefix(1);
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // The whole text must be used up: "12a" fails, though value may already hold 12, so callers must
  // check the result.
  return error == std::errc() && end == text.data() + text.size() && !text.empty();
}

}

bool ParseInt(std::string_view text, int64_t& value) { return IsNumberIn(text, value); }

const Data& Row::At(std::string_view key) const {
  if (m_Asked && !m_Asked->contains(key)) m_Asked->emplace(key);
  return m_Data[key];
}

std::string Row::Raw(std::string_view key) const {
  const Data& value = At(key);
  if (value.IsNone()) throw std::runtime_error("\"" + std::string(key) + "\" is missing");
  return value.IsText() ? value.Text() : value.Write();
}

int Row::Int(std::string_view key) const {
  const int64_t value = Long(key);
  // Checked before the cast, which would otherwise quietly change a number too large for int.
  if (value < std::numeric_limits<int>::min() || value > std::numeric_limits<int>::max())
    Fail(key, std::to_string(value), "within the range of whole numbers");
  return int(value);
}

int64_t Row::Long(std::string_view key) const {
  int64_t value = 0;
  if (const std::string text = Raw(key); !ParseInt(text, value)) Fail(key, text, "a whole number");
  return value;
}

double Row::Double(std::string_view key, double otherwise) const {
  if (!Has(key)) return otherwise;
  const std::string raw = Raw(key);
  double value = 0;
  if (!IsNumberIn(raw, value)) Fail(key, raw, "a number");
  return value;
}

float Row::Decimal(std::string_view key) const {
  if (!Has(key)) return 0;
  const std::string raw = Raw(key);
  double number = 0;
  // Unlike Double, a bad text does not throw here: it is reported and ParseFloat still decides the
  // result. A blank text is not reported.
  if (!Trimmed(raw).empty() && !IsNumberIn(raw, number)) Refusals::Tell(Reason(key, raw, "a number"));
  return GameData::ParseFloat(raw);
}

bool Row::Flag(std::string_view key) const {
  if (!Has(key)) return false;
  const std::string raw = Raw(key);
  std::string text(Trimmed(raw));
  std::ranges::transform(text, text.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
  // Case and outer spaces do not matter, but 1 and 0 are refused.
  if (text != "true" && text != "false") Fail(key, raw, "true or false");
  return text == "true";
}

std::string Row::Text(std::string_view key, std::string_view otherwise) const {
  // A number under a key ending in "Name" is reported, yet still returned as text.
  if (key.ends_with("Name") && At(key).IsNumber()) Refusals::Tell(Reason(key, Raw(key), "a text"));
  return Has(key) ? Raw(key) : std::string(otherwise);
}

BigNumber Row::Big(std::string_view key) const {
  if (!Has(key)) return {};
  const std::string text = Raw(key);
  const auto value = BigNumber::ParseFromCharacterFormat(text);
  if (!value) Fail(key, text, "a number");
  return *value;
}

// Skips entries that are no ids: "3, 7,x" gives 3 and 7. An empty text gives an empty list.
std::vector<int> Row::IDs(std::string_view key, bool isLogged) const {
  std::vector<int> ids;
  if (!Has(key)) return ids;
  const std::string raw = Raw(key);
  for (std::string_view rest = raw; !raw.empty();) {
    const size_t comma = rest.find(',');
    const std::string_view entry = rest.substr(0, comma);
    int64_t id = 0;
    // The second test rejects numbers that do not fit an int.
    if (ParseInt(entry, id) && id == int(id)) {
      ids.push_back(int(id));
    } else if (isLogged) {
      Log::Warn("Errr " + std::to_string(m_Index) + " e \"" + std::string(entry) + "\" in \"" + std::string(key) +
                "\" is no id");
    }
    if (comma == rest.npos) break;
    rest.remove_prefix(comma + 1);
  }
  return ids;
}

std::vector<int> Row::StrictIDs(std::string_view key) const {
  const std::string raw = Raw(key);
  std::vector<int> ids = IDs(key);
  // One id is expected per comma plus one, so "1,x" fails with one id instead of two, and so does
  // an empty text.
  if (ids.size() != size_t(std::ranges::count(raw, ',')) + 1) Fail(key, raw, "a list of ids");
  return ids;
}
