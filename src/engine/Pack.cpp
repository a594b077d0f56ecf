/*
 * Writes Data as MessagePack bytes and reads it back. PutValue goes through a value recursively
 * and picks a compact form for each part, while Reader takes bytes off the front of a view and
 * also accepts forms that PutValue doesn't write. Any failure in a nested value ends the whole
 * reading, and the caller's value is set only on success.
 */
#include "engine/Pack.h"

#include <bit>
#include <cstring>

namespace {

// Read calls itself for each level, so this bounds the stack that nested lists and tables can use.
// The outermost value has depth 0.
constexpr int kDeepest = 64;

template <class T>
void Put(std::string& out, int mark, T value) {
  out += char(mark);
  // The highest byte goes first: 300 as an int16_t gives 0xd1, 0x01, 0x2c.
  for (int shift = int(sizeof(T)) * 8 - 8; shift >= 0; shift -= 8) out += char(uint64_t(value) >> shift);
}

void PutWhole(std::string& out, int64_t value) {
  // These fit in the mark itself: 5 is the byte 0x05 and -1 is 0xff. Larger ones take the smallest
  // signed form, so 200 needs 16 bits.
  if (value >= -32 && value <= 127) {
    out += char(value);
  } else if (value == int8_t(value)) {
    Put(out, 0xd0, int8_t(value));
  } else if (value == int16_t(value)) {
    Put(out, 0xd1, int16_t(value));
  } else if (value == int32_t(value)) {
    Put(out, 0xd2, int32_t(value));
  } else {
    Put(out, 0xd3, value);
  }
}

// The head of a text, list or table: short forms hold up to `shortest` in the mark itself.
void PutCount(std::string& out, size_t count, size_t shortest, int mark, int mark8, int mark16) {
  // A text of 5 bytes gets the mark 0xa5, a list of 3 items 0x93. A `mark8` of 0 means the kind
  // has no form with an 8-bit count, and the 32-bit mark follows the 16-bit one directly.
  if (count < shortest) {
    out += char(mark | int(count));
  } else if (mark8 && count <= 0xff) {
    Put(out, mark8, uint8_t(count));
  } else if (count <= 0xffff) {
    Put(out, mark16, uint16_t(count));
  } else {
    Put(out, mark16 + 1, uint32_t(count));
  }
}

void PutText(std::string& out, std::string_view text) {
  PutCount(out, text.size(), 32, 0xa0, 0xd9, 0xda);
  out += text;
}

void PutValue(std::string& out, const Data& value) {
  if (value.IsTable()) {
    PutCount(out, value.Count(), 16, 0x80, 0, 0xde);
    for (const auto& [name, item] : value.Rows()) {
      PutText(out, name);
      PutValue(out, item);
    }
  } else if (value.IsList()) {
    PutCount(out, value.Count(), 16, 0x90, 0, 0xdc);
    for (const Data& item : value.Items()) PutValue(out, item);
  } else if (value.IsText()) {
    PutText(out, value.Text());
  } else if (value.IsFlag()) {
    out += char(value.Flag() ? 0xc3 : 0xc2);
  } else if (value == Data(value.Whole())) {
    PutWhole(out, value.Whole());
  } else if (value.IsNumber()) {
    const double decimal = value.Decimal();
    // The short form is taken only when nothing is lost: 0.5 fits a float, 0.1 needs the double.
    if (double(float(decimal)) == decimal)
      Put(out, 0xca, std::bit_cast<uint32_t>(float(decimal)));
    else
      Put(out, 0xcb, std::bit_cast<uint64_t>(decimal));
  } else {
    out += char(0xc0);
  }
}

class Reader {
 public:
  Reader(std::string_view bytes, size_t mostValues) : m_Left(bytes), m_MostValues(mostValues) {}
  std::string_view Left() const { return m_Left; }

