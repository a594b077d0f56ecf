#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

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
  Object* Make(Object* parent, Vec2 position, double angle, bool isPlaced) const;
  std::string m_Name;
};

// All templates: the tables in assets/templates/ and assets/screens/, other files below assets/ by their path
// ("levels/Level_1"), and what rules make. A node:
//   {"name", "base", "tag", "layer", "position", "angle", "scale", "active", "rect", "anchor",
//    "ClassName": {fields} or [{fields}, …], "children": [nodes]}
// "base" names another template, of which the node says only what differs; children meet by their names.
// A family is one table with a row for each member, whose columns are fields:
//   {"base": "Bullet", "columns": ["Sprite.Image", "CircleTrigger.Radius"], "rows": {"RedBullet": ["red", 0.2]}}
class Templates {
 public:
  // A rule is asked for the node of a name that no file has, and gives nothing for names that aren't its own.
  // The answer is kept.
  static bool AddSource(std::function<Data(std::string_view name)> rule);
  static void Add(std::string_view name, Data node);
  static bool Exists(std::string_view name);
  static const Data& Get(std::string_view name); // the node with its bases worked in
  static std::vector<std::string> Names();       // of the tables
  // Reads every template that is known; each fault is a log line. Gives the number of faults.
  static int Check();

 private:
  friend class Template;
  friend class Scenes;
  friend class Object;
  struct Node;
  struct Maker;
  static const Node* Compiled(std::string_view name);
  static void MakeRoots(std::string_view name); // a scene: each child of the node is a root
};
