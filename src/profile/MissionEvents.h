#pragma once

#include <memory>
#include <string>
#include <vector>

// What quests, star missions and achievements count. Each event carries a value text: a number, "true" or
// "false", a name, or nothing.
enum class MissionTargetID {
  PASSED_LEVEL,
  DESTROY_ALL,
  UNDAMAGED,
  TOTAL_DESTROYED,
  DESTROY_BOSS,
  UNLOCKED_SKILL,
  UPGRADE_MAINSHIP,
  UPGRADE_SUBSHIP,
  UPGRADE_COREPOWER,
  PLAY_TIME,
  COLLECTED_STAR,
  PASSED_HARD_LEVEL,
  PASSED_CRAZY_LEVEL,
  ENDLESS_KILL,
  UNLOCKED_CARD,
  DESTROY_ENEMY,
  USE_BOOSTER,
  PLAY_ENDLESS,
  DESTROY_ENDLESSMODE_ENEMY,
  USE_SUPERBOOSTER,
  TOTAL_WON_PVP,
  DESTROY_MEDIUM,
  DESTROY_SMALL,
  PASSED_ONE_LEVEL,
  PLAY_PVP,
  DESTROY_TOWER,
  WATCH_VIDEO,
  UPGRADE_DRONE,
  WON_ARENA,
  EXPERT_MAINSHIP,
  EXPERT_SUBSHIP,
  EXPERT_COREPOWER,
  TOTAL_MEDAL,
  MILESTONE_LEVEL,
  WIN_PVP,
  SPIN,
  OPEN_BOX,
  KILL_BOSS_CHALLENGE,
  UNLOCK_SSS
};

class Observer {
 public:
  virtual ~Observer() = default;
  virtual void onNotify(MissionTargetID id, const std::string& info) {}
};

// Hands every mission event to its counters, in the order in which they were added.
class Subject {
 public:
  virtual ~Subject() = default;
  void addObserver(std::shared_ptr<Observer> observer) { observers.push_back(std::move(observer)); }
  void removeObserver(const Observer* observer);
  void clearObserver() { observers.clear(); }

  virtual void Notify(MissionTargetID id, const std::string& info);
  virtual bool AnyToClaim() const { return false; }

 protected:
  std::vector<std::shared_ptr<Observer>> observers;
};
