/*
 * Turns JSON files and rules into trees of objects. Written finds a template as it stands, Whole
 * lays it over its bases, Compile makes a Node tree of that, and Build makes the objects and
 * components. Fields are read only once the objects of a tree exist, so the order is Build, Bind,
 * World::Begin; Object::Copy keeps to the same order with Duplicate. Results stay in one shared
 * Library and in the map inside Compiled, and Templates::Add drops what it makes stale. Checks run
 * on the written form, and Fault tells a mistake with its place in the file.
 */
#include "engine/Template.h"

#include <unordered_set>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Places.h"
#include "engine/World.h"

// The compiled form, from which Build makes objects without going through the keys again. Made
// points at the fields kept in the parts, so a Node must live until Bind is done.
struct Templates::Node {
  struct Part {
    const ClassInfo* info;
    Data fields;
  };
  std::string name, tag;
  Vec2 position, scale{1, 1};
  double angle = 0;
  int layer = 0;
  bool isActive = true;
  std::vector<Part> parts;
  std::vector<Node> children;
};

namespace {

// Any key that isn't here is taken for the class of a component. ReadFolder also knows a file with
// a single template by these keys, so a new one changes how files are understood.
const std::vector<std::string> kNodeKeys = {"name",  "base",   "tag",  "layer",  "position", "angle",
                                            "scale", "active", "rect", "anchor", "children"};

// CheckShape accepts these words, but RectFields searches for pieces of them and doesn't use the
// list, so a new anchor has to suit that search too.
const std::vector<std::string> kAnchors = {"center",   "left",        "right",       "top",       "bottom", "topLeft",
                                           "topRight", "bottomLeft",  "bottomRight", "fill",      "fillX",  "fillY",
                                           "topfillX", "bottomfillX", "leftfillY",   "rightfillY"};

// One instance serves the whole program. The maps matter: callers keep pointers and references to
// entries of raw while further templates are added, and a std::map doesn't move its entries.
struct Library {
  std::map<std::string, Data, std::less<>> raw; // as written
  std::map<std::string, Data, std::less<>> whole;
  // missing has the names that Written looked for in vain, so that it needn't go to the disk
  // again. checked has those whose mistakes are told already.
  std::unordered_set<std::string> missing, checked;
  struct Home {
    std::string file;
    // The keys from the top of the file down to the template, empty when the file itself is the
    // template.
    JsonWay way;
  };
  std::map<std::string, Home, std::less<>> homes; // where each is written
  std::vector<std::function<Data(std::string_view)>> rules;
  // isChanged tells Compiled that its nodes may rest on templates that were replaced.
  bool isRead = false, isChanged = false;
};

Library& Known() {
  static Library library;
  return library;
}

// Counts the calls of Fault since Check last set it to 0, also those whose line Log::Once has
// logged before.
int g_Faults = 0;

// Joins the way to the template in its file with the way inside the template. Gives an empty text
// for a template without a home, such as one that code has added.
std::string PlaceAsWritten(std::string_view name, const JsonWay& way) {
  const auto found = Known().homes.find(name);
  if (found == Known().homes.end()) return "";
  JsonWay whole = found->second.way;
  whole.insert(whole.end(), way.begin(), way.end());
  return PlaceIn(found->second.file, whole);
}

// What is being read: a template by its name, or a key or a number in a list below that.
struct Spot {
  // In the outermost spot this is the template's name. Further in it is a key, or empty when
  // number holds the place in a list.
  std::string_view key;
  const Spot* outer = nullptr;
  int number = 0;

