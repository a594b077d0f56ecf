#pragma once

#include "data/ModeConfigs.h"
#include "game/LevelDriver.h"

// The endless flight: two maps of six waves each in ever other worlds, then a boss, and so on. A world's enemies are
// stronger each time the flight comes back to it.
class EndlessSpawner : public WaveDriver {
 public:
  FIELDS(WaveDriver)
  void FirstFrame() override;
  void EachFrame() override;

  int GetNextWorld();
  int GetNextBossID(); // from 0
  int GetWorldLevel(int world) const;
  static std::vector<int> CalculateDifficultPoints(int totalDifficultPoint);

 private:
  void PrepareNextWave();
  void OnSpawningWave();
  Template GetRandomWavePrefabByType(int world) const;
  void IncreaseWorldLevel(int world);

  PvPAllWaveConfig m_WaveConfig;
  std::vector<int> m_AvailableWorld, m_AvailableBoss; // still to come
  std::vector<int> m_CurrentWorldLevel;               // of their enemies, by world
  std::vector<int> m_DifficultPointList;              // how hard each wave of this map may be
  int m_DifficultPoint = 6;                           // to share out over the next map's waves
  bool IsFirstGenerateWorld = true, IsFirstGenerateBoss = true;
};

// For those who make waves: plays those that its scene lists, over and over.
class EndlessSpawnerEditor : public WaveDriver {
 public:
  FIELDS(WaveDriver, m_SpawnerGroup)
  void EachFrame() override;

 private:
  std::vector<Template> m_SpawnerGroup;
};
