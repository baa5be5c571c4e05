#pragma once

#include "drafting/DimensionFigure.h"
#include "model/Feature.h"

namespace host {

// From the coordinates of the part on which the annotation stands to those of its set.
QORMathTransformation PlacementOfPartUnder(const Feature& annotation);
// The first annotation whose place the exact dimension tells: that place has to be seen. A reference frame has no place
// of its own. Null for any other dimension.
Feature* LocatedBy(const Feature& exactDimension);
// Whether the surface is, or was until it was lost, a hole that the view shows only as hidden lines. An annotation that
// the user has on such a hole may also stand so on another.
bool IsHoleAcross(Feature* ttrs, const Feature& draftingView);

// Whether the surface is seen only from its edge.
bool IsMereLine(Feature* ttrs, const QORMathVector& sight);

// From which side an annotation is read. Who looks straight at the part reads it from there, if he can. Else a blind
// hole is seen from its mouth, a face from its outside, a slot from where it is open.
struct ReadableSide {
  // The side from which the annotation is read; the annotation may be null.
  static ReadableSide Of(Feature* annotation, const QORMathVector& towardsViewer);
  // The normal of a new view: one of the axes, if one suits.
  QORMathVector Normal() const;
  // Whether the annotation can be read in the view, and a new view would show no more of the geometry.
  bool Suits(const Feature& view) const;
  bool Suits(const QORMathVector& normal) const;

  Feature* support;    // may be null
  Feature* dimension;  // null for any other annotation
  DimensionFigure demand;
  QORMathVector towardsViewer;
  std::vector<QORMathVector> axes;  // of the part
  bool mustBeSeen = false;          // wherever the viewer stands
  bool isAlone = false;             // its part counts as if there were no others
  bool evenAsLines = false;         // a hole may lie across the view, as hidden lines, and a face as a mere one
  bool asUserSees = false;          // he reads nothing in a view that he sees from its edge or from behind

private:
  // An annotation that fits every view goes where the user looks.
  bool SuitsEverywhere() const { return !demand.NearestNormal(towardsViewer); }
  bool IsBestIn(const QORMathVector& normal, std::ptrdiff_t hidden) const;
  // Whether the surface is on a side that the user doesn't see.
  bool LooksAway() const;
  bool IsLineIn(const QORMathVector& normal) const;
  std::ptrdiff_t CountHidden(const QORMathVector& side, bool evenAskew = false) const;
  std::ptrdiff_t CountHiddenIn(const Feature& view) const;
};

}  // namespace host
