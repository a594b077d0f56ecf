#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Fields.h"

// The bosses of the Lost Ring challenge.
struct BossConfigData {
  int id = 0;
  std::string prefabName;
  RECORD(id, prefabName)
};
struct AllBossConfigData {
  int version = 1;
  std::vector<BossConfigData> bossConfigs;
  RECORD(version, bossConfigs)
  static AllBossConfigData Read(); // assets/data/bc.json
  void Add(BossConfigData config) { bossConfigs.push_back(std::move(config)); }
  const std::string& GetBossPrefabByID(int id) const;
};

// The waves of the endless modes.
struct PvPWaveConfig {
  int id = 0;
  int world = 0;
  std::string name;
  RECORD(id, world, name)
  std::string GetPath() const; // of its template
};
class PvPAllWaveConfig {
 public:
  int num = 1;
  std::vector<PvPWaveConfig> waves;
  RECORD(num, waves)

  static PvPAllWaveConfig Read(); // assets/data/pvp_config.json
  void Load();                    // after the waves have been read
  void AddWave(int, PvPWaveConfig wave) { waves.push_back(std::move(wave)); }
  const std::vector<const PvPWaveConfig*>& GetWavesByWorld(int world) const;
  const PvPWaveConfig* GetRandomWaveByWorld(int world) const;
  const PvPWaveConfig* GetWave(int id) const;
  int Count() const { return int(waves.size()); }

 private:
  std::map<int, const PvPWaveConfig*> waveDic;
  std::map<int, std::vector<const PvPWaveConfig*>> worldWaveDic;
};

enum class BettingMode { DIAMOND, GOLD, ARENAPOINT };

// A stake of the duel rooms, from a remote text such as "1,2000".
struct PVPModeConfig {
  BettingMode bettingMode = BettingMode::DIAMOND;
  int bettingAmount = 0;
  bool isActive = false;
  std::vector<std::string> ranges; // the parts of the text

  PVPModeConfig() = default;
  explicit PVPModeConfig(std::string_view text) { Read(text); }
  bool Read(std::string_view text); // false, and nothing changes, for a text without two numbers
};

// Which animation a ship wears.
struct SpineConfig {
  int id = 0;
  std::string skeletonDataAsset;
  RECORD(id, skeletonDataAsset)
};
