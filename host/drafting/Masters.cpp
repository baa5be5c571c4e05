/*
 * Finds out which drawing holds on which by following links, and keeps no list of its own.
 * MasterBehind is the step up, from a link to the drawing at its target; DrawingsLinkedTo is the
 * step down, from a target to the drawings whose links point at it. Only SetDepthWithSlaves
 * changes the store. It and IsOrHangsOn follow chains by recursion, so the links must not run in a
 * circle.
 */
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
  // A leader that holds on geometry ties the drawing to something besides a master. Without
  // leaders, all_of is true and the own link decides.
  return OwnLinkToMaster(drawing) && std::ranges::all_of(leaders, [](const Feature* leader) {
           const Feature* link = LinkOf(*leader);
           return link && MasterBehind(*link);
         });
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

Features WithHanging(Feature& drawing) {
  Features group{&drawing};
  // The group serves as its own queue and grows while it is walked, hence the index: an iterator
  // would not survive push_back. If B hangs on A and C on B, A gives A, B, C.
  for (std::size_t each = 0; each < group.size(); ++each)
    if (const Feature* annotation = ShownBy(*group[each]))
      for (Feature* slave : DrawingsLinkedTo(*annotation))
        if (slave->Father() && !std::ranges::count(group, slave)) group.push_back(slave);
  return group;
}

bool IsOrHangsOn(const Feature& drawing, const Feature& master) {
  return &drawing == &master || std::ranges::any_of(AllLinksOf(drawing), [&](const Feature* link) {
    const Feature* next = MasterBehind(*link);
    return next && IsOrHangsOn(*next, master);
  });
}

Features DrawingsLinkedTo(const Feature& target) {
  Features drawings;
  // A drawing linked to the target both itself and by a leader would come twice without this set;
  // the vector keeps the order of the links.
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
