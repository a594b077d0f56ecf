#pragma once

#include <string_view>
#include <vector>

#include "engine/Atlas.h"
#include "engine/Batches.h"
#include "engine/Picture.h"
#include "engine/Ref.h"
#include "engine/Vec2.h"

class Canvas;
class Control;
class Object;
class Visual;

// Turns what the world and the screens show into batches.
class Painter {
 public:
  // A flat space on the window: the pixel of its origin, and the way of one unit to the right and one up.
  struct Space {
    Vec2 origin, right, up;
    Vec2 At(Vec2 point) const { return origin + right * point.x + up * point.y; }
    Space Moved(Vec2 to) const { return {At(to), right, up}; }
    Space Turned(double degrees, Vec2 zoom) const;
    double Scale() const { return std::max(right.Length(), up.Length()); } // pixels a unit
    bool IsUpright() const { return std::abs(right.y) < 1e-6 && std::abs(up.x) < 1e-6; }
  };
  struct Brush {
    Color tint;
    bool isGlowing = false;
    double flash = 0;
  };

  static Painter& Get();
  void Paint(); // the whole picture of this step
  const Batches& Picture() const { return m_Batches; }

  void Add(Visual* visual);
  void Remove(Visual* visual);
  static int LayerIndex(std::string_view name);

  const Space& World() const { return m_World; }
  Space Of(const Object& object) const;
  bool Sees(Vec2 pixel, double radius) const { return Sees(pixel, {radius, radius}); }
  bool Sees(Vec2 pixel, Vec2 reach) const; // to each side
  // The texels for a pixel of a drawing that is shown at this scale. What grows or shrinks on a screen is drawn once,
  // as large as it will stand there.
  double Detail(double scale) const { return scale / m_Zoom; }

  // A drawing over a box of the space, or the share of the drawing between two places (0 to 1, from the lower left).
  void Draw(const Space& space, Vec2 low, Vec2 high, ::Picture picture, const Brush& brush, Vec2 from = {},
            Vec2 to = {1, 1});
  // The same with corners and edges of `border` pixels that keep their size.
  void DrawFramed(const Space& space, Vec2 low, Vec2 high, ::Picture picture, double border, const Brush& brush);
  void DrawPlain(const Space& space, Vec2 low, Vec2 high, const Brush& brush);
  // Four corners on the window in pixels, going round from the lower left, each with a colour and a place in the piece.
  struct Point {
    Vec2 at;
    Color color;
    double u = 0, v = 0;
  };
  // A whole piece over a box, with `edge` of the clear margin around it.
  void DrawPiece(const Piece& piece, const Space& space, Vec2 low, Vec2 high, double edge, Color color);
  void DrawShape(const Piece& piece, const Point (&points)[4], bool isGlowing);

  // The control that a finger at this place of the world meets; null when it meets the game.
  Control* ControlAt(Vec2 world);
  bool IsSeen(const Control& control) const; // what fades in covers what is below, but takes no press until it is seen
  void LookAt();                             // takes in the window and the camera

 private:
  // What a screen shows, in the order in which it is drawn.
  struct Shown {
    Control* control;
    Visual* visual;
    double alpha;
    bool takesPresses;
    Clip clip;
  };
  struct Entry {
    uint64_t key;
    Visual* visual;
    Canvas* canvas;
    size_t first, end; // of m_Shown
  };
  void Gather();
  void GatherTree(Object& object, double alpha, bool takesPresses, Clip clip);
  void GatherWorldly(Object& object, std::vector<Visual*>& visuals, std::vector<Object*>& rest);

  Batches m_Batches;
  Space m_World;
  double m_Alpha = 1;
  double m_Zoom = 1; // of the control that is being drawn, by what moves on its screen
  std::vector<Visual*> m_Visuals;
  std::vector<Entry> m_Entries;
  std::vector<Shown> m_Shown;
};
