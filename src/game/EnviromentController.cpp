#include "game/EnviromentController.h"

#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Visuals.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"

REGISTER(EnviromentController)
REGISTER(BackgroundPlane)

namespace {

// Every drawing of a map is a template, too.
[[maybe_unused]] const bool kHasMaps = Templates::AddSource([](std::string_view name) -> Data {
  constexpr std::string_view kPrefix = "Background_";
  if (!name.starts_with(kPrefix)) return {};
  const std::string picture = "BG" + std::string(name.substr(kPrefix.size()));
  if (!Picture::Exists(picture)) return {};
  const Data plane = Data::Table{{"name", "BackgroundPlane"}, {"Sprite", Data::Table{{"Image", picture}}}};
  return Data::Table{{"base", "Background"}, {"children", Data::List{plane}}};
});

}

void EnviromentController::Created() {
  if (GameManager* hub = GameManager::Instance()) hub->SetEnviromentController(this);
}

void EnviromentController::FirstFrame() {
  const GameManager& hub = Hub();
  const int world = GameData::GetBackgroundWorld(hub.GetCurrentLevel());
  Log::Info("world " + std::to_string(world));
  switch (hub.GetCurrentPlayMode()) {
    case PlayMode::PM_CAMPAIGN:
    case PlayMode::PM_TRIAL: return SetupWorldMap(world);
    case PlayMode::PM_DEMO_TUTORIAL: return SetupWorldMap(24);
    case PlayMode::PM_ALIEN: return SetupWorldMap((Profile().GetSelectedLevelAlien() - 1) / 5 + 22);
    case PlayMode::PM_ENDLESS:
    case PlayMode::PM_PVP:
    case PlayMode::PM_BOSS_EVENT:
    case PlayMode::PM_PVP_ARENA: return SetupEndlessMap();
    case PlayMode::PM_ENDLESS_EDITOR: return;
    default: return SetupBossMap();
  }
}

void EnviromentController::EachFrame() {
  if (!m_BackgroundController) return;
  // As wide as the view, also when that shakes or the window changes its shape.
  m_BackgroundController->GetObject()->SetLocalScale((Camera::Size().x + 0.5) / Camera::kWidth);
  if (m_IsActiveEnviroment && !Hub().IsPauseGame()) m_BackgroundController->OnBackgroundMoving(m_BackgroundSpeed);
}

bool EnviromentController::PlaceMap(int map) {
  Object* ground = SpriteManager::GetMapPrefab(map).Make(GetObject());
  if (!ground) return false;
  ground->SetLocalPosition({});
  m_BackgroundController = ground->Get<BackgroundController>();
  if (m_CloudParticleSystem) m_CloudParticleSystem->Image = SpriteManager::GetCloudTexture(std::max(map, 1));
  return true;
}

void EnviromentController::SetupWorldMap(int world) {
  if (m_BackgroundController) m_BackgroundController->GetObject()->Destroy();
  m_IsActiveEnviroment = true;
  if (!PlaceMap(world) || !m_BackgroundController || !m_CloudParticleSystem) return;
  m_BackgroundController->InitColor(0);
  m_CloudParticleSystem->SetActive(true);
  m_CloudParticleSystem->Tint = Hub().GetCurrentLevel() == 3 ? Color() : m_BackgroundController->GetCloudColor(0);
}

void EnviromentController::ChangeMap() {
  if (!m_ChangingCloud) return;
  for (Particles* cloud : m_ChangingCloud->GetAllInChildren<Particles>()) cloud->Play();
}

void EnviromentController::CreateRain() {
  if (!SpriteManager::m_RainEffectPrefab) return;
  Object* rain = SpriteManager::m_RainEffectPrefab.Make(GetObject());
  rain->SetLocalPosition({});
  rain->SetLocalAngle(-45);
}
