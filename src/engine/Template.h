#pragma once

#include <string>
#include <string_view>

#include "engine/Data.h"
#include "engine/Vec2.h"

class Object;

// A template by name: the JSON tree from which objects are made. Tests false when the name is unknown.
class Template {
 public:
  Template() = default;
  explicit Template(std::string_view name) : m_Name(name) {}
  const std::string& Name() const { return m_Name; }
  explicit operator bool() const;
  // Null, and one log line, when the template can't be had.
  Object* Make(Object* parent = nullptr) const;
  Object* Make(Vec2 position, double angle = 0) const;
  bool operator==(const Template&) const = default;

  bool FromData(const Data& data);
  Data ToData() const { return m_Name; }

 private:
  std::string m_Name;
};
