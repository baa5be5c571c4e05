/*
 * Maintains one simple shape round the material of a part and answers questions about the part
 * through it. NoteSolid enters a solid in the list of the outline, and MeasureShape measures the
 * faces of all listed solids when the outline updates. Queries go from an element to its part and
 * instance through PartShowing. An empty list of solids means that there is no outline to give.
 */
#include "geometry/PartOutline.h"

#include <algorithm>

#include "geometry/Extent.h"
#include "geometry/ProductStore.h"
#include "geometry/SolidStore.h"

namespace host {
namespace {

constexpr ListKey Solids{"Solids"};
constexpr Attribute<Shape> Around{"Shape"};

// A sphere only needs its centre on the axis, while other shapes must also point along it. A shape
// with corners is never round.
bool IsRoundAbout(const Shape& shape, const QORMathLine& axis) {
  const bool isOnAxis = QORIsNoLength(axis.Project(shape.Centre()).DistanceTo(shape.Centre()));
  return shape.corners.empty() && isOnAxis &&
         (shape.Is(Shape::Kind::Sphere) || shape.Direction().IsParallel(axis.GetDirection()));
}

// A cylinder round a part that is round stays the same when the part turns; a box would change.
Shape ShapeRound(const std::vector<Shape>& faces) {
  const auto reach = [&](const QORMathLine& line) { return ExtentAlong(faces, line); };
  // The first face gives the frame for all, so a box lies along that face and not along the axes
  // of the part.
  const QORMathPlane& frame = faces.front().frame;
  const QORMathLine axis(frame.GetOrigin(), frame.GetNormal());
  const Extent depth = reach(axis), x = reach({frame.GetOrigin(), frame.GetFirstDirection()}),
               y = reach({frame.GetOrigin(), frame.GetSecondDirection()});
  // All faces are centred on the axis, so the reach to one side is the radius. Depths from -5 to
  // 20 give a cylinder that begins at -5 and is 25 high.
  if (std::ranges::all_of(faces, [&](const Shape& face) { return IsRoundAbout(face, axis); }))
    return Shape::Cylinder(frame.AtDepth(depth.from), x.to, depth.to - depth.from);
  Points corners;
  for (const double atX : {x.from, x.to})
    for (const double atY : {y.from, y.to})
      for (const double at : {depth.from, depth.to})
        corners.push_back(frame.AtDepth(at).To3D(QORMathPoint2D(atX, atY)));
  // Two ends in each of three directions make eight corners. They don't lie in one plane; the
  // polygon only carries them.
  return Shape::Polygon({}, corners);
}

void MeasureShape(Feature& outline) {
  std::vector<Shape> faces;
  for (const Feature* solid : outline.Items(Solids)) std::ranges::copy(FaceShapesOf(*solid), std::back_inserter(faces));
  // Without faces the former value stays, which is why readers ask for the solids before they use
  // it.
  if (!faces.empty()) outline.Set(Around, ShapeRound(faces));
}

// The part to which the element belongs, and the instance that shows it.
PartInPlace PartShowing(const Feature& element) {
  const Feature* whole = element.Is(ConnectorType) ? element.Get(connector::Element) : &element;
  return {whole ? whole->Ancestor(PartType) : nullptr, element.Get(connector::Instance)};
}

}  // namespace

const LateType PartOutlineType{
    {.name = "QORPartOutline", .keys = {&Solids, &Around}, .update = &MeasureShape, .incidental = true}};

void NoteSolid(Feature& solid) {
  // The solid must already stand below its part when this is called, or no part is found and it
  // isn't noted.
  const Feature* part = AddsMaterial(solid) ? solid.Ancestor(PartType) : nullptr;
  if (!part) return;
  Feature& outline = *part->Items(part::Outline).front();
  // A solid may be reported again; it is entered once, so its faces aren't measured twice.
  if (std::ranges::count(outline.Items(Solids), &solid) == 0) outline.Append(Solids, &solid);
}

std::optional<Shape> OutlineOf(const PartInPlace& place) {
  const auto [part, instance] = place;
  const Feature* outline = part ? part->Items(part::Outline).front() : nullptr;
  if (!outline || outline->Items(Solids).empty()) return std::nullopt;
  return PlacementOf(instance) * outline->Get(Around);
}

Feature* OutlineAround(Feature& element) {
  const Feature* part = PartShowing(element).first;
  Feature* outline = part ? part->Items(part::Outline).front() : nullptr;
  return outline && !outline->Items(Solids).empty() ? outline : nullptr;
}

std::optional<Shape> ShapeAround(const Feature& element) { return OutlineOf(PartShowing(element)); }

std::vector<std::vector<Shape>> SolidsAround(const Feature& element) {
  const auto [part, instance] = PartShowing(element);
  std::vector<std::vector<Shape>> solids;
  if (!part) return solids;
  const QORMathTransformation placement = PlacementOf(instance);
  for (const Feature* solid : part->Items(part::Outline).front()->Items(Solids)) {
    std::vector<Shape>& faces = solids.emplace_back(FaceShapesOf(*solid));
    // The shapes are copies in the list, so placing them leaves the solid as it is.
    for (Shape& face : faces) face = placement * face;
  }
  return solids;
}

bool SpinsUnseen(Feature& element) {
  const std::optional<Shape> own = ShapeOf(&element), part = ShapeAround(element);
  if (!own || !own->IsRoundAbout()) return false;
  // Without an outline there is nothing that could be seen turning. Otherwise the part must be
  // round about the very axis of the element: a disc turned about a bore beside its centre would
  // be seen to move.
  return !part || (part->Is(Shape::Kind::Cylinder) && IsRoundAbout(*own, part->Axis()));
}

}  // namespace host
