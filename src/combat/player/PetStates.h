#pragma once

#include "combat/entities/CharacterStates.h"
#include "combat/player/Pet.h"

// What a drone does beyond the states of every character.
// clang-format off
struct PetChasingState : CharacterState<PetChasingState, &Pet::OnStartPetChasing, &Pet::OnPetChasing, &Pet::OnExitPetChasing> {};
struct PetThinkingState : CharacterState<PetThinkingState, &Pet::OnStartThinking, &Pet::OnThinking, &Pet::OnExitThinking> {};
struct PetLootingState : CharacterState<PetLootingState, &Pet::OnStartLooting, &Pet::OnLooting, &Pet::OnExitLooting> {};
struct PetAttackingState : CharacterState<PetAttackingState, &Pet::OnStartAttacking, &Pet::OnAttacking, &Pet::OnExitAttacking> {};
// clang-format on
