/*
 * Measures, breaks and draws text. Split cuts a string into units, each a letter with its marks or
 * a right-to-left word, and FindLetter keeps every unit in a shared table with its width for size
 * 1. TextLayout::Set arranges units into lines from these widths alone; Draw makes the pictures on
 * first use and takes them from the atlas. Layouts hold indexes into the table, so it may only
 * grow. Nothing here locks the shared tables and fonts, so calls must not overlap between threads.
 */
#include "engine/Letters.h"

#include <SDL_ttf.h>
#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <map>

#include "engine/Crypto.h"
#include "engine/Log.h"

namespace {

constexpr int kMeasure = 128; // the size at which widths are taken, so that they fit every other
// Shares of the letter size: the step from line to line, and the height by which a line is
// centred.
constexpr double kLineHeight = 1.25, kCapitals = 0.714;

enum class Script { OTHER, JAPANESE, KOREAN };

struct FontFile {
  const char* path;
  int face;
};

constexpr const char* kFolder = "/usr/share/fonts/";
// FaceOf takes the first font that has a letter, so the order is a preference. Both lists need the
// same order, since one face number serves both. The second value picks a font within a collection
// file.
constexpr FontFile kPlain[] = {{"truetype/noto/NotoSans-Regular.ttf", 0},
                               {"truetype/noto/NotoSansThai-Regular.ttf", 0},
                               {"truetype/noto/NotoSansHebrew-Regular.ttf", 0},
                               {"truetype/noto/NotoSansArabic-Regular.ttf", 0},
                               {"opentype/noto/NotoSansCJK-Regular.ttc", 2}},
                   kBold[] = {{"truetype/noto/NotoSans-Bold.ttf", 0},
                              {"truetype/noto/NotoSansThai-Bold.ttf", 0},
                              {"truetype/noto/NotoSansHebrew-Bold.ttf", 0},
                              {"truetype/noto/NotoSansArabic-Bold.ttf", 0},
                              {"opentype/noto/NotoSansCJK-Bold.ttc", 2}};
// Places in the two lists above; adding or moving a font there changes them.
constexpr int kFaces = 5, kHebrew = 2, kArabic = 3, kEastAsian = 4;

// One font opened twice: measure keeps its size, while draw changes size with what is drawn.
// Widths thus don't depend on earlier drawing.
struct Font {
  TTF_Font* measure = nullptr;
  TTF_Font* draw = nullptr;
  int size = 0;
  bool isTried = false;
};

// The fonts with the same letters in the shapes of Japan and Korea come after the others.
Font g_Fonts[2][kFaces + 2];

// A font looks up a few bytes here and there for each letter, so its file is laid into memory without being read whole.
SDL_RWops* OpenInMemory(const std::string& path) {
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  struct stat about {};
  if (file < 0) return nullptr;
  const bool isKnown = fstat(file, &about) == 0;
  void* memory = isKnown ? mmap(nullptr, size_t(about.st_size), PROT_READ, MAP_PRIVATE, file, 0) : MAP_FAILED;
  // The mapping outlasts the file's descriptor. It is left in place, because the font goes on
  // reading from it.
  close(file);
  return memory == MAP_FAILED ? nullptr : SDL_RWFromConstMem(memory, int(about.st_size));
}

Font& OpenFont(bool isBold, int face) {
  Font& font = g_Fonts[isBold][face];
  // A font that failed isn't tried again, which keeps a missing file from costing a search and a
  // log line for each letter.
  if (std::exchange(font.isTried, true)) return font;
  if (!TTF_WasInit()) TTF_Init();
  const FontFile& file = (isBold ? kBold : kPlain)[std::min(face, kEastAsian)];
  // Faces 5 and 6 share the file of face 4, limited by the min above, and differ only in the index
  // within it.
  const int index = face == kFaces ? 0 : face == kFaces + 1 ? 1 : file.face;
  const std::string path = std::string(kFolder) + file.path;
  // The 1 hands the memory stream to SDL_ttf, which closes it.
  font.measure = TTF_OpenFontIndexRW(OpenInMemory(path), 1, kMeasure, index);
  font.draw = font.measure ? TTF_OpenFontIndexRW(OpenInMemory(path), 1, 20, index) : nullptr;
  if (!font.draw) {
    Log::Error("The font " + path + " can't be opened");
    return font;
  }
  font.size = 20;
  // Hinting would bend widths to the pixels of one size, and they must scale to others.
  TTF_SetFontHinting(font.measure, TTF_HINTING_NONE);
  TTF_SetFontHinting(font.draw, TTF_HINTING_LIGHT);
  for (TTF_Font* each : {font.measure, font.draw}) {
    if (face != kHebrew && face != kArabic) break;
    // Set on both handles, so that a word is measured in the same shape in which it is drawn.
    TTF_SetFontDirection(each, TTF_DIRECTION_RTL);
    TTF_SetFontScriptName(each, face == kHebrew ? "Hebr" : "Arab");
  }
  return font;
}

bool IsEastAsian(char32_t c) {
  return (c >= 0x2e80 && c < 0xa4d0) || (c >= 0xac00 && c < 0xd7b0) || (c >= 0xf900 && c < 0xfb00) ||
         (c >= 0xfe30 && c < 0xfe50) || (c >= 0xff00 && c < 0xfff0) || c >= 0x20000;
}
// Hebrew and Arabic. Their letters join, so that a word is drawn as one.
bool IsRightToLeft(char32_t c) {
  return (c >= 0x590 && c < 0x900) || (c >= 0xfb1d && c < 0xfe00) || (c >= 0xfe70 && c < 0xfeff);
}
bool IsKana(char32_t c) { return c >= 0x3040 && c < 0x3100; }
bool IsHangul(char32_t c) { return c >= 0xac00 && c < 0xd7b0; }
// Marks that stand above, below or close behind the letter before them.
bool IsMark(char32_t c) {
  return (c >= 0x300 && c < 0x370) || c == 0xe31 || (c >= 0xe33 && c < 0xe3b) || (c >= 0xe47 && c < 0xe4f) ||
         (c >= 0xfe00 && c < 0xfe10) || c == 0x200d;
}

struct LetterImage {
  Piece piece;
  Vec2 offset; // of the upper left corner from the pen, in pixels, y downwards
};

struct CachedLetter {
  std::string text;
  // Stands for the whole unit where script, blanks and line breaks are tested.
  char32_t first;
  bool isBold;
  int face;
  double width; // for size 1
  uint32_t version = 0;
  // Outlines must stay below 64 or keys would collide: the largest size, 400, gives 28.
  std::map<int, LetterImage> images; // by pixel size * 64 + outline
};

std::vector<CachedLetter> g_Letters;
std::unordered_map<std::string, uint32_t> g_Known;

int FaceOf(char32_t c, bool isBold, Script script) {
  // Chosen by the text's language without asking the font, as Chinese characters exist in all
  // three faces with different shapes.
  if (IsEastAsian(c)) return script == Script::JAPANESE ? kFaces : script == Script::KOREAN ? kFaces + 1 : kEastAsian;
  for (int face = 0; face < kFaces; ++face) {
    const Font& font = OpenFont(isBold, face);
    if (font.measure && TTF_GlyphIsProvided32(font.measure, c)) return face;
  }
  // With no font for it, the letter goes to the first one, and FindLetter logs it.
  return 0;
}

uint32_t FindLetter(std::u32string_view text, bool isBold, Script script) {
  const bool isLocal = IsEastAsian(text[0]);
  std::string key = Utf8(text);
  const size_t length = key.size();
  key += isBold ? 'b' : 'r';
  // Only East Asian letters are kept per script; a Latin letter has one entry whatever language
  // surrounds it.
  key += isLocal ? char('0' + int(script)) : '-';
  // Books the next index before the letter is added below, so nothing between may add to
  // g_Letters.
  const auto [known, isNew] = g_Known.try_emplace(key, uint32_t(g_Letters.size()));
  if (!isNew) return known->second;
  CachedLetter letter{key.substr(0, length), text[0], isBold, FaceOf(text[0], isBold, script), 0};
  const Font& font = OpenFont(isBold, letter.face);
  // Joined letters have other widths than single ones, so the word is measured as a whole and the
  // loop below gets nothing to add.
  if (IsRightToLeft(text[0]) && font.measure) {
    int width = 0;
    TTF_SizeUTF8(font.measure, letter.text.c_str(), &width, nullptr);
    letter.width = double(width) / kMeasure;
    text = {};
  }
  // Adds the advances of the letter and its marks. At the measuring size of 128, an advance of 64
  // gives 0.5.
  for (const char32_t c : text) {
    int advance = 0;
    if (font.measure && TTF_GlyphMetrics32(font.measure, c, nullptr, nullptr, nullptr, nullptr, &advance) == 0)
      letter.width += double(advance) / kMeasure;
  }
  if (letter.first > ' ' && font.measure && !TTF_GlyphIsProvided32(font.measure, letter.first))
    Log::Once("No font has the letter " + letter.text);
  g_Letters.push_back(std::move(letter));
  return known->second;
}

struct Coverage {
  int width = 0, height = 0;
  std::vector<uint8_t> alpha;
  uint8_t At(int x, int y) const {
    return x < 0 || y < 0 || x >= width || y >= height ? 0 : alpha[size_t(y) * width + x];
  }
};

// The shape made wider by a round pen.
Coverage Widened(const Coverage& shape, int pen) {
  Coverage wide{shape.width + 2 * pen, shape.height + 2 * pen, {}};
  wide.alpha.resize(size_t(wide.width) * wide.height);
  for (int dy = -pen; dy <= pen; ++dy) {
    for (int dx = -pen; dx <= pen; ++dx) {
      // Full weight inside the pen, fading out around its rim: for pen 2, the point (2, 1) is 2.24
      // away and gets 67 of 256, while (2, 2) gets nothing.
      const double reach = std::clamp(pen + 0.5 - std::hypot(dx, dy), 0.0, 1.0);
      const int weight = int(reach * 256);
      if (weight == 0) continue;
      for (int y = 0; y < shape.height; ++y) {
        const uint8_t* from = &shape.alpha[size_t(y) * shape.width];
        uint8_t* to = &wide.alpha[size_t(y + pen + dy) * wide.width + size_t(pen + dx)];
        // The strongest value wins; a sum would overflow the byte where copies overlap.
        for (int x = 0; x < shape.width; ++x) to[x] = std::max(to[x], uint8_t(from[x] * weight >> 8));
      }
    }
  }
  return wide;
}

LetterImage DrawLetter(const CachedLetter& letter, int size, int pen) {
  Font& font = OpenFont(letter.isBold, letter.face);
  if (!font.draw || letter.first <= ' ') return {};
  // The draw font is shared by all sizes, so it is switched only when the last letter had another
  // one.
  if (std::exchange(font.size, size) != size) TTF_SetFontSize(font.draw, size);
  SDL_Surface* surface = TTF_RenderUTF8_Blended(font.draw, letter.text.c_str(), {255, 255, 255, 255});
  if (!surface) return {};
  Coverage shape;
  // Begins inside out, so that a picture without a visible pixel leaves right at 0 and is skipped.
  int left = surface->w, top = surface->h, right = 0, bottom = 0;
  const auto pixel = [surface](int x, int y) {
    // The surface has 32-bit pixels with alpha in the top byte. Rows are found by pitch, in bytes,
    // because they may be padded.
    return reinterpret_cast<uint32_t*>(static_cast<char*>(surface->pixels) + y * surface->pitch)[x] >> 24;
  };
  for (int y = 0; y < surface->h; ++y)
    for (int x = 0; x < surface->w; ++x)
      if (pixel(x, y)) left = std::min(left, x), right = std::max(right, x + 1), top = std::min(top, y), bottom = y + 1;
  LetterImage image;
  if (right > left) {
    shape = {right - left, bottom - top, {}};
    for (int y = top; y < bottom; ++y)
      for (int x = left; x < right; ++x) shape.alpha.push_back(uint8_t(pixel(x, y)));
    if (pen > 0) shape = Widened(shape, pen);
    std::vector<uint32_t> pixels;
    // Repeats alpha in all four bytes, 0x80 becoming 0x80808080: white already multiplied by its
    // alpha.
    for (const uint8_t alpha : shape.alpha) pixels.push_back(alpha * 0x1010101u);
    // A letter that reaches left of the pen has its picture begin at that point, so its negative
    // start is added to the offset below.
    int start = 0;
    if (!IsRightToLeft(letter.first))
      TTF_GlyphMetrics32(font.draw, letter.first, &start, nullptr, nullptr, nullptr, nullptr);
    const int above = std::max(0, surface->h - TTF_FontHeight(font.draw)); // marks that rise over the font's height
    image.piece = Atlas::Add(pixels.data(), shape.width, shape.height);
    // Counted from the baseline: a top row of 5 with an ascent of 20, without outline or high
    // marks, gives -15, which is 15 pixels above it.
    image.offset = {double(left - pen + std::min(0, start)), double(top - pen - above - TTF_FontAscent(font.draw))};
  }
  SDL_FreeSurface(surface);
  return image;
}

const LetterImage& ImageOf(uint32_t index, int size, int pen) {
  CachedLetter& letter = g_Letters[index];
  // Pieces hold for one version of the atlas. When it has changed, the old pictures are dropped
  // and drawn anew as they are needed.
  if (std::exchange(letter.version, Atlas::Version()) != Atlas::Version()) letter.images.clear();
  const auto [image, isNew] = letter.images.try_emplace(size * 64 + pen);
  if (isNew) image->second = DrawLetter(letter, size, pen);
  return image->second;
}

// What would turn the direction of the text around it, or can't be seen. Players write such things to each other.
bool IsHidden(char32_t c) {
  return (c < ' ' && c != '\n') || (c >= 0x7f && c < 0xa0) || (c >= 0x200b && c < 0x2010 && c != 0x200d) ||
         (c >= 0x2028 && c < 0x202f) || (c >= 0x2060 && c < 0x2070) || c == 0xfeff;
}

// Texts fall into letters with their marks; the shapes of Chinese characters follow the language around them.
std::vector<uint32_t> Split(const std::string& text, bool isBold) {
  const std::u32string all = CodePoints(text);
  // One script for the whole text. A single kana makes it Japanese even beside Hangul, as that
  // test comes last; Chinese characters alone stay OTHER.
  Script script = Script::OTHER;
  if (std::ranges::any_of(all, IsHangul)) script = Script::KOREAN;
  if (std::ranges::any_of(all, IsKana)) script = Script::JAPANESE;
  constexpr size_t kMostMarks = 3; // no language needs more on a letter
  constexpr size_t kLongestWord = 16;
  std::vector<uint32_t> letters;
  for (size_t i = 0; i < all.size();) {
    size_t end = i + 1;
    const bool isWord = IsRightToLeft(all[i]);
    while (end < all.size() && (isWord ? IsRightToLeft(all[end]) && end < i + kLongestWord : IsMark(all[end]))) ++end;
    // Marks beyond the third are passed over, not drawn, since i still jumps to end. A
    // right-to-left run of 40 letters becomes units of 16, 16 and 8.
    const size_t length = isWord ? end - i : std::min(end - i, kMostMarks + 1);
    // A line feed isn't hidden; it goes on as a unit for Try to break at.
    if (!IsHidden(all[i])) letters.push_back(FindLetter({&all[i], length}, isBold, script));
    i = end;
  }
  return letters;
}

// The words of a line as they stand in it: those from right to left change places, with the blanks between them.
std::vector<uint32_t> InOrder(std::vector<uint32_t> line) {
  const auto isTurned = [&line](size_t i) { return IsRightToLeft(g_Letters[line[i]].first); };
  for (size_t i = 0; i < line.size(); ++i) {
    if (!isTurned(i)) continue;
    size_t last = i;
    // Blanks and signs up to '/' don't end a run, but last moves only at a right-to-left word. Two
    // such words and a full stop thus change places while the stop stays at the end. A digit or
    // Latin letter ends the run.
    for (size_t next = i; next < line.size() && (isTurned(next) || g_Letters[line[next]].first <= '/'); ++next)
      if (isTurned(next)) last = next;
    std::reverse(line.begin() + i, line.begin() + last + 1);
    i = last;
  }
  return line;
}

bool CanBreakBetween(char32_t before, char32_t after) {
  // Closing signs and small kana may not begin a line, and opening brackets may not end one.
  constexpr std::u32string_view kNotFirst =
                                    U"、。，．！？：；）」』】〉》”’…ー々ぁぃぅぇぉっゃゅょァィゥェォッャュョ%,.!?:;)",
                                kNotLast = U"（「『【〈《“‘(";
  // Tested first: after a blank or hyphen a line may break whatever follows.
  if (before == ' ' || before == '-') return true;
  if (kNotFirst.find(after) != kNotFirst.npos || kNotLast.find(before) != kNotLast.npos) return false;
  if (IsHangul(before) && IsHangul(after)) return false; // Korean words are separated by blanks
  if (IsEastAsian(before) || IsEastAsian(after)) return true;
  return after >= 0xe40 && after < 0xe45 && before >= 0xe00 && before < 0xe80; // a Thai syllable begins here
}

}

