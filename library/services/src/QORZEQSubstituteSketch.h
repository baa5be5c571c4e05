#pragma once

#include "drafting/DraftingView.h"
#include "ttrs/RGE.h"
#include "ttrs/TTRS.h"

// Draws, in the sketch of a view, the element on which a dimension is shown when the geometry itself can't carry it.
// Each operation answers that element, or nothing when it drew none.
class QORZEQSubstituteSketch {
public:
  QORZEQSubstituteSketch(QORIView* view, const QORMathPlane& plane) : view_(view), plane_(plane) {}

  // A small mark at the point where the element counts as picked; the selection mode says which.
  QORBaseUnknown_var DrawMark(QORIRGE* rge, const QORMathPoint2D& point, int selectionMode) const;
  // What the user has said that the TTRS is.
  QORBaseUnknown_var DrawRespecified(QORITTRS* ttrs) const;
  // Wireframe and surfaces that were inserted from elsewhere.
  QORBaseUnknown_var DrawInserted(QORITTRS* ttrs) const;

  QORBaseUnknown_var CreatePointInSketch(const QORMathPoint2D& point) const;
  QORBaseUnknown_var CreateLineInSketch(const QORMathPoint2D& from, const QORMathPoint2D& to) const;
  // The whole circle or, with `arc`, its first radian.
  QORBaseUnknown_var CreateArcOfCircleInSketch(const QORMathPoint2D& centre, double radius, bool arc = false) const;

private:
  bool IsSeenEndOn(const QORMathVector& direction) const { return direction.IsParallel(plane_.GetNormal()); }
  QORBaseUnknown_var DrawAcross(const QORMathPoint2D& middle, const QORMathVector2D& half) const;
  QORBaseUnknown_var DrawRound(const QORMathPoint& centre, double radius) const;
  QORBaseUnknown_var DrawTrace(const QORMathGeometry& plane) const;

  QORIView_var view_;
  QORMathPlane plane_;
};
