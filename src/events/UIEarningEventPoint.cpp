/*
 * Registers the points label, which destroys its object in OnEndEffect.
 */
#include "events/UIEarningEventPoint.h"

#include "engine/Register.h"

REGISTER(UIEarningEventPoint)
