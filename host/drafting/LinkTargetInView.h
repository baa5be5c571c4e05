#pragma once

#include <optional>
#include <vector>

#include "drafting/DraftingStore.h"
#include "drafting/NumberFormat.h"
#include "drafting/Turn.h"
#include "geometry/Body.h"

namespace host {

// Of a link: the face on which it holds, of a support of several.
inline constexpr Attribute<int> HeldFace{"HeldFace"};
// Its place there, in the own axes of that face, or of the target.
inline constexpr Attribute<QORMathVector> PlaceOnTarget{"Place"};
// In these axes, how the view looked when that place was found, and how much further along this sight the user had
// clicked.
inline constexpr Attribute<QORMathVector> SightWhenPut{"SightWhenPut"};
inline constexpr Attribute<double> ClickedAlongSight{"ClickedAlongSight", QORMathInfinite};
// The user has chosen the place, else the program. Where that place is cut away or hidden since, the arrow stays close
// to it.
inline constexpr Attribute<bool> PutByClick{"PutByClick"};
// Whether something hid that place when the user clicked there: he means it all the same.
inline constexpr Attribute<bool> ClickedOutOfSight{"ClickedOutOfSight"};
// The angle of these axes when the user clicked on what is round there: a view that shows it turn shows its marks turn.
inline constexpr Attribute<double> AngleWhenClicked{"AngleWhenClicked"};
// Whether it was off the outline of its face then: it stays so while the face reaches it, or wherever the program has
// chosen the place.
inline constexpr Attribute<bool> PutWithinFace{"PutWithinFace"};

struct Spot {
  QORMathPoint point;
  QORMathVector outward;
  bool isInstead = false;  // of one that is out of sight
};

// What a link holds on, geometry or another drawing, as the link's own drawing sees it. A place on geometry is a point
// in the own axes of that.
class LinkTargetInView {
public:
  explicit LinkTargetInView(const Feature& link);
  bool Resolves() const;
  std::optional<QORMathPoint2D> Centre() const;
  // Round which the geometry at that spot goes, when the view looks along its axis.
  std::optional<QORMathPoint2D> CentreSeenAt(const Spot& spot) const;
  // Where the user sees it at that point. A symbol that stands on it does so where it meets the plane.
  QORMathVector PlaceAt(const QORMathPoint2D& point) const;
  Spot At(const QORMathVector& place, Instead instead = Instead::Anywhere) const;
  // Where the link belongs. A view that looks another way shows it where a new one would hold there.
  Spot Held() const;
  // Where the view sees that place, even if it can't show it.
  QORMathPoint2D OwnPoint() const;
  // In space, as a view that looks another way sees it.
  QORMathPoint PointSeenAnew() const;
  // Where an arrow isn't taken for that of a neighbouring face.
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
  // How a leader runs off it there, of unit length.
  QORMathVector2D WayOff(const Spot& spot) const;
  // From there, the way off leads to another side of it.
  bool IsWallOfHoleAt(const Spot& spot) const;
  double DepthOf(const Spot& spot) const;
  // Whether the geometry is really there, and not only seen there.
  bool Reaches(const QORMathPlane& plane, const Spot& spot) const;
  // How it sees the view of a drawing that turns with it.
  Sight SightOfView() const;
  // In degrees. Geometry that lies flat in the plane shows no direction.
  std::optional<double> AngleAt(const Spot& spot) const;
  // Where the line through the point meets the target's tangent; the nearest place when it runs along that.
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
// Which face a link holds on that is put there.
Feature* FaceSeenAlong(const QORMathLine& sight, Feature& ttrs);

}  // namespace host
