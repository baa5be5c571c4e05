/*
 * Keeps the value of a dimension standing to what it measures as it was put, while geometry, view
 * and text change. ChosenStance holds the place every following is worked out from, LastStance
 * what the latest update left. A place that differs from LastStance was changed from outside and
 * becomes the new choice; otherwise the chosen one is turned and carried onto the present footing,
 * then pushed into sight and clear. So an update has to end by noting its own result, or the next
 * one would take that for a move by the user. Depth across the view plane is followed apart from
 * this, through the reach.
 */
#include "drafting/DimensionStance.h"

#include <algorithm>
#include <bit>

#include "drafting/Area.h"
#include "drafting/Crowding.h"
#include "drafting/Detour.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionFooting.h"
#include "drafting/DimensionPlace.h"
#include "drafting/DrawingDepth.h"
#include "drafting/Growth.h"
#include "drafting/Masters.h"
#include "drafting/ShowerKeys.h"
#include "drafting/SizeOnWall.h"
#include "drafting/ValueOnLine.h"
#include "geometry/Extent.h"
#include "geometry/PartOutline.h"
#include "model/Archive.h"

namespace host {
namespace {

// What the value keeps its distance from, told apart for the direction along its line and for that
// across it. FootingOf depends on both, so they have to be set before a stance is taken.
constexpr Attribute<Ground> GroundAlong{"GroundAlong"}, GroundAcross{"GroundAcross"};
constexpr ListKey PartsBeside{"PartsBeside"};  // their outlines, so that the dimension hears of them
// Where the value stands, and how its line runs there.
struct Place {
  QORMathPoint2D foot;
  // Foot plus offset is the drawing position, and the carrying below relies on that sum. A
  // dimension without a direction of its own for the text gets (1, 0) as sideways.
  QORMathVector2D offset, sideways;
};
// The same, and what the view showed of the geometry then.
struct Stance {
  Footing footing;
  Sight sight;
  Place place;
  LineEnds ends;
  double clearance = -1;   // across the line from what it stands beside to the value; negative while that covers it
  // A double and not a bool, as AreAlike reads the whole struct as a row of doubles. A smaller
  // member would bring in padding and meaningless numbers.
  double showsCircle = 0;  // 1 while the view shows what is round end on
  QORMathVector2D extent = {};  // of the value
  double showsWall = 0;         // 1 while a wall is seen under its line
};
// As anybody but its own updates has put it: every update finds its place anew from there. So it is back when all that
// it measures is, whatever lies between.
constexpr Attribute<Stance> ChosenStance{"ChosenStance"};
// What stood when it was last noted. A difference between this and the present place tells a move
// from outside from the doing of an update.
constexpr Attribute<Stance> LastStance{"LastStance"};
constexpr Attribute<QORMathPoint> LastMiddle{"LastMiddle"};  // of what it measures
const UndeclaredKeys ofPlace{&GroundAlong, &GroundAcross, &PartsBeside, &ChosenStance, &LastStance, &LastMiddle};

// Compares two structs number by number through their bytes, so they must be trivially copyable
// and made of doubles throughout. A single number beyond the tolerance makes them differ.
template <class Numbers>
bool AreAlike(const Numbers& one, const Numbers& other) {
  using Reals = std::array<double, sizeof(Numbers) / sizeof(double)>;
  const auto isSame = [](double a, double b) { return std::abs(a - b) <= QORFunctionEpsg(); };
  return std::ranges::equal(std::bit_cast<Reals>(one), std::bit_cast<Reals>(other), isSame);
}

Grounds GroundsOf(const Feature& dimension) { return {dimension.Get(GroundAlong), dimension.Get(GroundAcross)}; }

std::optional<Footing> FootingOf(const Feature& dimension) {
  std::optional<Footing> footing = FootingOf(dimension, GroundsOf(dimension));
  // The figure is taken unchecked here: the code counts on there being one wherever a footing is
  // found.
  if (footing) footing->isAskew = !FigureOf(dimension)->Suits(MannerOf(dimension).plane.GetNormal());
  return footing;
}

// The direction of a distance whose ends pass each other is found the other way round. What is round has none.
Footing InDirection(const QORMathVector2D& along, const Footing& footing, bool isRound) {
  Footing best = footing, turned = footing;
  for (int quarters = 1; quarters < 4; ++quarters) {
    turned = turned.FromNextSide();
    // With the wanted direction (1, 0) and a footing along (-1, 0), the half turn scores 1 against
    // -1 and wins. The margin lets the earlier of two equally good sides stay, so rounding doesn't
    // flip the choice.
    if ((isRound || quarters == 2) && turned.along * along > best.along * along + QORFunctionEpsg()) best = turned;
  }
  return best;
}

// Settles each direction by itself. Beyond the extent of the part the value goes with the part;
// across the line, within the width of the figure, it counts as overlapping; else it goes with the
// figure. An angle, or a missing footing, leaves both at the figure.
void ChooseGrounds(Feature& dimension) {
  const std::optional<Footing> figure = FootingOfFigure(dimension);
  const std::optional<Footing> parts = FootingOf(dimension, {Ground::Part, Ground::Part});
  const bool isBox = figure && parts && figure->opening == 0;
  const auto isOver = [&](const Footing& footing, const QORMathVector2D& direction, double width) {
    const double place = (FootOfValue(dimension) - footing.origin) * direction;
    // Strictly within, so a value on the border counts as beside. For a width of 100, a place of
    // 40 is over it, while 100 and -5 are not.
    return place > QORFunctionEpsg() && place < width - QORFunctionEpsg();
  };
  const bool isBesidePart = isBox && !isOver(*parts, parts->along, parts->length);
  const bool isAbovePart = isBox && !isOver(*parts, LeftOf(parts->along), parts->width);
  const bool isOverFigure = isBox && isOver(*figure, LeftOf(figure->along), figure->width);
  dimension.Set(GroundAlong, isBesidePart ? Ground::Part : Ground::Figure);
  dimension.Set(GroundAcross, isAbovePart ? Ground::Part : isOverFigure ? Ground::Overlap : Ground::Figure);
  // The outlines serve a value beside the part. Kept any longer, they would let the dimension hear
  // of parts that no longer matter to it.
  if (!GroundsOf(dimension).IsBesidePart()) dimension.Set(PartsBeside, {});
}

// The depths that all measured elements share: the greatest start and the least end. Elements from
// 0 to 10 and from 4 to 20 give 4 to 10. With 0 to 3 and 5 to 8 it runs from 5 to 3 and holds no
// depth, which is why callers fall back on the middle.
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
  // Where all of them are round about, the first one serves. The list must not be empty.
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

// With a width of 20, a text from 26 to 32 across the line has a clearance of 6, one from -9 to -4
// has 4, and one from 15 to 25 has -5, as it covers the edge. The -1 for other figures tells
// KeepClearOfGround to leave the value alone.
double ClearanceOf(const Feature& dimension, const Footing& footing) {
  if (!IsBox(footing) || !HasExtensionLines(dimension)) return -1;
  // Has to exist before the box is taken, as the size of the text depends on the number format.
  const NumberFormatInForce format(FormatWhenPlaced(dimension));
  const DrawingBox box = BoxOfDrawing(dimension);
  const auto across = [&](const QORMathPoint2D& corner) { return (corner - footing.origin) * LeftOf(footing.along); };
  const auto [low, high] = std::ranges::minmax(box, {}, across);
  return std::max(across(low) - footing.width, -across(high));
}

// A value that stood clear of what it stands beside goes further off until it does so again.
void KeepClearOfGround(Feature& dimension, const Grounds& grounds, double former) {
  const std::optional<Footing> footing = FootingOf(dimension, grounds);
  if (former < 0 || !footing || !IsBox(*footing) || grounds.along == Ground::Part) return;
  // No more than Gap is asked for, and no more than there was. A value that stood two gaps off and
  // now stands half a gap off moves by half a gap, not by one and a half.
  const double lacking = std::min(former, Gap) - ClearanceOf(dimension, *footing);
  if (lacking <= QORFunctionEpsg()) return;
  const QORMathVector2D left = LeftOf(footing->along);
  // It moves away from the middle, on the side where it already is, and so doesn't cross what it
  // measures.
  const bool isLeft = (FootOfValue(dimension) - MiddleOf(*footing)) * left > 0;
  MoveDrawing(dimension, left * (isLeft ? lacking : -lacking));
}

// Where a wall was seen under its line, and is covered now, the line goes on to where it is seen.
void KeepInSight(Feature& dimension, const Stance& former) {
  if (former.showsWall == 0 || ShowsWall(dimension)) return;
  NoteHidden(dimension);
  MoveDrawing(dimension, WayIntoSight(dimension, FootOfValue(dimension)));
}

// Takes down how the dimension stands now, without changing it. Nothing comes back when there is
// no footing, as when the line has no direction in this view.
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
                ExtentOfDrawing(dimension),
                ShowsWall(dimension) ? 1.0 : 0.0};
}

