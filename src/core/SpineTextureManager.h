#pragma once

#include <functional>
#include <list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Component.h"
#include "engine/Picture.h"

// A surface whose drawing is bound while it is needed.
struct Material {
  std::string name;
  Picture texture; // tests false while none is bound
};

// Binds the large drawings of the first scene, the menus, the fight and each map's background, one a frame, so that
// loading never holds a frame up. Only one background loads at a time; a request made meanwhile is dropped.
class SpineTextureManager : public Component {
 public:
  FIELDS(Component, m_FirstSceneTexturePath, m_PermanentTexturePath, m_IngameTexturePath)
  using TaskCompleteDelegate = std::function<void()>;

  static SpineTextureManager* Instance(); // null before the start

  void Created() override;

  void LoadFirstSceneMaterials(TaskCompleteDelegate onComplete = {});
  void LoadPermanentMaterial(TaskCompleteDelegate onComplete = {});
  void LoadIngameTexture(TaskCompleteDelegate onComplete = {});
  void ReleaseIngameTexture(TaskCompleteDelegate onComplete = {});
  void LoadBackgroundMaterialByName(int map);
  // Keeps its address. Null for a map without a background.
  const Material* GetBackgroundMaterial(int map);
  void UnloadBackgroundMaterialByName(int map);
  // Requests it until it's bound, though not for ever: a level without its sky is better than none.
  Wait WaitForBackground(int map);
  // A drawing by the path of its file; its name is the path's last part. Tests false when there is none.
  static Picture LoadTextureFromBytesFile(std::string_view path);

 private:
  Routine Bind(std::vector<std::string> paths, std::vector<Picture>* textures, TaskCompleteDelegate onComplete);
  Routine Release(std::vector<Picture>* textures, TaskCompleteDelegate onComplete);
  Routine BindBackground(Material* material);
  Material* Background(int map);

  std::vector<std::string> m_FirstSceneTexturePath, m_PermanentTexturePath, m_IngameTexturePath;
  std::vector<Picture> m_FirstSceneMaterials, m_PermanentMaterials, m_IngameMatList;
  std::list<Material> m_BackgroundMaterials;
  bool isLoadingBGMat = false;
};
