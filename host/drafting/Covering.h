#pragma once

// What the drawings of a view cover: found by their places, now and before the last change.

#include <optional>
#include <vector>

#include "drafting/Cover.h"

namespace host {

class FormerGeometry;

// So that no question has to read it whole when it has filled.
void WatchNewView(const Feature& view);
// What the other drawings of its view cover near the text and the lines of a drawing. No question looks at the whole
// view. Nothing where more than `Crowd` drawings lie: no place is clear there.
inline constexpr std::size_t Crowd = 200;
// Where more are in each other's way, a few that go leave no room either.
inline constexpr std::size_t MostAsked = 8;
std::optional<std::vector<const Cover*>> CoversNear(const Feature& drawing, const Cover& own);
// The same in a room, but for what the guest covers.
std::optional<std::vector<const Cover*>> CoversIn(const Area& room, const Feature& guest);
// The same for a drawing where it is now, perhaps without those that can't touch it.
std::optional<std::vector<const Cover*>> CoversRound(const Feature& drawing);
// Those near it that pass the test, to be moved: no cover outlasts that. None in a crowd.
template <class Test>
Features DrawingsNear(const Feature& drawing, const Cover& own, Test test) {
  Features drawings;
  for (const Cover* each : CoversNear(drawing, own).value_or(std::vector<const Cover*>()))
    if (test(*each)) drawings.push_back(const_cast<Feature*>(each->drawing));
  return drawings;
}

// All dimensions of a view, without a look at its thousands of texts.
Features DimensionsIn(const Feature& view);

// What lies near faces that have changed, but for crowds.
Features DrawingsNearChange(const FormerGeometry& former);
// In products, all whose arrows another part may have come before, or gone from: also by a change of its depth alone.
Features DrawingsWithArrowsNearChange(const FormerGeometry& former);

// What it covers itself, until any drawing changes.
const Cover& CoverNow(const Feature& drawing);
// What it covered before the present update and what has led to that; null when it was made since then.
const Cover* CoverBefore(const Feature& drawing);
// The same before the undo step that isn't over yet.
const Cover* CoverBeforeStep(const Feature& drawing);
// Whether it stands as it did before the present update or, if there was one since then, at the last `BeginRound`.
bool HasStayed(const Feature& drawing);
void BeginRound();

// Whether any text of the view lies there, at least partly; that of the guest, which is to move there, doesn't count.
bool HasTextIn(const Feature& view, const Area& room, const Feature* guest = nullptr);
// The same for leaders and for the ends of arrows.
bool HasLeaderIn(const Feature& view, const Area& room, const Feature* guest);
bool HasArrowIn(const Feature& view, const Area& room, const Feature* guest);
// A leader that runs along it.
bool HasLeaderAlong(const Feature& view, const Area& line, const Feature* guest);
// Whether a dimension line comes that near to the point.
bool HasLineOfSizeNear(const Feature& view, const QORMathPoint2D& point, double distance, const Feature* guest);
// The same for extension lines, but for those that run in that direction.
bool HasExtensionLineNear(const Feature& view, const QORMathPoint2D& point, double distance,
                          const QORMathVector2D& exempt, const Feature* guest);

}  // namespace host
