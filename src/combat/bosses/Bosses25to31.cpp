// The bosses of the last worlds. Each is a table of guns and what is truly its own.

#include "combat/bosses/BigBoss.h"
#include "engine/Register.h"

namespace {

BIG_BOSS(Boss25, .place = {0, 6}, .clip = "idle",
         .groups = {{.id = 1, .guns = {{0, 20}}, .headStart = 0.6, .hidesFallen = true, .then = {3, 5}},
                    {.id = 2, .guns = {{1, 25}, {2, 25}}, .headStart = 0.5, .hidesFallen = true},
                    {.id = 3, .guns = {{3, 20}, {4, 20}}, .headStart = 0.5, .hidesFallen = true},
                    {.id = 5, .guns = {{5, 20}, {6, 20}}, .hidesFallen = true},
                    {.id = 6, .guns = {{7, 35}}, .then = {7, 9}},
                    {.id = 7, .guns = {{8, 20}, {9, 20}}, .headStart = 0.5},
                    {.id = 8, .guns = {{10, 20}, {11, 20}}},
                    {.id = 9, .guns = {{12, 30}}, .volley = {fire(12), pause(0.8), fire(13)}, .headStart = 0.4}},
         .phases = {{0, {1, 2}}, {7, {6, 8}, "idle2"}})

}
