/*
 * Works out what surfaces are by geometry, first one by one and then as groups. NatureOfSurface
 * describes a single surface. NatureOfGroup starts from a plain profile, which adds up references
 * and sizes, and lets the first recogniser that agrees overwrite it. Since groups can be members
 * in turn, the recognisers rely on the order of sizes: those of the members come first, the
 * group's own size last. NatureOfCopies is more generous with patterns.
 */
#include "ttrs/Classification.h"

#include <algorithm>
#include <numeric>
#include <ranges>

namespace host {
namespace {

using Kind = Shape::Kind;
using Natures = std::vector<Nature>;

// The pieces count together: two halves of PI each make a full cylinder, while one of them alone
// doesn't.
bool GoAllRound(const std::vector<Shape>& pieces) {
  const auto addSweep = [](double sum, const Shape& piece) { return sum + piece.sweep; };
  return std::accumulate(pieces.begin(), pieces.end(), 0.0, addSweep) >= 2 * QORPI - QORFunctionEpsg();
}

// The first piece decides on the kind; the others matter just for the sweep of a cylinder.
QORTTRSCanonicity CanonicityOfSurface(const std::vector<Shape>& pieces, Origin origin) {
  switch (pieces.front().kind) {
    case Kind::Point: return origin == Origin::Wireframe ? QORCanonicityPoint : QORCanonicityUndefined;
    case Kind::Line: return origin == Origin::Wireframe ? QORCanonicityAxis : QORCanonicityUndefined;
    case Kind::Circle: return QORCanonicityCircle;
    case Kind::Plane: return QORCanonicityPlane;
    case Kind::Cone: return QORCanonicityCone;
    case Kind::Sphere: return QORCanonicitySphere;
    case Kind::Torus: return QORCanonicityTorus;
    case Kind::Cylinder:
      // Asked before the sweep, so a fillet stays a fillet however far it goes round.
      if (origin == Origin::Fillet) return QORCanonicityFillet;
      return GoAllRound(pieces) ? QORCanonicityCylindricalPinHole : QORCanonicityOther;
    default: return QORCanonicityUnknown;
  }
}

// Relies on the order of the enumerators: whatever lies between the two limits counts, the pair of
// slot ends included.
bool IsOtherPinOrHole(const Nature& nature) {
  return nature.canonicity == QORCanonicityOtherPinHole ||
         (nature.canonicity >= QORCanonicityCylindricalTabSlot &&
          nature.canonicity <= QORCanonicityRoundedRectangularPinHole);
}

// A group carries the shape of its first member, so the role is needed to tell a plane from a
// group that begins with one.
bool IsSingle(const Nature& nature, Kind kind) { return nature.role == QORRoleSupport && nature.shape.Is(kind); }

long CountOf(const Natures& members, QORTTRSCanonicity canonicity) {
  return std::ranges::count(members, canonicity, &Nature::canonicity);
}

// Positions aren't compared, only kind and size. A slot of 10 and a tab of -10 differ by 20 and so
// are not equal, and neither are lists of different lengths.
bool AreEqual(const Nature& a, const Nature& b) {
  return a.canonicity == b.canonicity && a.role == b.role && a.shape.hollow == b.shape.hollow &&
         std::ranges::equal(a.sizes, b.sizes, [](double x, double y) { return QORIsNoLength(x - y); });
}

// Each of the following knows one kind of group, and fills in `group` when the members are of that kind.

bool AsInterruptedPlane(const Natures& members, Nature& group) {
  const auto continues = [&](const Nature& each) {
    // The group's shape is that of the first member, so all are measured against the same plane
    // and small deviations can't add up.
    return IsSingle(each, Kind::Plane) && AreCoplanar(each.shape, group.shape);
  };
  if (!std::ranges::all_of(members, continues)) return false;
  group.canonicity = QORCanonicityInterruptedPlane;
  return true;
}

// Two faces or ends that belong to one hole have those of its other width between them.
bool HasBetween(const Nature& width, const Nature& other) {
  const QORMathPoint middle = other.shape.Centre();
  // The last size is the width's own: two planes 10 apart have the sizes 0, 0, 10.
  const double size = width.sizes.back();
  if (width.shape.Is(Kind::Cylinder))
    return ((middle - width.shape.Origin()) ^ width.shape.Direction()).Norm() < size / 2 + width.shape.radius;
  // Depth and size are both below 0 for a tab, so the share works for both: -4 of -10 gives 0.4.
  const double share = width.shape.frame.DepthOf(middle) / size;
  return share > 0 && share < 1;
}

// The members are two ends and two sides, in any order.
bool AreAsWideAsTheirEnds(const Natures& members) {
  const bool endsFirst = members[0].canonicity == QORCanonicityCylindricalTabSlot;
  const Shape& end = members[!endsFirst].shape;
  // Hollow ends of radius 5 need sides at 10, solid ones at -10, since the width of a tab is
  // negative.
  return QORIsNoLength(members[endsFirst].sizes.back() - (end.hollow ? 2 : -2) * end.radius);
}

bool AreCorners(const Nature& nature) {
  // A full pin or hole is a feature of size, and so is a pair of slot ends; neither can be the
  // corners.
  return nature.shape.Is(Kind::Cylinder) && nature.featureOfSize != QORFeatureOfSize;
}

// Two widths that cross; rounded corners leave something of each side, or they would be the ends of two slots.
bool AreRectangle(const Natures& members) {
  Natures widths, corners;
  // Whatever is no width lands among the corners, where the tests below refuse it if it is
  // something else.
  for (const Nature& member : members) (member.canonicity == QORCanonicityTabSlot ? widths : corners).push_back(member);
  const auto leavesASide = [&](const Nature& corner) {
    return AreCorners(corner) && std::ranges::all_of(widths, [&](const Nature& width) {
             // Corners of radius 3 in a width of 10 leave 4 of the side; with radius 5 nothing is
             // left.
             return 2 * corner.shape.radius < std::abs(width.sizes.back()) - QORFunctionEpsg();
           });
  };
  // The counts are tested first, because the rest reads both widths.
  return widths.size() == 2 && corners.size() <= 1 && AreOrthogonal(widths[0].shape, widths[1].shape) &&
         HasBetween(widths[0], widths[1]) && HasBetween(widths[1], widths[0]) &&
         std::ranges::all_of(corners, leavesASide);
}

bool AsComposedHole(const Natures& members, Nature& group) {
  // The reference is the one that ProfileOf has combined from all members.
  if (group.reference.kind != QORRGEObject::Prismatic) return false;
  if (members.size() == 2 && CountOf(members, QORCanonicityTabSlot) == 1 &&
      CountOf(members, QORCanonicityCylindricalTabSlot) == 1 && AreAsWideAsTheirEnds(members) &&
      HasBetween(members[0], members[1]) && HasBetween(members[1], members[0]))
    group.canonicity = QORCanonicityElongatedPinHole;
  else if (AreRectangle(members))
    group.canonicity = members.size() == 2 ? QORCanonicityRectangularPinHole : QORCanonicityRoundedRectangularPinHole;
  else
    return false;
  group.featureOfSize = QORFeatureOfSize;
  return true;
}

bool AreAllEqual(const Natures& members) {
  return std::ranges::all_of(members, [&](const Nature& each) { return AreEqual(each, members.front()); });
}

bool AsPattern(const Natures& members, Nature& group) {
  const Nature& first = members.front();
  const bool repeats = AreAllEqual(members);
  // Equal cylinders on a common axis are no pattern here; NatureOfCopies can still make them one.
  const bool onOneAxis = group.reference.kind == QORRGEObject::Cylindrical;
  if (!repeats || onOneAxis) return false;
  // Must come before the test for related members, since a pair of slot ends has that role too.
  if (IsOtherPinOrHole(first))
    group.role = QORRolePatternOfOtherPinHoles;
  else if (first.role == QORRoleRelated)
    group.role = QORRolePatternOfRelated;
  else if (first.role == QORRoleSupport && first.featureOfSize == QORFeatureOfSize)
    group.role = QORRolePattern;
  else
    return false;
  group.featureOfSize = first.featureOfSize;
  return true;
}

bool AreEndsOfSlot(const Nature& a, const Nature& b) {
  const auto isHalf = [](const Nature& each) {
    // A cylinder gets this canonicity when it is no fillet and doesn't go all round.
    return IsSingle(each, Kind::Cylinder) && each.canonicity == QORCanonicityOther;
  };
  return isHalf(a) && isHalf(b) && AreEndsOfSlot(a.shape, b.shape);
}

bool AsRelated(const Natures& members, Nature& group) {
  if (members.size() != 2) return false;
  const Nature &a = members[0], &b = members[1];
  const bool arePlanes = IsSingle(a, Kind::Plane) && IsSingle(b, Kind::Plane);
  // A distance that can't be told counts as 0, and the pair is then refused below unless it is an
  // angle.
  const double distance = Distance(a.shape, b.shape).value_or(0);
  if (arePlanes && !AreParallel(a.shape, b.shape)) {
    group.canonicity = QORCanonicityAngularTabSlot;
    group.sizes.push_back(Angle(a.shape, b.shape).value_or(0));
  } else if (QORIsNoLength(distance)) {
    return false;
  } else {
    // Facing planes give a signed width: walls 10 apart give 10 across a slot and -10 across a
    // tab.
    group.sizes.push_back(AreFacing(a.shape, b.shape) ? a.shape.frame.DepthOf(b.shape.Origin()) : distance);
    // Parallel planes that don't face each other, as on a step, keep their distance and become
    // related, but are no feature of size.
    if (arePlanes ? AreFacing(a.shape, b.shape) : AreEndsOfSlot(a, b)) {
      group.canonicity = arePlanes ? QORCanonicityTabSlot : QORCanonicityCylindricalTabSlot;
      group.featureOfSize = QORFeatureOfSize;
    }
  }
  group.role = QORRoleRelated;
  return true;
}

// A group of no special kind.
Nature ProfileOf(const Natures& members) {
  // The first member gives the group its shape and its first sizes; the others add theirs in
  // order.
  Nature group = members.front();
  for (const Nature& member : members | std::views::drop(1)) {
    group.reference = group.reference.With(member.reference);
    std::ranges::copy(member.sizes, std::back_inserter(group.sizes));
  }
  group.canonicity = group.reference.kind == QORRGEObject::Unknown    ? QORCanonicityUnknown
                     : group.reference.kind == QORRGEObject::Revolute ? QORCanonicityRevolute
                                                                      : QORCanonicityOther;
  group.role = QORRoleProfile;
  group.featureOfSize = QORNoFeatureOfSize;
  return group;
}

}  // namespace

Nature NatureOfSurface(const std::vector<Shape>& pieces, Origin origin) {
  const Shape& shape = pieces.front();
  const QORTTRSCanonicity canonicity = CanonicityOfSurface(pieces, origin);
  const bool hasSize = canonicity == QORCanonicitySphere || canonicity == QORCanonicityCylindricalPinHole;
  // What falls in neither class, such as a cone, stays undecided.
  const bool hasNone = shape.Is(Kind::Plane) || shape.Is(Kind::Cylinder) || origin == Origin::Fillet;
  const auto featureOfSize = hasSize ? QORFeatureOfSize : hasNone ? QORNoFeatureOfSize : QORSizeUndecided;
  return {QORRGEObject::Of(shape), canonicity, QORRoleSupport,
          featureOfSize,           shape,      {shape.Is(Kind::Plane) ? 0 : shape.radius}};
}

Nature NatureOfGroup(const Natures& members) {
  if (members.size() == 1) return members.front();
  Nature group = ProfileOf(members);
  // The order matters: two equal pins side by side would also pass as related, so AsPattern is
  // asked first. A recogniser that answers false has left the group unchanged for the next.
  for (const auto recognise : {AsInterruptedPlane, AsComposedHole, AsPattern, AsRelated})
    if (recognise(members, group)) break;
  return group;
}

Nature NatureOfCopies(const Natures& members) {
  Nature group = NatureOfGroup(members);
  // The first size is 0 for a plane and a radius otherwise, so planes don't become a pattern this
  // way.
  const bool areRound = members.front().role == QORRoleSupport && members.front().sizes.front() > 0;
  if (members.size() > 1 && areRound && AreAllEqual(members)) group.role = QORRolePattern;
  return group;
}

}  // namespace host
