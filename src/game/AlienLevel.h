#pragma once

#include "engine/Tween.h"
#include "game/MapGroup.h"
#include "game/Spawner.h"

class EnemyAlien;

// Marks a way in an alien wave with the look of who flies it.
class AlienSkin : public Component {
 public:
  int skinID = 0;
  FIELDS(Component, skinID)
};

// A wave of the alien mode. One alien flies in on each of its ways, and all of them make a formation that sways, while
// some chase the ship, jump at it or open fire. A boss wave brings a boss instead.
class AlienSpawner : public Spawner {
 public:
  FIELDS(Spawner, isChase, isAttack, isJump, isBossWave, easeType, showTime, m_Spline, Parent)
  AlienSpawner() { m_SpawnerType = SpawnerType::ORBIT; }
  void EachFrame() override;
  void StartSpawn() override;
  void Spawn() override;
  int GetTotalAmount() const override { return m_Amount; }
  bool IsBossWave() const { return isBossWave; }

 protected:
  void OnAllSpawned() override;

 private:
  struct Placed {
    Ref<EnemyAlien> alien;
    int id; // while it was ours
    bool IsGone() const;
  };
  void PlaceAlien(Spline& way, int level);
  void PlaceBoss(int level);
  bool IsAllCharDead() const { return std::ranges::all_of(m_Spawned, &Placed::IsGone); }
  Routine WaitDestroyPath(); // they can be hit from then on
  Routine OnDrifting();
  Routine OnChassing();
  Routine Act(void (EnemyAlien::*act)()); // half of them, one after the other, again and again

  bool isChase = false, isAttack = false, isJump = false, isBossWave = false;
  Ease easeType = Ease::LINEAR;
  double showTime = 4; // seconds, until the formation stands
  std::vector<Ref<Spline>> m_Spline;
  Ref<Object> Parent; // of the formation
  std::vector<Placed> m_Spawned;
  bool m_IsComplete = false; // all have been sent
};

// An alien level: its waves come one at a time in any order, the boss at last, each behind a banner.
class MapGroupAlienMode : public MapGroup {
 public:
  FIELDS(MapGroup)
  MapGroupAlienMode() { m_KeepsInactive = true; } // waves wait switched off
  void Created() override;
  void FirstFrame() override;
  void EachFrame() override;
  bool IsMoreToCome() const override { return currentWave < totalWave; }
  void SpawnHalloweenEnemy() override;
  void HandleWaveComplete() { Start(WaitForNextWave()); }
  void OnGameOver(); // the wave leaves the view
  double Progress() const { return totalWave > 0 ? double(currentWave) / totalWave : 0; }

 private:
  Routine WaitForNextWave();
  AlienSpawner* ChooseWave() const;

  int currentWave = 0, totalWave = 0;
  Ref<AlienSpawner> currentSpawner; // of the wave that is running
};
