/*
 * Compares the exact dimensions listed for an annotation with the geometry as it is now, and tells
 * which of them still lead to the place of its feature. Supports are split into elements, and
 * these are traced back through constructed geometry to their origins, so that an axis and its
 * bore count as one. What rests on the datums is then set aside, and what remains is held against
 * the feature, by common origins or by the position of its shapes. Nothing is changed here, so the
 * checks need no order among themselves. Datums passed in must have geometry, as their origins and
 * shapes are read without a check.
 */
#include "knowledge/OutdatedPlaces.h"

#include "annotation/Datums.h"
#include "constructed/ConstructedStore.h"
#include "constructed/OneFeature.h"
#include "drafting/Crowding.h"
#include "drafting/DimensionDrawingStore.h"
#include "knowledge/ExactDimensions.h"
#include "knowledge/PlaceDirections.h"
#include "ttrs/DerivedTTRS.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

bool IsPlane(const MeasuredElement& element) { return element.shape.Is(Shape::Kind::Plane); }

// Takes the last end of the drawing for the located one, so this depends on the order of the ends.
// One choice of directions that contains the measured one is enough.
bool RunsAlongDatums(const Feature& dimension, const DimensionFigure& figure, const Features& datums) {
  Feature& located = *EndsOf(*dimension.Get(zeq::Drawing)).back()->Get(dimend::Element);
  return std::ranges::any_of(ChoicesToLocate(located, datums),
                             [&](const Directions& each) { return IsAmong(each, figure.inPlane); });
}

// The support must not be null; callers make sure of that first.
Features ElementsOf(const Feature& dimension) {
  Feature* support = zeq::MainSupportOf(dimension);
  return support->Get(ttrs::Composite) ? support->Get(TTRSComponents) : Features{support};
}

// On which the element is constructed; null for one of the part.
Feature* SourceOf(Feature& element) {
  const Feature* geometry = RGEsOf(element).front()->Get(RGEElement);
  return geometry->Is(ConstructedType) ? geometry->Get(constructed::Source) : nullptr;
}

// What a feature is constructed on, of a thread its hole and of an axis its bore; anything else is its own origin.
Features OriginsOf(Feature* element) {
  // Goes down through sources and components alike until nothing constructed is left. A plane
  // constructed on an axis and a hole so gives the bore of that axis and the hole. An origin
  // reached in two ways is listed twice.
  if (!element->Get(ttrs::Composite)) {
    Feature* source = SourceOf(*element);
    return source ? OriginsOf(source) : Features{element};
  }
  Features origins;
  for (Feature* component : element->Get(TTRSComponents))
    std::ranges::copy(OriginsOf(component), std::back_inserter(origins));
  return origins;
}

// A hole and its counterbore do.
bool LieInOnePlace(Feature* a, Feature* b) {
  // A lost wall matches nothing, or two features that both lack one could pass for one hole.
  const Referent wall = WallOfHoleWith(*a), other = WallOfHoleWith(*b);
  return ShareSurface(a, b) || (!wall.IsLost() && wall.elements == other.elements && wall.instance == other.instance);
}

bool IsOriginOf(Feature* feature, Feature* surface) {
  return std::ranges::any_of(OriginsOf(feature), std::bind_front(LieInOnePlace, surface));
}

// Both sides are reduced to origins, so it doesn't matter which of the two is the constructed one.
// One origin in common is enough, whereas RestsOnAll wants every origin covered.
bool RestsOn(Feature* element, Feature* feature) {
  return std::ranges::any_of(OriginsOf(element), std::bind_front(IsOriginOf, feature));
}

// Those of its surfaces, and those in the middle between several.
std::vector<Shape> PlacesOf(Feature* feature) {
  if (!feature->Get(ttrs::Composite)) return {ShapeFor(*feature)};
  std::vector<Shape> places;
  // A construction that these members don't allow gives nothing and is passed over.
  for (const QORConstructionCode code : Middles)
    if (const Built middle = Construction(code, MembersOf(feature))) places.push_back(*middle);
  for (Feature* component : feature->Items(TTRSComponents))
    std::ranges::copy(PlacesOf(component), std::back_inserter(places));
  return places;
}

