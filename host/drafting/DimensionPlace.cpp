/*
 * Finds the place of a dimension, first beside the figure it measures, then further off until it
 * is clear of the part and of other drawings. PlaceBesideFigure gives the first place;
 * StepFurtherOff chooses a manner of moving by whether the line turns round a centre, has
 * extension lines, or stands between legs. Each manner lists ways to go, in order of preference,
 * and lets shared helpers try them. What hangs on the dimension moves with it as a group, and
 * trials run in a QORAttempt, which takes back what isn't kept.
 */
#include "drafting/DimensionPlace.h"

#include <algorithm>
#include <array>

#include "drafting/Clearance.h"
#include "drafting/Covering.h"
#include "drafting/Crowding.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionFooting.h"
#include "drafting/DimensionStance.h"
#include "drafting/InTheWay.h"
#include "drafting/Masters.h"
#include "drafting/PartInView.h"
#include "drafting/SizeOffSides.h"
#include "drafting/SizeOnWall.h"
#include "drafting/SizeRoundCentre.h"
#include "drafting/ValueOnLine.h"
#include "geometry/Extent.h"
#include "geometry/PartsNear.h"
#include "geometry/ProductStore.h"
#include "model/Attempt.h"
#include "ttrs/SeenFace.h"

namespace host {
namespace {

// A round one is measured on the side on which its line stands. Where there is no room straight off that, it goes
// sideways, up or down.
std::vector<Way> WaysOffChamfer(const Feature& dimension) {
  const QORMathPoint2D measured = MannerOf(dimension).plane.To2D(DrawnFigureOf(dimension)->middle);
  // An off of (0.6, -0.8) gives the ways (0.6, -0.8), (1, 0) and (0, -1). As copysign yields no
  // zero, the straight ways have a length even where off runs along an axis.
  const QORMathVector2D off = DirectionOff(dimension.Get(DrawingPosition) - measured);
  return {{off}, {{std::copysign(1, off.x), 0}}, {{0, std::copysign(1, off.y)}}};
}

bool SlideOffLines(Feature& dimension, PartInView part, OnPart onPart = OnPart::AtWorst) {
  const std::optional<QORMathPoint2D> centre = CentreOfLine(dimension);
  // What stands at the other end of its line swings round with it, and needs room there.
  if (centre && GroupOf(dimension, &HasPlaceBesideMaster).size() > 1) return false;
  const std::vector<Way> ways =
      centre ? WaysOffRay(dimension.Get(DrawingPosition) - *centre) : WaysAlongLine(dimension);
  // Part is a copy, so these settings don't reach the caller. Along a straight line the line
  // itself stays where it is and needs no test; round a centre it turns with the value.
  part.concernsText = true;
  part.concernsLine = centre.has_value();
  // Without a way to slide along nothing moves, and that counts as having room.
  return ways.empty() || StepOffLines(dimension, ways, part, onPart);
}

// A value on the outline of a hub may have room nearer to its keyway.
void StepOffOutline(Feature& dimension, const Footing& footing) {
  const QORMathVector2D left = LeftOf(footing.along);
  // A value left of the middle goes right and any other goes left, so both move back towards the
  // figure, by half the usual distance at most.
  const bool isLeft = (FootOfValue(dimension) - MiddleOf(footing)) * left > 0;
  const Features group = GroupOf(dimension, &HasPlaceBesideMaster);
  ClearsNearby(group, {{isLeft ? -left : left, DistanceFromGeometry / 2}},
               PartsInView().UnderText(Cover(dimension)).WithoutOthers());
}

// Where a line has to pass the value on the slot itself, that may have room between the slot and the next edge.
void StepCloser(Feature& dimension, const Footing& footing, const PartInView& part) {
  constexpr double Close = DistanceFromGeometry / 2;
  const QORMathVector2D left = LeftOf(footing.along);
  // The place is counted across the slot from its origin. With a width of 10 and a value at 30,
  // the first way starts at Close - 20, which is Close past the far side, and the second at -Close
  // - 30, which is Close before the origin. From there each may go out by another Close.
  const double place = (FootOfValue(dimension) - footing.origin) * left;
  const Features group = GroupOf(dimension, &HasPlaceBesideMaster);
  ClearsNearby(group, {{left, Close, left * (footing.width + Close - place)}, {-left, Close, left * (-Close - place)}},
               part);
}

// However many sizes lie in each other, the next one goes outside them.
constexpr double DepthOfStack = 4 * FarOff;

// An arrow stays where the user has clicked. What the program has placed elsewhere makes room for extension lines, or
// the size goes further off on a side where these don't meet it.
void StepOffClickedArrows(Feature& dimension, const QORMathPoint2D& start, const std::vector<Way>& ways,
                          const PartInView& part) {
  if (MeetingOnClickedArrow(dimension).empty()) return;
  const Features group = GroupOf(dimension, &HasPlaceBesideMaster);
  // Drawings that were not put by hand and are touched by no more than an extension line are left
  // out of the count, since they can make room later. A clicked arrow can't, so none may be met.
  const auto isClear = [&] {
    const Features makingRoom = DrawingsNear(dimension, CoverNow(dimension), [&](const Cover& other) {
      return !IsPutByHand(*other.drawing) && ContactOf(CoverNow(dimension), other) <= Contact::ExtensionLine;
    });
    const Disturbance left = DisturbanceOf(group, part, makingRoom);
    return MeetingOnClickedArrow(dimension).empty() && left.contact == Contact::None && !left.isInHole;
  };
  QORAttempt attempt;
  // The first round tries just the start of each way; only when all of those fail does the second
  // go outwards.
  for (const double furthest : {0.0, DepthOfStack})
    for (const Way& way : ways) {
      // Counts from the start and not from where the last trial ended, so the trials don't add up.
      // If none is clear, the dimension returns to where it stood before them.
      MoveGroup(group, start + way.start - dimension.Get(DrawingPosition));
      if (furthest > 0) StepAside(dimension, {{way.direction, way.room}}, furthest, part);
      if (isClear()) return void(attempt.KeepIf(S_OK));
    }
}

void StepOffSides(Feature& dimension, const Footing& footing) {
  const PartInView part(dimension);
  const std::vector<Way> ways = WaysOffSides(dimension, footing, part);
  // Has to be read before the first step, as the ways start from here and StepOffClickedArrows
  // goes back to it.
  const QORMathPoint2D start = dimension.Get(DrawingPosition);
  StepAside(dimension, ways, DepthOfStack, part);
  StepOffClickedArrows(dimension, start, ways, part);
  SlideOffLines(dimension, part);
  if (!part.HasOthers()) return;
  StepOffOutline(dimension, footing);
  if (!IsClear(dimension)) StepCloser(dimension, footing, part);
}

// Seen from the side, the line of what is round stays on that.
std::vector<Way> WaysOnFace(const Feature& dimension, const Footing& footing) {
  const QORMathVector2D axis = LeftOf(footing.along), fromCorner = dimension.Get(DrawingPosition) - footing.origin;
  // On a face of length 40, a value at 15 goes out at the back, one at 25 at the front. One in the
  // very middle goes to the front, which the tolerance keeps stable.
  const bool isBack = fromCorner * footing.along < footing.length / 2 - QORFunctionEpsg();
  const double place = fromCorner * axis;
  // Room is relative to where the value stands: at 3 on a width of 10 it runs from -3 to 7.
  const Extent room = RoomOnWall(dimension, axis).value_or(Extent{-place, footing.width - place});
  // The order matters: StepAsideOnFace takes the second and third as the ways sideways.
  return {{isBack ? -footing.along : footing.along}, {axis, room.to}, {-axis, -room.from}};
}

// Close beside another line, the value may have room only at the other end of its own.
std::vector<Way> PlacesAtOtherEnd(const Feature& dimension, const std::vector<Way>& sideways) {
  // With a room of 7, steps aside of 4 and 5 leave enough to the end, while 6 doesn't. Ways
  // without a start are skipped, as they belong to the end where the value stands now.
  constexpr double LeastToEnd = 2;  // of the face
  std::vector<Way> places;
  for (const Way& end : WaysAlongLine(dimension))
    for (double aside = 4; end.start.Norm() > 0 && aside <= DistanceFromGeometry; ++aside)
      for (const auto& [direction, room, start] : sideways)
        if (aside + LeastToEnd <= room)
          places.push_back({.direction = direction, .room = 0, .start = end.start + direction * aside});
  return places;
}

// With extension lines, so far past the face.
Way WayPastFace(Feature& dimension, const Footing& footing, const QORMathVector2D& axis, double distance) {
  // The dimension is really moved there, because StepOffEnds works from where it stands, and goes
  // back once the way has been read off. The caller finds it in its old place.
  const QORMathPoint2D position = dimension.Get(DrawingPosition);
  MoveDrawing(dimension, MiddleOf(footing) + axis * (footing.width / 2 + distance) - FootOfValue(dimension));
  StepOffEnds(dimension);
  const Way way{.direction = axis, .start = dimension.Get(DrawingPosition) - position};
  MoveDrawing(dimension, -way.start);
  return way;
}

// Past the ends of the part that are as near, first past the nearer one.
std::vector<Way> WaysOffFace(Feature& dimension, const Footing& footing, double near) {
  // Each end is taken as the distance by which obstacles reach past that side of the face. With a
  // width of 20 and obstacles from -5 to 60, these are 40 on the left and 5 on the right; a near
  // of 10 leaves just the right one. The list is empty when both are further.
  const Extent obstructed = ExtentOfObstacles(dimension, footing);
  const QORMathVector2D left = LeftOf(footing.along);
  std::array ends{std::pair(obstructed.to - footing.width, left), std::pair(-obstructed.from, -left)};
  std::ranges::stable_sort(ends, {}, [](const auto& end) { return end.first; });
  std::vector<Way> ways;
  for (const auto& [toEnd, axis] : ends)
    if (toEnd <= near) ways.push_back(WayPastFace(dimension, footing, axis, toEnd + DistanceFromGeometry));
  return ways;
}

bool HasMaterialBeside(const Feature& dimension, const QORMathVector2D& way) {
  const QORMathPlane plane = MannerOf(dimension).plane;
  // A point beside the start of the figure stands for that whole side.
  const QORMathPoint beside = FigureOf(dimension)->from + plane.To3D(way);
  PartsInPlace parts = PartsMeasuredBy(dimension);
  for (const PlacedPart& part : PartsNear({beside, plane.GetNormal()}, 0, parts)) parts.insert(part.place);
  return std::ranges::any_of(parts, [&](const PartInPlace& part) {
    // Bodies are asked in the space of their own part, so the point goes back through its
    // placement.
    return part.first && HaveMaterialAt(BodiesIn(*part.first), PlacementOf(part.second).Inverse() * beside);
  });
}

// Its line can't be told from a longer edge of the part. It leaves that on the side where its extension lines run
// outside all parts.
void LeaveEdge(Feature& dimension, const Footing& footing, const PartInView& part) {
  // An edge hides the line only if it runs through both its ends and is longer than it. One that
  // ends where the line does leaves it readable.
  const Segment2D line = Cover(dimension).line;
  const auto hidesLine = [&](const Segment2D& edge) {
    return QORIsNoLength(edge.DistanceTo(line.from)) && QORIsNoLength(edge.DistanceTo(line.to)) &&
           edge.Length() > line.Length() + QORFunctionEpsg();
  };
  if (std::ranges::none_of(part.edges, hidesLine)) return;
  // The left is tried first. If there is material on both sides, the dimension stays on the edge.
  const QORMathVector2D left = LeftOf(footing.along);
  for (const QORMathVector2D& axis : {left, -left})
    if (!HasMaterialBeside(dimension, axis))
      return void(StepAside(dimension, {WayPastFace(dimension, footing, axis, DistanceFromGeometry)}, FarOff, part));
}

// Round the same axis, either could be taken for the other one.
bool LiesOnOther(const Feature& dimension, bool (*isSuch)(const Feature& size)) {
  // Sizes round one axis share the middle of their lines whatever their lengths: one from -20 to
  // 20 lies in one from -35 to 35. Drawings whose line has no length are passed over.
  const auto middleOf = [](const Segment2D& line) { return line.PointAt(line.Length() / 2); };
  const Cover own(dimension);
  const auto isCovered = [&](const Cover& other) {
    return !QORIsNoLength(other.line.Length()) && other.drawing->Is(DimensionDrawingType) && isSuch(*other.drawing) &&
           QORIsNoLength(middleOf(own.line).DistanceTo(middleOf(other.line)));
  };
  return !DrawingsNear(dimension, own, isCovered).empty();
}

void StepAsideOnFace(Feature& dimension, const Footing& footing) {
  const Features group = GroupOf(dimension, &HasPlaceBesideMaster);
  // Comes before the ways are listed, since they are counted from where the value stands.
  MoveGroup(group, WayIntoSight(dimension, FootOfValue(dimension)));
  std::vector<Way> ways = WaysOnFace(dimension, footing);
  const Footing level = footing.ReadLike({.along = {1, 0}});
  // At this stage only ends of the part that are very near are offered, before a change to the
  // other end of the line. Ends as far as FarOff follow below, as a last resort.
  for (const auto& others : {WaysOffFace(dimension, level, DistanceFromGeometry / 2), WaysAlongLine(dimension)})
    ways.insert(ways.end(), others.begin(), others.end());
  const PartInView part(dimension);
  // Small moves are tried first. Only if they fail does the value consider places beside the other
  // end and go as far as FarOff.
  if (!ClearsNearby(group, ways, part)) {
    const std::vector<Way> places = PlacesAtOtherEnd(dimension, {ways[1], ways[2]});
    ways.insert(ways.end(), places.begin(), places.end());
    StepAside(dimension, ways, FarOff, part);
    if (LiesOnOther(dimension, &IsSizeOfRound)) ClearsNearby(group, WaysOffFace(dimension, level, FarOff), part);
  }
  // Comes last, as the moves before it may have brought the line onto an edge.
  LeaveEdge(dimension, level, part);
}

// It leads to constructed geometry.
bool HasNoMaterial(const Feature* end) {
  const Feature* element = end->Get(dimend::Element);
  return element->Is(ShapedType) && !element->Is(ElementType);
}

// From the vertex towards the faces of an edge. Their angle is as large on the other side, where nothing lies between
// its lines. Where both faces end far before they would meet, it stands in between.
double PlaceOfAngleAtEdge(const QORMathPoint& vertex, const MeasuredElements& faces, const QORMathPlane& plane) {
  // The gap is where the nearer face begins, seen from the vertex. With faces that begin at 5
  // times DistanceFromGeometry the value stands at 4 times that, just before them; at 2 times it
  // goes to -2 times, behind the vertex.
  double gap = QORMathInfinite;
  for (const MeasuredElement& each : faces) {
    const QORMathVector along = plane.To3D(plane.To2D(each.shape.Centre() - vertex)).Normalized();
    gap = std::min(gap, ExtentAlong(each.shape, {vertex, along}).from);
  }
  return gap > 3 * DistanceFromGeometry ? gap - DistanceFromGeometry : -2 * DistanceFromGeometry;
}

}  // namespace

// Returns where the foot of the value belongs, without moving anything. The ends have to yield
// measured elements, as these are used unchecked; PutBesideFigure makes sure of a figure first.
QORMathPoint2D PlaceBesideFigure(const Feature& dimension, const DimensionFigure& figure) {
  const QORMathPlane plane = MannerOf(dimension).plane;
  const Measure measure = MeasureOf(dimension);
  const auto offMiddle = [&](const QORMathVector& outward) {
    const QORMathVector2D seen = plane.To2D(outward);
    // A direction that runs straight at the viewer has no length in the plane and can't be
    // normalized, so the value goes to the right instead.
    const bool isSeen = seen.Norm() > QORFunctionEpsg();
    return plane.To2D(figure.middle) + (isSeen ? seen.Normalized() : QORMathVector2D(1, 0)) * DistanceFromGeometry;
  };
  const MeasuredElements elements = *MeasuredElementsOf(EndsOf(dimension));
  const Shape& measured = elements.front().shape;
  if (figure.vertex) {
    const QORMathVector inside = figure.middle - *figure.vertex;
    const auto isMaterial = [&](const MeasuredElement& each) {
      const bool isWall = each.shape.Is(Shape::Kind::Plane) || each.shape.Is(Shape::Kind::Cone);
      // A normal that points against the inside means that material fills the angle. Both elements
      // have to be such walls for the value to go to the other side of the edge.
      return isWall && inside * each.shape.OutwardAt(*figure.vertex) < -QORGetDefaultTolerance().distance;
    };
    if (measure == Measure::Angle && figure.value < QORPI && std::ranges::all_of(elements, isMaterial) &&
        std::ranges::none_of(EndsOf(dimension), &HasNoMaterial))
      return plane.To2D(*figure.vertex + inside.Normalized() * PlaceOfAngleAtEdge(*figure.vertex, elements, plane));
    return offMiddle(inside);
  }
  if (measure == Measure::Chamfer) return offMiddle(measured.OutwardAt(figure.middle));
  // In the line of a fillet's radius, on the side without material.
  if (measure == Measure::Radius && !measured.IsClosed())
    return plane.To2D(figure.to + measured.OutwardAt(figure.to) * DistanceFromGeometry);
  const std::optional<Footing> found = FootingOfFigure(dimension);
  if (!found) return offMiddle(plane.GetSecondDirection());

  // Read as a level line would be, so that the side on which the value lands doesn't depend on the
  // order in which the ends were picked.
  const Footing footing = found->ReadLike({.along = {1, 0}});
  const QORMathPoint2D middle = MiddleOf(footing);
  // Without a direction along the figure there is no left to step to, so it goes straight up, past
  // the length.
  if (footing.along.Norm() == 0) return middle + QORMathVector2D(0, footing.length + DistanceFromGeometry);
  if (IsSizeOfRound(dimension)) {
    // Sizes of what is round leave past the end of the face, by half its length; those below leave
    // past its side, by half its width.
    const QORMathPoint2D beside = middle + footing.along * (footing.length / 2 + DistanceFromGeometry);
    return beside + WayIntoSight(dimension, beside);
  }
  return middle + LeftOf(footing.along) * (footing.width / 2 + DistanceFromGeometry);
}

void StepFurtherOff(Feature& dimension) {
  StepOffEnds(dimension);
  // Asked first, because a line with a centre turns round that and can't be shifted like the
  // others. The opening comes before the chamfer for the same reason: between legs, sideways ways
  // don't apply.
  if (const std::optional<QORMathPoint2D> centre = CentreOfLine(dimension)) return StepRound(dimension, *centre);
  const std::optional<Footing> footing = FootingOfFigure(dimension);
  // Without a footing there is nothing to step away from, and the dimension keeps its place.
  if (!footing) return;
  if (!HasExtensionLines(dimension))
    StepAsideOnFace(dimension, *footing);
  else if (footing->opening > 0)
    StepBetweenLegs(dimension, *footing);
  else if (MeasureOf(dimension) == Measure::Chamfer)
    StepAside(dimension, WaysOffChamfer(dimension), FarOff, PartInView(dimension));
  else
    StepOffSides(dimension, footing->ReadLike({.along = {1, 0}}));
}

bool SlideOffLines(Feature& dimension, OnPart onPart) {
  return SlideOffLines(dimension, PartInView(dimension), onPart);
}

void SlideOffArrows(Feature& dimension) {
  const std::optional<Footing> footing = FootingOfFigure(dimension);
  // A place chosen by hand is kept, and so is one at whose line no arrow points.
  if (!footing || CentreOfLine(dimension) || IsPutByHand(dimension) || PointingAtLineOf(dimension).empty()) return;
  const QORMathVector2D axis = LeftOf(footing->along);
  const double place = (dimension.Get(DrawingPosition) - footing->origin) * axis;
  const Extent room = RoomOnWall(dimension, axis).value_or(Extent{-place, footing->width - place});
  const Features group = GroupOf(dimension, &HasPlaceBesideMaster);
  // Larger steps come first, and each is tried in both directions before a smaller one.
  for (const double distance : {5.5, 4.0, 3.0, 2.0})
    for (const double step : {distance, -distance}) {
      // Keeps half a step free to both ends. With room from -3 to 7, a step of 5.5 leaves 1.5 and
      // is skipped, while 4 leaves 3 and is tried.
      if (std::min(step - room.from, room.to - step) < distance / 2) continue;
      QORAttempt attempt;
      MoveGroup(group, axis * step);
      if (!PointingAtLineOf(dimension).empty() || CoversText(dimension)) continue;
      // Recorded within the attempt, so that the move and the note of it are kept together.
      PutHere(dimension);
      return void(attempt.KeepIf(S_OK));
    }
}

bool ChangeEnds(Feature& dimension) {
  const std::vector<Way> ways = WaysAlongLine(dimension);
  // The way that begins elsewhere is the one to the other end. Where there is none, nothing moves.
  const auto toOtherEnd = std::ranges::find_if(ways, [](const Way& way) { return way.start.Norm() > 0; });
  if (toOtherEnd == ways.end()) return false;
  PartInView part(dimension);
  // The edges of the part are no hindrance here; only what else is in view can keep the value from
  // the other end.
  part.edges.clear();
  return StepOffLines(dimension, {*toOtherEnd}, part);
}

void LeaveSharedLine(Feature& dimension) {
  const bool isOnWall = IsSizeOfRound(dimension) && !HasExtensionLines(dimension);
  const std::optional<Footing> footing = isOnWall ? FootingOfFigure(dimension) : std::nullopt;
  // Any other dimension on the same middle counts here, while StepAsideOnFace looks just for sizes
  // of what is round.
  if (!footing || !LiesOnOther(dimension, [](const Feature&) { return true; })) return;
  const Footing level = footing->ReadLike({.along = {1, 0}});
  ClearsNearby(GroupOf(dimension, &HasPlaceBesideMaster), WaysOffFace(dimension, level, FarOff), PartInView(dimension));
}

void PutBesideFigure(Feature& dimension) {
  const std::optional<DimensionFigure> figure = FigureOf(dimension);
  if (!figure) return;
  // The foot of the value is brought to that place, and the drawing's position moves by the same
  // amount.
  MoveDrawing(dimension, PlaceBesideFigure(dimension, *figure) - FootOfValue(dimension));
  StepOffEnds(dimension);
  // Has to follow StepOffEnds, which may still move the dimension, so that the final place is the
  // one recorded.
  PutHere(dimension);
}

}  // namespace host
