#include "drafting/LineOfSize.h"

#include "drafting/Covering.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/Hook.h"
#include "drafting/LeaderStore.h"
#include "drafting/Masters.h"
#include "drafting/ShowerKeys.h"

namespace host {
namespace {

QORMathPoint2D OnLine(const Segment2D& line, const QORMathPoint2D& point) {
  const QORMathVector2D along = (line.to - line.from).Normalized();
  return line.from + along * ((point - line.from) * along);
}

bool AreInLine(const Segment2D& arrow, const Segment2D& size) {
  const auto isOnLine = [&](const QORMathPoint2D& point) {
    return QORIsNoLength(OnLine(size, point).DistanceTo(point));
  };
  return !QORIsNoLength(size.Length()) && !QORIsNoLength(arrow.Length()) && isOnLine(arrow.from) && isOnLine(arrow.to);
}

bool GoBack(Feature& drawing, const Feature& size) {
  const Cover *drawingBefore = CoverBefore(drawing), *sizeBefore = CoverBefore(size);
  if (!drawingBefore || !sizeBefore || !AreInLine(drawingBefore->line, sizeBefore->line)) return false;
  const Segment2D arrow = Cover(drawing).line, line = Cover(size).line;
  const QORMathVector2D off = OnLine(line, arrow.from) - arrow.from;
  if (QORIsNoLength(off.Norm()) || !AreInLine({arrow.from + off, arrow.to + off}, line)) return false;
  // A free arrow ends where the user has put it.
  Feature* link = LinkOf(*drawing.Items(LeadersOf).front());
  if (!link) return false;
  SlideLinkTo(*link, arrow.from + off);
  MoveDrawing(drawing, HeldPointOf(*link) - arrow.from);
  return true;
}

}  // namespace

bool KeepInLineOfSize(Feature& moved) {
  const Feature* annotation = ShownBy(moved);
  const Features supports = annotation ? annotation->Get(shower::Supports) : Features();
  if (supports.empty()) return false;
  bool hasGoneBack = false;
  for (Feature* other : supports.front()->PointedAtBy(shower::Supports)) {
    Feature* neighbour = DrawingBehind(other);
    if (!neighbour || neighbour->Father() != moved.Father()) continue;
    const bool isSize = moved.Is(DimensionDrawingType);
    Feature &drawing = isSize ? *neighbour : moved, &size = isSize ? moved : *neighbour;
    if (!size.Is(DimensionDrawingType) || OwnLinkToMaster(drawing) || !GuidingLinkOf(drawing)) continue;
    hasGoneBack |= GoBack(drawing, size);
  }
  return hasGoneBack;
}

}  // namespace host
