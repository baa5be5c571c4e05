#include "knowledge/ExactPlaces.h"

#include "annotation/DimensionStore.h"
#include "annotation/ToleranceStore.h"
#include "constructed/ConstructedStore.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionPlace.h"
#include "knowledge/Corners.h"
#include "knowledge/ExactDimensions.h"
#include "knowledge/KnownPlaces.h"
#include "knowledge/OtherSizes.h"
#include "knowledge/OutdatedPlaces.h"
#include "knowledge/PitchCircle.h"
#include "model/Attempt.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

double PlaceAlong(const Shape& shape, const QORMathVector& direction) {
  return (shape.Origin() - QORMathO) * direction;
}

// The places along one direction. Elements in line with one whose place is known need no dimension.
class Coordinate {
public:
  Coordinate(const Feature& annotation, const QORMathVector& direction, const Features& datums)
      : direction_(direction) {
    for (const Feature* dimension : annotation.Items(zeq::BasicDimensions)) {
      const auto figure = ListedFigure(*dimension, Measure::Distance);
      if (!figure || !figure->inPlane.IsParallel(direction)) continue;
      known_.AddStep((figure->from - QORMathO) * direction, (figure->to - QORMathO) * direction);
      isListed_ = true;
    }
    const auto datum =
        std::ranges::find_if(datums, [&](Feature* each) { return HasPlaceAlong(ShapeFor(*each), direction); });
    if (datum == datums.end()) return;
    datum_ = *datum;
    known_.Add(PlaceAlong(ShapeFor(*datum_), direction));
  }

  const QORMathVector& Direction() const { return direction_; }

  // Otherwise all elements lie in line with the datum or, without one, with each other.
  bool HasDimensions(const Features& elements) const {
    const auto placeOf = [&](Feature* each) { return PlaceAlong(ShapeFor(*each), direction_); };
    KnownPlaces<double> known = known_;
    if (!datum_) known.Add(placeOf(elements.front()));
    return isListed_ || !std::ranges::all_of(elements, [&](Feature* each) { return known.Holds(placeOf(each)); });
  }

  // From the datum, and the further ones from the nearest before.
  void Locate(Feature& annotation, Feature* element, bool isAlone) {
    const QORMathPoint point = ShapeFor(*element).Origin();
    const auto distance = [&](const std::pair<Feature*, QORMathPoint>& other) {
      const QORMathVector way = other.second - point;
      return std::pair(std::round(std::abs(way * direction_) / Resolution), way.Norm());
    };
    Feature* from = located_.empty() ? datum_ : std::ranges::min_element(located_, {}, distance)->first;
    const double place = (point - QORMathO) * direction_;
    if (from && !known_.Holds(place)) AddDistance(annotation, from, element, direction_, isAlone);
    known_.Add(place);
    located_.emplace_back(element, point);
  }

private:
  QORMathVector direction_;
  KnownPlaces<double> known_;
  Feature* datum_ = nullptr;
  bool isListed_ = false;
  std::vector<std::pair<Feature*, QORMathPoint>> located_;
};

// It goes on in the direction in which its ends lie further apart, unless its view doesn't show that, another
// annotation lists it too, or the set has such a dimension already.
void Straighten(Feature& dimension, const DimensionFigure& slanting, const Directions& directions) {
  Feature& drawing = *dimension.Get(zeq::Drawing);
  const QORMathPlane plane = PlaneOfDrawing(drawing);
  const QORMathVector way = slanting.to - slanting.from;
  const auto share = [&](const QORMathVector& direction) { return std::abs(way * direction); };
  const QORMathVector direction = std::ranges::max(directions, {}, share);
  if (!direction.IsOrthogonal(plane.GetNormal()) || IsShared(dimension)) return;
  QORAttempt attempt;
  MeasureAlong(drawing, plane.To2D(direction));
  PutBesideFigure(drawing);
  PlaceDimensions(std::array{&dimension});
  attempt.KeepIf(OkIf(!SameDimension(dimension, zeq::BasicDimensionType)));
}