  // The new spot points at this one, so this one must outlive it. A chain like this lives on the
  // stack of the functions that check.
  Spot At(std::string_view inner) const { return {inner, this}; }
  Spot At(int inner) const { return {"", this, inner}; }
};

// Walks from the innermost spot outwards and puts each step in front, so the way reads from the
// outside in. The spots Orc, children, 2, angle give the way children, 2, angle, and the name Orc
// from the last spot reached.
void Fault(const Spot& spot, const std::string& what) {
  ++g_Faults;
  JsonWay way;
  const Spot* at = &spot;
  for (; at->outer; at = at->outer)
    way.insert(way.begin(), at->key.empty() ? std::to_string(at->number) : std::string(at->key));
  Log::Once("The template " + std::string(at->key) + " " + what + PlaceAsWritten(at->key, way));
}

// Runs a reading and tells what it refused.
template <class Read>
void Try(const Spot& spot, const std::string& part, Read read) {
  // Has to exist before the reading starts, as it gathers what is refused meanwhile.
  const Refusals refusals;
  read();
  for (const std::string& reason : refusals.reasons) Fault(spot, "has a mistake in " + part + ": " + reason);
}

bool IsNodeKey(const std::string& key) { return std::ranges::find(kNodeKeys, key) != kNodeKeys.end(); }

// "Sprite.Image" sets a field of a component, "angle" something of the node itself.
void SetColumn(Data& node, const std::string& column, const Data& value) {
  // Only the first dot parts the name, so "A.B.C" sets the field "B.C" of A.
  const size_t dot = column.find('.');
  if (dot == column.npos) {
    node.Set(column, value);
    return;
  }
  const std::string part = column.substr(0, dot);
  // Columns of the same component share one table, made by the first of them that has a value in
  // the row.
  if (!node.Has(part)) node.Set(part, Data::Table{});
  node.Find(part)->Set(column.substr(dot + 1), value);
}

void AddFrom(const std::string& file, const JsonWay& way, const std::string& name, Data node) {
  // Must come before Add, which erases the home of the name; after it, no double would be noticed.
  // The later template replaces the earlier one.
  if (const std::string other = PlaceAsWritten(name, {}); !other.empty())
    Log::Error("The template " + name + " is there twice:" + other + PlaceIn(file, way));
  Templates::Add(name, std::move(node));
  // Add has just erased the home, so this always stores the new place.
  Known().homes.try_emplace(name, file, way);
}

// Makes one template from each row of a family, with the family's base and the row's values under
// the columns' names. For a family "goblins" and a row "Grunt" the way is goblins, rows, Grunt.
void AddRows(const std::string& file, JsonWay way, const Data& family) {
  way.push_back("rows");
  const Data& columns = family["columns"];
  for (const auto& [name, row] : family["rows"].Rows()) {
    Data node = Data::Table{{"base", family["base"]}};
    // A short row and a none in it both leave the value to the base. Values beyond the last column
    // are dropped, and told below.
    for (size_t i = 0; i < std::min(row.Count(), columns.Count()); ++i)
      if (!row[i].IsNone()) SetColumn(node, columns[i].Text(), row[i]);
    way.push_back(name);
    AddFrom(file, way, name, std::move(node));
    way.pop_back();
    // Comes after AddFrom, since Fault finds the place through the home that it stores.
    if (row.Count() > columns.Count()) Fault({name}, "has more values than its family has columns");
  }
}

// A file that isn't there is no mistake and stays silent, because Written tries several paths.
// Content that can't be read or is no table is logged.
bool ReadFile(const std::string& path, Data& data) {
  std::string error;
  if (!Files::Exists(path)) return false;
  if (ReadContent(path, data, error) && data.IsTable()) return true;
  Log::Error(error.empty() ? path + " is no table" : error);
  return false;
}

void ReadFolder(const std::string& folder) {
  for (const std::string& name : Files::List(Files::Assets() + "/" + folder)) {
    const std::string file = Files::Assets() + "/" + folder + "/" + name;
    Data data;
    if (!name.ends_with(".json") || !ReadFile(file, data)) continue;
    // Asked first, because a family may have a "base", which is a node key and would make it look
    // like a single template.
    if (data.Has("rows")) {
      AddRows(file, {}, data);
    } else if (std::ranges::any_of(data.Rows(), [](const auto& row) { return IsNodeKey(row.first); })) {
      // Takes the name from the file without the 5 characters of ".json".
      AddFrom(file, {}, name.substr(0, name.size() - 5), std::move(data));
    } else {
      // None of the top keys is a node key here, so they are names of templates or families. A
      // template called "tag" or "name" in such a file would turn the whole file into a single
      // node.
      for (const auto& [own, node] : data.Rows())
        if (node.Has("rows"))
          AddRows(file, {own}, node);
        else
          AddFrom(file, {own}, own, node);
    }
  }
}

Library& Read() {
  Library& library = Known();
  if (library.isRead) return library;
  // Set before the reading, so that a call from within it returns at once instead of starting
  // over.
  library.isRead = true;
  ReadFolder("templates");
  // Comes second, so on equal names a screen replaces a template.
  ReadFolder("screens");
  return library;
}

// Looks among the known templates, then for a file of that name under templates, then directly
// under the assets, and last asks the rules in the order they were added. What is found goes into
// raw and isn't looked for again. Gives null for an empty or unknown name.
const Data* Written(std::string_view name) {
  Library& library = Read();
  if (const auto found = library.raw.find(name); found != library.raw.end()) return &found->second;
  if (name.empty() || library.missing.contains(std::string(name))) return nullptr;
  Data data;
  if (Files::IsInside(name)) {
    for (const char* folder : {"/templates/", "/"})
      if (const std::string file = Files::Assets() + folder + std::string(name) + ".json"; ReadFile(file, data)) {
        library.homes.try_emplace(std::string(name), file);
        break;
      }
    for (size_t i = 0; data.IsNone() && i < library.rules.size(); ++i)
      Guarded(name, [&] { data = library.rules[i](name); });
  }
  if (!data.IsNone()) return &(library.raw[std::string(name)] = std::move(data));
  // Stays until Add or AddSource clears the set, as either may bring the name.
  library.missing.emplace(name);
  return nullptr;
}

Data Whole(std::string_view name, const Data& node, int depth);

// What a node says laid over what its base says. Components meet field by field, children by their names.
Data Merged(std::string_view name, Data base, const Data& own, int depth) {
  for (const auto& [key, value] : own.Rows()) {
    if (key == "base") continue;
    if (key == "children") {
      // Works on a copy of the base's children, which keep their order; new ones go to the end.
      // Body and Head in the base with Head and Hat here give Body, Head, Hat. Since the list
      // grows during the loop, two children of the same name in one node also become one.
      Data::List children = base[key].Items();
      for (const Data& child : value.Items()) {
        const auto same = std::ranges::find_if(children, [&child = child](const Data& other) {
          return child["name"].IsText() && other["name"] == child["name"];
        });
        // A child without a name never matches and is added.
        if (same == children.end())
          children.push_back(Whole(name, child, depth + 1));
        else
          *same = child.Has("base") ? Whole(name, child, depth + 1) : Merged(name, std::move(*same), child, depth + 1);
      }
      base.Set(key, std::move(children));
    } else if (value.IsTable() && base[key].IsTable()) {
      // Goes one level deep: a field that is itself a table is replaced as a whole. So is a list,
      // such as several components of one class.
      for (const auto& [field, content] : value.Rows()) base.Find(key)->Set(field, content);
    } else {
      base.Set(key, value);
    }
  }
  return base;
}

Data Whole(std::string_view name, const Data& node, int depth) {
  Data base = Data::Table{};
  // The depth grows with each base and each level of children. Bases that go round, A on B and B
  // on A, end here with an empty table instead of endless recursion.
  if (const std::string& baseName = node["base"].Text(); depth > 40) {
    Fault({name}, "builds on itself");
    return base;
  } else if (!baseName.empty()) {
    if (const Data* found = Written(baseName)) base = Whole(name, *found, depth + 1);
    // A name isn't inherited. An "Orc" built on a "Monster" that names itself would otherwise make
    // objects with the monster's name.
    base.Remove("name");
  }
  return Merged(name, std::move(base), node, depth);
}

// The fields of a screen's rectangle from the short form, [x, y, width, height] at an anchor.
Data RectFields(const Data& rect, std::string_view anchor) {
  // The words are searched without their first letter, so "eft" fits both "left" and "topLeft". An
  // anchor with none of them means the center.
  const auto has = [anchor](std::string_view word) { return anchor.find(word) != anchor.npos; };
  const bool fillsX = anchor == "fill" || has("illX"), fillsY = anchor == "fill" || has("illY");
  const double x = has("eft") ? 0 : has("ight") ? 1 : 0.5, y = has("ottom") ? 0 : has("op") ? 1 : 0.5;
  const double a = rect[0].Decimal(), b = rect[1].Decimal(), c = rect[2].Decimal(), d = rect[3].Decimal();
  // On an axis that isn't filled, the numbers are a center and a size: [10, 20, 100, 40] at "left"
  // gives offsets from (-40, 0) to (60, 40). On a filled axis they are margins, in the order left,
  // top, right, bottom: [10, 20, 30, 40] at "fill" gives (10, 40) and (-30, -20).
  const Vec2 low{fillsX ? a : a - c / 2, fillsY ? d : b - d / 2},
      high{fillsX ? -c : a + c / 2, fillsY ? -b : b + d / 2};
  return Data::Table{{"AnchorMin", ToData(Vec2{fillsX ? 0 : x, fillsY ? 0 : y})},
                     {"AnchorMax", ToData(Vec2{fillsX ? 1 : x, fillsY ? 1 : y})},
                     {"OffsetMin", ToData(low)},
                     {"OffsetMax", ToData(high)}};
}

const std::vector<std::string>& FieldsOf(const ClassInfo& info) {
  static std::unordered_map<const ClassInfo*, std::vector<std::string>> known;
  const auto [found, isNew] = known.try_emplace(&info);
  // Each class describes its fields only once. The reference returned stays good, as an
  // unordered_map doesn't move its elements when it grows.
  if (isNew) info.describe(found->second);
  return found->second;
}

// Finds nothing, and tells only what can't be the name of an object.
class NoBinder : public Binder {
 public:
  Object* Find(std::string_view, const Data& data) override {
    // None passes, since a template may leave the field out.
    if (!data.IsNone() && !data.IsText()) Refused(data, "the name of an object");
    return nullptr;
  }
  std::vector<Object*> FindList(std::string_view, const Data& data) override {
    if (!data.IsNone() && !data.IsText() && !data.IsList()) Refused(data, "a list of objects");
    return {};
  }
  Component* Placeholder(std::string_view, const ClassInfo&) override { return nullptr; }
  Object* PlaceholderObject(std::string_view) override { return nullptr; }
  Object* CopyOf(Object* original) override { return original; }
};

}

