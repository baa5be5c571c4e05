#pragma once

// A roughness symbol without a leader stands on its geometry, outside the material.

#include "drafting/DraftingStore.h"

namespace host {

// Whether the link is that of such a symbol.
bool StandsOnTarget(const Feature& link);
bool StandsOnSurface(const Feature& drawing);
// False for one that would also be read as about another surface, unless the user wants it so.
bool HasFreeSurface(const Feature& drawing);
// Brings one there that is positioned by its geometry. Anything else stays as it is.
void PutOnTarget(Feature& drawing);
// Turns one that takes its angle from its geometry, or gives it a leader where it couldn't be read.
void StandOnTarget(Feature& drawing);
// After its surface or its view has turned: it gets that leader, or loses it again unless the user has changed it.
// Where the view looks at its surface, it only turns round.
void StandReadablyOnTarget(Feature& drawing);
// The same once all links have followed.
void StandReadablyAfterUpdate(Feature& drawing);
void StandReadablyWhereTurned();
// A change has given it its leader, and not the user: it stands on its surface again after the next turn that allows
// it.
void NoteLifted(const Feature& drawing);
// After the user has taken its leader away.
void ReturnToTarget(Feature& drawing);
// It slides along that to where it covers nothing, or gets a leader when there is no such place. False for anything
// else.
bool MakeRoomOnTarget(Feature& drawing, const QORMathVector2D& outward);
// The same in that direction off the surface. False when it has got a leader.
bool SlidesAside(Feature& drawing, const Feature& link, const QORMathVector2D& outward);
// It gets a leader, beside which others can lead to further surfaces. Anything else stays as it is.
void LeaveSurface(Feature& drawing);
// A short way, to where it covers nothing. False, and it is where it was, when there is no such place.
bool SlidesNearby(Feature& drawing);

}  // namespace host
