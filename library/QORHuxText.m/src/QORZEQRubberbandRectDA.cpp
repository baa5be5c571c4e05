/*
 * Redraws the rubber band after a change made through this class: each setter hands the change to
 * the base class and then calls UpdateDisplay. That order matters, since a redraw before the base
 * call would show the old corners or highlight.
 */
#include "QORZEQRubberbandRectDA.h"

#include "component/Registration.h"

QORZEQRubberbandRectDA::QORZEQRubberbandRectDA(QORCommand* father, const char* name, const QORMathPlane& plane,
                                               const Corners& corners, const Look& look)
    : QORExtRubberbandRectDA(father, name, corners, look), plane_(plane) {
  // The plane is set by now. The drawing needs it, so the first display can't come from the base
  // constructor.
  UpdateDisplay();
}

void QORZEQRubberbandRectDA::SetHighlightMode(int mode) {
  QORExtRubberbandRectDA::SetHighlightMode(mode);
  UpdateDisplay();
}

void QORZEQRubberbandRectDA::ReplaceCorners(const Corners& corners) {
  QORExtRubberbandRectDA::ReplaceCorners(corners);
  UpdateDisplay();
}

void QORZEQRubberbandRectDA::ReplaceCorner13(const QORMathPoint2D& corner1, const QORMathPoint2D& corner3) {
  QORExtRubberbandRectDA::ReplaceCorner13(corner1, corner3);
  UpdateDisplay();
}

void QORZEQRubberbandRectDA::ReplaceCorner24(const QORMathPoint2D& corner2, const QORMathPoint2D& corner4) {
  QORExtRubberbandRectDA::ReplaceCorner24(corner2, corner4);
  UpdateDisplay();
}

void QORZEQRubberbandRectDA::ReplaceCorner14(const QORMathPoint2D& point) {
  QORExtRubberbandRectDA::ReplaceCorner14(point);
  UpdateDisplay();
}

void QORZEQRubberbandRectDA::ReplaceCorner23(const QORMathPoint2D& point) {
  QORExtRubberbandRectDA::ReplaceCorner23(point);
  UpdateDisplay();
}

QORManipulator* QORZEQRubberbandRectDA::CreateRectangleManipulator() {
  // The manipulator is built on both the father and the rep, so callers get null while either is
  // absent.
  if (!GetFather() || !GetRep()) return nullptr;
  return new QOR3DManipulator(GetFather(), "Rectangle Manipulator", GetRep(), QOR3DManipulator::ClickOnly);
}

QOR_CLASS(QORZEQRubberbandRectDA, QORExtRubberbandRectDA)
