#pragma once

#include "geometry/ElementStore.h"
#include "geometry/Extent.h"

namespace host {

// The room that a feature fills with material, or empties. Its wall or its base stands for it.
struct Body {
  // Nothing for an element that stands for no body.
  static std::optional<Body> Of(Feature& element);

  bool Holds(const QORMathPoint& point) const;
  Extent Along(const QORMathLine& line) const;
  // Whether it may take something away from the face, or hide it.
  bool Meets(Feature& face) const;

  Feature* element;
  Shape outline;
  QORMathVector rise;  // from a flat base
  bool isCut = false;
};

using Bodies = std::vector<Body>;

// What stands on the face at that point; null where it is free.
const Body* CoverAt(const Shape& face, const Bodies& bodies, const QORMathPoint& point);
// The point of the face or, where these bodies leave no material to see, one beside that.
QORMathPoint SeenNear(const Shape& face, const Bodies& bodies, const QORMathPoint& point);

}  // namespace host
