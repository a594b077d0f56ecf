#include "engine/Atlas.h"

#include <sys/mman.h>

#include <algorithm>
#include <cstring>
#include <utility>

namespace {

constexpr int kPageSize = 2048, kLargePiece = 1100;
constexpr size_t kMostTexels = 40u << 20; // 160 MB; beyond that everything is drawn anew as it is needed

std::vector<Atlas::Page> g_Pages;
uint32_t g_Version = 1;

// The first touch of each small piece of memory takes longer than copying a drawing there, so the system is asked to
// give 2 MB at once.
void AskForLargePieces(Atlas::Page& page) {
  constexpr uintptr_t kLarge = 2 << 20;
  const uintptr_t first = reinterpret_cast<uintptr_t>(page.pixels.data()), end = first + page.pixels.size() * 4,
                  start = (first + kLarge - 1) / kLarge * kLarge;
  if (start < end) madvise(reinterpret_cast<void*>(start), end - start, MADV_HUGEPAGE);
}

Atlas::Page& AddPage(int width, int height) {
  Atlas::Page& page = g_Pages.emplace_back();
  page.width = width;
  page.height = height;
  page.pixels.resize(size_t(width) * size_t(height + 1)); // a spare row: sampling looks one texel ahead
  AskForLargePieces(page);
  for (int y = 0; y < 4; ++y) std::fill_n(&page.pixels[size_t(y * width)], 4, 0xffffffffu);
  page.shelfEnd = 4 + Atlas::kMargin;
  page.shelfHeight = 4 + Atlas::kMargin;
  page.changedBottom = height;
  return page;
}

// The place of a piece with its margins, on the current shelf or on a new one below.
bool Reserve(Atlas::Page& page, int width, int height, int& x, int& y) {
  if (page.shelfEnd + width > page.width) {
    page.shelfTop += page.shelfHeight;
    page.shelfHeight = page.shelfEnd = 0;
  }
  if (width > page.width || page.shelfTop + height > page.height) return false;
  x = page.shelfEnd;
  y = page.shelfTop;
  page.shelfEnd += width;
  page.shelfHeight = std::max(page.shelfHeight, height);
  return true;
}

bool IsOpaqueAtEdge(const uint32_t* pixels, int width, int height) {
  for (int x = 0; x < width; ++x)
    if (pixels[x] >> 24 < 255 || pixels[size_t(height - 1) * width + x] >> 24 < 255) return false;
  for (int y = 0; y < height; ++y)
    if (pixels[size_t(y) * width] >> 24 < 255 || pixels[size_t(y + 1) * width - 1] >> 24 < 255) return false;
  return true;
}

}

std::vector<Atlas::Page>& Atlas::Pages() { return g_Pages; }
uint32_t Atlas::Version() { return g_Version; }

void Atlas::Clear() {
  g_Pages.clear();
  ++g_Version;
}

void Atlas::MakeRoom() {
  static size_t needed = 0; // by the first picture after the last clearing: a large screen must not clear each time
  static uint32_t version = 0;
  size_t texels = 0;
  for (const Page& page : g_Pages) texels += page.pixels.size();
  if (std::exchange(version, g_Version) != g_Version) needed = texels;
  if (texels > std::max(kMostTexels, 2 * needed)) Clear();
}

Piece Atlas::Add(const uint32_t* pixels, int width, int height) {
  if (width < 1 || height < 1) return {};
  const int wide = width + 2 * kMargin, high = height + 2 * kMargin;
  int x = 0, y = 0;
  size_t index = g_Pages.size();
  if (width > kLargePiece || height > kLargePiece) {
    AddPage(wide + 8, high + 8);
    Reserve(g_Pages.back(), wide, high, x, y);
  } else {
    for (index = 0; index < g_Pages.size(); ++index)
      if (g_Pages[index].width == kPageSize && Reserve(g_Pages[index], wide, high, x, y)) break;
    if (index == g_Pages.size()) Reserve(AddPage(kPageSize, kPageSize), wide, high, x, y);
  }
  Page& page = g_Pages[index];
  const bool isSolid = IsOpaqueAtEdge(pixels, width, height);
  const int left = x + kMargin, top = y + kMargin, margin = isSolid ? kMargin : 0;
  for (int row = -margin; row < height + margin; ++row) {
    const uint32_t* from = pixels + size_t(std::clamp(row, 0, height - 1)) * width;
    uint32_t* to = &page.pixels[size_t(top + row) * page.width + left];
    std::memcpy(to, from, size_t(width) * 4);
    std::fill_n(to - margin, margin, from[0]);
    std::fill_n(to + width, margin, from[width - 1]);
  }
  if (page.changedTop == page.changedBottom) page.changedTop = y, page.changedBottom = y;
  page.changedTop = std::min(page.changedTop, y);
  page.changedBottom = std::max(page.changedBottom, y + high);
  return {int(index), float(left), float(top), float(left + width), float(top + height), 1, isSolid};
}
