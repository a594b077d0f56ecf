#include "shop/DailySaleMananager.h"

#include "engine/Register.h"

REGISTER(DailySaleMananager)
