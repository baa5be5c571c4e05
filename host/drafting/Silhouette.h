#pragma once

// What shapes and parts take up in a view.

#include "drafting/Area.h"
#include "geometry/PartsNear.h"
#include "math/Segment.h"

namespace host {

// Along that axis of its frame which is seen longest.
DrawingBox BoxRound(const Shape& shape, const QORMathPlane& plane);
// What touches the rim of something round would be read as standing on that.
inline constexpr double BreadthOfRim = 0.5;
// Of what is round and seen end on, with its rim: as rectangles, which together have about its outline.
void AddAreasOf(const Shape& round, const QORMathPlane& plane, Areas& areas);
bool HoldsAny(const Area& area, const Points2D& points);

// A part, by its outline.
class Silhouette {
public:
  Silhouette(const PlacedPart& part, const QORMathPlane& plane);

  const PartInPlace& Place() const { return part_.place; }
  // One box or, of a circle, what together has about its outline.
  const Areas& Covered() const { return areas_; }
  bool IsCircle() const { return areas_.size() > 1; }
  bool HoldsAny(const Points2D& points) const;
  bool IsBefore(const Silhouette& other) const { return height_ > other.height_; }
  // Whether it lies before all of that, or of the other part.
  bool Hides(const Shape& shape) const { return Hides(shape, HeightOf(shape)); }
  bool Hides(const Silhouette& other) const { return Hides(other.part_.outline, other.height_); }

private:
  bool Hides(const Shape& shape, double height) const;
  double HeightOf(const Shape& shape) const;

  PlacedPart part_;
  QORMathPlane plane_;
  double height_;
  Areas areas_;
};

// These parts, and of those near them all that aren't hidden.
std::vector<Silhouette> SilhouettesAround(const PartsInPlace& parts, const QORMathPlane& plane, Moment moment);

}  // namespace host
