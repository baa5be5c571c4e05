#pragma once

#include "geometry/Shape.h"
#include "model/Feature.h"

namespace host {

// Written on the cylinder of a thread, in millimetres: only threads of one pitch make a pattern.
inline constexpr Attribute<double> DeclaredPitch{"DeclaredPitch"};

// What an RGE names now.
struct Referent {
  static Referent Of(const Feature& rge);
  // Of an element or a connector.
  static Referent Behind(Feature* geometry);

  bool IsLost() const { return elements.empty(); }
  // In the coordinates of the set. Half of a round wall has the shape of the whole.
  std::vector<Shape> Shapes() const;
  // The faces that meet in the edge or vertex. Where a face stands on another body, that body's face.
  std::vector<Shape> FacesBeside() const;

  Features elements;            // the element, or the pieces into which it was split
  Feature* instance = nullptr;  // null for geometry of the document itself
};

// The name by which the user knows the geometry of the RGE, or knew it until it was deleted.
QORUnicodeString NameOfGeometry(const Feature& rge);
// The shapes of an RGE; while it is lost, as they were seen last.
std::vector<Shape> LastShapesOf(const Feature& rge);
// How much an element is like what an RGE names, or named last.
struct Likeness {
  auto operator<=>(const Likeness&) const = default;

  bool hasSameRole = false;  // such as that of the first side
  bool isSameKind = false;
  bool areCutOut = false;   // both, as a hole, a pocket or a slot
  bool isNamesake = false;  // the same element of another instance, or of a part made alike
  bool facesSameWay = false;
};
Likeness LikenessOf(const Feature& rge, Feature& geometry);
// The axes in which a place on its geometry is told. They go along with a face that moves; one that grows at any of its
// sides leaves them where they are, and so does a round part that turns about its axis. Nothing while the face is lost.
std::optional<QORMathPlane> AxesOf(const Feature& rge);
// A number that changes when elements or connectors are replaced by others, or that on which they are constructed.
int IdentityOf(const Features& geometry);
// The innermost instance in which all of that geometry lies, or what it was constructed on; null when only the product
// itself holds all.
Feature* InstanceHolding(const Features& geometry);
// The geometry itself or, when it was constructed in a product, an element of each instance on which it was
// constructed.
Features ElementsBehind(Feature& geometry);
// Whether two faces of one part are pieces of one surface.
bool ContinueEachOther(Feature& a, Feature& b);
// The RGE in groups, one for each surface, in the order of their first members. None of them may be lost.
std::vector<Features> BySurface(const Features& rges);

}  // namespace host
