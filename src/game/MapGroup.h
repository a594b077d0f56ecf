#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/Component.h"

class RocketBattery;
class Spawner;

// The root of a level's template. It fits its spawners to the difficulty, knows what they still owe, brings the next
// ones early to a player who has cleared the sky, and sends the level's hazards: volleys of rockets, side lasers and
// side launchers.
class MapGroup : public Component {
 public:
  FIELDS(Component, IsSpawnRocket2, TimeRocket2, IsSpawnRocket3)

  void Created() override { Init(); }
  void FirstFrame() override;
  void EachFrame() override;
  void Init();
  static bool IsCounted(int id); // by the mission to kill all, which leaves out parts of others and harmless things
  int GetTotalEnemy() const { return m_TotalEnemy; }
  bool IsHasEnemy(int id) const { return m_TotalEnemyDic.contains(id); }
  const std::map<int, int>& GetEnemyBoard() const { return m_TotalEnemyDic; }
  const std::map<int, std::string>& GetEnemyPrefabNameBoard() const { return m_PrefabNameDic; }
  bool IsHasAnySpawner() const;
  virtual bool IsMoreToCome() const { return IsHasAnySpawner(); } // behind the boss that fights now
  void RemoveSpawner(const Spawner* spawner);

  virtual void SetupRocketAndLaser(); // the hazards of the play mode and its difficulty
  void SpawnRocketPVP();              // a volley
  void SpawnRocket2() { ArmBattery(goRocket2Control, "EnemySpecial1"); }
  void SpawnRocket3() { ArmBattery(goRocket3Control, "EnemySpecial2"); }
  void SpawnLaser(int side); // -1 left, 1 right
  void SetupForLevel();      // what a level and its difficulty bring
  void SendLasers();         // from both sides
  void SendRockets(double period) {
    Every(period, period, [this] { SpawnRocketPVP(); });
  }
  void SpawnEventEnemy();
  bool IsGoodToSpawnHalloweenEnemy() const;
  virtual void SpawnHalloweenEnemy();

  int m_TotalEnemy = 0; // those that are counted
  bool IsHasBoss = false;
  std::map<int, int> m_TotalEnemyDic;         // how many of each id
  std::map<int, std::string> m_PrefabNameDic; // the names of their templates

 protected:
  bool m_KeepsInactive = false; // else spawners that are switched off belong to another difficulty
  std::vector<Ref<Spawner>> m_Spawners;

 private:
  void CountintEnemy();
  void BringNext();
  Routine SpawnVolley();
  void ArmBattery(Ref<RocketBattery>& battery, const char* name);

  bool IsSpawnRocket2 = false, IsSpawnRocket3 = false; // which side launchers the level has
  int TimeRocket2 = 10;                                // seconds between their shots
  Ref<RocketBattery> goRocket2Control, goRocket3Control;
  int CountSpawnRocket = 0; // volleys so far, 5 at most; each makes the next one faster
  int totalSpawnedEventEnemy = 0;
  double eventEnemySpawnTime = 0; // until the next one may come
  double m_EmptyTime = -2.7;      // for so long the sky is clear; the ship flies in first
};
