/*
 * Finds where each grip of a dimension lies in its view, and turns a drag there into a move of the
 * drawing or a change of one attribute. PlaceOfGrip takes a Track, a snapshot of the dimension
 * line, and reads the place off it. MoveGripTo asks PlaceOfGrip first, so a grip without a place
 * can't be dragged, and then measures the drag against a Track of its own. Anchors go another way:
 * AnchorsOf tells where an end could hold, HoldsAt where it does, and HoldEndAt writes the choice
 * to the end's connector.
 */
#include "drafting/DimensionGrips.h"

#include "drafting/Connector.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/MeasuredBox.h"
#include "drafting/SizePlace.h"

namespace host {
namespace {

constexpr double LeastShare = 0.1, MostShare = 0.9;  // of a foreshortened radius

// The dimension line in its view, straight or an arc.
class Track {
public:
  Track(const Feature& dimension, const DimensionFigure& figure) : foot(FootOfValue(dimension)) {
    const QORMathPlane plane = PlaneOfDrawing(dimension);
    const auto line = DimensionLineOf(dimension);
    middle = line[1];
    starts_ = StartsOfExtensionLines(dimension);
    ends_ = {line[0], line[2]};
    pivot_ = CentreOfLine(dimension);
    if (figure.vertex) centre_ = plane.To2D(*figure.vertex);
    const QORMathVector2D measured = plane.To2D(figure.to - figure.from);
    // Seen end on, the measured direction has no length that could be normalized; along_ then
    // keeps its default, so the other methods still have a unit direction.
    if (measured.Norm() > QORFunctionEpsg()) along_ = measured.Normalized();
  }

  // Straight, the point is projected onto the line through the foot: with the foot at (0, 0) and
  // along_ (1, 0), (3, 4) gives (3, 0). On an arc it is pulled radially to the circle through the
  // foot: about (0, 0) with radius 5, (6, 8) gives (3, 4).
  QORMathPoint2D Nearest(const QORMathPoint2D& point) const {
    if (!centre_) return foot + along_ * ((point - foot) * along_);
    return *centre_ + (point - *centre_).Normalized() * centre_->DistanceTo(foot);
  }

  // What the foot does when the line is moved to run through the point.
  QORMathVector2D ShiftThrough(const QORMathPoint2D& point) const {
    // A line with a pivot turns: the foot keeps its distance from the pivot and swings towards the
    // point. This is asked before the arc. An arc only changes its radius, so the foot moves along
    // its own ray: from radius 5 to a point at radius 8, by 3 outwards.
    if (pivot_) return *pivot_ + (point - *pivot_).Normalized() * pivot_->DistanceTo(foot) - foot;
    if (!centre_) return point - Nearest(point);
    return (foot - *centre_).Normalized() * (centre_->DistanceTo(point) - centre_->DistanceTo(foot));
  }

  // Where an extension line begins to be measured for its blanking or its overrun, and which way it runs.
  GripPlace BaseOf(const Grip& grip) const {
    // From the geometry to the dimension line. If the two coincide, there is no such direction,
    // and the perpendicular of along_ stands in.
    const QORMathVector2D outward = ends_[grip.end] - starts_[grip.end];
    return {grip.kind == Grip::Overrun ? ends_[grip.end] : starts_[grip.end],
            outward.Norm() > QORFunctionEpsg() ? outward.Normalized() : along_.Turned(QORPI / 2)};
  }

  // One end of the dimension line, and the direction that leads on beyond it.
  GripPlace EndOfLine(int end) const { return {ends_[end], end == 0 ? -along_ : along_}; }
  double LengthOfExtension(int end) const { return starts_[end].DistanceTo(ends_[end]); }