  bool Read(Data& value, int depth = 0) {
    // Lists, tables and names count as values too: a list of 3 numbers uses up 4, a table of 2
    // numbers 5. The count wraps around after 0, which doesn't matter since this failure ends the
    // reading.
    if (m_Left.empty() || depth > kDeepest || m_MostValues-- == 0) return false;
    const int mark = Take<uint8_t>();
    if (mark < 0x80 || mark >= 0xe0) return Is(value, int64_t(int8_t(mark)));
    if (mark < 0x90) return ReadTable(value, size_t(mark & 15), depth);
    if (mark < 0xa0) return ReadList(value, size_t(mark & 15), depth);
    if (mark < 0xc0) return ReadText(value, size_t(mark & 31));
    const size_t size = kSizes[mark - 0xc0];
    // Checked once here for all marks below, because Take doesn't check. It covers only the number
    // or count after the mark; ReadText checks the text's own bytes.
    if (m_Left.size() < size) return false;
    switch (mark) {
      case 0xc0: return Is(value, Data());
      case 0xc2: return Is(value, false);
      case 0xc3: return Is(value, true);
      case 0xca: return Is(value, double(std::bit_cast<float>(Take<uint32_t>())));
      case 0xcb: return Is(value, std::bit_cast<double>(Take<uint64_t>()));
      case 0xcc: return Is(value, int64_t(Take<uint8_t>()));
      case 0xcd: return Is(value, int64_t(Take<uint16_t>()));
      case 0xce: return Is(value, int64_t(Take<uint32_t>()));
      case 0xcf: {
        const uint64_t whole = Take<uint64_t>();
        // A whole number above the int64_t range becomes a decimal, which may round it.
        return int64_t(whole) >= 0 ? Is(value, int64_t(whole)) : Is(value, double(whole));
      }
      case 0xd0: return Is(value, int64_t(int8_t(Take<uint8_t>())));
      case 0xd1: return Is(value, int64_t(int16_t(Take<uint16_t>())));
      case 0xd2: return Is(value, int64_t(int32_t(Take<uint32_t>())));
      case 0xd3: return Is(value, int64_t(Take<uint64_t>()));
      // Raw bytes and texts both become text.
      case 0xc4:
      case 0xd9: return ReadText(value, Take<uint8_t>());
      case 0xc5:
      case 0xda: return ReadText(value, Take<uint16_t>());
      case 0xc6:
      case 0xdb: return ReadText(value, Take<uint32_t>());
      case 0xdc: return ReadList(value, Take<uint16_t>(), depth);
      case 0xdd: return ReadList(value, Take<uint32_t>(), depth);
      case 0xde: return ReadTable(value, Take<uint16_t>(), depth);
      case 0xdf: return ReadTable(value, Take<uint32_t>(), depth);
      default: return false;
    }
  }

 private:
  // Bytes that follow the marks from 0xc0 on.
  static constexpr uint8_t kSizes[] = {0, 0, 0, 0, 1, 2, 4, 0, 0, 0, 4, 8, 1, 2, 4, 8,
                                       1, 2, 4, 8, 0, 0, 0, 0, 0, 1, 2, 4, 2, 4, 2, 4};

  static bool Is(Data& value, Data read) {
    value = std::move(read);
    return true;
  }
  template <class T>
  T Take() {
    uint64_t value = 0;
    // Undoes Put: the first byte ends up highest.
    for (size_t i = 0; i < sizeof(T); ++i) value = value << 8 | uint8_t(m_Left[i]);
    m_Left.remove_prefix(sizeof(T));
    return T(value);
  }
  bool ReadText(Data& value, size_t size) {
    // The size comes from the bytes and may be more than what is left.
    if (m_Left.size() < size) return false;
    value = std::string(m_Left.substr(0, size));
    m_Left.remove_prefix(size);
    return true;
  }
  bool ReadList(Data& value, size_t count, int depth) {
    Data::List list; // grows as it is read: the count is only a claim
    // A count far too large does no harm to memory: the first Read without bytes left fails.
    while (count-- > 0)
      if (!Read(list.emplace_back(), depth + 1)) return false;
    return Is(value, std::move(list));
  }
  bool ReadTable(Data& value, size_t count, int depth) {
    Data::Table table;
    while (count-- > 0) {
      Data key;
      auto& [name, item] = table.emplace_back();
      // Names go through Read as well, so they may have any text form, while a name that isn't
      // text refuses the whole table. Repeated names aren't looked for here.
      if (!Read(key, depth + 1) || !key.IsText() || !Read(item, depth + 1)) return false;
      name = key.Text();
    }
    return Is(value, std::move(table));
  }

  std::string_view m_Left;
  size_t m_MostValues;
};

}

std::string Pack(const Data& value) {
  std::string bytes;
  PutValue(bytes, value);
  return bytes;
}

bool UnpackNext(std::string_view& bytes, Data& value, size_t mostValues) {
  Reader reader(bytes, mostValues);
  if (!reader.Read(value)) return false;
  // Moves the caller's view past the value read, so that values packed one after another can be
  // taken in turn. On failure the view stays where it was.
  bytes = reader.Left();
  return true;
}

bool Unpack(std::string_view bytes, Data& value, size_t mostValues) {
  Data read;
  // Bytes left over after the value are a failure too. Reading into `read` first keeps the
  // caller's value unchanged in that case.
  if (!UnpackNext(bytes, read, mostValues) || !bytes.empty()) return false;
  value = std::move(read);
  return true;
}
