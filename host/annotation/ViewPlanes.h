#pragma once

// Where a view lies, and how it follows its support: it moves as the support's plane has moved since it was last seen.
// Whatever the user has done to the view, a turn or an inversion, survives that.

#include "annotation/AnnotationStore.h"

namespace host::zeq {

inline constexpr Attribute<std::vector<QORMathPlane>> SupportPlaneSeen{"SupportPlane"};  // one at most

QORMathPlane PlaneOfView(const Feature& view);
Features DrawingsIn(const Feature& view);
// With the directions of the plane, at whatever depth: the active view of the set, else the newest. Null without one.
Feature* FindView(const Feature& set, const QORMathPlane& plane);
// The user lays it elsewhere. What its drawings hold on stays, and they stay beside that.
void MoveView(Feature& view, const QORMathPlane& plane);
// The view goes with the geometry under it.
void TakeViewAlong(Feature& view, const QORMathPlane& plane);
// The view's drawings stay where they are in space, and are read from the other side.
void InvertView(Feature& view);

bool IsLinkedToAxisSystem(const Feature& view);
// For a new view, which lies where it was put. Without this, a view goes onto the first support that it is given.
void NoteSupportPlane(Feature& view);
// After the user has given it another support: as it lay on the former one, or in that plane.
void LayOnSupport(Feature& view);
void LayOnSupport(Feature& view, Feature& support, const QORMathPlane& plane);
// The update of a view. It stays where it is while its support is lost.
void FollowSupport(Feature& view);

}  // namespace host::zeq
