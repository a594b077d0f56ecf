/*
 * Lets a class list its fields once and derives reading and writing from that list. RECORD and
 * FIELDS generate VisitFields, which hands a visitor the name and a reference of the listed
 * fields. FieldReader and FieldWriter are such visitors: they look up or set the name in a Data
 * table and call FromData or ToData for the field. Those two choose a form by type at compile time
 * and come back to VisitFields for nested records, so the whole structure is walked recursively.
 */
#pragma once

#include <array>
#include <concepts>
#include <cstdlib>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/Data.h"
#include "engine/Mistakes.h"
#include "engine/Vec2.h"

// A class names its fields once; templates, saved records and messages all read and write that list.
//   struct Card { int id; double power; RECORD(id, power) };
//   class OnceSpawner : public Spawner { FIELDS(Spawner, m_Points, m_IsFixInfoByWorld) … };
#define RECORD(...)                                                 \
  template <class Visitor>                                          \
  void VisitFields([[maybe_unused]] Visitor& visitor) {             \
    ForEachField(visitor, #__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__); \
  }
// Base fields are visited first, then the class's own. The base must have a VisitFields too, so a
// hierarchy starts with a class that gets it from RECORD or writes it itself.
#define FIELDS(BASE, ...)                                         \
  using FieldsBase = BASE;                                        \
  static constexpr std::string_view kOwnFields = #__VA_ARGS__;    \
  template <class Visitor>                                        \
  void VisitOwnFields([[maybe_unused]] Visitor& visitor) {        \
    ForEachField(visitor, kOwnFields __VA_OPT__(, ) __VA_ARGS__); \
  }                                                               \
  template <class Visitor>                                        \
  void VisitFields(Visitor& visitor) {                            \
    BASE::VisitFields(visitor);                                   \
    VisitOwnFields(visitor);                                      \
  }

// Methods that clips, buttons and messages may call by name. They take nothing or one plain value.
#define HANDLERS(BASE, ...)                      \
  template <class Self, class Visitor>           \
  static void VisitHandlers(Visitor& visitor) {  \
    BASE::template VisitHandlers<BASE>(visitor); \
    FOR_EACH(HANDLER_, __VA_ARGS__)              \
  }
#define HANDLER_(name) visitor(#name, &Self::name);

#define FOR_EACH_PARENS ()
// The nesting makes the preprocessor scan the list again and again, and one scan unfolds one more
// step. The number of scans is fixed, so a very long list would need another level here.
#define FOR_EACH_EXPAND(...) FOR_EACH_EXPAND2(FOR_EACH_EXPAND2(FOR_EACH_EXPAND2(FOR_EACH_EXPAND2(__VA_ARGS__))))
#define FOR_EACH_EXPAND2(...) FOR_EACH_EXPAND1(FOR_EACH_EXPAND1(FOR_EACH_EXPAND1(FOR_EACH_EXPAND1(__VA_ARGS__))))
#define FOR_EACH_EXPAND1(...) __VA_ARGS__
#define FOR_EACH(macro, ...) __VA_OPT__(FOR_EACH_EXPAND(FOR_EACH_STEP(macro, __VA_ARGS__)))
// A macro doesn't expand inside itself, so the step leaves FOR_EACH_AGAIN apart from its
// parentheses until the next scan. With the names A, B the first scan gives HANDLER_(A), and a
// later one turns the rest into HANDLER_(B).
#define FOR_EACH_STEP(macro, first, ...) macro(first) __VA_OPT__(FOR_EACH_AGAIN FOR_EACH_PARENS(macro, __VA_ARGS__))
#define FOR_EACH_AGAIN() FOR_EACH_STEP

// The next name of a list such as "m_HP, m_Speed", without its blanks.
constexpr std::string_view TakeName(std::string_view& names) {
  // From "m_HP, m_Speed" this takes "m_HP" and leaves " m_Speed", whose blank is skipped at the
  // next call. At least one name must be left, or substr throws.
  const size_t start = names.find_first_not_of(" \n\t");
  const size_t comma = names.find(',');
  std::string_view name = names.substr(start, comma == names.npos ? names.npos : comma - start);
  names = comma == names.npos ? std::string_view{} : names.substr(comma + 1);
  return name.substr(0, name.find_last_not_of(" \n\t") + 1);
}

// The fold over the comma operator runs from left to right, which pairs the first name with the
// first field and so on. `names` is a copy, so the caller's list isn't used up.
template <class Visitor, class... Fields>
void ForEachField(Visitor& visitor, [[maybe_unused]] std::string_view names, Fields&... fields) {
  (visitor(TakeName(names), fields), ...);
}

// Types with a form of their own offer `Data ToData() const` and `bool FromData(const Data&)`.
template <class T>
concept HasOwnForm = requires(T& value, const Data& data) {
  { value.FromData(data) } -> std::convertible_to<bool>;
  { value.ToData() } -> std::convertible_to<Data>;
};

template <class T>
struct IsList : std::false_type {};
template <class T, class A>
struct IsList<std::vector<T, A>> : std::true_type {};
template <class T>
struct IsArray : std::false_type {};
template <class T, size_t N>
struct IsArray<std::array<T, N>> : std::true_type {};
template <class T>
struct IsMap : std::false_type {};
template <class K, class T, class C, class A>
struct IsMap<std::map<K, T, C, A>> : std::true_type {};
template <class T>
struct IsHolder : std::false_type {};
template <class T>
struct IsHolder<std::optional<T>> : std::true_type {};
template <class T>
struct IsHolder<std::shared_ptr<T>> : std::true_type {};

// Reads a value of any listed kind. False, and the value stays, when the data has another kind; see Refusals for why.
template <class T>
bool FromData(const Data& data, T& value);
// Both are declared ahead because the visitors below call them for types such as int, where only
// declarations seen so far are found.
template <class T>
Data ToData(const T& value);

struct FieldReader {
  const Data& data;
  template <class T>
  void operator()(std::string_view name, T& field) {
    // A missing or null key leaves the field as it was, so data can be laid over values already
    // set. A refused field doesn't stop the others.
    if (const Data& found = data[name]; !found.IsNone()) FromData(found, field);
  }
};

struct FieldWriter {
  Data data = Data::Table{};
  template <class T>
  void operator()(std::string_view name, T& field) {
    data.Set(name, ToData(field));
  }
};

// The first matching branch wins, so the order matters: a form of the type's own comes before all
// others, and bool comes before the integers, to which it belongs as well.
template <class T>
bool FromData(const Data& data, T& value) {
  if constexpr (HasOwnForm<T>) {
    return value.FromData(data) || Refused(data, "of the right kind");
  } else if constexpr (std::is_same_v<T, bool>) {
    if (!data.IsFlag() && !data.IsNumber()) return Refused(data, "true or false");
    value = data.Flag();
  } else if constexpr (std::is_enum_v<T>) {
    if (!data.IsNumber()) return Refused(data, "a number");
    value = static_cast<T>(data.Int());
  } else if constexpr (std::is_integral_v<T>) {
    if (!data.IsNumber()) return Refused(data, "a number");
    // Int would clamp a 64-bit value such as 5000000000 to 2147483647.
    if constexpr (sizeof(T) == 8)
      value = static_cast<T>(data.Whole());
    else
      value = static_cast<T>(data.Int());
  } else if constexpr (std::is_floating_point_v<T>) {
    if (!data.IsNumber()) return Refused(data, "a number");
    value = static_cast<T>(data.Decimal());
  } else if constexpr (std::is_same_v<T, std::string>) {
    if (!data.IsText()) return Refused(data, "a text");
    value = data.Text();
  } else if constexpr (std::is_same_v<T, Data>) {
    value = data;
  } else if constexpr (std::is_same_v<T, Vec2>) {
    if (data.Count() != 2 || !data[0].IsNumber() || !data[1].IsNumber()) return Refused(data, "[x, y]");
    value = {data[0].Decimal(), data[1].Decimal()};
  } else if constexpr (std::is_same_v<T, Color>) { // [r, g, b] or [r, g, b, a], 0 to 1
    if (data.Count() < 3 || !data[0].IsNumber()) return Refused(data, "[r, g, b]");
    // Without a fourth element data[3] is empty and alpha becomes 1.
    value = {float(data[0].Decimal()), float(data[1].Decimal()), float(data[2].Decimal()), float(data[3].Decimal(1))};
  } else if constexpr (IsList<T>::value) {
    if (!data.IsList()) return Refused(data, "a list");
    // The new list replaces the old contents. For numbers, [1, "x", 3] becomes 1, 0, 3 while
    // refusals are heard, and 1, 3 otherwise.
    T list;
    for (const Data& item : data.Items()) {
      typename T::value_type element{};
      // Where content has a mistake, a default keeps the place, so that the rest doesn't move up.
      if (FromData(item, element) || Refusals::AreHeard()) list.push_back(std::move(element));
    }
    value = std::move(list);
  } else if constexpr (IsArray<T>::value) {
    if (!data.IsList()) return Refused(data, "a list");
    // Surplus items are ignored; elements without an item, or with a refused one, keep their
    // value.
    for (size_t i = 0; i < std::min(value.size(), data.Count()); ++i) FromData(data[i], value[i]);
  } else if constexpr (IsMap<T>::value) {
    if (!data.IsTable()) return Refused(data, "a table");
    T map;
    for (const auto& [key, item] : data.Rows()) {
      typename T::mapped_type element{};
      if (!FromData(item, element)) continue;
      if constexpr (std::is_same_v<typename T::key_type, std::string>) {
        map.insert_or_assign(key, std::move(element));
      } else {
        // Table keys are text, so "12" becomes 12 here, the reverse of to_string in ToData.
        map.insert_or_assign(static_cast<typename T::key_type>(std::atoi(key.c_str())), std::move(element));
      }
    }
    value = std::move(map);
  } else if constexpr (IsHolder<T>::value) {
    if (data.IsNone()) return false;
    using Inner = std::remove_reference_t<decltype(*value)>;
    // Filled first and stored only on success. A shared_ptr gets a new object, so other owners of
    // the old one don't see the change.
    Inner inner{};
    if (!FromData(data, inner)) return false;
    if constexpr (std::is_same_v<T, std::shared_ptr<Inner>>)
      value = std::make_shared<Inner>(std::move(inner));
    else
      value = std::move(inner);
  } else {
    // Records are read in place, and the result is true even when single fields were refused.
    if (!data.IsTable()) return Refused(data, "a table");
    FieldReader reader{data};
    value.VisitFields(reader);
  }
  return true;
}

template <class T>
Data ToData(const T& value) {
  if constexpr (HasOwnForm<T>) {
    return value.ToData();
  } else if constexpr (std::is_enum_v<T>) {
    return int64_t(value);
  } else if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, std::string> || std::is_same_v<T, Data>) {
    return value;
  } else if constexpr (std::is_integral_v<T>) {
    return int64_t(value);
  } else if constexpr (std::is_floating_point_v<T>) {
    return double(value);
  } else if constexpr (std::is_same_v<T, Vec2>) {
    return Data::List{value.x, value.y};
  } else if constexpr (std::is_same_v<T, Color>) {
    return Data::List{double(value.r), double(value.g), double(value.b), double(value.a)};
  } else if constexpr (IsList<T>::value || IsArray<T>::value) {
    Data::List list;
    // A std::vector<bool> may hand out a proxy instead of a bool; the cast makes sure that ToData
    // sees the element type.
    for (const auto& item : value) list.push_back(ToData(static_cast<const typename T::value_type&>(item)));
    return list;
  } else if constexpr (IsMap<T>::value) {
    Data table = Data::Table{};
    for (const auto& [key, item] : value) {
      if constexpr (std::is_same_v<typename T::key_type, std::string>) {
        table.Set(key, ToData(item));
      } else {
        table.Set(std::to_string(int(key)), ToData(item));
      }
    }
    return table;
  } else if constexpr (IsHolder<T>::value) {
    // An empty holder becomes null. Two pointers to one object are written as two separate values.
    return value ? ToData(*value) : Data();
  } else {
    FieldWriter writer;
    const_cast<T&>(value).VisitFields(writer); // the one list serves both ways; writing changes nothing
    // A member of a local isn't moved on return by itself; without std::move the table would be
    // copied.
    return std::move(writer.data);
  }
}
