/*
 * Turns the next text picture into one shot, with a bullet for each star while the pool lasts and
 * an angle for each column, and begins again with the first picture after the last.
 */
#include "combat/weapons/PaintPattern.h"

#include "combat/weapons/PaintFigure.h"
#include "engine/Log.h"
#include "engine/Register.h"

REGISTER(SPPaint)

const std::string& SPPaint::LoadPaintData() {
  static const std::string nothing;
  if (indexData >= _PaintDataText.size() || _PaintDataText[indexData].empty()) {
    Log::Warn("Cannot load paint data because PaintDataText file is empty.");
    return nothing;
  }
  const std::string& text = _PaintDataText[indexData];
  indexData = (indexData + 1) % _PaintDataText.size();
  return text;
}

Routine SPPaint::OnShoot() {
  OnStartShoot();
  const PaintFigure figure(LoadPaintData());
  const double start = figure.StartAngle(_PaintCenterAngle, _BetweenAngle);
  for (const std::string& row : figure.Rows()) {
    if (&row != &figure.Rows().front() && _NextLineDelay > 0) co_await Seconds(_NextLineDelay);
    for (size_t column = 0; column < row.size(); ++column) {
      if (row[column] != '*') continue;
      Bullet* bullet = emit(GetGunPos());
      // An empty pool ends this row only; the next one is still tried after its delay.
      if (!bullet) break;
      // Blanks count as columns too, so gaps stay open: with 2 degrees between columns, column 3
      // flies at start + 6.
      bullet->OnPaintSetup(start + _BetweenAngle * double(column));
      OnBulletAppear();
    }
  }
  OnShotDone();
}
