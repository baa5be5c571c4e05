#pragma once

// What kind of thing some surfaces are, alone and together.

#include <vector>

#include "geometry/ReferenceGeometry.h"
#include "ttrs/TTRS.h"

namespace host {

struct Nature {
  QORRGEObject reference;
  QORTTRSCanonicity canonicity = QORCanonicityUnknown;
  QORTTRSRole role = QORRoleSupport;
  QORFeatureOfSizeStatus featureOfSize = QORSizeUndecided;
  // By these two a pattern knows its members to be equal: the first shape, and all radii, widths, angles and pitches,
  // those of a group after those of its members. The width of a tab is below 0.
  Shape shape;
  std::vector<double> sizes;
};

// How an element came about, where its shape doesn't tell.
enum class Origin { Solid, Fillet, Wireframe };

// The pieces of one surface, or one edge or point.
Nature NatureOfSurface(const std::vector<Shape>& pieces, Origin origin);
// One member or more.
Nature NatureOfGroup(const std::vector<Nature>& members);
// Of what was put together to hold alike: cones, for instance, are a pattern only then.
Nature NatureOfCopies(const std::vector<Nature>& members);

}  // namespace host
