/*
 * Keeps the four corners a rectangle while a side or a diagonal is dragged, and puts its picture
 * into the viewer and under the manipulator. The corner methods change only the corners; the
 * picture follows when UpdateDisplay runs.
 */
#include "visual/Rubberband.h"

#include "component/Registration.h"
#include "visual/GeoVisu.h"

void QORExtRubberbandRectDA::ReplaceCorner13(const QORMathPoint2D& corner1, const QORMathPoint2D& corner3) {
  // With the base along (1, 0), corners (0, 0) and (4, 3) give the width (4, 0), hence the other
  // corners (4, 0) and (0, 3).
  const QORMathVector2D width = AlongBase(corner3 - corner1);
  corners_ = {corner1, corner1 + width, corner3, corner3 - width};
}

void QORExtRubberbandRectDA::ReplaceCorner24(const QORMathPoint2D& corner2, const QORMathPoint2D& corner4) {
  const QORMathVector2D width = AlongBase(corner2 - corner4);
  corners_ = {corner2 - width, corner2, corner4 + width, corner4};
}

void QORExtRubberbandRectDA::SlideTo(const QORMathPoint2D& point, int lower, int upper) {
  const QORMathVector2D slide = AlongBase(point - corners_[lower]);
  corners_[lower] = corners_[lower] + slide;
  corners_[upper] = corners_[upper] + slide;
}

void QORExtRubberbandRectDA::SetVisibility(int visible) {
  visible_ = visible;
  if (viewer_) visible_ ? viewer_->AddRep(rep_) : viewer_->RemoveRep(rep_);
}

void QORExtRubberbandRectDA::UpdateDisplay() {
  // The old picture has to go while rep_ still refers to it.
  if (viewer_) viewer_->RemoveRep(rep_);
  const QORI3DGeoVisu_var visualization = this;
  rep_ = visualization ? visualization->GiveRep() : nullptr;
  SetVisibility(visible_);
  if (!manipulator_) manipulator_ = CreateRectangleManipulator();
  if (!manipulator_) return;
  manipulator_->GetRep()->RemoveChildren();
  manipulator_->GetRep()->AddChild(rep_);
}

QOR_CLASS(QORExtRubberbandRectDA, QORCommand)
