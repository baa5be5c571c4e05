/*
 * Answers where a TTRS lies, where a point on it can be shown, and which way leads off it in a
 * view. ShapesOf reads the shapes through the referents of the RGEs at each call, and nothing is
 * kept between calls. Functions that need a visible or uncovered point go through MovedOnFace,
 * which finds the face under the point and lets a given step work in the coordinates of its part.
 * Others choose among the shapes by distance. Where nothing fits, the answer is an empty optional,
 * null or the point as it was given.
 */
#include "ttrs/TTRSGeometry.h"

#include <algorithm>
#include <functional>

#include "geometry/ProductStore.h"
#include "model/Path.h"
#include "ttrs/RGEStore.h"
#include "ttrs/SeenFace.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// The sum isn't normalized: faces towards (1, 0, 0) and (0, 0, 1) give (1, 0, 1). Opposite faces
// cancel out, so callers must expect a vector near zero.
QORMathVector OutwardOf(const std::vector<Shape>& faces, const QORMathPoint& point) {
  QORMathVector outward;
  for (const Shape& face : faces) outward = outward + face.OutwardAt(point);
  return outward;
}

// A wall that goes all the way round lies across from itself.
bool AreAcrossHole(const Shape& wall, const Shape& other) {
  // Compared by address, so both must be elements of the same list and not copies.
  if (&wall == &other) return wall.IsRoundHole();
  // Where inside or outside can't be told, it doesn't count as a hole.
  return (AreFacing(wall, other) || AreEndsOfSlot(wall, other)) && IsInnerSize(wall, other).value_or(false);
}

Features FacesMeantBy(Feature& element) {
  Feature* wall = RoundWallWith(element);
  return wall ? AsItIsNow(wall) : Features{&element};
}

// Moves the point on the face of the TTRS that holds it, in the coordinates of the face's part.
QORMathPoint MovedOnFace(Feature& ttrs, const QORMathPoint& point, const auto& move) {
  // The first face that holds the point wins, also on an edge shared by two. The step gets the
  // point in the coordinates of the part, and its result is placed back. If no face holds the
  // point, the step isn't called and the point returns unchanged, which callers can't tell from a
  // step that moved nothing.
  for (const Feature* rge : RGEsOf(ttrs)) {
    const Referent referent = Referent::Of(*rge);
    const QORMathTransformation placement = PlacementOf(referent.instance);
    const QORMathTransformation intoPart = placement.Inverse();
    for (Feature* element : referent.elements)
      for (Feature* face : FacesMeantBy(*element))
        if (ShapeOf(face)->Holds(intoPart * point))
          return placement * move(*face, intoPart * point, intoPart, referent.instance);
  }
  return point;
}

}  // namespace

std::vector<Shape> ShapesOf(Feature& ttrs) {
  std::vector<Shape> shapes;
  for (Feature* rge : RGEsOf(ttrs)) std::ranges::copy(Referent::Of(*rge).Shapes(), std::back_inserter(shapes));
  return shapes;
}

std::vector<Shape> FormerShapesOf(Feature& ttrs) {
  std::vector<Shape> shapes;
  for (const Feature* rge : RGEsOf(ttrs)) std::ranges::copy(LastShapesOf(*rge), std::back_inserter(shapes));
  return shapes;
}

const Shape* NearestOf(const std::vector<Shape>& shapes, const QORMathPoint& point) {
  const auto distance = [&](const Shape& shape) { return shape.NearestWithin(point).DistanceTo(point); };
  // The pointer leads into the caller's vector and is valid only as long as that. Among equally
  // near shapes the first one wins.
  return shapes.empty() ? nullptr : &*std::ranges::min_element(shapes, {}, distance);
}

std::vector<QORMathPoint> PointsInPlane(Feature& ttrs, const QORMathPlane& plane) {
  // Nothing removes duplicates: a point where two shapes meet the plane can come twice.
  Points points;
  for (const Shape& shape : ShapesOf(ttrs)) std::ranges::copy(Cut(shape, plane), std::back_inserter(points));
  return points;
}

bool HoldsPoint(Feature& ttrs, const QORMathPoint& point) {
  return std::ranges::any_of(ShapesOf(ttrs), [&](const Shape& shape) { return shape.Holds(point); });
}

bool IsShownAt(Feature& ttrs, const QORMathPoint& point) {
  // MovedOnFace only serves to find the face here; its point is dropped and the answer comes out
  // through this variable. It stays false where no face holds the point, while an element other
  // than a face counts as shown.
  bool isShown = false;
  MovedOnFace(ttrs, point, [&](const Feature& face, const QORMathPoint& inPart, const auto&, Feature*) {
    isShown = !face.Is(FaceType) || ShownByPart(face, face.Get(element::Geometry));
    return inPart;
  });
  return isShown;
}

