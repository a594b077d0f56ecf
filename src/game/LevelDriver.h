#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Template.h"

class Spawner;

// Brings the enemies of a mode that has no level of its own: map after map, each under the sky of another world.
class LevelDriver : public Component {
 public:
  FIELDS(Component, m_PreviousWorld)
  void Destroyed() override; // the sky isn't needed any more

 protected:
  static Object* Place(const Template& content, Object* parent, double y);
  Wait SkyIsReady() const; // of m_CurrentWorld
  void ShowSky();          // in place of the last one

  int m_CurrentWorld = 0, m_PreviousWorld = -1; // -1 for none
};

enum class EndlessWaveType { NORMAL, HARD, CRAZY };

// A few spawners that an endless mode puts on the way. It goes when they have all gone, and counts as passed.
class EndlessWave : public Component {
 public:
  FIELDS(Component, waveID, worldMapID, m_EndlessWaveType)
  void Created() override;
  void EachFrame() override;
  bool IsSpawnDone() const { return m_Spawner.empty(); }
  int GetPoint() const { return int(m_EndlessWaveType) + 1; }
  const std::vector<Ref<Spawner>>& Spawners() const { return m_Spawner; }

  int waveID = 0, worldMapID = 1;
  EndlessWaveType m_EndlessWaveType{};

 private:
  std::vector<Ref<Spawner>> m_Spawner;
};

// What the endless modes share: waves stand one above the other, and the next map comes when the last is cleared.
class WaveDriver : public LevelDriver {
 public:
  FIELDS(LevelDriver)

 protected:
  bool IsMapDone() const; // all waves have sent their enemies, and nobody is left
  void StartMap();        // behind passing clouds, without the last one's waves
  void SpawnBossWave(int id, int level);
  void SpawnNextWave(const Template& wave, int level, double gap); // on top of the last one

  std::vector<Ref<EndlessWave>> m_EndlessWaves; // of this map
  int m_TotalGenerateMap = 0;
  bool IsBossFighting = false;

 private:
  void Add(const Template& wave, double y, int level);
  void ClearPreviousWaves();
  Routine OnWaitingChangeMap();
  void RemoveUnusedPool(); // of the last map's enemies

  std::vector<std::string> m_CurrentInwaveEnemyNames, m_PreviousInwaveEnemyNames; // whose pools fill up
  double m_NextSpawnPointY = 8;
  int m_OffsetAmount = 0; // more ships in each stream
};
