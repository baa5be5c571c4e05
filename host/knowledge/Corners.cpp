/*
 * Constructs, for elements that a tolerance locates, the corners where they meet the faces that
 * bound them, so that dimensions can lead there. BoundsOf finds the bounding faces from the edges
 * of the part, CornerAt constructs one candidate on each bound, and CornerOf keeps the one whose
 * distances need the least rounding. CornersOf does this for all elements or gives nothing, and
 * ListedCorners later finds such corners again from the dimensions of an annotation.
 */
#include "knowledge/Corners.h"

#include "annotation/ToleranceStore.h"
#include "constructed/ConstructedStore.h"
#include "geometry/ElementStore.h"
#include "geometry/ProductStore.h"
#include "knowledge/ExactDimensions.h"
#include "knowledge/PlaceDirections.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// What the face meets in edges of that kind along the direction, or about it.
Features NeighboursOf(Feature* face, const QORMathVector& direction, Shape::Kind kind = Shape::Kind::Line) {
  // A face met in two such edges is listed twice, which is why MouthsOf and EndsBetween check
  // before they add.
  Features neighbours;
  for (const Feature* edge : EdgesOf(*face)) {
    const std::optional<Shape> line = ShapeOf(edge);
    if (!line || !line->Is(kind) || !line->Direction().IsParallel(direction)) continue;
    std::ranges::copy_if(edge->Get(element::Faces), std::back_inserter(neighbours),
                         [&](Feature* each) { return each != &WholeOf(*face) && ShapeOf(each); });
  }
  return neighbours;
}

// The faces into which the hole is drilled, be it with a counterbore or a countersink.
Features MouthsOf(Feature* wall, const QORMathVector& axis) {
  Features mouths;
  for (Feature* round : FacesOf(*MakerOf(wall)))
    for (Feature* each : NeighboursOf(round, axis, Shape::Kind::Circle))
      if (AreCoaxial(*ShapeOf(round), *ShapeOf(wall)) && MakerOf(each) != MakerOf(wall) &&
          !std::ranges::count(mouths, each))
        mouths.push_back(each);
  return mouths;
}

// What closes the slot or pocket at both ends, be it beyond rounded corners.
Features EndsBetween(Feature* wall, Feature* other, const QORMathVector& direction) {
  const auto reachFrom = [&](Feature* face) {
    Features reached = NeighboursOf(face, direction);
    // The loop runs over a copy, since the list grows meanwhile. The second step passes over a
    // rounding to the end behind it, and also leads back to the wall itself, which is filtered out
    // below.
    for (Feature* each : Features(reached))
      std::ranges::copy(NeighboursOf(each, direction), std::back_inserter(reached));
    return reached;
  };
  const Features fromOther = reachFrom(other);
  Features ends;
  for (Feature* each : reachFrom(wall))
    if (each != wall && each != other && std::ranges::count(fromOther, each) && !std::ranges::count(ends, each))
      ends.push_back(each);
  return ends;
}

// What bounds a wall on either side, or the middle plane between two; for a hole, its mouths.
std::vector<Features> BoundsOf(Feature& located, const QORMathVector& axis) {
  // The element needs at least one RGE. For a middle plane the walls are those it was constructed
  // from, the first and last standing for the two sides.
  const Feature* geometry = RGEsOf(located).front()->Get(RGEElement);
  const bool isMiddle = geometry->Is(ConstructedType) && geometry->Get(constructed::Code) == QORMedianPlane;
  const Features walls = RGEsOf(isMiddle ? *geometry->Get(constructed::Source) : located);
  const Referent wall = Referent::Of(*walls.front()), last = Referent::Of(*walls.back());
  if (wall.IsLost() || last.IsLost() || wall.instance != last.instance) return {};
  if (!wall.elements.front()->Is(FaceType)) return {};  // but the axis of a ring of holes

  // Edges and faces are read in the coordinates of the part, so the axis is turned into these, and
  // the faces found are put back into the instance.
  const QORMathVector direction = PlacementOf(wall.instance).Inverse() * axis;
  const auto inPlace = [&](Feature* face) { return &ElementIn(wall.instance, *face); };
  std::vector<Features> bounds;
  if (ShapeFor(located).HasAxis()) {
    for (Feature* each : MouthsOf(wall.elements.front(), direction)) bounds.push_back({inPlace(each)});
  } else if (!isMiddle) {
    for (Feature* each : NeighboursOf(wall.elements.front(), direction)) bounds.push_back({inPlace(each)});
  } else if (const Features ends = EndsBetween(wall.elements.front(), last.elements.front(), direction);
             ends.size() == 2) {
    bounds.push_back({inPlace(ends.front()), inPlace(ends.back())});
  }
  return bounds;
}

