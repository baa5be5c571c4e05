#pragma once

// What only a set of the earlier generation holds. A duplication converts it.

#include "math/Math.h"
#include "model/Feature.h"

namespace host::earlier {

// "QORElement", a kind of set.
extern const LateType SetType;
// "QORTTRSTarget", a kind of TTRS: the support of a datum target, known by the name of its element.
extern const LateType TargetSupportType;

// Of a TTRS: another that belongs with it; and geometry that is attached to it, the first of which may stand in for it.
inline constexpr LinkKey AssociatedElement{"AssociatedElement"};
inline constexpr ListKey AttachedElements{"AttachedElements"};
inline constexpr Attribute<bool> FirstStandsIn{"FirstStandsIn"};
// Of such geometry, in millimetres.
inline constexpr Attribute<double> ElementSize{"ElementSize"};

// Of a tolerance with a projected zone: the ends of the line that was drawn for it, and the dimension at each.
inline constexpr LinkKey ZoneReference{"EarlierZoneReference"};
inline constexpr Attribute<QORMathPoint> ZonePoints[] = {Attribute<QORMathPoint>("FirstZonePoint"),
                                                         Attribute<QORMathPoint>("SecondZonePoint")};
inline constexpr LinkKey ZoneObjects[] = {LinkKey("FirstZoneObject"), LinkKey("SecondZoneObject")};

// Of a datum or tolerance: drawings of dimensions that are no annotations.
inline constexpr ListKey DisplayDrawings{"DisplayDrawings"};

// Of an annotation: what its drawing stood on, before there were links.
inline constexpr Attribute<bool> HasDraftingData{"HasDraftingData"};
inline constexpr Attribute<bool> HasLeader{"HasLeader"};
inline constexpr Attribute<bool> OnDisplay{"OnDisplay"};
inline constexpr LinkKey Carrier{"Carrier"};
inline constexpr Attribute<int> LeaderAnchor{"LeaderAnchor"};
inline constexpr Attribute<int> OwnAnchor{"OwnAnchor"};

}  // namespace host::earlier
