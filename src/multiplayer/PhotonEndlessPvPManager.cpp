#include "multiplayer/PhotonEndlessPvPManager.h"

#include "combat/enemies/Enemy.h"
#include "data/CharacterInfo.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"

REGISTER(PhotonEndlessPvPManager)

namespace {

Ref<PhotonEndlessPvPManager> m_Instance;

}

PhotonEndlessPvPManager* PhotonEndlessPvPManager::Instance() { return m_Instance.Get(); }

void PhotonEndlessPvPManager::Created() {
  m_Instance = this;
  Hub().Level().Killed.Listen(this, &PhotonEndlessPvPManager::CountKill);
}

void PhotonEndlessPvPManager::CountKill(Enemy& enemy) {
  if (IsDuel(Profile().GetCurrentPlayMode()))
    UpdatePvpMatchPoint(enemy.m_EnemyType, enemy.DuelPoints(), enemy.m_EnemyType == EnemyType::BOSS);
}

void PhotonEndlessPvPManager::UpdatePvpMatchPoint(EnemyType, int point, bool) { m_MatchPoint += point; }
