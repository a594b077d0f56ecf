#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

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

  static bool Exists(std::string_view name); // without making the drawing
  // A PNG or JPEG file from outside, such as an avatar. False when it is damaged or too large; "" forgets it.
  static Picture FromFile(std::string_view name, std::string file);
  static std::vector<std::string> Names(); // to tell what a mistyped one may mean
  // Why a text isn't proper SVG, with the line; "" when it is.
  static std::string MistakeIn(std::string_view svg);

  // Drawings that are made from tables.
  struct Source {
    std::string (*draw)(std::string_view name);   // SVG text, or ""
    bool (*has)(std::string_view name) = nullptr; // says in less time whether it would draw
    const std::vector<std::string>& (*names)() = nullptr;
  };
  static void AddSource(Source source);

 private:
  uint32_t m_Index = 0;
};
