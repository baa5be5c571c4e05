#pragma once

// What a text or a line takes up in its view.

#include "drafting/DraftingStore.h"
#include "geometry/Extent.h"
#include "math/Segment.h"

namespace host {

// A parallelogram, with its corners in the order of a `DrawingBox`. That of a line has no height.
using Area = DrawingBox;
using Areas = std::vector<Area>;

inline Area AreaOf(const QORMathPoint2D& point) { return {point, point, point, point}; }
inline Area AreaOf(const Segment2D& line) { return {line.from, line.to, line.from, line.to}; }
// The area with a margin at both ends of its text, and one above and below.
Area WithMargin(const Area& area, double along, double across);
inline Area WithMargin(const Area& area, double margin) { return WithMargin(area, margin, margin); }
// The upright area round all of them.
Area Round(const Areas& areas);
bool Overlap(const Area& one, const Area& other);
// So far that upright boxes round them don't overlap either: true for most, and told at once.
bool LieFarApart(const Area& one, const Area& other);
// From the nearest place of an area with right angles.
double DistanceTo(const Area& area, const QORMathPoint2D& point);
// How much of the line runs through an area with right angles.
double LengthWithin(const Area& area, const Segment2D& line);

}  // namespace host
