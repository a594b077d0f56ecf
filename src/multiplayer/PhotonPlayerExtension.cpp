#include "multiplayer/PhotonPlayerExtension.h"

#include "multiplayer/PhotonPlayerData.h"
#include "online/ports/RoomsPort.h"
#include "profile/ProfileManager.h"

void PhotonPlayerExtension::UpdatePlayerData() {
  RoomsPort::Get().SetMyProperties(ToData(*ProfileManager::Instance()->playerData));
}
