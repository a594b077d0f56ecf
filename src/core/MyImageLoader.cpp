/*
 * Finds a photo by its path, from bytes handed in or from the assets folder, and puts it on the
 * Sprite and the Image of its own object. The cache only watches the photos; the m_Loaded of each
 * loader is what keeps one alive. A load that fails returns before anything on the object is
 * changed.
 */
#include "core/MyImageLoader.h"

#include <unordered_map>

#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Register.h"

REGISTER(MyImageLoader)

namespace {

std::shared_ptr<ExternalTexture> GetTextureFromCache(const std::string& path, std::string file) {
  static std::unordered_map<std::string, std::weak_ptr<ExternalTexture>> cache;
  std::shared_ptr<ExternalTexture> shared = cache[path].lock();
  // Without bytes, a photo still in use is returned at once, and the folder is read only for a
  // path that IsInside accepts. When that fails, `shared` is null. With bytes, this is skipped, so
  // they are decoded even if the path is already in use.
  if (file.empty() && (shared || !Files::IsInside(path) || !Files::Read(Files::Assets() + "/textures/" + path, file)))
    return shared;
  const Picture texture = Picture::FromFile(path, std::move(file)); // all who show an older one show this
  if (!texture) return nullptr;
  if (!shared) cache[path] = shared = std::make_shared<ExternalTexture>(path, texture);
  return shared;
}

}

void MyImageLoader::FirstFrame() {
  // A photo that was set before the first frame is not replaced by the one in m_Path.
  if (!m_Loaded && !m_Path.empty()) Refresh();
}

void MyImageLoader::Refresh() { LoadTextureFromBytesFile(m_Path); }

bool MyImageLoader::LoadTextureFromBytesFile(const std::string& path, std::string file) {
  auto loaded = GetTextureFromCache(path, std::move(file));
  if (!loaded) return false;
  m_Loaded = std::move(loaded);
  if (Sprite* sprite = Get<Sprite>()) sprite->Image = m_Loaded->texture;
  if (Image* image = Get<Image>()) {
    image->SetPicture(m_Loaded->texture);
    // Comes after SetPicture, because the size is that of the new picture.
    if (m_NativeSize) image->SetNativeSize();
  }
  return true;
}

bool MyImageLoader::Show(const Component& image, const std::string& path, std::string file) {
  return image.GetObject()->GetOrAdd<MyImageLoader>()->LoadTextureFromBytesFile(path, std::move(file));
}

void MyImageLoader::Clear() {
  if (Sprite* sprite = Get<Sprite>()) sprite->Image = {};
  if (Image* image = Get<Image>()) image->SetPicture({});
  // Let go last, as this may be the photo's last owner and the picture should be off the object by
  // then. m_Path stays, so Refresh can bring its photo back.
  m_Loaded = nullptr;
}
