/*
 * Turns the datums of an annotation and the sides of the toleranced part into candidate sets of
 * directions, then picks the set in which the fewest distances would need rounding. StopAmong
 * reads from the datum list what keeps the part from turning, and most of the decisions further
 * down start from its result. ChoicesToLocate builds the candidates with DirectionsToLocate,
 * CountUneven scores them, and ToldAmong lets a set that the annotation already uses win over any
 * score. Datum order counts throughout as order of precedence, and callers rely on the last
 * candidate being the one that follows the datums. Nothing is kept between calls.
 */
#include "knowledge/PlaceDirections.h"

#include "annotation/DimensionLimits.h"
#include "annotation/ToleranceZoneStore.h"
#include "annotation/Tolerances.h"
#include "constructed/OneFeature.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/Masters.h"
#include "drafting/ShowerKeys.h"
#include "geometry/PartOutline.h"
#include "geometry/ProductStore.h"
#include "knowledge/ExactDimensions.h"
#include "services/PlaceOnSize.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSGeometry.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// What keeps the part from turning about the first datum axis: the next datum plane along that, or the next axis or
// centre beside it.
struct Stop {
  Feature* datum = nullptr;
  // Not normalized: for an axis or centre its length is the offset from the first axis, which
  // CountUneven needs as a real distance.
  QORMathVector way;  // along the plane, or from the first axis

  bool IsPlane() const { return datum && ShapeFor(*datum).Is(Shape::Kind::Plane); }
};

// The search starts at the first datum with an axis, so datums listed before that are ignored.
// Without such a datum the loop doesn't run and the result has a null datum.
Stop StopAmong(const Features& datums) {
  const auto first = std::ranges::find_if(datums, [](Feature* datum) { return ShapeFor(*datum).HasAxis(); });
  for (auto datum = first; datum != datums.end(); ++datum) {
    const Shape axis = ShapeFor(**first), other = ShapeFor(**datum);
    // A plane stops the turn only if its normal is square to the axis. One that lies across the
    // axis leaves the part free to spin and is passed over.
    if (other.Is(Shape::Kind::Plane) && other.Direction().IsOrthogonal(axis.Direction()))
      return {*datum, other.Direction() ^ axis.Direction()};
    // Only the offset square to the axis counts. It is zero for the first axis itself and for
    // anything coaxial with it, which the length test below skips.
    const QORMathVector way = other.Origin() - axis.Axis().Project(other.Origin());
    const bool isSeenEndOn = other.IsPointLike() || (other.HasAxis() && AreParallel(axis, other));
    if (isSeenEndOn && !QORIsNoLength(way.Norm())) return {*datum, way};
  }
  return {};
}

// Takes the first RGE only, so the element must have at least one.
Feature* GeometryOf(Feature& element) { return RGEsOf(element).front()->Get(RGEElement); }

// In which the part of the geometry is built, however it is turned: along its flat sides, then along its axes.
Directions DirectionsOfPart(Feature& geometry) {
  const QORMathPlane across = MeasuredShapeOf(&geometry)->frame;
  Directions found;
  const auto add = [&](const QORMathVector& each) {
    // Drops directions without length, such as the cross product of an instance axis that runs
    // along the normal, and those already found. The order of finding remains, and with it the
    // order of the choices.
    if (!QORIsNoLength(each.Norm()) && !IsAmong(found, each)) found.push_back(each);
  };
  for (Feature* part : ElementsBehind(geometry)) {
    for (const Shape& face : FacesIn(PartShowing(*part)))
      if (IsSeenAsLine(face, across)) add(AlongLineSeen(face, across));
    const QORMathTransformation placement = PlacementOf(part->Get(connector::Instance));
    for (const QORMathVector& each : {QORMathJ, QORMathI}) add(placement * each ^ across.GetNormal());
  }
  return found;
}

// Of the part of that geometry, in its instance.
struct Side {
  Feature* face = nullptr;
  Feature* instance = nullptr;
};

// Flat, and across one of the directions: of the body that was made first, the side that is nearest to the geometry.
Side FindSideAcross(const Directions& directions, Feature& geometry) {
  const QORMathPoint middle = MeasuredShapeOf(&geometry)->Centre();
  Side nearest;
  double least = QORMathInfinite;
  for (Feature* element : ElementsBehind(geometry)) {
    const Referent referent = Referent::Behind(element);
    // An element whose referent is lost adds no faces, since the loop below then runs over an
    // empty list.
    const Feature* part = referent.IsLost() ? nullptr : referent.elements.front()->Ancestor(PartType);
    for (Feature* face : part ? AllFacesOf(*part) : Features()) {
      const Shape side = PlacementOf(referent.instance) * *ShapeOf(face);
      if (!side.Is(Shape::Kind::Plane) || !IsAmong(directions, side.Direction())) continue;
      // The first face that qualifies settles the maker. Faces of other makers are skipped from
      // then on, even when they are nearer.
      if (nearest.face && MakerOf(nearest.face) != MakerOf(face)) continue;
      const double distance = side.frame.DistanceTo(middle);
      // A face must be nearer by more than Resolution, so of equally near ones the first stays and
      // the result doesn't hang on numerical noise.
      if (distance < least - Resolution) std::tie(nearest, least) = std::tuple(Side{face, referent.instance}, distance);
    }
  }
  return nearest;
}

