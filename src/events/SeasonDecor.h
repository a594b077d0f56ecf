#pragma once

#include <vector>

#include "engine/Controls.h"
#include "engine/Object.h"

struct Season;

// Dresses a sky for the season that runs: its picture, and what falls from it.
class SeasonDecor : public Component {
 public:
  FIELDS(Component, m_Sample)
  void Created() override;
  void FirstFrame() override { Dress(); }
  void EachFrame() override;

 private:
  void Dress();

  struct Flake {
    Ref<Rect> rect;
    double x, speed, phase;
  };
  Ref<Image> m_Sample;
  Picture m_PlainSky;
  const Season* m_Season = nullptr; // that it is dressed for
  std::vector<Flake> m_Flakes;
};
