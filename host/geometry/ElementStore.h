#pragma once

// Faces, edges, vertices and the geometry of wireframe features. Each is a small feature below the one that made it, so
// that links can lead to it. The update of the maker keeps the shapes of its elements current, and what links to an
// element follows.

#include "geometry/Shape.h"
#include "model/Feature.h"

namespace host {

// All that a shape holds but for its corners, which follow it in the store.
struct ShapeHead {
  double kind, sides;  // a bit each for hollow and ideal
  QORMathPlane frame;
  double radius, secondRadius, length, sweep;
};

template <>
struct Stored<Shape> {
  static constexpr Key::Sort sort = Key::Sort::Reals;
  static constexpr RealCount count{.fixed = sizeof(ShapeHead) / sizeof(double), .perItem = 3};
  static Value Pack(const Shape& shape);
  static Shape Unpack(const Value& value);
};

// "QORShapedFeature": holds a shape, and answers QORPlane, QORCylinder, QORLine, QORPoint ... as that shape says.
extern const LateType ShapedType;
extern const LateType ElementType;  // a kind of it; the base of the following
extern const LateType FaceType;
extern const LateType EdgeType;
extern const LateType VertexType;
extern const LateType WireType;  // the geometry of a plane, line or point feature

// "QORMechanicalFeature": pads, holes, planes, sketches ...
extern const LateType MakerType;
// A kind of it: planes, lines and points.
extern const LateType WireframeType;

// What made a face that is no plain one.
enum class Modelling { Plain, Fillet, Chamfer, Sweep };

namespace element {
inline constexpr Attribute<Shape> Geometry{"Geometry"};
inline constexpr LinkKey Maker{"Maker"};
inline constexpr ListKey Faces{"Faces"};        // that meet in an edge or vertex
inline constexpr LinkKey Original{"Original"};  // of an element of a pattern
inline constexpr LinkKey Whole{"Whole"};        // of a piece of a split face
inline constexpr Attribute<Modelling> MadeAs{"MadeAs"};
// Of the flat base of a body: how far the body reaches off the base, along the outward side. Negative for material.
inline constexpr Attribute<double> Rise{"Rise"};
// Of a chamfer or fillet: the prism or ring that it has taken off an edge, which is hollow, or has filled in there. A
// prism begins on this flat shape, and is as long as the shape's `length` says.
inline constexpr Attribute<Shape> Corner{"Corner"};
inline constexpr Attribute<bool> Dropped{"Dropped"};
inline constexpr Attribute<int> BuiltOn{"BuiltOn"};  // of constructed geometry: `IdentityOf` what it stands on
// The feature that made the element makes it no longer. When it does again, links hold on the element as before.
inline constexpr Attribute<bool> Gone{"Gone"};
// Other features of the part have left nothing of the face.
inline constexpr Attribute<bool> Swallowed{"Swallowed"};
// Other solids cover all of the face, but still show where it lies: it is there to be measured, and no surface any
// more.
inline constexpr Attribute<bool> Covered{"Covered"};
inline constexpr Attribute<bool> Split{"Split"};
inline constexpr Attribute<bool> Faulty{"Faulty"};
}  // namespace element

namespace maker {
inline constexpr ChildrenKey Elements{"Elements"};
inline constexpr Attribute<bool> Halves{"Halves"};  // each round wall comes as two faces
}  // namespace maker

// The shape of the element in the coordinates of its part; for a connector in those of its root product. A plane, line
// or point feature has the shape of its geometry. Nothing for anything else, and for a face that was dropped, split,
// cut away or is gone: a link to such a face stays, so that it holds again when the face is back.
std::optional<Shape> ShapeOf(const Feature* element);
// Whether its feature makes the element, though other features may have left nothing of it.
bool IsMade(const Feature& element);
// The element that stands for a plane, line or point feature; anything else stands for itself.
Feature* ElementFor(Feature* feature);
// The feature that made the element; a feature is its own maker. Null for anything else.
Feature* MakerOf(Feature* elementOrFeature);
// The elements that the feature makes now, in order, faces that are dropped or split included.
Features MadeBy(const Feature& maker);
// What is there of the feature's faces, in order.
Features FacesOf(const Feature& feature);
// What is there of all faces of the part.
Features AllFacesOf(const Feature& part);
// All faces that the features of the part make, also those of which other features have left nothing.
Features FacesMadeIn(const Feature& part);
// What has taken the place of a split face.
Features PiecesOf(const Feature& face);
// The element itself or, after a split, its pieces; nothing for null and for a lost element.
Features AsItIsNow(Feature* element);
// The face of which the element is a piece; any other element is whole.
Feature& WholeOf(Feature& element);
// The wall that goes all the way round, of which the element is only one half: who picks the half means the bore or
// shaft. Null for anything else.
Feature* RoundWallWith(const Feature& element);
// Whether the element, which has that shape, is only a part of something round, as the end of a slot is. Half of a wall
// that comes in two is not.
bool IsRounding(const Feature& element, const Shape& shape);
// Whether other solids have left nothing of the face that could be touched, nor of the other half of a wall.
bool IsCovered(Feature& element);
// The shape of the wall that goes all the way round with the element; without one, the element's own shape.
Shape AllRound(const Feature& element, Shape shape);
// The face that a pattern has copied, however often; anything else is its own.
Feature& OriginalOf(Feature& element);
Features EdgesOf(const Feature& face);
bool ShareAnEdge(const Feature& face, const Feature& other);
// The face, and those of its part that continue the same surface.
Features FacesOnSurfaceOf(Feature& face);
// Raises QORError for a face that a test has marked as faulty.
void RaiseIfFaulty(const Feature& element);

}  // namespace host