const TextLayout& TextLayout::Set(Wish wish) {
  // The same wish costs only a comparison, so Set may be called again and again.
  if (m_IsSet && wish == m_Wish) return *this;
  m_Wish = std::move(wish);
  m_IsSet = true;
  const std::vector<uint32_t> letters = Split(m_Wish.text, m_Wish.isBold);
  double size = m_Wish.size;
  m_IsCut = !Try(letters, size);
  if (m_IsCut && m_Wish.isShrunkToFit) {
    // Searches between a third of the size and all of it. For size 30, six halvings shrink the
    // range from 20 to about 0.3. If even a third is too large, the text stays cut and is laid out
    // at that size.
    double fits = size / 3, tooLarge = size;
    m_IsCut = !Try(letters, fits);
    for (int i = 0; i < 6 && !m_IsCut; ++i) {
      size = (fits + tooLarge) / 2;
      (Try(letters, size) ? fits : tooLarge) = size;
    }
    // The last size tried may have been too large, so the best one is laid out again.
    Try(letters, fits);
  }
  return *this;
}

bool TextLayout::Try(const std::vector<uint32_t>& letters, double size) {
  m_Letters.clear();
  m_Lines.clear();
  m_LetterSize = size;
  // The small extra absorbs rounding when a box was made from the text's own width.
  const double room = m_Wish.isWrapped && m_Wish.box.x > 0 ? m_Wish.box.x + 0.01 : 1e9;
  const auto letterAt = [&](size_t i) -> const CachedLetter& { return g_Letters[letters[i]]; };
  bool isWordCut = false;
  // The end itself is allowed as a start, so an empty text has one line and "a" with a line feed
  // has two.
  for (size_t first = 0; first <= letters.size();) {
    double width = 0, widthAtBreak = 0;
    size_t end = first, lastBreak = 0;
    for (; end < letters.size() && letterAt(end).first != '\n'; ++end) {
      const double next = width + letterAt(end).width * size;
      if (end > first && CanBreakBetween(letterAt(end - 1).first, letterAt(end).first))
        lastBreak = end, widthAtBreak = width;
      // A blank may hang over the edge without breaking the line. The first letter stays even if
      // it is too wide, or the loop would never move on.
      if (next > room && end > first && letterAt(end).first != ' ') {
        // 0 means no place to break yet, as a break lies after first and can't be 0. The word is
        // then cut where the room ends.
        isWordCut = isWordCut || lastBreak == 0;
        if (lastBreak) end = lastBreak, width = widthAtBreak;
        break;
      }
      width = next;
    }
    // Trailing blanks don't count, or centred and right-aligned lines would look shifted.
    size_t visible = end;
    while (visible > first && letterAt(visible - 1).first == ' ') width -= letterAt(--visible).width * size;
    m_Lines.push_back({first, visible, width});
    if (end == letters.size()) break;
    first = letterAt(end).first == '\n' ? end + 1 : end;
  }
  // Three lines of size 20 are 2 * 25 + 20 = 70 high.
  m_Size = {0, double(m_Lines.size() - 1) * kLineHeight * size + size};
  for (const Line& line : m_Lines) m_Size.x = std::max(m_Size.x, line.width);
  const Vec2 box = m_Wish.box == Vec2{} ? m_Size : m_Wish.box;
  // The baseline of the first line, from the box's middle: a height of 1 puts the text at the top,
  // 0 at the bottom. One centred line of size 20 gets -7.14, half a capital below the middle.
  double base = (m_Wish.height - 0.5) * (box.y - m_Size.y) + m_Size.y / 2 - size / 2 - size * kCapitals / 2;
  for (const Line& line : m_Lines) {
    double x = -box.x / 2 + m_Wish.side * (box.x - line.width);
    // Reordered after breaking, since only words that share a line may change places.
    for (const uint32_t letter : InOrder({letters.begin() + line.first, letters.begin() + line.end})) {
      m_Letters.push_back({letter, {x, base}});
      x += g_Letters[letter].width * size;
    }
    base -= kLineHeight * size;
  }
  // A cut word counts as not fitting, so shrinking goes on until words are whole. Slight overhang
  // is allowed.
  return !isWordCut && m_Size.x <= box.x + 0.5 && m_Size.y <= box.y + size * 0.3;
}

