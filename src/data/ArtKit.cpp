/*
 * Turns a picture's name into SVG text, using the table in kit.json and the parts in the folder
 * beside it. A name first loses its endings for roll, damage and layer. What is left is either a
 * row of the table, perhaps with stage numbers behind it, or a family and a number from which a
 * row is made up. The row's parts go to an ArtDrawer in their order, then coat and scars. Drawing
 * a picture and asking whether it exists find the row the same way, so a change to the naming
 * touches both.
 */
#include "data/ArtKit.h"

#include <algorithm>
#include <optional>

#include "data/ArtDrawer.h"
#include "engine/Data.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Mistakes.h"
#include "engine/Places.h"

namespace {

struct Kit {
  Data table;
  ArtParts parts;

  // Loaded on the first call and kept until the program ends, so references into the table stay
  // valid. The constructor must not come back here, for instance through ModelOf: entering a
  // static's initialisation again is undefined.
  static const Kit& Get() {
    static const Kit kit;
    return kit;
  }

 private:
  Kit() {
    const std::string folder = Files::Assets() + "/art/";
    std::string error;
    if (!ReadContent(folder + "kit.json", table, error)) Log::Error(error);
    for (const std::string& file : Files::List(folder + "parts")) ReadArtParts(folder + "parts/" + file, parts);
    // The checks look names up in both table and parts, so they run last. They only log: a row
    // with a mistake stays in the table.
    for (const char* list : {"rows", "families"})
      for (const auto& [name, row] : table[list].Rows()) {
        const JsonWay way{list, name};
        Check(way, row["parts"]);
        for (const Data& build : row["builds"].Items()) Check(way, build["parts"]);
        Check(way, row["coat"]);
        Check(way, row["coats"]);
        Check(way, row["paint"], true);
        Check(way, row["paints"], true);
      }
  }

  // Each text in the list, or in lists of it, must name a part or a paint.
  void Check(const JsonWay& row, const Data& named, bool isPaint = false) const {
    // Lists are followed down to their texts, so a family's lists of choices and a row's plain
    // list pass through the same check.
    for (const Data& each : named.Items()) Check(row, each, isPaint);
    if (!named.IsNone() && !named.IsList() && !named.IsText())
      Tell(row, std::string("names a ") + (isPaint ? "paint" : "part") + " with " + named.Write());
    // An empty text is no mistake: among a family's choices it means that no part goes there.
    if (!named.IsText() || named.Text().empty()) return;
    const ArtPlacing placing(isPaint ? "" : named.Text());
    if (!isPaint && !parts.contains(placing.part)) TellUnknown(row, "part", placing.part, parts);
    const std::string& paint = isPaint ? named.Text() : placing.paint;
    if (!paint.empty() && !table["paints"].Has(paint)) TellUnknown(row, "paint", paint, table["paints"].Rows());
  }

  template <class Known>
  static void TellUnknown(const JsonWay& row, const char* kind, const std::string& name, const Known& known) {
    std::vector<std::string> names;
    for (const auto& each : known) names.push_back(each.first);
    Tell(row, std::string("has the unknown ") + kind + " " + Hint(name, names));
  }
  static void Tell(const JsonWay& row, const std::string& mistake) {
    Log::Error("The picture " + row.back() + " " + mistake + PlaceIn(Files::Assets() + "/art/kit.json", row));
  }
};

struct KitRow {
  const Data* data = nullptr;
  ArtStages stages{1, 1, 1};
};

// The row of that name, or of its beginning when the rest are stages.
std::optional<KitRow> FindRow(const Data& rows, std::string_view name) {
  KitRow row;
  std::vector<int> numbers;
  while (true) {
    // The whole name is tried before a number is cut off, so a row "a_2" wins over the row "a" at
    // stage 2.
    if (const Data& found = rows[name]; !found.IsNone()) {
      row.data = &found;
      // The numbers were gathered from the end, so they are read backwards: "a_2_3" gathers 3 and
      // 2, and gives 2 and 3 as the first stages. Those not named stay 1.
      for (size_t i = 0; i < numbers.size() && i < row.stages.size(); ++i)
        row.stages[i] = numbers[numbers.size() - 1 - i];
      return row;
    }
    const size_t cut = name.find_last_of("_.");
    if (cut == name.npos || cut + 1 >= name.size() || !std::all_of(name.begin() + cut + 1, name.end(), ::isdigit))
      return {};
    numbers.push_back(std::atoi(std::string(name.substr(cut + 1)).c_str()));
    name = name.substr(0, cut);
  }
}

// How a ship is drawn, as the end of the picture's name says. What moves is drawn apart: "medium_107.wing", its twin
// ".wing2" and ".rotor"; ".hull" is the rest of it. Behind that, ".hurt" has burnt holes, and ".roll-40" shows the ship
// rolled to its left, by that many degrees.
struct Look {
  std::string_view name, motion;
  ArtDrawer::Sides sides = ArtDrawer::BOTH;
  bool isHurt = false;
  double roll = 0;

