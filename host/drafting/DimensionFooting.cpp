#include "drafting/DimensionFooting.h"

#include <algorithm>
#include <bit>

#include "drafting/Crowding.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionPlace.h"
#include "drafting/DrawingDepth.h"
#include "drafting/Growth.h"
#include "drafting/Masters.h"
#include "drafting/ShowerKeys.h"
#include "drafting/ValueOnLine.h"
#include "geometry/Extent.h"
#include "geometry/PartOutline.h"
#include "model/Archive.h"
#include "ttrs/RGEStore.h"

namespace host {
namespace {

constexpr double Visible = QORGetDefaultTolerance().distance;
// Beside what the value keeps its place was chosen where it was last put. Outside the part, that is the part: so
// stacked dimensions stay apart, whatever each measures. Beside all that is measured, it is the figure; over that, only
// what its elements have in common: so the depth of a bore stays there when the plate grows.
enum class Ground { Figure, Overlap, Part };
constexpr Attribute<Ground> GroundAlong{"GroundAlong"}, GroundAcross{"GroundAcross"};
constexpr ListKey PartsBeside{"PartsBeside"};  // their outlines, so that the dimension hears of them
// Where the value stands, and how its line runs there.
struct Place {
  QORMathPoint2D foot;
  QORMathVector2D offset, sideways;
};
// The same, and what the view showed of the geometry then.
struct Stance {
  Footing footing;
  Sight sight;
  Place place;
  LineEnds ends;
  double clearance = -1;   // across the line from what it stands beside to the value; negative while that covers it
  double showsCircle = 0;  // 1 while the view shows what is round end on
  QORMathVector2D extent = {};  // of the value
};
// As anybody but its own updates has put it: every update finds its place anew from there. So it is back when all that
// it measures is, whatever lies between.
constexpr Attribute<Stance> ChosenStance{"ChosenStance"};
constexpr Attribute<Stance> LastStance{"LastStance"};
const UndeclaredKeys ofPlace{&GroundAlong, &GroundAcross, &PartsBeside, &ChosenStance, &LastStance};

template <class Numbers>
bool AreAlike(const Numbers& one, const Numbers& other) {
  using Reals = std::array<double, sizeof(Numbers) / sizeof(double)>;
  const auto isSame = [](double a, double b) { return std::abs(a - b) <= QORFunctionEpsg(); };
  return std::ranges::equal(std::bit_cast<Reals>(one), std::bit_cast<Reals>(other), isSame);
}

// Along the measured direction and across.
struct Grounds {
  bool IsBesidePart() const { return along == Ground::Part || across == Ground::Part; }