Feature* WhereMet(Feature& annotation, Feature* one, Feature* other, QORConstructionCode code) {
  return CanCarryDimension(other) ? ConstructedOn({RGEsOf(*one).front(), RGEsOf(*other).front()}, code, annotation)
                                  : nullptr;
}

// At a rounding, where that begins; between round ends, midway.
Feature* CornerAt(Feature& annotation, Feature* located, const Features& bound) {
  Feature* other = LocatorOf(*annotation.Father(), FindOrMakeTTRS(*annotation.Document(), bound));
  if (ShapeFor(*located).HasAxis()) return WhereMet(annotation, located, other, QORPlaneLinePoint);
  // The last step needs two planes. A bound of another shape, such as a rounding, is therefore
  // replaced by a plane constructed from it and the located one.
  if (CanCarryDimension(other) && !ShapeFor(*other).Is(Shape::Kind::Plane))
    other = WhereMet(annotation, located, other, QORPlaneLinePlane);
  return WhereMet(annotation, located, other, QORPlanePlaneLine);
}

// That with the fewest rounded distances.
Feature* CornerOf(Feature& annotation, const Features& datums, Feature& located, const QORMathVector& axis) {
  Features corners;
  for (const Features& bound : BoundsOf(located, axis))
    if (Feature* corner = CornerAt(annotation, &located, bound)) corners.push_back(corner);
  // The minimum of an empty list is undefined, so this has to come first.
  if (corners.empty()) return nullptr;
  Feature* best = std::ranges::min(corners, {}, [&](Feature* each) {
    return CountRounded(DirectionsFor(annotation, datums, {each}), datums, each);
  });
  // Every candidate was constructed just to be compared, so those that lose are released again.
  // Among equals the first wins.
  for (Feature* each : corners)
    if (each != best) ReleaseSupport(*each);
  return best;
}

}  // namespace

Features CornersOf(Feature& annotation, const Features& datums, const Features& elements, const Directions& axes) {
  Features corners;
  for (Feature* each : elements) {
    const Shape shape = ShapeFor(*each);
    const bool isFlat = shape.Is(Shape::Kind::Plane);
    // A plane needs no corner if there are several axes or its own distance comes out unrounded.
    // One such plane makes the whole result empty.
    const bool isReadable = isFlat && (axes.size() > 1 || CountRounded({shape.Direction()}, datums, each) == 0);
    Feature* corner =
        isReadable ? nullptr : CornerOf(annotation, datums, *each, isFlat ? axes.front() : shape.Direction());
    if (!corner) return {};
    corners.push_back(corner);
  }
  return corners;
}

// Only corners constructed as QORPlanePlaneLine are found, not the points on the axes of holes. A
// corner used by two dimensions appears twice.
Features ListedCorners(const Feature& annotation) {
  const auto isCorner = [](const Feature* element) {
    const Feature* geometry = Feature::Of(element->Father(), ConstructedType);
    return geometry && geometry->Get(constructed::Code) == QORPlanePlaneLine;
  };
  Features corners;
  for (const Feature* dimension : annotation.Items(zeq::BasicDimensions))
    if (Feature* support = IntactTTRS(zeq::MainSupportOf(*dimension)))
      std::ranges::copy_if(support->Items(TTRSComponents), std::back_inserter(corners), isCorner);
  return corners;
}

}  // namespace host