QORMathPoint OnMaterial(Feature& ttrs, const QORMathPoint& point, const QORMathPlane& view) {
  return MovedOnFace(ttrs, point, [&](Feature& face, const QORMathPoint& inPart, const auto& intoPart, Feature*) {
    // The empty braces are an Onlooker without a value: nobody looks from afar, so only what cuts
    // or touches the face moves the point.
    return IsCutOrCovered(face, inPart) ? SeenNear(face, inPart, intoPart * view, {}) : inPart;
  });
}

bool ReachesPlane(Feature& ttrs, const QORMathPlane& plane, const QORMathPoint& point) {
  const QORMathPoint met = plane.Project(point);
  // HoldsPoint has to be asked too, because OnMaterial also returns a point unchanged when it lies
  // on no face, and that would pass for material.
  return HoldsPoint(ttrs, met) && QORIsNoLength(OnMaterial(ttrs, met, plane).DistanceTo(met));
}

QORMathPoint InSight(Feature& ttrs, const QORMathPoint& point, const QORMathPlane& view) {
  return MovedOnFace(ttrs, point, [&](Feature& face, const QORMathPoint& inPart, const auto& intoPart, Feature*) {
    // A null onlooker differs from an empty one: somebody looks at the part in its own document,
    // so what stands before the face without touching it hides the point too.
    return SeenNear(face, inPart, intoPart * view, nullptr);
  });
}

QORMathPoint ClearInSight(Feature& ttrs, const QORMathPoint& point, const QORMathPlane& view) {
  return MovedOnFace(ttrs, point, [&](Feature& face, const QORMathPoint& inPart, const auto& intoPart, Feature* shown) {
    // The instance goes along as the onlooker, null when the part is seen in its own document.
    return SeenClearly(face, inPart, intoPart * view, shown);
  });
}

QORMathPoint WithinFace(Feature& ttrs, const QORMathPoint& point) {
  return MovedOnFace(ttrs, point, [](Feature& face, const QORMathPoint& inPart, const auto&, Feature*) {
    return OffOutline(face, inPart);
  });
}

QORMathPoint MiddleInSight(Feature& ttrs, const QORMathPoint& point, const QORMathPlane& view) {
  const std::vector<Shape> shapes = ShapesOf(ttrs);
  const Shape* shape = NearestOf(shapes, point);
  if (!shape) return point;
  if (!shape->HasAxis()) return ClearInSight(ttrs, shape->PointOn(), view);
  // Dropping the part along the sight leaves the side to which the point lies in the view. For a
  // wall of radius 5 round the z axis with its centre at (0, 0, 5), seen along y, the point (3, 4,
  // 9) gives the side (3, 0, 0), then (3, 0, 5), and on the wall (5, 0, 5).
  const QORMathVector side = point - shape->Axis().Project(point), sight = view.GetNormal();
  return ClearInSight(ttrs, shape->NearestWithin(shape->Centre() + side - sight * (side * sight)), view);
}

std::optional<QORMathPoint> PointMetInPlane(Feature& ttrs, const QORMathPlane& plane, const QORMathPoint& near) {
  std::optional<QORMathPoint> nearest;
  // Only a strictly nearer point replaces the one found, so the first shape wins a tie.
  for (const Shape& shape : ShapesOf(ttrs))
    if (const auto met = shape.MetInPlane(plane, near);
        met && (!nearest || met->DistanceTo(near) < nearest->DistanceTo(near)))
      nearest = met;
  return nearest;
}

// Moves a point on a closed round wall to where the wall's outline is seen, at the same distance
// from the axis. Other shapes keep their point.
QORMathPoint BesideAxis(const Shape& shape, const QORMathPlane& plane, const QORMathPoint& point) {
  if (shape.Dimension() != 2 || !shape.HasAxis() || !shape.IsClosed()) return point;
  const QORMathPoint onAxis = shape.Axis().Project(point);
  const QORMathVector2D along = plane.To2D(shape.Direction()), off = plane.To2D(point - onAxis);
  // Seen end on, the axis has no direction in the view to go beside.
  if (along.Norm() < QORFunctionEpsg()) return point;
  const QORMathVector2D side = Rightwards(along.Normalized().Turned(QORPI / 2));
  // A point seen right on the axis goes to the side that Rightwards prefers, others stay on their
  // own side. A point at radius 5 that is seen 3 off the axis ends 5 off it.
  const double sense = off * side < -QORFunctionEpsg() ? -1 : 1;
  return onAxis + plane.To3D(side) * (sense * point.DistanceTo(onAxis));
}

std::optional<QORMathPoint> PointAcrossHole(const std::vector<Shape>& shapes, const QORMathPoint& point) {
  for (const Shape& wall : shapes) {
    if (!wall.Holds(point)) continue;
    // The wall is bound by reference since AreAcrossHole compares addresses; a bound copy would
    // never be found to lie across from itself.
    const auto other = std::ranges::find_if(shapes, std::bind_front(AreAcrossHole, std::cref(wall)));
    if (other == shapes.end()) continue;
    if (!wall.HasAxis()) return other->Nearest(point);
    // For a hole of radius 5 round the z axis, (5, 0, 2) gives (-5, 0, 2). For slot ends with axes
    // at x = 0 and x = 30, (-5, 0, 2) gives (35, 0, 2).
    return other->Axis().Project(point) + (wall.Axis().Project(point) - point);
  }
  return std::nullopt;
}

