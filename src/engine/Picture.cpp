/*
 * Turns names into small indices, and indices into pieces of the atlas drawn at the scale that is
 * asked for. A name costs nothing until it is used: LookUp then finds its text once, in the art
 * folder or from a source, and Drawings::Find draws it and keeps the result for each scale. All of
 * this lives in one Gallery, which grows but gives up no index, so a Picture can be copied as a
 * plain number. FromFile puts a photo under a name at run time, and AddSource gives names that
 * failed another chance.
 */
#include "engine/Picture.h"

#include <SDL.h>
#include <SDL_image.h>

#include <deque>
#include <filesystem>

#include "engine/Atlas.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Mistakes.h"
#include "engine/Sheet.h"
#include "engine/Svg.h"

namespace {

// Drawn in place of what is missing or broken, at the size of the drawing it stands for.
constexpr const char* kPlaceholder =
    R"svg(<svg width="100" height="100"><rect x="4" y="4" width="92" height="92" rx="16" fill="#2a1440" stroke="#ff4fd8"
    stroke-width="6"/><path d="M36 40a14 14 0 1 1 20 13q-6 3-6 11" fill="none" stroke="#ff4fd8" stroke-width="8"/>
    <circle cx="50" cy="77" r="5" fill="#ff4fd8"/></svg>)svg";

// isLookedUp says that the search is over, isKnown that it found something that can be drawn. The
// size of 100 by 100 stays for unknown names, so the placeholder has room. `version` is the state
// of the atlas that the pieces belong to.
struct Drawing {
  std::string name, file, text;
  bool isLookedUp = false, isKnown = false;
  Vec2 size{100, 100}; // in pixels
  double detail = 0;   // texels for a pixel at most; 0 is any number
  uint32_t version = 0;
  std::vector<Piece> pieces, whites; // one for each scale that was needed
};

struct Gallery {
  // A deque, because drawings must not move as more are added: the keys of `indices` look into
  // their names, and LookUp holds a reference while sources run.
  std::deque<Drawing> drawings{1}; // the first is "no picture"
  std::unordered_map<std::string_view, uint32_t> indices;
  std::unordered_map<std::string, std::string> files;
  std::vector<Picture::Source> sources;
  bool hasFiles = false;
};

Gallery& All() {
  static Gallery gallery;
  return gallery;
}

void ListFiles(Gallery& gallery) {
  // Marked before the walk, so it happens once even if the folder is missing, which leaves the
  // list empty.
  if (std::exchange(gallery.hasFiles, true)) return;
  std::error_code error;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(Files::Assets() + "/art", error)) {
    if (entry.path().extension() != ".svg") continue;
    // The name is the file's own, without folder or ending, so two folders can clash. The first
    // one found is kept.
    const auto [known, isNew] = gallery.files.emplace(entry.path().stem().string(), entry.path().string());
    if (!isNew)
      Log::Error("Two pictures are called " + known->first + ": " + known->second + " and " + entry.path().string());
  }
}

// The number in an attribute of the outermost element, or 0.
double Attribute(std::string_view head, std::string_view name, int index = 0) {
  // The space in front keeps "width" from matching inside "stroke-width". The 3 further on skips
  // that space, the equals sign and the opening quote.
  const size_t at = head.find(" " + std::string(name) + "=");
  if (at == head.npos) return 0;
  std::string value(head.substr(at + name.size() + 3, 80));
  value.resize(std::min(value.size(), value.find_first_of("\"'")));
  // A share of an unknown whole is no size. With 0, SizeOf turns to the viewBox.
  if (value.ends_with('%')) return 0;
  std::ranges::replace(value, ',', ' ');
  const char* next = value.c_str();
  double number = 0;
  // Reads on to the number wanted: index 2 in "0 0 64 32" gives 64. A list that ends early gives
  // 0.
  for (int i = 0; i <= index; ++i) {
    char* end = nullptr;
    number = std::strtod(next, &end);
    if (end == next) return 0;
    next = end;
  }
  return number;
}

