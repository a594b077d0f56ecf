#include "combat/player/SatellitePart.h"

#include "engine/Register.h"

REGISTER(SatellitePart)
