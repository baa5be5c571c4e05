#include "drafting/DimensionOrder.h"

#include <algorithm>
#include <ranges>

#include "drafting/ArrowEnds.h"
#include "drafting/BetterPlace.h"
#include "drafting/Clearance.h"
#include "drafting/Covering.h"
#include "drafting/Critic.h"
#include "drafting/Crowding.h"
#include "drafting/Detour.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionFooting.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/DimensionPlace.h"
#include "drafting/DimensionStance.h"
#include "drafting/Hook.h"
#include "drafting/InTheWay.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/OutOfView.h"
#include "drafting/RoomAtValue.h"
#include "drafting/SizeOffSides.h"
#include "drafting/ValueOnLine.h"
#include "model/Attempt.h"

namespace host {
namespace {

// Along the other one, and nowhere beyond that.
bool IsPartOf(const Segment2D& line, const Segment2D& longer) {
  const QORMathVector2D along = (longer.to - longer.from).Normalized();
  const auto isBeside = [&](const QORMathPoint2D& end) {
    const double place = (end - longer.from) * along;
    return place > -QORFunctionEpsg() && place < longer.Length() + QORFunctionEpsg();
  };
  return QORIsNoLength(std::abs((line.to - line.from) * along) - line.Length()) && isBeside(line.from) &&
         isBeside(line.to) && line.Length() < longer.Length() - QORFunctionEpsg();
}

// From what it measures to its value, and on.
std::vector<Segment2D> WaysOff(const Feature& dimension, double beyond) {
  const auto [first, middle, last] = DimensionLineOf(dimension);
  if (!HasExtensionLines(dimension)) return {{middle, FootOfValue(dimension)}};
  const auto [start, end] = StartsOfExtensionLines(dimension);
  return {{start, first + (first - start).Normalized() * beyond}, {end, last + (last - end).Normalized() * beyond}};
}

bool MayMakeRoom(const Feature& dimension) {
  return dimension.Is(DimensionDrawingType) && !dimension.Get(dim::Cumulated) && !IsPutByHand(dimension) &&
         !OwnLinkToMaster(dimension);
}

// What has no extension lines lies on the part, inside all others, but may run across the arc of an angle.
Features LongerInside(const Feature& dimension, double beyond = 0) {
  const Cover own(dimension);
  const std::vector<Segment2D> ways = WaysOff(dimension, beyond);
  Features longer = DrawingsNear(dimension, own, [&](const Cover& other) {
    return MayMakeRoom(*other.drawing) && HasExtensionLines(*other.drawing) &&
           (HasExtensionLines(dimension) ? IsPartOf(own.line, other.line)
                                         : MeasureOf(*other.drawing) != Measure::Angle) &&
           std::ranges::any_of(ways, [&](const Segment2D& way) { return way.Crosses(other.line); });
  });
  std::ranges::stable_sort(longer, {}, [](const Feature* each) { return MeasuredValueOf(*each); });
  return longer;
}

// From the shortest; the dimension itself may be one of them.
Features OutOfOrderBeside(Feature& dimension) {
  const Cover own(dimension);
  const auto leadsAcross = [&](const Segment2D& way) { return way.Crosses(own.line); };
  Features shorter = DrawingsNear(dimension, own, [&](const Cover& other) {
    return MayGoFurtherOut(*other.drawing) && IsPartOf(other.line, own.line) &&
           std::ranges::any_of(WaysOff(*other.drawing, 0), leadsAcross);
  });
  if (IsOutOfOrder(dimension)) shorter.push_back(&dimension);
  std::ranges::stable_sort(shorter, {}, [](const Feature* each) { return MeasuredValueOf(*each); });
  return shorter;
}

// Where they have driven it far off, those beside what it measures on the other side.
Features LongerOnOtherSide(Feature& dimension) {
  constexpr double Far = Nearby;
  const auto [start, end] = StartsOfExtensionLines(dimension);
  const QORMathVector2D way = DimensionLineOf(dimension).front() - start;
  if (way.Norm() <= Far) return {};
  const QORAttempt trial;
  MoveDrawing(dimension, -way - way.Normalized() * Nearby);
  return LongerInside(dimension);
}

// Those inside; else those that leave it no clear place between themselves and the part.
Features LongerInTheWay(Feature& dimension) {
  const Features inside = LongerInside(dimension);
  if (!inside.empty() || !HasExtensionLines(dimension)) return inside;
  if (const Features longer = LongerOnOtherSide(dimension); !longer.empty()) return longer;
  const Features outside = LongerInside(dimension, Nearby);
  return outside.empty() || IsClear(dimension, PartInView(dimension)) ? inside : outside;
}

// With what stands beside it; the rest of that may still have to follow it into its view.
Features GroupInView(Feature& dimension) {
  Features group = GroupOf(dimension, &HasPlaceBesideMaster);
  std::erase_if(group, [&](const Feature* each) { return each->Father() != dimension.Father(); });
  return group;
}

// What becomes of each where it has gone that way.
struct Order {
  void (*settle)(Feature&, const QORMathVector2D& way);
  bool valuesSlide = true;
};

// What the program has put beside a size gives way with that.
template <class Test>
Features SizesNear(const Feature& drawing, Test isInTheWay) {
  const Cover own(drawing);
  const Features inTheWay = DrawingsNear(
      drawing, own, [&](const Cover& other) { return !IsPutByHand(*other.drawing) && isInTheWay(own, other); });
  Features sizes;
  for (Feature* each : inTheWay) {
    Feature* size = &FirstMasterOf(*each);
    if (!IsOrHangsOn(drawing, *size) && MayMakeRoom(*size) && !std::ranges::count(sizes, size)) sizes.push_back(size);
  }
  return sizes;
}

Features TouchedBy(const Feature& dimension) {
  return SizesNear(dimension,
                   [](const Cover& own, const Cover& other) { return ContactOf(own, other) != Contact::None; });
}

Features FindLine(Feature& dimension, const Order& order);

// The others find their lines after it. Returns it with all of them.
Features FindLineBefore(const Features& others, Feature& dimension, const Order& order) {
  std::vector<Features> groups;
  Features waiting;
  for (Feature* each : others) {
    groups.push_back(GroupInView(*each));
    std::ranges::copy(groups.back(), std::back_inserter(waiting));
  }
  OutOfView absent(waiting);
  StepFurtherOff(dimension);
  Features placed{&dimension};
  for (const Features& group : groups) {
    absent.CallBack(group);
    std::ranges::copy(FindLine(*group.front(), order), std::back_inserter(placed));
  }
  return placed;
}

// Returns it with all that has gone further out for it.
Features FindLine(Feature& dimension, const Order& order) {
  const QORMathPoint2D position = dimension.Get(DrawingPosition);
  Features placed{&dimension};
  StepFurtherOff(dimension);
  if (const Features longer = LongerInTheWay(dimension); !longer.empty()) {
    MoveDrawing(dimension, position - dimension.Get(DrawingPosition));
    placed = FindLineBefore(longer, dimension, order);
  }
  order.settle(dimension, dimension.Get(DrawingPosition) - position);
  return placed;
}

bool SlideValue(Feature& dimension, const Order& order, OnPart onPart = OnPart::AtWorst) {
  const QORMathPoint2D position = dimension.Get(DrawingPosition);
  const bool hasRoom = SlideOffLines(dimension, onPart);
  const QORMathVector2D way = dimension.Get(DrawingPosition) - position;
  if (!QORIsNoLength(way.Norm())) order.settle(dimension, way);
  return hasRoom;
}

// Another value may get past the line of a dimension that has its own one at the other end.
bool LetPass(Feature& other, Feature& dimension, const Order& order) {
  const QORMathPoint2D position = dimension.Get(DrawingPosition);
  if (!ChangeEnds(dimension)) return false;
  const QORMathVector2D way = dimension.Get(DrawingPosition) - position;
  const bool hasPassed = SlideValue(other, order, OnPart::Never);
  if (hasPassed)
    order.settle(dimension, way);
  else
    MoveGroup(GroupOf(dimension, &HasPlaceBesideMaster), -way);
  return hasPassed;
}

// Values on the line of a chain leave that to the size that continues it.
void ContinueChain(Feature& dimension, const Order& order) {
  for (const QORMathVector2D& way : WaysOntoChains(dimension)) {
    if (QORIsNoLength(way.Norm())) return;
    QORAttempt attempt;
    MoveGroup(GroupOf(dimension, &HasPlaceBesideMaster), way);
    order.settle(dimension, way);
    for (Feature* other : TouchedBy(dimension)) SlideValue(*other, order);
    if (IsClear(dimension)) return void(attempt.KeepIf(S_OK));
  }
}

bool IsStruckThrough(const Feature& dimension) {
  const Cover own(dimension);
  return !DrawingsNear(dimension, own, [&](const Cover& other) { return StrikesThrough(other, own); }).empty();
}

// What hangs on it may find no room wherever it could take that along. So it goes alone, and that follows.
bool FindsLineAlone(Feature& dimension, const Features& makingRoom, const Order& order) {
  QORAttempt attempt;
  const QORMathPoint2D position = dimension.Get(DrawingPosition);
  const Contact before = DisturbanceOf({&dimension}, {}).contact;
  const Features group = GroupInView(dimension);
  const auto findAlone = [&] {
    const OutOfView absent({group.begin() + 1, group.end()});
    return FindLineBefore(makingRoom, dimension, order);
  };
  const Features placed = findAlone();
  if (IsStruckThrough(dimension)) return false;
  MoveGroup(group, {});
  order.settle(dimension, dimension.Get(DrawingPosition) - position);
  for (Feature* slave : group | std::views::drop(1))
    if (!IsPutByHand(*slave) && CoversText(*slave))
      HangsOnValue(*slave) ? KeepToValue(*slave, PlaceAtValue::Read) : GiveWayOnLink(*slave);
  const auto covers = [](Feature* each) { return CoversText(*each); };
  const auto isClear = [&](Feature* each) {
    const Contact bearable = each == &dimension ? before : Contact::ExtensionAlongLine;
    const bool isReadable = !IsStruckThrough(*each) && DisturbanceOf({each}, {}).contact <= bearable;
    return isReadable && std::ranges::none_of(GroupInView(*each), covers);
  };
  return std::ranges::all_of(placed, isClear) && SUCCEEDED(attempt.KeepIf(S_OK));
}

// How far that was; nothing when no line is clear.
std::optional<double> GoToClearLine(Feature& dimension, const Order& order) {
  const QORMathPoint2D position = dimension.Get(DrawingPosition);
  FindLine(dimension, order);
  return TouchedBy(dimension).empty() ? std::optional(position.DistanceTo(dimension.Get(DrawingPosition)))
                                      : std::nullopt;
}

// Where a size finds no line but one that others are on, these go on to a clear one. Before they go far, it looks for
// one without what hangs on it.
void ClearLineOf(Feature& dimension, const Order& order) {
  for (Feature* other : TouchedBy(dimension)) {
    const auto wayToClearLine = [&] {
      const QORAttempt trial;
      return GoToClearLine(*other, order);
    };
    const std::optional<double> way = wayToClearLine();
    if (!way) continue;
    if (*way > Nearby && FindsLineAlone(dimension, {}, order)) return;
    FindLine(*other, order);
  }
}

// Before it goes far with all that hangs on it, it looks for a line nearby without that.
void FindLineNearby(Feature& dimension, const Order& order) {
  if (HasExtensionLines(dimension) && GroupInView(dimension).size() > 1) {
    if (QORAttempt attempt; GoToClearLine(dimension, order).value_or(0) <= Nearby) return void(attempt.KeepIf(S_OK));
    const QORMathPoint2D position = dimension.Get(DrawingPosition);
    const auto isNear = [&] { return position.DistanceTo(dimension.Get(DrawingPosition)) < Nearby; };
    if (QORAttempt attempt; FindsLineAlone(dimension, {}, order) && isNear()) return void(attempt.KeepIf(S_OK));
  }
  FindLine(dimension, order);
}

// What stands in line with it beyond its value would strike that through: the value goes to the other end.
void LeaveEndToSlaves(Feature& dimension, const Order& order) {
  if (!HasExtensionLines(dimension)) return;
  const auto strikes = [own = Cover(dimension)](const Feature* slave) {
    return StandsInLine(*slave) && StrikesThrough(Cover(*slave), own);
  };
  if (std::ranges::none_of(GroupInView(dimension) | std::views::drop(1), strikes)) return;
  const std::vector<Way> ways = WaysAlongLine(dimension);
  const auto toOtherEnd = std::ranges::find_if(ways, [](const Way& way) { return way.start.Norm() > 0; });
  if (toOtherEnd == ways.end()) return;
  MoveDrawing(dimension, toOtherEnd->start);
  order.settle(dimension, toOtherEnd->start);
}

// A line that has to pass a value leaves that its own line to slide along, whichever was there first. Without room
// there, as between two extension lines or off the part, the value goes to another line.
void MakeRoomFor(Feature& dimension, const Order& order) {
  ContinueChain(dimension, order);
  LeaveEndToSlaves(dimension, order);
  const Features touching = TouchedBy(dimension);
  // Without extension lines it has found a place off the edges of the part already.
  if (!touching.empty() || HasExtensionLines(dimension)) SlideValue(dimension, order);
  for (Feature* other : touching) {
    const bool hasRoom = SlideValue(*other, order, OnPart::Never) || LetPass(*other, dimension, order);
    // Wherever its value stands, an extension line along its line seems to continue that.
    if (hasRoom && ContactOf(CoverNow(*other), CoverNow(dimension)) != Contact::ExtensionAlongLine) continue;
    FindLineNearby(*other, order);
    SlideValue(*other, order);
    ClearLineOf(*other, order);
  }
  const QORMathPoint2D position = dimension.Get(DrawingPosition);
  LeaveSharedLine(dimension);
  if (const QORMathVector2D way = dimension.Get(DrawingPosition) - position; !QORIsNoLength(way.Norm()))
    order.settle(dimension, way);
}

// The lines of these turn round a centre, so that they have room elsewhere.
Features TurningNear(const Feature& dimension) {
  const QORMathPoint2D foot = FootOfValue(dimension);
  Features turning;
  for (const Cover* each : CoversIn(RoomRound(foot, foot, Nearby), dimension).value_or(std::vector<const Cover*>()))
    if (MayMakeRoom(*each->drawing) && CentreOfLine(*each->drawing))
      turning.push_back(const_cast<Feature*>(each->drawing));
  return turning.size() > MostAsked ? Features() : turning;
}

// Leaders and extension lines run where they must: the values on its own go elsewhere, and its own value off those of
// others.
void ClearValues(Feature& drawing, const Order& order, OthersTurn othersTurn = OthersTurn::Yes) {
  Features struck = SizesNear(drawing, [](const Cover& own, const Cover& other) {
    return StrikesThrough(own, other) || Underlines(own, other);
  });
  if (MayMakeRoom(drawing) && IsStruckThrough(drawing)) struck.push_back(&drawing);
  if (struck.size() > MostAsked) return;
  for (Feature* each : struck) {
    if (FindsLineAlone(*each, {}, order) || othersTurn == OthersTurn::No) continue;
    if (const Features turning = TurningNear(*each); !turning.empty()) FindsLineAlone(*each, turning, order);
  }
}

void PlaceBy(Feature& dimension, const Order& order) {
  const Features placed = FindLine(dimension, order);
  if (!order.valuesSlide) return;
  for (Feature* each : placed) MakeRoomFor(*each, order);
}

// Until its turn comes, none is in the way of another.
void PlaceInTurn(std::span<Feature* const> dimensions, const Order& order) {
  OutOfView absent({dimensions.begin(), dimensions.end()});
  for (Feature* each : dimensions) {
    absent.CallBack({each});
    PlaceBy(*each, order);
  }
}

// It keeps that place. Arrows leave its line there, and what has gone along with it finds a good place anew.
void StayThere(Feature& dimension, const QORMathVector2D& way) {
  PutHere(dimension);
  if (QORIsNoLength(way.Norm())) return;
  for (Feature* other : PointingAtLineOf(dimension)) {
    LeadArrowsClear(*other);
    if (!IsClear(*other)) GoElsewhere(*other);
  }
  for (Feature* slave : GroupInView(dimension) | std::views::drop(1)) {
    KeepToValue(*slave, PlaceAtValue::OffEdges);
    if (!StandsInLine(*slave) || IsPutByHand(*slave)) continue;
    if (Critic(*slave, *HookOf(*slave)).ComplaintsAbout({slave}) < MostBearable) continue;
    StepAsideOnLink(*slave);
    HoldBesideMaster(*slave);
    LeaveLineForValue(*slave);
    LetOthersFindBetterPlaces(*slave);
  }
}

// Its value may have changed ends, and have left one to two that stand in line with it; or one has come to cross the
// leaders of others.
void KeepApartInLine(const Features& group) {
  for (Feature* slave : group | std::views::drop(1)) {
    const auto liesOn = [&](const Feature* other) {
      return other != slave && Overlap(CoverNow(*other).text, CoverNow(*slave).text);
    };
    if (!StandsInLine(*slave) || IsPutByHand(*slave)) continue;
    if (std::ranges::none_of(group, liesOn) && !CrossesLeaders(*slave)) continue;
    StepAsideOnLink(*slave);
    FindBetterPlaceWithSize(*slave);
  }
}

// Until its geometry is back.
void StayForNow(Feature& dimension, const QORMathVector2D& way) {
  NoteStance(dimension);
  NoteDetour(dimension, way);
  KeepApartInLine(GroupInView(dimension));
}

}  // namespace

void ClearValues(Feature& drawing, OthersTurn othersTurn) { ClearValues(drawing, Order{&StayThere}, othersTurn); }

bool IsOutOfOrder(const Feature& dimension) { return !LongerInside(dimension).empty(); }

bool MayGoFurtherOut(const Feature& dimension) { return MayMakeRoom(dimension) && HasExtensionLines(dimension); }

void PlaceInOrder(Feature& dimension) { PlaceBy(dimension, {&StayThere}); }

void PlaceInOrder(std::span<Feature* const> dimensions) {
  // What hangs on a value that slides at once could take the place of a dimension that has none yet.
  for (const bool slidesAtOnce : {false, true}) {
    QORAttempt attempt;
    const Order order{&StayThere, slidesAtOnce};
    PlaceInTurn(dimensions, order);
    if (!slidesAtOnce)
      for (Feature* each : dimensions) MakeRoomFor(*each, order);
    const auto isClear = [](const Feature* each) { return TouchedBy(*each).empty(); };
    if (slidesAtOnce || std::ranges::all_of(dimensions, isClear)) return void(attempt.KeepIf(S_OK));
  }
}

void PlaceAnew(Features dimensions) {
  std::ranges::for_each(dimensions, [](Feature* each) { PutBesideFigure(*each); });
  std::ranges::stable_sort(dimensions, {}, [](const Feature* each) { return MeasuredValueOf(*each); });
  PlaceInOrder(dimensions);
}

void GiveWayInOrder(Feature& dimension) {
  PlaceBy(dimension, {&StayForNow});
  // One that is still being made may end up elsewhere.
  if (CoverBeforeStep(dimension)) ClearValues(dimension, Order{&StayForNow});
}

void TurnOffHoles(Feature& drawing) {
  Feature* size = StandsInLine(drawing) ? MasterBehind(*OwnLinkToMaster(drawing)) : nullptr;
  if (!size || !MayMakeRoom(*size) || !IsSizeOfRound(*size) || HasExtensionLines(*size)) return;
  const auto leadsAstray = [&, part = PartInView(*size)] {
    return ShowsCircle(*size) ? RunsThroughHole(part, CoverNow(drawing)) : EndsInGap(part, CoverNow(drawing));
  };
  if (!leadsAstray()) return;
  QORAttempt attempt;
  IsCarried(drawing) ? GiveWayInOrder(*size) : PlaceInOrder(*size);
  attempt.KeepIf(OkIf(!leadsAstray() && !CoversText(*size) && !CoversText(drawing)));
}

bool KeepInOrder(Feature& dimension) {
  if (!MayGoFurtherOut(dimension)) return false;
  bool hasChanged = false;
  for (Feature* shorter : OutOfOrderBeside(dimension)) {
    const Features longer = LongerInside(*shorter);
    if (longer.empty()) continue;
    QORAttempt attempt;
    const QORMathPoint2D position = shorter->Get(DrawingPosition);
    LineUp(*shorter, *longer.front());
    MoveGroup(GroupOf(*shorter, &HasPlaceBesideMaster), {});  // what hangs on it comes along
    FindLineBefore(longer, *shorter, {&StayForNow});          // on their side
    StayForNow(*shorter, shorter->Get(DrawingPosition) - position);
    GiveWayInOrder(*shorter);
    hasChanged |= SUCCEEDED(attempt.KeepIf(OkIf(!IsOutOfOrder(*shorter))));
  }
  return hasChanged;
}

}  // namespace host