// What differs by rounding alone is no change that an undo would have to know of.
template <class Found>
void Note(Feature& dimension, const Attribute<Found>& key, const Found& found) {
  if (!AreAlike(found, dimension.Get(key))) dimension.Set(key, found);
}

// Makes the present place the one that later updates start from. The stance is taken last, since
// the grounds chosen before it decide its footing. Without a footing the former choice stays.
void ChooseStance(Feature& dimension) {
  if (!FootingOf(dimension)) return;
  ChooseLeads(dimension);
  ChooseGrounds(dimension);
  NoteExtent(dimension);
  NotePutElsewhere(dimension);
  Note(dimension, ChosenStance, *StanceOf(dimension));
}

// Turns the chosen directions by as much as the geometry has turned in the view, carries the foot
// onto the present footing and moves the drawing by what is left. Differences within the tolerance
// are not written.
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
  // These work on the place just reached, so they come after the move. What they add isn't written
  // into the chosen place, and so it is gone when the geometry is back.
  KeepInSight(dimension, chosen);
  KeepClearOfEnds(dimension, chosen.ends);
  KeepClearOfGround(dimension, GroundsOf(dimension), chosen.clearance);
}

// What the value read there last has had room, and is no reason to give way when it is back.
Stance ChosenWithLastText(Feature& dimension) {
  Stance chosen = dimension.Get(ChosenStance);
  const Stance last = dimension.Get(LastStance);
  // With footing and place as chosen, a difference in ends, clearance or extent comes from the
  // text. It is taken over as the new measure, or a longer number would push the value away
  // although nobody minded it there.
  if (AreAlike(last.footing, chosen.footing) && AreAlike(last.place, chosen.place)) {
    std::tie(chosen.ends.from, chosen.ends.to, chosen.clearance, chosen.extent) =
        std::tie(last.ends.from, last.ends.to, last.clearance, last.extent);
    Note(dimension, ChosenStance, chosen);
  }
  return chosen;
}

