#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Letters.h"
#include "engine/Picture.h"

class Painter;

// What is drawn in the world, back to front: by sorting layer, then order, then place in the scene.
// The layers, from the back: "Background", "Ground", "Enemy", "Item", "PlayerBullet", "Player", "Bullet", "Effect",
// "Front", "Screen", "Popup", "Top". Screens are drawn on the last three.
class Visual : public Component {
 public:
  Color Tint;
  std::string SortingLayer = "Enemy";
  int Order = 0;
  FIELDS(Component, Tint, SortingLayer, Order)

  Visual();
  void Enabled() override;
  void Disabled() override;
  void SetSorting(std::string_view layer, int order);

 protected:
  friend class Painter;
  virtual void Draw(Painter& painter) = 0;
  uint32_t m_Place; // in the order of creation, which is that of the template
  int32_t m_DrawIndex = -1;
  int m_LayerIndex = 0;
  bool m_IsOnScreen = false;
};

class Sprite : public Visual {
 public:
  Picture Image;
  bool IsFlippedX = false, IsFlippedY = false;
  bool IsGlowing = false; // added to what lies behind, for light
  double Flash = 0;       // 0 to 1 towards white, for a hit
  Vec2 Size;              // stretches the drawing to this size; (0, 0) leaves it its own
  double Turn = 0;        // of the drawing alone, on top of the object's angle
  Vec2 Zoom{1, 1};        // likewise, on top of its scale
  double Fill = 1;        // the share shown, from the left
  bool IsTiled = false;   // repeats over Size in place of stretching
  FIELDS(Visual, Image, IsFlippedX, IsFlippedY, IsGlowing, Flash, Size, Turn, Zoom, Fill, IsTiled)
  Vec2 DrawnSize() const; // in the object's own units

 protected:
  void Draw(Painter& painter) override;
};

// Letters in the world, such as the number of a hit. Sorts like any other visual; screens have Text.
class WorldText : public Visual {
 public:
  std::string Value;
  double Height = 0.4; // of the letters, in units
  Color Outline{0, 0, 0, 1};
  FIELDS(Visual, Value, Height, Outline)

 protected:
  void Draw(Painter& painter) override;

 private:
  TextLayout m_Layout;
};

// A band through points, for beams, lightning and paths.
class Line : public Visual {
 public:
  std::vector<Vec2> Points;
  double Width = 0.1, EndWidth = -1; // EndWidth below 0: the same as Width
  Picture Image;                     // runs along the band; a plain band without one
  double ScrollSpeed = 0;            // of the drawing along the band, in units a second
  bool IsInWorldSpace = false;       // else the points are in the object's own space
  bool IsGlowing = true;
  FIELDS(Visual, Points, Width, EndWidth, Image, ScrollSpeed, IsInWorldSpace, IsGlowing)
  void EachFrame() override;

 protected:
  void Draw(Painter& painter) override;

 private:
  double m_Scrolled = 0; // units
};

// A fading band behind a moving object.
class Trail : public Visual {
 public:
  double Seconds = 0.3, Width = 0.15;
  FIELDS(Visual, Seconds, Width)
  void Clear();
  void Enabled() override;
  void EachFrame() override;

 protected:
  void Draw(Painter& painter) override;

 private:
  struct Point {
    Vec2 position;
    double age; // seconds
  };
  std::vector<Point> m_Points;
};

// A source of small fading pictures. One burst when switched on, a stream while it lives, or both.
class Particles : public Visual {
 public:
  Picture Image;
  int Burst = 0;
  double Rate = 0;                     // a second
  double Duration = 0;                 // of the stream; 0 is without end
  double Life = 0.5, LifeSpread = 0.2; // seconds
  double Speed = 2, SpeedSpread = 1, Drag = 0;
  double Angle = 0, Spread = 180;      // the direction, and how far to each side of it
  double Radius = 0;                   // of the place they start in
  double StartSize = 0.3, EndSize = 0; // units
  double Spin = 0;                     // degrees a second, to either side
  double Streak = 0;                   // seconds of its flight that a speck covers, drawn out along it
  Vec2 Gravity;
  std::vector<Color> Colors; // over the life; Tint on top
  bool IsGlowing = true, IsInWorldSpace = true;
  bool IsPlayingAtOnce = true;
  FIELDS(Visual, Image, Burst, Rate, Duration, Life, LifeSpread, Speed, SpeedSpread, Drag, Angle, Spread, Radius,
         StartSize, EndSize, Spin, Streak, Gravity, Colors, IsGlowing, IsInWorldSpace, IsPlayingAtOnce)
  HANDLERS(Visual, Play, Stop)

  void Play();
  void Stop(); // what flies goes on
  void Clear();
  bool IsPlaying() const;
  void Enabled() override;
  void Disabled() override;
  void EachFrame() override;

 protected:
  void Draw(Painter& painter) override;

 private:
  struct Speck {
    Vec2 position, velocity;
    double age, life, angle, spin;
  };
  std::vector<Speck> m_Specks;
  double m_Elapsed = -1, m_Owed = 0;
  bool m_RunsInRealTime = false; // on a screen
};
