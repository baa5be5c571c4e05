#include "drafting/Growth.h"

#include <algorithm>

#include "drafting/DimensionDrawingStore.h"
#include "drafting/Hook.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "model/Archive.h"

namespace host {
namespace {

constexpr Attribute<int> PlacedFormat{"PlacedFormat", int{QORNumberFormat().Encode()}};
const UndeclaredKeys ofExtent{&PlacedFormat};

// What the drawing has to make room for: the box of its master, or the middle of a value, where its line may run; else
// the point at which it hangs.
Points2D CornersOfHook(const Feature& drawing) {
  const Feature* link = OwnLinkToMaster(drawing);
  if (link && !HoldsOnLine(*link)) {
    const Feature& master = *MasterBehind(*link);
    const DrawingBox box = BoxOfDrawing(master);
    if (master.Is(DimensionDrawingType)) return {box[0] + (box[1] - box[0]) * 0.5, box[2] + (box[3] - box[2]) * 0.5};
    return {box.begin(), box.end()};
  }
  const std::optional<QORMathPoint2D> point = HookOf(drawing);
  return point ? Points2D{*point} : Points2D();
}

// The corners of its master, and of all else that hangs on that.
Points2D NeighboursOf(const Feature& drawing) {
  Feature* master = LinkOf(drawing, PositionLinkType)->Get(LinkTarget);
  Features neighbours = DrawingsLinkedTo(*master);
  neighbours.push_back(DrawingBehind(master));
  Points2D corners;
  for (const Feature* each : neighbours)
    if (each != &drawing) std::ranges::copy(BoxOfDrawing(*each), std::back_inserter(corners));
  return corners;
}

// Where leaders of what it hangs together with pass beside it, along its reading from its position.
Reals LeadersBeside(Feature& drawing) {
  const QORMathVector2D along = DirectionOfDrawing(drawing), up = along.Turned(QORPI / 2);
  const QORMathPoint2D middle = drawing.Get(DrawingPosition) + up * (drawing.Get(TextSize) / 2);
  Reals places;
  const auto meet = [&](const QORMathPoint2D& start, const QORMathPoint2D& end) {
    const QORMathVector2D from = start - middle, to = end - middle;
    const double height = from * up, drop = (from - to) * up;
    if (height * (to * up) < 0) places.push_back((from + (to - from) * (height / drop)) * along);
  };
  for (const Feature* member : FamilyOf(drawing))
    for (const Feature* leader : AllLeadersOf(*member))
      for (const Points2D& stroke : StrokesOfLeader(*leader))
        for (std::size_t next = 1; next < stroke.size(); ++next) meet(stroke[next - 1], stroke[next]);
  return places;
}

// Which share of a box stays where it is when the box grows: the end that is turned towards the hook.
double ShareThatStays(double from, double to, const Reals& hook, double usual) {
  const auto [first, last] = std::ranges::minmax(hook);
  return to <= first + QORFunctionEpsg() ? 1 : from >= last - QORFunctionEpsg() ? 0 : usual;
}

// Of what is centred: the end that is turned towards a leader which the longer text would reach, also when it gets
// shorter again.
double ShareOffLeaders(const Reals& leaders, double former, double growth, double usual) {
  const double edge = former / 2, reach = edge + std::abs(growth) / 2 + GapToLine;
  for (const double place : leaders)
    if (std::abs(place) >= edge && std::abs(place) < reach) return place < 0 ? 0 : 1;
  return usual;
}

}  // namespace

void NoteExtent(Feature& drawing) {
  drawing.Set(PlacedFormat, static_cast<int>(NumberFormatInForce::At(drawing.Document()).Encode()));
  // That of a dimension is part of its stance.
  if (!drawing.Is(DimensionDrawingType)) drawing.Set(PlacedExtent, ExtentOfDrawing(drawing));
}

QORNumberFormat FormatWhenPlaced(const Feature& drawing) { return QORNumberFormat::Decode(drawing.Get(PlacedFormat)); }

// A symbol stays centred over the point on which it stands, and on another drawing while it has room. Coordinates
// change with every move of the part, and stay in place.
void GrowAwayFromHook(Feature& drawing) {
  if (DrawingKind::Of(drawing).endOn || drawing.Is(DimensionDrawingType)) return;
  if (!drawing.Find(PlacedExtent)) return NoteExtent(drawing);
  const NumberFormatInForce format(FormatWhenPlaced(drawing));
  const QORMathVector2D extent = ExtentOfDrawing(drawing), former = drawing.Get(PlacedExtent);
  if ((extent - former).Norm() <= QORFunctionEpsg()) return;
  const Points2D hook = CornersOfHook(drawing);
  drawing.Set(PlacedExtent, extent);
  const bool isSymbol = DrawingKind::Of(drawing).centred;
  const bool standsOnPoint = isSymbol && !OwnLinkToMaster(drawing);
  if (hook.empty() || standsOnPoint) return;

  const QORMathVector2D along = DirectionOfDrawing(drawing), up = along.Turned(QORPI / 2);
  const auto placesAlong = [&](const Points2D& points, const QORMathVector2D& direction) {
    Reals places;
    for (const QORMathPoint2D& point : points) places.push_back((point - drawing.Get(DrawingPosition)) * direction);
    return places;
  };
  const double own = IsCentred(drawing) ? 0.5 : 0;
  const double reach = own * extent.x + drawing.Get(TextSize);
  const bool hasRoom = isSymbol && ShareThatStays(-reach, reach, placesAlong(NeighboursOf(drawing), along), own) != own;
  const QORMathVector2D growth = extent - former;
  const double offHook =
      hasRoom ? own : ShareThatStays(-own * former.x, (1 - own) * former.x, placesAlong(hook, along), own);
  const double across = isSymbol ? ShareOffLeaders(LeadersBeside(drawing), former.x, growth.x, offHook) : offHook;
  const double upright = ShareThatStays(0, former.y, placesAlong(hook, up), 0);
  drawing.Set(DrawingPosition,
              drawing.Get(DrawingPosition) - along * (growth.x * (across - own)) - up * (growth.y * upright));
}

}  // namespace host
