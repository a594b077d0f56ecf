#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/Component.h"

class Spawner;

// The root of a level's template. It fits its spawners to the difficulty, knows what they still owe, and sends the
// level's hazards: volleys of rockets, side lasers and side launchers.
class MapGroup : public Component {
 public:
  FIELDS(Component, IsSpawnRocket2, TimeRocket2, IsSpawnRocket3)

  void Created() override { Init(); }
  void Init();
  int GetTotalEnemy() const { return m_TotalEnemy; }
  bool IsHasEnemy(int id) const { return m_TotalEnemyDic.contains(id); }
  const std::map<int, int>& GetEnemyBoard() const { return m_TotalEnemyDic; }
  const std::map<int, std::string>& GetEnemyPrefabNameBoard() const { return m_PrefabNameDic; }
  bool IsHasAnySpawner() const;
  void RemoveSpawner(const Spawner* spawner);

  int m_TotalEnemy = 0; // those that the mission to kill all counts
  bool IsHasBoss = false;
  std::map<int, int> m_TotalEnemyDic;         // how many of each id
  std::map<int, std::string> m_PrefabNameDic; // the names of their templates

 private:
  void CountintEnemy();

  std::vector<Ref<Spawner>> m_Spawners;
  bool IsSpawnRocket2 = false, IsSpawnRocket3 = false; // which side launchers the level has
  int TimeRocket2 = 0;                                 // seconds between their shots
};
