#include "multiplayer/PhotonNetworkManager.h"

#include "engine/Register.h"
#include "online/ports/RoomsPort.h"

REGISTER(PhotonNetworkManager)

void PhotonNetworkManager::Created() {
  SetInstance(this);
  GetObject()->KeepAcrossScenes();
}

bool PhotonNetworkManager::isConnected() const { return RoomsPort::Get().GetState() != RoomsPort::State::OFFLINE; }
bool PhotonNetworkManager::IsInRoom() const { return RoomsPort::Get().GetState() == RoomsPort::State::IN_ROOM; }

void PhotonNetworkManager::Disconnect() {
  if (IsInRoom()) RoomsPort::Get().Leave(true);
}
