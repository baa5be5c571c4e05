#include "services/PlaceOnAnnotation.h"

#include <algorithm>

#include "drafting/Covering.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionLineUp.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/TextStore.h"

namespace host {
namespace {

constexpr double Spacing = 10;
// Past a text that reaches further there is no place where anyone would look for it.
constexpr int MostSteps = 1000;
constexpr double GapToText = 2;
constexpr double FarthestValue = 30;  // from the end of its line, for an arrow from below it
constexpr double LengthOfArrow = 5;   // to another drawing: that may lie close to its geometry
constexpr double LeastRoom = 6;       // for a short text
constexpr QORMathVector2D Down(0, -Spacing);

Feature& DrawingOf(const Feature& annotation) { return *DrawingBehind(const_cast<Feature*>(&annotation)); }

double RoomFor(const Feature* guest) {
  constexpr double ForWhatIsTypedLater = 30;
  const double length = guest ? CoveredArea(*guest).to.x - CoveredArea(*guest).from.x : 0;
  return QORIsNoLength(length) ? ForWhatIsTypedLater : length;
}

// Where a guest may stand beside a drawing and all that hangs on that.
class RoomBeside {
public:
  explicit RoomBeside(const Feature& master, const Feature* guest = nullptr)
      : view_(*DrawingOf(master).Father()), guest_(guest), present_{CoveredArea(DrawingOf(master))} {
    for (const Feature* each : DrawingsLinkedTo(master))
      if (each != guest) present_.emplace_back(CoverNow(*each).text);
  }

  // The point itself, or the first further on where nothing stands in the way of a text that grows to that side. It
  // goes on past all that stands on the master, but not far past others: there, the text would seem to be about these.
  std::optional<QORMathPoint2D> FreePlace(QORMathPoint2D point, const QORMathVector2D& step, bool toLeft,
                                          double farthestPastOthers = Nearby) const {
    const auto isInTheWay = [&](const CoveredArea& area) {
      const bool isLevel = area.from.y < point.y + Spacing / 2 && area.to.y > point.y;
      return isLevel && (toLeft ? area.from.x < point.x : area.to.x > point.x);
    };
    const QORMathVector2D width(toLeft ? -RoomFor(guest_) : RoomFor(guest_), 0), height(0, Spacing / 2);
    double pastOthers = 0;
    for (int steps = 0; steps < MostSteps && pastOthers <= farthestPastOthers; ++steps, point = point + step) {
      if (std::ranges::any_of(present_, isInTheWay)) continue;
      if (!HasTextIn(view_, {point, point + width, point + height, point + width + height}, guest_)) return point;
      pastOthers += Spacing;
    }
    return std::nullopt;
  }

  // The same from there downwards or, where others stand, above the value: a text without an arrow is read with the
  // nearest one.
  std::optional<QORMathPoint2D> FreePlaceAtValue(const QORMathPoint2D& point, const QORMathPoint2D& value) const {
    const std::optional<QORMathPoint2D> below = FreePlace(point, Down, false, 0);
    return below ? below : FreePlace(value - Down, -Down, false, 0);
  }

private:
  const Feature& view_;
  const Feature* guest_;
  std::vector<CoveredArea> present_;
};

bool ValueReachesBeyond(const Feature& dimension, const QORMathVector2D& side) {
  return StartOfExtension(dimension, side).DistanceTo(EndOfLine(dimension, side)) > QORFunctionEpsg();
}

// Under a value that stands on its line, a leader can go on beyond that.
bool HasValueAcross(const Feature& dimension, const QORMathVector2D& side) {
  return ValueReachesBeyond(dimension, side) && !QORIsNoLength(side * DirectionOfDrawing(dimension).Turned(QORPI / 2));
}

struct PlaceInLine : PlaceOnAnnotation {
  PlaceInLine(const Feature& dimension, const QORMathVector2D& way, const RoomBeside& room) {
    const QORMathPoint2D wanted = StartOfExtension(dimension, way) + way * Spacing;
    const bool isLevel = std::abs(way.x) > std::abs(way.y), toLeft = way.x < -QORFunctionEpsg();
    const QORMathVector2D aside = isLevel ? -Down : QORMathVector2D(toLeft ? -Spacing : Spacing, 0);
    const std::optional<QORMathPoint2D> free = room.FreePlace(wanted, aside, toLeft);
    position = free.value_or(wanted);
    direction = way;
    anchor = QORAnchorDimensionLineEnd;
    isInLine = free && free->DistanceTo(wanted) == 0;
  }

  bool isInLine;
};

// Turns all round a drawing, until that is read level.
class Level {
public:
  explicit Level(const Feature& drawing) : pivot_(drawing.Get(DrawingPosition)), along_(DirectionOfDrawing(drawing)) {}

  QORMathPoint2D operator()(const QORMathPoint2D& point) const {
    const QORMathVector2D way = point - pivot_;
    return pivot_ + QORMathVector2D(way * along_, way * along_.Turned(QORPI / 2));
  }
  QORMathPoint2D Back(const QORMathPoint2D& point) const {
    const QORMathVector2D way = point - pivot_;
    return pivot_ + along_ * way.x + along_.Turned(QORPI / 2) * way.y;
  }
  DrawingBox BoxOf(const Feature& drawing) const {
    DrawingBox box = BoxOfDrawing(drawing);
    std::ranges::transform(box, box.begin(), *this);
    return box;
  }

private:
  QORMathPoint2D pivot_;
  QORMathVector2D along_;
};

// All that hangs together with a drawing.
class Family {
public:
  explicit Family(Feature& member) : members_(FamilyOf(member)), level_(member) {}

