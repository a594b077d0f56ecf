#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Component.h"
#include "engine/Picture.h"

class AssetBundle;

// A surface whose drawing is bound while it is needed.
struct Material {
  std::string name;
  Picture texture; // tests false while none is bound
};

// Binds the large drawings of the first scene, of the menus, of the fight and of each map's background, one a frame,
// so that loading never holds a frame up. Only one background loads at a time; a request made meanwhile is dropped.
class SpineTextureManager : public Component {
 public:
  FIELDS(Component, m_FirstSceneTexturePath, m_PermanentTexturePath, m_IngameTexturePath)
  using TaskCompleteDelegate = std::function<void()>;

  static SpineTextureManager* Instance();

  void Created() override;

  void LoadFirstSceneMaterials(TaskCompleteDelegate onComplete = {});
  void LoadPermanentMaterial(TaskCompleteDelegate onComplete = {});
  void LoadIngameTexture(TaskCompleteDelegate onComplete = {});
  void ReleaseIngameTexture(TaskCompleteDelegate onComplete = {});
  void LoadBackgroundMaterialByName(int map);
  // Null for a map without a background.
  const Material* GetBackgroundMaterial(int map);
  void UnloadBackgroundMaterialByName(int map);

  static Picture LoadTextureFromBytesFile(std::string_view path);
  static Picture LoadBackgroundTextureFromBytesFile(std::string_view path) { return LoadTextureFromBytesFile(path); }

 private:
  using Materials = std::vector<Material>;
  Materials* Table(const std::vector<std::string>& paths, Materials& materials);
  Routine Bind(Materials* materials, TaskCompleteDelegate onComplete);
  Routine Release(Materials* materials, TaskCompleteDelegate onComplete);
  Routine BindBackground(std::string name);

  std::vector<std::string> m_FirstSceneTexturePath, m_PermanentTexturePath, m_IngameTexturePath;
  Materials m_FirstSceneMaterials, m_PermanentMaterials, m_IngameMatList;
  std::vector<std::unique_ptr<Material>> m_BackgroundMaterials; // callers keep their addresses
  bool isLoadingBGMat = false;
};
