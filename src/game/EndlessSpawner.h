#pragma once

#include "data/ModeConfigs.h"
#include "game/LevelDriver.h"

// Waves to choose from.
class GroupWave {
 public:
  size_t Count() const { return groupWave.size(); }
  Template GetWave(size_t index) const { return index < Count() ? groupWave[index] : Template(); }
  Template GetRandomWave() const;
  void AddWave(Template wave) { groupWave.push_back(std::move(wave)); }
  void ClearWave() { groupWave.clear(); }

 private:
  std::vector<Template> groupWave;
};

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
  GroupWave GetGroupWave(int world) const; // all that it has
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
