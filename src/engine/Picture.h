#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/Data.h"
#include "engine/Vec2.h"

// A drawing by name. Art is SVG text: a file of assets/art/, or what a kit composes on demand. It is
// drawn once, at the size the screen needs, into an atlas. Unknown names test false and show a placeholder.
class Picture {
 public:
  Picture() = default;
  explicit Picture(std::string_view name);
  const std::string& Name() const;
  explicit operator bool() const; // whether there is such a drawing
  Vec2 Size() const;              // in units; 100 pixels of the drawing are one
  bool operator==(const Picture&) const = default;

  bool FromData(const Data& data);
  Data ToData() const { return Name(); }
  uint32_t Index() const { return m_Index; }

  static bool Exists(std::string_view name);
  // A PNG or JPEG file from outside, such as an avatar. Tests false when it is damaged or too large.
  static Picture FromFile(std::string_view name, std::string file);
  // A source of drawings that are made from tables: gives the SVG text for a name, or "".
  static void AddSource(std::string (*source)(std::string_view name));

 private:
  uint32_t m_Index = 0;
};
