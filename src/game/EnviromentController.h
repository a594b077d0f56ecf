#pragma once

#include "combat/entities/BackgroundController.h"

class Particles;

// The scenery of a level: the map of its world, the clouds above it, the clouds that hide a change of map, and rain.
// It moves with the camera.
class EnviromentController : public Component {
 public:
  FIELDS(Component, m_CloudParticleSystem, m_ChangingCloud, m_Shade, m_BackgroundSpeed, m_IsActiveEnviroment)

  void Created() override;
  void FirstFrame() override;
  void EachFrame() override;
  void SetupWorldMap(int world);
  void SetupEndlessMap() { PlaceMap(1); }
  void SetupBossMap() { PlaceMap(0); }
  void ChangeMap(); // behind passing clouds
  void CreateRain();
  void Darken(bool isDark); // behind a boss

 private:
  bool PlaceMap(int map);

  Ref<Particles> m_CloudParticleSystem;
  Ref<Object> m_ChangingCloud, m_Shade;
  Ref<BackgroundController> m_BackgroundController;
  double m_BackgroundSpeed = -0.1; // in heights of the map a second
  bool m_IsActiveEnviroment = true;
};

// A map that scrolls by itself, also while the game is paused.
class BackgroundPlane : public BackgroundController {
 public:
  double m_BackgroundSpeed = 10;
  FIELDS(BackgroundController, m_BackgroundSpeed)
  void EachFrame() override { OnBackgroundMoving(-m_BackgroundSpeed); }
};
