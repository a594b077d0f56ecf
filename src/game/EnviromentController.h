#pragma once

#include "engine/Component.h"

// The scenery of a level: the world's map, its clouds and weather.
class EnviromentController : public Component {
 public:
  FIELDS(Component)
  void Created() override;
  void SetupWorldMap(int world);
  void ChangeMap(); // behind passing clouds
};
