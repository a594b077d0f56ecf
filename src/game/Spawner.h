#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/BigNumber.h"
#include "engine/Component.h"
#include "engine/Template.h"

class Character;
class Enemy;
class Spline;
struct EnemyOrder;
struct PartInfo;

enum class SpawnerType { ONCE, STRAIGHT, ORBIT, METEORITE };

// A place in a level from which enemies come. It waits for the scan detector, makes its enemies while it keeps its
// place on the screen, and leaves the level's list when it has made them all, whatever went wrong meanwhile.
class Spawner : public Component {
 public:
  FIELDS(Component, m_SpawnerObject, m_ID, m_Level, m_Amount, m_SpawnerType, m_IsFixInfoByWorld, IsLastEnemySpawner,
         HasBooster, HasSuper, m_Speed, m_SpawnRate, m_FindingTag)

  void TriggerEntered(Trigger& other) override;
  void EachFrame() override;

  virtual void StartSpawn() {}
  virtual void Spawn() {} // one round of enemies
  virtual int GetTotalAmount() const { return 0; }
  virtual void OnSpawnDone();

  // How strong an enemy is in the world that the player has reached. 0 and null leave it as strong as its row.
  static BigNumber GetHpByWorld(int id);
  static const PartInfo* GetPartInfoByWorld(int id);

  int GetDropKind() const { return HasSuper ? 2 : HasBooster; } // what the first of its enemies to die drops
  std::string EnemyName() const; // of its template and pool: "Enemy107", unless the level names another

  int m_ID = 0; // of the enemy's row
  Template m_SpawnerObject;
  int m_Level = 1, m_Amount = 1;
  SpawnerType m_SpawnerType{};
  bool m_IsFixInfoByWorld = false; // strong as the player's own world, whatever the row says
  bool IsLastEnemySpawner = false, HasBooster = false, HasSuper = false;
  double m_Speed = 0;     // of a route; 0 keeps the row's
  double m_SpawnRate = 0; // seconds between two rounds
  std::string m_FindingTag = "DetectSpawn";
  int spawnerID = 0; // under which the level keeps the drop that its enemies carry
  bool IsSpawn = false;
  std::function<void()> m_SpawnDoneCallback;

 protected:
  void Begin();
  void Leave(); // the level's list
  EnemyOrder Order(Vec2 position) const;
  virtual void OnAllSpawned(); // the last round is done

 private:
  Routine OnSpawning();
};

// One enemy at each point, once.
class OnceSpawner : public Spawner {
 public:
  OnceSpawner() { m_SpawnerType = SpawnerType::ONCE; }
  std::vector<Vec2> m_Points{{}}; // in its own space
  FIELDS(Spawner, m_Points)
  void TriggerEntered(Trigger& other) override;
  void StartSpawn() override;
  void Spawn() override;
  int GetTotalAmount() const override { return int(m_Points.size()); }

 protected:
  void OnAllSpawned() override;

 private:
  Routine ComeLast();
  void SpawnTwoHeadTower();
};

// Rocks that fall at an angle, each with its own size and speed.
class MeteoriteSpawn : public Spawner {
 public:
  std::vector<Vec2> m_Points;
  std::vector<double> m_ScaleSize, SpeedRate; // one for each point
  double m_Angle = 0;
  FIELDS(Spawner, m_Points, m_ScaleSize, SpeedRate, m_Angle)
  void StartSpawn() override { Begin(); }
  void Spawn() override;
  int GetTotalAmount() const override { return int(m_Points.size()); }

 protected:
  void OnAllSpawned() override;
};

// Enemies that follow a route one after the other. The spawner stays until the last of them has died or arrived.
class RouteSpawner : public Spawner {
 public:
  FIELDS(Spawner)
  void StartSpawn() override;
  int GetTotalAmount() const override { return m_Amount; }

 protected:
  Enemy* SpawnOnRoute(Vec2 position, double hpFactor);

 private:
  void CountGone();
  int m_Gone = 0;
};

class StraightSpawner : public RouteSpawner {
 public:
  StraightSpawner() { m_SpawnerType = SpawnerType::STRAIGHT; }
  std::vector<Ref<Object>> m_Points; // from the first to the second
  FIELDS(RouteSpawner, m_Points)
  void Spawn() override;
};

class OrbitSpawner : public RouteSpawner {
 public:
  OrbitSpawner() { m_SpawnerType = SpawnerType::ORBIT; }
  Ref<Spline> m_Spline;
  FIELDS(RouteSpawner, m_Spline)
  void EachFrame() override;
  void Spawn() override;

 private:
  struct Spawned {
    Ref<Character> character;
    int id; // while it was ours; a pool hands the object out again under another one
  };
  bool IsAllCharDead() const;
  void CheckTimeOut();

  std::vector<Spawned> m_SpawnedCharacters;
  double m_LifeTime = 0, m_EndlessCheckTime = 0;
};

// Starts several spawners together.
class GroupSpawner : public Spawner {
 public:
  std::vector<Ref<Spawner>> m_Spawners;
  FIELDS(Spawner, m_Spawners)
  void StartSpawn() override;
};