  bool HasTextIn(const DrawingBox& room) const {
    return std::ranges::any_of(members_, [&](const Feature* each) { return Overlap(room, level_.BoxOf(*each)); });
  }

  bool HasLeaderIn(const DrawingBox& room) const {
    const auto runsThrough = [&](const Points2D& stroke) {
      const auto isThere = [&](const auto& start, const auto& end) {
        return Overlap(room, AreaOf({level_(start), level_(end)}));
      };
      return std::ranges::adjacent_find(stroke, isThere) != stroke.end();
    };
    for (const Feature* each : members_)
      for (const Feature* leader : AllLeadersOf(*each))
        if (std::ranges::any_of(StrokesOfLeader(*leader), runsThrough)) return true;
    return false;
  }

private:
  Features members_;
  Level level_;
};

}  // namespace

PlaceOnOutline PlaceOnDrawing(const Feature& master, const Guest& guest, const std::optional<QORMathPoint2D>& clicked) {
  const Feature& drawing = DrawingOf(master);
  const Family family(DrawingOf(master));
  const Level level(drawing);
  const CoveredArea area(level.BoxOf(drawing));
  const double size = drawing.Get(TextSize);
  const auto roomAt = [&](const QORMathPoint2D& position, double margin = 0) {
    return AreaBetween({position.x - guest.before - margin, position.y - margin},
                       {position.x + guest.behind + margin, position.y + size + margin});
  };
  const QORMathPoint2D beside(area.to.x + GapToText, area.from.y);
  if (guest.side == Guest::Side::Beside && !family.HasTextIn(roomAt(beside)) && !family.HasLeaderIn(roomAt(beside, 1)))
    return {level.Back(beside), level.Back({area.to.x, area.from.y})};

  const double gap = guest.hasArrow ? LengthOfArrow : guest.side == Guest::Side::OnTop ? 0 : GapToText;
  const double middle = (area.from.x + area.to.x) / 2;
  std::vector<double> places{area.from.x};
  if (guest.before > 0)
    places = {clicked ? level(*clicked).x : middle, (area.from.x + middle) / 2, (middle + area.to.x) / 2};
  const bool standsOnSurface = drawing.Is(RoughnessDrawingType) && drawing.Items(LeadersOf).empty();
  const bool upwardsFirst = standsOnSurface || guest.side == Guest::Side::OnTop;
  for (const bool upwards : {upwardsFirst, !upwardsFirst})
    for (const double x : places) {
      const QORMathPoint2D hook(x, upwards ? area.to.y : area.from.y);
      QORMathPoint2D position(x, hook.y + (upwards ? gap : -gap - size));
      const auto isBarred = [&] {
        return family.HasLeaderIn(roomAt(position, 1)) ||
               (guest.hasArrow && family.HasTextIn(AreaOf({hook, position})));
      };
      const double step = (upwards ? 1 : -1) * (size + GapToText);
      for (int steps = 0; steps < MostSteps && !isBarred(); ++steps, position.y += step)
        if (!family.HasTextIn(roomAt(position))) return {level.Back(position), level.Back(hook)};
    }
  if (guest.behind > LeastRoom) return PlaceOnDrawing(master, guest.WithLessRoom(), clicked);
  return {level.Back({area.to.x + gap + guest.before, area.from.y}), level.Back({area.to.x, area.from.y + size / 2})};
}

QORMathPoint2D FreePlaceBelow(const Feature& master, const QORMathPoint2D& point) {
  return RoomBeside(master).FreePlaceAtValue(point, DrawingOf(master).Get(DrawingPosition)).value_or(point);
}

PlaceOnAnnotation PlaceOnDimension(const Feature& master, bool below, bool pointsAtIt,
                                   const std::optional<QORMathPoint2D>& pickedEnd, const Feature* guest) {
  const Feature& dimension = DrawingOf(master);
  const std::optional<QORMathVector2D> way = WayOfExtension(dimension);
  const bool isUpright = way && std::abs(way->x) < std::abs(way->y);
  const QORMathVector2D besideLine(isUpright ? GapToLine : 0, 0);
  const QORMathPoint2D value = dimension.Get(DrawingPosition) + besideLine, belowValue = value + Down;
  const RoomBeside room(master, guest);
  const std::optional<QORMathPoint2D> freeBelow =
      pointsAtIt ? room.FreePlace(belowValue, Down, false) : room.FreePlaceAtValue(belowValue, value);
  const PlaceOnAnnotation free{freeBelow.value_or(belowValue), {1, 0}, QORAnchorDimensionValue};
  if (!way || (below && !pointsAtIt)) return free;
  const bool isNearEnd = !isUpright && ValueReachesBeyond(dimension, -*way) &&
                         EndOfLine(dimension, -*way).DistanceTo(dimension.Get(DrawingPosition)) <= FarthestValue;
  if (below && isNearEnd && freeBelow && freeBelow->DistanceTo(belowValue) == 0) return free;

  const bool isOtherEnd = pickedEnd && (*pickedEnd - DimensionLineOf(dimension)[1]) * *way < 0;
  const PlaceInLine place(dimension, isOtherEnd ? -*way : *way, room);
  if (place.isInLine || pickedEnd || HasValueAcross(dimension, -*way)) return place;
  const PlaceInLine opposite(dimension, -*way, room);
  return opposite.isInLine ? opposite : place;
}

}  // namespace host
