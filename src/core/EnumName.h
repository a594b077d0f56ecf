#pragma once

#include <array>
#include <string>
#include <string_view>
#include <utility>

// What the compiler calls this value: "… E V = Item::GEM; …" with an enumerator, "… E V = (Item)99; …" without one.
template <class E, E V>
constexpr std::string_view EnumeratorName() {
  std::string_view name = __PRETTY_FUNCTION__;
  name = name.substr(name.find("E V = ") + 6);
  name = name.substr(0, name.find_first_of(";]"));
  return name[0] == '(' ? std::string_view{} : name.substr(name.rfind(':') + 1);
}

// The enumerator's name as the code spells it; the decimal number of a value without one.
template <class E>
std::string EnumName(E value) {
  static constexpr auto names = []<int... I>(std::integer_sequence<int, I...>) {
    return std::array{EnumeratorName<E, static_cast<E>(I)>()...};
  }
  (std::make_integer_sequence<int, 128>());
  const int i = int(value);
  return i >= 0 && i < int(names.size()) && !names[i].empty() ? std::string(names[i]) : std::to_string(i);
}
