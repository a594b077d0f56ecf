#pragma once

#include "game/LevelDriver.h"

// Level templates that a mode draws from, each once before any comes again: a path that ends in a number from 1.
struct LevelStock {
  const char* path;
  int count;
  bool isRefilled = true; // else it runs out
  std::vector<int> left = {};
  bool isFilled = false;
  Template Draw();
};

// The season modes: a level drawn at random, then its boss.
class EventSpawner : public LevelDriver {
 public:
  FIELDS(LevelDriver)
  void FirstFrame() override { ChangeMap(); }
  void EachFrame() override;
  void ChangeMap();

 protected:
  explicit EventSpawner(LevelStock levels, double offset = 0) : m_Levels(std::move(levels)), m_Offset(offset) {}
  void SpawnLevel();
  void SpawnBoss();
  void Put(const Template& content, double height); // above the middle of the view
  virtual void SpawnWave() { SpawnLevel(); }        // under the new sky
  virtual Template GetBoss() { return {}; }

 private:
  Routine OnWaitingChangeMap();

  LevelStock m_Levels;
  double m_Offset;
  Ref<Object> mapCacheObj; // the level or boss that is on
  bool isCheckWin = false; // the boss follows when the level is cleared
};

class ChristmasSpawner : public EventSpawner {
 public:
  FIELDS(EventSpawner)
  ChristmasSpawner() : EventSpawner({"levels/Christmas/Level/LevelEvent", 10}) {}
  Template GetBoss() override; // the chosen one
};

class HalloweenSpawner : public EventSpawner {
 public:
  FIELDS(EventSpawner)
  HalloweenSpawner() : EventSpawner({"levels/Halloween/Level/LevelEvent", 10}) {}
  Template GetBoss() override { return Template("levels/Halloween/Boss/BossEvent1"); }
};

// Three stages, which the match starts: the last is a boss alone.
class CoopSpawner : public EventSpawner {
 public:
  FIELDS(EventSpawner)
  CoopSpawner() : EventSpawner({"levels/CoopMode/Level/LevelEvent", 11, false}, 6) {}
  static CoopSpawner* Instance(); // null outside the mode
  void Created() override;
  void FirstFrame() override {}
  void SpawnWave() override;
  Template GetBoss() override { return m_Bosses.Draw(); }

 private:
  LevelStock m_Bosses{"levels/CoopMode/Boss/BossEvent", 9, false};
  int indexWave = 0;
};

// The chosen level of the weekly event, which has its own boss.
class WeeklyEventSpawner : public EventSpawner {
 public:
  FIELDS(EventSpawner)
  WeeklyEventSpawner() : EventSpawner({"levels/WeeklyEvent/LevelEvent", 9}) {}
  void SpawnWave() override;
};
