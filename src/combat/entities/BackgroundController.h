#pragma once

#include <vector>

#include "engine/Component.h"

class Sprite;

// The ground of a world's map: it scrolls endlessly and takes the colour of the level.
class BackgroundController : public Component {
 public:
  FIELDS(Component, m_BlendColors, m_BackgroundPlane)

  void ShowPart(int number);            // of its sky, from 1: other clouds, and what else the drawing has there
  void InitColor(int index);            // an unknown colour changes nothing
  Color GetColorIndex(int index) const; // white for an unknown one
  Color GetCloudColor(int index) const { return GetColorIndex(index); }
  void OnBackgroundMoving(double speed); // in heights of its drawing a second, upwards

 private:
  std::vector<Color> m_BlendColors;
  Ref<Sprite> m_BackgroundPlane; // tiled, and one drawing higher than the view
  double m_Offset = 0;           // from its place, in heights of the drawing
};
