#pragma once

// How far a drawing has gone from its own place to make room for others, and its way back.

#include <optional>

#include "drafting/DraftingStore.h"

namespace host {

struct Detour {
  QORMathVector2D way;
  QORMathPoint2D to;
};

// It has gone that way from its own place.
void NoteDetour(Feature& drawing, const QORMathVector2D& way);
bool HasMadeRoom(const Feature& drawing);
QORMathVector2D DetourOf(const Feature& drawing);
// Whether it went that way when it made room for the first time.
bool IsFirstWayAside(const Feature& drawing, const QORMathVector2D& way);
// Before it follows anything: it goes back to where it was before it gave way, unless somebody has moved it since.
void TakeBackDetour(Feature& drawing);
// In the present update. Each one brings a dimension back to where it was put.
bool IsBackFromDetour(const Feature& drawing);
// The one that this update has taken back, for whoever asks first.
std::optional<Detour> TakeFormerDetour(const Feature& drawing);
void ForgetFormerDetours();
// Of a dimension: what it gave way to there may still be in the way. False when it has made room for nothing.
bool RepeatDetour(Feature& drawing);
// The drawing stands elsewhere by now: what has made room for it there in the present undo step comes back, if it is
// clear of others then.
void LetComeBackTo(const DrawingBox& place, const Feature& drawing);
// A copy knows nothing of what its original gave way to.
void ForgetDetour(Feature& drawing);

}  // namespace host
