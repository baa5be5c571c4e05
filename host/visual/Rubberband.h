#pragma once

#include <array>

#include "visual/Manipulator.h"
#include "visual/Viewer.h"

// The rectangle shown while an annotation is scaled or turned. The QORI3DGeoVisu of the derived class draws it.
class QORExtRubberbandRectDA : public QORCommand {
public:
  // Bottom left first, then counter-clockwise.
  using Corners = std::array<QORMathPoint2D, 4>;
  struct Look {
    unsigned color, lineType, thickness;
  };

  QORExtRubberbandRectDA(QORCommand* father, const char* name, const Corners& corners, const Look& look)
      : QORCommand(NotStarted(), father, name), corners_(corners), look_(look) {}

  const Corners& GetCorners() const { return corners_; }
  // False when it has shrunk to a point.
  bool IsDefined() const { return corners_[0].DistanceTo(corners_[2]) > QOREpsg; }
  const Look& GetLook() const { return look_; }
  int GetHighlightMode() const { return highlightMode_; }

  virtual void SetHighlightMode(int mode) { highlightMode_ = mode; }
  virtual void ReplaceCorners(const Corners& corners) { corners_ = corners; }
  // The sides keep their directions: two opposite corners are given, or a point of the left or the right side.
  virtual void ReplaceCorner13(const QORMathPoint2D& corner1, const QORMathPoint2D& corner3);
  virtual void ReplaceCorner24(const QORMathPoint2D& corner2, const QORMathPoint2D& corner4);
  virtual void ReplaceCorner14(const QORMathPoint2D& point) { SlideTo(point, 0, 3); }
  virtual void ReplaceCorner23(const QORMathPoint2D& point) { SlideTo(point, 1, 2); }

  void SetVisibility(int visible);

protected:
  // Draws it anew in the viewer.
  void UpdateDisplay();
  QOR3DRep* GetRep() const { return rep_; }
  // Asked for when there is a picture and no manipulator yet; null for none.
  virtual QORManipulator* CreateRectangleManipulator() = 0;

private:
  QORMathVector2D AlongBase(const QORMathVector2D& vector) const { return base_ * (vector * base_); }
  void SlideTo(const QORMathPoint2D& point, int lower, int upper);

  Corners corners_;
  QORMathVector2D base_ = (corners_[1] - corners_[0]).Normalized();
  Look look_;
  int highlightMode_ = 0;
  bool visible_ = true;
  QOR3DRep_var rep_;
  QOROwned<QORManipulator> manipulator_;
  QORWeak<QORViewer> viewer_ = QORViewer::GetSelectedViewer();
};