QORMathPoint MiddleOfGeometry(const Feature& dimension) {
  const MeasuredElements elements = *MeasuredElementsOf(EndsOf(dimension));
  const QORMathPoint first = elements.front().shape.Centre();
  // Halfway between the centres of the first and the last element; with a single element, its own
  // centre.
  return first + (elements.back().shape.Centre() - first) * 0.5;
}

// Its line has no direction then. The value goes along with the geometry, and finds its place when it has one again.
void FollowSeenEndOn(Feature& dimension) {
  // Moves the value by the shift of the measured middle, as seen in the view plane. It does so if
  // the value still stands where it was last noted; otherwise somebody has moved it, and that is
  // left for when a direction is back.
  Stance last = dimension.Get(LastStance);
  const bool follows = dimension.Get(dim::ConstantOffset) && !LinkToMaster(dimension);
  if (!follows || !FigureOf(dimension) || !dimension.Find(LastMiddle) || !AreAlike(PlaceOf(dimension), last.place))
    return;
  const QORMathVector2D move = MannerOf(dimension).plane.To2D(MiddleOfGeometry(dimension) - dimension.Get(LastMiddle));
  if (QORIsNoLength(move.Norm())) return;
  MoveDrawing(dimension, move);
  // Without this the shift would look like a move by the user later, and replace the chosen place.
  // The middle itself is brought up to date in NoteStance.
  last.place = PlaceOf(dimension);
  dimension.Set(LastStance, last);
}

void StandWhereChosen(Feature& dimension, const Stance& found) {
  Stance chosen = dimension.Get(LastStance);
  // In a group, its master moves it.
  const bool follows = dimension.Get(dim::ConstantOffset) && !LinkToMaster(dimension);
  // Also counts as put anew when the dimension doesn't follow by itself, or when ForgetSight has
  // emptied the sight.
  const bool isPutAnew = !follows || chosen.sight.IsUnknown() || !AreAlike(found.place, chosen.place);
  // Footing and sight stay those last noted, so a move by hand that comes together with a change
  // of the geometry is carried along with it. The clearance of -1 and the empty ends keep old
  // limits from pushing the new place.
  if (isPutAnew)
    std::tie(chosen.place, chosen.ends, chosen.clearance, chosen.showsWall) =
        std::tuple(found.place, LineEnds(), -1, found.showsWall);
  else
    chosen = ChosenWithLastText(dimension);
  // Geometry that turned without showing it must not turn the value. With the present sight in the
  // choice, StandLike finds no turn to apply.
  if (HasOnlySpun(dimension, chosen.sight)) {
    chosen.sight = found.sight;
    dimension.Set(ChosenStance, chosen);
  }
  if (follows) StandLike(dimension, chosen);
  // After StandLike, so that the carried place is what gets chosen.
  if (isPutAnew) return ChooseStance(dimension);
  NoteMoved(dimension);
  // On the same footing the difference lies in the text, the view or a push, and counts as growth;
  // on another one the value was carried with its geometry.
  if (const Stance now = *StanceOf(dimension); !AreAlike(now, chosen))
    AreAlike(now.footing, chosen.footing) ? NoteGrown(dimension) : NoteCarried(dimension);
  else if (DetourOf(dimension).Norm() > 0 && !IsPutByHand(dimension))  // what it made room for may still be there
    NoteCarried(dimension);
}