  // Shortens the caller's name too. The endings come off from the back, so their order is fixed:
  // "medium_107.wing.hurt.roll-40" leaves "medium_107", but ".hurt.wing" would leave ".hurt" in
  // the name.
  static Look CutFrom(std::string_view& picture) {
    constexpr Look kLayers[] = {
        {".hull", ""}, {".rotor", "rotor"}, {".wing", "wing", ArtDrawer::FIRST}, {".wing2", "wing", ArtDrawer::SECOND}};
    constexpr std::string_view kRoll = ".roll", kHurt = ".hurt";
    Look look;
    double roll = 0;
    if (const size_t at = picture.rfind(kRoll); at != picture.npos) {
      roll = std::atof(std::string(picture.substr(at + kRoll.size())).c_str());
      picture = picture.substr(0, at);
    }
    const bool isHurt = picture.ends_with(kHurt);
    if (isHurt) picture.remove_suffix(kHurt.size());
    for (const Look& layer : kLayers) {
      if (!picture.ends_with(layer.name)) continue;
      picture.remove_suffix(layer.name.size());
      look = layer;
      break;
    }
    // Set only now, as taking over a layer replaces the whole look.
    look.isHurt = isHurt;
    look.roll = roll;
    return look;
  }
  bool Shows(const ArtPlacing& placing) const { return name.empty() || placing.motion == motion; }
  bool IsIn(const Data& parts) const { // a ship without motion has no hull of its own
    return name.empty() || std::ranges::any_of(parts.Items(), [this](const Data& part) {
             const ArtPlacing placing(part.Text());
             return motion.empty() ? !placing.motion.empty() : placing.motion == motion;
           });
  }
};

// A row for a number that has none, such as "small_131". The number chooses one of the family's builds, so that
// neighbours never look alike, and from each of its lists.
Data Relative(const Data& families, std::string_view name) {
  const size_t cut = name.find('_');
  if (cut == name.npos) return {};
  const Data& family = families[name.substr(0, cut)];
  uint32_t number = uint32_t(std::atoi(std::string(name.substr(cut + 1)).c_str()));
  if (family.IsNone() || number == 0) return {};
  const auto choose = [&](const Data& list) -> const Data& {
    // Each call moves the number on, so a choice depends on those before it: one more list of
    // parts can change the paint and coat of every number in that family.
    number = (number ^ number >> 15) * 0x2c1b3c6du + 0x9e3779b9u;
    number = (number ^ number >> 13) * 0x297a2d39u;
    return list[(number >> 8) % list.Count()];
  };
  Data row = family;
  // Uses the number before it is mixed: with 4 builds, 131 takes the last and 132 the first. The
  // build's fields replace those of the family.
  if (const Data& builds = family["builds"]; builds.Count() > 0)
    for (const auto& [field, value] : builds[number % builds.Count()].Rows()) row.Set(field, value);
  Data::List parts;
  // Each entry is a list of choices here. The picks are gathered apart and then replace it, so the
  // result reads like a plain row.
  for (const Data& choices : row["parts"].Items()) {
    const std::string& part = choose(choices).Text();
    if (!part.empty()) parts.push_back(part);
  }
  row.Set("parts", parts);
  row.Set("paint", choose(family["paints"]));
  if (const Data& coats = family["coats"]; coats.Count() > 0) row.Set("coat", choose(coats));
  return row;
}

// One for each stage; the last one for all beyond.
const Data& InStage(const Data& list, int stage) { return list[std::clamp<size_t>(stage, 1, list.Count()) - 1]; }

// A row may be "like" another: the same drawing in its own paint.
const Data& ModelOf(const Data& row) { return row.Has("like") ? Kit::Get().table["rows"][row["like"].Text()] : row; }

}

