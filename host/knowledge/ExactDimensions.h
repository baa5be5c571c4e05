#pragma once

// The single dimensions of which the theoretically exact ones of an annotation are made up. Elements and datums are
// TTRS.

#include "constructed/ConstructedGeometry.h"
#include "drafting/DimensionDefinition.h"
#include "geometry/Shape.h"
#include "model/Feature.h"

namespace host {

bool CanCarryDimension(Feature* element);
Shape ShapeFor(Feature& element);
// The own TTRS of that geometry, which is made unless it exists; null when the support allows none.
Feature* Constructed(Feature& set, QORConstructionCode code, Feature& support, Feature* reference = nullptr);
// A dimension holds on one surface. Of a slot, neither side is what the tolerance locates, but the plane between them.
Feature* LocatorOf(Feature& set, Feature* support);

struct ExactDimension {
  QORDrwDimType type;
  QORDimDefinition definition = {};
  bool evenIfImplied = false;  // no distance, and a right angle, go without saying
  std::optional<QORMathPoint> valueAt = {};
};

// Whether the annotation lists a dimension of that element, or between those two.
bool IsListed(const Feature& annotation, const Features& elements);
// False, and nothing changes, when the elements have no such dimension, or when it has a tolerance already.
bool AddDimension(Feature& annotation, const Features& elements, ExactDimension wanted);

// The distance between two elements, or both coordinates of it, and their angle.
void Locate(Feature& annotation, Feature* from, Feature* to, bool cartesian, bool needsAngle = true);
void LocateFromDatums(Feature& annotation, const Features& datums, Feature* located, bool cartesian);
// What lies askew to its datums has no distance from them. The line or point has one in which it meets the first.
void LocateTrace(Feature& annotation, const Features& datums, Feature* located, bool cartesian);

}  // namespace host