// An exact dimension can't be rounded.
bool IsEven(double value) { return std::abs(value * 100 - std::round(value * 100)) < Resolution; }

// Whether an angle from there to one of them needs no rounding.
bool IsEvenFrom(const QORMathVector& way, const Directions& spokes) {
  return std::ranges::any_of(
      spokes, [&](const QORMathVector& each) { return IsEven(each.GetAngleTo(way) * QORRadianToDegree); });
}

// Of the distances that lead from there to the elements, and of what tells how the datums turn, how many aren't even.
std::ptrdiff_t CountUneven(const Directions& directions, const Features& datums, const QORMathPoint& from,
                           const Features& elements) {
  // A plane is told by an angle, so it adds at most one to the count. An axis or centre is told by
  // distances, so its way is measured along each direction like those of the elements.
  const Stop stop = StopAmong(datums);
  Directions ways;
  if (!stop.IsPlane()) ways.push_back(stop.way);
  for (Feature* element : elements) ways.push_back(ShapeFor(*element).Origin() - from);
  std::ptrdiff_t count = stop.IsPlane() && !IsEvenFrom(stop.way, directions);
  for (const QORMathVector& direction : directions)
    count += std::ranges::count_if(ways, [&](const QORMathVector& way) { return !IsEven(way * direction); });
  return count;
}

// In which the annotation tells places already.
std::vector<Directions>::const_iterator ToldAmong(const std::vector<Directions>& choices, const Feature& annotation) {
  // A dimension counts only if its drawing has a direction and its figure is a distance. Of
  // several choices that share this direction, the first wins.
  return std::ranges::find_if(choices, [&](const Directions& directions) {
    return std::ranges::any_of(annotation.Items(zeq::BasicDimensions), [&](const Feature* dimension) {
      const auto figure = ListedFigure(*dimension, Measure::Distance);
      return figure && MannerOf(*dimension->Get(zeq::Drawing)).direction && IsAmong(directions, figure->inPlane);
    });
  });
}

// Of all its slots or pockets, when the frame stands in line with one.
std::vector<DimensionFigure> WidthsUnder(const Feature& tolerance) {
  const Feature* size = WidthUnder(tolerance);
  std::vector<DimensionFigure> widths;
  for (Feature* member : size ? AlikeMembersOf(zeq::MainSupportOf(*size)) : Features())
    if (const auto width = WidthBetween(*member)) widths.push_back(*width);
  return widths;
}

}  // namespace

std::optional<DimensionFigure> WidthBetween(Feature& sides) {
  const std::vector<Shape> shapes = ShapesOf(sides);
  // First and last shape stand for the two sides. A distance of zero counts as no width.
  const auto width = FigureOf(Measure::Distance, {{shapes.front()}, {shapes.back()}});
  return width && !QORIsNoLength(width->value) ? width : std::nullopt;
}

bool HoldsPlaceAlong(const Feature& tolerance, Feature& element, const QORMathVector& direction) {
  const QORMathVector ofZone = zeq::DirectionOfZone(tolerance);
  if (ofZone.Norm() > 0 && ofZone.IsOrthogonal(direction)) return false;
  const std::vector<DimensionFigure> widths = WidthsUnder(tolerance);
  if (widths.empty()) return true;
  const auto distanceOf = [place = ShapeFor(element).Centre()](const DimensionFigure& width) {
    // Counted in whole steps of Resolution, so that equally near widths compare as equal below
    // despite rounding errors.
    return std::round(width.middle.DistanceTo(place) / Resolution);
  };
  const double least = distanceOf(std::ranges::min(widths, {}, distanceOf));
  // Several widths can be equally near, as where slots cross at one middle. It is enough that one
  // of them isn't square to the direction.
  return std::ranges::any_of(widths, [&](const DimensionFigure& width) {
    return distanceOf(width) == least && !width.inPlane.IsOrthogonal(direction);
  });
}

bool HasPlaceAlong(const Shape& shape, const QORMathVector& direction) {
  if (shape.Is(Shape::Kind::Plane)) return shape.Direction().IsParallel(direction);
  return shape.IsPointLike() || (shape.HasAxis() && shape.Direction().IsOrthogonal(direction));
}

bool IsAmong(const Directions& directions, const QORMathVector& way) {
  return std::ranges::any_of(directions, [&](const QORMathVector& each) { return each.IsParallel(way); });
}

