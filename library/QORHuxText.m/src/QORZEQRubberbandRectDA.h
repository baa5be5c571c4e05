/*
 * Adds a plane to the 2D rubber band so that it can be drawn in space; the setters are overridden
 * to refresh the display.
 */
#pragma once

#include "visual/Rubberband.h"

// The box of an annotation while it is scaled or turned, in the annotation's plane.
class QORZEQRubberbandRectDA : public QORExtRubberbandRectDA {
public:
  QORZEQRubberbandRectDA(QORCommand* father, const char* name, const QORMathPlane& plane, const Corners& corners,
                         const Look& look);

  const QORMathPlane& GetPlane() const { return plane_; }

  void SetHighlightMode(int mode) override;
  void ReplaceCorners(const Corners& corners) override;
  void ReplaceCorner13(const QORMathPoint2D& corner1, const QORMathPoint2D& corner3) override;
  void ReplaceCorner24(const QORMathPoint2D& corner2, const QORMathPoint2D& corner4) override;
  void ReplaceCorner14(const QORMathPoint2D& point) override;
  void ReplaceCorner23(const QORMathPoint2D& point) override;

protected:
  QORManipulator* CreateRectangleManipulator() override;

private:
  // Fixed for the band's life: the corners are 2D points in it, so another plane takes a new band.
  const QORMathPlane plane_;
};
