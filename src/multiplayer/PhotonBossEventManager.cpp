#include "multiplayer/PhotonBossEventManager.h"

#include "engine/Register.h"

REGISTER(PhotonBossEventManager)
