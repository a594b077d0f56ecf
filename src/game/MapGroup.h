#pragma once

#include <map>
#include <string>

#include "engine/Component.h"

// The root of a level's template: knows its spawners and what they still owe.
class MapGroup : public Component {
 public:
  FIELDS(Component, IsHasBoss)
  void Created() override;
  bool IsHasEnemy(int id) const { return m_PrefabNameDic.contains(id); }
  bool IsHasAnySpawner() const;

  bool IsHasBoss = false;
  std::map<int, std::string> m_PrefabNameDic; // template names of the level's enemies
};
