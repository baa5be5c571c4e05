#pragma once

// The single dimensions of which the theoretically exact ones of an annotation are made up. Elements and datums are
// TTRS.

#include "constructed/ConstructedGeometry.h"
#include "drafting/DimensionDefinition.h"
#include "drafting/DimensionFigure.h"
#include "geometry/Shape.h"
#include "model/Feature.h"

namespace host {

bool CanCarryDimension(Feature* element);
Shape ShapeFor(Feature& element);
// The own TTRS of that geometry, which is made unless it exists; null when the support allows none.
Feature* Constructed(Feature& set, QORConstructionCode code, Feature& support, Feature* reference = nullptr);
// The same on several elements together; null also when no dimension can hold on it.
Feature* ConstructedOn(const Features& elements, QORConstructionCode code, Feature& annotation);
// What lies in the middle of several surfaces, and is located for them.
inline constexpr QORConstructionCode Middles[] = {QORCylinderLine, QORElementsPlane, QORMedianPlane,
                                                  QORElementsCylinder};
// A dimension holds on one surface. Of a slot, neither side is what the tolerance locates, but the plane between them.
// A hole and its counterbore lie in one place, which is told for both by the wall.
Feature* LocatorOf(Feature& set, Feature* support);
Features LocatorsOf(Feature& set, const Features& supports);

struct ExactDimension {
  QORDrwDimType type;
  QORDimDefinition definition = {};
  bool evenIfImplied = false;
  std::optional<QORMathPoint> valueAt = {};
  std::optional<QORMathVector> along = {};  // only the share of a distance in that direction counts
  bool isAlone = false;                     // the place goes without saying in all other directions
};

// No distance, or a right angle: it needn't be told.
bool IsImplied(const Feature& drawing);
// Whether the annotation lists such a dimension of that element, or between those two.
bool IsListed(const Feature& annotation, const Features& elements, Measure measure);
// Whether several annotations list it.
bool IsShared(const Feature& dimension);
// How many of those that the annotation lists lead from there to something else.
std::ptrdiff_t CountListedTo(const Feature& annotation, Feature* element);
// Of a listed dimension; nothing when it measures something else, or has lost its geometry.
std::optional<DimensionFigure> ListedFigure(const Feature& dimension, Measure measure);
// In which manner the listed dimensions tell places. All further ones go on in that.
enum PlacesManner { PlacesUntold, PlacesByCoordinates, PlacesAboutAxis };
PlacesManner MannerOfPlaces(const Feature& annotation);
// Takes the one that another annotation has already, be it for a place that is level with this one, or makes a size
// exact that has no limits. False, and nothing changes, when the elements have no such dimension.
bool AddDimension(Feature& annotation, const Features& elements, const ExactDimension& wanted);
// From its list only.
void UnlistDimensions(Feature& annotation, const std::function<bool(const Feature&)>& isVoid);
// Those that no annotation lists any more go for good.
void RemoveUnlisted(const Features& dimensions);
// Both.
void DropDimensions(Feature& annotation, const std::function<bool(const Feature&)>& isVoid);
// New ones, the short beside the part and the long outside them. Longer ones from before make way, unless the user has
// placed them.
void PlaceDimensions(std::span<Feature* const> dimensions);

bool AreAtAngle(const Shape& one, const Shape& other);
// They lie neither in line with each other nor square to each other, so an exact angle has to tell how.
bool AreAskew(Feature* datum, Feature* located);
// Unless they are parallel or square to each other, or it is listed already.
void AddAngle(Feature& annotation, Feature* from, Feature* to);
void AddDistance(Feature& annotation, Feature* from, Feature* to, const QORMathVector& direction, bool isAlone);
// The direct distance and the angle between two elements.
void Locate(Feature& annotation, Feature* from, Feature* to);

}  // namespace host
