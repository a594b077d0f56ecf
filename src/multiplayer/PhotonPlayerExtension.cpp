#include "multiplayer/PhotonPlayerExtension.h"

#include "game/GameManager.h"
#include "online/ports/RoomsPort.h"
#include "profile/PlayMode.h"
#include "profile/ProfileManager.h"

void PhotonPlayerExtension::UpdatePlayerData() {
  RoomsPort::Get().SetMyProperties(ToData(*ProfileManager::Instance()->playerData));
}

PhotonPlayerData* PhotonPlayerExtension::InDuel() {
  return IsDuel(GameManager::Instance()->GetCurrentPlayMode()) ? ProfileManager::Instance()->playerData.get() : nullptr;
}
