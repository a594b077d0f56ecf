#include "multiplayer/PhotonPlayerExtension.h"

#include "game/GameManager.h"
#include "online/ports/RoomsPort.h"
#include "profile/PlayMode.h"
#include "profile/ProfileManager.h"

void PhotonPlayerExtension::UpdatePlayerData() {
  RoomsPort::Get().SetMyProperties(ToData(*ProfileManager::Instance()->playerData));
}

PhotonPlayerData* PhotonPlayerExtension::InDuel() {
  const PlayMode mode = GameManager::Instance()->GetCurrentPlayMode();
  const bool isDuel = mode == PlayMode::PM_PVP || mode == PlayMode::PM_PVP_ARENA;
  return isDuel ? ProfileManager::Instance()->playerData.get() : nullptr;
}
