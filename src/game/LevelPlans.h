#pragma once

// How strong the enemies of a campaign level are: a new machine of this level is their equal. Who spends well what he
// earns flies twice as strong a ship.
int EnemyLevelOf(int level);
// Of their boss, whose row has the strength of his world.
int BossLevelOf(int level);
