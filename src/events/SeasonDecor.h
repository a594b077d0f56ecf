#pragma once

#include <vector>

#include "engine/Controls.h"
#include "engine/Object.h"

// Dresses a sky for the season that runs: its picture, and what falls from it.
class SeasonDecor : public Component {
 public:
  FIELDS(Component, m_Sample)
  void FirstFrame() override;
  void EachFrame() override;

 private:
  struct Flake {
    Ref<Rect> rect;
    double x, speed, phase;
  };
  Ref<Image> m_Sample;
  std::vector<Flake> m_Flakes;
};
