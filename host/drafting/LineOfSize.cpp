#include "drafting/LineOfSize.h"

#include <map>

#include "drafting/Covering.h"
#include "drafting/Crowding.h"
#include "drafting/DimensionDrawingStore.h"
#include "drafting/DimensionStance.h"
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

// As they were put, in line or not: in between, a narrow face may have brought them together.
bool AreWherePut(const Feature& drawing, const Feature& size) {
  const Feature* link = LinkOf(drawing, PositionLinkType);
  return link && IsBackWithTarget(*link) && IsWherePut(size);
}

bool GoBack(Feature& drawing, const Feature& size) {
  const Cover *drawingBefore = CoverBefore(drawing), *sizeBefore = CoverBefore(size);
  if (!drawingBefore || !sizeBefore || !AreInLine(drawingBefore->line, sizeBefore->line)) return false;
  if (AreWherePut(drawing, size)) return false;
  const Segment2D arrow = Cover(drawing).line, line = Cover(size).line;
  const QORMathVector2D off = OnLine(line, arrow.from) - arrow.from;
  if (QORIsNoLength(off.Norm()) || !AreInLine({arrow.from + off, arrow.to + off}, line)) return false;
  // A free arrow ends where the user has put it.
  Feature* link = LinkOf(*drawing.Items(LeadersOf).front());
  if (!link) return false;
  SlideLinkTo(*link, arrow.from + off);
  MoveDrawing(drawing, HeldPointOf(*link) - arrow.from);
  NoteCarried(drawing);
  return true;
}

// The drawings of all that stands on one support.
struct Standing {
  explicit Standing(const Feature& support) {
    for (Feature* annotation : support.PointedAtBy(shower::Supports))
      if (Feature* drawing = DrawingBehind(annotation)) {
        all.push_back(drawing);
        if (drawing->Is(DimensionDrawingType)) sizes.push_back(drawing);
      }
  }

  Features all, sizes;
};

bool KeepInLine(Feature& drawing, const Feature& size) {
  return drawing.Father() == size.Father() && !OwnLinkToMaster(drawing) && GuidingLinkOf(drawing) &&
         GoBack(drawing, size);
}

}  // namespace

bool KeepInLineOfSize(const Features& moved) {
  // Thousands may have moved with one support.
  std::map<const Feature*, Standing> onSupports;
  bool hasGoneBack = false;
  for (Feature* each : moved) {
    const Feature* annotation = ShownBy(*each);
    const Features supports = annotation ? annotation->Get(shower::Supports) : Features();
    if (supports.empty()) continue;
    const auto& [all, sizes] = onSupports.try_emplace(supports.front(), *supports.front()).first->second;
    if (each->Is(DimensionDrawingType))
      for (Feature* drawing : all) hasGoneBack |= KeepInLine(*drawing, *each);
    else
      for (const Feature* size : sizes) hasGoneBack |= KeepInLine(*each, *size);
  }
  return hasGoneBack;
}

}  // namespace host