// Finds at most three independent directions, in order of precedence: those of the datums, then
// the wished ones, then those of the located shape itself. For a hole along Z with a datum plane
// across Z and X wished, Z is refused because an axis has no place along itself, X is taken, and
// the square to both completes the pair.
Directions DirectionsToLocate(const Shape& located, const Features& datums, Directions wished) {
  Directions found;
  const auto tellsMore = [&](const QORMathVector& each) {
    if (found.size() < 2) return found.empty() || !each.IsParallel(found.front());
    // The triple product vanishes when the third direction lies in the plane of the first two and
    // so tells nothing new. Once three are found, nothing more is taken.
    return found.size() == 2 && std::abs((found[0] ^ found[1]) * each) > QORFunctionEpsg();
  };
  const auto add = [&](const QORMathVector& each) {
    const QORMathVector direction = each.Normalized();
    if (direction.Norm() > 0 && HasPlaceAlong(located, direction) && tellsMore(direction)) found.push_back(direction);
  };
  const auto addSquare = [&] {
    if (!found.empty()) add(found.front() ^ located.Direction());
  };
  for (Feature* datum : datums)
    if (const Shape shape = ShapeFor(*datum); shape.Is(Shape::Kind::Plane) || shape.HasAxis()) add(shape.Direction());
  // Fallbacks from the shape itself, for when datums and wishes leave directions open.
  wished.insert(wished.end(), {located.Direction(), located.frame.GetFirstDirection()});
  for (const QORMathVector& each : wished) {
    // The square to the first direction goes before the next wish, so a later wish that is askew
    // to the first can't take its place.
    addSquare();
    add(each);
  }
  addSquare();
  return found;
}

// The list is never empty, because the choice along the line of the datums is always added. It
// must stay last: SuitCoordinates and DirectionsToTurnFrom read it with back().
std::vector<Directions> ChoicesToLocate(Feature& geometry, const Features& datums) {
  const Shape located = *MeasuredShapeOf(&geometry);
  const Stop stop = StopAmong(datums);
  const QORMathVector& line = stop.way;
  std::vector<Directions> choices;
  Directions ofPart = DirectionsOfPart(geometry);
  for (const QORMathVector& each : ofPart)
    choices.push_back(DirectionsToLocate(located, datums, {line.IsOrthogonal(each) ? line : each, each}));
  if (stop.IsPlane()) {
    Features others = datums;
    std::erase(others, stop.datum);
    // The stop plane is left out only where the part has a flat side across the direction, from
    // which the turn can be told instead.
    for (const QORMathVector& each : ofPart)
      if (FindSideAcross({each}, geometry).face) choices.push_back(DirectionsToLocate(located, others, {each}));
  }
  ofPart.insert(ofPart.begin(), line);
  choices.push_back(DirectionsToLocate(located, datums, ofPart));
  return choices;
}

// True as soon as StopAmong finds a datum, be it a plane, an axis or a centre.
bool KeepFromTurning(const Features& datums) { return StopAmong(datums).datum; }

Feature* PlaneThroughAxes(Feature& annotation, const Features& datums, Feature* turned) {
  const auto first = std::ranges::find_if(datums, [](Feature* datum) { return ShapeFor(*datum).HasAxis(); });
  if (first == datums.end()) return nullptr;
  const Shape axis = ShapeFor(**first);
  const auto wayTo = [&](Feature* datum) {
    return ShapeFor(*datum).Origin() - axis.Axis().Project(ShapeFor(*datum).Origin());
  };
  Features beside;
  std::copy_if(first, datums.end(), std::back_inserter(beside), [&](Feature* datum) {
    // The first axis is itself in the range, but its offset from itself is zero, so it never pairs
    // with itself.
    return ShapeFor(*datum).HasAxis() && AreParallel(axis, ShapeFor(*datum)) && !QORIsNoLength(wayTo(datum).Norm());
  });
  if (beside.empty()) return nullptr;
  const auto slant = [&](Feature* datum) {
    const double share = turned ? std::abs(wayTo(datum).Normalized() * ShapeFor(*turned).Direction()) : 0;
    // A line between the axes that runs along the direction of the turned element scores 0, just
    // like one square to it. The rounding makes near ties equal, so that the earlier datum wins,
    // as it does when nothing is given to compare with.
    return share > 1 - QORFunctionEpsg() ? 0 : std::round(share / QORFunctionEpsg());
  };
  return ConstructedOn({*first, std::ranges::min(beside, {}, slant)}, QORElementsPlane, annotation);
}

Feature* PlaneThatTurns(Feature& annotation, const Features& datums) {
  const Stop stop = StopAmong(datums);
  // A centre without an axis keeps the part from turning too, but gives no plane here, as
  // PlaneThroughAxes pairs axes only.
  return stop.IsPlane() ? stop.datum : PlaneThroughAxes(annotation, datums);
}

