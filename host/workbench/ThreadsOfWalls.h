#pragma once

// A size of a thread is pasted onto the thread of the clicked wall, not onto that wall.

#include <vector>

#include "constructed/ConstructedGeometry.h"
#include "model/Feature.h"
#include "model/Path.h"

namespace host {

// Its cylinder for a diameter, the planes where it begins and ends for a depth.
using PiecesOfThread = std::vector<QORConstructionCode>;

// Empty when the annotation is no dimension, or stands on anything else.
PiecesOfThread PiecesOfThreadUnder(const Feature& annotation);
bool IsThreaded(const QORPathElement& wall);
// These pieces of the thread on each wall, which is constructed where the document has none. A wall without one
// stays.
QORListValQORBaseUnknown_var PiecesOnWalls(const PiecesOfThread& pieces, const QORListValQORBaseUnknown_var& walls,
                                           QORDocument& document);

}  // namespace host