  // Stays as it was when the Track was built, even after MoveDrawing; the drag of SecondPart
  // relies on that.
  const QORMathPoint2D foot;  // of the value
  QORMathPoint2D middle;

private:
  std::array<QORMathPoint2D, 2> starts_, ends_;
  std::optional<QORMathPoint2D> centre_;  // of an arc
  std::optional<QORMathPoint2D> pivot_;   // about which a straight line turns
  QORMathVector2D along_{1, 0};
};

const Attribute<double>& LengthKeyOf(const Grip& grip) {
  return (grip.kind == Grip::Overrun ? dim::Overruns : dim::Blankings)[grip.end];
}

bool IsShortened(const Feature& dimension) { return dimension.Get(dim::ShownShare) < 1; }

// The first end of a foreshortened radius has no extension line, so its funnel, overrun and
// blanking grips have no place either.
bool HasExtensionLineAt(const Feature& dimension, int end) {
  return HasExtensionLines(dimension) && (end == 1 || !IsShortened(dimension));
}

// Nothing for an element that has no outline in the measured direction. A rounding lies on one side of its axis, and
// shows that only where it is seen as an arc.
std::vector<Anchor> AnchorsOf(const Feature& dimension, int end) {
  const auto distance = MeasureOf(dimension) == Measure::Distance ? FigureOf(dimension) : std::nullopt;
  if (!distance) return {};
  const MeasuredElements elements = *MeasuredElementsOf(EndsOf(dimension));
  const Shape &shape = elements[end].shape, &other = elements[1 - end].shape;
  const bool isRound = shape.Is(Shape::Kind::Circle) || shape.Is(Shape::Kind::Cylinder);
  // A sphere has an outline in every direction; a circle or cylinder only counts when its axis is
  // square to the measured direction.
  if (!shape.Is(Shape::Kind::Sphere) && !(isRound && shape.Direction().IsOrthogonal(distance->inPlane))) return {};
  if (!elements[end].isRounding) return {Anchor::Axis, Anchor::NearSide, Anchor::FarSide};

  // Signed offsets from the axis along the measured direction. The same sign means that the
  // rounding bulges towards the other element: offsets 5 and 40 give the near side, -5 and 40 the
  // far one.
  const auto offCentre = [&](const QORMathPoint& point) { return (point - shape.Centre()) * distance->inPlane; };
  const bool facesOther = offCentre(shape.PointOn()) * offCentre(other.Centre()) > 0;
  const Anchor side = facesOther ? Anchor::NearSide : Anchor::FarSide;
  return IsSeenEndOn(shape, MannerOf(dimension).plane) ? std::vector{Anchor::Axis, side} : std::vector{side};
}

// The near side of the first element lies behind its axis, that of the second one before it.
int ClassificationOf(int end, Anchor anchor) {
  // Which number means near depends on the end: for end 0, near is 1 and far is 0; for end 1, near
  // is 0 and far is 1.
  return anchor == Anchor::Axis ? QORAnnAssociativity::Neutral : anchor == Anchor::NearSide ? 1 - end : end;
}

bool HoldsAt(const Feature& dimension, int end, Anchor anchor) {
  return EndsOf(dimension).at(end)->Get(dimend::Classification) == ClassificationOf(end, anchor);
}

// Classification and Code are written together. They differ only for the axis, and HoldsAt
// compares Classification alone.
void HoldEndAt(Feature& dimension, int end, Anchor anchor) {
  Feature& connector = *EndsOf(dimension).at(end);
  const int classification = ClassificationOf(end, anchor);
  connector.Set(dimend::Classification, classification);
  connector.Set(dimend::Code, anchor == Anchor::Axis ? QORAnnAssociativity::OnAxis : classification);
}

// The ends that could hold at this anchor, and don't.
std::vector<int> EndsToBringTo(const Feature& dimension, Anchor anchor) {
  std::vector<int> ends;
  for (const int end : {0, 1})
    if (std::ranges::count(AnchorsOf(dimension, end), anchor) && !HoldsAt(dimension, end, anchor)) ends.push_back(end);
  return ends;
}

// The place is worked out by the caller even if it is then dropped, so its expression must be
// valid for a grip that doesn't exist, too.
std::optional<GripPlace> PlaceIf(bool exists, const GripPlace& place) {
  return exists ? std::optional(place) : std::nullopt;
}

// The value stays where it is, as only its offset from the foot is stored: a position of (10, 8)
// and a foot at (10, 5) give (0, 3).
void MoveLeaderFoot(Feature& dimension, const QORMathPoint2D& foot) {
  dimension.Set(dim::ValueOffset, dimension.Get(DrawingPosition) - foot);
  KeepPlaceOfSize(dimension);
}

// For a radius of 50, a length of 20 gives a share of 0.4, and 60 gives 0.9 instead of 1.2. As the
// share stays below 1, a drag can't end the foreshortening.
void Foreshorten(Feature& radius, double length) {
  radius.Set(dim::ShownShare, std::clamp(length / MeasuredValueOf(radius), LeastShare, MostShare));
}

}  // namespace

std::optional<GripPlace> PlaceOfGrip(const Feature& dimension, const Grip& grip) {
  const QORMathPoint2D position = dimension.Get(DrawingPosition);
  // Answered before the figure is asked for, so a dimension without one can still be moved as a
  // whole.
  if (grip.kind == Grip::Whole) return GripPlace{position};
  const std::optional<DimensionFigure> figure = DrawnFigureOf(dimension);
  if (!figure) return std::nullopt;

  const Track track(dimension, *figure);
  const DrawingBox box = BoxOfDrawing(dimension);
  const GripPlace base = track.BaseOf(grip), end = track.EndOfLine(grip.end);
  switch (grip.kind) {
    case Grip::Value: return GripPlace{position};
    case Grip::Line: return GripPlace{track.middle};
    case Grip::SecondPart: return GripPlace{position + (box[2] - box[0])};
    case Grip::Leader: return PlaceIf(track.foot.DistanceTo(position) > QORFunctionEpsg(), {track.foot});
    case Grip::TextBefore: return GripPlace{box[0]};
    case Grip::TextAfter: return GripPlace{box[1]};
    // With a single anchor there is nothing to switch to.
    case Grip::Anchor: return PlaceIf(AnchorsOf(dimension, grip.end).size() > 1, base);
    case Grip::Centre: return PlaceIf(MeasureOf(dimension) == Measure::Radius && IsShortened(dimension), end);
    case Grip::Funnel:
      // A funnel count of 1 bends only the line at end 1; the one at end 0 needs a count of 2.
      return PlaceIf(HasExtensionLineAt(dimension, grip.end) && dimension.Get(dim::FunnelCount) + grip.end > 1,
                     {end.point + end.direction * dimension.Get(dim::FunnelWidth), end.direction});
    // Only Overrun and Blanking come here: the stored length is laid off from the base.
    default:
      return PlaceIf(HasExtensionLineAt(dimension, grip.end),
                     {base.point + base.direction * dimension.Get(LengthKeyOf(grip)), base.direction});
  }
}

void MoveGripTo(Feature& dimension, const Grip& grip, const QORMathPoint2D& wanted) {
  const std::optional<GripPlace> place = PlaceOfGrip(dimension, grip);
  if (!place) return;
  const QORMathVector2D move = wanted - place->point;
  if (grip.kind == Grip::Whole) return MoveDrawing(dimension, move);

  // There is a figure here, since PlaceOfGrip has given a place for a grip other than Whole.
  const Track track(dimension, *DrawnFigureOf(dimension));
  const GripPlace base = track.BaseOf(grip);
  // Only the part of the drag along the extension line counts, and behind the base it is 0: from
  // (0, 10) along (0, 1), the point (3, 14) gives 4 and (3, 8) gives 0.
  const double length = std::max((wanted - base.point) * base.direction, 0.0);
  switch (grip.kind) {
    case Grip::Value: return MoveDrawing(dimension, track.Nearest(track.foot + move) - track.foot);
    case Grip::Line: return MoveDrawing(dimension, track.ShiftThrough(wanted));
    // The drawing has to move first, because MoveLeaderFoot takes the offset from the new position
    // to the old foot.
    case Grip::SecondPart: MoveDrawing(dimension, move); return MoveLeaderFoot(dimension, track.foot);
    case Grip::Leader: return MoveLeaderFoot(dimension, track.Nearest(wanted));
    case Grip::Overrun: return dimension.Set(LengthKeyOf(grip), length);
    // A gap can't grow longer than the line it is cut from; an overrun has no such limit.
    case Grip::Blanking: return dimension.Set(LengthKeyOf(grip), std::min(length, track.LengthOfExtension(grip.end)));
    case Grip::Funnel:
      return dimension.Set(dim::FunnelWidth, dimension.Get(dim::FunnelWidth) + move * place->direction);
    // The length is measured from the outer end back to the inner one.
    case Grip::Centre: return Foreshorten(dimension, (wanted - track.EndOfLine(1).point) * place->direction);
    default: return;
  }
}

// After the last anchor, or when the end holds at none of those listed, the first one follows. The
// list must not be empty, which is so wherever PlaceOfGrip shows an Anchor grip.
void SwitchAnchor(Feature& dimension, int end) {
  const std::vector<Anchor> anchors = AnchorsOf(dimension, end);
  const auto present = std::ranges::find_if(anchors, [&](Anchor anchor) { return HoldsAt(dimension, end, anchor); });
  HoldEndAt(dimension, end, present == anchors.end() || present + 1 == anchors.end() ? anchors.front() : present[1]);
}

// False also when the ends concerned already hold there.
bool CanHoldAt(const Feature& dimension, Anchor anchor) { return !EndsToBringTo(dimension, anchor).empty(); }

void HoldAt(Feature& dimension, Anchor anchor) {
  for (const int end : EndsToBringTo(dimension, anchor)) HoldEndAt(dimension, end, anchor);
}

}  // namespace host