// Compares the whole stance with the one last noted, and does nothing when they agree. A dimension
// that has none noted yet takes its present place as the choice.
void FollowInPlane(Feature& dimension) {
  const std::optional<Stance> found = StanceOf(dimension);
  if (!found) return FollowSeenEndOn(dimension);
  if (!dimension.Find(LastStance)) return ChooseStance(dimension);
  if (!AreAlike(*found, dimension.Get(LastStance))) StandWhereChosen(dimension, *found);
}

void NoteReach(Feature& dimension) {
  // Where there is no reach now, the former one stays, to be compared with when the figure suits
  // the view again.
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
  // A depth that lay within the former reach is handed on as it was put; one outside gives way to
  // the former middle. With a reach from 0 to 10 around 5, a depth of 7 stays 7, and 12 becomes 5.
  if (change > QORFunctionEpsg()) KeepInReach(dimension, before.Holds(depth) ? depth : before.middle);
}

// What a value has kept beside the part may lie behind that now, seen from its figure.
QORMathPoint2D OnNearSide(QORMathPoint2D foot, const Feature& dimension, const Footing& part, const Grounds& grounds) {
  const std::optional<Footing> figure = FootingOfFigure(dimension);
  const auto turnBack = [&](Ground ground, const QORMathVector2D& axis, double extent) {
    const double place = (foot - part.origin) * axis, middle = (MiddleOf(*figure) - part.origin) * axis;
    const double opposite = extent - place;
    // Mirrors the place to the other side of the part if that more than halves the way to the
    // figure. With an extent of 100 and the figure at 80, a place of -10 goes to 110: 30 is less
    // than half of 90. With the figure at 50 both ways are 60, and it stays.
    if (ground == Ground::Part && std::abs(opposite - middle) < std::abs(place - middle) / 2)
      foot = foot + axis * (opposite - place);
  };
  if (!figure || part.along.Norm() == 0) return foot;
  turnBack(grounds.along, part.along, part.length);
  turnBack(grounds.across, LeftOf(part.along), part.width);
  return foot;
}

}  // namespace

bool Reach::Holds(double depth) const {
  return depth >= from - QORGetDefaultTolerance().distance && depth <= to + QORGetDefaultTolerance().distance;
}

// Takes the present place as chosen and notes it at once, so that the next FollowFigure finds no
// difference and leaves the value there.
void PutHere(Feature& dimension) {
  TellDirection(dimension);
  ChooseStance(dimension);
  NoteStance(dimension);
  NoteReach(dimension);
}

void ForgetSight(Feature& dimension) {
  if (!dimension.Find(LastStance)) return;
  Stance last = dimension.Get(LastStance);
  // An unknown sight makes StandWhereChosen treat the place found next as put anew. ChosenStance
  // isn't touched.
  last.sight = {};
  dimension.Set(LastStance, last);
}

// The order matters: the stance is noted after the value has moved, and the reach after
// FollowAcrossPlane, which needs the former one to see a change.
void FollowFigure(Feature& dimension) {
  TellDirection(dimension);
  FollowInPlane(dimension);
  NoteStance(dimension);
  FollowAcrossPlane(dimension);
  NoteReach(dimension);
}

// Unlike FollowFigure it doesn't ask first whether anything differs from LastStance, so the place
// is worked out again from the choice even then.
void ReturnIntoSight(Feature& dimension) {
  if (const std::optional<Stance> found = StanceOf(dimension)) StandWhereChosen(dimension, *found);
  NoteStance(dimension);
}