std::string HeadOf(std::string_view svg) {
  const size_t start = svg.find("<svg");
  if (start == svg.npos) return "";
  std::string head(svg.substr(start, svg.find('>', start) - start));
  // Attribute looks for a space before each name, and a line break would hide it.
  std::ranges::replace(head, '\n', ' ');
  return head;
}

Vec2 SizeOf(std::string_view head) {
  Vec2 size{Attribute(head, "width"), Attribute(head, "height")};
  if (size.x <= 0) size.x = Attribute(head, "viewBox", 2);
  if (size.y <= 0) size.y = Attribute(head, "viewBox", 3);
  return size.x > 0 && size.y > 0 ? size : Vec2{};
}

// Sources draw some things in parts, such as "ship.wing". A file "ship" stands for all of them.
bool IsLeftToSources(const Gallery& gallery, std::string_view name) {
  return !gallery.files.contains(std::string(name.substr(0, name.find('.'))));
}

Drawing& LookUp(uint32_t index) {
  Gallery& gallery = All();
  Drawing& drawing = gallery.drawings[index];
  // Marked before the work, so a source that asks for the same picture while drawing gets the
  // unfinished entry instead of going round for ever.
  if (index == 0 || std::exchange(drawing.isLookedUp, true)) return drawing;
  ListFiles(gallery);
  std::string& text = drawing.text;
  if (const auto file = gallery.files.find(drawing.name); file != gallery.files.end()) {
    drawing.file = file->second;
    Files::Read(drawing.file, text);
  }
  const size_t sources = IsLeftToSources(gallery, drawing.name) ? gallery.sources.size() : 0;
  // Sources are asked in the order they were added, and the first with any text wins.
  for (size_t i = 0; text.empty() && i < sources; ++i) text = gallery.sources[i].draw(drawing.name);
  const std::string head = HeadOf(text);
  const Vec2 size = SizeOf(head);
  // Only files are checked for mistakes in their elements; text from a source need only have a
  // size.
  std::string mistake = drawing.file.empty() ? "" : Picture::MistakeIn(text);
  if (mistake.empty() && size.x <= 0 && !text.empty()) mistake = "it has no size";
  if (!mistake.empty())
    Log::Error("The picture " + (drawing.file.empty() ? drawing.name : drawing.file) + " can't be drawn: " + mistake);
  drawing.detail = Attribute(head, "detail");
  drawing.isKnown = size.x > 0 && mistake.empty();
  if (drawing.isKnown) drawing.size = size;
  return drawing;
}

constexpr int kLargestPhoto = 2048;

// The size that a PNG or JPEG file claims, read without decoding: a few bytes can claim gigabytes. None when it breaks
// off.
Vec2 PhotoSize(std::string_view file) {
  const auto number = [file](size_t at, int bytes) {
    uint32_t value = 0;
    for (; bytes > 0; --bytes, ++at) value = value << 8 | static_cast<unsigned char>(file[at]);
    return value;
  };
  if (file.starts_with("\x89PNG")) {
    // A PNG is a row of chunks, each with 12 bytes around its data: length, kind and checksum. The
    // size stands in the first chunk, but counts only once the walk reaches the last.
    for (size_t at = 8; at + 12 <= file.size(); at += 12 + size_t(number(at, 4)))
      if (file.substr(at + 4, 4) == "IEND") return {double(number(16, 4)), double(number(20, 4))};
    return {};
  }
  if (!file.starts_with("\xFF\xD8")) return {};
  // A JPEG is a row of marks, each followed by a length that counts its own two bytes, hence 2 +
  // length to the next.
  for (size_t at = 2; at + 9 < file.size(); at += 2 + number(at + 2, 2)) {
    const uint32_t mark = number(at, 2);
    if (mark < 0xFFC0) return {};
    // The marks from C0 to CF begin a frame and carry the size, except for these three, which mean
    // other things. The height comes before the width.
    const bool isFrame = mark <= 0xFFCF && mark != 0xFFC4 && mark != 0xFFC8 && mark != 0xFFCC;
    if (isFrame) return {double(number(at + 7, 2)), double(number(at + 5, 2))};
  }
  return {};
}