// A direct distance said all while both its ends lay in line.
void StraightenDistances(Feature& annotation, const Directions& directions, const Features& elements) {
  const auto slanting = [&](const Feature& dimension) {
    const auto figure = DirectDistanceOf(dimension);
    const bool isOfOthers = !figure || std::ranges::none_of(elements, [&](Feature* each) {
      return std::ranges::count(zeq::MainSupportOf(dimension)->Items(TTRSComponents), each) > 0;
    });
    return isOfOthers || IsAmong(directions, figure->inPlane) ? std::nullopt : figure;
  };
  for (Feature* dimension : annotation.Get(zeq::BasicDimensions))
    if (const auto figure = slanting(*dimension)) Straighten(*dimension, *figure, directions);
  DropDimensions(annotation, [&](const Feature& each) { return slanting(each).has_value(); });
}

void LocateByCoordinates(Feature& annotation, const Features& datums, const Features& elements) {
  Directions directions = DirectionsFor(annotation, datums, elements);
  StraightenDistances(annotation, directions, elements);
  std::erase_if(directions, [&](const QORMathVector& direction) {
    return std::ranges::none_of(elements, [&](Feature* each) { return HoldsPlaceAlong(annotation, *each, direction); });
  });
  LocateTurningDatum(annotation, datums, directions);
  std::vector<Coordinate> coordinates;
  for (const QORMathVector& direction : directions) coordinates.emplace_back(annotation, direction, datums);
  const bool isAlone =
      std::ranges::count_if(coordinates, [&](const Coordinate& each) { return each.HasDimensions(elements); }) == 1;
  for (Coordinate& each : coordinates) each.Locate(annotation, elements.front(), isAlone);
  // The first datum by datum, and the further ones as one reads: across before up.
  std::ranges::stable_sort(coordinates, std::greater(),
                           [](const Coordinate& each) { return std::abs(each.Direction().x); });
  for (Feature* element : elements | std::views::drop(1))
    for (Coordinate& each : coordinates) each.Locate(annotation, element, isAlone);
}

// The datum axis that tells the whole place, unless another datum comes first that tells a part of it.
Feature* CentreAmong(const Features& datums, const Shape& located) {
  if (!located.HasAxis()) return nullptr;
  const Directions directions = DirectionsToLocate(located, datums);
  const auto tells = [&](Feature* datum) {
    return std::ranges::any_of(directions, std::bind_front(HasPlaceAlong, ShapeFor(*datum)));
  };
  const auto first = std::ranges::find_if(datums, tells);
  const bool isCentre = first != datums.end() && ShapeFor(**first).HasAxis() &&
                        ShapeFor(**first).Direction().IsParallel(located.Direction());
  return isCentre ? *first : nullptr;
}

// Two directions say how an element lies, or the one that it has itself. Best those from which it needs no angle.
Features ReferencesThatTurn(Feature* located, const Features& references) {
  const QORMathVector own = ShapeFor(*located).Direction();
  Features found;
  const auto tellsMore = [&](Feature* reference) {
    if (found.empty()) return true;
    const QORMathVector first = ShapeFor(*found.front()).Direction();
    return found.size() == 1 && !first.IsParallel(own) && !first.IsParallel(ShapeFor(*reference).Direction());
  };
  for (const bool askew : {false, true})
    for (Feature* reference : references)
      if (AreAskew(reference, located) == askew && tellsMore(reference)) found.push_back(reference);
  return found;
}

