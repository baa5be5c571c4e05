#pragma once

#include "geometry/ElementStore.h"
#include "geometry/Extent.h"

namespace host {

// A piece of a face that is narrower shows no arrow end.
inline constexpr double Narrowest = 0.1;

// The room that a feature fills with material, or empties. Its wall or its base stands for it.
struct Body {
  // Nothing for an element that stands for no body.
  static std::optional<Body> Of(Feature& element);

  // Whether the point, which lies beside the face, is in the body.
  bool Holds(const QORMathPoint& point, const Shape& face) const;
  // Whether the body has taken the point of the face away, or stands on it. Others of `all` may have emptied the body
  // there.
  bool Hides(const Shape& face, const QORMathPoint& point, const std::vector<Body>& all) const;
  bool IsConvex() const { return rim == 0 && !outline.Is(Shape::Kind::Torus); }
  QORMathPoint Centre() const;
  Extent Along(const QORMathLine& line) const;
  // From where to where the line runs through the box round it or, where it has an axis, the cylinder.
  std::optional<Extent> MetBy(const QORMathLine& line) const;
  // Whether the body may take something away from the face, or hide some of it.
  bool Meets(Feature& face) const;
  // The same body, as it counts for the face. One that was cut out before the face was made leaves room for it, and
  // takes nothing away.
  Body BesideFace(Feature& face) const;

  Feature* element;
  Shape outline;
  QORMathVector rise;  // from a flat base
  bool isCut = false;
  bool isAtEdge = false;        // the faces that meet there end with it
  double rim = 0;               // of what goes round an edge: it lies between its outline and this radius
  bool wasThereBefore = false;  // cut out before the solid was made in which the face is
  Box box = {};                 // with some room round it
};

using Bodies = std::vector<Body>;

// The bodies that may hide some of a flat face, without touching the face, from who looks straight at it.
Bodies StandingBefore(Feature& face, const Bodies& bodies);

// Of all bodies of a part, with a point that lies on none of their faces. What is cut out round the axis of that hole,
// if one is given, counts as filled.
bool HaveMaterialAt(const Bodies& bodies, const QORMathPoint& point, const Shape* hole = nullptr);
// Of a part, on the way on from where the line begins. From just under a face that is seen as its outline: only into
// what stands before that beyond a gap, be it even drilled like a hole there.
bool RunsIntoMaterial(const QORMathLine& line, const Bodies& bodies, const Shape* outlined = nullptr);
// What stands on the face at that point; null where it is free.
const Body* CoverAt(const Shape& face, const Bodies& bodies, const QORMathPoint& point);
// The same, or what is cut out of the face there.
const Body* HidingAt(const Shape& face, const Bodies& bodies, const QORMathPoint& point);

}  // namespace host
