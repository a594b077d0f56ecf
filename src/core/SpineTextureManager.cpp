/*
 * Loads groups of pictures one per frame, so that the work is spread out, and lets them go the
 * same way. Each group has a list of paths and a list of pictures; a routine fills or empties the
 * latter and then calls onComplete. Backgrounds are handled singly: Background finds or makes the
 * entry, isLoadingBGMat lets one load at a time, and WaitForBackground keeps asking until the
 * picture is there. Instance gives null until Created has run.
 */
#include "core/SpineTextureManager.h"

#include "engine/Log.h"
#include "engine/Object.h"
#include "engine/Register.h"
#include "engine/Time.h"

REGISTER(SpineTextureManager)

namespace {

constexpr double kBackgroundPatience = 5; // seconds

Ref<SpineTextureManager> g_SpineTextures;

}

SpineTextureManager* SpineTextureManager::Instance() { return g_SpineTextures.Get(); }

void SpineTextureManager::Created() {
  g_SpineTextures = this;
  GetObject()->KeepAcrossScenes();
}

void SpineTextureManager::LoadFirstSceneMaterials(TaskCompleteDelegate onComplete) {
  Start(Bind(m_FirstSceneTexturePath, &m_FirstSceneMaterials, std::move(onComplete)));
}

void SpineTextureManager::LoadPermanentMaterial(TaskCompleteDelegate onComplete) {
  Start(Bind(m_PermanentTexturePath, &m_PermanentMaterials, std::move(onComplete)));
}

void SpineTextureManager::LoadIngameTexture(TaskCompleteDelegate onComplete) {
  Start(Bind(m_IngameTexturePath, &m_IngameMatList, std::move(onComplete)));
}

void SpineTextureManager::ReleaseIngameTexture(TaskCompleteDelegate onComplete) {
  Start(Release(&m_IngameMatList, std::move(onComplete)));
}

// The paths are taken by value because the routine goes on reading them after the caller has
// returned. `textures` points to a list of this component.
Routine SpineTextureManager::Bind(std::vector<std::string> paths, std::vector<Picture>* textures,
                                  TaskCompleteDelegate onComplete) {
  // Sized beforehand, so that each picture has the index of its path; one that can't be loaded
  // leaves an empty place.
  textures->resize(paths.size());
  for (size_t i = 0; i < paths.size(); ++i) {
    (*textures)[i] = LoadTextureFromBytesFile(paths[i]);
    co_await EndOfFrame();
  }
  if (onComplete) onComplete();
}

Routine SpineTextureManager::Release(std::vector<Picture>* textures, TaskCompleteDelegate onComplete) {
  for (Picture& texture : *textures) {
    // An empty place costs no frame. The list keeps its length.
    if (!texture) continue;
    texture = {};
    co_await EndOfFrame();
  }
  if (onComplete) onComplete();
}

void SpineTextureManager::LoadBackgroundMaterialByName(int map) {
  Material* material = Background(map);
  // A request that comes while another background loads is dropped, not queued.
  if (!isLoadingBGMat && material && !material->texture) Start(BindBackground(material));
}

Routine SpineTextureManager::BindBackground(Material* material) {
  isLoadingBGMat = true;
  material->texture = LoadTextureFromBytesFile(material->name);
  co_await EndOfFrame();
  isLoadingBGMat = false;
}

const Material* SpineTextureManager::GetBackgroundMaterial(int map) { return Background(map); }

void SpineTextureManager::UnloadBackgroundMaterialByName(int map) {
  // The entry stays without its picture, so the background can be loaded again later.
  if (Material* material = Background(map)) material->texture = {};
}

Wait SpineTextureManager::WaitForBackground(int map) {
  // The time counts from this call, not from the first check. After the limit the wait ends as if
  // it had succeeded, so the caller may still find no picture. A map without a drawing also waits
  // that long.
  return Until([this, map, start = Time::RealNow] {
    const Material* material = Background(map);
    if (material && material->texture) return true;
    if (Time::RealNow - start > kBackgroundPatience) {
      Log::Error("The background of world " + std::to_string(map) + " can't be loaded.");
      return true;
    }
    // Asked again at each check, since a request is dropped while another background loads.
    LoadBackgroundMaterialByName(map);
    return false;
  });
}

Material* SpineTextureManager::Background(int map) {
  const std::string name = "BG" + std::to_string(map);
  const auto found = std::ranges::find(m_BackgroundMaterials, name, &Material::name);
  if (found != m_BackgroundMaterials.end()) return &*found;
  // For map 3 the name is "BG3". An entry is made only when there is such a drawing, so unknown
  // maps leave nothing behind.
  return Picture::Exists(name) ? &m_BackgroundMaterials.emplace_back(name) : nullptr;
}

Picture SpineTextureManager::LoadTextureFromBytesFile(std::string_view path) {
  // "a/b/BG3" gives "BG3". Without a slash, rfind returns npos, which wraps to 0 when 1 is added,
  // so the whole path is the name.
  const std::string_view name = path.substr(path.rfind('/') + 1);
  if (!Picture::Exists(name)) return {};
  const Picture texture(name);
  texture.Size(); // reads the drawing now, not when it is first shown
  return texture;
}