// An angle also tells how all lies that is parallel or square to its legs.
bool IsTurnListed(const Feature& annotation, Feature* located) {
  const QORMathVector own = ShapeFor(*located).Direction();
  return std::ranges::any_of(annotation.Items(zeq::BasicDimensions), [&](const Feature* dimension) {
    const auto angle = ListedFigure(*dimension, Measure::Angle);
    const auto isInLine = [&](const MeasuredElement& each) {
      return each.shape.Direction().IsParallel(own) || each.shape.Direction().IsOrthogonal(own);
    };
    return angle && own.IsOrthogonal(angle->across) &&
           std::ranges::any_of(*MeasuredElementsOf(EndsOf(*dimension->Get(zeq::Drawing))), isInLine);
  });
}

bool LieInOnePlane(Feature* one, Feature* other, Feature* third) {
  const auto directionOf = [](Feature* each) { return ShapeFor(*each).Direction(); };
  return std::abs((directionOf(one) ^ directionOf(other)) * directionOf(third)) <= QORFunctionEpsg();
}

// One angle says how an element lies in the plane of two datum directions, and a second one how it lies in space. Those
// of 0° and 90° go without saying. Datum axes that have their places along the sides of the part turn it as these do.
// The axes about which the element is turned.
Directions AddAngles(Feature& annotation, const Features& datums, Feature* located) {
  if (ShapeFor(*located).IsPointLike()) return {};
  QORAttempt attempt;
  const std::size_t before = annotation.Items(zeq::BasicDimensions).size();
  const Directions alongSides = DirectionsBetweenAxes(annotation, datums);
  Feature* side = alongSides.empty() ? nullptr : SideAcross(alongSides, located);
  Features byAxes{side, PlaneThroughAxes(annotation, datums, located)};
  std::erase_if(byAxes, std::not_fn(CanCarryDimension));
  Features references = datums;
  std::ranges::copy(byAxes, std::back_inserter(references));

  const Features turning = ReferencesThatTurn(located, references);
  Directions axes;
  for (Feature* each : turning) {
    const bool isTold = each != turning.front() && LieInOnePlane(turning.front(), each, located);
    if (!isTold && AreAskew(each, located)) {
      axes.push_back(ShapeFor(*each).Direction() ^ ShapeFor(*located).Direction());
      if (!IsTurnListed(annotation, located)) AddAngle(annotation, each, located);
    }
    if (each == side) LocateTurningDatum(annotation, datums, alongSides);
  }
  for (Feature* each : byAxes) ReleaseSupport(*each);
  attempt.KeepIf(OkIf(annotation.Items(zeq::BasicDimensions).size() > before));
  return axes;
}

// Neither is the place of the element measured in full from the datum, nor does it go without saying. From an axis that
// slants, the distance leaves open how far along it the element lies.
bool LacksDistance(Feature* datum, Feature* located) {
  const Shape one = ShapeFor(*datum), other = ShapeFor(*located);
  const bool hasPlane = one.Is(Shape::Kind::Plane) || other.Is(Shape::Kind::Plane);
  const bool slants = AreAtAngle(one, other) && !AreOrthogonal(one, other);
  return (slants || !FigureOf(Measure::Distance, {{one}, {other}})) && !(hasPlane && AreOrthogonal(one, other));
}

void LocatePlaces(Feature& annotation, const Features& datums, const Features& elements, bool cartesian);

// What lies askew to its datums has no distance from them. The line or point has one in which it meets the first.
void LocateTrace(Feature& annotation, const Features& datums, Feature* located, bool cartesian) {
  const Shape shape = ShapeFor(*located);
  const auto met = std::ranges::find_if(datums, [&](Feature* datum) {
    return ShapeFor(*datum).Is(Shape::Kind::Plane) && !AreParallel(ShapeFor(*datum), shape);
  });
  Features others;
  std::ranges::copy_if(datums, std::back_inserter(others), [&](Feature* datum) {
    return met != datums.end() && datum != *met && LacksDistance(datum, located);
  });
  if (others.empty()) return;

  QORAttempt attempt;
  const std::size_t before = annotation.Items(zeq::BasicDimensions).size();
  const QORConstructionCode code = shape.HasAxis() ? QORPlaneLinePoint : QORPlanePlaneLine;
  Feature* trace = ConstructedOn({*met, located}, code, annotation);
  if (!trace) return;
  LocatePlaces(annotation, others, {trace}, cartesian);
  ReleaseSupport(*trace);
  attempt.KeepIf(OkIf(annotation.Items(zeq::BasicDimensions).size() > before));
}

