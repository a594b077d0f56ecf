#pragma once

#include "engine/Vec2.h"

class Object;

// What the window shows of the world. 10.8 x 19.2 units at 9:16; a taller window shows more height, a
// wider one more width. The camera is an object of the scene, so that it can be moved and shaken.
class Camera {
 public:
  static constexpr double kWidth = 10.8, kHeight = 19.2;

  static Vec2 Size(); // of the view in units
  static Vec2 Position();
  static void SetPosition(Vec2 position);
  // The scene's camera object; made on first use, renewed with each scene.
  static Object* Main();
  // 0 to 1 across the view, from the lower left.
  static Vec2 ToView(Vec2 world);
  static Vec2 FromView(Vec2 view);
  static bool Sees(Vec2 world, double margin = 0);
  // Where the picture stands off the camera's place, while it shakes: the world and the touches stay put.
  static inline Vec2 Shaking;
};

// The window in points, and its shape.
struct Screen {
  static int Width();
  static int Height();
  static double Ratio(); // height / width
};
