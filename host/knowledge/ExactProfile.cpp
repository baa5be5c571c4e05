#include "knowledge/ExactProfile.h"

#include "annotation/DimensionStore.h"
#include "annotation/ToleranceStore.h"
#include "drafting/DimensionDrawingStore.h"
#include "knowledge/Corners.h"
#include "knowledge/ExactDimensions.h"
#include "knowledge/ExactPlaces.h"
#include "knowledge/OtherSizes.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

void CollectSurfaces(Feature* support, Features& surfaces) {
  const bool isSurface =
      !support->Get(ttrs::Composite) || support->Get(ttrs::Canonicity) == QORCanonicityInterruptedPlane;
  if (isSurface && CanCarryDimension(support)) return surfaces.push_back(support);
  for (Feature* component : support->Get(TTRSComponents)) CollectSurfaces(component, surfaces);
}

// A size that a dimension states already, be it for several surfaces alike, isn't exact.
void AddSize(Feature& annotation, Feature* surface, QORDrwDimType type) {
  const auto isOther = [](const Feature* each) {
    const Feature* drawing = Feature::Of(each->Get(zeq::Drawing), DimensionDrawingType);
    return !each->Is(zeq::BasicDimensionType) && drawing && IsSizeOfRound(*drawing);
  };
  if (std::ranges::none_of(DimensionsHoldingFor(*surface), isOther))
    AddDimension(annotation, {surface}, {.type = type});
}

bool IsFillet(Feature* surface) { return surface->Get(ttrs::Canonicity) == QORCanonicityFillet; }

// A wall that goes on the wall, or a corner that lies in it.
bool IsInLine(const Shape& wall, const Shape& other) {
  return wall.Is(Shape::Kind::Plane) && AreParallel(wall, other) &&
         QORIsNoLength(wall.frame.DistanceTo(other.Origin()));
}

// Those that tell the size of the rounding, or from which the wall can be measured: first what lies in line with it.
Features ThoseSettling(Feature* surface, Features known) {
  const Shape shape = ShapeFor(*surface);
  const auto settles = [&](Feature* other) {
    const Shape each = ShapeFor(*other);
    if (IsFillet(surface)) return IsFillet(other) && QORIsNoLength(each.radius - shape.radius);
    return (each.Is(Shape::Kind::Plane) || each.Is(Shape::Kind::Line)) && shape.Is(Shape::Kind::Plane) &&
           AreParallel(each, shape);
  };
  std::erase_if(known, std::not_fn(settles));
  std::ranges::stable_partition(known, [&](Feature* each) { return IsInLine(shape, ShapeFor(*each)); });
  return known;
}

// The surfaces before it, the corners that have their places, and the walls that meet there.
Features WhatHasItsPlaceBefore(Feature* surface, const Features& surfaces, const Feature& annotation) {
  const Features corners = ListedCorners(annotation);
  const auto holdsCorner = [&](Feature* wall) {
    return std::ranges::any_of(corners, [&](Feature* each) { return IsInLine(ShapeFor(*wall), ShapeFor(*each)); });
  };
  const auto own = std::ranges::find(surfaces, surface);
  Features known(surfaces.begin(), own);
  std::copy_if(std::next(own), surfaces.end(), std::back_inserter(known), holdsCorner);
  std::ranges::copy(corners, std::back_inserter(known));
  return known;
}

}  // namespace

void DimensionProfile(Feature& annotation, const Features& datums) {
  Features surfaces;
  CollectSurfaces(zeq::MainSupportOf(annotation), surfaces);
  for (Feature* surface : surfaces) {
    const Features settling = ThoseSettling(surface, WhatHasItsPlaceBefore(surface, surfaces, annotation));
    if (IsFillet(surface)) {
      if (settling.empty()) AddSize(annotation, surface, QORDrwDimRadius);
    } else if (!settling.empty()) {
      OrientToDatums(annotation, datums, {surface});
      Locate(annotation, settling.front(), surface);
    } else {
      LocateFromDatums(annotation, datums, {surface}, false);
      if (surface->Get(ttrs::Canonicity) == QORCanonicityCylindricalPinHole)
        AddSize(annotation, surface, QORDrwDimDiameter);
    }
  }
}

}  // namespace host