struct Templates::Maker {
  static Node Compile(const Data& data, std::string_view ownName) {
    Node node;
    // Only a default; a "name" in the data replaces it in ReadOwn.
    node.name = ownName;
    ReadOwn(data, node);
    // The short form becomes an ordinary Rect component, ahead of the other parts.
    if (data.Has("rect")) AddPart(node, "Rect", RectFields(data["rect"], data["anchor"].Text()));
    for (const auto& [key, value] : data.Rows()) {
      if (IsNodeKey(key)) continue;
      // A list makes several components of the same class, one for each entry.
      if (value.IsList())
        for (const Data& fields : value.Items()) AddPart(node, key, fields);
      else
        AddPart(node, key, value);
    }
    for (const Data& child : data["children"].Items()) node.children.push_back(Compile(child, "Object"));
    return node;
  }

  // What a node says of the object itself.
  static void ReadOwn(const Data& data, Node& node) {
    const auto read = [&data](const char* key, auto& value) {
      // A missing key leaves the value as it is. CheckNode relies on that when it passes a table
      // with a single key.
      if (data.Has(key)) FromData(data[key], value);
    };
    read("name", node.name);
    read("tag", node.tag);
    read("layer", node.layer);
    read("position", node.position);
    read("angle", node.angle);
    read("active", node.isActive);
    // One number scales both axes, so 2 means (2, 2).
    if (data["scale"].IsNumber())
      node.scale = Vec2{1, 1} * data["scale"].Decimal();
    else
      read("scale", node.scale);
  }