Vec2 TextLayout::End() const {
  // Without letters, the place where an empty line would begin, by the same side and capital
  // height.
  if (m_Letters.empty()) return {(m_Wish.side - 0.5) * m_Wish.box.x, -m_LetterSize * kCapitals / 2};
  return m_Letters.back().at + Vec2{g_Letters[m_Letters.back().index].width * m_LetterSize, 0};
}

void TextLayout::Draw(Painter& painter, const Painter::Space& space, Color tint, Color outline,
                      int visibleLetters) const {
  const double exact = m_LetterSize * space.Scale();
  if (exact < 1.5) return;
  // At rest each letter stands on whole pixels in just its size. What grows or turns uses a few sizes only.
  const double atRest =
      m_LetterSize * painter.World().Scale() * (space.Scale() > painter.World().Scale() / 3 ? 1 : 0.01);
  // Screen y runs downwards, so upright text has its up vector below zero. Within 0.4 percent of
  // the resting scale counts as at rest.
  const bool isAtRest =
      space.IsUpright() && space.right.x > 0 && space.up.y < 0 && std::abs(exact / atRest - 1) < 0.004;
  // Otherwise sizes go up in steps of the square root of 2: at 1.3 times a resting size of 20 the
  // picture is made at 29 and drawn smaller, which stays sharper than enlarging.
  const int size =
      std::clamp(isAtRest ? int(std::lround(exact))
                          : int(std::ceil(atRest * std::exp2(std::ceil(std::log2(exact / atRest) * 2) / 2))),
                 4, 400);
  const int pen = outline.a > 0 ? std::max(1, int(std::lround(size * 0.07))) : 0;
  // The length of one picture pixel in the text's own units; at rest it matches one screen pixel.
  const double unit = isAtRest ? 1 / space.Scale() : m_LetterSize / size;
  const size_t count = visibleLetters < 0 ? m_Letters.size() : std::min(size_t(visibleLetters), m_Letters.size());
  // All outlines go first, so that none covers the face of the letter beside it.
  for (const bool isOutline : {true, false}) {
    if (isOutline && pen == 0) continue;
    const Color color = isOutline ? outline.WithAlpha(outline.a * tint.a) : tint;
    for (size_t i = 0; i < count; ++i) {
      const LetterImage image = ImageOf(m_Letters[i].index, size, isOutline ? pen : 0);
      if (image.piece.page < 0) continue;
      const Vec2 extent{image.piece.right - image.piece.left, image.piece.bottom - image.piece.top};
      Painter::Space place = space.Moved(m_Letters[i].at);
      // Only at rest: rounding would make moving text jump from pixel to pixel.
      if (isAtRest) place.origin = {std::round(place.origin.x), std::round(place.origin.y)};
      // The offset counts downwards and the text's space upwards, hence the signs: -15 with a
      // height of 20 spans -5 to 15.
      const Vec2 low{image.offset.x * unit, -(image.offset.y + extent.y) * unit}, high = low + extent * unit;
      const double edge = isAtRest ? 0 : unit;
      painter.DrawPiece(image.piece, place, low, high, edge, color);
    }
  }
}
