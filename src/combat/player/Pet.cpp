#include "combat/player/Pet.h"

#include "engine/Register.h"

REGISTER(Pet)
