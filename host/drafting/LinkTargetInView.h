#pragma once

#include <optional>
#include <vector>

#include "drafting/DraftingStore.h"
#include "drafting/NumberFormat.h"
#include "drafting/Turn.h"
#include "geometry/Body.h"

namespace host {

// Of a link: the face on which it holds, of a support with several faces.
inline constexpr Attribute<int> HeldFace{"HeldFace"};
// The place where the link holds, in the own axes of that face, or of the target.
inline constexpr Attribute<QORMathVector> PlaceOnTarget{"Place"};
// The user has chosen the place, else the program: then a search for a clear place may slide the arrow.
inline constexpr Attribute<bool> PutByClick{"PutByClick"};

// Where a link holds, and the way off its target there.
struct HeldPoint {
  QORMathPoint point;
  QORMathVector outward;
};

// What a link holds on, geometry or another drawing, as the link's own drawing sees it. A place on geometry is a point
// in the geometry's own axes.
class LinkTargetInView {
public:
  explicit LinkTargetInView(const Feature& link);
  bool Resolves() const;
  // The centre of the round geometry at that point, when the view looks along its axis.
  std::optional<QORMathPoint2D> CentreSeenAt(const HeldPoint& held) const;
  // The place where the user sees the target at that point. A symbol on a surface stands where the surface meets the
  // drawing's plane.
  QORMathVector PlaceAt(const QORMathPoint2D& point) const;
  HeldPoint At(const QORMathVector& place) const;
  // Where the link holds now.
  HeldPoint Held() const;
  // The link's own place in space, even if the geometry no longer reaches it.
  QORMathPoint OwnPoint() const;
  // The link's own place as the view shows it, but at the depth of the given point.
  QORMathVector PlaceAsDeepAs(const QORMathPoint& point) const;
  // The link's own place or, where the view now looks another way and doesn't show it, one nearby.
  QORMathVector PlaceSeenAnew() const;
  bool HoldsPoint(const QORMathPoint& point) const;
  QORMathPoint2D PointOf(const HeldPoint& held) const;
  // The direction in which a leader leaves the target at that point, of unit length.
  QORMathVector2D WayOff(const HeldPoint& held) const;
  double DepthOf(const HeldPoint& held) const;
  // Whether the geometry reaches the plane at that point, and isn't only seen there.
  bool Reaches(const QORMathPlane& plane, const HeldPoint& held) const;
  // The directions of the view as the target sees them; unknown when the drawing doesn't turn with the target.
  Sight SightOfView() const;
  // The direction that the target shows at that point, in degrees. Geometry that lies flat in the plane shows none.
  std::optional<double> AngleAt(const HeldPoint& held) const;
  // Where the line through the point meets the target's tangent; the nearest place when the line runs along the
  // tangent.
  HeldPoint Along(const QORMathPoint2D& point, const QORMathVector2D& direction) const;

private:
  // The face on which the link holds, or the whole support.
  Feature& Geometry() const { return member_ ? *member_ : *feature_; }
  QORMathPoint2D InTarget(const QORMathPoint2D& point) const;
  QORMathVector PlaceOf(const QORMathPoint& point) const;
  QORMathPoint PointAt(const QORMathVector& place) const;
  QORMathPoint2D PointOnDrawing(const QORMathVector& place) const;
  bool HasSteppedAside() const;
  QORMathVector2D BesideLine() const;
  bool IsLineUpright() const;
  QORMathPoint2D PointOnLine(const QORMathVector& place) const;
  QORMathVector PlaceOnLine(const QORMathPoint2D& point) const;
  QORMathVector2D WayOffLine(const QORMathVector& place) const;
  QORMathVector OutwardInBox(const QORMathVector& place) const;

  const NumberFormatInForce format_;
  const Feature& link_;
  Feature* feature_;
  Feature* member_ = nullptr;
  const Feature* drawing_;
  QORMathPlane plane_;
  std::vector<Shape> shapes_, facesBeside_;
  QORMathPlane axes_;
};

// The face on which the link holds, also a lost one.
Feature* FaceHeldBy(const Feature& link);
void HoldOnFace(Feature& link, const Feature* face);
// The face that is seen first along that sight, or nearest beside it: a link that is put there holds on it.
Feature* FaceSeenAlong(const QORMathLine& sight, Feature& ttrs);

}  // namespace host