Directions DirectionsFor(const Feature& annotation, const Features& datums, const Features& elements) {
  const std::vector<Directions> choices = ChoicesToLocate(*GeometryOf(*elements.front()), datums);
  // Directions already in use win even if others would round less, so that one annotation doesn't
  // mix two sets.
  if (const auto told = ToldAmong(choices, annotation); told != choices.end()) return *told;
  const auto axis = std::ranges::find_if(datums, [](Feature* datum) { return ShapeFor(*datum).HasAxis(); });
  // Without a datum axis, distances run from the first element, whose own are then zero. Elements
  // must not be empty. On equal counts the earlier choice wins.
  Feature* from = axis == datums.end() ? elements.front() : *axis;
  return std::ranges::min(choices, {}, [&](const Directions& each) {
    return CountUneven(each, datums, ShapeFor(*from).Origin(), elements);
  });
}

Feature* DatumThatTurns(const Features& datums, const Directions& directions) {
  const Stop stop = StopAmong(datums);
  const bool isImplied =
      directions.size() == 1 || IsAmong(directions, stop.way) ||
      std::ranges::any_of(datums, [&](Feature* datum) { return IsAmong(directions, ShapeFor(*datum).Direction()); });
  return isImplied ? nullptr : stop.datum;
}

Directions DirectionsBetweenAxes(const Feature& annotation, const Features& datums) {
  const Stop stop = StopAmong(datums);
  if (!stop.datum || stop.IsPlane() || MannerOfPlaces(annotation) == PlacesAboutAxis) return {};
  const Directions directions = DirectionsFor(annotation, datums, {stop.datum});
  // When the directions are implied, the empty result tells the caller that there is nothing to
  // add for the second axis.
  return DatumThatTurns(datums, directions) ? directions : Directions();
}

bool SuitCoordinates(const Features& datums, Feature* axis, const Features& elements) {
  const QORMathLine line = ShapeFor(*axis).Axis();
  const std::vector<Directions> choices = ChoicesToLocate(*GeometryOf(*elements.front()), datums);
  const auto isEven = [&](const Directions& each) {
    return CountUneven(each, datums, line.GetOrigin(), elements) == 0;
  };
  // Coordinates are out of the question unless one choice gives every distance without rounding.
  if (std::ranges::none_of(choices, isEven)) return false;
  // Even then they suit only if some element has an uneven radius or angle. A hole at 10 and 30
  // has even coordinates, but its radius of 31.6228 isn't a whole number of hundredths.
  return !std::ranges::all_of(elements, [&](Feature* element) {
    const QORMathPoint point = ShapeFor(*element).Origin();
    const QORMathVector way = point - line.Project(point);
    return IsEven(way.Norm()) && IsEven(way.GetAngleTo(choices.back().front()) * QORRadianToDegree);
  });
}

std::ptrdiff_t CountRounded(const Directions& directions, const Features& datums, Feature* element) {
  return std::ranges::count_if(directions, [&](const QORMathVector& direction) {
    const auto datum =
        std::ranges::find_if(datums, [&](Feature* each) { return HasPlaceAlong(ShapeFor(*each), direction); });
    // The first datum with a place along the direction is the one measured from. A direction
    // without such a datum counts as rounded.
    return datum == datums.end() || !IsEven((ShapeFor(*element).Origin() - ShapeFor(**datum).Origin()) * direction);
  });
}

Directions DirectionsToTurnFrom(const Feature& annotation, const Features& datums, Feature* circle,
                                const Directions& spokes) {
  const std::vector<Directions> choices = ChoicesToLocate(*GeometryOf(*circle), datums);
  const auto suits = [&](const Directions& each) {
    // With no elements given, CountUneven checks only what tells the turn of the datums.
    return IsEvenFrom(each.front(), spokes) && CountUneven(each, datums, {}, {}) == 0;
  };
  auto chosen = ToldAmong(choices, annotation);
  // The part's directions are searched only when the line of the datums, first in the last choice,
  // makes no even angle with any spoke. If it makes one, nothing is chosen and the result is
  // empty.
  if (chosen == choices.end() && !IsEvenFrom(choices.back().front(), spokes))
    chosen = std::ranges::find_if(choices, suits);
  return chosen != choices.end() && DatumThatTurns(datums, *chosen) ? *chosen : Directions();
}

Feature* SideAcross(const Directions& directions, Feature* element) {
  const auto [face, instance] = FindSideAcross(directions, *GeometryOf(*element));
  if (!face) return nullptr;
  // The side is handed back as a TTRS in the element's document, which is made if none exists yet,
  // so this call can change the document.
  return FindOrMakeTTRS(*element->Document(), {&ElementIn(instance, *face)});
}

}  // namespace host