  static void AddPart(Node& node, const std::string& key, const Data& fields) {
    // Leaves out unknown classes and those that can't be created without a word; CheckNode is what
    // tells of them.
    if (const ClassInfo* info = ClassInfo::Find(key); info && info->create) node.parts.push_back({info, fields});
  }

  // What is read of a node before its own values are.
  static void CheckShape(const std::string& key, const Data& value) {
    if ((key == "base" || key == "anchor") && !value.IsText()) Refused(value, "a text");
    if (key == "anchor" && value.IsText() && std::ranges::find(kAnchors, value.Text()) == kAnchors.end())
      Refusals::Tell("there is no anchor " + Hint(value.Text(), kAnchors));
    if (key == "rect" && (value.Count() != 4 || !std::ranges::all_of(value.Items(), &Data::IsNumber)))
      Refused(value, "[x, y, width, height]");
    if (key == "children" && !value.IsList()) Refused(value, "a list");
  }

  // Tells the mistakes of a template and of those that it builds on, each once and where it stands.
  static void CheckWritten(const std::string& name) {
    // The name is marked before its node is checked, so bases that go round come to an end. The
    // written form is checked rather than the merged one, which tells a mistake at the base and
    // not again for all that build on it.
    if (const Data* node = Written(name); node && Known().checked.insert(name).second) CheckNode({name}, *node);
  }

