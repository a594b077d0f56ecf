/*
 * Collects painted pictures in memory and copies them side by side into one image file.
 */
#include "engine/Strip.h"

#include <SDL.h>
#include <SDL_image.h>

#include <filesystem>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Painter.h"

void Strip::Add() {
  Painter::Get().Paint();
  const Batches& picture = Painter::Get().Picture();
  m_Width = picture.Width();
  m_Height = picture.Height();
  m_Moments.emplace_back(size_t(m_Width) * size_t(m_Height));
  picture.Rasterise(m_Moments.back().data(), m_Width);
}

bool Strip::Save(const std::string& path, int gap) const {
  constexpr int kQuality = 88; // of a JPEG file
  const int count = int(m_Moments.size()), apart = m_Width + gap;
  // No gap follows the last moment: three of 100 pixels with a gap of 10 need 110 * 3 - 10 = 320.
  SDL_Surface* strip = SDL_CreateRGBSurfaceWithFormat(0, apart * count - gap, m_Height, 32, SDL_PIXELFORMAT_ARGB8888);
  if (!strip) return false;
  // A row of the surface may be longer than its pixels, so rows are found by `pitch`, in bytes,
  // and only then counted in pixels.
  for (int i = 0; i < count; ++i)
    for (int y = 0; y < m_Height; ++y)
      std::copy_n(&m_Moments[size_t(i)][size_t(y) * size_t(m_Width)], m_Width,
                  reinterpret_cast<uint32_t*>(static_cast<char*>(strip->pixels) + y * strip->pitch) + i * apart);
  Files::MakeFolder(std::filesystem::path(path).parent_path().string());
  const bool isSaved =
      (path.ends_with(".jpg") ? IMG_SaveJPG(strip, path.c_str(), kQuality) : IMG_SavePNG(strip, path.c_str())) == 0;
  if (!isSaved) Log::Error("The picture can't be saved as " + path);
  SDL_FreeSurface(strip);
  return isSaved;
}
