#pragma once

#include <string>
#include <string_view>

#include "engine/Template.h"

// The templates of a battle by kind and name. A template is text that is read once and costs next to nothing until
// something is made from it, so no level has to load or drop any.
class IngamePrefabManager {
 public:
  static Template GetBulletPrefab(std::string_view name) { return Template(name); }
  static Template GetEnemyPrefabByName(std::string_view name) { return Template(name); }
  static Template GetBackgroundPrefab(int map) { return Template("Background_" + std::to_string(map)); }
  static Template GetMainShipSpine(std::string_view name) { return Template(name); }
  static Template GetWingPrefab(std::string_view name) { return Template(name); }

  static inline const Template ssSubShipEffectPrefab{"SSSubShipEffect"};
};
