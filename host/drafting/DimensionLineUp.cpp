/*
 * Measures how a dimension line lies to its geometry and to other dimensions, and shifts the
 * drawing to line it up, set its distance or slide its value. CourseOf reduces a straight line or
 * an arc to a foot, an outward direction and a distance, on which CanLineUp, LineUp and
 * SetDistanceOfLine work. The queries for free places and extensions use the ends of the line and
 * the box of the drawing instead. Changes go through MoveDrawing, and FunnelPast also sets the
 * funnel's attributes.
 */
#include "drafting/DimensionLineUp.h"

#include <algorithm>

#include "drafting/DimensionDrawingStore.h"
#include "drafting/Masters.h"
#include "drafting/MeasuredBox.h"
#include "geometry/Extent.h"
#include "geometry/PartOutline.h"
#include "math/Segment.h"
#include "ttrs/RGEStore.h"

namespace host {
namespace {

// A dimension line as it lies to its geometry, in the view.
struct LineCourse {
  std::optional<QORMathPoint2D> centre;  // of an arc
  QORMathPoint2D foot;                   // of the value
  QORMathVector2D outward;               // at the foot, away from the geometry; zero for a line that is seen end on
  // Not negative for a straight line, whose outward direction is turned to suit. For an arc,
  // outward always leads away from the centre, so the distance is negative when the arc runs
  // inside what is measured.
  double distance = 0;                   // from the geometry
};

LineCourse CourseOf(const Feature& dimension) {
  const std::optional<DimensionFigure> figure = FigureOf(dimension);
  if (!figure) return {};
  const QORMathPlane plane = PlaneOfDrawing(dimension);
  const QORMathPoint2D foot = FootOfValue(dimension);
  const QORMathPoint2D middle = plane.To2D(figure->middle);
  if (figure->vertex) {
    const QORMathPoint2D centre = plane.To2D(*figure->vertex);
    return {centre, foot, (foot - centre).Normalized(), centre.DistanceTo(foot) - centre.DistanceTo(middle)};
  }
  // The perpendicular may point to the wrong side. With across (0, 1) and the foot 8 below the
  // middle, the distance is -8; outward becomes (0, -1) and the distance 8.
  const QORMathVector2D across = plane.To2D(figure->to - figure->from).Normalized().Turned(QORPI / 2);
  const double distance = (foot - middle) * across;
  return {std::nullopt, foot, distance < -QORFunctionEpsg() ? -across : across, std::abs(distance)};
}

// How far the point lies ahead of the value.
double AheadOfValue(const Feature& dimension, const QORMathPoint2D& point) {
  // Positive towards the last end of the line, negative towards the first.
  return (point - dimension.Get(DrawingPosition)) * AlongLineOf(dimension);
}

// How far the point has to go to leave the drawing behind at that distance; nothing when the way passes beside the
// drawing.
double WayPastPoint(const Feature& drawing, const QORMathPoint2D& point, const QORMathVector2D& way, double distance) {
  double ahead = -QORMathInfinite, left = ahead, right = ahead;
  for (const QORMathPoint2D& corner : BoxOfDrawing(drawing)) {
    ahead = std::max(ahead, (corner - point) * way);
    left = std::max(left, (corner - point) * way.Turned(QORPI / 2));
    right = std::max(right, (corner - point) * way.Turned(-QORPI / 2));
  }
  // The way is free if all corners lie at least the distance to one side of it. Otherwise the
  // farthest corner counts: 12 ahead with a distance of 3 makes 15. A drawing that lies far enough
  // behind the point gives 0.
  return std::min(left, right) <= -distance ? 0 : std::max(ahead + distance, 0.0);
}

void SlideValue(Feature& dimension, double length) { MoveDrawing(dimension, AlongLineOf(dimension) * length); }

// A radius always answers with its last end, whatever the side. So does a line that is square to
// the side.
QORMathPoint2D EndOf(const std::array<QORMathPoint2D, 3>& line, const Feature& dimension, const QORMathVector2D& side) {
  const bool isFirst = MeasureOf(dimension) != Measure::Radius && (line[2] - line[0]) * side < 0;
  return isFirst ? line[0] : line[2];
}

// How far the parts whose geometry is measured reach from the point.
double ReachOfParts(const Feature& dimension, const QORMathPoint2D& point, const QORMathVector2D& outward) {
  const QORMathPlane plane = PlaneOfDrawing(dimension);
  const QORMathLine line(plane.To3D(point), plane.To3D(outward));
  // Starting from 0, the result is never negative: parts that end before the point don't pull the
  // line inwards.
  double reach = 0;
  for (const Feature* end : EndsOf(dimension)) {
    Feature* measured = end->Get(dimend::Element);
    for (const Feature* element : measured ? ElementsBehind(*measured) : Features())
      if (const std::optional<Shape> part = ShapeAround(*element)) reach = std::max(reach, ExtentAlong(*part, line).to);
  }
  return reach;
}

}  // namespace

QORMathVector2D AlongLineOf(const Feature& dimension) {
  const auto line = DimensionLineOf(dimension);
  return (line[2] - line[0]).Normalized();
}

bool CanLineUp(const Feature& dimension, const Feature& reference) {
  if (&dimension == &reference || dimension.Father() != reference.Father()) return false;
  // Lines that turn about a centre, as CentreOfLine tells, can't be lined up, neither as the one
  // moved nor as the reference.
  if (CentreOfLine(dimension) || CentreOfLine(reference)) return false;
  const LineCourse own = CourseOf(dimension), other = CourseOf(reference);
  if (own.centre || other.centre)
    return own.centre && other.centre && own.centre->DistanceTo(*other.centre) < QORFunctionEpsg();
  // Both directions have unit length, so a product near 1 or -1 means parallel; the lines may lie
  // on opposite sides of their geometry.
  return std::abs(own.outward * other.outward) > 1 - QORFunctionEpsg();
}

bool LineUp(Feature& dimension, const Feature& reference, double offset) {
  if (!CanLineUp(dimension, reference)) return false;
  const LineCourse own = CourseOf(dimension), other = CourseOf(reference);
  // For arcs the radii are compared: from 30 to a reference at 40 with an offset of 10, 20 is
  // lacking. For straight lines the reference's outward direction is used, not the dimension's
  // own, since the offset has to lead away from the reference's geometry even when the two face
  // opposite ways.
  const double lacking = own.centre ? own.centre->DistanceTo(other.foot) - own.centre->DistanceTo(own.foot) + offset
                                    : (other.foot - own.foot) * other.outward + offset;
  if (std::abs(lacking) > QORFunctionEpsg())
    MoveDrawing(dimension, (own.centre ? own.outward : other.outward) * lacking);
  return true;
}

void SetDistanceOfLine(Feature& dimension, double distance) {
  if (!HasExtensionLines(dimension)) return;
  const LineCourse course = CourseOf(dimension);
  // Back from the foot to the level of what is measured. If the line is 12 away, the part reaches
  // 4 beyond that level and 10 is wanted, the line moves by 4 + 10 - 12 = 2.
  const QORMathPoint2D measured = course.foot - course.outward * course.distance;
  const double outline = course.centre ? 0 : ReachOfParts(dimension, measured, course.outward);
  MoveDrawing(dimension, course.outward * (outline + distance - course.distance));
}

// How far ahead of the place extension lines come down to the dimension line, through a text that would stand on it.
Reals LinesFromAbove(const Feature& dimension, const QORMathPoint2D& place, const QORMathVector2D& way) {
  if (!HasExtensionLines(dimension)) return {};
  const QORMathVector2D up = DirectionOfDrawing(dimension).Turned(QORPI / 2);
  const auto starts = StartsOfExtensionLines(dimension);
  const auto line = DimensionLineOf(dimension);
  Reals ahead;
  for (const auto& [start, end] : {std::pair(starts.front(), line.front()), {starts.back(), line.back()}})
    if ((start - end) * up > QORFunctionEpsg()) ahead.push_back((end - place) * way);
  // Negative entries lie behind the place. FreePlaceOnLine needs the ascending order, as it passes
  // the lines one after the other.
  std::ranges::sort(ahead);
  return ahead;
}

QORMathPoint2D FreePlaceOnLine(const Feature& dimension, const QORMathPoint2D& near) {
  const LineCourse course = CourseOf(dimension);
  const auto line = DimensionLineOf(dimension);
  const QORMathVector2D reading = DirectionOfDrawing(dimension);
  // The line counts as level while it is less than 45 degrees off the reading direction, either
  // way round. Otherwise the search starts at the value and goes along the reading direction.
  const bool isLevel = !course.centre && std::abs(AlongLineOf(dimension) * reading) > std::sqrt(0.5);
  const QORMathVector2D along = isLevel ? AlongLineOf(dimension) : reading;
  QORMathPoint2D place = Segment2D{line[0], line[2]}.Nearest(near);
  // The value may have left the line, so the stretch from the middle of the line to its foot
  // counts as line, too.
  const QORMathPoint2D beforeValue = Segment2D{line[1], course.foot}.Nearest(near);
  if (beforeValue.DistanceTo(near) < place.DistanceTo(near)) place = beforeValue;
  if (!isLevel) place = dimension.Get(DrawingPosition);

  // The dimension itself is the first obstacle, so the place also clears its own value. The cast
  // only serves the list's type; the drawings are just read here.
  Features present{const_cast<Feature*>(&dimension)};
  if (const Feature* annotation = ShownBy(dimension))
    std::ranges::copy(DrawingsLinkedTo(*annotation), std::back_inserter(present));
  const double size = dimension.Get(TextSize);
  const auto wayPastAll = [&](const QORMathVector2D& outward) {
    double way = 0;
    for (const Feature* each : present) way = std::max(way, WayPastPoint(*each, place, outward, size));
    // Each line that is too near pushes the way on, perhaps up to the next one: with a size of 3
    // and a way of 8, a line at 10 makes it 13, and one at 14 then makes it 17.
    for (const double line : LinesFromAbove(dimension, place, outward))
      if (std::abs(line - way) < size - QORFunctionEpsg()) way = line + size;
    return outward * way;
  };
  const QORMathVector2D outward = along * (isLevel && AheadOfValue(dimension, place) < 0 ? -1 : 1);
  const QORMathVector2D toThisSide = wayPastAll(outward), toTheOther = wayPastAll(-outward);
  // The side away from the value is preferred; the other must be shorter by more than one text
  // size. At a size of 3.5, a way of 14 wins over one of 20, but 17 doesn't.
  return place + (toTheOther.Norm() + size < toThisSide.Norm() ? toTheOther : toThisSide);
}

QORMathPoint2D EndOfLine(const Feature& dimension, const QORMathVector2D& side) {
  return EndOf(DimensionLineOf(dimension), dimension, side);
}

// Goes on from the end of the line as far as the drawing's box reaches past it. If the box ends
// before, the result is the end itself.
QORMathPoint2D StartOfExtension(const Feature& dimension, const QORMathVector2D& side) {
  const auto line = DimensionLineOf(dimension);
  const QORMathPoint2D end = EndOf(line, dimension, side);
  const QORMathVector2D outward = (end - line[1]).Normalized();
  double beyond = 0;
  for (const QORMathPoint2D& corner : BoxOfDrawing(dimension)) beyond = std::max(beyond, (corner - end) * outward);
  return end + outward * beyond;
}

bool HasValueBeyond(const Feature& dimension, const QORMathVector2D& side) {
  const auto line = DimensionLineOf(dimension);
  const QORMathPoint2D end = EndOf(line, dimension, side);
  // For a radius both sides give the same end, so the answer is false. Otherwise the whole box
  // must lie beyond the end; a value that straddles it doesn't count.
  return end.DistanceTo(EndOf(line, dimension, -side)) > QORFunctionEpsg() &&
         std::ranges::all_of(BoxOfDrawing(dimension), [&](const auto& corner) { return (corner - end) * side > 0; });
}

std::optional<QORMathVector2D> WayOfExtension(const Feature& dimension) {
  const auto line = DimensionLineOf(dimension);
  const QORMathVector2D along = AlongLineOf(dimension), reading = DirectionOfDrawing(dimension);
  // A middle that lies off the chord between the ends betrays an arc.
  if (along.Norm() == 0 || !QORIsNoLength(Segment2D{line[0], line[2]}.DistanceTo(line[1]))) return std::nullopt;
  const double ahead = along * reading;
  // For a line square to the reading direction the product says nothing, so the way that leads up,
  // as the value is read, is taken.
  const bool runsBack = std::abs(ahead) > QORFunctionEpsg() ? ahead < 0 : along * reading.Turned(QORPI / 2) < 0;
  const QORMathVector2D way = runsBack ? -along : along;
  const auto lengthOf = [&](const QORMathVector2D& side) {
    return StartOfExtension(dimension, side).DistanceTo(EndOfLine(dimension, side));
  };
  // If the value sticks out further on the chosen side than on the other, the extension goes the
  // other way.
  return lengthOf(way) > lengthOf(-way) + QORFunctionEpsg() ? -way : way;
}

void AlignValueWith(Feature& dimension, const Feature& reference) {
  SlideValue(dimension, AheadOfValue(dimension, reference.Get(DrawingPosition)));
}

void PutValueAtEnd(Feature& dimension) {
  SlideValue(dimension, AheadOfValue(dimension, DimensionLineOf(dimension)[2]));
}

// Two text sizes are wanted between the values. At a size of 3.5 with the reference 5 ahead, 2 is
// lacking: funnel and value both go by -2, away from it, which leaves 7. If the values are level,
// they go forwards by the full 7.
void FunnelPast(Feature& dimension, const Feature& reference) {
  const double ahead = AheadOfValue(dimension, reference.Get(DrawingPosition));
  const double lacking = 2 * dimension.Get(TextSize) - std::abs(ahead);
  if (lacking <= 0) return;
  dimension.Set(dim::FunnelCount, 1);
  dimension.Set(dim::FunnelWidth, ahead > 0 ? -lacking : lacking);
  SlideValue(dimension, dimension.Get(dim::FunnelWidth));
}

}  // namespace host