  Ground along = Ground::Figure, across = Ground::Figure;
};

Grounds GroundsOf(const Feature& dimension) { return {dimension.Get(GroundAlong), dimension.Get(GroundAcross)}; }

// Beyond the ends of the figure at the same distance, between them at the same share.
double Slid(double place, double former, double now) {
  if (place <= 0) return place;
  return place < former ? place * now / former : place + now - former;
}

// As its legs turn, the vertex of an angle may go far away. What lies beside them stays there, and never passes it.
double AlongLegs(double place, double former, double now) {
  if (place >= former) return place + now - former;
  return place > QOREpsg ? now * now / (now + (former - place) * former / place) : place;
}

// Angles from the middle of an arc. Those beyond its ends share the rest of the circle.
double Spread(double angle, double former, double now) {
  const double beyond = QORPI - std::abs(angle);
  if (std::abs(angle) <= former) return angle * now / former;
  return std::copysign(QORPI - beyond * (QORPI - now) / (QORPI - former), angle);
}

// Seen along its axis, what is round looks the same from every side.
bool IsFullCircle(const Shape& shape, const QORMathPlane& plane) {
  return shape.IsClosed() && IsSeenEndOn(shape, plane);
}

std::optional<Footing> ArcOf(const DimensionFigure& figure, const QORMathPlane& plane, bool hasRadius) {
  const QORMathVector2D from = plane.To2D(figure.from - *figure.vertex);
  const QORMathVector2D middle = plane.To2D(figure.middle - *figure.vertex);
  const bool isSeenFromTheSide =
      figure.across.Norm() > 0 && std::abs(figure.across.Normalized() * plane.GetNormal()) < Visible;
  if (isSeenFromTheSide || std::min(from.Norm(), middle.Norm()) < Visible) return std::nullopt;
  return Footing{.origin = plane.To2D(*figure.vertex),
                 .along = middle.Normalized(),
                 .length = hasRadius ? middle.Norm() : 0,
                 .opening = std::abs(middle.GetAngleTo(from)),
                 .reach = middle.Norm()};
}

// Against the outward side of a measured face, so that it doesn't turn round when one face passes the other.
QORMathVector DirectionOf(const DimensionFigure& figure, const MeasuredElements& elements) {
  const QORMathVector measured = figure.to - figure.from;
  const QORMathVector direction = measured.Norm() > QORFunctionEpsg() ? measured : figure.inPlane;
  const Shape& first = elements.front().shape;
  const bool runsOutward =
      first.Is(Shape::Kind::Plane) && first.Direction().IsParallel(direction) && first.Direction() * direction > 0;
  return runsOutward ? -direction : direction;
}

// By which the parts are found whose geometry it measures.
Features ElementsInParts(const Feature& dimension) {
  Features elements;
  for (const Feature* end : EndsOf(dimension))
    if (Feature* element = end->Get(dimend::Element))
      std::ranges::copy(ElementsBehind(*element), std::back_inserter(elements));
  return elements;
}

// Of the parts to which the measured elements belong.
std::optional<Extent> ExtentOfParts(const Feature& dimension, const QORMathLine& line) {
  std::optional<Extent> extent;
  for (Feature* element : ElementsInParts(dimension)) {
    const std::optional<Shape> shape = ShapeAround(*element);
    if (!shape) continue;
    if (!extent) extent = ExtentAlong(*shape, line);
    extent->Include(ExtentAlong(*shape, line));
  }
  return extent;
}

Features OutlinesBeside(const Feature& dimension) {
  Features outlines;
  for (Feature* element : ElementsInParts(dimension)) {
    Feature* outline = OutlineAround(*element);
    if (outline && !std::ranges::count(outlines, outline)) outlines.push_back(outline);
  }
  return outlines;
}

// Of all that is measured, or of what its elements have in common: between those that lie apart, the gap.
Extent ExtentOf(const MeasuredElements& elements, const QORMathLine& line, bool isCommon) {
  Extent whole{QORMathInfinite, -QORMathInfinite}, common{-QORMathInfinite, QORMathInfinite};
  for (const MeasuredElement& each : elements) {
    const Extent extent = ExtentAlong(each.shape, line);
    whole.Include(extent);
    common = {std::max(common.from, extent.from), std::min(common.to, extent.to)};
  }
  return isCommon ? Extent{std::min(common.from, common.to), std::max(common.from, common.to)} : whole;
}

std::optional<Footing> BoxOf(const Feature& dimension, const DimensionFigure& figure, const MeasuredElements& elements,
                             bool isRound, const Grounds& grounds) {
  const QORMathPlane plane = MannerOf(dimension).plane;
  const QORMathVector2D seen = plane.To2D(DirectionOf(figure, elements));
  if (seen.Norm() < QORFunctionEpsg()) return std::nullopt;
  const QORMathVector2D direction = seen.Normalized();
  const QORMathLine along(plane.GetOrigin(), plane.To3D(direction));
  const QORMathLine across(plane.GetOrigin(), plane.To3D(LeftOf(direction)));

  const auto [from, to] = std::minmax({along.GetParameter(figure.from), along.GetParameter(figure.to)});
  Extent length{from, to};
  if (isRound) length.Include(ExtentOf(elements, along, false));
  Extent width = ExtentOf(elements, across, grounds.across == Ground::Overlap);
  if (grounds.along == Ground::Part) length = ExtentOfParts(dimension, along).value_or(length);
  if (grounds.across == Ground::Part) width = ExtentOfParts(dimension, across).value_or(width);
  return Footing{.origin = QORMathPoint2D() + direction * length.from + LeftOf(direction) * width.from,
                 .along = direction,
                 .length = length.to - length.from,
                 .width = width.to - width.from};
}

// Of what is round, the axis is measured.
Extent ExtentOfMeasured(Shape shape, const QORMathLine& line) {
  if (!shape.Is(Shape::Kind::Plane)) shape.radius = shape.secondRadius = 0;
  return ExtentAlong(shape, line);
}

// Of a cone, only the circle where its diameter is taken.
MeasuredElements ElementsBeside(const Feature& dimension) {
  MeasuredElements elements = *MeasuredElementsOf(EndsOf(dimension));
  auto& [shape, side, ring, taken, lead] = elements.front();
  if (!IsSizeOfRound(dimension) || !shape.Is(Shape::Kind::Cone)) return elements;
  const double place = std::clamp(taken, 0.0, shape.length);
  shape.radius = shape.RadiusAt(place);
  shape.frame.SetOrigin(shape.Axis().GetPoint(place));
  shape.length = 0;
  shape.kind = Shape::Kind::Circle;
  return elements;
}

void ShrinkToCentre(DimensionFigure& figure, Shape& shape) {
  figure.inPlane = figure.to - figure.from;
  figure.from = figure.to = shape.Centre();
  shape.radius = shape.secondRadius = 0;
}

std::optional<Footing> FootingOf(const Feature& dimension, const Grounds& grounds) {
  std::optional<DimensionFigure> figure = FigureOf(dimension);
  if (!figure) return std::nullopt;
  const QORMathPlane plane = MannerOf(dimension).plane;
  MeasuredElements elements = ElementsBeside(dimension);
  const Measure measure = MeasureOf(dimension);
  if (figure->vertex) return ArcOf(*figure, plane, measure == Measure::Length);
  const bool isRound = IsSizeOfRound(dimension);
  Shape& first = elements.front().shape;
  const bool isCircle = isRound && IsFullCircle(first, plane);
  // Beside a pin the value keeps clear of the material. A hole has none that could come nearer.
  if (isCircle && grounds.IsBesidePart() && first.hollow) ShrinkToCentre(*figure, first);
  if (!isCircle || grounds.IsBesidePart()) return BoxOf(dimension, *figure, elements, isRound, grounds);
  return Footing{.origin = plane.To2D(measure == Measure::Radius ? figure->from : figure->middle),
                 .length = first.hollow ? 0 : first.radius};
}

// The direction of a distance whose ends pass each other is found the other way round. What is round has none.
Footing InDirection(const QORMathVector2D& along, const Footing& footing, bool isRound) {
  Footing best = footing, turned = footing;
  for (int quarters = 1; quarters < 4; ++quarters) {
    turned = turned.FromNextSide();
    if ((isRound || quarters == 2) && turned.along * along > best.along * along + QORFunctionEpsg()) best = turned;
  }
  return best;
}

void ChooseGrounds(Feature& dimension) {
  const std::optional<Footing> figure = FootingOfFigure(dimension);
  const std::optional<Footing> parts = FootingOf(dimension, {Ground::Part, Ground::Part});
  const bool isBox = figure && parts && figure->opening == 0;
  const auto isOver = [&](const Footing& footing, const QORMathVector2D& direction, double width) {
    const double place = (FootOfValue(dimension) - footing.origin) * direction;
    return place > 0 && place < width;
  };
  const bool isBesidePart = isBox && !isOver(*parts, parts->along, parts->length);
  const bool isAbovePart = isBox && !isOver(*parts, LeftOf(parts->along), parts->width);
  const bool isOverFigure = isBox && isOver(*figure, LeftOf(figure->along), figure->width);
  dimension.Set(GroundAlong, isBesidePart ? Ground::Part : Ground::Figure);
  dimension.Set(GroundAcross, isAbovePart ? Ground::Part : isOverFigure ? Ground::Overlap : Ground::Figure);
  if (!GroundsOf(dimension).IsBesidePart()) dimension.Set(PartsBeside, {});
}

std::optional<Reach> ReachOf(const Feature& dimension) {
  const std::optional<DimensionFigure> figure = FigureOf(dimension);
  const QORMathPlane view = MannerOf(dimension).plane;
  if (!figure || !figure->Suits(view.GetNormal())) return std::nullopt;
  Reach reach{-QORMathInfinite, QORMathInfinite, view.DepthOf(figure->middle)};
  const MeasuredElements elements = *MeasuredElementsOf(EndsOf(dimension));
  for (const MeasuredElement& each : elements) {
    const Extent extent = ExtentAlong(each.shape, {view.GetOrigin(), view.GetNormal()});
    reach.from = std::max(reach.from, extent.from);
    reach.to = std::min(reach.to, extent.to);
  }
  return reach;
}

// Of geometry that tells its sides apart, if there is such.
Sight SightOf(const Feature& dimension) {
  const MeasuredElements elements = *MeasuredElementsOf(EndsOf(dimension));
  const auto withSides = std::ranges::find_if(elements, [](const auto& each) { return !each.shape.IsRoundAbout(); });
  const MeasuredElement& guide = withSides == elements.end() ? elements.front() : *withSides;
  return {MannerOf(dimension).plane, guide.shape.frame};
}

bool HasOnlySpun(const Feature& dimension, const Sight& former) {
  const Sight now = SightOf(dimension);
  return !AreAlike(former, now) && former.ShowsSameNormal(now) &&
         std::ranges::all_of(EndsOf(dimension),
                             [](const Feature* end) { return SpinsUnseen(*end->Get(dimend::Element)); });
}

Place PlaceOf(const Feature& dimension) {
  const bool isTurned = dimension.Find(dim::Sideways);
  return {FootOfValue(dimension), dimension.Get(dim::ValueOffset),
          isTurned ? dimension.Get(dim::Sideways) : QORMathVector2D(1, 0)};
}

bool IsBox(const Footing& footing) { return footing.opening == 0 && footing.along.Norm() > 0; }

double ClearanceOf(const Feature& dimension, const Footing& footing) {
  if (!IsBox(footing) || !HasExtensionLines(dimension)) return -1;
  const NumberFormatInForce format(FormatWhenPlaced(dimension));
  const DrawingBox box = BoxOfDrawing(dimension);
  const auto across = [&](const QORMathPoint2D& corner) { return (corner - footing.origin) * LeftOf(footing.along); };
  const auto [low, high] = std::ranges::minmax(box, {}, across);
  return std::max(across(low) - footing.width, -across(high));
}

// A value that stood clear of what it stands beside goes further off until it does so again.
void KeepClearOfGround(Feature& dimension, const Grounds& grounds, double former) {
  constexpr double Gap = 2;
  const std::optional<Footing> footing = FootingOf(dimension, grounds);
  if (former < 0 || !footing || !IsBox(*footing) || grounds.along == Ground::Part) return;
  const double lacking = std::min(former, Gap) - ClearanceOf(dimension, *footing);
  if (lacking <= QORFunctionEpsg()) return;
  const QORMathVector2D left = LeftOf(footing->along);
  const bool isLeft = (FootOfValue(dimension) - MiddleOf(*footing)) * left > 0;
  MoveDrawing(dimension, left * (isLeft ? lacking : -lacking));
}

std::optional<Stance> StanceOf(const Feature& dimension) {
  const std::optional<Footing> footing = FootingOf(dimension);
  if (!footing) return std::nullopt;
  const NumberFormatInForce format(FormatWhenPlaced(dimension));
  return Stance{*footing,
                SightOf(dimension),
                PlaceOf(dimension),
                LineEndsOf(dimension),
                ClearanceOf(dimension, *footing),
                ShowsCircle(dimension) ? 1.0 : 0.0,
                ExtentOfDrawing(dimension)};
}

// What differs by rounding alone is no change that an undo would have to know of.
template <class Found>
void Note(Feature& dimension, const Attribute<Found>& key, const Found& found) {
  if (!AreAlike(found, dimension.Get(key))) dimension.Set(key, found);
}

// An element that grows beyond the vertex of an angle leaves that what it was.
void ChooseLeads(const Feature& dimension) {
  const std::array<int, 2> leads = FigureOf(dimension)->leads;
  const Features ends = EndsOf(dimension);
  for (std::size_t each = 0; each < std::min(ends.size(), leads.size()); ++each)
    if (ends[each]->Get(dimend::Lead) == 0) ends[each]->Set(dimend::Lead, leads[each]);
}

void ChooseStance(Feature& dimension) {
  if (!FootingOf(dimension)) return;
  ChooseLeads(dimension);
  ChooseGrounds(dimension);
  NoteExtent(dimension);
  ForgetDetour(dimension);
  Note(dimension, ChosenStance, *StanceOf(dimension));
}

void StandLike(Feature& dimension, const Stance& chosen) {
  const Turn turn = chosen.sight.To(SightOf(dimension));
  if (const QORMathVector2D sideways = turn(chosen.place.sideways);
      (sideways - PlaceOf(dimension).sideways).Norm() > QORFunctionEpsg())
    dimension.Set(dim::Sideways, sideways);
  const Footing now = InDirection(turn(chosen.footing.along), *FootingOf(dimension), IsSizeOfRound(dimension));
  const QORMathVector2D offset = turn(chosen.place.offset);
  const QORMathVector2D move =
      chosen.footing.Carry(chosen.place.foot, now, turn) + offset - dimension.Get(DrawingPosition);
  if (move.Norm() > QORFunctionEpsg()) MoveDrawing(dimension, move);
  if ((offset - dimension.Get(dim::ValueOffset)).Norm() > QORFunctionEpsg()) dimension.Set(dim::ValueOffset, offset);
  KeepClearOfEnds(dimension, chosen.ends);
  KeepClearOfGround(dimension, GroundsOf(dimension), chosen.clearance);
}

// What the value read there last has had room, and is no reason to give way when it is back.
Stance ChosenWithLastText(Feature& dimension) {
  Stance chosen = dimension.Get(ChosenStance);
  const Stance last = dimension.Get(LastStance);
  if (AreAlike(last.footing, chosen.footing) && AreAlike(last.place, chosen.place)) {
    std::tie(chosen.ends, chosen.clearance, chosen.extent) = std::tie(last.ends, last.clearance, last.extent);
    Note(dimension, ChosenStance, chosen);
  }
  return chosen;
}

void FollowInPlane(Feature& dimension) {
  const std::optional<Stance> found = StanceOf(dimension);
  if (!found) return;
  if (!dimension.Find(LastStance)) return ChooseStance(dimension);
  Stance chosen = dimension.Get(LastStance);
  if (AreAlike(*found, chosen)) return;
  // In a group, its master moves it.
  const bool follows = dimension.Get(dim::ConstantOffset) && !LinkToMaster(dimension);
  const bool isPutAnew = !follows || chosen.sight.IsUnknown() || !AreAlike(found->place, chosen.place);
  if (isPutAnew)
    std::tie(chosen.place, chosen.ends, chosen.clearance) = std::tuple(found->place, LineEnds(), -1);
  else
    chosen = ChosenWithLastText(dimension);
  if (HasOnlySpun(dimension, chosen.sight)) {
    chosen.sight = found->sight;
    dimension.Set(ChosenStance, chosen);
  }
  if (follows) StandLike(dimension, chosen);
  if (isPutAnew) return ChooseStance(dimension);
  NoteMoved(dimension);
  if (const Stance now = *StanceOf(dimension); !AreAlike(now, chosen))
    AreAlike(now.footing, chosen.footing) ? NoteGrown(dimension) : NoteCarried(dimension);
}

void NoteReach(Feature& dimension) {
  if (const std::optional<Reach> reach = ReachOf(dimension)) Note(dimension, LastReach, *reach);
}

void FollowAcrossPlane(Feature& dimension) {
  const std::optional<Reach> now = ReachOf(dimension);
  const Feature* annotation = now && dimension.Find(LastReach) ? ShownBy(dimension) : nullptr;
  if (!annotation) return;
  const Reach before = dimension.Get(LastReach);
  const double change = std::max(
      {std::abs(now->middle - before.middle), std::abs(now->from - before.from), std::abs(now->to - before.to)});
  const double depth = annotation->Get(shower::Depth);
  if (change > QORFunctionEpsg()) KeepInReach(dimension, before.Holds(depth) ? depth : before.middle);
}

// What a value has kept beside the part may lie behind that now, seen from its figure.
QORMathPoint2D OnNearSide(QORMathPoint2D foot, const Feature& dimension, const Footing& part, const Grounds& grounds) {
  const std::optional<Footing> figure = FootingOfFigure(dimension);
  const auto turnBack = [&](Ground ground, const QORMathVector2D& axis, double extent) {
    const double place = (foot - part.origin) * axis, middle = (MiddleOf(*figure) - part.origin) * axis;
    const double opposite = extent - place;
    if (ground == Ground::Part && std::abs(opposite - middle) < std::abs(place - middle) / 2)
      foot = foot + axis * (opposite - place);
  };
  if (!figure || part.along.Norm() == 0) return foot;
  turnBack(grounds.along, part.along, part.length);
  turnBack(grounds.across, LeftOf(part.along), part.width);
  return foot;
}

}  // namespace

QORMathPoint2D MiddleOf(const Footing& footing) {
  if (footing.opening > 0 || footing.along.Norm() == 0) return footing.origin;
  return footing.origin + footing.along * (footing.length / 2) + LeftOf(footing.along) * (footing.width / 2);
}

std::optional<Footing> FootingOf(const Feature& dimension) {
  std::optional<Footing> footing = FootingOf(dimension, GroundsOf(dimension));
  if (footing) footing->isAskew = !FigureOf(dimension)->Suits(MannerOf(dimension).plane.GetNormal());
  return footing;
}

std::optional<Footing> FootingOfFigure(const Feature& dimension) { return FootingOf(dimension, {}); }

bool Reach::Holds(double depth) const {
  return depth >= from - QORGetDefaultTolerance().distance && depth <= to + QORGetDefaultTolerance().distance;
}

QORMathPoint2D Footing::Carry(const QORMathPoint2D& point, const Footing& to, const Turn& turn) const {
  const QORMathVector2D offset = point - origin;
  const bool isCircle = along.Norm() == 0, isArc = opening > 0;
  const bool isOfOneForm = isCircle == (to.along.Norm() == 0) && isArc == (to.opening > 0);
  if (!isOfOneForm || isAskew > 0 || to.isAskew > 0) return MiddleOf(to) + turn(point - MiddleOf(*this));
  if (isCircle) return to.origin + turn(offset).Normalized() * Slid(offset.Norm(), length, to.length);
  if (isArc) {
    const bool hasOpened = std::abs(opening - to.opening) > QORFunctionEpsg();
    const double angle = along.GetAngleTo(offset) * (turn.IsOver() ? -1 : 1);
    return to.origin +
           to.along.Turned(Spread(angle, opening, to.opening)) *
               (hasOpened ? AlongLegs(offset.Norm(), reach, to.reach) : Slid(offset.Norm(), length, to.length));
  }
  const double across = offset * LeftOf(along);
  return to.origin + to.along * Slid(offset * along, length, to.length) +
         LeftOf(to.along) * Slid(turn.IsOver() ? width - across : across, width, to.width);
}

Footing Footing::SeenIn(const QORMathPlane& former, const QORMathPlane& plane) const {
  Footing seen = *this;
  seen.origin = plane.To2D(former.To3D(origin));
  seen.along = plane.To2D(former.To3D(along));
  // What lay to the left lies to the right now.
  if (former.GetNormal() * plane.GetNormal() < 0) seen.origin = seen.origin - LeftOf(seen.along) * width;
  return seen;
}

Footing Footing::ReadLike(const Footing& other) const {
  const auto runsBackwards = [](const QORMathVector2D& direction) {
    return direction.x < -QORFunctionEpsg() || (direction.x <= QORFunctionEpsg() && direction.y < 0);
  };
  return runsBackwards(along) == runsBackwards(other.along) ? *this : FromNextSide().FromNextSide();
}

Footing Footing::FromNextSide() const {
  if (opening > 0 || along.Norm() == 0) return *this;
  Footing next = *this;
  next.origin = origin + along * length;
  next.along = LeftOf(along);
  std::swap(next.length, next.width);
  return next;
}

void PutHere(Feature& dimension) {
  TellDirection(dimension);
  ChooseStance(dimension);
  NoteStance(dimension);
  NoteReach(dimension);
}

void ForgetSight(Feature& dimension) {
  if (!dimension.Find(LastStance)) return;
  Stance last = dimension.Get(LastStance);
  last.sight = {};
  dimension.Set(LastStance, last);
}

void FollowFigure(Feature& dimension) {
  TellDirection(dimension);
  FollowInPlane(dimension);
  NoteStance(dimension);
  FollowAcrossPlane(dimension);
  NoteReach(dimension);
}

void CarryFooting(Feature& dimension, const QORMathPlane& former, const QORMathPlane& plane) {
  const auto seen = [&](const auto& place) { return plane.To2D(former.To3D(place)); };
  const Turn turn{seen(QORMathVector2D(1, 0)), seen(QORMathVector2D(0, 1))};
  const auto carried = [&](const Place& place) {
    return Place{seen(place.foot), seen(place.offset), seen(place.sideways)};
  };
  const Place place = PlaceOf(dimension);
  dimension.Set(dim::ValueOffset, seen(place.offset));
  dimension.Set(dim::Sideways, seen(place.sideways));
  for (const auto* key : {&ChosenStance, &LastStance})
    if (dimension.Find(*key)) {
      const Stance stance = dimension.Get(*key);
      dimension.Set(
          *key, {stance.footing.SeenIn(former, plane), stance.sight.After(turn), carried(stance.place), stance.ends});
    }
  if (const Reach reach = dimension.Get(LastReach); turn.IsOver() && dimension.Find(LastReach))
    dimension.Set(LastReach, {-reach.to, -reach.from, -reach.middle});
  TellDirection(dimension);
  const std::optional<Footing> now = FootingOf(dimension);
  if (!now) return;
  const QORMathVector2D along = dimension.Get(LastStance).footing.along;
  const double turned = now->opening > 0 ? (now->along - along).Norm() : std::abs(LeftOf(now->along) * along);
  // A circle has no direction of its own, and an angle at an upright line may lie on its other side now.
  if (turned > QORFunctionEpsg()) ChooseStance(dimension);
  NoteStance(dimension);
}

void NoteStance(Feature& dimension) {
  // A copy in another document stands beside the part there.
  if (GroundsOf(dimension).IsBesidePart()) dimension.Set(PartsBeside, OutlinesBeside(dimension));
  if (const std::optional<Stance> stance = StanceOf(dimension)) Note(dimension, LastStance, *stance);
}

bool IsWherePut(const Feature& dimension) { return AreAlike(PlaceOf(dimension), dimension.Get(ChosenStance).place); }

void StandLike(Feature& dimension, const Feature& former) {
  if (!former.Find(LastStance)) return;
  const Stance last = former.Get(LastStance);
  if (FigureOf(dimension) && ShowsCircle(dimension) != (last.showsCircle > 0)) return PutBesideFigure(dimension);
  Grounds grounds = GroundsOf(former);
  Footing before = last.footing;
  // At the same distance from one part, the two could cover each other.
  if (const auto figure = FootingOfFigure(former); figure && &dimension != &former && grounds.IsBesidePart())
    std::tie(before, grounds) = std::tuple(*figure, Grounds());
  const std::optional<Footing> now = FootingOf(dimension, grounds);
  if (!now) return;
  const QORMathVector2D offset = dimension.Get(dim::ValueOffset);
  const QORMathPoint2D foot = before.Carry(former.Get(DrawingPosition) - offset, now->ReadLike(before));
  dimension.Set(DrawingPosition, OnNearSide(foot, dimension, *now, grounds) + offset);
  KeepClearOfEnds(dimension, last.ends);
  KeepClearOfGround(dimension, grounds, last.clearance);
}

void StandBesideNewFigure(Feature& dimension) {
  StandLike(dimension, dimension);
  PutHere(dimension);
}

std::optional<double> DepthToReachFigure(const Feature& dimension, const QORMathPlane& plane) {
  const std::optional<Reach> reach = ReachOf(dimension);
  const double depth = MannerOf(dimension).plane.DepthOf(plane.GetOrigin());
  return !reach || reach->Holds(depth) ? std::nullopt : std::optional(reach->middle);
}

std::array<QORMathPoint2D, 2> StartsOfExtensionLines(const Feature& dimension) {
  const std::array line = DimensionLineOf(dimension);
  const std::optional<DimensionFigure> figure = DrawnFigureOf(dimension);
  if (!figure) return {line.front(), line.back()};
  const QORMathPlane plane = PlaneOfDrawing(dimension);
  const MeasuredElements elements = ElementsBeside(dimension);
  const Measure measure = MeasureOf(dimension);
  // An odd sector begins at the second leg.
  const bool isSwapped = measure == Measure::Angle && dimension.Get(dim::Sector) % 2 == 1;
  const auto startOf = [&](std::size_t end, const QORMathPoint& measured, const QORMathPoint2D& endOfLine) {
    const QORMathPoint2D start = plane.To2D(measured);
    const QORMathVector2D extension = endOfLine - start;
    if (measure == Measure::Length || measure == Measure::Chamfer || extension.Norm() < QORFunctionEpsg()) return start;
    const Shape& shape = elements[std::min(isSwapped ? 1 - end : end, elements.size() - 1)].shape;
    const Extent outline = ExtentOfMeasured(shape, {measured, plane.To3D(extension)});
    return start + extension.Normalized() * std::clamp(extension.Norm(), outline.from, outline.to);
  };
  const bool isShortened = dimension.Get(dim::ShownShare) < 1;
  return {isShortened ? line.front() : startOf(0, figure->from, line.front()), startOf(1, figure->to, line.back())};
}

}  // namespace host