QORPickData PickAt(const Shape& shape, const QORMathPoint& point) {
  if (shape.Dimension() == 2) return {point, QORPickData::OutwardNormal, shape.OutwardAt(point)};
  if (shape.Dimension() == 1) return {point, QORPickData::Axis, shape.Direction()};
  return {point};
}

std::optional<QORMathPoint> FootholdInPlane(Feature& ttrs, const QORMathPlane& plane, const QORMathPoint& near) {
  const std::optional<QORMathPoint> met = PointMetInPlane(ttrs, plane, near);
  const std::optional<QORPickData> pick = met ? PickDataOf(ttrs, met) : std::nullopt;
  // A surface gives a foothold only if its normal lies in the plane. A normal that rises 30
  // degrees out of the plane has a product of 0.5 and is refused; edges and points aren't tested.
  const bool isInclined = pick && pick->side == QORPickData::OutwardNormal &&
                          std::abs(pick->direction.Normalized() * plane.GetNormal()) > QORFunctionEpsg();
  return isInclined ? std::nullopt : met;
}

std::optional<QORPickData> PickDataOf(Feature& ttrs, const std::optional<QORMathPoint>& near) {
  const std::vector<Shape> shapes = ShapesOf(ttrs);
  // Both front() and the dereferenced min_element below need at least one shape.
  if (shapes.empty()) return std::nullopt;
  if (!near) return PickAt(shapes.front(), shapes.front().PointOn());
  const auto distance = [&](const Shape& shape) { return shape.Nearest(*near).DistanceTo(*near); };
  const Shape& nearest = *std::ranges::min_element(shapes, {}, distance);
  return PickAt(nearest, nearest.Nearest(*near));
}

QORMathVector OutwardAcross(const Shape& edge, const std::vector<Shape>& faces, const QORMathPoint& point,
                            const QORMathVector& sight) {
  // A straight edge has two ways across, and the faces beside it choose. With the sight (0, 0, 1)
  // and the edge (1, 0, 0) it is (0, 1, 0), turned to (0, -1, 0) when the faces point towards (0,
  // -1, 1). Where they don't decide, the first way stays.
  const QORMathVector across = edge.Is(Shape::Kind::Line) ? sight ^ edge.Direction() : edge.OutwardAt(point);
  return across * OutwardOf(faces, point) < -QORFunctionEpsg() ? -across : across;
}

QORMathVector2D WayOffEdge(const Shape& edge, const std::vector<Shape>& faces, const QORMathPoint& point,
                           const QORMathPlane& plane) {
  const bool isStraight = edge.Is(Shape::Kind::Line);
  // True for a straight edge seen end on, and for a round one that isn't seen along its axis.
  // Neither shows a way across of its own there, so the adjoining faces give it.
  const bool isSeenAsCorner = isStraight == edge.Direction().IsParallel(plane.GetNormal());
  // A leader through a hole would come to the far side of the hole.
  const QORMathVector off = isSeenAsCorner ? OutwardOf(faces, point)
                            : isStraight   ? OutwardAcross(edge, faces, point, plane.GetNormal())
                                           : edge.OutwardAt(point);
  const QORMathVector2D seen = plane.To2D(off);
  // Upwards in the view stands in when the way points straight at the onlooker or the faces cancel
  // out, so the result always has length 1.
  return seen.Norm() > QORFunctionEpsg() ? seen.Normalized() : QORMathVector2D(0, 1);
}

std::optional<QORMathVector2D> WayOffEdge(Feature& ttrs, const QORMathPoint& point, const QORMathPlane& plane) {
  for (const Feature* rge : RGEsOf(ttrs)) {
    const Referent referent = Referent::Of(*rge);
    // The first edge that holds the point decides, with the faces beside its own referent. A point
    // that lies only on faces gives nothing.
    for (const Shape& shape : referent.Shapes())
      if (shape.Dimension() == 1 && shape.Holds(point)) return WayOffEdge(shape, referent.FacesBeside(), point, plane);
  }
  return std::nullopt;
}

std::vector<QORPathElement_var> PathsOf(Feature& ttrs, const QORPathElement* context) {
  std::vector<QORPathElement_var> paths;
  for (Feature* rge : RGEsOf(ttrs)) {
    const Referent referent = Referent::Of(*rge);
    // With an instance, the element's path is built under the path of that instance, otherwise
    // directly under the context. Elements without a path are left out, so the list can be shorter
    // than that of the elements.
    const QORPathElement_var instance = referent.instance ? QORPathOf(referent.instance, context) : nullptr;
    for (Feature* element : referent.elements)
      if (QORPathElement_var path = QORPathOf(element, instance ? instance.Get() : context)) paths.push_back(path);
  }
  return paths;
}

}  // namespace host
