#include "multiplayer/PhotonEndlessPvPManager.h"

#include "engine/Register.h"

REGISTER(PhotonEndlessPvPManager)

namespace {

Ref<PhotonEndlessPvPManager> m_Instance;

}

PhotonEndlessPvPManager* PhotonEndlessPvPManager::Instance() { return m_Instance.Get(); }
void PhotonEndlessPvPManager::Created() { m_Instance = this; }
void PhotonEndlessPvPManager::UpdatePvpMatchPoint(EnemyType, int point, bool) { m_MatchPoint += point; }
