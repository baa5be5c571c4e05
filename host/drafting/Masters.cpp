#include "drafting/Masters.h"

#include <algorithm>
#include <set>

#include "drafting/DimensionDrawingStore.h"
#include "drafting/Drawing.h"
#include "drafting/LeaderStore.h"
#include "drafting/ShowerKeys.h"

namespace host {

Feature* MasterBehind(const Feature& link) { return DrawingBehind(link.Get(LinkTarget)); }

Feature* LinkToMaster(const Feature& drawing) {
  for (Feature* link : AllLinksOf(drawing))
    if (MasterBehind(*link)) return link;
  return nullptr;
}

Feature* OwnLinkToMaster(const Feature& drawing) {
  Feature* link = LinkOf(drawing, PositionLinkType);
  return link && MasterBehind(*link) ? link : nullptr;
}

bool IsOneWithMaster(const Feature& drawing) {
  const Features leaders = AllLeadersOf(drawing);
  return OwnLinkToMaster(drawing) && std::ranges::all_of(leaders, [](const Feature* leader) {
           const Feature* link = LinkOf(*leader);
           return link && MasterBehind(*link);
         });
}

bool IsReadWithMaster(const Feature& drawing) {
  const Feature* master = IsOneWithMaster(drawing) ? MasterBehind(*OwnLinkToMaster(drawing)) : nullptr;
  if (!master || master->Is(DimensionDrawingType) || master->Father() != drawing.Father()) return false;
  if (!AllLeadersOf(drawing).empty()) return true;
  const DrawingBox box = BoxOfDrawing(*master), own = BoxOfDrawing(drawing);
  const QORMathVector2D up = DirectionOfDrawing(*master).Turned(QORPI / 2);
  const auto heightOf = [&](const QORMathPoint2D& corner) { return (corner - box[0]) * up; };
  const auto [low, high] = std::ranges::minmax(own, {}, heightOf);
  return heightOf(low) < heightOf(box[2]) - QORFunctionEpsg() && heightOf(high) > QORFunctionEpsg();
}

Feature& FirstMasterOf(Feature& drawing) {
  const Feature* link = OwnLinkToMaster(drawing);
  return link ? FirstMasterOf(*MasterBehind(*link)) : drawing;
}

bool HoldsOnLine(const Feature& link) {
  const Feature* master = MasterBehind(link);
  const int anchor = link.Get(LinkAnchorCode);
  if (!master || !master->Is(DimensionDrawingType) || anchor == QORAnchorDimensionValue) return false;
  return IsOfLeader(link) || anchor == QORAnchorExtensionLine || anchor >= QORAnchorDimensionLine;
}

bool StandsInLine(const Feature& drawing) {
  const Feature* link = LinkOf(drawing, PositionLinkType);
  return link && HoldsOnLine(*link);
}

bool PointsPastValue(const Feature& drawing) {
  const Feature* link = LinkOf(drawing, PositionLinkType);
  const Feature* master = link && link->Get(LinkAnchorCode) == QORAnchorDimensionValue ? MasterBehind(*link) : nullptr;
  const Features leaders = drawing.Get(LeadersOf);
  const Feature* arrow = master && !leaders.empty() ? LinkOf(*leaders.front()) : nullptr;
  return arrow && MasterBehind(*arrow) == master && HoldsOnLine(*arrow) &&
         arrow->Get(LinkAnchorCode) == QORAnchorDimensionLineEnd;
}

Features GroupOf(Feature& drawing, bool (*belongs)(const Feature&)) {
  Features group{&drawing};
  for (std::size_t each = 0; each < group.size(); ++each)
    if (const Feature* annotation = ShownBy(*group[each]))
      for (Feature* slave : DrawingsLinkedTo(*annotation))
        if (belongs(*slave) && slave->Father() && !std::ranges::count(group, slave)) group.push_back(slave);
  return group;
}

Features WithHanging(Feature& drawing) {
  return GroupOf(drawing, [](const Feature&) { return true; });
}

bool IsOrHangsOn(const Feature& drawing, const Feature& master) {
  return &drawing == &master || std::ranges::any_of(AllLinksOf(drawing), [&](const Feature* link) {
    const Feature* next = MasterBehind(*link);
    return next && IsOrHangsOn(*next, master);
  });
}

const Feature& HeadOfFamily(const Feature& drawing) {
  const Feature* link = LinkToMaster(drawing);
  return link ? HeadOfFamily(*MasterBehind(*link)) : drawing;
}

Features FamilyOf(Feature& drawing) {
  const Feature* link = LinkToMaster(drawing);
  return link ? FamilyOf(*MasterBehind(*link)) : WithHanging(drawing);
}

Features DrawingsLinkedTo(const Feature& target) {
  Features drawings;
  std::set<const Feature*> seen;
  for (const Feature* link : target.PointedAtBy(LinkTarget))
    if (Feature* drawing = link->Ancestor(DrawingType); drawing && seen.insert(drawing).second)
      drawings.push_back(drawing);
  return drawings;
}

void SetDepthWithSlaves(Feature& annotation, double depth) {
  annotation.Set(shower::Depth, depth);
  annotation.Announce(Change::Modified);
  for (const Feature* drawing : DrawingsLinkedTo(annotation))
    if (Feature* slave = ShownBy(*drawing)) SetDepthWithSlaves(*slave, depth);
}

}  // namespace host
