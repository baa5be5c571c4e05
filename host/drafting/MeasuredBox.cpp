#include "drafting/MeasuredBox.h"

#include <algorithm>
#include <cmath>

#include "drafting/DimensionDrawingStore.h"
#include "geometry/Extent.h"
#include "geometry/PartOutline.h"
#include "geometry/ProductStore.h"
#include "ttrs/RGEStore.h"

namespace host {
namespace {

constexpr double Visible = QORGetDefaultTolerance().distance;
// Beyond the ends of the figure at the same distance, between them at the same share.
double Slid(double place, double former, double now) {
  if (place <= 0) return place;
  return place < former ? place * now / former : place + now - former;
}

// As the legs of an angle turn, its vertex may go far away. A value beside the legs stays there, and never passes the
// vertex.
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

std::optional<MeasuredBox> ArcOf(const DimensionFigure& figure, const QORMathPlane& plane, bool hasRadius) {
  const QORMathVector2D from = plane.To2D(figure.from - *figure.vertex);
  const QORMathVector2D middle = plane.To2D(figure.middle - *figure.vertex);
  const bool isSeenFromTheSide =
      figure.across.Norm() > 0 && std::abs(figure.across.Normalized() * plane.GetNormal()) < Visible;
  if (isSeenFromTheSide || std::min(from.Norm(), middle.Norm()) < Visible) return std::nullopt;
  return MeasuredBox{.origin = plane.To2D(*figure.vertex),
                     .along = middle.Normalized(),
                     .length = hasRadius ? middle.Norm() : 0,
                     .opening = std::abs(middle.GetAngleTo(from)),
                     .reach = middle.Norm()};
}

// The measured direction, against the outward side of a measured face: so it doesn't turn round when one face passes
// the other.
QORMathVector DirectionOf(const DimensionFigure& figure, const MeasuredElements& elements) {
  const QORMathVector measured = figure.to - figure.from;
  const QORMathVector direction = measured.Norm() > QORFunctionEpsg() ? measured : figure.inPlane;
  const Shape& first = elements.front().shape;
  const bool runsOutward =
      first.Is(Shape::Kind::Plane) && first.Direction().IsParallel(direction) && first.Direction() * direction > 0;
  return runsOutward ? -direction : direction;
}

// The elements by which the parts are found whose geometry the dimension measures.
Features ElementsInParts(const Feature& dimension) {
  Features elements;
  for (const Feature* end : EndsOf(dimension))
    if (Feature* element = end->Get(dimend::Element))
      std::ranges::copy(ElementsBehind(*element), std::back_inserter(elements));
  return elements;
}

// How far the parts to which the measured elements belong reach along the line.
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

// How far all measured elements reach along the line, or what they have in common: between elements that lie apart, the
// gap.
Extent ExtentOf(const MeasuredElements& elements, const QORMathLine& line, bool isCommon) {
  Extent whole{QORMathInfinite, -QORMathInfinite}, common{-QORMathInfinite, QORMathInfinite};
  for (const MeasuredElement& each : elements) {
    const Extent extent = ExtentAlong(each.shape, line);
    whole.Include(extent);
    common = {std::max(common.from, extent.from), std::min(common.to, extent.to)};
  }
  return isCommon ? Extent{std::min(common.from, common.to), std::max(common.from, common.to)} : whole;
}

const Feature* MeasuredAt(const Feature& end) {
  const Feature* element = end.Get(dimend::Element);
  return element->Is(ConnectorType) ? element->Get(connector::Element) : element;
}

std::optional<MeasuredBox> BoxOf(const Feature& dimension, const DimensionFigure& figure,
                                 const MeasuredElements& elements, bool isRound,
                                 const std::optional<BesidePart>& beside) {
  const QORMathPlane plane = MannerOf(dimension).plane;
  const QORMathVector2D seen = plane.To2D(DirectionOf(figure, elements));
  if (seen.Norm() < QORFunctionEpsg()) return std::nullopt;
  const QORMathVector2D direction = seen.Normalized();
  const QORMathLine along(plane.GetOrigin(), plane.To3D(direction));
  const QORMathLine across(plane.GetOrigin(), plane.To3D(LeftOf(direction)));

  const auto [from, to] = std::minmax({along.GetParameter(figure.from), along.GetParameter(figure.to)});
  Extent length{from, to};
  if (isRound) length.Include(ExtentOf(elements, along, false));
  Extent width = ExtentOf(elements, across, beside.has_value());
  if (beside && beside->along) length = ExtentOfParts(dimension, along).value_or(length);
  if (beside && beside->across) width = ExtentOfParts(dimension, across).value_or(width);
  return MeasuredBox{.origin = QORMathPoint2D() + direction * length.from + LeftOf(direction) * width.from,
                     .along = direction,
                     .length = length.to - length.from,
                     .width = width.to - width.from};
}

// Of a round element, the axis is measured.
Extent ExtentOfMeasured(Shape shape, const QORMathLine& line) {
  if (!shape.Is(Shape::Kind::Plane)) shape.radius = shape.secondRadius = 0;
  return ExtentAlong(shape, line);
}

// The line in which a section through the axis cuts the wall of the cone: the leg of an angle runs along it. Beyond the
// apex, the wall is on the other side.
Shape WallThrough(const QORMathPoint& onLeg, const Shape& cone) {
  const double radius = cone.RadiusAt(cone.Axis().GetParameter(onLeg));
  const QORMathVector side = (onLeg - cone.Axis().Project(onLeg)).Normalized() * std::copysign(1, radius);
  const auto wallAt = [&](double place) { return cone.Axis().GetPoint(place) + side * cone.RadiusAt(place); };
  return Shape::Line(wallAt(0), wallAt(cone.length));
}

// Whether the dimension ends at a constructed plane, such as one through the axis of a pattern. The plane isn't seen,
// but the hole at its far end is.
bool IsConstructed(const Feature& end) {
  const Feature* measured = MeasuredAt(end);
  return measured && measured->Is(ShapedType) && !measured->Is(ElementType);
}

QORMathPoint FarEndOf(const Shape& leg, const QORMathPoint& vertex, const QORMathPoint& onLeg) {
  const QORMathLine line(vertex, (onLeg - vertex).Normalized());
  return line.GetPoint(ExtentOfMeasured(leg, line).to);
}

// Of a cone, only the circle where its diameter is taken.
MeasuredElements ElementsBeside(const Feature& dimension) {
  MeasuredElements elements = *MeasuredElementsOf(EndsOf(dimension));
  Shape& shape = elements.front().shape;
  if (!IsSizeOfRound(dimension) || !shape.Is(Shape::Kind::Cone)) return elements;
  const double place = std::clamp(elements.front().place, 0.0, shape.length);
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

// The centre of the dimension line, if the line is an arc.
std::optional<QORMathPoint2D> CentreOfArc(const Feature& dimension) {
  // The lines of all other dimensions are straight, and there are thousands.
  if (const Measure measure = MeasureOf(dimension); measure != Measure::Angle && measure != Measure::Length)
    return std::nullopt;
  const std::optional<DimensionFigure> figure = DrawnFigureOf(dimension);
  if (!figure || !figure->vertex) return std::nullopt;
  const auto line = DimensionLineOf(dimension);
  const QORMathPoint2D centre = MannerOf(dimension).plane.To2D(*figure->vertex);
  const double radius = centre.DistanceTo(line[1]);
  const bool isArc = !QORIsNoLength(radius) && QORIsNoLength(centre.DistanceTo(line[0]) - radius);
  return isArc ? std::optional(centre) : std::nullopt;
}

}  // namespace

QORMathPoint2D MiddleOf(const MeasuredBox& box) {
  if (box.opening > 0 || box.along.Norm() == 0) return box.origin;
  return box.origin + box.along * (box.length / 2) + LeftOf(box.along) * (box.width / 2);
}

Features OutlinesBeside(const Feature& dimension) {
  Features outlines;
  for (Feature* element : ElementsInParts(dimension)) {
    Feature* outline = OutlineAround(*element);
    if (outline && !std::ranges::count(outlines, outline)) outlines.push_back(outline);
  }
  return outlines;
}

std::optional<MeasuredBox> MeasuredBoxOf(const Feature& dimension, const std::optional<BesidePart>& beside) {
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
  const bool isBesidePart = beside && (beside->along || beside->across);
  if (isCircle && isBesidePart && first.hollow) ShrinkToCentre(*figure, first);
  if (!isCircle || isBesidePart) return BoxOf(dimension, *figure, elements, isRound, beside);
  return MeasuredBox{.origin = plane.To2D(measure == Measure::Radius ? figure->from : figure->middle),
                     .length = first.hollow ? 0 : first.radius};
}

QORMathPoint2D MeasuredBox::Carry(const QORMathPoint2D& point, const MeasuredBox& to, const Turn& turn) const {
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

MeasuredBox MeasuredBox::ReadLike(const MeasuredBox& other) const {
  const auto runsBackwards = [](const QORMathVector2D& direction) {
    return direction.x < -QORFunctionEpsg() || (direction.x <= QORFunctionEpsg() && direction.y < 0);
  };
  return runsBackwards(along) == runsBackwards(other.along) ? *this : FromNextSide().FromNextSide();
}

MeasuredBox MeasuredBox::FromNextSide() const {
  if (opening > 0 || along.Norm() == 0) return *this;
  MeasuredBox next = *this;
  next.origin = origin + along * length;
  next.along = LeftOf(along);
  std::swap(next.length, next.width);
  return next;
}

Points2D CourseOfLine(const Feature& dimension) {
  const auto [first, middle, last] = DimensionLineOf(dimension);
  const std::optional<QORMathPoint2D> centre = CentreOfArc(dimension);
  if (!centre) return {first, middle, last};
  constexpr int ChordsToMiddle = 6;
  const QORMathVector2D toMiddle = middle - *centre;
  const double half = toMiddle.GetAngleTo(last - *centre);
  Points2D course;
  for (int each = -ChordsToMiddle; each <= ChordsToMiddle; ++each)
    course.push_back(*centre + toMiddle.Turned(half * each / ChordsToMiddle));
  return course;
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
  const Features ends = EndsOf(dimension);
  const auto startOf = [&](std::size_t end, const QORMathPoint& measured, const QORMathPoint2D& endOfLine) {
    const QORMathPoint2D start = plane.To2D(measured);
    const std::size_t element = std::min(isSwapped ? 1 - end : end, elements.size() - 1);
    const Shape& shape = elements[element].shape;
    if (measure == Measure::Angle && IsConstructed(*ends[element]))
      return plane.To2D(FarEndOf(shape, *figure->vertex, measured));
    const QORMathVector2D extension = endOfLine - start;
    if (measure == Measure::Length || measure == Measure::Chamfer || extension.Norm() < QORFunctionEpsg()) return start;
    const bool isOnWall = measure == Measure::Angle && shape.Is(Shape::Kind::Cone);
    const Extent outline =
        ExtentOfMeasured(isOnWall ? WallThrough(measured, shape) : shape, {measured, plane.To3D(extension)});
    return start + extension.Normalized() * std::clamp(extension.Norm(), outline.from, outline.to);
  };
  const bool isShortened = dimension.Get(dim::ShownShare) < 1;
  return {isShortened ? line.front() : startOf(0, figure->from, line.front()), startOf(1, figure->to, line.back())};
}

}  // namespace host
