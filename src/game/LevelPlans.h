#pragma once

// How strong the enemies of a campaign level are: a new machine of this level is their equal. Who spends well what he
// earns flies twice as strong a ship.
int EnemyLevelOf(int level);
// Their boss is far above them: his shots hurt the ship that theirs hardly scratch.
int BossLevelOf(int level);