  static void CheckNode(const Spot& spot, const Data& node) {
    if (const std::string& base = node["base"].Text(); Written(base))
      CheckWritten(base);
    else if (!base.empty())
      Fault(spot.At("base"), "builds on the unknown " + Hint(base, Names()));
    for (const auto& row : node.Rows()) {
      const auto& [key, value] = row;
      const Spot part = spot.At(key);
      if (IsNodeKey(key)) {
        // Each key is read alone into a fresh node that is thrown away, so a refusal belongs to
        // exactly this key.
        Try(part, key, [&] {
          Node own;
          CheckShape(key, value);
          ReadOwn(Data::Table{row}, own);
        });
      } else if (const ClassInfo* info = ClassInfo::Find(key); !info || !info->create) {
        std::vector<std::string> known = kNodeKeys;
        for (const ClassInfo* each : ClassInfo::All()) known.push_back(each->name);
        Fault(part, "has the unknown part " + Hint(key, known));
      } else if (value.IsList()) {
        for (int i = 0; i < int(value.Count()); ++i) CheckFields(part.At(i), *info, value[i]);
      } else {
        CheckFields(part, *info, value);
      }
    }
    const Spot children = spot.At("children");
    for (int i = 0; i < int(node["children"].Count()); ++i) CheckNode(children.At(i), node["children"][i]);
  }

  // Reads each field by itself into a component that nobody uses.
  static void CheckFields(const Spot& part, const ClassInfo& info, const Data& fields) {
    if (fields.Count() == 0) return;
    const std::vector<std::string>& known = FieldsOf(info);
    const std::unique_ptr<Component> sample = info.create();
    NoBinder binder;
    // Passing one field at a time lets Fault name the field and its place.
    for (const auto& row : fields.Rows())
      if (std::ranges::find(known, row.first) == known.end())
        Fault(part.At(row.first), "sets the unknown field " + info.name + "." + Hint(row.first, known));
      else
        Try(part.At(row.first), info.name + "." + row.first, [&] { info.read(*sample, Data::Table{row}, binder); });
  }

  struct Made {
    Component* component;
    const Data* fields;
  };

