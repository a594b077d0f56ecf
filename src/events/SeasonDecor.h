#pragma once

#include <vector>

#include "engine/Controls.h"
#include "engine/Object.h"

// Dresses the main menu for the season that runs: its colour, and what falls from the sky.
class SeasonDecor : public Component {
 public:
  FIELDS(Component, m_Sky, m_Sample)
  void FirstFrame() override;
  void EachFrame() override;

 private:
  struct Flake {
    Ref<Rect> rect;
    double x, speed, phase;
  };
  Ref<Image> m_Sky, m_Sample;
  std::vector<Flake> m_Flakes;
};
