#pragma once

#include "drafting/DraftingStore.h"

namespace host {

class LinkTargetInView;
struct HeldPoint;

// The depth that the user or a command has given the annotation, how far the annotation then lay from what it holds on,
// and the depth that it has taken since.
inline constexpr Attribute<double> GivenDepth{"GivenDepth"}, GivenOffset{"GivenOffset"};
inline constexpr Attribute<double> TakenDepth{"TakenDepth", QORMathInfinite};

bool IsSection(const Feature& draftingView);
// The depth, or 0 for a dimension before the plane of a section or beside the plane of a section cut, where nothing is
// shown. Any other drawing keeps its depth, since its arrow ends there.
double DepthShown(const Feature& drawing, double depth);
// The depth of what the drawing measures or holds on; nothing when the geometry reaches the plane, parallel to its
// view.
std::optional<double> DepthToReachHold(const Feature& drawing, const QORMathPlane& plane);
// The depth at which the drawing meets its target: the one that the drawing was given, where the geometry
// reaches that depth.
double DepthWhereMet(const Feature& drawing, const LinkTargetInView& target, const HeldPoint& held);
// Takes the annotation to a depth where the geometry on which it holds reaches its plane.
void MeetHold(Feature& drawing);
// The geometry on which the annotation holds has left that depth. While the geometry doesn't reach the plane of the
// annotation, the annotation goes along; then it comes back. An annotation with a master lies where the master does.
void KeepInReach(Feature& drawing, double formerDepthOfHold);
// The view is seen from behind now.
void ReverseDepth(Feature& drawing);

}  // namespace host