void LocatePlaces(Feature& annotation, const Features& datums, const Features& elements, bool cartesian) {
  Feature* centre = cartesian ? nullptr : CentreAmong(datums, ShapeFor(*elements.front()));
  if (centre && (MannerOfPlaces(annotation) == PlacesAboutAxis || !SuitCoordinates(datums, centre, elements)))
    DimensionAbout(annotation, datums, centre, elements);
  else
    LocateByCoordinates(annotation, datums, elements);
  LocateTrace(annotation, datums, elements.front(), cartesian);
}

void LocateAlike(Feature& annotation, const Features& datums, const Features& elements, bool cartesian) {
  const Directions axes = AddAngles(annotation, datums, elements.front());
  const Features corners = axes.empty() ? Features() : CornersOf(annotation, datums, elements, axes);
  LocatePlaces(annotation, datums, corners.empty() ? elements : corners, cartesian);
  for (Feature* each : corners) ReleaseSupport(*each);
}

bool LieAlike(const Shape& one, const Shape& other) {
  if (one.IsPointLike() || other.IsPointLike()) return one.IsPointLike() && other.IsPointLike();
  return one.Is(Shape::Kind::Plane) == other.Is(Shape::Kind::Plane) && one.Direction().IsParallel(other.Direction());
}

// Those that lie alike together. Geometry that was constructed for no dimension goes again.
template <class Tell>
void TellFromDatums(Feature& annotation, const Features& datums, const Features& elements, Tell tell) {
  QORAttempt attempt;
  const std::size_t before = annotation.Items(zeq::BasicDimensions).size();
  const Features references = LocatorsOf(*annotation.Father(), datums);
  Features located = LocatorsOf(*annotation.Father(), elements);
  for (Features rest = located; !rest.empty();) {
    const Shape first = ShapeFor(*rest.front());
    const auto others =
        std::ranges::stable_partition(rest, [&](Feature* each) { return LieAlike(ShapeFor(*each), first); });
    tell(references, Features(rest.begin(), others.begin()));
    rest.erase(rest.begin(), others.begin());
  }
  // What the caller gave is his to release.
  std::erase_if(located, [&](Feature* each) { return std::ranges::count(elements, each) > 0; });
  for (const Features& locators : {references, located})
    for (Feature* each : locators) ReleaseSupport(*each);
  attempt.KeepIf(OkIf(annotation.Items(zeq::BasicDimensions).size() > before));
}

}  // namespace

void LocateTurningDatum(Feature& annotation, const Features& datums, const Directions& directions) {
  Feature* datum = DatumThatTurns(datums, directions);
  if (!datum) return;
  if (!ShapeFor(*datum).Is(Shape::Kind::Plane)) {
    for (const QORMathVector& each : directions) Coordinate(annotation, each, datums).Locate(annotation, datum, false);
  } else if (Feature* side = SideAcross(directions, datum)) {
    AddAngle(annotation, side, datum);
    ReleaseSupport(*side);
  }
}

void LocateFromDatums(Feature& annotation, const Features& datums, const Features& elements, bool cartesian) {
  TellFromDatums(annotation, datums, elements, [&](const Features& references, const Features& alike) {
    LocateAlike(annotation, references, alike, cartesian);
  });
}

void OrientToDatums(Feature& annotation, const Features& datums, const Features& elements) {
  TellFromDatums(annotation, datums, elements, [&](const Features& references, const Features& alike) {
    AddAngles(annotation, references, alike.front());
  });
}

}  // namespace host
