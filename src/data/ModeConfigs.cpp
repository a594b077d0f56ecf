/*
 * Looks up bosses and endless-mode waves in configs read from files, and parses the text of a duel
 * stake. Unknown ids and worlds give an empty text, an empty list or null. The wave indexes point
 * into the wave list, so Load has to follow any change to it.
 */
#include "data/ModeConfigs.h"

#include "core/ToInt.h"
#include "data/Lookup.h"
#include "data/ReadConfig.h"
#include "engine/Random.h"

AllBossConfigData AllBossConfigData::Read() { return ReadConfig<AllBossConfigData>("bc", "bossConfigs"); }

const std::string& AllBossConfigData::GetBossPrefabByID(int id) const {
  static const std::string none;
  const BossConfigData* config = Find(bossConfigs, id);
  return config ? config->prefabName : none;
}

std::string PvPWaveConfig::GetPath() const {
  return "levels/EndlessWaves/Waves/W" + std::string(world < 10 ? "0" : "") + std::to_string(world) + "/" + name;
}

PvPAllWaveConfig PvPAllWaveConfig::Read() {
  auto config = ReadConfig<PvPAllWaveConfig>("pvp_config", "waves");
  config.Load();
  return config;
}

void PvPAllWaveConfig::Load() {
  waveDic.clear();
  worldWaveDic.clear();
  // For a repeated id, waveDic keeps the first wave, while worldWaveDic lists them all.
  for (const PvPWaveConfig& wave : waves) {
    waveDic.emplace(wave.id, &wave);
    worldWaveDic[wave.world].push_back(&wave);
  }
}

const std::vector<const PvPWaveConfig*>& PvPAllWaveConfig::GetWavesByWorld(int world) const {
  static const std::vector<const PvPWaveConfig*> none;
  const auto* found = Entry(worldWaveDic, world);
  return found ? *found : none;
}

const PvPWaveConfig* PvPAllWaveConfig::GetRandomWaveByWorld(int world) const {
  const auto& list = GetWavesByWorld(world);
  return list.empty() ? nullptr : list[RandomInt(0, int(list.size()))];
}

const PvPWaveConfig* PvPAllWaveConfig::GetWave(int id) const {
  const auto* wave = Entry(waveDic, id);
  return wave ? *wave : nullptr;
}

bool PVPModeConfig::Read(std::string_view text) {
  std::vector<std::string> parts;
  // The <= lets a trailing comma yield a last, empty part: "1," gives two parts, the second of
  // which fails to parse.
  for (size_t start = 0; start <= text.size();) {
    const size_t comma = std::min(text.find(',', start), text.size());
    parts.emplace_back(text.substr(start, comma - start));
    start = comma + 1;
  }
  int64_t mode = 0, amount = 0;
  if (parts.size() < 2 || !ParseInt(parts[0], mode) || !ParseInt(parts[1], amount)) return false;
  // "1,2000" becomes an active stake of 2000 gold. Modes other than 0 and 1 are read but stay
  // inactive.
  isActive = mode == 0 || mode == 1;
  bettingMode = mode == 1 ? BettingMode::GOLD : BettingMode::DIAMOND;
  bettingAmount = ToInt(double(amount));
  ranges = std::move(parts);
  return true;
}