// Compares the origins along the direction alone: (0, 0, 5) and (30, 0, 5) are level along z, but
// 30 apart along x. Both shapes must have a place in that direction, since otherwise their origins
// say nothing about it.
bool AreLevel(const Shape& one, const Shape& other, const QORMathVector& direction) {
  return HasPlaceAlong(one, direction) && HasPlaceAlong(other, direction) &&
         QORIsNoLength((one.Origin() - other.Origin()) * direction);
}

// On the circle of holes, or the plane through its axis, that the element is.
bool LiesOn(const Shape& element, const Shape& place) {
  if (element.Is(Shape::Kind::Plane)) return QORIsNoLength(element.frame.DistanceTo(place.Origin()));
  // For a circle of radius 25, the axis of a hole must run parallel to that of the circle and 25
  // away from it.
  return element.HasAxis() && AreParallel(element, place) &&
         QORIsNoLength(element.Axis().DistanceTo(place.Origin()) - element.radius);
}

// Without a side of the part to which an angle leads: that only tells how the datums are turned.
Features ElementsBeyond(const Features& datums, const Feature& dimension) {
  // May be empty when the dimension runs between datums. CanTellPlace accepts that, while the
  // other callers find nothing to object to.
  const bool isAngle = ListedFigure(dimension, Measure::Angle).has_value();
  Features elements = ElementsOf(dimension);
  std::erase_if(elements, [&](Feature* each) {
    // A plane with a source is kept even for an angle, because it leads to what it was constructed
    // on.
    const bool isSide = each->Get(ttrs::Canonicity) == QORCanonicityPlane && !SourceOf(*each);
    return (isAngle && isSide) || RestsOnAll(each, datums);
  });
  return elements;
}

}  // namespace

Features SurfacesOfDatums(const Feature& annotation) {
  // A reference frame can be asked about itself. An annotation without a frame has no datums, and
  // the result is empty.
  const Feature* frame = annotation.Is(zeq::ReferenceFrameType) ? &annotation : annotation.Get(zeq::ReferenceFrame);
  Features surfaces;
  if (!frame) return surfaces;
  for (const Feature* label : zeq::BoxLabelsOf(*frame))
    if (const Feature* datum = label->Get(zeq::NamedDatum)) surfaces.push_back(zeq::SurfaceOfDatum(*datum));
  return surfaces;
}

// Different features may cover different origins: a plane through the axes of A and B rests on {A,
// B}, but not on {A}.
bool RestsOnAll(Feature* element, const Features& features) {
  return std::ranges::all_of(OriginsOf(element), [&](Feature* origin) {
    return std::ranges::any_of(features, [&](Feature* each) { return IsOriginOf(each, origin); });
  });
}

std::optional<DimensionFigure> DirectDistanceOf(const Feature& dimension) {
  const auto figure = ListedFigure(dimension, Measure::Distance);
  const Feature* drawing = dimension.Get(zeq::Drawing);
  // The figure is tested first, as the drawing and its ends are then dereferenced without a test.
  // A dimension with a direction of its own is left to IsMeasuredAskew.
  if (!figure || !zeq::MainSupportOf(dimension) || MannerOf(*drawing).direction) return std::nullopt;
  const MeasuredElements ends = *MeasuredElementsOf(EndsOf(*drawing));
  const bool isDirect = std::ranges::none_of(ends, IsPlane) && !AreAtAngle(ends.front().shape, ends.back().shape);
  return isDirect ? figure : std::nullopt;
}

bool IsMeasuredAskew(const Feature& dimension, const Features& datums) {
  const auto figure = ListedFigure(dimension, Measure::Distance);
  const Feature* drawing = dimension.Get(zeq::Drawing);
  if (!figure || !MannerOf(*drawing).direction || IsPutByHand(*drawing)) return false;
  return !RunsAlongDatums(dimension, *figure, datums);
}

