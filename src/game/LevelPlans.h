#pragma once

// How strong the enemies of a campaign level are: a new machine of this level is their equal. Who spends well what he
// earns flies twice as strong a ship, and that is what their boss is made for.
int EnemyLevelOf(int level);