  // Makes the objects and components of the whole tree but reads no fields; it only notes them in
  // made. Reading at once would fail for a field that names an object further on in the tree.
  static Object* Build(const Node& node, Object* parent, std::vector<Made>& made) {
    Object* object = World::NewObject(node.name, parent);
    object->m_Tag = node.tag;
    object->m_Layer = node.layer;
    object->m_Position = node.position;
    object->m_Scale = node.scale;
    object->m_Angle = node.angle;
    object->m_IsSelfActive = node.isActive;
    for (const Node::Part& part : node.parts) made.push_back({World::NewComponent(*object, *part.info), &part.fields});
    for (const Node& child : node.children) Build(child, object, made);
    return object;
  }

  static void Bind(const std::vector<Made>& made, std::span<Object* const> roots) {
    for (const auto& [component, fields] : made) World::Bind(*component, *fields, roots);
  }

  // The copies in the order of the originals.
  static Object* Duplicate(const Object& source, Object* parent, std::unordered_map<const Object*, Object*>& copies) {
    Object* object = copies[&source] = World::NewObject(source.m_Name, parent);
    object->m_Tag = source.m_Tag;
    object->m_Layer = source.m_Layer;
    object->m_Position = source.m_Position;
    object->m_Scale = source.m_Scale;
    object->m_Angle = source.m_Angle;
    object->m_IsSelfActive = source.m_IsSelfActive;
    for (const auto& component : source.m_Components)
      World::NewComponent(*object, *component->m_Class)->m_IsEnabled = component->m_IsEnabled;
    for (const Object* child : source.m_Children) Duplicate(*child, object, copies);
    return object;
  }
};

namespace {

// Finds the objects that a component's fields mean, by the name in the data or else by the field's
// own name. It serves one component, which must already sit on an object.
class TreeBinder : public Binder {
 public:
  TreeBinder(Component& component, std::span<Object* const> roots)
      : m_Component(component), m_Object(*component.GetObject()), m_Roots(roots) {}

  Object* Find(std::string_view field, const Data& data) override {
    // Remembered for IsMissing, so a placeholder has to be asked for right after the Find of the
    // same field.
    m_IsLeftOut = data.IsText() && data.Text().empty();
    if (data.IsText()) return m_IsLeftOut ? nullptr : Named(field, data.Text());
    // Without a text the field's name decides: "m_Image" looks for an object "Image" below, and
    // then for a component of the class Image on this very object.
    const std::string name = ObjectName(field);
    if (Object* found = m_Object.Find(name); found && !IsPlaceholder()) return found;
    for (const auto& component : m_Object.Components())
      if (component->Class()->name == name) return &m_Object;
    return nullptr;
  }

  std::vector<Object*> FindList(std::string_view field, const Data& data) override {
    std::vector<Object*> found;
    if (data.IsList()) {
      for (const Data& name : data.Items())
        if (Object* object = Named(field, name.Text())) found.push_back(object);
    } else if (Object* holder = Find(field, data); holder && holder != &m_Object) {
      found = holder->Children();
    }
    return found;
  }

  Object* CopyOf(Object* original) override { return original; }

  Component* Placeholder(std::string_view field, const ClassInfo& wanted) override {
    return IsMissing(field) ? World::Placeholder(wanted) : nullptr;
  }
  Object* PlaceholderObject(std::string_view field) override {
    return IsMissing(field) ? World::PlaceholderObject() : nullptr;
  }

 private:
  static std::string ObjectName(std::string_view field) {
    std::string name(field.substr(field.starts_with("m_") ? 2 : field.starts_with("_") ? 1 : 0));
    if (!name.empty()) name[0] = char(std::toupper(name[0]));
    return name;
  }

  // Rests on a Ref to a placeholder being false even though the pointer isn't null.
  bool IsPlaceholder() const { return !Ref<Object>(&m_Object); }