bool EndsBesideFeatures(const Feature& annotation, const Feature& dimension) {
  const auto angle = ListedFigure(dimension, Measure::Angle);
  Feature* feature = IntactTTRS(zeq::MainSupportOf(annotation));
  if (!angle || !angle->isBetweenSpokes || !feature) return false;
  const QORMathVector from = angle->from - *angle->vertex, to = angle->to - *angle->vertex;
  // The normal of the plane in which the angle opens, through its vertex.
  const QORMathLine axis(*angle->vertex, from ^ to);
  Features features = OriginsOf(zeq::MainSupportOf(dimension));
  std::ranges::copy(AlikeMembersOf(feature), std::back_inserter(features));
  const auto leadsToOne = [&](const QORMathVector& way) {
    return std::ranges::any_of(features, [&](Feature* each) {
      const QORMathPoint place = ShapeFor(*each).Centre();
      const QORMathVector outward = place - axis.Project(place);
      // A feature on the axis lies in no direction from it and can't be what an arm leads to.
      // Parallel alone isn't enough: the feature must lie on the same side as the arm.
      return !QORIsNoLength(outward.Norm()) && outward.IsParallel(way) && outward * way > 0;
    });
  };
  // The angle may also be drawn in the opposite sector, so both arms may be reversed, but not just
  // one. With holes only at 0° and 60°, arms at 0° and 60° or at 180° and 240° are accepted; arms
  // at 0° and 240° are not, as they show 120°.
  return !(leadsToOne(from) && leadsToOne(to)) && !(leadsToOne(-from) && leadsToOne(-to));
}

bool SlantsAlone(const Feature& annotation, const Feature& dimension, const Features& datums) {
  const auto figure = DirectDistanceOf(dimension);
  const auto isAngle = [](const Feature* each) { return ListedFigure(*each, Measure::Angle).has_value(); };
  // A listed angle could give the direction of the slant, and where the datums leave the part free
  // to turn, there is no direction to miss.
  if (!figure || !KeepFromTurning(datums) || std::ranges::any_of(annotation.Items(zeq::BasicDimensions), isAngle))
    return false;
  // A count of one means that no second listed dimension leads to the element.
  const auto isToldByThisAlone = [&](Feature* element) {
    return CountListedTo(annotation, element) == 1 && !RestsOnAll(element, datums);
  };
  return std::ranges::any_of(ElementsOf(dimension), isToldByThisAlone) && !RunsAlongDatums(dimension, *figure, datums);
}

bool IsInLineWith(Feature* element, Feature* feature, const Feature& dimension) {
  const auto distance = ListedFigure(dimension, Measure::Distance);
  const auto isInLine = [&, shape = ShapeFor(*element)](const Shape& place) {
    // A distance needs the two level only in the direction in which it is measured; any other
    // dimension needs the place to lie on the element itself.
    return distance ? AreLevel(shape, place, distance->inPlane) : LiesOn(shape, place);
  };
  // No angle leads to the middle of several.
  const Features parts = ListedFigure(dimension, Measure::Angle) ? AlikeMembersOf(feature) : Features{feature};
  return std::ranges::any_of(parts, [&](Feature* part) { return std::ranges::any_of(PlacesOf(part), isInLine); });
}

bool LiesBeside(Feature* feature, const Features& datums, const QORMathVector& direction) {
  std::vector<Shape> known;
  for (Feature* datum : datums) std::ranges::copy(PlacesOf(datum), std::back_inserter(known));
  // Datums that tell nothing in this direction must go first. If none is left, there is nothing to
  // lie beside, and the answer is false.
  std::erase_if(known, [&](const Shape& each) { return !HasPlaceAlong(each, direction); });
  return !known.empty() && std::ranges::none_of(PlacesOf(feature), [&](const Shape& place) {
    return std::ranges::any_of(known, [&](const Shape& each) { return AreLevel(place, each, direction); });
  });
}