bool DrawPhoto(const std::string& file, int width, int height, Sheet& sheet) {
  constexpr uint32_t kFormat = SDL_PIXELFORMAT_ARGB8888;
  SDL_Surface* photo = IMG_Load_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1);
  // Each step runs only if the one before gave a surface. Both sides of the stretch have the same
  // format, which it requires.
  SDL_Surface* surface = photo ? SDL_ConvertSurfaceFormat(photo, kFormat, 0) : nullptr;
  SDL_Surface* fitting = surface ? SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, kFormat) : nullptr;
  const bool isDrawn = fitting && SDL_SoftStretchLinear(surface, nullptr, fitting, nullptr) == 0;
  if (isDrawn) {
    sheet.Start(width, height);
    // The sheet holds colours already multiplied by alpha, while a decoded photo doesn't. Its rows
    // lie close together, 4 bytes a pixel.
    SDL_PremultiplyAlpha(width, height, kFormat, fitting->pixels, fitting->pitch, kFormat, sheet.Pixels().data(),
                         width * 4);
  }
  for (SDL_Surface* each : {photo, surface, fitting}) SDL_FreeSurface(each);
  return isDrawn;
}

// False when the file is damaged.
bool DrawFile(const std::string& file, Vec2 size, Sheet& sheet) {
  // Rounded up, so that no part is cut off, and never 0: 16.5 becomes 17.
  const int width = std::max(1, int(std::ceil(size.x))), height = std::max(1, int(std::ceil(size.y)));
  if (PhotoSize(file).x > 0) return DrawPhoto(file, width, height, sheet);
  return DrawSvg(file, width, height, sheet);
}

Piece Draw(Drawing& drawing, double scale, bool isWhite) {
  static Sheet sheet; // kept: fresh memory for each drawing costs as much as drawing it
  const double largest = std::max(drawing.size.x, drawing.size.y);
  // The longer side stays within 4000 texels: a drawing of 500 pixels goes up to a scale of 8.
  scale = std::min(scale, 4000 / largest);
  if (!drawing.isKnown || !DrawFile(drawing.text, drawing.size * scale, sheet)) {
    if (drawing.isKnown)
      Log::Once("The picture " + drawing.name + " can't be drawn");
    else if (drawing.file.empty() && drawing.text.empty())
      Log::Once("There is no picture called " + Hint(drawing.name, Picture::Names()));
    DrawFile(kPlaceholder, drawing.size * scale, sheet);
  }
  if (isWhite)
    for (uint32_t& pixel : sheet.Pixels()) pixel = (pixel >> 24) * 0x1010101u;
  Piece piece = Atlas::Add(sheet.Pixels().data(), sheet.Width(), sheet.Height());
  // The drawing rarely fills the last texels whole.
  const double fits = std::min(sheet.Width() / drawing.size.x, sheet.Height() / drawing.size.y);
  // Rounding up can stretch one side more than the other. 100 by 33 at 0.5 fills a sheet of 50 by
  // 17, the smaller ratio is 0.5, and the piece ends at 16.5. That ratio is kept as the piece's
  // scale, for Find to compare.
  piece.right = piece.left + float(std::min(double(sheet.Width()), drawing.size.x * fits));
  piece.bottom = piece.top + float(std::min(double(sheet.Height()), drawing.size.y * fits));
  piece.scale = float(fits);
  return piece;
}

}