  // Searches from near to far: the object itself, what is below it, then the roots in their order.
  // When a name occurs twice, the one in the component's own branch wins.
  Object* Named(std::string_view field, const std::string& name) {
    if (name == m_Object.Name()) return &m_Object;
    if (Object* found = m_Object.Find(name)) return found;
    for (Object* root : m_Roots) {
      if (root->Name() == name) return root;
      if (Object* found = root->Find(name)) return found;
    }
    // Gathered only on failure, as it walks through all the trees.
    std::vector<std::string> known;
    for (const Object* root : m_Roots) AddNames(*root, known);
    Log::Once(Place(field) + " names an object that its tree doesn't have: " + Hint(name, known));
    return nullptr;
  }

  static void AddNames(const Object& object, std::vector<std::string>& names) {
    names.push_back(object.Name());
    for (const Object* child : object.Children()) AddNames(*child, names);
  }

  bool IsMissing(std::string_view field) {
    if (!World::IsOnScreen(m_Object)) return false;
    // One line for each field of a class, and none for what the template leaves out with "".
    static std::unordered_set<std::string> told;
    // told is shared by all binders, so a field is logged once however many objects lack it. The
    // answer stays true when nothing is logged.
    if (!m_IsLeftOut && !IsPlaceholder() && told.insert(m_Component.Class()->name + "." + std::string(field)).second)
      Log::Info(Place(field) + " has no control to go with it");
    return true;
  }

  std::string Place(std::string_view field) const {
    return m_Object.Name() + ": " + m_Component.Class()->name + "." + std::string(field);
  }

  Component& m_Component;
  Object& m_Object;
  std::span<Object* const> m_Roots;
  bool m_IsLeftOut = false;
};

// Turns references within the copied tree towards the copies. An object outside it, or null, isn't
// in the map and stays the same. The map must outlive the binder.
class CopyBinder : public NoBinder {
 public:
  explicit CopyBinder(const std::unordered_map<const Object*, Object*>& copies) : m_Copies(copies) {}
  Object* CopyOf(Object* original) override {
    const auto found = m_Copies.find(original);
    return found == m_Copies.end() ? original : found->second;
  }

 private:
  const std::unordered_map<const Object*, Object*>& m_Copies;
};

}

void World::Bind(Component& component, const Data& fields, std::span<Object* const> roots) {
  TreeBinder binder(component, roots);
  Guarded(component.Name(), [&] { component.m_Class->read(component, fields, binder); });
}

Object* Object::Copy(const Object& source, Object* parent) {
  std::unordered_map<const Object*, Object*> copies;
  // Without a parent the copy becomes a sibling of the source. All copies have to exist before the
  // first field is copied, since a component may refer to any object of the tree.
  Object* copy = Templates::Maker::Duplicate(source, parent ? parent : source.m_Parent, copies);
  CopyBinder binder(copies);
  for (const auto& [from, to] : copies)
    for (size_t i = 0; i < from->m_Components.size(); ++i)
      from->m_Components[i]->m_Class->copy(*from->m_Components[i], *to->m_Components[i], binder);
  // Comes last, when the fields of all components are in place.
  World::Begin({&copy, 1});
  return copy;
}

// Checks and compiles a template at its first use. The pointer holds until a later call finds the
// library changed and clears the map.
const Templates::Node* Templates::Compiled(std::string_view name) {
  static std::map<std::string, Node, std::less<>> compiled;
  if (const auto found = compiled.find(name); found != compiled.end() && !Known().isChanged) return &found->second;
  if (std::exchange(Known().isChanged, false)) compiled.clear();
  const Data* written = Written(name);
  if (!written) return nullptr;
  Maker::CheckWritten(std::string(name));
  // "ui/Shop" gives "Shop". Without a slash, rfind gives npos, and adding 1 wraps it to 0, which
  // keeps the whole name.
  const std::string_view ownName = name.substr(name.rfind('/') + 1);
  return &(compiled[std::string(name)] = Maker::Compile(Whole(name, *written, 0), ownName));
}

// Children are counted with those that the bases have, so the way ends where there are any.
std::string PlaceInTemplate(std::string_view name, const JsonWay& way) {
  const Data* node = Written(name);
  return PlaceAsWritten(name, node && node->Has("base") ? JsonWay() : way);
}

