// The bosses of worlds 19 to 24. Each is a table of guns and what is truly its own.

#include "combat/bosses/BigBoss.h"
#include "engine/Register.h"

namespace {

BIG_BOSS(Boss21,
         .groups = {{.id = 1, .guns = {{0, 35}}, .headStart = 0.6},
                    {.id = 2, .guns = {{1, 15}, {2, 15}}, .headStart = 0.7, .isTimedFromOpen = true, .then = {1}},
                    {.id = 3, .guns = {{3, 20}, {4, 20}}, .isTimedFromOpen = true, .then = {4}},
                    {.id = 4, .guns = {{5, 30}, {6, 30}}, .headStart = 0.5, .then = {7}},
                    {.id = 5,
                     .guns = {{7, 10}, {8, 10}},
                     .volley = {fireInTurn(1, 1, 7, 8)},
                     .isTimedFromOpen = true,
                     .then = {6}},
                    {.id = 6,
                     .guns = {{9, 10}, {10, 10}},
                     .volley = {fireInTurn(1, 1, 9, 10)},
                     .headStart = 0.6,
                     .isTimedFromOpen = true},
                    {.id = 7, .guns = {{11, 10}, {12, 10}}, .volley = {fireInTurn(1, 1, 11, 12)}, .headStart = 0.6}},
         .phases = {{0, {2, 3, 5}}})

}