bool CanTellPlace(const Feature& annotation, const Feature& dimension) {
  Feature* feature = IntactTTRS(zeq::MainSupportOf(annotation));
  if (!feature || !IntactTTRS(zeq::MainSupportOf(dimension))) return false;
  Features datums = SurfacesOfDatums(annotation);
  // Lost datums must go before ElementsBeyond looks for the origins of each.
  std::erase_if(datums, std::not_fn(CanCarryDimension));
  return std::ranges::all_of(ElementsBeyond(datums, dimension),
                             [&](Feature* each) { return IsInLineWith(each, feature, dimension); });
}

bool LeadsElsewhere(const Feature& annotation, const Feature& dimension, const Features& datums) {
  Feature* feature = zeq::MainSupportOf(annotation);
  if (!IntactTTRS(feature) || !IntactTTRS(zeq::MainSupportOf(dimension))) return false;
  const auto isThere = [&](Feature* element) { return RestsOn(element, feature); };
  // Looks at all elements, even those that ElementsBeyond would drop, so a dimension that touches
  // the feature directly never leads elsewhere.
  if (std::ranges::any_of(ElementsOf(dimension), isThere)) return false;
  Features reached = ElementsBeyond(datums, dimension);
  // Follows the listed dimensions from element to element. If this one leads to P, others from P
  // to Q and from Q to the feature, then P brings in Q, Q brings in the feature, and the answer is
  // false. The list grows during the loop, hence the index instead of iterators; each element
  // enters once, so the loop ends.
  for (std::size_t each = 0; each < reached.size(); ++each) {
    if (isThere(reached[each])) return false;
    for (const Feature* other : annotation.Items(zeq::BasicDimensions)) {
      // Without the datums, or else all dimensions that start from a common datum would seem to
      // lead on to each other.
      const Features next = IntactTTRS(zeq::MainSupportOf(*other)) ? ElementsBeyond(datums, *other) : Features();
      if (!std::ranges::count(next, reached[each])) continue;
      std::ranges::copy_if(next, std::back_inserter(reached),
                           [&](Feature* element) { return !std::ranges::count(reached, element); });
    }
  }
  return !reached.empty();
}

bool EndsChain(const Feature& annotation, Feature* element) {
  // A tolerance with exact dimensions of its own locates the element, so the chain may well stop
  // there.
  const auto givesPlace = [](const Feature* each) {
    return each->Is(zeq::ToleranceType) && !each->Items(zeq::BasicDimensions).empty();
  };
  return CountListedTo(annotation, element) == 1 &&
         std::ranges::none_of(element->PointedAtBy(zeq::Supports), givesPlace);
}

bool BeginsBesideDatums(const Feature& annotation, const Feature& dimension, const Features& datums) {
  Feature* feature = zeq::MainSupportOf(annotation);
  const Feature* drawing = dimension.Get(zeq::Drawing);
  // Without datums, every dimension would begin beside them, so none is reported.
  if (datums.empty() || !IntactTTRS(feature) || !IntactTTRS(zeq::MainSupportOf(dimension)) || !drawing ||
      IsPutByHand(*drawing))
    return false;
  return std::ranges::any_of(ElementsBeyond(datums, dimension), [&](Feature* element) {
    return !RestsOn(element, feature) && EndsChain(annotation, element);
  });
}

bool RunsPastTolerance(const Feature& annotation, const Feature& dimension, const Features& datums) {
  const auto figure = ListedFigure(dimension, Measure::Distance);
  if (!figure || !IntactTTRS(zeq::MainSupportOf(dimension))) return false;
  const auto isHeld = [&](Feature* each) { return HoldsPlaceAlong(annotation, *each, figure->inPlane); };
  if (std::ranges::all_of(ElementsOf(dimension), isHeld)) return false;
  const Features located = ElementsBeyond(datums, dimension);
  // One held element beyond the datums is enough to justify the dimension. For a slot whose frame
  // holds only the place across, a distance along its length finds none.
  return !located.empty() && std::ranges::none_of(located, isHeld);
}

}  // namespace host
