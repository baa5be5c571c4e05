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
// In these axes, the direction in which the view looked when that place was found, and how much further in this
// direction the user had clicked.
inline constexpr Attribute<QORMathVector> SightWhenPut{"SightWhenPut"};
inline constexpr Attribute<double> ClickedAlongSight{"ClickedAlongSight", QORMathInfinite};
// The user has chosen the place, else the program. When the place is cut away or hidden later, the arrow stays close to
// it.
inline constexpr Attribute<bool> PutByClick{"PutByClick"};
// Whether something hid that place when the user clicked there: he means it all the same.
inline constexpr Attribute<bool> ClickedOutOfSight{"ClickedOutOfSight"};
// The angle of these axes when the user clicked on a round face: in a view that shows the face turn, the clicked place
// turns with the face.
inline constexpr Attribute<double> AngleWhenClicked{"AngleWhenClicked"};
// Whether the place was off the outline of its face when the link was put there. Then it stays off the outline: a
// clicked place while the face reaches it, any other place always.
inline constexpr Attribute<bool> PutWithinFace{"PutWithinFace"};

struct Spot {
  QORMathPoint point;
  QORMathVector outward;
  bool isInstead = false;  // of a spot that is out of sight
};

// What a link holds on, geometry or another drawing, as the link's own drawing sees it. A place on geometry is a point
// in the geometry's own axes.
class LinkTargetInView {
public:
  explicit LinkTargetInView(const Feature& link);
  bool Resolves() const;
  std::optional<QORMathPoint2D> Centre() const;
  // The centre of the round geometry at that spot, when the view looks along its axis.
  std::optional<QORMathPoint2D> CentreSeenAt(const Spot& spot) const;
  // The place where the user sees the target at that point. A symbol on a surface stands where the surface meets the
  // drawing's plane.
  QORMathVector PlaceAt(const QORMathPoint2D& point) const;
  Spot At(const QORMathVector& place, Instead instead = Instead::Anywhere) const;
  // Where the link holds now. A view that looks another way than the one in which the link was put shows the link where
  // a new one would hold.
  Spot Held() const;
  // Where the view has the link's own place, even if it can't show the place.
  QORMathPoint2D OwnPoint() const;
  // The link's own place in space, as a view finds it that looks another way.
  QORMathPoint PointSeenAnew() const;
  // Whether an arrow that ends there isn't taken for that of a neighbouring face.
  bool IsWithinFace(const Spot& spot) const;
  // Whether the view looks another way than when the link was put there.
  bool IsSeenAnew() const;
  QORMathVector SightInAxes() const;
  bool HoldsPoint(const QORMathPoint& point) const;
  bool IsOutOfSight(const QORMathPoint& point) const;
  QORMathVector PlaceOf(const QORMathPoint& point) const;
  QORMathPoint2D PointOf(const Spot& spot) const;
  // From where to where geometry is seen, at most, along a line through the point.
  Extent ReachAlong(const QORMathPoint2D& point, const QORMathVector2D& direction) const;
  // The direction in which a leader leaves the target at that spot, of unit length.
  QORMathVector2D WayOff(const Spot& spot) const;
  // Whether a leader from that spot runs through a hole, towards its other side.
  bool IsWallOfHoleAt(const Spot& spot) const;
  double DepthOf(const Spot& spot) const;
  // Whether the geometry reaches the plane at that spot, and isn't only seen there.
  bool Reaches(const QORMathPlane& plane, const Spot& spot) const;
  // The directions of the view as the target sees them; unknown when the drawing doesn't turn with the target.
  Sight SightOfView() const;
  // The direction that the target shows at that spot, in degrees. Geometry that lies flat in the plane shows none.
  std::optional<double> AngleAt(const Spot& spot) const;
  // Where the line through the point meets the target's tangent; the nearest place when the line runs along the
  // tangent.
  Spot Along(const QORMathPoint2D& point, const QORMathVector2D& direction) const;

private:
  Spot WithinFace(const QORMathPoint& point) const;
  QORMathLine SightThrough(const QORMathPoint2D& point) const;
  QORMathPoint2D InTarget(const QORMathPoint2D& point) const;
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
