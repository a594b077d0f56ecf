#pragma once

#include "Harness.h"
#include "combat/enemies/Enemy.h"
#include "combat/entities/CameraController.h"
#include "combat/entities/IngameEntityManager.h"
#include "engine/Template.h"
#include "game/Shortcuts.h"

// A battle without a level: hub, catalogue and profile as in the game, a camera that stands still with its walls, and
// the player's place at (0, 0), low on the screen.
class Stage : public Harness {
 public:
  explicit Stage(const Options& options = {}) : Harness(options) {
    Templates::Add(
        "scenes/Stage",
        Data::Table{{"children", Data::List{Data::Table{{"base", "BattleCamera"}, {"position", Data::List{0, 5}}}}}});
    WaitForScene("Level_Scene"); // where a new player's game leads by itself
    Scene::Load("Stage");
    WaitForScene("Stage");
    Steps(1);
    BattleCamera()->m_Speed = 0;
  }
  ~Stage() { IngameEntityManager::Instance()->ClearCharacterMap(); }

  // "Enemy107" stands for row 107.
  static Enemy* Spawn(const std::string& name, Vec2 position, int id = 0, int level = 1);
};
