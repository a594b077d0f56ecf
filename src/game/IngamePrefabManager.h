#pragma once

#include "engine/Component.h"
#include "engine/Template.h"

// The templates of a level's bullets and enemies, by name.
class IngamePrefabManager : public Component {
 public:
  FIELDS(Component)
  static IngamePrefabManager* Instance(); // null outside levels
  void Created() override;
  void Init();
  void Clear();
  static Template GetBulletPrefab(std::string_view name);
  static Template GetEnemyPrefabByName(std::string_view name);
};
