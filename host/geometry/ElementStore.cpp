/*
 * Stores shapes as rows of reals, and answers which elements of a part are there, what shape they
 * have and how they belong together. Flags on an element, on its whole and on the faces it lists
 * decide whether it counts, through IsMade and the stricter IsThere, on which ShapeOf and the
 * lists of faces and edges rest. Pieces link to their whole and edges to their faces, so the way
 * back is found by asking what points at an element.
 */
#include "geometry/ElementStore.h"

#include <algorithm>

#include "geometry/GeometryErrors.h"
#include "geometry/ProductStore.h"

namespace host {
namespace {

// An edge or vertex falls with its faces: one swallowed face among those that it lists is enough
// to take it away, even when its own flags are clear.
bool IsThere(const Feature* element) {
  return IsMade(*element) && !element->Get(element::Swallowed) &&
         std::ranges::none_of(element->Items(element::Faces),
                              [](const Feature* face) { return face->Get(element::Swallowed); });
}

// Bits that are stored as one number, so they must keep their values: a shape that is hollow and
// faces its axis is stored as 1 + 4 = 5.
enum StoredSides { IsHollow = 1, IsIdeal = 2, FacesAxis = 4 };

Features ThoseThere(Features elements, const LateType& type) {
  std::erase_if(elements, [&](const Feature* each) { return !each->Is(type) || !IsThere(each); });
  return elements;
}

void CollectFaces(const Feature& holder, Features& faces) {
  std::ranges::copy_if(holder.Items(maker::Elements), std::back_inserter(faces),
                       [](const Feature* each) { return each->Is(FaceType) && IsMade(*each); });
  for (const Feature* member : holder.Items(part::Members)) CollectFaces(*member, faces);
}

}  // namespace

bool IsMade(const Feature& element) {
  const Feature* whole = element.Get(element::Whole);
  // A split face no longer counts as made, as its pieces stand for it. Of the whole only Dropped
  // is asked: its pieces go when it is dropped, but its Split must not rule them out.
  return !element.Get(element::Dropped) && !element.Get(element::Gone) && !element.Get(element::Split) &&
         !(whole && whole->Get(element::Dropped));
}

const LateType ShapedType{{.name = "QORShapedFeature", .keys = {&element::Geometry}}};
const LateType ElementType{
    {.name = "QORGeometricElement",
     .base = &ShapedType,
     .keys = {&element::Maker, &element::Faces, &element::Original, &element::Whole, &element::MadeAs, &element::Rise,
              &element::Corner, &element::Dropped, &element::Gone, &element::Swallowed, &element::Covered,
              &element::Split, &element::Faulty}}};
const LateType FaceType{{.name = "QORFaceElement", .base = &ElementType}};
const LateType EdgeType{{.name = "QOREdgeElement", .base = &ElementType}};
const LateType VertexType{{.name = "QORVertexElement", .base = &ElementType}};
const LateType WireType{{.name = "QORWireElement", .base = &ElementType}};
const LateType MakerType{{.name = "QORMechanicalFeature", .keys = {&maker::Elements, &maker::Halves}}};
const LateType WireframeType{{.name = "QORWireframeFeature", .base = &MakerType}};

Value Stored<Shape>::Pack(const Shape& shape) {
  const double sides =
      (shape.hollow ? IsHollow : 0) | (shape.isIdeal ? IsIdeal : 0) | (shape.facesAxis ? FacesAxis : 0);
  Value packed = Stored<ShapeHead>::Pack({static_cast<double>(shape.kind), sides, shape.frame, shape.radius,
                                          shape.secondRadius, shape.length, shape.sweep});
  Reals& reals = std::get<Reals>(packed);
  for (const QORMathPoint& corner : shape.corners) reals.insert(reals.end(), {corner.x, corner.y, corner.z});
  return packed;
}

Shape Stored<Shape>::Unpack(const Value& value) {
  const auto [kind, sides, frame, radius, secondRadius, length, sweep] = Stored<ShapeHead>::Unpack(value);
  const auto has = [bits = static_cast<int>(sides)](int side) { return (bits & side) != 0; };
  Shape shape{static_cast<Shape::Kind>(kind),
              frame,
              radius,
              secondRadius,
              length,
              sweep,
              has(IsHollow),
              has(IsIdeal),
              has(FacesAxis)};
  const Reals& reals = std::get<Reals>(value);
  // Pack writes no count of corners. It follows from what is left behind the head: 12 more reals,
  // at three a corner, make four.
  shape.corners.reserve((reals.size() - count.fixed) / count.perItem);
  for (std::size_t at = count.fixed; at < reals.size(); at += count.perItem)
    shape.corners.emplace_back(reals[at], reals[at + 1], reals[at + 2]);
  return shape;
}

std::optional<Shape> ShapeOf(const Feature* element) {
  if (!element || element->IsNull()) return std::nullopt;
  if (element->Is(WireframeType)) return ShapeOf(ElementFor(const_cast<Feature*>(element)));
  if (element->Is(ConnectorType)) {
    const Feature* instance = element->Get(connector::Instance);
    const std::optional<Shape> shape = ShapeOf(element->Get(connector::Element));
    // The linked element's shape is in the coordinates of its part, so without an instance to
    // place it a connector has no shape.
    return shape && instance ? std::optional(PlacementOf(instance) * *shape) : std::nullopt;
  }
  const bool holdsOne = element->Is(ShapedType) || element->Find(element::Geometry);
  return holdsOne && IsThere(element) ? std::optional(element->Get(element::Geometry)) : std::nullopt;
}

Feature* ElementFor(Feature* feature) {
  if (!feature || !feature->Is(WireframeType)) return feature;
  return feature->Items(maker::Elements).empty() ? nullptr : feature->Items(maker::Elements).front();
}

Feature* MakerOf(Feature* elementOrFeature) {
  if (!elementOrFeature || elementOrFeature->Is(MakerType)) return elementOrFeature;
  return elementOrFeature->Get(element::Maker);
}

Features MadeBy(const Feature& maker) {
  Features elements = maker.Get(maker::Elements);
  std::erase_if(elements, [](const Feature* each) { return each->Get(element::Gone); });
  return elements;
}

Features FacesOf(const Feature& feature) { return ThoseThere(feature.Get(maker::Elements), FaceType); }

Features FacesMadeIn(const Feature& part) {
  Features faces;
  CollectFaces(part, faces);
  return faces;
}

Features AllFacesOf(const Feature& part) { return ThoseThere(FacesMadeIn(part), FaceType); }

Features PiecesOf(const Feature& face) { return ThoseThere(face.PointedAtBy(element::Whole), FaceType); }

Features AsItIsNow(Feature* element) {
  if (!element) return {};
  // A split face fails IsMade and so has no shape, which leads to its pieces. When none of those
  // is there either, the list is empty.
  return ShapeOf(element) ? Features{element} : PiecesOf(*element);
}

Feature& WholeOf(Feature& element) { return element.Get(element::Whole) ? *element.Get(element::Whole) : element; }

Feature* RoundWallWith(const Feature& element) {
  const Feature* face = element.Is(ConnectorType) ? element.Get(connector::Element) : &element;
  Feature* whole = face ? face->Get(element::Whole) : nullptr;
  if (!whole) return nullptr;
  // Read straight from the attribute: the whole has been split, so ShapeOf would give nothing for
  // it.
  const Shape shape = whole->Get(element::Geometry);
  return shape.HasAxis() && shape.IsClosed() ? whole : nullptr;
}

bool IsRounding(const Feature& element, const Shape& shape) {
  return shape.HasAxis() && !shape.Is(Shape::Kind::Line) && !shape.IsClosed() && !RoundWallWith(element);
}

bool IsCovered(Feature& element) {
  const Feature* wall = RoundWallWith(element);
  // One free half keeps the wall uncovered, whichever half is asked about. Pieces that are not
  // there have no say, and if none is left the wall counts as covered.
  return std::ranges::all_of(wall ? PiecesOf(*wall) : Features{&element},
                             [](const Feature* each) { return each->Get(element::Covered); });
}

Shape AllRound(const Feature& element, Shape shape) {
  if (RoundWallWith(element)) shape.sweep = 2 * QORPI;
  return shape;
}

Feature& OriginalOf(Feature& element) {
  return element.Get(element::Original) ? OriginalOf(*element.Get(element::Original)) : element;
}

Features EdgesOf(const Feature& face) {
  const Feature* whole = face.Get(element::Whole);
  // For a piece, the edges are those that link to the whole, so each piece of a split face gets
  // the same ones. Two pieces of one face therefore share an edge as soon as the whole has one.
  return ThoseThere((whole ? *whole : face).PointedAtBy(element::Faces), EdgeType);
}

bool ShareAnEdge(const Feature& face, const Feature& other) {
  const Features edges = EdgesOf(face), others = EdgesOf(other);
  return std::ranges::find_first_of(edges, others) != edges.end();
}

Features FacesOnSurfaceOf(Feature& face) {
  const std::optional<Shape> shape = ShapeOf(&face);
  const Feature* part = face.Ancestor(PartType);
  Features faces = part && shape ? AllFacesOf(*part) : Features();
  std::erase_if(faces, [&](Feature* each) {
    // The face itself is taken out here, to be put back in front. The others have a shape to
    // compare because AllFacesOf leaves only faces that are there, and the list is empty unless
    // the face has a shape too.
    return each == &face || IsCovered(*each) || !LieOnOneSurface(*shape, *ShapeOf(each));
  });
  faces.insert(faces.begin(), &face);
  return faces;
}

void RaiseIfFaulty(const Feature& element) {
  if (element.Get(element::Faulty)) RefuseGeometry(element, "Faulty");
}

}  // namespace host