bool Templates::AddSource(std::function<Data(std::string_view name)> rule) {
  Known().rules.push_back(std::move(rule));
  // The new rule may know names that were looked for in vain before.
  Known().missing.clear();
  return true;
}

// Adds or replaces a template without starting the reading of the folders; a file of the same name
// that is read later replaces it.
void Templates::Add(std::string_view name, Data node) {
  Library& library = Known();
  library.raw.insert_or_assign(std::string(name), std::move(node));
  // The old place no longer holds; AddFrom stores the new one afterwards.
  library.homes.erase(std::string(name));
  library.missing.clear();
  // Cleared entirely, because any other template may build on this one.
  library.whole.clear();
  library.checked.erase(std::string(name));
  library.isChanged = true;
}

bool Templates::Exists(std::string_view name) { return Written(name); }

// Gives the template merged with its bases, or an empty Data if there is none. The reference holds
// only until the next Add or Check, which clear the map.
const Data& Templates::Get(std::string_view name) {
  static const Data none;
  Library& library = Known();
  if (const auto found = library.whole.find(name); found != library.whole.end()) return found->second;
  const Data* written = Written(name);
  return written ? library.whole[std::string(name)] = Whole(name, *written, 0) : none;
}

// In alphabetical order. Templates that come from rules or from files outside the two folders
// appear only once Written has found them.
std::vector<std::string> Templates::Names() {
  std::vector<std::string> names;
  for (const auto& row : Read().raw) names.push_back(row.first);
  return names;
}

int Templates::Check() {
  g_Faults = 0;
  // Forgets earlier checks, as their mistakes would otherwise be missing from the count.
  Known().checked.clear();
  for (const std::string& name : Names()) Maker::CheckWritten(name);
  Known().whole.clear(); // whoever checks has looked at all of them, and needs none any more
  return g_Faults;
}

void Templates::MakeRoots(std::string_view name) {
  const Node* scene = Compiled(name);
  if (!scene) return;
  std::vector<Maker::Made> made;
  std::vector<Object*> roots;
  if (!scene->parts.empty()) Log::Warn(std::string(name) + " is a scene; only its children can have components");
  // The scene itself gets no object; its children become roots. All of them are built before the
  // first is bound, so a field in one root can name an object in another.
  for (const Node& root : scene->children) roots.push_back(Maker::Build(root, nullptr, made));
  Maker::Bind(made, roots);
  World::Begin(roots);
}

Template::operator bool() const { return Templates::Exists(m_Name); }

Object* Template::Make(Object* parent) const { return Make(parent, {}, 0, false); }
Object* Template::Make(Vec2 position, double angle) const { return Make(nullptr, position, angle, true); }

Object* Template::Make(Object* parent, Vec2 position, double angle, bool isPlaced) const {
  const Templates::Node* node = Templates::Compiled(m_Name);
  if (!node) {
    Log::Error("There is no template " + Hint(m_Name, Templates::Names()));
    return nullptr;
  }
  std::vector<Templates::Maker::Made> made;
  Object* root = Templates::Maker::Build(*node, parent, made);
  // Done before Bind and Begin, so that both meet the object at its final place.
  if (isPlaced) {
    root->SetPosition(position);
    root->SetAngle(angle);
  }
  // The only root is the new object, so names are looked for in its own tree and not in the rest
  // of the world.
  Templates::Maker::Bind(made, {&root, 1});
  World::Begin({&root, 1});
  return root;
}

bool Template::FromData(const Data& data) {
  if (!data.IsText()) return false;
  m_Name = data.Text();
  // Looks the name up only while refusals are gathered, since that may go to the disk. An unknown
  // name is told but still taken, and an empty one is allowed.
  if (Refusals::AreHeard() && !m_Name.empty() && !*this)
    Refusals::Tell("there is no template " + Hint(m_Name, Templates::Names()));
  return true;
}
