#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/Component.h"
#include "engine/Template.h"

enum class DownloadStatus { Busy, Failed, Success, Waiting };

// A package of templates that is fetched when it is needed: plain data, never code.
class AssetBundle {
 public:
  explicit AssetBundle(Data content) : m_Content(std::move(content)) {}
  // Tests false when the bundle has no such template.
  Template Find(std::string_view name) const;
  const Data& Content() const { return m_Content; }

 private:
  Data m_Content;
};

// Where a bundle comes from. An address without "https://" names a file that ships with the game.
struct BundleSource {
  std::string url;
  std::string sha256; // of the whole file; empty accepts any
  int version = 0;    // another one is fetched anew
  RECORD(url, sha256, version)
};

// Fetches content that doesn't ship with the game, keeps it in the cache folder and hands it out. When the network
// fails, the player is told and it tries again.
class AssetsBundleManager : public Component {
 public:
  FIELDS(Component, m_DeviceItemURL, m_MapTextureURL, m_AlienURL)
  // Success comes once, with the bundle. Every failed attempt says Failed before the player is told.
  using DownloadBundleCallback = std::function<void(DownloadStatus, const AssetBundle*)>;

  static AssetsBundleManager* Instance();

  void Created() override;

  void LoadDeviceItemBundle(DownloadBundleCallback callback = {}) { Load(m_DeviceItem, callback); }
  void LoadMapTextureBundle(DownloadBundleCallback callback = {}) { Load(m_MapTexture, callback); }
  void LoadAlienLevelBundle(DownloadBundleCallback callback = {}) { Load(m_Alien, callback); }
  // Null while they aren't loaded.
  const AssetBundle* GetDeviceItemBundle() const { return m_DeviceItem.bundle.get(); }
  const AssetBundle* GetMapTextureBundle() const { return m_MapTexture.bundle.get(); }
  const AssetBundle* GetAlienLevelBundle() const { return m_Alien.bundle.get(); }
  void UnloadDeviceItemBundle() { m_DeviceItem.bundle.reset(); }

  BundleSource m_DeviceItemURL, m_MapTextureURL, m_AlienURL;

 private:
  struct BundleSlot {
    const char* name;
    const BundleSource& source;
    std::unique_ptr<AssetBundle> bundle = {};
  };

  void Load(BundleSlot& slot, DownloadBundleCallback callback);
  Routine Download(BundleSlot* slot, DownloadBundleCallback callback);

  BundleSlot m_DeviceItem{"DeviceItems", m_DeviceItemURL};
  BundleSlot m_MapTexture{"MapTextures", m_MapTextureURL};
  BundleSlot m_Alien{"AlienLevels", m_AlienURL};
};
