#pragma once

#include <deque>

#include "data/ModeConfigs.h"
#include "game/LevelDriver.h"

struct RoomEvent;

// The waves and bosses that a duel still has to come. All players of a room have the same.
class PVPPlayerSpawner {
 public:
  static constexpr size_t kBosses = 20, kWaves = 120; // of a list, the bosses first

  void AddWaveIDs(const std::vector<int>& list);
  std::vector<int> GetWavesToGenerate(); // three, or none when fewer are left
  int GetBossToGenerate();

 private:
  std::deque<int> remainingWaves, remainingBosses;
};

// What a duel brings, as a text.
struct PvPSpawningData {
  std::vector<int> bossIDs, waveIDs, worldIDs;
  RECORD(bossIDs, waveIDs, worldIDs)
  std::string ToJsonString() const { return ToData(*this).Write(); }
  static PvPSpawningData FromJsonString(const std::string& json); // empty lists for anything else
};

// The endless flight of a duel: each player flies alone through the same waves. It begins when all members of the room
// are ready; the room's master draws the waves.
class EndlessPvPSpawner : public WaveDriver {
 public:
  FIELDS(WaveDriver, waitingForReady)
  void FirstFrame() override;
  void EachFrame() override;
  void OnEventCall(const RoomEvent& event); // from the room

  std::vector<int> CreateWaveList() const;
  void PushData() const; // new waves, where all who enter the room can read them
  bool ConvertStringToList(const std::string& json, std::vector<int>& list) const; // false for any but a list of ours

 private:
  bool AllGetReady();
  void EndWithoutOpponent();
  void PrepareToPlay();
  void SendNewWavesToOther(); // and takes them, too
  void PrepareNextWave();
  Template FindWavePrefabById(int id) const;
  int GetWorldByWaveID(int id) const;

  PvPAllWaveConfig m_PvPAllWaveConfig;
  PVPPlayerSpawner m_PVPPlayerSpawner;
  Ref<Object> waitingForReady;
  bool gameStated = false, IsReceiverFirstWave = false, isAllOpponentsDisconnected = false;
  double m_Waited = 0;
  int m_Level = 5; // of all enemies; it rises after each map in the last world
};