Piece Drawings::Find(uint32_t picture, double scale, bool isWhite) {
  // Written this way round, the test turns away NaN as well as 0 and less.
  if (picture == 0 || !(scale > 0)) return {};
  Drawing& drawing = LookUp(picture);
  // Pieces are places in the atlas and mean nothing once it has changed its version, so both lists
  // start again.
  if (drawing.version != Atlas::Version()) {
    drawing.version = Atlas::Version();
    drawing.pieces.clear();
    drawing.whites.clear();
  }
  if (drawing.detail > 0) scale = std::min(scale, drawing.detail);
  std::vector<Piece>& pieces = isWhite ? drawing.whites : drawing.pieces;
  const Piece* best = nullptr;
  // Takes the smallest piece that is large enough, with 7% allowed for slight blur. One of 2.1
  // times the scale or more isn't used here, as shrinking it so far would look rough.
  for (const Piece& piece : pieces)
    if (piece.scale >= scale * 0.93 && (!best || piece.scale < best->scale)) best = &piece;
  if (best && best->scale < scale * 2.1) return *best;
  // What grows or shrinks on screen must not be drawn anew for each size: two steps for every doubling.
  const bool isFirst = pieces.empty();
  // Steps are powers of the square root of 2: a scale of 1.2 is drawn at 1.41. The 0.1 lets a
  // scale up to 3.5% above a step use that step, which is within the 7% allowed above, so the
  // piece is found again next time.
  const double step = std::exp2(std::ceil(std::log2(scale) * 2 - 0.1) / 2);
  if (best && step < 0.1) return *best;
  // The first piece gets the exact scale, which is sharpest for what never changes its size. Only
  // later ones go by steps.
  return pieces.emplace_back(Draw(drawing, isFirst ? std::max(scale, 0.1) : step, isWhite));
}

Picture::Picture(std::string_view name) {
  if (name.empty()) return;
  Gallery& gallery = All();
  const auto known = gallery.indices.find(name);
  if (known != gallery.indices.end()) {
    m_Index = known->second;
    return;
  }
  m_Index = uint32_t(gallery.drawings.size());
  Drawing& drawing = gallery.drawings.emplace_back();
  drawing.name = name;
  // The key must look into the drawing's own name, since the caller's text may be gone later.
  gallery.indices.emplace(drawing.name, m_Index);
}

const std::string& Picture::Name() const { return All().drawings[m_Index].name; }
Picture::operator bool() const { return m_Index && LookUp(m_Index).isKnown; }
// 100 pixels make one unit, so a drawing 250 wide gives 2.5. The first call may read the file.
Vec2 Picture::Size() const { return m_Index ? LookUp(m_Index).size / 100 : Vec2{}; }

bool Picture::FromData(const Data& data) {
  if (!data.IsText()) return false;
  *this = Picture(data.Text());
  // An unknown name is still taken and shows the placeholder; it is only told to whoever listens
  // for refusals.
  if (Refusals::AreHeard() && m_Index && !Exists(data.Text()))
    Refusals::Tell("there is no picture " + Hint(data.Text(), Names()));
  return true;
}

bool Picture::Exists(std::string_view name) {
  Gallery& gallery = All();
  const auto known = gallery.indices.find(name);
  // A finished search gives the real answer. Otherwise the lists are asked and no file is read, so
  // a file that later proves broken still counts as there.
  if (known != gallery.indices.end() && gallery.drawings[known->second].isLookedUp)
    return gallery.drawings[known->second].isKnown;
  ListFiles(gallery);
  if (!IsLeftToSources(gallery, name)) return gallery.files.contains(std::string(name));
  return std::ranges::any_of(gallery.sources, [name](const Source& source) {
    // A source without `has` must draw the thing to show that it can.
    return source.has ? source.has(name) : !source.draw(name).empty();
  });
}

std::vector<std::string> Picture::Names() {
  std::vector<std::string> names;
  ListFiles(All());
  for (const auto& row : All().files) names.push_back(row.first);
  for (const Source& source : All().sources)
    if (source.names) std::ranges::copy(source.names(), std::back_inserter(names));
  return names;
}