// Rewrites what is stored in coordinates of the former view plane into those of the new one. Both
// stances go along, or the next update would take the change of plane for a move by the user.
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
      Stance stance = dimension.Get(*key);
      stance.footing = stance.footing.SeenIn(former, plane);
      stance.sight = stance.sight.After(turn);
      stance.place = carried(stance.place);
      dimension.Set(*key, stance);
    }
  // Seen from behind, depths change their sign, and the ends swap so that from stays the lesser: 2
  // to 8 around 5 becomes -8 to -2 around -5.
  if (const Reach reach = dimension.Get(LastReach); turn.IsOver() && dimension.Find(LastReach))
    dimension.Set(LastReach, {-reach.to, -reach.from, -reach.middle});
  TellDirection(dimension);
  const std::optional<Footing> now = FootingOf(dimension);
  if (!now) return;
  const QORMathVector2D along = dimension.Get(LastStance).footing.along;
  // For a straight line the opposite direction counts as unturned: (1, 0) against (-1, 0) gives 0.
  // For an angle the same pair gives 2, as there the side matters.
  const double turned = now->opening > 0 ? (now->along - along).Norm() : std::abs(LeftOf(now->along) * along);
  // A circle has no direction of its own, and an angle at an upright line may lie on its other side now.
  if (turned > QORFunctionEpsg()) ChooseStance(dimension);
  NoteStance(dimension);
}

// The outlines come first, then the stance. The middle is noted even without a stance, as
// FollowSeenEndOn needs it while the line has no direction.
void NoteStance(Feature& dimension) {
  // A copy in another document stands beside the part there.
  if (GroundsOf(dimension).IsBesidePart()) dimension.Set(PartsBeside, OutlinesBeside(dimension));
  if (const std::optional<Stance> stance = StanceOf(dimension)) Note(dimension, LastStance, *stance);
  if (FigureOf(dimension)) Note(dimension, LastMiddle, MiddleOfGeometry(dimension));
}

// False also when an update has had to move the value off the chosen place.
bool IsWherePut(const Feature& dimension) { return AreAlike(PlaceOf(dimension), dimension.Get(ChosenStance).place); }

// Turns the direction told for the former dimension by as much as the geometry differs from what
// that one saw. Where everything is round about there are no sides to read a turn from, and
// nothing is done.
void MeasureLike(Feature& dimension, const Feature& former) {
  const std::optional<QORMathVector2D> direction = ToldDirectionOf(former);
  const auto elements = MeasuredElementsOf(EndsOf(dimension));
  const Sight before = former.Get(LastStance).sight;
  const auto isRoundAbout = [](const MeasuredElement& each) { return each.shape.IsRoundAbout(); };
  if (!direction || !elements || before.IsUnknown() || std::ranges::all_of(*elements, isRoundAbout)) return;
  const Turn turn = before.To(SightOf(dimension));
  if (!turn.IsNone()) MeasureAlong(dimension, turn(*direction));
}

void StandLike(Feature& dimension, const Feature& former) {
  if (!former.Find(LastStance)) return;
  const Stance last = former.Get(LastStance);
  // Between a circle seen end on and one seen from the side the old place has no meaning, so the
  // value is placed as if new.
  if (FigureOf(dimension) && ShowsCircle(dimension) != (last.showsCircle > 0)) return PutBesideFigure(dimension);
  Grounds grounds = GroundsOf(former);
  Footing before = last.footing;
  // At the same distance from one part, the two could cover each other.
  if (const auto figure = FootingOfFigure(former); figure && &dimension != &former && grounds.IsBesidePart())
    std::tie(before, grounds) = std::tuple(*figure, Grounds());
  const std::optional<Footing> now = FootingOf(dimension, grounds);
  if (!now) return;
  const QORMathVector2D offset = dimension.Get(dim::ValueOffset);
  // The same offset is taken off here and added again below, so that the foot is carried and not
  // the text.
  const QORMathPoint2D foot = before.Carry(former.Get(DrawingPosition) - offset, now->ReadLike(before));
  dimension.Set(DrawingPosition, OnNearSide(foot, dimension, *now, grounds) + offset);
  KeepInSight(dimension, last);
  KeepClearOfEnds(dimension, last.ends);
  KeepClearOfGround(dimension, grounds, last.clearance);
}

// The dimension stands in for its own predecessor: its last stance is carried onto the new figure,
// and PutHere makes the result the choice. Without a figure the sight is forgotten, so the next
// place found counts as put anew.
void StandBesideNewFigure(Feature& dimension) {
  if (!FigureOf(dimension)) return ForgetSight(dimension);
  StandLike(dimension, dimension);
  PutHere(dimension);
}

// Nothing comes back when no change is needed or no reach is known. With a reach from 4 to 10
// around 7, a plane at depth 9 is left alone, and one at 12 gets 7.
std::optional<double> DepthToReachFigure(const Feature& dimension, const QORMathPlane& plane) {
  const std::optional<Reach> reach = ReachOf(dimension);
  const double depth = MannerOf(dimension).plane.DepthOf(plane.GetOrigin());
  return !reach || reach->Holds(depth) ? std::nullopt : std::optional(reach->middle);
}

}  // namespace host
