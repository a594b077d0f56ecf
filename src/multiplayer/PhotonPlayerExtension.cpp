#include "multiplayer/PhotonPlayerExtension.h"

#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/ports/RoomsPort.h"
#include "profile/PlayMode.h"
#include "profile/ProfileManager.h"

void PhotonPlayerExtension::UpdatePlayerData() {
  RoomsPort::Get().SetMyProperties(ToData(*ProfileManager::Instance()->playerData));
}

PhotonPlayerData* PhotonPlayerExtension::InDuel() {
  return IsDuel(Hub().GetCurrentPlayMode()) ? ProfileManager::Instance()->playerData.get() : nullptr;
}
