#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Component.h"
#include "engine/Template.h"

enum class DownloadStatus { Busy, Failed, Success, Waiting };

// A package of templates that is fetched when it is needed: plain data, never code. It can add templates to the
// game's own, and replaces none.
class AssetBundle {
 public:
  AssetBundle() = default;
  explicit AssetBundle(const Data& content);
  Template Find(std::string_view name) const { return Template(name); }
};

// Where a bundle comes from. Without an address its content ships with the game.
struct BundleSource {
  std::string url;    // https
  std::string sha256; // of the whole file; nothing else is accepted
  int version = 0;    // another one is fetched anew
  RECORD(url, sha256, version)
};

// Fetches content that doesn't ship with the game, keeps it in the cache folder, and holds it for the rest of the
// run. When the network fails, the player is told, and once the message is closed it tries again.
class AssetsBundleManager : public Component {
 public:
  FIELDS(Component, m_DeviceItemURL, m_MapTextureURL, m_AlienURL)
  // Success comes once, with the bundle. Before it, each failed attempt says Failed, so that nobody has to wait.
  using DownloadBundleCallback = std::function<void(DownloadStatus, const AssetBundle*)>;

  static AssetsBundleManager* Instance(); // null before the start

  void Created() override;

  void LoadDeviceItemBundle(DownloadBundleCallback callback = {}) { Load(m_DeviceItem, std::move(callback)); }
  void LoadMapTextureBundle(DownloadBundleCallback callback = {}) { Load(m_MapTexture, std::move(callback)); }
  void LoadAlienLevelBundle(DownloadBundleCallback callback = {}) { Load(m_Alien, std::move(callback)); }
  // Null while they aren't loaded.
  const AssetBundle* GetDeviceItemBundle() const { return m_DeviceItem.Get(); }
  const AssetBundle* GetMapTextureBundle() const { return m_MapTexture.Get(); }
  const AssetBundle* GetAlienLevelBundle() const { return m_Alien.Get(); }
  void UnloadDeviceItemBundle() { m_DeviceItem.bundle.reset(); }

  BundleSource m_DeviceItemURL, m_MapTextureURL, m_AlienURL;

 private:
  struct BundleSlot {
    const char* name;
    const BundleSource& source;
    std::optional<AssetBundle> bundle = {};
    const AssetBundle* Get() const { return bundle ? &*bundle : nullptr; }
  };

  void Load(BundleSlot& slot, DownloadBundleCallback callback);
  Routine Download(BundleSlot* slot, DownloadBundleCallback callback);

  BundleSlot m_DeviceItem{"DeviceItems", m_DeviceItemURL};
  BundleSlot m_MapTexture{"MapTextures", m_MapTextureURL};
  BundleSlot m_Alien{"AlienLevels", m_AlienURL};
};
