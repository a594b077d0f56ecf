/*
 * Puts up the scenery of a level and keeps it as wide as the view. FirstFrame() takes the mode's
 * sky: above 1 it gets the full treatment of SetupWorldMap(), with its part of the sky and tinted
 * clouds, 0 and 1 are just placed, and a negative one leaves the sky empty. Each frame then
 * scrolls the map that PlaceMap() noted last.
 */
#include "game/EnviromentController.h"

#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Tween.h"
#include "engine/Visuals.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"

REGISTER(EnviromentController)
REGISTER(BackgroundPlane)

namespace {

// Every drawing of a map is a template, too.
[[maybe_unused]] const bool kHasMaps = Templates::AddSource([](std::string_view name) -> Data {
  // "Background_7" asks for the picture "BG7" and becomes a "Background" with one scrolling plane
  // in it. Names without such a picture get empty data.
  constexpr std::string_view kPrefix = "Background_";
  if (!name.starts_with(kPrefix)) return {};
  const std::string picture = "BG" + std::string(name.substr(kPrefix.size()));
  if (!Picture::Exists(picture)) return {};
  const Data plane = Data::Table{{"name", "BackgroundPlane"}, {"Sprite", Data::Table{{"Image", picture}}}};
  return Data::Table{{"base", "Background"}, {"children", Data::List{plane}}};
});

// Several levels fly below the sky of one world, each through another part of it: the first, the second and so on.
int PartOfSky(int world) {
  const int level = Hub().GetCurrentLevel();
  int part = 1;
  // If levels 2, 4 and 6 share this world, level 6 finds two before it and gets part 3. A world
  // that isn't the current level's own gets part 1.
  if (GameData::GetBackgroundWorld(level) == world)
    for (int before = 1; before < level; ++before) part += GameData::GetBackgroundWorld(before) == world;
  return part;
}

}

void EnviromentController::Created() {
  if (GameManager* hub = GameManager::Instance()) hub->SetEnviromentController(this);
}

void EnviromentController::FirstFrame() {
  const int map = Mode().sky();
  Log::Info("world " + std::to_string(map));
  if (map > 1) return SetupWorldMap(map);
  if (map >= 0) PlaceMap(map);
}

void EnviromentController::EachFrame() {
  if (!m_BackgroundController) return;
  // As wide as the view, also when that shakes or the window changes its shape.
  m_BackgroundController->GetObject()->SetLocalScale((Camera::Size().x + 0.5) / Camera::kWidth);
  if (m_IsActiveEnviroment) m_BackgroundController->OnBackgroundMoving(m_BackgroundSpeed);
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
  // PlaceMap() also succeeds with a map that has no BackgroundController, hence the second test.
  if (!PlaceMap(world) || !m_BackgroundController) return;
  m_BackgroundController->ShowPart(PartOfSky(world));
  if (!m_CloudParticleSystem) return;
  m_BackgroundController->InitColor(0);
  m_CloudParticleSystem->SetActive(true);
  m_CloudParticleSystem->Tint = Hub().GetCurrentLevel() == 3 ? Color() : m_BackgroundController->GetCloudColor(0);
}

void EnviromentController::ChangeMap() {
  // Only starts the clouds; whoever calls this has to swap the map meanwhile.
  if (!m_ChangingCloud) return;
  for (Particles* cloud : m_ChangingCloud->GetAllInChildren<Particles>()) cloud->Play();
}

void EnviromentController::Darken(bool isDark) {
  if (!m_Shade) return;
  constexpr double kShade = 0.4;
  // Needed for lightening as well: the shade has to be active while it fades out, and is switched
  // off only at the end.
  m_Shade->SetActive(true);
  FadeTo(m_Shade.Get(), isDark ? kShade : 0, 1.5).OnEnd([this, isDark] { m_Shade->SetActive(isDark); });
}

void EnviromentController::CreateRain() {
  if (!SpriteManager::m_RainEffectPrefab) return;
  Object* rain = SpriteManager::m_RainEffectPrefab.Make(GetObject());
  rain->SetLocalPosition({});
  rain->SetLocalAngle(-45);
}
