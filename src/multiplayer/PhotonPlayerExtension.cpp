#include "multiplayer/PhotonPlayerExtension.h"

#include "game/modes/Mode.h"
#include "online/ports/RoomsPort.h"
#include "profile/ProfileManager.h"

void PhotonPlayerExtension::UpdatePlayerData() {
  RoomsPort::Get().SetMyProperties(ToData(*ProfileManager::Instance()->playerData));
}

PhotonPlayerData* PhotonPlayerExtension::InDuel() {
  return Mode().isDuel ? ProfileManager::Instance()->playerData.get() : nullptr;
}
