#include "game/GameManager.h"

#include "data/GameData.h"

namespace {

Ref<GameManager> m_Instance;

}

GameManager* GameManager::Instance() { return m_Instance.Get(); }

::GameData& GameManager::GameData() {
  static ::GameData data;
  return data;
}
