#pragma once

#include "combat/entities/CharacterStates.h"
#include "combat/player/Fighter.h"

// What the player's ship does beyond waiting and dying.
// clang-format off
struct FighterInControlState : CharacterState<FighterInControlState, &Fighter::OnStartInControll, &Fighter::OnInControlling, &Fighter::OnExitInControl> {};
struct FighterWinState : CharacterState<FighterWinState, &Fighter::OnStartWin, &Fighter::OnWinning> {};
struct FighterCoopClearState : CharacterState<FighterCoopClearState, &Fighter::OnStartClearState, nullptr> {};
struct FighterCoopNextState : CharacterState<FighterCoopNextState, &Fighter::OnStartNextState, nullptr> {};
// clang-format on
