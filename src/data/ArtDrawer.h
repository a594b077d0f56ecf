#pragma once

#include <cstdint>
#include <string>

#include "data/ArtParts.h"
#include "engine/Vec2.h"

class Data;

// Paints parts, one after the other, and answers with SVG text. All is lit from the upper left here, so that whatever
// is turned or mirrored still fits. Each plate lies on those below it, which gives a ship its depth: rolled to a side,
// it shows the flanks of its plates.
class ArtDrawer {
 public:
  enum Sides { BOTH = -1, FIRST, SECOND }; // as placed, and mirrored

  // The size in pixels. The roll is in degrees: above 0 its top leans to the right.
  ArtDrawer(Vec2 size, double zoom, bool isTurned, double roll = 0);
  void Add(const ArtPart& part, const ArtPlacing& placing, const Data& paint, Sides sides);
  // Deep space of three colours that goes on where it ends, above and below.
  void AddSky(const Data& colors, uint32_t chance);
  // Paint on all hulls that were added, which lies below what they carry. Its shapes are convex, and the ship reaches
  // from -100 to 100 in them: all that was measured, also what another picture shows.
  void Measure(const ArtPart& part, const ArtPlacing& placing);
  void AddCoat(const ArtPart& coat, const Data& paint);
  void AddScars(uint32_t chance); // burnt holes in what was added so far
  // The silhouette in ink lies below everything, so that the whole stands out from any ground; foes have a thin rim of
  // light around it, for a dark one. What reaches over its frame gets a larger one, or is drawn smaller when it is no
  // foe: icons and the player's machines keep their size.
  std::string Finish(double outline, double detail, const std::string& rim) const;

 private:
  struct Plate {
    ArtPoints points; // as seen from above
    double top = 0;
    ArtPoints face;     // within its bevel, of what takes paint
    size_t bodyEnd = 0; // where what lies on it begins
  };
  Vec2 m_Size, m_Reach, m_Ship; // the latter two from the middle
  double m_Zoom, m_Roll;
  std::vector<Plate> m_Plates;
  std::vector<ArtPoints> m_Outlines; // of the silhouette
  std::string m_Silhouette, m_Body;
  int m_Gradients = 0;

  double TopAt(Vec2 place) const; // of the plates there
  Vec2 Placed(Vec2 p, const ArtPlacing& placing) const;
  Vec2 Seen(Vec2 place, double height) const;
  ArtPoints Seen(ArtPoints points, double height) const;

  void AddToSilhouette(const ArtPoints& points);
  void Reach(const ArtPoints& points);
  void AddShape(const ArtShape& shape, const ArtPlacing& placing, const Data& paint, bool isMirrored, bool isTwin);
  void AddFlank(const ArtPoints& points, double bottom, double top, Color color);
  ArtPoints AddPlate(const ArtPoints& points, Color color, double bevel, double scale); // returns its face
  void AddFace(const ArtPoints& points, Color color);
  std::string Painted(const Plate& plate, const ArtShape& shape, Vec2 scale, Color color) const;
  void AddGlass(const ArtPoints& points, Color color, double scale);
  void AddGlow(const ArtPoints& points, Color color, double scale, double alpha);
  void AddSoft(Vec2 middle, Vec2 reach, double turn, Color color, double alpha);
  void AddRadial(Vec2 middle, Vec2 reach, double turn, const std::string& stops);
  void AddBand(const ArtPoints& points, Color color, double alpha);
  void AddBall(const ArtPoints& points, Color color, bool isLit);
  void AddLine(const ArtPoints& points, const ArtShape& shape, Color color, double scale);
  void AddScar(Vec2 place, double radius, double turn);
  std::string Linear(Vec2 from, Vec2 to, Color a, Color b);
};
