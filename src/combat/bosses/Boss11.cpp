#include "combat/bosses/BigBoss.h"
#include "engine/Register.h"

namespace {

// What is left of a pair fires faster.
BIG_BOSS(Boss11, .place = {0, 5.8}, .gate = 8, .isTimedFromOpen = true,
         .groups = {{.id = 1, .guns = {{0, 20}}, .headStart = 0.8, .then = {2}},
                    {.id = 2, .guns = {{1, 15}}, .interval = 0, .headStart = 0.5, .then = {3, 4}},
                    {.id = 3, .guns = {{2, 15}, {3, 15}}, .headStart = 0.7, .hurry = 0.7},
                    {.id = 4, .guns = {{4, 20}, {5, 20}}, .hurry = 0.8},
                    {.id = 5, .guns = {{6, 20}, {7, 20}}, .hurry = 0.8}},
         .phases = {{0, {1, 5}}})

}
