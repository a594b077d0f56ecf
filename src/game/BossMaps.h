#pragma once

#include "engine/Template.h"
#include "game/MapGroup.h"

struct BossMatchInfo;

// Levels that are bosses alone.

// The boss of a world again. On the harder difficulties a smaller one comes first.
class BossModeMapGroup : public MapGroup {
 public:
  FIELDS(MapGroup)
  void Created() override;
  void FirstFrame() override;
  void EachFrame() override;
  bool IsMoreToCome() const override { return !bossSpawned; }

 private:
  Object* Make(const char* path, const BossMatchInfo& match);
  void ActiveBoss();

  bool bossSpawned = false;
  Ref<Object> m_MiniBoss, m_BigBoss; // their spawners
};

// A level with several bosses, of which the player has picked one.
class SpecialEventMapGroup : public MapGroup {
 public:
  FIELDS(MapGroup, m_BossList)
  void Created() override;

 private:
  std::vector<Ref<Object>> m_BossList;
};

struct BossConfig {
  int id = 0, level = 1;
  RECORD(id, level)
};
struct EventBossConfig {
  int bossID = 0; // of the challenge
  std::vector<BossConfig> m_SpawningBossIDs;
  RECORD(bossID, m_SpawningBossIDs)
};

// The bosses of the Lost Ring, one as soon as the last begins to fall.
class ChallengeLostRingBoss : public MapGroup {
 public:
  FIELDS(MapGroup, m_BossSpawnerPrefab, eventBossConfigs)
  void Created() override;
  void FirstFrame() override;
  bool IsMoreToCome() const override { return !m_Remaining.empty(); }
  void ActiveBoss();
  void UpdateNextBoss();

 private:
  Template m_BossSpawnerPrefab;
  std::vector<EventBossConfig> eventBossConfigs;
  std::vector<BossConfig> m_Remaining;
};