// Checks only that elements are closed in the right order and that there is an <svg> among them.
// Empty when nothing is wrong.
std::string Picture::MistakeIn(std::string_view svg) {
  std::vector<std::string> open;
  bool hasDrawing = false;
  size_t end = 0;
  for (size_t at = svg.find('<'); at != svg.npos; at = svg.find('<', end)) {
    const auto fail = [&](const std::string& what) {
      return "line " + std::to_string(std::count(svg.begin(), svg.begin() + std::ptrdiff_t(at), '\n') + 1) + ": " +
             what;
    };
    if (svg.substr(at, 4) == "<!--") {
      end = svg.find("-->", at);
      if (end == svg.npos) return fail("a comment without an end");
      continue;
    }
    char quote = 0;
    // A > inside quotes doesn't end the element, and a quote of the other kind doesn't end the
    // text.
    for (end = at; end < svg.size() && (quote || svg[end] != '>'); ++end)
      if (const char c = svg[end]; quote ? c == quote : c == '"' || c == '\'') quote = quote ? 0 : c;
    if (end >= svg.size()) return fail("an element without an end");
    const std::string_view tag = svg.substr(at + 1, end - at - 1);
    // The search starts at 1 so that the slash of a closing element stays in the name: "/g" must
    // match "/" and the last one opened. In <svg><g></svg> the "/svg" meets "g" and fails.
    const std::string name(tag.substr(0, tag.find_first_of(" \t\r\n/", 1)));
    hasDrawing |= name == "svg";
    if (tag.starts_with('/')) {
      if (open.empty() || "/" + open.back() != name)
        return fail("<" + name + "> closes " + (open.empty() ? "nothing" : "<" + open.back() + ">"));
      open.pop_back();
    } else if (!tag.ends_with('/') && !tag.starts_with('?') && !tag.starts_with('!')) {
      open.push_back(name);
    }
  }
  return !open.empty() ? "<" + open.back() + "> isn't closed" : hasDrawing ? "" : "it has no <svg>";
}

Picture Picture::FromFile(std::string_view name, std::string file) {
  if (name.empty()) return {};
  // No bytes withdraw the photo. The index stays, as Pictures elsewhere may hold it.
  if (file.empty()) {
    Drawing& drawing = All().drawings[Picture(name).m_Index];
    drawing.text = {};
    drawing.isKnown = false;
    drawing.version = 0;
    return {};
  }
  const Vec2 size = PhotoSize(file);
  // Tested before decoding, so a sheet takes at most 2048 * 2048 * 4 bytes, or 16 MB. Text such as
  // SVG has no photo size and is turned away here too.
  if (!(size.x > 0 && size.y > 0) || std::max(size.x, size.y) > kLargestPhoto) return {};
  // Decoded once in full as a trial. Nothing has changed yet, so a damaged file leaves the earlier
  // picture in place.
  if (Sheet trial; !DrawFile(file, size, trial)) return {};
  const Picture picture(name);
  Drawing& drawing = All().drawings[picture.m_Index];
  drawing.text = std::move(file);
  // Counts as looked up, so LookUp won't replace it with a file from the art folder.
  drawing.isLookedUp = drawing.isKnown = true;
  drawing.size = size;
  drawing.version = 0; // what was drawn of an earlier file of that name is out of date
  return picture;
}

void Picture::AddSource(Source source) {
  Gallery& gallery = All();
  // The drawing function tells sources apart, so adding one twice does nothing.
  if (std::ranges::find(gallery.sources, source.draw, &Source::draw) != gallery.sources.end()) return;
  gallery.sources.push_back(source);
  // Names that weren't found are searched again, now with the new source. Known ones keep what
  // they have.
  for (Drawing& drawing : gallery.drawings) drawing.isLookedUp = drawing.isKnown;
}