std::string ArtKit::Draw(std::string_view name) {
  const Kit& kit = Kit::Get();
  const Data& rows = kit.table["rows"];
  const Look look = Look::CutFrom(name);
  const std::optional<KitRow> row = FindRow(rows, name);
  const Data relative = row ? Data() : Relative(kit.table["families"], name);
  if (!row && relative.IsNone()) return "";
  // Paint and coat come from the row itself, the rest from its model. Both may refer into the
  // local row made for a family, which must live until the drawing is done.
  const Data& data = row ? *row->data : relative;
  const ArtStages stages = row ? row->stages : ArtStages{1, 1, 1};
  const Data& model = ModelOf(data);

  const Data& size = model["size"];
  const Vec2 frame = size.IsList() ? Vec2{size[0].Decimal(), size[1].Decimal()} : Vec2{1, 1} * size.Decimal(200);
  ArtDrawer drawer(frame, model["zoom"].Decimal(1), model["down"].Flag(), look.roll);
  const Data& paints = kit.table["paints"];
  const Data& ranks = data["paint"]; // one, or one for each rank
  // The first stage serves as the rank: of three paints, rank 2 takes the second and rank 5 the
  // third.
  const Data& own = ranks.IsList() ? InStage(ranks, stages[0]) : ranks;
  if (const Data& skies = model["sky"]; !skies.IsNone())
    drawer.AddSky(skies[0].IsList() ? InStage(skies, stages[0]) : skies, uint32_t(std::hash<std::string_view>()(name)));
  const auto coat = kit.parts.find(data["coat"].Text());
  for (const Data& item : model["parts"].Items()) {
    const ArtPlacing placing(item.Text());
    const auto part = kit.parts.find(placing.part);
    if (part == kit.parts.end() || !placing.IsShown(stages)) continue;
    // Parts that this layer leaves out are measured as well, so the coat is laid out for the whole
    // ship in each layer.
    if (coat != kit.parts.end()) drawer.Measure(part->second, placing);
    if (look.Shows(placing))
      drawer.Add(part->second, placing, paints[placing.paint.empty() ? own.Text() : placing.paint], look.sides);
  }
  if (coat != kit.parts.end()) drawer.AddCoat(coat->second, paints[own.Text()]);
  // The name has lost its endings by now, so all layers and rolls of a ship get the same chance
  // value.
  if (look.isHurt) drawer.AddScars(uint32_t(std::hash<std::string_view>()(name)));
  return drawer.Finish(model["outline"].Decimal(2.5), model["detail"].Decimal(), paints[own.Text()]["rim"].Text());
}

// Unlike drawing, this also asks whether the layer has parts: ".wing" is false for a ship without
// that motion.
bool ArtKit::Has(std::string_view name) {
  const Data& table = Kit::Get().table;
  const Look look = Look::CutFrom(name);
  if (const std::optional<KitRow> row = FindRow(table["rows"], name)) return look.IsIn(ModelOf(*row->data)["parts"]);
  const Data relative = Relative(table["families"], name);
  return !relative.IsNone() && look.IsIn(relative["parts"]);
}

const std::vector<std::string>& ArtKit::Names() {
  static const std::vector<std::string> names = [] {
    std::vector<std::string> all;
    for (const auto& row : Kit::Get().table["rows"].Rows()) all.push_back(row.first);
    // A family's members are made on demand, so number 1 stands for it; 0 would give no row.
    for (const auto& family : Kit::Get().table["families"].Rows()) all.push_back(family.first + "_1");
    return all;
  }();
  return names;
}
