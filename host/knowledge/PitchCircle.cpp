#include "knowledge/PitchCircle.h"

#include "annotation/ToleranceStore.h"
#include "constructed/ConstructedStore.h"
#include "constructed/MeasuredGeometry.h"
#include "drafting/Covering.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/InTheWay.h"
#include "drafting/NumberFormat.h"
#include "knowledge/ExactDimensions.h"
#include "knowledge/ExactPlaces.h"
#include "knowledge/KnownPlaces.h"
#include "knowledge/OutdatedPlaces.h"
#include "model/Attempt.h"
#include "ttrs/RGEStore.h"
#include "ttrs/TTRSStore.h"

namespace host {
namespace {

// A member, as it is seen from the axis.
struct Spoke {
  Feature* member;
  QORMathVector direction;
  int place;         // among the members
  double angle = 0;  // from the first member
  double gap = 0;    // to the next one
};

QORMathVector OutwardTo(Feature* member, const QORMathLine& axis) {
  const QORMathPoint centre = ShapeFor(*member).Origin();
  return centre - axis.Project(centre);
}

// In their order about the axis, the widest gap last. One that stands on the axis itself is left out.
std::vector<Spoke> SpokesAbout(const QORMathLine& axis, const Features& members) {
  std::vector<Spoke> spokes;
  for (int place = 0; Feature * member : members) {
    const QORMathVector outward = OutwardTo(member, axis);
    if (!QORIsNoLength(outward.Norm())) spokes.push_back({member, outward.Normalized(), place++});
  }
  if (spokes.empty()) return spokes;

  const QORMathVector first = spokes.front().direction;
  for (Spoke& spoke : spokes | std::views::drop(1)) {
    spoke.angle = std::atan2((first ^ spoke.direction) * axis.GetDirection(), first * spoke.direction);
    if (spoke.angle < 0) spoke.angle += 2 * QORPI;
  }
  std::ranges::sort(spokes, {}, &Spoke::angle);
  for (std::size_t each = 0; each + 1 < spokes.size(); ++each)
    spokes[each].gap = spokes[each + 1].angle - spokes[each].angle;
  spokes.back().gap = 2 * QORPI - spokes.back().angle;

  auto widest = std::prev(spokes.end());
  for (auto spoke = spokes.begin(); spoke != spokes.end(); ++spoke)
    if (spoke->gap > widest->gap + QORFunctionEpsg()) widest = spoke;
  std::ranges::rotate(spokes, std::next(widest));
  return spokes;
}

// As they were made: those that a pattern gains or loses are the last.
Features InOrderOfCreation(Features members) {
  std::ranges::sort(members, {}, [](Feature* member) {
    const Referent referent = Referent::Of(*RGEsOf(*member).front());
    return referent.elements.front()->Number();
  });
  return members;
}

// Turned so that the second member follows the first.
QORMathLine AxisInOrderOf(const Features& members, const QORMathLine& axis) {
  const auto outward = [&](Feature* member) { return ShapeFor(*member).Origin() - axis.GetOrigin(); };
  const bool isReversed = members.size() > 1 && (outward(members[0]) ^ outward(members[1])) * axis.GetDirection() < 0;
  return isReversed ? QORMathLine(axis.GetOrigin(), -axis.GetDirection()) : axis;
}

// The frame on the width of a slot that leads outward leaves open how far out it lies.
bool HoldsDistanceFrom(const QORMathLine& axis, const Feature& annotation, Feature* member) {
  return HoldsPlaceAlong(annotation, *member, OutwardTo(member, axis));
}

bool HaveEqualGaps(std::span<const Spoke> spokes) {
  return std::ranges::all_of(
      spokes, [&](const Spoke& each) { return std::abs(each.gap - spokes.front().gap) <= QORFunctionEpsg(); });
}

// Of the four angles between planes through an axis, the one in which the direction lies.
int SectorAround(const QORMathVector& direction, const Features& planes) {
  const MeasuredElements elements{{ShapeFor(*planes[0])}, {ShapeFor(*planes[1])}};
  std::pair<double, int> best;
  for (int sector = 0; sector < 4; ++sector)
    if (const auto angle = FigureOf(Measure::Angle, elements, {.sector = sector}))
      best = std::max(best, {(angle->middle - *angle->vertex).Normalized() * direction, sector});
  return best.second;
}

// Through the axis, and the axis or centre of the element.
Feature* PlaneThrough(Feature& annotation, Feature* axis, Feature* element) {
  return ConstructedOn({axis, element}, QORElementsPlane, annotation);
}

// Beyond the circle that the axis stands for.
QORMathPoint Beside(Feature* axis, const QORMathVector& direction) {
  constexpr double Room = 10;
  const Shape circle = ShapeFor(*axis);
  return circle.Centre() + direction.Normalized() * (circle.radius + Room);
}

// Between planes through an axis, on the side to which the direction points.
bool AddAngleAbout(Feature& annotation, Feature* axis, const Features& planes, const QORMathVector& direction) {
  return std::ranges::all_of(planes, CanCarryDimension) &&
         (IsListed(annotation, planes, Measure::Angle) ||
          AddDimension(
              annotation, planes,
              {QORDrwDimAngle, {.angleSector = SectorAround(direction, planes)}, true, Beside(axis, direction)}));
}

// False when they stand opposite each other, or one of them on the axis.
bool AddPitch(Feature& annotation, Feature* axis, const Spoke& from, const Spoke& to) {
  QORAttempt attempt;
  const Features planes{PlaneThrough(annotation, axis, from.member), PlaneThrough(annotation, axis, to.member)};
  return SUCCEEDED(attempt.KeepIf(OkIf(AddAngleAbout(annotation, axis, planes, from.direction + to.direction))));
}

// Whether the listed angles about the axis lead from one direction to the other.
bool AreTied(const Feature& annotation, const QORMathLine& axis, const QORMathVector& from, const QORMathVector& to) {
  KnownPlaces<QORMathVector> known;
  for (const Feature* dimension : annotation.Items(zeq::BasicDimensions)) {
    if (!ListedFigure(*dimension, Measure::Angle)) continue;
    const auto elements = MeasuredElementsOf(EndsOf(*dimension->Get(zeq::Drawing)));
    std::vector<QORMathVector> sides;
    for (const MeasuredElement& each : *elements) {
      const Shape& plane = each.shape;
      const bool holdsAxis = plane.Is(Shape::Kind::Plane) && plane.Direction().IsOrthogonal(axis.GetDirection()) &&
                             QORIsNoLength(plane.frame.DistanceTo(axis.GetOrigin()));
      if (holdsAxis) sides.push_back(plane.Direction() ^ axis.GetDirection());
    }
    if (sides.size() == 2) known.AddStep(sides[0], sides[1]);
  }
  known.Add(from);
  return known.Holds(to);
}

// Whether no text is in the way of its arc. Looks at the others themselves: the index of their places would take one
// that is being made for one that was there.
bool HasRoom(const Feature& angle) {
  const auto all = angle.Father()->Items(DrawingsOfView);
  const Cover own(angle);
  return all.size() > Crowd || std::ranges::none_of(all, [&](const Feature* other) {
           return other != &angle && ContactOf(own, Cover(*other)) > Contact::Line;
         });
}

// Of several spokes, each with the next one: best those between which the set has a pitch already, else the first with
// room.
std::size_t PitchToTell(Feature& annotation, Feature* circle, const std::vector<Spoke>& spokes,
                        const std::vector<std::size_t>& gaps) {
  const bool mayBeThere = !circle->PointedAtBy(TTRSComponents).empty();
  std::optional<std::size_t> roomy;
  for (const std::size_t gap : gaps) {
    const QORAttempt trial;
    if (!AddPitch(annotation, circle, spokes[gap - 1], spokes[gap])) continue;
    Feature* angle = annotation.Items(zeq::BasicDimensions).back()->Get(zeq::Drawing);
    if (!trial.HasMade(angle)) return gap;
    if (!roomy && HasRoom(*angle)) roomy = gap;
    if (roomy && !mayBeThere) break;
  }
  return roomy.value_or(gaps.front());
}

// Members that share out the whole circle have one pitch, whichever of them states it. It lies between members that
// were made one after the other, so that they stay neighbours when the pattern gets another count.
void AddPitches(Feature& annotation, Feature* circle, const std::vector<Spoke>& spokes) {
  const auto gaps = std::views::iota(std::size_t(1), spokes.size());
  if (gaps.empty()) return;
  const auto isTold = [&](std::size_t gap) {
    return AreTied(annotation, ShapeFor(*circle).Axis(), spokes[gap - 1].direction, spokes[gap].direction);
  };
  const auto stepOver = [&](std::size_t gap) { return std::abs(spokes[gap].place - spokes[gap - 1].place); };
  const auto add = [&](std::size_t gap) { AddPitch(annotation, circle, spokes[gap - 1], spokes[gap]); };
  if (HaveEqualGaps(spokes)) {
    if (std::ranges::any_of(gaps, isTold)) return;
    const int least = std::ranges::min(gaps | std::views::transform(stepOver));
    std::vector<std::size_t> nearest;
    std::ranges::copy_if(gaps, std::back_inserter(nearest), [&](std::size_t gap) { return stepOver(gap) == least; });
    add(PitchToTell(annotation, circle, spokes, nearest));
  } else {
    for (const std::size_t gap : gaps)
      if (!isTold(gap)) add(gap);
  }
}

// What a datum says about an axis: the directions in which it is seen from there.
struct Bearing {
  Feature* datum;
  std::vector<QORMathVector> directions;
};

std::optional<Bearing> BearingOf(Feature& annotation, Feature* datum, Feature* circle) {
  Feature* located = LocatorOf(*annotation.Father(), datum);
  if (!located) return std::nullopt;
  const Shape shape = ShapeFor(*located);
  const QORMathLine axis = ShapeFor(*circle).Axis();
  if (shape.Is(Shape::Kind::Plane)) {
    if (!shape.Direction().IsOrthogonal(axis.GetDirection())) return std::nullopt;
    const QORMathVector normal = shape.Direction(), along = normal ^ axis.GetDirection();
    const QORMathVector& mark = QORIsNoLength(shape.frame.DistanceTo(axis.GetOrigin())) ? along : normal;
    return Bearing{located, {mark, -mark}};
  }
  const bool isSeenEndOn =
      shape.IsPointLike() || (shape.HasAxis() && shape.Direction().IsParallel(axis.GetDirection()));
  const QORMathVector outward = shape.Origin() - axis.Project(shape.Origin());
  if (!isSeenEndOn || QORIsNoLength(outward.Norm())) return std::nullopt;
  return Bearing{located, {outward.Normalized()}};
}

// Through the axis and the datum.
Feature* PlaneOf(const Bearing& bearing, Feature& annotation, Feature* circle) {
  const Shape shape = ShapeFor(*bearing.datum);
  if (!shape.Is(Shape::Kind::Plane)) return PlaneThrough(annotation, circle, bearing.datum);
  if (QORIsNoLength(shape.frame.DistanceTo(ShapeFor(*circle).Origin()))) return bearing.datum;
  return ConstructedOn({bearing.datum, circle}, QORPlaneLinePlane, annotation);
}

bool AreEqualHoles(Feature* one, Feature* other) {
  const Shape first = ShapeFor(*one), second = ShapeFor(*other);
  return first.IsRoundHole() && second.IsRoundHole() && QORIsNoLength(first.radius - second.radius);
}

// What keeps the datums from turning turns the pattern, too, and so does the line to the first of them, or to one of
// several equal holes. On the plane through two datum axes, that line also says on which side they lie.
std::vector<Bearing> BearingsOf(Feature& annotation, const Features& datums, Feature* circle) {
  std::vector<Bearing> bearings;
  const auto add = [&](Feature* datum) {
    const std::optional<Bearing> bearing = datum ? BearingOf(annotation, datum, circle) : std::nullopt;
    if (bearing) bearings.push_back(*bearing);
    return bearing.has_value();
  };
  Feature* plane = PlaneThatTurns(annotation, datums);
  const bool isDatum = std::ranges::count(datums, plane) > 0;
  if (plane && (isDatum || !QORIsNoLength(ShapeFor(*plane).frame.DistanceTo(ShapeFor(*circle).Origin())))) add(plane);
  const auto first = std::ranges::find_if(datums, add);
  for (auto datum = first; datum != datums.end(); ++datum)
    if (datum != first && AreEqualHoles(*first, *datum)) add(*datum);
  return bearings;
}

// It goes without saying when a member lies in line with that datum or square to it, as far as the drawing shows.
bool IsAligned(const Bearing& bearing, const std::vector<Spoke>& spokes, double shown) {
  const QORMathVector& mark = bearing.directions.front();
  return std::ranges::any_of(spokes, [&](const Spoke& each) {
    const double along = std::abs(each.direction * mark), across = (each.direction ^ mark).Norm();
    return across < shown || (bearing.directions.size() > 1 && along < shown);
  });
}

// One angle to the nearest member says how a further datum turns the pattern.
void AddTurn(Feature& annotation, const Features& datums, Feature* circle, const std::vector<Spoke>& spokes) {
  const double shown = NumberFormatOfSet(*annotation.Father()).Step() / 2 / QORRadianToDegree;
  QORAttempt attempt;
  const std::vector<Bearing> bearings = BearingsOf(annotation, datums, circle);
  const auto isTold = [&](const Bearing& bearing) {
    return IsAligned(bearing, spokes, shown) || std::ranges::any_of(spokes, [&](const Spoke& each) {
             return AreTied(annotation, ShapeFor(*circle).Axis(), bearing.directions.front(), each.direction);
           });
  };
  if (bearings.empty() || std::ranges::any_of(bearings, isTold)) return;
  const Bearing* bearing = &bearings.front();
  const Spoke* nearest = &spokes.front();
  QORMathVector side = bearing->directions.front();
  for (const Bearing& each : bearings) {
    if (each.directions.size() != bearings.front().directions.size()) continue;
    for (const Spoke& spoke : spokes)
      for (const QORMathVector& direction : each.directions)
        if (spoke.direction * direction > nearest->direction * side + QORFunctionEpsg())
          std::tie(bearing, nearest, side) = std::tuple(&each, &spoke, direction);
  }
  const Features planes{PlaneOf(*bearing, annotation, circle), PlaneThrough(annotation, circle, nearest->member)};
  const bool isAdded = AddAngleAbout(annotation, circle, planes, nearest->direction + side);
  if (planes.front()) ReleaseSupport(*planes.front());
  attempt.KeepIf(OkIf(isAdded));
}

// Where the datums lie askew to the part, from a side of that.
void TurnCircle(Feature& annotation, const Features& datums, Feature* circle, const std::vector<Spoke>& spokes) {
  Directions outward;
  std::ranges::transform(spokes, std::back_inserter(outward), &Spoke::direction);
  const Directions ofPart = DirectionsToTurnFrom(annotation, datums, circle, outward);
  Feature* side = ofPart.empty() ? nullptr : SideAcross(ofPart, circle);
  if (!side) return AddTurn(annotation, datums, circle, spokes);
  LocateTurningDatum(annotation, datums, ofPart);
  AddTurn(annotation, {side}, circle, spokes);
  ReleaseSupport(*side);
}

// Then the circle needs no datum for its centre, and stays when the pattern moves off that.
bool GivesItsOwnCentre(Feature& pattern, Feature& centre) {
  const Built circle = Construction(QORElementsCylinder, MembersOf(&pattern));
  return circle && AreCoaxial(*circle, ShapeFor(centre));
}

// The datum about which it lies, or the middle of one that is a circle of holes itself; or null.
Feature* CentreFor(Feature& pattern, Feature& set, const Features& datums) {
  for (Feature* datum : datums) {
    const bool isCircle = datum->Get(ttrs::Composite);
    Feature* centre = isCircle ? LocatorOf(set, datum) : datum;
    if (centre && CanConstruct(QORReferenceCylinder, pattern, centre)) return centre;
    if (isCircle && centre) ReleaseSupport(*centre);
  }
  return nullptr;
}

// The circle that the annotation has had measured goes along when its pattern gains or loses a member. `centre` may be
// null.
Feature* CircleThrough(Feature& annotation, Feature& pattern, Feature* centre) {
  Feature* reference = centre && !GivesItsOwnCentre(pattern, *centre) ? centre : nullptr;
  const QORConstructionCode code = reference ? QORReferenceCylinder : QORElementsCylinder;
  const auto belongs = [&](Feature* member) { return std::ranges::count(pattern.Items(TTRSComponents), member) > 0; };
  for (const Feature* dimension : annotation.Items(zeq::BasicDimensions)) {
    Feature* circle = zeq::MainSupportOf(*dimension);
    Feature* geometry = circle ? Feature::Of(circle->Father(), ConstructedType) : nullptr;
    const QORConstructionCode formerCode = geometry ? geometry->Get(constructed::Code) : QORNoConstruction;
    const bool isCircle = formerCode == QORElementsCylinder ||
                          (formerCode == QORReferenceCylinder && geometry->Get(constructed::ReferencedTTRS) == centre);
    Feature* former = isCircle ? geometry->Get(constructed::Source) : nullptr;
    if (!former || std::ranges::none_of(former->Items(TTRSComponents), belongs)) continue;
    if (former != &pattern && MeasuresAlone(annotation, *circle)) {
      geometry->Set(constructed::Code, code);
      geometry->Set(constructed::ReferencedTTRS, reference);
      BuildOn(*geometry, pattern);
      Feature::UpdateChanged();
    }
    if (CanCarryDimension(circle)) return circle;
  }
  Feature* circle = Constructed(*annotation.Father(), code, pattern, reference);
  return CanCarryDimension(circle) ? circle : nullptr;
}

// It keeps them, though its members are told about its axis.
bool HasCoordinates(const Feature& annotation, Feature* circle) {
  return std::ranges::any_of(annotation.Items(zeq::BasicDimensions), [&](const Feature* dimension) {
    return ListedFigure(*dimension, Measure::Distance) && MannerOf(*dimension->Get(zeq::Drawing)).direction &&
           std::ranges::any_of(zeq::MainSupportOf(*dimension)->Items(TTRSComponents),
                               [&](Feature* end) { return IsInLineWith(end, circle, *dimension); });
  });
}

}  // namespace

bool LiesEvenlyAboutAxis(Feature& pattern) {
  const Built circle = Construction(QORElementsCylinder, MembersOf(&pattern));
  return circle && HaveEqualGaps(SpokesAbout(circle->Axis(), pattern.Get(TTRSComponents)));
}

bool LiesOnListedCircle(const Feature& annotation, Feature* element) {
  const Shape shape = ShapeFor(*element);
  return std::ranges::any_of(annotation.Items(zeq::BasicDimensions), [&](const Feature* dimension) {
    if (!ListedFigure(*dimension, Measure::Diameter)) return false;
    const Shape circle = ShapeFor(*zeq::MainSupportOf(*dimension));
    return QORIsNoLength(circle.Axis().DistanceTo(shape.Origin()) - circle.radius) && AreParallel(circle, shape);
  });
}

bool DimensionCircle(Feature& annotation, const Features& datums, const Features& unordered) {
  QORAttempt attempt;
  Feature& set = *annotation.Father();
  const Features members = LocatorsOf(set, InOrderOfCreation(unordered));
  Feature* pattern = FindOrMakeTTRS(*annotation.Document(), LocatorsOf(set, unordered));
  if (!pattern) return false;
  Feature* centre = CentreFor(*pattern, set, datums);
  Feature* circle = CircleThrough(annotation, *pattern, centre);
  if (!circle) return false;
  const QORMathLine axis = AxisInOrderOf(members, ShapeFor(*circle).Axis());
  const std::vector<Spoke> spokes = SpokesAbout(axis, members);
  const bool isCircle = (centre || HaveEqualGaps(spokes)) && !SuitCoordinates(datums, circle, members);
  if (spokes.size() < 2 || (!isCircle && !IsListed(annotation, {circle}, Measure::Diameter))) return false;

  if (!centre) LocateFromDatums(annotation, datums, {circle}, HasCoordinates(annotation, circle));
  const QORMathVector free = QORMathTransformation(axis, spokes.back().gap / 2) * spokes.back().direction;
  if (!IsListed(annotation, {circle}, Measure::Diameter) &&
      std::ranges::any_of(members, std::bind_front(HoldsDistanceFrom, axis, std::cref(annotation))))
    AddDimension(annotation, {circle}, {.type = QORDrwDimDiameter, .valueAt = Beside(circle, free)});
  TurnCircle(annotation, datums, circle, spokes);
  AddPitches(annotation, circle, spokes);
  for (Feature* each : {circle, pattern}) ReleaseSupport(*each);
  return SUCCEEDED(attempt.KeepIf(S_OK));
}

void DimensionAbout(Feature& annotation, const Features& datums, Feature* axis, const Features& members) {
  const QORMathLine line = AxisInOrderOf(members, ShapeFor(*axis).Axis());
  const std::vector<Spoke> spokes = SpokesAbout(line, members);
  if (spokes.empty()) return;
  for (Feature* member : members)
    if (HoldsDistanceFrom(line, annotation, member) && !IsListed(annotation, {axis, member}, Measure::Distance))
      AddDimension(annotation, {axis, member}, {QORDrwDimDistance});
  AddTurn(annotation, datums, axis, spokes);
  AddPitches(annotation, axis, spokes);
}

}  // namespace host
