#pragma once

#include "combat/weapons/ShootPattern.h"

// Fires pictures, one for each shot: row after row, so that the bullets keep its shape on their way.
class SPPaint : public ShootPattern {
 public:
  std::vector<std::string> _PaintDataText; // see PaintFigure
  double _PaintCenterAngle = 180, _BetweenAngle = 2, _NextLineDelay = 0.075;
  FIELDS(ShootPattern, _PaintDataText, _PaintCenterAngle, _BetweenAngle, _NextLineDelay)
  void Shoot() override { Start(OnShoot()); }

 private:
  Routine OnShoot();
  const std::string& LoadPaintData();
  size_t indexData = 0;
};
