#pragma once

// How strong the enemies of a campaign level are: a new machine of this level is their equal. Who spends well what he
// earns flies twice as strong a ship.
int EnemyLevelOf(int level);
// What hard and crazy levels add to it, by difficulty.
inline constexpr int kHarderBy[] = {0, 12, 20};
// Of their boss, whose row has the strength of his world.
int BossLevelOf(int level);
