#pragma once

// Where a view lies, and how it follows its support: it moves as the support's plane has moved since it was last seen.
// So whatever the user has done to the view, a turn or an inversion, survives.

#include "annotation/AnnotationStore.h"

namespace host::zeq {

inline constexpr Attribute<std::vector<QORMathPlane>> SupportPlaneSeen{"SupportPlane"};  // one at most
// Lower left and upper right corner, or nothing.
inline constexpr Attribute<std::vector<QORMathPoint2D>> DisplayArea{"DisplayArea"};

QORMathPlane PlaneOfView(const Feature& view);
Features DrawingsIn(const Feature& view);
// The depth, or 0 where the view shows nothing: before the plane of a section, beside that of a section cut.
double DepthShownIn(const Feature& view, double depth);
// Its drawings go with it; their links hold again after the next update.
void MoveView(Feature& view, const QORMathPlane& plane);
// The same plane with the other normal and the same up.
QORMathPlane SeenFromBehind(const QORMathPlane& plane);
// Its drawings stay where they are in space, and are read from the other side.
void InvertView(Feature& view);

bool IsLinkedToAxisSystem(const Feature& view);
// For a new view, which lies where it was put. Without this, a view goes onto the first support that it is given.
void NoteSupportPlane(Feature& view);
// The update of a view. It stays where it is while its support is lost.
void FollowSupport(Feature& view);

}  // namespace host::zeq
